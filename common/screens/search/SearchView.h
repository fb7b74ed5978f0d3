#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "common/interface/buttons/TabControl.h"
#include "common/interface/panels/Panel.h"
#include "common/screens/search/SearchTabView.h"

namespace Tovu::Interface::Search {

// The search screen: tabs to browse, and a field that shows what is found as soon as somebody types. What opens below
// an item slides in from the right. While it is open, the search index takes in what waits, a little in each frame.
//
//   auto& view = *parent.Instantiate(MakeSearchView({"star", "calendar"}), "Search").Get<SearchView>();
//   view.SetSearchProvider(std::make_shared<Sky>());
//   view.Open();
class SearchView : public Panel {
public:
    // Set by a template.
    Engine::Ref<SearchTabView> currentPage;
    Engine::Ref<SearchTabView> nextPage;  // comes when the current one leaves
    Engine::Ref<TabControl> tabBar;
    Engine::Ref<Control> tabBarContent;    // above what the system covers
    std::vector<std::string> tabPictures;  // one for each tab of the provider
    float animationTime = 0.3f;            // seconds

    // Before the first frame.
    void SetSearchProvider(std::shared_ptr<SearchProvider> provider) { provider_ = std::move(provider); }

    // Slides to another page: deeper from the right, or back from the left.
    void OpenTab(const std::shared_ptr<SearchTab>& tab, bool fromRight);
    bool IsSwitchingTabs() const { return slide_.Processing(); }
    void ScrollToStart();
    void ResetContent();

    // To the page before; the first one closes the panel.
    void OnBackButtonPressed() override;
    std::string ClassName() const override { return "SearchView"; }
    void OnStart() override;
    void OnUpdate() override;
    void OnLayout() override;

protected:
    void WillOpen() override;
    void DidOpen() override;
    void WillClose() override;

private:
    void CreateCheckBoxes();
    void ShowTab(const std::shared_ptr<SearchTab>& tab);
    void SelectTab(const CheckBox& box);
    void OnSearchTextChanged(const std::string& text);
    void EndSlide();
    bool IsResults(const std::shared_ptr<SearchTab>& tab) const { return tab == provider_->SearchResults(); }

    std::shared_ptr<SearchProvider> provider_;
    std::map<const CheckBox*, std::shared_ptr<SearchTab>> checkBoxToTab_;
    MathLib::AnimatedFloat slide_;  // from 0, the current page shows, to 1, the next one does
    bool isFromRight_ = true;
    int sortingMode_ = 0;  // of the tab from which the present search started
    Vector2 closedSize_;   // the panel's when it closed
};

}  // namespace Tovu::Interface::Search
