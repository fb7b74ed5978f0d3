#pragma once

#include "common/foundation/basics/Json.h"
#include "common/services/server/QueryRequest.h"
#include "common/services/server/ServiceStates.h"

// The one way for every GraphQL operation to the maker's server:
//
//   QueryPool::Post({"SearchSkyObjects", kSearchText, [](const auto& tag, auto status, const Json& json) { ... }},
//                   {{"text", "Moon"}}, *ServiceInitializer::Instance<IBaseServiceStates>());
//
// Answers come on the main thread in a later frame. Nothing is tried twice.
namespace Tovu::Service::Core::GraphQL::QueryPool {

// Without variables, pass null. An operation whose answer no cache may hold skips the cached request.
void Post(QueryRequest request, Json variables, const IBaseServiceStates& states, bool skipCachedRequest = false);

}  // namespace Tovu::Service::Core::GraphQL::QueryPool
