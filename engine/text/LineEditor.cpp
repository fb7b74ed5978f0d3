/*
 * Edits one line through two places: the caret, and the anchor where a selection began; equal
 * places mean no selection. Changes of the text leave both at one place, while moves that select
 * leave the anchor behind. Steps and erasures find the neighbouring character through the stops,
 * which are worked out anew from the text each time.
 */
#include "engine/text/LineEditor.h"

#include <algorithm>

#include "engine/text/Characters.h"

namespace Engine {

bool LineEditor::SetText(std::u32string text) {
    if (maxLength >= 0 && text.size() > static_cast<std::size_t>(maxLength)) return false;
    text_ = std::move(text);
    caret_ = anchor_ = text_.size();
    return true;
}

std::vector<std::size_t> LineEditor::Stops() const {
    std::vector<std::size_t> stops = CharacterEnds(text_);
    // CharacterEnds gives only the ends, so the place in front of the first character is added.
    stops.insert(stops.begin(), 0);
    return stops;
}

std::size_t LineEditor::Before() const {
    const std::vector<std::size_t> stops = Stops();
    // Needs a caret above 0: the first stop is 0, so the one found then has another before it.
    // With stops 0, 2, 5 a caret at 5 gives 2.
    return std::ranges::lower_bound(stops, caret_)[-1];
}

std::size_t LineEditor::Behind() const {
    const std::vector<std::size_t> stops = Stops();
    // Needs a caret before the end of the text, otherwise no stop lies behind it.
    return *std::ranges::upper_bound(stops, caret_);
}

std::u32string_view LineEditor::Selected() const {
    return std::u32string_view(text_).substr(SelectionBegin(), SelectionEnd() - SelectionBegin());
}

bool LineEditor::Insert(std::u32string_view text) {
    // The selection is replaced, so it does not count: 4 characters with 2 selected and 3 new ones
    // make 5.
    const std::size_t length = text_.size() - Selected().size() + text.size();
    if (text.empty() || (maxLength >= 0 && length > static_cast<std::size_t>(maxLength))) return false;
    const std::size_t begin = SelectionBegin();
    text_.replace(begin, Selected().size(), text);
    caret_ = anchor_ = begin + text.size();
    return true;
}

bool LineEditor::Erase(std::size_t begin, std::size_t end) {
    text_.erase(begin, end - begin);
    caret_ = anchor_ = begin;
    return begin != end;
}

bool LineEditor::EraseBackward() {
    if (HasSelection()) return Erase(SelectionBegin(), SelectionEnd());
    return caret_ > 0 && Erase(Before(), caret_);
}

bool LineEditor::EraseForward() {
    if (HasSelection()) return Erase(SelectionBegin(), SelectionEnd());
    return caret_ < text_.size() && Erase(caret_, Behind());
}

void LineEditor::MoveTo(std::size_t place, bool selects) {
    caret_ = std::min(place, text_.size());
    if (!selects) anchor_ = caret_;
}

void LineEditor::StepBackward(bool selects) {
    // A plain step only drops the selection and lands on its near side, without going a character
    // further.
    if (HasSelection() && !selects) return MoveTo(SelectionBegin(), false);
    if (caret_ > 0) MoveTo(Before(), selects);
}

void LineEditor::StepForward(bool selects) {
    if (HasSelection() && !selects) return MoveTo(SelectionEnd(), false);
    if (caret_ < text_.size()) MoveTo(Behind(), selects);
}

void LineEditor::SelectWord(std::size_t place) {
    // In "one two", place 5 selects 4 to 7, the second word; place 3, the blank itself, selects 0
    // to 3, the word before it.
    anchor_ = place == 0 ? 0 : text_.rfind(U' ', place - 1) + 1;  // 0 when there is none
    caret_ = std::min(text_.find(U' ', place), text_.size());
}

void LineEditor::SelectAll() {
    anchor_ = 0;
    caret_ = text_.size();
}

}  // namespace Engine
