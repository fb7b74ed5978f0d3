/*
 * Swaps a body's main surface, the owner, for a ball of tiles and a ring around its edge while the
 * body is large on the screen and the tiles are ready. Init finds the owner, OnStart builds ring
 * and tile layers and hides them, and OnUpdate hands on colour, matrices, level, light and
 * material before it decides which of the two is shown. The look of the tiles comes from the
 * owner's material, so the owner is still needed while it is hidden.
 */
#include "sky/render/tiles/HDSurface.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Graphics.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"
#include "sky/render/bodies/BaseBody.h"
#include "sky/render/surfaces/MoonSurface.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::GlobalProperties;
using Engine::Vector3;

namespace {

constexpr int kMaxTexLevel = 4;
constexpr int kMaxMeshLevel = 5;
// A body 1300 pixels large gets 1300 / 512 = 2.5, cut to level 2; from 2048 pixels on it stays at
// level 4.
constexpr float kPixelsOfLevel = 512;  // on the screen: as many more for each level of tiles

// As the shader "Space/Globe" wants it for an edge.
void BuildRing(Engine::Mesh& mesh) {
    constexpr std::uint32_t kParts = 128;
    std::vector<Vector3> places;
    std::vector<std::uint32_t> triangles;
    for (std::uint32_t i = 0; i < kParts; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / kParts;
        // x and y go round the unit circle; z is no depth but tells the two rims apart, 0 and 1.
        for (const float side : {0.0f, 1.0f}) places.push_back({std::cos(angle), std::sin(angle), side});
        const std::uint32_t next = (i + 1) % kParts;
        // Two triangles for each part, from vertices 2i and 2i + 1 to the next pair. The last
        // part, 127, joins 254 and 255 to 0 and 1 and so closes the ring.
        for (const std::uint32_t corner : {2 * i, 2 * next, 2 * i + 1, 2 * i + 1, 2 * next, 2 * next + 1}) {
            triangles.push_back(corner);
        }
    }
    mesh.SetPositions(std::move(places));
    mesh.SetTriangles(std::move(triangles));
}

}  // namespace

void HDSurface::Init(BaseBody& body, const std::string& tag) {
    BaseSurface::Init(body, tag);
    // Without an owner the tiles are never shown, as OnUpdate asks for one.
    if (body.mainSurfaceNames.empty()) return;
    owner_ = body.GetSurface(body.mainSurfaceNames.front());
    ownerCloudsSurface_ = dynamic_cast<CloudsSurface*>(owner_.Get());
    if (owner_) Object().SetIndexInParent(owner_->Object().IndexInParent() + 1);  // names are written over it
}

void HDSurface::OnStart() {
    // Before the tiles, so that these cover it.
    edge_ = &Object().AddChild("Edge").Add<Engine::MeshRenderer>();
    BuildRing(edge_->GetMesh());
    // The owner still tells its material how each camera sees it.
    beforeDraw_ = edge_->BeforeDraw.Subscribe([this](Engine::Camera& camera) {
        // While the edge is shown the owner's renderer is off, so the edge raises the owner's
        // event in its place.
        if (owner_) owner_->Object().Get<Engine::MeshRenderer>()->BeforeDraw(camera);
    });
    hdSurfaceImpl_ = &Object().AddChild("TiledWorld").Add<HiRes::TiledWorld>();
    hdSurfaceImpl_->Init(Solar().name, kMaxTexLevel, kMaxMeshLevel);
    hdSurfaceImpl_->AddLayer({"_MainTex", "_BumpTex"}, "Surface/PlanetBump", "MainSurface");
    if (ownerCloudsSurface_) {
        cloudsLayer_ = hdSurfaceImpl_->AddLayer({"_CloudsTex"}, "Surface/CloudsOnly", "CloudsSurface");
    }
    // Only now, since SetShown uses both the edge and the tiles.
    SetShown(false);
    if (!owner_) return;
    ownerIsDrawn_ = owner_->Object().Get<Engine::MeshRenderer>()->BeforeDraw.Subscribe(
        [this](Engine::Camera&) { PrepareShaders(); });
}

// One in each frame, while the tiles are loaded: all at once would hold up the frame in which they appear.
void HDSurface::PrepareShaders() const {
    auto& graphics = Global<Engine::Graphics>();
    const auto prepare = [&](const auto& material) { return material && graphics.Prepare(*material); };
    for (const HiRes::TiledBall* layer : hdSurfaceImpl_->Layers()) {
        const auto& tiles = layer->Faces().front()->TileList();
        // One tile stands for its whole layer, whose tiles get their materials from the same
        // shader. Where Prepare returns true, the rest waits for the next call.
        if (!tiles.empty() && tiles.front()->mat->Original() && prepare(tiles.front()->mat)) return;
    }
    prepare(edge_->SharedMaterial());
}

