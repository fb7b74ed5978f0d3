/*
 * Turns a square's column and row into its place in the interleaved order and back, with the bits
 * of x in the even positions.
 */
#include "sky/render/tiles/TileUtils.h"

namespace Tovu::Sky::HiRes::TileUtils {

int XYToIndex(int x, int y) {
    int index = 0;
    for (int bit = 0; bit < LevelByX(x | y); ++bit) {
        // For x = 3, y = 1: bit 0 adds 1 and 2, bit 1 adds 4, which makes 7.
        index |= (x >> bit & 1) << 2 * bit | (y >> bit & 1) << (2 * bit + 1);
    }
    return index;
}

XY IndexToXY(int index) {
    XY place{0, 0};
    for (int bit = 0; index >> 2 * bit != 0; ++bit) {
        place.x |= (index >> 2 * bit & 1) << bit;
        place.y |= (index >> (2 * bit + 1) & 1) << bit;
    }
    return place;
}

}  // namespace Tovu::Sky::HiRes::TileUtils
