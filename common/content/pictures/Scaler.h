#pragma once

#include "common/interface/display/SpriteBase.h"

namespace Tovu::Interface {

// How a picture fits into a frame of another shape. The modes that end on Fit blend: the further their progress, the
// more of the picture shows, until all of it lies inside the frame.
enum class ScaleMode {
    ScaleFill,   // as large as it is, a texel a pixel
    AspectFill,  // fills the frame, cut around its middle
    AspectFit,   // all of it
    AspectFillToFit,
    AspectFillToFitCalinfo,  // begins a little closer
    AspectFillPixelPerf,     // fills the frame, a texel a pixel
    AspectFillPixelPerfToFit,
    AspectFillPixelPerfToFitCalinfo,  // leaves it as it is, like the next one
    Default
};

// Both at once.
void ShowPicture(SpriteBase& sprite, const std::shared_ptr<Engine::Material>& material,
                 const std::shared_ptr<Engine::Texture>& texture);

// Places a picture of this size in pixels in the middle of its frame, the sprite's parent. Nothing happens to a sprite
// without a material.
void FitPicture(SpriteBase* sprite, Vector2 picture, const Control& frame, ScaleMode mode, float progress);

// The same for one that always fills the frame, enlarged by a factor.
void FillWithPicture(SpriteBase* sprite, Vector2 picture, const Control& frame, float zoom);

namespace Media {

using Engine::Material;
using Engine::Texture;
using MaterialPtr = std::shared_ptr<Material>;
using TexturePtr = std::shared_ptr<Texture>;

// In pixels; nothing for none.
Vector2 SizeOf(const TexturePtr& texture);

// The frame of pictures that come and go.
class Scaler : public Control {
public:
    ScaleMode scaleMode = ScaleMode::AspectFill;
    float modeProgress = 0;

protected:
    virtual void Scale(SpriteBase* sprite, Vector2 textureSize) {
        FitPicture(sprite, textureSize, *this, scaleMode, modeProgress);
    }
};

}  // namespace Media
}  // namespace Tovu::Interface
