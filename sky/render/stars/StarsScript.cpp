#include "sky/render/stars/StarsScript.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Global.h"
#include "engine/files/Resources.h"
#include "engine/scene/Scene.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/frames/IObjects.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/stars/StarMeshes.h"

namespace Tovu::Sky {

using Engine::Global;
using Initializer::ServiceInitializer;

namespace {

// The brightest stars: these twinkle, and are never switched off.
constexpr int kBrightMeshes = 2;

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
        mesh->SetAdditionalParams = [this](StarMesh& drawn) { SetLight(drawn); };
    }
    ReadIndex();
}

// All meshes alike: stars of the same magnitude give the same light, whichever mesh they are in.
void StarsScript::SetLight(StarMesh& mesh) const {
    const float gathered = stars[0]->scale / RadiusScale(0, 1, 0);
    mesh.material->SetMatrix("mvp1", mvp1_);
    mesh.material->SetVector("_Exposure", {exposure.ofZero * gathered, exposure.fall, 0, 0});
}

void StarsScript::ReadIndex() {
    const std::string file = Global<Engine::Resources>().Read("catalogs/StarsIndex").value_or("");
    bufferMap_.resize(file.size() / sizeof(std::int32_t));
    std::memcpy(bufferMap_.data(), file.data(), bufferMap_.size() * sizeof(std::int32_t));
    indexMap_.assign(StarPlace::kMostMeshes * StarPlace::kMeshSize, -1);
    for (std::size_t id = 0; id < bufferMap_.size(); ++id) {
        const auto place = static_cast<std::size_t>(bufferMap_[id]);
        if (place < indexMap_.size()) indexMap_[place] = static_cast<int>(id);
    }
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
    mvp1_ = SkyCoreBase::UpdateMatrix(viewer, {}, Object().LocalToWorld(), 0.5, 1);
    if (const bool twinkles = Global<VisualState>().SupportStarTwinkle(); twinkles != twinkles_) SetTwinkle(twinkles);
}

// --- How much is seen

float StarsScript::RadiusScale(int mesh, float magnitude, float scale) const {
    const float zoom = std::clamp(scale, 0.0f, 1.0f);
    const int layer = mesh < kBrightMeshes ? 0 : std::min(mesh - 1, 2);
    const float base = std::lerp(minMagnitude, maxMagnitude, std::clamp(magnitude, 0.0f, 1.0f));
    const float seen = std::max(base + zoom * scaleFactor - static_cast<float>(layer * layerFactor), 0.0f);
    return (magnitude * magnitude + 1) * (zoom * zoom + 1) * seen * PixelScale(1);
}

float StarsScript::Limit(float magnitude, float scale) {
    return 20 - 10 * (std::sqrt(std::abs(scale)) + 1) * (std::pow(magnitude, 0.6f) + 1);
}

void StarsScript::SetStarParameters(float magnitude, float scale) {
    for (int i = 0; i < static_cast<int>(stars.size()); ++i) {
        StarMesh& mesh = *stars[static_cast<std::size_t>(i)];
        mesh.scale = RadiusScale(i, magnitude, scale);
        mesh.limit = Limit(magnitude, scale);
        if (i < kBrightMeshes) continue;
        mesh.SetAlpha(std::min(mesh.scale / MinRadius(), 1.0f));
        mesh.scale = std::max(mesh.scale, MinRadius());
    }
}

// --- Single stars

std::shared_ptr<Star> StarsScript::GetStar(int mesh, int quad) const {
    const auto place = static_cast<std::size_t>(quad + mesh * StarPlace::kMeshSize);
    const int id = place < indexMap_.size() ? indexMap_[place] : -1;
    if (id < 0) return nullptr;
    if (const auto* objects = ServiceInitializer::Instance<IObjects>()) {
        if (auto star = objects->SkyObject<Star>(SkyObjectType::Star, id)) return star;
    }
    auto* records = ServiceInitializer::Instance<SkyObjectsDataProvider>();
    const auto record = records ? records->Get<Data::Star>(id) : nullptr;
    return record ? std::make_shared<Star>(*record) : nullptr;
}

float StarsScript::FirstShaderRadius(float radius) {
    return radius <= MinRadius() ? MinRadius() : std::min(8 * MinRadius(), radius);
}

float StarsScript::StarVisualRadius(const Star& star) const {
    if (bufferMap_.empty()) return 0;
    const auto last = static_cast<int>(bufferMap_.size()) - 1;
    const int place = bufferMap_[static_cast<std::size_t>(std::clamp(star.id, 0, last))];
    const int mesh = StarPlace::FromPacked(place).mesh;
    if (place < 0 || mesh >= static_cast<int>(stars.size())) return 0;
    const float scale = stars[static_cast<std::size_t>(mesh)]->scale;
    return mesh < kBrightMeshes ? FirstShaderRadius(scale * star.MagnitudeIndex() * 0.5f) : scale;
}

// --- The template

void RegisterStarTemplate() {
    Global<Engine::Templates>().Register("Templates/Stars", [](Engine::SceneObject& object) {
        auto& field = object.Add<StarsScript>();
        const auto file = Global<Engine::Resources>().Read("catalogs/Stars");
        for (auto& mesh : MakeStarMeshes(file.value_or(""))) {
            Engine::SceneObject& child = object.AddChild("Stars" + std::to_string(field.stars.size()));
            child.Add<Engine::MeshRenderer>().SetMesh(std::move(mesh));
            field.stars.push_back(&child.Add<StarMesh>());
            field.stars.back()->material->SetQueue(1000);  // behind everything
        }
    });
}

}  // namespace Tovu::Sky
