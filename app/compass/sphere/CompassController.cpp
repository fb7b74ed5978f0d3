/*
 * Moves the camera that looks at the sphere, from its middle or from outside, and turns touches
 * into a new view or into a calibration of the compass. The rotation comes from the device or from
 * the viewer that follows the fingers, and is blended while one takes over from the other.
 * OnUpdate advances the fades, sets the field of view, then turns and places the camera, and last
 * handles what depends on its direction. SetMode changes the view over time through SetInsideMode
 * and SetGyroCompassOn, which act at once. BuildCompass puts the scene together.
 */
#include "app/compass/sphere/CompassController.h"

#include <algorithm>
#include <cmath>

#include "app/compass/orientation/SceneCore.h"
#include "app/compass/sphere/Elements.h"
#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/device/PixelScale.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/LocationSensor.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"

// The view and its touches. What stands on the sphere is in CompassControllerItems.cpp.
namespace Tovu::Quenvar {

using Engine::Color;
using Engine::Global;
using Engine::Quaternion;
using Engine::SceneObject;
using Engine::Vector2;
using Engine::Vector3;
using MathLib::Curve;
using MathLib::QuaternionD;
using MathLib::Vector3D;
namespace MathEx = MathLib::MathEx;

namespace {

constexpr float kLongestStep = 0.033f;  // of a fade, however long the frame took
constexpr double kFieldOfView = 60;     // along the longer side of the screen

double HeightToWidth() {
    const Vector2 screen = Global<Engine::Screen>().Size();
    return static_cast<double>(screen.y) / screen.x;
}

float To180(float degrees) {
    return GyroCompassRotation::To180(degrees);
}

// Whether two fingers drag together. Where one of them stays behind they pinch, however little that one trembles.
bool AreTogether(const std::array<Vector2, 2>& ways) {
    constexpr double kSameWay = 10 * MathEx::Deg2Rad;
    // The braces matter: with a list `std::minmax` returns values, while with two arguments it
    // would return references to lengths that are already gone.
    const auto [shorter, longer] = std::minmax({Length(ways[0]), Length(ways[1])});
    // Ways of 10 and 6 pixels pass the first test, as 12 > 10; ways of 10 and 4 don't. Two fingers
    // at rest fail it as well, so no angle is taken of ways without length.
    return 2 * shorter > longer && Vector3D::Angle(ways[0], ways[1]) < kSameWay;
}

// From inside the sky moves with the finger, not against it.
Quaternion SeenFromInside(const Quaternion& rotation) {
    const Vector3 angles = rotation.EulerAngles();
    return Quaternion::Euler(-angles.x, -angles.y, 0);
}

}  // namespace

// --- The view

double CompassController::CameraFovByUniversal(double universalFov, double heightToWidth) {
    // The universal angle lies along the longer side of the screen, the camera's along its height.
    // On an upright screen they are the same. On a wide one the tangents relate like the sides: 60
    // degrees at a ratio of 0.5 become about 32.2.
    if (heightToWidth >= 1) return universalFov;
    return 2 * MathEx::Rad2Deg * std::atan(std::tan(universalFov / 2 * MathEx::Deg2Rad) * heightToWidth);
}

double CompassController::UniversalFovByCamera(double cameraFov, double heightToWidth) {
    // The inverse of CameraFovByUniversal: at a ratio of 0.5, 32.2 degrees become 60 again.
    if (heightToWidth >= 1) return cameraFov;
    return 2 * MathEx::Rad2Deg * std::atan(std::tan(cameraFov / 2 * MathEx::Deg2Rad) / heightToWidth);
}

double CompassController::CameraFovByUniversal(double universalFov) {
    return CameraFovByUniversal(universalFov, HeightToWidth());
}

double CompassController::UniversalFovByCamera(double cameraFov) {
    return UniversalFovByCamera(cameraFov, HeightToWidth());
}

void CompassController::OnCreate() {
    scaleFactor_ = PixelScale(1);
    aimSight->mainCamera = mainCamera;
    // Reads the camera's rotation and changes its perspective, so `mainCamera` must be set before.
    SwitchViewer();
    screenChanged_ = Global<Engine::Screen>().Changed.Subscribe([this] { UpdateDistance(); });
}

void CompassController::OnPause(bool /*paused*/) {
    // Both when the pause begins and when it ends.
    ResetCalibration();
}

void CompassController::SetInsideMode(bool value) {
    if (value == insideMode_) return;
    // Has to change before the calls below: SwitchViewer and SetUpperHalfOnly read it.
    insideMode_ = value;
    SwitchViewer();
    horizon->SetInsideMode(value);
    grid->SetInsideMode(value);
    poles[0]->SetActive(value);
    // Sets the value that is already there, because the ground and the nadir depend on the mode as
    // well.
    SetUpperHalfOnly(UpperHalfOnly());
    staticLines_.ForEach([&](auto& line) { line.Object().SetActive(!value); });
    dynamicLines_.ForEach([&](auto& line) { line.Object().SetActive(!value); });
    dynamicPoints_.ForEach([&](auto& point) { point.Object().SetActive(!(value && point.IsProjection())); });
    realityPlane->SetOpened(value);
    // Comes last, so that listeners find the whole scene switched.
    ModeChanged(value);
}

void CompassController::SetGyroCompassOn(bool value) {
    // Turning it on has no effect while the device's compass is off; `gyroCompassOn_` then stays
    // as it was. Callers must read the member and not rely on what they asked for.
    if (!value || Global<Engine::DeviceServices>().location.IsCompassOn()) gyroCompassOn_ = value;
    // The viewer takes over where the camera looks now, so that a finger goes on from there.
    CameraToViewer();
}

bool CompassController::UpperHalfOnly() const {
    // The global property is the only place where this is kept; there is no member beside it.
    return Global<Engine::GlobalProperties>().GetInt("_HalfSpace") > 0;
}

void CompassController::SetUpperHalfOnly(bool value) {
    Global<Engine::GlobalProperties>().SetInt("_HalfSpace", value ? 1 : 0);
    gradient->SetActive(insideMode_ && !value);
    poles[1]->SetActive(insideMode_ && !value);
}

void CompassController::SetAlpha(float value) {
    // The horizon's alpha stands for that of everything below. If it were set elsewhere, this call
    // could return and leave the rest behind.
    if (value == horizon->Alpha()) return;
    horizon->SetAlpha(value);
    grid->SetAlpha(value);
    aimSight->SetAlpha(value);
    milkyWay->SetAlpha(value);
    gradient->Get<Engine::MeshRenderer>()->OwnMaterial()->SetFloat("_Alpha", value);
    for (SceneObject* pole : poles) Horizon::AlphaToColor(*pole, value);
    const auto setAlpha = [value](auto& item) { item.SetAlpha(value); };
    aimArrows_.ForEach(setAlpha);
    trajectories_.ForEach(setAlpha);
    staticLines_.ForEach(setAlpha);
    dynamicLines_.ForEach(setAlpha);
    dynamicPoints_.ForEach(setAlpha);
    slidingPoints_.ForEach(setAlpha);
    staticPoints_.ForEach(setAlpha);
}

void CompassController::MirrorView() {
    if (insideMode_) return;
    const Vector3 angles = Quaternion(viewer_.userRotation).EulerAngles();
    // Swaps north and south and keeps the pitch: a yaw of 30 becomes 150, and a second call brings
    // 30 back.
    viewer_.userRotation = QuaternionD::EulerDeg(angles.x, 180 - angles.y, 0);
}

AzimuthAltitude CompassController::AzimuthAltitude() const {
    return DecartToAzimuthAltitude(mainCamera->Object().Rotation() * Vector3{0, 0, 1});
}

void CompassController::SwitchViewer() {
    viewer_.colliderRadius = 1;
    viewer_.axis = Vector3D::up;
    viewer_.SetUserTan(1);
    viewer_.baseFov = kFieldOfView;
    if (insideMode_) {
        // Equal limits leave no room to zoom from inside.
        viewer_.minUserTan = viewer_.maxUserTan = 1;
        viewer_.minCameraLift.reset();
    } else {
        viewer_.minUserTan = 0.5;
        viewer_.maxUserTan = 1.5;
        viewer_.minCameraLift = 0;
        // A camera that looked up looks down by the same angle.
        const Vector3 angles = mainCamera->Object().LocalRotation().EulerAngles();
        const float pitch = To180(angles.x);
        const float yaw = To180(angles.y);
        mainCamera->Object().SetLocalRotation(pitch < 0 ? Quaternion::Euler(-pitch, -yaw, 0)
                                                        : Quaternion::Euler(pitch, yaw, 0));
    }
    // The order matters: the distance needs `baseFov` from above, and CameraToViewer reads the
    // rotation that the camera has just been given.
    UpdateDistance();
    CameraToViewer();
    mainCamera->SetPerspective(static_cast<float>(CameraFovByUniversal(viewer_.FieldOfView())));
}

// From outside, the sphere leaves a margin on the shorter side of the screen.
void CompassController::UpdateDistance() {
    const auto [shorter, longer] = std::minmax({HeightToWidth(), 1.0});
    // The field of view lies along the longer side, so the distance grows with the ratio of the
    // sides. With a margin of 1.2, 60 degrees and sides of 1 to 2 it is 1.2 / 0.577 * 2, about
    // 4.16 radii.
    viewer_.cameraDistance =
        viewer_.colliderRadius *
        (insideMode_ ? 2 : margin_ / std::tan(viewer_.baseFov / 2 * MathEx::Deg2Rad) * longer / shorter);
}

void CompassController::SetPlace(double margin, Vector2 shift) {
    // Needs no further step, since ShiftPicture reads it in each update. The margin, however, goes
    // into the distance.
    shift_ = shift;
    if (margin == margin_) return;
    margin_ = margin;
    UpdateDistance();
}

void CompassController::ShiftPicture() const {
    // Starts afresh each time; otherwise the shifts of successive frames would add up.
    mainCamera->ResetProjection();
    if (insideMode_ || shift_ == Vector2{}) return;
    Engine::Matrix4x4 projection = mainCamera->ProjectionMatrix();
    for (int i = 0; i < 4; ++i) {
        // Adding a multiple of the last row moves the picture by that amount after the division by
        // w. The screen is 2 wide there, so a shift of 0.25 moves it by a quarter of the screen.
        projection.m[0][i] += 2 * shift_.x * projection.m[3][i];
        projection.m[1][i] += 2 * shift_.y * projection.m[3][i];
    }
    mainCamera->SetProjectionMatrix(projection);
}

Vector2 CompassController::Centered(Vector2 pos) const {
    const Vector2 screen = Global<Engine::Screen>().Size();
    // Undoes the shift for the viewer, so that the middle of the sphere is the middle of the
    // screen to it: with a shift of 0.25 on 1000 pixels, x = 600 becomes 350.
    return insideMode_ ? pos : pos - Vector2{shift_.x * screen.x, shift_.y * screen.y};
}

// From outside a finger only looks down: where the device looked up, by the same angle. Of a device that lies flat,
// what was up on the screen stays up.
void CompassController::CameraToViewer() {
    const Vector3 angles = mainCamera->Object().LocalRotation().EulerAngles();
    if (insideMode_) {
        // Negated because SeenFromInside negates the angles again on the way back to the camera.
        viewer_.userRotation = QuaternionD::EulerDeg(-angles.x, -angles.y, 0);
        return;
    }
    const double roll = angles.z * MathEx::Deg2Rad / 2;
    // The part of the roll that becomes a turn around the vertical. Looking straight down with a
    // roll of 40 degrees, it is the whole 40; looking at the horizon, it is 0.
    const double turn = 2 * std::atan2(std::sin(angles.x * MathEx::Deg2Rad) * std::sin(roll), std::cos(roll));
    viewer_.userRotation = QuaternionD::EulerDeg(std::abs(To180(angles.x)), angles.y - turn * MathEx::Rad2Deg, 0);
}

bool CompassController::SetMode(bool inside, bool gyro, float seconds, std::function<void()> completion) {
    // A fade between the views is not interrupted. On false nothing has changed, and `completion`
    // will not be called.
    if ((insideMode_ == inside && gyroCompassOn_ == gyro) || alphaAnimation_.Processing()) return false;
    const auto finishWith = [](MathLib::AnimatedFloat& animation, std::function<void()> last) {
        animation.OnFinish.Assign([&animation, last = std::move(last)] {
            const auto call = last;  // the event lets go of it
            // Cleared before the call and not after it: the call may set the next handler, as the
            // first half of the fade does for the second.
            animation.OnFinish.Clear();
            if (call) call();
        });
    };
    if (seconds <= 0) {
        SetInsideMode(inside);
        SetGyroCompassOn(gyro);
        if (completion) completion();
    } else if (inside == insideMode_) {
        const float from = gyroCompassOn_ ? 1.0f : 0.0f;
        // A turn that is under way goes on from where it stands, without a jump. This has to be
        // read before the animation stops and `gyroCompassOn_` changes.
        const float current = gyroAnimation_.Processing() ? gyroAnimation_.Current() : from;
        // Has to come before finishWith, which replaces the handler of whoever waited.
        gyroAnimation_.StopAnimation();  // who waited for it need not wait for ever
        finishWith(gyroAnimation_, std::move(completion));
        SetGyroCompassOn(gyro);
        // Goes by `gyroCompassOn_` and not by `gyro`, as SetGyroCompassOn may have refused.
        gyroAnimation_.StartAnimation(gyroCompassOn_ ? 1.0f : 0.0f, current, Curve::NonLinear, seconds);
    } else {
        finishWith(alphaAnimation_, [=, this, completion = std::move(completion)] {
            SetInsideMode(inside);
            SetGyroCompassOn(gyro);
            // At alpha 0 nobody sees the view turn, so this blend gets no length.
            gyroAnimation_.StartAnimation(gyroCompassOn_ ? 1.0f : 0.0f, 0, Curve::Linear, 0);
            finishWith(alphaAnimation_, completion);
            alphaAnimation_.StartAnimation(1, 0, Curve::NonLinear, seconds / 2);
        });
        // The target comes first, then the start: from 1 to 0 in the first half of the time. The
        // handler above switches the view there and fades back in during the second half.
        alphaAnimation_.StartAnimation(0, 1, Curve::NonLinear, seconds / 2);
    }
    return true;
}

void CompassController::OnUpdate() {
    // After a long stall a fade goes on by one short step instead of leaping to its end.
    const float time = std::min(kLongestStep, Global<Engine::Clock>().FrameTime());
    // First the fade: where it ends, the camera moves to the other view in the same frame.
    if (alphaAnimation_.Processing()) {
        const float alpha = alphaAnimation_.Update(time);
        realityPlane->SetColor(Color{1, 1, 1, 1}.WithAlpha(alpha));
        SetAlpha(alpha);
    }
    // What stands in the sky stands there in the picture of the camera, too.
    const double reach = std::tan(kFieldOfView / 2 * MathEx::Deg2Rad) / realityPlane->Overlength();
    viewer_.baseFov = 2 * MathEx::Rad2Deg * std::atan(reach);
    viewer_.Update();
    mainCamera->SetPerspective(static_cast<float>(CameraFovByUniversal(viewer_.FieldOfView())));
    // Only after SetPerspective, because it shifts the projection that results from the new field
    // of view.
    ShiftPicture();

    const Quaternion byDevice = SceneCore::GyroCompass().OutputRotation();
    auto byHand = Quaternion(viewer_.Rotation());
    if (insideMode_) byHand = SeenFromInside(byHand);
    Quaternion rotation = gyroCompassOn_ ? byDevice : byHand;
    // Both rotations are taken anew in each frame, so the blend follows the device and the finger
    // while it runs: 0 is the hand's, 1 the device's.
    if (gyroAnimation_.Processing()) rotation = Engine::Slerp(byHand, byDevice, gyroAnimation_.Update(time));

    SceneObject& eye = mainCamera->Object();
    eye.SetLocalRotation(rotation);
    // From outside the camera steps back along its own view, so the target stays straight ahead
    // whatever the rotation.
    const Vector3 back = insideMode_ ? Vector3{} : Vector3{0, 0, -static_cast<float>(viewer_.cameraDistance)};
    eye.SetPosition(targetObject->Position() + rotation * back);

    // Read after the camera has turned, so that the sliding points follow this frame's direction.
    // The method of the same name hides the type here, hence the `Quenvar::`.
    const Quenvar::AzimuthAltitude direction = AzimuthAltitude();
    slidingPoints_.ForEach(
        [&](DynamicPoint& point) { point.SetToNearest(*ServiceProvider::SkyDataProvider(), direction); });
    ArrangeTexts();
}

// --- Touch

void CompassController::OnClick(Vector2 pos) {
    if (OnClickEvent.Empty()) return;
    const Quenvar::AzimuthAltitude place = DecartToAzimuthAltitude(mainCamera->ScreenRay(pos).direction);
    OnClickEvent(place.azimuth, place.altitude);
}

double CompassController::AzimuthShift(const Vector3D& mousePosition, const Vector3D& mouseShift) const {
    const double tan = std::tan(mainCamera->FieldOfView() / 2 * MathEx::Deg2Rad);
    const auto& screen = Global<Engine::Screen>();
    // The azimuth under a point of the screen, counted from the z axis, in radians.
    const auto azimuth = [&](const Vector3D& pos) {
        const Vector3D direction =
            MathEx::ScreenToWorldPoint(pos, mainCamera->Object().Rotation(), tan, {screen.Width(), screen.Height()});
        return std::atan2(direction.x, direction.z);
    };
    // Where the fingers were minus where they are, along the width only. Folding is needed where
    // `atan2` jumps: from 179 to -179 degrees the difference is 358, which stands for -2.
    return MathEx::ToPi(azimuth(mousePosition - Vector3D{mouseShift.x, 0, 0}) - azimuth(mousePosition));
}

void CompassController::OnMove2(const std::array<Vector2, 2>& pos, const std::array<Vector2, 2>& deltaPos) {
    // Summed up over the whole gesture, so that the trembling of a single frame doesn't decide
    // whether the fingers go together.
    for (std::size_t i = 0; i < ways_.size(); ++i) ways_[i] += deltaPos[i];
    // Calibration needs the view from inside with the compass on, since there the device sets the
    // direction. The viewer below gets the move in either case.
    if (insideMode_ && gyroCompassOn_ && AreTogether(ways_)) {
        const double shift = AzimuthShift((pos[0] + pos[1]) / 2.0f, (deltaPos[0] + deltaPos[1]) / 2.0f);
        SceneCore::GyroCompass().OnMouseCalibrate(static_cast<float>(shift * MathEx::Rad2Deg));
        CalibrationStatusEvent(true);
    }
    // The positions are centred, but the ways are differences, which a shift doesn't change.
    viewer_.OnMove2({Centered(pos[0]), Centered(pos[1])}, deltaPos);
}

// The view may have changed under the fingers.
void CompassController::OnEnd() {
    SceneCore::GyroCompass().StopMouseCalibration();
    // The next gesture has to be judged by its own ways.
    ways_ = {};
    viewer_.OnEnd();
}

float CompassController::CalibrationDelta() const {
    return SceneCore::GyroCompass().CalibrationDelta();
}

void CompassController::ResetCalibration() {
    SceneCore::GyroCompass().ResetCalibration();
    // Takes back the true that OnMove2 reports when a calibration begins.
    CalibrationStatusEvent(false);
}

// --- The scene

void BuildCompass(SceneObject& object) {
    // Comes first because the camera's mask below is made from this layer.
    object.SetLayerOfSubtree(Engine::LayerByName(Interface::BaseInterface::WorldLayer));
    object.Add<SceneCore>();

    SceneObject& eye = object.AddChild("Camera");
    eye.SetLocalRotation(Quaternion::Euler(30, 180, 0));  // from the north, to the south
    auto& camera = eye.Add<Engine::Camera>();
    camera.SetDepth(-1);
    camera.SetRange(0.01f, 100);
    camera.SetLayers(Engine::LayerMask(object.Layer()));
    camera.SetBackground(Global<Interface::Styles>().ColorByKey("ScreenBackground"));

    // The fields are filled after Add, while OnCreate already uses the camera and the sight: it
    // must not run before they are set.
    auto& sphere = object.Add<CompassController>();
    sphere.mainCamera = &camera;
    sphere.targetObject = &object;
    SceneObject& horizon = object.Instantiate(Elements::BuildHorizon, "Horizon");
    sphere.horizon = horizon.Get<Horizon>();
    sphere.grid = object.Instantiate(Elements::BuildGrid, "Grid").Get<Grid>();
    sphere.milkyWay = object.Instantiate(Elements::BuildMilkyWay, "Milky Way").Get<MilkyWay>();
    sphere.gradient = &object.Instantiate(Elements::BuildGradient, "Ground");
    sphere.poles = {&object.Instantiate(Elements::BuildZenith, "Zenith"),
                    &object.Instantiate(Elements::BuildNadir, "Nadir")};
    // SetInsideMode and SetUpperHalfOnly show these when the view goes inside.
    for (SceneObject* insideOnly : {sphere.gradient, sphere.poles[0], sphere.poles[1]}) insideOnly->SetActive(false);
    sphere.linesFolder = &object.AddChild("Lines");
    sphere.pointsFolder = &object.AddChild("Points");
    sphere.arrowsFolder = &object.AddChild("Arrows");
    sphere.aimSight = object.Instantiate(Elements::BuildAimSight, "Aim sight").Get<AimSight>();
    sphere.aimSight->Object().SetActive(false);
    sphere.realityPlane = &object.AddChild("Reality").Add<RealityPlane>();
    sphere.realityPlane->mainCamera = &camera;
}

}  // namespace Tovu::Quenvar
