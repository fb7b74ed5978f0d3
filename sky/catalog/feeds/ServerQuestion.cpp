#include "sky/catalog/feeds/ServerQuestion.h"

#include <fmt/format.h>

#include <memory>

#include "common/foundation/basics/Json.h"
#include "common/services/server/QueryPool.h"
#include "engine/base/Log.h"

namespace Tovu::Sky {

using Service::Core::GraphQL::QueryRequest;
using Status = QueryRequest::Status;

void ServerQuestion::Ask(const Service::Core::IBaseServiceStates& states, Completion completion) const {
    struct Collection {
        Json answers = Json::object();
        Completion completion;  // empty once it was called
    };
    const auto collection = std::make_shared<Collection>();
    collection->completion = std::move(completion);
    const auto collect = [collection, place = place, count = fields.size()](const std::string& field, Status status,
                                                                            const Json& node) {
        const Json* answer = nullptr;
        if (status == Status::Complete && count == 1) {
            answer = &node;
        } else if (status == Status::Complete) {
            collection->answers[field] = node;
            if (collection->answers.size() < count) return;
            answer = &collection->answers;
        } else {
            Engine::Log::Error(fmt::format("{}: completion: {} error: {} status: {}", place, field,
                                           node.is_null() ? "NULL" : JsonText(node), QueryRequest::Name(status)));
        }
        if (const Completion complete = std::exchange(collection->completion, {})) complete(answer);
    };
    QueryRequest request(operation, text, collect);
    request.tags = fields;
    Service::Core::GraphQL::QueryPool::Post(std::move(request), variables, states, skipCachedRequest);
}

}  // namespace Tovu::Sky
