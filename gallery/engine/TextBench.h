#pragma once

namespace Engine {

class SceneObject;

// Texts in seven scripts at two sizes, with tags and broken lines, around the object: for looking at.
void BuildTextBench(SceneObject& parent);

}  // namespace Engine
