/*
 * Runs the search screen: it switches tabs, swaps two pages for a slide, and turns typed text into
 * results. The first letter leads from a tab to the provider's results tab, and clearing the text
 * leads back to the tab that was left. OpenTab makes the incoming page current at once, so
 * nextPage is the outgoing one until the slide ends. The provider must be set before OnStart, and
 * the pages' field shows just while the screen is open and no slide runs.
 */
#include "common/screens/search/SearchView.h"

#include <utility>

#include "common/foundation/device/SafeZones.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/sound/IAudio.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/UIUtils.h"
#include "common/screens/search/SearchIndex.h"
#include "common/screens/search/SearchTemplates.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::Search {
namespace {

using Engine::Global;

// Passed to the index in each OnUpdate, so that its work is spread over frames.
constexpr std::size_t kItemsInFrame = 100;

void PlayClick() {
    // Without an audio service there is just no sound.
    if (auto* audio = Initializer::ServiceInitializer::Instance<IAudio>()) audio->PlayClick();
}

}  // namespace

void SearchView::OnStart() {
    // Both pages get the same handlers, since either can become the current one.
    for (const auto& page : {currentPage, nextPage}) {
        page->SetSearchProvider(provider_);
        page->OnBackButton.Assign([this] { OnBackButtonPressed(); });
        page->OnSearchTextChanged.Assign([this](const std::string& text) { OnSearchTextChanged(text); });
    }
    slide_.OnFinish.Assign([this] { EndSlide(); });
    CreateCheckBoxes();
    // Last, because it needs the pages' provider and the finished tab bar. Without tabs the
    // current page has none, which is why other methods check Tab().
    if (!provider_->tabs.empty()) ShowTab(provider_->tabs.front());
}

// --- Tabs

void SearchView::CreateCheckBoxes() {
    for (std::size_t i = 0; i < provider_->tabs.size(); ++i) {
        Engine::SceneObject& object = *Global<Engine::Templates>().Instantiate(
            std::string(SearchProvider::kTemplates) + "CheckBox", tabBarContent->Object());
        object.SetName("Check Box " + std::to_string(i));
        auto& box = *object.Get<CheckBox>();
        for (const char* look : {"off", "on"}) {
            // Pictures go by the index of the tab; tabs beyond the last picture keep the look of
            // the template.
            if (i < tabPictures.size()) GetChild<SpriteBase>(box, look)->SetTexture(kInterfaceTextures, tabPictures[i]);
        }
        UIUtils::ChangeStyleRecursively(object);
        // The box's address is the key, and SelectTab looks it up with at(), so a box that is not
        // entered here would throw.
        checkBoxToTab_[&box] = provider_->tabs[i];
        tabBar->AddElement(&box);
    }
    tabBar->OnElementSelected.Add([this](TabControl&, const CheckBox& box) { SelectTab(box); });
}

void SearchView::SelectTab(const CheckBox& box) {
    const std::shared_ptr<SearchTab>& tab = checkBoxToTab_.at(&box);
    // A tap on the tab in view makes no sound, but is still logged.
    if (tab != currentPage->Tab()) PlayClick();
    ShowTab(tab);
    Metrics::Analytics::LogEvent("Tab", "Click", tab->title);
}

void SearchView::ShowTab(const std::shared_ptr<SearchTab>& tab) {
    currentPage->SetTab(tab);
    const bool hasChoice = provider_->tabs.size() > 1;
    // Hidden for a single tab, for tabs without a field, and during a search.
    tabBar->SetActive(hasChoice && tab->isSearchable && !IsResults(tab));
}

// --- Typing

// The tab that a search leaves waits in its first order.
void SearchView::OnSearchTextChanged(const std::string& text) {
    if (!IsOpened()) return;
    const std::shared_ptr<SearchTab> tab = currentPage->Tab();
    const std::shared_ptr<SearchResultsTab>& results = provider_->SearchResults();
    const auto sort = [](SearchTab& sorted, int mode) {
        // Reset drops and fetches the content, so it is spared when the order stays the same.
        if (sorted.currentSortingMode == mode) return;
        sorted.currentSortingMode = mode;
        sorted.Reset();
    };
    if (!text.empty()) {
        // Runs for the first letter alone. Typing "ma" on a tab in mode 2 stores that tab and the
        // 2 at "m" and puts the tab in mode 0; at "a" the results are in view, so neither is
        // overwritten. Clearing the text restores mode 2.
        if (!IsResults(tab)) {
            results->parent = tab;
            sortingMode_ = tab->currentSortingMode;
            sort(*tab, 0);
        }
        results->SetSearchText(text);
        ShowTab(results);
        // SetTab returns early when the results are in view already, so further letters need this
        // to go back to the top.
        currentPage->ScrollToStart();
    } else if (const auto left = results->parent.lock(); left && IsResults(tab)) {
        // Before ShowTab, which hands the tab's current mode to the sort row.
        sort(*left, sortingMode_);
        ShowTab(left);
    }
}

