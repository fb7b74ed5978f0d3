/*
 * Draws a net of lines on the sphere and turns it to the chosen coordinates. The mesh is built
 * once in azimuth and altitude; SetParams then only rotates the object, so a change of equatorial
 * shows after its next call. The color depends on the view from inside or outside and is set anew
 * when that changes.
 */
#include "app/compass/sphere/Grid.h"

#include <cstdlib>

#include "app/compass/sphere/SkyDirection.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Quenvar {

using Engine::Vector3;
using MathLib::QuaternionD;
using MathLib::Vector3D;

namespace {
constexpr int kStep = 15;
constexpr int kHighest = 85;  // where the lines of azimuth end, short of the crowd at the pole
}  // namespace

void Grid::BuildMesh() {
    std::vector<Vector3> points;
    for (int azimuth = 0; azimuth < 360; azimuth += kStep) {
        points.clear();
        for (int altitude = -kHighest; altitude <= kHighest; ++altitude) {
            points.emplace_back(AzimuthAltitudeToDecart(azimuth, altitude));
        }
        // Open lines, 24 in all, with a point at each degree so that they look round.
        AddVertices(points, {}, false);
    }
    for (int altitude = -90; altitude <= 90; altitude += kStep) {
        // Leaves out -90 and 90, where a circle would shrink to a point. Eleven circles remain,
        // from -75 to 75.
        if (std::abs(altitude) > kHighest) continue;
        points.clear();
        for (int azimuth = 0; azimuth < 360; ++azimuth) {
            points.emplace_back(AzimuthAltitudeToDecart(azimuth, altitude));
        }
        AddVertices(points, {}, true);
    }
    GenerateMesh();
}

void Grid::OnCreate() {
    if (Renderer().GetMesh().IsEmpty()) {
        Engine::Log::Error("Grid generate mesh");
        BuildMesh();
    }
    // Done once here, on the width that the builder left unscaled.
    ScaleLineWidth();
    UpdateColor();
}

void Grid::SetInsideMode(bool value) {
    insideMode_ = value;
    UpdateColor();
}

void Grid::UpdateColor() {
    const Engine::Color color =
        Engine::Global<Interface::Styles>().ColorByKey(insideMode_ ? "CompassGridAR" : "CompassGrid");
    Renderer().OwnMaterial()->SetColor("_LineColor", color);
}

void Grid::SetParams(const SkyDataProvider& provider, const SkyParams& skyParams) {
    // Without equatorial this stays as it is made, and the net keeps to azimuth and altitude.
    QuaternionD rotation;
    if (equatorial) {
        // The celestial frame of the catalogues, with its pole moved to the Earth's axis of the date, as the observer
        // sees it.
        const Vector3D pole = Sky::SkyUtils::RaDecToWorld(0, 90);
        const Vector3D equinox = Sky::SkyUtils::RaDecToWorld(0, 0);
        const auto& observer = provider.MilkyWayDataCalculator().Navigator(skyParams);
        const Vector3D axis = observer.PlanetLocalRotation(skyParams.Jd) * Vector3D::up;
        // Read from the right: the net's up goes to the catalogue pole and its forward to the
        // equinox, then the whole frame tips by the small turn from that pole to the axis.
        const QuaternionD frame = QuaternionD::FromToRotation(pole, axis) * QuaternionD::LookRotation(equinox, pole);
        // The inverse takes the frame from the common space into the observer's own, where the
        // sphere is drawn.
        rotation = provider.SunDataCalculator().NavigatorLookRotation(skyParams).Inverse() * frame;
    }
    Object().SetRotation(Engine::Quaternion(rotation));
}

}  // namespace Tovu::Quenvar
