#pragma once

#include "astronomy/mechanics/bodies/SolarSystem.h"

// The bodies of SolarSystem with simpler rotations for some planets. Each call also makes the parents anew, up to the
// Sun, so that a body shares nothing that changes with any other.
namespace Tovu::Astronomy::AlternativeBodies {

BodyPtr Create(int id);

}  // namespace Tovu::Astronomy::AlternativeBodies
