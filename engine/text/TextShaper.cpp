/*
 * Turns a rich text into glyphs and a width for each character. Shape gives each character a face
 * and a script, gathers neighbours that agree into a run, and hands a finished run to Add. Add
 * cuts the run at spaces and asks Words for each piece, which HarfBuzz shapes unless it is already
 * remembered for that face, script and kind of figures. Tabs are widened and line starts marked at
 * the end, since both steps read what the loop before them filled in.
 */
#include "engine/text/TextShaper.h"

#include <hb.h>
#include <unicode/brkiter.h>
#include <unicode/uchar.h>

#include <memory>

#include "engine/base/Global.h"
#include "engine/text/FontFace.h"
#include "engine/text/RecentTexts.h"

namespace Engine {

namespace {

constexpr float kTabSpaces = 4;
constexpr hb_feature_t kEvenFigures{HB_TAG('t', 'n', 'u', 'm'), 1, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};

bool IsFigure(char32_t c) {
    return c >= U'0' && c <= U'9';
}

// Looks at the first colon alone: "21:29" is a time, ":30" and "a:1:2" are not.
bool IsTime(std::u32string_view word) {
    const std::size_t colon = word.find(U':');
    return colon != word.npos && colon > 0 && colon + 1 < word.size() && IsFigure(word[colon - 1]) &&
           IsFigure(word[colon + 1]);
}

bool IsControl(char32_t c) {
    return c < 0x20 || (c >= 0x7F && c < 0xA0);
}

// No-break spaces are left out, so "12 km" written with one stays together. A line feed is no
// space here either.
bool IsSpace(char32_t c) {
    return c == U' ' || c == U'\t' || (c >= 0x1680 && u_isWhitespace(static_cast<UChar32>(c)));
}

// Marks and invisible characters take the face of the letter before them.
bool FollowsLetter(char32_t c, const FontFace& face) {
    // The combining marks begin at 0x300, so plain Latin text leaves here without a lookup.
    if (c < 0x300) return false;
    const auto code = static_cast<UChar32>(c);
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
        // In "one   two" just the t may begin a line, not the second or third space.
        characters[i].mayBeginLine = i > 0 && characters[i - 1].isSpace && !characters[i].isSpace;
        needsRules = needsRules || IsWrittenWithoutSpaces(text[i]);
    }
    if (!needsRules) return;

    // Made once and kept for later calls. If ICU can't make it, the null is kept too, and lines
    // break at spaces alone.
    static const std::unique_ptr<icu::BreakIterator> rules = [] {
        UErrorCode error = U_ZERO_ERROR;
        std::unique_ptr<icu::BreakIterator> made(icu::BreakIterator::createLineInstance(icu::Locale::getRoot(), error));
        return U_SUCCESS(error) ? std::move(made) : nullptr;
    }();
    if (!rules) return;
    const auto utf16 = icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()),
                                                     static_cast<std::int32_t>(text.size()));
    // The iterator goes on reading utf16, which therefore has to live until the loop is done.
    rules->setText(utf16);
    std::int32_t unit = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Overrules the result of the first loop, but only beside such a script, so Latin and
        // Korean words in the same text still break at spaces.
        if (i > 0 && (IsWrittenWithoutSpaces(text[i - 1]) || IsWrittenWithoutSpaces(text[i]))) {
            // A figure keeps its unit.
            characters[i].mayBeginLine = rules->isBoundary(unit) && !u_isdigit(static_cast<UChar32>(text[i - 1]));
        }
        // ICU counts in UTF-16 units: a character above 0xFFFF takes two, so i and unit drift
        // apart behind it.
        unit += U16_LENGTH(static_cast<UChar32>(text[i]));
    }
}

