/*
 * Runs the panel with its two pages, the list and one article, and the slide between them. The
 * value shift_ says where the pages stand, and whether an article counts as open follows from it
 * alone. SelectItem and CloseItem start the animation, OnUpdate moves it on, and
 * OnShiftAnimationFinished switches off the page that is out of sight. An id that cannot be shown
 * yet waits in itemIdToOpen_ and is tried again when the panel has opened, when a slide back has
 * ended or when a requested item has come.
 */
#include "common/content/pages/NewsFeedView.h"

#include <algorithm>

#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/sound/Click.h"
#include "common/foundation/texts/Localization.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"

namespace Tovu::Interface::NewsFeed {
namespace {

using Metrics::Analytics;

void WhenTapped(Control* button, std::function<void()> action) {
    // The control must really be a Button: a cast to a reference throws std::bad_cast for anything
    // else.
    dynamic_cast<Button&>(*button).OnButtonClick.Add([action = std::move(action)](Button&) { action(); });
}

}  // namespace

void NewsFeedView::OnCreate() {
    errorMessage->SetText(Localization::Localize("NEWS_REQUEST_ERROR"));
    // The wheel turns until loading has finished, and the message appears only if that left no
    // items at all.
    wheel->SetActive(!News().IsLoadFinished());
    errorMessage->SetActive(News().IsLoadFinished() && News().Items().empty());
    ListenToNews();
    News().MarkAllAsSeen();

    WhenTapped(bar->leftControl.Get(), [this] { CloseCurrent(); });
    WhenTapped(bar->rightControl.Get(), [] {
        Analytics::LogEvent("NewsFeed", "MarkAllAsRead");
        News().MarkAllAsRead();
    });
    WhenTapped(detailBar->leftControl.Get(), [this] { CloseCurrent(); });
    detailPage->SetActive(false);
}

void NewsFeedView::ListenToNews() {
    list->OnSelectItem.Add([this](const NewsFeedItemPtr& item) { SelectItem(item); });
    list->OnLoadMoreNews.Add([](ListItem& row, const std::string& cursor) {
        Engine::Log::Info("OnLoadMoreNews");
        row.Left()->Object().Find("Icon")->SetActive(false);
        row.Left()->Object().Find("WaitWheel")->SetActive(true);
        News().RefreshItems(cursor);
    });
    subscriptions_.push_back(News().OnItemsLoaded.Subscribe([this](bool success) { OnUpdateItems(success); }));
    subscriptions_.push_back(
        News().OnNewItemsCountChanged.Subscribe([this](int newItems) { ShowMarkReadButton(newItems); }));
    subscriptions_.push_back(News().OnSingleItemRequestComplete.Subscribe([this] {
        // Goes on only if the item is here now. OpenCustomItem would otherwise request it again
        // after each answer that lacks it.
        if (IsOpened() && ItemToOpen()) OpenCustomItem();  // somebody may wait for another one by now
    }));
}

void NewsFeedView::OnUpdateItems(bool success) {
    wheel->SetActive(false);
    // A failed load stays silent while there are older items to read.
    errorMessage->SetActive(!success && News().Items().empty());
    if (success) News().MarkAllAsSeen();
}

void NewsFeedView::TryAgain() {
    errorMessage->SetActive(false);
    wheel->SetActive(true);
    News().Load();
}

void NewsFeedView::ShowMarkReadButton(int newItems) {
    bar->rightControl->SetActive(newItems > 0);
}

// --- The two pages

void NewsFeedView::SetShift(float shift) {
    // Both borders of a page move by the same amount in opposite senses, so it shifts without
    // changing its width. At a width of 400 and a shift of 0.25 the list stands 100 to the left
    // and the article 300 to the right.
    shift_ = shift;
    const float width = Size(true).x;
    listPage->borderMin.x = -width * shift;
    listPage->borderMax.x = width * shift;
    detailPage->borderMin.x = width * (1 - shift);
    detailPage->borderMax.x = -width * (1 - shift);
}

void NewsFeedView::SelectItem(const NewsFeedItemPtr& item) {
    if (shiftAnimation_.Processing()) return;
    itemIdToOpen_.clear();  // whoever has chosen one waits for no other
    News().MarkAsRead(*item);
    Analytics::LogEvent("NewsFeed", "OpenNews", item->ID);
    PlayClick();
    lastOpenedId_ = item->ShortID();
    detail->SetNewsBlock(item);
    // Moves the article out to the right before its page is switched on, so that it does not
    // appear in its final place first.
    SetShift(0);
    detailPage->SetActive(true);
    shiftAnimation_.OnFinish.Assign([this] { OnShiftAnimationFinished(); });
    shiftAnimation_.StartAnimation(1, 0, animationCurve, openingTime);
    detail->SetImageBlock(News());
    detail->SetButtons();
}

void NewsFeedView::CloseItem(bool immediately) {
    if (immediately) SetShift(0);
    listPage->SetActive(true);
    shiftAnimation_.OnFinish.Assign([this] { OnShiftAnimationFinished(); });
    // Starts from the present shift, so an article that is only halfway in slides back from there
    // without a jump.
    shiftAnimation_.StartAnimation(0, shift_, animationCurve, immediately ? 0 : openingTime);
}

void NewsFeedView::OnShiftAnimationFinished() {
    // The end value is set first, because IsItemOpened reads shift_.
    SetShift(shiftAnimation_.Current());
    if (IsItemOpened()) {
        listPage->SetActive(false);
    } else {
        detailPage->SetActive(false);
        OpenCustomItem();
    }
}

void NewsFeedView::CloseCurrent() {
    PlayClick();
    IsItemOpened() ? CloseItem(false) : Close();
}

// --- An article by its id

void NewsFeedView::SetItemIdToOpen(const std::string& id) {
    // A closed panel just keeps the id for DidOpen. Over the list the article opens at once; over
    // another article that one slides out first, and the end of the slide opens the new one. If
    // the article is already shown, nothing is left to wait for.
    itemIdToOpen_ = id;
    if (!IsOpened()) return;
    if (!IsItemOpened()) {
        OpenCustomItem();
    } else if (id != lastOpenedId_) {
        CloseItem(false);
    } else {
        itemIdToOpen_.clear();
    }
}

NewsFeedItemPtr NewsFeedView::ItemToOpen() const {
    const auto& items = News().Items();
    const auto found = std::ranges::find(items, itemIdToOpen_, [](const auto& item) { return item->ShortID(); });
    // An empty id finds nothing, even if some item should have an empty short id.
    return itemIdToOpen_.empty() || found == items.end() ? nullptr : *found;
}

void NewsFeedView::OpenCustomItem() {
    if (itemIdToOpen_.empty() || shiftAnimation_.Processing()) return;
    const NewsFeedItemPtr item = ItemToOpen();
    if (!item) {
        Engine::Log::Error("NewsFeedView: Item not found [" + itemIdToOpen_ + "]");
        // The id is kept, so the answer to this request can lead back here.
        News().Load(itemIdToOpen_);
        return;
    }
    SelectItem(item);
}

// --- The panel

void NewsFeedView::WillOpen() {
    Panel::WillOpen();
    // The first opening skips this, as OnCreate has just set everything up. Later ones start at
    // the top and repeat a load that had failed.
    if (!std::exchange(isFirstOpen_, false)) {
        list->ResetContent();
        list->ScrollToItem(0, 0, false);
        if (errorMessage->Object().IsActive()) TryAgain();
    }
    ShowMarkReadButton(News().NewItemCount());
}

void NewsFeedView::DidOpen() {
    Panel::DidOpen();
    OpenCustomItem();
}

// Whoever leaves waits for no article any more.
void NewsFeedView::WillClose() {
    itemIdToOpen_.clear();
    Panel::WillClose();
}

void NewsFeedView::DidClose() {
    // WillClose has emptied the waiting id by now, so the end of this slide opens no other
    // article.
    if (IsItemOpened()) CloseItem(true);
    list->ResetContent();
    Panel::DidClose();
}

void NewsFeedView::OnUpdate() {
    if (shiftAnimation_.Processing()) SetShift(shiftAnimation_.Update(Engine::Global<Engine::Clock>().FrameTime()));
    Panel::OnUpdate();
}

void NewsFeedView::OnLayout() {
    // The borders are computed from the width, so a new size needs them set again even when
    // nothing slides.
    SetShift(shift_);
    const bool isWide = Size().x > Size().y;
    detailBarBackground->SetActive(isWide);
    detailBarShade->SetActive(!isWide);
    detailBar->centerControl->SetActive(isWide);
}

}  // namespace Tovu::Interface::NewsFeed
