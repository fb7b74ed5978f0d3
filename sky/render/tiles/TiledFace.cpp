/*
 * Owns the live tiles of one face and draws them as parts of a single mesh, with a material for
 * each. Init lays down the vertices once; after that only the triangle lists change. GetTile and
 * the removals alter tileList_ and set needsUpdate_, and FixUpdate rebuilds the parts from it. The
 * list stays sorted by level, which IsReady and CleanData rely on.
 */
#include "sky/render/tiles/TiledFace.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "sky/render/tiles/TileUtils.h"

namespace Tovu::Sky::HiRes {

using Engine::Vector3;
using Engine::Vector4;

namespace {

// Towards the east; north follows from it and the normal.
Vector4 Tangent(const Vector3& normal) {
    const float across = std::hypot(normal.x, normal.z);
    // On the axis itself there is no east, and the division below would be by zero, so one
    // direction is fixed for it.
    if (across == 0) return {0, 0, 1, -1};
    return {-normal.z / across, 0, normal.x / across, -1};
}

}  // namespace

void TiledFace::Init(TileLayer& layer, const CubeFace& face, int maxLevel, float radius) {
    layer_ = &layer;
    maxLevel_ = maxLevel;
    Object().SetName(face.name);
    renderer_ = &Object().GetOrAdd<Engine::MeshRenderer>();
    const CubeGrid& grid = CubeGrid::Of(maxLevel);
    std::vector<Vector3> vertices;
    std::vector<Vector3> normals;
    std::vector<Vector4> tangents;
    vertices.reserve(grid.uv.size());
    normals.reserve(grid.uv.size());
    tangents.reserve(grid.uv.size());
    for (const Engine::Vector2& uv : grid.uv) {
        normals.push_back(face.Place(uv.x, uv.y));
        vertices.push_back(normals.back() * radius);
        tangents.push_back(Tangent(normals.back()));
    }
    Engine::Mesh& mesh = renderer_->GetMesh();
    mesh.SetPositions(vertices);
    mesh.SetNormals(normals);
    mesh.SetTangents(tangents);
    mesh.SetUv(grid.uv);
    renderer_->SetEnabled(false);
}

// --- Tiles

FaceTile* TiledFace::FindTile(int x, int y, int level) const {
    const auto found = std::ranges::find_if(
        tileList_, [&](const auto& tile) { return tile->level == level && tile->x == x && tile->y == y; });
    return found == tileList_.end() ? nullptr : found->get();
}

FaceTile& TiledFace::GetTile(int x, int y, int level) {
    if (FaceTile* tile = FindTile(x, y, level)) {
        tile->SetActive(true);
        return *tile;
    }
    // A new tile needs its parent, so this climbs to the nearest live one and creates downwards
    // from there. On an empty face (3, 1, 2) makes (0, 0, 0), (1, 0, 1) and then itself.
    FaceTile* parent = level > 0 ? &GetTile(x / 2, y / 2, level - 1) : nullptr;
    auto created = layer_->tileManager.Activate();
    FaceTile& tile = *created;
    tile.Init(x, y, level, *this, parent);
    // Goes behind the others of its level, which keeps the order. The vector moves only pointers,
    // so references to tiles stay valid.
    tileList_.insert(std::ranges::upper_bound(tileList_, level, {}, [](const auto& t) { return t->level; }),
                     std::move(created));
    needsUpdate_ = true;
    return tile;
}

void TiledFace::RemoveTile(FaceTile& tile) {
    if (std::ranges::find(tileList_, &tile, &std::unique_ptr<FaceTile>::get) == tileList_.end()) {
        return Engine::Log::Info("Removing removed tile");
    }
    // A tile may be noted twice, since RemoveTileImmediately erases each mention of it.
    removedTileList_.push_back(&tile);
}

void TiledFace::RemoveTileImmediately(FaceTile& tile) {
    const auto found = std::ranges::find(tileList_, &tile, &std::unique_ptr<FaceTile>::get);
    if (found == tileList_.end()) return Engine::Log::Info("RemoveTileImmediately error");
    // Held here past the erase, because the steps below still use the tile before the manager
    // takes it back.
    auto removed = std::move(*found);
    tileList_.erase(found);
    std::erase(removedTileList_, &tile);
    // A queued request holds a bare pointer to the tile, so it must be withdrawn before the tile
    // can serve as another one.
    for (std::size_t i = 0; i < layer_->texType.size(); ++i) layer_->textureManager.Skip(tile, i);
    tile.CleanData();
    layer_->tileManager.Deactivate(std::move(removed));
    needsUpdate_ = true;
}

// Takes tiles from the back, so that finer ones go before the larger ones they lie in.
void TiledFace::CleanData() {
    while (tileList_.size() > 1) RemoveTileImmediately(*tileList_.back());
    FixUpdate();
}

void TiledFace::OnDestroy() {
    while (!tileList_.empty()) RemoveTileImmediately(*tileList_.back());
}

// --- The mesh

// Of a tile of the finest level the two of its cell; of others those of each quarter that no finer one covers.
std::vector<std::uint32_t> TiledFace::TrianglesOf(const FaceTile& tile) const {
    const auto& all = CubeGrid::Of(maxLevel_).triangles;
    // A cell has six indices, and the cells of a tile lie together in the list. With maxLevel_ 5,
    // tile 2 of level 3 covers 16 cells from cell 32 on, so its indices begin at 192. A level
    // above maxLevel_ would make the shift in GetArrayRange negative.
    const auto [pos, len] = TileUtils::GetArrayRange(tile.tileIndex, tile.level, maxLevel_);
    const auto first = all.begin() + 6 * pos;
    if (len == 1) return {first, first + 6};
    std::vector<std::uint32_t> triangles;
    for (const int x : {0, 1}) {
        for (const int y : {0, 1}) {
            if (tile.childTileList[FaceTile::ChildSlot(x, y)]) continue;
            // With 16 cells a quarter has 24 indices, and the one at x = 0, y = 1 begins 48 after
            // the first.
            const auto quarter = first + 6 * len / 4 * TileUtils::XYToIndex(x, y);
            triangles.insert(triangles.end(), quarter, quarter + 6 * len / 4);
        }
    }
    return triangles;
}

void TiledFace::FixUpdate() {
    while (!removedTileList_.empty()) RemoveTileImmediately(*removedTileList_.front());
    // Asked after the removals, which set the flag themselves, so one rebuild covers all changes.
    if (!std::exchange(needsUpdate_, false)) return;
    std::vector<std::vector<std::uint32_t>> parts;
    std::vector<std::shared_ptr<Engine::Material>> materials;
    // Part and material belong together by position. A tile wholly covered by finer ones still
    // adds its empty part, or the later materials would slip.
    for (const auto& tile : tileList_) {
        parts.push_back(TrianglesOf(*tile));
        materials.push_back(tile->mat);
    }
    renderer_->GetMesh().SetParts(parts);
    renderer_->SetMaterials(std::move(materials));
}

// --- Its look

bool TiledFace::IsReady() const {
    // The tile of level 0 covers the whole face, so its textures alone decide.
    if (tileList_.empty() || tileList_.front()->level != 0) return false;
    return std::ranges::all_of(tileList_.front()->texList, [](const auto& texture) { return texture != nullptr; });
}

void TiledFace::SetMeshRendererActive(bool active) {
    renderer_->SetEnabled(active);
}

void TiledFace::LightUpdate(const Engine::Color& lightPos) {
    if (!layer_->shader || !layer_->shader->HasProperty("_SunDirection")) return;
    for (const auto& tile : tileList_) tile->mat->SetColor("_SunDirection", lightPos);
}

}  // namespace Tovu::Sky::HiRes
