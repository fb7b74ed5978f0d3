/*
 * Shows title bars on a page and opens four panels above it, two from the sides and two over
 * everything. BuildPanelsPage first calls AddPanels, which hangs a PanelManager on the interface's
 * own object instead of the page, so that panels are not bound to the page's area. AddPanel gives
 * the manager a path for a type and stores a template that builds the panel when it is wanted.
 * Buttons then open a panel by its type, and the handlers set by FillSidePanel and FillPage close
 * it again.
 */
#include "common/interface/buttons/Button.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/panels/PanelAnimator.h"
#include "common/interface/panels/PanelManager.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/FullPage.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/BackKey.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/ListWindow.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

// Where panels and, above them, their title bars lie.
constexpr float kPanelsDepth = -100;
// Counted from the panels' object, which is the parent of the bars: from the root they lie at -100
// - 50 = -150.
constexpr float kBarsDepth = -50;

// Dims what lies beside it; a tap there closes it.
struct SidePanel : Panel {
    // Set by FillSidePanel. It is used without a check, so it must be there before the first
    // change of progress.
    Engine::Ref<Control> shade;

    // The base class does its own part first, and the shade then darkens in step with it, from 0
    // when closed to 1 when open.
    void UpdateAppearanceProgress(float progress) override {
        Panel::UpdateAppearanceProgress(progress);
        shade->alpha = progress;
    }
};
struct Layers : SidePanel {
    std::string ClassName() const override { return "Layers"; }
};
struct Tonight : SidePanel {
    std::string ClassName() const override { return "Tonight"; }
};

struct Page : Panel {
    Engine::Ref<PanelAnimator> animator;

    // Unlike SidePanel, this leaves out the base class and hands the whole appearance to the
    // animator, which is also told whether the panel is opening or closing. FillPage must have set
    // the animator by then.
    void UpdateAppearanceProgress(float progress) override { animator->UpdateAppearance(progress, IsOpening()); }
};
struct Settings : Page {
    std::string ClassName() const override { return "Settings"; }
};
struct Reminders : Page {
    std::string ClassName() const override { return "Reminders"; }
};

void FillSidePanel(SidePanel& panel, Anchor side, const std::string& title, const std::vector<std::string>& lines) {
    panel.anchor = {side, Anchor::BothSides};
    panel.maxPanelWidth = 0.8f;
    panel.SetMouseControl(true);
    SceneObject& object = panel.Object();
    constexpr float kFar = 2000;  // beyond any screen
    auto& shade = object.AddChild("Shade").Add<Button>();
    // The shade is fixed to the edge that faces the rest of the screen: the right one for a panel
    // on the left.
    shade.anchor = {side == Anchor::MinSide ? Anchor::MaxSide : Anchor::MinSide, Anchor::BothSides};
    shade.designSize.x = kFar;
    // A border of minus its own width pushes the shade out of the panel, so that it begins where
    // the panel ends. Both borders are set, so one line serves either side.
    shade.borderMin.x = shade.borderMax.x = -kFar;
    shade.SetMouseControl(true);
    shade.OnButtonClick.Add([&panel](Button&) { panel.Close(); });
    shade.Object().Instantiate(MakeBox({.radius = 0, .colorTag = "Shade"}), "Box");
    panel.shade = &shade;
    object.Instantiate(MakeShadow(kMenuShadow), "Shadow");
    object.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
    SceneObject& area = object.AddChild("Safe area");
    // The title, the lines and the button keep inside the safe zone, while the shade and the
    // background, children of the panel itself, reach the edges.
    area.Add<SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
    AddCaption(area, title, {16, 28}, "SizeTitle", "Text");
    float y = 64;
    for (const std::string& line : lines) {
        AddSample(area, MakeCheckBox({.text = line}), {16, y});
        y += 48;
    }
    // After the loop y is one step below the last line: three lines end at 208, which puts the
    // button at 232.
    AddButton(area, {.text = "Done"}, {16, y + 24}, [&panel] { panel.Close(); });
}

