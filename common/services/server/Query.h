#pragma once

#include <functional>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/services/server/QueryRequest.h"
#include "engine/net/HttpHeaders.h"

// Sends operations to a GraphQL server. The first attempt names the text of the operation by its hash, which a server
// that knows it, or a cache on the way, can answer; only when it is unknown does the whole text follow. Mutations are
// sent whole.
namespace Tovu::Service::Core::GraphQL::Query {

enum class Status { Complete, Error };
using QueryCompletion = std::function<void(Status status, const std::string& data)>;

struct Post {
    QueryRequest request;
    Json variables;  // null for none
    std::string url;
    Engine::HttpHeaders headers;
    bool skipCachedRequest = false;
};
// The answer comes on the main thread in a later frame.
void Send(Post post, QueryCompletion completion);

// The address of the first attempt.
std::string CreateCachedUrl(const Post& post);

// Leaves out, with a line in the log, what no header may hold.
void AddHeader(Engine::HttpHeaders& headers, const std::string& name, const std::string& value);

}  // namespace Tovu::Service::Core::GraphQL::Query
