/*
 * Lays out an article as a scrolling list: an empty row that leaves room for the picture, a head,
 * a row for each Markdown block, and the credit. SetNews fills in the content and marks the
 * arrangement as outdated; the next OnLayout measures it in Arrange before the base list does its
 * own layout. Until SetNews has made the credit, the list has no rows and OnLayout does nothing.
 * The scroll position becomes a progress from 0 to 1, which drives the backgrounds and the arrow.
 */
#include "common/content/pages/NewsFeedDetailInfo.h"

#include <algorithm>
#include <cmath>

#include "common/content/news/NewsFeedFormatter.h"
#include "common/content/news/NewsFeedProvider.h"
#include "common/foundation/device/Orientation.h"
#include "common/foundation/device/SafeZones.h"
#include "common/foundation/sound/Click.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Interface::NewsFeed {

using Service::NewsFeed::NewsFeedProvider;
namespace NewsFeedFormatter = Service::NewsFeed::NewsFeedFormatter;

namespace {

// Stands for the switch between translation and original; OnOpenHref catches it before it could go
// to OpenUrl.
constexpr const char* kTranslate = "self://translate";
constexpr int kRowsBeforeText = 2;
// The room and the head before the text, and the credit after it.
constexpr int kRowsAroundText = 3;

// Pictures of our own for the icons that a server names.
const char* PictureOf(const std::string& iconName) {
    constexpr std::pair<const char*, const char*> kPictures[] = {{"Lumivex2", "star"}, {"Orbivex2", "globe"},
                                                                 {"AppStore", "apps"}, {"GooglePlay", "apps"},
                                                                 {"Web", "compass"},   {"Video", "play"}};
    const auto found = std::ranges::find(kPictures, iconName, [](const auto& entry) { return entry.first; });
    // Null for an unknown name; SetButton then hides the icon.
    return found == std::end(kPictures) ? nullptr : found->second;
}

bool IsListItem(const Markdown::IBlock& block) {
    return dynamic_cast<const Markdown::OrderedListBlock*>(&block) ||
           dynamic_cast<const Markdown::UnorderedListBlock*>(&block);
}

const Markdown::HeaderBlock* AsHeader(const Markdown::IBlock* block) {
    return dynamic_cast<const Markdown::HeaderBlock*>(block);
}

// Used when an item has no actions and the host has set no Links.
std::vector<NewsFeedAction> RelatedLinks(const NewsFeedItem& news) {
    std::vector<NewsFeedAction> actions;
    for (const auto& link : news.Links) {
        if (link.Url.empty() || !link.IsRelated()) continue;
        actions.push_back({.Title = NewsFeedFormatter::FormatLinkTitle(link),
                           .IconName = NewsFeedFormatter::FormatIcon(link),
                           .Url = link.Url});
    }
    return actions;
}

// How far down a control reaches when borderMax.y is its distance from the top, its lower border
// included. ArrangeHead chains the parts of the head with it.
float FullHeight(const Control& control) {
    return control.designSize.y + control.borderMin.y + control.borderMax.y;
}

}  // namespace

void NewsFeedDetailInfo::OnCreate() {
    ListControl::OnCreate();
    if (Orientation* orientation = Orientation::Instance()) {
        turned_ = orientation->OrientationChanged.Subscribe([this] { isArranged_ = false; });
    }
}

// --- Content

void NewsFeedDetailInfo::SetNews(const NewsFeedItem& news, bool translated) {
    // Must come before SetLinks, because SetButton copies it for buttons without a title.
    newsID_ = news.ShortID();
    titleControl->SetText(translated ? news.Name : NewsFeedFormatter::FormatOriginalName(news));
    dateControl->SetText(NewsFeedFormatter::FormatDate(news));

    std::string text;
    if (NewsFeedFormatter::IsAutoTranslated(news)) {
        const char* key = translated ? "COMMON_SHOW_ORIGINAL" : "COMMON_SHOW_TRANSLATED";
        // The blank line ends the paragraph, so the link becomes a block of its own.
        text = std::string("<a href=\"") + kTranslate + "\">" + Localization::Common(key) + "</a>\n\n";
    }
    CreateNewsBlocks(text + (translated ? news.Description : NewsFeedFormatter::FormatOriginalDescription(news)));
    copyrightText_->SetText(customizer.FormatCopyright ? customizer.FormatCopyright(news) : news.Copyright.Author);
    SetLinks(news);
    isArranged_ = false;
}

