#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/text/RichText.h"

namespace Engine {

// A text as glyphs that follow one another without end: nothing here depends on size or width, and all lengths are in
// ems.
struct ShapedText {
    struct Glyph {
        const FontFace* face = nullptr;
        std::uint32_t id = 0;
        int character = 0;
        float x = 0;  // from the character's left edge
        float y = 0;  // above the base line
    };
    struct Character {
        float advance = 0;
        int span = 0;  // of `text`
        bool isSpace = false;
        bool isLineFeed = false;
        bool mayBeginLine = false;       // a word or an ideograph begins
        bool belongsToPrevious = false;  // shares its glyph
    };

    RichText text;
    std::vector<Character> characters;
    std::vector<Glyph> glyphs;
};

// Turns characters into glyphs. It remembers words, because most of a changing text stays.
class TextShaper {
public:
    // The language decides between forms of the same letter.
    explicit TextShaper(const std::string& language);
    ~TextShaper();

    ShapedText Shape(RichText text, const Font& font);

private:
    struct Run;
    struct Words;

    void Add(const Run& run, const std::u32string& text, ShapedText& result);

    std::unique_ptr<Words> words_;
};

}  // namespace Engine
