/*
 * Lets a person choose the present place from a list, by coordinates or by the position of the
 * device, and shows the choice on a card. A city or a position goes to the LocationProvider; its
 * change event comes back to update the card, the mark in the list and the closing button.
 * waitsForPosition_ tells whether the next position is wanted, and a place chosen meanwhile clears
 * it. searching_ runs from 0 to 1 and moves the card away for the list on a narrow screen.
 * SetState has to come before the opening, as it attaches the handlers and fills the card.
 */
#include "app/screens/places/LocationPickPanel.h"

#include <algorithm>
#include <utility>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/LowScreen.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/control/PortionsControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/FullPage.h"
#include "common/interface/templates/Lists.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "common/services/place/LocationManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"

namespace Tovu::Quenvar::UI {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Localization::Localize;
using LocationService::LocationManager;

constexpr float kMargin = 16;
constexpr float kBetween = 12;
constexpr float kButton = 48;
constexpr float kBesideWords = 64;  // on a button, and to its neighbour
constexpr float kPicture = 34;      // beside them
// The card, a gap and the buttons: 148 + 12 + 48 = 208.
constexpr float kCurrent = LocationInfo::Height + kBetween + kButton;
constexpr float kWidestColumn = 400;
constexpr float kSearchTime = 0.2f;

// Two buttons with letters of one size, also where they have to shrink.
struct ButtonRow : Interface::PortionsControl {
    std::vector<Interface::SpriteText*> left;  // one for each look of a button
    std::vector<Interface::SpriteText*> right;
    float fittedWidth = 0;

    void OnLayout() override {
        const float width = Size(true).x;
        // The letters are measured again only when the width has changed. This precedes the base
        // layout, so that it works with the new portions.
        if (std::exchange(fittedWidth, width) != width) Fit(width);
        PortionsControl::OnLayout();
    }
    void Fit(float width) {
        // Each button keeps kBesideWords for what is not text; the rest is shared by the words. A
        // row of 328 leaves 200.
        const float room = width - 2 * kBesideWords;
        const auto full = static_cast<float>(Engine::Global<Interface::Styles>().FontSizeByKey("SizeLabel"));
        float size = full;
        // Both lambdas read size by reference, so they measure with the size that shrinkTo is
        // trying.
        const auto widthOf = [&](const Interface::SpriteText& text) {
            return text.GetTextWidthForCharacterSize(text.Text(), size);
        };
        // How much the longer one lacks of its share of the room.
        const auto lack = [&] {
            const float first = widthOf(*left[0]), second = widthOf(*right[0]);
            // The room is shared in proportion to the widths. With words of 150 and 100 and a room
            // of 200, the longer one gets 120 and lacks 30. Zero or less means that both fit.
            return std::max(first, second) * (1 - room / (first + second));
        };
        const auto shrinkTo = [&](float allowed) {
            // Starts from the full size each time and goes down by one, but not below the least
            // size of the first text. The second pass can therefore end with larger letters than
            // the first: a lack of 30 is within kPicture, so the full size stays.
            for (size = full; size - 1 >= left[0]->minCharacterSize && lack() > allowed;) --size;
        };
        shrinkTo(0);
        if (lack() > 0) shrinkTo(kPicture);  // the pictures give way to words that would be cut
        for (auto* text : left) text->SetBaseCharacterSize(size);
        for (auto* text : right) text->SetBaseCharacterSize(size);
        // Measured in the final size. The words of 150 and 100 give portions of 64 + 120 = 184 and
        // 64 + 80 = 144, which fill the 328.
        const float words = widthOf(*left[0]);
        const float portion = kBesideWords + room * words / (words + widthOf(*right[0]));
        SetPortions({portion, width - portion});
    }
};

}  // namespace

void LocationPickPanel::SetState(bool intro) {
    // SetState may be called for each opening, but the handlers may be added just once; otherwise
    // one press would act twice.
    if (!isInitialised_) Init();
    ShowDone(intro);
    locationInfo->SetInfo(ServiceProvider::LocationProvider()->CurrentLocation());
}

