/*
 * Shows the sphere of the sky with a clock of its own that runs through one day again and again,
 * under buttons that add, remove and switch what the sphere shows. On each frame CompassTest moves
 * the clock, hands the moment to the compass, draws both columns of buttons and then lets the
 * gestures have what is left. The toggles keep no state: they ask the compass what is there and
 * take their text and their action from the answer. A tap on the sphere ends in Mark, which labels
 * the place.
 */
#include "gallery/app/CompassTestScene.h"

#include <fmt/format.h>

#include <functional>

#include "app/compass/sphere/CompassController.h"
#include "app/compass/sphere/Elements.h"
#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/device/PixelScale.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/host/Overlay.h"
#include "engine/math/Random.h"
#include "gallery/app/MouseController.h"
#include "gallery/app/ViewChoice.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Color;
using Engine::Global;

constexpr float kWidth = 150;
constexpr float kHeight = 50;
constexpr float kTop = 200;  // below the buttons of the views
constexpr int kFontSize = 22;
constexpr float kSeconds = 2;
constexpr float kTremble = 8;  // points, of a finger that taps

// BuildCompassTestScene assigns compass right after adding this component, and OnStart uses it at
// once, so OnStart has to come later than that assignment. OnStart in turn creates sunThere_,
// which Mark and the button Remove All rely on.
class CompassTest : public Engine::Component {
public:
    CompassController* compass = nullptr;

    void OnStart() override {
        // A hundredth of a day per second, so an hour of the sky passes in about 4 seconds.
        clock_.SetJdSpeed(0.01);
        compass->SetUpperHalfOnly(false);
        ObjectViewer& viewer = compass->Viewer();
        // The handlers keep hold of the viewer and the compass beyond OnStart, so both have to
        // live as long as gestures_ calls them.
        gestures_.OnBeginEvent.Add([&](Engine::Vector2 pos) {
            viewer.StopAnimation();
            viewer.OnBegin(pos);
        });
        gestures_.OnMoveEvent.Add(
            [&](Engine::Vector2 pos, Engine::Vector2 delta, float) { viewer.OnMove(pos, delta); });
        gestures_.OnSlideEvent.Add(
            [&](Engine::Vector2 pos, Engine::Vector2 delta, float) { viewer.OnSlide(pos, delta); });
        gestures_.OnWheelEvent.Add([&](float wheel) { viewer.OnWheel(wheel); });
        gestures_.OnEndEvent.Add([this] { compass->OnEnd(); });
        gestures_.OnMove2Event.Add([this](const auto& pos, const auto& delta) { compass->OnMove2(pos, delta); });
        gestures_.OnClickEvent.Add([this](Engine::Vector2 pos, float distance) {
            // At a scale of 2, a path of up to 16 still counts as a tap.
            if (distance > kTremble * PixelScale(1)) return;  // it has turned the view
            // In the inside mode the tap is handed to the compass, and what it reports by
            // OnClickEvent is marked by the handler below. From outside, the viewer looks for the
            // point of the sphere under the finger, and a tap that finds none marks nothing.
            if (compass->InsideMode()) return compass->OnClick(pos);
            if (const auto touched = compass->Viewer().ScreenToVertex(pos)) Mark(DecartToAzimuthAltitude(*touched));
        });
        compass->OnClickEvent.Add([this](float azimuth, float altitude) { Mark({azimuth, altitude}); });
        // Built straight into the folder of points and not by one of the compass's Add methods, so
        // this class holds the reference and shows and hides it. It stays inactive until Mark
        // gives it an azimuth.
        Engine::SceneObject& object = compass->pointsFolder->Instantiate(Elements::BuildPoint, "Sun there");
        Elements::MaterialOf(object).SetFloat("_Width", 24);
        Elements::MaterialOf(object).SetColor("_Color", colors_.SunColor());
        sunThere_ = &object.Add<DynamicPoint>();
        sunThere_->Init(Sky(), Sky().SunDataCalculator(), false);
        object.SetActive(false);
    }