// A symbol's character is a letter all the same where it is part of a word.
const FontFace* SymbolFaceAt(const std::u32string& text, std::size_t i) {
    const FontFace* face = Global<Fonts>().FaceOfSymbol(text[i]);
    if (!face) return nullptr;
    // For i = 0, i - 1 wraps round to the largest size_t and fails the test against the size.
    const auto isLetter = [&](std::size_t k) { return k < text.size() && u_isalpha(static_cast<UChar32>(text[k])); };
    return isLetter(i - 1) || isLetter(i + 1) ? nullptr : face;
}

}  // namespace

// A stretch of characters with one face and one script.
struct TextShaper::Run {
    std::size_t begin = 0;
    std::size_t end = 0;
    const FontFace* face = nullptr;
    hb_script_t script = HB_SCRIPT_COMMON;
    bool hasEvenFigures = false;
};

struct TextShaper::Words {
    struct Look {
        const FontFace* face;
        hb_script_t script;
        bool hasEvenFigures;
        bool operator==(const Look&) const = default;
        // Takes the face alone. Looks that differ in script or figures share a hash and are told
        // apart by the comparison.
        std::size_t Hash() const { return std::hash<const void*>()(face); }
    };
    // Its characters count from its own beginning.
    struct Word {
        std::vector<ShapedText::Glyph> glyphs;
        std::vector<ShapedText::Character> characters;
    };

    RecentTexts<char32_t, Look, Word> recent{1 << 16};
    std::unique_ptr<hb_buffer_t, void (*)(hb_buffer_t*)> buffer{hb_buffer_create(), hb_buffer_destroy};
    // Not part of Look: remembered words hold for one language, so this must not change once words
    // have been shaped.
    hb_language_t language;

    std::shared_ptr<const Word> Find(std::u32string_view text, const Look& look) {
        if (auto known = recent.Find(text, look)) return known;
        return recent.Add(text, look, Shape(text, look));
    }

    // The buffer is used again for each word and still holds the last one's glyphs, hence the
    // reset. Clusters are indices into `text`.
    Word Shape(std::u32string_view text, const Look& look) {
        hb_buffer_reset(buffer.get());
        hb_buffer_set_cluster_level(buffer.get(), HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
        const int length = static_cast<int>(text.size());
        hb_buffer_add_codepoints(buffer.get(), reinterpret_cast<const hb_codepoint_t*>(text.data()), length, 0, length);
        // Hebrew and Arabic run this way too. Clusters therefore come in rising order, and the
        // loop below can take the next cluster as the end of this one.
        hb_buffer_set_direction(buffer.get(), HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer.get(), look.script);
        hb_buffer_set_language(buffer.get(), language);
        hb_shape(look.face->Shaper(), buffer.get(), &kEvenFigures, look.hasEvenFigures || IsTime(text) ? 1 : 0);

        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), &count);
        const float unit = look.face->Unit();
        Word word;
        word.glyphs.reserve(count);
        word.characters.resize(text.size());
        // One round for each cluster, the glyphs that belong to the same characters. A ligature of
        // three characters, 0.9 em wide and followed by cluster 3, gives each of them an advance
        // of 0.3, and the second and third belong to the previous one.
        for (unsigned i = 0; i < count;) {
            const unsigned cluster = infos[i].cluster;
            float pen = 0;
            for (; i < count && infos[i].cluster == cluster; ++i) {
                word.glyphs.push_back({look.face, infos[i].codepoint, static_cast<int>(cluster),
                                       pen + static_cast<float>(positions[i].x_offset) * unit,
                                       static_cast<float>(positions[i].y_offset) * unit});
                pen += static_cast<float>(positions[i].x_advance) * unit;
            }
            const std::size_t end = i < count ? infos[i].cluster : text.size();
            for (std::size_t k = cluster; k < end; ++k) {
                word.characters[k].advance = pen / static_cast<float>(end - cluster);
                word.characters[k].belongsToPrevious = k > cluster;
            }
        }
        return word;
    }
};

TextShaper::TextShaper(const std::string& language) : words_(std::make_unique<Words>()) {
    words_->language = hb_language_from_string(language.c_str(), -1);
}
// Stands here because the header knows Words only by name, and unique_ptr needs the whole type to
// delete it.
TextShaper::~TextShaper() = default;

