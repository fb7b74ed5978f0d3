#pragma once

#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/panels/Panel.h"
#include "common/screens/menus/NewMenuList.h"

namespace Tovu::Interface::Menu {

// A page of a menu: its title bar, if it has one, and what is below.
class NewMenuTab : public Control {
public:
    Engine::Ref<NavigationBar> bar;
    Engine::Ref<Control> content;
    Engine::Ref<EditText> editText;  // to search in, where the bar has one; empty whenever the page opens

    void SetTitle(const std::string& title);
    // To the right, in design points.
    void SetShift(float shift);
    void SetBackAction(std::function<void()> action);
    void ScrollToRow(int row, bool animated = true);
    void ResetContent();
    void SetEditTextVisibility(bool visible);

    virtual void Open();
    virtual void Close();
};

// A panel with pages that slide in from the right and back again. They are written down in a menu's description; others
// can be added.
//
//   view.Init(controller, Join(folder, "settings.json"));   // opens the list "MENU"
//   view.OpenItem("UNITS");
class NewMenuView : public Panel {
public:
    Engine::Ref<Control> safeZoneControl;  // where the pages go; null for the panel itself
    bool floatingHeader = true;
    float topInset = 0;  // above the first row of each page

    // Before the first frame. Without a path it is the shipped "menu.json".
    void Init(IMenuController& controller, const std::string& path = {});

    struct PageOptions {
        std::string title;  // a key; empty for the name
        bool immediately = false;
        bool createDefaultBar = true;
        bool hasSearchField = false;  // in the default bar
        bool isTitleUpper = false;
        Engine::Ref<NavigationBar> bar;  // that shows the title in place of a default one
    };
    // False, with a line in the log, for a page that is not there or cannot be made.
    bool OpenItem(const std::string& name, const PageOptions& options);
    bool OpenItem(const std::string& name) { return OpenItem(name, PageOptions()); }
    // Makes a page of any control.
    NewMenuTab& AddChild(const std::string& name, Control& content, bool createDefaultBar, bool hasSearchField = false);

    void ScrollToRow(int row);
    void ResetContent();
    bool IsListAnimating() const { return static_cast<bool>(slideEnds_); }
    NewMenuTab* CurrentTab() const { return stack_.empty() ? nullptr : stack_.back().Get(); }

    // To the page before; the first one closes the panel.
    void OnBackButtonPressed() override;
    std::string ClassName() const override { return "NewMenuView"; }
    void OnStart() override;
    void OnUpdate() override;

protected:
    void WillOpen() override;
    void DidClose() override;

    // How much of its time a slide has taken, from 0 to 1.
    float SlidePart() const { return slide_.PartElapsed(); }

private:
    NewMenuTab& FindOrMake(const std::string& name, const PageOptions& options);
    void Slide(float from, float to, std::function<void()> ends);
    void FinishSlide();
    void ApplyShift(float shift);

    IMenuController* controller_ = nullptr;
    Json description_;
    std::map<std::string, Engine::Ref<NewMenuTab>> tabs_;
    std::vector<Engine::Ref<NewMenuTab>> stack_;
    // While two pages slide: from 0, the left one shows, to -1, the right one does.
    MathLib::AnimatedFloat slide_;
    std::function<void()> slideEnds_;
    Engine::Ref<NewMenuTab> left_;
    Engine::Ref<NewMenuTab> right_;
};

}  // namespace Tovu::Interface::Menu
