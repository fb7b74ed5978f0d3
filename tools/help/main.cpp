#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/math/Rect.h"
#include "engine/render/Image.h"
#include "tools/shared/Shape.h"
#include "tools/shared/Text.h"

// Cuts the pictures of the help out of one of the main screen, on a phone of 360 x 780 points. What the words speak of
// stays bright in a frame; the rest is dark and out of focus, so that no words of another language can be read there.
namespace {

using Engine::Image;
using Engine::Rect;
using Engine::Vector2;

// In points from the upper left.
struct Part {
    const char* name;
    Rect cut;
    Rect bright;
};
constexpr Part kParts[] = {
    {"tutorial_top", {0, 18, 360, 172}, {6, 27, 348, 55}},
    {"tutorial_legend", {0, 74, 360, 508}, {312, 80, 60, 494}},
    {"tutorial_controls", {0, 74, 360, 200}, {7, 82, 258, 106}},
    {"tutorial_TM", {0, 540, 360, 240}, {3, 582, 354, 195}},
};

constexpr float kWidth = 360;
constexpr float kCorner = 12;
constexpr float kStroke = 2;
constexpr float kDimmed = 0.4f;
constexpr float kAccent[] = {92, 212, 192};
constexpr float kBlur = 3;

// Each value becomes the mean of those around it.
void BlurLine(std::uint8_t* first, int step, int length, int radius) {
    std::vector<int> sums{0};
    for (int i = 0; i < length; ++i) sums.push_back(sums.back() + first[i * step]);
    for (int i = 0; i < length; ++i) {
        const int from = std::max(i - radius, 0), to = std::min(i + radius + 1, length);
        first[i * step] = static_cast<std::uint8_t>((sums[to] - sums[from]) / (to - from));
    }
}

Image OutOfFocus(Image image) {
    const int radius = static_cast<int>(kBlur * static_cast<float>(image.width) / kWidth);
    const int row = image.width * image.channels;
    for (int time = 0; time < 3; ++time) {
        for (int i = 0; i < image.height * image.channels; ++i) {
            BlurLine(&image.pixels[i / image.channels * row + i % image.channels], image.channels, image.width, radius);
        }
        for (int i = 0; i < row; ++i) BlurLine(&image.pixels[i], row, image.height, radius);
    }
    return image;
}

Image Cut(const Image& screen, const Image& soft, const Part& part) {
    const float scale = static_cast<float>(screen.width) / kWidth;
    const auto pixels = [&](float points) { return static_cast<int>(points * scale); };
    const Rect& light = part.bright;
    const Pictures::Shape area = Pictures::Box({light.x, light.y}, {light.Right(), light.Top()}, kCorner);
    Image cut{.width = pixels(part.cut.width), .height = pixels(part.cut.height), .channels = 3, .pixels = {}};
    for (int row = 0; row < cut.height; ++row) {
        const int y = pixels(part.cut.Top()) - 1 - row;  // from the top of the screen
        for (int column = 0; column < cut.width; ++column) {
            const int x = pixels(part.cut.x) + column;
            const float distance =
                area({(static_cast<float>(x) + 0.5f) / scale, (static_cast<float>(y) + 0.5f) / scale}) * scale;
            const float outside = std::clamp(distance + 0.5f, 0.0f, 1.0f);
            const float frame = outside * std::clamp(kStroke * scale - distance + 0.5f, 0.0f, 1.0f);
            const std::uint8_t* from = screen.At(x, screen.height - 1 - y);
            const std::uint8_t* around = soft.At(x, screen.height - 1 - y);
            for (int channel = 0; channel < 3; ++channel) {
                // In the dark, steps of 3 make the file half as large, and nobody sees them.
                const float dark = std::round(static_cast<float>(around[channel]) * kDimmed / 3) * 3;
                const float shown = static_cast<float>(from[channel]) * (1 - outside) + dark * outside;
                const float value = shown + (kAccent[channel] - shown) * frame;
                cut.pixels.push_back(static_cast<std::uint8_t>(value + 0.5f));
            }
        }
    }
    return cut;
}

}  // namespace

int main(int argumentCount, char** arguments) {
    if (argumentCount != 3) {
        std::fputs("usage: cut_help <picture of the main screen> <folder>\n", stderr);
        return 2;
    }
    try {
        const auto screen = Engine::DecodeImage(Tools::ReadFile(arguments[1]));
        if (!screen || screen->channels < 3) throw std::runtime_error(std::string("no picture in ") + arguments[1]);
        const Image soft = OutOfFocus(*screen);
        for (const Part& part : kParts) {
            Tools::WriteFile(std::string(arguments[2]) + "/" + part.name + ".png", EncodePng(Cut(*screen, soft, part)));
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
