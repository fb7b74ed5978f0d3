#pragma once

#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Sky {

class StarsScript;

// The figures of all constellations, as lines between their stars. One of them may stand out; an asterism shows only
// then.
//
//   auto& lines = object.Add<ConstellationLines>();
//   lines.stars = &stars;
//   lines.Choose(orion.id);
class ConstellationLines : public Engine::Component {
public:
    // How strongly they show.
    static constexpr float kChosen = 0.34f;
    static constexpr float kOthers = 0.16f;

    const StarsScript* stars = nullptr;  // which knows where they begin and end
    float alpha = 1;

    // By its id.
    void Choose(std::optional<int> constellation);

    // From star to star: all that show.
    using Line = std::pair<Engine::Vector3, Engine::Vector3>;
    std::vector<Line> Lines() const;

    void OnStart() override;
    void OnUpdate() override;

private:
    void ReadFigures();
    void BuildMesh();

    struct Figure {
        int id;
        bool isAsterism;
        std::vector<Line> lines;
    };
    std::vector<Figure> figures_;
    std::shared_ptr<Engine::Material> material_ = std::make_shared<Engine::Material>("Space/Figure");
    std::optional<int> chosen_;
    std::optional<int> before_;
    MathLib::AnimatedFloat change_;
};

}  // namespace Tovu::Sky
