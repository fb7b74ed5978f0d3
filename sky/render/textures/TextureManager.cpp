/*
 * Shares textures among all who ask for the same name and size. Requests for an item under way
 * gather in loading_ and are answered together; loaded_ holds what AddRef has counted. GetTexture
 * itself keeps nothing, so a receiver that wants the texture found again has to call AddRef.
 */
#include "sky/render/textures/TextureManager.h"

#include "engine/base/Log.h"

namespace Tovu::Sky {

void TextureManager::GetTexture(const std::string& name, int desiredSize, Callback callback) {
    const TextureLoadItem item{name, desiredSize};
    if (const TexturePtr texture = GetTextureSimple(name, desiredSize)) {
        if (callback) callback(texture);
        return;
    }
    // Asked before the next line makes the entry; only the first request goes to the loader.
    const bool isNew = !loading_.contains(item);
    loading_[item].push_back(std::move(callback));
    if (!isNew) return;
    loader_.Load(item, [this](const TextureLoadItem& loaded, const TexturePtr& texture) {
        // They may ask for more, or for the same again.
        const auto callbacks = std::move(loading_.extract(loaded).mapped());
        for (const Callback& call : callbacks) {
            if (call) Engine::Log::Guard("TextureManager.GetTexture", [&] { call(texture); });
        }
    });
}

TextureManager::TexturePtr TextureManager::GetTextureSimple(const std::string& name, int desiredSize) const {
    const auto found = loaded_.find({name, desiredSize});
    return found == loaded_.end() ? nullptr : found->second.t;
}

void TextureManager::AddRef(const std::string& name, int desiredSize, const TexturePtr& texture) {
    TextureWithInfo& info = loaded_[{name, desiredSize}];
    // A new entry takes its texture from the first AddRef; later ones only count, even with a
    // different texture.
    if (info.links == 0) info.t = texture;
    const std::string item = name + " " + std::to_string(desiredSize);
    if (!info.t) Engine::Log::Info("WTF???? NULL " + item + " ");
    if (info.t != texture) Engine::Log::Info("WTF???? " + item + " already present and not equal");
    ++info.links;
}

void TextureManager::RemoveRef(const std::string& name, int desiredSize) {
    const auto found = loaded_.find({name, desiredSize});
    // Drops the manager's share only; other holders keep the texture alive.
    if (found != loaded_.end() && --found->second.links < 1) loaded_.erase(found);
}

}  // namespace Tovu::Sky
