/*
 * Runs the page on which a person describes a position of the Sun or the Moon and gets the moments
 * when it occurs. A search turns the cards of one tab into wishes, clears the old results, fades
 * over to the result view and fills the list as results come in. If it ends with nothing and a
 * direction was chosen, a second search drops the altitude and lists the passages through that
 * direction. One animated number, 0 for the wishes and 1 for the results, decides what is visible
 * and which buttons the bar shows. Going back, closing or a change of place abandons both
 * searches.
 */
#include "app/screens/search/CalculatorPanel.h"

#include <algorithm>
#include <utility>

#include "app/core/providers/ServiceProvider.h"
#include "app/screens/search/ResultItemTable.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SimpleWaitWheel.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Signs.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/FullPage.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Switches.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/NumberText.h"
#include "sky/model/search/TimeManager.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar::UI::Calculator {
namespace {

using Engine::SceneObject;
using Interface::Anchor;
using Interface::Control;
using Interface::SpriteText;
using Localization::Localize;

constexpr float kMargin = 16;
constexpr float kWideMargin = 40;
constexpr float kRow = 124;
constexpr float kSwitchTime = 0.3f;  // seconds between wishes and results
// The button type's number doubles as the index of the tab. The tab texts are given as Sun, then
// Moon, so this must be the Moon's place in that order.
constexpr std::size_t kMoon = static_cast<std::size_t>(Controls::ARButtonType::Moon);

std::string Whole(float value) {
    return Engine::FormatNumber(value, "0");
}

// Where the scale says 0° stands the horizon, though a finger may have left it half a degree beside: a sunset is the
// same on all screens.
float AltitudeOf(const CalculatorSliderBlock& block) {
    // None means that a rise or set box is on, which stands for the horizon. The filter serves
    // only the comparison with 0; other altitudes go on as the slider gave them.
    const float altitude = block.SelectedValue().value_or(0);
    return kAltitudeSliderTextParams.FilterValue(altitude) == 0 ? 0 : altitude;
}

// As the labels say it, though a finger seldom leaves a thumb exactly there: up to 100% belongs every full Moon. Two
// thumbs that say the same mean a single value, which holds within one percent.
std::optional<FloatRange> LightOf(const CalculatorSliderBlock& block) {
    const std::optional<FloatRange> light = block.SelectedRange();
    // No range while one of the Moon boxes is on; the search then goes by the boxes.
    if (!light) return {};
    return FloatRange::CreateFromBounds(kIlluminationSliderTextParams.FilterValue(light->low),
                                        kIlluminationSliderTextParams.FilterValue(light->High()));
}

// With new and full Moon on this gives "0, 100", and with nothing on an empty text, which callers
// can test for.
std::string Join(const std::vector<std::pair<bool, const char*>>& choices) {
    std::string text;
    for (const auto& [isOn, name] : choices) {
        if (isOn) text += (text.empty() ? "" : ", ") + std::string(name);
    }
    return text;
}

// The cards of a tab, which scroll where the screen is low. They keep what was chosen.
class CalculatorTabList : public Interface::ListControl {
public:
    std::vector<Engine::Ref<Control>> items;

protected:
    int ItemCount(int /*section*/) const override { return static_cast<int>(items.size()); }
    // The height is the one the card's own template gave it, so cards of different heights can
    // share a list.
    float GetItemSpace(int /*section*/, int index) const override { return At(index).designSize.y; }
    Control* CreateItem(int /*section*/, int index) override { return &At(index); }
    // The list must not destroy what it scrolls out, for the cards are made once, hold the choices
    // and are handed out again by CreateItem.
    bool WillItemDestroy(Control&, int, int) override { return false; }

private:
    Control& At(int index) const { return *items[static_cast<std::size_t>(index)]; }
};

}  // namespace

// --- The results

