#pragma once

#include "common/content/media/PictureProvider.h"

namespace Tovu::Service::Gallery {

// Pictures in the size that suits the screen, and the pictures of a tag.
class GalleryImageProvider : public PictureProvider {
public:
    using PictureProvider::PictureProvider;

    int targetThumbWidth = 1;  // thumbnails are at least so wide

    // Empty for a tag without pictures. The first one may ask the server; the other one tells what is in memory.
    void MediaListByObjectTag(const std::string& tag, GalleryProvider::Callback<GalleryProvider::Ids> callback);
    GalleryProvider::Ids MediaListByObjectTag(const std::string& tag) const;

    std::string ImageAttachment(const MediaItem& picture, bool isThumb) const override;

protected:
    std::string DummyResourcePath(bool isThumb) const override { return DummyPicturePath(isThumb); }
};

}  // namespace Tovu::Service::Gallery
