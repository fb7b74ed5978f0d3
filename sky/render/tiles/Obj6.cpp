/*
 * Holds the tile layers of a body and chooses which tiles each of them draws. OnUpdate starts
 * UpdateTiles whenever it is not running; the routine spreads its work over many frames, gathers
 * the visible tiles of all faces in view_, and gives the layer what Chosen makes of them. The
 * layers share view_ and take their turns with it, so its lists are emptied for each.
 */
#include "sky/render/tiles/Obj6.h"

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

constexpr float kCloudsRadius = 1.005f;

}  // namespace

std::string Obj6::TileFolder(const std::string& body) {
    std::string name = body;
    // "moon" becomes "Moon"; a name that does not begin with a to z stays as it is.
    if (!name.empty() && name[0] >= 'a' && name[0] <= 'z') name[0] = static_cast<char>(name[0] - 'a' + 'A');
    const std::string folder = Engine::Global<Engine::Folders>().Persistent() + "/Storage";
    std::error_code ignored;  // then nothing is found there
    // Only Storage is made. The path that is returned is also the start of the pack's file names,
    // as in "Moon.index".
    std::filesystem::create_directories(folder, ignored);
    return folder + "/" + name;
}

void Obj6::Init(const std::string& body, int maxTexLevel, int maxMeshLevel) {
    Object().SetName("HiSurface");
    dirName_ = TileFolder(body);
    maxTexLevel_ = drawLevelLimit_ = maxTexLevel;
    maxMeshLevel_ = maxMeshLevel;
}

int Obj6::AddLayer(std::vector<std::string> texType, const std::string& shader, const std::string& name) {
    auto& layer = Object().AddChild(name).Add<Obj6Layer>();
    // The name decides: "CloudsSurface" lies half a percent above the ground, which has radius 1.
    const float radius = name.find("Clouds") == name.npos ? 1 : kCloudsRadius;
    layer.Init(dirName_, shader, std::move(texType), maxMeshLevel_, radius);
    layers_.push_back(&layer);
    return static_cast<int>(layers_.size()) - 1;
}

void Obj6::SetLight(const Engine::Color& lightPos) {
    for (const Obj6Layer* layer : layers_) {
        for (Obj* face : layer->Faces()) face->LightUpdate(lightPos);
    }
}

bool Obj6::IsReady() const {
    // True as well when there are no layers.
    return std::ranges::all_of(layers_, [](const Obj6Layer* layer) { return layer->IsLayerReady(); });
}

void Obj6::SetShouldRender(bool shown) {
    for (const Obj6Layer* layer : layers_) {
        for (Obj* face : layer->Faces()) face->SetMeshRendererActive(shown);
    }
}

// --- Which tiles

void Obj6::OnUpdate() {
    // With six faces one layer takes 21 frames, so a second run must not start in between and
    // empty the lists of the first.
    if (SkyCoreBase::Viewer() && !updating_.IsRunning()) updating_ = StartRoutine(UpdateTiles());
}

void Obj6::OnDisable() {
    for (const Obj6Layer* layer : layers_) {
        for (Obj* face : layer->Faces()) face->CleanData();
    }
}

Engine::Routine Obj6::UpdateTiles() {
    const IViewer& viewer = *SkyCoreBase::Viewer();
    // The camera is read once, so that all faces and layers of a run are judged from the same
    // place. The body's position is renewed before each look, as it moves on.
    view_.camPos = viewer.Position() - solarObjectPosition;
    view_.camForward = viewer.Rotation() * MathLib::Vector3D::forward;
    for (Obj6Layer* layer : layers_) {
        view_.totalVisibleTiles.clear();
        view_.partlyVisibleTiles.clear();
        for (const auto& face : layer->Visibility()) {
            view_.solarObjectPosition = solarObjectPosition;
            face->PrepareVertex(view_);
            co_await NextFrame{};
        }
        // i ends up in the tiles as objIndex, so these must come in the order of the faces.
        for (int i = 0; const auto& face : layer->Visibility()) {
            view_.solarObjectPosition = solarObjectPosition;
            face->PrepareVisibilityLists(view_, i++, commonDrawLevel_);
            co_await NextFrame{};
        }
        // The level is read again, since it may have dropped in the frames since the faces were
        // looked at.
        const std::vector<SimpleTile> chosen = Chosen(commonDrawLevel_);
        co_await NextFrame{};
        layer->SetDrawTiles(chosen);
        co_await NextFrame{};
        for (Obj* face : layer->Faces()) {
            face->FixUpdate();
            co_await NextFrame{};
        }
        co_await NextFrame{};
    }
}

// What the body is too small for now gives way to larger tiles.
std::vector<SimpleTile> Obj6::Chosen(int drawLevel) const {
    std::vector<SimpleTile> chosen;
    for (const auto* tiles : {&view_.totalVisibleTiles, &view_.partlyVisibleTiles}) {
        for (SimpleTile tile : *tiles) {
            while (tile.level > drawLevel) tile = tile.LevelUp();
            // Several small tiles can end in the same large one: at level 2, (5, 2) and (4, 3) of
            // level 3 both become (2, 1), which is kept once.
            if (std::ranges::find(chosen, tile) == chosen.end()) chosen.push_back(tile);
        }
    }
    return chosen;
}

}  // namespace Tovu::Sky::HiRes
