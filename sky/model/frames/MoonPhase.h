/*
 * Numbers the eight phases in the order they follow each other, from the full moon on; None comes
 * after them.
 */
#pragma once

namespace Tovu::Sky {

enum class MoonPhase {
    Full = 0,
    WaningGibbous = 1,
    LastQuarter = 2,
    WaningCrescent = 3,
    New = 4,
    WaxingCrescent = 5,
    FirstQuarter = 6,
    WaxingGibbous = 7,
    None = 8,
};

}  // namespace Tovu::Sky
