#pragma once

#include <memory>

#include "engine/Engine.h"
#include "sky/render/deepsky/DeepSpaceSceneObject.h"

namespace Tovu::Sky {

// Makes "Templates/Constellation" and the kinds of deep-sky objects known, "Templates/DeepSky/Galaxy"; to be called
// before the first of them.
void RegisterDeepSkyTemplates();

// Adds one of the kind that its record asks for. The tag names its pictures, "M42".
DeepSpaceSceneObject& AddDeepSpaceObject(Engine::SceneObject& parent, std::shared_ptr<const DeepSpaceObject> object,
                                         const ITimeData& time, const std::string& tag);

}  // namespace Tovu::Sky
