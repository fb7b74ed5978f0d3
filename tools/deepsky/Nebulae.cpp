#include "tools/deepsky/Nebulae.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "tools/shared/Clouds.h"

namespace DeepSky {
namespace {

using ::Pictures::Clouds;
using ::Pictures::Step;

float Bell(float x, float width) {
    return std::exp(-x * x / (width * width));
}

Vector3 Mix(const Vector3& a, const Vector3& b, float t) {
    return a * (1 - t) + b * t;
}

// Moved about, as winds do.
Vector3 Torn(const Vector3& p, float size, float strength) {
    const Vector3 at = p * size;
    return p + Vector3{Clouds(at + Vector3{3, 7, 1}, 3), Clouds(at + Vector3{11, 2, 5}, 3),
                       Clouds(at + Vector3{6, 13, 9}, 3)} *
                   strength;
}

// Sharp folds, from 0 to about 1.
float Folds(const Vector3& at, int octaves) {
    const float fold = 1 - std::min(1.6f * std::abs(Clouds(at, octaves)), 1.0f);
    return fold * fold;
}

const Vector3 kHydrogen{1, 0.24f, 0.3f};
const Vector3 kOxygen{0.42f, 0.95f, 0.85f};
const Vector3 kStarlight{0.38f, 0.55f, 1};

// Structures run deep, or they would blur on the long way through.
Vector3 Deep(const Vector3& p) {
    return {p.x, p.y, 0.22f * p.z};
}

// A bowl in a dark cloud, blown out by the Trapezium at its upper edge and open towards us.
Gas Orion(const Vector3& p) {
    const Vector3 q = Torn(Deep(p), 2.1f, 0.16f);
    const float away = std::hypot(q.x, q.y, p.z);
    const Vector3 bowl{q.x - 0.12f, q.y + 0.33f, p.z};
    const float radius = std::hypot(bowl.x * 0.95f, bowl.y);
    const float floor = Bell(p.z - 0.25f + 0.9f * radius * radius, 0.16f);  // lies behind its rim

    const float folds = Folds(q * 4.5f, 5);
    const float fine = Folds(q * 11 + Vector3{5, 1, 2}, 4);
    const float wall = Bell(radius - 0.4f, 0.1f) * (0.3f + 1.3f * folds);
    const float haze = Step(0.66f, 0.05f, radius) * (0.3f + 0.9f * fine * folds);
    const float heart = std::exp(-away * 10) * (0.4f + 1.2f * fine) * (0.6f + 9 * Bell(away, 0.06f)) *
                        Step(0.2f, -0.02f, q.y + 0.25f * q.x);
    const float flux = std::exp(-3.4f * away);

    const Vector3 rim = Mix(kHydrogen, kStarlight, 0.4f * Step(0.4f, 0.85f, away));
    Gas gas{(rim * (2.6f * wall) + Vector3{0.5f, 0.34f, 0.75f} * (0.9f * haze)) * (floor * flux * 7) +
            Mix({1, 0.36f, 0.44f}, {1, 0.95f, 0.88f}, Bell(away, 0.12f)) * (heart * 16)};

    // Dust reaches in before the brightest part.
    const Vector3 bay = Torn(Deep(p), 6, 0.05f) - Vector3{-0.13f, 0.095f, 0};
    gas.cover = 30 * Bell(bay.x, 0.15f) * Bell(bay.y + 0.3f * bay.x, 0.03f) * Bell(p.z + 0.35f, 0.12f) +
                3.0f * Step(0.45f, 0.95f, Folds(q * 3 + Vector3{9, 9, 9}, 4)) * Step(0.75f, 0.3f, radius) *
                    Bell(p.z + 0.1f, 0.3f);
    return gas;
}

// --- Clouds of hydrogen around young stars

// A dark lane before them, from one place to another.
struct Lane {
    float x0, y0, x1, y1, width;
};

float Cover(std::span<const Lane> lanes, const Vector3& p) {
    float cover = 0;
    for (const Lane& lane : lanes) {
        const float dx = lane.x1 - lane.x0;
        const float dy = lane.y1 - lane.y0;
        const float t = std::clamp(((p.x - lane.x0) * dx + (p.y - lane.y0) * dy) / (dx * dx + dy * dy), 0.0f, 1.0f);
        const float away = std::hypot(p.x - lane.x0 - t * dx, p.y - lane.y0 - t * dy);
        cover = std::max(cover, Bell(away, lane.width));
    }
    return cover;
}

struct LitCloud {
    Vector3 shift;  // another piece of the same noise
    float wide, high;
    float heart;  // how much brighter its middle is
    std::vector<Lane> lanes;
    Vector3 color = kHydrogen;
};

Nebula Lit(LitCloud cloud) {
    return [cloud = std::move(cloud)](const Vector3& p) {
        const Vector3 q = Torn(Deep(p) + cloud.shift, 2.3f, 0.2f) - cloud.shift;
        const float away = std::hypot(q.x / cloud.wide, q.y / cloud.high, p.z / cloud.wide);
        const float folds = Folds(q * 4.2f + cloud.shift, 5);
        const float fine = Folds(q * 10 + cloud.shift, 4);
        const float density =
            Step(1.15f, 0.25f, away + 0.45f * Clouds(q * 3 + cloud.shift, 4)) * (0.16f + 3.6f * folds * (0.2f + fine));
        const float light = density * (std::exp(-2.2f * away) * 2.2f + cloud.heart * std::exp(-8 * away));
        const Vector3 torn = Torn(Torn(Deep(p) + cloud.shift, 3, 0.16f), 9, 0.05f) - cloud.shift;
        const float lanes = Cover(cloud.lanes, torn);
        Gas gas{Mix(cloud.color, {1, 0.75f, 0.78f}, 0.8f * Bell(away, 0.25f)) * light};
        gas.cover = 14 * lanes * (0.1f + Folds(torn * 6, 4)) * Bell(p.z + 0.3f, 0.2f) + 1.2f * density * folds;
        return gas;
    };
}

// Red around its star, blue where dust only sends back the light of another one.
Gas Trifid(const Vector3& p) {
    static const Nebula kRed =
        Lit({{4, 8, 2},
             0.5f,
             0.5f,
             5,
             {{0, -0.1f, -0.34f, 0.1f, 0.04f}, {0, -0.1f, 0.3f, 0.16f, 0.04f}, {0, -0.1f, 0.06f, -0.5f, 0.045f}}});
    static const Nebula kBlue = Lit({{1, 3, 7}, 0.42f, 0.34f, 3, {}, kStarlight});
    Gas gas = kRed(p + Vector3{0, 0.14f, 0});
    gas.light += kBlue(p - Vector3{0.03f, 0.32f, 0}).light * 0.8f;
    return gas;
}

// Dust between the sisters, combed by their light.
Gas Pleiades(const Vector3& p) {
    constexpr struct {
        float x, y, light;
    } kSisters[] = {{0, 0, 1},         {0.14f, -0.083f, 1.3f}, {0.2f, 0.14f, 0.9f},
                    {0.317f, 0, 0.7f}, {0.276f, 0.193f, 0.4f}, {-0.205f, -0.028f, 0.5f}};
    float light = 0;
    for (const auto& star : kSisters) {
        light += star.light * std::exp(-14 * std::hypot(p.x - star.x, p.y - star.y, 0.8f * p.z));
    }
    const Vector3 q = Torn(Deep(p), 2, 0.08f);
    const float combed = Folds({q.x * 3 + q.y * 5, q.y * 14 - q.x * 9, q.z * 4}, 4);
    return {kStarlight * (light * (0.3f + 1.1f * combed))};
}

// Young stars in the middle have blown it empty.
Gas Rosette(const Vector3& p) {
    const Vector3 q = Torn(Deep(p), 2.2f, 0.14f);
    const float away = std::hypot(q.x, q.y);
    const float folds = Folds(q * 4.5f, 5);
    const float wall = Bell(away - 0.42f, 0.17f) * Bell(p.z, 0.4f) * (0.3f + 1.4f * folds);
    const float dust = Step(0.6f, 1, Folds(q * 5 + Vector3{4, 4, 4}, 3)) * Bell(away - 0.36f, 0.12f);
    return {Mix(kHydrogen, {1, 0.6f, 0.62f}, Bell(away - 0.25f, 0.12f)) * (0.9f * wall), 2 * dust};
}

// --- What old stars leave behind

// A barrel of gas that we look into, so wide.
Nebula Barrel(float wide, Vector3 rim) {
    return [=](const Vector3& p) {
        const Vector3 q = Torn(p, 4, 0.05f);
        const float away = std::hypot(q.x * 0.94f + q.y * 0.1f, q.y * 1.12f) + 0.12f * p.z * p.z;
        const float folds = 0.6f + 0.8f * Folds(Deep(q) * 9, 3);
        const Vector3 light = rim * (1.6f * Bell(away - wide - 0.1f, 0.08f) + 0.06f * Step(0.95f, 0.6f, away)) +
                              Vector3{1, 0.75f, 0.3f} * (1.2f * Bell(away - wide, 0.09f)) +
                              kOxygen * (0.9f * Bell(away - wide + 0.12f, 0.13f)) +
                              kStarlight * (0.16f * Step(0.45f, 0.1f, away));
        return Gas{light * (0.42f * Bell(p.z, 0.5f) * folds)};
    };
}

// Shells about a white dwarf, one in another. The middle is as bright as it says, for a rim of 1.
Nebula Shells(float flatness, float middle, Vector3 inner, Vector3 outer) {
    return [=](const Vector3& p) {
        const Vector3 q = Torn(p, 3.5f, 0.06f);
        const float away = std::hypot(q.x + 0.3f * q.y * flatness, q.y * (1 + flatness), q.z);
        const float folds = 0.5f + Folds(Deep(q) * 7, 3);
        const Vector3 light = outer * (0.9f * Bell(away - 0.56f, 0.07f) + 0.15f * Step(0.66f, 0.5f, away)) +
                              inner * (1.3f * Bell(away - 0.3f, 0.07f) + middle * Step(0.36f, 0.2f, away));
        return Gas{light * (0.5f * folds)};
    };
}

// Gas that left to two sides, bright where it is dense.
Nebula Bipolar(float tilt, float wide) {
    return [=](const Vector3& p) {
        const Vector3 q = Torn(p, 3, 0.09f);
        const float along = q.x * std::cos(tilt) + q.y * std::sin(tilt);
        const float across = std::hypot(q.y * std::cos(tilt) - q.x * std::sin(tilt), q.z);
        const float away = std::hypot(along, across);
        const float waist = wide + 0.75f * std::abs(along);
        const float folds = 0.35f + Folds(Deep(q) * 6, 4);
        const float core = Step(waist * 1.15f, waist * 0.5f, across) * Step(0.66f, 0.45f, away);
        const float rim = core * Bell(away - 0.56f, 0.09f);
        const float ears = 0.07f * Step(0.74f, 0.45f, away);
        return Gas{(kOxygen * (0.6f * core + ears) + kHydrogen * (1.6f * rim)) * folds};
    };
}

Gas Owl(const Vector3& p) {
    const Vector3 q = Torn(p, 3, 0.05f);
    const float away = Length(q);
    const float eyes =
        Bell(std::hypot(q.x - 0.2f, q.y - 0.13f), 0.16f) + Bell(std::hypot(q.x + 0.22f, q.y + 0.1f), 0.16f);
    const float ball = Step(0.68f, 0.58f, away) * (1 - 0.72f * eyes) * (0.7f + 0.5f * Folds(Deep(q) * 5, 3));
    return {Mix(kOxygen, kHydrogen, 0.75f * Step(0.5f, 0.66f, away)) * (0.4f * ball)};
}

// Torn threads of the star's shell about the glow of what is left of it.
Gas Crab(const Vector3& p) {
    constexpr float kTilt = 0.65f;  // from upper left to lower right
    const Vector3 turned{p.x * std::cos(kTilt) - p.y * std::sin(kTilt), p.x * std::sin(kTilt) + p.y * std::cos(kTilt),
                         p.z};
    const Vector3 q = Torn(turned, 2.5f, 0.12f);
    const float away = std::hypot(q.x / 0.8f, q.y / 0.54f, q.z / 0.54f);
    const float threads = std::pow(Folds(q * 3.1f, 2), 9.0f) * Step(1.1f, 0.95f, away) * Step(0.35f, 0.8f, away);
    const Vector3 color = Mix({1, 0.38f, 0.16f}, kOxygen, Step(0.2f, 0.6f, Clouds(q * 3, 2)));
    const float glow = Step(1, 0.1f, away) * (0.5f + 0.6f * Folds(Deep(q) * 6, 3));
    return {color * (4.5f * threads) + Vector3{0.5f, 0.66f, 0.95f} * (0.3f * glow)};
}

// A star that shines in it.
Vector3 Spark(float x, float y, float light) {
    const float away = std::hypot(x, y);
    return Vector3{0.9f, 0.95f, 1} * (light * (Bell(away, 0.009f) + 0.05f * Bell(away, 0.04f)));
}

// An oval shell about a white dwarf, brighter at two sides.
struct Husk {
    float turn, wide, high;
    float sides;  // how much brighter they are
    float holes;  // how torn it is, up to 1
    Vector3 inside, rim;
};

Nebula Hollow(Husk husk) {
    return [=](const Vector3& p) {
        const Vector3 q = Torn(p, 3, 0.07f);
        const float across = q.x * std::cos(husk.turn) + q.y * std::sin(husk.turn);
        const float along = q.y * std::cos(husk.turn) - q.x * std::sin(husk.turn);
        const Vector3 place{across / husk.wide, along / husk.high, q.z / husk.wide};
        const float away = Length(place);
        const float side = place.x * place.x / std::max(away * away, 1e-4f);
        const float folds = 0.45f + 0.9f * Folds(Deep(q) * 7, 4);
        const float torn = 1 - husk.holes * Step(0.05f, 0.5f, Clouds(Deep(q) * 3.4f + Vector3{2, 6, 4}, 2) + 0.15f);
        const float shell = Bell(away - 1, away < 1 ? 0.16f : 0.1f) * (1 + husk.sides * side * side);
        const Vector3 light = husk.rim * (0.7f * shell) + husk.inside * (0.3f * Step(1, 0.7f, away)) +
                              husk.rim * (0.03f * Step(1.6f, 1, away));
        return Gas{light * (folds * torn) + Spark(p.x, p.y, 9) * Bell(p.z, 0.1f)};
    };
}

// --- Seen as a picture, for they are thin or known from one side only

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

const KnownNebula kNebulae[] = {
    {"C9", Flat(Cave), false, true},
    {"IC405", Flat(FlamingStar), false, true},
    {"IC2944", Lit({{2, 7, 3},
                    0.66f,
                    0.62f,
                    0.5f,
                    {{0.1f, 0.1f, 0.14f, 0.12f, 0.035f},
                     {0.2f, 0, 0.22f, 0.01f, 0.02f},
                     {0, -0.06f, 0.02f, -0.1f, 0.02f},
                     {0.3f, 0.2f, 0.31f, 0.2f, 0.015f}}})},
    {"IC5146", Lit({{6, 3, 1},
                    0.58f,
                    0.58f,
                    5,
                    {{-0.15f, 0.55f, 0, 0.12f, 0.045f},
                     {0.5f, -0.2f, 0.12f, -0.02f, 0.035f},
                     {-0.45f, -0.3f, -0.12f, -0.08f, 0.035f}}})},
    {"M1", Crab, true},
    {"M8",
     Lit({{1, 5, 3}, 0.78f, 0.5f, 7, {{-0.3f, 0.25f, 0.02f, -0.02f, 0.035f}, {0.02f, -0.02f, 0.1f, -0.3f, 0.04f}}}),
     true, true},
    {"M16",
     Lit({{7, 2, 6},
          0.62f,
          0.66f,
          4,
          {{-0.02f, -0.3f, 0.0f, -0.02f, 0.028f},
           {-0.08f, -0.28f, -0.075f, -0.09f, 0.024f},
           {0.06f, -0.3f, 0.06f, -0.12f, 0.018f},
           {-0.5f, 0.35f, -0.2f, 0.3f, 0.07f}}}),
     true, true},
    {"M17", Lit({{9, 4, 1}, 0.66f, 0.3f, 9, {{0.12f, 0.05f, 0.4f, 0.22f, 0.08f}}}), true, true},
    {"M20", Trifid, true, true},
    {"M27", Bipolar(0.5f, 0.2f), true},
    {"M42", Orion, true, true},
    {"M43", Flat(Mairan)},
    {"M45", Pleiades, false, true},
    {"M57", Barrel(0.5f, kHydrogen), true},
    {"M76", Bipolar(2.4f, 0.1f), true},
    {"M78", Lit({{2, 9, 9}, 0.6f, 0.5f, 6, {{-0.5f, -0.25f, 0.5f, -0.1f, 0.09f}}, {0.55f, 0.68f, 1}})},
    {"M97", Owl, true},
    {"NGC40", Hollow({0.35f, 0.4f, 0.54f, 2.2f, 0.2f, {0.45f, 0.45f, 0.75f}, {1, 0.36f, 0.3f}})},
    {"NGC246", Hollow({0.5f, 0.62f, 0.56f, 0.6f, 1, {0.3f, 0.5f, 0.75f}, {0.45f, 0.8f, 0.95f}})},
    {"NGC2070", Flat(Tarantula), false, true},
    {"NGC2238", Rosette, true, true},
    {"NGC2261", Flat(Fan)},
    {"NGC2392", Shells(0, 0.8f, {0.75f, 0.9f, 1}, {0.9f, 0.62f, 0.45f})},
    {"NGC2867", Hollow({0.2f, 0.46f, 0.4f, 0.7f, 0, {0.5f, 0.85f, 1}, kOxygen})},
    {"NGC3132", Shells(0.25f, 0.9f, {0.4f, 0.7f, 1}, {1, 0.55f, 0.35f})},
    {"NGC3195", Hollow({1.4f, 0.44f, 0.52f, 1.2f, 0.4f, {0.35f, 0.7f, 0.9f}, {0.95f, 0.6f, 0.5f}})},
    {"NGC3242", Shells(0.1f, 0.7f, kOxygen, {0.35f, 0.65f, 0.75f})},
    {"NGC3372",
     Lit({{3, 6, 8}, 0.72f, 0.66f, 6, {{0.05f, 0.02f, -0.3f, -0.42f, 0.05f}, {0.05f, 0.02f, 0.42f, -0.3f, 0.06f}}}),
     false, true},
    {"NGC6302", Bipolar(0.1f, 0.02f)},
    {"NGC6543", Shells(0.3f, 0.6f, kOxygen, {0.85f, 0.45f, 0.5f})},
    {"NGC6729", Flat(Corona), false, true},
    {"NGC6826", Shells(0.05f, 1, {0.6f, 0.95f, 1}, {0.35f, 0.6f, 0.8f})},
    {"NGC6888", Shells(0.35f, 0.05f, {0.9f, 0.3f, 0.3f}, kHydrogen)},
    {"NGC6960", Flat(Veil), false, true},
    {"NGC6992", Flat(EasternVeil), false, true},
    {"NGC7000",
     Lit({{5, 5, 5}, 0.62f, 0.72f, 1, {{0.5f, -0.12f, 0.12f, -0.22f, 0.11f}, {-0.5f, 0.1f, -0.25f, -0.4f, 0.1f}}}),
     false, true},
    {"NGC7009", Shells(0.45f, 0.7f, kOxygen, {0.3f, 0.7f, 0.6f})},
    {"NGC7023", Lit({{8, 3, 4}, 0.6f, 0.55f, 7, {{0.05f, 0.1f, 0.4f, 0.3f, 0.05f}}, kStarlight})},
    {"NGC7293", Barrel(0.42f, {1, 0.42f, 0.3f}), true, true},
    {"NGC7635", Flat(Bubble), false, true},
    {"NGC7662", Shells(0.08f, 0.8f, {0.5f, 0.85f, 1}, {0.3f, 0.5f, 0.85f})},
};

}  // namespace

std::span<const KnownNebula> KnownNebulae() {
    return kNebulae;
}

}  // namespace DeepSky