void NewsFeedDetailInfo::CreateNewsBlocks(const std::string& text) {
    // The list is reset before the rows are destroyed. They belong to this class, as
    // WillItemDestroy refuses to give them up.
    ResetContent();
    for (const auto& row : infoBlockViews_) row->Object().Destroy();
    infoBlockViews_.clear();
    if (copyrightControlItem_) copyrightControlItem_->Object().Destroy();

    const Markdown::Blocks blocks = Markdown::MarkdownParser::Parse(text);
    const Markdown::IBlock* previous = nullptr;
    for (const Markdown::BlockPtr& block : blocks) {
        InfoBlock* row = BlockProvider::Create(*block, BlockProvider::TemplateType::NewsFeed, Object());
        // A block without a row is passed over, and previous stays at the last one that has a row,
        // so the spacing fits what is really shown.
        if (!row) continue;
        if (introEnabled && block == blocks.front()) {
            row->UpdateFontSizeTag("newsfeedInfoBlockPreviewTextSize");
            row->text->colorTag = titleControl->colorTag;
        }
        AddRow(*row, *block, previous);
        previous = block.get();
    }

    Engine::SceneObject& credit = Object().Instantiate(copyrightTemplate, "Copyright");
    credit.SetActive(false);
    copyrightControlItem_ = credit.Get<Control>();
    copyrightText_ = credit.GetBelow<SpriteText>();
    copyrightText_->OpenHref.Add([this](SpriteText&, const OpenHrefEventsArg& link) { OnOpenHref(link.href); });
}

// The largest space that applies wins; they are not added up. With the defaults, a list item right
// after a header gets 10 and not 6, a second item 7, and a level 2 header after a list 18. Headers
// of any other level count as level 3. For the first block previous is null, so a list at the very
// top still gets its 10.
void NewsFeedDetailInfo::AddRow(InfoBlock& row, const Markdown::IBlock& block, const Markdown::IBlock* previous) {
    float space = 0;
    if (const auto* header = AsHeader(&block)) space = header->Level == 2 ? spaceBeforeH2 : spaceBeforeH3;
    if (AsHeader(previous)) space = std::max(space, spaceBetweenHeaderAndText);
    const bool isItem = IsListItem(block);
    const bool wasItem = previous && IsListItem(*previous);
    if (isItem != wasItem) space = std::max(space, spaceAroundList);
    if (isItem && wasItem) space = std::max(space, spaceInList);
    row.SetTopSpace(space);
    row.Init(block);
    row.OpenHref.Add([this](SpriteText&, const OpenHrefEventsArg& link) { OnOpenHref(link.href); });
    infoBlockViews_.emplace_back(&row);
}

void NewsFeedDetailInfo::OnOpenHref(const std::string& href) {
    if (href == kTranslate) {
        OnTranslateClicked();
    } else {
        NewsFeedProvider::OpenUrl(href, "TextHref", newsID_);
    }
}

// --- Buttons

void NewsFeedDetailInfo::SetLinks(const NewsFeedItem& news) {
    // All are hidden first, so that none is left over from the article before. Actions beyond the
    // number of buttons are dropped.
    for (const auto& button : buttons) button->Object().SetActive(false);
    const auto links = customizer.Links ? customizer.Links : RelatedLinks;
    const auto actions = news.Actions.empty() ? links(news) : news.Actions;
    for (std::size_t i = 0; i < std::min(buttons.size(), actions.size()); ++i) SetButton(*buttons[i], actions[i]);
}

