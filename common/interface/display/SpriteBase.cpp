/*
 * Shows a texture through a mesh renderer and rebuilds mesh and colours when something they depend
 * on changes. The setters only note what is wanted and mark it as stale; ShowNow applies it at
 * once or leaves it to the next OnLayout. Show puts the material on the renderer first and the
 * texture on that material second. Subclasses supply UpdateMesh, which usually describes grid
 * lines and lets BuildGrid make the vertices.
 */
#include "common/interface/display/SpriteBase.h"

#include <array>

#include "engine/base/Global.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"

namespace Tovu::Interface {
namespace {

using Engine::Material;
using Engine::MeshRenderer;
using Engine::Texture;

struct PlainMaterial {
    // One material shared by the sprites that set none of their own.
    std::shared_ptr<Material> material = std::make_shared<Material>("Sprite");
};

}  // namespace

void SpriteBase::OnCreate() {
    Colored::OnCreate();
    Renderer();
}

MeshRenderer& SpriteBase::Renderer() {
    // Found at first use, so that other methods can rely on it without regard to OnCreate.
    if (!renderer_) renderer_ = &Object().GetOrAdd<MeshRenderer>();
    return *renderer_;
}

// --- Material and texture

bool SpriteBase::SetMaterial(std::shared_ptr<Material> value, std::optional<bool> sync) {
    material = std::move(value);
    // Makes ShowMaterial apply the material even if it is the same one as before.
    shownMaterial_ = nullptr;
    return ShowNow(sync);
}

bool SpriteBase::SetTexture(std::shared_ptr<Texture> texture, std::optional<bool> sync) {
    optionalTexture = std::move(texture);
    return ShowNow(sync);
}

bool SpriteBase::SetTexture(std::string_view folder, std::string_view name) {
    // A texture given as an object goes before a named one, so it has to go for the name to count.
    optionalTexture = nullptr;
    textureFolder = folder;
    textureName = name;
    return ShowNow({});
}

bool SpriteBase::ShowNow(std::optional<bool> sync) {
    isStale_ = true;
    // Unless the caller decides, a sprite that takes its scale from its parent waits for the
    // layout. The result is false both for that and for a texture that is not there yet.
    if (!sync.value_or(relativeScale != RelativeScale::AsParent) || !Show()) return false;
    UpdateMesh();
    UpdateColors();
    return true;
}

// What is not there yet stays due and is asked for again with the next layout.
bool SpriteBase::Show() {
    // Set first, because ShowTexture picks the variant by it.
    shownScale_ = PixelScale();
    ShowMaterial();
    isStale_ = !ShowTexture();
    return !isStale_;
}

void SpriteBase::ShowMaterial() {
    const auto& chosen = material ? material : Engine::Global<PlainMaterial>().material;
    if (chosen == shownMaterial_) return;
    Renderer().SetMaterial(chosen);
    shownMaterial_ = chosen;
    // The texture was set on the former material, so it has to be set again on this one, and its
    // scale no longer holds.
    shownTexture_ = nullptr;
    isBuilt_ = false;
    uvScale_ = 1;
}

bool SpriteBase::ShowTexture() {
    // With no texture chosen the material's own one shows, and nothing is left to wait for.
    if (!optionalTexture && textureName.empty()) return true;
    const auto chosen = optionalTexture ? AppropriateTexture(optionalTexture, kInterfaceTextures, shownScale_)
                                        : AppropriateTexture(textureName, textureFolder, shownScale_);
    if (!chosen) return false;
    if (chosen == shownTexture_) return true;
    Renderer().OwnMaterial()->SetMainTexture(chosen);
    shownTexture_ = chosen;
    isBuilt_ = false;
    // Texels of this variant for each texel at scale 1.
    uvScale_ = VariantScale(chosen->Name());
    return true;
}

std::shared_ptr<Texture> SpriteBase::RealTex() const {
    if (optionalTexture) return optionalTexture;
    if (!textureName.empty()) {
        if (auto named = AppropriateTexture(textureName, textureFolder, PixelScale())) return named;
    }
    // Once shownMaterial_ is set, renderer_ is too, since ShowMaterial goes through Renderer().
    return shownMaterial_ ? renderer_->SharedMaterial()->MainTexture() : nullptr;
}

std::shared_ptr<Material> SpriteBase::ActualMaterial() {
    if (!shownMaterial_) Show();
    return Renderer().SharedMaterial();
}

Material& SpriteBase::OwnMaterial() {
    if (!shownMaterial_) Show();
    return *Renderer().OwnMaterial();
}

// --- Mesh

void SpriteBase::OnLayout() {
    // A new scale may call for another variant of the texture, even if nothing else has changed.
    if (isStale_ || shownScale_ != PixelScale()) Show();
    const Vector2 base = ScaledUVSize();
    if (!isBuilt_ || size_ != builtSize_ || base != builtBase_) {
        isBuilt_ = true;
        builtSize_ = size_;
        builtBase_ = base;
        UpdateMesh();
        UpdateColors();
    } else if (ColorWithFinalAlpha() != finalColor_) {
        UpdateColors();
    }
}

void SpriteBase::UpdateColors() {
    finalColor_ = ColorWithFinalAlpha();
    Renderer().GetMesh().SetColor(finalColor_);
}

void SpriteBase::CopyUV(const SpriteBase& sprite) {
    if (sprite.optionalTexture || !sprite.textureName.empty()) {
        // The order matters: the call with names clears optionalTexture, and the second call then
        // sets it. The other way round the copied object would be lost.
        SetTexture(sprite.textureFolder, sprite.textureName);
        SetTexture(sprite.optionalTexture);
    }
    uv_left = sprite.uv_left;
    uv_top = sprite.uv_top;
    uv_width = sprite.uv_width;
    uv_height = sprite.uv_height;
    uv_size = sprite.uv_size;
    UpdateMesh();
    UpdateColors();
}

Vector2 SpriteBase::ScaledUVSize() {
    // Without a set size the texture's real one counts, already in texels of the variant. A set
    // size is given at scale 1: 64 with a uvScale_ of 2 makes 128. With neither the result is
    // zero, which callers have to check before they divide.
    if (uv_size == Vector2{}) {
        if (const auto texture = ActualMaterial()->MainTexture()) {
            return {static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
        }
    }
    return uv_size * uvScale_;
}

Engine::Rect SpriteBase::Part() {
    // In texels at scale 1, y down. While width and height are both zero, the whole picture is the
    // part.
    if (uv_width != 0 || uv_height != 0) return {uv_left, uv_top, uv_width, uv_height};
    const Vector2 whole = ScaledUVSize() / uvScale_;
    return {0, 0, whole.x, whole.y};
}

Engine::Rect SpriteBase::UvRect() {
    const Vector2 whole = ScaledUVSize() / uvScale_;
    const Engine::Rect part = Part();
    if (whole.x == 0 || whole.y == 0) return {0, 0, 1, 1};
    // Texels count from the upper edge, UV from the lower one. In a picture 100 high, a part at y
    // 20 with height 30 has Top() 50 and so begins at 0.5 with height 0.3.
    return {part.x / whole.x, 1 - part.Top() / whole.y, part.width / whole.x, part.height / whole.y};
}

void SpriteBase::BuildGrid(std::span<const GridLine> columns, std::span<const GridLine> rows) {
    // Must not be zero in either direction; the callers return before they get here if it is.
    const Vector2 whole = ScaledUVSize();
    std::vector<Engine::Vector3> positions;
    std::vector<Vector2> uv;
    for (const GridLine& column : columns) {
        for (const GridLine& row : rows) {
            positions.emplace_back(column.place, row.place, 0.0f);
            uv.emplace_back(column.texel * uvScale_ / whole.x, 1 - row.texel * uvScale_ / whole.y);
        }
    }
    std::vector<std::uint32_t> triangles;
    // Vertices lie column by column, so one step to the right is as many indices as there are
    // rows.
    const auto up = static_cast<std::uint32_t>(rows.size());
    // Adding on the left instead of subtracting on the right keeps an empty grid from wrapping
    // round below zero.
    for (std::uint32_t column = 0; column + 1 < columns.size(); ++column) {
        for (std::uint32_t row = 0; row + 1 < up; ++row) {
            const std::uint32_t v = column * up + row;
            // Two triangles with the same winding for each cell; a grid of two by two lines gives
            // 0, 1, 2 and 2, 1, 3.
            triangles.insert(triangles.end(), {v, v + 1, v + up, v + up, v + 1, v + up + 1});
        }
    }
    Engine::Mesh& mesh = Renderer().GetMesh();
    mesh.SetPositions(positions);
    mesh.SetUv(uv);
    mesh.SetTriangles(triangles);
}

void Sprite::UpdateMesh() {
    const Vector2 whole = ScaledUVSize();
    // Without a size the mesh stays as it was.
    if (whole.x == 0 || whole.y == 0) return;
    const Engine::Rect part = Part();
    const Vector2 half = size_ / 2;
    BuildGrid(std::array<GridLine, 2>{{{-half.x, part.x}, {half.x, part.Right()}}},
              std::array<GridLine, 2>{{{-half.y, part.Top()}, {half.y, part.y}}});
}

}  // namespace Tovu::Interface
