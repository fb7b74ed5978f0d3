/*
 * Keeps the tiles of all layers in step with the viewer. OnUpdate starts UpdateTiles whenever none
 * is running; for one layer after another it gathers the visible tiles in view_, has Chosen
 * coarsen them, and passes them on to the ball and its faces. As this is spread over frames, view_
 * can hold a half-finished look in between, which MakeDrawTiles would use as it is.
 */
#include "sky/render/tiles/TiledWorld.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/scene/SceneObject.h"
#include "sky/model/frames/IViewer.h"
#include "sky/model/frames/SkyCoreBase.h"

namespace Tovu::Sky::HiRes {

using Engine::NextFrame;

namespace {

// Slightly more than the ground's radius of 1, so that the two surfaces do not coincide.
constexpr float kCloudsRadius = 1.005f;

}  // namespace

std::string TiledWorld::TileFolder(const std::string& body) {
    std::string name = body;
    // "mars" becomes "Mars"; a name that begins with anything but a small Latin letter stays as it
    // is.
    if (!name.empty() && name[0] >= 'a' && name[0] <= 'z') name[0] = static_cast<char>(name[0] - 'a' + 'A');
    const std::string folder = Engine::Global<Engine::Folders>().Persistent() + "/Storage";
    std::error_code ignored;  // then nothing is found there
    std::filesystem::create_directories(folder, ignored);
    return folder + "/" + name;
}

// Comes before AddLayer, which hands dirName_ and maxMeshLevel_ on to the new layer.
void TiledWorld::Init(const std::string& body, int maxTexLevel, int maxMeshLevel) {
    Object().SetName("HiSurface");
    dirName_ = TileFolder(body);
    maxTexLevel_ = drawLevelLimit_ = maxTexLevel;
    maxMeshLevel_ = maxMeshLevel;
}

int TiledWorld::AddLayer(std::vector<std::string> texType, const std::string& shader, const std::string& name) {
    auto& layer = Object().AddChild(name).Add<TiledBall>();
    const float radius = name.find("Clouds") == name.npos ? 1 : kCloudsRadius;
    layer.Init(dirName_, shader, std::move(texType), maxMeshLevel_, radius);
    layers_.push_back(&layer);
    return static_cast<int>(layers_.size()) - 1;
}

void TiledWorld::SetLight(const Engine::Color& lightPos) {
    for (const TiledBall* layer : layers_) {
        for (TiledFace* face : layer->Faces()) face->LightUpdate(lightPos);
    }
}

bool TiledWorld::IsReady() const {
    // Also true as long as there are no layers.
    return std::ranges::all_of(layers_, [](const TiledBall* layer) { return layer->IsLayerReady(); });
}

void TiledWorld::SetShouldRender(bool shown) {
    for (const TiledBall* layer : layers_) {
        for (TiledFace* face : layer->Faces()) face->SetMeshRendererActive(shown);
    }
}

// --- Which tiles

void TiledWorld::OnUpdate() {
    // One pass at a time, as its frames share view_. The routine dereferences the viewer, so it
    // must exist by then.
    if (SkyCoreBase::Viewer() && !updating_.IsRunning()) updating_ = StartRoutine(UpdateTiles());
}

void TiledWorld::OnDisable() {
    for (const TiledBall* layer : layers_) {
        for (TiledFace* face : layer->Faces()) face->CleanData();
    }
}

Engine::Routine TiledWorld::UpdateTiles() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    // The camera is taken once for the whole pass, while the body's position is read anew for each
    // face.
    view_.camPos = viewer.Position() - solarObjectPosition;
    view_.camForward = viewer.Rotation() * MathLib::Vector3D::forward;
    for (TiledBall* layer : layers_) {
        view_.totalVisibleTiles.clear();
        view_.partlyVisibleTiles.clear();
        for (const auto& face : layer->Visibility()) {
            view_.solarObjectPosition = solarObjectPosition;
            face->PrepareVertex(view_);
            co_await NextFrame{};
        }
        for (int i = 0; const auto& face : layer->Visibility()) {
            view_.solarObjectPosition = solarObjectPosition;
            // Tiles name their face by this place, so UpdateOrder must not run before SetDrawTiles
            // has used them.
            face->PrepareVisibilityLists(view_, i++, commonDrawLevel_);
            co_await NextFrame{};
        }
        // The level may have been lowered since the lists were made; Chosen then coarsens what
        // they hold.
        const std::vector<SimpleTile> chosen = Chosen(commonDrawLevel_);
        co_await NextFrame{};
        layer->SetDrawTiles(chosen);
        co_await NextFrame{};
        for (TiledFace* face : layer->Faces()) {
            face->FixUpdate();
            co_await NextFrame{};
        }
        // The last of the layer's 21 frames: six for vertices, six for lists, one each after
        // choosing and setting, six for meshes, and this one.
        co_await NextFrame{};
    }
}

// What the body is too small for now gives way to larger tiles.
std::vector<SimpleTile> TiledWorld::Chosen(int drawLevel) const {
    std::vector<SimpleTile> chosen;
    for (const auto* tiles : {&view_.totalVisibleTiles, &view_.partlyVisibleTiles}) {
        for (SimpleTile tile : *tiles) {
            while (tile.level > drawLevel) tile = tile.LevelUp();
            // Several fine tiles can end in the same larger one, which is kept once.
            if (std::ranges::find(chosen, tile) == chosen.end()) chosen.push_back(tile);
        }
    }
    return chosen;
}

}  // namespace Tovu::Sky::HiRes
