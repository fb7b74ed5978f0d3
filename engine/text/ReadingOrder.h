#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

namespace Engine {

// The order in which a text is seen, for what draws strictly from left to right:
//
//   const ReadingOrder order(U"ירח 61 %");
//   const TextLayout layout(ToUtf8(order.Shown()), style);
//
// The first letter of a line decides on the direction of the whole line. Brackets turn to go on holding what stands
// between them, and accents stay behind their letter, unless all signs are only put in order.
class ReadingOrder {
public:
    enum class Signs { Fitted, Ordered };
    explicit ReadingOrder(std::u32string text, Signs signs = Signs::Fitted);

    const std::u32string& Shown() const { return shown_; }
    // Where a character of the text stands among those that show.
    int Place(std::size_t character) const;
    // How many of the characters that show stand left of the caret, if it is in front of this one of a single line.
    int Caret(std::size_t character) const;

private:
    struct Character {
        int place = 0;   // among those that show
        int before = 0;  // the carets on both sides
        int behind = 0;
    };

    std::u32string shown_;
    std::vector<Character> text_;  // empty where the two orders are the same
};

}  // namespace Engine
