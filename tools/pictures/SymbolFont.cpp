/*
 * Builds a TrueType font in memory and writes it as one file. Each character of an icon becomes a
 * glyph whose traced outline consists of straight lines. The glyphs are sorted, packed into seven
 * tables and put behind a directory of names, checksums and places. A glyph's index in the sorted
 * list ties the tables together, so the list must not change once the tables are begun.
 */
#include "tools/pictures/SymbolFont.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>

#include "tools/pictures/Contours.h"
#include "tools/shared/Text.h"

namespace Pictures {
namespace {

constexpr int kEm = 2048;
constexpr float kSide = 24;
// The 24 points of an icon become 1.15 em: 1.15 * 2048 / 24 is about 98.13 units for a point.
// Around the midline of 737.28 that gives an ascent of 1914 and a descent of -440.
constexpr float kUnitsPerPoint = 1.15f * kEm / kSide;
constexpr float kMidline = 0.36f * kEm;  // half the height of capital letters above the base line
constexpr int kAdvance = static_cast<int>(kSide * kUnitsPerPoint);
constexpr int kAscent = static_cast<int>(kMidline + kSide / 2 * kUnitsPerPoint);
constexpr int kDescent = static_cast<int>(kMidline - kSide / 2 * kUnitsPerPoint);

// Numbers the way font files hold them: the high byte first.
class Bytes {
public:
    // Keeps the low 16 bits, so negative numbers come out in two's complement: -440 becomes FE 48.
    Bytes& Add16(int value) {
        text_.push_back(static_cast<char>(value >> 8));
        text_.push_back(static_cast<char>(value));
        return *this;
    }
    Bytes& Add32(std::uint32_t value) {
        return Add16(static_cast<int>(value >> 16)).Add16(static_cast<int>(value & 0xffff));
    }
    Bytes& Add(const std::string& text) {
        text_ += text;
        return *this;
    }
    Bytes& AddByte(int value) {
        text_.push_back(static_cast<char>(value));
        return *this;
    }
    // Fills up with zeros to a multiple of four: 5 bytes become 8, and 8 stay 8.
    Bytes& Pad() {
        text_.resize((text_.size() + 3) / 4 * 4);
        return *this;
    }
    const std::string& Text() const { return text_; }
    std::uint32_t Size() const { return static_cast<std::uint32_t>(text_.size()); }

private:
    std::string text_;
};

struct Glyph {
    char32_t character;
    std::string outline;  // empty for a glyph that shows nothing
    int left = 0;
    int points = 0;
    int contours = 0;
};

// Joins the contours into one list of points and keeps the index of the last point of each. The
// shape must give at least one point, because minmax needs a range that is not empty.
Glyph MakeGlyph(char32_t character, const Shape& shape) {
    struct Point {
        int x;
        int y;
    };
    std::vector<Point> points;
    std::vector<int> ends;
    for (const Contour& contour : Trace(shape, kSide)) {
        for (const Vector2 p : contour) {
            // Heights grow upwards in the font and downwards in the shape: y = 0 lands at 1915,
            // and y = 12 on the midline at 737.
            points.push_back({static_cast<int>(std::lround(p.x * kUnitsPerPoint)),
                              static_cast<int>(std::lround(kMidline + (kSide / 2 - p.y) * kUnitsPerPoint))});
        }
        ends.push_back(static_cast<int>(points.size()) - 1);
    }
    const auto [left, right] = std::ranges::minmax(points, {}, &Point::x);
    const auto [bottom, top] = std::ranges::minmax(points, {}, &Point::y);

    Bytes outline;
    outline.Add16(static_cast<int>(ends.size())).Add16(left.x).Add16(bottom.y).Add16(right.x).Add16(top.y);
    for (const int end : ends) outline.Add16(end);
    outline.Add16(0);  // no instructions
    constexpr int kOnCurve = 1;
    for (std::size_t i = 0; i < points.size(); ++i) outline.AddByte(kOnCurve);
    // Each coordinate is the step from the point before, even across contours, and the first one
    // counts from 0. The flags ask for no short form, so each step takes two bytes.
    for (std::size_t i = 0; i < points.size(); ++i) outline.Add16(points[i].x - (i > 0 ? points[i - 1].x : 0));
    for (std::size_t i = 0; i < points.size(); ++i) outline.Add16(points[i].y - (i > 0 ? points[i - 1].y : 0));
    return {character, outline.Pad().Text(), left.x, static_cast<int>(points.size()), static_cast<int>(ends.size())};
}

// One segment for each character, which is the simplest table that every reader knows.
std::string MakeCharacterMap(const std::vector<Glyph>& glyphs) {
    const int segments = static_cast<int>(glyphs.size());  // the first glyph has no character, but one segment ends all
    int power = 1;
    int steps = 0;
    for (; power * 2 <= segments; power *= 2) ++steps;
    Bytes table;
    // The length is 16 fixed bytes and 8 for each segment. With 5 segments it is 56, power is 4
    // and steps is 2, so the next four fields are 10, 8, 2 and 2.
    table.Add16(4).Add16(16 + 8 * segments).Add16(0);
    table.Add16(2 * segments).Add16(2 * power).Add16(steps).Add16(2 * (segments - power));
    // Readers search these ends by halving, so the glyphs must come sorted. A character has to fit
    // into 16 bits.
    for (int i = 1; i < segments; ++i) table.Add16(static_cast<int>(glyphs[static_cast<std::size_t>(i)].character));
    table.Add16(0xffff).Add16(0);
    for (int i = 1; i < segments; ++i) table.Add16(static_cast<int>(glyphs[static_cast<std::size_t>(i)].character));
    table.Add16(0xffff);
    for (int i = 1; i < segments; ++i) {
        // A reader adds this to the character modulo 65536 to get the glyph's index: U+E001 at
        // index 1 stores 8192, and 57345 + 8192 - 65536 is 1.
        table.Add16(i - static_cast<int>(glyphs[static_cast<std::size_t>(i)].character));
    }
    table.Add16(1);
    for (int i = 0; i < segments; ++i) table.Add16(0);
    // For Windows, Unicode.
    return Bytes().Add16(0).Add16(1).Add16(3).Add16(1).Add32(12).Add(table.Text()).Pad().Text();
}

std::map<std::string, std::string> MakeTables(const std::vector<Glyph>& glyphs) {
    Bytes outlines;
    Bytes places;
    Bytes metrics;
    int mostPoints = 0;
    int mostContours = 0;
    for (const Glyph& glyph : glyphs) {
        places.Add32(outlines.Size());
        outlines.Add(glyph.outline);
        metrics.Add16(kAdvance).Add16(glyph.left);
        mostPoints = std::max(mostPoints, glyph.points);
        mostContours = std::max(mostContours, glyph.contours);
    }
    // One place more than there are glyphs: the length of an outline is the distance to the next
    // place, which is 0 for an empty one.
    places.Add32(outlines.Size());
    const int count = static_cast<int>(glyphs.size());

    Bytes head;
    head.Add32(0x10000).Add32(0x10000).Add32(0).Add32(0x5F0F3CF5).Add16(0).Add16(kEm);
    head.Add32(0).Add32(0).Add32(0).Add32(0);  // made and changed at no particular time
    head.Add16(0).Add16(kDescent).Add16(kAdvance).Add16(kAscent).Add16(0).Add16(8).Add16(2).Add16(1).Add16(0);
    Bytes header;
    header.Add32(0x10000).Add16(kAscent).Add16(kDescent).Add16(0).Add16(kAdvance).Add16(0).Add16(0).Add16(kAdvance);
    header.Add16(1).Add16(0).Add16(0).Add32(0).Add32(0).Add16(0).Add16(count);
    Bytes most;
    most.Add32(0x10000).Add16(count).Add16(mostPoints).Add16(mostContours).Add16(0).Add16(0).Add16(2);
    for (int i = 0; i < 8; ++i) most.Add16(0);
    return {{"cmap", MakeCharacterMap(glyphs)}, {"glyf", outlines.Text()}, {"head", head.Pad().Text()},
            {"hhea", header.Pad().Text()},      {"hmtx", metrics.Text()},  {"loca", places.Text()},
            {"maxp", most.Pad().Text()}};
}

std::uint32_t Checksum(const std::string& table) {
    std::uint32_t sum = 0;
    for (std::size_t i = 0; i < table.size(); ++i) {
        // Adds up words of 32 bits, high byte first, and lets the sum wrap. Without the cast to
        // unsigned char, bytes from 0x80 up could count as negative.
        sum += static_cast<std::uint32_t>(static_cast<unsigned char>(table[i])) << (24 - i % 4 * 8);
    }
    return sum;
}

}  // namespace

void WriteSymbolFont(const std::string& file, const std::vector<Icon>& icons) {
    // Glyph 0 stands for characters that the font lacks. Its character 0 sorts it to the front.
    std::vector<Glyph> glyphs{{.character = 0}};
    for (const Icon& icon : icons) {
        for (const char32_t character : icon.characters) glyphs.push_back(MakeGlyph(character, icon.shape));
    }
    std::ranges::sort(glyphs, {}, &Glyph::character);

    const std::map<std::string, std::string> tables = MakeTables(glyphs);
    const auto count = static_cast<int>(tables.size());  // 7: the search in their list begins with 4
    Bytes font;
    font.Add32(0x10000).Add16(count).Add16(4 * 16).Add16(2).Add16((count - 4) * 16);
    // The first table begins behind 12 bytes of header and 16 for each entry, at 124 for seven
    // tables. The places hold only because both loops go through the map in the same order, and
    // the tables need no filling between them because each is a multiple of four bytes long.
    std::uint32_t place = 12 + 16 * static_cast<std::uint32_t>(count);
    for (const auto& [name, table] : tables) {
        const auto size = static_cast<std::uint32_t>(table.size());
        font.Add(name).Add32(Checksum(table)).Add32(place).Add32(size);
        place += size;
    }
    for (const auto& [name, table] : tables) font.Add(table);
    Tools::WriteFile(file, font.Text());
}

}  // namespace Pictures
