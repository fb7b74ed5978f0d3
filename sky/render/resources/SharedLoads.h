#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "common/foundation/basics/IdentifiedRefCounting.h"
#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Log.h"

namespace Tovu::Sky {

// Loads each thing once, however many ask for it, and keeps it until the last of them gives it back.
class SharedLoads {
public:
    using Object = std::shared_ptr<void>;
    using Complete = std::function<void(const Object&)>;

    explicit SharedLoads(std::string place) : place_(std::move(place)) {}

    // `load` is called when nobody has or loads the thing yet, and completes with null for what cannot be had. Whoever
    // asks hears of it in a later frame, and then holds one reference.
    void Get(const std::string& id, const std::function<void(Complete)>& load, Complete complete) {
        if (const Object known = Find(id)) {
            Hold(id, known);
            Dispatcher::Add([place = place_, known, complete] { Engine::Log::Guard(place, [&] { complete(known); }); });
            return;
        }
        std::vector<Complete>& waiting = waiting_[id];
        waiting.push_back(std::move(complete));
        if (waiting.size() > 1) return;
        load([this, id](const Object& object) { Dispatcher::Add([this, id, object] { Deliver(id, object); }); });
    }

    // One reference more on a thing that was loaded in another way.
    void Hold(const std::string& id, const Object& object) {
        if (object) counts_.IncrementRefCount(id, object);
    }
    // True when that was the last reference.
    bool Release(const Object& object) { return object && counts_.DecrementObject(object) == 0; }

    // Null when nobody holds it.
    Object Find(const std::string& id) const { return counts_.GetCachedObj(id); }

private:
    void Deliver(const std::string& id, const Object& object) {
        const auto waiting = std::move(waiting_.extract(id).mapped());
        // It may have come in another way meanwhile.
        const Object known = Find(id);
        const Object& shared = known ? known : object;
        // All of them count before the first may give it back.
        for (std::size_t i = 0; i < waiting.size(); ++i) Hold(id, shared);
        for (const Complete& complete : waiting) Engine::Log::Guard(place_, [&] { complete(shared); });
    }

    std::string place_;
    std::map<std::string, std::vector<Complete>> waiting_;
    IdentifiedRefCounting<std::string, Object> counts_;
};

}  // namespace Tovu::Sky
