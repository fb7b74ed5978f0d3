#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "common/foundation/basics/Json.h"

namespace Tovu::Service::Core::GraphQL {

// One GraphQL operation, and what its answer goes to.
struct QueryRequest {
    enum class Status {
        Complete,
        ConnectionError,  // no usable answer
        ParseDataError,   // an answer that is no JSON
        DataError,        // the server reports errors, or the field is missing
    };
    static const char* Name(Status status);  // for the log
    // Once for each of the tags; once with the name of the operation when it failed as a whole. JSON null for none:
    // with Complete, the server has no such thing.
    using ParseQuery = std::function<void(const std::string& tag, Status status, const Json& json)>;

    QueryRequest(std::string queryName, std::string scheme, ParseQuery completion = {})
        : queryName(std::move(queryName)),
          scheme(std::move(scheme)),
          tags{this->queryName},
          completion(std::move(completion)) {}

    std::string queryName;
    std::string scheme;  // the whole text of the operation
    std::vector<std::pair<std::string, std::string>> header;
    std::vector<std::string> tags;  // the fields that are wanted
    ParseQuery completion;

    bool IsMutation() const { return scheme.find("mutation ") != scheme.npos; }
    // Hands an answer out. With DataError it is the whole answer, with Complete its "data".
    void Parse(Status status, const Json& node) const;

private:
    void ParseErrors(const Json& node) const;
};

}  // namespace Tovu::Service::Core::GraphQL
