#pragma once

#include <vector>

#include "common/interface/fields/EditText.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/lists/ListItem.h"
#include "common/services/Location.h"
#include "sky/catalog/places/LocationSearch.h"

namespace Tovu::Quenvar::UI {

// All cities that ship, or those that a text in the search field finds; a tap chooses one.
class LocationList : public Interface::ListControl {
public:
    using Location = LocationService::Location;

    Engine::Template itemTemplate;  // of a row, a ListItem
    Engine::Ref<Interface::EditText> searchEdit;

    Engine::Event<const Location&> LocationChanged;

    // The place in a row.
    const Location& LocationAt(int index) const;

    // Marks the present place, and brings it into view while nothing is searched for.
    void ShowCurrent();

    void OnCreate() override;

protected:
    int ItemCount(int /*section*/) const override { return static_cast<int>(searchIndices_.size()); }
    float GetItemSpace(int section, int index) const override;
    Interface::Control* CreateItem(int section, int index) override;
    bool WillItemDestroy(Interface::Control& control, int section, int index) override;
    void OnItemClick(int section, int index) override;

private:
    void Search(const std::string& text);
    void ScrollToCurrent();

    std::vector<Location> locations_;
    std::vector<bool> isNamesake_;  // their rows say where they lie
    Sky::LocationSearch search_{{}};
    std::vector<std::size_t> searchIndices_;
    std::vector<Engine::Ref<Interface::ListItem>> itemCache_;
};

}  // namespace Tovu::Quenvar::UI
