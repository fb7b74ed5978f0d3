#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// One line of text with a caret and a selection. Places count code points; the caret steps over whole characters, even
// if an accent or a flag takes several.
class LineEditor {
public:
    int maxLength = -1;  // -1 for any; what would exceed it is refused

    const std::u32string& Text() const { return text_; }
    // The caret goes to its end.
    bool SetText(std::u32string text);

    // Where the caret may stand, from the first place to the last.
    std::vector<std::size_t> Stops() const;
    std::size_t Caret() const { return caret_; }
    std::size_t SelectionBegin() const { return caret_ < anchor_ ? caret_ : anchor_; }
    std::size_t SelectionEnd() const { return caret_ < anchor_ ? anchor_ : caret_; }
    bool HasSelection() const { return caret_ != anchor_; }
    std::u32string_view Selected() const;

    // Each says whether the text is another one now. With a selection, all three remove it.
    bool Insert(std::u32string_view text);
    bool EraseBackward();
    bool EraseForward();

    // With `selects`, the selection grows from where it began.
    void MoveTo(std::size_t place, bool selects);
    void StepBackward(bool selects);
    void StepForward(bool selects);
    // As far as the blanks on both sides of a place.
    void SelectWord(std::size_t place);
    void SelectAll();

private:
    // The stops on both sides of the caret, where there is one.
    std::size_t Before() const;
    std::size_t Behind() const;
    bool Erase(std::size_t begin, std::size_t end);

    std::u32string text_;
    std::size_t caret_ = 0;
    std::size_t anchor_ = 0;
};

}  // namespace Engine
