#pragma once

#include <array>
#include <bit>

// Where the squares of a face lie. Level 0 is the whole face; each level has twice as many squares on a side, counted
// from the left and from the bottom.
namespace Tovu::Sky::HiRes::TileUtils {

struct XY {
    int x;
    int y;
};
// The largest level whose squares do not reach so far from the edge: how many bits x has.
constexpr int LevelByX(int x) {
    return std::bit_width(static_cast<unsigned>(x));
}
// Squares in an order that keeps any four of a larger one together: the bits of x and y in turn, x first.
int XYToIndex(int x, int y);
XY IndexToXY(int index);

// The squares of the finest level that a tile covers, in that order.
struct Range {
    int pos;
    int len;
};
constexpr Range GetArrayRange(int index, int level, int maxLevel) {
    const int len = 1 << 2 * (maxLevel - level);
    return {index * len, len};
}

// The corners of a tile in the grid of the finest level: bottom left, bottom right, top left, top right.
constexpr std::array<int, 4> GetTileVertices(int x, int y, int level, int maxLevel) {
    const int size = 1 << (maxLevel - level);
    const int row = (1 << maxLevel) + 1;
    const int first = x * size + row * y * size;
    return {first, first + size, first + row * size, first + row * size + size};
}
// Those of a square of the finest level.
constexpr std::array<int, 4> GetVerticesByXY(int x, int y, int maxLevel) {
    return GetTileVertices(x, y, maxLevel, maxLevel);
}

}  // namespace Tovu::Sky::HiRes::TileUtils
