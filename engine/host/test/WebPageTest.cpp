#include "engine/host/WebPage.h"

#include "engine/input/Input.h"
#include "engine/render/test/RenderFixture.h"

namespace Engine {
namespace {

using WebPageTest = RenderTest;

TEST_F(WebPageTest, ShowsItsFrameAndTakesTheTouchesThere) {
    WebPage page;
    page.SetFrame({60, 10, 30, 20});
    page.Load("https://a.org");
    Draw();
    EXPECT_EQ(At(30, 15), "000000");
    page.SetVisible(true);
    Draw();
    EXPECT_EQ(At(30, 15), "ffffff");
    // In a window of 100 x 80 this is the point (75, 48). The frame covers y from 50 to 70 as seen
    // from below, so the point lies just under it.
    EXPECT_EQ(At(25, 8), "000000");

    Global<Input>().PressTouch(1, {75, 60});
    Global<Input>().PressTouch(2, {20, 20});
    Global<Input>().NextFrame(0.1f);
    Global<Scene>().BeginFrame();
    EXPECT_EQ(Global<Input>().Touches().size(), 1u);
}

TEST_F(WebPageTest, KeepsItsSizeWhenTheScreenChanges) {
    WebPage page;
    page.SetFrame({0, 0, 30, 20});
    page.SetVisible(true);
    Global<Screen>().Set(kWidth, kHeight / 2, 0, {});
    Draw();
    EXPECT_EQ(*picture.At(15, kHeight / 2 - 10), 255);
    EXPECT_EQ(*picture.At(15, kHeight / 2 - 25), 0);
}

TEST_F(WebPageTest, ItsOwnerDecidesWhereItGoes) {
    WebPage page;
    WebPage other;
    page.SetVisible(true);
    EXPECT_EQ(WebPage::Shown(), &page);
    // A false from urlLoading stops the link, and the page keeps its address.
    page.urlLoading = [](const std::string& address) { return !address.starts_with("quenvar:"); };
    page.Load("https://a.org");
    WebPage::Shown()->FollowLink("quenvar://moon");
    EXPECT_EQ(page.Address(), "https://a.org");
    WebPage::Shown()->FollowLink("https://b.org");
    EXPECT_EQ(page.Address(), "https://b.org");
    page.SetVisible(false);
    EXPECT_EQ(WebPage::Shown(), nullptr);
}

}  // namespace
}  // namespace Engine
