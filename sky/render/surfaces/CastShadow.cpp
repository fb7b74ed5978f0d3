/*
 * Works out the full and the partial shadow that a lit globe throws, and hands them to a shader.
 * The constructor measures both cones where the body is, Reaches tests the body against the outer
 * one, and WriteShadows fills numbered material properties.
 */
#include "sky/render/surfaces/CastShadow.h"

#include <algorithm>
#include <cmath>
#include <string>

namespace Tovu::Sky {

using MathLib::Vector3D;

namespace {

constexpr const char* kKeyword = "SHADOW_1";

Engine::Vector4 ToVector(const Vector3D& v) {
    return {static_cast<float>(v.x), static_cast<float>(v.y), static_cast<float>(v.z), 0};
}

}  // namespace

CastShadow::CastShadow(const Globe& caster, const Globe& light, const Globe& body) {
    const double toCaster = Vector3D::Distance(light.place, caster.place);
    const double toBody = Vector3D::Distance(caster.place, body.place);
    if (toCaster >= Vector3D::Distance(light.place, body.place)) return;

    const double narrowing = std::asin((light.radius - caster.radius) / toCaster);
    // The dark cone ends about caster.radius / narrowing behind the caster. Radii of 3 for the
    // light and 1 for the caster, 100 apart, give a length near 50, so 30 behind the caster the
    // umbra is 0.4. Past the tip the absolute value lets it grow again: 0.4 at 70.
    umbra = narrowing == 0 ? caster.radius
                           : std::abs(caster.radius / narrowing - (toBody - body.radius)) * std::tan(narrowing);
    // Lines that touch light and caster on opposite sides cross here: with radii 3 and 1, a
    // quarter of the way to the light.
    apex = caster.place + (light.place - caster.place) * (caster.radius / (light.radius + caster.radius));
    const double widening = std::asin(caster.radius / Vector3D::Distance(apex, caster.place));
    along = (caster.place - light.place).Normalized();
    distance = std::cos(widening) * Vector3D::Distance(apex, body.place);
    size = toBody * std::tan(widening) + caster.radius;
}

bool CastShadow::Reaches(const Globe& body) const {
    const Vector3D way = body.place - apex;
    return Falls() && (way - along * Vector3D::Dot(way, along)).Magnitude() < body.radius + size;
}

void WriteShadows(std::span<const CastShadow> shadows, const Vector3D& bodyPlace,
                  const std::shared_ptr<Engine::Texture>& lut, Engine::Material& material) {
    if (shadows.empty()) return material.DisableKeyword(kKeyword);
    material.EnableKeyword(kKeyword);
    material.SetTexture("_Shadow1Texture", lut);
    material.SetVector("_ShadowSRPos", ToVector(bodyPlace));
    for (std::size_t i = 0; i < kMostShadows; ++i) {
        const bool isThere = i < shadows.size();
        const std::string prefix = "_Shadow" + std::to_string(i + 1);
        const auto number = [&](const char* name, double value) {
            material.SetFloat(std::string_view(prefix + name), isThere ? static_cast<float>(value) : 0);
        };
        // An unused slot borrows the place and direction of the first shadow, while its numbers
        // are 0. Index 0 is valid because an empty span has returned above.
        const CastShadow& shadow = shadows[isThere ? i : 0];
        material.SetVector(std::string_view(prefix + "SP"), ToVector(shadow.apex));
        material.SetVector(std::string_view(prefix + "SPNormal"), ToVector(-shadow.along));
        number("SPDistance", shadow.distance);
        number("ShadowSize", shadow.size);
        number("PenumbraSize", shadow.size - shadow.umbra);
        // Each factor times its own width gives 0.5: an umbra of 0.4 within a size of 3 makes 1.25
        // here and about 0.19 below.
        number("UmbraK", 0.5 / shadow.umbra);
        number("PenumbraK", 0.5 / (shadow.size - shadow.umbra));
    }
}

}  // namespace Tovu::Sky