void LocationPickPanel::Init() {
    isInitialised_ = true;
    setManualLocation->OnButtonClick.Add(
        [this](Interface::Button&) { ShowManualLocationAlert(PanelCompletionHandler()); });
    setCurrentLocation->OnButtonClick.Add([this](Interface::Button&) { ChooseCurrentLocation(); });
    searchEdit->SetVisibility(false);
    searchEdit->OnFocusChanged.Add([this](Interface::EditText& edit, bool on, bool isNative) {
        // What was found stays in view, until the text is erased or a place is chosen.
        const bool hasFound = !edit.GetText().empty() && !emptyText->Object().IsActive();
        // Gaining the focus starts the search view. Losing it ends the view if the text is empty
        // or nothing was found; with results on show it stays. Changes that are not native are
        // passed over.
        if (isNative && (on || !hasFound)) SetSearching(on);
    });
    searchEdit->OnTextChanged.Add([this](Interface::EditText& edit, const std::string& text) {
        // This is for a text erased while the field has no focus. With the focus, the view stays
        // until the focus goes.
        if (text.empty() && !edit.GetFocus()) SetSearching(false);
    });
    locationList->LocationChanged.Add([this](const Location& location) { ChooseCustomLocation(location); });
}

void LocationPickPanel::ShowDone(bool isDone) {
    if (isDone_ == isDone) return;
    isDone_ = isDone;
    Interface::NavigationBar& bar = *navigationBar;
    if (bar.rightControl) bar.rightControl->Object().Destroy();
    // The handler goes with the old button, so the new one needs its own, and also its own
    // styling, as it comes after that of the whole panel. Both looks close the panel.
    bar.rightControl =
        bar.Object().Instantiate(isDone ? doneButtonTemplate : closeButtonTemplate, "Right").Get<Control>();
    Interface::UIUtils::ChangeStyleRecursively(bar.rightControl->Object());
    bar.rightControl->Object().Get<Interface::Button>()->OnButtonClick.Add([this](Interface::Button&) { Close(); });
}

// --- Opening and closing

void LocationPickPanel::WillOpen() {
    PanelForeground::WillOpen();
    // The position may have come while nobody waited here.
    auto* manager = LocationManager::Instance();
    // The wish for a position outlasts a closing, since WillClose leaves it alone. It is dropped
    // here unless the manager is still updating, as an update that came in between was not heard.
    waitsForPosition_ = waitsForPosition_ && manager && manager->IsUpdating();
    locationList->ShowCurrent();
    // One may choose before it stands still.
    ServiceProvider::AnalyticsHelper()->OpenLocationPick();
    placeChanged_ =
        ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe([this](const Location& location) {
            waitsForPosition_ = false;  // another place has been chosen meanwhile
            // The cross stays under a finger: whoever presses it leaves.
            const auto& mouse = Engine::Global<Interface::MouseManager>();
            // ShowDone destroys the button it replaces, and a press in progress would be lost with
            // it. A cross that is held now stays until a later change.
            if (!mouse.IsHeld(*navigationBar->rightControl)) ShowDone(true);
            locationInfo->SetInfo(location);
            locationList->MarkCurrent();
        });
    // Without a manager there are no positions to wait for; the list and the coordinates work all
    // the same.
    if (manager) {
        positionUpdated_ =
            manager->OnLocationUpdated.Subscribe([this](const Location& location) { OnLocationUpdated(location); });
    }
}

void LocationPickPanel::DidOpen() {
    PanelForeground::DidOpen();
    // The field shows only when the panel is both open and in the foreground. Changes of the
    // foreground before that are ignored by IsForegroundChange, so the state is asked for here.
    searchEdit->SetVisibility(IsForeground());
}

void LocationPickPanel::WillClose() {
    searchEdit->SetVisibility(false);
    ServiceProvider::AnalyticsHelper()->CloseLocationPick();
    // From here on neither a new place nor a position reaches the panel; WillOpen subscribes
    // again.
    placeChanged_.Cancel();
    positionUpdated_.Cancel();
    PanelForeground::WillClose();
}

// The next time begins with all places.
void LocationPickPanel::DidClose() {
    PanelForeground::DidClose();
    searchEdit->SetText("");
    // A run from 0 to 0 that takes no time sets the value at once. It follows SetText so that it
    // also overrides an animation which the emptied text may have started.
    searching_.StartAnimation(0, 0, MathLib::Curve::Linear, 0);
}

void LocationPickPanel::IsForegroundChange(bool newValue) {
    if (IsOpened()) searchEdit->SetVisibility(newValue);
}

void LocationPickPanel::UpdateAppearanceProgress(float progress) {
    animator->UpdateAppearance(progress, IsOpening());
}

// --- The choice

