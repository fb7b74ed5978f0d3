#pragma once

#include "common/interface/display/SpriteBase.h"

namespace Tovu::Interface {

// A picture that stretches only between its borders: boxes with round corners, frames, shadows.
class Sprite9 : public SpriteBase {
public:
    // Texels of the texture's variant for scale 1, and as many design points on the screen.
    float borderLeft = 0;
    float borderRight = 0;
    float borderTop = 0;
    float borderBottom = 0;

    void SetBorders(float all) { borderLeft = borderRight = borderTop = borderBottom = all; }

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
    float maskBorderLeft = 0;
    float maskBorderRight = 0;
    float maskBorderTop = 0;
    float maskBorderBottom = 0;

    void SetMaskBorders(float all) { maskBorderLeft = maskBorderRight = maskBorderTop = maskBorderBottom = all; }

    void UpdateMesh() override;

private:
    void UpdateMasked(const Engine::Texture& mask);
};

}  // namespace Tovu::Interface
