#pragma once

#include <string>
#include <string_view>

#include "engine/text/ReadingOrder.h"

namespace Tovu {

// Puts text into the order in which it is seen, for whoever draws strictly from left to right:
//
//   BidiConvert::Instance().Convert("Tel Aviv (תל אביב)")
//
// SpriteText does so with all of its texts. Whoever also draws each character as it is gives Arabic
// letters their shapes before that; see Arabic.
class BidiConvert {
public:
    static BidiConvert& Instance();

    // Each paragraph has the direction of its first letter. No character is lost. Signs are only put in order, or also
    // fitted: brackets go on holding what stands between them, and accents stay behind their letter.
    using Signs = Engine::ReadingOrder::Signs;
    std::string Convert(std::string_view text, Signs signs = Signs::Ordered) const;
};

}  // namespace Tovu