void HDSurface::OnEnable() {
    // This can come before OnStart, when there is nothing to hide yet. The edge is made before the
    // tiles, so this test covers both.
    if (hdSurfaceImpl_) SetShown(false);
}

void HDSurface::OnDisable() {
    // OnUpdate will not run any more, so the owner has to get its place back here.
    if (hdSurfaceImpl_) SetShown(false);
}

void HDSurface::SetShown(bool shown) {
    if (auto* ordinary = owner_ ? owner_->Object().Get<Engine::MeshRenderer>() : nullptr) ordinary->SetEnabled(!shown);
    edge_->SetEnabled(shown);
    hdSurfaceImpl_->SetShouldRender(shown);
}

void HDSurface::UpdateTransformation(const Engine::Matrix4x4& mvp1) {
    Global<GlobalProperties>().SetMatrix("mvp1_global", mvp1);
}

void HDSurface::OnUpdate() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    auto& globals = Global<GlobalProperties>();
    globals.SetColor("_ColorHD", mainColor.WithAlpha(mainColor.a * opacity));
    if (ownerCloudsSurface_) {
        // The offset is a part of a full turn: 0.25 becomes 90 degrees. The angle is set before
        // the matrix of the same object is asked for.
        Clouds().SetAngleRot(ownerCloudsSurface_->CloudsOffset().x * 360);
        globals.SetMatrix("mvp1_global_cloud", Body().Provider().Matrix(Clouds().Object()));
    }
    hdSurfaceImpl_->solarObjectPosition = Body().Provider().Position();
    const float size = viewer.PixelSize(Solar(), Jd());
    // From its middle a body has no end.
    hdSurfaceImpl_->SetCommonDrawLevel(static_cast<int>(std::min<float>(kMaxTexLevel, size / kPixelsOfLevel)));
    SetLight();
    FollowOwner();

    const auto& screen = Global<Engine::Screen>();
    const int shorterSide = std::min(screen.Width(), screen.Height());
    // On a screen of 1920 by 1080 the tiles take over above 540 pixels, and until they are ready
    // the owner stays.
    SetShown(owner_ && size > static_cast<float>(shorterSide / 2) && hdSurfaceImpl_->IsReady());
}

void HDSurface::SetLight() {
    // The direction from the body to the origin, of length 1.
    const Vector3D light = -Solar().GetPosition(Jd(), Vector3D::zero).Normalized();
    const Vector3 l = ToLocal(light);
    // Packs -1 to 1 into the 0 to 1 of a colour, with x and y turned round: (1, 0, 0) becomes (0,
    // 0.5, 0.5).
    hdSurfaceImpl_->SetLight({0.5f - 0.5f * l.x, 0.5f - 0.5f * l.y, 0.5f + 0.5f * l.z, 0.5f});
}

// Only for an owner with clouds: otherwise cloudsLayer_ is still 0, which is the ground.
HiRes::TiledBall& HDSurface::Clouds() const {
    return *hdSurfaceImpl_->Layers()[static_cast<std::size_t>(cloudsLayer_)];
}

// The tiles lie in the same light as the globe, which also draws the edge: there it is rounder than they are.
void HDSurface::FollowOwner() {
    const auto* ordinary = owner_ ? owner_->Object().Get<Engine::MeshRenderer>() : nullptr;
    const auto original = ordinary ? ordinary->SharedMaterial() : nullptr;
    if (!original) return;
    // A copy, so that the words added below do not get into the owner's material.
    std::vector<std::string> keywords = original->Keywords();
    if (ownerCloudsSurface_) keywords.emplace_back("CLOUDED");
    if (dynamic_cast<MoonSurface*>(owner_.Get())) keywords.emplace_back("MOON");
    for (HiRes::TiledBall* layer : hdSurfaceImpl_->Layers()) layer->Follow(original, keywords);

    auto edge = edge_->SharedMaterial();
    // A new material is made only when the owner has changed its own; in other frames the edge's
    // is kept and brought up to date.
    if (!edge || edge->Original() != original)
        edge_->SetMaterial(std::make_shared<Engine::Material>(original->GetShader()));
    edge_->SharedMaterial()->SetOriginal(original);
    // Added after the layers have got their keywords, so that only the ring is drawn as an edge.
    keywords.emplace_back("EDGE");
    edge_->SharedMaterial()->SetKeywords(keywords);
}

}  // namespace Tovu::Sky