void CalculatorResultList::SetResults(std::vector<ResultItemData> results) {
    // The count is taken before the old results are replaced. Rows are renewed from the formerly
    // last one on, as that row was built without a separator and may now need one: after five
    // rows, from index 4. The rows before it are kept, so a new list has to begin with the results
    // already shown.
    const int shown = static_cast<int>(results_.size());
    results_ = std::move(results);
    ResetContent(0, std::max(0, shown - 1));
}

void CalculatorResultList::Clear() {
    results_.clear();
    KineticList::ResetContent();
    ScrollToItem(0, 0, false);
}

float CalculatorResultList::GetItemSpace(int /*section*/, int /*index*/) const {
    return kRow;
}

Control* CalculatorResultList::CreateItem(int section, int index) {
    const ResultItemData& result = results_[static_cast<std::size_t>(index)];
    SceneObject& row = Object().Instantiate(
        [&](SceneObject& object) {
            object.Add<Control>().anchor = {Anchor::BothSides, Anchor::MaxSide};
            using Style = Formatters::DateTimeFormatterStyle;
            // Zone and date style are read while the row is built, so a change in either shows
            // only after the rows are rebuilt.
            const auto& zone = ServiceProvider::SkyDataProvider()->CurrentParam().TimeZone;
            const std::string date = Sky::AstroDateFormatter::Format({result.jd, zone}, Style::Medium, Style::Short);
            auto& title =
                *object.Instantiate(Interface::MakeText({.text = date, .bold = true, .left = kMargin}), "Date")
                     .Get<SpriteText>();
            title.anchor[1] = Anchor::MaxSide;
            title.designSize.y = 24;
            title.borderMax.y = 12;
            SceneObject& table = object.Instantiate(MakeResultItemTable(), "Table");
            table.Get<Control>()->borderMin = {kMargin, 12};
            table.Get<Control>()->borderMax.x = kMargin;
            table.Get<ResultItemTable>()->SetData(result);
            if (!IsLastItemInSection(section, index)) {
                SceneObject& line =
                    object.Instantiate(Interface::MakeBox({.radius = 0, .colorTag = "Separator"}), "Line");
                line.Get<Control>()->anchor[1] = Anchor::MinSide;
                line.Get<Control>()->designSize.y = 1;
                line.Get<Control>()->borderMin.x = line.Get<Control>()->borderMax.x = kMargin;
            }
            Interface::UIUtils::ChangeStyleRecursively(object);
        },
        "Result");
    return row.Get<Control>();
}

void CalculatorResultList::OnItemClick(int /*section*/, int index) {
    const ResultItemData picked = results_[static_cast<std::size_t>(index)];  // the handler may change the list
    ItemClicked(picked);
}

// --- The page

void CalculatorPanel::OnCreate() {
    // Results hold for one place only, so they vanish at once when the place changes.
    placeChanged_ = ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe(
        [this](const auto&) { HideResults(false); });
    const auto onClick = [](const Engine::Ref<Control>& button, std::function<void()> action) {
        button->Object().Get<Interface::Button>()->OnButtonClick.Add([action](Interface::Button&) { action(); });
    };
    onClick(bar->leftControl, [this] { HideResults(true); });
    onClick(bar->rightControl, [this] {
        ServiceProvider::AnalyticsHelper()->CalculatorClosed(Services::CalculatorResult::None);
        Close();
    });
    tabBar->OnElementSelected.Add([this](Interface::TabControl&, Interface::CheckBox&) { ApplySelectedTab(); });
    for (std::size_t body = 0; body < tabs.size(); ++body) {
        tabs[body].search->OnButtonClick.Add([this, body](Interface::Button&) { StartSearch(body); });
        tabs[body].time->PickDate = [this](double jd) {
            if (!PickDate) return;
            // The date may be picked after this page has gone; the reference tells, where a bare
            // `this` would dangle.
            PickDate(jd, [self = Engine::Ref(this)](double picked) {
                if (!self) return;
                // A date is a whole day, with its sunrise.
                self->SetStart(TimeUtils::StartOfDay(picked, ServiceProvider::LocationProvider()->TimeZone()));
            });
        };
    }
    // The picked moment becomes the current time, which WillOpen takes as the start when the page
    // opens again.
    resultList->ItemClicked.Add([this](const ResultItemData& result) {
        ServiceProvider::TimeProvider()->SetJd(result.jd);
        ServiceProvider::AnalyticsHelper()->CalculatorClosed(Services::CalculatorResult::Item);
        Close();
    });
    // Each report brings the whole list so far, not just the additions.
    search_.ResultsChanged.Add([this](const auto& results) { resultList->SetResults(results); });
    // The wheel stops with the first search. The notice of an empty result stays while the second
    // search runs, until ShowPassages takes it away.
    search_.Finished.Add([this] {
        loadingIndicator->SetActive(false);
        const bool isEmpty = resultList->Results().empty();
        emptyText->SetActive(isEmpty);
        if (isEmpty && searchPassages_) searchPassages_();
    });
    ApplySelectedTab();
    ShowContent();
}

