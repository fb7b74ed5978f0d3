/*
 * Fits a text into its control and hands the result to a text mesh on a child object. Setters mark
 * the layout as stale through needsLayout_, and LayoutText does the work once, when it is needed.
 * Arrange first shrinks the characters step by step, then cuts the text and adds dots, and finally
 * writes the line breaks into it; ArrangeSimply only measures. Layouts are computed in pixels,
 * while the sizes kept in realSize_ and DesignSize are divided by PixelScale. Restart must come
 * before a new arrangement, so that a text that was shrunk earlier can grow again.
 */
#include "common/interface/SpriteText.h"

#include <algorithm>
#include <cmath>

#include "common/interface/Styles.h"
#include "common/interface/TagProcessing.h"
#include "engine/base/Global.h"
#include "engine/base/Utf8.h"
#include "engine/math/Rounding.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::TextLayout;
using Engine::TextStyle;

constexpr const char* kMeshName = "TextMeshObject";
constexpr std::u32string_view kCut = U"...";
// In pixels: a text must fit a width that was measured for it.
constexpr float kTolerance = 0.02f;

// Pixels that a text may take; 0 for any number.
struct Room {
    float width = 0;
    float height = 0;

    bool HasWidthFor(const TextLayout& text) const { return width == 0 || text.NaturalWidth() <= width + kTolerance; }
    bool HasHeightFor(const TextLayout& text) const { return height == 0 || text.Size().y <= height + kTolerance; }
    // The first line shows even in the lowest control.
    bool Shows(const TextLayout& text, const TextStyle& style) const {
        // A wrapping text is not held to the width, and a text of one line not to the height.
        return (style.wraps || HasWidthFor(text)) && (text.Lines().size() == 1 || HasHeightFor(text));
    }
};

// The longest beginning of the text that fits together with "...".
std::u32string Cut(const std::u32string& text, const std::vector<bool>& isTag, const TextStyle& style, Room room) {
    // Tags are left out, so a cut never falls inside one. An empty map means that the text has no
    // tags.
    std::vector<std::size_t> ends;  // of the text up to each character that shows
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (isTag.empty() || !isTag[i]) ends.push_back(i + 1);
    }
    const auto candidate = [&](std::size_t end) { return text.substr(0, end).append(kCut); };
    const auto fits = [&](std::size_t end) {
        return room.Shows(TextLayout(Engine::ToUtf8(candidate(end)), style), style);
    };
    // A binary search, so that a long text needs few layouts. It relies on this: if one beginning
    // fits, the shorter ones fit too. When not even the first character fits with the dots, it is
    // shown with them all the same.
    const auto tooLong = std::partition_point(ends.begin(), ends.end(), fits);
    return ends.empty() ? std::u32string() : candidate(tooLong == ends.begin() ? ends.front() : tooLong[-1]);
}

// Writes out where the lines break. A space gives way to the line feed, so that what follows keeps its place.
void BreakLines(std::u32string& text, const TextStyle& style) {
    const TextLayout layout(Engine::ToUtf8(text), style);
    // Goes from the last line to the first, because an inserted line feed moves all that follows
    // it and would spoil the later positions. The first line has no break before it. In "one two"
    // with a line beginning at 4, the space at 3 becomes the line feed; only a break inside a word
    // makes the text longer.
    for (std::size_t i = layout.Lines().size(); i-- > 1;) {
        const auto begin = static_cast<std::size_t>(layout.Lines()[i].begin);
        char32_t& last = text[begin - 1];
        if (last == U'\n') continue;
        if (last == U' ' || last == U'\t') {
            last = U'\n';
        } else {
            text.insert(begin, 1, U'\n');
        }
    }
}

// Each tab becomes the same number of spaces, wherever it stands in the line. With a tabSize of 0
// or less tabs vanish.
std::string WithSpacesForTabs(const std::string& text, int tabSize) {
    std::string result;
    for (const char c : text) {
        if (c == '\t') {
            result.append(static_cast<std::size_t>(std::max(0, tabSize)), ' ');
        } else {
            result += c;
        }
    }
    return result;
}

}  // namespace

SpriteText::SpriteText() : font(&Global<Engine::Fonts>().Default()) {}

