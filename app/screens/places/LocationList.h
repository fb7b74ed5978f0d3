#pragma once

#include <memory>
#include <vector>

#include "common/interface/fields/EditText.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/lists/ListItem.h"
#include "common/services/place/Location.h"

namespace Tovu::Quenvar::UI {

// The largest places, or those that a text in the search field finds; a tap chooses one. It is empty until they have
// been read, on another thread.
class LocationList : public Interface::ListControl {
public:
    using Location = LocationService::Location;

    Engine::Template itemTemplate;  // of a row, a ListItem
    Engine::Ref<Interface::EditText> searchEdit;

    Engine::Event<const Location&> LocationChanged;

    bool IsLoaded() const { return places_ != nullptr; }

    // Marks the present place, and brings it into view while nothing is searched for.
    void ShowCurrent();
    // Only marks it. The rows stay: a finger may be on one of them.
    void MarkCurrent();

    void OnCreate() override;
    void OnStart() override;

protected:
    int ItemCount(int /*section*/) const override { return static_cast<int>(searchIndices_.size()); }
    float GetItemSpace(int section, int index) const override;
    Interface::Control* CreateItem(int section, int index) override;
    bool WillItemDestroy(Interface::Control& control, int section, int index) override;
    void OnItemClick(int section, int index) override;

private:
    struct Places;

    static void Read(const Engine::Ref<LocationList>& list, const std::string& language);
    void Search(const std::string& text);
    int AddCurrent();
    int IdAt(int index) const;
    void Mark(Interface::ListItem& row, int index) const;

    std::shared_ptr<const Places> places_;
    std::vector<std::size_t> searchIndices_;  // the rows
    std::vector<Engine::Ref<Interface::ListItem>> itemCache_;
};

}  // namespace Tovu::Quenvar::UI
