/*
 * Builds the whole news panel in code and registers it as a template. BuildNewsFeedView adds the
 * view, then the list page and the article page, and each step stores what it creates in the
 * view's references, which the view relies on from OnCreate on. Rows, dots, action buttons and
 * credits are not built with the panel's frame but handed on as functions, to be run for each
 * object that needs one. Several children are found again by name, here or in the view, so their
 * names must be changed in all places together.
 */
#include "common/content/pages/NewsFeedView.h"
#include "common/content/pictures/PictureTemplates.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/FadeClippingPanel.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/HrefAnalyzer.h"
#include "common/interface/templates/Bars.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/render/Material.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface::NewsFeed {
namespace {

using Engine::SceneObject;

constexpr float kMargin = 24;  // beside the text of an article
constexpr float kFade = 66;    // of the picture into the page
constexpr float kShade = 104;  // below the upper edge of the screen; it begins to fade where the picture does
constexpr float kShadeSolid = 32;
constexpr float kPicture = 52;  // in a row
constexpr int kPictureCorner = 10;
constexpr float kBesidePicture = 82;
constexpr float kDot = 8;

// --- The list

// Title and date stand in the middle as one. A long title takes a second line.
struct NewsRow : ListItem {
    // Title and date are placed by their distance from the upper edge, with the space left over
    // shared equally above and below. In a row 64 high with a title of 42 and a date of 18, (64 -
    // 42 - 18) / 2 puts the title at 2 and the date at 44, which leaves 2 below. The title has to
    // be measured first, as its height enters both distances.
    void OnLayout() override {
        constexpr float kTwoLines = 42;
        text->multiline = true;
        text->SetExpectedWidthAndHeight(Size(true).x - text->borderMin.x - text->borderMax.x, kTwoLines);
        text->borderMax.y = (Size(true).y - text->designSize.y - comment->designSize.y) / 2;
        comment->borderMax.y = text->borderMax.y + text->designSize.y;
    }
};

// The part that article rows and the row for more news have in common; only the type of the row
// and the look of its title differ. The callers find "Text" and "Separator" again by these names.
template <class Row>
void FillRow(SceneObject& object, const TextOptions& title) {
    auto& row = object.Add<Row>();
    row.anchor[0] = Anchor::BothSides;
    row.leftBorderFull = kBesidePicture;
    row.SetMouseControl(true);
    object.Instantiate(MakeBox({.radius = 0, .colorTag = "PressedVeil"}), "pressed");
    object.Instantiate(MakeText(title), "Text");
    auto& line = *object.Instantiate(MakeBox({.radius = 0, .colorTag = "Separator"}), "Separator").Get<Control>();
    line.anchor[1] = Anchor::MinSide;
    line.designSize.y = 0.67f;
    // The line starts at the same 82 as the row's left border, so it leaves the column of the
    // picture free.
    line.borderMin.x = kBesidePicture;
}

void BuildNewsRow(SceneObject& object) {
    FillRow<NewsRow>(object, {.sizeTag = "SizeBar"});
    auto& title = *object.Find("Text")->Get<SpriteText>();
    // Title and date both hang from the upper edge, because NewsRow::OnLayout moves them by
    // borderMax.y alone.
    title.anchor[1] = Anchor::MaxSide;
    title.minCharacterSize = 0;
    title.shouldResizeToFit = true;
    auto& date = *object.Instantiate(MakeText({.sizeTag = "SizeCaption"}), "Comment").Get<SpriteText>();
    date.anchor[1] = Anchor::MaxSide;
    // NewsRow::OnLayout counts with this height when it centres the two texts.
    date.designSize.y = 18;
}

void BuildRowPicture(SceneObject& object) {
    // MakePicture returns a builder, which is run on this very object, so the picture and its
    // frame are one object and not parent and child.
    Media::MakePicture({.order = {Media::PictureType::Dummy, Media::PictureType::FullSize}, .radius = kPictureCorner})(
        object);
    auto& frame = *object.Get<Control>();
    frame.anchor = {Anchor::MinSide, Anchor::Center};
    frame.designSize = {kPicture, kPicture};
}

void BuildLoadMoreRow(SceneObject& object) {
    FillRow<ImageListItem>(object, {.colorTag = "Accent"});
    object.Find("Separator")->SetActive(false);
    // A box as large as an article's picture, so that the icon stands in the same column as the
    // pictures above it.
    auto& left = object.AddChild("Left").Add<Control>();
    left.designSize = {kPicture, kPicture};
    left.Object().Instantiate(MakeIcon({.picture = "down", .colorTag = "Accent"}), "Icon");
    // Icon and wheel share one place. The wheel starts hidden, and NewsFeedView swaps the two, by
    // their names, when more news are asked for.
    left.Object().Instantiate(MakeWaitWheel(), "WaitWheel").SetActive(false);
    // NewsFeedView reaches the icon and the wheel through Left(), so the box has to be set as the
    // left control and not merely be a child.
    object.Get<ListItem>()->SetLeft(&left);
}

NavigationBar& AddBar(SceneObject& page, const char* rightButton) {
    const TitleBarOptions options{
        .title = Localization::Common("COMMON_NEWSFEED"), .right = rightButton, .isTopmost = true};
    auto& bar = *page.Instantiate(MakeTitleBar(options), "Bar").Get<NavigationBar>();
    bar.ForceInit();
    bar.SetMouseControl(true);
    return bar;
}

void AddListPage(NewsFeedView& view) {
    view.listPage = &AddFilling(view.Object(), "News");
    SceneObject& page = view.listPage->Object();
    // Belongs to the page and not to the safe area, so its colour also fills the margins that the
    // safe area keeps free.
    page.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");

    using State = SafeZoneControl::ForcedState;
    auto& safe = page.AddChild("Safe area").Add<SafeZoneControl>();
    safe.anchor = {Anchor::BothSides, Anchor::BothSides};
    safe.forcedLeftSafeZone = safe.forcedRightSafeZone = safe.forcedTopSafeZone = State::ForcedEnabled;
    safe.forcedBottomSafeZone = State::ForcedDisabled;  // rows pass below the system's bar
    Control& content = AddFilling(safe.Object(), "Content");
    // Keeps list, wheel and message below the title bar, which is a child of the page and not of
    // this content.
    content.borderMax.y = kTitleBarHeight;

    view.list = &content.Object().AddChild("List").Add<NewsFeedList>();
    view.list->anchor = {Anchor::BothSides, Anchor::BothSides};
    view.list->SetMouseControl(true);
    view.list->discreteMagnet = false;
    view.list->minInset = 4;
    view.list->ItemTemplate = BuildNewsRow;
    view.list->PictureTemplate = BuildRowPicture;
    view.list->DotTemplate = MakeIcon({.picture = "circle", .colorTag = "Accent", .size = kDot});
    view.list->LoadMoreTemplate = BuildLoadMoreRow;

    // Wheel and message are siblings of the list, so the view can switch them without touching the
    // rows.
    view.wheel = content.Object().Instantiate(MakeWaitWheel(32), "WaitWheel").Get<Control>();
    const TextOptions quiet{
        .colorTag = "TextQuiet", .alignment = SpriteText::HorizontalAlignment::Center, .left = 32, .right = 32};
    view.errorMessage = content.Object().Instantiate(MakeText(quiet), "Error").Get<SpriteText>();
    view.errorMessage->multiline = true;

    view.bar = &AddBar(page, "checkAll");
    auto& shadow = *view.bar->Object().Instantiate(MakeBarShadow(kHintShadow), "Shadow").Get<Control>();
    // A negative border pushes the lower edge outwards: the shadow reaches below the bar by the
    // width of its blur.
    shadow.borderMin.y = -kHintShadow.blur;
}

// --- An article

SpriteBase& AddGround(SceneObject& parent, const char* name, Anchor side) {
    auto& ground = *parent.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), name).Get<SpriteBase>();
    ground.anchor[1] = side;
    return ground;
}

