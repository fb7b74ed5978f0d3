/*
 * Builds a ball from six faces that share one TileLayer, each on a child object of its own.
 * SetDrawTiles marks the wanted tiles and notes the rest for removal; the meshes follow with each
 * face's FixUpdate. An index means the same face in faces_ and visibility_, so the two arrays have
 * to change together.
 */
#include "sky/render/tiles/TiledBall.h"

#include <algorithm>
#include <utility>

#include "engine/scene/SceneObject.h"

namespace Tovu::Sky::HiRes {

void TiledBall::Init(const std::string& dirName, const std::string& shader, std::vector<std::string> texType,
                     int maxMeshLevel, float radius) {
    tiles_.dirName = dirName;
    tiles_.shader = Engine::Shader::Find(shader);
    tiles_.texType = std::move(texType);
    for (std::size_t i = 0; i < faces_.size(); ++i) {
        faces_[i] = &Object().AddChild(kCubeFaces[i].name).Add<TiledFace>();
        faces_[i]->Init(tiles_, kCubeFaces[i], maxMeshLevel, radius);
        visibility_[i] = std::make_unique<FaceVisibility>(*faces_[i]);
    }
}

void TiledBall::SetAngleRot(float degrees) {
    Object().SetLocalRotation(Engine::Quaternion::AngleAxis(degrees, {0, 1, 0}));
}

void TiledBall::Follow(const std::shared_ptr<const Engine::Material>& original,
                       const std::vector<std::string>& keywords) {
    for (const TiledFace* face : faces_) {
        for (const auto& tile : face->TileList()) {
            tile->mat->SetOriginal(original);
            if (tile->mat->Keywords() != keywords) tile->mat->SetKeywords(keywords);
        }
    }
}

bool TiledBall::IsLayerReady() const {
    // Init has to come first, as the entries of faces_ are null until then.
    return std::ranges::all_of(faces_, [](const TiledFace* face) { return face->IsReady(); });
}

void TiledBall::SetDrawTiles(const std::vector<SimpleTile>& tiles) {
    for (TiledFace* face : faces_) {
        for (const auto& tile : face->TileList()) tile->SetActive(false);
        face->GetTile(0, 0, 0);
    }
    for (const SimpleTile& tile : tiles)
        faces_[static_cast<std::size_t>(tile.objIndex)]->GetTile(tile.x, tile.y, tile.level);
    for (TiledFace* face : faces_) {
        // Smaller ones go first.
        for (auto tile = face->TileList().rbegin(); tile != face->TileList().rend(); ++tile) {
            // RemoveTile only notes the tile, so the list does not change during this walk.
            if (!(*tile)->active) face->RemoveTile(**tile);
        }
    }
}

void TiledBall::UpdateOrder() {
    for (std::size_t i = 1; i < faces_.size(); ++i) {
        // Whole faces with levels 3, 2, 1 end as 1, 3, 2: each coarser one changes places with the
        // first. Equal levels stay as they are.
        if (!visibility_[i]->HasWholeTile() || visibility_[i]->DrawLevel() >= visibility_[0]->DrawLevel()) continue;
        std::swap(faces_[0], faces_[i]);
        std::swap(visibility_[0], visibility_[i]);
    }
}

}  // namespace Tovu::Sky::HiRes
