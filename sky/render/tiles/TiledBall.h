#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "sky/render/tiles/FaceVisibility.h"

namespace Tovu::Sky::HiRes {

// A ball of tiles: the ground of a world, or its clouds.
class TiledBall : public Engine::Component {
public:
    void Init(const std::string& dirName, const std::string& shader, std::vector<std::string> texType, int maxMeshLevel,
              float radius);

    // Turns it about the body's axis, in degrees.
    void SetAngleRot(float degrees);
    const std::array<TiledFace*, 6>& Faces() const { return faces_; }
    std::array<std::unique_ptr<FaceVisibility>, 6>& Visibility() { return visibility_; }

    // All that its tiles do not know themselves comes from this material.
    void Follow(const std::shared_ptr<const Engine::Material>& original, const std::vector<std::string>& keywords);
    // Whether there is something to show everywhere.
    bool IsLayerReady() const;

    // Makes live what is to be drawn, and the largest tile of each face. The others go when the faces are brought up to
    // date.
    void SetDrawTiles(const std::vector<SimpleTile>& tiles);
    // A face that was seen as a whole, for a coarser level than the first one, takes its place among all. Between two
    // looks only: tiles name their face by its place.
    void UpdateOrder();

private:
    TileLayer tiles_;
    std::array<TiledFace*, 6> faces_{};
    std::array<std::unique_ptr<FaceVisibility>, 6> visibility_;
};

}  // namespace Tovu::Sky::HiRes
