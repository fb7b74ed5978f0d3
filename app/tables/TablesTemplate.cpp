/*
 * Builds the scene objects of the tables and wires them together: a controller on the root, and
 * below it a container with the list of rows, the navigation and a clipping panel. BuildTables is
 * the entry; it and its helpers store the references through which TableWithBar and the controller
 * later reach the parts, so a part added without its reference would stay unknown to them. The
 * height of the navigation is a starting value that TableWithBar sets anew in its layout.
 */
#include "app/tables/TableController.h"
#include "common/interface/control/ClippingPanel.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar::UI::Tables {
namespace {

using Engine::SceneObject;
using Interface::AddFilling;
using Interface::Anchor;
using Interface::Control;

constexpr float kBar = 48;

TableBar& AddBar(SceneObject& navigation) {
    auto& bar = AddFilling<TableBar>(navigation, "Bar");
    bar.anchor[1] = Anchor::MaxSide;
    bar.designSize.y = kBar;
    bar.backButton =
        bar.Object().Instantiate(Interface::MakeIconButton({.picture = "back"}), "Back").Get<Interface::Button>();
    bar.backButton->anchor[0] = Anchor::MinSide;
    bar.title = bar.Object()
                    .Instantiate(Interface::MakeText({.sizeTag = "SizeBar",
                                                      .alignment = Interface::SpriteText::HorizontalAlignment::Center}),
                                 "Title")
                    .Get<Interface::SpriteText>();
    bar.title->inCapitals = true;
    bar.title->multiline = true;
    // A long name may wrap, and it shrinks no further than the smallest figures of a table.
    bar.title->minCharacterSize = TableLayout::kSmallest;
    return bar;
}

void AddNavigation(TableWithBar& container) {
    auto& navigation = AddFilling(container.Object(), "Navigation");
    navigation.anchor[1] = Anchor::MaxSide;
    // Room for bar and header one below the other; TableWithBar::OnLayout takes the header's part
    // away when both share a line.
    navigation.designSize.y = kBar + TableLayout::kHeader;
    navigation.SetMouseControl(true);  // what lies behind it is out of reach
    container.tableNavigation = &navigation;
    SceneObject& object = navigation.Object();
    container.navigationShadow =
        object.Instantiate(Interface::MakeShadow(Interface::kPageShadow), "Shadow").Get<Control>();
    object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "CardBackground"}), "Ground");
    container.bar = &AddBar(object);
    auto& header = AddFilling<TableHeader>(object, "Header");
    header.anchor[1] = Anchor::MinSide;
    header.designSize.y = TableLayout::kHeader;
    container.header = &header;
    auto& line = *object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "Border"}), "Line").Get<Control>();
    // Sits on the lower edge of the navigation and so moves in with it.
    line.anchor[1] = Anchor::MinSide;
    line.designSize.y = 1;
}

}  // namespace

void BuildTables(SceneObject& object) {
    auto& screen = object.Add<Control>();
    screen.anchor = {Anchor::BothSides, Anchor::BothSides};
    auto& controller = object.Add<TableController>();
    auto& container = AddFilling<TableWithBar>(object, "Table");
    controller.tableContainer = &container;

    auto& list = AddFilling<TableList>(container.Object(), "List");
    list.SetMouseControl(true);
    container.table = &list;
    AddNavigation(container);
    // The bar comes down from behind the one above.
    auto& panel = AddFilling<Interface::ClippingPanel>(container.Object(), "Clipping");
    // Stands last, when list and navigation already belong to the subtree that is moved to the
    // panel's layer.
    container.Object().SetLayerOfSubtree(Engine::LayerByName(panel.layerName));
}

}  // namespace Tovu::Quenvar::UI::Tables
