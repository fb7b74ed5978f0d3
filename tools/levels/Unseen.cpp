/*
 * Finds where a map of a whole globe is blurred and lays fine relief from its sharp parts over
 * those places. Seen rates the sharpness, LargeShapes gives the brightness that the new ground
 * should have, and Patches picks a source for each blurred region. WithUnseenGround then blends
 * the relief of nearby patches pixel by pixel. Brightness is held in planes of the map's size,
 * while places on the globe are unit vectors, so that distances hold near the poles too.
 */
#include "tools/levels/Unseen.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <vector>

#include "engine/math/Random.h"
#include "engine/math/Vector.h"
#include "mathlib/Noise3.h"
#include "tools/shared/Angles.h"
#include "tools/shared/Clouds.h"

namespace {

using Engine::Image;
using Engine::Random;
using Engine::Vector3;
using Pictures::Step;

// --- Maps

// One number for each pixel of a map of a whole world.
struct Shades {
    int width;
    std::vector<float> values;

    int Height() const { return static_cast<int>(values.size()) / width; }
    float& At(int x, int y) { return values[static_cast<std::size_t>(y * width + x)]; }
    float At(int x, int y) const { return values[static_cast<std::size_t>(y * width + x)]; }

    float Latitude(int y) const { return ((static_cast<float>(y) + 0.5f) / static_cast<float>(Height()) - 0.5f) * kPi; }
    // The middle of the pixel as a unit vector, with y towards the last row. At(place) goes the
    // opposite way.
    Vector3 Place(int x, int y) const {
        const float longitude = (static_cast<float>(x) + 0.5f) / static_cast<float>(width) * 2 * kPi;
        const float across = std::cos(Latitude(y));
        return {across * std::cos(longitude), std::sin(Latitude(y)), across * std::sin(longitude)};
    }
    // Smooth between the pixels.
    float At(const Vector3& place) const {
        // The added 1 keeps x positive, so that the cast rounds down, and the remainder wraps it.
        // With a width of 1024, longitude 0 gives 1023.5: halfway between the last column and the
        // first.
        const float x = (std::atan2(place.z, place.x) / (2 * kPi) + 1) * static_cast<float>(width) - 0.5f;
        const float high = (std::asin(std::clamp(place.y, -1.0f, 1.0f)) / kPi + 0.5f) * static_cast<float>(Height());
        // Stops just short of the last row, because row(bottom + 1) must still exist.
        const float y = std::clamp(high - 0.5f, 0.0f, static_cast<float>(Height()) - 1.001f);
        const int left = static_cast<int>(x);
        const int bottom = static_cast<int>(y);
        const auto row = [&](int i) {
            return std::lerp(At(left % width, i), At((left + 1) % width, i), x - static_cast<float>(left));
        };
        return std::lerp(row(bottom), row(bottom + 1), y - static_cast<float>(bottom));
    }
};

// A plane of the same size, with each value computed from its index; like gives only the shape.
template <typename Value>
Shades Each(const Shades& like, const Value& value) {
    Shades plane = like;
    for (std::size_t i = 0; i < plane.values.size(); ++i) plane.values[i] = value(i);
    return plane;
}

// The mean of what is so near on the globe, in parts of the map's width.
Shades Blurred(Shades plane, float reach) {
    // Running sums make the cost independent of the reach: a mean is the difference of two sums
    // over their distance. They are doubles because small differences of long sums would lose too
    // much as floats. The second pass softens the hard edge of the first window.
    const int width = plane.width;
    const int height = plane.Height();
    const float pixels = reach * static_cast<float>(width);
    std::vector<double> sums;
    const auto mean = [&](int from, int to) {
        return static_cast<float>((sums[static_cast<std::size_t>(to)] - sums[static_cast<std::size_t>(from)]) /
                                  (to - from));
    };
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < height; ++y) {
            // Rows near the poles are shorter on the globe, so the window widens: 6 pixels at the
            // equator become 12 at 60 degrees. The limit keeps it within one turn and within the
            // sums.
            const float wide = std::min(pixels / std::cos(plane.Latitude(y)), static_cast<float>(width) / 2 - 1);
            const int far = static_cast<int>(std::lround(wide));
            sums = {0};
            // The row is laid out twice, starting half a turn early, so that windows can cross the
            // map's edge. For an even width, pixel x is found at x + width / 2.
            for (int x = 0; x < 2 * width; ++x) sums.push_back(sums.back() + plane.At((x + width / 2) % width, y));
            for (int x = 0; x < width; ++x) plane.At(x, y) = mean(x + width / 2 - far, x + width / 2 + far + 1);
        }
        const int far = static_cast<int>(std::lround(pixels));
        for (int x = 0; x < width; ++x) {
            sums = {0};
            for (int y = 0; y < height; ++y) sums.push_back(sums.back() + plane.At(x, y));
            // Columns do not wrap. At the poles the window is cut off, and the mean divides by
            // what is left.
            for (int y = 0; y < height; ++y) plane.At(x, y) = mean(std::max(y - far, 0), std::min(y + far + 1, height));
        }
    }
    return plane;
}

