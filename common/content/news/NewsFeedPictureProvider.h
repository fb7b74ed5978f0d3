#pragma once

#include "common/content/media/IMediaDataProvider.h"

namespace Tovu::Service::NewsFeed {

// Pictures of news and what is shown until they are there.
class NewsFeedPictureProvider {
public:
    // Without a provider there are no pictures.
    explicit NewsFeedPictureProvider(Media::IMediaDataProvider* mediaDataProvider)
        : mediaDataProvider_(mediaDataProvider) {}

    Media::IMediaDataProvider* MediaDataProvider() const { return mediaDataProvider_; }
    const std::shared_ptr<Engine::Material>& DummyMaterial(bool isThumb);
    void GetTexture(const Media::MediaFile& mediaFile, const std::string& sourceUrl,
                    std::function<void(const Media::MediaFile&, const Media::TexturePtr&)> completion);

private:
    Media::IMediaDataProvider* mediaDataProvider_;
    std::shared_ptr<Engine::Material> dummyMaterial_;
    std::shared_ptr<Engine::Material> dummyMaterialThumb_;
};

}  // namespace Tovu::Service::NewsFeed
