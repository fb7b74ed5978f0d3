/*
 * Drives panels and their manager frame by frame through opening and closing, and checks width,
 * place, opacity, touches and the order of events. PanelTest puts a panel straight below the root
 * and notes its four events in one string, so a single comparison proves both which events came
 * and in what order. PanelManagerTest registers types and templates instead and lets the manager
 * make the panels. With a time above zero, Open and Close only start a movement, so a test has to
 * let frames pass before it looks at the outcome.
 */
#include "common/interface/panels/Panel.h"

#include "common/foundation/test/LogCapture.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/panels/PanelAnimator.h"
#include "common/interface/panels/PanelManager.h"
#include "common/interface/templates/Texts.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/device/SimulatedDevice.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;

struct Drawer : Panel {
    Drawer() { anchor = {Anchor::MinSide, Anchor::BothSides}; }
    std::string ClassName() const override { return "Drawer"; }
};
struct Page : Panel {
    Page() { anchor = {Anchor::BothSides, Anchor::BothSides}; }
    std::string ClassName() const override { return "Page"; }
};

class PanelTest : public InterfaceTest {
protected:
    // Makes a panel that starts inactive and appends each of its events to `steps`. These
    // listeners come first, so a listener that a test adds later runs after the note is taken; a
    // Close from inside OnWillOpen therefore still reads "will open, will close".
    template <class T>
    T& MakePanel() {
        T& panel = Make<T>(*root, "Panel");
        panel.SetActive(false);
        // The listener keeps only the pointer to the text, so pass string literals, which outlive
        // it.
        const auto tell = [this](const char* step) { return [this, step](Panel&) { steps += step; }; };
        panel.OnWillOpen.Add(tell("will open, "));
        panel.OnDidOpen.Add(tell("did open, "));
        panel.OnWillClose.Add(tell("will close, "));
        panel.OnDidClose.Add(tell("did close, "));
        return panel;
    }
    // How many frames go by until the panel rests.
    static int FramesUntilRest(const Panel& panel) {
        // A resting panel gives 0. The limit of 100 keeps a panel that never rests from hanging
        // the test.
        int count = 0;
        for (; panel.IsAnimating() && count < 100; ++count) Frame();
        return count;
    }

    std::string steps;
    static constexpr int kQuarterSecond = 17;  // with the frame that tells the end
};

TEST_F(PanelTest, SidePanelsSuitTheScreen) {
    struct Case {
        const char* name;
        int width, height;
        float density, scale;
        Engine::Insets insets;
        Anchor side;
        float most;
        float points;
    };
    // Points are pixels over scale: 1080 / 3 = 360 fills the phone, 1080 / 2.625 = 411.4 loses its
    // fraction, and 0.15 of 2048 / 2 = 1024 points is 153.6. The last two cases differ only in the
    // side: at the edge with the inset the panel gets 340 instead of 320.
    const Case cases[] = {
        {"phone", 1080, 2340, 420, 3, {}, Anchor::MinSide, 1, 360},
        {"phone with a part of a point", 1080, 2340, 420, 2.625f, {}, Anchor::MinSide, 1, 411},
        {"tablet", 2048, 2732, 264, 2, {}, Anchor::MinSide, 1, 400},
        {"tablet, limited", 2048, 2732, 264, 2, {}, Anchor::MaxSide, 0.15f, 153.6f},
        {"turned phone with a notch", 2340, 1080, 420, 2, {.left = 49}, Anchor::MinSide, 1, 340},
        {"turned phone, other side", 2340, 1080, 420, 2, {.left = 49}, Anchor::MaxSide, 1, 320},
    };
    for (const Case& c : cases) {
        // The framework has already called SetUp once; each case calls it again and sets its
        // screen before the panel is made.
        SetUp();
        Global<Engine::Screen>().Set(c.width, c.height, c.density, c.insets);
        auto& panel = MakePanel<Drawer>();
        panel.anchor[0] = c.side;
        panel.forcedScale = c.scale;
        panel.maxPanelWidth = c.most;
        panel.Open();
        // No frame passes after Open, so Open itself has to settle the width.
        EXPECT_FLOAT_EQ(panel.designSize.x, c.points) << c.name;
    }
}

