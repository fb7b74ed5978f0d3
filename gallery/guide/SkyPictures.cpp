/*
 * Draws the guide's pictures, of a night, a constellation, a satellite's pass, its track over the
 * map and a gauge, and puts the pass into words. Each drawing fills a Canvas whose y grows
 * upwards; where there is a background it is blended pixel by pixel first, then come lines and
 * spots, so the order of calls decides what covers what. Passes start with WayOf, which marks
 * where the satellite shines; IsSeen, HeightText and DrawPass build on these marks. Night and pass
 * share the colours of LightOf. Angles of the sky come in degrees, those of the map in radians.
 */
#include "gallery/guide/SkyPictures.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/satellites/tracks/Acquire.h"
#include "astronomy/satellites/tracks/Coverage.h"
#include "astronomy/satellites/tracks/Sun.h"
#include "astronomy/satellites/tracks/Track.h"
#include "engine/base/Global.h"
#include "gallery/guide/Canvas.h"
#include "mathlib/MathEx.h"
#include "mathlib/Noise3.h"
#include "sky/catalog/places/TimeZoneMap.h"
#include "sky/events/calendar/Calculator.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Vector2;
using Engine::Vector3;

constexpr Vector3 kInk{233, 238, 246};
constexpr Vector3 kAccent{92, 212, 192};
constexpr Vector3 kLine{66, 80, 108};
constexpr Vector3 kGround{17, 22, 33};
constexpr Vector3 kSea{30, 44, 70};
constexpr Vector3 kLand{84, 102, 126};
constexpr double kRadian = std::numbers::pi / 180;
constexpr double kHorizon = 0.15;  // of a night's height
// More than 90, so that a path through the zenith stays below the upper edge: 0.15 + 0.85 * 90 /
// 95 is about 0.96 of the height.
constexpr double kHighest = 95;
constexpr double kClouds = 0.45;  // above this part of the sky

// from may also be the greater one, and then the result rises as the value falls: Smooth(2, -8,
// -3) is 0.5. The two must differ, as their distance divides.
float Smooth(double from, double to, double value) {
    const double t = std::clamp((value - from) / (to - from), 0.0, 1.0);
    return static_cast<float>(t * t * (3 - 2 * t));
}

struct Light {
    Vector3 zenith, horizon;

    // From 0, the horizon, to 1.
    Vector3 At(double height) const {
        // Squared, so that the colour of the horizon stays low: halfway up it has a quarter of the
        // share.
        const auto low = static_cast<float>(1 - std::clamp(height, 0.0, 1.0));
        return Mix(zenith, horizon, low * low);
    }
};

Light LightOf(double sunAltitude) {
    static constexpr struct {
        double altitude;
        Light light;
    } kLights[] = {{-18, {{10, 13, 27}, {15, 20, 42}}},  {-12, {{11, 17, 46}, {28, 40, 88}}},
                   {-6, {{14, 28, 84}, {96, 68, 96}}},   {0, {{20, 36, 88}, {186, 98, 78}}},
                   {6, {{24, 48, 98}, {150, 122, 106}}}, {20, {{24, 58, 106}, {58, 110, 150}}}};
    // The rows must stay in rising order, as the first one above the Sun and the one before it
    // enclose its altitude: -9 lies between -12 and -6, which gives an even mix. Below the first
    // row or from the last one on, that row's light is taken as it is, and the two returns keep
    // the search from stepping outside the table.
    const auto* above = std::ranges::find_if(kLights, [&](const auto& row) { return row.altitude > sunAltitude; });
    if (above == std::begin(kLights)) return above->light;
    const auto* below = std::prev(above);
    if (above == std::end(kLights)) return below->light;
    const auto part = static_cast<float>((sunAltitude - below->altitude) / (above->altitude - below->altitude));
    return {Mix(below->light.zenith, above->light.zenith, part), Mix(below->light.horizon, above->light.horizon, part)};
}

