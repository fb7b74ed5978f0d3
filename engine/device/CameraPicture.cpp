/*
 * Draws a landscape into a texture as a camera held like the simulated device would see it. Frame
 * beginnings check whether the next picture is due and then call Draw, which turns the device's
 * attitude, its place and the time into vectors of the material. If these equal the vectors of the
 * last picture, nothing is drawn. When the graphics lose their pictures that record is emptied, so
 * the next due picture is drawn even if nothing has moved.
 */
#include "engine/device/CameraPicture.h"

#include <cmath>
#include <numbers>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/Heavens.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/render/Graphics.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

constexpr double kSecondsPerPicture = 1 / 30.0;
constexpr double kTolerance = 1e-3;  // for frames that come a little early
constexpr double kSkyStep = 1e-4;    // days in which the sky turns by a pixel

}  // namespace

CameraPicture::CameraPicture(const Cameras::Camera& camera, int width, int height)
    : camera_(camera),
      picture_(std::make_shared<RenderTexture>(width, height)),
      frameBegins_(Global<Scene>().FrameBegins.Subscribe([this] {
          const double now = Global<Clock>().RunningTime();
          // The next time counts from this frame, so a long pause is not made up for by extra
          // pictures. After one at 1.000 s a frame at 1.0325 draws again, one at 1.017 does not.
          if (now + kTolerance < nextTime_) return;
          nextTime_ = now + kSecondsPerPicture;
          Draw();
      })),
      picturesLost_(Global<Graphics>().PicturesLost.Subscribe([this] { shown_ = {}; })) {}

CameraPicture::~CameraPicture() = default;

std::shared_ptr<Texture> CameraPicture::GetTexture() const {
    return picture_;
}

int CameraPicture::Rotation() const {
    // The longer side of the picture lies along the longer one of the device.
    switch (Global<Screen>().Orientation()) {
        case ScreenOrientation::LandscapeLeft:
            return 0;
        case ScreenOrientation::LandscapeRight:
            return 180;
        case ScreenOrientation::PortraitUpsideDown:
            return 270;
        case ScreenOrientation::Portrait:
            break;
    }
    return 90;
}

void CameraPicture::Draw() {
    const SimulatedDevice::Answers& answers = Global<SimulatedDevice>().answers;
    const Quaternion& held = answers.attitude;
    // The tangent of half the angle: 90 degrees give 1, and a picture of 640 by 480 then has 0.75
    // across.
    const float reach = std::tan(camera_.fieldOfView * std::numbers::pi_v<float> / 360);
    const float across = reach * static_cast<float>(picture_->Height()) / static_cast<float>(picture_->Width());
    const float side = camera_.isFrontFacing ? -1.0f : 1.0f;
    const auto set = [&](PropertyName name, const Vector3& world) {
        landscape_.SetVector(name, {world.x, world.y, world.z, 0});
    };
    set("_Forward", held * Vector3{0, 0, -side});
    set("_Right", held * Vector3{0, -reach, 0});
    set("_Up", held * Vector3{camera_.isMirrored ? -side * across : side * across, 0, 0});

    // Cut to steps of 8.64 seconds, so that a device at rest gives equal values below and spares
    // the drawing.
    const Heavens above(answers.place, std::floor(Global<Clock>().JulianDate() / kSkyStep) * kSkyStep);
    const auto latitude = static_cast<float>(answers.place.latitude * std::numbers::pi / 180);
    set("_Sun", above.sun);
    set("_Moon", above.moon);
    set("_Observer", {std::sin(latitude), std::cos(latitude), above.siderealTime});
    if (landscape_.Values() == shown_) return;
    shown_ = landscape_.Values();
    Graphics& graphics = Global<Graphics>();
    const std::shared_ptr<RenderTexture> previous = graphics.Target();
    graphics.SetTarget(picture_);
    graphics.DrawQuad({{0, 0, static_cast<float>(picture_->Width()), static_cast<float>(picture_->Height())}},
                      landscape_);
    graphics.SetTarget(previous);
}

}  // namespace Engine
