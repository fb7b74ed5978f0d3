/*
 * Draws the paths of the Sun and the Moon over one day on a sphere of radius 1 around the
 * observer, and shows them in two windows, the upper from outside and the lower from inside.
 * Positions are worked out once, when the scene is built. Fingers change a window's angles, its
 * layout passes them to its camera, and the marks follow by projecting their places. Layers decide
 * which window sees the glass dome and which the air and the ground.
 */
#include "gallery/sky/LinesScene.h"

#include <algorithm>
#include <numbers>

#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/SafeZoneControl.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Image.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"
#include "gallery/interface/Gallery.h"
#include "mathlib/MathEx.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/bodies/SolarConstructor.h"
#include "sky/model/search/PositionData.h"
#include "sky/render/lines/LineMesh.h"

namespace Tovu::Sky {
namespace {

using Engine::Color;
using Engine::Global;
using Engine::SceneObject;
using Engine::Vector2;
using Engine::Vector3;
using Interface::Anchor;
using Interface::Control;
using MathLib::Vector3D;

constexpr int kSun = 0;
constexpr int kEarth = 3;
constexpr int kMoon = 31;
constexpr int kSteps = 288;  // about five minutes each

Color Style(const std::string& tag) {
    return Global<Interface::Styles>().ColorByKey(tag);
}

// Turns degrees into a vector of length 1 with x to the east, y up and z to the north: azimuth 90
// at altitude 0 gives (1, 0, 0). As y is the sine of the altitude, its sign tells whether a place
// is above the horizon.
Vector3D Direction(double azimuth, double altitude) {
    const double a = azimuth * MathLib::MathEx::Deg2Rad;
    const double h = altitude * MathLib::MathEx::Deg2Rad;
    return {std::cos(h) * std::sin(a), std::sin(h), std::cos(h) * std::cos(a)};
}

// --- The day of a body

struct Body {
    std::shared_ptr<PlanetSolarObject> object;
    Vector3D present;
    MathLib::IndexedDeque<Vector3D> day;  // twelve hours to each side of its highest place
    LineMesh::Range up;
};

// First scans the day around now for the body's highest place, then samples from half a day before
// it. So the time above the horizon is one unbroken run; a day that began at now could cut it in
// two.
Body Follow(int id, double now) {
    const auto record = [](int wanted) -> std::optional<Data::Planet> {
        Data::Planet planet;
        planet.Id = wanted;
        if (wanted != kSun) planet.ParentId = wanted == kMoon ? kEarth : kSun;
        return planet;
    };
    const PlanetNavigator observer(SolarConstructor::CreatePlanetObject(kEarth, record), {46.55, 7.98, 2000});
    Body body{SolarConstructor::CreatePlanetObject(id, record)};
    // The Moon comes to its highest place about 50 minutes later each day, and 1.035 days are 24
    // hours 50 minutes.
    const double day = id == kMoon ? 1.035 : 1;  // from one highest place to the next
    const auto place = [&](double jd) {
        const PositionData data = PositionData::GetPositionData(*body.object, jd, observer);
        return Direction(data.Azimuth, data.Altitude);
    };
    body.present = place(now);

    double highest = now;
    for (int i = -kSteps / 2; i < kSteps / 2; ++i) {
        const double jd = now + day * i / kSteps;
        if (place(jd).y > place(highest).y) highest = jd;
    }
    const double start = highest - day / 2;
    // If the Sun stood highest three hours ago, 15 of 24 hours have passed since start and the
    // index is 0.625 * 288 = 180. The visible ends begin crossed over, at kSteps and 0, so the
    // first sample above the horizon sets both; if there is none, the range stays empty.
    body.up = {static_cast<int>((now - start) / day * kSteps), kSteps, 0};
    for (int i = 0; i <= kSteps; ++i) {
        body.day.AddLast(place(start + day * i / kSteps));
        if (body.day.Last().y < 0) continue;
        body.up.firstVisible = std::min(body.up.firstVisible, i);
        body.up.lastVisible = i;
    }
    return body;
}

// --- Lines and surfaces around the observer, who stands at the origin

LineMesh& AddLine(SceneObject& parent, const MathLib::IndexedDeque<Vector3D>& samples, const LineMesh::Range& range,
                  const Vector3D& present, const Color& color, float width) {
    SceneObject& object = parent.AddChild("Line");
    auto& line = object.Add<LineMesh>();
    line.lineColor = line.dotColor = color;
    line.lineWidth = line.dotWidth = width;
    line.GenerateMesh(0, samples, range, present, {});
    object.SetLocalPosition(Vector3(line.BasePosition()));
    return line;
}

void AddWay(SceneObject& parent, const Body& body, const Color& color) {
    const LineMesh::Range whole{kSteps, 0, kSteps};
    AddLine(parent, body.day, whole, body.day.Last(), color.WithAlpha(0.22f), 1);
    AddLine(parent, body.day, body.up, body.present, color, 3.5f);
}

void AddCircle(SceneObject& parent, double altitude, const Color& color, float width) {
    MathLib::IndexedDeque<Vector3D> circle;
    // 0 and 360 are the same place and both are sampled, so the ring closes; that makes 181
    // samples with 180 as the last index.
    for (int azimuth = 0; azimuth <= 360; azimuth += 2) circle.AddLast(Direction(azimuth, altitude));
    AddLine(parent, circle, {180, 0, 180}, circle.First(), color, width);
}

// A part of the sphere in rings two degrees apart, each corner coloured by its direction.
template <class Paint>
void AddSphere(SceneObject& parent, int lowest, int highest, const Paint& paint) {
    constexpr int kStep = 2;
    auto& renderer = parent.AddChild("Sphere").Add<Engine::MeshRenderer>();
    std::vector<Vector3> positions;
    std::vector<Engine::Color32> colors;
    std::vector<std::uint32_t> triangles;
    // The two ends must lie a multiple of kStep apart. Otherwise the last ring would fall below
    // highest, and its triangles would name corners of a ring that does not exist.
    for (int altitude = lowest; altitude <= highest; altitude += kStep) {
        for (int azimuth = 0; azimuth <= 360; azimuth += kStep) {
            const Vector3D direction = Direction(azimuth, altitude);
            const auto i = static_cast<std::uint32_t>(positions.size());
            constexpr std::uint32_t kRow = 360 / kStep + 1;
            // Corner i has its neighbour at i + 1 and the one above at i + 181. The last ring and
            // the last corner of a ring lack one of these and start no triangles.
            if (altitude < highest && azimuth < 360) {
                triangles.insert(triangles.end(), {i, i + kRow, i + 1, i + 1, i + kRow, i + kRow + 1});
            }
            positions.emplace_back(direction);
            colors.emplace_back(paint(direction));
        }
    }
    renderer.GetMesh().SetPositions(positions);
    renderer.GetMesh().SetColors(colors);
    renderer.GetMesh().SetTriangles(triangles);
    renderer.SetMaterial(std::make_shared<Engine::Material>("Sprite"));
    renderer.OwnMaterial()->SetQueue(2900);
}

// --- Windows

// Shows what a camera sees. Fingers turn it, around the observer or on his shoulders.
struct Window : Control {
    Engine::Camera* camera = nullptr;
    float distance = 0;
    float reach = 0;  // from the middle to the nearer edges, one unit away
    float azimuth = 0;
    float altitude = 0;

