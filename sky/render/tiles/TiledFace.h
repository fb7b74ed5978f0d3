#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "sky/render/tiles/CubeFace.h"
#include "sky/render/tiles/TileLayer.h"

namespace Tovu::Sky::HiRes {

// One of the six faces of a ball, in tiles. Each live tile draws its square, except where finer ones lie in it.
//
//   auto& face = object.Add<TiledFace>();
//   face.Init(layer, kCubeFaces[0], 5, 1);
//   face.GetTile(3, 1, 2);  // and all above it
//   face.FixUpdate();       // from now on they show
class TiledFace : public Engine::Component {
public:
    // The layer outlives the face's last frame.
    void Init(TileLayer& layer, const CubeFace& face, int maxLevel, float radius);

    TileLayer& Layer() const { return *layer_; }
    int MaxLevel() const { return maxLevel_; }
    // The corners of its cells, row by row from the bottom.
    const std::vector<Engine::Vector3>& Vertices() const { return renderer_->GetMesh().Positions(); }

    // Live tiles, the larger ones first.
    const std::vector<std::unique_ptr<FaceTile>>& TileList() const { return tileList_; }
    FaceTile* FindTile(int x, int y, int level) const;
    // Makes it live, together with all above it, and marks them as active.
    FaceTile& GetTile(int x, int y, int level);
    // With the next FixUpdate.
    void RemoveTile(FaceTile& tile);
    void RemoveTileImmediately(FaceTile& tile);

    // Brings the mesh up to date with the tiles.
    void FixUpdate();
    // Leaves the largest tile only.
    void CleanData();

    // Whether there is something to show everywhere.
    bool IsReady() const;
    void SetMeshRendererActive(bool active);
    // For shaders with "_SunDirection".
    void LightUpdate(const Engine::Color& lightPos);

    void OnDestroy() override;

private:
    std::vector<std::uint32_t> TrianglesOf(const FaceTile& tile) const;

    TileLayer* layer_ = nullptr;
    Engine::MeshRenderer* renderer_ = nullptr;
    int maxLevel_ = 0;
    std::vector<std::unique_ptr<FaceTile>> tileList_;
    std::vector<FaceTile*> removedTileList_;
    bool needsUpdate_ = false;
};

}  // namespace Tovu::Sky::HiRes
