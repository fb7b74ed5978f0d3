#include "gallery/space/SpaceScene.h"

#include <algorithm>
#include <sstream>

#include "common/foundation/device/Device.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/Texts.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gallery/space/SpaceBodies.h"
#include "gallery/space/SpaceFlight.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/bodies/BodyTemplates.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/bodies/SolarSceneObject.h"
#include "sky/render/lines/TrajectoryManager.h"
#include "sky/render/surfaces/NewSolidSurface.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using Engine::SceneObject;
using Engine::Vector2;
using Interface::Anchor;
using Interface::Control;
using MathLib::QuaternionD;
using MathLib::Vector3D;

// Moves the clock, the bodies and the camera, before anything asks where they are.
struct Space : Engine::Component {
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime;

    std::vector<std::shared_ptr<SolarObject>> bodies = MakeSpaceBodies();
    TimeManager time;
    SpaceViewer viewer;
    SpaceFlight flight{viewer};
    Engine::Camera* camera = nullptr;
    Control* names = nullptr;
    std::string line;

    // A part of a name will do: "Halley".
    const SolarObject* Find(const std::string& name) const {
        const auto byName = std::ranges::find(bodies, name, &SolarObject::name);
        if (byName != bodies.end()) return byName->get();
        const auto has = [&](const auto& body) { return !name.empty() && body->name.find(name) != name.npos; };
        const auto found = std::ranges::find_if(bodies, has);
        return found == bodies.end() ? nullptr : found->get();
    }

    ~Space() override {
        SkyCoreBase::GetViewer = {};
        SkyCoreBase::GetNavigator = {};
        SkyCoreBase::GetProjectionHighQuality = {};
        NewSolidSurface::GetMoons = {};
    }

    void OnCreate() override {
        SkyCoreBase::GetViewer = [this] { return &viewer; };
        SkyCoreBase::GetNavigator = [this] { return &viewer.navigator; };
        SkyCoreBase::GetProjectionHighQuality = [] { return true; };
        NewSolidSurface::GetMoons = [this](const SolarObject& planet) { return MoonsOf(planet); };
        RegisterBodyTemplates();
        flight.Look(*Find("Earth"));
        MoveOn(0);
        for (const auto& body : bodies) {
            Object().AddChild(body->name).Add<SolarSceneObject>().Create(body, time, body->name, {body->name});
        }
    }

    std::vector<const SolarObject*> MoonsOf(const SolarObject& planet) const {
        std::vector<const SolarObject*> moons;
        for (const auto& body : bodies) {
            const SolarObject* parent = body->IsMoon() ? body->Parent(time.Jd()) : nullptr;
            if (parent && parent->IsEqualTo(planet)) moons.push_back(body.get());
        }
        return moons;
    }

    // The planets go around the Sun; of the others only those that belong to the body that is visited have a path.
    bool HasPath(const SolarObject& body) const {
        const SolarObject* target = flight.Target();
        if (body.IsSun() || &body == target) return !body.IsSun();
        return body.IsMoon() ? body.Parent(time.Jd()) == target : body.type() == SkyObjectType::Planet;
    }

    void ShowOrbits() {
        auto& paths = Global<TrajectoryManager>();
        if (!paths.GetTrajectoryObjects(viewer).empty()) return paths.HideTrajectories();
        const Engine::Color line = Darkroom::LightFor({0.75f, 0.8f, 0.92f, 0.34f});
        for (const auto& body : bodies) {
            if (!HasPath(*body)) continue;
            paths.ShowTrajectory(body->TrajectoryObject(), viewer, time.Jd(), body->name, 0.5, {line, line});
        }
    }

    void OnUpdate() override {
        Read();
        MoveOn(Global<Engine::Clock>().FrameTime());
    }

    void MoveOn(float seconds) {
        const double jd = time.Update(seconds);
        flight.Update(jd, seconds);
        for (const auto& body : bodies) body->UpdatePositions(jd, viewer.navigator, &viewer);
        Aim();
        Global<TrajectoryManager>().Update(flight.IsFlying(), jd);
    }

