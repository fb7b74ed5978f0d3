#pragma once

#include "engine/Engine.h"
#include "engine/render/ClipArea.h"

namespace Tovu::Interface {

// Rows that run out of a control on all sides, which shows them only inside.
void AddListWindow(Engine::SceneObject& control, const Engine::FadeWidths& fade = {});

}  // namespace Tovu::Interface