// Between 0 and 1, in soft heaps.
double Heaps(double x, double y) {
    static const MathLib::Noise3 noise{Engine::Random(5)};  // a forecast looks the same at each start
    float sum = 0.5f, weight = 0.5f;
    Vector3 at{static_cast<float>(x), static_cast<float>(y), 0.5f};
    // Each octave is about twice as fine as the one before and counts half as much. The five
    // weights add up to 0.97 around a middle of 0.5, so the sum can leave the range and is
    // clamped.
    for (int octave = 0; octave < 5; ++octave, weight /= 2, at *= 2.03f) sum += weight * noise.Value(at);
    return std::clamp(sum, 0.0f, 1.0f);
}

// The open sea has clocks of its own, except far around Easter Island, which is too small to be seen. Around the South
// Pole there are hardly any.
bool IsSea(double latitude, double longitude) {
    if (latitude < -60) return latitude > -70;
    const std::string zone = Engine::Global<Sky::TimeZoneMap>().Find(latitude, longitude);
    return zone.starts_with("Etc/") || zone == "Pacific/Easter";
}

// The way must not be empty, as the result of the search is read without a test.
SkyPoint HighestOf(const std::vector<SkyPoint>& way) {
    return *std::ranges::max_element(way, {}, &SkyPoint::altitude);
}

// 0 where nobody sees it.
double HighestSeen(const std::vector<SkyPoint>& way) {
    double highest = 0;
    for (const SkyPoint& at : way) {
        // An exact comparison, which works because WayOf writes either 1 or 0.25 and nothing
        // between.
        if (at.brightness == 1) highest = std::max(highest, at.altitude);
    }
    return highest;
}

}  // namespace

double NightHeight(double altitude) {
    return kHorizon + (1 - kHorizon) * altitude / kHighest;
}

Picture DrawNight(const NightSky& night) {
    constexpr int width = 1040;
    // The night's height is given for a width of 400: 200 becomes 520 pixels here.
    const int height = static_cast<int>(night.height * width / 400);
    Canvas canvas(width, height);
    const auto partOf = [](int x) { return (x + 0.5) / width; };
    std::vector<double> sun;
    for (int x = 0; x < width; ++x) sun.push_back(night.sunAltitude(partOf(x)));
    std::vector<std::pair<Light, double>> columns;  // with the part that clouds cover
    for (int x = 0; x < width; ++x) {
        columns.emplace_back(LightOf(sun[static_cast<std::size_t>(x)]), night.clouds ? night.clouds(partOf(x)) : 0);
    }
    for (int y = 0; y < height; ++y) {
        const double row = (y + 0.5) / height, up = (row - kHorizon) / (1 - kHorizon);
        for (int x = 0; x < width; ++x) {
            const auto& [light, cover] = columns[static_cast<std::size_t>(x)];
            if (up < 0) {
                canvas.Blend(x, y, Mix(kGround, light.horizon, 0.12f), 1);
                continue;
            }
            canvas.Blend(x, y, light.At(up), 1);
            if (cover <= 0 || up < kClouds) continue;
            // The more clouds, the lower the heaps that still show: a cover of 0.5 lets them begin
            // at 0.47, a full one at 0.22. The second factor lets the clouds fade in from kClouds
            // upwards, so they have no hard lower edge.
            const double least = std::lerp(0.72, 0.22, cover);
            const float cloud = Smooth(least, least + 0.22, Heaps(x / 150.0, y / 62.0)) * Smooth(kClouds, 0.95, up);
            canvas.Blend(x, y, Mix(light.At(up), {196, 206, 224}, 0.4f), 0.75f * cloud);
        }
    }
    for (const NightSky::Path& path : night.paths) {
        std::vector<Canvas::Point> points;
        // Ends one piece of the path and empties the list for the next. Without it, setting and
        // the next rise would be joined by a line along the horizon. It also runs with no points,
        // for each column below the horizon.
        const auto draw = [&] {
            canvas.Polyline(points, path.color);
            points.clear();
        };
        for (int x = 0; x < width; ++x) {
            const double altitude = path.altitude(partOf(x));
            if (altitude < 0) {
                draw();
                continue;
            }
            const double row = NightHeight(altitude) * height;
            // By day it is there, but nobody sees it.
            const float seen = std::lerp(0.3f, 1.0f, Smooth(2, -8, sun[static_cast<std::size_t>(x)]));
            points.push_back({{static_cast<float>(x) + 0.5f, static_cast<float>(row)}, 5, seen});
            for (int y = static_cast<int>(kHorizon * height); y < row; ++y)
                canvas.Blend(x, y, path.color, path.fill * seen);
        }
        // A path still up at the right edge has not been drawn yet.
        draw();
    }
    if (night.now >= 0 && night.now <= 1) {
        const auto x = static_cast<float>(night.now * width);
        canvas.Polyline(
            {{{x, static_cast<float>(kHorizon * height)}, 4, 0.85f}, {{x, static_cast<float>(height)}, 4, 0.85f}},
            kInk);
    }
    return canvas.Finish();
}

