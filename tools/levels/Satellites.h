#pragma once

#include "tools/levels/Craft.h"

// What flies around the Earth: "Satellites/Station".
void PackSatellites(const WriteModel& write);
