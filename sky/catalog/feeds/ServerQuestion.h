#pragma once

#include <functional>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/services/server/ServiceStates.h"

namespace Tovu::Sky {

// One question to the maker's server.
struct ServerQuestion {
    using Completion = std::function<void(const Json* answer)>;

    std::string place;  // who asks, for the log
    std::string operation;
    std::string text;
    std::vector<std::string> fields;
    Json variables;
    bool skipCachedRequest = false;  // for an answer that no cache may hold

    // Variables that have no value are JSON nulls.
    static Json TextOrNull(const std::string& text) { return text.empty() ? Json() : Json(text); }

    // Answers once, on the main thread in a later frame: with the field, or with an object of all when there are
    // several. Null when anything failed, which is logged.
    void Ask(const Service::Core::IBaseServiceStates& states, Completion completion) const;
};

}  // namespace Tovu::Sky
