/*
 * Finds the font faces for a text with Fontconfig and keeps them. A font asks for a chain, a list
 * of font files in order of preference, once for each style; a character then takes the first face
 * in it that has it. Files are opened only when a character needs them, and the opened faces
 * belong to Fonts, which shares them among chains. A change of language empties the chains but
 * keeps the faces, because the language affects only the order of preference.
 */
#include "engine/text/Font.h"

#include <fmt/format.h>
#include <fontconfig/fontconfig.h>

#include <algorithm>
#include <vector>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Resources.h"
#include "engine/math/Rounding.h"
#include "engine/text/FontFace.h"

namespace Engine {

namespace {

struct Destroy {
    void operator()(FcPattern* pattern) const { FcPatternDestroy(pattern); }
    void operator()(FcFontSet* set) const { FcFontSetDestroy(set); }
    void operator()(FcConfig* config) const { FcConfigDestroy(config); }
};
using Pattern = std::unique_ptr<FcPattern, Destroy>;
using FontSet = std::unique_ptr<FcFontSet, Destroy>;

const FcChar8* Utf8(const char* text) {
    return reinterpret_cast<const FcChar8*>(text);
}

// As Fontconfig itself compares: some releases of a family are called "Semi Bold", others "SemiBold".
bool HasFamily(FcPattern* pattern, std::string family) {
    std::erase(family, ' ');
    FcChar8* name = nullptr;
    // A pattern can carry several family names, so each is compared until the index runs out.
    for (int i = 0; FcPatternGetString(pattern, FC_FAMILY, i, &name) == FcResultMatch; ++i) {
        std::string own = reinterpret_cast<const char*>(name);
        std::erase(own, ' ');
        if (FcStrCmpIgnoreCase(Utf8(own.c_str()), Utf8(family.c_str())) == 0) return true;
    }
    return false;
}

// Chinese, Japanese and Korean share code points but draw many of them differently, so the
// language picks the family. Any other language, "en" too, gets the simplified Chinese one.
const char* ChineseFamily(std::string_view language) {
    if (language.starts_with("ja")) return "Noto Sans CJK JP";
    if (language.starts_with("ko")) return "Noto Sans CJK KR";
    if (language == "zh_TW" || language == "zh_HK") return "Noto Sans CJK TC";
    return "Noto Sans CJK SC";
}

}  // namespace

// A face that is opened when its first character is needed.
struct Font::Link {
    std::string file;
    int index = 0;
    // The parts of the wanted style that this file does not offer.
    FontStyle missing;
    std::shared_ptr<FcCharSet> characters;
    // Not owned: Fonts keeps the face.
    const FontFace* face = nullptr;
    bool isOpened = false;

