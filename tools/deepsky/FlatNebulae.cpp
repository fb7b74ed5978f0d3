#include <algorithm>
#include <cmath>

#include "tools/deepsky/Folds.h"
#include "tools/deepsky/Nebulae.h"

namespace DeepSky {
namespace {

// Its light and cover as they are seen, at a place of the sky.
using Sheet = Gas (*)(float x, float y);

Nebula Flat(Sheet sheet) {
    return [sheet](const Vector3& p) -> Gas {
        constexpr float kDepth = 0.05f;
        if (std::abs(p.z) > 3 * kDepth) return {};
        const float part = Bell(p.z, kDepth) / (kDepth * 1.7725f);
        const Gas gas = sheet(p.x, p.y);
        return {gas.light * part, gas.cover * part};
    };
}

// The wave of an old explosion, which sweeps the gas together: threads along its way, in red where it has cooled and
// in green where it is hot. It runs to smaller values of `across`.
Vector3 Threads(float along, float across, float broad) {
    const float x = across / broad;
    const float y = along / broad;
    const float bent = x + 0.45f * Clouds({x * 0.7f, y * 0.7f, 1}, 2) + 0.12f * Clouds({x * 3, y * 3, 4}, 2);
    const auto threads = [&](float from, float to, float shift, float slant) {
        const float t = (bent - from) / (to - from);
        if (t <= 0 || t >= 1) return 0.0f;
        const float fold = Folds({bent * 1.9f + slant * y, y * 0.7f - slant * bent + shift, shift}, 4);
        const float faint = 0.55f + Clouds({y * 0.8f, shift, x}, 3);
        const float thread = std::pow(fold, 5.0f);
        return (0.05f + 0.16f * fold + 1.9f * thread) * std::max(faint, 0.04f) * Step(0, 0.15f, t) * Step(1, 0.25f, t);
    };
    return Vector3{1, 0.24f, 0.2f} * (threads(-0.5f, 1.6f, 5, 0.3f) + 0.6f * threads(-0.3f, 1.9f, 17, -0.5f)) +
           Vector3{0.24f, 0.72f, 0.8f} * (threads(-0.7f, 1.1f, 11, -0.25f) + 0.6f * threads(-0.6f, 1.5f, 23, 0.45f));
}

// The western part of the loop in Cygnus passes a bright star; a wedge of threads hangs in its middle.
Gas Veil(float x, float y) {
    const float broom = 0.03f - x + 0.3f * (y - 0.05f) * (y - 0.05f);
    const float ends = Step(0.42f, 0.12f, y) * Step(-0.5f, -0.12f, y);
    Vector3 light = Threads(y, broom, 0.02f + 0.035f * Step(0.1f, -0.3f, y)) * (1.3f * ends);
    const float down = 0.62f - y + 0.2f * Clouds({x * 5, y * 5, 3}, 3);  // in the wedge, from its upper edge
    const float wedge = x + 0.34f - 0.2f * y;
    light += Threads(y - 0.5f * x, wedge + 0.05f, 0.045f + 0.05f * Step(0.6f, 0, down)) *
             (0.75f * Step(0, 0.25f, down) * Step(0.85f, 0.3f, down));
    return {light};
}

Gas EasternVeil(float x, float y) {
    const float edge = x + 0.16f - 0.16f * y - 0.24f * y * y;
    return {Threads(y, edge, 0.2f + 0.08f * Step(0.2f, -0.8f, y)) * (1.25f * Step(0.98f, 0.45f, std::hypot(x, y)))};
}

// A hot star's wind blows a bubble into the cloud that it was born in.
Gas Bubble(float x, float y) {
    const Vector3 q = Torn({x, y, 0.7f}, 2.6f, 0.12f);
    const float folds = Folds(q * 4, 5);
    const float cloud = Step(0.95f, 0.1f, std::hypot(q.x / 0.95f, q.y / 0.62f)) * (0.12f + 0.75f * folds * folds);
    const float out = std::hypot(x + 0.01f * Clouds({x * 9, y * 9, 2}, 2), y) / 0.2f;
    const float towards = 0.5f + 0.5f * (y - 0.4f * x) / std::max(0.2f * out, 1e-3f);  // where the cloud is dense
    const float skin = Bell(out - 1, out < 1 ? 0.12f : 0.035f) * (0.35f + 0.9f * towards * towards);
    const float ridge = Bell(std::hypot(q.x + 0.16f, q.y - 0.2f), 0.13f) * folds * folds;
    Vector3 light = kHydrogen * (0.55f * cloud) * (out < 1 ? 0.6f : 1.0f);
    light += Vector3{0.55f, 0.7f, 1} * (0.75f * skin * (0.7f + 0.6f * folds) + 0.09f * Step(1.02f, 0.9f, out));
    light += Vector3{1, 0.62f, 0.5f} * (1.5f * ridge) + Spark(x + 0.055f, y - 0.085f, 1.6f);
    return {light};
}

// The heart of a neighbour galaxy's largest cloud: loops of gas about a thousand young stars.
Gas Tarantula(float x, float y) {
    constexpr struct {
        float x, y, radius, light;
    } kLoops[] = {{-0.17f, -0.02f, 0.17f, 1.2f}, {0.13f, 0.21f, 0.24f, 1},    {0.17f, -0.05f, 0.13f, 0.8f},
                  {-0.05f, -0.33f, 0.29f, 0.7f}, {-0.37f, 0.27f, 0.2f, 0.6f}, {0.46f, 0.05f, 0.25f, 0.45f},
                  {0.3f, -0.46f, 0.15f, 0.4f},   {-0.5f, -0.2f, 0.26f, 0.4f}};
    const Vector3 q = Torn(Torn({x, y, 0.4f}, 1.9f, 0.24f), 5, 0.06f);
    const float away = std::hypot(x, y);
    const float folds = Folds(q * 5, 5);
    float loops = 0;
    for (const auto& loop : kLoops) {
        const float broken = Step(-0.35f, 0.5f, Clouds({q.x * 3, q.y * 3, 9 * loop.radius}, 2));
        loops += loop.light * broken * Bell(std::hypot(q.x - loop.x, q.y - loop.y) - loop.radius, 0.04f);
    }
    const float flux = std::exp(-2.3f * away);
    const float haze = Step(0.98f, 0.1f, away + 0.15f * Clouds(q * 2, 3)) * (0.1f + 0.75f * folds * folds);
    const Vector3 color = Mix({1, 0.34f, 0.36f}, {0.85f, 0.8f, 0.85f}, Step(0.32f, 0.02f, away));
    Vector3 light = color * (flux * (1.7f * loops * (0.25f + folds) + haze));
    light += Vector3{0.9f, 0.95f, 1} * (1.5f * Bell(away, 0.035f) + 0.4f * Bell(std::hypot(q.x, q.y), 0.12f));
    return {light};
}

// A young star lights the walls of the funnel that it looks out of.
Gas Fan(float x, float y) {
    const float up = y + 0.52f;
    const float away = std::hypot(x, up);
    const float side = std::atan2(x, up) + 0.12f - 0.18f * away + 0.05f * Clouds({x * 4, y * 4, 3}, 3);
    const float streaks = 0.55f + 0.7f * Folds({side * 4, away * 1.3f, 2}, 4);
    const float walls = 0.5f + 0.8f * Bell(std::abs(side) - 0.42f, 0.12f);
    const float fan =
        Step(0.58f, 0.46f, std::abs(side)) * Step(1.35f, 0.5f, away + 0.12f * Clouds({x * 3, y * 3, 8}, 3));
    const Vector3 light = Vector3{0.72f, 0.84f, 1} * (fan * walls * streaks * 0.42f / (0.25f + away));
    return {light + Spark(x, up, 1.8f) + Vector3{1, 0.9f, 0.75f} * (0.6f * Bell(away, 0.035f))};
}

// Young stars at the edge of a dark cloud: it hides all that stands behind, and sends back their light where it is
// near.
Gas Corona(float x, float y) {
    constexpr struct {
        float x, y, wide, light;
    } kStars[] = {{0.14f, 0.25f, 0.13f, 1.1f},
                  {0.2f, 0.2f, 0.13f, 1.1f},
                  {0.6f, -0.36f, 0.12f, 0.8f},
                  {0.02f, 0.02f, 0.05f, 0.5f}};
    const Vector3 q = Torn({x, y, 0.2f}, 2.4f, 0.15f);
    const float folds = Folds(q * 4, 5);
    float near = 0;
    for (const auto& star : kStars) {
        const float away = std::hypot(x - star.x, y - star.y) / star.wide;
        near += star.light * std::exp(-1.1f * away) * (0.45f + 0.8f * folds);
    }
    // The fan of the star that gave it its number opens to the south-east, and so does the dark cloud.
    const float back = -0.7f * (x + y);
    const float fan = std::exp(-24 * std::hypot(x, y)) * Step(0.8f, 0.2f, std::abs(std::atan2(0.7f * (x - y), back)));
    const float dust = Step(1, 0.1f, std::hypot((0.7f * (q.x + q.y) + 0.38f) / 0.6f, 0.7f * (q.x - q.y) / 0.4f));
    const float edge = Step(1, 0.6f, std::hypot(x, y));
    Vector3 light = kStarlight * (0.8f * near * edge) + Vector3{1, 0.85f, 0.6f} * (1.6f * fan);
    light += Spark(x - 0.14f, y - 0.25f, 1.8f) + Spark(x - 0.2f, y - 0.2f, 1.8f) + Spark(x, y, 0.7f);
    return {light, 1.1f * dust * (0.8f + 0.5f * folds)};
}

// The small neighbour of Orion's nebula: a ball of gas about one star, cut by the same dust.
Gas Mairan(float x, float y) {
    const Vector3 q = Torn({x, y, 0.9f}, 2.5f, 0.12f);
    const float away = std::hypot(q.x * 1.05f, q.y);
    const float folds = Folds(q * 4.5f, 5);
    const float tail = 0.3f * Bell(std::hypot(q.x + 0.16f, q.y - 0.5f), 0.2f);  // which makes it a comma
    const float bay = Step(-0.12f, -0.34f, q.x - 0.5f * q.y * q.y + 0.08f * Clouds(q * 5, 3)) * Step(0.45f, 0.2f, q.y);
    const float ball = Step(0.62f, 0.3f, away) * (0.2f + 0.9f * folds) * std::exp(-2.1f * away);
    const Vector3 color = Mix({1, 0.36f, 0.42f}, {0.72f, 0.72f, 0.95f}, Bell(away, 0.22f));
    const Vector3 light = color * ((1.5f * ball + tail * folds) * (1 - 0.9f * bay)) + Spark(x, y, 1.8f);
    // It stands before the outskirts of the large one.
    return {light * 1.8f, 1.4f * Step(0.9f, 0.45f, std::hypot(q.x, q.y - 0.08f))};
}

// A runaway star lights gas that it only passes by: flames of hydrogen, and near the star dust that sends its own light
// back.
Gas FlamingStar(float x, float y) {
    const Vector3 q = Torn({x, y, 0.5f}, 2.1f, 0.13f);
    const float star = std::hypot(x + 0.16f, y + 0.1f);
    const float round = std::hypot(q.x - 0.2f, q.y + 0.62f);  // the flames run in arcs about this place
    const float along = std::atan2(q.x - 0.2f, q.y + 0.62f);
    const float flames = Folds({round * 5, along * 1.3f, 4}, 5);
    const float fine = Folds({round * 13, along * 3, 7}, 4) * Step(0.1f, 0.4f, round);
    const float arc = Bell(round - 0.6f, 0.2f) * Step(0.95f, 0.2f, std::abs(along + 0.1f));
    const float tongue = Bell(round - 0.86f, 0.1f) * Step(0.75f, 0.1f, std::abs(along - 0.35f));
    const float haze = Step(0.95f, 0.15f, std::hypot(q.x, 1.15f * q.y)) * Folds(q * 3, 5);
    const float flux = std::exp(-1.5f * star);
    Vector3 light =
        kHydrogen * (flux * (arc * (0.25f + 1.6f * flames * (0.4f + fine)) + 0.8f * tongue * fine) + 0.1f * haze);
    light += kStarlight * (1.1f * std::exp(-6.5f * star) * Step(0.7f, 0.3f, star) * (0.25f + 1.2f * flames * fine));
    const float dust = Step(0.55f, 0.95f, Folds({round * 4, along * 1.6f, 12}, 4)) * arc;
    return {light * (1 - 0.75f * dust) + Spark(x + 0.16f, y + 0.1f, 1.6f)};
}

// Young stars eat into a dark cloud. Its edge glows, and behind an arch of it lies the cave.
Gas Cave(float x, float y) {
    const Vector3 q = Torn(Torn({x, y, 0.8f}, 1.8f, 0.16f), 6, 0.03f);
    const float folds = Folds(q * 4, 5);
    const float fine = Folds(q * 10, 4);
    const float front = 0.5f * q.x + 0.85f * q.y - 0.14f + 0.45f * q.x * q.x +
                        0.3f * Clouds(q * 2.3f, 3);  // above it the cloud is whole
    const float mouth = std::hypot((q.x + 0.04f) / 0.3f, (q.y + 0.06f) / 0.15f) - 1;
    const float cloud = std::max(Step(-0.02f, 0.05f, front), Step(0.12f, -0.25f, mouth));
    const float flux = std::exp(-1.3f * std::hypot(x + 0.12f, y + 0.42f));
    const float gas = Step(1, 0.2f, std::hypot(q.x, q.y)) * (0.18f + 0.9f * folds * (0.7f + 0.5f * fine));
    const float rim = Bell(front, 0.025f) + 0.9f * Bell(mouth - 0.1f, 0.1f) * Step(-0.16f, 0.04f, q.y);
    const float edge = Step(0.95f, 0.35f, std::hypot(x, y) + 0.3f * Clouds(q * 2, 3));
    Vector3 light =
        Mix(kHydrogen, {1, 0.6f, 0.6f}, 0.6f * flux) * (flux * (1.1f * gas * (1 - 0.94f * cloud) + 0.85f * rim * edge));
    light += Vector3{0.5f, 0.36f, 0.3f} * (0.07f * cloud * edge * (0.4f + folds)) +
             kStarlight * (0.5f * Bell(std::hypot(x - 0.42f, y - 0.24f), 0.13f) * (0.3f + folds));
    return {light, 1.3f * cloud * edge};
}

const KnownNebula kFlatNebulae[] = {
    {"C9", Flat(Cave), false, true},
    {"IC405", Flat(FlamingStar), false, true},
    {"M43", Flat(Mairan)},
    {"NGC2070", Flat(Tarantula), false, true},
    {"NGC2261", Flat(Fan)},
    {"NGC6729", Flat(Corona), false, true},
    {"NGC6960", Flat(Veil), false, true},
    {"NGC6992", Flat(EasternVeil), false, true},
    {"NGC7635", Flat(Bubble), false, true},
};

}  // namespace

std::span<const KnownNebula> FlatNebulae() {
    return kFlatNebulae;
}

}  // namespace DeepSky
