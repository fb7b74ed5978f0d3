#include "gallery/space/SpaceSatellites.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <vector>

#include "engine/base/Global.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/lines/TrajectoryManager.h"
#include "sky/render/travellers/SatelliteSceneObject.h"
#include "sky/render/travellers/SatelliteTemplate.h"

namespace Tovu::Sky {
namespace {

using Engine::Color;
using MathLib::Vector3D;

// What comes to a place above the Earth: nothing in its shadow, and red light through its air.
Color Sunlight(const Vector3D& fromEarth, const Vector3D& toSun) {
    const double ahead = Vector3D::Dot(fromEarth, toSun);
    const double height = (fromEarth - toSun * ahead).Magnitude() - 1;
    if (ahead > 0) return {1, 1, 1};
    // As deep as it is at the zenith for red, green and blue; along the ground there is 76 times as much, twice what
    // Kasten and Young (1989) give for the horizon.
    const auto through = [&](double depth) {
        return static_cast<float>(std::exp(-76 * depth * std::exp(-height / 0.00125)));
    };
    return {through(0.05), through(0.12), through(0.29)};
}

const Color kPoint = Darkroom::LightFor({0.95f, 0.97f, 1});
const Color kTail = Darkroom::LightFor({0.55f, 0.66f, 0.85f});

struct Fleet : Engine::Component {
    Space* space = nullptr;
    std::vector<std::pair<const Satellite*, SatelliteSceneObject*>> all;
    PlainLineMesh* track = nullptr;

    void OnUpdate() override {
        const double jd = space->time.Jd();
        const auto* visited = dynamic_cast<const Satellite*>(space->flight.Target());
        const bool hasPaths = !Engine::Global<TrajectoryManager>().GetTrajectoryObjects(space->viewer).empty();
        track->Object().SetActive(visited && hasPaths);
        if (visited && hasPaths) DrawTrack(*visited, jd);
        for (const auto& [satellite, shown] : all) {
            if (!space->IsInSight(*satellite)) {
                shown->Object().SetActive(false);
                continue;
            }
            const Vector3D earth = satellite->Parent(jd)->GetPosition(jd, space->viewer.navigator);
            const Vector3D place = satellite->GetPosition(jd, space->viewer.navigator);
            const Color sun = Sunlight(place - earth, -earth.Normalized());
            // From afar they are too dim to be seen beside the Earth.
            constexpr double kClear = 2;
            constexpr double kLeast = 0.02;
            const double away = Vector3D::Distance(place, space->viewer.place);
            const auto seen = static_cast<float>(std::clamp(kClear * kClear / (away * away) - kLeast, 0.0, 1.0));
            const auto lit = [&](const Color& color) {
                // The Moon and the stars are always there.
                return Color{std::max(sun.r, 0.06f) * seen, std::max(sun.g, 0.07f) * seen,
                             std::max(sun.b, 0.09f) * seen} *
                       color;
            };
            shown->UpdateColors(lit(kPoint), lit(kTail), lit({1, 1, 1}));
            shown->UpdateVisibility();
        }
    }

    // Paths lie behind all bodies, but the way that a satellite has just come lies before the Earth.
    void DrawTrack(const Satellite& satellite, double jd) const {
        constexpr int kCount = 64;
        const SolarObject& earth = *satellite.Parent(jd);
        const Vector3D center = earth.GetPosition(jd, space->viewer.navigator);
        const double step = satellite.Period(jd) / 4 / kCount;
        std::vector<Vector3D> places;
        for (int i = 0; i < kCount; ++i) {
            places.push_back(center + satellite.LocalPosition(jd - i * step));
            if (space->viewer.IsBehind(places.back(), earth, jd)) break;
        }
        std::ranges::reverse(places);
        track->GenerateMesh(places, 0, places.back());
    }
};

}  // namespace

void AddSatellites(Space& space) {
    auto& fleet = space.Object().AddChild("Satellites").Add<Fleet>();
    fleet.space = &space;
    fleet.track = &fleet.Object().AddChild("Track").Add<PlainLineMesh>();
    fleet.track->material->EnableKeyword("TAIL");
    fleet.track->lineWidth = 2.5f;
    fleet.track->lineColor = kTail;
    for (const auto& body : space.bodies) {
        const auto satellite = std::dynamic_pointer_cast<Satellite>(body);
        if (!satellite) continue;
        auto& shown = *fleet.Object().Instantiate(BuildSatellite, "").Get<SatelliteSceneObject>();
        shown.Create(satellite, space.time);
        fleet.all.emplace_back(satellite.get(), &shown);
    }
}

}  // namespace Tovu::Sky
