/*
 * Declares menu rows that edit a value in place. The base keeps the name, the controller and the
 * built control, and the derived rows add the part that reads and writes the value. Init has to
 * come first; after it, Update copies the value from the controller into the control, and Space
 * gives the row's height, which is 0 while it is hidden. Showing and enabling only set flags,
 * which the later calls act on.
 */
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "common/interface/buttons/Switcher.h"
#include "common/interface/buttons/TabControl.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/sliders/RangeSlider.h"
#include "common/interface/sliders/Slider.h"
#include "common/screens/menus/MenuContracts.h"

// Rows that show a value of the application and let the person change it. Their name is the value's.
namespace Tovu::Interface::Menu {

// What all of them share.
class ValueMenuItem : public IMenuItem {
public:
    explicit ValueMenuItem(std::string name) : name_(std::move(name)) {}

    Control* GetControl() const override { return control_.Get(); }
    // A visible row needs Init() first, as the controller is null before.
    float Space() const override { return isVisible_ ? controller_->DefaultItemHeight() : 0; }
    std::string Name() const override { return name_; }
    void SetIsVisible(bool visible) override { isVisible_ = visible; }

protected:
    // The control of a template, hidden.
    void Build(IMenuController& controller, Control& list, const std::string& path);

    // Key of the value in the controller and, for sliders and tabs, part of the template's path.
    std::string name_;
    IMenuController* controller_ = nullptr;
    Engine::Ref<Control> control_;
    bool isVisible_ = true;
};

// On and off. It has a second look for the time in which it cannot be used.
class SwitcherMenuItem : public ValueMenuItem {
public:
    SwitcherMenuItem(std::string text, std::string name, std::string comment, std::optional<std::string> description)
        : ValueMenuItem(std::move(name)),
          text_(std::move(text)),
          comment_(std::move(comment)),
          description_(std::move(description)) {}

    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    // The two looks are separate controls, so the result changes with isEnabled_ and should not be
    // kept across SetIsEnabled().
    Control* GetControl() const override { return CurrentItem(); }
    float Space() const override;
    // Only the flag changes here; Update() swaps the looks.
    void SetIsEnabled(bool enabled) override { isEnabled_ = enabled; }

    ListItem* CurrentItem() const;

private:
    ListItem& Create(Control& list, bool isEnabled) const;

    std::string text_;
    // Empty for no comment. Like the other texts it is localized when a look is made.
    std::string comment_;
    std::optional<std::string> description_;
    Engine::Ref<ListItem> enabledItem_;
    mutable Engine::Ref<ListItem> disabledItem_;  // made when it is needed first
    bool isEnabled_ = true;
};

// The value is a float, written on each change; a change that is not part of a movement also
// performs "SliderStopped".
class SliderMenuItem : public ValueMenuItem {
public:
    using ValueMenuItem::ValueMenuItem;
    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;

private:
    Engine::Ref<Slider> slider_;
};

class RangeSliderMenuItem : public ValueMenuItem {
public:
    RangeSliderMenuItem(std::string name, bool usePrefabHeight)
        : ValueMenuItem(std::move(name)), usePrefabHeight_(usePrefabHeight) {}
    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    float Space() const override;

private:
    Engine::Ref<RangeSlider> slider_;
    bool usePrefabHeight_;
    // Design height of the template, taken in Init(); it replaces the default height if
    // usePrefabHeight_ is set.
    float height_ = 0;
};

// The value is the name of the selected tab, so the tabs in the template must be named like the
// values.
class TabControlMenuItem : public ValueMenuItem {
public:
    using ValueMenuItem::ValueMenuItem;
    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    float Space() const override { return isVisible_ ? control_->designSize.y : 0; }

private:
    Engine::Ref<TabControl> tabs_;
};

// One of several texts, each in a row of its own; a mark stands at the chosen one.
class NestedList : public ListControl {
public:
    // Called on a tap, after variant_ has changed and before the rows are rebuilt. SetVariant()
    // does not call it.
    std::function<void(int)> nestedListItemSelected;

    // Has to come before rows are made, since their heights and separators come from the
    // controller.
    void Init(std::vector<std::string> texts, const IMenuController& controller);
    int Variant() const { return variant_; }
    void SetVariant(int variant);

    bool HasVerticalRespond() const override { return false; }  // the menu scrolls

protected:
    int ItemCount(int) const override { return static_cast<int>(texts_.size()); }
    float GetItemSpace(int, int) const override { return controller_->DefaultItemHeight(); }
    Control* CreateItem(int section, int index) override;
    void OnItemClick(int section, int index) override;

private:
    std::vector<std::string> texts_;
    const IMenuController* controller_ = nullptr;
    int variant_ = 0;
};

class NestedListMenuItem : public ValueMenuItem {
public:
    NestedListMenuItem(std::string name, std::vector<std::string> items, std::optional<std::string> description)
        : ValueMenuItem(std::move(name)), items_(std::move(items)), description_(std::move(description)) {}
    void Init(IMenuController& controller, Control& list) override;
    void Update(Control& list) override;
    float Space() const override;

private:
    // The list gets a copy of its own; these stay to give Space() their number.
    std::vector<std::string> items_;
    std::optional<std::string> description_;
    Engine::Ref<NestedList> list_;
};

}  // namespace Tovu::Interface::Menu