SceneObject& FillPage(Page& panel, const TitleBarOptions& options) {
    const FullPage page = MakeFullPage(panel, options);
    panel.openingTime = 0.4f;
    panel.animator = &page.animator;
    // A bar may lack either control, hence the check. Whichever is there closes the panel, so both
    // need a Button on their object.
    for (const auto& side : {page.bar.leftControl, page.bar.rightControl}) {
        if (side) side->Object().Get<Button>()->OnButtonClick.Add([&panel](Button&) { panel.Close(); });
    }
    return page.content.Object();
}

// The same path goes to the manager and, behind kTemplates, to the template, and the two must
// agree for a panel to be found. The template keeps its own copy of fill, as it runs after this
// call has returned. T has to be named by the caller, since it can't be deduced from a lambda.
template <class T>
void AddPanel(PanelManager& panels, const std::string& path, const std::function<void(T&)>& fill) {
    panels.RegisterPanel<T>(path);
    Engine::Global<Engine::Templates>().Replace(PanelManager::kTemplates + path,
                                                [fill](SceneObject& object) { fill(object.Add<T>()); });
}

PanelManager& AddPanels(SceneObject& root) {
    SceneObject& screen = root.AddChild("Panels");
    screen.SetLocalPosition({0, 0, kPanelsDepth});
    screen.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
    screen.Instantiate(MakeNavigationContainer(), "Bars").SetLocalPosition({0, 0, kBarsDepth});
    auto& panels = screen.Add<PanelManager>();
    panels.panelsParent = &screen;
    screen.Add<BackKey>();

    AddPanel<Layers>(panels, "Gallery/Layers", [](Layers& panel) {
        FillSidePanel(panel, Anchor::MinSide, "Layers", {"Sun", "Moon", "Milky Way"});
    });
    AddPanel<Tonight>(panels, "Gallery/Tonight", [](Tonight& panel) {
        FillSidePanel(panel, Anchor::MaxSide, "Tonight", {"Golden hour", "Blue hour"});
    });
    AddPanel<Settings>(panels, "Gallery/Settings", [&panels](Settings& panel) {
        SceneObject& content = FillPage(panel, {.title = "Settings", .left = "", .right = "close"});
        // Opens a second page from within the first. The manager is captured by reference, which
        // holds because it stands on the object that is the parent of the panels.
        AddButton(content, {.text = "Reminders"}, {16, 16}, [&panels] { panels.Open<Reminders>(); });
        SceneObject& list = content.AddChild("List");
        PlaceOnPage(list.Add<Control>(), {16, 88, 288, 240});
        AddListWindow(list);
    });
    AddPanel<Reminders>(panels, "Gallery/Reminders", [](Reminders& panel) {
        SceneObject& content = FillPage(panel, {.title = "Reminders"});
        content.Instantiate(MakeIcon({.picture = "bell", .colorTag = "TextFaint", .size = 48}), "Icon");
    });
    return panels;
}

}  // namespace

void BuildPanelsPage(SceneObject& page) {
    // The result of GetUpward is used unchecked, so the page has to be in the interface's tree
    // before it is built.
    PanelManager& panels = AddPanels(page.GetUpward<BaseInterface>()->Object());

    AddCaption(page, "Title bars", {0, 16});
    AddSample(page, MakeTitleBar({.title = "Reminders"}), {0, 32});
    AddSample(page, MakeTitleBar({.title = "Aoraki Mackenzie Reserve", .right = "share"}), {0, 100});
    AddSample(page, MakeTitleBar({.title = "Settings", .left = "", .right = "close"}), {0, 168});

    AddCaption(page, "From the sides, and over everything", {0, 256});
    AddButton(page, {.text = "Layers", .width = 136}, {0, 272}, [&panels] { panels.Open<Layers>(); });
    AddButton(page, {.text = "Tonight", .width = 136}, {152, 272}, [&panels] { panels.Open<Tonight>(); });
    AddButton(page, {.text = "Settings", .look = ButtonLook::Accent, .width = 288}, {0, 336},
              [&panels] { panels.Open<Settings>(); });
    SceneObject& list = page.AddChild("List");
    PlaceOnPage(list.Add<Control>(), {0, 408, 288, 240});
    AddListWindow(list);
}

}  // namespace Tovu::Interface
