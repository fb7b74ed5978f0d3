#pragma once

#include <memory>
#include <optional>
#include <span>
#include <string>

#include "common/interface/control/Control.h"
#include "common/interface/look/ResourceVariants.h"
#include "engine/Engine.h"
#include "engine/math/Rect.h"

namespace Tovu::Interface {

// A control that draws a part of a texture in its colour. It takes the variants of its texture and material that suit
// its pixel scale, and rebuilds its mesh only when its size or its picture changes.
//
//   auto& icon = object.Add<Sprite>();
//   icon.designSize = {24, 24};
//   icon.textureName = "clock";
class SpriteBase : public Colored {
public:
    // The part of the texture, in texels of its variant for scale 1 from the top left; all of it while this is empty.
    float uv_left = 0;
    float uv_top = 0;
    float uv_width = 0;
    float uv_height = 0;
    // The texture's size in the same texels; (0, 0) for the real one. With (1, 1) the part counts in fractions, and a
    // sprite without a texture fills its rectangle with its colour.
    Vector2 uv_size;

    std::shared_ptr<Engine::Material> material;  // null for the one that draws plain pictures
    std::shared_ptr<Engine::Texture> optionalTexture;
    // Looked up while there is no explicit texture; without the scale: "clock".
    std::string textureName;
    std::string textureFolder{kInterfaceTextures};

    // At once, or with the next layout, which knows the pixel scale. Without `sync`, at once only for a control that
    // has a scale of its own. The result says whether the picture shows already.
    bool SetMaterial(std::shared_ptr<Engine::Material> value, std::optional<bool> sync = {});
    bool SetTexture(std::shared_ptr<Engine::Texture> texture, std::optional<bool> sync = {});
    bool SetTexture(std::string_view folder, std::string_view name);

    // The explicit texture, or else the one that its name stands for, or else the material's.
    std::shared_ptr<Engine::Texture> RealTex() const;
    // What it is drawn with, perhaps together with others; and a copy of its own, for inputs of the shader.
    std::shared_ptr<Engine::Material> ActualMaterial();
    Engine::Material& OwnMaterial();

    // Shows the same part of the same texture as another sprite.
    void CopyUV(const SpriteBase& sprite);

    // The part in fractions of the texture, y up.
    Engine::Rect UvRect();
    // The size in texels of what is loaded, which the part is compared with.
    virtual Vector2 ScaledUVSize();
    virtual void UpdateMesh() = 0;
    virtual void UpdateColors();
    Engine::Color ColorWithFinalAlpha() const { return color.WithAlpha(color.a * FinalAlpha()); }

    void OnCreate() override;
    void OnLayout() override;

protected:
    Engine::MeshRenderer& Renderer();
    float UvScale() const { return uvScale_; }
    Engine::Rect Part();

    // Lines of a grid: where they stand in pixels from the sprite's middle, and on the texture in texels of scale 1
    // from the left or the top.
    struct GridLine {
        float place;
        float texel;
    };
    // Columns from the left, rows from the bottom; vertices follow each other up the columns.
    void BuildGrid(std::span<const GridLine> columns, std::span<const GridLine> rows);

private:
    bool Show();
    void ShowMaterial();
    bool ShowTexture();
    bool ShowNow(std::optional<bool> sync);

    Engine::MeshRenderer* renderer_ = nullptr;
    std::shared_ptr<Engine::Material> shownMaterial_;
    std::shared_ptr<Engine::Texture> shownTexture_;
    float shownScale_ = 0;
    bool isStale_ = true;
    float uvScale_ = 1;
    bool isBuilt_ = false;
    Vector2 builtSize_;
    Vector2 builtBase_;
};

// One picture in one rectangle.
class Sprite : public SpriteBase {
public:
    void UpdateMesh() override;
};

}  // namespace Tovu::Interface