void TextShaper::Add(const Run& run, const std::u32string& text, ShapedText& result) {
    // True for the empty run in front of the first character. Characters without a face keep an
    // advance of 0.
    if (!run.face) return;
    for (std::size_t begin = run.begin; begin < run.end;) {
        // A space is a piece of its own: "a  b" gives "a", " ", " " and "b".
        std::size_t end = begin + 1;
        while (text[begin] != U' ' && end < run.end && text[end] != U' ') ++end;
        const auto word = words_->Find(std::u32string_view(text).substr(begin, end - begin),
                                       {run.face, run.script, run.hasEvenFigures});
        // Copies each glyph, as the remembered word is shared, and counts its character from the
        // start of the text. This has to come before the next loop, which moves `begin`.
        for (ShapedText::Glyph glyph : word->glyphs) {
            glyph.character += static_cast<int>(begin);
            result.glyphs.push_back(glyph);
        }
        for (const ShapedText::Character& character : word->characters) {
            // Only these two fields are taken over; Shape has already set the span and the flags.
            result.characters[begin].advance = character.advance;
            result.characters[begin++].belongsToPrevious = character.belongsToPrevious;
        }
    }
}

ShapedText TextShaper::Shape(RichText rich, const Font& font) {
    ShapedText result;
    result.text = std::move(rich);
    const std::vector<RichText::Span>& spans = result.text.spans;
    // A copy in which control characters are replaced, while result.text keeps what was handed in.
    // Both have the same length, so an index fits either.
    std::u32string text = result.text.characters;
    result.characters.resize(text.size());
    result.glyphs.reserve(text.size());

    Run run;
    run.hasEvenFigures = font.HasEvenFigures();
    std::size_t span = 0;
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
    for (std::size_t i = 0; i < text.size(); ++i) {
        ShapedText::Character& character = result.characters[i];
        // Enters at most one span per character, so spans must be sorted and begin at different
        // places. The first one is taken for granted as soon as there is a character.
        const bool spanBegins = span + 1 < spans.size() && spans[span + 1].begin == static_cast<int>(i);
        if (spanBegins) ++span;
        character.span = static_cast<int>(span);
        character.isLineFeed = text[i] == U'\n';
        character.isSpace = IsSpace(text[i]);
        // Comes after the flags above, which need the original character.
        if (IsControl(text[i])) text[i] = text[i] == U'\t' ? U' ' : U'\u200B';

        const bool follows = run.face && !spanBegins && FollowsLetter(text[i], *run.face);
        const FontFace* face = follows ? run.face : SymbolFaceAt(text, i);
        if (!face) face = font.FaceFor(text[i], spans[span].style);
        hb_script_t script = hb_unicode_script(unicode, text[i]);
        const bool isNeutral = script == HB_SCRIPT_COMMON || script == HB_SCRIPT_INHERITED;
        // Figures, spaces and punctuation join the script before them. In "12 ab" the run starts
        // as common and turns Latin at the a without a cut.
        if (isNeutral) script = run.script;
        const bool changesScript = script != run.script && run.script != HB_SCRIPT_COMMON;
        if (face != run.face || spanBegins || changesScript) {
            // Must run before `begin` and `face` change, for it still describes the stretch that
            // ends in front of i.
            Add(run, text, result);
            run.begin = i;
            run.face = face;
        }
        run.script = script;
        run.end = i + 1;
    }
    // The last run meets no change that would hand it over.
    Add(run, text, result);

    for (std::size_t i = 0; i < text.size(); ++i) {
        // A tab was shaped as one space; the original text still tells which ones were tabs.
        if (result.text.characters[i] == U'\t') result.characters[i].advance *= kTabSpaces;
    }
    FindLineStarts(result.text.characters, result.characters);
    return result;
}

}  // namespace Engine
