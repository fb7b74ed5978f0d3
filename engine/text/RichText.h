#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Color.h"
#include "engine/text/Font.h"

namespace Engine {

// A text taken apart into the characters that show and how they look.
struct RichText {
    // The look of all characters from `begin` on, up to the next span.
    struct Span {
        int begin = 0;
        FontStyle style;
        int pixelSize = 0;  // 0 for the size of the whole text
        std::optional<Color> color;
    };

    std::u32string characters;
    std::vector<int> places;  // of each character in the text, in code points, and the text's length behind the last
    std::vector<Span> spans;  // at least one
};

// With tags, these take no place: <b> <i> <size=20> <color=#ff8000> <color=#ff800080> <color=red> <material=1>, each up
// to its </b> and so on, and <quad ... />. A tag that is never closed holds to the end; a closing one that closes
// nothing is ordinary text.
RichText ReadRichText(std::string_view text, bool hasTags, FontStyle style);

// "#rrggbb", "#rrggbbaa" or one of a few names.
std::optional<Color> ReadColor(std::string_view text);

}  // namespace Engine