    // Everything is drawn in the order of its distance, and nothing is too near or too far.
    void Aim() const {
        camera->Object().SetLocalRotation(Engine::Quaternion(viewer.turn));
        camera->ResetProjection();
        camera->SetPerspective(viewer.fieldOfView);
        Engine::Matrix4x4 flat = camera->ProjectionMatrix();
        for (float& element : flat.m[2]) element = 0;
        camera->SetProjectionMatrix(flat);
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
            const std::size_t from = text.find(" from ");
            const std::string name = text.substr(5, from == text.npos ? from : from - 5);
            const SolarObject* target = Find(name);
            if (target) flight.Look(*target, from == text.npos ? nullptr : Find(text.substr(from + 6)));
        } else if (word == "side" && words >> first >> second) {
            flight.SetSide(first, second);
        } else if (word == "distance" && words >> first) {
            flight.SetDistance(first);
        } else if (word == "lens" && words >> first) {
            flight.SetLens(first);
        } else if (word == "speed" && words >> first) {
            time.SetJdSpeed(first);
        } else if (word == "orbits") {
            ShowOrbits();
        } else if (word == "names") {
            names->SetActive(!names->Object().IsActive());
        } else if (const SolarObject* target = Find(text)) {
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
        const bool isChosen = space->flight.Target() == body;
        const double jd = space->time.Jd();
        const SpaceViewer& viewer = space->viewer;
        const Vector3D place = viewer.WorldToScreenCenteredPoint(body->GetPosition(jd, viewer.navigator));
        const float scale = PixelScale();
        const float radius = viewer.PixelSize(*body, jd) / 2 / scale;
        chosen->Object().SetActive(isChosen);
        other->Object().SetActive(!isChosen);
        const Control& text = isChosen ? *chosen : *other;
        designSize = {text.Size(true).x + 12, 32};
        const Vector2 middle{static_cast<float>(place.x) / scale, static_cast<float>(place.y) / scale};
        const Vector2 beside =
            isChosen ? Vector2{0, -radius * Height(jd) - 28} : Vector2{radius + 5 + text.Size(true).x / 2, 0};
        borderMin = (middle + beside) * 2;
        alpha = place.z > 0 && IsApart(jd, place) && !IsCovered(jd, place) ? 1 : 0;
    }

    // How far down it reaches, with its rings, in radii.
    float Height(double jd) const {
        const Vector3D pole = body->LocalRotation(jd) * Vector3D::up;
        const double tilt = Vector3D::Dot(pole, space->viewer.Up());
        return static_cast<float>(std::max(SpaceFlight::Reach(*body) * std::sqrt(1 - tilt * tilt), 1.0));
    }

    // Moons have no name where they stand close to their planet.
    bool IsApart(double jd, const Vector3D& place) const {
        const SolarObject* parent = body->IsMoon() ? body->Parent(jd) : nullptr;
        if (!parent || space->flight.Target() == body) return true;
        const SpaceViewer& viewer = space->viewer;
        const Vector3D there = viewer.WorldToScreenCenteredPoint(parent->GetPosition(jd, viewer.navigator));
        return std::hypot(there.x - place.x, there.y - place.y) > 40 * PixelScale();
    }
    // By the body that is visited.
    bool IsCovered(double jd, const Vector3D& place) const {
        const SpaceViewer& viewer = space->viewer;
        const SolarObject& target = *space->flight.Target();
        const Vector3D before = viewer.WorldToScreenCenteredPoint(target.GetPosition(jd, viewer.navigator));
        return &target != body && before.z > 0 && before.z < place.z &&
               std::hypot(before.x - place.x, before.y - place.y) < viewer.PixelSize(target, jd) / 2;
    }
    bool HitTest(Vector2 pos) const override { return alpha > 0 && Control::HitTest(pos); }
};

// Asteroids and comets are too many to name them all: only the one that is visited has its name.
bool IsSmall(const SolarObject& body) {
    return body.type() == SkyObjectType::Asteroid || body.type() == SkyObjectType::Comet;
}

struct SmallNameTag : NameTag {
    void OnUpdate() override {
        const SolarObject* target = space->flight.Target();
        alpha = 0;
        if (!IsSmall(*target)) return;
        if (body != target) static_cast<Interface::SpriteText*>(chosen)->SetText(target->name);
        body = target;
        NameTag::OnUpdate();
    }
};

template <class Tag>
void AddName(Space& space, const SolarObject& body) {
    SceneObject& object = space.names->Object().AddChild(body.name);
    auto& tag = object.Add<Tag>();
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
    SceneObject& sky = root.AddChild("Sky");
    sky.SetLayer(Engine::LayerByName(Interface::BaseInterface::WorldLayer));
    sky.AddChild("Trajectories");
    SceneObject& eye = sky.AddChild("Camera");
    auto& camera = eye.Add<Engine::Camera>();
    camera.SetDepth(-1);
    camera.SetLayers(Engine::LayerMask(sky.Layer()));
    eye.Add<Darkroom>();
    sky.Add<DeviceFPSQuality>();
    auto& space = sky.Add<Space>();
    space.camera = &camera;

    root.Add<Interface::BaseInterface>();
    auto& window = root.AddChild("Window").Add<Window>();
    window.space = &space;
    auto& names = window.Object().AddChild("Names").Add<Control>();
    names.anchor = window.anchor;
    space.names = &names;
    for (const auto& body : space.bodies) {
        if (!IsSmall(*body)) AddName<NameTag>(space, *body);
    }
    AddName<SmallNameTag>(space, *space.bodies.front());
    Interface::UIUtils::ChangeStyleRecursively(window.Object());
}

}  // namespace Tovu::Sky
