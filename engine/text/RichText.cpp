/*
 * Splits a text with tags into the characters that show, spans of equal look, and the place of
 * each character in the source. Reader goes through the text once with a stack of open tags, each
 * entry holding the complete look inside it, so that closing a tag just returns to the entry
 * below. Whatever does not form a proper tag stays in the text as it is. ReadColor serves the
 * color tag and can be called by itself.
 */
#include "engine/text/RichText.h"

#include <algorithm>
#include <charconv>
#include <cstdint>

#include "engine/base/Utf8.h"

namespace Engine {

namespace {

enum class Tag { Bold, Italic, Size, Color, Material };

struct TagForm {
    Tag tag;
    std::string_view opening;  // without a closing bracket where a value follows
    std::string_view closing;
};
constexpr TagForm kTags[] = {
    {Tag::Bold, "<b>", "</b>"},
    {Tag::Italic, "<i>", "</i>"},
    {Tag::Size, "<size", "</size>"},
    {Tag::Color, "<color", "</color>"},
    {Tag::Material, "<material", "</material>"},
};

struct NamedColor {
    std::string_view name;
    std::uint32_t rgb;
};
constexpr NamedColor kColors[] = {
    {"aqua", 0x00FFFF},     {"black", 0x000000},   {"blue", 0x0000FF},   {"brown", 0xA52A2A},  {"cyan", 0x00FFFF},
    {"darkblue", 0x0000A0}, {"fuchsia", 0xFF00FF}, {"green", 0x008000},  {"grey", 0x808080},   {"lightblue", 0xADD8E6},
    {"lime", 0x00FF00},     {"magenta", 0xFF00FF}, {"maroon", 0x800000}, {"navy", 0x000080},   {"olive", 0x808000},
    {"orange", 0xFFA500},   {"purple", 0x800080},  {"red", 0xFF0000},    {"silver", 0xC0C0C0}, {"teal", 0x008080},
    {"white", 0xFFFFFF},    {"yellow", 0xFFFF00},
};

// Red is the highest byte and alpha the lowest: 0xFF8000FF gives 1, about 0.5, 0 and 1.
Color FromBytes(std::uint32_t rgba) {
    const auto part = [&](int shift) { return static_cast<float>(rgba >> shift & 0xFF) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

// Of "<size=20>" the 20, also where it stands in quotes.
std::string_view ValueOf(std::string_view tag) {
    const std::size_t equals = tag.find('=');
    if (equals == std::string_view::npos) return {};
    // The tag ends with its bracket, so for "<size=20>", 9 long with the sign at 5, this takes 9 -
    // 5 - 2 = 2 characters from 6 on.
    std::string_view value = tag.substr(equals + 1, tag.size() - equals - 2);
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    return value;
}

class Reader {
public:
    // The lowest entry is the look of the whole text. Its tag means nothing, as TakeTag never
    // closes it.
    Reader(std::string_view text, FontStyle style) : text_(text) { open_.push_back({Tag::Bold, {.style = style}}); }

    // Places count code points of the source, tags included, with one more for the end: "<b>a</b>"
    // gives 3 for the letter and 8. The result is moved out, so a Reader serves for one call.
    RichText Read(bool hasTags) {
        result_.characters.reserve(text_.size());
        result_.places.reserve(text_.size() + 1);
        result_.spans.push_back(open_.back().look);
        int place = 0;
        for (std::size_t at = 0; at < text_.size();) {
            // A length of 0 leaves the bracket to be read as a character. TakeTag changes the
            // stack only when it returns more than that.
            const std::size_t tagEnd = at + (hasTags && text_[at] == '<' ? TakeTag(text_.substr(at)) : 0);
            if (at == tagEnd) {
                result_.characters += NextCodePoint(text_, at);
                result_.places.push_back(place++);
            }
            // A tag is passed by code points too, since its value may hold characters of several
            // bytes.
            for (; at < tagEnd; ++place) NextCodePoint(text_, at);
        }
        result_.places.push_back(place);
        return std::move(result_);
    }

private:
    struct Open {
        Tag tag;
        RichText::Span look;
    };

    // Tags are short. Without that limit, a text of many brackets would be searched to its end for each of them.
    static std::size_t Find(std::string_view rest, std::string_view end) {
        constexpr std::size_t kLongestTag = 1000;
        return rest.substr(0, kLongestTag).find(end);
    }

    // The length of the tag that the rest begins with, 0 for none.
    std::size_t TakeTag(std::string_view rest) {
        // Leaves no character behind; unclosed, it shows as text.
        if (rest.starts_with("<quad")) {
            const std::size_t end = Find(rest, "/>");
            if (end != std::string_view::npos) return end + 2;
        }
        for (const TagForm& form : kTags) {
            if (rest.starts_with(form.opening)) {
                const std::size_t end = Find(rest, ">");
                if (end == std::string_view::npos) return 0;
                Push(form.tag, ValueOf(rest.substr(0, end + 1)));
                return end + 1;
            }
            if (rest.starts_with(form.closing)) {
                // Only the innermost tag can be closed: in "<b><i>x</b>" the last tag shows as
                // text, and both styles go on.
                if (open_.size() < 2 || open_.back().tag != form.tag) return 0;
                open_.pop_back();
                Look(open_.back().look);
                return form.closing.size();
            }
        }
        return 0;
    }

    void Push(Tag tag, std::string_view value) {
        RichText::Span look = open_.back().look;
        if (tag == Tag::Bold) look.style.bold = true;
        if (tag == Tag::Italic) look.style.italic = true;
        if (tag == Tag::Color) {
            // An unknown color keeps the one around it, but the tag is still pushed so that its
            // closing tag finds a partner. Material changes no look and is pushed for the same
            // reason.
            if (const auto color = ReadColor(value)) look.color = color;
        }
        if (tag == Tag::Size) {
            int size = 0;
            // Digits at the front are enough: "20px" gives 20. Without any, or with a number too
            // large for an int, size stays 0 and the look keeps its own.
            std::from_chars(value.data(), value.data() + value.size(), size);
            if (size > 0) look.pixelSize = size;
        }
        open_.push_back({tag, look});
        Look(look);
    }

    void Look(RichText::Span look) {
        look.begin = static_cast<int>(result_.characters.size());
        // A span that has no characters yet is replaced: in "a<b><i>x" both tags begin at 1, and
        // only the look of the second remains. Read puts in a first span, so there is always one
        // to compare with. A tag at the very end leaves a last span without characters.
        if (result_.spans.back().begin == look.begin) result_.spans.pop_back();
        result_.spans.push_back(look);
    }

    std::string_view text_;
    std::vector<Open> open_;
    RichText result_;
};

}  // namespace

RichText ReadRichText(std::string_view text, bool hasTags, FontStyle style) {
    return Reader(text, style).Read(hasTags);
}

std::optional<Color> ReadColor(std::string_view text) {
    if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {
        std::uint32_t value = 0;
        const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
        // Every digit has to be read: "#12345G" stops early and is refused.
        if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
        // Six digits get full alpha below them: "#FF8000" becomes 0xFF8000FF.
        return FromBytes(text.size() == 9 ? value : value << 8 | 0xFF);
    }
    // Names must match exactly, in small letters.
    const auto named =
        std::find_if(std::begin(kColors), std::end(kColors), [&](const auto& c) { return c.name == text; });
    if (named == std::end(kColors)) return std::nullopt;
    return FromBytes(named->rgb << 8 | 0xFF);
}

}  // namespace Engine
