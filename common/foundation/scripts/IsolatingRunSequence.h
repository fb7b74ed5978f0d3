#pragma once

#include <vector>

#include "common/foundation/scripts/BidiClass.h"

namespace Tovu {

// Characters of one level that follow each other, where isolated parts between them count for nothing.
struct IsolatingRunSequence {
    std::vector<std::size_t> indexes;  // where they stand in the text
    std::vector<BidiClass> types;
    BidiLevel level = 0;
    BidiClass sos = BidiClass::L;  // the directions in front of them and behind them
    BidiClass eos = BidiClass::L;

    // Digits, signs and accents take after their neighbours (rules W1 to W7).
    void ResolveWeakTypes();
    // What has no direction gets that of the text around it (N1, N2).
    void ResolveNeutralTypes();
    // The level of each character (I1, I2), once all of them have a direction.
    BidiLevel ResolvedLevel(BidiClass type) const;
};

}  // namespace Tovu
