#pragma once

#include "common/interface/display/SpriteBase.h"

namespace Tovu::Interface {

enum class CropMode {
    CropAll,           // fills the control; a picture with pixels to spare shows its middle, one texel a pixel
    CropX,             // the whole height, as wide as the control allows
    CropY,             // the whole width, as high as the control allows
    HorizontalBanner,  // fills the control, what is left over is cut
    StoreBanner,       // nothing is known of it; shows nothing
};

// Shows a picture in its child "Sprite", scaled and cut to suit the control.
class CroppedSprite : public Control {
public:
    CropMode cropMode = CropMode::CropAll;

    bool SetTexture(std::string_view folder, std::string_view name);
    bool SetTexture(std::shared_ptr<Engine::Texture> texture);

    // For a picture that is stored squeezed: its width is divided by this.
    float TextureAspect() const { return textureAspect_; }
    void SetTextureAspect(float aspect);
    // In design points, after the last crop.
    Vector2 ImageSize() const;

    void OnCreate() override;
    void OnLayout() override;

private:
    bool PrepareTextureSize();
    void Crop();

    float textureAspect_ = 1;
    CropMode lastCropMode_ = CropMode::CropAll;
    bool cropRequired_ = true;
    Vector2 textureSize_;
    Vector2 croppedFor_;
    SpriteBase* sprite_ = nullptr;
};

}  // namespace Tovu::Interface
