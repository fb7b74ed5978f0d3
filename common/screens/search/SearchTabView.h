#pragma once

#include <memory>
#include <string>

#include "common/interface/display/SimpleWaitWheel.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/screens/search/SearchList.h"
#include "common/screens/search/SortView.h"

namespace Tovu::Interface::Search {

// A page of the search screen: the list of a tab below a field to type in, or below a title.
class SearchTabView : public Control {
public:
    // Set by a template.
    Engine::Ref<NavigationBar> editBar;
    Engine::Ref<EditText> editText;
    Engine::Ref<NavigationBar> navigationBar;
    Engine::Ref<SimpleWaitWheel> wheel;  // while a tab without a field gets its content
    Engine::Ref<SortView> sortView;
    Engine::Ref<SearchList> list;

    // Back was pressed, and there was no text to clear.
    Engine::Event<> OnBackButton;
    Engine::Event<const std::string&> OnSearchTextChanged;

    void SetSearchProvider(std::shared_ptr<SearchProvider> provider);
    const std::shared_ptr<SearchTab>& Tab() const { return list->Tab(); }
    void SetTab(const std::shared_ptr<SearchTab>& tab);

    // Whether the field shows. It lies over everything, so it waits until the page stands still.
    void SetIsEditable(bool editable);
    // To the right, in design points.
    void SetShift(float shift);
    void ScrollToStart() { list->ScrollToItem(0, 0, false); }
    // Clears what is typed, or leads back.
    void HandleBackButton();

    void OnCreate() override;
    void OnUpdate() override;
    void OnLayout() override;

private:
    void SelectSortingMode(int mode);

    std::shared_ptr<SearchProvider> provider_;
    Engine::Subscription loaded_;
};

}  // namespace Tovu::Interface::Search