TEST_F(PanelTest, SlidesInFromItsSide) {
    auto& panel = MakePanel<Drawer>();
    // Open, the drawer is 320 wide and centred at -340, with its left edge on the root's at -500.
    // Closed it lies one width further left, around -660, so half way its centre is on the root's
    // edge.
    panel.Open();
    Frame();
    EXPECT_LT(panel.Position().x + panel.Size().x / 2, -450) << "it starts outside";
    Frame(7);
    EXPECT_NEAR(panel.Position().x, -500, 20) << "half of it shows after half of the time";
    EXPECT_EQ(steps, "will open, ");
    FramesUntilRest(panel);
    EXPECT_EQ(panel.Position().x, -340);
    EXPECT_EQ(steps, "will open, did open, ");

    panel.Open();
    EXPECT_EQ(steps, "will open, did open, ") << "it is open already";
    panel.Close();
    // The second Close adds no event of its own.
    panel.Close();
    EXPECT_EQ(FramesUntilRest(panel), kQuarterSecond);
    EXPECT_FALSE(panel.Object().IsActive());
    EXPECT_EQ(steps, "will open, did open, will close, did close, ");
}

TEST_F(PanelTest, TurnsBackOnItsWay) {
    auto& panel = MakePanel<Page>();
    panel.Open();
    Frame(8);
    const float shown = panel.FinalAlpha();
    EXPECT_NEAR(shown, 0.5f, 0.1f);
    // At this moment about half of the page shows. Closing has to start from that opacity, not
    // from 1, or the page would flash.
    panel.Close();
    EXPECT_EQ(panel.FinalAlpha(), shown);
    Frame(4);
    EXPECT_LT(panel.FinalAlpha(), shown);
    // The 4 frames above and the 13 counted here make 17, though only half of the way had to be
    // undone.
    EXPECT_EQ(FramesUntilRest(panel), kQuarterSecond - 4) << "the way back takes its full time";
    EXPECT_EQ(steps, "will open, will close, did close, ");

    panel.Open();
    FramesUntilRest(panel);
    panel.Close();
    Frame(4);
    panel.Open();
    // Only a layout runs, no frame, so this checks the opacity right after the turn. After 4 of 17
    // frames of closing it is still above a half, and reopening must go on from there instead of
    // from 0.
    root->Layout(nullptr);
    EXPECT_GT(panel.FinalAlpha(), 0.5f) << "it must not vanish for a frame";
}

TEST_F(PanelTest, WhatLiesBehindTakesTouchesAsSoonAsItIsSeen) {
    // A press at 0, 0 falls on both the sky and the page that covers the root, so the current
    // control tells which of them took it.
    auto& sky = Make<Control>(*root, "Sky", {400, 400});
    sky.SetMouseControl(true);
    auto& panel = MakePanel<Page>();
    panel.SetMouseControl(true);
    auto& rows = Make<Control>(panel, "Rows", {400, 400});
    panel.Object().Add<PanelAnimator>().content = &rows;
    panel.Open();
    FramesUntilRest(panel);
    panel.Close();
    // The content's opacity is set by hand on both sides of one half: at 0.6 the sky must not get
    // the press, at 0.4 it must.
    for (const float opacity : {0.6f, 0.4f}) {
        rows.alpha = opacity;
        Frame();
        Press({0, 0});
        EXPECT_EQ(Global<MouseManager>().CurrentControl() == &sky, opacity < 0.5f);
        Lift();
    }
    // Still closing, so it was the opacity and not the end of the movement that let the touch
    // through.
    EXPECT_TRUE(panel.IsClosing());
}

TEST_F(PanelTest, NothingOnItTakesTouchesWhileItGoes) {
    auto& panel = MakePanel<Page>();
    panel.SetMouseControl(true);
    auto& row = Make<Control>(panel, "Row", {100, 100});
    row.SetMouseControl(true);
    // The control is read between Press and Lift, while the finger is still down.
    const auto touched = [] {
        Press({0, 0});
        const Control* control = Global<MouseManager>().CurrentControl();
        Lift();
        return control;
    };
    panel.Open();
    FramesUntilRest(panel);
    EXPECT_EQ(touched(), &row);
    panel.Close();
    Frame();
    EXPECT_NE(touched(), &row);
    EXPECT_TRUE(panel.IsClosing());
    // Opening again must give the row its touches back, so closing may not switch them off for
    // good.
    panel.Open();
    FramesUntilRest(panel);
    EXPECT_EQ(touched(), &row);
}

