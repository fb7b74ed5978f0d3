#pragma once

#include "engine/Engine.h"

// The three scales of the time line with everything that is drawn on them.
namespace Tovu::Quenvar::UI {

void BuildDayLine(Engine::SceneObject& object);
void BuildHourLine(Engine::SceneObject& object);
void BuildYearLine(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