void LocationPickPanel::ChooseCurrentLocation() {
    Engine::Log::Info("Set current location");
    auto* manager = LocationManager::Instance();
    if (!manager) return;
    // Once permission was asked for and is still missing, the person is sent to an alert instead
    // of a new request. In other cases the position is requested, and if one is known already it
    // is used without waiting for an update.
    if (!manager->IsLocationServiceAllowed() && manager->PermissionWasRequested()) {
        waitsForPosition_ = true;  // it comes when the settings allow it
        ShowPermissionAlert(PanelCompletionHandler());
        return;
    }
    manager->RequestLocation(true);
    waitsForPosition_ = !manager->CurrentLocation();
    if (waitsForPosition_) {
        Engine::Log::Info("Current location is null");
    } else {
        StartRoutine(SetLocationAfterFrame(*manager->CurrentLocation()));
    }
}

void LocationPickPanel::OnLocationUpdated(const Location& location) {
    // The exchange lets one request take one position. Later updates find false and leave the
    // chosen place as it is.
    if (std::exchange(waitsForPosition_, false)) StartRoutine(SetLocationAfterFrame(location));
}

// Taken by value, because the routine goes on after its caller has returned; a reference to the
// location of the event could be dangling by then.
Engine::Routine LocationPickPanel::SetLocationAfterFrame(Location location) {
    co_await Engine::EndOfFrame{};
    ServiceProvider::LocationProvider()->SetCurrentLocation(location);
}

void LocationPickPanel::ChooseCustomLocation(const Location& location) {
    Engine::Log::Info("Set custom location");
    // Cleared first, so that a position arriving late does not replace the city.
    waitsForPosition_ = false;
    ServiceProvider::LocationProvider()->SetCurrentLocation(location);
    searchEdit->TurnKeyboard(false);
    // Needed besides putting the keyboard away: the text and its results are still there, and with
    // those a loss of focus does not end the search view.
    SetSearching(false);
}

// --- Layout

void LocationPickPanel::SetSearching(bool searching) {
    const float target = searching ? 1.0f : 0.0f;
    if (searching_.Target() != target) {
        // Starts from the current value, so that turning back halfway does not jump: from 0.6 it
        // runs down to 0. The check above keeps a repeated call from starting the run anew.
        searching_.StartAnimation(target, searching_.Current(), MathLib::Curve::NonLinear, kSearchTime);
    }
}

void LocationPickPanel::OnUpdate() {
    PanelForeground::OnUpdate();
    searching_.Update(Engine::Global<Engine::Clock>().FrameTime());
    // The wheel turns only while a position is wanted and the manager is at work, not for updates
    // that serve others.
    const auto* manager = waitsForPosition_ ? LocationManager::Instance() : nullptr;
    waitWheel->SetActive(manager && manager->IsUpdating());
    // Until the places are loaded the list is empty as well, but that does not mean that nothing
    // was found.
    emptyText->SetActive(locationList->IsLoaded() && locationList->TotalSpace() == 0);
    current->SetActive(IsWide() || searching_.Current() < 0.5f);  // what cannot be seen takes no touches
}

bool LocationPickPanel::IsWide() const {
    return Interface::HasTwoColumns(Size(true));
}

// On its side the screen shows the present place beside the list, otherwise above it.
void LocationPickPanel::OnLayout() {
    const bool isWide = IsWide();
    const float width = current->Parent()->Size(true).x;  // inside the safe area
    // The two columns share what three margins leave: 800 gives 376 each, while 1000 would give
    // 476 and is held to 400. Below 48 the result would be negative, hence the lower bound.
    const float column = std::clamp((width - 3 * kMargin) / 2, 0.0f, kWidestColumn);
    // Side by side, the list has its full height anyway, so a search moves nothing.
    const float searching = isWide ? 0 : searching_.Current();
    current->anchor[0] = isWide ? Anchor::MinSide : Anchor::BothSides;
    current->designSize.x = column;
    // Gone at 0.5, just where OnUpdate switches the card off. At that point it has moved up by 52,
    // a quarter of its height, and the search field has come halfway.
    current->alpha = std::max(0.0f, 1 - 2 * searching);
    current->borderMax.y = kMargin - searching * kCurrent / 2;
    searchField->borderMin.x = isWide ? column + 2 * kMargin : kMargin;
    // On a narrow screen the field rises from 16 + 220 = 236 to 16. The list and the empty text
    // take their places from it, so they have to be set after it.
    searchField->borderMax.y = kMargin + (isWide ? 0 : (1 - searching) * (kCurrent + kBetween));
    locationList->borderMin.x = isWide ? column + kMargin : 0;
    locationList->borderMax.y = searchField->borderMax.y + searchField->designSize.y + kBetween / 2;
    emptyText->borderMin.x = searchField->borderMin.x;
    emptyText->borderMax.y = locationList->borderMax.y + kBetween;
}

