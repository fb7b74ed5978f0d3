#pragma once

#include <vector>

#include "app/compass/sphere/Caption.h"
#include "app/core/providers/SkyDataProvider.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar {

// The Milky Way around the observer: a picture of the galaxy and 72 balls along its plane, the largest at the centre.
class MilkyWay : public Engine::Component {
public:
    Engine::Template pointTemplate;
    float maxPointScale = 0.05f;
    float minPointScale = 0.015f;
    Engine::SceneObject* galaxy = nullptr;

    void SetParams(const SkyDataProvider& provider, const SkyParams& skyParams);

    // Only the centre's ball shows.
    bool OnlyCenter() const { return onlyCenter_; }
    void SetOnlyCenter(bool value);
    bool Galaxy() const;
    void SetGalaxy(bool value);
    // Stands beside the centre.
    Quenvar::Caption* Caption() const { return caption_.Get(); }
    void SetCaption(Quenvar::Caption& caption);
    void SetAlpha(float value);

    void CheckPoints();
    void UpdateBalls(const Engine::Color& color);

    void OnCreate() override { CheckPoints(); }

private:
    Engine::Color colorVisible_;
    Engine::Color colorInvisible_;
    std::vector<Engine::SceneObject*> points_;
    Engine::Ref<Quenvar::Caption> caption_;
    bool onlyCenter_ = false;
};

}  // namespace Tovu::Quenvar
