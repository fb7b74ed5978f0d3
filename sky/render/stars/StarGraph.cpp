/*
 * Builds three meshes for one constellation (its stars, the lines between them and a cloud of
 * random faint stars) and feeds their materials each frame. Set makes the figure and the meshes,
 * and writes the time of every star's turn into the vertices. After that the meshes stay as they
 * are: OnUpdate places the object, runs two stopwatches and hands their times to the shaders. The
 * fade that UpdateParameters moves decides when those stopwatches start and stop, so it has to be
 * called each frame as well.
 */
#include "sky/render/stars/StarGraph.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/sound/IAudio.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/fixed/StarAppearance.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/InfoState.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"

namespace Tovu::Sky {

using Engine::Color;
using Engine::Global;
using Engine::Vector2;
using Engine::Vector3;
using Engine::Vector4;
using Initializer::ServiceInitializer;
using MathLib::Vector3D;
using MathLib::MathEx::Clamp01;

namespace {

// The fade moves by the frame time but by no less than this, so at high frame rates it takes about
// 20 frames.
constexpr float kSlowestFade = 0.05f;  // a frame
constexpr float kImageDelay = 0.25f;

constexpr float kStarBaseScale = 5;
constexpr float kStarSelectedScale = 20;
constexpr float kStarInfoScale = 24;
constexpr float kStarVariance = 0.5f;

// The widths, the offset and the fade are multiplied by PixelScale(1) before they reach the
// shader.
constexpr float kLineBaseWidth = 1.5f;
constexpr float kLineSelectedWidth = 3;
constexpr float kLineBaseAlpha = 0.4f;
constexpr float kLineInfoAlpha = 0.2f;
constexpr float kLineOffset = 4;
constexpr float kLineFade = 40;

constexpr float kFakeStarScale = 24;
constexpr float kFakeStarDegree = 4;

// SetSquares relies on this order: corners 1 and 2 are the diagonal that both triangles share.
constexpr Vector2 kCorners[] = {{-1, -1}, {-1, 1}, {1, -1}, {1, 1}};

// Every pair gets Star objects of its own, so a star where two lines meet exists twice; compare
// ids, not pointers. Without the data provider the list is empty.
StarFigure::Pairs PairsOf(const Constellation& constellation) {
    StarFigure::Pairs pairs;
    auto* records = ServiceInitializer::Instance<SkyObjectsDataProvider>();
    if (!records) return pairs;
    for (const auto& [a, b] : records->GetStarsPairs(constellation.id)) {
        pairs.emplace_back(std::make_shared<Star>(a), std::make_shared<Star>(b));
    }
    return pairs;
}

// Squares of four vertices each, all at the same place: the shader knows how large they are.
void SetSquares(Engine::Mesh& mesh, std::span<const Vector3> places, std::span<const Vector2> uv) {
    // Places come in fours. The second square, for example, starts at i = 4 and gets the triangles
    // 4, 5, 6 and 6, 5, 7.
    std::vector<std::uint32_t> triangles;
    for (std::uint32_t i = 0; i < places.size(); i += 4) {
        triangles.insert(triangles.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
    }
    // Clearing comes first, so callers add normals and second coordinates after this call, not
    // before it.
    mesh.Clear();
    mesh.SetPositions(places);
    mesh.SetUv(uv);
    mesh.SetTriangles(triangles);
}

// A cell of 2 by 4 colours, from blue to orange.
Vector2 InColorCell(const Star& star, const Vector2& corner) {
    // Each cell covers 16 indexes, and rows count down from the highest v. Index 100 is in column
    // 1 and row 2, so its square runs from 0.5 to 1 in u and from 0.25 to 0.5 in v.
    const int index = SkyUtils::ColorIndexFromBV(star.Bv);
    const auto column = static_cast<float>(index / 64);
    const auto row = static_cast<float>(index / 16 % 4);
    return {((corner.x + 1) / 2 + column) * 0.5f, ((corner.y + 1) / 2 + 3 - row) * 0.25f};
}

// Draws points in the cube around the ball until one falls inside, which spreads them evenly
// through the volume. About half of the tries succeed.
Vector3 PointInUnitBall(Engine::Random& random) {
    for (;;) {
        const auto next = [&] { return static_cast<float>(2 * random.NextDouble() - 1); };
        const Vector3 point{next(), next(), next()};
        if (Dot(point, point) <= 1) return point;
    }
}

}  // namespace

// --- One constellation

void StarGraph::Set(std::shared_ptr<const Constellation> constellation, const ITimeData& time) {
    // The figure is made aside first, so that an empty one leaves the constellation shown so far
    // untouched.
    StarFigure figure(*constellation, PairsOf(*constellation));
    if (figure.IsEmpty()) return;
    constellation_ = std::move(constellation);
    // Only the address is kept: the time data must live as long as this graph uses it.
    time_ = &time;
    figure_ = std::move(figure);
    // With the default times, 5 steps could take 0.3 s each and are held to 0.15, while 20 steps
    // get 0.075 each. The meshes below store times made from this value, so it must be known
    // before them.
    stepTime_ = std::min(longestStep, animationTime / static_cast<float>(figure_.lastStep + 1));
    // Both animations start again for the new figure, but the fade goes on from where it is.
    visible_ = selected_ = {};
    sounded_ = 0;
    CreateVerticesMesh();
    CreateLinesMesh();
    CreateFakeStarsMesh();
}

// Goes by id, since the caller's Star is usually another object than the one in the figure. The
// pointer holds until the next Set.
const StarFigure::Vertex* StarGraph::Find(const Star& star) const {
    const auto found =
        std::ranges::find(figure_.stars, star.id, [](const StarFigure::Vertex& vertex) { return vertex.star->id; });
    return found == figure_.stars.end() ? nullptr : &*found;
}

Vector3D StarGraph::GetStarPos(const Star& star) const {
    const auto* vertex = Find(star);
    return vertex ? Vector3D(vertex->place) : Vector3D();
}

// The normals carry no directions here: x and y are the corner scaled by the star's size, z is the
// time when its turn comes.
void StarGraph::CreateVerticesMesh() {
    std::vector<Vector3> places;
    std::vector<Vector3> sizes;  // with the time of the star's turn
    std::vector<Vector2> uv;
    const float range = figure_.brightest - figure_.faintest;
    for (const auto& [star, place, step] : figure_.stars) {
        // A lone star gets no square, which leaves this mesh empty.
        if (figure_.stars.size() == 1) break;
        // Sizes run from 0.5 for the faintest to 1.5 for the brightest. With faintest -4 and
        // brightest 1, a star of magnitude 1.5 has a share of 0.5 and the size 1, as do all stars
        // when they are equally bright.
        const float share = range > 0 ? (-star->Magnitude() - figure_.faintest) / range : 0.5f;
        const float size = 1 - kStarVariance + 2 * kStarVariance * share;
        for (const Vector2& corner : kCorners) {
            places.push_back(place);
            sizes.push_back({corner.x * size, corner.y * size, TimeOf(step)});
            uv.push_back(InColorCell(*star, corner));
        }
    }
    SetSquares(vertices->GetMesh(), places, uv);
    vertices->GetMesh().SetNormals(sizes);
}

// All four vertices of a line know both of its ends: the position is the beginning, the normal the
// other end, and the second coordinates hold the times of both. The corner tells the vertices
// apart.
void StarGraph::CreateLinesMesh() {
    std::vector<Vector3> from;
    std::vector<Vector3> to;
    std::vector<Vector2> corners;
    std::vector<Vector2> times;
    for (const auto& line : figure_.lines) {
        const auto& begin = figure_.stars[line.from];
        const auto& end = figure_.stars[line.to];
        from.insert(from.end(), 4, begin.place);
        to.insert(to.end(), 4, end.place);
        times.insert(times.end(), 4, {TimeOf(begin.step), TimeOf(end.step)});
        corners.insert(corners.end(), std::begin(kCorners), std::end(kCorners));
    }
    SetSquares(lines->GetMesh(), from, corners);
    lines->GetMesh().SetNormals(to);
    lines->GetMesh().SetUv2(times);
}

void StarGraph::CreateFakeStarsMesh() {
    const double tan = std::tan(constellation_->TargetFov() / 2 * MathLib::MathEx::Deg2Rad);
    // As wide as the target view is at the camera's distance: 60 degrees at distance 10 give about
    // 11.5. This is the radius of the ball that holds the faint stars.
    const auto spread = static_cast<float>(2 * tan * CameraDistance(constellation_->Direction()));
    std::vector<Vector3> places;
    std::vector<Vector2> sizes;
    for (int i = 0; i < fakeStarCount; ++i) {
        const Vector3 place = Vector3(figure_.rotationCenter) + PointInUnitBall(random_) * spread;
        // The fourth power makes large ones rare. Whatever is below 0.2 is raised to it, so about
        // two thirds have the smallest size of 4.8, and the rest go up to 24.
        const float power = std::pow(static_cast<float>(random_.NextDouble()), kFakeStarDegree);
        const float size = kFakeStarScale * std::clamp(power, 0.2f, 1.0f);
        places.insert(places.end(), 4, place);
        for (const Vector2& corner : kCorners) sizes.push_back(corner * size);
    }
    SetSquares(fakeStars->GetMesh(), places, sizes);
}

// From the middle of the turning to a viewer who goes around it, and who passes where the observer stands.
double StarGraph::CameraDistance(const Vector3D& ray) const {
    // Follows the ray to where it leaves the sphere around the figure's centre that passes through
    // the origin; the ray must have length 1. With the centre at distance 10, the middle at 8 and
    // the ray pointing straight on, along is 2 and reach is 10. The sum of 12 is then cut to 1.25
    // * 8 = 10.
    const Vector3D& middle = figure_.rotationCenter;
    const double along = Vector3D::Dot(figure_.center - middle, ray);
    const double aside = Vector3D::SqrDistance(figure_.center, middle + ray * along);
    // A ray that misses the sphere would give a negative root; it counts as just touching.
    const double reach = std::sqrt(std::max(figure_.center.SqrMagnitude() - aside, 0.0));
    return std::min(1.25 * middle.Magnitude(), along + reach);
}

// --- Each frame

void StarGraph::UpdateParameters(bool visible, bool isImageVisible, float magnitude) {
    // OnUpdate compares the fade with exactly 0 and 1, so it has to land on its ends.
    MathLib::MathEx::GoTo(alpha_, visible ? 1 : 0, std::max(kSlowestFade, Global<Engine::Clock>().FrameTime()));
    delay_ = isImageVisible ? kImageDelay : 0;
    magnitudeScale_ = magnitude * 0.25f + 1;
}

// A start of 0 means that the watch stands still. A running watch ignores further starts, and an
// end wins over a start in the same call.
void StarGraph::StopWatch::Run(bool starts, bool ends) {
    if (start == 0 && starts) start = Global<Engine::Clock>().RunningTime();
    if (start > 0 && ends) start = 0;
}

// Negative while the delay lasts: 0.1 s after the start with a delay of 0.25 gives -0.15. Whoever
// uses it treats anything up to 0 as not begun.
float StarGraph::StopWatch::Passed(float delay) const {
    constexpr double kLongest = 20;  // seconds: what changes later is too small to be seen, and not worth a new picture
    const double passed = std::min(Global<Engine::Clock>().RunningTime() - start, kLongest);
    return start > 0 ? static_cast<float>(passed) - delay : 0;
}

void StarGraph::OnUpdate() {
    const IViewer* viewer = SkyCoreBase::Viewer();
    const INavigator* navigator = SkyCoreBase::Navigator();
    // A figure with stars also means that Set has filled time_ and constellation_, which are used
    // below without a check.
    if (figure_.IsEmpty() || !viewer || !navigator) return;
    Object().SetPosition(viewer->AstroToScene(navigator->Position(time_->Jd()), true, false));
    Object().SetRotation(viewer->AstroToScene(MathLib::QuaternionD::identity, true));

    const bool isSelected = SkyObject::AreObjectsEqual(constellation_.get(), SkyCoreBase::SelectedObject());
    // Both watches wait for the full fade but survive a partial one: an animation starts anew only
    // after the graph was gone or the selection changed.
    selected_.Run(alpha_ == 1 && isSelected, alpha_ == 0 || !isSelected);
    visible_.Run(alpha_ == 1, alpha_ == 0);
    const float selectedTime = selected_.Passed(delay_);
    SetMaterials(visible_.Passed(delay_), selectedTime);
    PlaySteps(selectedTime);
}

// The view that tells about this constellation shows nothing else; that of another object leaves little of it.
StarGraph::Fades StarGraph::FadesNow(float viewFov) const {
    // An infoFade of 1 means that no object is being read about, 0 that its view is fully open.
    const auto& info = Global<InfoState>();
    const float zoom = Clamp01((viewFov - 0.01f) / 0.99f);
    const float brightness = constellation_->ScaleBrightness(viewFov);
    const float rest = info.infoFade;
    if (rest < 1 && SkyObject::AreObjectsEqual(constellation_.get(), info.skyObject.get())) {
        // As the view opens, stars and lines go to 1 whatever their own fade was. With alpha_ 0
        // and rest 0.25 both are 0.75, and the faint stars 0.6.
        return {zoom * alpha_ * rest + 1 - rest, rest * brightness * alpha_ + 1 - rest, 0.8f * (1 - rest)};
    }
    // Halfway through, at 0.5, just a sixteenth is left.
    const float left = alpha_ * std::pow(rest, 4.0f);
    return {zoom * left, brightness * left, 0};
}

// Needs a viewer, which OnUpdate has checked.
void StarGraph::SetMaterials(float visibleTime, float selectedTime) const {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const float infoFade = Global<InfoState>().infoFade;
    const float info = 1 - infoFade;
    const float point = PixelScale(1);
    const float height = (viewer.Scale() * 2.5f + 1) * point;
    // Here greater is brighter. A brightest star of magnitude 1 or fainter leaves the size as it
    // is, magnitude 0 makes it 1.125 times as large, and magnitude -1 or brighter 1.25 times.
    const float bright = std::clamp(figure_.brightest, -1.0f, 1.0f);
    const float size = ((1 - bright) + (bright + 1) * 1.25f) / 2 * height * magnitudeScale_;
    const Fades fades = FadesNow(viewer.UniversalFieldOfView());
    const Color color = Global<VisualState>().GetColorByKey("objectConstellationLines", "");
    const auto faded = [&](float fade) {
        return Color{color.r * fade, color.g * fade, color.b * fade, color.a * fade};
    };

    Engine::Material& star = *vertices->OwnMaterial();
    star.SetFloat("_BaseScale", size * kStarBaseScale);
    // Slides from the size of this figure to one that is the same for all constellations as the
    // info view opens.
    star.SetFloat("_SelectedScale", size * kStarSelectedScale * infoFade + height * kStarInfoScale * info);
    star.SetFloat("_MinStar", infoFade);
    star.SetFloat("_AnimationTime", selectedTime);
    star.SetColor("_Color", faded(fades.stars));

    Engine::Material& line = *lines->OwnMaterial();
    // Each animation begins with a wider line.
    const auto width = [&](float ofLine, float time, float extra) {
        // With an extra of 1.75 the line starts at 1.75 times its width, has 1.25 times after 2 s
        // and comes close to 1 later. Before the start it has its plain width.
        return ofLine * (time > 0 ? (time + extra) / (time + 1) : 1) * point;
    };
    const Vector3 forward(viewer.Forward());
    const Vector3 center(figure_.center);
    line.SetFloat("_BaseWidth", width(kLineBaseWidth, visibleTime, 1.75f));
    line.SetFloat("_SelectedWidth", width(kLineSelectedWidth, selectedTime, 2.25f));
    line.SetFloat("_StarOffset", kLineOffset * point);
    line.SetFloat("_StarFade", kLineFade * point);
    line.SetVector("_CameraDir", {forward.x, forward.y, forward.z, 0});
    line.SetVector("_Center", {center.x, center.y, center.z, 1});
    line.SetFloat("_Radius", static_cast<float>(figure_.radius));
    line.SetFloat("_InfoFade", infoFade);
    line.SetFloat("_Alpha", info * kLineInfoAlpha + infoFade * kLineBaseAlpha);
    line.SetFloat("_VisibilityTime", visibleTime);
    line.SetFloat("_SelectionTime", selectedTime);
    line.SetColor("_Color", faded(fades.lines));

    Engine::Material& fakeStar = *fakeStars->OwnMaterial();
    fakeStar.SetFloat("_Scale", height);
    fakeStar.SetColor("_Color", faded(fades.fakeStars));
}

void StarGraph::PlaySteps(float selectedTime) {
    if (selectedTime <= 0 || stepTime_ <= 0) return;
    // Counts the turns that have come, matching TimeOf: with steps of 0.15 s, 3 have come after
    // 0.5 s. A slow frame that passes several turns plays one sound for them.
    const int steps = std::min(static_cast<int>(selectedTime / stepTime_), figure_.lastStep + 1);
    if (steps > sounded_) {
        if (auto* audio = ServiceInitializer::Instance<IAudio>()) audio->PlayOneOfCategory("Stars");
    }
    // Stored even when nothing sounds: a new selection begins with a lower count, and this brings
    // the old one down so that its steps are heard again.
    sounded_ = steps;
}

// --- The template

void RegisterStarGraphTemplate() {
    // Set and SetMaterials use the three renderers without a check, so a graph made in another way
    // needs them assigned first.
    Global<Engine::Templates>().Register("Templates/StarGraph", [](Engine::SceneObject& object) {
        auto& graph = object.Add<StarGraph>();
        const auto add = [&](const char* name, const char* shader) {
            auto& renderer = object.AddChild(name).Add<Engine::MeshRenderer>();
            renderer.SetMaterial(std::make_shared<Engine::Material>(shader));
            return &renderer;
        };
        graph.fakeStars = add("FakeStars", "Space/GraphDust");
        graph.lines = add("Lines", "Space/GraphLines");
        graph.vertices = add("Vertices", "Space/GraphStars");
    });
}

}  // namespace Tovu::Sky
