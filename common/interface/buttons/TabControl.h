#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "common/interface/buttons/CheckBox.h"

namespace Tovu::Interface {

// Tabs of which exactly one is selected. The check boxes among its child objects are its tabs, by their names.
class TabControl : public Control {
public:
    // A tap selected a tab; a touch began on one.
    Engine::Event<TabControl&, CheckBox&> OnElementSelected;
    Engine::Event<TabControl&, CheckBox&> OnElementDown;

    // The name of the selected tab. Set before the first frame, it is selected then.
    std::string Selected;

    // The first one that is added to an empty control is selected.
    void AddElement(CheckBox* element, bool addToHierarchy = false);
    CheckBox* GetSelected() const { return Find(Selected); }
    bool IsElementExists(std::string_view name) const { return Find(name) != nullptr; }

    // Raise no event.
    virtual void SelectElement(CheckBox* element, bool animation);
    virtual void SelectElement(const std::string& elementName, bool animation);

    void OnCreate() override;
    void OnStart() override;

protected:
    virtual void OnButtonDown(CheckBox& sender);
    virtual void OnButtonClick(CheckBox& sender);

    void Adopt(CheckBox& element);
    CheckBox* Find(std::string_view name) const;
    // Turns this tab on and all others off.
    void ShowSelected(const CheckBox* element);
    // In the order in which they came.
    const std::vector<std::pair<std::string, Engine::Ref<CheckBox>>>& Elements() const { return elements_; }

private:
    std::vector<std::pair<std::string, Engine::Ref<CheckBox>>> elements_;
};

}  // namespace Tovu::Interface
