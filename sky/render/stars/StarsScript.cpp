/*
 * Draws the catalogue's stars as a set of child meshes and finds single stars in them. AddStars
 * makes the children and fills the first; FillMeshes fills the rest once the component is enabled.
 * ReadIndex builds two tables that lead from a star's id to its place and back, for GetStar and
 * PlaceOf. SetStarParameters sets sizes and limits, while OnUpdate renews the matrix that the
 * stars, trails and selection mark share. OnCreate connects only the meshes that exist by then, so
 * AddStars has to come first.
 */
#include "sky/render/stars/StarsScript.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <future>

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Bytes.h"
#include "engine/files/Resources.h"
#include "engine/scene/Scene.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/frames/IObjects.h"
#include "sky/model/frames/ITimeData.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;

namespace {

// The brightest stars: these twinkle, and are never switched off.
constexpr int kBrightMeshes = 2;
constexpr int kQueue = 1000;  // behind everything

}  // namespace

float StarsScript::MinRadius() {
    return 4 * PixelScale(1);
}

float StarsScript::MinSelectionRadius() {
    return 3 * PixelScale(1);
}

float StarsScript::MaxRadius() {
    return 20 * PixelScale(1);
}

void StarsScript::OnCreate() {
    for (StarMesh* mesh : stars) {
        mesh->SetAdditionalParams = [this](StarMesh& drawn) {
            SetLight(*drawn.material, trails ? 1 - trails->Share() : 1);
        };
    }
    ReadIndex();
}

// All meshes alike: stars of the same magnitude give the same light, whichever mesh they are in.
void StarsScript::SetLight(Engine::Material& material, float part) const {
    // Light relative to the first mesh at the full magnitude setting without zoom, where
    // RadiusScale(0, 1, 0) is 12 points by default: a scale of 24 points doubles it. Needs at
    // least one mesh.
    const float gathered = stars[0]->scale / RadiusScale(0, 1, 0);
    material.SetMatrix("mvp1", mvp1_);
    material.SetVector("_Exposure", {exposure.ofZero * gathered * part, exposure.fall, 0, 0});
}

void StarsScript::ReadIndex() {
    const std::string file = Global<Engine::Resources>().Read("catalogs/StarsIndex").value_or("");
    indexMap_.assign(StarPlace::kMostMeshes * StarPlace::kMeshSize, -1);
    for (Engine::ByteReader index{file}; index.bytes.size() >= sizeof(std::int32_t);) {
        const auto packed = index.Raw<std::int32_t>();
        const auto place = static_cast<std::size_t>(packed);
        // A negative number turns into a huge place and fails this test, but is still appended
        // below, because a star's id is its position in bufferMap_.
        if (place < indexMap_.size()) indexMap_[place] = static_cast<int>(bufferMap_.size());
        bufferMap_.push_back(packed);
    }
}

void StarsScript::AddStars(std::string file) {
    file_ = std::make_shared<const std::string>(std::move(file));
    for (int i = 0; i < CountStarMeshes(*file_); ++i) {
        SceneObject& child = Object().AddChild("Stars" + std::to_string(i));
        auto& renderer = child.Add<Engine::MeshRenderer>();
        // The trails share this mesh as soon as the template is built, so it can't wait for
        // FillMeshes.
        if (i == 0) renderer.SetMesh(MakeStarMesh(*file_, i));
        stars.push_back(&child.Add<StarMesh>());
        stars.back()->material->SetQueue(kQueue);
    }
}

void StarsScript::OnEnable() {
    if (file_) StartRoutine(FillMeshes());
}

