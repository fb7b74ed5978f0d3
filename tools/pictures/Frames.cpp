#include "tools/pictures/Frames.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>

#include "tools/pictures/Picture.h"

namespace Pictures {
namespace {

// Falls from 1 well inside an edge to 0 well outside, like a blur of this width.
float Soft(float distance, float width) {
    return 0.5f * std::erfc(distance / (width * 0.70710678f));
}

}  // namespace

void WriteFrames(const std::string& folder) {
    // A nine-slice sprite keeps the corners and stretches the two points between them.
    for (const int radius : {2, 4, 8, 10, 12, 16, 20, 24}) {
        const auto r = static_cast<float>(radius);
        const Vector2 size{2 * r + 2, 2 * r + 2};
        const Shape box = Box({0, 0}, size, r);
        Write(folder, fmt::format("box{}", radius), size, box);
        Write(folder, fmt::format("frame{}", radius), size, Without(box, Grown(box, -1.5f)));
    }

    // The left side of cards that come out of the edge of the screen: a line of four points along it, and light that
    // fades away to the right.
    for (const int radius : {4, 8, 12}) {
        const auto r = static_cast<float>(radius);
        const Shape card = Box({0, 0}, {200, 2 * r + 2}, r);
        Write(folder, fmt::format("cardEdge{}", radius), {r + 2, 2 * r + 2},
              Both(card, Box({0, 0}, {4, 2 * r + 2}, 0)));
        Write(folder, fmt::format("cardLight{}", radius), {64, 2 * r + 2}, [=](Vector2 p) {
            return Paint{1, card(p) < 0 ? std::min(1.0f, (64 - p.x) / (64 - r)) : 0};
        });
    }

    // For masks with soft edges.
    Write(folder, "softBox", {50, 50}, [](Vector2 p) { return Paint{0, Soft(Box({12, 12}, {38, 38}, 12)(p), 6)}; });

    Write(folder, "circle", {24, 24}, Disc({12, 12}, 12));
    Write(folder, "ring", {24, 24}, Ring({12, 12}, 11));
    Write(folder, "checkBoxOff", {24, 24}, Outline(Box({1, 1}, {23, 23}, 7)));
    Write(folder, "checkBoxOn", {24, 24},
          Without(Box({0, 0}, {24, 24}, 8), Line({{6.5f, 12.5f}, {10.5f, 16.5f}, {17.5f, 8}}, 2.5f)));
    Write(folder, "radioBoxOff", {24, 24}, Ring({12, 12}, 11));
    Write(folder, "radioBoxOn", {24, 24}, Union({Ring({12, 12}, 11), Disc({12, 12}, 6)}));
    // White with a shadow of its own, so that it stands out on any track.
    Write(folder, "knob", {32, 32}, [](Vector2 p) {
        if (Length(p - Vector2{16, 16}) < 12) return Paint{1, 1};
        return Paint{0, 0.45f * Soft(Length(p - Vector2{16, 17}) - 12, 1.5f)};
    });
    // A turning comet: the tail fades out behind the head.
    Write(folder, "wait", {24, 24}, [](Vector2 p) {
        const Vector2 from = p - Vector2{12, 12};
        const float turn = std::atan2(from.y, from.x) / (2 * std::numbers::pi_v<float>);
        const float tail = turn < 0 ? turn + 1 : turn;
        return Paint{1, Arc({12, 12}, 10, 20, 340, 2.5f)(p) < 0 ? tail : 0};
    });
}

}  // namespace Pictures
