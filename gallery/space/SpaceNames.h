#pragma once

#include "gallery/space/Space.h"

namespace Tovu::Sky {

// In the application's language, where it has one.
std::string NameOf(const SolarObject& body);

// Gives the bodies their names, which follow them over the screen; neighbours that are not on it have theirs at its
// edge. One that is tapped is where the viewer flies to.
void AddNames(Space& space);

}  // namespace Tovu::Sky
