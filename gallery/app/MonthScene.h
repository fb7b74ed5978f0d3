#pragma once

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// A month at one look, for planning its nights: the Moon of each day as it stands highest, and when the core of the
// Milky Way can be seen, from 18 to 6 o'clock. A tap tells more about a day.
void BuildMonthScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
