/*
 * Turns a string into a text mesh that suits its control. Changes mark the layout as due, and
 * LayoutText then does the work once: a simple text is only measured, while an arranged one is
 * shrunk, cut and broken into lines by Fill. Both leave the result in displayString_ and its size
 * in realSize_, from which UpdateMesh fills the mesh on a child object. OnLayout arranges again
 * when the scale or the final size differs from what was assumed. Links work together with a
 * HrefAnalyzer on the same object, which gets their boxes and has their colours written into
 * displayString_.
 */
#include "common/interface/display/SpriteText.h"

#include <algorithm>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/scripts/BidiConvert.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/HrefAnalyzer.h"
#include "common/interface/display/SeenText.h"
#include "common/interface/display/TextFitting.h"
#include "common/interface/look/Styles.h"
#include "common/interface/look/Typefaces.h"
#include "engine/base/Global.h"
#include "engine/base/Utf8.h"
#include "engine/math/Rounding.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextMesh.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::TextAlignment;
using Engine::TextLayout;
using Engine::TextStyle;

constexpr const char* kMeshName = "TextMeshObject";

// How much of a spare width stands left of the text.
float PartOnTheLeft(SpriteText::HorizontalAlignment alignment) {
    // With 40 pixels to spare, a centred text moves right by 20, and one on the right by 40.
    switch (alignment) {
        case SpriteText::HorizontalAlignment::Left:
            return 0;
        case SpriteText::HorizontalAlignment::Center:
            return 0.5f;
        case SpriteText::HorizontalAlignment::Right:
            break;
    }
    return 1;
}

// The search goes on behind the inserted spaces: with a tab size of 4, the tab in "a\tb" at 1 is
// replaced and the next search starts at 5. With a size of 0 or less, tabs vanish.
std::u32string WithSpacesForTabs(const std::string& text, int tabSize) {
    std::u32string characters = Engine::ToCodePoints(text);
    const std::u32string spaces(static_cast<std::size_t>(std::max(0, tabSize)), U' ');
    for (std::size_t tab = 0; (tab = characters.find(U'\t', tab)) != characters.npos; tab += spaces.size()) {
        characters.replace(tab, 1, spaces);
    }
    return characters;
}

// The boxes of all characters that show, from the text's upper left corner.
std::vector<Engine::Rect> BoxesOf(const TextLayout& layout, const std::vector<bool>& isTag,
                                  const std::vector<int>& places) {
    std::vector<Engine::Rect> boxes;
    // Only moves forward, so the places of later characters must not fall back to an earlier line.
    std::size_t line = 0;
    for (std::size_t i = 0; i < isTag.size(); ++i) {
        if (isTag[i]) continue;
        const int place = places[i];
        while (line + 1 < layout.Lines().size() && layout.Lines()[line + 1].begin <= place) ++line;
        const Engine::TextLine& own = layout.Lines()[line];
        const float left = layout.Cursor(place).x;
        // The cursor behind a line's last character may already stand on the next line, so the
        // line's own right edge closes that box.
        const float right = place + 1 < own.end ? layout.Cursor(place + 1).x : own.right;
        boxes.push_back({left, own.top, right - left, own.height});
    }
    return boxes;
}

}  // namespace

SpriteText::SpriteText() : font(&Global<Engine::Fonts>().Default()) {}

void SpriteText::OnCreate() {
    Colored::OnCreate();
    const std::string localized = LocalizeString(text_);
    if (localized != text_) SetText(localized);
}

// "%%TONIGHT*main%%" gives the key "TONIGHT*main", which is split at the star into the tag
// "TONIGHT" and the table "main". Without a star, the whole key is the tag and the table is empty.
// A text without two marks comes back unchanged.
std::string SpriteText::LocalizeString(const std::string& text) {
    constexpr std::string_view kMark = "%%";
    const std::size_t begin = text.find(kMark);
    if (begin == text.npos) return text;
    const std::size_t end = text.find(kMark, begin + kMark.size());
    if (end == text.npos) return text;
    const std::string key = text.substr(begin + kMark.size(), end - begin - kMark.size());
    const std::size_t table = key.find('*');
    return Localization::Localize(key.substr(0, table), table == key.npos ? "" : key.substr(table + 1));
}

void SpriteText::SetText(const std::string& value) {
    if (value == text_) return;
    text_ = value;
    Restart();
    // An arranged text waits for the layout, which knows the control's size. Any other is laid out
    // now, so that its size can be asked for at once.
    if (!IsArranged()) LayoutText();
}

// --- Sizes

void SpriteText::SetBaseCharacterSize(float size) {
    characterSize_ = size;
    SetRealCharacterSize(size);
}

void SpriteText::SetCharacterSizeTag(const std::string& tag) {
    // A font that its owner has chosen stays.
    const bool isOurs = font == &FontOfSize(characterSizeTag_);
    characterSizeTag_ = tag;
    if (tag.empty()) return;
    if (isOurs) font = &FontOfSize(tag);
    SetBaseCharacterSize(static_cast<float>(Global<Styles>().FontSizeByKey(tag)));
}