    Window() { SetMouseControl(true); }

    void OnMove(Vector2, Vector2 delta) override {
        // The sky stays under the finger; seen from outside, its near side does.
        const float degrees = camera->FieldOfView() / Size().y * (distance > 0 ? -distance : 1);
        azimuth -= delta.x * degrees;
        altitude = std::clamp(altitude - delta.y * degrees, -80.0f, 80.0f);
    }

    void OnLayout() override {
        const Engine::Screen& screen = Global<Engine::Screen>();
        const Vector2 middle{static_cast<float>(screen.Width()) / 2, static_cast<float>(screen.Height()) / 2};
        // Position counts from the middle of the screen, the viewport from its corner. On a screen
        // of 400 by 800, a window of 400 by 480 at (0, 160) starts at (0, 400 + 160 - 240) = (0,
        // 320).
        const Vector2 corner = middle + Position() - Size() / 2;
        camera->SetPixelViewport({corner.x, corner.y, Size().x, Size().y});
        // The field of view is measured upward, so a tall window needs more of it to keep reach
        // sideways: 400 by 480 with 0.25 gives 0.3 and about 33 degrees. A wide window keeps 0.25
        // upward.
        const float upward = reach * std::max(Size().y / Size().x, 1.0f);
        camera->SetPerspective(2 * std::atan(upward) * static_cast<float>(MathLib::MathEx::Rad2Deg));
        const auto turn = Engine::Quaternion::Euler(-altitude, azimuth, 0);
        camera->Object().SetLocalRotation(turn);
        // From outside, the middle of the dome stands in the middle.
        const Vector3 middleOfSky{0, distance > 0 ? 0.35f : 0, 0};
        // The eye steps back against its own view, so the same point stays in the middle at every
        // angle.
        camera->Object().SetLocalPosition(middleOfSky + turn * Vector3{0, 0, -distance});
    }
};

// Stands where a window shows a place.
struct Mark : Control {
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kFollowers;
    const Window* window = nullptr;
    Vector3 place;

