#include "common/services/server/QueryPool.h"

#include <atomic>

#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/services/server/Query.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"

namespace Tovu::Service::Core::GraphQL {
namespace {

using RequestStatus = QueryRequest::Status;

// Null counts as missing.
const Json* Member(const Json& node, const char* name) {
    const auto found = node.find(name);
    return found == node.end() || found->is_null() ? nullptr : &*found;
}

std::string Describe(const Json& error) {
    const Json* extensions = Member(error, "extensions");
    const Json* code = extensions ? Member(*extensions, "code") : nullptr;
    const Json* message = Member(error, "message");
    return (code ? JsonText(*code) : "null") + ":" + (message ? JsonText(*message) : "null");
}

void Complete(const QueryRequest& request, const Json& node) {
    const auto report = [&](const std::string& error) {
        Metrics::Analytics::LogEvent("RequestParseError", request.queryName, error);
    };
    if (node.is_discarded()) {
        request.Parse(RequestStatus::ParseDataError, nullptr);
        return report("null");
    }
    const Json* errors = Member(node, "errors");
    const Json* content = Member(node, "data");
    if (!errors && content) return request.Parse(RequestStatus::Complete, *content);
    request.Parse(RequestStatus::DataError, node);
    if (!errors || !errors->is_array()) return;
    for (const Json& error : *errors) report(Describe(error));
}

// A long answer takes more than a frame to parse.
Engine::Routine ParseAndComplete(QueryRequest request, std::string data) {
    struct Answer {
        Json node;
        std::atomic<bool> isParsed = false;
    };
    const auto answer = std::make_shared<Answer>();
    Engine::Global<Engine::ThreadPool>().Run([answer, data = std::move(data)] {
        answer->node = ParseJson(data);
        answer->isParsed = true;
    });
    co_await Engine::Until([&] { return answer->isParsed.load(); });
    Complete(request, answer->node);
}

}  // namespace

void QueryPool::Post(QueryRequest request, Json variables, const IBaseServiceStates& states, bool skipCachedRequest) {
    Query::Post post{std::move(request), std::move(variables), states.ServerUrl(), {}, skipCachedRequest};
    Query::AddHeader(post.headers, "X-UDTag", states.ViewerId());
    Query::AddHeader(post.headers, "X-Tovu-App-Id", states.ChannelId());
    Query::AddHeader(post.headers, "X-Tovu-App-Ver", states.AppVersion().ToString());
    for (const auto& [name, value] : post.request.header) Query::AddHeader(post.headers, name, value);
    Query::Send(post, [request = post.request](Query::Status status, const std::string& data) {
        if (status != Query::Status::Complete) return request.Parse(RequestStatus::ConnectionError, nullptr);
        Dispatcher::Add(ParseAndComplete(request, data));
    });
}

}  // namespace Tovu::Service::Core::GraphQL
