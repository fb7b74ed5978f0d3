/*
 * Finds the opaque rectangles that pairs of flat triangles make on a target, and takes them from
 * areas that lie beneath. Corners pass through toPixels into a Box, and a pair that fills its box
 * goes to Covers::Add for Covers::Visible to use. Rounding stays on the careful side: covers
 * shrink to whole pixels, bounds grow.
 */
#include "engine/render/Covers.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Engine::Detail {
namespace {

constexpr int kLeastSide = 32;       // smaller covers save less than they cost
constexpr float kTolerance = 0.01f;  // pixels

struct Box {
    Vector2 low{1e9f, 1e9f};
    Vector2 high{-1e9f, -1e9f};

    void Add(const Vector3& p) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    // One bit for the corner at a place, or none: left and right at the bottom, then at the top.
    unsigned CornerAt(const Vector3& p) const {
        const auto isAt = [](float a, float b) { return std::abs(a - b) < kTolerance; };
        // A box thinner than the tolerance yields left corners alone, so it cannot pass for a
        // rectangle.
        const unsigned x = isAt(p.x, low.x) ? 1 : isAt(p.x, high.x) ? 2 : 0;
        return isAt(p.y, low.y) ? x : isAt(p.y, high.y) ? x << 2 : 0;
    }
};

constexpr unsigned kAllCorners = 0b1111;
// Bottom left with top right, 1 + 8; the falling pair is 2 + 4.
constexpr unsigned kRisingPair = 0b1001;
constexpr unsigned kFallingPair = 0b0110;

int Below(float place) {
    return Truncate<int>(std::floor(place));
}

int Above(float place) {
    return Truncate<int>(std::ceil(place));
}

// Whole pixels.
Area Inside(const Box& box) {
    // The tolerance forgives rounding errors: a low edge at 10.005 still gives 10, while 10.3
    // gives 11.
    return {Above(box.low.x - kTolerance), Above(box.low.y - kTolerance), Below(box.high.x + kTolerance),
            Below(box.high.y + kTolerance)};
}

}  // namespace

void Covers::Add(const Area& area) {
    if (area.Width() >= kLeastSide && area.Height() >= kLeastSide) areas_.push_back(area);
}

Area Covers::Visible(Area area) const {
    for (const Area& cover : areas_) area = area.Without(cover);
    return area;
}

Area FlatTriangles::Bounds() const {
    Box box;
    for (std::uint32_t i = first; i < first + count; ++i) box.Add(toPixels.Point(batch.Corner(i).position));
    return {Below(box.low.x) - 1, Below(box.low.y) - 1, Above(box.high.x) + 1, Above(box.high.y) + 1};
}

bool FlatTriangles::AreOpaque() const {
    for (std::uint32_t i = first; i < first + count; ++i) {
        if (batch.Corner(i).color.a != 255) return false;
    }
    return true;
}

void FlatTriangles::AddSolidsTo(Covers& covers, const Area& cut) const {
    // Steps by one triangle, so a pair is found wherever it starts: 9 corners give two tries, from
    // 0 and from 3.
    for (std::uint32_t i = first; i + 6 <= first + count; i += 3) {
        std::array<Vector3, 6> places;
        Box box;
        bool isSolid = true;
        for (std::uint32_t j = 0; j < 6; ++j) {
            const Batch::Vertex& vertex = batch.Corner(i + j);
            isSolid &= vertex.color.a == 255;
            box.Add(places[j] = toPixels.Point(vertex.position));
        }
        if (!isSolid) continue;
        // The two must have all corners, and two across from each other in common.
        unsigned corners[] = {0, 0};
        for (std::uint32_t j = 0; j < 6; ++j) corners[j / 3] |= box.CornerAt(places[j]);
        const unsigned common = corners[0] & corners[1];
        // A triangle has three corners at most, so both need all three: 0b1011 and 0b1101 share
        // 0b1001 and together fill 0b1111.
        if ((corners[0] | corners[1]) != kAllCorners || (common != kRisingPair && common != kFallingPair)) continue;
        // Cut first, so that Add measures the sides that remain.
        covers.Add(Inside(box).Intersection(cut));
    }
}

}  // namespace Engine::Detail