    void OnUpdate() override {
        const Vector3 seen = window->camera->WorldToViewport(place);
        const Vector2 fromMiddle{seen.x - 0.5f, seen.y - 0.5f};
        // A point behind the camera can also fall within the frame, so its depth must be positive.
        alpha = seen.z > 0 && std::abs(fromMiddle.x) < 0.5f && std::abs(fromMiddle.y) < 0.5f ? 1 : 0;
        const Vector2 size = window->Size(true);
        // The mark's middle moves by half of the border: seen.x = 0.75 in a width of 400 is 100
        // from the middle, so the left border is 200.
        borderMin = {2 * fromMiddle.x * size.x, 2 * fromMiddle.y * size.y};
    }
};

// The Moon with its bright side towards the Sun.
struct MoonMark : Mark {
    Interface::MoonPhaseControl* moon = nullptr;
    Vector3 sun;

    void OnUpdate() override {
        Mark::OnUpdate();
        const Vector3 way = window->camera->WorldToScreen(sun) - window->camera->WorldToScreen(place);
        // Zero is a full Moon and pi a new one: opposite the Sun the angle is pi and the
        // difference 0, while a right angle between them gives pi / 2, half lit. The Sun counts as
        // infinitely far.
        const auto phaseAngle = std::numbers::pi - Vector3D::Angle(sun, place);
        moon->UpdateState(static_cast<float>(phaseAngle), std::atan2(way.y, way.x));
    }
};

template <class T = Mark>
T& AddMark(SceneObject& window, const Vector3D& place, const Engine::Template& look) {
    SceneObject& object = window.Instantiate(
        [&](SceneObject& made) {
            auto& mark = made.Add<T>();
            // The window object must already have its Window, with a camera before the first
            // update, as marks use both.
            mark.window = window.Get<Window>();
            mark.place = Vector3(place);
            made.Instantiate(look, "Look");
        },
        "Mark");
    return *object.Get<T>();
}

// White, and less of it towards the edge.
std::shared_ptr<Engine::Texture> Glow() {
    constexpr int kSize = 128;
    Engine::Image image{kSize, kSize, 1, {}};
    for (int i = 0; i < kSize * kSize; ++i) {
        // 63.5 is the middle of the pixels 0 to 127. Halfway out, light is 0.5 and the pixel 0.125
        // * 255, cut to 31; the corners lie beyond the edge and are held at 0.
        const float distance = std::hypot(static_cast<float>(i % kSize) - 63.5f, static_cast<float>(i / kSize) - 63.5f);
        const float light = std::max(1 - distance / 63.5f, 0.0f);
        image.pixels.push_back(static_cast<std::uint8_t>(light * light * light * 255));
    }
    return std::make_shared<Engine::Texture>(std::move(image));
}

void BuildSunDisc(SceneObject& object) {
    object.Add<Control>();
    auto& glow = object.AddChild("Glow").Add<Interface::Sprite>();
    glow.designSize = {160, 160};
    glow.optionalTexture = Glow();
    glow.colorTag = "SunColor";
    object.Instantiate(Interface::MakeIcon({.picture = "circle", .colorTag = "SunColor", .size = 20}), "Disc");
}

Window& AddWindow(SceneObject& root, const char* surface, const Body& sun, const Body& moon) {
    SceneObject& eye = root.AddChild("Eye");
    auto& camera = eye.Add<Engine::Camera>();
    // Drawn before the interface, whose camera clears depth alone and so leaves this picture
    // standing.
    camera.SetDepth(-1);
    camera.SetRange(0.01f, 100);
    camera.SetLayers(Engine::LayerMask(Engine::LayerByName("Sky")) | Engine::LayerMask(Engine::LayerByName(surface)));
    camera.SetBackground(Style("ScreenBackground"));

    SceneObject& object = root.AddChild("Window");
    auto& window = object.Add<Window>();
    window.anchor = {Anchor::BothSides, Anchor::BothSides};
    window.camera = &camera;
    AddMark(object, sun.present, BuildSunDisc);
    auto& mark = AddMark<MoonMark>(object, moon.present, Interface::MakeMoonPhase(22));
    mark.sun = Vector3(sun.present);
    mark.moon = mark.Object().template GetBelow<Interface::MoonPhaseControl>();
    return window;
}

// The lower window takes a part of the height.
struct Windows : Control {
    Window* upper = nullptr;
    Window* lower = nullptr;