void SpriteText::SetText(const std::string& value) {
    if (value == text_) return;
    text_ = value;
    Restart();
    // An arranged text waits for the next layout or question for its width.
    if (!IsArranged()) LayoutText();
}

// --- Sizes

void SpriteText::SetBaseCharacterSize(float size) {
    // Kept even when it is below the minimum, but then the size in use stays as it was.
    characterSize_ = size;
    if (size >= minCharacterSize) SetRealCharacterSize(size);
}

void SpriteText::SetCharacterSizeTag(const std::string& tag) {
    characterSizeTag_ = tag;
    if (!tag.empty()) SetBaseCharacterSize(static_cast<float>(Global<Styles>().FontSizeByKey(tag)));
}

void SpriteText::SetRealCharacterSize(float size) {
    if (size < minCharacterSize || size == realCharacterSize_) return;
    realCharacterSize_ = size;
    needsLayout_ = true;
}

void SpriteText::Restart() {
    needsLayout_ = true;
    // Undoes the shrinking of an earlier Arrange, which lowers realCharacterSize_ but leaves
    // characterSize_ alone.
    SetRealCharacterSize(characterSize_);
}

void SpriteText::SetExpectedWidth(float width) {
    SetExpectedWidthAndHeight(width, expectedHeight_);
}

void SpriteText::SetExpectedWidthAndHeight(float width, float height) {
    // Rounded before the comparison, because the stored width is rounded too; otherwise the same
    // request could cause a new layout each time.
    width = WholePixel(width);
    if (width == expectedWidth_ && height == expectedHeight_ && !needsLayout_) return;
    expectedWidth_ = width;
    expectedHeight_ = height;
    Restart();
    LayoutText();
}

// --- Measuring

TextStyle SpriteText::StyleOf(float characterSize) const {
    return {.font = font,
            .pixelSize = Engine::Truncate<int>(characterSize * PixelScale()),
            .bold = fontStyle.bold,
            .italic = fontStyle.italic,
            .hasTags = richText,
            .alignment = static_cast<Engine::TextAlignment>(horizontalAlignment),
            .lineSpacing = lineSpacing};
}

float SpriteText::RealTextWidth() {
    LayoutText();
    return realSize_.x;
}

float SpriteText::GetTextWidth(const std::string& text) const {
    // For the text on show this is the width as arranged, so after cutting and wrapping. Any other
    // text is measured unwrapped.
    return text == text_ && !needsLayout_ ? realSize_.x : GetTextWidthForCharacterSize(text, realCharacterSize_);
}

float SpriteText::GetTextWidthForCharacterSize(const std::string& text, float size) const {
    // A negative size stands for the one in use.
    return TextLayout(text, StyleOf(size < 0 ? realCharacterSize_ : size)).NaturalWidth() / PixelScale();
}

// Measures only: nothing is shrunk or cut, even if the text would not fit the control.
Vector2 SpriteText::GetTextSizeSimple(const std::string& text, float fixedWidth) const {
    TextStyle style = StyleOf(realCharacterSize_).WithWidth(fixedWidth * PixelScale());
    style.wraps = multiline;
    return TextLayout(text, style).Size() / PixelScale();
}

// --- Layout

void SpriteText::Layout(const Control* parent) {
    LayoutText();  // first, because the text may decide on the control's size
    Colored::Layout(parent);
}

void SpriteText::OnLayout() {
    // The size that the control got may differ from the one expected when the text was arranged,
    // and then the fitting starts over from the base size.
    if (arrangedScale_ != PixelScale() || (IsArranged() && size_ != arrangedSize_)) {
        Restart();
        LayoutText();
    }
    const float side = horizontalAlignment == HorizontalAlignment::Left    ? -0.5f
                       : horizontalAlignment == HorizontalAlignment::Right ? 0.5f
                                                                           : 0.0f;
    // The mesh is anchored on the side of its alignment, so it moves to that edge: with a width of
    // 200, left gives -100, right 100 and centre 0.
    TextMesh().Object().SetLocalPosition({size_.x * side, 0, 0});
    finalColor_ = color.WithAlpha(color.a * FinalAlpha());
    TextMesh().SetColor(finalColor_);
}

