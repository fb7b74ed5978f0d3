#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "engine/net/HttpHeaders.h"

namespace Engine {

struct HttpAnswer {
    int status = 0;  // 200 also for a file that was read; 0 when no server answered
    std::string networkError;
    bool cannotWrite = false;  // the error is the file's
    bool isWhole = false;      // for certain: a server that only hangs up may have been cut off
    HttpHeaders headers;
    std::string body;  // empty when it went elsewhere

    bool HasFailed() const { return !networkError.empty() || status >= 400; }
    // "401 Unauthorized", or what is wrong with the network; empty for a success.
    std::string Error() const;
    // The body as UTF-8, by the charset that the answer names.
    std::string Text() const;
};

struct HttpRequest {
    std::string address;         // http, https or an ordinary file; unsafe characters are escaped
    std::string method = "GET";  // GET, HEAD, POST or any other
    HttpHeaders headers;
    std::string body;

    // At most one of these takes the body in place of HttpAnswer::body.
    // This file. Whatever stood there stays until the new one is whole: an aborted or failed transfer, an error page
    // and an answer without news ("304 Not Modified") leave it alone.
    std::string file;
    // Asked on the main thread before the file takes its place; without it, any will do.
    std::function<bool(const HttpAnswer&)> acceptsFile;
    // Called on the client's thread with each piece, when status and headers are known; false ends the transfer. Once
    // the transfer is aborted it is not called any more, so it may use what its caller owns.
    std::function<bool(const HttpAnswer& head, std::string_view piece)> receive;

    // A longer body ends the transfer, unless `receive` takes it.
    std::int64_t mostBytes = std::int64_t{64} << 20;
    // So does a server that is slower than 100 bytes a second for so long.
    std::chrono::seconds patience{60};
};

// A request on its way. It is aborted when this object dies: keep it with whoever waits for the answer.
class [[nodiscard]] HttpTransfer {
public:
    HttpTransfer() = default;
    HttpTransfer(HttpTransfer&&) noexcept = default;
    HttpTransfer& operator=(HttpTransfer&& other) noexcept;
    ~HttpTransfer() { Abort(); }

    // The answer is there, since the beginning of a frame.
    bool IsDone() const;
    const HttpAnswer& Answer() const;
    std::int64_t ReceivedBytes() const;
    void Abort();

private:
    friend class HttpClient;
    struct State;
    explicit HttpTransfer(std::shared_ptr<State> state) : state_(std::move(state)) {}

    std::shared_ptr<State> state_;
};

// Talks to servers on a thread of its own: Global<HttpClient>().
//
//   transfer_ = Global<HttpClient>().Send({.address = "https://example.org/menu.json"}, [this](const HttpAnswer& a) {
//       if (!a.HasFailed()) Show(a.Text());
//   });
//
// Answers come on the main thread at the beginning of a frame. Redirects are followed, compressed bodies unpacked, and
// certificates always checked.
class HttpClient {
public:
    HttpClient();
    ~HttpClient();

    // Throws std::runtime_error when the request's file cannot be written.
    HttpTransfer Send(HttpRequest request, std::function<void(const HttpAnswer&)> done = {});

private:
    friend class HttpTransfer;
    class Worker;

    void DeliverAnswers();

    std::shared_ptr<Worker> worker_;
    Subscription frameBegins_;
};

}  // namespace Engine