void CalculatorPanel::ApplySelectedTab() {
    for (std::size_t body = 0; body < tabs.size(); ++body) {
        // The tab bar names its elements by their index as text, "0" and "1".
        tabs[body].view->SetActive(tabBar->Selected == std::to_string(body));
    }
}

void CalculatorPanel::SetStart(double jd) {
    for (const Tab& tab : tabs) tab.time->SetSelectedStartJd(jd);
}

void CalculatorPanel::SetCalculatorData(Controls::ARButtonType buttonType, float altitude, float azimuth) {
    const auto body = static_cast<std::size_t>(buttonType);
    tabBar->SelectElement(std::to_string(body), false);
    // Setting a value switches the boxes of that card off, so both the altitude and the direction
    // count in the next search. The Moon's light stays as it was chosen.
    tabs[body].altitude->SetSelectedValue(altitude);
    // From 359.5 on, the direction would round to 360, so 359.7 becomes 0 while 359.4 stays.
    tabs[body].azimuth->SetSelectedValue(azimuth < 359.5f ? azimuth : 0);  // north, as the target says
    ApplySelectedTab();
    HideResults(false);
}

void CalculatorPanel::WillOpen() {
    // Results that were cut short by closing are incomplete, so the page returns to the wishes.
    // Complete ones are still there on reopening.
    if (std::exchange(isCut_, false)) HideResults(false);
    SetStart(ServiceProvider::TimeProvider()->Jd());
    Panel::WillOpen();
}

void CalculatorPanel::WillClose() {
    Panel::WillClose();
    // Has to be asked before EndSearch, after which neither search would be running.
    isCut_ = search_.IsRunning() || passages_.IsRunning();
    EndSearch();
}

void CalculatorPanel::OnBackButtonPressed() {
    // During the fade the press is swallowed, so that a hasty second one does not close the page.
    if (content_.Processing()) return;
    ShowsResults() ? HideResults(true) : Panel::OnBackButtonPressed();
}

// Meanwhile the person may have chosen other clocks.
void CalculatorPanel::OnPause(bool paused) {
    if (!paused) resultList->KineticList::ResetContent();
}

void CalculatorPanel::UpdateAppearanceProgress(float progress) {
    animator->UpdateAppearance(progress, IsOpening());
}

// --- The search