    void OnLayout() override {
        const float height = Size(true).y * 0.4f;
        upper->borderMin.y = height;
        lower->borderMax.y = Size(true).y - height;
    }
};

void AddSky(SceneObject& root, const Body& sun, const Body& moon) {
    SceneObject& sky = root.AddChild("Sky");
    sky.SetLayer(Engine::LayerByName("Sky"));
    const Color grid = Style("TextQuiet");
    for (const double altitude : {15.0, 30.0, 45.0, 60.0, 75.0}) AddCircle(sky, altitude, grid.WithAlpha(0.12f), 1);
    AddCircle(sky, 0, grid.WithAlpha(0.6f), 1.5f);
    AddWay(sky, moon, Style("MoonColor"));
    AddWay(sky, sun, Style("SunColor"));

    const Color night = Style("ScreenBackground");
    const auto air = [&](const Vector3D& direction) {
        constexpr Color kHorizon{0.13f, 0.18f, 0.3f};
        constexpr Color kDusk{0.7f, 0.37f, 0.2f};
        const auto height = static_cast<float>(std::max(direction.y, 0.0));
        const auto fromSun = static_cast<float>(Vector3D::Angle(direction, sun.present));
        // On the horizon, right at the Sun, the exponent is 0 and the colour all dusk; one radian
        // along the horizon leaves 3 percent of it. Upward the rest turns from kHorizon to night,
        // faster at first because of the root.
        return Mix(Mix(kHorizon, night, std::sqrt(height)), kDusk, std::exp(-3.5f * fromSun - 5 * height));
    };
    SceneObject& inside = root.AddChild("Air");
    inside.SetLayer(Engine::LayerByName("Inside"));
    AddSphere(inside, 0, 90, air);
    AddSphere(inside, -90, 0, [&](const Vector3D& direction) {
        // Night is reached where y is -0.25, about 14 degrees below the horizon.
        return Mix(Style("PanelBackground"), night, static_cast<float>(std::min(-4 * direction.y, 1.0)));
    });
    SceneObject& outside = root.AddChild("Glass");
    outside.SetLayer(Engine::LayerByName("Outside"));
    // Half transparent, so that paths on the far side show through.
    AddSphere(outside, 0, 90, [&](const Vector3D& direction) { return air(direction).WithAlpha(0.5f); });
}

}  // namespace

void BuildLinesScene(SceneObject& root) {
    const double now = Global<Engine::Clock>().JulianDate();
    const Body sun = Follow(kSun, now);
    const Body moon = Follow(kMoon, now);
    AddSky(root, sun, moon);

    auto& camera = root.Add<Engine::Camera>();
    camera.SetClear(Engine::ClearMode::DepthOnly);
    camera.SetLayers(Engine::LayerMask(0));
    root.Add<Interface::BaseInterface>();
    SceneObject& screen = root.AddChild("Windows");
    auto& windows = screen.Add<Windows>();
    windows.anchor = {Anchor::BothSides, Anchor::BothSides};
    windows.upper = &AddWindow(screen, "Outside", sun, moon);
    windows.upper->distance = 5;
    windows.upper->reach = 0.25f;
    windows.upper->azimuth = 20;
    // A negative altitude looks down, so the eye stands above the plane of the horizon.
    windows.upper->altitude = -25;
    for (const auto& [name, azimuth] :
         {std::pair{"COMPASS_N", 0}, {"COMPASS_E", 90}, {"COMPASS_S", 180}, {"COMPASS_W", 270}}) {
        AddMark(windows.upper->Object(), Direction(azimuth, 0) * 1.12,
                Interface::MakeLabel(
                    {.text = Localization::Localize(name), .colorTag = "TextQuiet", .sizeTag = "SizeSmall"}));
    }
    windows.lower = &AddWindow(screen, "Inside", sun, moon);
    windows.lower->reach = 0.25f;
    // The Moon is chosen just when it is up and the Sun is not; with both down it is the Sun.
    const Vector3D& subject = sun.present.y < 0 && moon.present.y > 0 ? moon.present : sun.present;
    windows.lower->azimuth = static_cast<float>(std::atan2(subject.x, subject.z) * MathLib::MathEx::Rad2Deg);
    // With the horizon in sight.
    const auto altitude = static_cast<float>(std::asin(subject.y) * MathLib::MathEx::Rad2Deg);
    // A body at 30 degrees gives 26, one at -10 gives 4.
    windows.lower->altitude = std::max(altitude - 4, 4.0f);
    for (int azimuth = 0; azimuth < 360; azimuth += 10) {
        AddMark(windows.lower->Object(), Direction(azimuth, -1.5),
                Interface::MakeLabel(
                    {.text = std::to_string(azimuth) + "\u00b0", .colorTag = "TextQuiet", .sizeTag = "SizeCaption"}));
    }

    SceneObject& safe = root.AddChild("Safe area");
    safe.Add<Interface::SafeZoneControl>().anchor = {Anchor::BothSides, Anchor::BothSides};
    Interface::AddCaption(safe, Localization::Localize("HEADING_PATHS", "guide"), {16, 28}, "SizeTitle", "Text");
    Interface::AddCaption(safe, Localization::Localize("PATHS_SEEN", "guide"), {16, 56});
    // Styles come last, when the texts and marks exist.
    Interface::UIUtils::ChangeStyleRecursively(safe);
    Interface::UIUtils::ChangeStyleRecursively(screen);
}

}  // namespace Tovu::Sky