    const FontFace* Open() {
        if (!isOpened) face = Global<Fonts>().Face(file, index, missing);
        // Set after a failure too, so a file that cannot be read is not tried at each character.
        isOpened = true;
        return face;
    }
};

struct Font::Chain {
    std::vector<Link> links;
};

Font::Font(std::string family, std::shared_ptr<Chains> chains)
    : family_(std::move(family)), chains_(std::move(chains)) {}
Font::~Font() = default;

Font::Chain& Font::ChainFor(FontStyle style) const {
    // The style is the index: regular 0, bold 1, italic 2, both 3. An empty slot is filled at its
    // first use.
    std::unique_ptr<Chain>& chain = (*chains_)[(style.bold ? 1u : 0u) + (style.italic ? 2u : 0u)];
    if (!chain) chain = Global<Fonts>().MakeChain(*this, style);
    return *chain;
}

const FontFace* Font::FaceFor(char32_t character, FontStyle style) const {
    std::vector<Link>& chain = ChainFor(style).links;
    for (Link& link : chain) {
        // The character set is known without opening the file, so files that lack the character
        // stay closed.
        if (link.characters && !FcCharSetHasChar(link.characters.get(), character)) continue;
        const FontFace* face = link.Open();
        if (face && (link.characters || face->Has(character))) return face;
    }
    // No file has the character. The first face that opens stands in, so null means that none can
    // be opened at all.
    for (Link& link : chain) {
        if (const FontFace* face = link.Open()) return face;
    }
    return nullptr;
}

int Font::LineHeight(int pixelSize) const {
    // The face for a space in the regular style speaks for the whole font, so lines are equally
    // high in bold and italic.
    const FontFace* face = FaceFor(U' ', {});
    if (!face || pixelSize <= 0) return 0;
    // The measures are fractions of the font size: a sum of 1.21 at 16 pixels gives 19.36, so 19.
    return Truncate<int>(
        RoundHalfUp((face->Ascent() + face->Descent() + face->LineGap()) * static_cast<float>(pixelSize)));
}

int Font::Ascent(int pixelSize) const {
    const FontFace* face = FaceFor(U' ', {});
    if (!face || pixelSize <= 0) return 0;
    // Half of the line gap goes above the letters; the other half remains below.
    return Truncate<int>(RoundHalfUp((face->Ascent() + face->LineGap() / 2) * static_cast<float>(pixelSize)));
}

// What the system knows of its fonts.
struct Fonts::System {
    std::unique_ptr<FcConfig, Destroy> config{FcInitLoadConfigAndFonts()};
};

Fonts::Fonts() : system_(std::make_unique<System>()) {}
Fonts::~Fonts() = default;

const Font& Fonts::Find(std::string_view family) {
    const auto found = fonts_.find(family);
    if (found != fonts_.end()) return *found->second;
    // Copied before the suffix is cut off: "Inter:tnum" is stored under its full name, apart from
    // "Inter", but shares the chains of "Inter", since both use the same files.
    std::string name(family);
    constexpr std::string_view kEvenFigures = ":tnum";
    const bool isEven = family.ends_with(kEvenFigures);
    if (isEven) family.remove_suffix(kEvenFigures.size());
    std::unique_ptr<Font> font(
        new Font(std::string(family), isEven ? Find(family).chains_ : std::make_shared<Font::Chains>()));
    font->hasEvenFigures_ = isEven;
    return *fonts_.emplace(std::move(name), std::move(font)).first->second;
}

void Fonts::SetLanguage(std::string_view language) {
    if (language == language_) return;
    language_ = language;
    // Empties the shared chains in place, so fonts that share them all see the change. They are
    // built again at the next use.
    for (auto& [name, font] : fonts_) *font->chains_ = {};
}

const FontFace* Fonts::Face(const std::string& file, int index, FontStyle missing) {
    // The missing style is part of the key, because the same file opened for another one is
    // another face.
    const std::string key = fmt::format("{}:{}:{}:{}", file, index, missing.bold, missing.italic);
    const auto found = faces_.find(key);
    if (found != faces_.end()) return found->second.get();
    std::unique_ptr<FontFace> face = FontFace::Open(file, index, missing);
    if (!face) Log::Warning(fmt::format("Fonts.Face: \"{}\" cannot be read as a font", file));
    // A null face is kept as well, so the warning comes once and the file is not read again.
    return faces_.emplace(key, std::move(face)).first->second.get();
}

const FontFace* Fonts::FaceOfSymbol(char32_t character) {
    // Two levels: no value means not looked up yet, a null inside means looked up and not found.
    if (!symbols_) {
        const std::string* file = Global<Resources>().Find("Fonts/Symbols", "ttf");
        symbols_ = file ? Face(*file, 0, {}) : nullptr;
    }
    return *symbols_ && (*symbols_)->Has(character) ? *symbols_ : nullptr;
}

std::unique_ptr<Font::Chain> Fonts::MakeChain(const Font& font, FontStyle style) {
    auto result = std::make_unique<Font::Chain>();
    std::vector<Font::Link>& chain = result->links;
    const Pattern wanted(FcPatternCreate());
    const std::string& family = font.family_;
    // The order is the preference: the wanted family first, then the fallbacks.
    for (const char* name :
         {family.c_str(), kDefaultFamily.data(), "Noto Sans", "Noto Sans Armenian", ChineseFamily(language_)}) {
        FcPatternAddString(wanted.get(), FC_FAMILY, Utf8(name));
    }
    // Other scripts are as heavy as "Inter Semi Bold".
    const bool isBold = style.bold || family.ends_with("Bold");
    FcPatternAddInteger(wanted.get(), FC_WEIGHT, isBold ? FC_WEIGHT_DEMIBOLD : FC_WEIGHT_REGULAR);
    FcPatternAddInteger(wanted.get(), FC_SLANT, style.italic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
    std::string language = language_;
    // Fontconfig writes language tags with a hyphen: "zh_TW" becomes "zh-TW".
    std::replace(language.begin(), language.end(), '_', '-');
    FcPatternAddString(wanted.get(), FC_LANG, Utf8(language.c_str()));
    // Both substitutions complete the pattern and have to come before the sorting, which relies on
    // them.
    FcConfigSubstitute(system_->config.get(), wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult outcome = FcResultMatch;
    // FcTrue leaves out fonts that add no characters to those before them, which keeps the chain
    // short.
    const FontSet fonts(FcFontSort(system_->config.get(), wanted.get(), FcTrue, nullptr, &outcome));

    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        FcPattern* found = fonts->fonts[i];
        FcBool isScalable = FcFalse;
        FcBool hasColors = FcFalse;
        FcPatternGetBool(found, FC_SCALABLE, 0, &isScalable);
        FcPatternGetBool(found, FC_COLOR, 0, &hasColors);
        FcChar8* file = nullptr;
        FcCharSet* characters = nullptr;
        if (!isScalable || hasColors || FcPatternGetString(found, FC_FILE, 0, &file) != FcResultMatch ||
            FcPatternGetCharSet(found, FC_CHARSET, 0, &characters) != FcResultMatch) {
            continue;
        }
        // Only the first usable font shows whether the family exists, and only the regular style
        // warns, so bold and italic do not repeat it.
        if (chain.empty() && style == FontStyle{} && !HasFamily(found, family)) {
            FcChar8* name = nullptr;
            FcPatternGetString(found, FC_FAMILY, 0, &name);
            Log::Warning(fmt::format("Fonts.Find: there is no font family \"{}\", \"{}\" takes its place", family,
                                     reinterpret_cast<const char*>(name)));
        }
        Font::Link link{.file = reinterpret_cast<const char*>(file)};
        int weight = 0;
        int slant = 0;
        FcPatternGetInteger(found, FC_INDEX, 0, &link.index);
        FcPatternGetInteger(found, FC_WEIGHT, 0, &weight);
        FcPatternGetInteger(found, FC_SLANT, 0, &slant);
        // Demibold counts as bold enough: bold wanted and regular found (80 < 180) means bold is
        // missing. An oblique font passes for italic.
        link.missing = {style.bold && weight < FC_WEIGHT_DEMIBOLD, style.italic && slant == FC_SLANT_ROMAN};
        // Takes a reference of its own, since the font set is released when this method ends and
        // the link lives on.
        link.characters.reset(FcCharSetCopy(characters), FcCharSetDestroy);
        chain.push_back(std::move(link));
    }
    // With an empty chain FaceFor returns null, and the line height and ascent are 0.
    if (chain.empty()) Log::Error("Fonts.Find: this machine has no fonts, so there will be no texts");
    return result;
}

}  // namespace Engine
