/*
 * Turns the items of the shared provider into list rows and keeps these in step with it. ItemCount
 * and CreateItem read News().Items() afresh, so the index of a row is the place of its item there.
 * A successful load renews the whole content, while a changed count of new items only restyles the
 * rows in view. Taps leave through OnSelectItem and OnLoadMoreNews, for the owner of the list to
 * act on.
 */
#include "common/content/pages/NewsFeedList.h"

#include "common/content/news/NewsFeedFormatter.h"
#include "common/content/pictures/MediaPicture.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/UIUtils.h"

namespace Tovu::Interface::NewsFeed {

using Service::NewsFeed::NewsFeedItemPtr;
using Service::NewsFeed::NewsFeedProvider;
namespace NewsFeedFormatter = Service::NewsFeed::NewsFeedFormatter;

NewsFeedProvider& News() {
    return *NewsFeedProvider::Instance();
}

namespace {

// What was read steps back.
void ShowRead(ListItem& row, bool isRead) {
    row.Right()->SetActive(!isRead);
    row.text->colorTag = isRead ? "ReadingText" : "Text";
    row.comment->colorTag = isRead ? "TextFaint" : "TextQuiet";
    UIUtils::ChangeStyleRecursively(row.Object());
}

}  // namespace

void NewsFeedList::OnCreate() {
    ListControl::OnCreate();
    loaded_ = News().OnItemsLoaded.Subscribe([this](bool success) {
        if (success) RenewContent();
    });
    counted_ = News().OnNewItemsCountChanged.Subscribe([this](int) { UpdateDots(); });
}

void NewsFeedList::OnLayout() {
    maxInset = CoveredSize();
    ListControl::OnLayout();
}

int NewsFeedList::ItemCount(int) const {
    return static_cast<int>(News().Items().size());
}

Control* NewsFeedList::CreateItem(int, int index) {
    const NewsFeedItemPtr& item = News().Items()[static_cast<std::size_t>(index)];
    // The entry that stands for more news lies among the items themselves, so it is told from an
    // article by comparing pointers.
    return item == News().FindMoreNews() ? &CreateLoadMoreRow() : &CreateNewsRow(item);
}

ListItem& NewsFeedList::CreateNewsRow(const NewsFeedItemPtr& item) {
    auto& row = *Object().Instantiate(ItemTemplate, item->ID).Get<ListItem>();
    row.SetText(item->Name);
    row.SetComment(NewsFeedFormatter::FormatDate(*item));
    auto& picture = row.Object().Instantiate(PictureTemplate, "Picture");
    row.SetLeft(picture.Get<Control>());
    row.SetRight(row.Object().Instantiate(DotTemplate, "Dot").Get<Control>());
    // Comes after SetRight, because ShowRead uses the right control at once.
    ShowRead(row, News().IsItemRead(*item));
    picture.Get<Media::MediaPicture>()->Initialize(
        item->Image, Initializer::ServiceInitializer::Instance<Service::Media::IMediaDataProvider>());
    row.OnButtonClick.Add([this, item](Button&) { OnSelectItem(item); });
    return row;
}

ListItem& NewsFeedList::CreateLoadMoreRow() {
    auto& row = *Object().Instantiate(LoadMoreTemplate, "Load more").Get<ListItem>();
    row.SetText(Localization::Common("COMMON_LOAD_MORE"));
    const std::string& cursor = News().EndCursor();
    // The cursor is captured as a copy, so the row keeps the one it was made with. With an empty
    // cursor the row does nothing when tapped.
    if (!cursor.empty()) row.OnButtonClick.Add([this, &row, cursor](Button&) { OnLoadMoreNews(row, cursor); });
    return row;
}

void NewsFeedList::UpdateDots() {
    UpdateVisibleItems([](Control& control, ItemIndex index) {
        auto& row = dynamic_cast<ListItem&>(control);
        const auto place = static_cast<std::size_t>(index.second);
        // Passes over rows without a right control, and rows whose index lies past the end of the
        // present items.
        if (row.Right() && place < News().Items().size()) ShowRead(row, News().IsItemRead(*News().Items()[place]));
    });
}

}  // namespace Tovu::Interface::NewsFeed
