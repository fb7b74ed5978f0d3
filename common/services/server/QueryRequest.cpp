#include "common/services/server/QueryRequest.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"

namespace Tovu::Service::Core::GraphQL {

const char* QueryRequest::Name(Status status) {
    constexpr const char* kNames[] = {"Complete", "ConnectionError", "ParseDataError", "DataError"};
    return kNames[static_cast<int>(status)];
}

void QueryRequest::Parse(Status status, const Json& node) const {
    if (!completion) return;
    if (status == Status::DataError) return ParseErrors(node);
    if (status != Status::Complete) return completion(queryName, status, node);
    for (const std::string& tag : tags) {
        const auto field = node.find(tag);
        if (field != node.end()) {
            completion(tag, Status::Complete, *field);
        } else {
            completion(tag, Status::DataError, nullptr);
        }
    }
}

// One call in every case: for the first error that names a wanted field, or for the whole.
void QueryRequest::ParseErrors(const Json& node) const {
    const auto errors = node.find("errors");
    if (errors != node.end() && errors->is_array()) {
        for (const Json& error : *errors) {
            const auto path = error.find("path");
            if (path == error.end() || !path->is_array()) continue;
            for (const Json& step : *path) {
                const auto tag = std::ranges::find_if(tags, [&](const std::string& name) { return step == name; });
                if (tag != tags.end()) return completion(std::string(*tag), Status::DataError, error);
            }
        }
    }
    completion(queryName, Status::DataError, nullptr);
}

}  // namespace Tovu::Service::Core::GraphQL
