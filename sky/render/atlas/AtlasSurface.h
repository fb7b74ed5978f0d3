#pragma once

#include <cstdint>
#include <vector>

#include "sky/render/atlas/POIMeshBuilderSky.h"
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
    // Writes a few of the names: all of them would hold up the frame.
    void LoadResources() override;
    bool IsReady() const override { return labels_.size() == features_.size(); }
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
    void AddLabels();
    std::vector<bool> FindShown(float size) const;
    void ShowLabels(std::vector<bool> shown);

    std::vector<Atlas::FeatureData> features_;
    std::vector<POIMeshBuilder::TextLabel> texts_;  // of the first of them, until all are written
    std::vector<Label> labels_;
    std::vector<bool> shown_;
};

}  // namespace Tovu::Sky
