#pragma once

#include "common/content/pictures/MediaPicture.h"

namespace Tovu::Interface::Media {

// A frame whose pictures fade in over each other (MediaPicture). It fills its parent, unless somebody gives it a size.
struct PictureOptions {
    std::vector<PictureType> order = {PictureType::Dummy, PictureType::Thumbnail, PictureType::FullSize};
    ScaleMode scaleMode = ScaleMode::AspectFill;
    int radius = 0;  // of its corners: 0, or that of a box (MakeBox)
    float effectTime = 0.3f;
};
Engine::Template MakePicture(const PictureOptions& options);

}  // namespace Tovu::Interface::Media