// A strip of fixed height that hangs from the upper edge and spans the full width, with the
// texture laid over it exactly once. It serves both the lower end of the picture and the shade
// under the bar, which then changes the texture coordinates for itself.
SpriteBase& AddFade(SceneObject& parent, const char* name, float height, const std::string& colorTag) {
    auto& fade = parent.AddChild(name).Add<Sprite>();
    fade.material = std::make_shared<Engine::Material>("Fade");
    fade.colorTag = colorTag;
    fade.anchor = {Anchor::BothSides, Anchor::MaxSide};
    fade.designSize.y = height;
    fade.uv_size = {1, 1};
    return fade;
}

DetailBackgrounds& AddBackgrounds(SceneObject& parent) {
    auto& backgrounds = parent.AddChild("Backgrounds").Add<DetailBackgrounds>();
    backgrounds.anchor = {Anchor::BothSides, Anchor::BothSides};
    backgrounds.top = &AddGround(backgrounds.Object(), "Top", Anchor::MaxSide);
    backgrounds.mid = &AddFade(backgrounds.Object(), "Middle", kFade, "PanelBackground");
    backgrounds.bot = &AddGround(backgrounds.Object(), "Bottom", Anchor::MinSide);
    return backgrounds;
}

// Gives title, date and credit the same margins, so that their edges line up.
SpriteText& AddParagraph(SceneObject& parent, const char* name, const char* colorTag, const char* sizeTag) {
    const TextOptions look{.colorTag = colorTag, .sizeTag = sizeTag, .left = kMargin, .right = kMargin};
    return *parent.Instantiate(MakeParagraph(look), name).Get<SpriteText>();
}

