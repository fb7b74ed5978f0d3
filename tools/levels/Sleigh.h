#pragma once

#include "tools/levels/Craft.h"

// The sleigh of the winter sky with its five reindeer: "Santa/Sleigh".
void PackSleigh(const WriteModel& write);
