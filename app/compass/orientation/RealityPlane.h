#pragma once

#include <functional>
#include <memory>

#include "engine/Engine.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace Tovu {

// The live picture of the device's rear camera, behind the sky that another camera draws. It covers the screen, however
// the device is held. Set `mainCamera` before it is created:
//
//   reality.TryToOpen([&](bool allowed) { if (allowed) reality.SetOpened(true); });
class RealityPlane : public Engine::Component {
public:
    // The sky's. While the picture is open it leaves the colours of the screen as they are.
    Engine::Ref<Engine::Camera> mainCamera;
    // No camera can be used: there is none, or the person does not allow it. Whoever tells the person calls
    // `completion` once they have seen it.
    using CompletionHandler = std::function<void()>;
    std::function<void(CompletionHandler completion)> CameraUnavailable;

    bool Opened() const { return picture_ != nullptr; }
    void SetOpened(bool opened);
    // How much longer the picture is than the screen that it covers: more than 1 where the screen is the squarer one.
    float Overlength() const { return overlength_; }
    // Asks for the person's permission where it is missing, and answers whether there is one.
    void TryToOpen(std::function<void(bool success)> completion);
    // Tints the picture, or lets it fade.
    void SetColor(const Engine::Color& color);
    void ShowAlert();

    void OnCreate() override;
    void OnUpdate() override;

private:
    void TurnCameraOn();
    void TurnCameraOff();
    void UpdateState();

    Engine::Ref<Engine::Camera> realityCamera_;
    Engine::Ref<Engine::MeshRenderer> quad_;
    std::shared_ptr<Engine::CameraPicture> picture_;
    float overlength_ = 1;
};

}  // namespace Tovu
