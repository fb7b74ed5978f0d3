#pragma once

#include <optional>
#include <string>

#include "common/foundation/basics/Json.h"
#include "common/services/server/QueryRequest.h"

// The last answer of each operation, with the tag that its server gave it. An answer is only used when the server says
// that it still holds. Whenever a store is interrupted, there is the old pair, the new one or none. The oldest answers
// make room for new ones.
namespace Tovu::Service::Core::GraphQL::QueryCache {

// {"persistedQuery": {"version": 1, "sha256Hash": "..."}}
Json Extensions(const QueryRequest& request);

std::string ResponsePath(const QueryRequest& request, const Json& variables);
std::string ResponseEtagPath(const QueryRequest& request, const Json& variables);

// Nothing when the answer or the tag is missing.
std::optional<std::string> LoadEtag(const std::string& responsePath);
// Nothing for a file that is no answer any more.
std::optional<std::string> LoadResponse(const std::string& responsePath);
void SaveResponse(const std::string& responsePath, const std::string& data, const std::string& etag);

}  // namespace Tovu::Service::Core::GraphQL::QueryCache
