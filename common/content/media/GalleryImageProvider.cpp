/*
 * Finds the pictures of a tag in two steps, from the tag to its folder and from the folder to the
 * ids, and picks the attachment of a picture by the width of the screen.
 */
#include "common/content/media/GalleryImageProvider.h"

#include <cmath>

#include "engine/base/Screen.h"

namespace Tovu::Service::Gallery {

void GalleryImageProvider::MediaListByObjectTag(const std::string& tag,
                                                GalleryProvider::Callback<GalleryProvider::Ids> callback) {
    gallery_.RequestGalleryTags([self = Engine::Ref(this), tag, callback](const GalleryProvider::Tags& tags) {
        const auto folder = tags.find(tag);
        // The callback also runs for an unknown tag or when this provider is gone, with an empty
        // list.
        if (!self || folder == tags.end()) return callback({});
        self->gallery_.RequestGalleryFolderMedia(folder->second, callback);
    });
}

GalleryProvider::Ids GalleryImageProvider::MediaListByObjectTag(const std::string& tag) const {
    const std::string* folder = gallery_.GetFolderId(tag);
    const GalleryProvider::Ids* pictures = folder ? gallery_.GetFolderMedia(*folder) : nullptr;
    return pictures ? *pictures : GalleryProvider::Ids();
}

// As wide as the screen; for a thumbnail, the narrowest that is wide enough.
std::string GalleryImageProvider::ImageAttachment(const MediaItem& picture, bool isThumb) const {
    if (picture.Sizes.empty()) return {};
    const std::int64_t screen = Engine::Global<Engine::Screen>().Width();
    const auto distance = [&](MathLib::Vector2I size) { return std::abs(size.x - screen); };
    MathLib::Vector2I chosen = picture.Sizes.front();
    for (const MathLib::Vector2I size : picture.Sizes) {
        // On a tie the later size wins: on a screen of 1000, a width of 1200 beats an 800 listed
        // before it.
        if (distance(size) <= distance(chosen)) chosen = size;
    }
    for (const MathLib::Vector2I size : picture.Sizes) {
        // Narrows down from the size for the screen: with widths 320, 640 and 1280, 1280 chosen
        // and a target of 400, 640 is left. If none lies in this range, the chosen one stays.
        if (isThumb && size.x >= targetThumbWidth && size.x <= chosen.x) chosen = size;
    }
    return std::to_string(chosen.x) + "x" + std::to_string(chosen.y);
}

}  // namespace Tovu::Service::Gallery
