#pragma once

#include <string>
#include <string_view>

namespace Tovu {

// Puts text into the order in which it is seen, for whoever draws strictly from left to right:
//
//   BidiConvert::Instance().Convert("Tel Aviv (תל אביב)")
//
// Arabic letters get their shapes before that; see Arabic. Our own TextMesh needs neither.
class BidiConvert {
public:
    static BidiConvert& Instance();

    // Each paragraph has the direction of its first letter. No character is lost, and brackets stay what they are.
    std::string Convert(std::string_view text) const;
};

}  // namespace Tovu
