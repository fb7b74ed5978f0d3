/*
 * Turns the altitude of the Sun into colours and a brightness that shaders read as global
 * properties. OnUpdate takes the moment from the provider and, when it has changed, asks for the
 * Sun's position and passes it to Show. Show finds the two rows of the table around that altitude
 * and blends them; it keeps no state, so it can also be called with a Sun of the caller's choice.
 */
#include "app/compass/sphere/SkyLight.h"

#include <algorithm>
#include <iterator>

#include "app/core/providers/ServiceProvider.h"
#include "engine/base/Global.h"
#include "engine/render/Properties.h"

namespace Tovu::Quenvar {

namespace {

struct Rgb {
    float r, g, b;
};
struct Row {
    float altitude;  // of the Sun
    Rgb zenith;
    Rgb horizon;
    Rgb sunSide;
};
// Must rise by altitude, as Show takes the first row that is not below the Sun. The colours run
// from 0 to 255; Blend brings them to 0 to 1.
constexpr Row kRows[] = {
    {-18, {10, 13, 27}, {15, 20, 42}, {15, 20, 42}},  {-12, {11, 17, 46}, {20, 33, 78}, {38, 48, 98}},
    {-6, {14, 28, 84}, {40, 56, 128}, {142, 78, 96}}, {0, {20, 36, 88}, {78, 66, 110}, {214, 108, 58}},
    {6, {24, 48, 98}, {74, 92, 126}, {206, 142, 82}}, {20, {24, 58, 106}, {58, 110, 150}, {104, 142, 160}},
};

Engine::Vector4 Blend(const Rgb& a, const Rgb& b, float t) {
    const auto mix = [t](float x, float y) { return (x + (y - x) * t) / 255; };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), 1};
}

}  // namespace

void SkyLight::Show(const AzimuthAltitude& sun) {
    // The last row is left out of the search and so is the answer for a Sun above it. At 3 degrees
    // the rows 0 and 6 are found with a part of 0.5.
    const Row* upper = std::find_if(std::begin(kRows), std::end(kRows) - 1,
                                    [&](const Row& row) { return row.altitude >= sun.altitude; });
    const Row* lower = upper == kRows ? upper : upper - 1;
    // Below the first row both pointers are the same; the 1 avoids a division by zero.
    const float height = std::max(upper->altitude - lower->altitude, 1.0f);
    const float part = std::clamp((sun.altitude - lower->altitude) / height, 0.0f, 1.0f);

    auto& light = Engine::Global<Engine::GlobalProperties>();
    light.SetVector("_SkyZenith", Blend(lower->zenith, upper->zenith, part));
    light.SetVector("_SkyHorizon", Blend(lower->horizon, upper->horizon, part));
    light.SetVector("_SkySunSide", Blend(lower->sunSide, upper->sunSide, part));
    const Engine::Vector3 way(AzimuthAltitudeToDecart(sun.azimuth, sun.altitude));
    light.SetVector("_SunDirection", {way.x, way.y, way.z, 0});
    // 0 up to -15 degrees, 0.5 at -9 and 1 from -3 on.
    light.SetFloat("_Daylight", std::clamp((sun.altitude + 15) / 12, 0.0f, 1.0f));
}

void SkyLight::OnUpdate() {
    const SkyDataProvider* provider = ServiceProvider::SkyDataProvider();
    if (!provider) return;
    const SkyParams now = provider->CurrentParam();
    if (now == shown_) return;  // within a second nothing changes that could be seen
    shown_ = now;
    const Sky::PositionData sun = provider->SunDataCalculator().PositionData(now);
    Show({static_cast<float>(sun.Azimuth), static_cast<float>(sun.Altitude)});
}

}  // namespace Tovu::Quenvar
