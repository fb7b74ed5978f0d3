/*
 * Draws small pictures of the sky and reads single spots back, so that a test checks what a viewer
 * would see there and not a whole stored image. Spots are given as parts of the picture, which
 * keeps the tests free of its size, and are judged by their light or by one colour. The texts that
 * describe a satellite's pass are checked from the same points as its picture.
 */
#include "gallery/guide/SkyPictures.h"

#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/time/AstroDate.h"
#include "astronomy/satellites/tracks/Track.h"
#include "common/foundation/texts/UtcText.h"
#include "engine/render/Texture.h"
#include "sky/events/calendar/Calculator.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/fixed/Star.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/test/PlannerSky.h"

namespace Tovu::Quenvar {
namespace {

// As parts of the picture, from its bottom left.
Engine::Color At(const Picture& picture, double x, double y) {
    // Cuts down to a whole pixel, so x and y must stay below 1: at 1 the index would be the width
    // itself, one past the last column.
    return picture->Pixel(static_cast<int>(x * picture->Width()), static_cast<int>(y * picture->Height()));
}
// Weighted by alpha, so that a transparent pixel counts as 0 whatever its colour. Opaque white
// gives 3.
float Light(const Engine::Color& color) {
    return (color.r + color.g + color.b) * color.a;
}

TEST(SkyPictures, ANightShowsWhatIsUp) {
    // Times are parts of the width: the Sun is up until 0.3, the red body until 0.8, and the
    // needle stands at 0.25.
    NightSky night{.sunAltitude = [](double part) { return part < 0.3 ? 30 : -30; },
                   .paths = {{[](double part) { return part < 0.8 ? 45 : -5; }, {255, 0, 0}}},
                   .now = 0.25};
    const Picture clear = DrawNight(night);
    EXPECT_GT(At(clear, 0.5, NightHeight(45)).r, 0.95f);
    EXPECT_LT(At(clear, 0.5, NightHeight(60)).r, 0.2f);
    EXPECT_LT(At(clear, 0.9, NightHeight(45)).r, 0.2f) << "it has set";
    EXPECT_LT(At(clear, 0.1, NightHeight(45)).r, 0.6f) << "by day it is dim";
    EXPECT_GT(Light(At(clear, 0.1, 0.9)), 2 * Light(At(clear, 0.6, 0.9)));
    EXPECT_GT(Light(At(clear, 0.25, 0.9)), 2) << "the needle";

    night.clouds = [](double part) { return part > 0.5 ? 1 : 0; };
    const Picture cloudy = DrawNight(night);
    double left = 0, right = 0;
    // Stays in the dark part, right of the needle and left of where the body sets, so that only
    // clouds can change the light. The clear picture is subtracted, and the half without clouds
    // must not differ at all.
    for (double x = 0.31; x < 0.69; x += 0.005)
        (x < 0.5 ? left : right) += Light(At(cloudy, x, 0.95)) - Light(At(clear, x, 0.95));
    EXPECT_EQ(left, 0);
    EXPECT_GT(right, 1);
}

// Betelgeuse, drawn large here, is above Rigel to its left; from the south, Orion stands on its head.
TEST(SkyPictures, FiguresStandAsInTheSky) {
    Sky::Constellation orion;
    orion.StarPairs = {{1, 2}};
    const auto starOf = [](int id) {
        auto star = std::make_shared<Sky::Star>();
        // Star 1 is Betelgeuse, six magnitudes brighter than Rigel, so that the brighter quarter
        // tells where it stands.
        star->SetRaDec(id == 1 ? 5.92f : 5.24f, id == 1 ? 7.4f : -8.2f);
        star->SetMagnitude(id == 1 ? 0 : 6);
        return star;
    };
    for (const auto& [latitude, isUpright] : {std::pair(50, true), std::pair(-50, false)}) {
        Sky::SkyCalculator::Calculator here(std::make_shared<Sky::SkyCalculator::SkyObjectCache>(nullptr),
                                            LocationService::Location(latitude, 0, 0), {});
        // At this hour the sidereal time at longitude 0 is about 5.7 hours, between the right
        // ascensions of the two stars, so the figure stands near the meridian and is not tilted by
        // rising or setting.
        const double jd = Astronomy::AstroDate::Convert(*UtcText::Parse("2026-01-01T22:55Z")).JulianDate();
        const Picture picture = DrawFigure(orion, starOf, here, jd);
        double quarters[2][2] = {};
        // The first index is the upper half, the second the right one. At latitude 50 the bright
        // star belongs in quarters[1][0], the upper left; at -50 in quarters[0][1], the lower
        // right.
        for (double y = 0; y < 1; y += 0.01) {
            for (double x = 0; x < 1; x += 0.01) quarters[y > 0.5][x > 0.5] += Light(At(picture, x, y));
        }
        EXPECT_GT(quarters[isUpright][!isUpright], 1.5 * quarters[!isUpright][isUpright]) << latitude;
        // The line between the stars runs along one diagonal, so the other two quarters stay
        // nearly dark.
        EXPECT_LT(quarters[0][0] + quarters[1][1], 0.1 * quarters[isUpright][!isUpright]) << latitude;
    }
}

TEST(SkyPictures, PassesAreToldAsOneSeesThem) {
    const std::vector<SkyPoint> south{{230, 0}, {160, 43}, {90, 0}}, north{{270, 0}, {0, 62}, {60, 0}};
    // Whoever faces south has the east on the left, so the arrow points there. Heights are
    // rounded: 43 becomes 45, and 62 becomes 60.
    EXPECT_EQ(PassText(south), "E ← SW · 45°");
    EXPECT_EQ(PassText(north), "W → ENE · 60°");
    // The height is that of the last point before the shadow, 21, not the 43 of the top; the
    // directions are still those of the whole way.
    EXPECT_EQ(PassText({{230, 0}, {195, 21}, {160, 43, 0.25}, {90, 0, 0.25}}), "E ← SW · 20°") << "then in the shadow";
    EXPECT_EQ(PlaceText({181, 12}), "10° S");
    EXPECT_EQ(PlaceText({181, 88}), "90°");
    // In the shadow of the Earth, or in the haze.
    EXPECT_TRUE(IsSeen(south));
    // The ends are lit, but neither 0 nor 9 degrees is high enough when the top is in the shadow.
    EXPECT_FALSE(IsSeen({{230, 0}, {160, 43, 0.25}, {90, 0}}));
    EXPECT_FALSE(IsSeen({{230, 9}, {160, 43, 0.25}, {90, 5}}));

    const Picture picture = DrawPass(south, -30);
    // Heights are drawn by their sine: 43 degrees stand at 0.682 * 0.97 = 0.66 of the picture. The
    // bearing 160 is midway between 230 and 90, hence the middle.
    EXPECT_GT(Light(At(picture, 0.5, std::sin(43 * M_PI / 180) * 0.97)), 2);
    EXPECT_LT(Light(At(picture, 0.5, 0.4)), 0.6f);
    EXPECT_EQ(Light(At(picture, 0.02, 0.9)), 0) << "outside of the sky";
}

TEST(SkyPictures, TheWayOfASatelliteIsMarkedWhereItStandsAboveTheHorizon) {
    const Sky::PlannerSky sky;
    const Sky::Satellite iss(
        {25544, 25544, "1998-067A", "1 25544U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082",
         "2 25544  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473"},
        "ISS", sky.earth, 10);
    const double jd = iss.OrbitAt(0).Epoch();
    const auto below = [&](double minutes) {
        const auto place = Astronomy::Satellites::Track::Subpoint(iss.OrbitAt(jd), jd + minutes * Sky::Minute).place;
        // Wrapped to the range from -180 to 180, as the map needs it: 190 becomes -170.
        return std::pair(place.latitude * 180 / M_PI, std::remainder(place.longitude * 180 / M_PI, 360));
    };
    // Beside its way, half a revolution ahead.
    const Sky::PlanetNavigator observer = sky.At(below(45).first + 6, below(45).second);
    const Picture map = DrawTrack(iss.OrbitAt(jd), Sky::Satellite::Place(observer), jd);
    int marked = 0;
    for (int minute = 10; minute < 80; ++minute) {
        const double altitude = iss.GetAltitude(jd + minute * Sky::Minute, observer);
        // So near the horizon, the pixel may fall on either side of the mark's edge.
        if (std::abs(altitude) < 2) continue;
        const auto [latitude, longitude] = below(minute);
        // The map has longitude 0 and the equator in its middle: 90 degrees west and 45 north are
        // read at 0.25 and 0.75.
        const Engine::Color color = At(map, longitude / 360 + 0.5, latitude / 180 + 0.5);
        EXPECT_EQ(color.g - color.r > 0.2f, altitude > 0) << minute;
        marked += altitude > 0;
    }
    // Without this, a satellite that never rose and a map without any mark would pass.
    EXPECT_GT(marked, 5);
}

TEST(SkyPictures, AGaugeFillsClockwise) {
    const Picture half = DrawGauge(0.5);
    // Angles go anticlockwise from the right. A half that fills clockwise from the bottom covers
    // the left side, so 180 and 100 are full, while 80, just past the top, is empty.
    const auto isFull = [&](double degrees) {
        const double angle = degrees * M_PI / 180;
        return At(half, 0.5 + 0.44 * std::cos(angle), 0.5 + 0.44 * std::sin(angle)).g > 0.7f;
    };
    EXPECT_TRUE(isFull(180) && isFull(100));
    EXPECT_FALSE(isFull(80) || isFull(0));
}

}  // namespace
}  // namespace Tovu::Quenvar
