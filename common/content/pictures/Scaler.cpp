/*
 * Works out which part of a texture a sprite shows and how large the sprite is, so that a picture
 * suits its frame. Everything starts from the density, the texels per pixel on each axis: dividing
 * it by its smaller side fills the frame, while using its larger side for both axes shows the
 * whole picture. Place then writes the result to the sprite and rebuilds the mesh only if
 * something changed.
 */
#include "common/content/pictures/Scaler.h"

#include <algorithm>

#include "engine/render/Texture.h"

namespace Tovu::Interface {
namespace {

constexpr float kNone = 1e-10f;

bool IsNone(Vector2 size) {
    return Dot(size, size) < kNone;
}

// Texels a pixel, if the picture were stretched over the whole frame.
Vector2 Density(Vector2 picture, const Control& frame) {
    // A picture of 800x600 in a frame of 400x400 gives {2, 1.5}. The frame must not be empty on
    // either axis, which CanPlace checks first.
    return {picture.x / frame.Size().x, picture.y / frame.Size().y};
}

// The texture counts `uv` times the frame's part of it.
void Place(SpriteBase& sprite, Vector2 uv, Vector2 offset, Vector2 size) {
    const Vector2 whole{1, 1};
    const bool isSame = sprite.uv_size == uv && Vector2{sprite.uv_left, sprite.uv_top} == offset &&
                        Vector2{sprite.uv_width, sprite.uv_height} == whole && sprite.designSize == size;
    sprite.anchor = {Anchor::Center, Anchor::Center};
    // Layouts repeat with the same numbers, and this spares them the rebuilding of the mesh.
    if (isSame) return;
    sprite.uv_size = uv;
    sprite.uv_left = offset.x;
    sprite.uv_top = offset.y;
    sprite.uv_width = whole.x;
    sprite.uv_height = whole.y;
    sprite.designSize = size;
    sprite.UpdateMesh();
    sprite.UpdateColors();
}

bool CanPlace(const SpriteBase* sprite, Vector2 picture, const Control& frame) {
    return sprite && sprite->material && !IsNone(picture) && frame.Size().x > 0 && frame.Size().y > 0;
}

}  // namespace

void ShowPicture(SpriteBase& sprite, const std::shared_ptr<Engine::Material>& material,
                 const std::shared_ptr<Engine::Texture>& texture) {
    sprite.SetTexture(texture, false);
    sprite.SetMaterial(material, true);
}

void FitPicture(SpriteBase* sprite, Vector2 picture, const Control& frame, ScaleMode mode, float progress) {
    if (!CanPlace(sprite, picture, frame)) return;
    const Vector2 density = Density(picture, frame);
    // The tighter axis becomes 1 and the other shows the surplus to be cut: {2, 1.5} becomes
    // {1.33, 1}.
    const Vector2 filling = density / std::min(density.x, density.y);
    Vector2 uv = filling;
    float fit = progress;
    switch (mode) {
        case ScaleMode::ScaleFill:
            Place(*sprite, {1, 1}, {}, picture / frame.PixelScale());
            return;
        case ScaleMode::AspectFill:
            fit = 0;
            break;
        case ScaleMode::AspectFit:
            fit = 1;
            break;
        case ScaleMode::AspectFillToFit:
            break;
        case ScaleMode::AspectFillToFitCalinfo:
            // The factor runs from 1.1 at progress 0 down to 1 at progress 1, so the picture
            // starts cut a little more.
            uv = filling * (1.1f - 0.1f * progress);
            break;
        case ScaleMode::AspectFillPixelPerf:
            // Not divided, so each pixel gets one texel: at a density of 2, half of that side is
            // seen.
            uv = density;
            fit = 0;
            break;
        case ScaleMode::AspectFillPixelPerfToFit:
            uv = density;
            break;
        case ScaleMode::AspectFillPixelPerfToFitCalinfo:
        case ScaleMode::Default:
            return;
    }
    const Vector2 whole{1, 1};
    const Vector2 spare = uv - whole;
    const float least = std::max(density.x, density.y);
    const Vector2 shown = density + (Vector2{least, least} - density) * fit;
    // For a density of {2, 1.5} that fills the frame, fit 0 gives uv {1.33, 1}, offset {0.17, 0}
    // and 400x400 pixels; fit 1 gives uv {1, 1}, no offset and 400x300. Values between blend the
    // two, and half of the remaining surplus is cut on each side.
    Place(*sprite, uv - spare * fit, spare * ((1 - fit) / 2),
          Vector2{picture.x / shown.x, picture.y / shown.y} / frame.PixelScale());
}

void FillWithPicture(SpriteBase* sprite, Vector2 picture, const Control& frame, float zoom) {
    if (!CanPlace(sprite, picture, frame)) return;
    const Vector2 density = Density(picture, frame);
    const Vector2 uv = density / std::min(density.x, density.y) * zoom;
    // The sprite keeps the frame's size and only the uv grows. With zoom 1.1 the filling {1.33, 1}
    // becomes {1.47, 1.1}, and the offset keeps the cut centred.
    Place(*sprite, uv, (uv - Vector2{1, 1}) / 2, frame.Size(true));
}

Vector2 Media::SizeOf(const TexturePtr& texture) {
    // An empty size is turned away by CanPlace, so a sprite without a texture keeps its last
    // placement.
    if (!texture) return {};
    return {static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
}

}  // namespace Tovu::Interface
