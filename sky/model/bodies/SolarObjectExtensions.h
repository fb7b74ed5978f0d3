#pragma once

#include "sky/Sky.h"

namespace Tovu::Sky {

namespace SolarObjectExtensions {

// How small a body is ever drawn, in pixels. A host of the 3D sky may have its own rule.
float MinAllowablePixelSize(const SolarObject& body);

// The Sun and the eight planets.
bool IsClassicSolarObject(const SolarObject& body);

}  // namespace SolarObjectExtensions
}  // namespace Tovu::Sky