void SpriteText::SetRealCharacterSize(float size) {
    // A size below the minimum is ignored, not raised to it: with a minimum of 10, asking for 8
    // keeps the present size.
    if (size < minCharacterSize || size == realCharacterSize_) return;
    realCharacterSize_ = size;
    needsLayout_ = true;
}

void SpriteText::Restart() {
    // Set here as well, because SetRealCharacterSize returns early if the size is the same. Going
    // back to the base size lets a text that had shrunk from 16 to 12 grow again in a larger room.
    needsLayout_ = true;
    SetRealCharacterSize(characterSize_);
}

void SpriteText::SetExpectedWidth(float width) {
    SetExpectedWidthAndHeight(width, expectedHeight_);
}

void SpriteText::SetExpectedWidthAndHeight(float width, float height) {
    // Done before the comparison, so that a width which comes out the same does not cause a new
    // layout.
    width = WholePixel(width);
    if (width == expectedWidth_ && height == expectedHeight_ && !needsLayout_) return;
    expectedWidth_ = width;
    expectedHeight_ = height;
    Restart();
    LayoutText();
}

// --- Measuring

TextStyle SpriteText::StyleOf(float characterSize) const {
    // Holds no width, so lines wrap only where a caller adds one. The size is cut to whole pixels:
    // 15 points at scale 1.5 are 22.5 and become 22. The cast needs both alignment enums to keep
    // the same order.
    return {.font = font,
            .pixelSize = Engine::Truncate<int>(characterSize * PixelScale()),
            .bold = fontStyle.bold,
            .italic = fontStyle.italic,
            .hasTags = richText,
            .alignment = static_cast<TextAlignment>(horizontalAlignment),
            .lineSpacing = lineSpacing};
}

float SpriteText::RealTextWidth() {
    LayoutText();
    return realSize_.x;
}

float SpriteText::GetTextWidth(const std::string& text) const {
    // The measured width holds only for the current text with no layout due. This method is const
    // and cannot lay out, so otherwise it measures afresh.
    return text == text_ && !needsLayout_ ? realSize_.x : GetTextWidthForCharacterSize(text, realCharacterSize_);
}

float SpriteText::GetTextWidthForCharacterSize(const std::string& text, float size) const {
    // A negative size stands for the current one. The layout counts in pixels, and the division
    // leads back to design points.
    return TextLayout(text, StyleOf(size < 0 ? realCharacterSize_ : size)).NaturalWidth() / PixelScale();
}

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
    // LayoutText worked with the expected size, so an arranged text starts again if the control
    // came out different. Other texts depend on the scale alone.
    if (arrangedScale_ != PixelScale() || (IsArranged() && size_ != arrangedSize_)) {
        Restart();
        LayoutText();
    }
    // Moves the mesh from the control's middle to the edge it is anchored to: at a width of 200, x
    // is -100 for left, 0 for centre and 100 for right.
    TextMesh().Object().SetLocalPosition({size_.x * (PartOnTheLeft(horizontalAlignment) - 0.5f), 0, 0});
    finalColor_ = color.WithAlpha(color.a * FinalAlpha());
    TextMesh().SetColor(finalColor_);
}

void SpriteText::LayoutText() {
    if (!needsLayout_) return;
    auto* analyzer = Object().Get<HrefAnalyzer>();
    if (analyzer) analyzer->ClearHrefs();
    displayString_.clear();
    // Arranging may return without filling anything, and then the text must be empty and its size
    // zero.
    realSize_ = {};
    IsArranged() ? Arrange(analyzer) : ArrangeSimply();
    UpdateMesh();
    needsLayout_ = false;
    // Read after arranging, which may have changed designSize.
    arrangedSize_ = ExpectedSize(Parent());
    arrangedScale_ = PixelScale();
}

std::string SpriteText::ShownText() const {
    if (!inCapitals) return text_;
    return InCapitals(text_);
}

void SpriteText::ArrangeSimply() {
    displayString_ = ShownText();
    if (!text_.empty()) realSize_ = TextLayout(displayString_, StyleOf(realCharacterSize_)).Size() / PixelScale();
    if (isSimple || truncateMode == TruncateMode::Resize) designSize = realSize_;
}

void SpriteText::Arrange(HrefAnalyzer* analyzer) {
    const float scale = PixelScale();
    const Vector2 own = ExpectedSize(Parent());
    // Limits are in design points and the control's size is in pixels: a limit of 100 at scale 2
    // gives 200. A height of 0 is left for a text without a vertical limit.
    TextRoom room{expectedWidth_ != 0 ? expectedWidth_ * scale : own.x, 0};
    if (hasVerticalLimit) room.height = expectedHeight_ != 0 ? expectedHeight_ * scale : own.y;

    const bool hasRoom = room.width >= 0 && (room.height > 0 || !hasVerticalLimit);
    if (font && hasRoom && !text_.empty()) Fill(room, analyzer);
    // With a limit, an empty result must not set the height to 0, or there would be no room for
    // the next text.
    if (!hasVerticalLimit || (shouldResizeToFit && realSize_.y > 0)) designSize.y = realSize_.y;
    // Comes after the height is set, because the links are placed by the control's size.
    if (analyzer && !analyzer->Hrefs().empty()) PlaceHrefs(*analyzer);
}

