/*
 * Checks how hardware keys and presses from outside reach listeners, and when the back key leaves
 * the application. Keys go through the simulated input and are noticed during frames, while the
 * External calls reach the listeners directly. Leaving is seen from the calls that the simulated
 * device has recorded. With several interfaces on the screen, one press must still be heard once.
 */
#include "common/foundation/startup/ApplicationQuit.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/render/Camera.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::Key;

class HardwareInputTest : public InterfaceTest {
protected:
    // Hides the fixture's Press for touches. The keys go down together and stay down for three
    // frames, so a key that fired in each frame would be heard three times.
    static void Press(const std::vector<Key>& keys) {
        for (const Key key : keys) Global<Engine::Input>().PressKey(key);
        Frame(3);
        for (const Key key : keys) Global<Engine::Input>().ReleaseKey(key);
        Frame();
    }
    static bool HasLeft() {
        const auto& calls = Global<Engine::SimulatedDevice>().Calls();
        return std::ranges::any_of(calls, [](const auto& call) { return call.name == "SystemActions.MoveToBack"; });
    }
    static HardwareInputManager& Buttons() { return Global<HardwareInputManager>(); }
};

TEST_F(HardwareInputTest, EachPressIsHeardOnceAndBackComesBeforeMenu) {
    std::string heard;
    Buttons().MenuPressed.Add([&] { heard += "menu "; });
    Buttons().BackPressed.Add([&] { heard += "back "; });
    // Menu is pressed first, yet back must be heard first: the order is the manager's, not that of
    // the keys.
    Press({Key::Menu, Key::Escape});
    EXPECT_EQ(heard, "back menu ");
    EXPECT_FALSE(HasLeft());
}

TEST_F(HardwareInputTest, BackLeavesTheApplicationWhenNobodyListensOrRefuses) {
    // A listener refuses by setting the flag it gets by reference to false.
    auto refusal = Global<ApplicationQuit>().CanQuit.Subscribe([](bool& canQuit) { canQuit = false; });
    Press({Key::Escape});
    EXPECT_FALSE(HasLeft());
    refusal.Cancel();
    // Nobody listens or refuses now, but a back press from outside still doesn't leave.
    Buttons().ExternalClick(HardwareInputManager::HardwareButton::Back);
    Press({Key::Menu});
    EXPECT_FALSE(HasLeft()) << "only the key itself does";
    Press({Key::Escape});
    EXPECT_TRUE(HasLeft());
}

TEST_F(HardwareInputTest, PressesMayComeFromElsewhere) {
    std::string heard;
    const auto note = [&](const char* what) { return [&heard, what] { heard += what; }; };
    Buttons().BackPressed.Add(note("back "));
    Buttons().MenuPressed.Add(note("menu "));
    Buttons().PlayPressed.Add(note("play "));
    Buttons().ClickPressed.Add(note("click "));
    Buttons().DPadPressed.Add([&](HardwareInputManager::DPad way) { heard += std::to_string(static_cast<int>(way)); });
    using Button = HardwareInputManager::HardwareButton;
    // No frame runs here, and the listeners hear the presses in the order of the calls; back
    // doesn't overtake menu as it does with keys.
    for (const Button button : {Button::Click, Button::Play, Button::Menu, Button::Back}) {
        Buttons().ExternalClick(button);
    }
    Buttons().ExternalDPadPress(HardwareInputManager::DPad::Right);
    EXPECT_EQ(heard, "click play menu back 3");
}

TEST_F(HardwareInputTest, OfTwoInterfacesOnlyTheUpperOneListens) {
    auto& upper = Global<Engine::Scene>().Add("upper").Add<BaseInterface>();
    EXPECT_EQ(upper.Object().Get<Engine::Camera>()->Clear(), Engine::ClearMode::DepthOnly) << "the lower one shows";
    // The new interface needs a frame before it counts as the uppermost.
    Frame();
    EXPECT_TRUE(upper.IsUppermost());
    EXPECT_FALSE(root->IsUppermost());
    int heard = 0;
    Buttons().BackPressed.Add([&] { ++heard; });
    Press({Key::Escape});
    EXPECT_EQ(heard, 1);
    // The camera's depth decides which interface is on top, and the change counts at once.
    root->Object().Get<Engine::Camera>()->SetDepth(1);
    EXPECT_TRUE(root->IsUppermost());
    root->Object().SetActive(false);
    Press({Key::Escape});
    // The inactive root no longer takes part, so the press goes to the other one, although its
    // camera lies lower.
    EXPECT_EQ(heard, 2);
}

}  // namespace
}  // namespace Tovu::Interface
