/*
 * Turns a text catalogue of places into two binary files and reads those back. LoadDataText
 * filters the lines, numbers the categories and sorts both lists; ConvertDataTextToBinary writes
 * the result, and LoadDataBinary loads it through ReadFeatures and ReadCategories. The field
 * readers cut what they read off the front of the line, so they must be called in the order of the
 * columns. Files that can't be read or written and fields that don't parse end in a runtime_error.
 */
#include "sky/render/atlas/LocationConverter.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <stdexcept>

#include "common/foundation/basics/Extensions.h"
#include "engine/base/Global.h"
#include "engine/base/Utf8.h"
#include "engine/files/Bytes.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "mathlib/MathEx.h"

namespace Tovu::Sky::Atlas {

namespace Files = Engine::Files;
using Engine::AppendRaw;
using Engine::AppendText;

namespace {

constexpr float kLabelBelow = 0.4f;  // degrees from a place to what `loc` points to
constexpr std::string_view kSatelliteFeature = "SF";

std::string Read(const std::string& path) {
    auto content = Files::Read(path);
    if (!content) throw std::runtime_error("cannot read " + path);
    return *std::move(content);
}

void Write(const std::string& path, std::string_view content) {
    if (!Files::Write(path, content)) throw std::runtime_error("cannot write " + path);
}

std::string_view TakeLine(std::string_view& text) {
    const std::string_view line = text.substr(0, text.find('\n'));
    // Skips the line break as well. The last line may have none, and the minimum keeps the cut
    // within the text.
    text.remove_prefix(std::min(line.size() + 1, text.size()));
    return line.ends_with('\r') ? line.substr(0, line.size() - 1) : line;
}

float ToNumber(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    // from_chars ignores the locale and accepts no blanks in front, hence the trimming above. The
    // whole text must be used up: "12 km" throws.
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) {
        throw std::runtime_error("no number: " + std::string(text));
    }
    return number;
}

// "Crater, craters" is a crater's, and all of them are "Craters". Other texts are names already.
std::string CategoryName(std::string_view text) {
    constexpr std::string_view kBetween = ", ";
    std::vector<std::string_view> parts;
    for (std::size_t begin = 0; begin <= text.size();) {
        // Behind the last part nothing is found, so the end is that of the text, and the next
        // begin lies beyond it and ends the loop.
        const std::size_t end = std::min(text.find(kBetween, begin), text.size());
        if (end > begin) parts.push_back(text.substr(begin, end - begin));
        begin = end + kBetween.size();
    }
    // Exactly two parts are taken for singular and plural; one part, or three, leave the text as
    // it is.
    if (parts.size() != 2) return std::string(text);
    std::size_t first = 0;
    // Moves past the first code point, so that a letter of several bytes is capitalized as a
    // whole.
    Engine::NextCodePoint(parts[1], first);
    return InCapitals(parts[1].substr(0, first)) + std::string(parts[1].substr(first));
}

// "Tycho B" behind "Tycho".
bool IsLetterOf(const std::string& name, const std::string& before) {
    // With equal names this reads the string's closing zero, which is allowed and no blank. The
    // length counts code points, so an accented letter is one: "Tycho B" has 5 + 2, "Tycho Brahe"
    // has more and stays a place of its own.
    return name.starts_with(before) && name[before.size()] == ' ' &&
           Engine::ToCodePoints(name).size() == Engine::ToCodePoints(before).size() + 2;
}

struct Line {
    // These statements follow the columns of the file and can't change places, since each takes
    // its field off the line.
    explicit Line(std::string_view line) {
        feature.name = LocationConverter::GetQuotedString(line);
        feature.realSize = LocationConverter::GetFloat(line);
        feature.lat = LocationConverter::GetFloat(line);
        feature.lon = LocationConverter::GetFloat(line);
        category = CategoryName(LocationConverter::GetQuotedString(line));
        code = LocationConverter::GetUnquotedString(line);
        status = LocationConverter::GetQuotedString(line);
        // Only loc moves south, which puts the name under its place: latitude 10 points to 9.6,
        // while lat stays 10.
        feature.loc = Engine::Vector3(MathLib::MathEx::LonLatDegToDecart(feature.lon, feature.lat - kLabelBelow));
        feature.drawSize = 0;
    }
    bool Counts(float minSize) const {
        return feature.realSize >= minSize && status == "Approved" && code != kSatelliteFeature;
    }

    FeatureData feature;
    std::string category;
    std::string code;
    std::string status;
};

template <class Record, class ReadRecord>
std::vector<Record> ReadList(std::string_view bytes, std::size_t leastSize, const ReadRecord& read) {
    Engine::ByteReader reader{bytes};
    const auto count = reader.Raw<std::int32_t>();
    // Checked before memory is reserved, so a damaged count throws instead of asking for a huge
    // list.
    if (count < 0 || static_cast<std::size_t>(count) > reader.bytes.size() / leastSize) {
        throw std::runtime_error("too short for so many records");
    }
    std::vector<Record> list;
    list.reserve(static_cast<std::size_t>(count));
    for (int i = 0; i < count; ++i) list.push_back(read(reader));
    return list;
}

}  // namespace

// --- The text

std::string LocationConverter::GetQuotedString(std::string_view& line) {
    // A field without quotes gives an empty text and stays in the line.
    if (!line.starts_with('"')) return {};
    const std::size_t end = line.find('"', 1);
    if (end == line.npos) throw std::runtime_error("no closing quote: " + std::string(line));
    const std::string text(line.substr(1, end - 1));
    // Skips the closing quote and the comma behind it. The last field has no comma, hence the
    // minimum.
    line.remove_prefix(std::min(end + 2, line.size()));
    return text;
}