void BuildActionButton(SceneObject& object) {
    constexpr float kHeight = 40;
    auto& button = object.Add<Button>();
    button.anchor[0] = Anchor::MaxSide;
    button.designSize.y = kHeight;
    button.SetMouseControl(true);
    // The radius is half of the button's height of 40, which makes both ends half circles. A new
    // height needs a new radius here and in the pressed box.
    object.Instantiate(MakeBox({.radius = 20, .colorTag = "ButtonNormal"}), "normal");
    object.Instantiate(MakeBox({.radius = 20, .colorTag = "ButtonPressed"}), "pressed");
    // No picture is named here, nor any text below: the button is a blank that has to be filled
    // for each article.
    auto& icon = *object.Instantiate(MakeIcon({.colorTag = "Accent", .size = 20}), "Icon").Get<Control>();
    icon.anchor[0] = Anchor::MinSide;
    icon.borderMin.x = 14;
    icon.borderMax.x = 8;
    object.Instantiate(MakeText({.sizeTag = "SizeBar", .left = 18, .right = 18}), "Text");
}

void AddHead(NewsFeedDetailInfo& info) {
    info.viewControlItem = &info.Object().AddChild("Head").Add<Control>();
    SceneObject& head = info.viewControlItem->Object();
    // Stays hidden while it has no article; its texts are still empty at this point.
    head.SetActive(false);
    info.titleControl = &AddParagraph(head, "Title", "Text", "SizeHeadline");
    info.titleControl->borderMax.y = 16;
    info.titleControl->borderMin.y = 6;
    info.dateControl = &AddParagraph(head, "Date", "TextQuiet", "SizeCaption");

    info.buttonsContainer = &head.AddChild("Buttons").Add<Control>();
    info.buttonsContainer->anchor = {Anchor::BothSides, Anchor::MaxSide};
    info.buttonsContainer->designSize.y = 64;
    // Exactly two buttons are made in advance, and info.buttons keeps them in this order.
    for (const char* name : {"First", "Second"}) {
        info.buttons.emplace_back(info.buttonsContainer->Object().Instantiate(BuildActionButton, name).Get<Button>());
    }
    info.arrowControl =
        head.Instantiate(MakeIcon({.picture = "chevronUp", .colorTag = "TextFaint", .size = 16}), "Arrow")
            .Get<Control>();
    info.arrowControl->anchor[1] = Anchor::MaxSide;
}