TEST_F(PanelTest, ArrivesAtOnceWithoutATime) {
    auto& panel = MakePanel<Page>();
    // Without a time all four events come inside the two calls, and no frame is needed. The same
    // time rules closing too.
    panel.openingTime = 0;
    panel.Open();
    panel.Close();
    EXPECT_EQ(steps, "will open, did open, will close, did close, ");
    EXPECT_TRUE(panel.IsClosed());
}

TEST_F(PanelTest, AListenerMayTurnItBack) {
    auto& panel = MakePanel<Page>();
    // Close runs while Open is still telling its listeners. The opening is then given up, so "did
    // open" is never heard.
    panel.OnWillOpen.Add([](Panel& opening) { opening.Close(); });
    panel.Open();
    FramesUntilRest(panel);
    EXPECT_EQ(steps, "will open, will close, did close, ");
    EXPECT_FALSE(panel.Object().IsActive());
}

TEST_F(PanelTest, AListenerMayKeepItOpen) {
    auto& panel = MakePanel<Page>();
    panel.Open();
    FramesUntilRest(panel);
    // The reverse case: Open is called from inside Close, and the panel must end fully opaque and
    // not stuck between the two.
    panel.OnWillClose.Add([](Panel& closing) { closing.Open(); });
    panel.Close();
    FramesUntilRest(panel);
    EXPECT_TRUE(panel.IsOpened());
    EXPECT_EQ(panel.FinalAlpha(), 1);
}

TEST_F(PanelTest, MayBeDestroyedWhenItHasClosed) {
    struct Picture : Page {
        int* shown = nullptr;
        void UpdateAppearanceProgress(float) override { ++*shown; }
    };
    auto& panel = MakePanel<Picture>();
    int shown = 0;
    // The override writes through this pointer, so it has to be set before Open starts to report
    // progress.
    panel.shown = &shown;
    panel.Open();
    FramesUntilRest(panel);
    panel.OnDidClose.Add([&](Panel& closed) {
        closed.Object().Destroy();
        // Counting starts anew at the destruction, so one late progress call would leave the count
        // above 0.
        shown = 0;
    });
    panel.Close();
    // A fixed number of frames, because FramesUntilRest would go on asking the panel after its
    // destruction.
    Frame(kQuarterSecond + 1);
    EXPECT_FALSE(root->Object().Find("Panel"));
    EXPECT_EQ(shown, 0) << "nothing of it is left to be shown";
}

class PanelManagerTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        manager = &root->Object().Add<PanelManager>();
        manager->panelsParent = &root->Object();
        // The manager looks a type's template up under "Templates/Interface/" plus the path given
        // here, so these paths and the names registered below have to agree.
        manager->RegisterPanel<Drawer>("Menu/Drawer");
        manager->RegisterPanel<Page>("Page");
        Global<Engine::Templates>().Register("Templates/Interface/Menu/Drawer",
                                             [](Engine::SceneObject& object) { object.Add<Drawer>(); });
        Global<Engine::Templates>().Register("Templates/Interface/Page", [](Engine::SceneObject& object) {
            object.Add<Page>();
            object.Instantiate(MakeText({.text = "Tonight", .colorTag = "SunColor"}), "Text");
        });
    }

    PanelManager* manager = nullptr;
    const LogCapture log;
};

TEST_F(PanelManagerTest, MakesPanelsWhenTheyAreNeeded) {
    EXPECT_FALSE(manager->IsOpen<Page>());
    // With false the manager only looks and gives null; with true it makes the panel if there is
    // none yet.
    EXPECT_FALSE(manager->GetPanel<Page>(false));
    int loaded = 0;
    manager->OnPanelLoaded.Add([&](Panel& panel) {
        ++loaded;
        EXPECT_TRUE(panel.IsClosed() && !panel.Object().IsActive());
        // The manager must know the panel before it tells of it. Otherwise this request from
        // inside the event would load a second one.
        EXPECT_EQ(manager->GetPanel<Drawer>(true), &panel);
    });
    Panel* drawer = manager->GetPanel<Drawer>(true);
    EXPECT_EQ(drawer->Name(), "Drawer");
    EXPECT_EQ(drawer->Object().Parent(), &root->Object());
    EXPECT_EQ(manager->GetPanel<Drawer>(true), drawer);
    EXPECT_EQ(loaded, 1);
}

