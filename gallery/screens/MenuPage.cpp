/*
 * Shows a menu described by a JSON file and answers it with sample data. Controller keeps the
 * values by name and writes into the caption what the rows ask for; ControllerHolder owns it on
 * the same object as the view, opens the panel and decides when the menu gets the back key.
 * BuildMenuPage first registers the creator of sample items and the templates of rows and icons,
 * then connects controller and view, and calls Init last.
 */
#include <map>

#include "common/foundation/basics/Json.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Sliders.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/menus/ActionRows.h"
#include "common/screens/menus/NewMenuView.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/OnlyPanel.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;
using Menu::MenuValue;

// Keeps all values, and writes down what the rows ask for.
struct Controller : Menu::IMenuController {
    std::map<std::string, MenuValue> values{{"Language", std::string("English")},
                                            {"LanguageComment", std::string("Of the device")},
                                            {"Location", std::string("Funchal")},
                                            {"LocationComment", std::string("32° 39'N 16° 55'W")},
                                            {"ReminderAlert", std::string("1 h before")},
                                            {"GalleryTabs", std::string("1")},
                                            {"GalleryUnits", 1},
                                            {"GallerySounds", true},
                                            {"GalleryVolume", 0.4f},
                                            {"GalleryHours", FloatRange{0.2f, 0.5f}}};
    Engine::Ref<Menu::NewMenuView> view;
    Engine::Ref<SpriteText> report;

    void PlayClick() override {}
    void PerformAction(const std::string& name, const std::string& parameter) override {
        // The report comes first, so actions that do nothing else still show up in the caption.
        if (report) report->SetText(name + " " + parameter);
        // Here the parameter is the name of the item to open, and only "menuGlossary" gets a
        // search field. This action and the next need `view` to be set.
        if (name == "OpenPage") view->OpenItem(parameter, {.hasSearchField = parameter == "menuGlossary"});
        // Here the parameter is a number: "12" scrolls to row 12. std::stoi throws if the text
        // does not begin with one.
        if (name == "ScrollToRow") view->ScrollToRow(std::stoi(parameter));
    }
    MenuValue Value(const std::string& name) const override {
        // Looked up with `find`, so asking for an unknown name gives a default MenuValue and adds
        // no entry.
        const auto value = values.find(name);
        return value == values.end() ? MenuValue() : value->second;
    }
    void SetValue(const std::string& name, const MenuValue& value) override {
        // Adds the entry if the name is new; otherwise the old value is replaced together with its
        // type.
        values[name] = value;
        if (report) report->SetText(name);
    }
    bool IsItemEnabled(const std::string& name) const override { return name != "GalleryLocked"; }
    float DefaultItemHeight() const override { return 48; }
};

struct ControllerHolder : Engine::Component {
    Controller controller;
    Engine::Ref<Menu::NewMenuTab> first;
    Engine::Subscription back;

    void OnStart() override { OpenOnlyPanel(*controller.view); }
    // From its first page the key "back" leaves the application.
    void OnUpdate() override {
        Menu::NewMenuView& view = *controller.view;
        // Remembers the tab the menu begins with. As long as there is none, both sides of the next
        // comparison are null and the key is left alone.
        if (!first) first = view.CurrentTab();
        if (view.CurrentTab() != first.Get()) {
            const auto goBack = [&view] { view.OnBackButtonPressed(); };
            // This runs at every update while a deeper tab is current, so the test keeps it from
            // subscribing again and again.
            if (!back) back = Engine::Global<HardwareInputManager>().BackPressed.Subscribe(goBack);
        } else if (!view.IsListAnimating()) {
            // The key is given up only when the list has come to rest on the first tab; a press
            // during the way back still goes to the menu.
            back.Cancel();
        }
    }
    // Gives the key up at once; if a deeper tab is still current later, the next OnUpdate takes it
    // again.
    void OnDisable() override { back.Cancel(); }
};

// A control of the gallery's own rows.
Engine::Template MakeSetting(const Engine::Template& build) {
    // `build` is copied into the template, which may run long after the argument is gone. The row
    // is 56 high and as wide as its parent, with the part stretched inside it, 16 from either
    // side.
    return [build](SceneObject& object) {
        auto& row = object.Add<Control>();
        row.anchor[0] = Anchor::BothSides;
        row.designSize.y = 56;
        auto& part = *object.Instantiate(build, "Part").Get<Control>();
        part.anchor[0] = Anchor::BothSides;
        part.borderMin.x = part.borderMax.x = 16;
    };
}

void RegisterSettings() {
    const std::string root = Menu::MenuBuilder::kTemplates;
    auto& templates = Engine::Global<Engine::Templates>();
    templates.Replace(root + "Settings/GalleryVolumeItem", MakeSetting(MakeSlider()));
    templates.Replace(root + "Settings/GalleryHoursItem", MakeSetting(MakeRangeSlider()));
    templates.Replace(root + "Settings/GalleryTabs", MakeSetting(MakeTabs({.texts = {"Sun", "Moon", "Both"}})));
    // Each name serves twice, as the end of the template's key and as the name of its picture.
    for (const char* icon : {"bell", "settings", "share"}) {
        templates.Replace(root + "Menu/Icons/" + icon, MakeIcon({.picture = icon, .size = 22}));
    }
}

// News and other applications come from the server; here are some to look at.
Menu::MenuItemPtr CreateSample(const std::string& type, const Json&) {
    if (type == "newsItem") {
        auto news = std::make_unique<Menu::NewsFeedMenuItem>(
            Menu::ActionRowOptions{.text = "News", .icon = "bell", .action = "OpenNews"});
        news->OnUpdateNewsCount(12);
        return news;
    }
    // A type that is neither "newsItem" nor "appItem" gives null.
    if (type != "appItem") return nullptr;
    return std::make_unique<Menu::AppMenuItem>(
        Service::Apps::AppInfo{.name = "orrery", .title = "Pocket Orrery", .identifier = "orrery"});
}

}  // namespace

void BuildMenuPage(SceneObject& page) {
    Menu::MenuUtils::SetCustomCreator(CreateSample);
    RegisterSettings();
    auto& report = *AddCaption(page, "Touch a row", {0, 12}).Object().Get<SpriteText>();
    SceneObject& frame = page.AddChild("Frame");
    auto& area = frame.Add<Control>();
    area.anchor = {Anchor::BothSides, Anchor::BothSides};
    // Keeps a strip of 28 free at the top, where the caption stands.
    area.borderMax.y = 28;
    frame.Instantiate(
        [&](SceneObject& object) {
            auto& controller = object.Add<ControllerHolder>().controller;
            auto& view = object.Add<Menu::NewMenuView>();
            view.anchor = {Anchor::BothSides, Anchor::BothSides};
            object.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
            // Both references are set before Init hands the controller to the view, and before
            // OnStart of the holder, which uses `view` without a test.
            controller.view = &view;
            controller.report = &report;
            view.Init(controller,
                      Engine::Files::Join(Engine::Global<Engine::Folders>().ReadOnlyData(), "gallery-menu.json"));
        },
        "Menu");
}

}  // namespace Tovu::Interface
