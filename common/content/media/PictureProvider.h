#pragma once

#include "common/content/media/GalleryProvider.h"
#include "engine/Engine.h"
#include "engine/base/Global.h"
#include "engine/base/Ref.h"

namespace Tovu::Service::Gallery {

// Textures and materials for views that show pictures of the gallery by their ids. Derived classes choose the size.
class PictureProvider : public Engine::Referable {
public:
    using TexturePtr = std::shared_ptr<Engine::Texture>;
    using MaterialPtr = std::shared_ptr<Engine::Material>;
    using ItemPtr = GalleryProvider::ItemPtr;

    explicit PictureProvider(GalleryProvider& gallery = Engine::Global<GalleryProvider>()) : gallery_(gallery) {}
    virtual ~PictureProvider() = default;

    // Shown until the picture is there; the same one for everybody.
    const MaterialPtr& DummyMaterial(bool isThumb);
    // For the picture: a new one with each call.
    static MaterialPtr ImageMaterial();

    // Null for a file that is no picture. Without a picture, no call comes.
    using TextureCallback = std::function<void(const std::string& mediaId, const TexturePtr& texture)>;
    void GetTextureByMediaId(const std::string& mediaId, bool isThumb, TextureCallback callback,
                             ItemPtr mediaItem = nullptr);

    void MediaData(const std::string& mediaId, GalleryProvider::Callback<ItemPtr> callback);
    // The one in memory, or null.
    ItemPtr MediaData(const std::string& mediaId) const { return gallery_.GetMedia(mediaId); }

    // The attachment to show; empty for none.
    virtual std::string ImageAttachment(const MediaItem& picture, bool isThumb) const = 0;
    // Both empty while the picture's record is not in memory.
    std::string ImageContentType(const std::string& imageId, bool isThumb) const;
    std::string ImagePath(const std::string& imageId, bool isThumb) const;

protected:
    virtual std::string DummyResourcePath(bool isThumb) const = 0;

    GalleryProvider& gallery_;

private:
    MaterialPtr dummyMaterial_;
    MaterialPtr dummyMaterialThumb_;
};

// The placeholder for a view whose longer side has so many pixels: "Textures/Gallery/dummy_480".
std::string DummyPicturePath(float longerSide);
// The one for a thumbnail or for a picture that fills the screen.
std::string DummyPicturePath(bool isThumb);
// A material that shows it.
std::shared_ptr<Engine::Material> MakeDummyMaterial(const std::string& picturePath);

}  // namespace Tovu::Service::Gallery
