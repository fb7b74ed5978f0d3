/*
 * Checks things that travel: missions at a planet, Santa's sleigh and the loading of satellites.
 * Fleet hands out one mission of each kind, and the missions built from it are compared with their
 * planet's size and spin. The Sleigh fixture moves the global clock one frame at a time and
 * updates Santa after each, so speed and boost depend on the steps a test chooses. The last test
 * fills a category page by page until it counts as loaded.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "common/foundation/test/Fixture.h"
#include "sky/model/fixed/Santa.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/satellites/Category.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/model/test/StillViewer.h"

namespace Tovu::Sky {
namespace {

using MathLib::Vector3D;

constexpr double Epoch = 2460400.5;

// One orbiter, one lander and one that waits above them.
struct Fleet : IMissionsProvider {
    std::vector<Data::OrbitMission> OrbitMissions(const Key& parent) const override {
        if (parent != Key(SkyObjectType::Planet, 4)) return {};
        Data::OrbitMission m{{1, 4, "Orbiter"}};
        // Kilometres become astronomical units here, and below 117 minutes become years of 365.25
        // days.
        m.SemiMajorAxis = 3775 / 149597870.7;
        m.Period = 117 / 1440.0 / 365.25;
        m.Epoch = Epoch;
        return {m};
    }
    std::vector<Data::LandingMission> LandingMissions(const Key&) const override {
        return {{{2, 4, "Lander"}, -4.59, 137.44}};
    }
    std::vector<Data::PassingMission> PassingMissions(const Key&) const override {
        return {{{{3, 4, "Watcher"}, -4.59, 137.44}, 3}};
    }
    std::vector<std::string> MissionsTag(const Key&) const override { return {}; }
    std::optional<Data::Mission> Mission(int) const override { return std::nullopt; }
};

TEST(Travellers, StayWithTheirPlanet) {
    const auto mars = PlannerSky::Create(4);
    const auto missions = SolarConstructor::CreateMissions(mars, Fleet());
    // Stops here if one is missing, because the next line reads three by position: orbiter,
    // lander, watcher.
    ASSERT_EQ(missions.size(), 3u);
    const MissionSolarObject &orbiter = *missions[0], &lander = *missions[1], &watcher = *missions[2];
    // Positions are in Earth radii, so 6371 turns them back into kilometres.
    EXPECT_NEAR(orbiter.LocalPosition(Epoch).Magnitude() * 6371, 3775, 0.1);
    EXPECT_LT(Vector3D::Distance(orbiter.LocalPosition(Epoch), orbiter.LocalPosition(Epoch + 117 / 1440.0)), 1e-3);
    EXPECT_TRUE(mars->HasLandingMission(&lander, Epoch));
    EXPECT_FALSE(mars->HasLandingMission(&watcher, Epoch));
    EXPECT_TRUE(missions[0]->TrajectoryObject());
    EXPECT_FALSE(missions[1]->TrajectoryObject());

    // They turn with the ground, and stand one over the other.
    const double day = mars->SpinPeriod(Epoch);
    // Half a turn takes a lander so near the equator almost to the other side, about two radii
    // away; a full turn brings it back.
    EXPECT_GT(Vector3D::Distance(lander.LocalPosition(Epoch), lander.LocalPosition(Epoch + day / 2)), mars->Radius());
    EXPECT_LT(Vector3D::Distance(lander.LocalPosition(Epoch), lander.LocalPosition(Epoch + day)), 1e-3);
    EXPECT_LT(Vector3D::Angle(lander.LocalPosition(Epoch), watcher.LocalPosition(Epoch)), 1e-6);
    EXPECT_NEAR(lander.LocalPosition(Epoch).Magnitude(), 1.02 * mars->Radius(), 1e-6);
}

class Sleigh : public ServicesTest {
protected:
    // After so many seconds.
    void Fly(double seconds) {
        Engine::Global<Engine::Clock>().SetFixedStep(0.05);
        // The margin of 0.01 keeps rounding in the summed t from adding a frame: one second is 20
        // steps, half a second 10.
        for (double t = 0; t < seconds - 0.01; t += 0.05) {
            Engine::Global<Engine::Clock>().NextFrame();
            santa.Update({0, 0, 1}, {}, viewer);
        }
    }
    // The straight line between the two ends, not the length of the way flown.
    double Way(double seconds) {
        const Vector3D before = santa.GetPosition(0, Vector3D::zero);
        Fly(seconds);
        return Vector3D::Distance(before, santa.GetPosition(0, Vector3D::zero));
    }
    StillViewer viewer;
    Santa santa;
};

TEST_F(Sleigh, FliesFasterForAWhile) {
    Fly(1);
    const double usual = Way(0.5);
    EXPECT_GT(usual, 0);
    santa.Accelerate();
    Fly(0.6);
    EXPECT_NEAR(santa.Boost(), 10, 0.3);
    // The same half second as before, so the ratio of the distances is that of the speeds.
    EXPECT_GT(Way(0.5), 8 * usual);
    santa.Accelerate();
    Fly(4.5);
    EXPECT_NEAR(santa.Boost(), 0, 0.3);

    // It waits while somebody reads about another object.
    Engine::Global<InfoState>().infoFade = 0.5f;
    EXPECT_EQ(Way(1), 0);
}

TEST_F(Sleigh, IsSlowAgainAfterALongFrame) {
    santa.Accelerate();
    Fly(4.5);
    // Two seconds a frame is far longer than the usual step, and the boost has to end at exactly 0
    // rather than swing past it.
    Engine::Global<Engine::Clock>().SetFixedStep(2);
    for (int i = 0; i < 2; ++i) {
        Engine::Global<Engine::Clock>().NextFrame();
        santa.Update({0, 0, 1}, {}, viewer);
    }
    EXPECT_EQ(santa.Boost(), 0);
}

TEST_F(Sleigh, GoesDeepUnderTheHorizon) {
    double highest = 0, lowest = 0;
    for (int second = 0; second < 160; ++second) {  // once around
        Fly(1);
        const double height = santa.GetPosition(0, Vector3D::zero).y;
        highest = std::max(highest, height);
        lowest = std::min(lowest, height);
    }
    // The lowest point lies five times as far below the horizon as the highest lies above it. One
    // sample a second is close enough for this tolerance.
    EXPECT_NEAR(lowest / highest, -5, 0.01);
}

TEST(SatelliteCategory, IsLoadedPageByPage) {
    const PlannerSky sky;
    Satellites::Category category("stations");
    EXPECT_FALSE(category.IsLoaded());
    Satellites::Category page("stations", "Stations", 3, 1);
    page.Cursor = "c";
    category.Fill(page);
    // A page of another category changes nothing, so the name and cursor from before remain.
    category.Fill(Satellites::Category("others", "Others", 50));
    EXPECT_EQ(category.Name + category.Cursor, "Stationsc");
    // The second 2 replaces the first. Of the 3 announced, 1 is of no use, so two different ones
    // are enough.
    for (const int id : {1, 2, 2}) {
        category.AddOrReplace(std::make_shared<Satellite>(
            Satellites::RawData{id, id, "", "1 25544U 98067A   14020.93268519  .00009878  00000-0  18200-3 0  5082",
                                "2 25544  51.6498 109.4756 0003572  55.9686 274.8005 15.49815350868473"},
            "", sky.earth, 10));
    }
    EXPECT_TRUE(category.IsLoaded());
    // Each page may have its own that are of no use.
    category.Fill(Satellites::Category("stations", "Stations", 5, 2));
    // The useless ones add up over the pages: 5 less 1 and 2 leaves the two that are there. With
    // the last page's 2 alone, a third would be awaited.
    EXPECT_TRUE(category.IsLoaded());
    EXPECT_TRUE(category.Contains(2));
    EXPECT_EQ(category.Satellite(3), nullptr);
}

}  // namespace
}  // namespace Tovu::Sky
