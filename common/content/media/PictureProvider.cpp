#include "common/content/media/PictureProvider.h"

#include <algorithm>

#include "common/foundation/device/PixelScale.h"
#include "common/services/server/TextureLoader.h"
#include "engine/assets/Assets.h"
#include "engine/base/Screen.h"
#include "engine/files/Files.h"
#include "engine/render/Material.h"

namespace Tovu::Service::Gallery {
namespace {

using Engine::Global;

PictureProvider::MaterialPtr MakeMaterial(const char* name) {
    const auto material = std::make_shared<Engine::Material>("Sprite");
    material->SetName(name);
    return material;
}

}  // namespace

std::string DummyPicturePath(float longerSide) {
    const int size = longerSide < 158 ? 142 : longerSide < 320 ? 210 : longerSide < 768 ? 480 : 1024;
    return "Textures/Gallery/dummy_" + std::to_string(size);
}

std::string DummyPicturePath(bool isThumb) {
    const auto& screen = Global<Engine::Screen>();
    return DummyPicturePath(isThumb ? PixelScale(1) * 200
                                    : static_cast<float>(std::max(screen.Width(), screen.Height())));
}

std::shared_ptr<Engine::Material> MakeDummyMaterial(const std::string& picturePath) {
    auto material = MakeMaterial("SimpleColoredAlpha");
    material->SetMainTexture(Global<Engine::Assets>().FindTexture(picturePath));
    return material;
}

const PictureProvider::MaterialPtr& PictureProvider::DummyMaterial(bool isThumb) {
    MaterialPtr& material = isThumb ? dummyMaterialThumb_ : dummyMaterial_;
    if (!material) material = MakeDummyMaterial(DummyResourcePath(isThumb));
    return material;
}

PictureProvider::MaterialPtr PictureProvider::ImageMaterial() {
    return MakeMaterial("SimpleColored");
}

void PictureProvider::GetTextureByMediaId(const std::string& mediaId, bool isThumb, TextureCallback callback,
                                          ItemPtr mediaItem) {
    const auto show = [mediaId, callback = std::move(callback)](const std::string& path) {
        if (!Engine::Files::Exists(path)) return;
        TextureLoader::LoadTexture(path,
                                   [mediaId, callback](const TexturePtr& texture) { callback(mediaId, texture); });
    };
    const auto fetch = [self = Engine::Ref(this), mediaId, isThumb, show](const ItemPtr& picture) {
        if (!self || !picture || picture->Sizes.empty()) return;
        const std::string attachment = self->ImageAttachment(*picture, isThumb);
        if (picture->SourceURL.empty()) {
            self->gallery_.RequestMediaAttachment(mediaId, attachment, show);
        } else {
            self->gallery_.RequestMediaAttachment(*picture, attachment, show);
        }
    };
    gallery_.RequestMediaData(mediaId, std::move(mediaItem), fetch);
}

void PictureProvider::MediaData(const std::string& mediaId, GalleryProvider::Callback<ItemPtr> callback) {
    gallery_.RequestMediaData(mediaId, nullptr, std::move(callback));
}

std::string PictureProvider::ImageContentType(const std::string& imageId, bool isThumb) const {
    const ItemPtr picture = MediaData(imageId);
    return picture ? picture->ContentType(ImageAttachment(*picture, isThumb)) : "";
}

std::string PictureProvider::ImagePath(const std::string& imageId, bool isThumb) const {
    const ItemPtr picture = MediaData(imageId);
    return picture ? gallery_.ImagePath(imageId, ImageAttachment(*picture, isThumb)) : "";
}

}  // namespace Tovu::Service::Gallery
