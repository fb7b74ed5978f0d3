/*
 * Holds Bidi against the test data published with the Unicode standard, then checks the conversion
 * of whole texts and the errors for bad input. Both published files are read line by line: a line
 * becomes classes, brackets and bracket values, a Bidi is made of them, and Agrees compares its
 * levels and order with the expected ones. In the character file, lines with cases that Bidi
 * treats more simply are passed over first. Each of the two tests also counts its comparisons,
 * since an absent file would otherwise pass with nothing compared.
 */
#include "common/foundation/scripts/Bidi.h"

#include <unicode/uchar.h>

#include <algorithm>
#include <charconv>
#include <fstream>
#include <sstream>

#include "common/foundation/scripts/BidiConvert.h"
#include "common/foundation/test/Fixture.h"
#include "engine/base/Utf8.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu {
namespace {

// The package unicode-data has the standard's own tests.
constexpr const char* kPublished = "/usr/share/unicode/";
constexpr int kRemoved = -1;  // a character that the standard gives no level, "x"

// An empty field at the very end is lost, as getline finds nothing after the last separator:
// "a;b;" gives two fields, not three.
std::vector<std::string> Fields(const std::string& line, char separator) {
    std::vector<std::string> fields;
    std::istringstream stream(line);
    for (std::string field; std::getline(stream, field, separator);) fields.push_back(field);
    return fields;
}

std::vector<int> Numbers(const std::string& text, int base = 10) {
    std::vector<int> numbers;
    std::istringstream stream(text);
    for (std::string word; stream >> word;) {
        // from_chars leaves the number alone when it can't read the word, so an "x" stays
        // kRemoved: "x 0 1" becomes -1, 0, 1.
        int number = kRemoved;
        std::from_chars(word.data(), word.data() + word.size(), number, base);
        numbers.push_back(number);
    }
    return numbers;
}

// Whether levels and order are as published, without the characters that have none.
bool Agrees(const Bidi& paragraph, std::size_t length, const std::vector<int>& levels, const std::vector<int>& order) {
    // One break at the very end makes the whole paragraph a single line, which is how the expected
    // results are given.
    const std::vector lineBreaks{length};
    const std::vector<BidiLevel> found = paragraph.GetLevels(lineBreaks);
    std::vector<int> seen;
    for (const std::size_t place : paragraph.GetReordering(lineBreaks)) {
        // The published order leaves out characters without a level, so they are dropped here
        // before the comparison. This needs an entry in levels for each place up to length.
        if (levels[place] != kRemoved) seen.push_back(static_cast<int>(place));
    }
    for (std::size_t i = 0; i < length; ++i) {
        if (levels[i] != kRemoved && levels[i] != found[i]) return false;
    }
    return seen == order;
}

// Four rare cases are simpler here: an override leaves isolate controls and brackets what they are, an accent does not
// turn with the bracket below it, and more than 63 brackets may be open.
bool LeavesTheStandard(const std::vector<BidiClass>& types, const std::vector<BracketType>& brackets) {
    if (std::ranges::count(brackets, BracketType::Opening) > 63) return true;
    bool isOverridden = false;
    bool isOnBracket = false;
    for (std::size_t i = 0; i < types.size(); ++i) {
        const bool isBracket = brackets[i] != BracketType::None;
        // Relies on the isolate controls being the last values of BidiClass, from LRI on.
        const bool isIsolate = types[i] >= BidiClass::LRI;
        // Never cleared, not even by a PDF: one override makes a bracket or isolate control at any
        // later place enough to skip the line.
        isOverridden |= types[i] == BidiClass::LRO || types[i] == BidiClass::RLO;
        if (isOverridden && (isBracket || isIsolate)) return true;
        if (isOnBracket && types[i] == BidiClass::NSM) return true;
        // A BN between a bracket and an accent doesn't part them, so the flag outlives it.
        if (types[i] != BidiClass::BN) isOnBracket = isBracket;
    }
    return false;
}

TEST(Bidi, OrdersClassesAsPublished) {
    // The place of a name here is taken as its BidiClass value, so this order must be that of the
    // enum.
    const std::vector<std::string> names{"L",  "LRE", "LRO", "R", "AL", "RLE", "RLO", "PDF", "EN",  "ES",  "ET", "AN",
                                         "CS", "NSM", "BN",  "B", "S",  "WS",  "ON",  "LRI", "RLI", "FSI", "PDI"};
    std::ifstream file(std::string(kPublished) + "BidiTest.txt");
    std::vector<int> levels;
    std::vector<int> order;
    int checked = 0;
    int wrong = 0;
    for (std::string line; std::getline(file, line);) {
        // Expected levels and order stand on lines of their own and hold for all the data lines
        // after them until the next such line.
        if (line.starts_with("@Levels:")) levels = Numbers(line.substr(8));
        if (line.starts_with("@Reorder:")) order = Numbers(line.substr(9));
        const std::size_t end = line.find(';');
        if (end == line.npos || line[0] == '#' || line[0] == '@') continue;
        std::vector<BidiClass> types;
        std::istringstream words(line.substr(0, end));
        for (std::string word; words >> word;) {
            // A name that isn't in the list would become 23, one past the last class, which Bidi
            // refuses with an exception.
            types.push_back(static_cast<BidiClass>(std::ranges::find(names, word) - names.begin()));
        }
        const std::vector brackets(types.size(), BracketType::None);
        const std::vector values(types.size(), U' ');
        // The digit is a set of bits for the paragraph directions to try: 1 for a direction found
        // from the text, 2 for left to right, 4 for right to left. A 7 thus gives three checks, a
        // 3 the first two.
        const int directions = Numbers(line.substr(end + 1), 16)[0];
        for (const auto& [bit, level] :
             {std::pair{1, Bidi::kImplicitEmbeddingLevel}, {2, BidiLevel{0}}, {4, BidiLevel{1}}}) {
            if (!(directions & bit)) continue;
            ++checked;
            if (Agrees(Bidi(types, brackets, values, level), types.size(), levels, order)) continue;
            // The first 19 failures are printed; the rest are just counted, so that a broken rule
            // doesn't flood the log.
            if (++wrong < 20) ADD_FAILURE() << line << " at level " << int{level};
        }
    }
    EXPECT_GT(checked, 700000);
    EXPECT_EQ(wrong, 0);
}

TEST(Bidi, OrdersCharactersAsPublished) {
    std::ifstream file(std::string(kPublished) + "BidiCharacterTest.txt");
    const BidiCharmap charmap(Engine::Files::Read(Engine::Folders::Shipped() + "/unicodesym.txt").value());
    int checked = 0;
    int wrong = 0;
    for (std::string line; std::getline(file, line);) {
        const std::vector<std::string> fields = Fields(line, ';');
        if (fields.size() != 5 || line[0] == '#') continue;
        std::u32string text;
        std::vector<BracketType> brackets;
        std::vector<char32_t> values;
        for (const int c : Numbers(fields[0], 16)) {
            text += static_cast<char32_t>(c);
            const int type = u_getIntPropertyValue(c, UCHAR_BIDI_PAIRED_BRACKET_TYPE);
            // ICU numbers the closing bracket before the opening one, so its values can't be cast
            // directly.
            brackets.push_back(static_cast<BracketType>(type == U_BPT_OPEN ? 1 : type == U_BPT_CLOSE ? 2 : 0));
            // Both brackets of a pair must carry the same value to be matched, so a closing one is
            // given its opener: ")" gets "(".
            UChar32 opener = type == U_BPT_CLOSE ? u_getBidiPairedBracket(c) : c;
            if (opener == 0x2329) opener = 0x3008;  // two names of one bracket
            values.push_back(static_cast<char32_t>(opener));
        }
        const std::vector<BidiClass> types = charmap.GetCodes(text);
        if (LeavesTheStandard(types, brackets)) continue;
        ++checked;
        // The file writes 0, 1, or 2 for a direction found from the text. The number is passed on
        // as it stands, so it must mean the same to Bidi.
        const Bidi paragraph(types, brackets, values, static_cast<BidiLevel>(Numbers(fields[1])[0]));
        if (paragraph.GetBaseLevel() == Numbers(fields[2])[0] &&
            Agrees(paragraph, text.size(), Numbers(fields[3]), Numbers(fields[4]))) {
            continue;
        }
        if (++wrong < 40) ADD_FAILURE() << line;
    }
    EXPECT_GT(checked, 90000);
    EXPECT_EQ(wrong, 0);
}

class BidiConvertTest : public ServicesTest {};

// Right-to-left letters as capitals, so that the order can be read here.
std::string Shown(std::string_view text) {
    std::u32string letters;
    for (const char c : text) letters += static_cast<char32_t>(c >= 'A' && c <= 'Z' ? U'א' + (c - 'A') : c);
    std::string shown;
    for (const char32_t c : Engine::ToCodePoints(BidiConvert::Instance().Convert(Engine::ToUtf8(letters)))) {
        // Takes the offset from alef back to a capital; digits, spaces and signs pass through
        // unchanged.
        Engine::AppendUtf8(shown, c >= U'א' && c <= U'ת' ? c - U'א' + U'A' : c);
    }
    return shown;
}

TEST_F(BidiConvertTest, EachParagraphHasItsOwnDirection) {
    const struct {
        const char* text;
        const char* shown;
    } cases[] = {{"", ""},
                 {"plain", "plain"},
                 {"ABC", "CBA"},
                 {"say ABC twice", "say CBA twice"},
                 {"AB 12.50 CD", "DC 12.50 BA"},
                 {"a (AB) b", "a (BA) b"},
                 {"AB) a", "a )BA"},
                 {"ABC def\nabc DEF\n\nAB", "def CBA\nabc FED\n\nBA"},
                 {"AB c\r\nDE f\r", "c BA\r\nf ED\r"}};
    for (const auto& [text, shown] : cases) EXPECT_EQ(Shown(text), shown) << text;
    EXPECT_EQ(BidiConvert::Instance().Convert("אב\u2029גד"), "בא\u2029דג");
    EXPECT_EQ(BidiConvert::Instance().Convert("\u202Eab🌌"), "\u202E🌌ba");
}

TEST_F(BidiConvertTest, AMissingOrCutTableIsSaid) {
    EXPECT_THROW(BidiCharmap("abcd"), std::runtime_error);
    EXPECT_THROW(BidiBracketMap(""), std::runtime_error);
    // The folder is changed before this test first asks for the instance, which throws when its
    // tables can't be read.
    Engine::Global<Engine::Folders>().SetReadOnlyData(data_ / "none");
    EXPECT_THROW(BidiConvert::Instance(), std::runtime_error);
}

TEST(Bidi, SaysWhatIsWrong) {
    // Gives the text of an invalid_argument, or "" if nothing is thrown. An exception of another
    // type passes through and fails the test.
    const auto message = [](auto&& work) -> std::string {
        try {
            work();
        } catch (const std::invalid_argument& error) {
            return error.what();
        }
        return "";
    };
    using enum BidiClass;
    const std::vector none(3, BracketType::None);
    const std::vector values(3, U'a');
    const auto make = [&](const std::vector<BidiClass>& types, BidiLevel level = 0) {
        return message([&] { Bidi(types, none, values, level); });
    };
    // A paragraph separator may stand last, as in {L, L, B} below, but nowhere earlier. Indexes in
    // the messages count from 0.
    EXPECT_EQ(make({L, B, L}), "B type before end of paragraph at index: 1");
    EXPECT_EQ(make({L, L, static_cast<BidiClass>(23)}), "illegal type value at 2: 23");
    EXPECT_EQ(make({L, L, B}, 3), "illegal paragraph embedding level: 3");
    EXPECT_EQ(make({L, L}), "pairTypes is different length from types");

    const Bidi bidi(std::vector{L, R, R}, none, values);
    const auto breakAt = [&](const std::vector<std::size_t>& ends) {
        return message([&] { bidi.GetReordering(ends); });
    };
    // Breaks must rise strictly, so the second 2 is refused, and the last one must equal the
    // length of the text.
    EXPECT_EQ(breakAt({2, 2, 3}), "bad linebreak: 2 at index: 1");
    EXPECT_EQ(breakAt({1}), "last linebreak must be at 3");
    // As a single line L, R, R would be shown as 0, 2, 1. The break after 2 puts each R on a line
    // of its own, so nothing is left to turn.
    EXPECT_EQ(bidi.GetReordering(std::vector<std::size_t>{2, 3}), (std::vector<std::size_t>{0, 1, 2}));
}

}  // namespace
}  // namespace Tovu