void CalculatorPanel::StartSearch(std::size_t body) {
    // The button stays visible for the first half of the fade, and a second tap must not start
    // over.
    if (search_.IsRunning()) return;
    const Tab& tab = tabs[body];
    // A copy, so both searches work with the same place even if the current one changes.
    const SkyParams place = ServiceProvider::SkyDataProvider()->CurrentParam();
    const WantedPosition position{.altitude = AltitudeOf(*tab.altitude),
                                  .azimuth = tab.azimuth->SelectedValue(),
                                  .rises = tab.altitude->IsBoxOn(0),
                                  .sets = tab.altitude->IsBoxOn(1)};
    // Stays at its defaults for the Sun, whose tab has no such card.
    WantedLight light;
    if (body == kMoon) {
        light = {tab.illumination->IsBoxOn(0), tab.illumination->IsBoxOn(1), tab.illumination->IsBoxOn(2),
                 LightOf(*tab.illumination)};
    }
    // The sky can only be shown within these limits.
    const auto within = [](double jd) { return std::clamp(jd, Sky::TimeManager::FromJd, Sky::TimeManager::ToJd); };
    const double from = within(tab.time->SelectedStartJd());
    // Both ends are limited before they are subtracted, so the period shrinks near the end of the
    // range: with 10 days left, a month of 31 becomes 10. A start beyond the end gives 0.
    const double period = within(tab.time->SelectedStartJd() + tab.time->Duration()) - from;
    // Everything is captured by value, because the second search calls this after StartSearch has
    // returned.
    const auto start = [=](PositionSearch& search, const WantedPosition& wanted) {
        search.Start(body == kMoon ? FindMoon(place, wanted, light) : FindSun(place, wanted), place, from, period);
    };
    const std::string params = ParamText(body, position, light);
    // Before the search starts, since this empties the list and shows the wheel; afterwards it
    // could wipe out early results.
    ShowResults(params);
    start(search_, position);
    // Drops the follow-up of an earlier search, which carries other wishes. Where any direction
    // will do, there is none.
    searchPassages_ = nullptr;
    if (!position.azimuth) return;
    searchPassages_ = [=, this] {
        // Assign rather than Add, so that the handler of an earlier search, with its old text,
        // does not stay beside the new one.
        passages_.ResultsChanged.Assign([=, this](const auto& passages) { ShowPassages(params, passages); });
        // Altitude, rise and set are left out, while direction, light, place and period remain.
        start(passages_, {.altitude = {}, .azimuth = position.azimuth});
    };
}

// Nobody knows beforehand how high the Moon will pass over a house.
void CalculatorPanel::ShowPassages(const std::string& params, std::vector<ResultItemData> passages) {
    emptyText->SetActive(false);
    // Built anew from the original line each time, so the text does not grow as more passages
    // arrive.
    resultParamText->SetText(params + "\n\n" + Localize("CALCULATOR_RESULTS_EMPTY") + "\n" +
                             Localize("CALCULATOR_RESULTS_ALTITUDES"));
    resultList->SetResults(std::move(passages));
}

std::string CalculatorPanel::ParamText(std::size_t body, const WantedPosition& position,
                                       const WantedLight& light) const {
    const Culture& culture = Localization::RegionCultureInfo();
    std::string text = Localize(body == kMoon ? "CALCULATOR_HEADER_MOON" : "CALCULATOR_HEADER_SUN") + culture.colon;
    if (body == kMoon) {
        text += Localize("CALCULATOR_HEADER_ILLUMINATION") + " ";
        // A range of 25 to 75 reads "25-75"; without one, the boxes that are on are listed, such
        // as "0, 100".
        text += light.illumination ? Whole(light.illumination->low) + "-" + Whole(light.illumination->High())
                                   : Join({{light.newMoon, "0"}, {light.halfMoon, "50"}, {light.fullMoon, "100"}});
        text += culture.percent + culture.semicolon;
    }
    // Needs an altitude. StartSearch always gives one here; the wishes of the second search, which
    // have none, do not come this way.
    text += Localize("CALCULATOR_HEADER_ALTITUDE") + " " + Whole(*position.altitude) + "°";
    const std::string ways =
        Join({{position.rises, Interface::Signs::SunRise}, {position.sets, Interface::Signs::SunSet}});
    if (!ways.empty()) text += " (" + ways + ")";
    return text + culture.semicolon + Localize("CALCULATOR_HEADER_AZIMUTH") + " " +
           (position.azimuth ? Whole(*position.azimuth) + "°" : Localize("CALCULATOR_HEADER_ANY"));
}