// Takes all its values now and gives back a function that owns them and draws straight lines
// between them, so the course is not needed afterwards. There is one value more than the 120 steps
// need, because at part 1 the index is 120 and its neighbour 121 is read too. The course is
// therefore also asked a little beyond 1, at 121 / 120.
OfPart Sampled(const OfPart& course) {
    constexpr int steps = 120;
    std::vector<double> values;
    for (int i = 0; i <= steps + 1; ++i) values.push_back(course(static_cast<double>(i) / steps));
    return [values = std::move(values)](double part) {
        const double at = std::clamp(part, 0.0, 1.0) * steps;
        const auto i = static_cast<std::size_t>(at);
        return std::lerp(values[i], values[i + 1], at - std::floor(at));
    };
}

Picture DrawFigure(const Sky::Constellation& figure,
                   const std::function<std::shared_ptr<const Sky::SkyObject>(int id)>& starOf,
                   Sky::SkyCalculator::Calculator& here, double jd, int width, float boldness) {
    const Sky::INavigator& navigator = here.Navigator();
    const auto sun = here.GetSkyObject(Sky::SkyCalculator::CalendarEventObject::Sun);
    std::vector<SkyPoint> stars;
    std::map<int, std::size_t> numbers;
    for (const auto& [from, to] : figure.StarPairs) {
        for (const int id : {from, to}) {
            // Pairs share stars, so one that has its number is not asked for again. A star that
            // starOf does not know gets no number, and its lines are left out below.
            const auto star = numbers.contains(id) ? nullptr : starOf(id);
            if (!star) continue;
            numbers[id] = stars.size();
            // The third value is a magnitude here, not the brightness from 0 to 1 that the ways of
            // satellites carry.
            stars.push_back({star->GetAzimuth(jd, navigator), star->GetAltitude(jd, navigator),
                             star->GetMagnitude(*sun, jd, navigator)});
        }
    }
    const int height = width * 2 / 3;
    const float bold = boldness * static_cast<float>(width) / 420;
    // Onto a plane that touches the sky in the middle of the figure.
    double east = 0, north = 0, up = 0;
    // Directions are added as arrows, because azimuths cannot be averaged across north: 350 and 10
    // would give 180, while the arrows point to 0.
    for (const auto& [azimuth, altitude, brightness] : stars) {
        east += std::sin(azimuth * kRadian) * std::cos(altitude * kRadian);
        north += std::cos(azimuth * kRadian) * std::cos(altitude * kRadian);
        up += std::sin(altitude * kRadian);
    }
    const double middleAzimuth = std::atan2(east, north), middleAltitude = std::atan2(up, std::hypot(east, north));
    std::vector<Vector2> places;
    Vector2 least{1e6f, 1e6f}, most{-1e6f, -1e6f};
    for (const auto& [azimuth, altitude, brightness] : stars) {
        const double a = azimuth * kRadian - middleAzimuth, h = altitude * kRadian;
        // The cosine of the distance from the middle. Dividing by it throws the star onto the
        // plane, which needs it to be above 0, so a figure must stay within 90 degrees of its
        // middle.
        const double depth =
            std::sin(middleAltitude) * std::sin(h) + std::cos(middleAltitude) * std::cos(h) * std::cos(a);
        const Vector2 at{static_cast<float>(std::cos(h) * std::sin(a) / depth),
                         static_cast<float>((std::cos(middleAltitude) * std::sin(h) -
                                             std::sin(middleAltitude) * std::cos(h) * std::cos(a)) /
                                            depth)};
        places.push_back(at);
        least = {std::min(least.x, at.x), std::min(least.y, at.y)};
        most = {std::max(most.x, at.x), std::max(most.y, at.y)};
    }
    const Vector2 extent = most - least;
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    // The tighter direction decides and fills 0.84 of the picture, which leaves 8 percent free at
    // each end. The tiny third value keeps a lone star, whose extent is 0, from causing a division
    // by zero.
    const float scale = 0.84f / std::max({extent.x / size.x, extent.y / size.y, 1e-6f});
    for (Vector2& at : places) at = (at - (least + most) / 2) * scale + size / 2;

    Canvas canvas(width, height);
    std::vector<std::pair<Canvas::Point, Canvas::Point>> strokes;
    for (const auto& [from, to] : figure.StarPairs) {
        // Without this test the brackets below would add a missing star as number 0 and draw a
        // line to the first star.
        if (!numbers.contains(from) || !numbers.contains(to)) continue;
        strokes.push_back({{places[numbers[from]], 3 * bold, 0.55f}, {places[numbers[to]], 3 * bold, 0.55f}});
    }
    canvas.Stroke(strokes, {122, 150, 200});
    for (std::size_t i = 0; i < places.size(); ++i) {
        // Magnitude 0 gives 17 and 2 gives 11; from about 4.3 on the size stays 4, so faint stars
        // do not vanish.
        const double brightness = std::clamp(17 - 3 * stars[i].brightness, 4.0, 17.0);
        canvas.Spot(places[i], bold * static_cast<float>(brightness), kInk);
    }
    return canvas.Finish();
}

