#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "common/foundation/basics/Json.h"

namespace Tovu::Sky {

// The numbers of one deep-sky object in the catalogues that list it. Empty where a catalogue does not.
struct DeepSpaceCatalogCollection {
    using Number = std::optional<int>;

    Number NGC, IC, M, C, B, Sh2, VdB, RCW, LDN, LBN, Cr, Mel, PGC, UGC;
    std::string Ced;
    Number Arp, VV;
    std::string PK, PN, SNR, ACO, HCG, ESO, VdBH;
    Number DWB, Tr, St, Ru, VdBHa;

    // An object with one member for each catalogue that lists it, in the order above.
    Json ToJson() const;
    // Nothing for what is no object; members that cannot be used are left out.
    static std::optional<DeepSpaceCatalogCollection> Parse(const Json& node);
    // Logs what is wrong with a text that is no JSON; an empty text is nothing.
    static std::optional<DeepSpaceCatalogCollection> ParseJson(std::string_view jsonString);

    friend bool operator==(const DeepSpaceCatalogCollection&, const DeepSpaceCatalogCollection&) = default;
};

}  // namespace Tovu::Sky
