#pragma once

#include <memory>
#include <optional>

#include "engine/render/Image.h"

namespace Engine {

// A picture on its way back from the graphics side, which copies it beside the frames:
//
//   PixelCopy copy = Global<Graphics>().CopyPixels();
//   co_await Until([&] { return copy.IsDone(); });
//   const std::optional<Image> image = copy.Take();
class PixelCopy {
public:
    // Of the target that is read from; see Graphics.
    PixelCopy(int width, int height);

    // There, or lost.
    bool IsDone() const;
    // The device has lost it: who still wants the picture draws it again.
    bool IsLost() const;
    // Once it is done, with four channels. Nothing when it cannot be had.
    std::optional<Image> Take();

private:
    struct OnGraphicsSide;

    std::shared_ptr<OnGraphicsSide> copy_;
};

}  // namespace Engine