    void OnUpdate() override {
        // Read anew on each frame, so that what a button adds starts from the present day. The
        // loop takes whole days off the clock and keeps the time of day: from 3.25 days after the
        // beginning of day_ it steps back three times, to 0.25.
        day_ = Sky().CurrentDayParam();
        clock_.Update(Global<Engine::Clock>().FrameTime());
        while (clock_.Jd() > day_.Jd + 1) clock_.SetJd(clock_.Jd() - 1);
        compass->SetParams(Now());
        DrawLeftPanel();
        DrawRightPanel();
        choice_.Update(*compass, kSeconds);
        gestures_.Update();  // the buttons have taken their touches
    }

private:
    static const SkyDataProvider& Sky() { return *ServiceProvider::SkyDataProvider(); }
    SkyParams Now() const { return {clock_.Jd(), day_}; }

    bool Button(float column, const std::string& text, float width = kWidth) {
        return Global<Engine::Overlay>().Button({column, row_, width - 2, kHeight - 2}, text, kFontSize);
    }
    // The caller passes what the compass says at this moment, and that decides both the sign
    // before the text and which function a press calls. That function runs before Toggle returns,
    // so callers may capture their locals by reference. The row moves on without a press too,
    // which keeps the column from jumping.
    void Toggle(const std::string& text, bool isThere, const std::function<void()>& add,
                const std::function<void()>& remove) {
        if (Button(0, (isThere ? "- " : "+ ") + text)) isThere ? remove() : add();
        row_ += kHeight;
    }

    // A tap tells which place of the sky that is, and shows where the Sun passes over or under it.
    void Mark(const AzimuthAltitude& place) {
        // The old mark goes first, so that only the last tap stays on the sphere. An azimuth of
        // 123.6 and an altitude of 45.2 are written as 124° 45°.
        compass->RemoveStaticPoint("touched");
        compass->AddStaticPoint("touched", place.azimuth, place.altitude, 12, {1, 1, 1, 1},
                                fmt::format("{:.0f}° {:.0f}°", place.azimuth, place.altitude));
        sunThere_->Object().SetActive(true);
        sunThere_->SetToAzimuth(Sky(), place.azimuth);
    }

    // One name serves things of several kinds, as each kind has its own Add, Contains and Remove:
    // "sun" can be a trajectory, a point and a line at once. Two things of one kind need different
    // names, hence the endings in "sun proj" and "sun shadow".
    void DrawLeftPanel() {
        row_ = kTop;
        const std::string sun = "sun";
        const std::string moon = "moon";
        AddBody(sun, Sky().SunDataCalculator(), 24, colors_.SunColor(), colors_.SunVolumeColor(),
                colors_.SunArrowColor(), [this](double altitude) { return colors_.SunColor(altitude); });
        // The Moon comes round about 50 minutes later each day, so it gets 25 hours where the Sun
        // has 24.
        AddBody(moon, Sky().MoonDataCalculator(), 25, colors_.MoonColor(), colors_.MoonVolumeColor(),
                colors_.MoonArrowColor(), [this](double altitude) { return colors_.MoonColor(altitude); });
        Toggle(
            "sliding " + sun, compass->ContainsSlidingPoint(sun),
            [&] {
                compass->AddSlidingPoint(sun, Sky().SunDataCalculator(), 15, {1, 1, 1, 1}, sun);
            },
            [&] { compass->RemoveSlidingPoint(sun); });
        Toggle(
            "lines of " + sun, compass->ContainsStaticLine(sun), [&] { compass->AddStaticLinesOfSun(sun, day_, 2); },
            [&] { compass->RemoveStaticLine(sun); });
        Toggle(
            "lines of " + moon, compass->ContainsStaticLine(moon),
            [&] { compass->AddStaticLinesOfMoon(moon, day_, 2); }, [&] { compass->RemoveStaticLine(moon); });
        AddMovingLine("line " + sun, sun, false, colors_.SunLineColor());
        AddMovingLine("sh", sun + " shadow", true, colors_.SunShadowColor());
        Toggle(
            "random", compass->ContainsStaticPoint("random"), [&] { AddRandomPoint(); },
            [&] { compass->RemoveStaticPoint("random"); });
    }

