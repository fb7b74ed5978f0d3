#include "gallery/space/SpaceFlight.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "gallery/sky/CatalogueMissions.h"
#include "gallery/space/SpaceBodies.h"
#include "mathlib/MathEx.h"

namespace Tovu::Sky {
namespace {

using MathLib::Vector3D;

// Whoever looks at the screen must be able to follow: from frame to frame nothing jumps, and nothing is flown through.
TEST(SpaceFlight, GoesSmoothlyFromAnyBodyToAnyOther) {
    Engine::Global<Engine::Screen>().Set(1080, 2340, 480, {});
    const auto bodies = MakeSpaceBodies(CatalogueMissions());
    const auto find = [&](const char* name) {
        return std::ranges::find(bodies, std::string(name), &SolarObject::name)->get();
    };
    constexpr double kToday = 2458000;
    constexpr double kHalleyIsHere = 2446500;
    constexpr struct {
        const char *from, *to;
        double jd = kToday;
        double nearest = 1.2;  // in radii
    } kFlights[] = {{"Earth", "Saturn"},
                    {"Saturn", "Mimas"},
                    {"Moon", "Earth"},
                    {"Pluto", "Sun"},
                    {"Phobos", "Ceres"},
                    {"Earth", "Curiosity"},
                    {"Curiosity", "Mars Odyssey"},
                    {"Mars", "Voyager 2"},
                    {"Earth", "ISS (ZARYA)", kToday, 1.06},
                    {"ISS (ZARYA)", "HST"},
                    {"HST", "Mars"},
                    {"Earth", "1P/Halley", kHalleyIsHere},
                    {"1P/Halley", "Moon", kHalleyIsHere}};
    for (const auto& [from, to, jd, least] : kFlights) {
        SpaceViewer viewer;
        SpaceFlight flight(viewer);
        const SolarObject& start = *find(from);
        const SolarObject& end = *find(to);
        flight.Look(start);
        flight.Update(jd, 0);
        flight.FlyTo(end);
        const auto size = [&](const SolarObject& body) { return viewer.PixelSize(body, jd); };
        double fastestTurn = 0;
        double fastestGrowth = 1;
        double nearest = 1e9;
        double aside = 0;
        int frames = 0;
        for (; flight.IsFlying(); ++frames) {
            const MathLib::QuaternionD turn = viewer.turn;
            const double before = std::max(size(start), size(end));
            flight.Update(jd, 1 / 60.0f);
            fastestTurn = std::max(fastestTurn, MathLib::QuaternionD::Angle(turn, viewer.turn));
            const double now = std::max(size(start), size(end));
            fastestGrowth = std::max({fastestGrowth, now / before, before / now});
            double fromView = 180;
            for (const SolarObject* body : {&start, &end}) {
                const Vector3D way = body->GetPosition(jd, viewer.navigator) - viewer.place;
                nearest = std::min(nearest, way.Magnitude() / body->Radius());
                fromView = std::min(fromView, Vector3D::Angle(way, viewer.Forward()) * MathLib::MathEx::Rad2Deg);
            }
            aside = std::max(aside, fromView);
        }
        EXPECT_LT(fastestTurn * MathLib::MathEx::Rad2Deg, 4) << from << " to " << to;
        EXPECT_LT(aside, 7) << from << " to " << to << ": one of them is always in view";
        EXPECT_LT(fastestGrowth, 1.3) << from << " to " << to;
        EXPECT_GT(nearest, least) << from << " to " << to;
        EXPECT_GT(size(end), end.type() == SkyObjectType::Comet ? 0 : 400) << from << " to " << to;
        EXPECT_LT(frames, 60 * 10);
    }
}

}  // namespace
}  // namespace Tovu::Sky
