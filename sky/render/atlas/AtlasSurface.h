#pragma once

#include <cstdint>
#include <vector>

#include "sky/render/atlas/PlanetAtlas.h"
#include "sky/render/surfaces/FadingSurface.h"

namespace Tovu::Sky {

// The names of places, written on the ground of a body: those that are neither too small nor too large to be read from
// where the viewer stands. It takes the atlas that is current when it begins, see AtlasProvider.
class AtlasSurface : public FadingSurface {
public:
    // Set in the template.
    const Engine::Font* font = nullptr;
    int fontSize = 0;

    AtlasSurface() { animationTime = 1; }
    void Init(BaseBody& body, const std::string& tag) override;
    void Show() override;
    void OnUpdate() override;
    void UpdateTransformation(const Engine::Matrix4x4& mvp1) override;

private:
    struct Label {
        Engine::Vector3 loc;
        float drawSize;
        std::size_t material;
        std::vector<std::uint32_t> triangles;
    };
    void AddLabels(const Atlas::PlanetAtlas& atlas);
    std::vector<bool> FindShown(float size) const;
    void ShowLabels(std::vector<bool> shown);

    std::vector<Label> labels_;
    std::vector<bool> shown_;
};

}  // namespace Tovu::Sky
