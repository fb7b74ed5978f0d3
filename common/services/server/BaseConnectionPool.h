#pragma once

#include <functional>
#include <string>

#include "engine/net/HttpHeaders.h"
#include "engine/scene/Routine.h"

// One plain request as a routine, for whoever wants to start it:
//
//   Dispatcher::Add(BaseConnectionPool::SendRequest(address, "", report, parse));
namespace Tovu::Network::BaseConnectionPool {

enum class RequestStatus { Sended, Failed, Received, Parsed };
// The error is "401 Unauthorized" or what is wrong with the network; empty but for Failed.
using Complete = std::function<void(RequestStatus status, const std::string& error)>;
// Gets the answer, and may report Parsed.
using Parse = std::function<void(const std::string& message, const Complete& complete)>;

// A POST with the message as its body, a GET without one.
Engine::Routine SendRequest(std::string serverUrl, std::string message, Complete complete, Parse parse);
Engine::Routine SendRequest(std::string serverUrl, Engine::HttpHeaders headers, std::string message, Complete complete,
                            Parse parse);

}  // namespace Tovu::Network::BaseConnectionPool
