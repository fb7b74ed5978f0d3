/*
 * Builds small DDS and PVR files in memory, header first and pixel data after it, so that tests of
 * texture reading need no files on disk.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace Tovu::Sky {

// Texture files as tests want them. Each level is filled with its number, from 0 for the largest.

inline std::string Words(const std::vector<std::uint32_t>& words) {
    return {reinterpret_cast<const char*>(words.data()), words.size() * 4};
}

inline std::string Dds(const char* kind, std::uint32_t width, std::uint32_t height, int levels) {
    std::vector<std::uint32_t> words(31);
    words[0] = 124;
    words[2] = height;
    words[3] = width;
    words[18] = 32;
    words[19] = 4;
    std::string file = "DDS " + Words(words);
    // The kind must have four letters, or the pixel data would move.
    file.replace(84, 4, kind);
    for (int level = 0; level < levels; ++level) {
        // Blocks are 4 by 4 pixels, rounded up: width 16 at level 3 is 2 pixels, still one block.
        // The max keeps a level from shrinking to nothing.
        const auto blocksOf = [&](std::uint32_t size) { return (std::max(size >> level, 1u) + 3) / 4; };
        const std::size_t blocks = std::size_t{blocksOf(width)} * blocksOf(height);
        file.append(blocks * (kind == std::string("DXT1") ? 8 : 16), static_cast<char>(level));
    }
    return file;
}

inline std::string Pvr(std::uint32_t type, std::uint32_t alphaMask, std::uint32_t size, std::size_t bits) {
    std::vector<std::uint32_t> words(13);
    words[0] = 52;
    words[1] = words[2] = size;
    words[4] = type;
    words[10] = alphaMask;
    // Size 8 at 4 bits gives 32 bytes after the 52 of the header.
    return Words(words) + std::string(size * size * bits / 8, '\0');
}

}  // namespace Tovu::Sky
