#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "astronomy/satellites/elements/Coordinates.h"
#include "astronomy/satellites/elements/Orbit.h"
#include "engine/Engine.h"
#include "engine/math/Vector.h"
#include "sky/Sky.h"

namespace Tovu::Sky {
class Constellation;
namespace SkyCalculator {
class Calculator;
}
}  // namespace Tovu::Sky

// Pictures of what the sky does, drawn from its figures on any thread. Parts run from 0 to 1, angles are degrees,
// colours reach 255.
namespace Tovu::Quenvar {

using Picture = std::shared_ptr<Engine::Texture>;
using OfPart = std::function<double(double part)>;

// How high things stand in the course of a night, before its light.
struct NightSky {
    struct Path {
        OfPart altitude;
        Engine::Vector3 color = {92, 212, 192};
        float fill = 0.12f;
    };
    OfPart sunAltitude;
    std::vector<Path> paths;
    OfPart clouds = {};  // how much of the sky they cover; none without
    double now = -1;     // where a needle stands
    float height = 112;  // for a width of 400
};
Picture DrawNight(const NightSky& night);
// Keeps the values of a course, so that another thread can draw it.
OfPart Sampled(const OfPart& course);
// Where an altitude is in that picture, as a part of its height.
double NightHeight(double altitude);

struct SkyPoint {
    double azimuth = 0;
    double altitude = 0;
    double brightness = 1;
};
// A figure of stars as it stands in the sky at a moment, two thirds as high as it is wide. A small picture needs a
// bolder one.
Picture DrawFigure(const Sky::Constellation& figure,
                   const std::function<std::shared_ptr<const Sky::SkyObject>(int id)>& starOf,
                   Sky::SkyCalculator::Calculator& here, double jd, int width = 420, float boldness = 1);
// How a satellite crosses the sky, dim where it is in the shadow of the Earth or the sky is too bright for it.
std::vector<SkyPoint> WayOf(const Sky::Satellite& satellite, const Sky::SkyObject& sun,
                            const Sky::INavigator& navigator, double from, double to);
bool IsSeen(const std::vector<SkyPoint>& way);
// How high it shines, in degrees, as one says it.
std::string HeightText(const std::vector<SkyPoint>& way);
// From where to where, as in the picture, and how high: "ENE ← SW · 45°".
std::string PassText(const std::vector<SkyPoint>& way);
// As one says it: "45° SW".
std::string PlaceText(const SkyPoint& place);
// The way of a satellite over the half of the sky in which it stands highest; it grows to where it is last.
Picture DrawPass(const std::vector<SkyPoint>& way, double sunAltitude, int width = 800);
constexpr float kPassHeight = 0.5125f;  // for a width of 1
// The world by day and by night, with the way of a satellite over it in its next two revolutions, and around it the
// ground that has it above the horizon. Its way is marked where the observer has.
Picture DrawTrack(const Astronomy::Satellites::Orbit& orbit, const Astronomy::Satellites::Geo& observer, double jd);
// Full at 1.
Picture DrawGauge(double part);

}  // namespace Tovu::Quenvar
