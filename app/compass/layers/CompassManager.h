#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "app/compass/orientation/ARTarget.h"
#include "app/compass/sphere/CompassController.h"
#include "app/core/providers/TableKind.h"
#include "common/interface/control/Control.h"

namespace Tovu::Quenvar {

// Decides what the sphere of the sky shows: twelve layers that the person turns on and off, which outlast the process.
// It covers the screen behind everything else, so that the fingers turn the sphere.
//
//   layers.KindStateLoaded.Add([](TableKind kind, bool on) { ... });  // once for each at the start
//   layers.SetKind(TableKind::Sun_GoldenHour, true);
class CompassManager : public Interface::Control {
public:
    // What a scene sets.
    CompassController* controller = nullptr;
    Engine::Ref<UI::Controls::ARTarget> arTarget;  // shown from inside; may be none
    std::vector<TableKind> defaultEnabledKinds;    // until somebody chooses
    float sunCurrentPointSize = 15;
    float sunPointSize = 12;
    float moonCurrentPointSize = 15;
    float moonPointSize = 12;
    float eventPointSize = 8;

    Engine::Event<TableKind, bool> KindStateLoaded;
    // Somebody asks when a body will stand where the device is aimed: at this altitude and azimuth.
    Engine::Event<UI::Controls::ARButtonType, float, float> ARTargetButtonClick;
    // There is no picture of the device's camera. Whoever tells the person calls the completion.
    Engine::Event<const RealityPlane::CompletionHandler&> CameraUnavailable;

    bool IsKindEnabled(TableKind kind) const;
    void SetKind(TableKind kind, bool value);
    // Brings the sphere into line with one layer, or with all.
    void UpdateKindState(TableKind kind);
    void UpdateAll();

    void LoadStates();
    void SaveStates() const;
    static std::string StateKey(TableKind kind);

    void OnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override { subscriptions_.clear(); }
    void OnStart() override { LoadStates(); }
    void OnUpdate() override;
    void OnPause(bool paused) override;

    void OnBegin(Engine::Vector2 pos) override {
        tookTwoFingers_ = false;
        controller->OnBegin(pos);
    }
    void OnEnd() override { controller->OnEnd(); }
    void OnClick(Engine::Vector2 pos) override { controller->OnClick(pos); }
    void OnMove(Engine::Vector2 pos, Engine::Vector2 delta) override;
    void OnMove2(const std::array<Engine::Vector2, 2>& pos, const std::array<Engine::Vector2, 2>& delta) override {
        tookTwoFingers_ = true;
        controller->OnMove2(pos, delta);
    }
    void OnSlide(Engine::Vector2 pos, Engine::Vector2 delta, float /*time*/) override {
        controller->OnSlide(pos, delta);
    }
    bool OnWheel(float wheel) override;

private:
    // What the layers of the Sun and the Moon have in common.
    struct Body {
        std::string key;
        const BasicPositionDataCalculator& calculator;
        std::string name;
        float currentSize;
        float size;
        bool hasNextMidnight;
        Engine::Color volumeColor;
        Engine::Color arrowColor;
        ColorDelegate coloring;
    };
    Body Sun() const;
    Body Moon() const;

    void ShowCurrent(const Body& body, TableKind kind);
    void ShowSunShadow();
    void ShowDay(const Body& body, TableKind kind);
    void ShowLight(TableKind kind);
    void ShowMilkyWay();
    void ShowMilkyWayDay();
    void ShowArrow(const std::string& key, const BasicPositionDataCalculator& calculator, bool isOn,
                   const Engine::Color& color);
    // A point on the horizon and, from outside, a line to it. A date of 0 stands for what does not happen that day.
    void ShowEvent(const std::string& key, const BasicPositionDataCalculator& calculator, double jd);

    CompassColors colors_;
    std::string sunName_;
    std::string moonName_;
    std::string milkyWayName_;
    std::array<std::optional<bool>, static_cast<std::size_t>(TableKind::Count) + 1> kinds_;
    SkyParams shown_;
    bool tookTwoFingers_ = false;  // the present touch, of which one may be left
    std::vector<Engine::Subscription> subscriptions_;
};

}  // namespace Tovu::Quenvar