void SpriteText::Fill(TextRoom room, HrefAnalyzer* analyzer) {
    std::u32string plain = WithSpacesForTabs(ShownText(), tabSize);
    TagProcessing::TagProcessingResult text;
    if (richText) {
        text = TagProcessing::Process(plain);
    } else {
        // Without tags the map is all false, but as long as the text, so the steps below treat
        // both kinds alike.
        text.isTagMapWithoutNonSceneTags.resize(plain.size());
        text.stringWithoutNonSceneTags = std::move(plain);
    }

    // Built anew for each use, because the loop below changes the character size.
    const auto wrapping = [&] {
        TextStyle style = StyleOf(realCharacterSize_).WithWidth(multiline ? room.width : 0);
        style.wraps = multiline;
        return style;
    };
    // Shrinks by whole points and stops above the minimum: from 16 with a minimum of 12.5, it ends
    // at 13 at the latest. Only what is still too big then is cut.
    while (minCharacterSize > 0 && realCharacterSize_ - 1 >= minCharacterSize &&
           IsTooBig(text.stringWithoutNonSceneTags, wrapping(), room)) {
        --realCharacterSize_;
    }
    CutToFit(text, wrapping(), room);
    const std::vector<int> inserted = multiline ? BreakLines(text, wrapping()) : std::vector<int>();

    isTag_ = std::move(text.isTagMapWithoutNonSceneTags);
    displayString_ = Engine::ToUtf8(text.stringWithoutNonSceneTags);
    realSize_ = TextLayout(displayString_, StyleOf(realCharacterSize_)).Size() / PixelScale();
    if (!analyzer) return;
    analyzer->SetHrefs(std::move(text.hrefs));
    for (const int index : inserted) {
        // The index counts tags too, but links also need it without them: at index 5 behind a
        // "<b>", 3 characters are tags and the second index is 2.
        const auto tags = std::count(isTag_.begin(), isTag_.begin() + index, true);
        analyzer->FixHrefsForSymbolInsert(index, index - static_cast<int>(tags));
    }
}

// --- Links

void SpriteText::PlaceHrefs(HrefAnalyzer& analyzer) const {
    const SeenText seen(displayString_);
    const TextLayout layout(seen.text, StyleOf(realCharacterSize_));
    // The text stands in the middle of the height, so half of the spare height lies above it.
    const Vector2 spare = ExpectedSize(Parent()) - layout.Size();
    std::vector<Engine::Rect> boxes = BoxesOf(layout, isTag_, seen.places);
    for (Engine::Rect& box : boxes) {
        box.x += spare.x * PartOnTheLeft(horizontalAlignment);
        box.y += spare.y / 2;
    }
    analyzer.PrepareHrefs(boxes);
    analyzer.ColorizeAllHrefs();
}

void SpriteText::ColorizeHref(const TagProcessing::HrefInfo& href, bool updateMesh) {
    const auto* analyzer = Object().Get<HrefAnalyzer>();
    if (!analyzer) return;
    const std::string color = analyzer->GetColorString(href);
    std::size_t at = 0;
    // The link's start counts characters while the string is UTF-8, so the byte position is found
    // by stepping through it. A link that starts at 3 has its colour 10 characters in.
    for (int i = 0; i < href.startInTextWithSceneTags + TagProcessing::kColorOffset; ++i) {
        if (at >= displayString_.size()) return;  // the link was cut off
        Engine::NextCodePoint(displayString_, at);
    }
    if (at + color.size() > displayString_.size()) return;
    // Overwrites in place, so the colour must be as long as the placeholder "#XXXXXX". A longer
    // one would run into the bracket, and a shorter one would leave some of the old colour.
    displayString_.replace(at, color.size(), color);
    if (updateMesh) UpdateMesh();
}

void SpriteText::ColorizeByTag(const std::function<Engine::Color(const std::string&)>& colorByKey) {
    Colored::ColorizeByTag(colorByKey);
    if (auto* analyzer = Object().Get<HrefAnalyzer>()) {
        analyzer->ColorizeAllHrefs();
        UpdateMesh();
    }
}

// --- Mesh

Engine::TextMesh& SpriteText::TextMesh() {
    if (!textMesh_) {
        // A child of that name that exists already is used again, so the object does not get a
        // second mesh.
        Engine::SceneObject* child = Object().Find(kMeshName);
        textMesh_ = &(child ? *child : Object().AddChild(kMeshName)).GetOrAdd<Engine::TextMesh>();
    }
    return *textMesh_;
}

void SpriteText::UpdateMesh() {
    Engine::TextMesh& mesh = TextMesh();
    mesh.SetStyle(StyleOf(realCharacterSize_));
    mesh.SetAnchor(static_cast<TextAlignment>(horizontalAlignment));
    // Its lines are broken already.
    mesh.SetText(richText ? SeenText(displayString_).text
                          : BidiConvert::Instance().Convert(displayString_, BidiConvert::Signs::Fitted));
}

}  // namespace Tovu::Interface