void CalculatorPanel::EndSearch() {
    search_.Abandon();
    passages_.Abandon();
    if (loadingIndicator) loadingIndicator->SetActive(false);  // the parts of a screen that ends go one by one
}

// --- Wishes and results

void CalculatorPanel::ShowResults(const std::string& params) {
    resultList->Clear();
    emptyText->SetActive(false);
    loadingIndicator->SetActive(true);
    resultParamText->SetText(params);
    // The first number is the goal and the second the beginning, so this runs from wishes to
    // results; HideResults runs the other way.
    content_.StartAnimation(1, 0, MathLib::Curve::NonLinear, kSwitchTime);
    ShowContent();
}

void CalculatorPanel::HideResults(bool animated) {
    if (!ShowsResults()) return;
    EndSearch();
    content_.StartAnimation(0, 1, MathLib::Curve::NonLinear, animated ? kSwitchTime : 0);
    // An animation without duration still needs one update to reach its end; without it
    // ShowContent would go by the old state.
    if (!animated) content_.Update(0);
    ShowContent();
}

void CalculatorPanel::OnUpdate() {
    Panel::OnUpdate();
    if (!content_.Processing()) return;
    content_.Update(Engine::Global<Engine::Clock>().FrameTime());
    ShowContent();
}

// One fades out before the other fades in.
void CalculatorPanel::ShowContent() {
    // At 0.25 the wishes have an alpha of 0.5 and the results 0; at 0.75 it is the reverse. At 0.5
    // both are at 0, so the switch between the two areas goes unseen.
    const float state = content_.Current();
    const bool showsResults = state > 0.5f;
    paramControl->alpha = std::max(0.0f, 1 - 2 * state);
    resultControl->alpha = std::max(0.0f, 2 * state - 1);
    paramControl->SetActive(!showsResults);
    resultControl->SetActive(showsResults);
    bar->leftControl->SetActive(showsResults);
    bar->rightControl->SetActive(!showsResults);
    auto& title = *bar->centerControl->Object().Get<SpriteText>();
    const std::string text = Localize(showsResults ? "CALCULATOR_RESULT_TITLE" : "CALCULATOR_MAIN_TITLE");
    // This runs in every frame of the fade, so the text is set only when it differs.
    if (title.Text() != text) title.SetText(text);
}

void CalculatorPanel::OnLayout() {
    // The list begins below the text, whose height depends on its lines. A text 40 high gives 40 +
    // 32 = 72, with one margin above it and one below.
    resultList->borderMax.y = resultParamText->Size(true).y + 2 * kMargin;
}

// --- The template

