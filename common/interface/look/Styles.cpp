/*
 * Reads a JSON table into palette colours, alpha percentages and font sizes, and builds modes from
 * them whose entries hold finished values rather than tag names. Load fills the three tag tables
 * before the modes, because ReadEntry looks tags up in them, and links parents only once the modes
 * exist. Lookups go through CurrentMode, which is null unless the last load ran to its end, and
 * climb from the selected mode through its parents. Parents are plain pointers into modes_, which
 * hold because the nodes of a std::map do not move.
 */
#include "common/interface/look/Styles.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface {
namespace {

using Engine::Color;

constexpr Color kMissingColor{1, 235 / 255.0f, 4 / 255.0f, 1};
constexpr int kMissingFontSize = 100;

void Error(const std::string& what) {
    Engine::Log::Error("Styles Error: " + what);
}

// Numbers, texts that read as a whole number, and null, which counts as 0.
std::optional<int> ToInt(const Json& value) {
    if (value.is_null()) return 0;
    // Halves go to the even neighbour: 12.5 gives 12 and 13.5 gives 14.
    if (value.is_number()) return Engine::Truncate<int>(Engine::RoundHalfToEven(value.get<double>()));
    if (!value.is_string()) return std::nullopt;
    const auto& text = value.get_ref<const std::string&>();
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // Reading must reach the end of the text, so "12px" is refused although it starts with a
    // number; an empty text and a number too large for int are refused as well.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// Red, green, blue and alpha from 0 to 255.
std::optional<Color> LiteralColor(const Json& value) {
    if (!value.is_array() || value.size() != 4) return std::nullopt;
    float parts[4];
    for (std::size_t i = 0; i < 4; ++i) {
        // Only JSON integers pass: 51 becomes 0.2, while 51.0 makes the whole list no colour.
        if (!value[i].is_number_integer()) return std::nullopt;
        parts[i] = static_cast<float>(value[i].get<double>() / 255);
    }
    return Color{parts[0], parts[1], parts[2], parts[3]};
}

const Json* Section(const Json& table, const char* name) {
    // The result points into the table, which has to outlive it.
    const auto found = table.find(name);
    return found != table.end() && found->is_object() ? &*found : nullptr;
}

std::map<std::string, int> ReadNumbers(const Json& section) {
    std::map<std::string, int> numbers;
    for (const auto& [tag, value] : section.items()) {
        // A value that is no number is dropped without a line in the log, and its tag then counts
        // as unknown.
        if (const auto number = ToInt(value)) numbers[tag] = *number;
    }
    return numbers;
}

template <class T>
const T* Find(const std::map<std::string, T>& map, const std::string& key) {
    // Unlike operator[], this adds no entry for a missing key. The pointer stays good until that
    // entry is erased.
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

}  // namespace

// An entry of the mode itself hides the same key of its parents. For a key that nobody has, the
// recursion ends only because LinkParents keeps the chain free of loops.
const Color* Styles::Mode::FindColor(const std::string& key) const {
    const Color* own = Find(colors, key);
    return own || !parent ? own : parent->FindColor(key);
}

const int* Styles::Mode::FindFontSize(const std::string& key) const {
    const int* own = Find(fontSizes, key);
    return own || !parent ? own : parent->FindFontSize(key);
}

Styles::Styles() {
    // The table comes first, because SetCurrentModeTag refuses "normal" as long as nothing is
    // loaded.
    Load(StyleTablePath);
    SetCurrentModeTag("normal");
}

void Styles::Load(const std::string& fileName) {
    // Reset before anything can fail, so that each early return below leaves the styles unloaded
    // and lookups find nothing, even in sections that were already read.
    isLoaded_ = false;
    const auto text =
        Engine::Files::ReadText(Engine::Files::Join(Engine::Global<Engine::Folders>().ReadOnlyData(), fileName));
    if (!text || text->empty()) return Error("can't load");
    const Json table = ParseJson(*text);
    if (!table.is_object()) return Error("can't parse");
    if (!LoadColors(table)) return Error("can't load color tags");
    // The only section that may be absent: TaggedColor also takes percentages written as numbers.
    if (const Json* alpha = Section(table, "alpha")) alphaTags_ = ReadNumbers(*alpha);
    if (!LoadFontSizes(table)) return Error("can't load fontSize tags");
    if (!LoadModes(table)) return Error("can't load modes");
    isLoaded_ = true;
}

bool Styles::LoadColors(const Json& table) {
    const Json* colors = Section(table, "colors");
    if (!colors) return false;
    colorTags_.clear();
    for (const auto& [tag, value] : colors->items()) {
        if (const auto color = LiteralColor(value)) {
            colorTags_[tag] = *color;
        } else {
            // A bad colour costs only its own tag; the load goes on.
            Error("tag " + tag + " isn't color");
        }
    }
    return true;
}

bool Styles::LoadFontSizes(const Json& table) {
    const Json* sizes = Section(table, "fontSizes");
    if (sizes) fontSizeTags_ = ReadNumbers(*sizes);
    return sizes != nullptr;
}

bool Styles::LoadModes(const Json& table) {
    const Json* modes = Section(table, "modes");
    if (!modes) return false;
    modes_.clear();
    for (const auto& [name, entries] : modes->items()) {
        if (!entries.is_object()) continue;
        Mode& mode = modes_[name];
        for (const auto& [key, value] : entries.items()) {
            // The parent's name is no style entry; ReadEntry would look it up as a tag.
            if (key != "parent") ReadEntry(key, value, mode);
        }
    }
    // A second pass, so that a mode may name a parent that comes after it in the table.
    LinkParents(*modes);
    return true;
}

void Styles::LinkParents(const Json& modes) {
    for (const auto& [name, entries] : modes.items()) {
        if (!entries.is_object() || !entries.contains("parent") || !entries["parent"].is_string()) continue;
        const auto parentName = entries["parent"].get<std::string>();
        const Mode* parent = Find(modes_, parentName);
        if (!parent) {
            Error("parent " + parentName + " does not exist");
            continue;
        }
        Mode& mode = modes_[name];
        bool isAncestor = false;
        // Climbs from the wanted parent and looks for the mode itself. If A already inherits from
        // B, then B asking for A finds itself at the second step and is refused; a mode that names
        // itself is found at the first. Links made so far contain no loop, so the climb ends.
        for (const Mode* above = parent; above; above = above->parent) isAncestor |= above == &mode;
        if (isAncestor) {
            Error("parent " + parentName + " inherits from " + name);
        } else {
            mode.parent = parent;
        }
    }
}

// ["palette tag", "alpha tag" or percentage]
std::optional<Color> Styles::TaggedColor(const Json& list) const {
    if (list.size() < 2 || !list[0].is_string()) return std::nullopt;
    const Color* color = Find(colorTags_, list[0].get<std::string>());
    const int* named = list[1].is_string() ? Find(alphaTags_, list[1].get<std::string>()) : nullptr;
    // A text that is no alpha tag may still be a percentage, such as "50".
    const std::optional<int> percentage = named ? *named : ToInt(list[1]);
    if (!color || !percentage) return std::nullopt;
    // The percentage scales the alpha that the palette colour already has: 0.8 with 50 gives 0.4.
    return color->WithAlpha(color->a * static_cast<float>(*percentage) / 100);
}

void Styles::ReadEntry(const std::string& key, const Json& value, Mode& mode) const {
    if (value.is_array()) {
        // The two forms cannot be confused: a list of four numbers fails here at its first
        // element, which has to be a text, and goes on to LiteralColor.
        auto color = TaggedColor(value);
        if (!color) color = LiteralColor(value);
        if (color) {
            mode.colors[key] = *color;
        } else {
            Error("color tag " + key + " isn't tag or color");
        }
    } else if (const auto size = ToInt(value)) {
        // Taken before any tag is looked up, so "14" is the size 14 even if a tag has that name,
        // and null is the size 0.
        mode.fontSizes[key] = *size;
    } else if (!value.is_string()) {
        Error("color tag " + key + " isn't tag or color");
    } else {
        const auto tag = value.get<std::string>();
        // Font sizes are searched before colours, so a tag that is in both tables gives a size.
        if (const int* fontSize = Find(fontSizeTags_, tag)) {
            mode.fontSizes[key] = *fontSize;
        } else if (const Color* color = Find(colorTags_, tag)) {
            mode.colors[key] = *color;
        } else {
            Error("there isn't tag " + tag);
        }
    }
}

void Styles::SetCurrentModeTag(const std::string& name) {
    // Selecting the current mode again does not raise the event.
    if (name == currentMode_) return;
    if (!isLoaded_ || !Find(modes_, name)) return Error("mode " + name + " not loaded");
    // Stored before the event, so that handlers which ask for styles already get those of the new
    // mode.
    currentMode_ = name;
    OnModeChanged();
}

const Styles::Mode* Styles::CurrentMode() const {
    // Looked up by name at each call, so no pointer into modes_ is left behind when a new load
    // clears it.
    return isLoaded_ ? Find(modes_, currentMode_) : nullptr;
}

std::optional<Color> Styles::FindColor(const std::string& key) const {
    const Mode* mode = CurrentMode();
    const Color* color = mode ? mode->FindColor(key) : nullptr;
    return color ? std::optional(*color) : std::nullopt;
}

Color Styles::ColorByKey(const std::string& key, const std::string& defaultKey) const {
    if (const auto color = FindColor(key)) return *color;
    if (const auto color = FindColor(defaultKey)) return *color;
    // Without a current mode this stays silent, or one failed load would add a line for each
    // lookup.
    if (CurrentMode()) Error("color tag " + key + " not exist");
    return kMissingColor;
}

int Styles::FontSizeByKey(const std::string& key) const {
    const Mode* mode = CurrentMode();
    const int* size = mode ? mode->FindFontSize(key) : nullptr;
    // Calling an empty std::function throws, hence the test.
    if (size) return FontSizeModifier ? FontSizeModifier(key, *size) : *size;
    if (mode) Error("font tag " + key + " not exist");
    return kMissingFontSize;
}

void Styles::CompareModes(const std::string& first, const std::string& second) const {
    for (const std::string& name : {first, second}) {
        // Both names are checked before the comparison, because at() below throws for a missing
        // one.
        if (!Find(modes_, name)) return Error("mode " + name + " not exist");
    }
    const auto report = [this](const std::string& name, const std::string& otherName) {
        const Mode& other = modes_.at(otherName);
        // Lists only the entries of the mode itself, but searches the other mode together with its
        // parents, so a tag that the other one inherits is not reported.
        for (const auto& [tag, color] : modes_.at(name).colors) {
            if (!other.FindColor(tag)) Error("color " + tag + " does not exist in " + otherName);
        }
        for (const auto& [tag, size] : modes_.at(name).fontSizes) {
            if (!other.FindFontSize(tag)) Error("font size " + tag + " does not exist in " + otherName);
        }
    };
    report(first, second);
    report(second, first);
}

}  // namespace Tovu::Interface