TEST_F(PanelManagerTest, RefusesWhatItDoesNotKnow) {
    struct Stranger : Page {};
    EXPECT_THROW(manager->RegisterPanel<Page>("Other"), std::invalid_argument);
    EXPECT_THROW(manager->Open<Stranger>(), std::invalid_argument);
    // A registered path is not enough: no template exists under this one, so Open throws here as
    // well, and the failed attempt leaves no panel behind.
    manager->RegisterPanel<Stranger>("Nowhere");
    EXPECT_THROW(manager->Open<Stranger>(), std::invalid_argument);
    EXPECT_TRUE(manager->Panels().empty());
}

TEST_F(PanelManagerTest, ReportsWhatOpensAndCloses) {
    std::string heard;
    manager->OnPanelWillOpen.Add([&](Panel& panel) { heard += "+" + panel.ClassName(); });
    manager->OnPanelDidClose.Add([&](Panel& panel) { heard += "-" + panel.ClassName(); });
    manager->Open<Drawer>();
    manager->Open<Page>();
    // Both panels are still on their way, so they count as opening and animating but not yet as
    // opened.
    EXPECT_TRUE(manager->IsAnyAnimating() && manager->IsAnyOpeningExceptOne<Page>());
    EXPECT_FALSE(manager->IsAnyOpened());
    Frame(20);
    EXPECT_TRUE(manager->IsOpen<Page>() && manager->IsAnyOpenExceptOne<Page>() && manager->ShouldSkipTouch());
    manager->Close<Page>();
    Frame(20);
    // The drawer is still open here, yet touches are no longer skipped; with the page open they
    // were.
    EXPECT_FALSE(manager->IsAnyOpenExceptOne<Drawer>() || manager->ShouldSkipTouch());
    EXPECT_EQ(heard, "+Drawer+Page-Page");

    std::string reported;
    for (const auto& call : Global<Engine::SimulatedDevice>().Calls()) {
        if (call.name != "ServiceKits.LogEvent") continue;
        for (const std::string& argument : call.arguments) reported += argument + " ";
    }
    // The first event names no screen, as nothing was open before it. Opening the page names the
    // drawer, and closing the page names the page itself.
    EXPECT_EQ(reported,
              "Screen - Open Label=Drawer Screen - Open Label=Page Screen=Drawer Screen - Close Label=Page "
              "Screen=Page ");
}

TEST_F(PanelManagerTest, TheBackKeyClosesAllThatIsOpen) {
    EXPECT_FALSE(manager->OnBackButtonPressed());
    manager->Open<Drawer>();
    manager->Open<Page>();
    // While panels are still opening the key is not taken, just as when nothing is open.
    EXPECT_FALSE(manager->OnBackButtonPressed()) << "not yet";
    Frame(20);
    EXPECT_TRUE(manager->OnBackButtonPressed());
    Frame(20);
    EXPECT_FALSE(manager->IsAnyOpened());
}

TEST_F(PanelManagerTest, OpenPanelsFollowATurnOfTheScreen) {
    manager->Open<Drawer>();
    Frame(20);
    Panel& drawer = *manager->GetPanel<Drawer>(false);
    drawer.forcedScale = 4;
    drawer.InitSize();
    // The root is 1000 wide, so at a scale of 4 the drawer fills it with 1000 / 4 = 250 points. On
    // the screen of 2000 it could have 500 and stops at 320, and that without a call of InitSize.
    EXPECT_EQ(drawer.designSize.x, 250);
    Global<Engine::Screen>().Set(2000, 1000, 320, {.bottom = 10});
    Frame();
    EXPECT_EQ(drawer.designSize.x, 320);
    EXPECT_EQ(drawer.Size().x, 4 * 320);

    // The manager sits on the root's object, so all of it goes. The turn that follows must not
    // reach a manager or panel that is gone; the test passes if nothing fails.
    manager->Object().Destroy();
    Global<Engine::Screen>().Turn();
    Frame();
}

}  // namespace
}  // namespace Tovu::Interface