void NewsFeedDetailInfo::SetButton(Button& button, const NewsFeedAction& action) {
    button.Object().SetActive(true);
    auto& caption = *GetChildRecursively<SpriteText>(button, "Text");
    caption.SetText(action.Title);
    auto& icon = *GetChildRecursively<Sprite>(button, "Icon");
    const char* picture = PictureOf(action.IconName);
    icon.Object().SetActive(picture);
    if (picture) icon.SetTexture(kInterfaceTextures, picture);
    // Without an icon the left border equals the right one, which keeps the caption in the middle.
    caption.borderMin.x = picture ? icon.borderMin.x + icon.designSize.x + icon.borderMax.x : caption.borderMax.x;
    // The buttons are used again for the next article, so the handler is assigned and not added.
    // It holds copies, since the list of actions is gone once SetLinks returns.
    button.OnButtonClick.Assign([url = action.Url, source = action.Title.empty() ? newsID_ : action.Title](Button&) {
        PlayClick();
        NewsFeedProvider::OpenUrl(url, "ButtonOld", source);
    });
}

// --- Rows

int NewsFeedDetailInfo::ItemCount(int) const {
    // Five blocks make eight rows: 0 is the room, 1 the head, 2 to 6 the blocks and 7 the credit.
    return copyrightControlItem_ ? static_cast<int>(infoBlockViews_.size()) + kRowsAroundText : 0;
}

Control* NewsFeedDetailInfo::Row(int index) const {
    if (index == 0) return fakeControlItem.Get();
    if (index == 1) return viewControlItem.Get();
    const auto block = static_cast<std::size_t>(index - kRowsBeforeText);
    return block < infoBlockViews_.size() ? infoBlockViews_[block].Get() : copyrightControlItem_.Get();
}

float NewsFeedDetailInfo::GetItemSpace(int, int index) const {
    // The height of the first row comes from EndPoint, not from its control. On wide screens that
    // needs the height of the head, so ArrangeHead must have run.
    return index == 0 ? std::ceil(EndPoint()) : Row(index)->designSize.y;
}

Control* NewsFeedDetailInfo::CreateItem(int, int index) {
    return Row(index);
}

// --- The picture above

float NewsFeedDetailInfo::PictureHeight() const {
    // On wide screens the picture fills the height; upright, a width of 400 gives 225.
    return IsLandscape() ? Size(true).y : Size(true).x * kPictureAspect;
}

// Where the head stands at first.
float NewsFeedDetailInfo::EndPoint() const {
    // On wide screens the head stands at the lower edge, so a height of 600 and a head of 150 give
    // 450. Upright it begins right below the picture.
    return IsLandscape() ? Size(true).y - viewControlItem->designSize.y : PictureHeight();
}

// The progress is full once half of the picture is covered, or earlier if the text is too short to
// rise that far. Upright with a picture of 225 and a long text, low is 112.5, so scrolling by
// 56.25 gives 0.5. With only 60 below the room, low is 165 and 60 is enough. The divisor is at
// least 1, because a head higher than half of a wide screen would make it negative.
float NewsFeedDetailInfo::FakeOffset() const {
    const float end = EndPoint();
    const auto below = static_cast<float>(TotalSpace()) - std::ceil(end);  // the head and all after it
    const float low = std::max(PictureHeight() / 2, PictureHeight() - below);
    return std::clamp(static_cast<float>(ScrollPosition()) / std::max(1.0f, end - low), 0.0f, 1.0f);
}

// --- Layout

void NewsFeedDetailInfo::OnLayout() {
    if (!copyrightControlItem_) return;
    // Before the base class, which needs the final heights of the rows.
    if (!isArranged_ || Size(true) != arrangedSize_) Arrange();
    ListControl::OnLayout();

    const float offset = FakeOffset();
    if (backgrounds) backgrounds->Update(std::ceil(EndPoint()) - static_cast<float>(ScrollPosition()), offset);
    const bool isSeen = CanScrollContent() && GetInterfaceSafeZoneInsets().bottom == 0;
    // The arrow fades from 1 at offset 0 to nothing at 0.5 and comes back towards 1; a quarter
    // gives about 0.06. It is flipped at 0.5, where it can't be seen.
    arrowControl->alpha = isSeen ? std::pow((offset - 0.5f) * 2, 4.0f) : 0;
    arrowControl->Object().SetLocalScale({1, offset < 0.5f ? -1.0f : 1.0f, 1});
}

