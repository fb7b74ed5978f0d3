/*
 * Draws a star's corona in two cached steps and shows the result on a rectangle. DrawPicture makes
 * the picture of one plane and keeps it while the colour stays; DrawPlanes puts it on all planes
 * and renders them into a second picture, again only when needed. Both run when the star is about
 * to be rendered, in that order, since a new first picture makes the second one stale.
 * ForgetPictures drops both, and the next drawing makes them again.
 */
#include "sky/render/suns/CoronaSurface.h"

#include <cmath>
#include <numbers>

#include "common/foundation/device/Device.h"
#include "common/interface/meshes/Helper.h"
#include "common/interface/meshes/ProceduralMesh.h"
#include "engine/base/Global.h"
#include "engine/math/Random.h"
#include "engine/render/Graphics.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Quaternion;
using Engine::TargetFormat;
using Engine::Vector3;

namespace {

constexpr int kGoodQuality = 9;

// Any turn is as likely as any other.
Quaternion RandomRotation(Engine::Random& random) {
    const auto angle = [&] { return static_cast<float>(random.NextDouble()) * 2 * std::numbers::pi_v<float>; };
    const auto part = static_cast<float>(random.NextDouble());
    const float a = angle();
    const float b = angle();
    // The squares of the two roots add up to 1, so the quaternion has unit length.
    const float rest = std::sqrt(1 - part);
    const float root = std::sqrt(part);
    return {rest * std::sin(a), rest * std::cos(a), root * std::sin(b), root * std::cos(b)};
}

}  // namespace

std::shared_ptr<Engine::Mesh> CoronaSurface::MakePlanes(std::uint32_t seed, int count, float radius) {
    SceneLib::ProceduralMesh builder;
    Helper::ExecuteInRandomSeed(seed, [&](Engine::Random& random) {
        for (int i = 0; i < count; ++i) {
            const Quaternion turn = RandomRotation(random);
            const Vector3 right = turn * Vector3{radius, 0, 0};
            const Vector3 up = turn * Vector3{0, radius, 0};
            // Upper left, upper right, lower left, lower right: the order of the texture
            // coordinates below.
            for (const Vector3& corner : {up - right, right + up, -right - up, right - up}) {
                builder.PushPosition(corner);
            }
            for (const Engine::Vector2 uv : {Engine::Vector2{0, 1}, {1, 1}, {0, 0}, {1, 0}}) builder.PushCoord1(uv);
            builder.PushNormal(turn * Vector3{0, 0, 1}, 4);
        }
    });
    builder.SplitQuads();
    return builder.Pop();
}

int CoronaSurface::StarCoronaResolution(int quality) {
    return quality < kGoodQuality ? 256 : 1024;
}

void CoronaSurface::Init(BaseBody& body, const std::string& tag) {
    StarLayer::Init(body, tag);
    // Weak, so the planes live only as long as some corona holds them; the next one after that
    // makes its own.
    static std::weak_ptr<Engine::Mesh> shared;
    planes_ = shared.lock();
    if (!planes_) shared = planes_ = MakePlanes(seed, planeCount, radius);
    Renderer().GetMesh().SetRectangle({2 * radius, 2 * radius});
    Renderer().SetMaterial(std::make_shared<Engine::Material>("Space/Corona"));
    Material()->SetFloat("_Reach", radius);
    picturesLost_ = Global<Engine::Graphics>().PicturesLost.Subscribe([this] { ForgetPictures(); });
}

void CoronaSurface::ForgetPictures() {
    picture_.reset();
    whole_.reset();
}

void CoronaSurface::UpdateMaterial() {
    StarLayer::UpdateMaterial();
    Material()->SetColor("_Color", Faded(mainColor * Engine::Color{opacity, opacity, opacity, opacity}));
}

void CoronaSurface::StarWillRender(const BaseBody::WillRenderInfo& info) {
    StarLayer::StarWillRender(info);
    // DrawPlanes reads this object's rotation, so facing the camera comes first.
    FaceCamera(info);
    DrawPicture();
    DrawPlanes();
}

// It stays as it is until its colour changes.
void CoronaSurface::DrawPicture() {
    // The generator's own colour tells what the picture was drawn with.
    if (picture_ && generator_.GetColor("_Color") == mainColor) return;
    generator_.SetColor("_Color", mainColor);
    generator_.SetFloat("_Reach", radius);
    auto& graphics = Global<Engine::Graphics>();
    if (!picture_) {
        // Quality 8 gives 256 pixels and Rgba8; quality 9 gives 1024 and, where supported,
        // Rgba16F. The quality is read only when the picture is made.
        const int side = StarCoronaResolution(Global<Device>().Quality());
        const bool isFine = side > 511 && graphics.Supports(TargetFormat::Rgba16F);
        picture_ = Engine::RenderTexture::Temporary(side, side, Engine::RenderTexture::DepthBuffer::None,
                                                    isFine ? TargetFormat::Rgba16F : TargetFormat::Rgba8);
    }
    graphics.Blit(nullptr, picture_, generator_);
    whole_.reset();
}

// From so far away that all sides look alike.
void CoronaSurface::DrawPlanes() {
    constexpr double kUnseen = 0.002;
    constexpr int kSide = 512;  // pixels: the eye's picture is soft
    // The parent's turn as seen from this object: it changes when the star turns or the camera
    // moves round it.
    const Quaternion turn = Object().Rotation().Inverse() * Object().Parent()->Rotation();
    // Compared with the turn last drawn, not that of the last frame, so that slow turns add up
    // until a redraw.
    if (whole_ && MathLib::QuaternionD::Angle(turn, turn_) < kUnseen) return;
    turn_ = turn;
    if (!whole_) {
        whole_ = Engine::RenderTexture::Temporary(kSide, kSide, Engine::RenderTexture::DepthBuffer::None,
                                                  TargetFormat::Rgba16F);
    }
    onPlanes_.SetMainTexture(picture_);
    onPlanes_.SetFloat("_FadePower", fadePower);
    onPlanes_.SetFloat("_ClipPower", clipPower);
    auto& graphics = Global<Engine::Graphics>();
    // Drawing here takes over the target, so the one in use is put back below.
    const auto previous = graphics.Target();
    graphics.SetTarget(whole_);
    graphics.Clear({0, 0, 0, 0});
    // The scale brings half a side of each plane to 1, whatever the radius.
    graphics.DrawMesh(planes_, Engine::Matrix4x4::TRS({}, turn, {1 / radius, 1 / radius, 1 / radius}), onPlanes_);
    graphics.SetTarget(previous);
    Material()->SetMainTexture(whole_);
}

}  // namespace Tovu::Sky
