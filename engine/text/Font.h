#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Engine.h"

namespace Engine {

struct FontStyle {
    bool bold = false;
    bool italic = false;

    friend bool operator==(const FontStyle&, const FontStyle&) = default;
};

// A family of fonts. Characters that it lacks come from other families of the system, so that any script can stand in
// any text.
//
//   const Font& font = Global<Fonts>().Default();
//   const Font& other = Global<Fonts>().Find("Noto Sans");
class Font {
public:
    ~Font();
    Font(const Font&) = delete;

    // All figures take the same width, as in a table. Those of a time always do, so that a running clock stands still.
    bool HasEvenFigures() const { return hasEvenFigures_; }

    // From one line to the next, in whole pixels, and the part of it above the base line.
    int LineHeight(int pixelSize) const;
    int Ascent(int pixelSize) const;

    // The face that draws this character: the first one of the chain that has it, otherwise the family's own. Null only
    // on a machine without any font.
    const FontFace* FaceFor(char32_t character, FontStyle style) const;

private:
    friend class Fonts;
    struct Link;
    struct Chain;
    using Chains = std::array<std::unique_ptr<Chain>, 4>;  // by style

    Font(std::string family, std::shared_ptr<Chains> chains);
    Chain& ChainFor(FontStyle style) const;

    std::string family_;
    bool hasEvenFigures_ = false;
    std::shared_ptr<Chains> chains_;  // of the family
};

// All fonts: Global<Fonts>(). They stay as long as this does.
class Fonts {
public:
    static constexpr std::string_view kDefaultFamily = "Inter";

    Fonts();
    ~Fonts();

    const Font& Default() { return Find(kDefaultFamily); }
    // By the family's name, with ":tnum" behind it for even figures. One that the system lacks is logged once and
    // replaced.
    const Font& Find(std::string_view family);

    // Decides which regional forms Chinese characters take: "ja", "ko", "zh_TW", any other for the simplified ones.
    // Texts that are laid out already keep theirs.
    const std::string& Language() const { return language_; }
    void SetLanguage(std::string_view language);

    // The application's own symbols, "Fonts/Symbols", stand for some letters of rare alphabets: wherever such a letter
    // stands alone, in every font. Null for any other character.
    const FontFace* FaceOfSymbol(char32_t character);

private:
    friend class Font;
    struct System;

    const FontFace* Face(const std::string& file, int index, FontStyle missing);
    std::unique_ptr<Font::Chain> MakeChain(const Font& font, FontStyle style);

    std::unique_ptr<System> system_;  // goes last
    std::string language_ = "en";
    std::optional<const FontFace*> symbols_;
    std::map<std::string, std::unique_ptr<Font>, std::less<>> fonts_;
    std::map<std::string, std::unique_ptr<FontFace>> faces_;
};

}  // namespace Engine