void NewsFeedDetailInfo::Arrange() {
    arrangedSize_ = Size(true);
    isArranged_ = true;
    const Engine::Insets insets = GetInterfaceSafeZoneInsets();
    maxInset = insets.bottom / PixelScale();
    // The larger inset is taken off on both sides, so the column stays in the middle. With 800
    // points and an inset of 44 there would be 712, which columnWidth cuts to 640.
    const float width =
        WholePixel(std::min(columnWidth, Size(true).x - 2 * std::max(insets.left, insets.right) / PixelScale()));

    // ArrangeHead and ArrangeButtons read this width.
    viewControlItem->designSize.x = width;
    ArrangeHead();
    for (const auto& row : infoBlockViews_) {
        row->designSize.x = width;
        row->UpdateSize(width);
    }
    copyrightControlItem_->designSize.x = width;
    copyrightText_->borderMin.y = copyrightText_->borderMax.y = spaceAroundList;
    // The width comes first, as the height of a wrapped text depends on it.
    copyrightText_->SetExpectedWidth(width - copyrightText_->borderMin.x - copyrightText_->borderMax.x);
    copyrightControlItem_->designSize.y = EvenSize(WholePixel(FullHeight(*copyrightText_)));
    ResetContent();
    // A new article, a turn or a new size thus begins at the top again.
    ScrollToItem(0, 0, false);
}

void NewsFeedDetailInfo::ArrangeHead() {
    const float width = viewControlItem->designSize.x;
    for (SpriteText* line : {titleControl.Get(), dateControl.Get()}) {
        line->SetExpectedWidth(width - line->borderMin.x - line->borderMax.x);
    }
    // Each part hangs below the one before: the date from the title, then the buttons if there are
    // any, then the arrow, whose lower end gives the height of the head. The order of these steps
    // matters.
    dateControl->borderMax.y = FullHeight(*titleControl);
    ArrangeButtons();
    const bool hasButtons = buttonsContainer->Object().IsActive();
    arrowControl->borderMax.y = hasButtons ? FullHeight(*buttonsContainer) : FullHeight(*dateControl);
    viewControlItem->designSize.y = std::ceil(FullHeight(*arrowControl));
}

void NewsFeedDetailInfo::ArrangeButtons() {
    float width = 0;
    for (const auto& button : buttons) {
        if (!button->Object().IsActive()) continue;
        const auto& caption = *GetChildRecursively<SpriteText>(*button, "Text");
        button->designSize.x = WholePixel(caption.GetTextWidth(caption.Text()) + caption.borderMin.x +
                                          caption.borderMax.x + spaceInList / 2);
        // Counted from the right edge, so the first button stands rightmost. Buttons of 100 and 80
        // with a space of 7 get borders of 0 and 107.
        button->borderMax.x = width;
        width += button->designSize.x + spaceInList;
    }
    buttonsContainer->Object().SetActive(width > 0);
    // The space after the last button doesn't count. In the example width is 194 and the row 187,
    // so a column of 387 leaves 200, which is 100 on each side when upright. On wide screens the
    // buttons keep to the right border of the title and start right below it, at the height of the
    // date.
    const float spare = viewControlItem->designSize.x - (width - spaceInList);
    buttonsContainer->borderMax.x = IsLandscape() ? titleControl->borderMax.x : WholePixel(spare / 2);
    buttonsContainer->borderMax.y = FullHeight(IsLandscape() ? *titleControl : *dateControl);
}

}  // namespace Tovu::Interface::NewsFeed