    void AddBody(const std::string& name, const BasicPositionDataCalculator& body, int hours, const Color& color,
                 const Color& volumeColor, const Color& arrowColor, const ColorDelegate& coloring) {
        Toggle(
            "traj " + name, compass->ContainsTrajectory(name),
            [&] { compass->AddTrajectory(name, body, day_, 1, 4, coloring); },
            [&] { compass->RemoveTrajectory(name); });
        // The point and its arrow come and go together, so asking for the point alone tells the
        // state of both.
        const auto add = [&] {
            compass->AddDynamicPoint(name, body, false, Now(), 15, color, volumeColor, name);
            compass->AddArrow(name, body, 0.055f, arrowColor);
        };
        const auto remove = [&] {
            compass->RemoveDynamicPoint(name);
            compass->RemoveArrow(name);
        };
        Toggle(name, compass->ContainsDynamicPoint(name), add, remove);
        const std::string projection = name + " proj";
        Toggle(
            name + " pr", compass->ContainsDynamicPoint(projection),
            [&] { compass->AddDynamicPoint(projection, body, true, Now(), 15, color); },
            [&] { compass->RemoveDynamicPoint(projection); });
        const std::string points = name + " hours";
        Toggle(
            "hours " + name, compass->ContainsStaticPoint(points),
            [&] { compass->AddPointsOfHours(points, body, day_, hours, 12, color); },
            [&] { compass->RemoveStaticPoint(points); });
    }

    void AddMovingLine(const std::string& text, const std::string& name, bool isShadow, const Color& color) {
        Toggle(
            text, compass->ContainsDynamicLine(name),
            [&] { compass->AddDynamicLine(name, Sky().SunDataCalculator(), isShadow, Now(), 2, color); },
            [&] { compass->RemoveDynamicLine(name); });
    }

    void AddRandomPoint() {
        auto& random = Global<Engine::Random>();
        compass->AddStaticPoint("random", static_cast<float>(random.Next(360)), static_cast<float>(random.Next(90)), 12,
                                {1, 1, 1, 1});
    }

