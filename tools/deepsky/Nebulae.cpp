/*
 * Describes nebulae as formulas that give the light and cover of the gas at any place, and lists
 * them by name. A formula first shifts the place with Torn, so that its outlines fray, then builds
 * balls, shells and walls from distances with Bell and Step, and fills them with threads from
 * Folds. Single objects have a function of their own; makers such as Lit, Barrel and Hollow return
 * a formula that holds copies of its numbers. Depth matters throughout, since cover dims only what
 * lies at a larger z.
 */
#include "tools/deepsky/Nebulae.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "tools/deepsky/Folds.h"

namespace DeepSky {
namespace {

// Structures run deep, or they would blur on the long way through.
Vector3 Deep(const Vector3& p) {
    return {p.x, p.y, 0.22f * p.z};
}

// A bowl in a dark cloud, blown out by the Trapezium at its upper edge and open towards us.
Gas Orion(const Vector3& p) {
    const Vector3 q = Torn(Deep(p), 2.1f, 0.16f);
    // Takes the true depth p.z, as q.z is squeezed by Deep and would stretch the heart far along
    // the line of sight.
    const float away = std::hypot(q.x, q.y, p.z);
    const Vector3 bowl{q.x - 0.12f, q.y + 0.33f, p.z};
    const float radius = std::hypot(bowl.x * 0.95f, bowl.y);
    // The glowing sheet lies at z = 0.25 - 0.9 * radius * radius: at 0.25 in the middle of the
    // bowl, and at about 0.03 for a radius of 0.5, so it curves towards us.
    const float floor = Bell(p.z - 0.25f + 0.9f * radius * radius, 0.16f);  // lies behind its rim

    const float folds = Folds(q * 4.5f, 5);
    const float fine = Folds(q * 11 + Vector3{5, 1, 2}, 4);
    const float wall = Bell(radius - 0.4f, 0.1f) * (0.3f + 1.3f * folds);
    const float haze = Step(0.66f, 0.05f, radius) * (0.3f + 0.9f * fine * folds);
    // Falls off steeply around the origin, and the last factor cuts it off towards larger y, where
    // the bowl ends.
    const float heart = std::exp(-away * 10) * (0.4f + 1.2f * fine) * (0.6f + 9 * Bell(away, 0.06f)) *
                        Step(0.2f, -0.02f, q.y + 0.25f * q.x);
    const float flux = std::exp(-3.4f * away);

    const Vector3 rim = Mix(kHydrogen, kStarlight, 0.4f * Step(0.4f, 0.85f, away));
    Gas gas{(rim * (2.6f * wall) + Vector3{0.5f, 0.34f, 0.75f} * (0.9f * haze)) * (floor * flux * 7) +
            Mix({1, 0.36f, 0.44f}, {1, 0.95f, 0.88f}, Bell(away, 0.12f)) * (heart * 16)};

    // Dust reaches in before the brightest part.
    const Vector3 bay = Torn(Deep(p), 6, 0.05f) - Vector3{-0.13f, 0.095f, 0};
    // The bay has to lie before the glowing sheet to hide it, hence its place at z = -0.35. In its
    // middle the cover adds up to 30 * 0.12 * 1.77, about 6.4, which lets through some 0.2
    // percent. The second part is a thin veil of scattered dust over the bowl.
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

// Measures the distance to the nearest point of each lane; clamping t makes the lanes end round
// instead of running on. The two ends of a lane must differ, as their squared distance is the
// divisor. The strongest lane counts, not the sum, so crossings get no darker.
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

// The table fills these by position, so a new field belongs at the end and needs a default.
struct LitCloud {
    Vector3 shift;  // another piece of the same noise
    float wide, high;
    float heart;  // how much brighter its middle is
    std::vector<Lane> lanes;
    Vector3 color = kHydrogen;
};

Nebula Lit(LitCloud cloud) {
    return [cloud = std::move(cloud)](const Vector3& p) {
        // The shift is added for the noise and taken off again: the cloud stays in its place but
        // gets a pattern of its own.
        const Vector3 q = Torn(Deep(p) + cloud.shift, 2.3f, 0.2f) - cloud.shift;
        const float away = std::hypot(q.x / cloud.wide, q.y / cloud.high, p.z / cloud.wide);
        const float folds = Folds(q * 4.2f + cloud.shift, 5);
        const float fine = Folds(q * 10 + cloud.shift, 4);
        const float density =
            Step(1.15f, 0.25f, away + 0.45f * Clouds(q * 3 + cloud.shift, 4)) * (0.16f + 3.6f * folds * (0.2f + fine));
        // Two falls from the middle, a wide one and a narrow one for the heart. At the middle they
        // sum to 2.2 + heart, so 11.2 for a heart of 9.
        const float light = density * (std::exp(-2.2f * away) * 2.2f + cloud.heart * std::exp(-8 * away));
        // The lanes are torn apart from the gas and more finely, so that their edges do not follow
        // its folds.
        const Vector3 torn = Torn(Torn(Deep(p) + cloud.shift, 3, 0.16f), 9, 0.05f) - cloud.shift;
        const float lanes = Cover(cloud.lanes, torn);
        Gas gas{Mix(cloud.color, {1, 0.75f, 0.78f}, 0.8f * Bell(away, 0.25f)) * light};
        // The lanes hang at z = -0.3, before the bright middle. The cover along one's axis adds up
        // to about 5 times the bracket: where Folds is 0, some 60 percent of the light passes, and
        // where it is 1, less than 1 percent. The last part is dust within the gas itself.
        gas.cover = 14 * lanes * (0.1f + Folds(torn * 6, 4)) * Bell(p.z + 0.3f, 0.2f) + 1.2f * density * folds;
        return gas;
    };
}

// Red around its star, blue where dust only sends back the light of another one.
Gas Trifid(const Vector3& p) {
    // Static, so that both clouds are built once, on the first call, even when several threads
    // arrive together. Otherwise each sample would build its list of lanes anew.
    static const Nebula kRed =
        Lit({{4, 8, 2},
             0.5f,
             0.5f,
             5,
             {{0, -0.1f, -0.34f, 0.1f, 0.04f}, {0, -0.1f, 0.3f, 0.16f, 0.04f}, {0, -0.1f, 0.06f, -0.5f, 0.045f}}});
    static const Nebula kBlue = Lit({{1, 3, 7}, 0.42f, 0.34f, 3, {}, kStarlight});
    // Adding to the place moves the cloud the other way: the red one is centred at y = -0.14, the
    // blue one at y = 0.32. Of the blue one only the light is used, not its cover.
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
        // Each star's light falls to a third within about 0.07, so the dust shows only close to
        // them.
        light += star.light * std::exp(-14 * std::hypot(p.x - star.x, p.y - star.y, 0.8f * p.z));
    }
    const Vector3 q = Torn(Deep(p), 2, 0.08f);
    // The noise changes about three times faster across the direction (14, 9) than along it, which
    // draws the folds out into streaks.
    const float combed = Folds({q.x * 3 + q.y * 5, q.y * 14 - q.x * 9, q.z * 4}, 4);
    return {kStarlight * (light * (0.3f + 1.1f * combed))};
}

// Young stars in the middle have blown it empty.
Gas Rosette(const Vector3& p) {
    const Vector3 q = Torn(Deep(p), 2.2f, 0.14f);
    const float away = std::hypot(q.x, q.y);
    const float folds = Folds(q * 4.5f, 5);
    // The distance leaves out z, so this is a tube along the line of sight, cut to length by the
    // second Bell. On its axis the first one is down to 0.002, which keeps the hole dark.
    const float wall = Bell(away - 0.42f, 0.17f) * Bell(p.z, 0.4f) * (0.3f + 1.4f * folds);
    const float dust = Step(0.6f, 1, Folds(q * 5 + Vector3{4, 4, 4}, 3)) * Bell(away - 0.36f, 0.12f);
    return {Mix(kHydrogen, {1, 0.6f, 0.62f}, Bell(away - 0.25f, 0.12f)) * (0.9f * wall), 2 * dust};
}

// --- What old stars leave behind

// A barrel of gas that we look into, so wide: thin oxygen inside, torn threads of colder gas on its wall, and a halo.
Nebula Barrel(float wide, Vector3 rim) {
    return [=](const Vector3& p) {
        const Vector3 q = Torn(Torn(Deep(p), 4, 0.06f), 12, 0.022f);
        // The last term narrows the barrel towards both ends: at z = 1 or -1 its wall lies 0.12
        // nearer to the axis than in the middle.
        const float away = std::hypot(q.x * 0.94f + q.y * 0.1f, q.y * 1.12f) + 0.12f * p.z * p.z;
        const float folds = Folds(q * 6, 4);
        const float threads = Folds(q * 15 + Vector3{3, 1, 8}, 3);
        // We see more of the wall where the barrel is narrow.
        const float side = 0.55f + 0.9f * q.y * q.y / std::max(q.x * q.x + q.y * q.y, 1e-4f);
        // `side` runs from 0.55 on the x axis to 1.45 on the y axis. The wall lies just outside
        // `wide` and the oxygen just inside, so the colours form two rings.
        const float wall = Bell(away - wide - 0.06f, 0.1f) * (0.1f + 3 * folds * threads) * side;
        const float inner = Bell(away - wide + 0.1f, 0.13f) * (0.4f + folds * (folds + threads)) * side;
        const float middle = Step(0.5f, 0.1f, away) * (0.3f + folds);
        const Vector3 light = Mix(rim, {1, 0.55f, 0.25f}, Step(wide + 0.14f, wide - 0.02f, away)) * (1.3f * wall) +
                              Vector3{0.25f, 0.72f, 0.66f} * (0.8f * inner) +
                              Vector3{0.16f, 0.34f, 0.5f} * (0.35f * middle) +
                              rim * (0.12f * Step(0.95f, 0.55f, away) * folds);
        // Spark knows only x and y. Without the Bell in z the star would be a rod through the
        // whole depth and add its light at every step.
        return Gas{light * (0.3f * Bell(p.z, 0.5f)) + Spark(p.x, p.y, 2) * Bell(p.z, 0.1f)};
    };
}

// Shells about a white dwarf, one in another. The middle is as bright as it says, for a rim of 1.
Nebula Shells(float flatness, float middle, Vector3 inner, Vector3 outer) {
    return [=](const Vector3& p) {
        const Vector3 q = Torn(p, 3.5f, 0.06f);
        // Flattens the ball along y and shears it a little: at a flatness of 0.45 the outer shell,
        // at 0.56, reaches only 0.56 / 1.45 = 0.39 in y.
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
        // Turns the place onto the axis of the outflow, with `tilt` in radians. `across` includes
        // the depth, so the lobes are round about that axis.
        const float along = q.x * std::cos(tilt) + q.y * std::sin(tilt);
        const float across = std::hypot(q.y * std::cos(tilt) - q.x * std::sin(tilt), q.z);
        const float away = std::hypot(along, across);
        // The lobes open like cones: with `wide` at 0.2 the waist is 0.5 at a distance of 0.4
        // along the axis.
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
    // The eyes leave out z and so are holes right through the ball; otherwise gas before and
    // behind would fill them. In the middle of one, 1 - 0.72 = 0.28 of the light remains.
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
    // The high power leaves only the crests of the folds: 0.9 becomes 0.39, but 0.5 just 0.002.
    // The two Steps keep the threads in a thick shell and out of the middle.
    const float threads = std::pow(Folds(q * 3.1f, 2), 9.0f) * Step(1.1f, 0.95f, away) * Step(0.35f, 0.8f, away);
    const Vector3 color = Mix({1, 0.38f, 0.16f}, kOxygen, Step(0.2f, 0.6f, Clouds(q * 3, 2)));
    const float glow = Step(1, 0.1f, away) * (0.5f + 0.6f * Folds(Deep(q) * 6, 3));
    return {color * (4.5f * threads) + Vector3{0.5f, 0.66f, 0.95f} * (0.3f * glow)};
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
        // The squared cosine of the angle to the `across` axis, 1 at the two sides and 0 at the
        // ends. The lower bound avoids dividing by 0 in the middle.
        const float side = place.x * place.x / std::max(away * away, 1e-4f);
        const float folds = 0.45f + 0.9f * Folds(Deep(q) * 7, 4);
        const float torn = 1 - husk.holes * Step(0.05f, 0.5f, Clouds(Deep(q) * 3.4f + Vector3{2, 6, 4}, 2) + 0.15f);
        // Sharper outside than inside. At `sides` 2.2 it is 3.2 times as bright at the sides as at
        // the ends.
        const float shell = Bell(away - 1, away < 1 ? 0.16f : 0.1f) * (1 + husk.sides * side * side);
        const Vector3 light = husk.rim * (0.7f * shell) + husk.inside * (0.3f * Step(1, 0.7f, away)) +
                              husk.rim * (0.03f * Step(1.6f, 1, away));
        // The star is added after the holes and folds, so they cannot dim it.
        return Gas{light * (folds * torn) + Spark(p.x, p.y, 9) * Bell(p.z, 0.1f)};
    };
}

// Built while the program starts, so initialisers in other files must not rely on it.
const KnownNebula kDeepNebulae[] = {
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
    {"M45", Pleiades, false, true},
    {"M57", Barrel(0.5f, kHydrogen), true},
    {"M76", Bipolar(2.4f, 0.1f), true},
    {"M78", Lit({{2, 9, 9}, 0.6f, 0.5f, 6, {{-0.5f, -0.25f, 0.5f, -0.1f, 0.09f}}, {0.55f, 0.68f, 1}})},
    {"M97", Owl, true},
    {"NGC40", Hollow({0.35f, 0.4f, 0.54f, 2.2f, 0.2f, {0.45f, 0.45f, 0.75f}, {1, 0.36f, 0.3f}})},
    {"NGC246", Hollow({0.5f, 0.62f, 0.56f, 0.6f, 1, {0.3f, 0.5f, 0.75f}, {0.45f, 0.8f, 0.95f}})},
    {"NGC2238", Rosette, true, true},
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
    {"NGC6826", Shells(0.05f, 1, {0.6f, 0.95f, 1}, {0.35f, 0.6f, 0.8f})},
    {"NGC6888", Shells(0.35f, 0.05f, {0.9f, 0.3f, 0.3f}, kHydrogen)},
    {"NGC7000",
     Lit({{5, 5, 5}, 0.62f, 0.72f, 1, {{0.5f, -0.12f, 0.12f, -0.22f, 0.11f}, {-0.5f, 0.1f, -0.25f, -0.4f, 0.1f}}}),
     false, true},
    {"NGC7009", Shells(0.45f, 0.7f, kOxygen, {0.3f, 0.7f, 0.6f})},
    {"NGC7023", Lit({{8, 3, 4}, 0.6f, 0.55f, 7, {{0.05f, 0.1f, 0.4f, 0.3f, 0.05f}}, kStarlight})},
    {"NGC7293", Barrel(0.42f, {1, 0.42f, 0.3f}), true, true},
    {"NGC7662", Shells(0.08f, 0.8f, {0.5f, 0.85f, 1}, {0.3f, 0.5f, 0.85f})},
};

}  // namespace

// The view stays valid while the program runs, as the table is never copied or changed.
std::span<const KnownNebula> DeepNebulae() {
    return kDeepNebulae;
}

}  // namespace DeepSky
