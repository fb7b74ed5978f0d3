/*
 * Counts the users of each texture that the wrapped provider loads. LoadTexture answers from
 * textures_, or asks the wrapped provider and passes the result through Share, which adds a user;
 * Unload takes one away. An entry without users stays until MakeRoom picks it, so callers owe one
 * Unload for each texture they were given.
 */
#include "common/content/media/CacheMediaDataProvider.h"

#include <algorithm>

namespace Tovu::Service::Media {

CacheMediaDataProvider::Key CacheMediaDataProvider::MakeKey(const MediaFile& media, const std::string& sourceUrl,
                                                            bool localOnly) {
    return {media.FileName, media.Etag,        media.Width, media.Height,
            media.Length,   media.ContentType, sourceUrl,   localOnly};
}

bool CacheMediaDataProvider::CanFastLoad(const MediaFile& media, const std::string& sourceUrl) const {
    // Looks under localOnly = false, so a texture kept under the other key does not count.
    return textures_.contains(MakeKey(media, sourceUrl, false));
}

void CacheMediaDataProvider::LoadTexture(const MediaFile& media, const std::string& sourceUrl, bool localOnly,
                                         LoadingArgsPtr args) {
    const Key key = MakeKey(media, sourceUrl, localOnly);
    const auto complete = [media, args](const TexturePtr& texture) {
        if (args && args->Completion) args->Completion(media, texture);
    };
    if (textures_.contains(key)) return complete(Share(key, nullptr));

    LoadingArgs loading;
    if (args) loading.Assurance = args->Assurance;
    loading.Completion = [self = Engine::Ref(this), key, complete](const MediaFile&, const TexturePtr& texture) {
        // A failed load makes no entry, so the next request tries again. If the provider is gone
        // by now, the texture goes to its caller uncounted.
        complete(self && texture ? self->Share(key, texture) : texture);
    };
    mediaDataProvider_->LoadTexture(media, sourceUrl, localOnly,
                                    std::make_shared<const LoadingArgs>(std::move(loading)));
}

TexturePtr CacheMediaDataProvider::Share(const Key& key, const TexturePtr& texture) {
    // Two loads for one key can run at once. The later one is given the texture of the earlier,
    // and its own is unloaded below.
    auto known = textures_.find(key);
    if (known == textures_.end()) {
        // One file can answer requests with different keys.
        known = std::ranges::find_if(textures_, [&](const auto& entry) { return entry.second.texture == texture; });
    }
    if (known == textures_.end()) known = textures_.emplace(key, Shared{texture}).first;
    ++known->second.users;
    if (texture && texture != known->second.texture) mediaDataProvider_->Unload(texture);
    return known->second.texture;
}

void CacheMediaDataProvider::Unload(const TexturePtr& texture) {
    if (!texture) return;
    const auto known =
        std::ranges::find_if(textures_, [&](const auto& entry) { return entry.second.texture == texture; });
    if (known == textures_.end()) return mediaDataProvider_->Unload(texture);
    int& users = known->second.users;
    // Before the count drops, so that the texture just released is not among those that can go.
    // `users` stays valid, as MakeRoom erases an entry with 0 users and a map leaves its other
    // entries in place.
    if (users == 1) MakeRoom();
    users = std::max(users - 1, 0);
}

void CacheMediaDataProvider::MakeRoom() {
    std::vector<Key> unused;
    for (const auto& [key, shared] : textures_) {
        if (shared.users == 0) unused.push_back(key);
    }
    // With a cacheSize of 50 and 50 unused, one goes and the released one follows: 50 again.
    if (unused.empty() || static_cast<int>(unused.size()) < cacheSize) return;
    const auto chosen = textures_.find(unused[static_cast<std::size_t>(random_.Next(static_cast<int>(unused.size())))]);
    mediaDataProvider_->Unload(chosen->second.texture);
    textures_.erase(chosen);
}

}  // namespace Tovu::Service::Media
