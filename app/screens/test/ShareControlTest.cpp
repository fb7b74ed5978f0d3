/*
 * Checks what the share card shows and what it hands to the share sheet of a simulated device.
 * Each test starts a save, and Sent draws frames until the sheet has been opened and returns its
 * arguments. The picture is then read back from its file and judged by single pixels.
 */
#include "app/screens/share/ShareControl.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/screens/test/ScreensFixture.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Files.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/Graphics.h"
#include "engine/render/Image.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu::Quenvar::UI {
namespace {

struct ShareControlTest : Interface::ScreensTest {
    void SetUp() override {
        ScreensTest::SetUp();
        Engine::Global<Engine::Folders>().KeepAllIn(data.Path());
        Dispatcher::Instance();
        // Sent draws real frames, and those need a window.
        Engine::RenderTest::TestWindow();
        Engine::Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
        ServiceProvider::LocationProvider()->SetCurrentLocation(
            {1, "Funchal", "", "Atlantic/Madeira", "PT", 32.65, -16.92, 30});
        card = Engine::Global<Engine::Scene>().Root().Instantiate(BuildShareCard, "Card").GetBelow<ShareControl>();
        Frame();
    }
    // What the share sheet was given.
    std::vector<std::string> Sent() {
        std::vector<std::string> sent;
        // Every attempt draws a frame, so that the picture can get finished. If no sheet opens,
        // the result stays empty, which is why the tests assert its size before they index it.
        WaitFor([&] {
            Engine::Global<Engine::Graphics>().DrawFrame();
            for (const auto& call : Engine::Global<Engine::SimulatedDevice>().Calls()) {
                if (call.name == "ShareSheet.Open") sent = call.arguments;
            }
            return !sent.empty();
        });
        return sent;
    }
    bool Says(std::string_view text) const {
        return std::ranges::any_of(card->Object().GetAllBelow<Interface::SpriteText>(),
                                   [&](const auto* line) { return line->Text().find(text) != std::string::npos; });
    }

    Engine::TemporaryFolder data;
    ShareControl* card = nullptr;
};

TEST_F(ShareControlTest, SendsTheShownMomentInOneSizeFromAnyScreen) {
    ServiceProvider::TimeProvider()->SetJd(2461251);  // 29 July 2026, with a full Moon
    // Setting the flag does nothing by itself; the card acts on it in the next frame.
    card->doSave = true;
    Frame();
    // In July Madeira keeps summer time, one hour ahead of Greenwich.
    EXPECT_TRUE(Says("7/29/2026  Funchal (GMT+1)"));
    EXPECT_TRUE(Says("7:19 (")) << "sunrise";
    EXPECT_TRUE(Says("Made with Quenvar"));
    const auto sent = Sent();
    ASSERT_EQ(sent.size(), 4u);
    EXPECT_EQ(sent[0], "Sun, Moon and Milky Way");
    EXPECT_EQ(sent[3], "image/png");
    const auto picture = Engine::DecodeImage(Engine::Files::Read(sent[2]).value_or(""));
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->width, 1024);
    EXPECT_EQ(picture->height, 1024);
    // Night above, the bright rim of the globe, and the Moon.
    EXPECT_LT(picture->At(1000, 1000)[0], 40);
    // Pixel rows count from the bottom, so y = 1000 above is near the upper edge. The 790 is
    // measured from the top and becomes row 234.
    EXPECT_GT(picture->At(296, 1024 - 790)[0], 200);
    EXPECT_GT(picture->At(248, 1024 - 360)[0], 120);
}

TEST_F(ShareControlTest, TheMoonIsLitFromWhereTheSunHasSet) {
    ServiceProvider::TimeProvider()->SetJd(2461122.354);  // 22 March 2026, 20:30, four days after new Moon
    card->Save();
    const auto sent = Sent();
    ASSERT_EQ(sent.size(), 4u);
    const auto picture = Engine::DecodeImage(Engine::Files::Read(sent[2]).value_or(""));
    ASSERT_TRUE(picture);
    // The centre of the Moon is at row 664. Row 514 lies below it, on the side of the Sun that has
    // set, and must be bright; row 814 lies above it and must be dark.
    EXPECT_GT(picture->At(248, 1024 - 360 - 150)[0], 100) << "below";
    EXPECT_LT(picture->At(248, 1024 - 360 + 150)[0], 60) << "above";
}

TEST_F(ShareControlTest, ASecondTapOpensNoSecondSheet) {
    card->Save();
    Frame();
    card->Save();
    Sent();
    // One more frame after the first sheet gives a second one the chance to appear before the
    // calls are counted.
    Frame();
    const auto& calls = Engine::Global<Engine::SimulatedDevice>().Calls();
    EXPECT_EQ(std::ranges::count(calls, "ShareSheet.Open", &Engine::SimulatedDevice::Call::name), 1);
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