// 1 where the map has as fine detail as it can have, 0 where it is blurred.
Shades Seen(const Shades& shown) {
    constexpr float kCap = 0.02f;  // of the height: drawn out to lines
    const int height = shown.Height();
    const int cap = static_cast<int>(kCap * static_cast<float>(height));
    Shades fine{shown.width, std::vector<float>(shown.values.size())};
    // The rows of both caps stay 0 and so count as unseen. The cap has to be at least one row,
    // since the loop reads the rows above and below.
    for (int y = cap; y < height - cap; ++y) {
        for (int x = 0; x < shown.width; ++x) {
            // How far a pixel departs from the line between its neighbors: an even slope gives 0.
            fine.At(x, y) = std::abs(2 * shown.At(x, y) - shown.At(x, y - 1) - shown.At(x, y + 1));
        }
    }
    fine = Blurred(fine, 0.006f);
    std::vector<float> sorted = fine.values;
    // The sharpness that a quarter of the pixels exceed. Measuring against it makes the limits
    // below fit maps of any contrast. The copy is needed because nth_element changes the order.
    const auto usual = sorted.begin() + static_cast<std::ptrdiff_t>(sorted.size() * 3 / 4);
    std::ranges::nth_element(sorted, usual);
    // Edges of pictures are no good ground.
    const Shades seen =
        Blurred(Each(fine, [&](std::size_t i) { return Step(0.3f, 0.5f, fine.values[i] / *usual); }), 0.006f);
    return Each(seen, [&](std::size_t i) { return Step(0.7f, 1, seen.values[i]); });
}

// What is large on the map. Pictures from afar are as bright on the whole as those from near by.
Shades LargeShapes(const Shades& shown, const Shades& seen, float known) {
    constexpr float kAround = 0.08f;
    const auto mean = [&](const Shades& parts) {
        const Shades sums =
            Blurred(Each(shown, [&](std::size_t i) { return parts.values[i] * shown.values[i]; }), kAround);
        const Shades all = Blurred(parts, kAround);
        return Each(shown, [&](std::size_t i) { return sums.values[i] / all.values[i]; });
    };
    // Keeps the division defined where no such ground is near. There all weights are equally
    // small, both means come out the same, and the brightness is not shifted.
    constexpr float kLeast = 1e-3f;
    const Shades good = mean(Each(seen, [&](std::size_t i) { return seen.values[i] + kLeast; }));
    const Shades blurred = mean(Each(seen, [&](std::size_t i) { return 1 - seen.values[i] + kLeast; }));
    const Shades large = Blurred(shown, known);
    // If sharp ground nearby has a mean of 120 and blurred ground 100, a large shape of 95 becomes
    // 115.
    return Each(shown, [&](std::size_t i) { return large.values[i] + good.values[i] - blurred.values[i]; });
}

// --- Patches

// Directions at a place on the globe.
struct Compass {
    Vector3 up;
    // Any axis not parallel to up will do for the cross product, so close to the poles x takes the
    // place of y. The order of the members matters: east needs up, and north needs both.
    Vector3 east = Normalized(Cross(up, std::abs(up.y) < 0.9999f ? Vector3{0, 1, 0} : Vector3{1, 0, 0}));
    Vector3 north = Cross(east, up);
};

struct Patch {
    Compass here;
    Compass from;

    // Where its relief is for a place on it.
    Vector3 Source(const Vector3& place) const {
        // Reads the place in the axes of here and rebuilds it in those of from. The middle of the
        // patch thus lands on from.up, and north stays north, which keeps the shadows on the same
        // side.
        return from.east * Dot(place, here.east) + from.up * Dot(place, here.up) + from.north * Dot(place, here.north);
    }
};

// Needs y from -1 to 1. Equal steps of y cut equal areas from a sphere, so even heights spread
// places evenly.
Vector3 AtHeight(float y, float turn) {
    const float across = std::sqrt(1 - y * y);
    return {across * std::cos(turn), y, across * std::sin(turn)};
}

