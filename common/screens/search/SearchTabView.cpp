/*
 * Joins the bars, the sort row and the list of one page into a view of a single tab. The tab's
 * Loaded event renews the list, while typing and back presses go out as events that SearchView
 * answers. A tab with isSearchable gets the bar with the field, others the bar with the title.
 */
#include "common/screens/search/SearchTabView.h"

namespace Tovu::Interface::Search {

void SearchTabView::OnCreate() {
    for (const auto& bar : {editBar, navigationBar}) {
        bar->ForceInit();
        bar->leftControl->Object().Get<Button>()->OnButtonClick.Assign([this](Button&) { HandleBackButton(); });
    }
    editText->OnTextChanged.Assign([this](EditText&, const std::string& text) { OnSearchTextChanged(text); });
    sortView->OnItemSelected.Add([this](int mode) { SelectSortingMode(mode); });
}

void SearchTabView::SetSearchProvider(std::shared_ptr<SearchProvider> provider) {
    provider_ = std::move(provider);
    provider_->SetPlaceHolder(*editText);
    list->SetSearchProvider(provider_);
}

void SearchTabView::SetTab(const std::shared_ptr<SearchTab>& tab) {
    // The same tab passes while it is not loaded, so its loading is tried again.
    if (tab == Tab() && tab->HasLoaded()) return;
    // Load may raise Loaded before it returns, so the subscription and the list's tab come first.
    loaded_ = tab->Loaded.Subscribe([this] { list->RenewContent(); });
    list->SetTab(tab);
    tab->Load();
    editBar->SetActive(tab->isSearchable);
    navigationBar->SetActive(!tab->isSearchable);
    if (auto* title = dynamic_cast<SpriteText*>(navigationBar->centerControl.Get())) {
        provider_->LocalizeTitle(*title, tab->title);
    }
    sortView->Apply(tab->SortingTypes(), tab->currentSortingMode);
    ScrollToStart();
}

void SearchTabView::SelectSortingMode(int mode) {
    const std::shared_ptr<SearchTab> tab = Tab();
    // Stored before Reset, as that fetches the content anew and LoadImpl may read the mode.
    tab->currentSortingMode = mode;
    tab->Reset();
    ScrollToStart();
}

void SearchTabView::SetIsEditable(bool editable) {
    editText->SetVisibility(editable);
    if (!editable) editText->TurnKeyboard(false);
}

void SearchTabView::SetShift(float shift) {
    // Both edges move alike, so the width stays: 100 insets the left edge by 100 and pushes the
    // right one out by 100.
    borderMin.x = shift;
    borderMax.x = -shift;
}

void SearchTabView::HandleBackButton() {
    if (editText->GetText().empty()) {
        OnBackButton();
    } else {
        editText->SetText("");
        editText->TurnKeyboard(false);
        // Tells SearchView that the text is gone, which brings back the tab that the search left.
        OnSearchTextChanged("");
    }
}

void SearchTabView::OnUpdate() {
    wheel->SetActive(Tab() && !Tab()->isSearchable && !Tab()->HasLoaded());
}

void SearchTabView::OnLayout() {
    // The sort row lies over the list, so its height is kept free at the list's start while it
    // shows.
    list->minInset = sortView->Object().IsActive() ? sortView->designSize.y : 0;
}

}  // namespace Tovu::Interface::Search
