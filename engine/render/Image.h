#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// Pixels in memory: 1 (coverage), 3 (red, green, blue) or 4 channels of a byte each. Rows come from the bottom to the
// top, like everything on the screen.
struct Image {
    int width = 0;
    int height = 0;
    int channels = 4;
    std::vector<std::uint8_t> pixels;

    const std::uint8_t* At(int x, int y) const {
        return pixels.data() +
               (static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x)) *
                   static_cast<std::size_t>(channels);
    }
};

// A PNG or JPEG file's content; nothing when it is something else or larger than 8192 x 8192 pixels. A damaged one
// gives nothing or what can still be seen.
//
// Whoever shows it small says how many pixels are enough for its shorter side: a picture of twice as many or more is
// made smaller while it is read.
//
// With coverage in any case they are as graphics sides keep them: others would have to be changed when they are drawn
// first, while the frame waits: 7 ms for a map of 2048 pixels in place of 1.
std::optional<Image> DecodeImage(std::string_view bytes, int enough = 0, bool withCoverage = false);
// The same with three channels in place of four.
Image WithoutCoverage(Image image);
std::string EncodePng(const Image& image);

}  // namespace Engine
