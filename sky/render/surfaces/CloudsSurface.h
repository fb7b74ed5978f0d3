#pragma once

#include "sky/render/surfaces/SolidSurface.h"

namespace Tovu::Sky {

// A globe under clouds that drift slowly.
class CloudsSurface : public SolidSurface {
public:
    // A part of the way around, from -0.5 to 0.5.
    Engine::Vector2 CloudsOffset() const { return offset_; }
    const Engine::Color& CloudsColor() const { return color_; }
    // Tints it.
    void SetCloudsColor(const Engine::Color& color);

    void UpdateMaterial() override;

protected:
    void UpdateColors(const Engine::Color& color) override;

private:
    Engine::Vector2 offset_;
    Engine::Color color_;
};

}  // namespace Tovu::Sky
