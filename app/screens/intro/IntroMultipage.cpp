/*
 * Spreads the intro over slides and moves on by itself once the current question is answered. Each
 * update checks the state of the slide; when nothing is left to answer, a routine waits a moment
 * and then presses the next or close button in code. Closing fades the last slide out, opens the
 * main screen and saves that the intro was seen. The layout fits a globe into the room that the
 * texts leave, and the builder at the end puts the whole tree together.
 */
#include "app/screens/intro/IntroMultipage.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "app/timeline/decorations/UpperCase.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/LowScreen.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/ControlExtension.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Button;
using Interface::Control;
using Interface::SpriteText;

constexpr float kMargin = 20;
constexpr float kBottom = 24;
constexpr float kButton = 52;
constexpr float kGap = 10;
// Two buttons and the gap between them: 2 * 52 + 10 = 114.
constexpr float kButtons = 2 * kButton + kGap;
constexpr float kTitle = 36;
constexpr float kBelowTitle = 12;
constexpr float kBelowDescription = 16;
constexpr float kWidest = 400;
constexpr float kHighest = 530;
constexpr float kConfirm = 64;

// Of the picture, around the globe in it.
constexpr float kGlobeInPicture = 0.622f;
constexpr float kLargestGlobe = 480;

}  // namespace

// --- Its life

void IntroMultipage::OnCreate() {
    Intro::OnCreate();
    // The counterpart of the disabling in OnButtonPressed: the button works again only when the
    // new slide has fully appeared.
    slideView->OnSlideOpen = [this] { nextButton->SetEnabled(true); };
}

void IntroMultipage::InitializeTexts() {
    Intro::InitializeTexts();
    const std::string next = UpperCase(Localization::Localize("INTRO_BUTTON_NEXT", "intro"));
    ControlExtension::SetAllCaptions(*nextButton, next);
    ControlExtension::SetAllCaptions(*closeButton, next);
}

void IntroMultipage::OnStart() {
    Intro::OnStart();
    // The base connects only the buttons that it knows, and this one isn't among them.
    nextButton->OnButtonClick.Add([this](Button& pressed) { OnButtonPressed(pressed); });
    nextButton->SetActive(false);
}

void IntroMultipage::WillOpen() {
    Intro::WillOpen();
    isWaiting_ = false;  // a routine that waited ended with the last closing
    // Also brings back the slide that HideSlide left inactive at the last closing.
    slideView->Init();
    UpdateButtons();
}

void IntroMultipage::SkipNotification() {
    Intro::SkipNotification();
    slideView->RemoveNotificationSlide();
    // Must follow the removal at once: the index may still point to the slide that is gone, and
    // Init sets it back to 0. The place slide is then the last one, so the intro can go on to its
    // end.
    slideView->Init();
}

// --- From slide to slide

void IntroMultipage::UpdateButtons() {
    Intro::UpdateButtons();
    waitWheel->SetActive(IsWaitingForPosition());
    const FadeSlideView& slides = *slideView;
    // The index changes in the middle of a slide change, so nothing is decided until the fades are
    // over.
    if (slides.IsAnimating()) return;
    const bool isLocationSet = LocationIsSet();
    closeButton->SetActive(isLocationSet && slides.IsLastSlide());
    ServiceProvider::AnalyticsHelper()->UpdateIntroPageState(slides.IsLocationSlide(), isLocationSet,
                                                             slides.IsNotificationsSlide(), NotificationIsSet());
    // isWaiting_ keeps this to one routine at a time, although the check runs with each update.
    // With only the place slide, choosing a place passes all the conditions, and GoOn presses the
    // close button.
    if (isWaiting_ || (slides.IsLocationSlide() && !isLocationSet) ||
        (slides.IsNotificationsSlide() && !NotificationIsSet())) {
        return;
    }
    isWaiting_ = true;
    StartRoutine(GoOn());
}

Engine::Routine IntroMultipage::GoOn() {
    co_await Engine::Seconds{waitTime};
    // Starts a fade, so when the flag falls on the next line, IsAnimating() already holds
    // UpdateButtons back from starting another routine.
    OnButtonPressed(slideView->IsLastSlide() ? *closeButton : *nextButton);
    isWaiting_ = false;
}

