/*
 * Numbers the phases of the Moon and uses that number in the key of the localized name.
 */
#include "sky/model/texts/MoonPhaseName.h"

#include <fmt/format.h>

#include "common/foundation/texts/Localization.h"

namespace Tovu::Sky {

int MoonPhaseIndex(MoonPhase phase) {
    // The enumeration starts four places away: its value 4 becomes 0, and its value 0 becomes 4.
    return phase == MoonPhase::None ? -1 : (static_cast<int>(phase) + 4) % 8;
}

std::string MoonPhaseName(MoonPhase phase) {
    return Localization::Localize(fmt::format("MOON_PHASE_{}", MoonPhaseIndex(phase)), "astroterms");
}

}  // namespace Tovu::Sky
