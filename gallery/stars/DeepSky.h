#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "gallery/space/SkyWindow.h"
#include "sky/render/deepsky/ConstellationSceneObject.h"
#include "sky/render/deepsky/DeepSpaceSceneObject.h"

namespace Tovu::Sky {

// Galaxies, nebulae and clusters in the developer scene, and the figures of constellations.
class DeepSky : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime + 1;  // after the viewer

    int chosenFigure = 0;  // stands out among its neighbours

    void Create(const ITimeData& time);

    // By Messier's number, "M31", that of the general catalogues, "NGC253" or "IC342", or else Caldwell's, "C41"; null
    // for another name.
    const DeepSpaceObject* Find(const std::string& name) const;
    bool ShowsFigures() const { return showsFigures_; }
    // False for what is no command of its own.
    bool Do(const TypedCommands::Command& typed);

    void OnUpdate() override;

private:
    Engine::Routine ShowObjects();
    // Opens the information about an object, as far as the sky goes by it; no name closes it.
    void ReadAbout(const std::string& name);
    void Turn(double right, double up);

    std::map<std::string, DeepSpaceSceneObject*> objects_;
    struct Figure {
        int constellation;
        ConstellationSceneObject* drawing;
        float strength = 0;
    };
    std::vector<Figure> figures_;
    bool showsFigures_ = false;
    DeepSpaceSceneObject* shown_ = nullptr;
    MathLib::QuaternionD turnOfShown_;  // as it is in the sky
};

}  // namespace Tovu::Sky
