#pragma once

#include "engine/scene/Component.h"
#include "sky/Sky.h"

namespace Tovu::Sky {

// Draws one object of the sky.
class SkySceneObject : public Engine::Component {
public:
    virtual const SkyObject* GetSkyObject() const = 0;
};

}  // namespace Tovu::Sky