void SpriteText::LayoutText() {
    if (!needsLayout_) return;
    IsArranged() ? Arrange() : ArrangeSimply();
    UpdateMesh();
    needsLayout_ = false;
    // Taken after arranging, since that may change DesignSize. OnLayout compares both values to
    // see whether the arrangement still holds.
    arrangedSize_ = expected_size(parent());
    arrangedScale_ = PixelScale();
}

void SpriteText::ArrangeSimply() {
    displayString_ = text_;
    realSize_ = text_.empty() ? Vector2{} : TextLayout(text_, StyleOf(realCharacterSize_)).Size() / PixelScale();
    if (IsSimple || truncateMode == TruncateMode::Resize) DesignSize = realSize_;
}

void SpriteText::Arrange() {
    displayString_.clear();
    realSize_ = {};
    const float scale = PixelScale();
    const Vector2 own = expected_size(parent());
    // An expected width of 0 means that none was set, and the control's own counts. Expected sizes
    // are scaled to pixels first.
    Room room{expectedWidth_ != 0 ? expectedWidth_ * scale : own.x, 0};
    if (HasVerticalLimit) room.height = expectedHeight_ != 0 ? expectedHeight_ * scale : own.y;

    // A limited height of 0 must stop here, because Room would take it for no limit. The text then
    // stays empty.
    if (font && !text_.empty() && room.width >= 0 && (room.height > 0 || !HasVerticalLimit)) {
        const std::u32string plain = Engine::ToCodePoints(WithSpacesForTabs(text_, tabSize));
        TagProcessing::TagProcessingResult text;
        if (richText) {
            text = TagProcessing::Process(plain);
        } else {
            text.StringWithoutNonSceneTags = plain;
        }
        std::u32string& display = text.StringWithoutNonSceneTags;

        // Kept apart from display, which is cut below, so that every size is tried with the full
        // text.
        const std::string whole = Engine::ToUtf8(display);
        const auto wrappingStyle = [&] {
            TextStyle style = StyleOf(realCharacterSize_).WithWidth(multiline ? room.width : 0);
            style.wraps = multiline;
            return style;
        };
        // Several lines can only be too high, as they wrap at the width; a single line can only be
        // too wide.
        const auto isTooBig = [&] {
            const TextLayout layout(whole, wrappingStyle());
            return multiline ? !room.HasHeightFor(layout) : !room.HasWidthFor(layout);
        };
        while (minCharacterSize > 0 && realCharacterSize_ - 1 >= minCharacterSize && isTooBig()) --realCharacterSize_;

        // Asked for again because the size may have shrunk. From 14 with a minimum of 12, the loop
        // tries 14 and 13 and ends at 12 without a test, so the text may still need cutting.
        const TextStyle style = wrappingStyle();
        if (!room.Shows(TextLayout(whole, style), style)) {
            display = Cut(display, text.IsTagMapWithoutNonSceneTags, style, room);
        }
        // The mesh gets a style without a width and can't wrap by itself, so the breaks must stand
        // in the text. For the same reason the size is measured anew below without a width.
        if (multiline) BreakLines(display, style);
        displayString_ = Engine::ToUtf8(display);
        realSize_ = TextLayout(displayString_, StyleOf(realCharacterSize_)).Size() / scale;
    }
    // Without a limit the control takes the height of its text, even 0. With one it does so only
    // if asked to and if there is text to show.
    if (!HasVerticalLimit || (ShouldResizeToFit && realSize_.y > 0)) DesignSize.y = realSize_.y;
}

// --- Mesh

Engine::TextMesh& SpriteText::TextMesh() {
    if (!textMesh_) {
        // A child that already has this name is used again, so no second mesh is added. The
        // pointer is then kept for later calls.
        Engine::SceneObject* child = Object().Find(kMeshName);
        textMesh_ = &(child ? *child : Object().AddChild(kMeshName)).GetOrAdd<Engine::TextMesh>();
    }
    return *textMesh_;
}

void SpriteText::UpdateMesh() {
    Engine::TextMesh& mesh = TextMesh();
    mesh.SetStyle(StyleOf(realCharacterSize_));
    mesh.SetAnchor(static_cast<Engine::TextAlignment>(horizontalAlignment));
    mesh.SetText(displayString_);
}

}  // namespace Tovu::Interface