void BuildCalculatorPanel(SceneObject& object) {
    auto& panel = object.Add<CalculatorPanel>();
    // The title is left out because ShowContent sets it and changes it with the view.
    const Interface::FullPage page = MakeFullPage(panel, {.left = "back", .right = "close"});
    panel.openingTime = 0.4f;
    panel.animator = &page.animator;
    panel.bar = &page.bar;
    const auto addArea = [](SceneObject& parent, const char* name) {
        auto& area = parent.AddChild(name).Add<Control>();
        area.anchor = {Anchor::BothSides, Anchor::BothSides};
        return &area;
    };

    panel.paramControl = addArea(page.content.Object(), "Wishes");
    SceneObject& wishes = panel.paramControl->Object();
    SceneObject& tabBar =
        wishes.Instantiate(Interface::MakeTabs({.texts = {Interface::Signs::Sun, Interface::Signs::Moon}}), "Bodies");
    panel.tabBar = tabBar.Get<Interface::AnimatedTabControl>();
    panel.tabBar->anchor[1] = Anchor::MaxSide;
    panel.tabBar->borderMin.x = panel.tabBar->borderMax.x = kMargin;
    panel.tabBar->borderMax.y = 12;
    for (std::size_t body = 0; body < panel.tabs.size(); ++body) {
        CalculatorPanel::Tab& tab = panel.tabs[body];
        tab.view = addArea(wishes, body == kMoon ? "[Moon]" : "[Sun]");
        SceneObject& view = tab.view->Object();
        SceneObject& cards = view.AddChild("Cards");
        auto& list = cards.Add<CalculatorTabList>();
        list.anchor = {Anchor::BothSides, Anchor::BothSides};
        // Keeps the list clear of its neighbours: 52 + 32 = 84 at the bottom for the search button
        // with its margins, and 72 at the top for the tab bar.
        list.borderMin = {kMargin, 52 + 2 * kMargin};
        list.borderMax = {kMargin, 12 + 48 + 12};
        list.discreteMagnet = false;
        list.SetMouseControl(true);
        const auto addCard = [&](const Engine::Template& card, const char* name) -> SceneObject& {
            SceneObject& made = cards.Instantiate(
                [&](SceneObject& child) {
                    card(child);
                    // A card begins inactive and waits until the list takes it through CreateItem.
                    child.SetActive(false);
                },
                name);
            list.items.emplace_back(made.Get<Control>());
            return made;
        };
        // The order of these calls is the order on the screen. The Sun's tab leaves `illumination`
        // unset, so code must check for the Moon before it uses it.
        if (body == kMoon) tab.illumination = addCard(MakeIlluminationBlock(), "Light").Get<CalculatorSliderBlock>();
        tab.altitude = addCard(MakeAltitudeBlock(), "Altitude").Get<CalculatorSliderBlock>();
        tab.azimuth = addCard(MakeAzimuthBlock(), "Azimuth").Get<CalculatorSliderBlock>();
        tab.time = addCard(MakeTimeBlock(), "Time").Get<CalculatorTimeBlock>();

        const std::string text = Localize(body == kMoon ? "CALCULATE_MOON" : "CALCULATE_SUN");
        SceneObject& button =
            view.Instantiate(Interface::MakeButton({.text = text, .look = Interface::ButtonLook::Accent}),
                             body == kMoon ? "FindMoon" : "FindSun");
        tab.search = button.Get<Interface::Button>();
        tab.search->anchor = {Anchor::BothSides, Anchor::MinSide};
        tab.search->borderMin = {kMargin, kMargin};
        tab.search->borderMax.x = kMargin;
    }

    panel.resultControl = addArea(page.content.Object(), "Results");
    SceneObject& results = panel.resultControl->Object();
    panel.resultParamText =
        results
            .Instantiate(Interface::MakeParagraph({.colorTag = "TextQuiet", .left = kMargin, .right = kMargin}),
                         "Params")
            .Get<SpriteText>();
    panel.resultParamText->borderMax.y = kMargin;
    panel.resultList = &results.AddChild("List").Add<CalculatorResultList>();
    panel.resultList->anchor = {Anchor::BothSides, Anchor::BothSides};
    panel.resultList->discreteMagnet = false;
    panel.resultList->SetMouseControl(true);
    panel.emptyText = results
                          .Instantiate(Interface::MakeParagraph({.text = Localize("CALCULATOR_RESULTS_EMPTY") + "\n" +
                                                                         Localize("CALCULATOR_RESULTS_WIDEN"),
                                                                 .colorTag = "TextQuiet",
                                                                 .alignment = SpriteText::HorizontalAlignment::Center,
                                                                 .left = kWideMargin,
                                                                 .right = kWideMargin}),
                                       "Empty")
                          .Get<SpriteText>();
    panel.emptyText->anchor[1] = Anchor::Center;
    auto& wheel = results.AddChild("Wait").Add<Interface::SimpleWaitWheel>();
    wheel.designSize = {32, 32};
    wheel.anchor = {Anchor::Center, Anchor::MinSide};
    wheel.borderMin.y = 24;
    wheel.textureName = "wait";
    wheel.colorTag = "Accent";
    panel.loadingIndicator = &wheel;
    // Comes last, so that it reaches everything built above. Result rows are made later and
    // therefore style themselves.
    Interface::UIUtils::ChangeStyleRecursively(object);
}

}  // namespace Tovu::Quenvar::UI::Calculator
