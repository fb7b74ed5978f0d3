#pragma once

#include <array>
#include <optional>

#include "engine/audio/AudioSource.h"
#include "engine/base/Ref.h"
#include "engine/math/Color.h"
#include "mathlib/AnimatedEntity.h"
#include "sky/model/fixed/Santa.h"
#include "sky/render/resources/TemplateResourceLoaderObject.h"
#include "sky/render/travellers/Sparks.h"

namespace Tovu::Sky {

// The sleigh of the winter sky, with two trails of sparks. Whoever selects it hears its bells in place of the music,
// and it hurries on. It needs the service ISantaObjects, and on its object the loader and an AudioSource.
class SantaSceneObject : public Engine::Component {
public:
    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override { LeaveSound(); }

private:
    void LoadingComplete();
    Engine::Material& Material() const;
    void Place();
    void UpdateColors();
    void UpdateSound();
    void EnterSound();
    // The music comes back, whatever became of the bells.
    void LeaveSound();

    Santa* santa_ = nullptr;
    TemplateResourceLoaderObject* loader_ = nullptr;
    Engine::Ref<Engine::AudioSource> bells_;
    Engine::SceneObject* space_ = nullptr;  // of the sparks: it turns with the sky
    Engine::SceneObject* model_ = nullptr;
    std::array<Sparks*, 2> trails_{};
    float usualRate_ = 0;

    bool isSelected_ = false;
    MathLib::AnimatedFloat fade_;  // of the music
    std::optional<float> volumeBefore_;
};

}  // namespace Tovu::Sky