// Beside the main thread. One comes in each frame, because the graphics side needs time for it, too.
Engine::Routine StarsScript::FillMeshes() {
    for (std::size_t i = 0; i < stars.size(); ++i) {
        auto& renderer = *stars[i]->Object().Get<Engine::MeshRenderer>();
        // Skips the first mesh, and those filled by an earlier run.
        if (!renderer.GetMesh().IsEmpty()) continue;
        // The task is shared because a packaged_task can't be copied. It holds the file's bytes
        // itself and doesn't touch this component from the other thread.
        const auto work = std::make_shared<std::packaged_task<std::shared_ptr<Engine::Mesh>()>>(
            [file = file_, i] { return MakeStarMesh(*file, static_cast<int>(i)); });
        auto mesh = work->get_future();
        Global<Engine::ThreadPool>().Run([work] { (*work)(); });
        co_await Engine::NextFrame{};
        // With a fixed step each frame has the same stars in every run, however long that takes.
        co_await Engine::Until([&] {
            return Global<Engine::Clock>().HasFixedStep() ||
                   mesh.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        // Under a fixed step the wait above passes whether or not the mesh is ready, and this
        // get() blocks until it is.
        renderer.SetMesh(mesh.get());
    }
    file_.reset();
}

void StarsScript::OnStart() {
    SetTwinkle(Global<VisualState>().SupportStarTwinkle());
}

void StarsScript::SetTwinkle(bool on) {
    twinkles_ = on;
    for (std::size_t i = 0; i < stars.size() && i < kBrightMeshes; ++i) {
        stars[i]->material->EnableKeyword(on ? "TWINKLE_ON" : "TWINKLE_OFF");
        stars[i]->material->DisableKeyword(on ? "TWINKLE_OFF" : "TWINKLE_ON");
    }
}

void StarsScript::OnUpdate() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    Object().SetRotation(viewer.AstroToScene(MathLib::QuaternionD::identity, false));
    // Renewed before the trails and the selection, which both read mvp1_ below.
    mvp1_ = SkyCoreBase::UpdateMatrix(viewer, {}, Object().LocalToWorld(), 0.5, 1);
    if (const bool twinkles = Global<VisualState>().SupportStarTwinkle(); twinkles != twinkles_) SetTwinkle(twinkles);
    if (trails) DrawTrails();
    if (starSelectedScript) MarkSelection();
}

// Only in a wide view, and not while it follows something.
void StarsScript::DrawTrails() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    const auto* time = ServiceInitializer::Instance<ITimeData>();
    const bool isOn = time && Global<VisualState>().SupportStarTrails() && !viewer.TrackedObject();
    // Nothing up to a field of 30, half at 45, all from 60 on.
    const float part = std::clamp(viewer.UniversalFieldOfView() / 30 - 1, 0.0f, 1.0f);
    // A step of 0.01 days turns the sky by 3.6 degrees. When off, 0 is passed rather than the
    // object hidden, so that the trails shrink away.
    trails->SetTailAngle(isOn ? static_cast<float>(time->JdStep() * 360) * part : 0);
    Engine::Material& material = *trails->Object().Get<Engine::MeshRenderer>()->SharedMaterial();
    material.SetFloat("_MinRadius", MinRadius());
    material.SetColor("_Color", Global<VisualState>().GetColorByKey("object", ""));
    SetLight(material, 1);
}

void StarsScript::MarkSelection() {
    const auto* star = dynamic_cast<const Star*>(SkyCoreBase::SelectedObject());
    starSelectedScript->SetCurrentStar(star);
    starSelectedScript->material->SetMatrix("mvp1", mvp1_);
    const auto place = star ? PlaceOf(star->id) : std::nullopt;
    if (place) starSelectedScript->scale = stars[static_cast<std::size_t>(place->mesh)]->scale;
}

// --- How much is seen

float StarsScript::RadiusScale(int mesh, float magnitude, float scale) const {
    const float zoom = std::clamp(scale, 0.0f, 1.0f);
    // Meshes 0 and 1 are layer 0, mesh 2 is layer 1, all later ones are layer 2.
    const int layer = mesh < kBrightMeshes ? 0 : std::min(mesh - 1, 2);
    const float base = std::lerp(minMagnitude, maxMagnitude, std::clamp(magnitude, 0.0f, 1.0f));
    // With the defaults, magnitude 1 and no zoom, the first mesh gets 6 and so 2 * 1 * 6 = 12
    // points, while mesh 2 gets 6 - 6 = 0. At full zoom mesh 3 has 6 + 64 - 12 = 58, which makes
    // 232 points.
    const float seen = std::max(base + zoom * scaleFactor - static_cast<float>(layer * layerFactor), 0.0f);
    return (magnitude * magnitude + 1) * (zoom * zoom + 1) * seen * PixelScale(1);
}

float StarsScript::Limit(float magnitude, float scale) {
    // Falls as either grows: 10 for (0, 0), 0 for (1, 0), -20 for (1, 1). A negative magnitude
    // would make pow give NaN.
    return 20 - 10 * (std::sqrt(std::abs(scale)) + 1) * (std::pow(magnitude, 0.6f) + 1);
}

