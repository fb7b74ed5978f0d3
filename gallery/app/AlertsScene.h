#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// Opens each kind of alert that the main screen shows.
void BuildAlertsScene(Engine::SceneObject& root);

// The main screen when it has to ask whether one agrees to the terms of use. Quenvar itself does not ask.
void BuildTermsScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
