#include "gallery/space/SpaceScene.h"

#include <algorithm>
#include <sstream>

#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Texts.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "gallery/space/SpaceBodies.h"
#include "gallery/space/SpaceFlight.h"
#include "mathlib/MathEx.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/surfaces/Globe.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::SceneObject;
using Engine::Vector2;
using Interface::Anchor;
using Interface::Control;
using MathLib::QuaternionD;
using MathLib::Vector3D;

constexpr int kSun = 0;
constexpr int kEarth = 3;

// Moves the clock, the bodies and the camera, before anything asks where they are.
struct Space : Engine::Component {
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime;

    std::vector<std::shared_ptr<PlanetSolarObject>> bodies = MakeSpaceBodies();
    TimeManager time;
    SpaceViewer viewer;
    SpaceFlight flight{viewer};
    Engine::Camera* camera = nullptr;
    Control* names = nullptr;
    std::string line;

    const SolarObject* Find(std::string_view name) const {
        const auto found = std::ranges::find(bodies, name, [](const auto& body) { return body->name; });
        return found == bodies.end() ? nullptr : found->get();
    }

    void OnUpdate() override {
        Read();
        const float seconds = Global<Engine::Clock>().FrameTime();
        const double jd = time.Update(seconds);
        flight.Update(jd, seconds);
        for (const auto& body : bodies) body->UpdatePositions(jd, viewer.navigator, &viewer);
        camera->SetPerspective(viewer.fieldOfView);
        camera->Object().SetLocalRotation(Engine::Quaternion(viewer.turn));
    }

    void Read() {
        const auto& input = Global<Engine::Input>();
        line += input.Typed();
        if (input.PressCount(Engine::Key::Return) == 0) return;
        Do(line);
        line.clear();
    }

    void Do(const std::string& text) {
        std::istringstream words(text);
        words.imbue(std::locale::classic());
        std::string word;
        double first = 0;
        double second = 0;
        words >> word;
        if (word == "look") {
            std::string body, from, other;
            words >> body >> from >> other;
            if (const SolarObject* target = Find(body)) flight.Look(*target, Find(other));
        } else if (word == "side" && words >> first >> second) {
            flight.SetSide(first, second);
        } else if (word == "distance" && words >> first) {
            flight.SetDistance(first);
        } else if (word == "speed" && words >> first) {
            time.SetJdSpeed(first);
        } else if (word == "names") {
            names->SetActive(!names->Object().IsActive());
        } else if (const SolarObject* target = Find(word)) {
            flight.FlyTo(*target);
        }
    }
};

// The whole screen, for fingers.
struct Window : Control {
    Space* space = nullptr;

    Window() {
        SetMouseControl(true);
        anchor = {Anchor::BothSides, Anchor::BothSides};
    }

    void OnMove(Vector2, Vector2 delta) override {
        const float degrees = 180 / Size().x;
        space->flight.Turn(-delta.x * degrees, -delta.y * degrees);
    }
    void OnMove2(const std::array<Vector2, 2>& now, const std::array<Vector2, 2>& delta) override {
        const float before = Length(now[0] - delta[0] - now[1] + delta[1]);
        space->flight.Approach(before / std::max(Length(now[0] - now[1]), 1.0f));
    }
    bool OnWheel(float notches) override {
        space->flight.Approach(std::pow(0.85, notches));
        return true;
    }
};

// The name of a body, beside it; below the one that is visited.
struct NameTag : Control {
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;
    Space* space = nullptr;
    const SolarObject* body = nullptr;
    Control* chosen = nullptr;
    Control* other = nullptr;

    NameTag() { SetMouseControl(true); }

    void OnClick(Vector2) override { space->flight.FlyTo(*body); }

    void OnUpdate() override {
        const double jd = space->time.Jd();
        const SpaceViewer& viewer = space->viewer;
        const Vector3D place = viewer.WorldToScreenCenteredPoint(body->GetPosition(jd, viewer.navigator));
        const float scale = PixelScale();
        const float radius = viewer.PixelSize(*body, jd) / 2 / scale;
        const bool isChosen = space->flight.Target() == body;
        chosen->Object().SetActive(isChosen);
        other->Object().SetActive(!isChosen);
        const Control& text = isChosen ? *chosen : *other;
        designSize = {text.Size(true).x + 12, 32};
        const Vector2 middle{static_cast<float>(place.x) / scale, static_cast<float>(place.y) / scale};
        const Vector2 beside = isChosen ? Vector2{0, -radius - 28} : Vector2{radius + 5 + text.Size(true).x / 2, 0};
        borderMin = (middle + beside) * 2;
        alpha = place.z > 0 && IsApart(jd, place) ? 1 : 0;
    }

