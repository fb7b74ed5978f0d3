/*
 * Sets a fixed place and moment and draws the sky of that day on the sphere, seen from outside.
 * For the Sun and the Moon, Show adds the path, a small point for each hour above the horizon and
 * a larger one for the present position. The labels of the horizon are emptied, and the view is
 * turned and zoomed to fixed values.
 */
#include "gallery/app/GlobeScene.h"

#include "app/compass/sphere/CompassController.h"
#include "app/core/providers/ServiceProvider.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Quenvar {
namespace {

// The golden hour in Funchal, while the Moon is high.
const LocationService::Location kPlace(32.65, -16.92, 30);
// Julian days begin at noon, so .316 of a day is 7 h 35 min after 12:00.
constexpr double kJd = 2461239.316;  // 17 July 2026, 19:35 UTC
constexpr double kTurn = -118;       // degrees

struct Globe : Engine::Component {
    CompassController* sphere = nullptr;

    void OnStart() override {
        // Place and time come first, because everything read from the sky below depends on them.
        ServiceProvider::LocationProvider()->SetCurrentLocation(kPlace);
        ServiceProvider::TimeProvider()->SetJd(kJd);
        const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
        const CompassColors colors;
        Show(
            "Sun", sky.SunDataCalculator(), [&](double altitude) { return colors.SunColor(altitude); },
            colors.SunVolumeColor());
        Show(
            "Moon", sky.MoonDataCalculator(), [&](double altitude) { return colors.MoonColor(altitude); },
            colors.MoonVolumeColor());
        sphere->SetParams(sky.CurrentParam());
        sphere->SetMilkyWayOn(false);
        for (auto* label : sphere->horizon->worldSideLabels) label->SetText("");
        sphere->Viewer().userRotation = MathLib::QuaternionD::EulerDeg(30, kTurn, 0);
        sphere->Viewer().SetUserTan(1.45);
    }

    void Show(const std::string& name, const BasicPositionDataCalculator& body, const ColorDelegate& coloring,
              const Engine::Color& volume) const {
        const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
        const CompassColors colors;
        const SkyParams today = sky.CurrentDayParam();
        sphere->AddTrajectory(name, body, today, 1, 4, coloring);
        // Hour 6 is a quarter of a day after the beginning. Hours below the horizon are left out,
        // though the path above is added whole. The hour in the name, as in "Sun6", keeps the
        // points apart.
        for (int hour = 0; hour < 24; ++hour) {
            const auto at = body.PositionData(SkyParams(today.Jd + hour / 24.0, today));
            if (at.Altitude < 0) continue;
            sphere->AddStaticPoint(name + std::to_string(hour), static_cast<float>(at.Azimuth),
                                   static_cast<float>(at.Altitude), 6, colors.Color(name + "Day"));
        }
        sphere->AddDynamicPoint(name, body, false, sky.CurrentParam(), 16, colors.Color(name + "Current"), volume);
    }
};

}  // namespace

void BuildGlobeScene(Engine::SceneObject& root) {
    root.Add<ServiceProvider>();
    auto* sphere = root.Instantiate(BuildCompass, "Sky").Get<CompassController>();
    root.Add<Globe>().sphere = sphere;
}

}  // namespace Tovu::Quenvar
