#pragma once

#include <optional>

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "sky/model/fixed/Star.h"

namespace Tovu::Sky {

// The marker around the selected star. The star field says which one that is.
class StarSelectedSceneObject : public Engine::Component {
public:
    std::shared_ptr<Engine::Material> material = std::make_shared<Engine::Material>("Space/SelectedStar");
    float scale = 1;  // of the mesh that holds the star

    // Its id.
    std::optional<int> CurrentStar() const { return currentStar_; }
    // Null for none.
    void SetCurrentStar(const Star* star);

    void OnCreate() override;
    void OnUpdate() override;

private:
    void UpdateMesh(const Star* star);

    std::optional<int> currentStar_;
    double selectionTime_ = 0;
};

}  // namespace Tovu::Sky
