#pragma once

#include <memory>

#include "engine/render/Texture.h"

namespace Engine {

enum class TargetFormat { R8, Rgba8, R16F, Rgba16F, R32F, Rgba32F };

// A texture that cameras and Graphics draw to.
class RenderTexture : public Texture {
public:
    // One that is there when needed costs nothing in frames in which nobody writes depth. It serves a target that one
    // camera clears and draws, and others then add to.
    enum class DepthBuffer { None, Bits24, WhenNeeded };

    RenderTexture(int width, int height, DepthBuffer depth = DepthBuffer::None,
                  TargetFormat format = TargetFormat::Rgba8);

    // One that somebody used before, or a new one; it goes back when the last holder lets go of it. What it shows is
    // undefined.
    static std::shared_ptr<RenderTexture> Temporary(int width, int height, DepthBuffer depth = DepthBuffer::None,
                                                    TargetFormat format = TargetFormat::Rgba8);
    // Those that were not used of late give back their memory. Graphics asks for it after each frame that it draws.
    static void ReleaseIdle();

    DepthBuffer Depth() const { return depth_; }
    TargetFormat Target() const { return target_; }

private:
    DepthBuffer depth_;
    TargetFormat target_;
};

}  // namespace Engine