    // Begins at the right edge: on a screen 1000 wide, x is 850 and the two columns of modes stand
    // at 700 and 850. Their rows lie at 40 and 110, above kTop, where the single column starts.
    void DrawRightPanel() {
        const float x = Global<Engine::Screen>().Size().x - kWidth;
        const auto next = [this] { row_ += kHeight; };
        row_ = 40;
        for (const bool isInside : {true, false}) {
            float column = x - kWidth;
            for (const bool isGyro : {true, false}) {
                const std::string text = (isInside ? "Inside" : "Table") + std::string(isGyro ? "+" : "-");
                // A press only hands the wish to choice_, whose Update follows later in the same
                // frame. The line under the text goes by what the compass reports, not by what was
                // pressed.
                if (Button(column, text)) choice_.Choose(isInside, isGyro);
                if (compass->InsideMode() == isInside && compass->GyroCompassOn() == isGyro) {
                    Global<Engine::Overlay>().Label({column, row_ + 25, kWidth, 25}, "______", kFontSize);
                }
                column += kWidth;
            }
            row_ += 70;
        }
        row_ = kTop;
        if (Button(x, compass->MilkyWayOn() ? "- Milky" : "+ Milky")) {
            compass->SetMilkyWayOn(!compass->MilkyWayOn());
            if (compass->MilkyWayOn()) compass->SetMilkyWayLabel("Milky Way", colors_.MilkyWayLabelColor());
        }
        next();
        if (Button(x, compass->MilkyWayOnlyCenter() ? "-" : "+", kWidth / 2)) {
            compass->SetMilkyWayOnlyCenter(!compass->MilkyWayOnlyCenter());
        }
        if (Button(x + kWidth / 2, compass->MilkyWayGalaxy() ? "-" : "+", kWidth / 2)) {
            compass->SetMilkyWayGalaxy(!compass->MilkyWayGalaxy());
        }
        next();
        if (Button(x, compass->GridOn() ? "- Grid" : "+ Grid")) compass->SetGridOn(!compass->GridOn());
        next();
        // The text names the grid that a press would bring, not the present one. The button for
        // the halves below does the same.
        if (Button(x, compass->IsGridEquatorial() ? "Az" : "Eq")) compass->SetGrid(!compass->IsGridEquatorial(), Now());
        next();
        if (Button(x, compass->UpperHalfOnly() ? "Both Halfs" : "Upper Half")) {
            compass->SetUpperHalfOnly(!compass->UpperHalfOnly());
        }
        next();
        if (Button(x, compass->AimSightOn() ? "- Aim Sight" : "+ Aim Sight")) {
            compass->SetAimSightOn(!compass->AimSightOn());
        }
        next();
        if (compass->GyroCompassOn()) {
            // The cast drops the fraction, so 12.9 is shown as 12. This row is there only with the
            // gyro compass, and moves those below it down by one.
            const auto delta = static_cast<int>(compass->CalibrationDelta());
            if (Button(x, "Delta: " + std::to_string(delta))) compass->ResetCalibration();
            next();
        }
        if (Button(x, "Remove All")) {
            compass->RemoveAll();
            sunThere_->Object().SetActive(false);
        }
        if (compass->InsideMode()) return;
        next();
        DrawFlights(x);
    }

    // To where the sphere is seen from.
    void DrawFlights(float x) {
        ObjectViewer& viewer = compass->Viewer();
        float column = x;
        // The four flights share the tilt of 30 degrees and the zoom of 1 and differ only in the
        // azimuth. The time is calculated for the same target that is flown to.
        for (const auto& [side, azimuth] :
             {std::pair("N", 0), std::pair("E", 90), std::pair("S", 180), std::pair("W", 270)}) {
            if (Button(column, side, kWidth / 4)) {
                const auto rotation = MathLib::QuaternionD::EulerDeg(30, azimuth, 0);
                viewer.AnimatedRotationAndZoom(rotation, 1, viewer.CalcTime(rotation, 1));
            }
            column += kWidth / 4;
        }
        row_ += kHeight;
        const double farthest = ObjectViewer::MaxGoodTan(viewer.maxUserTan, viewer.baseFov);
        if (Button(x, "Near", kWidth / 2)) viewer.AnimatedZoom(viewer.minUserTan, viewer.CalcTime(viewer.minUserTan));
        if (Button(x + kWidth / 2, "Far", kWidth / 2)) viewer.AnimatedZoom(farthest, viewer.CalcTime(farthest));
        row_ += kHeight;
        if (Button(x, "Reset")) viewer.AnimatedReset(true);
    }

    SkyParams day_;
    CompassColors colors_;
    Sky::TimeManager clock_;
    MouseController gestures_;
    ViewChoice choice_;
    Engine::Ref<DynamicPoint> sunThere_;
    // Top of the next row. Both panels use it, and each sets it anew before drawing.
    float row_ = 0;
};

}  // namespace

void BuildCompassTestScene(Engine::SceneObject& root) {
    root.Add<ServiceProvider>();
    auto* compass = root.Instantiate(BuildCompass, "Sky").Get<CompassController>();
    compass->SetMilkyWayOn(false);
    root.Instantiate([&](Engine::SceneObject& object) { object.Add<CompassTest>().compass = compass; }, "Test");
}

}  // namespace Tovu::Quenvar
