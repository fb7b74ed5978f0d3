/*
 * Makes each placeholder material at its first use and hands out the same one from then on, and
 * passes requests for textures on to the media provider.
 */
#include "common/content/news/NewsFeedPictureProvider.h"

#include "common/content/media/PictureProvider.h"

namespace Tovu::Service::NewsFeed {

const std::shared_ptr<Engine::Material>& NewsFeedPictureProvider::DummyMaterial(bool isThumb) {
    auto& material = isThumb ? dummyMaterialThumb_ : dummyMaterial_;
    if (!material) material = Gallery::MakeDummyMaterial(Gallery::DummyPicturePath(isThumb));
    return material;
}

void NewsFeedPictureProvider::GetTexture(
    const Media::MediaFile& mediaFile, const std::string& sourceUrl,
    std::function<void(const Media::MediaFile&, const Media::TexturePtr&)> completion) {
    // Here the completion runs before GetTexture returns, so the caller must be ready for it.
    if (!mediaDataProvider_) return completion(mediaFile, nullptr);
    mediaDataProvider_->LoadTexture(mediaFile, sourceUrl,
                                    std::make_shared<const Media::LoadingArgs>(std::move(completion)));
}

}  // namespace Tovu::Service::NewsFeed
