#pragma once

#include "sky/render/surfaces/SolidSurface.h"

namespace Tovu::Sky {

// A globe under clouds that drift slowly.
class CloudsSurface : public SolidSurface {
public:
    // A part of the way around, from -0.5 to 0.5.
    Engine::Vector2 CloudsOffset() const { return offset_; }

    void UpdateMaterial() override;

private:
    Engine::Vector2 offset_;
};

}  // namespace Tovu::Sky