std::string LocationConverter::GetUnquotedString(std::string_view& line) {
    // Needs a comma behind the field, so it can't read the last one of a line.
    const std::size_t end = line.find(',');
    if (end == line.npos) throw std::runtime_error("a field is missing behind: " + std::string(line));
    const std::string text(line.substr(0, end));
    line.remove_prefix(end + 1);
    return text;
}

float LocationConverter::GetFloat(std::string_view& line) {
    return ToNumber(GetUnquotedString(line));
}

AtlasData LocationConverter::LoadDataText(const std::string& path) {
    const std::string content = Read(path);
    std::string_view text = content;
    // The first line holds the smallest size in kilometres that a place needs to be kept.
    const float minSize = ToNumber(TakeLine(text));
    AtlasData data;
    std::vector<std::string> codes;  // of the features
    while (!text.empty()) {
        Line line(TakeLine(text));
        if (!line.Counts(minSize)) continue;
        // Compared with the last place that was kept: after "Tycho" both "Tycho A" and "Tycho B"
        // go. It needs the catalogue to list the main place right before its letters.
        if (!data.features.empty() && IsLetterOf(line.feature.name, data.features.back().name)) continue;
        // The code identifies a category; its name comes from the first kept line with that code.
        if (std::ranges::find(data.categories, line.code, &Category::code) == data.categories.end()) {
            data.categories.push_back({line.category, line.code, {}});
        }
        data.features.push_back(std::move(line.feature));
        codes.push_back(std::move(line.code));
    }

    const auto isBefore = [](const auto& a, const auto& b) { return CompareInvariant(a.name, b.name) < 0; };
    std::ranges::stable_sort(data.categories, isBefore);
    // Runs between the two sorts: kind is the place in the sorted categories, and codes matches
    // the features only until these are sorted themselves.
    for (std::size_t i = 0; i < codes.size(); ++i) {
        const auto category = std::ranges::find(data.categories, codes[i], &Category::code);
        data.features[i].kind = static_cast<int>(category - data.categories.begin());
    }
    // By category and then by name, so the features of a category lie together.
    std::ranges::stable_sort(data.features, [&](const FeatureData& a, const FeatureData& b) {
        return a.kind == b.kind ? isBefore(a, b) : a.kind < b.kind;
    });

    std::string names;
    for (const Category& category : data.categories) names += category.name + "\n";
    // Loading the text also leaves a list of category names beside it: "moon.csv" gives
    // "moon_cat.txt".
    Write(std::filesystem::path(path).replace_extension().string() + "_cat.txt", names);
    return data;
}

void LocationConverter::ConvertDataTextToBinary(const std::string& basePath) {
    const AtlasData data = LoadDataText(basePath + ".csv");
    WriteFeaturesBinary(basePath + "_features.bin", data.features);
    WriteCategoriesBinary(basePath + "_categories.bin", data.categories);
}

// --- The binary files

void LocationConverter::WriteFeaturesBinary(const std::string& path, const std::vector<FeatureData>& features) {
    std::string bytes;
    AppendRaw(bytes, static_cast<std::int32_t>(features.size()));
    for (const FeatureData& feature : features) {
        // The order and widths of the fields here are the file's format. ReadFeatures must follow
        // any change, and files already written must be made again.
        for (const float value : {feature.lat, feature.lon, feature.loc.x, feature.loc.y, feature.loc.z}) {
            AppendRaw(bytes, value);
        }
        AppendText(bytes, feature.name);
        AppendRaw(bytes, feature.realSize);
        AppendRaw(bytes, static_cast<std::int32_t>(feature.kind));
    }
    Write(path, bytes);
}

void LocationConverter::WriteCategoriesBinary(const std::string& path, const std::vector<Category>& categories) {
    std::string bytes;
    AppendRaw(bytes, static_cast<std::int32_t>(categories.size()));
    for (const Category& category : categories) {
        AppendText(bytes, category.name);
        AppendText(bytes, category.code);
    }
    Write(path, bytes);
}

std::vector<FeatureData> LocationConverter::ReadFeatures(std::string_view bytes) {
    // Five floats for position and direction, one for the size, the kind with as many bytes, and
    // at least one byte for the name: 29 with floats of 4 bytes.
    constexpr std::size_t kLeastSize = 7 * sizeof(float) + 1;
    return ReadList<FeatureData>(bytes, kLeastSize, [](Engine::ByteReader& reader) {
        FeatureData feature;
        feature.lat = reader.Raw<float>();
        feature.lon = reader.Raw<float>();
        // Takes x, y and z in one go, as they were written one after the other.
        feature.loc = reader.Raw<Engine::Vector3>();
        feature.name = reader.Text();
        feature.realSize = reader.Raw<float>();
        feature.kind = reader.Raw<std::int32_t>();
        return feature;
    });
}

std::vector<Category> LocationConverter::ReadCategories(std::string_view bytes) {
    // Two texts, each of at least one byte.
    return ReadList<Category>(bytes, 2, [](Engine::ByteReader& reader) {
        Category category;
        category.name = reader.Text();
        category.code = reader.Text();
        return category;
    });
}

AtlasData LocationConverter::LoadDataBinary(const std::string& planetName) {
    const std::string path = Files::Join(Engine::Global<Engine::Folders>().ReadOnlyData(), "Atlas/" + planetName);
    // The endings must match those in ConvertDataTextToBinary.
    return {ReadFeatures(Read(path + "_features.bin")), ReadCategories(Read(path + "_categories.bin"))};
}

}  // namespace Tovu::Sky::Atlas
