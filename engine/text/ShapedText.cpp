/*
 * Turns the visible characters of a rich text into glyphs of a font, and notes for each character
 * how far it advances, whether it is a space or a line feed and whether a line may begin at it.
 * Shape walks the characters once, gathers neighbours with one face and one script into a Run and
 * hands each finished run to the Shaper, which lets HarfBuzz choose and place the glyphs. Line
 * starts come last, since they need the space marks of that walk.
 */
#include "engine/text/ShapedText.h"

#include <hb.h>
#include <unicode/brkiter.h>
#include <unicode/uchar.h>

#include <memory>

#include "engine/base/Global.h"
#include "engine/text/FontFace.h"

namespace Engine {

namespace {

constexpr float kTabSpaces = 4;

bool IsControl(char32_t c) {
    return c < 0x20 || (c >= 0x7F && c < 0xA0);
}

bool IsSpace(char32_t c) {
    // A no-break space does not count: U+00A0 lies below the range that ICU is asked about, and
    // u_isWhitespace leaves out the others. A line feed does not count either, it has a mark of
    // its own.
    return c == U' ' || c == U'\t' || (c >= 0x1680 && u_isWhitespace(static_cast<UChar32>(c)));
}

// Marks and invisible characters take the face of the letter before them.
bool FollowsLetter(char32_t c, const FontFace& face) {
    if (c < 0x300) return false;
    const auto code = static_cast<UChar32>(c);
    // A mark that the face lacks is refused, so that it can get another face.
    return ((U_GET_GC_MASK(code) & U_GC_M_MASK) != 0 && face.Has(c)) ||
           u_hasBinaryProperty(code, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

// Scripts that are written without spaces between words. Korean has them.
bool IsWrittenWithoutSpaces(char32_t c) {
    return (c >= 0xE00 && c < 0xF00) || (c >= 0x1000 && c < 0x10A0) || (c >= 0x1780 && c < 0x1800) ||
           (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFE30 && c < 0xFE50) ||
           (c >= 0xFF00 && c < 0xFFF0) || (c >= 0x20000 && c < 0x40000);
}

void FindLineStarts(const std::u32string& text, std::vector<ShapedText::Character>& characters) {
    bool needsRules = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A line may begin behind white space but not with it, so several spaces in a row all stay
        // on the line before.
        characters[i].mayBeginLine = i > 0 && characters[i - 1].isSpace && !characters[i].isSpace;
        needsRules = needsRules || IsWrittenWithoutSpaces(text[i]);
    }
    if (!needsRules) return;

    // Made once, at the first need. If ICU cannot make it, it stays null and the breaks at spaces
    // stand.
    static const std::unique_ptr<icu::BreakIterator> rules = [] {
        UErrorCode error = U_ZERO_ERROR;
        std::unique_ptr<icu::BreakIterator> made(icu::BreakIterator::createLineInstance(icu::Locale::getRoot(), error));
        return U_SUCCESS(error) ? std::move(made) : nullptr;
    }();
    if (!rules) return;
    const auto utf16 = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()),
                                                     static_cast<std::int32_t>(text.size()));
    rules->setText(utf16);
    // ICU counts in UTF-16 units, the characters in code points, so both run side by side: with
    // U+20000 at index 1, index 2 is unit 3.
    std::int32_t unit = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Next to such a script the rules overrule the first pass; between two Latin letters its
        // answer stands.
        if (i > 0 && (IsWrittenWithoutSpaces(text[i - 1]) || IsWrittenWithoutSpaces(text[i]))) {
            characters[i].mayBeginLine = rules->isBoundary(unit);
        }
        unit += U16_LENGTH(static_cast<UChar32>(text[i]));
    }
}

// A stretch of characters with one face and one script.
struct Run {
    std::size_t begin = 0;
    std::size_t end = 0;
    const FontFace* face = nullptr;
    hb_script_t script = HB_SCRIPT_COMMON;
};

// Appends the glyphs of one run after another to a result that must outlive it. One HarfBuzz
// buffer serves all runs.
class Shaper {
public:
    explicit Shaper(ShapedText& result) : result_(result), buffer_(hb_buffer_create(), hb_buffer_destroy) {}