void StarsScript::SetStarParameters(float magnitude, float scale) {
    for (int i = 0; i < static_cast<int>(stars.size()); ++i) {
        StarMesh& mesh = *stars[static_cast<std::size_t>(i)];
        mesh.scale = RadiusScale(i, magnitude, scale);
        mesh.limit = Limit(magnitude, scale);
        if (i < kBrightMeshes) continue;
        // A mesh too small to draw fades instead of shrinking: 1 point becomes 4 points at alpha
        // 0.25. The alpha must be taken before the scale is raised, or it would always be 1.
        mesh.SetAlpha(std::min(mesh.scale / MinRadius(), 1.0f));
        mesh.scale = std::max(mesh.scale, MinRadius());
    }
}

// --- Single stars

std::shared_ptr<Star> StarsScript::GetStar(int mesh, int quad) const {
    // The same number as a packed entry of the index. The quad has to be below kMeshSize, or it
    // would land in the next mesh.
    const auto place = static_cast<std::size_t>(quad + mesh * StarPlace::kMeshSize);
    const int id = place < indexMap_.size() ? indexMap_[place] : -1;
    if (id < 0) return nullptr;
    if (const auto* objects = ServiceInitializer::Instance<IObjects>()) {
        if (auto star = objects->SkyObject<Star>(SkyObjectType::Star, id)) return star;
    }
    // A star that IObjects doesn't hold is made from its record, a new object on each call.
    auto* records = ServiceInitializer::Instance<SkyObjectsDataProvider>();
    const auto record = records ? records->Get<Data::Star>(id) : nullptr;
    return record ? std::make_shared<Star>(*record) : nullptr;
}

float StarsScript::FirstShaderRadius(float radius) {
    // Between 4 and 32 points: 2 becomes 4, 10 stays, 50 becomes 32.
    return radius <= MinRadius() ? MinRadius() : std::min(8 * MinRadius(), radius);
}

std::optional<StarPlace> StarsScript::PlaceOf(int starId) const {
    if (bufferMap_.empty()) return {};
    const auto last = static_cast<int>(bufferMap_.size()) - 1;
    const int packed = bufferMap_[static_cast<std::size_t>(std::clamp(starId, 0, last))];
    const StarPlace place = StarPlace::FromPacked(packed);
    if (packed < 0 || place.mesh >= static_cast<int>(stars.size())) return {};
    return place;
}

std::optional<Engine::Vector3> StarsScript::DirectionTo(int starId) const {
    const auto place = PlaceOf(starId);
    if (!place) return {};
    const auto& mesh = stars[static_cast<std::size_t>(place->mesh)]->Object().Get<Engine::MeshRenderer>()->GetMesh();
    // A mesh still waiting for FillMeshes has no vertices, so its stars have no direction yet.
    if (place->quad >= mesh.VertexCount() / 4) return {};
    return mesh.Positions()[4 * static_cast<std::size_t>(place->quad)];
}

float StarsScript::StarVisualRadius(const Star& star) const {
    const auto place = PlaceOf(star.id);
    if (!place) return 0;
    const float scale = stars[static_cast<std::size_t>(place->mesh)]->scale;
    return place->mesh < kBrightMeshes ? FirstShaderRadius(scale * star.MagnitudeIndex() * 0.5f) : scale;
}

// --- The template

void RegisterStarTemplate() {
    Global<Engine::Templates>().Register("Templates/Stars", [](SceneObject& object) {
        auto& field = object.Add<StarsScript>();
        field.AddStars(Global<Engine::Resources>().Read("catalogs/Stars").value_or(""));
        field.starSelectedScript = &object.AddChild("Selected").Add<StarSelectedSceneObject>();
        field.starSelectedScript->material->SetQueue(kQueue);
        // stars[0] is needed below, so an empty catalogue gets no trails and the pointer stays
        // null.
        if (field.stars.empty()) return;
        // The brightest stars are enough for trails.
        SceneObject& trails = object.AddChild("Trails");
        trails.SetActive(false);
        auto& renderer = trails.Add<Engine::MeshRenderer>();
        renderer.SetMesh(field.stars[0]->Object().Get<Engine::MeshRenderer>()->SharedMesh());
        renderer.SetMaterial(std::make_shared<Engine::Material>("Space/StarTrails"));
        renderer.SharedMaterial()->SetQueue(kQueue);
        field.trails = &trails.Add<StarTrails>();
    });
}

}  // namespace Tovu::Sky
