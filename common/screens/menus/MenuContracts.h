#pragma once

#include <string>
#include <variant>

#include "common/foundation/basics/Range.h"
#include "common/interface/control/Control.h"
#include "common/interface/lists/ListItem.h"
#include "engine/base/Log.h"

// What menus and the application know of each other: the application is a controller, a menu is made of rows.
namespace Tovu::Interface::Menu {

class IMenuItem;

enum class SeparatorPosition { Top, Bottom };

// Which row a line belongs to. Entries of nested lists have no rows.
struct SeparatorArgs {
    int index = 0;
    int sectionLength = 0;
    const IMenuItem* currentItem = nullptr;
    const IMenuItem* previousItem = nullptr;
};

using MenuValue = std::variant<bool, int, float, std::string, FloatRange>;

class IMenuController {
public:
    virtual ~IMenuController() = default;

    // The screen was turned; lists go back to their top.
    Engine::Event<> OrientationChanged;

    virtual bool IsItemEnabled(const std::string& /*name*/) const { return true; }
    virtual bool IsItemVisible(const std::string& /*name*/) const { return true; }
    virtual SeparatorState ItemSeparatorState(SeparatorPosition /*position*/, const SeparatorArgs& /*args*/) const {
        return SeparatorState::None;
    }
    virtual void PlayClick() = 0;
    virtual void PerformAction(const std::string& name, const std::string& parameter) = 0;
    // Whether a web page may go to an address.
    virtual bool PerformResultAction(const std::string& /*name*/, const std::string& /*parameter*/) { return true; }

    // The values that rows show and change. One that cannot be had, or is of another kind, is a line in the log and
    // counts as none.
    virtual MenuValue Value(const std::string& name) const = 0;
    virtual void SetValue(const std::string& name, const MenuValue& value) = 0;
    template <class T>
    T GetValue(const std::string& name) const {
        try {
            return std::get<T>(Value(name));
        } catch (const std::exception& error) {
            Engine::Log::Error("IMenuController.GetValue: Couldn't convert " + name + ". " + error.what());
            return T{};
        }
    }

    // In design points.
    virtual float DefaultItemHeight() const { return 40; }
    virtual float DefaultSectionHeaderHeight() const { return 0; }
    virtual bool UseDefaultRootTitleBar() const { return true; }
    virtual std::string GetMenuSectionHeaderPath() const { return "Menu/SectionHeader"; }
};

// A row of a menu. Its control stays while the menu does.
class IMenuItem {
public:
    virtual ~IMenuItem() = default;

    // Once: makes the control below the list, hidden.
    virtual void Init(IMenuController& controller, Control& list) = 0;
    // The row's page appears or vanishes.
    virtual void Open() {}
    virtual void Close() {}
    // Each frame: shows what the controller says.
    virtual void Update(Control& /*list*/) {}

    virtual Control* GetControl() const = 0;
    // In design points. Less than 0 asks for all that the other rows leave free.
    virtual float Space() const = 0;
    virtual std::string Name() const = 0;
    virtual void SetIsEnabled(bool /*enabled*/) {}
    virtual void SetIsVisible(bool /*visible*/) {}
};

// Makes the controls of rows from the templates below "Templates/Interface/".
namespace MenuBuilder {

inline constexpr const char* kTemplates = "Templates/Interface/";

bool Exists(const std::string& path);
// Throws std::invalid_argument for a path without a template. What is not enabled takes no touches.
Engine::SceneObject& CreateObject(const std::string& path, Engine::SceneObject& parent, bool isEnabled = true);

template <class T = Control>
T& Create(const std::string& path, const Control& parent, bool isEnabled = true) {
    Engine::SceneObject& object = CreateObject(path, parent.Object(), isEnabled);
    if (T* made = object.GetBelow<T>()) return *made;
    object.Destroy();
    throw std::invalid_argument("Another control is expected at " + path);
}

}  // namespace MenuBuilder

}  // namespace Tovu::Interface::Menu