void IntroMultipage::OnButtonPressed(Button& button) {
    if (&button == nextButton.Get()) {
        nextButton->SetEnabled(false);
        slideView->Next();
        return;
    }
    if (&button == closeButton.Get()) {
        // The fade ends some frames later, when the intro may be gone, so the handler holds a
        // reference that it can check.
        slideView->HideSlide([self = Engine::Ref(this)] {
            if (self) self->Finish();
        });
        // Without states, closing is left to Finish at the end of the fade. With them, the main
        // screen is asked for now, the flag is saved and the base handler calls Close() as well;
        // Finish then asks for the main screen a second time.
        if (!States()) return;
        if (ShowMainScreen) ShowMainScreen();
        States()->ShouldShowIntro = false;
        States()->Save();
    }
    Intro::OnButtonPressed(button);
}

void IntroMultipage::Finish() {
    // Made invisible first, so that nothing of the panel shows while it closes.
    alpha = 0;
    Close();
    animation_.StopAnimation();
    if (ShowMainScreen) ShowMainScreen();
}

// --- Layout

// The globe stands above the question, and on its side beside it.
void IntroMultipage::OnLayout() {
    const Interface::Vector2 size = slideView->Parent()->ExpectedSize(this, true);
    const bool isWide = Interface::HasTwoColumns(size);
    const float width = isWide ? size.x / 2 : size.x;
    // Upright, the block area is at most 530 high. At a height of 800 the top is 270, since 0.318
    // * 800 is only 254; below about 777 the share of the height takes over.
    const float top = isWide ? 0 : std::max(0.318f * size.y, size.y - kHighest);
    for (const auto& block : {locationBlock, notificationsBlock}) {
        block->anchor[0] = isWide ? Anchor::MaxSide : Anchor::Center;
        block->designSize.x = std::min(kWidest, width - 2 * kMargin);
        // On its side, the block is centred in the right half but keeps at least the margin: a
        // half of 500 gives a width of 400 and a border of 50.
        block->borderMax = {isWide ? std::max(kMargin, (width - block->designSize.x) / 2) : 0, top};
    }
    for (Button* button : {static_cast<Button*>(nextButton.Get()), closeButton.Get()}) {
        button->anchor[0] = locationBlock->anchor[0];
        button->designSize.x = locationBlock->designSize.x;
        button->borderMax.x = locationBlock->borderMax.x;
    }
    // Top() is what the block's own layout last found, so the room ends where its title or mark
    // begins.
    const float room = isWide ? size.y : locationBlock->borderMax.y + locationBlock->Top();
    // For a width of 400 and a room of 511, the limits are 328, 451 and 480, so the globe is 328
    // across.
    const float globe = std::min({0.82f * width, room - 3 * kMargin, kLargestGlobe});
    Control& picture = *backgroundPicture;
    // The picture is larger than the globe in it: 328 / 0.622 is about 527. Its borders may
    // therefore become negative, which lets the rim run past the edge while the globe stays in
    // view.
    picture.designSize = Interface::Vector2{globe, globe} / kGlobeInPicture;
    picture.anchor = {isWide ? Anchor::MinSide : Anchor::Center, Anchor::MaxSide};
    picture.borderMin.x = isWide ? (width - picture.designSize.x) / 2 : 0;
    // Slightly below the middle of the room, but never so low that the globe comes nearer than the
    // margin to the texts: with the numbers above, the smaller of 281 and 327.
    const float middle = isWide ? room / 2 : std::min(0.55f * room, room - kMargin - globe / 2);
    picture.borderMax.y = middle - picture.designSize.y / 2;
}

// --- The template