void BuildCredit(SceneObject& object) {
    object.Add<Control>();
    SpriteText& text = AddParagraph(object, "Text", "TextFaint", "SizeCaption");
    // Rich text lets a credit carry markup, and the HrefAnalyzer sits on the same object as the
    // text it works on.
    text.richText = true;
    text.Object().Add<HrefAnalyzer>();
}

// Puts the article together from back to front: the picture, the grounds that cover it, and the
// text that scrolls. The bar is missing at this stage, as it belongs to the page and is made later
// by AddDetailPage.
void AddDetail(NewsFeedView& view, SceneObject& page) {
    SceneObject& object = page.AddChild("Article");
    view.detail = &object.Add<NewsFeedDetailView>();
    view.detail->anchor = {Anchor::BothSides, Anchor::BothSides};

    SceneObject& picture = object.Instantiate(
        Media::MakePicture({.scaleMode = ScaleMode::AspectFillToFitCalinfo, .effectTime = 0.5f}), "Picture");
    view.detail->pictureControl = picture.Get<Media::Scaler>();
    view.detail->pictureControl->anchor[1] = Anchor::MaxSide;
    view.detail->mediaPicture = picture.Get<Media::MediaPicture>();

    DetailBackgrounds& backgrounds = AddBackgrounds(object);
    auto& info = object.AddChild("Text").Add<NewsFeedDetailInfo>();
    info.anchor = {Anchor::BothSides, Anchor::BothSides};
    info.SetMouseControl(true);
    info.discreteMagnet = false;
    info.backgrounds = &backgrounds;
    info.copyrightTemplate = BuildCredit;
    auto& clip = info.Object().AddChild("Clip").Add<FadeClippingPanel>();
    clip.anchor = {Anchor::BothSides, Anchor::BothSides};
    clip.topFade = 24;
    info.clippingPanel = &clip;
    info.fakeControlItem = &info.Object().AddChild("Room for the picture").Add<Button>();
    info.fakeControlItem->anchor[0] = Anchor::BothSides;
    info.fakeControlItem->Object().SetActive(false);
    AddHead(info);
    view.detail->infoControl = &info;
}

void AddDetailPage(NewsFeedView& view) {
    view.detailPage = &AddFilling(view.Object(), "Article page");
    SceneObject& page = view.detailPage->Object();
    page.Instantiate(MakeBox({.radius = 0, .colorTag = "ScreenBackground"}), "Night");
    AddDetail(view, page);

    // Upside down: the screen's edge is darkest.
    SpriteBase& shade = AddFade(page, "Shade", kShade, "ScreenBackground");
    // The coordinate runs from 104 / (104 - 32) = 1.44 at the upper edge down to 0 at the lower
    // one. One whole pass of the texture therefore takes the lower 72 units, and the part beyond 1
    // fills the upper 32, which is kShadeSolid.
    shade.uv_top = kShade / (kShade - kShadeSolid);
    shade.uv_width = 1;
    shade.uv_height = -shade.uv_top;
    view.detailBarShade = &shade;
    view.detailBar = &AddBar(page, "share");
    // Fetched by name so that NewsFeedView::OnLayout can show either this background or the shade,
    // depending on the shape of the screen.
    view.detailBarBackground = GetChild<Control>(*view.detailBar, "Background");
    // Only now does the bar exist. The detail view needs it, since its FullScreenAlpha reads the
    // bar's alpha.
    view.detail->bar = view.detailBar.Get();
}

void BuildNewsFeedView(SceneObject& object) {
    auto& view = object.Add<NewsFeedView>();
    view.anchor = {Anchor::BothSides, Anchor::BothSides};
    view.SetMouseControl(true);  // what lies below is out of reach
    AddListPage(view);
    AddDetailPage(view);
}

}  // namespace

void RegisterNewsFeedTemplates() {
    // The blocks come first, so that they are known before anything can build the panel from them.
    // The path below ends in the name under which the panel itself is registered, so the two have
    // to change together.
    RegisterBlockTemplates();
    Engine::Global<Engine::Templates>().Register("Templates/Interface/NewsFeed/NewsFeedView", BuildNewsFeedView);
}

}  // namespace Tovu::Interface::NewsFeed
