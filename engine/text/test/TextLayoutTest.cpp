/*
 * Checks text layout from line heights and breaks over cursors, tags and the choice of faces to
 * the pictures of glyphs on their texture. The tests change the fixture's `style` and then
 * measure, and WidthOf and Lines read it as it stands at that moment. Expected widths mostly come
 * from measuring another text in the same style, so that few numbers depend on the typeface.
 */
#include "engine/text/TextLayout.h"

#include <gtest/gtest.h>

#include <cmath>
#include <string>
#include <vector>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/Texture.h"
#include "engine/text/FontFace.h"
#include "engine/text/RichText.h"

namespace Engine {
namespace {

class TextLayoutTest : public testing::Test {
protected:
    // Tests change what is global, such as the language of the fonts, and the next one must not
    // see it.
    ~TextLayoutTest() override { ResetGlobals(); }

    // GoogleTest makes a new fixture for each test, so the font is fetched again after each reset.
    TextStyle style{.font = &Global<Fonts>().Default(), .pixelSize = 100};

    // Gives style.width instead of the text's own width once that is set, so measure first and set
    // the width afterwards.
    float WidthOf(std::string_view text) const { return TextLayout(text, style).Size().x; }
    // A line's begin and end count code points of the text as written. The strings therefore still
    // have their tags, line feeds and the spaces at the end.
    std::vector<std::string> Lines(std::string_view text, float width) const {
        TextStyle wrapping = style.WithWidth(width);
        wrapping.wraps = true;
        const std::u32string characters = ToCodePoints(text);
        std::vector<std::string> lines;
        const TextLayout layout(text, wrapping);
        for (const TextLine& line : layout.Lines()) {
            const auto begin = static_cast<std::size_t>(line.begin);
            lines.push_back(ToUtf8(characters.substr(begin, static_cast<std::size_t>(line.end) - begin)));
        }
        return lines;
    }
};

TEST_F(TextLayoutTest, MeasuresLines) {
    // The typeface gives its lines 1.21 of its size.
    EXPECT_EQ(style.LineHeight(), 121);
    const TextLayout text("Moon\nMilky Way\n", style);
    // The line feed at the end opens a third, empty line.
    EXPECT_EQ(text.Size().y, 3 * 121);
    EXPECT_FLOAT_EQ(text.Size().x, WidthOf("Milky Way"));
    EXPECT_EQ(TextLayout("", style).Size().y, 121);
    // A given width is the size even where the text is wider; NaturalWidth still tells the latter.
    EXPECT_EQ(TextLayout("Moon", style.WithWidth(40)).Size(), (Vector2{40, 121}));
    EXPECT_FLOAT_EQ(TextLayout("Moon", style.WithWidth(40)).NaturalWidth(), WidthOf("Moon"));

    style.lineSpacing = 1.5;
    EXPECT_EQ(style.LineHeight(), 181.5);
    EXPECT_EQ(TextLayout("Moon\nSun", style).Size().y, 363);
    // Character 5 is the S, the first of the second line, one line height of 121 * 1.5 down.
    EXPECT_EQ(TextLayout("Moon\nSun", style).Cursor(5).y, 181.5);
}

TEST_F(TextLayoutTest, AllFiguresAreEquallyWide) {
    // The colon between two figures makes TextShaper ask for figures of equal width, whatever the
    // font says.
    for (const char* time : {"11:11", "20:48", "07:59"}) EXPECT_FLOAT_EQ(WidthOf(time), WidthOf("00:00"));
}

TEST_F(TextLayoutTest, BreaksLines) {
    // Spaces at the end of a line need no room, so "one   " fits where "one" does. A word wider
    // than the line starts a new one and is then cut wherever it is full, as "Sonnen", "aufgan",
    // "g". Korean breaks at its space, although one more syllable would fit.
    const struct {
        std::string text;
        std::string fits;  // exactly into the width
        std::vector<std::string> lines;
    } cases[] = {
        {"one two three", "one two", {"one two ", "three"}},
        {"one   two", "one", {"one   ", "two"}},
        {"one\ntwo", "one two", {"one\n", "two"}},
        {"a very-long/word", "very-long/word", {"a ", "very-long/word"}},
        {"to Sonnenaufgang", "Sonnen", {"to ", "Sonnen", "aufgan", "g"}},
        {"12\u00a0km away", "12\u00a0km", {"12\u00a0km ", "away"}},
        {"Рассвет и закат", "Рассвет", {"Рассвет ", "и закат"}},
        {"银河核心可见", "银河核心", {"银河核心", "可见"}},
        // No line begins with a closing mark or ends with an opening one.
        {"银河核心，可见", "银河核心", {"银河核", "心，可见"}},
        {"天の川「銀河」", "天の川「", {"天の川", "「銀河」"}},
        {"1時間 01分", "1時間 01", {"1時間 ", "01分"}},
        {"은하수 중심이", "은하수 중심", {"은하수 ", "중심이"}},
        {"see 银河", "see 银", {"see 银", "河"}},
        {"wide", "i", {"w", "i", "d", "e"}},
        // Behind a hyphen, if there is one.
        {"Stratford-upon-Avon", "Stratford-upon-A", {"Stratford-upon-", "Avon"}},
        // A vowel stays with its consonant, and a flag is one.
        {"பாபா", "பாப", {"பா", "பா"}},
        {"🇨🇭🇨🇭", "🇨🇭🇨", {"🇨🇭", "🇨🇭"}},
        {"<b>one</b> <b>one</b>", "<b>one</b>", {"<b>one</b> ", "<b>one</b>"}},
    };
    style.hasTags = true;
    // `fits` is measured in the same style as the text, tags included, so the width leaves nothing
    // to spare.
    for (const auto& c : cases) EXPECT_EQ(Lines(c.text, WidthOf(c.fits)), c.lines) << c.text;
}

// Somebody measures a text, rounds its width through design points, and lays it out in that width.
TEST_F(TextLayoutTest, NeverBreaksInItsOwnWidth) {
    for (style.pixelSize = 7; style.pixelSize < 90; ++style.pixelSize) {
        // Dividing and multiplying again may lose the last bit of a float, which makes the width a
        // trifle smaller than the text.
        const float width = WidthOf("Civil twilight ends at 21:47") / 2.625f * 2.625f;
        EXPECT_EQ(Lines("Civil twilight ends at 21:47", width).size(), 1u) << style.pixelSize;
    }
}

TEST_F(TextLayoutTest, PlacesTheCursor) {
    const float one = WidthOf("one");
    const float two = WidthOf("two");
    // Wide enough for "one" but not for "one two", with 1 pixel left over that shows how the first
    // line is aligned.
    style.width = one + 1;
    style.wraps = true;
    // Reads `style` when it is called, so each call below checks the alignment set just before it.
    const auto expect = [&](float leftOfOne, float leftOfTwo) {
        const TextLayout text("one two", style);
        EXPECT_EQ(text.Length(), 7);
        // Places outside the text count as its beginning or its end.
        EXPECT_EQ(text.Cursor(-1), text.Cursor(0));
        EXPECT_NEAR(text.Cursor(0).x, leftOfOne, 0.5);
        EXPECT_EQ(text.Cursor(3).y, 0);
        EXPECT_NEAR(text.Cursor(3).x, leftOfOne + one, 0.5) << "the space hangs past the edge";
        EXPECT_EQ(text.Cursor(4).y, 121);
        EXPECT_NEAR(text.Cursor(4).x, leftOfTwo, 0.5);
        EXPECT_NEAR(text.Cursor(7).x, leftOfTwo + two, 0.5);
        EXPECT_EQ(text.Cursor(99), text.Cursor(7));
    };
    expect(0, 0);
    style.alignment = TextAlignment::Center;
    // The space behind "one" doesn't count: 1 pixel is left over, half of it on each side.
    expect(0.5f, (one + 1 - two) / 2);
    style.alignment = TextAlignment::Right;
    expect(1, one + 1 - two);

    style.alignment = TextAlignment::Right;
    // Now only the line feed breaks, and the two spaces before it must not push "one" to the left.
    style.width = 500;
    EXPECT_NEAR(TextLayout("one  \ntwo", style).Cursor(0).x, 500 - one, 0.5) << "spaces at the end have no weight";
}

// Who shows Hebrew or Arabic hands over the letters as they stand on the screen.
TEST_F(TextLayoutTest, RunsFromLeftToRightInEveryScript) {
    for (const char* text : {"abc", "שלום", "\uFEB3\uFEFC\uFEE1", "a אב 12"}) {
        const TextLayout layout(text, style);
        const auto glyphs = layout.Glyphs().glyphs;
        for (std::size_t i = 1; i < glyphs.size(); ++i) {
            EXPECT_GT(glyphs[i].character, glyphs[i - 1].character) << text;
            EXPECT_GT(glyphs[i].box.Right(), glyphs[i - 1].box.Right()) << text;
        }
        // Strictly smaller: each of these characters has a width of its own, and the last
        // comparison reaches the place behind the text.
        for (int i = 0; i < layout.Length(); ++i) EXPECT_LT(layout.Cursor(i).x, layout.Cursor(i + 1).x) << text;
    }
}

TEST_F(TextLayoutTest, ReadsTags) {
    const float plain = WidthOf("Sun and Moon");
    style.hasTags = true;
    for (const char* text :
         {"<color=#XXXXXX>Sun</color> and <color=red>Moon</color>", "Sun <i></i>and<quad name=x/> Moon",
          "<material=2>Sun and Moon</material>", "<color=#102030>Sun and Moon"}) {
        // Tags take no room, not even with a colour that can't be read, with nothing inside, or
        // without an end.
        EXPECT_NEAR(WidthOf(text), plain, 0.1) << text;
    }
    EXPECT_GT(WidthOf("<b>Sun and Moon</b>"), plain);
    // What closes nothing, or never ends, is text.
    for (const char* text : {"Sun</b>", "Sun <b", "<i>Sun</b>", "a < b > c"}) {
        // Only here is a tag really opened: <i> works and vanishes, while </b> closes nothing and
        // shows. The expected width is thus that of "Sun</b>" in italics, measured with tags
        // switched off.
        const std::string shown = std::string(text).starts_with("<i>") ? "Sun</b>" : text;
        style.hasTags = false;
        style.italic = shown != text;
        const float expected = WidthOf(shown);
        style.hasTags = true;
        style.italic = false;
        EXPECT_FLOAT_EQ(WidthOf(text), expected) << text;
    }

    const TextLayout sizes("a\n<size=200>b</size>\nc", style);
    // The middle line is twice the size of the others and so twice as high, 242 to 121.
    EXPECT_EQ(sizes.Size().y, 121 + 242 + 121);
    EXPECT_EQ(sizes.Cursor(2), (Vector2{0, 121}));
    // Place 2 is the start of the tag and place 12 the b behind its ten characters. Nothing in
    // between has a width, so the cursor stays put.
    EXPECT_EQ(sizes.Cursor(12), sizes.Cursor(2));

    const auto glyphs = TextLayout("a<color=#ff000080>b</color><color=blue>c</color>", style).Glyphs().glyphs;
    ASSERT_EQ(glyphs.size(), 3u);
    EXPECT_FALSE(glyphs[0].color);
    EXPECT_EQ(glyphs[1].color, (Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_EQ(glyphs[2].color, (Color{0, 0, 1, 1}));
    // Counted in the text with its tags: one character for the a and 17 for the tag.
    EXPECT_EQ(glyphs[1].character, 18);
}

TEST_F(TextLayoutTest, FindsAFaceForEveryScript) {
    for (const char32_t c : ToCodePoints("AgΩώЖѢԱֆ银銀の漢한☾→≈")) {
        const FontFace* face = style.font->FaceFor(c, {});
        ASSERT_TRUE(face);
        EXPECT_TRUE(face->Has(c)) << ToUtf8({&c, 1});
    }
    auto& fonts = Global<Fonts>();
    // A weight in the family's name and the bold flag must lead to the same face for a character.
    EXPECT_EQ(fonts.Find("Inter Semi Bold").FaceFor(U'銀', {}), fonts.Find("Inter").FaceFor(U'銀', {.bold = true}));
    // The Japanese form of this character is another one than the Chinese.
    const FontFace* chinese = style.font->FaceFor(U'直', {});
    fonts.SetLanguage("ja");
    // Compares the addresses alone; the old face isn't used after the change of language.
    EXPECT_NE(style.font->FaceFor(U'直', {}), chinese);
}

TEST_F(TextLayoutTest, ALetterThatStandsAloneMayBeASymbol) {
    // This Armenian capital also stands for a symbol in the symbol font. Its small letters and
    // Latin ones have no such second meaning.
    const FontFace* symbols = Global<Fonts>().FaceOfSymbol(U'\u0544');
    ASSERT_TRUE(symbols);
    EXPECT_FALSE(Global<Fonts>().FaceOfSymbol(U'a'));
    EXPECT_FALSE(Global<Fonts>().FaceOfSymbol(U'\u0561'));

    // What the character adds between its neighbours, which tells the symbol from the letter
    // without looking at glyphs.
    const auto widthWithin = [&](const std::string& before, const std::string& after) {
        return WidthOf(before + "Մ" + after) - WidthOf(before) - WidthOf(after);
    };
    const float symbol = widthWithin("", "");
    const float letter = widthWithin("", "այրամուտ");
    EXPECT_GT(std::abs(symbol - letter), 5);
    // Spaces and figures beside it leave it a symbol; one letter, before or behind, makes it a
    // letter.
    EXPECT_NEAR(widthWithin("21:29 ", " 12°"), symbol, 1);
    EXPECT_NEAR(widthWithin("Ս", ""), letter, 3);
}

TEST_F(TextLayoutTest, ReplacesAMissingFamily) {
    std::vector<std::string> lines;
    // The listener writes into `lines` and is removed before the first ASSERT, which could leave
    // the test early.
    const int listener = Log::AddListener([&](const Log::Line& line) { lines.emplace_back(line.message); });
    const float inter = WidthOf("Moon");
    style.font = &Global<Fonts>().Find("No Such Family");
    EXPECT_EQ(WidthOf("Moon"), inter);
    EXPECT_GT(WidthOf("Moonlight"), inter);
    Log::RemoveListener(listener);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NE(lines[0].find("No Such Family"), std::string::npos);
}

TEST_F(TextLayoutTest, SurvivesAnything) {
    // Broken UTF-8, marks without a letter, characters without a glyph and tags that make no
    // sense. The text with \0 needs its length, as it would otherwise end at once.
    const std::string texts[] = {"",
                                 "\n",
                                 "\r\n\t",
                                 std::string("\0\x01\x7f", 3),
                                 "\xff\xfe\xc3",
                                 "a\xf0\x9f",
                                 "\u0301",
                                 "e\u0301\u0302\u0303",
                                 "👩‍🚀 🌒 ☀️",
                                 "שלום",
                                 "ﺳﻼم",
                                 "\U0010ffff\U000e0001",
                                 "<size=0>a</size><size=-3>b</size><size=99999999999>c</size>",
                                 "<b><i><size=9><color=></material></b>",
                                 "<<<>>><quad",
                                 std::string(3000, 'w')};
    for (const std::string& text : texts) {
        for (const int size : {-1, 0, 1, 13, 100, 3000}) {
            for (const float width : {0.0f, 0.5f, 200.0f, -5.0f, std::nanf("")}) {
                style = {.font = style.font, .pixelSize = size, .hasTags = true, .width = width, .wraps = true};
                const TextLayout layout(text, style);
                // Each code point keeps its place, also where bytes were broken or a tag was read,
                // and cursors one step outside at both ends must still be finite.
                EXPECT_EQ(static_cast<std::size_t>(layout.Length()), ToCodePoints(text).size());
                for (int i = -1; i <= layout.Length() + 1; ++i) ASSERT_TRUE(std::isfinite(layout.Cursor(i).x));
                // The large sizes are laid out but not drawn.
                if (size <= 13) layout.Glyphs();
            }
        }
    }
    style.pixelSize = 0;
    EXPECT_EQ(TextLayout("Moon", style).Size(), Vector2{});
    EXPECT_TRUE(TextLayout("Moon", style).Glyphs().glyphs.empty());
    EXPECT_EQ(TextLayout("Moon", {}).Size(), Vector2{});
    EXPECT_EQ(TextLayout("Moon", {}).Cursor(2), Vector2{});
}

// Adds up the alpha of each glyph's pixels on the texture. A uv of 0.25 on a width of 1024 is
// pixel 256, rounded because the product may fall just short of it. A picture that two glyphs
// share counts twice.
float Coverage(const TextGlyphs& text) {
    float sum = 0;
    for (const TextGlyph& glyph : text.glyphs) {
        const Texture& texture = *text.texture;
        const int left = static_cast<int>(std::lround(glyph.uv.x * static_cast<float>(texture.Width())));
        const int bottom = static_cast<int>(std::lround(glyph.uv.y * static_cast<float>(texture.Height())));
        for (int y = 0; y < static_cast<int>(glyph.box.height); ++y) {
            for (int x = 0; x < static_cast<int>(glyph.box.width); ++x) sum += texture.Pixel(left + x, bottom + y).a;
        }
    }
    return sum;
}

TEST_F(TextLayoutTest, KeepsGlyphsWhereTheyAre) {
    const TextGlyphs text = TextLayout("Moon", style).Glyphs();
    ASSERT_EQ(text.glyphs.size(), 4u);
    EXPECT_EQ(text.glyphs[1].uv, text.glyphs[2].uv) << "the two letters o are the same picture";
    const float coverage = Coverage(text);
    EXPECT_GT(coverage, 100);

    TextGlyphs other = text;
    // Each round needs pictures in a size not drawn before, until the page is full and the layout
    // comes with another texture. The limit of 512 ends the loop if that never happens.
    for (style.pixelSize = 300; other.texture == text.texture; ++style.pixelSize) {
        ASSERT_LT(style.pixelSize, 512) << "the page never fills";
        other = TextLayout("Milky Way", style).Glyphs();
        // Nine characters, but the space has no picture.
        ASSERT_EQ(other.glyphs.size(), 8u);
    }
    // `text` still refers to the old page, whose pixels must be as they were.
    EXPECT_EQ(Coverage(text), coverage);
    EXPECT_GT(Coverage(other), 8 * 1000);
    style.pixelSize = 100;
    // New requests go to the new page, also for a size that the old one had.
    EXPECT_EQ(TextLayout("Moon", style).Glyphs().texture, other.texture);
}

TEST_F(TextLayoutTest, ADamagedFontDrawsNoGiants) {
    std::string font = *Files::Read(Engine::Folders::Shipped() + "/Fonts/Symbols.ttf");
    const auto number = [&](std::size_t at) {
        std::size_t value = 0;
        // Font files put the highest byte first: 00 00 01 2C is 300. Without the cast, a byte from
        // 0x80 up could be negative and fill the higher bits.
        for (std::size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<std::uint8_t>(font[at + i]);
        return value;
    };
    // An entry in the font's table of contents is the tag, four bytes of checksum, then the offset
    // read here.
    const std::size_t head = number(font.find("head") + 8);
    font[head + 18] = 0;  // units in an em: 16 in place of a thousand or two
    font[head + 19] = 16;
    const TemporaryFolder folder;
    ASSERT_TRUE(Files::Write(folder / "damaged.ttf", font));
    const auto face = FontFace::Open(folder / "damaged.ttf", 0, {});
    ASSERT_TRUE(face);
    // At 16 units to the em, an outline 1000 units wide would come out 6250 pixels wide at size
    // 100.
    for (std::uint32_t glyph = 0; glyph < 10; ++glyph) EXPECT_LT(face->Draw(glyph, 100, 0).pixels.size(), 1000000u);
}

TEST_F(TextLayoutTest, ManyBracketsAreReadInOneGo) {
    std::string brackets;
    // None of these ever closes, so all 750000 characters stay text. Searching the rest again from
    // each bracket would take some 56 billion steps.
    for (int i = 0; i < 150000; ++i) brackets += "<size";
    EXPECT_EQ(ReadRichText(brackets, true, {}).characters.size(), brackets.size());
}

}  // namespace
}  // namespace Engine
