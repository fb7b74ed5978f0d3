#include "gallery/space/SpaceScene.h"

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/test/RenderFixture.h"
#include "gallery/space/Space.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

class SpaceSceneTest : public Interface::InterfaceTest {
protected:
    void SetUp() override {
        Engine::RenderTest::TestWindow();
        InterfaceTest::SetUp();
        root->Object().Destroy();
        Global<Engine::Folders>().KeepAllIn(folder_.Path());
        Dispatcher::Instance();
        sky = Global<Engine::Scene>().Root().Instantiate(BuildSpaceScene, "Space").Find("Sky");
        space = sky->Get<Space>();
        Frame();
    }
    void Type(const std::string& line) {
        Global<Engine::Input>().Type(line);
        Global<Engine::Input>().PressKey(Engine::Key::Return);
        Frame();
        Global<Engine::Input>().ReleaseKey(Engine::Key::Return);
        Frame(3);
    }

    Engine::TemporaryFolder folder_;
    Engine::SceneObject* sky = nullptr;
    Space* space = nullptr;
};

TEST_F(SpaceSceneTest, StandsBesideWhateverOneNames) {
    for (const char* name : {"ISS", "HST", "Saturn", "Mimas", "Halley", "Ceres", "Curiosity", "Sun", "Earth"}) {
        Type(std::string("look ") + name);
        const SolarObject& target = *space->flight.Target();
        EXPECT_NE(target.name.find(name), std::string::npos);
        EXPECT_TRUE(space->viewer.IsVisible(target, space->time.Jd())) << name;
    }
}

TEST_F(SpaceSceneTest, MeetsTheSleighInOneNight) {
    const Engine::SceneObject& sleigh = *sky->Find("Santa/Santa");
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