// All around the globe, where it was not seen well.
std::vector<Patch> Patches(const Shades& ground, const Shades& seen, float size) {
    constexpr int kTries = 400;
    constexpr float kHighest = 0.8f;  // nothing from near the poles
    Random random(3);
    const auto part = [&] { return static_cast<float>(random.NextDouble()); };
    std::vector<Patch> patches;
    // One patch for each size * size of the sphere's area: a size of 0.2 gives 314.
    const int count = static_cast<int>(4 * kPi / (size * size));
    for (int i = 0; i < count; ++i) {
        constexpr float kGoldenAngle = 2.39996f;
        // The heights rise with i, and skipping some does not upset that. WithUnseenGround
        // searches the result by height and relies on it.
        const Compass here{AtHeight((static_cast<float>(i) + 0.5f) * 2 / static_cast<float>(count) - 1,
                                    kGoldenAngle * static_cast<float>(i))};
        if (seen.At(here.up) == 1) continue;
        Patch best{here, here};
        float least = 1e9f;
        for (int k = 0; k < kTries; ++k) {
            const Compass from{AtHeight(std::lerp(-kHighest, kHighest, part()), 2 * kPi * part())};
            // The least bad of the tries wins. A difference of 20 in brightness costs 5, but each
            // of the five probes on unseen ground costs up to 40, so sharpness counts far more
            // than a perfect match.
            float flaws = std::abs(ground.At(from.up) - ground.At(here.up)) / 4;
            for (const Vector3& way : {from.east, from.north, -from.east, -from.north, Vector3{}}) {
                flaws += 40 * (1 - seen.At(Normalized(from.up + way * size)));
            }
            // No crater shall be there too often.
            for (const Patch& other : patches) flaws += 10 * Step(2 * size, 0, Length(other.from.up - from.up));
            if (flaws >= least) continue;
            least = flaws;
            best.from = from;
        }
        patches.push_back(best);
    }
    return patches;
}

}  // namespace

Image WithUnseenGround(Image map, const Unseen& unseen) {
    const auto channels = static_cast<std::size_t>(map.channels);
    Shades shown{map.width, {}};
    // The second channel stands for the brightness, so the map needs at least two.
    for (std::size_t i = 0; i < map.pixels.size(); i += channels) shown.values.push_back(map.pixels[i + 1]);
    const Shades seen = Seen(shown);
    const Shades ground = LargeShapes(shown, seen, unseen.known);
    const Shades large = Blurred(shown, unseen.known);
    // What is smaller than the known shapes, above or below 0; it can be added to any ground.
    const Shades relief = Each(shown, [&](std::size_t i) { return shown.values[i] - large.values[i]; });
    const std::vector<Patch> patches = Patches(ground, seen, unseen.patch);

    const Tovu::MathLib::Noise3 noise{Random(4)};
    for (int y = 0; y < map.height; ++y) {
        for (int x = 0; x < map.width; ++x) {
            // All borders are ragged.
            const Vector3 place = shown.Place(x, y);
            const Vector3 wave = place * (2.4f / unseen.patch);
            const Vector3 aside{noise.Value(wave), noise.Value(wave + Vector3{9, 0, 0}),
                                noise.Value(wave + Vector3{0, 9, 0})};
            const Vector3 at = place + aside * (0.3f * unseen.patch);
            // The smaller of the two lets the ragged border eat into sharp ground but never keeps
            // a blurred pixel.
            const float kept = std::min(seen.At(x, y), seen.At(Normalized(at)));

            // They are in the order of their height.
            const auto height = [](const Patch& patch) { return patch.here.up.y; };
            const std::span near(std::ranges::lower_bound(patches, at.y - 2 * unseen.patch, {}, height),
                                 std::ranges::upper_bound(patches, at.y + 2 * unseen.patch, {}, height));
            // Sharp pixels stay untouched. The test for an empty range has to come before
            // min_element is read.
            if (kept == 1 || near.empty()) continue;
            const auto away = [&](const Patch& patch) { return Dot(at - patch.here.up, at - patch.here.up); };
            const float nearest = away(*std::ranges::min_element(near, {}, away));
            float sum = 0;
            float squares = 0;
            for (const Patch& patch : near) {
                // The nearest patch has weight 1, so the sums are never empty. Others drop out
                // once their squared distance exceeds the nearest by about 0.28 of the squared
                // patch width.
                const float weight = std::exp((nearest - away(patch)) * 14 / (unseen.patch * unseen.patch));
                if (weight < 0.02f) continue;
                // Taken at place and not at the shifted point: only the borders are ragged, the
                // relief is not distorted.
                sum += weight * relief.At(patch.Source(place));
                squares += weight * weight;
            }
            // As strong where patches meet as within them.
            const float made = ground.At(x, y) + sum / std::sqrt(squares);
            // A factor for all channels keeps the tint. With 80 on the map, 100 made and half
            // kept, it is 1.125.
            const float change = std::lerp(made / std::max(shown.At(x, y), 1.0f), 1.0f, kept);
            std::uint8_t* pixel = &map.pixels[static_cast<std::size_t>(y * map.width + x) * channels];
            for (std::size_t c = 0; c < channels; ++c) {
                pixel[c] = static_cast<std::uint8_t>(std::clamp(static_cast<float>(pixel[c]) * change, 0.0f, 255.0f));
            }
        }
    }
    return map;
}
