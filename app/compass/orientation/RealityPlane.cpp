/*
 * Shows the picture of the device's rear camera behind the scene. A second, orthographic camera
 * draws it on a rectangle in a layer of its own, and the main camera then clears only depth and
 * draws over it. Permission and opening are separate steps: TryToOpen asks, SetOpened switches.
 * While the picture is open, each frame fits it to the screen again.
 */
#include "app/compass/orientation/RealityPlane.h"

#include <algorithm>

#include "common/foundation/device/DeviceCamera.h"
#include "common/interface/control/BaseInterface.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/device/CameraPicture.h"
#include "engine/device/DeviceServices.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"

namespace Tovu {
namespace {

using Engine::Global;
using Engine::SceneObject;

constexpr int kPictureWidth = 1280;
constexpr int kPictureHeight = 720;

}  // namespace

void RealityPlane::OnCreate() {
    const int layer = Engine::LayerByName(Interface::BaseInterface::BackdropLayer);
    SceneObject& eye = Object().AddChild("Reality camera");
    eye.SetActive(false);
    realityCamera_ = &eye.Add<Engine::Camera>();
    // The rectangle and this camera are both children of this object and neither is moved, so the
    // range has to reach to both sides of zero.
    realityCamera_->SetRange(-1, 1);
    realityCamera_->SetLayers(Engine::LayerMask(layer));

    SceneObject& picture = Object().AddChild("Picture");
    picture.SetActive(false);
    picture.SetLayer(layer);
    quad_ = &picture.Add<Engine::MeshRenderer>();
    quad_->SetMaterial(std::make_shared<Engine::Material>("Tint"));

    if (!mainCamera) return;
    // Without this the main camera would draw the rectangle as well, as an object in its own view.
    mainCamera->SetLayers(mainCamera->Layers() & ~Engine::LayerMask(layer));
    realityCamera_->SetBackground(mainCamera->Background());
    realityCamera_->SetDepth(mainCamera->Depth() - 1);
}

void RealityPlane::SetOpened(bool opened) {
    if (opened == Opened()) return;
    opened ? TurnCameraOn() : TurnCameraOff();
}

// Only settles the permission and opens nothing. The completion may run before this returns, and a
// missing camera service counts as a refusal.
void RealityPlane::TryToOpen(std::function<void(bool success)> completion) {
    auto* camera = Initializer::ServiceInitializer::Instance<DeviceCamera>();
    if (Opened() || (camera && camera->IsAuthorizationGranted())) {
        completion(true);
        return;
    }
    // The answer can come late, so the plane is checked before its alert, while the completion
    // hears the result in either case.
    const auto answer = [self = Engine::Ref(this), completion = std::move(completion)](bool granted) {
        completion(granted);
        if (!granted && self) self->ShowAlert();
    };
    camera ? camera->RequestAuthorization(answer) : answer(false);
}

void RealityPlane::ShowAlert() {
    if (CameraUnavailable) CameraUnavailable([] { Engine::Log::Info("ShowSettingsAlert"); });
}

void RealityPlane::SetColor(const Engine::Color& color) {
    if (quad_) quad_->OwnMaterial()->SetColor("_Color", color);
}

void RealityPlane::TurnCameraOn() {
    Engine::Cameras& cameras = Global<Engine::DeviceServices>().cameras;
    // The first camera that does not face the front. If there is none, picture_ stays empty and
    // the alert follows.
    const auto rear = std::ranges::find(cameras.List(), false, &Engine::Cameras::Camera::isFrontFacing);
    if (rear != cameras.List().end()) picture_ = cameras.Open(rear->name, kPictureWidth, kPictureHeight);
    if (!picture_) {
        ShowAlert();
        return;
    }
    Engine::Log::Info("RealityPlane: " + rear->name);
    quad_->OwnMaterial()->SetMainTexture(picture_->GetTexture());
    quad_->Object().SetActive(true);
    realityCamera_->Object().SetActive(true);
    // A full clear would wipe out the picture that the other camera has just drawn; TurnCameraOff
    // brings the colour back.
    if (mainCamera) mainCamera->SetClear(Engine::ClearMode::DepthOnly);
    UpdateState();
}

void RealityPlane::TurnCameraOff() {
    picture_ = nullptr;
    overlength_ = 1;
    quad_->OwnMaterial()->SetMainTexture(nullptr);
    quad_->Object().SetActive(false);
    realityCamera_->Object().SetActive(false);
    if (mainCamera) mainCamera->SetClear(Engine::ClearMode::Color);
}

void RealityPlane::OnUpdate() {
    // Repeated because the size of the screen and the rotation of the picture can change while it
    // is open.
    if (Opened()) UpdateState();
}

// Long side against long side: the picture covers the screen, and what is too much lies outside.
void RealityPlane::UpdateState() {
    const Engine::Vector2 screen = Global<Engine::Screen>().Size();
    // Half the height of the screen makes one unit one pixel, so the rectangle below can be
    // measured in pixels.
    realityCamera_->SetOrthographic(screen.y / 2);
    const Engine::Texture& texture = *picture_->GetTexture();
    const Engine::Vector2 size{static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
    const auto [screenShort, screenLong] = std::minmax({screen.x, screen.y});
    const auto [pictureShort, pictureLong] = std::minmax({size.x, size.y});
    // The larger ratio covers both sides. A 1536 by 2048 screen and a 1280 by 720 picture give 1.6
    // and 2.13, so 2.13 wins.
    const float scale = std::max(screenLong / pictureLong, screenShort / pictureShort);
    // How far the long side of the picture reaches beyond that of the screen: 1.33 in this
    // example, and 1 where the long sides decide the scale.
    overlength_ = scale * pictureLong / screenLong;
    quad_->GetMesh().SetRectangle(size * scale);
    SceneObject& object = quad_->Object();
    object.SetLocalRotation(Engine::Quaternion::AngleAxis(static_cast<float>(-picture_->Rotation()), {0, 0, 1}));
    // The scale acts before the rotation, so a mirrored picture is flipped along its own height,
    // however it is turned.
    object.SetLocalScale({1, picture_->IsMirrored() ? -1.0f : 1.0f, 1});
}

}  // namespace Tovu
