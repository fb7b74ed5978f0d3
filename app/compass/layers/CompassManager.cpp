/*
 * Decides which layers of the sky are on and makes them anew when a switch, the day, the view or
 * the screen changes. kinds_ holds the switches, which the preferences keep between runs.
 * UpdateKindState leads each kind to a Show method, which removes the old parts from the
 * controller by their keys and adds new ones if the kind is on, so it can be called again at any
 * time. Within a day the layers stay, and OnEnabled only passes the new time and place on to the
 * controller.
 */
#include "app/compass/layers/CompassManager.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "app/core/providers/ServiceProvider.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/HintControl.h"
#include "common/interface/control/MouseManager.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"
#include "engine/files/Preferences.h"
#include "engine/math/Rounding.h"

namespace Tovu::Quenvar {

using Engine::Color;
using Engine::Global;

namespace {

constexpr float kWayWidth = 4;
constexpr float kLineWidth = 2;

const SkyDataProvider& Provider() {
    return *ServiceProvider::SkyDataProvider();
}

}  // namespace

// --- Which layers are on

bool CompassManager::IsKindEnabled(TableKind kind) const {
    // A kind that has not been loaded yet counts as off. A value outside the table throws.
    return kinds_.at(static_cast<std::size_t>(kind)).value_or(false);
}

void CompassManager::SetKind(TableKind kind, bool value) {
    auto& state = kinds_.at(static_cast<std::size_t>(kind));
    // A kind without a value equals neither true nor false, so its first setting passes this
    // check.
    if (state == value) return;
    state = value;
    UpdateKindState(kind);
    Interface::HintControl::ShowText(Interface::HintType::BottomMainScreen,
                                     "HINT_LEGEND_" + InCapitals(Quenvar::Name(kind)) + (value ? "_ON" : "_OFF"));
    SaveStates();
}

// The stored switches are found by these keys, so a changed name would send a person's choice back
// to the default.
std::string CompassManager::StateKey(TableKind kind) {
    return "Compass.TableKind." + std::string(Quenvar::Name(kind));
}

void CompassManager::LoadStates() {
    const auto& preferences = Global<Engine::Preferences>();
    for (std::size_t i = 0; i < kinds_.size(); ++i) {
        const auto kind = static_cast<TableKind>(i);
        const bool isDefault = std::ranges::find(defaultEnabledKinds, kind) != defaultEnabledKinds.end();
        // A stored choice wins over the default list of the scene.
        kinds_[i] = preferences.GetBool(StateKey(kind), isDefault);
        UpdateKindState(kind);
        // Told last, when the layer already stands as the value says.
        KindStateLoaded(kind, *kinds_[i]);
    }
}

void CompassManager::SaveStates() const {
    auto& preferences = Global<Engine::Preferences>();
    for (std::size_t i = 0; i < kinds_.size(); ++i) {
        // Kinds that were not loaded are left out, so saving early does not write over a stored
        // choice.
        if (kinds_[i]) preferences.SetBool(StateKey(static_cast<TableKind>(i)), *kinds_[i]);
    }
    preferences.Save();
}

void CompassManager::UpdateKindState(TableKind kind) {
    switch (kind) {
        case TableKind::Sun_CurrentInfo:
            // This kind has two parts, the body with its line and the shadow, and both have to
            // follow the switch.
            ShowCurrent(Sun(), kind);
            return ShowSunShadow();
        case TableKind::Sun_DayInfo:
            return ShowDay(Sun(), kind);
        case TableKind::Sun_GoldenHour:
        case TableKind::Sun_BlueHour:
        case TableKind::Sun_CivilTwilight:
        case TableKind::Sun_NauticalTwilight:
        case TableKind::Sun_AstronomicalTwilight:
            return ShowLight(kind);
        case TableKind::Moon_CurrentInfo:
            return ShowCurrent(Moon(), kind);
        case TableKind::Moon_DayInfo:
            return ShowDay(Moon(), kind);
        case TableKind::MilkyWay_CurrentInfo:
        case TableKind::MilkyWay_Visibility:
            // The two kinds share one band, so a change of either draws it from the state of both.
            return ShowMilkyWay();
        case TableKind::MilkyWay_DayInfo:
            return ShowMilkyWayDay();
        case TableKind::Count:
            return;
    }
    // Each case above returns, so only a value that has no case comes here.
    throw std::out_of_range("kind");
}

void CompassManager::UpdateAll() {
    // Clears first, because parts of the former view may not be made again: lines on the horizon
    // belong to the outside, arrows and sliding points to the inside.
    controller->RemoveAll();
    for (const TableKind kind : TableKinds) UpdateKindState(kind);
}

// --- The layers

CompassManager::Body CompassManager::Sun() const {
    // A Body gathers what differs between Sun and Moon, so that ShowCurrent and ShowDay can serve
    // both. Its coloring holds a bare this and is handed to the controller with the trajectory, so
    // it must not be called after the manager has gone.
    return {.key = "Sun",
            .calculator = Provider().SunDataCalculator(),
            .name = sunName_,
            .currentSize = sunCurrentPointSize,
            .size = sunPointSize,
            .hasNextMidnight = false,
            .volumeColor = colors_.SunVolumeColor(),
            .arrowColor = colors_.SunArrowColor(),
            .coloring = [this](double altitude) { return colors_.SunColor(altitude); }};
}

// After a day it stands elsewhere, so the midnight that ends the day has a point of its own.
CompassManager::Body CompassManager::Moon() const {
    return {.key = "Moon",
            .calculator = Provider().MoonDataCalculator(),
            .name = moonName_,
            .currentSize = moonCurrentPointSize,
            .size = moonPointSize,
            .hasNextMidnight = true,
            .volumeColor = colors_.MoonVolumeColor(),
            .arrowColor = colors_.MoonArrowColor(),
            .coloring = [this](double altitude) { return colors_.MoonColor(altitude); }};
}

void CompassManager::ShowArrow(const std::string& key, const BasicPositionDataCalculator& calculator, bool isOn,
                               const Color& color) {
    constexpr float kRadius = 58;  // of the target in the middle
    constexpr float kGap = 5;      // pixels
    // Removed even when nothing follows, so switching the layer off or leaving the inside view
    // takes the arrow away.
    controller->RemoveArrow(key);
    if (!isOn || !controller->InsideMode()) return;
    const Engine::Vector2 screen = Global<Engine::Screen>().Size();
    const float radius = arTarget ? arTarget->Radius() : kRadius * PixelScale();
    // The distance is passed as a share of the longer side of the screen. Without a target and at
    // a scale of 2, the radius is 58 * 2 = 116; with the gap that makes 121, and on a screen of
    // 2400 by 1080 the share is about 0.05.
    controller->AddArrow(key, calculator, (radius + kGap) / std::max(screen.x, screen.y), color);
}

void CompassManager::ShowCurrent(const Body& body, TableKind kind) {
    // For the Sun the keys are SunCurrent and SunProjection. The point and the line may share a
    // key, as the controller has separate calls for them.
    const std::string current = body.key + "Current";
    const std::string projection = body.key + "Projection";
    const bool isOn = IsKindEnabled(kind);
    controller->RemoveDynamicPoint(current);
    controller->RemoveDynamicPoint(projection);
    controller->RemoveDynamicLine(current);
    ShowArrow(current, body.calculator, isOn, body.arrowColor);
    if (!isOn) return;
    const SkyParams now = Provider().CurrentParam();
    const Color color = colors_.Color(current);
    controller->AddDynamicPoint(current, body.calculator, false, now, body.currentSize, color, body.volumeColor,
                                body.name);
    // The same body once more, now as its projection, in the smaller role without a volume colour
    // and a name.
    controller->AddDynamicPoint(projection, body.calculator, true, now, body.size, color);
    controller->AddDynamicLine(current, body.calculator, false, now, kLineWidth, color);
}

void CompassManager::ShowSunShadow() {
    const std::string key = "SunCurrentShadow";
    // The key also names the colour, so the two have to change together.
    controller->RemoveDynamicLine(key);
    if (!IsKindEnabled(TableKind::Sun_CurrentInfo)) return;
    controller->AddDynamicLine(key, Provider().SunDataCalculator(), true, Provider().CurrentParam(), kLineWidth,
                               colors_.Color(key));
}

void CompassManager::ShowDay(const Body& body, TableKind kind) {
    const std::string key = body.key + "Day";
    const bool isOn = IsKindEnabled(kind);
    const SkyParams today = Provider().CurrentDayParam();
    controller->RemoveTrajectory(key);
    controller->RemoveStaticPoint(key);
    controller->RemoveSlidingPoint(key);
    if (isOn) {
        const Color color = colors_.Color(key);
        // A second more, so that the way reaches the point at its end.
        const double length = TimeUtils::StartOfNextDay(today.Jd, today.TimeZone) - today.Jd + SkyParams::Second;
        // The added second also keeps the truncation from losing an hour to rounding. A day of 24
        // hours gives 24 points, from midnight to 23, and for the Moon 25; a day shortened to 23
        // hours by a clock change gives 23 and 24.
        const int hours = Engine::Truncate<int>(24 * length) + (body.hasNextMidnight ? 1 : 0);
        controller->AddTrajectory(key, body.calculator, today, length, kWayWidth, body.coloring);
        controller->AddPointsOfHours(key, body.calculator, today, hours, body.size, color);
        if (controller->InsideMode()) controller->AddSlidingPoint(key, body.calculator, body.size, color, body.name);
    }
    // The events are passed on even when the kind is off, since ShowEvent is what removes the old
    // marks. This relies on the default times being zero or less.
    const Sky::RiseSetData times = isOn ? body.calculator.RiseSet(today) : Sky::RiseSetData{};
    ShowEvent(key + "Rise", body.calculator, times.Rise);
    ShowEvent(key + "Set", body.calculator, times.Set);
    // Only the Sun has a mark for its highest point.
    if (kind == TableKind::Sun_DayInfo) ShowEvent(key + "Noon", body.calculator, times.MaxAltitude);
}

void CompassManager::ShowEvent(const std::string& key, const BasicPositionDataCalculator& calculator, double jd) {
    controller->RemoveStaticPoint(key);
    controller->RemoveStaticLine(key);
    // A time of zero or less stands for no event. The old marks are already gone by then, so
    // nothing stays from another day.
    if (jd <= 0) return;
    // Takes the place from the shown day but the time from the event, so the azimuth is that of
    // the moment itself.
    const SkyParams moment(jd, Provider().CurrentDayParam());
    const auto azimuth = static_cast<float>(calculator.PositionData(moment).Azimuth);
    const Color color = colors_.Color(key);
    // The altitude is 0, so each event is marked on the horizon, also the noon and the ends of the
    // twilights.
    controller->AddStaticPoint(key, azimuth, 0, eventPointSize, color);
    if (!controller->InsideMode()) controller->AddStaticLine(key, azimuth, kLineWidth, color);
}

// The golden and the blue hour show where they meet the day, the twilights where they meet the night.
void CompassManager::ShowLight(TableKind kind) {
    using Light = BasicSunDataCalculator::Light;
    static const std::map<TableKind, Light> kLights = {
        {TableKind::Sun_GoldenHour, Light::GoldenHour},
        {TableKind::Sun_BlueHour, Light::BlueHour},
        {TableKind::Sun_CivilTwilight, Light::CivilTwilight},
        {TableKind::Sun_NauticalTwilight, Light::NauticalTwilight},
        {TableKind::Sun_AstronomicalTwilight, Light::AstronomicalTwilight},
    };
    // Throws for a kind that is not in the map, so a new light needs an entry here as well as a
    // case in UpdateKindState.
    const Light light = kLights.at(kind);
    const bool isHour = light == Light::GoldenHour || light == Light::BlueHour;
    const BasicSunDataCalculator& sun = Provider().SunDataCalculator();
    MorningEveningPeriodData times;
    // When the kind is off the times keep their defaults, and the calls below then only remove the
    // marks.
    if (IsKindEnabled(kind)) times = sun.LightPhase(light, Provider().CurrentDayParam());

    std::string key(Quenvar::Name(kind));
    // A name like Sun_GoldenHour becomes SunGoldenHour, and with Morning or Evening added it is
    // the key of both the mark and its colour.
    std::erase(key, '_');
    // The golden hour is marked at its end in the morning and its start in the evening. Civil
    // twilight is marked the other way round, at its start in the morning and its end in the
    // evening.
    ShowEvent(key + "Morning", sun, (isHour ? times.MorningFinish : times.MorningStart).Jd);
    ShowEvent(key + "Evening", sun, (isHour ? times.EveningStart : times.EveningFinish).Jd);
}

void CompassManager::ShowMilkyWay() {
    const bool isCurrentOn = IsKindEnabled(TableKind::MilkyWay_CurrentInfo);
    const bool isBandOn = IsKindEnabled(TableKind::MilkyWay_Visibility);
    const bool isOn = isCurrentOn || isBandOn;
    // The band wins when both kinds are on: the centre stands alone only if the current position
    // is on and the band is off.
    controller->SetMilkyWayOnlyCenter(isCurrentOn && !isBandOn);
    controller->SetMilkyWay(Provider().CurrentParam());
    controller->SetMilkyWayOn(isOn);
    controller->SetMilkyWayGalaxy(isOn);
    if (isOn) controller->SetMilkyWayLabel(milkyWayName_, colors_.MilkyWayLabelColor());
    // The arrow leads to the centre, so it follows the switch of the current position and not that
    // of the band.
    ShowArrow("MilkyWayCurrent", Provider().MilkyWayDataCalculator(), isCurrentOn, colors_.MilkyWayArrowColor());
}

void CompassManager::ShowMilkyWayDay() {
    const auto& core = Provider().MilkyWayDataCalculator();
    Sky::RiseSetData times;
    if (IsKindEnabled(TableKind::MilkyWay_DayInfo)) times = core.RiseSet(Provider().CurrentDayParam());
    ShowEvent("MilkyWayDayRise", core, times.Rise);
    ShowEvent("MilkyWayDaySet", core, times.Set);
}

// --- The scene around it

void CompassManager::OnCreate() {
    // The bodies take these names for their labels, so they must be set before the first layer is
    // made.
    sunName_ = InCapitals(Localization::Localize("VIEWCONTROL_SUN"));
    moonName_ = InCapitals(Localization::Localize("VIEWCONTROL_MOON"));
    milkyWayName_ = InCapitals(Localization::Localize("VIEWCONTROL_MILKYWAY"));
    controller->realityPlane->CameraUnavailable = [self = Engine::Ref(this)](RealityPlane::CompletionHandler done) {
        if (self) self->CameraUnavailable(done);
    };
    if (!arTarget) return;
    using UI::Controls::ARButtonType;
    const auto listen = [this](Interface::Button* button, ARButtonType type) {
        if (!button) return;
        button->OnButtonClick.Assign([self = Engine::Ref(this), type](Interface::Button&) {
            if (!self) return;
            // The aim is read at the moment of the click, not when the listener is set up.
            const AzimuthAltitude aim = self->controller->AzimuthAltitude();
            self->ARTargetButtonClick(type, aim.altitude, aim.azimuth);
        });
    };
    listen(arTarget->sunButton.Get(), ARButtonType::Sun);
    listen(arTarget->moonButton.Get(), ARButtonType::Moon);
}

void CompassManager::OnUpdate() {
    if (!arTarget || !arTarget->IsActiveAndEnabled()) return;
    const AzimuthAltitude aim = controller->AzimuthAltitude();
    arTarget->SetAltitude(aim.altitude);
    arTarget->SetAzimuth(aim.azimuth);
}

void CompassManager::OnEnabled() {
    TimeProvider& time = *ServiceProvider::TimeProvider();
    const auto follow = [this] {
        // Stores the new values and keeps the old ones for the comparison. A move from latitude 50
        // to -30 mirrors the view, one from 50 to 10 does not, and the equator itself counts as
        // north.
        const SkyParams before = std::exchange(shown_, Provider().CurrentParam());
        if ((before.Location.Latitude < 0) != (shown_.Location.Latitude < 0)) controller->MirrorView();
        controller->SetParams(shown_);
    };
    subscriptions_.push_back(time.TimeChanged.Subscribe([this, follow](double) {
        // In a second the sky turns by less than a pixel. Without a change the picture need not be drawn again.
        if (!(Provider().CurrentParam() == shown_)) follow();
    }));
    subscriptions_.push_back(time.ShownDayChanged.Subscribe([this, follow] {
        // The ways, hours and events belong to one day, so a new day needs new layers before the
        // controller gets its time.
        UpdateAll();
        follow();
    }));
    subscriptions_.push_back(controller->ModeChanged.Subscribe([this](bool isInside) {
        // Many parts exist in just one of the two views, so a change of view makes all layers
        // anew. While the view is from inside, the screen is kept on.
        UpdateAll();
        Global<Engine::DeviceServices>().system.KeepScreenOn(isInside);
        if (arTarget) arTarget->Switch(isInside);
    }));
    // The arrows stand around a target that does not grow with the screen.
    subscriptions_.push_back(Global<Engine::Screen>().Changed.Subscribe([this] {
        if (controller->InsideMode()) UpdateAll();
    }));
}

// After a pause the hours may have to be written for other clocks.
void CompassManager::OnPause(bool paused) {
    // The system may end a paused app, so the switches are saved as the pause begins.
    paused ? SaveStates() : UpdateAll();
}

void CompassManager::OnMove(Engine::Vector2 pos, Engine::Vector2 delta) {
    controller->OnMove(pos, delta);
    // What the camera shows follows the device; a single finger would only put the compass wrong.
    const bool isOverCamera = controller->InsideMode() && controller->GyroCompassOn();
    // The hint waits until the finger has moved as far as the limit for a click, so a tap does not
    // bring it up. A gesture that used two fingers needs no hint.
    if (!isOverCamera || tookTwoFingers_ || Length(Global<Interface::MouseManager>().Track()) < ClickLimit()) return;
    Interface::HintControl::ShowText(Interface::HintType::Top, "HINT_CONTROL_TwoFingers");
}

bool CompassManager::OnWheel(float wheel) {
    controller->Viewer().OnWheel(wheel);
    return true;
}

}  // namespace Tovu::Quenvar
