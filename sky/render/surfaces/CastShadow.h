#pragma once

#include <span>

#include "engine/render/Material.h"
#include "mathlib/Vector3D.h"

namespace Tovu::Sky {

// The cone of shadow that one globe casts on another: full in the middle, half in its outer part.
struct CastShadow {
    struct Globe {
        MathLib::Vector3D place;  // in the scene
        double radius = 0;
    };

    // Of no size when the body stands nearer to the light than the one that would shade it.
    CastShadow(const Globe& caster, const Globe& light, const Globe& body);

    bool Falls() const { return size > 0; }
    // Whether it meets the body at all.
    bool Reaches(const Globe& body) const;

    MathLib::Vector3D apex;   // of the outer cone, between caster and light
    MathLib::Vector3D along;  // away from the light
    double distance = 0;      // from the apex to where the body is
    double size = 0;          // radius of the whole shadow there
    double umbra = 0;         // and of its dark part
};

// Writes the shadows, as many as the shader has room for, under the names "_Shadow1...", "_Shadow2...": the colours of
// `lut` go from their middle to their edge. No shadows switch them off.
void WriteShadows(std::span<const CastShadow> shadows, const MathLib::Vector3D& bodyPlace,
                  const std::shared_ptr<Engine::Texture>& lut, Engine::Material& material);
inline constexpr std::size_t kMostShadows = 3;

// In Earth radii.
inline constexpr double kSunRadius = 109.2;

}  // namespace Tovu::Sky
