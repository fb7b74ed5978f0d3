/*
 * Chooses which part of a texture a child sprite shows and how large that sprite is. Setters and
 * changes of size or mode mark the crop as due; OnLayout carries it out once the control has an
 * area and the texture is there, and otherwise leaves the mark for a later layout. Crop then works
 * from the sizes that OnLayout has stored.
 */
#include "common/interface/display/CroppedSprite.h"

#include <algorithm>

#include "engine/render/Texture.h"

namespace Tovu::Interface {

void CroppedSprite::OnCreate() {
    sprite_ = GetChild<SpriteBase>(*this, "Sprite");
    if (sprite_) sprite_->uv_size = {1, 1};
}

bool CroppedSprite::SetTexture(std::string_view folder, std::string_view name) {
    cropRequired_ = true;
    return sprite_ && sprite_->SetTexture(folder, name);
}

bool CroppedSprite::SetTexture(std::shared_ptr<Engine::Texture> texture) {
    cropRequired_ = true;
    return sprite_ && sprite_->SetTexture(std::move(texture));
}

void CroppedSprite::SetTextureAspect(float aspect) {
    textureAspect_ = aspect;
    cropRequired_ = true;
}

Vector2 CroppedSprite::ImageSize() const {
    return sprite_ ? sprite_->designSize : Vector2{};
}

bool CroppedSprite::PrepareTextureSize() {
    const std::shared_ptr<Engine::Texture> texture = sprite_ ? sprite_->RealTex() : nullptr;
    if (!texture) return false;
    // A picture 512 wide with an aspect of 0.5 counts as 1024 wide, its width before it was
    // squeezed.
    textureSize_ = {static_cast<float>(texture->Width()) / textureAspect_, static_cast<float>(texture->Height())};
    return true;
}

void CroppedSprite::OnLayout() {
    const Vector2 points = Size(true);
    if (points != croppedFor_ || cropMode != lastCropMode_) cropRequired_ = true;
    if (!cropRequired_ || points.x <= 0 || points.y <= 0 || !PrepareTextureSize()) return;
    croppedFor_ = points;
    lastCropMode_ = cropMode;
    cropRequired_ = false;
    Crop();
}

void CroppedSprite::Crop() {
    const Vector2 texture = textureSize_;
    const Vector2 frame = croppedFor_;
    Vector2 shown;  // in texels
    Vector2 size;   // in points
    switch (cropMode) {
        case CropMode::CropAll: {
            const Vector2 pixels = frame * PixelScale();
            const float across = texture.x / pixels.x;
            const float along = texture.y / pixels.y;
            // The limit of 1 keeps a large picture at one texel a pixel: 1000 x 500 in 400 x 400
            // pixels shows 400 x 400 texels. One of 200 x 400 has the factor 0.5 and shows 200 x
            // 200, enlarged.
            shown = pixels * std::min({across, along, 1.0f});
            size = frame;
            break;
        }
        case CropMode::CropX:
            // A picture of 200 x 100 in a frame of 300 x 100 stays 200 wide; in a frame of 100 x
            // 100 it is cut to half its width.
            size = {std::min(frame.x, frame.y * texture.x / texture.y), frame.y};
            shown = {size.x / size.y * texture.y, texture.y};
            break;
        case CropMode::CropY:
            size = {frame.x, std::min(frame.y, frame.x * texture.y / texture.x)};
            shown = {texture.x, size.y / size.x * texture.x};
            break;
        case CropMode::HorizontalBanner:
            // The larger ratio fills both sides: 200 x 100 in a frame of 400 x 100 is divided by 2
            // and shows 200 x 50.
            shown = frame / std::max(frame.x / texture.x, frame.y / texture.y);
            size = frame;
            break;
        case CropMode::StoreBanner:
            break;
    }
    sprite_->uv_width = shown.x / texture.x;
    sprite_->uv_height = shown.y / texture.y;
    // What is cut off is shared equally by both sides: a shown width of 0.4 begins at 0.3.
    sprite_->uv_left = (1 - sprite_->uv_width) / 2;
    sprite_->uv_top = (1 - sprite_->uv_height) / 2;
    sprite_->designSize = size;
    sprite_->UpdateMesh();
}

}  // namespace Tovu::Interface
