#pragma once

namespace Engine {
class SceneObject;
}

namespace Tovu::Quenvar {

// The time machine at the foot of an empty screen, with the real clock, place and sky. The scene "time".
void BuildTimeScene(Engine::SceneObject& root);

}  // namespace Tovu::Quenvar
