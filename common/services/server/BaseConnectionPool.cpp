/*
 * Runs one HTTP request as a routine and tells its course through callbacks. The shorter overload
 * adds default headers and hands over to the other, which reports Sended, waits for the transfer,
 * and then reports either Failed or Received. Only a received answer reaches the parser.
 */
#include "common/services/server/BaseConnectionPool.h"

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/net/HttpClient.h"

namespace Tovu::Network {

Engine::Routine BaseConnectionPool::SendRequest(std::string serverUrl, std::string message, Complete complete,
                                                Parse parse) {
    Engine::HttpHeaders headers;
    headers.Set("Accept", "*/*");
    headers.Set("Content-Type", "application/octet-stream");
    headers.Set("Pragma", "no-cache");
    return SendRequest(std::move(serverUrl), std::move(headers), std::move(message), std::move(complete),
                       std::move(parse));
}

// The parameters are taken by value because the routine is suspended while it waits and must own
// what it uses afterwards.
Engine::Routine BaseConnectionPool::SendRequest(std::string serverUrl, Engine::HttpHeaders headers, std::string message,
                                                Complete complete, Parse parse) {
    complete(RequestStatus::Sended, "");
    // The method is chosen while the message still has its text; the body takes it over below.
    Engine::HttpRequest request{.address = serverUrl, .method = message.empty() ? "GET" : "POST"};
    request.headers = std::move(headers);
    request.body = std::move(message);
    const Engine::HttpTransfer transfer = Engine::Global<Engine::HttpClient>().Send(std::move(request));
    co_await Engine::Until([&] { return transfer.IsDone(); });
    const Engine::HttpAnswer& answer = transfer.Answer();
    if (answer.HasFailed()) {
        Engine::Log::Info("SendRequest error: " + answer.Error());
        complete(RequestStatus::Failed, answer.Error());
    } else {
        complete(RequestStatus::Received, "");
        // The parser is handed the same callback, so that it can report Parsed itself.
        parse(answer.Text(), complete);
    }
}

}  // namespace Tovu::Network
