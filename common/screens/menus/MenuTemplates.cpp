/*
 * Builds the scene objects that menu rows are made of and registers each builder under a path, so
 * that a row can be made by name. Most builders let MakeListItem add a ListItem first and then
 * change what differs, which is why that call stands at their top. RegisterMenuTemplates puts the
 * prefix MenuBuilder::kTemplates before each short name, and Engine::Templates gets these names
 * only when it runs.
 */
#include "common/screens/menus/MenuTemplates.h"

#include "common/interface/buttons/CheckBox.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/menus/MenuContracts.h"
#include "common/screens/menus/ValueRows.h"
#include "common/screens/menus/WebView.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::Menu {
namespace {

using Engine::SceneObject;

constexpr float kIcon = 22;
// The icon takes 22 of these 56 points, which leaves 34 for the gaps around it.
constexpr float kBehindIcon = 56;

void BuildListItem(SceneObject& object) {
    MakeListItem({})(object);
    object.Get<ListItem>()->leftBorderFull = kBehindIcon;
}

void BuildListItemDisabled(SceneObject& object) {
    // Starts from the finished normal row, so a change there reaches the disabled one as well.
    BuildListItem(object);
    object.Get<ListItem>()->text->colorTag = "TextFaint";
}

void BuildListItemSimple(SceneObject& object) {
    MakeListItem({})(object);
    const ListItem& row = *object.Get<ListItem>();
    row.text->colorTag = "TextQuiet";
    // Lets colour tags inside a text take effect; rows with links are built from this template.
    row.text->richText = true;
}

// Stands in line with the buttons of title bars. The row that it belongs to takes taps, too.
void BuildChildButton(SceneObject& object) {
    MakeIconButton({.picture = "chevronRight"})(object);
    object.Get<Control>()->designSize.x = 24;
}

void BuildListItemRate(SceneObject& object) {
    constexpr float kStar = 32;
    MakeListItem({})(object);
    ListItem& row = *object.Get<ListItem>();
    // Text and stars are both measured from the min side, so the text gives way by 32 points.
    row.text->borderMin.y = 32;
    SceneObject& stars = object.AddChild("Stars");
    auto& area = stars.Add<Control>();
    area.anchor = {Anchor::MinSide, Anchor::MinSide};
    area.designSize = {5 * kStar, 44};
    area.borderMin.x = 12;
    for (int i = 0; i < 5; ++i) {
        SceneObject& star = stars.AddChild("star" + std::to_string(i));
        auto& box = star.Add<CheckBox>();
        box.anchor[0] = Anchor::MinSide;
        box.designSize = {kStar, 44};
        // Counted from the min side of the area: star 3 begins at 96 there, and at 12 + 96 = 108
        // in the row.
        box.borderMin.x = static_cast<float>(i) * kStar;
        box.SetMouseControl(true);
        star.Instantiate(MakeIcon({.picture = "star", .colorTag = "TextFaint"}), "off");
        star.Instantiate(MakeIcon({.picture = "starFilled", .colorTag = "SunColor"}), "on");
    }
    auto& submit =
        *object.Instantiate(MakeButton({.text = "%%COMMON_OK*common%%", .width = 120}), "ButtonSubmit").Get<Control>();
    submit.anchor = {Anchor::MaxSide, Anchor::Center};
    submit.borderMax.x = 16;
}

Engine::Template MakeIconHolder() {
    return [](SceneObject& object) { object.Add<Control>().designSize = {kIcon, kIcon}; };
}

void BuildImage(SceneObject& object) {
    auto& image = object.Add<Sprite>();
    image.anchor = {Anchor::BothSides, Anchor::BothSides};
    image.color = {1, 1, 1, 1};
}

Engine::Template MakeSwitch(bool isEnabled) {
    // The flag is captured by value, since the template is run after this call has returned.
    return [isEnabled](SceneObject& object) {
        MakeSwitcher()(object);
        if (!isEnabled) object.Get<Control>()->alpha = 0.4f;
    };
}

void BuildCopyright(SceneObject& object) {
    auto& area = object.Add<Control>();
    area.anchor[0] = Anchor::BothSides;
    area.designSize.y = 56;
    auto& text = *object.Instantiate(MakeText({.colorTag = "TextFaint", .sizeTag = "SizeCaption", .left = 16}), "Text")
                      .Get<SpriteText>();
    text.anchor[1] = Anchor::MinSide;
    text.designSize.y = 40;
}

void BuildNestedListCell(SceneObject& object) {
    MakeListItem({})(object);
    ListItem& cell = *object.Get<ListItem>();
    // The cell gives up taps in favour of the list inside it, which takes them itself.
    cell.SetMouseControl(false);
    auto& list = cell.cell->Object().AddChild("List").Add<NestedList>();
    list.anchor = {Anchor::BothSides, Anchor::BothSides};
    list.SetMouseControl(true);
}

}  // namespace

void RegisterMenuTemplates() {
    const auto icon = [](const char* picture, const char* colorTag = "IconNormal") {
        return MakeIcon({.picture = picture, .colorTag = colorTag, .size = kIcon});
    };
    const std::pair<const char*, Engine::Template> kTemplates[] = {
        {"ListItem", BuildListItem},
        {"ListItemDisabled", BuildListItemDisabled},
        {"ListItemSimple", BuildListItemSimple},
        {"ListItemRate", BuildListItemRate},
        {"NestedListCell", BuildNestedListCell},
        {"Switcher", MakeSwitch(true)},
        {"SwitcherDisabled", MakeSwitch(false)},
        {"Buttons/ChildButton", BuildChildButton},
        {"NewsFeed/MenuItemCounter", MakeLabel({.colorTag = "Accent", .sizeTag = "SizeSmall"})},
        {"WebView", [](SceneObject& object) { object.Add<WebView>().anchor[0] = Anchor::BothSides; }},
        {"Menu/SectionHeader", MakeListHeader("")},
        {"Menu/Copyright", BuildCopyright},
        {"Menu/Icons/Icon", MakeIconHolder()},
        {"Menu/Icons/Image", BuildImage},
        {"Menu/Icons/CheckMark", icon("check", "Accent")},
        {"Menu/Icons/Language", icon("help")},
        {"Menu/Icons/Location", icon("place")},
    };
    auto& templates = Engine::Global<Engine::Templates>();
    for (const auto& [path, build] : kTemplates) templates.Register(std::string(MenuBuilder::kTemplates) + path, build);
}

}  // namespace Tovu::Interface::Menu
