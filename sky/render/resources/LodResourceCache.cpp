/*
 * Looks up counted resources and disposes of one when its last handle is given back.
 */
#include "sky/render/resources/LodResourceCache.h"

#include <utility>

namespace Tovu::Sky {

std::string LodResourceCache::CacheId::ToString() const {
    constexpr const char* kKinds[] = {"", "Mesh", "Texture", "Material", "SceneObject"};
    return "[CacheId: Name=" + name + ", Lod=" + (lod ? std::to_string(*lod) : "") +
           ", Type=" + kKinds[static_cast<int>(kind)] + "]";
}

LodResourceCache::Held LodResourceCache::Find(const CacheId& id) const {
    return id.name.empty() ? nullptr : counts_.GetCachedObj(id);
}

void LodResourceCache::GiveBack(const CacheId& id, const Held& held) {
    counts_.DecrementRefCount(id);
    // The count goes down first: with two handles out, Find still sees the entry after the first
    // GiveBack, and the second one disposes of it.
    if (!Find(id)) held->Dispose();
}

void LodResourceCache::RemoveAndDisposeUnusedPersistentResources() {
    for (const auto& [id, resource] : std::exchange(persistent_, {})) resource->Dispose();
}

}  // namespace Tovu::Sky