    void Add(const Run& run, const std::u32string& text) {
        // Shape also hands over its initial run, which has no face yet.
        if (!run.face) return;
        hb_buffer_t* buffer = buffer_.get();
        // The reset forgets the settings too, so they are made again for every run.
        hb_buffer_reset(buffer);
        // At this level an accent can keep a cluster of its own, and from left to right cluster
        // numbers do not fall, which the loop below relies on.
        hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
        // HarfBuzz gets the whole text with the run marked in it, so clusters are indices into the
        // whole text, not into the run.
        hb_buffer_add_codepoints(buffer, reinterpret_cast<const hb_codepoint_t*>(text.data()),
                                 static_cast<int>(text.size()), static_cast<unsigned>(run.begin),
                                 static_cast<int>(run.end - run.begin));
        hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer, run.script);
        hb_buffer_set_language(buffer, language_);
        hb_shape(run.face->Shaper(), buffer, nullptr, 0);

        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
        const float unit = run.face->Unit();
        for (unsigned i = 0; i < count;) {
            const unsigned cluster = infos[i].cluster;
            float pen = 0;
            for (; i < count && infos[i].cluster == cluster; ++i) {
                result_.glyphs.push_back({run.face, infos[i].codepoint, static_cast<int>(cluster),
                                          pen + static_cast<float>(positions[i].x_offset) * unit,
                                          static_cast<float>(positions[i].y_offset) * unit});
                pen += static_cast<float>(positions[i].x_advance) * unit;
            }
            // A cluster reaches to the next one or to the end of the run, and its characters share
            // its advance evenly. If characters 4 and 5 become one ligature of 0.6, each gets 0.3,
            // and 5 belongs to the one before it.
            const std::size_t end = i < count ? infos[i].cluster : run.end;
            for (std::size_t k = cluster; k < end; ++k) {
                result_.characters[k].advance = pen / static_cast<float>(end - cluster);
                result_.characters[k].belongsToPrevious = k > cluster;
            }
        }
    }

private:
    ShapedText& result_;
    std::unique_ptr<hb_buffer_t, void (*)(hb_buffer_t*)> buffer_;
    hb_language_t language_ = hb_language_from_string(Global<Fonts>().Language().c_str(), -1);
};

}  // namespace

ShapedText Shape(RichText rich, const Font& font) {
    ShapedText result;
    result.text = std::move(rich);
    const std::vector<RichText::Span>& spans = result.text.spans;
    // A copy, because control characters are replaced for shaping, while tabs and line starts
    // below still need the real ones.
    std::u32string text = result.text.characters;
    result.characters.resize(text.size());
    result.glyphs.reserve(text.size());

    Shaper shaper(result);
    Run run;
    std::size_t span = 0;
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    for (std::size_t i = 0; i < text.size(); ++i) {
        ShapedText::Character& character = result.characters[i];
        // Compares with the next span alone, so spans must begin in rising order, no two at the
        // same character.
        const bool spanBegins = span + 1 < spans.size() && spans[span + 1].begin == static_cast<int>(i);
        if (spanBegins) ++span;
        character.span = static_cast<int>(span);
        character.isLineFeed = text[i] == U'\n';
        character.isSpace = IsSpace(text[i]);
        if (IsControl(text[i])) text[i] = text[i] == U'\t' ? U' ' : U'\u200B';

        const bool follows = run.face && !spanBegins && FollowsLetter(text[i], *run.face);
        const FontFace* face = follows ? run.face : font.FaceFor(text[i], spans[span].style);
        hb_script_t script = hb_unicode_script(unicode, text[i]);
        const bool isNeutral = script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED;
        // Spaces and punctuation take the script before them, so that a comma does not split a
        // run. At the very beginning the script stays open until a letter sets it: with one face,
        // "(a" is a single run.
        if (isNeutral) script = run.script;
        const bool changesScript = script != run.script && run.script != HB_SCRIPT_COMMON;
        if (face != run.face || spanBegins || changesScript) {
            shaper.Add(run, text);
            run.begin = i;
            run.face = face;
        }
        run.script = script;
        run.end = i + 1;
    }
    // No later character pushes out the last run.
    shaper.Add(run, text);

    for (std::size_t i = 0; i < text.size(); ++i) {
        if (result.text.characters[i] == U'\t') result.characters[i].advance *= kTabSpaces;
    }
    FindLineStarts(result.text.characters, result.characters);
    return result;
}

}  // namespace Engine
