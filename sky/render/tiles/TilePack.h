#pragma once

#include <cstdint>
#include <functional>
#include <istream>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Tovu::Sky::HiRes {

// A tile as it is asked for: ".../Moon/xp/_MainTex/2_3_1.jpeg" is the tile (3, 1) of level 2.
struct TilePath {
    std::string pack;  // ".../Moon" for the files Moon.index and Moon.data
    std::string face;
    std::string type;  // the texture of the material that it is for
    int level = 0;
    int x = 0;
    int y = 0;

    static std::optional<TilePath> Parse(std::string_view path);
    std::string ToString() const;
};

// All tiles of a body in two files. The data has their pictures, one after the other, and the index tells where:
//
//   int32 deepest level
//   int32 count, then names with a byte for their length each: faces
//   the same: types
//   int64 position, int64 size for each tile: by face, by type, by level, by x, by y
//
// All numbers have their lowest byte first.
namespace TilePack {

struct Entry {
    std::int64_t position = 0;
    std::int64_t size = 0;  // 0 where a pack has nothing finer than the tile above
};
// Reads the names and one entry. Nothing for a face or type that the pack does not have, and for a damaged index.
std::optional<Entry> Find(std::istream& index, const TilePath& tile);

// The picture's bytes, empty for none; nothing when it should be there, which is logged.
std::optional<std::string> Read(const TilePath& tile);

// Makes both files. The picture of each tile is asked for in their order, and may be empty.
struct Files {
    std::string index;
    std::string data;
};
Files Make(int deepest, const std::vector<std::string>& faces, const std::vector<std::string>& types,
           const std::function<std::string(const TilePath&)>& picture);

}  // namespace TilePack
}  // namespace Tovu::Sky::HiRes
