/*
 * Works out how a body lights a craft from below: from which side, over how much of the craft's
 * surroundings, how brightly and in what color. All of it is done once, in the constructor, for a
 * single moment. MissionSurface and SatelliteModelSurface build a new one at each material update
 * and hand its values to their materials.
 */
#include "sky/render/travellers/LightFromBelow.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/INavigator.h"
#include "sky/model/frames/SkyCoreBase.h"

namespace Tovu::Sky {
namespace {

Engine::Color ColorOf(const SolarObject& body) {
    constexpr std::pair<std::string_view, Engine::Color> kColors[] = {{"Earth", {0.42f, 0.55f, 0.75f}},
                                                                      {"Mars", {0.55f, 0.3f, 0.17f}},
                                                                      {"Jupiter", {0.6f, 0.5f, 0.4f}},
                                                                      {"Saturn", {0.6f, 0.52f, 0.38f}},
                                                                      {"Neptune", {0.2f, 0.35f, 0.7f}}};
    const auto* found = std::ranges::find(kColors, body.name, [](const auto& color) { return color.first; });
    // A body without an entry gets a dark grey.
    return found == std::end(kColors) ? Engine::Color{0.25f, 0.25f, 0.25f} : found->second;
}

}  // namespace

LightFromBelow::LightFromBelow(const SolarObject& craft, const SolarObject& body, double jd) {
    const INavigator& navigator = *SkyCoreBase::Navigator();
    const MathLib::Vector3D place = craft.GetPosition(jd, navigator);
    const MathLib::Vector3D toSun = (-navigator.Center(jd) - place).Normalized();
    const MathLib::Vector3D fromBody = place - body.GetPosition(jd, navigator);
    direction = -fromBody.Normalized();
    // The limit of 1 keeps the root below real if the craft is nearer to the center than the
    // radius.
    const double sine = std::min(body.Radius() / fromBody.Magnitude(), 1.0);
    const SolarOrbit* orbit = craft.OrbitByJd(jd);
    const bool isOnGround = orbit && orbit->orbitType == SolarOrbit::OrbitType::Stationary;
    // The share of a full sphere within a cap. Two radii from the center, sine is 0.5, its cosine
    // 0.866 and the part 0.067. On the ground, the body is taken to fill half.
    part = isOnGround ? 0.5f : static_cast<float>((1 - std::sqrt(1 - sine * sine)) / 2);
    // 1 once the Sun is 30 degrees above the horizon, 0.5 when it is on it, and 0 from 30 degrees
    // below.
    day = static_cast<float>(std::clamp(0.5 - MathLib::Vector3D::Dot(toSun, direction), 0.0, 1.0));
    color = ColorOf(body) * Engine::Color{day, day, day};
}

}  // namespace Tovu::Sky
