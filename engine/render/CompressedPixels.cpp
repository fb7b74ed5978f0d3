/*
 * Turns pictures in the block formats DXT, ETC1 and PVRTC into plain pixels of 8 bits per channel.
 * Decode compares the number of bytes with ByteCount, and the decoders then read without further
 * checks, so the two have to agree for each format. Blocks of DXT and ETC1 stand alone:
 * DecodeBlocks decodes one after another and copies what lies inside the picture. PVRTC pixels
 * depend on neighbouring blocks, so Pvrtc reads the whole picture first and draws afterwards.
 */
#include "engine/render/CompressedPixels.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

namespace Engine {
namespace {

using Pixel = std::array<std::uint8_t, 4>;
using Block = std::array<Pixel, 16>;  // 4 x 4, row after row

std::uint8_t Byte(int value) {
    // Values outside the range stop at its ends instead of wrapping around; the brightness steps
    // of ETC1 rely on that.
    return static_cast<std::uint8_t>(std::clamp(value, 0, 255));
}

template <class Word>
Word Read(const std::uint8_t* bytes) {
    Word word;
    // The bytes may lie at an address that is not aligned for the word, hence the copy. The word
    // comes in the byte order of the machine, and the bit positions used below expect the lowest
    // byte first.
    std::memcpy(&word, bytes, sizeof word);
    return word;
}

// --- DXT: two colours and those between them

Pixel FromRgb565(int color) {
    const int r = color >> 11;
    const int g = color >> 5 & 63;
    const int b = color & 31;
    // The top bits are repeated at the bottom, so that the full range is reached: 31 becomes 248 |
    // 7 = 255, and 0 stays 0.
    return {Byte(r << 3 | r >> 2), Byte(g << 2 | g >> 4), Byte(b << 3 | b >> 2), 255};
}

Pixel Between(const Pixel& a, const Pixel& b, int parts, int of) {
    Pixel mixed;
    // One part of three between 0 and 255 gives 255 / 3 = 85; fractions are dropped.
    for (std::size_t c = 0; c < 4; ++c) mixed[c] = Byte((a[c] * (of - parts) + b[c] * parts) / of);
    return mixed;
}

void DecodeDxtColors(const std::uint8_t* bytes, bool mayBeTransparent, Block& block) {
    const int first = Read<std::uint16_t>(bytes);
    const int second = Read<std::uint16_t>(bytes + 2);
    const Pixel a = FromRgb565(first);
    const Pixel b = FromRgb565(second);
    // The order of the two colours serves as a flag. If the first is not greater, DXT1 has one
    // colour in the middle and a transparent black instead of two colours between. DXT5 stores its
    // own alpha and has four colours in either order.
    const bool hasFour = first > second || !mayBeTransparent;
    const Pixel colors[] = {a, b, hasFour ? Between(a, b, 1, 3) : Between(a, b, 1, 2),
                            hasFour ? Between(a, b, 2, 3) : Pixel{}};
    auto choices = Read<std::uint32_t>(bytes + 4);
    for (Pixel& pixel : block) {
        // Two bits for each pixel, the lowest first.
        pixel = colors[choices & 3];
        choices >>= 2;
    }
}

void DecodeDxt1(const std::uint8_t* bytes, Block& block) {
    DecodeDxtColors(bytes, true, block);
}

void DecodeDxt5(const std::uint8_t* bytes, Block& block) {
    // The colours come from the second half of the block. They have to be written first, because
    // they set the alpha of each pixel too, which the loop below replaces.
    DecodeDxtColors(bytes + 8, false, block);
    const int a = bytes[0];
    const int b = bytes[1];
    // Without the two end values 48 bits are left, three for each of the 16 pixels.
    std::uint64_t choices = Read<std::uint64_t>(bytes) >> 16;
    for (Pixel& pixel : block) {
        const int choice = static_cast<int>(choices & 7);
        choices >>= 3;
        if (choice < 2) {
            pixel[3] = bytes[choice];
        } else if (a > b) {
            // Six steps from a to b: with a = 70 and b = 0, choice 2 gives 60 and choice 7 gives
            // 10.
            pixel[3] = Byte(((8 - choice) * a + (choice - 1) * b) / 7);
        } else {
            // Four steps, and the fixed values 0 and 255: with a = 0 and b = 50, choice 2 gives 10
            // and choice 5 gives 40.
            pixel[3] = choice == 6 ? 0 : choice == 7 ? 255 : Byte(((6 - choice) * a + (choice - 1) * b) / 5);
        }
    }
}

// --- ETC1: two halves, each with one colour in four brightnesses

void DecodeEtc1(const std::uint8_t* bytes, Block& block) {
    // Each row is a small and a large change of brightness; the sign comes from another bit.
    constexpr int kBrightness[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};
    const int flags = bytes[3];
    const bool isDifferential = (flags & 2) != 0;
    const bool isFlipped = (flags & 1) != 0;
    int colors[2][3];
    for (int c = 0; c < 3; ++c) {
        const int packed = bytes[c];
        if (isDifferential) {
            const int first = packed >> 3;
            // The low three bits are a signed step from -4 to 3. A byte of 135 holds first = 16
            // and the bits 7, which mean -1, so second is 15.
            const int step = (packed & 7) - (packed & 4 ? 8 : 0);
            const int second = (first + step) & 31;
            colors[0][c] = first << 3 | first >> 2;
            colors[1][c] = second << 3 | second >> 2;
        } else {
            // Times 17 repeats the four bits: 15 becomes 255.
            colors[0][c] = (packed >> 4) * 17;
            colors[1][c] = (packed & 15) * 17;
        }
    }
    const int tables[2] = {flags >> 5, flags >> 2 & 7};
    // These words have their highest byte first, so they are put together by hand and not with
    // Read().
    const unsigned high = static_cast<unsigned>(bytes[4] << 8 | bytes[5]);
    const unsigned low = static_cast<unsigned>(bytes[6] << 8 | bytes[7]);
    for (unsigned x = 0; x < 4; ++x) {
        for (unsigned y = 0; y < 4; ++y) {
            const unsigned bit = x * 4 + y;  // column after column
            // The halves lie side by side, or one after the other by rows when flipped.
            const int half = (isFlipped ? y : x) < 2 ? 0 : 1;
            int change = kBrightness[tables[half]][low >> bit & 1];
            if (high >> bit & 1) change = -change;
            Pixel& pixel = block[y * 4 + x];
            // All three channels change by the same amount, so with table 0 and both bits set each
            // loses 8.
            for (std::size_t c = 0; c < 3; ++c) pixel[c] = Byte(colors[half][c] + change);
            pixel[3] = 255;
        }
    }
}

Image DecodeBlocks(int width, int height, const std::uint8_t* bytes, std::size_t blockSize,
                   void (*decode)(const std::uint8_t*, Block&)) {
    Image image{width, height, 4, std::vector<std::uint8_t>(ByteCount(PixelFormat::Rgba32, width, height))};
    Block block;
    for (int y = 0; y < height; y += 4) {
        for (int x = 0; x < width; x += 4) {
            decode(bytes, block);
            bytes += blockSize;
            // A block at the edge is decoded whole, but copied as far as the picture goes: at a
            // width of 6, the second block gives 2 columns.
            const auto columns = static_cast<std::size_t>(std::min(4, width - x));
            for (int row = 0; row < std::min(4, height - y); ++row) {
                std::uint8_t* target = image.pixels.data() + (image.At(x, y + row) - image.pixels.data());
                std::memcpy(target, block.data() + row * 4, columns * sizeof(Pixel));
            }
        }
    }
    return image;
}

// --- PVRTC: two small pictures, enlarged smoothly, and for each pixel how much it takes of either

class Pvrtc {
public:
    Pvrtc(int width, int height, bool hasTwoBits, const std::uint8_t* bytes)
        : blockWidth_(hasTwoBits ? 8 : 4),
          columns_(width / blockWidth_),
          rows_(height / 4),
          width_(width),
          height_(height),
          shares_(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {
        colors_.reserve(static_cast<std::size_t>(columns_) * static_cast<std::size_t>(rows_));
        for (int y = 0; y < rows_; ++y) {
            for (int x = 0; x < columns_; ++x) {
                // Place() finds the block in the stored order, while colors_ is filled row by row,
                // which is how Enlarged() looks blocks up.
                const auto word = Read<std::uint64_t>(bytes + 8 * Place(x, y));
                colors_.push_back({ColorOf(word, 0), ColorOf(word, 1)});
                if (hasTwoBits) {
                    ReadSharesOfTwoBits(x, y, word);
                } else {
                    ReadShares(x, y, word);
                }
            }
        }
        // This has to wait for all blocks, as a pixel at the edge of one takes values from the
        // next.
        if (hasTwoBits) FillShares();
    }

    Image Draw(bool hasAlpha) const {
        Image image{width_, height_, 4, std::vector<std::uint8_t>(ByteCount(PixelFormat::Rgba32, width_, height_))};
        std::uint8_t* target = image.pixels.data();
        for (int y = 0; y < height_; ++y) {
            for (int x = 0; x < width_; ++x, target += 4) {
                const Color a = Enlarged(x, y, 0);
                const Color b = Enlarged(x, y, 1);
                const int share = ShareAt(x, y);
                const int part = share & 15;
                // The share counts the eighths of the second colour: 3 means five parts of a and
                // three of b.
                for (std::size_t c = 0; c < 4; ++c) target[c] = Byte((a[c] * (8 - part) + b[c] * part) / 8);
                if (share & kHole) target[3] = 0;
                if (!hasAlpha) target[3] = 255;
            }
        }
        return image;
    }

private:
    // Red, green and blue of 5 bits, alpha of 4.
    using Color = std::array<int, 4>;

    // In shares of eight.
    static constexpr std::array<std::uint8_t, 4> kShares = {0, 3, 5, 8};
    // A flag above the four bits that hold the share itself, so a pixel can carry both; `& 15`
    // separates them.
    static constexpr int kHole = 16;
    // To be filled from its neighbours: all four, those beside it, or those above and below.
    enum Missing : std::uint8_t { kFromAll = 32, kFromSides = 64, kFromColumn = 128 };

    // Blocks follow a curve that keeps neighbours together.
    std::size_t Place(int x, int y) const {
        const int square = std::min(columns_, rows_);
        std::size_t place = 0;
        int bit = 0;
        // Within the square part the bits of y and x alternate, y first: among 4 x 4 blocks, x = 2
        // and y = 1 give 8 + 1 = 9.
        for (; 1 << bit < square; ++bit) {
            place |= static_cast<std::size_t>(y >> bit & 1) << (2 * bit);
            place |= static_cast<std::size_t>(x >> bit & 1) << (2 * bit + 1);
        }
        // What the longer side has beyond the square picks one square after another: among 8 x 4
        // blocks, x = 5 and y = 0 give 2 + 16 = 18.
        return place | static_cast<std::size_t>((columns_ > rows_ ? x : y) >> bit) << (2 * bit);
    }
    std::uint8_t& ShareAt(int x, int y) {
        // Places beyond an edge wrap to the other side: x = -1 is the last column. Adding the size
        // once keeps the remainder from being negative for such a small step.
        return shares_[static_cast<std::size_t>((y + height_) % height_) * static_cast<std::size_t>(width_) +
                       static_cast<std::size_t>((x + width_) % width_)];
    }
    int ShareAt(int x, int y) const { return const_cast<Pvrtc*>(this)->ShareAt(x, y); }

    void ReadShares(int column, int row, std::uint64_t word) {
        const bool hasHoles = (word >> 32 & 1) != 0;
        for (int i = 0; i < 16; ++i) {
            const std::size_t choice = word >> (2 * i) & 3;
            constexpr std::array<std::uint8_t, 4> kWithHoles = {0, 4, 4 | kHole, 8};
            // The flag of the block swaps the shares 0, 3, 5, 8 for 0, 4, 4 with a hole, and 8.
            ShareAt(column * 4 + i % 4, row * 4 + i / 4) = (hasHoles ? kWithHoles : kShares)[choice];
        }
    }

    void ReadSharesOfTwoBits(int column, int row, std::uint64_t word) {
        auto choices = static_cast<std::uint32_t>(word);
        const bool isSparse = (word >> 32 & 1) != 0;
        Missing missing = kFromAll;
        if (isSparse) {
            // The lowest bits of two pixels tell how the others are filled; both take their high bit twice instead.
            if (choices & 1) {
                // Bit 20 is the low bit of the pixel at x = 4, y = 2: ten stored pixels of two
                // bits come before it, four in each row.
                missing = choices >> 20 & 1 ? kFromColumn : kFromSides;
                choices = (choices & ~(1u << 20)) | (choices >> 21 & 1) << 20;
            }
            // Bit 0 may be overwritten only after the test above has read it. With both bits
            // equal, the share is 0 or 8.
            choices = (choices & ~1u) | (choices >> 1 & 1);
        }
        for (int y = 0; y < 4; ++y) {
            for (int x = 0; x < 8; ++x) {
                std::uint8_t& share = ShareAt(column * 8 + x, row * 4 + y);
                if (!isSparse) {
                    share = choices & 1 ? 8 : 0;
                    choices >>= 1;
                } else if ((x ^ y) & 1) {
                    // A missing pixel takes no bits, so choices is not shifted; the 16 stored ones
                    // use up all 32 bits.
                    share = missing;
                } else {
                    share = kShares[choices & 3];
                    choices >>= 2;
                }
            }
        }
    }

    void FillShares() {
        for (int y = 0; y < height_; ++y) {
            for (int x = 0; x < width_; ++x) {
                std::uint8_t& share = ShareAt(x, y);
                if (share < kFromAll) continue;
                // Missing pixels alternate with stored ones as on a chessboard, and blocks have
                // even sides, so the neighbours are known ones. That is why filling in place does
                // not depend on the order.
                const auto at = [&](int dx, int dy) { return ShareAt(x + dx, y + dy) & 15; };
                const int sides = at(-1, 0) + at(1, 0);
                const int column = at(0, -1) + at(0, 1);
                // The additions round to the nearest: sides of 3 and 8 give 12 / 2 = 6.
                share = share == kFromAll     ? Byte((sides + column + 2) / 4)
                        : share == kFromSides ? Byte((sides + 1) / 2)
                                              : Byte((column + 1) / 2);
            }
        }
    }

    static Color ColorOf(std::uint64_t word, int which) {
        const auto half = static_cast<int>(word >> (which == 0 ? 32 : 48) & 0xffff);
        // Repeats the top bits at the bottom to get five: 15 of four bits becomes 30 | 1 = 31, and
        // 5 of three bits becomes 20 | 2 = 22.
        const auto widen = [](int value, int bits) { return value << (5 - bits) | value >> (2 * bits - 5); };
        const int blueBits = which == 0 ? -1 : 0;  // the first colour lends a bit to the flag of the block
        const auto blue = [&](int bits) {
            // For the first colour, the shift drops the lowest bit, which is the flag of the
            // block.
            const int value = (half & ((1 << bits) - 1)) >> -blueBits;
            return bits + blueBits == 5 ? value : widen(value, bits + blueBits);
        };
        // The top bit marks an opaque colour. Without it, three bits go to alpha, which reaches at
        // most 14, and the colours have a bit less each.
        if (half >> 15) return {half >> 10 & 31, half >> 5 & 31, blue(5), 15};
        return {widen(half >> 8 & 15, 4), widen(half >> 4 & 15, 4), blue(4), (half >> 12 & 7) << 1};
    }

    Color Enlarged(int x, int y, std::size_t which) const {
        // Colours sit in the middle of their blocks.
        const int left = x - blockWidth_ / 2 + blockWidth_;
        const int bottom = y - 2 + 4;
        // One block was added above so that division and remainder work on positive numbers, and
        // is taken off here. With blocks 4 wide, x = 0 gives left = 2, column = -1 and right = 2:
        // halfway between the last column, by wrapping, and the first.
        const int column = left / blockWidth_ - 1;
        const int row = bottom / 4 - 1;
        const int right = left % blockWidth_;
        const int up = bottom % 4;
        Color sum{};
        const auto add = [&](int dx, int dy, int weight) {
            const int block = (row + dy + rows_) % rows_ * columns_ + (column + dx + columns_) % columns_;
            const Color& color = colors_[static_cast<std::size_t>(block)][which];
            for (std::size_t c = 0; c < 4; ++c) sum[c] += color[c] * weight;
        };
        // The four weights add up to 16, or to 32 for blocks 8 wide; the shift below makes up for
        // the difference.
        add(0, 0, (blockWidth_ - right) * (4 - up));
        add(1, 0, right * (4 - up));
        add(0, 1, (blockWidth_ - right) * up);
        add(1, 1, right * up);
        const int shift = blockWidth_ == 8 ? 1 : 0;
        // Removes the weight and widens five bits to eight in one step: 31 * 16 = 496 gives 7 +
        // 248 = 255. Alpha does the same from four bits: 15 * 16 = 240 gives 15 + 240 = 255.
        for (std::size_t c = 0; c < 3; ++c) sum[c] = (sum[c] >> (6 + shift)) + (sum[c] >> (1 + shift));
        sum[3] = (sum[3] >> (4 + shift)) + (sum[3] >> shift);
        return sum;
    }

    // Has to stay before columns_, which is computed from it: members are initialized in the order
    // of their declaration.
    int blockWidth_;
    int columns_;
    int rows_;
    int width_;
    int height_;
    std::vector<std::array<Color, 2>> colors_;  // of each block
    std::vector<std::uint8_t> shares_;
};

std::optional<Image> DecodePvrtc(PixelFormat format, int width, int height, const std::uint8_t* bytes) {
    const bool hasTwoBits = format == PixelFormat::PvrtcRgb2 || format == PixelFormat::PvrtcRgba2;
    // Place() works on the bits of the coordinates, so both sides have to be powers of two and
    // hold at least one block.
    const bool isWhole = std::has_single_bit(static_cast<unsigned>(width)) &&
                         std::has_single_bit(static_cast<unsigned>(height)) && width >= (hasTwoBits ? 8 : 4) &&
                         height >= 4;
    if (!isWhole) return std::nullopt;
    const bool hasAlpha = format == PixelFormat::PvrtcRgba2 || format == PixelFormat::PvrtcRgba4;
    return Pvrtc(width, height, hasTwoBits, bytes).Draw(hasAlpha);
}

}  // namespace

std::size_t ByteCount(PixelFormat format, int width, int height) {
    const auto w = static_cast<std::size_t>(std::max(width, 0));
    const auto h = static_cast<std::size_t>(std::max(height, 0));
    // Blocks that are partly filled count whole: 6 x 5 pixels take 2 x 2 blocks.
    const std::size_t blocks = (w + 3) / 4 * ((h + 3) / 4);
    switch (format) {
        case PixelFormat::R8:
            return w * h;
        case PixelFormat::Rgb24:
            return w * h * 3;
        case PixelFormat::Rgba32:
            return w * h * 4;
        case PixelFormat::Dxt1:
        case PixelFormat::Etc1:
            return blocks * 8;
        case PixelFormat::Dxt5:
            return blocks * 16;
        case PixelFormat::PvrtcRgb2:
        case PixelFormat::PvrtcRgba2:
            return w * h / 4;
        default:
            // The remaining formats take four bits for each pixel. A new format would land here
            // and in the default of Decode() unless it gets its own case.
            return w * h / 2;
    }
}

std::optional<Image> Decode(PixelFormat format, int width, int height, std::span<const std::uint8_t> bytes) {
    // The number of bytes has to match exactly, so data with smaller levels behind the picture
    // must be cut before the call.
    if (width <= 0 || height <= 0 || bytes.size() != ByteCount(format, width, height)) return std::nullopt;
    switch (format) {
        case PixelFormat::R8:
            return Image{width, height, 1, {bytes.begin(), bytes.end()}};
        case PixelFormat::Rgb24:
            return Image{width, height, 3, {bytes.begin(), bytes.end()}};
        case PixelFormat::Rgba32:
            return Image{width, height, 4, {bytes.begin(), bytes.end()}};
        case PixelFormat::Dxt1:
            return DecodeBlocks(width, height, bytes.data(), 8, DecodeDxt1);
        case PixelFormat::Dxt5:
            return DecodeBlocks(width, height, bytes.data(), 16, DecodeDxt5);
        case PixelFormat::Etc1:
            return DecodeBlocks(width, height, bytes.data(), 8, DecodeEtc1);
        default:
            return DecodePvrtc(format, width, height, bytes.data());
    }
}

}  // namespace Engine
