/*
 * Finds a tile's picture through a pack's index, reads it from the data file, and builds both
 * files in memory. An entry carries no name; Find works out its place by counting, so it must
 * count in the very order in which Make writes. TilePath turns the text by which a tile is asked
 * for into its parts and back.
 */
#include "sky/render/tiles/TilePack.h"

#include <charconv>
#include <fstream>
#include <vector>

#include "engine/base/Log.h"
#include "engine/files/Bytes.h"

namespace Tovu::Sky::HiRes {
namespace {

// These bound what an index may claim, so that a damaged one leads neither to shifts and places
// beyond 64 bits nor to a huge buffer.
constexpr std::int32_t kDeepest = 12;           // levels; finer than anybody has a map
constexpr std::int32_t kMostNames = 64;         // of faces, and of types
constexpr std::int64_t kLargestTile = 1 << 24;  // bytes

// Cuts the text at its last such character.
std::string_view TakeLast(std::string_view& text, char separator) {
    const std::size_t at = text.rfind(separator);
    // Without a separator npos + 1 wraps to 0: the whole text is taken and nothing is left.
    const std::string_view last = text.substr(at + 1);
    text = text.substr(0, at == text.npos ? 0 : at);
    return last;
}

// Numbers that are below 0 are none.
std::optional<int> TakeLastNumber(std::string_view& text) {
    const std::string_view digits = TakeLast(text, '_');
    int number = -1;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // The digits must reach to the end, so "", "3a" and a number too large for an int are refused
    // too.
    if (error != std::errc() || end != digits.data() + digits.size() || number < 0) return std::nullopt;
    return number;
}

// 0 when the file ends before.
template <class Number>
Number ReadNumber(std::istream& file) {
    Number number = 0;
    file.read(reinterpret_cast<char*>(&number), sizeof number);
    return file ? number : 0;
}

void AppendNames(std::string& file, const std::vector<std::string>& names) {
    Engine::AppendRaw(file, static_cast<std::int32_t>(names.size()));
    for (const std::string& name : names) Engine::AppendText(file, name);
}

struct Names {
    std::int32_t count = 0;
    std::int32_t found = -1;  // the last one that is the same
};

Names ReadNames(std::istream& file, std::string_view wanted) {
    Names names;
    names.count = ReadNumber<std::int32_t>(file);
    if (names.count < 0 || names.count > kMostNames) return {};
    // Reads on after a match, because the stream has to stand behind the list for whatever comes
    // next.
    for (std::int32_t i = 0; i < names.count; ++i) {
        std::string name(ReadNumber<std::uint8_t>(file), '\0');
        file.read(name.data(), static_cast<std::streamsize>(name.size()));
        if (file && name == wanted) names.found = i;
    }
    return names;
}

// In a square of squares, down to that level.
constexpr std::int64_t TilesAbove(int level) {
    // The level itself is not counted: for 3 it is (64 - 1) / 3 = 21, which is 1 + 4 + 16.
    return ((std::int64_t{1} << 2 * level) - 1) / 3;
}

}  // namespace

std::optional<TilePath> TilePath::Parse(std::string_view path) {
    TilePath tile;
    std::string_view name = TakeLast(path, '/');
    tile.type = TakeLast(path, '/');
    tile.face = TakeLast(path, '/');
    tile.pack = path;
    name = name.substr(0, name.find('.'));
    // Cut from the end, so y comes first: "2_3_1" gives 1, then 3, then 2.
    const auto y = TakeLastNumber(name);
    const auto x = TakeLastNumber(name);
    const auto level = TakeLastNumber(name);
    // Something left in front makes it no tile: "a_2_3_1" leaves "a".
    if (!level || !x || !y || !name.empty()) return std::nullopt;
    tile.level = *level;
    tile.x = *x;
    tile.y = *y;
    return tile;
}

std::string TilePath::ToString() const {
    const auto number = [](int n) { return std::to_string(n); };
    return pack + "/" + face + "/" + type + "/" + number(level) + "_" + number(x) + "_" + number(y) + ".jpeg";
}

std::optional<TilePack::Entry> TilePack::Find(std::istream& index, const TilePath& tile) {
    const auto deepest = ReadNumber<std::int32_t>(index);
    const Names faces = ReadNames(index, tile.face);
    const Names types = ReadNames(index, tile.type);
    // One test for all that was read so far: a short file leaves the stream failed, and a bad
    // count of names leaves found at -1.
    if (!index || deepest < 0 || deepest > kDeepest || faces.found < 0 || types.found < 0) return std::nullopt;
    // Not an error: size 0 makes Read return an empty picture and log nothing.
    if (tile.level > deepest) return Entry{};
    const std::int64_t side = std::int64_t{1} << tile.level;
    if (tile.x >= side || tile.y >= side) return std::nullopt;

    const std::int64_t block = std::int64_t{faces.found} * types.count + types.found;
    // With 2 types and deepest level 3, tile 2_3_1 of face 1 and type 0 is in block 2 of 85 tiles
    // each: 2 * 85 + 5 + 3 * 4 + 1 = 188.
    const std::int64_t place = block * TilesAbove(deepest + 1) + TilesAbove(tile.level) + tile.x * side + tile.y;
    constexpr std::int64_t kEntrySize = 16;
    // Counted from behind the names, whose length differs from pack to pack; entry 188 begins 3008
    // bytes further on.
    index.seekg(place * kEntrySize, std::ios::cur);
    Entry entry;
    entry.position = ReadNumber<std::int64_t>(index);
    entry.size = ReadNumber<std::int64_t>(index);
    if (!index || entry.position < 0 || entry.size < 0 || entry.size > kLargestTile) return std::nullopt;
    return entry;
}

std::optional<std::string> TilePack::Read(const TilePath& tile) {
    const auto open = [&](std::ifstream& file, const char* extension) {
        // Nothing is read that nobody asks for.
        file.rdbuf()->pubsetbuf(nullptr, 0);
        file.open(tile.pack + extension, std::ios::binary);
        if (!file) Engine::Log::Error("Error file: " + tile.pack + extension);
        return file.is_open();
    };
    std::ifstream index;
    std::ifstream data;
    if (!open(index, ".index")) return std::nullopt;
    const auto entry = Find(index, tile);
    std::string bytes;
    // The data file is opened only for a tile that has a picture.
    if (entry && entry->size > 0) {
        if (!open(data, ".data")) return std::nullopt;
        bytes.resize(static_cast<std::size_t>(entry->size));
        data.seekg(entry->position);
        data.read(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    }
    // A stream that was never opened has not failed, so an empty entry gets through with empty
    // bytes. A picture that is cut short sets the stream to failed and is logged.
    if (entry && data) return bytes;
    Engine::Log::Error("TilePack.Read: cannot read " + tile.ToString());
    return std::nullopt;
}

TilePack::Files TilePack::Make(int deepest, const std::vector<std::string>& faces,
                               const std::vector<std::string>& types,
                               const std::function<std::string(const TilePath&)>& picture) {
    Files files;
    Engine::AppendRaw(files.index, std::int32_t{deepest});
    AppendNames(files.index, faces);
    AppendNames(files.index, types);
    const auto add = [&](const TilePath& tile) {
        const std::string bytes = picture(tile);
        // The position is the length of the data so far, so it must be written before the picture
        // is added.
        Engine::AppendRaw(files.index, static_cast<std::int64_t>(files.data.size()));
        Engine::AppendRaw(files.index, static_cast<std::int64_t>(bytes.size()));
        files.data += bytes;
    };
    for (const std::string& face : faces) {
        for (const std::string& type : types) {
            for (int level = 0; level <= deepest; ++level) {
                // x changes slowest, as Find expects: at level 2, i = 13 is x = 13 >> 2 = 3 and y
                // = 13 % 4 = 1.
                for (int i = 0; i < 1 << 2 * level; ++i) add({"", face, type, level, i >> level, i % (1 << level)});
            }
        }
    }
    return files;
}

}  // namespace Tovu::Sky::HiRes
