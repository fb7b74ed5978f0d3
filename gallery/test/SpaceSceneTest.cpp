#include "astronomy/mechanics/time/AstroDate.h"
#include "gallery/test/SpaceFixture.h"

namespace Tovu::Sky {
namespace {

using SpaceSceneTest = SpaceTest;

TEST_F(SpaceSceneTest, StandsBesideWhateverOneNames) {
    for (const char* name : {"ISS", "HST", "Saturn", "Mimas", "Halley", "Ceres", "Curiosity", "Sun", "Earth"}) {
        Type((std::string("look ") + name).c_str(), 1);
        const SolarObject& target = *space->flight.Target();
        EXPECT_NE(target.name.find(name), std::string::npos);
        EXPECT_TRUE(space->viewer.IsVisible(target, space->time.Jd())) << name;
    }
}

// What moves by less than one could see needs no new picture; a clock that runs fast shows every frame.
TEST_F(SpaceSceneTest, StandsStillUntilSomethingHasMoved) {
    const auto steps = [&] {
        int count = 0;
        for (int frame = 0; frame < 120; ++frame) {
            const double before = space->time.Jd();
            Frame(1);
            if (space->time.Jd() != before) ++count;
            EXPECT_LT(space->time.NowJd() - space->time.Jd(), 10.1 / 86400);
        }
        return count;
    };
    space->flight.Look(*space->bodies.front());
    Frame(5);
    EXPECT_LT(steps(), 10);
    space->time.SetJdSpeed(0.01);
    EXPECT_EQ(steps(), 120);
}

TEST_F(SpaceSceneTest, MeetsTheSleighInOneNight) {
    const Engine::SceneObject& sleigh = *space->Object().Find("Santa/Santa");
    const auto seen = [&](int day, int hour) {
        space->time.SetJdSpeed(0);
        space->time.SetJd(Astronomy::AstroDate(2026, 12, day, hour, 0, 0, {}).JulianDate());
        Frame();
        return sleigh.IsActive();
    };
    EXPECT_FALSE(seen(24, 11));
    EXPECT_TRUE(seen(24, 20));
    Type("santa");
    EXPECT_EQ(space->viewer.fieldOfView, 60);
    EXPECT_TRUE(seen(25, 4));
    EXPECT_FALSE(seen(25, 13));
    EXPECT_LT(space->viewer.fieldOfView, 60) << "nobody follows him any longer";
}

}  // namespace
}  // namespace Tovu::Sky
