/*
 * Builds the search screen in code, without asset files for its layout. MakeSearchView returns a
 * template that creates the view, its two pages and its tab bar, and stores references to the
 * parts in the view and pages, which use them without a check. RegisterSearchTemplates puts
 * smaller parts under the paths by which SearchView and SearchProvider instantiate them, so it
 * must run before a search screen starts.
 */
#include "common/screens/search/SearchTemplates.h"

#include "common/interface/control/PortionsControl.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Switches.h"
#include "common/screens/search/SearchView.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::Search {
namespace {

using Engine::SceneObject;

constexpr float kMargin = 16;
constexpr float kSortHeight = 64;

// Serves twice: in the title bar of a page and, by its path, as the icon of the row that finds
// more.
void BuildWheel(SceneObject& object) {
    auto& wheel = object.Add<SimpleWaitWheel>();
    wheel.designSize = {24, 24};
    wheel.textureName = "wait";
    wheel.colorTag = "Accent";
}

// A title bar with a field in place of the title.
void BuildEditBar(SceneObject& object) {
    // Applied to this same object, so the bar exists when the next lines change it.
    MakeTitleBar({.isTopmost = true})(object);
    auto& bar = *object.Get<NavigationBar>();
    bar.leftSpace = 4;
    bar.rightSpace = 0;
    bar.rightObject = {"End", [](SceneObject& end) { end.Add<Control>().designSize.x = 4; }};  // keeps clear of notches
    bar.centerObject = {"EditField", [](SceneObject& part) {
                            MakeField({.hasClearButton = true})(part);
                            auto& field = *part.Get<Control>();
                            // The y axis points up here, so the field hangs on the bar's lower
                            // edge and stays put if the bar grows upwards. Half the spare height
                            // goes below it: a bar of 44 and a field of 36 would leave 4.
                            field.anchor[1] = Anchor::MinSide;
                            field.borderMin.y = (kTitleBarHeight - field.designSize.y) / 2;
                        }};
    // Makes the parts now, because AddPage looks for the EditText below this bar right afterwards.
    bar.ForceInit();
}

// Stands on a ground of its own: rows pass below it.
SortView& AddSortView(SceneObject& parent) {
    auto& view = parent.AddChild("Sort").Add<SortView>();
    // As wide as its parent and at its top, where the list starts.
    view.anchor = {Anchor::BothSides, Anchor::MaxSide};
    view.designSize.y = kSortHeight;
    view.Object().Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
    SceneObject& buttons = view.Object().Instantiate(MakeTabs({}), "Buttons");
    view.buttons = buttons.Get<AnimatedTabControl>();
    view.buttons->borderMin.x = view.buttons->borderMax.x = kMargin;
    return view;
}

SearchTabView& AddPage(SceneObject& parent, const char* name) {
    auto& page = AddFilling<SearchTabView>(parent, name);
    SceneObject& object = page.Object();
    auto& area = AddFilling<SafeZoneControl>(object, "Safe area");
    // Lets the list run down to the edge of the screen. SearchView::OnLayout keeps its last rows
    // clear of the covered part by maxInset instead.
    area.forcedBottomSafeZone = SafeZoneControl::ForcedState::ForcedDisabled;
    auto& content = AddFilling(area.Object(), "Content");
    // The upper side: leaves room for the title bar, which is a child of the page and not of this
    // content.
    content.borderMax.y = kTitleBarHeight;
    page.list = &AddFilling<SearchList>(content.Object(), "List");
    page.list->discreteMagnet = false;
    page.list->SetMouseControl(true);
    // Shares its parent with the list and covers the list's start; SearchTabView::OnLayout makes
    // up for that with minInset.
    page.sortView = &AddSortView(content.Object());

    page.navigationBar = object.Instantiate(MakeTitleBar({.isTopmost = true}), "NavigationBar").Get<NavigationBar>();
    // A child of the navigation bar, so it goes away with that bar when a tab has a field.
    page.wheel = page.navigationBar->Object().Instantiate(BuildWheel, "NavigationWaitWheel").Get<SimpleWaitWheel>();
    page.wheel->anchor = {Anchor::MaxSide, Anchor::MinSide};
    page.wheel->borderMax.x = page.wheel->borderMin.y = kMargin;
    page.editBar = object.Instantiate(BuildEditBar, "EditBar").Get<NavigationBar>();
    page.editText = page.editBar->Object().GetBelow<EditText>();
    return page;
}

void AddTabBar(SearchView& view) {
    auto& bar = view.Object().AddChild("TabBar").Add<TabControl>();
    bar.anchor = {Anchor::BothSides, Anchor::MinSide};
    // A first value; SearchView::OnLayout adds the part that the system covers.
    bar.designSize.y = kSearchTabBarHeight;
    bar.SetMouseControl(true);
    // Belongs to the bar itself, not to the safe area, so it also fills the covered part below the
    // pictures.
    bar.Object().Instantiate(MakeBox({.radius = 0, .colorTag = "CardBackground"}), "Background");
    auto& area = AddFilling<SafeZoneControl>(bar.Object(), "Safe area");
    view.tabBar = &bar;
    view.tabBarContent = &AddFilling<PortionsControl>(area.Object(), "Tabs");
}

void BuildTabBox(SceneObject& object) {
    auto& box = object.Add<CheckBox>();
    box.anchor = {Anchor::BothSides, Anchor::BothSides};
    box.SetMouseControl(true);
    // SearchView::CreateCheckBoxes finds both icons by the names "off" and "on" to set their
    // textures, so the names must match there.
    object.Instantiate(MakeIcon({.colorTag = "TextQuiet"}), "off");
    object.Instantiate(MakeIcon({.colorTag = "Accent"}), "on");
}

void BuildItemIcon(SceneObject& object) {
    auto& picture = object.Add<Sprite>();
    // Lower than the 48 that GetItemSpace gives a row by default.
    picture.designSize = {32, 32};
    picture.color = {1, 1, 1, 1};
}

}  // namespace

Engine::Template MakeSearchView(std::vector<std::string> tabPictures) {
    // The template owns its copy of the names, so it may be used after this call returns, and more
    // than once.
    return [tabPictures = std::move(tabPictures)](SceneObject& object) {
        auto& view = object.Add<SearchView>();
        view.anchor = {Anchor::BothSides, Anchor::BothSides};
        view.SetMouseControl(true);  // what lies below is out of reach
        view.tabPictures = tabPictures;
        object.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
        // Two pages, so that one can slide out while the other comes in. SearchView::OpenTab swaps
        // their roles, so they must be built alike.
        view.currentPage = &AddPage(object, "CurrentTab");
        view.nextPage = &AddPage(object, "NextTab");
        view.nextPage->Object().SetActive(false);
        AddTabBar(view);
        // Comes last to reach all parts made above. The check boxes are made later, in
        // SearchView::OnStart, and get their style there.
        UIUtils::ChangeStyleRecursively(object);
    };
}

void RegisterSearchTemplates() {
    const std::pair<const char*, Engine::Template> kTemplates[] = {
        {"CheckBox", BuildTabBox},
        {"ListItemDetails", MakeListItemDetails()},
        {"Search/Icon", BuildItemIcon},
        {"WaitWheel", BuildWheel},
    };
    auto& templates = Engine::Global<Engine::Templates>();
    // The prefix is the one that SearchProvider puts before its names: "WaitWheel" is registered
    // as "Templates/Interface/WaitWheel".
    for (const auto& [path, build] : kTemplates)
        templates.Register(std::string(SearchProvider::kTemplates) + path, build);
}

}  // namespace Tovu::Interface::Search
