#pragma once

#include <limits>
#include <map>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/base/Log.h"

namespace Tovu {

// Shares loaded objects by their identifiers and says when nobody needs one any more. Its owner then releases it:
//
//   if (textures_.DecrementRefCount(name) == 0) Unload(name);
//
// An object is anything that behaves like a pointer. An identifier is a text, or has a ToString().
template <class Id, class Object>
class IdentifiedRefCounting {
public:
    // For an identifier or an object that is none.
    static constexpr int kInvalid = std::numeric_limits<int>::min();

    // Null for none.
    Object GetCachedObj(const Id& id) const {
        const auto found = objects_.find(id);
        return found == objects_.end() ? Object() : found->second.object;
    }

    // The new count. Only the first one needs the object; later ones keep that.
    int IncrementRefCount(const Id& id, Object object = {}) {
        if (id == Id()) return kInvalid;
        const auto found = objects_.find(id);
        if (found != objects_.end()) return ++found->second.count;
        if (!object) {
            Engine::Log::Error("IdentifiedRefCounting.IncrementRefCount: null obj for the first ref increment: " +
                               Text(id));
            return 0;
        }
        ids_[object] = id;
        objects_.emplace(id, Counted{std::move(object), 1});
        return 1;
    }

    int DecrementRefCount(const Id& id) {
        if (id == Id()) return kInvalid;
        const auto found = objects_.find(id);
        if (found == objects_.end()) {
            Engine::Log::Error("IdentifiedRefCounting.DecrementRefCount: ref count is already 0 for " + Text(id));
            return 0;
        }
        if (--found->second.count > 0) return found->second.count;
        ids_.erase(found->second.object);
        objects_.erase(found);
        return 0;
    }
    int DecrementObject(const Object& object) {
        const auto found = ids_.find(object);
        return found == ids_.end() ? kInvalid : DecrementRefCount(Id(found->second));
    }

private:
    struct Counted {
        Object object;
        int count;
    };

    static std::string Text(const Id& id) {
        if constexpr (std::is_convertible_v<Id, std::string>) {
            return id;
        } else {
            return id.ToString();
        }
    }

    std::map<Id, Counted> objects_;
    std::map<Object, Id> ids_;
};

}  // namespace Tovu
