#pragma once

#include <string>
#include <string_view>

#include "common/foundation/scripts/BidiMaps.h"

namespace Tovu {

// Puts text into the order in which it is seen, for whoever draws strictly from left to right:
//
//   BidiConvert::Instance().Convert("Tel Aviv (תל אביב)")
//
// Arabic letters get their shapes before that; see Arabic. Our own TextMesh needs neither.
class BidiConvert {
public:
    // With the tables that ship. Throws when they are missing or broken.
    BidiConvert();
    static BidiConvert& Instance();

    // Each paragraph has the direction of its first letter.
    std::string Convert(std::string_view text) const;

private:
    std::u32string ConvertParagraph(std::u32string_view text) const;

    BidiCharmap charmap_;
    BidiBracketMap bracketmap_;
};

}  // namespace Tovu
