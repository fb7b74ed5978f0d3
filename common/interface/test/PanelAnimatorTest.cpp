/*
 * Opens and closes full pages and checks how background, content and navigation bar appear in
 * stages. Each page passes its progress to its animator, which sets the transparency and place of
 * these parts. While a page is open its bar lives in a container shared by all pages, with a
 * shadow added to it; when the page has closed, the bar goes back to the page without the shadow.
 * Much of what is tested is this moving to and fro, including what happens when a page is
 * destroyed or its bar is taken elsewhere.
 */
#include "common/interface/panels/PanelAnimator.h"

#include "common/interface/buttons/Button.h"
#include "common/interface/templates/FullPage.h"
#include "common/interface/test/InterfaceFixture.h"

namespace Tovu::Interface {
namespace {

struct AnimatedPage : Panel {
    Engine::Ref<PanelAnimator> animator;

    std::string ClassName() const override { return "Page"; }
    void UpdateAppearanceProgress(float progress) override { animator->UpdateAppearance(progress, IsOpening()); }
};

class PanelAnimatorTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        bars = root->Object().Instantiate(MakeNavigationContainer(), "Bars").Get<NavigationContainer>();
        bars->Object().SetLocalPosition({0, 0, -50});  // over all pages
    }
    AnimatedPage& MakePage(const std::string& rightButton = "") {
        auto& page = Make<AnimatedPage>(*root, "Page");
        page.animator = &MakeFullPage(page, {.title = "Settings", .right = rightButton}).animator;
        // A linear curve over one second makes progress equal to the time since opening: 30 frames
        // are one half, and the 70 frames used below are enough to finish.
        page.animationCurve = MathLib::Curve::Linear;
        page.openingTime = 1;
        Frame();
        page.SetActive(false);
        return page;
    }

    NavigationContainer* bars = nullptr;
};

TEST_F(PanelAnimatorTest, OpensAndClosesInStages) {
    const PanelAnimator& animator = *MakePage().animator;
    const NavigationBar& bar = *animator.navigation;
    // Sets the progress by hand, past the page's own clock, and reads the result. The last value
    // is how much of the bar has come down: its lower border goes from zero to minus its height.
    const auto look = [&](float value, bool opens) {
        animator.Object().Get<PanelAnimator>()->UpdateAppearance(value, opens);
        return std::array<float, 3>{animator.background->alpha, animator.content->alpha,
                                    -bar.borderMin.y / bar.designSize.y};
    };
    AnimatedPage& page = *animator.Object().Parent()->Get<AnimatedPage>();
    page.Open();
    Frame(2);
    const auto ease = [](float part, MathLib::Curve curve) { return MathLib::ProgressCurveValue(part, curve); };
    // Opening is reckoned in 28 parts: the background takes the first 16, so 14 of them are 14/16
    // of its way, and 22 is halfway from 16 to 28 for the rest. Closing is reckoned in 22: at 6
    // the bar is half gone while the others are whole, and at 16 the bar is gone and they are down
    // to a quarter.
    const struct {
        const char* name;
        float progress;
        bool opens;
        std::array<float, 3> parts;  // background, content, bar
    } kCases[] = {
        {"closed", 0, true, {0, 0, 0}},
        {"only the background moves", 0.5f, true, {ease(14 / 16.0f, MathLib::Curve::InOutQuad), 0, 0}},
        {"the rest follows", 22 / 28.0f, true, {1, ease(0.5f, MathLib::Curve::OutCubic), 0.5f}},
        {"open", 1, true, {1, 1, 1}},
        {"resting", 1, false, {1, 1, 1}},
        {"the bar leaves first", 1 - 6 / 22.0f, false, {1, 1, 0.5f}},
        {"then all fades", 1 - 16 / 22.0f, false, {0.25f, 0.25f, 0}},
    };
    for (const auto& c : kCases) {
        const auto parts = look(c.progress, c.opens);
        for (std::size_t i = 0; i < 3; ++i) EXPECT_NEAR(parts[i], c.parts[i], 1e-5f) << c.name << " " << i;
    }
    look(22 / 28.0f, true);
    // The bar is halfway, and (0.5 - 0.375) / 0.625 is 0.2.
    EXPECT_NEAR(bar.centerControl->alpha, 0.2f, 1e-5f) << "the title comes after three eighths of the bar's way";
}

TEST_F(PanelAnimatorTest, TheBackgroundRisesFromBelow) {
    AnimatedPage& page = MakePage();
    page.Open();
    Frame(15);
    const Control& background = *page.animator->background;
    // After a quarter of the time the background is still well below its place but has its full
    // height, so it slides and isn't stretched.
    EXPECT_LT(background.Position().y, -400);
    EXPECT_EQ(background.Size().y, 2000);
    Frame(60);
    EXPECT_EQ(background.Position().y, 0);
}