// --- The template

void BuildLocationPickPanel(SceneObject& object) {
    auto& panel = object.Add<LocationPickPanel>();
    const Interface::FullPage page =
        MakeFullPage(panel, {.title = Localize("PANEL_LOCATION_TITLE"), .left = "", .right = ""});
    panel.openingTime = 0.4f;
    panel.animator = &page.animator;
    panel.navigationBar = &page.bar;
    panel.closeButtonTemplate = Interface::MakeBarButton("close");
    panel.doneButtonTemplate = Interface::MakeBarTextButton(Localize("INTRO_LOCATION_DONE", "intro"));

    SceneObject& content = page.content.Object();
    panel.current = &content.AddChild("Current").Add<Control>();
    panel.current->anchor = {Anchor::BothSides, Anchor::MaxSide};
    panel.current->designSize.y = kCurrent;
    panel.current->borderMin.x = panel.current->borderMax.x = kMargin;
    panel.locationInfo = panel.current->Object().Instantiate(BuildLocationInfo, "Info").Get<LocationInfo>();
    panel.waitWheel = panel.locationInfo->Object().Instantiate(Interface::MakeWaitWheel(), "Wait").Get<Control>();
    panel.waitWheel->anchor = {Anchor::MaxSide, Anchor::MaxSide};
    panel.waitWheel->borderMax = {kMargin, kMargin};
    SceneObject& buttons = panel.current->Object().AddChild("Buttons");
    auto& row = buttons.Add<ButtonRow>();
    row.anchor = {Anchor::BothSides, Anchor::MinSide};
    row.designSize.y = kButton;
    // The row reaches 6 beyond the card on either side and each button is set in by 6. So the
    // outer edges are flush with the card and 12 remain between the buttons.
    row.borderMin.x = row.borderMax.x = -kBetween / 2;
    const auto addButton = [&](const char* name, const char* text, const char* picture) {
        SceneObject& place = buttons.AddChild(name);
        place.Add<Control>().anchor = {Anchor::BothSides, Anchor::BothSides};
        auto* button = place.Instantiate(Interface::MakeButton({.text = Localize(text), .picture = picture}), "Button")
                           .Get<Interface::Button>();
        button->anchor[0] = Anchor::BothSides;
        button->borderMin.x = button->borderMax.x = kBetween / 2;
        return button;
    };
    panel.setCurrentLocation = addButton("Here", "LOCATION_BUTTON_CURRENT", "crosshair");
    panel.setManualLocation = addButton("Coordinates", "LOCATION_BUTTON_COORDINATES", "edit");
    // Collected after the buttons have been made, as there are no texts before. ButtonRow measures
    // the first of each and gives its size to all, so each list must not be empty.
    row.left = panel.setCurrentLocation->Object().GetAllBelow<Interface::SpriteText>();
    row.right = panel.setManualLocation->Object().GetAllBelow<Interface::SpriteText>();

    panel.searchField = content
                            .Instantiate(Interface::MakeField({.placeholder = Localize("LOCATION_SEARCH_PLACEHOLDER"),
                                                               .icon = "search",
                                                               .hasClearButton = true}),
                                         "Search")
                            .Get<Control>();
    panel.searchField->anchor[1] = Anchor::MaxSide;
    panel.searchField->borderMax.x = kMargin;
    // The field template has to contain a child named Edit, since the result is used without a
    // check.
    panel.searchEdit = panel.searchField->Object().Find("Edit")->Get<Interface::EditText>();

    panel.locationList = &content.AddChild("Cities").Add<LocationList>();
    panel.locationList->anchor = {Anchor::BothSides, Anchor::BothSides};
    panel.locationList->discreteMagnet = false;
    panel.locationList->SetMouseControl(true);
    panel.locationList->itemTemplate = Interface::MakeListItem({});
    // LocationList attaches its search to this field in OnCreate, so it must be set before that
    // runs.
    panel.locationList->searchEdit = panel.searchEdit;
    panel.emptyText =
        content
            .Instantiate(Interface::MakeParagraph(
                             {.text = Localize("CALCULATOR_RESULTS_EMPTY"), .colorTag = "TextQuiet", .right = kMargin}),
                         "Empty")
            .Get<Control>();
    // Comes last, so that it reaches all that was added above. Rows and bar buttons made later are
    // styled where they are made.
    Interface::UIUtils::ChangeStyleRecursively(object);
}

}  // namespace Tovu::Quenvar::UI
