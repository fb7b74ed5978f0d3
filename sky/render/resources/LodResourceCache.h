#pragma once

#include <compare>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "common/foundation/basics/IdentifiedRefCounting.h"
#include "sky/render/resources/LodResource.h"

namespace Tovu::Sky {

// What is loaded, by name, level and kind, so that a second request gets the same: Global<LodResourceCache>(). It
// counts the handles that it gave out, and releases a resource with the last of them. It belongs to the main thread.
class LodResourceCache {
public:
    struct CacheId {
        std::string name;
        std::optional<int> lod;
        ResourceKind kind = ResourceKind::None;

        friend auto operator<=>(const CacheId&, const CacheId&) = default;
        std::string ToString() const;
    };

    template <class T>
    bool HasResource(const std::string& name, std::optional<int> lod) const {
        return Find({name, lod, kKindOf<T>}) != nullptr;
    }
    // Null when it is not there.
    template <class T>
    LodPtr<T> GetResource(const std::string& name, std::optional<int> lod) const {
        return std::static_pointer_cast<LodResource<T>>(Find({name, lod, kKindOf<T>}));
    }

    // Another handle on a resource; the first one enters it. It reports a level of its own.
    template <class T>
    LodPtr<T> Share(const LodPtr<T>& held, std::optional<int> lod) {
        const CacheId id{held->Name(), held->Lod(), kKindOf<T>};
        counts_.IncrementRefCount(id, held);
        return std::make_shared<LodResource<T>>(held->Asset(), held->Name(), lod,
                                                [this, id, held] { GiveBack(id, held); });
    }
    // The same for a resource that is loaded just now: if its name and level came in already, the earlier one stays.
    template <class T>
    LodPtr<T> Register(const LodPtr<T>& loaded, std::optional<int> lod) {
        const auto known = GetResource<T>(loaded->Name(), loaded->Lod());
        return Share(known ? known : loaded, lod);
    }

    // Keeps a resource, also when nobody uses it, by a handle of its own. False when it is kept already.
    template <class T>
    bool AddPersistentResource(const LodPtr<T>& resource) {
        if (!resource) return false;
        const CacheId id{resource->Name(), resource->Lod(), kKindOf<T>};
        return !persistent_.contains(id) && persistent_.emplace(id, Register(resource, resource->Lod())).second;
    }
    // Keeps it no longer than its users do.
    template <class T>
    bool RemovePersistentResource(const std::string& name, std::optional<int> lod) {
        return persistent_.erase({name, lod, kKindOf<T>}) > 0;
    }
    void RemoveAndDisposeUnusedPersistentResources();

private:
    using Held = std::shared_ptr<LodResourceBase>;

    Held Find(const CacheId& id) const;
    void GiveBack(const CacheId& id, const Held& held);

    IdentifiedRefCounting<CacheId, Held> counts_;
    std::map<CacheId, Held> persistent_;
};

}  // namespace Tovu::Sky