std::vector<SkyPoint> WayOf(const Sky::Satellite& satellite, const Sky::SkyObject& sun,
                            const Sky::INavigator& navigator, double from, double to) {
    std::vector<SkyPoint> way;
    constexpr int steps = 120;
    for (int i = 0; i <= steps; ++i) {
        const double jd = std::lerp(from, to, static_cast<double>(i) / steps);
        // It shines when sunlight reaches it while the observer's own sky is already dark enough,
        // with the Sun below -4 degrees.
        const bool shines = !satellite.CheckInEarthShadow(jd) && sun.GetAltitude(jd, navigator) < -4;
        way.push_back({satellite.GetAzimuth(jd, navigator), satellite.GetAltitude(jd, navigator), shines ? 1 : 0.25});
    }
    return way;
}

bool IsSeen(const std::vector<SkyPoint>& way) {
    return HighestSeen(way) > 10;
}

std::string HeightText(const std::vector<SkyPoint>& way) {
    // Tells the highest point at which it shines, which may be lower than the top of the way.
    // Rounded to steps of five: 47 gives 45, 48 gives 50.
    return std::to_string(5 * std::lround(HighestSeen(way) / 5));
}

std::string PassText(const std::vector<SkyPoint>& way) {
    const SkyPoint highest = HighestOf(way);
    // Facing the highest point, one has larger azimuths on the right. The sine keeps this true
    // across north: a start at 350 with the top at 10 gives sin(-20), so it begins on the left. A
    // start at 100 gives sin(90), so it comes from the right, and the text is turned round to put
    // each direction on its own side.
    const bool goesLeft = std::sin((way.front().azimuth - highest.azimuth) * kRadian) > 0;
    const std::string from = Sky::FormatUtils::FormatDirection(way.front().azimuth);
    const std::string to = Sky::FormatUtils::FormatDirection(way.back().azimuth);
    return fmt::format("{} {} {} · {}°", goesLeft ? to : from, goesLeft ? "←" : "→", goesLeft ? from : to,
                       HeightText(way));
}