namespace {

struct BlockLook {
    const char* name;
    const char* pictures[2];  // on the buttons
};

// Appends a slide that fills the view and builds its block inside. mainPicture stays empty, which
// IntroBlock allows.
IntroBlock& AddBlock(FadeSlideView& view, const BlockLook& look) {
    auto& slide = view.Object().AddChild(look.name).Add<Control>();
    slide.anchor = {Anchor::BothSides, Anchor::BothSides};
    view.slides.emplace_back(&slide);
    auto& block = slide.Object().AddChild("Block").Add<IntroBlock>();
    block.anchor = {Anchor::Center, Anchor::BothSides};
    block.borderMin.y = kBottom;
    // Keeps the other way open, whether or not the first button can be used.
    block.noTemplateButtons = true;
    SceneObject& object = block.Object();

    const auto addText = [&](const Engine::Template& build, const char* name) {
        return object.Instantiate(build, name).Get<SpriteText>();
    };
    using Alignment = SpriteText::HorizontalAlignment;
    block.blockTitle =
        addText(Interface::MakeText({.sizeTag = "SizeHeadline", .alignment = Alignment::Center}), "Title");
    block.blockTitle->anchor[1] = Anchor::MaxSide;
    block.blockTitle->designSize.y = kTitle;
    block.blockTitle->borderMin.y = kBelowTitle;
    block.blockDescription =
        addText(Interface::MakeParagraph({.colorTag = "TextQuiet", .alignment = Alignment::Center}), "Description");
    block.blockDescription->lineSpacing = 1.1f;
    block.blockDescription->borderMin.y = kBelowDescription;

    SceneObject& confirm = object.AddChild("Done");
    block.confirmPicture = &confirm.Add<Control>();
    block.confirmPicture->anchor[1] = Anchor::MaxSide;
    block.confirmPicture->designSize = {kConfirm, kConfirm};
    confirm.Instantiate(Interface::MakeIcon({.picture = "check", .colorTag = "Accent", .size = 40}), "Check");

    block.blockButtons = &object.AddChild("Buttons").Add<Control>();
    block.blockButtons->anchor = {Anchor::BothSides, Anchor::MinSide};
    block.blockButtons->designSize.y = kButtons;
    for (int i = 0; i < 2; ++i) {
        const Interface::ButtonOptions options{
            .look = i == 0 ? Interface::ButtonLook::Accent : Interface::ButtonLook::Raised,
            .picture = look.pictures[i]};
        auto* button = block.blockButtons->Object()
                           .Instantiate(Interface::MakeButton(options), i == 0 ? "First" : "Second")
                           .Get<Button>();
        // The first button hangs from the row's upper edge and the second stands on its lower one;
        // the gap is what the row's height leaves over.
        button->anchor = {Anchor::BothSides, i == 0 ? Anchor::MaxSide : Anchor::MinSide};
        button->designSize.y = kButton;
        block.buttons.emplace_back(button);
    }
    return block;
}

Interface::ButtonDisabled& AddNext(Control& area, const char* name) {
    SceneObject& object =
        area.Object().Instantiate(Interface::MakeButton({.look = Interface::ButtonLook::Accent}), name);
    auto& button = *object.Get<Interface::ButtonDisabled>();
    button.anchor[1] = Anchor::MinSide;
    button.designSize.y = kButton;
    button.borderMin.y = kBottom;
    // Next and Close get the same spot at the bottom, so both start hidden and must not show
    // together.
    object.SetActive(false);
    return button;
}

}  // namespace

void BuildIntroMultipage(SceneObject& object) {
    auto& intro = object.Add<IntroMultipage>();
    intro.anchor = {Anchor::BothSides, Anchor::BothSides};
    intro.SetMouseControl(true);  // what lies below is out of reach
    // Belongs to the intro and not to the safe area, so the safe area's edges don't limit it.
    object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "ScreenBackground"}), "Ground");

    auto& area = object.AddChild("Safe area").Add<Interface::SafeZoneControl>();
    area.anchor = {Anchor::BothSides, Anchor::BothSides};
    auto& globe = area.Object().AddChild("Globe").Add<Interface::Sprite>();
    globe.textureName = "globe";
    intro.backgroundPicture = &globe;

    auto& view = area.Object().AddChild("Slides").Add<FadeSlideView>();
    view.anchor = {Anchor::BothSides, Anchor::BothSides};
    intro.slideView = &view;
    // The order of these two calls is the order of the slides, and FadeSlideView takes index 0 for
    // the place and index 1 for notifications.
    intro.locationBlock = &AddBlock(view, {"Place", {"crosshair", "place"}});
    intro.notificationsBlock = &AddBlock(view, {"Notifications", {"bell", "close"}});
    const auto buttonOf = [](const IntroBlock& block, std::size_t i) {
        return block.buttons[i]->Object().Get<Button>();
    };
    intro.setCurrentLocationButton = buttonOf(*intro.locationBlock, 0);
    intro.setCustomLocationButton = buttonOf(*intro.locationBlock, 1);
    // Sits inside the button that asks for the device's position; UpdateButtons shows it only
    // while that position is awaited.
    intro.waitWheel = intro.setCurrentLocationButton->Object()
                          .Instantiate(Interface::MakeWaitWheel(20, "TextOnAccent"), "Wait")
                          .Get<Control>();
    intro.waitWheel->anchor[0] = Anchor::MaxSide;
    intro.waitWheel->borderMax.x = kMargin;
    intro.allowNotificationsButton = buttonOf(*intro.notificationsBlock, 0);
    intro.skipNotificationsButton = buttonOf(*intro.notificationsBlock, 1);
    intro.nextButton = &AddNext(area, "Next");
    intro.closeButton = &AddNext(area, "Close");
    // Comes last, because it can reach only the children that already exist.
    Interface::UIUtils::ChangeStyleRecursively(object);
}

}  // namespace Tovu::Quenvar::UI
