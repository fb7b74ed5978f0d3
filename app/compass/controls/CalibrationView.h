#pragma once

#include <optional>

#include "app/compass/orientation/GyroCompassRotation.h"
#include "app/compass/sphere/Horizon.h"
#include "common/interface/display/SpriteBase.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/panels/Panel.h"
#include "common/interface/panels/PanelAnimator.h"
#include "engine/Engine.h"

namespace Tovu::Quenvar {

// Shows how far the device's compass can be trusted, and where it says north is, while the person waves the device to
// calibrate it.
class CalibrationView : public Interface::Panel {
public:
    static constexpr const char* Path = "Menu/CalibrationView";  // for a PanelManager

    // What its template sets; see BuildCalibrationView.
    Engine::Ref<Interface::PanelAnimator> animator;
    Engine::Ref<Interface::Sprite> compassRoot;  // a square with the picture of the compass
    Engine::Ref<Interface::SpriteText> angle;
    Engine::Ref<Interface::SpriteText> sensorLabel;
    Engine::Ref<Interface::SpriteText> sensorValue;
    Engine::Template compassTemplate;  // with a Horizon

    std::string ClassName() const override { return "CalibrationView"; }

    // None hides the line.
    void UpdateText(std::optional<GyroCompassRotation::AccuracyType> accuracy);

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnLayout() override;

protected:
    void UpdateAppearanceProgress(float progress) override;

private:
    void DrawCompass();

    Engine::Ref<Engine::SceneObject> stage_;  // where the drawing stands, with a camera of its own
    Engine::Ref<Engine::Camera> camera_;
    Engine::Ref<Horizon> compass_;
    std::optional<GyroCompassRotation::AccuracyType> lastAccuracy_;
};

void BuildCalibrationView(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar
