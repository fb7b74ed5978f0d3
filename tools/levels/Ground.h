#pragma once

#include "tools/levels/Craft.h"

// The ground under what has landed, with the sky above it where there is one: "Missions/Mars/FakeSurface".
void PackGround(const WriteModel& write);
