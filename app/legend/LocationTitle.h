#pragma once

#include <string>

#include "common/services/place/Location.h"

namespace Tovu::Quenvar::UI {

// What a place is called: by its name, or else by the way in which it was chosen.
std::string LocationTitle(const LocationService::Location& location);

}  // namespace Tovu::Quenvar::UI
