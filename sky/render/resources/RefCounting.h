#pragma once

#include <limits>
#include <map>
#include <string>
#include <utility>

#include "engine/base/Log.h"

namespace Tovu::Sky {

// Counts the users of objects that have no name; see IdentifiedRefCounting for those that have one. An object is
// anything that behaves like a pointer, and stays alive while it is counted.
template <class Object>
class RefCounting {
public:
    static constexpr int kInvalid = std::numeric_limits<int>::min();  // for no object

    // Both give the new count.
    int IncrementRefCount(const Object& object) { return object ? ++counts_[object] : kInvalid; }
    int DecrementRefCount(const Object& object) {
        if (!object) return kInvalid;
        const auto found = counts_.find(object);
        if (found == counts_.end()) {
            Engine::Log::Error("RefCounting.DecrementRefCount: ref count is already 0 for " + object->ToString());
            return 0;
        }
        const int count = --found->second;
        if (count == 0) counts_.erase(found);
        return count;
    }

private:
    std::map<Object, int> counts_;
};

}  // namespace Tovu::Sky