std::string PlaceText(const SkyPoint& place) {
    const long altitude = 5 * std::lround(place.altitude / 5);
    if (altitude == 90) return "90°";  // overhead is everywhere
    return fmt::format("{}° {}", altitude, Sky::FormatUtils::FormatDirection(place.azimuth));
}

Picture DrawPass(const std::vector<SkyPoint>& way, double sunAltitude, int width) {
    const float unit = static_cast<float>(width) / 800, middle = 400 * unit, radius = 396 * unit, ground = 6 * unit;
    const int height = static_cast<int>(std::ceil(kPassHeight * static_cast<float>(width)));
    Canvas canvas(width, height);
    const Light light = LightOf(sunAltitude);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const float up = static_cast<float>(y) + 0.5f - ground;
            const float away = Length(Vector2{static_cast<float>(x) + 0.5f - middle, up});
            if (up < 0) continue;
            const float rim = std::clamp((away / radius - 0.94f) / 0.06f, 0.0f, 1.0f) * 0.25f;
            // The last argument falls from 1 to 0 over the outermost pixel, which makes the edge
            // of the dome soft.
            canvas.Blend(x, y, Mix(light.At(up / radius), kInk, rim * rim), std::clamp(radius - away, 0.0f, 1.0f));
        }
    }
    const SkyPoint highest = HighestOf(way);
    std::vector<Canvas::Point> points;
    for (const auto& [azimuth, altitude, brightness] : way) {
        // The viewer faces the highest point, so it stands above the middle. The dome is seen flat
        // from the side: at 45 degrees up and a quarter turn to the right, x and y are both 0.71
        // of the radius, right at the rim. Points below the horizon are lifted onto it.
        const double a = (azimuth - highest.azimuth) * kRadian, h = std::max(0.0, altitude) * kRadian;
        // Grows along the way, so the line widens from 3 towards 12 units and shows where the
        // flight goes.
        const float part = static_cast<float>(points.size()) / static_cast<float>(way.size());
        points.push_back({{middle + (radius - 6 * unit) * static_cast<float>(std::cos(h) * std::sin(a)),
                           ground + (radius - 6 * unit) * static_cast<float>(std::sin(h))},
                          (3 + 9 * part) * unit,
                          static_cast<float>(brightness)});
    }
    canvas.Polyline(points, kInk);
    canvas.Polyline({{{0, ground}, 4 * unit}, {{800 * unit, ground}, 4 * unit}}, kLine);
    return canvas.Finish();
}

