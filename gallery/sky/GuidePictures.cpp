/*
 * Asks the media provider for an object's gallery pictures and adds them to the page's card one by
 * one as their textures arrive. AddTo sets the page and the object that the callbacks compare
 * with, so a reply for an earlier object is dropped.
 */
#include "gallery/sky/GuidePictures.h"

#include <algorithm>

namespace Tovu::Quenvar {

using Service::Media::LoadingArgs;
using Service::Media::MediaFile;
using Sky::SkyObjectMediaType;

GuidePictures::GuidePictures(const Service::Core::IBaseServiceStates& states)
    : media_(std::make_shared<Sky::SkyMediaProvider>(states)) {
    media_->SkyObjectMediaTypes = {SkyObjectMediaType::Gallery};
}

void GuidePictures::AddTo(GuidePage& page, const Sky::SkyObjectKey& object) {
    page_ = &page;
    object_ = object;
    asked_.clear();
    media_->RequestMedia(object, [self = Engine::Ref(this), object](SkyObjectMediaType, const auto& images) {
        if (!self || self->object_ != object) return;
        for (const Sky::MediaDB::Image& image : images) self->Load(image);
    });
}

// What this device knows comes first, and may come again from the server.
void GuidePictures::Load(const Sky::MediaDB::Image& image) {
    const std::vector<MediaFile> sizes =
        image.Content ? image.Content->Thumbnails.value_or(std::vector<MediaFile>()) : std::vector<MediaFile>();
    // An image without sizes is not marked as asked, so a later reply that has them can still load
    // it; one already asked for is not added twice.
    if (sizes.empty() || !asked_.insert(image.Id).second) return;
    const MediaFile largest = std::ranges::max(sizes, {}, &MediaFile::Width);
    const auto show = [self = Engine::Ref(this), object = object_, name = image.Content->Name](
                          const MediaFile&, const Service::Media::TexturePtr& texture) {
        // By now the page may be gone or show another object.
        if (!self || !self->page_ || !texture || self->object_ != object) return;
        self->page_->card->AddCells({{texture, name, {}}}, {.picture = {960, 540}, .isBelow = true});
        self->page_->card->ResetContent();
    };
    files_.LoadTexture(largest, image.Content->SourceUrl,
                       std::make_shared<LoadingArgs>(LoadingArgs{.Completion = show}));
}

}  // namespace Tovu::Quenvar
