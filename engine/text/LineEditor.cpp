#include "engine/text/LineEditor.h"

#include <unicode/brkiter.h>

#include <algorithm>
#include <memory>

namespace Engine {
namespace {

// The end of the character before or behind a place.
std::size_t Neighbour(const std::u32string& text, std::size_t place, bool forward) {
    UErrorCode error = U_ZERO_ERROR;
    const std::unique_ptr<icu::BreakIterator> characters(
        icu::BreakIterator::createCharacterInstance(icu::Locale::getRoot(), error));
    const auto length = static_cast<std::int32_t>(text.size());
    const auto utf16 = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), length);
    const std::int32_t unit = utf16.moveIndex32(0, static_cast<std::int32_t>(place));
    if (U_FAILURE(error)) return forward ? place + 1 : place - 1;
    characters->setText(utf16);
    const std::int32_t found = forward ? characters->following(unit) : characters->preceding(unit);
    return static_cast<std::size_t>(utf16.countChar32(0, found));
}

}  // namespace

bool LineEditor::SetText(std::u32string text) {
    if (maxLength >= 0 && text.size() > static_cast<std::size_t>(maxLength)) return false;
    text_ = std::move(text);
    caret_ = anchor_ = text_.size();
    return true;
}

std::u32string_view LineEditor::Selected() const {
    return std::u32string_view(text_).substr(SelectionBegin(), SelectionEnd() - SelectionBegin());
}

bool LineEditor::Insert(std::u32string_view text) {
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
    return caret_ > 0 && Erase(Neighbour(text_, caret_, false), caret_);
}

bool LineEditor::EraseForward() {
    if (HasSelection()) return Erase(SelectionBegin(), SelectionEnd());
    return caret_ < text_.size() && Erase(caret_, Neighbour(text_, caret_, true));
}

void LineEditor::MoveTo(std::size_t place, bool selects) {
    caret_ = std::min(place, text_.size());
    if (!selects) anchor_ = caret_;
}

void LineEditor::StepBackward(bool selects) {
    if (HasSelection() && !selects) return MoveTo(SelectionBegin(), false);
    if (caret_ > 0) MoveTo(Neighbour(text_, caret_, false), selects);
}

void LineEditor::StepForward(bool selects) {
    if (HasSelection() && !selects) return MoveTo(SelectionEnd(), false);
    if (caret_ < text_.size()) MoveTo(Neighbour(text_, caret_, true), selects);
}

void LineEditor::SelectAll() {
    anchor_ = 0;
    caret_ = text_.size();
}

}  // namespace Engine