Picture DrawTrack(const Astronomy::Satellites::Orbit& orbit, const Astronomy::Satellites::Geo& observer, double jd) {
    using namespace Astronomy::Satellites;
    constexpr int width = 800, height = 400;
    constexpr double turn = 2 * std::numbers::pi;
    Canvas canvas(width, height);
    const Geo noon = Solar::Subpoint(jd);
    std::vector<double> noonward;  // by column
    // The part of the Sun's height that depends on longitude; the rows below add the part that
    // depends on latitude. Together they are the sine of its altitude at a pixel.
    for (int x = 0; x < width; ++x)
        noonward.push_back(std::cos(noon.latitude) * std::cos(((x + 0.5) / width - 0.5) * turn - noon.longitude));
    constexpr int cell = 2;
    std::vector<bool> isSea(width / cell);
    for (int y = 0; y < height; ++y) {
        const double latitude = ((y + 0.5) / height - 0.5) * turn / 2;
        const double toPole = std::sin(latitude) * std::sin(noon.latitude), level = std::cos(latitude);
        for (int x = 0; x < width; ++x) {
            const auto column = static_cast<std::size_t>(x);
            // The zone is looked up once for a block of two by two pixels, 80,000 times instead of
            // 320,000. The list holds one row of blocks, filled on even rows and used again on the
            // odd row that follows, so the rows must be visited in order.
            if (x % cell == 0 && y % cell == 0)
                isSea[column / cell] = IsSea(latitude / kRadian, (x + cell / 2.0) / width * 360 - 180);
            const float night = 0.65f * Smooth(0.05, -0.2, toPole + level * noonward[column]);
            canvas.Blend(x, y, Mix(isSea[column / cell] ? kSea : kLand, kGround, night), 1);
        }
    }
    const auto pointOf = [&](const Geo& place, float size, float alpha = 1) {
        // Longitudes beyond half a turn are folded back onto the map, whose left edge is at -180
        // degrees.
        const double part = MathLib::MathEx::Remainder(place.longitude / turn + 0.5, 1.0);
        return Canvas::Point{
            {static_cast<float>(part * width), static_cast<float>((place.latitude / turn * 2 + 0.5) * height)},
            size,
            alpha};
    };
    // A line that leaves the map on one side goes on at the other.
    const auto draw = [&](const std::vector<Canvas::Point>& points, const Vector3& color) {
        std::vector<std::pair<Canvas::Point, Canvas::Point>> strokes;
        for (std::size_t i = 1; i < points.size(); ++i) {
            // A jump of half the map or more is taken for such a crossing and left out: from 795
            // to 5 would otherwise draw a line across the whole picture.
            if (std::abs(points[i].at.x - points[i - 1].at.x) < width / 2.0f)
                strokes.emplace_back(points[i - 1], points[i]);
        }
        canvas.Stroke(strokes, color);
    };
    std::vector<Canvas::Point> seeing;
    for (const Geo& place : Coverage::IsoElevationCircle(orbit.PositionAt(jd), 0, 200))
        seeing.push_back(pointOf(place, 3, 0.8f));
    draw(seeing, kAccent);
    const double end = jd + 2 * orbit.Period();
    const auto drawWay = [&](double from, double to, float size, const Vector3& color) {
        std::vector<Canvas::Point> way;
        // The line fades from 1 now to 0.2 after two turns. This is reckoned from jd and not from
        // the start of the piece, so the pieces in sight fade in step with the whole way.
        for (const auto& [place, at] : Track::GroundTrack(orbit, from, to, orbit.Period() / 180))
            way.push_back(pointOf(place, size, static_cast<float>(std::lerp(1, 0.2, (at - jd) / (end - jd)))));
        draw(way, color);
    };
    drawWay(jd, end, 4, kInk);
    const auto dateOf = [](auto time) { return Astronomy::AstroDate::Convert(time).JulianDate(); };
    const Acquire inSight(orbit, {Site(observer)}, jd, end);
    // The stretches on which the observer has it in sight go over the whole way, twice as wide, so
    // they must be drawn after it.
    for (const auto& period : inSight.Any().Periods()) drawWay(dateOf(period.start), dateOf(period.stop), 8, kAccent);
    // The larger dark spot below leaves a ring around the observer's, which sets it off from the
    // map and the lines.
    canvas.Spot(pointOf(observer, 0).at, 18, kGround);
    canvas.Spot(pointOf(observer, 0).at, 10, kAccent);
    canvas.Spot(pointOf(Track::Subpoint(orbit, jd).place, 0).at, 16, kInk);
    return canvas.Finish();
}

Picture DrawGauge(double part) {
    constexpr int size = 200;
    const auto arc = [](double to) {
        std::vector<Canvas::Point> points;
        for (int i = 0; i <= 60; ++i) {
            // Runs from the lower left over the top to the lower right, three quarters of a
            // circle: a part of 0.5 ends at 225 - 135 = 90 degrees, the very top.
            const double angle = (225 - 270 * to * i / 60) * std::numbers::pi / 180;
            points.push_back({{static_cast<float>(size / 2.0 + 88 * std::cos(angle)),
                               static_cast<float>(size / 2.0 + 88 * std::sin(angle))},
                              14});
        }
        return points;
    };
    Canvas canvas(size, size);
    canvas.Polyline(arc(1), kLine);
    if (part > 0) canvas.Polyline(arc(part), kAccent);
    return canvas.Finish();
}

}  // namespace Tovu::Quenvar