    // Moons have no name where they stand close to their planet.
    bool IsApart(double jd, const Vector3D& place) const {
        const SolarObject* parent = body->IsMoon() ? body->Parent(jd) : nullptr;
        if (!parent || space->flight.Target() == body) return true;
        const SpaceViewer& viewer = space->viewer;
        const Vector3D there = viewer.WorldToScreenCenteredPoint(parent->GetPosition(jd, viewer.navigator));
        return std::hypot(there.x - place.x, there.y - place.y) > 40 * PixelScale();
    }
    bool HitTest(Vector2 pos) const override { return alpha > 0 && Control::HitTest(pos); }
};

// Stands in for the framework of bodies.
struct LitGlobe : Engine::Component {
    Space* space = nullptr;
    const SolarObject* body = nullptr;

    void OnStart() override {
        auto& renderer = Object().Add<Engine::MeshRenderer>();
        renderer.SetMesh(MakeGlobe(32));
        auto material = std::make_shared<Engine::Material>("Space/Earth");
        const auto map = [](const char* path) {
            const auto texture = Global<Engine::Assets>().FindTexture(path);
            texture->SetWrap(Engine::TextureWrap::Repeat);
            return texture;
        };
        material->SetTexture("_MainTex", map("Textures/Planets/Main/Earth"));
        material->SetTexture("_CloudsGlossLightTex", map("Textures/Planets/CloudsGlossLight/Earth"));
        renderer.SetMaterial(material);
    }

    void OnUpdate() override {
        const SpaceViewer& viewer = space->viewer;
        const double jd = space->time.Jd();
        const Vector3D place = body->GetPosition(jd, viewer.navigator) - viewer.place;
        const QuaternionD turn = body->LocalRotation(jd);
        const double radius = body->Radius();
        const QuaternionD back = turn.Inverse();
        const Vector3D eye = back * -place * (1 / radius);
        const Vector3D sun = back * -body->GetPosition(jd, Vector3D::zero).Normalized();
        Engine::Matrix4x4 matrix;
        const double up = 1 / viewer.Tan();
        const double aspect = static_cast<double>(Global<Engine::Screen>().Width()) / viewer.Height();
        const auto column = [&](int i, const Vector3D& v) {
            const Vector3D seen = viewer.turn.Inverse() * v * (1 / place.Magnitude());
            matrix.m[0][i] = static_cast<float>(seen.x * up / aspect);
            matrix.m[1][i] = static_cast<float>(seen.y * up);
            matrix.m[2][i] = 0;
            matrix.m[3][i] = static_cast<float>(seen.z);
        };
        column(0, turn * Vector3D::right * radius);
        column(1, turn * Vector3D::up * radius);
        column(2, turn * Vector3D::forward * radius);
        column(3, place);
        Engine::Material& material = *Object().Get<Engine::MeshRenderer>()->SharedMaterial();
        material.SetMatrix("mvp1", matrix);
        const auto vector = [](const Vector3D& v) {
            return Engine::Vector4{static_cast<float>(v.x), static_cast<float>(v.y), static_cast<float>(v.z), 0};
        };
        material.SetVector("_LocalEye", vector(eye));
        material.SetVector("_LightDir", vector(sun));
    }
};

void AddName(Space& space, const SolarObject& body) {
    SceneObject& object = space.names->Object().AddChild(body.name);
    auto& tag = object.Add<NameTag>();
    tag.space = &space;
    tag.body = &body;
    const auto text = [&](const Interface::TextOptions& options) {
        return object.Instantiate(Interface::MakeLabel(options), "Text").Get<Control>();
    };
    tag.chosen = text({.text = body.name, .sizeTag = "SizeSmall", .bold = true});
    tag.other = text({.text = body.name, .colorTag = "TextQuiet", .sizeTag = "SizeCaption"});
}

}  // namespace

void BuildSpaceScene(SceneObject& root) {
    SceneObject& sky = root.AddChild("Space");
    sky.SetLayer(Engine::LayerByName(Interface::BaseInterface::WorldLayer));
    auto& space = sky.Add<Space>();
    SceneObject& eye = sky.AddChild("Camera");
    space.camera = &eye.Add<Engine::Camera>();
    space.camera->SetDepth(-1);
    space.camera->SetLayers(Engine::LayerMask(sky.Layer()));
    eye.Add<Darkroom>();

    SceneObject& globe = sky.AddChild("Earth");
    auto& lit = globe.Add<LitGlobe>();
    lit.space = &space;
    lit.body = space.Find("Earth");

    root.Add<Interface::BaseInterface>();
    auto& window = root.AddChild("Window").Add<Window>();
    window.space = &space;
    auto& names = window.Object().AddChild("Names").Add<Control>();
    names.anchor = window.anchor;
    space.names = &names;
    for (const auto& body : space.bodies) AddName(space, *body);
    Interface::UIUtils::ChangeStyleRecursively(window.Object());
    space.flight.Look(*space.Find("Earth"));
}

}  // namespace Tovu::Sky
