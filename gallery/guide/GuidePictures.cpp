/*
 * Asks for the gallery images of an object and adds the largest size of each to the card as it
 * arrives. Answers come late, so each holds a weak pointer to the set of its request.
 */
#include "gallery/guide/GuidePictures.h"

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
    // A new set lets the old one expire, and with it all answers still under way for what the page
    // showed before.
    asked_ = std::make_shared<Asked>();
    media_->RequestMedia(object, [this, asked = std::weak_ptr(asked_)](SkyObjectMediaType, const auto& images) {
        if (asked.expired()) return;  // the page shows something else
        for (const Sky::MediaDB::Image& image : images) Load(image);
    });
}

// What this device knows comes first, and may come again from the server.
void GuidePictures::Load(const Sky::MediaDB::Image& image) {
    const std::vector<MediaFile> sizes =
        image.Content ? image.Content->Thumbnails.value_or(std::vector<MediaFile>()) : std::vector<MediaFile>();
    // An image without sizes isn't marked, so it can still come later with some. Past this line
    // Content is there.
    if (sizes.empty() || !asked_->insert(image.Id).second) return;
    const MediaFile largest = std::ranges::max(sizes, {}, &MediaFile::Width);
    const auto show = [this, asked = std::weak_ptr(asked_), name = image.Content->Name](
                          const MediaFile&, const Service::Media::TexturePtr& texture) {
        if (asked.expired() || !page_ || !texture) return;
        page_->card->AddCells({{LatePicture(texture), name, {}}}, {.picture = {960, 540}, .isBelow = true});
        // The card may be on show already, so its list must learn of the new row.
        page_->card->ResetContent();
    };
    files_.LoadTexture(largest, image.Content->SourceUrl,
                       std::make_shared<LoadingArgs>(LoadingArgs{.Completion = show}));
}

}  // namespace Tovu::Quenvar
