#pragma once

#include "common/interface/display/SpriteBase.h"

namespace Tovu::Interface {

// A picture that stretches only between its borders: boxes with round corners, frames, shadows.
class Sprite9 : public SpriteBase {
public:
    // Texels of the texture's variant for scale 1, and as many design points on the screen.
    float BorderLeft = 0;
    float BorderRight = 0;
    float BorderTop = 0;
    float BorderBottom = 0;

    void SetBorders(float all) { BorderLeft = BorderRight = BorderTop = BorderBottom = all; }

    void UpdateMesh() override;
};

// The same behind a second picture, which the material holds as "_MaskTex" and which has borders of its own.
class MaskedSprite : public Sprite9 {
public:
    // The part of the mask, like that of the sprite; all of it while this is empty.
    float mask_uv_left = 0;
    float mask_uv_top = 0;
    float mask_uv_width = 0;
    float mask_uv_height = 0;
    Vector2 mask_uv_size;
    float MaskBorderLeft = 0;
    float MaskBorderRight = 0;
    float MaskBorderTop = 0;
    float MaskBorderBottom = 0;

    void SetMaskBorders(float all) { MaskBorderLeft = MaskBorderRight = MaskBorderTop = MaskBorderBottom = all; }

    void UpdateMesh() override;

private:
    void UpdateMasked(const Engine::Texture& mask);
};

}  // namespace Tovu::Interface
