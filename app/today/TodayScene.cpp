/*
 * Sets up the scene: services, camera, interface and, in the safe area, a scrolling page of cards
 * with tabs for the places above it. The page makes its cards once and passes new days and seconds
 * from the TimeProvider on to them, together with the SkyDataProvider to read from. The tabs set
 * the location at the LocationProvider and do not touch the page themselves. The services have to
 * exist before the page and the tabs, which ask for them on creation.
 */
#include "app/today/TodayScene.h"

#include <cmath>

#include "app/core/providers/ServiceProvider.h"
#include "app/today/DayCards.h"
#include "app/today/Places.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/AnimatedTabControl.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/FadeClippingPanel.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/lists/ListControl.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Switches.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using Engine::SceneObject;

constexpr float kSide = 16;
constexpr float kGap = 12;
constexpr float kTabs = 48;

// Scrolls through the cards and keeps them up to date.
class DayPage : public ListControl {
public:
    void OnCreate() override {
        for (const auto build : {BuildHeadCard, BuildSunCard, BuildMoonCard, BuildMilkyWayCard, BuildTimingsCard}) {
            SceneObject& card = Object().Instantiate(build, "Card");
            card.SetActive(false);  // until it comes into view
            // The order here is the order in the list, as the item functions below use the same
            // index.
            cards_.emplace_back(card.Get<DayCard>());
        }
        TimeProvider& time = *ServiceProvider::TimeProvider();
        subscriptions_.push_back(time.TimeChanged.Subscribe([this](double jd) { ShowMoment(jd); }));
        subscriptions_.push_back(time.ShownDayChanged.Subscribe([this] { ShowDay(); }));
        // Fills the cards for the first time, without waiting for an event.
        ShowDay();
    }
    void OnLayout() override {
        const float width = Size(true).x;
        // Goes on when the width has changed, and at the first layout, as width_ starts at 0. The
        // cards are arranged before the list lays itself out, because Arrange may change the
        // heights that GetItemSpace reports.
        if (std::exchange(width_, width) != width) {
            for (const auto& card : cards_) card->Arrange(width);
            SimpleResetContent();
        }
        ListControl::OnLayout();
    }

private:
    int ItemCount(int) const override { return static_cast<int>(cards_.size()); }
    float GetItemSpace(int, int index) const override { return cards_[static_cast<std::size_t>(index)]->designSize.y; }
    // Hands out the card made in OnCreate instead of a new one. WillItemDestroy answers false to
    // match, since cards_ goes on using the cards when they are out of view.
    Control* CreateItem(int, int index) override { return cards_[static_cast<std::size_t>(index)].Get(); }
    bool WillItemDestroy(Control&, int, int) override { return false; }

    void ShowDay() {
        for (const auto& card : cards_) card->ShowDay(*ServiceProvider::SkyDataProvider());
        // Lets the call below through even if the second has not changed, so that the cards show
        // the moment within the new day. It comes after their ShowDay, which the picture of the
        // day needs for its length.
        shownSecond_ = 0;
        ShowMoment(ServiceProvider::TimeProvider()->Jd());
    }
    void ShowMoment(double jd) {
        // Days become whole seconds, so further changes within the same second end at the next
        // line and do not reach the cards.
        const double second = std::floor(jd * 86400);
        if (std::exchange(shownSecond_, second) == second) return;
        for (const auto& card : cards_) card->ShowMoment(*ServiceProvider::SkyDataProvider());
    }

    std::vector<Engine::Ref<DayCard>> cards_;
    float width_ = 0;
    double shownSecond_ = 0;
    std::vector<Engine::Subscription> subscriptions_;
};

void BuildPage(SceneObject& object) {
    auto& page = object.Add<DayPage>();
    page.anchor = {Anchor::BothSides, Anchor::BothSides};
    // Leaves 48 + 1.5 * 12 = 66 at the top for the tabs.
    page.borderMin.y = kTabs + 1.5f * kGap;
    page.minInset = page.maxInset = kGap;
    page.clippingPanel = object
                             .Instantiate(
                                 [](SceneObject& panel) {
                                     auto& fade = panel.Add<FadeClippingPanel>();
                                     fade.anchor = {Anchor::BothSides, Anchor::BothSides};
                                     fade.topFade = kGap;
                                     fade.bottomFade = 2 * kGap;
                                 },
                                 "ClippingPanel")
                             .Get<ClippingPanel>();
    page.discreteMagnet = false;
    page.SetMouseControl(true);
}

// Makes the tabs choose the place.
struct PlaceTabs : Engine::Component {
    void OnCreate() override {
        auto& tabs = *Object().Get<AnimatedTabControl>();
        if (const Place* place = PlaceNear(ServiceProvider::LocationProvider()->CurrentLocation())) {
            // The distance from the start of the table is the index, and tabs are named by index:
            // the second place selects "1".
            tabs.Selected = std::to_string(place - Places().data());
        } else {
            tabs.EnableTab(false);
        }
        tabs.OnElementSelected.Add([](TabControl&, CheckBox& tab) {
            // Reads the tab's name back as an index into Places(), so the names must stay numbers
            // within the table.
            ServiceProvider::LocationProvider()->SetCurrentLocation(Places()[std::stoul(tab.Name())].location);
        });
    }
};

void BuildTabs(SceneObject& object) {
    std::vector<std::string> names;
    // The texts follow the order of Places(), on which the indices in PlaceTabs rely.
    for (const Place& place : Places()) names.push_back(Localization::Localize(place.name));
    MakeTabs({.texts = names, .selected = ""})(object);
    auto& tabs = *object.Get<Control>();
    tabs.anchor[1] = Anchor::MinSide;
    tabs.borderMin = {kSide, kGap};
    tabs.borderMax.x = kSide;
    // Comes after MakeTabs, as PlaceTabs looks for the AnimatedTabControl on this same object when
    // it is created.
    object.Add<PlaceTabs>();
}

}  // namespace

void BuildTodayScene(SceneObject& root) {
    // Has to come first: DayPage and PlaceTabs use the providers in their OnCreate.
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Engine::Global<Styles>().ColorByKey("ScreenBackground"));
    root.Add<BaseInterface>();
    SceneObject& safe = root.AddChild("Safe area");
    safe.Add<SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
    safe.Instantiate(BuildPage, "Day");
    safe.Instantiate(BuildTabs, "Places");
}

}  // namespace Tovu::Quenvar
