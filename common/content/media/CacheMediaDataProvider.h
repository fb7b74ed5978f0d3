#pragma once

#include <map>
#include <tuple>

#include "common/content/media/MediaDataProvider.h"
#include "engine/math/Random.h"

namespace Tovu::Service::Media {

// Shares textures among all who show the same picture, and keeps some that nobody shows any more for the next one.
class CacheMediaDataProvider : public Initializer::Service, public IMediaDataProvider, public Engine::Referable {
public:
    explicit CacheMediaDataProvider(
        std::unique_ptr<IMediaDataProvider> mediaDataProvider = std::make_unique<MediaDataProvider>())
        : mediaDataProvider_(std::move(mediaDataProvider)) {}

    int cacheSize = 50;  // so many without users

    int ExpiredDaysLimit() const override { return mediaDataProvider_->ExpiredDaysLimit(); }
    std::string DataFolderPath() const override { return mediaDataProvider_->DataFolderPath(); }
    void ClearOldData() override { mediaDataProvider_->ClearOldData(); }

    using IMediaDataProvider::LoadTexture;
    void LoadTexture(const MediaFile& media, const std::string& sourceUrl, bool localOnly,
                     LoadingArgsPtr args) override;
    void Unload(const TexturePtr& texture) override;
    bool CanFastLoad(const MediaFile& media, const std::string& sourceUrl) const override;

private:
    // File name, entity tag, width, height, length, content type; source, local only.
    using Key = std::tuple<std::string, std::string, int, int, int, std::string, std::string, bool>;
    struct Shared {
        TexturePtr texture;
        int users = 0;
    };
    static Key MakeKey(const MediaFile& media, const std::string& sourceUrl, bool localOnly);
    // For one more user: the texture that others have already, or this one.
    TexturePtr Share(const Key& key, const TexturePtr& texture);
    void MakeRoom();

    std::unique_ptr<IMediaDataProvider> mediaDataProvider_;
    std::map<Key, Shared> textures_;
    Engine::Random random_;
};

}  // namespace Tovu::Service::Media
