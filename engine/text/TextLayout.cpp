/*
 * Cuts shaped texts into lines, aligns them and turns their glyphs into boxes with their parts of
 * a glyph texture. A TextLayout looks up its lines by text and full style; if they are new,
 * ShapedOf finds or shapes the text and LineBreaker measures the lines. Glyphs works from these
 * finished lines and draws onto a page that all texts share. Caches and page live in one global
 * TextMemory: the caches are replaced when the language changes, the page when it has no room.
 * Inside, characters are counted without tags; places converts them to positions in the text.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/base/Global.h"
#include "engine/math/Rounding.h"
#include "engine/text/Characters.h"
#include "engine/text/GlyphPage.h"
#include "engine/text/RecentTexts.h"
#include "engine/text/TextShaper.h"

namespace Engine {

// A shaped text at one size, cut into lines.
struct TextLines {
    // Shared with the cache of shaped texts, so the same text at another size or width need not be
    // shaped again.
    std::shared_ptr<const ShapedText> shaped;
    TextStyle style;
    // Holds at least one line once a layout is made, even for an empty text; LineOf and Cursor
    // rely on that.
    std::vector<TextLine> lines;
    std::vector<float> edges;  // the left one of each character, from the left end of its line
    float naturalWidth = 0;
    float height = 0;

    // Zero without a font, as then nothing is shaped, even if the text has characters.
    std::size_t Count() const { return edges.size(); }
    // The character that shows at this place of the text, or the next one.
    std::size_t CharacterAt(int place) const {
        // The search stops before the closing entry, so a place behind the last character gives
        // the number of characters. With the tag in "<b>Hi" the places are 3, 4 and 5: place 0
        // gives character 0, place 4 gives 1 and place 5 gives 2.
        const std::vector<int>& places = shaped->text.places;
        return static_cast<std::size_t>(std::lower_bound(places.begin(), places.end() - 1, place) - places.begin());
    }
    const TextLine& LineOf(std::size_t character) const {
        // Finds the last line that begins at or before the character. The search leaves out the
        // first line, so there is one to step back to in any case.
        const auto isBefore = [](int place, const TextLine& line) { return place < line.begin; };
        return std::upper_bound(lines.begin() + 1, lines.end(), shaped->text.places[character], isBefore)[-1];
    }
    int PixelSize(std::size_t span) const {
        // A size of 0 gives every character no width, and AddGlyphs skips its glyphs.
        const int own = shaped->text.spans[span].pixelSize;
        return own > 0 ? own : std::max(0, style.pixelSize);
    }
    float Advance(std::size_t character) const {
        const ShapedText::Character& c = shaped->characters[character];
        return c.advance * static_cast<float>(PixelSize(static_cast<std::size_t>(c.span)));
    }
};

namespace {

// Beyond this size glyphs are drawn smaller and stretched.
constexpr int kLargestDrawnSize = 512;
// Rounding must not break a line in a width that was measured for it.
constexpr float kTolerance = 0.02f;

template <class Value>
using RecentLayouts = RecentTexts<char, TextStyle, Value>;

// Good for one language.
struct TextCaches {
    static constexpr std::size_t kCharacters = 1 << 16;

    // Must stand before the shaper, which is made from it: members are initialised in the order of
    // their declaration.
    std::string language = Global<Fonts>().Language();
    TextShaper shaper{language};
    RecentLayouts<ShapedText> shaped{kCharacters};
    RecentLayouts<TextLines> lines{kCharacters};
};

struct TextMemory {
    std::optional<TextCaches> caches;
    std::shared_ptr<GlyphPage> page = std::make_shared<GlyphPage>();

    TextCaches& Caches() {
        // Replaces both caches and the shaper together. Layouts made earlier keep their lines
        // through their shared pointers.
        if (!caches || caches->language != Global<Fonts>().Language()) caches.emplace();
        return *caches;
    }
};

// Fills in the edges, lines and sizes of a TextLines whose shaped text and style, with a font, are
// already set. Lines are aligned after all of them are measured, since the widest may decide the
// room.
class LineBreaker {
public:
    explicit LineBreaker(TextLines& text) : text_(text), characters_(text.shaped->characters) {}

    void Run() {
        text_.edges.resize(characters_.size());
        std::size_t begin = 0;
        // Adds up the lines of one paragraph, so the natural width is what the text would take if
        // none of them were broken.
        float unbroken = 0;
        for (bool isLast = false; !isLast;) {
            const std::size_t end = FindEnd(begin);
            const bool endsParagraph = end > begin && characters_[end - 1].isLineFeed;
            // A line feed at the very end opens one more, empty line: "a\n" gives two lines. An
            // empty text gives one.
            isLast = end == characters_.size() && !endsParagraph;
            unbroken += AddLine(begin, end);
            text_.naturalWidth = std::max(text_.naturalWidth, unbroken);
            if (endsParagraph) unbroken = 0;
            begin = end;
        }
        Align();
    }

private:
    // An accent goes with its letter, and a flag stays whole.
    bool BeginsLetter(std::size_t character) {
        // Worked out at the first question and kept. Where one letter ends the next begins; the
        // search needs these ends in rising order.
        if (letterEnds_.empty()) letterEnds_ = CharacterEnds(text_.shaped->text.characters);
        return character == 0 || std::ranges::binary_search(letterEnds_, character);
    }

    // Where a word that is wider than its line breaks: behind its last hyphen, or at the letter that has no room.
    std::size_t AfterHyphen(std::size_t begin, std::size_t letter) const {
        const std::u32string& text = text_.shaped->text.characters;
        // A hyphen that begins the line does not count, or it would stand there alone. If
        // "well-known" has no room from character 7 on, the hyphen at 4 makes the next line begin
        // at 5.
        for (std::size_t i = letter; i > begin + 1; --i) {
            if (text[i - 1] == U'-' || text[i - 1] == U'\u2010') return i;
        }
        return letter;
    }

    // The first character of the next line.
    std::size_t FindEnd(std::size_t begin) {
        // 0 stands for no limit.
        const float limit = text_.style.wraps && text_.style.width > 0 ? text_.style.width + kTolerance : 0;
        float width = 0;
        std::size_t word = begin;
        for (std::size_t i = begin; i < characters_.size(); ++i) {
            if (characters_[i].isLineFeed) return i + 1;
            // Remembers the latest place where the line could break. The character that overflows
            // may lie well behind it.
            if (characters_[i].mayBeginLine) word = i;
            width += text_.Advance(i);
            // A space past the limit does not break the line, it hangs over the edge. The next
            // character that is no space does.
            if (limit == 0 || width <= limit || characters_[i].isSpace) continue;
            if (word > begin) return word;
            // No break fits, so the word itself is cut, at a whole letter and not inside a
            // ligature. The way back ends at character 0 at the latest. If it leads to the start
            // of the line or before it, the loop goes on: a line takes at least one letter however
            // narrow it is, and so Run always gets ahead.
            std::size_t letter = i;
            while (characters_[letter].belongsToPrevious || !BeginsLetter(letter)) --letter;
            if (letter > begin) return AfterHyphen(begin, letter);
        }
        return characters_.size();
    }

    float AddLine(std::size_t begin, std::size_t end) {
        const std::vector<int>& places = text_.shaped->text.places;
        TextLine line;
        line.begin = begin == 0 ? 0 : places[begin - 1] + 1;
        line.end = end == characters_.size() ? places[end] : places[end - 1] + 1;
        line.top = text_.height;

        float width = 0;
        float widthOfWords = 0;
        for (std::size_t i = begin; i < end; ++i) {
            // Counted from the line's own left end, so that Align can move a line without touching
            // its edges.
            text_.edges[i] = width;
            width += text_.Advance(i);
            if (!characters_[i].isSpace && !characters_[i].isLineFeed) widthOfWords = width;
        }
        line.right = width;
        // Spaces that hang past the edge must not push a centred or right-aligned line to the
        // left. Without wrapping they count.
        alignedWidths_.push_back(text_.style.wraps ? widthOfWords : width);
        SetHeight(line, begin, end);
        text_.height += line.height;
        text_.lines.push_back(line);
        return width;
    }

    // The tallest size decides.
    void SetHeight(TextLine& line, std::size_t begin, std::size_t end) const {
        const Font& font = *text_.style.font;
        const auto spanOf = [&](std::size_t i) {
            // The empty line at the end has no character and takes the height of the last span.
            return i < characters_.size() ? static_cast<std::size_t>(characters_[i].span)
                                          : text_.shaped->text.spans.size() - 1;
        };
        int above = 0;
        int below = 0;
        for (std::size_t span = spanOf(begin), last = spanOf(end > begin ? end - 1 : begin); span <= last; ++span) {
            const int size = text_.PixelSize(span);
            // Above and below the base line are compared apart, because each may come from a
            // different span.
            const int ascent = font.Ascent(size);
            above = std::max(above, ascent);
            below = std::max(below, font.LineHeight(size) - ascent);
        }
        const auto natural = static_cast<float>(above + below);
        line.height = natural * text_.style.lineSpacing;
        // Extra spacing goes half above and half below. With 16 above, 8 below and a spacing of
        // 1.5 the line is 36 high, and its base line lies 6 + 16 = 22 under its top.
        line.baseLine = line.top + (line.height - natural) / 2 + static_cast<float>(above);
    }

    void Align() {
        const TextStyle& style = text_.style;
        if (style.alignment == TextAlignment::Left) return;
        // Without a width the lines are aligned within the natural width.
        const float width = style.width > 0 ? style.width : text_.naturalWidth;
        for (std::size_t i = 0; i < text_.lines.size(); ++i) {
            // May be negative: a line of 130 centred in 100 begins at -15 and sticks out equally
            // on both sides.
            const float room = width - alignedWidths_[i];
            const float left = RoundHalfUp(style.alignment == TextAlignment::Center ? room / 2 : room);
            text_.lines[i].left = left;
            text_.lines[i].right += left;
        }
    }

    TextLines& text_;
    const std::vector<ShapedText::Character>& characters_;
    // One for each line, in the same order.
    std::vector<float> alignedWidths_;
    std::vector<std::size_t> letterEnds_;  // once a word is wider than its line
};

std::shared_ptr<const ShapedText> ShapedOf(TextCaches& caches, std::string_view text, const TextStyle& style) {
    // Leaves out size, width, wrapping and alignment, which do not change the shape, so styles
    // that differ in these alone share one entry.
    const TextStyle look{.font = style.font, .bold = style.bold, .italic = style.italic, .hasTags = style.hasTags};
    if (auto known = caches.shaped.Find(text, look)) return known;
    RichText rich = ReadRichText(text, style.hasTags, {style.bold, style.italic});
    return caches.shaped.Add(
        text, look, style.font ? caches.shaper.Shape(std::move(rich), *style.font) : ShapedText{std::move(rich)});
}

// Small glyphs also stand on parts of a pixel, so that their distances look even. Ideographs are sharper on whole ones.
int StepsPerPixel(int pixelSize, char32_t character) {
    // The results must divide 4, as AddGlyphs names the part of a pixel in quarters.
    if (pixelSize > 48 || character >= 0x2E80) return 1;
    return pixelSize > 24 ? 2 : 4;
}

// False when the page had no room for some of them.
bool AddGlyphs(const TextLines& text, GlyphPage& page, std::vector<TextGlyph>& glyphs) {
    const ShapedText& shaped = *text.shaped;
    bool fits = true;
    for (const ShapedText::Glyph& glyph : shaped.glyphs) {
        const auto character = static_cast<std::size_t>(glyph.character);
        const auto span = static_cast<std::size_t>(shaped.characters[character].span);
        const int pixelSize = text.PixelSize(span);
        if (pixelSize == 0 || shaped.characters[character].isSpace) continue;
        // A size of 1024 is drawn at 512 and stretched by 2.
        const int drawnSize = std::min(pixelSize, kLargestDrawnSize);
        const float stretch = static_cast<float>(pixelSize) / static_cast<float>(drawnSize);

        const TextLine& line = text.LineOf(character);
        const auto steps = static_cast<float>(StepsPerPixel(pixelSize, shaped.text.characters[character]));
        const float exactPen = line.left + text.edges[character] + glyph.x * static_cast<float>(pixelSize);
        // With 4 steps a pen at 10.3 goes to 10.25, which is pixel 10 and quarter 1; with 2 steps
        // it goes to 10.5 and quarter 2; with 1 step to 10 and quarter 0.
        const float pen = RoundHalfUp(exactPen * steps) / steps;
        const float wholePen = std::floor(pen);
        const GlyphPage::Place* place =
            page.Find(*glyph.face, glyph.id, drawnSize, Truncate<int>((pen - wholePen) * 4));
        if (!place) {
            fits = false;
        } else if (place->box.width > 0) {
            // Glyph offsets and boxes point up from the base line while the layout counts down, so
            // both are subtracted. Only the pen has parts of a pixel; the base line is whole.
            const float baseLine = RoundHalfUp(line.baseLine - glyph.y * static_cast<float>(pixelSize));
            glyphs.push_back({.character = shaped.text.places[character],
                              .box = {wholePen + place->box.x * stretch, baseLine - place->box.Top() * stretch,
                                      place->box.width * stretch, place->box.height * stretch},
                              .uv = place->uv,
                              .color = shaped.text.spans[span].color});
        }
    }
    return fits;
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style) {
    TextCaches& caches = Global<TextMemory>().Caches();
    lines_ = caches.lines.Find(text, style);
    if (lines_) return;
    TextLines lines;
    // Shaped text and style come first, because the LineBreaker reads both.
    lines.shaped = ShapedOf(caches, text, style);
    lines.style = style;
    if (style.font) {
        LineBreaker(lines).Run();
    } else {
        // Without a font a single line without height covers the whole text, so Cursor and Lines
        // still have one to give.
        lines.lines.push_back({.end = lines.shaped->text.places.back()});
    }
    lines_ = caches.lines.Add(text, style, std::move(lines));
}

Vector2 TextLayout::Size() const {
    // Without a width nothing wraps, so the natural width is that of the widest line.
    return {lines_->style.width > 0 ? lines_->style.width : lines_->naturalWidth, lines_->height};
}

float TextLayout::NaturalWidth() const {
    return lines_->naturalWidth;
}

int TextLayout::Length() const {
    return lines_->shaped->text.places.back();
}

Vector2 TextLayout::Cursor(int index) const {
    const std::size_t character = lines_->CharacterAt(index);
    // Behind the last character the cursor stands at the right end of the last line. Without a
    // font every index ends up here.
    if (character >= lines_->Count()) return {lines_->lines.back().right, lines_->lines.back().top};
    const TextLine& line = lines_->LineOf(character);
    return {line.left + lines_->edges[character], line.top};
}

void TextLayout::Prepare() {
    Global<Fonts>();
    Global<TextMemory>();
}

const std::vector<TextLine>& TextLayout::Lines() const {
    return lines_->lines;
}

TextGlyphs TextLayout::Glyphs() const {
    // A reference, so that a new page below replaces the shared one for later texts too.
    std::shared_ptr<GlyphPage>& page = Global<TextMemory>().page;
    TextGlyphs result;
    result.glyphs.reserve(lines_->shaped->glyphs.size());
    // All glyphs of a text lie on one page.
    if (!AddGlyphs(*lines_, *page, result.glyphs)) {
        // Starts over on an empty page, and the boxes found so far go, since their coordinates
        // belong to the old one. Texts drawn before keep the old texture through their own
        // pointer. A glyph that finds no room even here is left out.
        page = std::make_shared<GlyphPage>();
        result.glyphs.clear();
        AddGlyphs(*lines_, *page, result.glyphs);
    }
    result.texture = page->GetTexture();
    return result;
}

}  // namespace Engine