// --- Sliding

void SearchView::OpenTab(const std::shared_ptr<SearchTab>& tab, bool fromRight) {
    if (IsSwitchingTabs()) slide_.StopAnimation();
    // Set on the way in and left alone on the way back, so a tab keeps its own parent. The link is
    // weak and does not keep that parent alive.
    if (fromRight) tab->parent = currentPage->Tab();
    currentPage->SetIsEditable(false);
    // From here on currentPage is the incoming page, and the lines below fill that one.
    std::swap(currentPage, nextPage);
    currentPage->SetActive(true);
    // Results get back the text they were found for, as the page's field may hold something else.
    currentPage->editText->SetText(IsResults(tab) ? provider_->SearchResults()->SearchText() : "");
    ShowTab(tab);
    if (fromRight) currentPage->ScrollToStart();  // it may have been the last one here, too
    isFromRight_ = fromRight;
    slide_.StartAnimation(1, 0, animationCurve, animationTime);
}

void SearchView::EndSlide() {
    // This is the page that has slid out.
    nextPage->SetActive(false);
    currentPage->SetIsEditable(IsOpened() && currentPage->Tab()->isSearchable);
}

void SearchView::OnBackButtonPressed() {
    const std::shared_ptr<SearchTab> tab = currentPage->Tab();
    // A results tab has a parent too, but that serves to end a search by clearing the text. Back
    // on it with an empty field closes the screen.
    const std::shared_ptr<SearchTab> parent = tab && !IsResults(tab) ? tab->parent.lock() : nullptr;
    // A second press, while the first one's page still slides, does not mean the whole search.
    if (IsClosing() || (!parent && IsSwitchingTabs())) return;
    PlayClick();
    if (parent) {
        OpenTab(parent, false);
    } else {
        Close();
    }
}

void SearchView::OnUpdate() {
    Panel::OnUpdate();
    Global<SearchIndex>().UpdateIndex(kItemsInFrame);
    if (IsSwitchingTabs()) slide_.Update(Global<Engine::Clock>().FrameTime());
}

void SearchView::OnLayout() {
    // From pixels to design points: 102 pixels at a scale of 3 are 34, which makes the tab bar 56
    // + 34 = 90 high.
    const float covered = GetInterfaceSafeZoneInsets().bottom / PixelScale();
    tabBar->designSize.y = kSearchTabBarHeight + covered;
    const float width = Size(true).x * (isFromRight_ ? 1.0f : -1.0f);
    // The share of the slide that is done, and 1 at rest. From the right with a width of 400, 0.25
    // puts the outgoing page at -100 and the incoming one at 300, always one width apart; at 1 the
    // current page stands at 0.
    const float way = IsSwitchingTabs() ? slide_.Current() : 1;
    nextPage->SetShift(-way * width);
    currentPage->SetShift((1 - way) * width);
    for (const auto& page : {currentPage, nextPage}) {
        // Lets the last rows scroll clear of the tab bar or, without it, of what the system
        // covers: 90 or 34 in the numbers above.
        page->list->maxInset = tabBar->Object().IsActive() ? tabBar->designSize.y : covered;
    }
}

void SearchView::ScrollToStart() {
    currentPage->ScrollToStart();
    nextPage->ScrollToStart();
}

void SearchView::ResetContent() {
    for (const auto& page : {currentPage, nextPage}) page->list->ResetContent();
}

// --- Opening and closing

void SearchView::WillOpen() {
    Panel::WillOpen();
    // The place in the list survives closing, unless the size has changed since.
    if (Size() != closedSize_) ScrollToStart();
}

// Whoever hears of it may know what lies over the field.
void SearchView::DidOpen() {
    currentPage->SetIsEditable(currentPage->Tab() && currentPage->Tab()->isSearchable);
    Panel::DidOpen();
}

void SearchView::WillClose() {
    // The field goes before the panel starts to close, as it would lie over the movement.
    currentPage->SetIsEditable(false);
    closedSize_ = Size();
    Panel::WillClose();
}

}  // namespace Tovu::Interface::Search
