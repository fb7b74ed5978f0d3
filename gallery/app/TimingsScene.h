#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// How long the calculators need on this device.
void BuildTimingsScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