TEST_F(PanelAnimatorTest, APageThatGoesBeforeItHasComeDoesNotFlash) {
    AnimatedPage& page = MakePage();
    page.Open();
    Frame(30);
    // At one half the content hasn't begun to show while opening, but the same progress read as
    // closing is 11 of 22, where it would still be visible. Turning round must not jump from one
    // to the other.
    page.Close();
    float most = 0;
    for (; !page.IsClosed(); Frame()) most = std::max(most, page.animator->content->alpha);
    EXPECT_EQ(most, 0);
}

TEST_F(PanelAnimatorTest, TitleBarsOfPagesStack) {
    AnimatedPage* pages[] = {&MakePage(), &MakePage()};
    for (AnimatedPage* page : pages) page->Open();
    Frame(70);
    for (const AnimatedPage* page : pages) {
        const NavigationBar& bar = *page->animator->navigation;
        EXPECT_EQ(bar.Parent(), bars);
        EXPECT_EQ(bar.Position().y + bar.Size().y / 2, 1000) << "at the upper edge of the screen";
        EXPECT_EQ(bar.centerControl->alpha, 1);
    }
    // Counted while the bar has its shadow. Both pages are built alike, so the number serves for
    // either bar and would also reveal a shadow added twice.
    const int partsWithShadow = pages[1]->animator->navigation->Object().ChildCount();
    pages[1]->Close();
    Frame(70);
    EXPECT_EQ(bars->Object().ChildCount(), 1);
    EXPECT_EQ(pages[1]->animator->navigation->Parent(), pages[1]);
    EXPECT_EQ(pages[1]->animator->navigation->Object().ChildCount(), partsWithShadow - 1);

    // One that was taken elsewhere comes back, with the shadow that it has.
    NavigationBar& bar = *pages[0]->animator->navigation;
    // Takes the bar out of the container while its page is open; one frame has to bring it back.
    bar.Object().SetParent(root->Object());
    Frame();
    EXPECT_EQ(bar.Parent(), bars);
    EXPECT_EQ(bar.Object().ChildCount(), partsWithShadow);
}

TEST_F(PanelAnimatorTest, TheButtonsOfABarBelowAreOutOfReach) {
    AnimatedPage& lower = MakePage("close");
    AnimatedPage& upper = MakePage();
    const NavigationBar& lowerBar = *lower.animator->navigation;
    const NavigationBar& upperBar = *upper.animator->navigation;
    const auto closes = [](AnimatedPage& page) { return [&page](Button&) { page.Close(); }; };
    for (const auto& side : {lowerBar.leftControl, lowerBar.rightControl}) {
        side->Object().Get<Button>()->OnButtonClick.Add(closes(lower));
    }
    upperBar.leftControl->Object().Get<Button>()->OnButtonClick.Add(closes(upper));
    lower.Open();
    upper.Open();
    Frame(70);
    // The upper page has no right button to catch this tap, so its bar itself must keep the tap
    // from the button below.
    Tap(lowerBar.rightControl->Position());
    EXPECT_TRUE(lower.IsOpened() && upper.IsOpened());
    // Both left buttons are at the same place, and only the upper page may close.
    Tap(upperBar.leftControl->Position());
    EXPECT_TRUE(lower.IsOpened() && upper.IsClosing());
}

TEST_F(PanelAnimatorTest, ABarShowsItsShadowOnlyAsItComesDown) {
    AnimatedPage& page = MakePage();
    page.Open();
    // Lays the controls out without running a frame, so the shadow is looked at before the opening
    // has advanced.
    root->Layout(nullptr);
    const NavigationBar& bar = *page.animator->navigation;
    ASSERT_EQ(bar.Parent(), bars);
    EXPECT_EQ(GetChild<Control>(bar, "Gradient")->FinalAlpha(), 0) << "nor in the first frame";
    Frame(70);
    EXPECT_EQ(GetChild<Control>(bar, "Gradient")->FinalAlpha(), 1);
}

TEST_F(PanelAnimatorTest, APageThatGoesTakesItsBarAlong) {
    AnimatedPage& closed = MakePage();
    AnimatedPage& open = MakePage();
    open.Open();
    Frame(70);
    // Only the open page has its bar in the container, so destroying that page has to remove a bar
    // that is no longer among its children. The closed page still holds its own.
    ASSERT_EQ(bars->Object().ChildCount(), 1);
    open.Object().Destroy();
    closed.Object().Destroy();
    Frame();
    EXPECT_EQ(bars->Object().ChildCount(), 0) << "its buttons would call a page that is gone";
}

}  // namespace
}  // namespace Tovu::Interface
