#pragma once

#include <deque>

#include "engine/math/Color.h"
#include "engine/math/Random.h"
#include "engine/math/Vector.h"
#include "engine/scene/Component.h"

namespace Tovu::Sky {

// Sparks that fly out where its object is, and glow for a while in the axes of another one: behind something that moves
// they make a trail.
class Sparks : public Engine::Component {
public:
    Engine::Color startColor;
    float rate = 150;  // a second
    int maxCount = 150;
    const Engine::SceneObject* space = nullptr;

    int Count() const { return static_cast<int>(sparks_.size()); }

    void OnLateUpdate() override;

private:
    struct Spark {
        Engine::Vector3 place;
        Engine::Vector3 way;  // in a second
        Engine::Color color;
        float age;
    };
    float Life() const;
    void Emit(float seconds);
    void Draw();

    std::deque<Spark> sparks_;
    float due_ = 0;  // the part of the next one that has come together
    Engine::Random random_;
};

}  // namespace Tovu::Sky
