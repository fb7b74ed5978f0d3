#pragma once

#include <functional>

#include "sky/Sky.h"

namespace Tovu::Sky {

namespace SolarObjectExtensions {

// How small a body is ever drawn, in pixels. A host of the 3D sky may have its own rule.
inline std::function<float(const SolarObject&)> GetMinAllowablePixelSize;
float MinAllowablePixelSize(const SolarObject& body);
float DefaultMinAllowablePixelSize(const SolarObject& body);

// The Sun and the eight planets.
bool IsClassicSolarObject(const SolarObject& body);

}  // namespace SolarObjectExtensions
}  // namespace Tovu::Sky
