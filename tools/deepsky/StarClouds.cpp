/*
 * Builds galaxies and star clusters as meshes of points. Cloud collects the points and supplies
 * the random numbers; every point becomes four vertices at one place, with its width and light in
 * the UV and its flatness in the alpha. Light below 0 stands for dust, which covers. MakeGalaxy
 * chooses a spiral disc, an elliptical or an irregular by the type, while the two cluster
 * functions scatter their stars directly. Points keep the order in which they were added, and
 * Spiral relies on this to put some light behind its dust and some before it.
 */
#include "tools/deepsky/StarClouds.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <numbers>
#include <vector>

#include "engine/math/Random.h"
#include "tools/pictures/Clouds.h"

namespace DeepSky {
namespace {

using Engine::Color;
using Engine::Vector3;
using Pictures::Clouds;
using Pictures::Step;

constexpr float kPi = std::numbers::pi_v<float>;

const Color kOldStars{1, 0.78f, 0.52f};
const Color kDiscStars{1, 0.87f, 0.72f};
const Color kYoungStars{0.62f, 0.76f, 1};
const Color kHydrogen{1, 0.32f, 0.42f};

Color Mix(const Color& a, const Color& b, float t) {
    return {std::lerp(a.r, b.r, t), std::lerp(a.g, b.g, t), std::lerp(a.b, b.b, t)};
}

float Fraction(double value) {
    return static_cast<float>(value - std::floor(value));
}

class Cloud {
public:
    explicit Cloud(std::uint32_t seed) : random_(seed) {}

    float Random() { return static_cast<float>(random_.NextDouble()); }
    float Between(float least, float most) { return least + (most - least) * Random(); }
    // About 0, mostly within 1.
    float Bell() { return (Random() + Random() + Random() - 1.5f) * 1.4f; }
    // An even height gives directions spread evenly over the sphere; an even angle from the pole
    // would crowd them at the poles. At height 0.6 the circle about the axis has the radius sqrt(1
    // - 0.36) = 0.8.
    Vector3 Direction() {
        const float height = Between(-1, 1);
        const float angle = Between(0, 2 * kPi);
        const float across = std::sqrt(1 - height * height);
        return {across * std::cos(angle), height, across * std::sin(angle)};
    }

    void AddStar(const Vector3& place, const Color& color, float light) { Add(place, color, 0, 0, light); }
    void AddGas(const Vector3& place, const Color& color, float width, float light, float flatness = 1) {
        Add(place, color, flatness, width, light);
    }
    // The light of old stars, which falls evenly from the middle.
    void AddBall(float radius, float flatness, float light) {
        // Ten clouds, each 1.7 times as wide as the last, from 0.06 to about 7.1 radii. With a
        // `light` of 1 the narrowest gets 0.12 / 0.21^1.6 = 1.46 and the widest about 0.005, so
        // the sum is steep in the middle and fades far out.
        for (float width = 0.06f * radius; width < 9 * radius; width *= 1.7f) {
            const float here = 0.12f * light / std::pow(0.15f + width / radius, 1.6f);
            AddGas({}, Mix(kOldStars, kDiscStars, Step(0, 6 * radius, width)), width, here, flatness);
        }
    }
    void AddDust(const Vector3& place, float width, float cover) { Add(place, {}, 1, width, -cover); }

    std::shared_ptr<Engine::Mesh> Finish() const {
        std::vector<std::uint32_t> triangles;
        // The two triangles share the edge from v + 1 to v + 2. As the four corners lie at one
        // place, the mesh has no area until the shader moves them apart.
        for (std::uint32_t v = 0; v < places_.size(); v += 4) {
            triangles.insert(triangles.end(), {v, v + 1, v + 2, v + 2, v + 1, v + 3});
        }
        auto mesh = std::make_shared<Engine::Mesh>();
        mesh->SetPositions(places_);
        mesh->SetColors(colors_);
        mesh->SetUv(values_);
        mesh->SetTriangles(triangles);
        return mesh;
    }

private:
    void Add(const Vector3& place, const Color& color, float flatness, float width, float light) {
        places_.insert(places_.end(), 4, place);
        colors_.insert(colors_.end(), 4, color.WithAlpha(flatness));
        values_.insert(values_.end(), 4, {width, light});
    }

    Engine::Random random_;
    std::vector<Vector3> places_;
    std::vector<Engine::Color32> colors_;
    std::vector<Engine::Vector2> values_;
};

// --- Discs

struct Disc {
    const char* type;
    float bulge;    // its radius
    float pitch;    // of the arms, degrees; 0 without
    float arms;     // how much they stand out
    float bar = 0;  // half its length
};
constexpr Disc kDiscs[] = {
    {"S0", 0.11f, 0, 0},         {"Sa", 0.10f, 9, 0.5f},          {"Sb", 0.075f, 13, 0.75f},
    {"Sc", 0.045f, 20, 0.95f},   {"SBa", 0.09f, 10, 0.5f, 0.17f}, {"SBb", 0.065f, 14, 0.8f, 0.15f},
    {"SBc", 0.04f, 21, 1, 0.1f},
};
constexpr float kScale = 0.125f;  // over which a disc falls to a third
constexpr float kEdge = 0.5f;

class Spiral {
public:
    // The row gives the seed, so that a type starts from the same one in each run: Sb gives 100 *
    // 0.075 + 0.75 = 8.25, cut to 8. Another bulge or arm strength can therefore also move the
    // random points.
    explicit Spiral(const Disc& disc) : disc_(disc), cloud_(static_cast<std::uint32_t>(100 * disc.bulge + disc.arms)) {}

    std::shared_ptr<Engine::Mesh> Make() {
        AddBulge(0.7f);
        // Broad light first, then what lies in the arms, and last what stands before all dust.
        AddField(
            1500, 0.11f, [&](const Vector3& at) { return 0.85f * Light(at) * (1 - 0.6f * disc_.arms); },
            [&](const Vector3& at) { return Mix(kDiscStars, kYoungStars, Step(0.12f, 0.45f, Length(at))); });
        // A disc without arms has a pitch of 0, and Arm divides by its tangent.
        if (disc_.pitch > 0) {
            AddField(
                6500, 0.05f, [&](const Vector3& at) { return 1.25f * Light(at) * disc_.arms * Arm(at, 0); },
                [&](const Vector3& at) { return Mix(kDiscStars, kYoungStars, Step(0.05f, 0.25f, Length(at))); });
            AddDust(3400);
            AddClusters(900);
        }
        AddStars(1500);
        AddBulge(0.3f);
        return cloud_.Finish();
    }

private:
    static float Light(const Vector3& at) {
        const float away = Length(at);
        return 3.1f * std::exp(-away / kScale) * Step(kEdge * 1.12f, kEdge * 0.75f, away);
    }

    // From 0 between two arms to 1 in one; `before` is how far ahead of it one looks.
    float Arm(const Vector3& at, float before) const {
        const float away = Length(at);
        const float start = std::max(disc_.bar, disc_.bulge * 0.6f);
        // A logarithmic spiral, whose pitch is the same at any distance. For Sb, with 13 degrees,
        // twice the distance adds ln 2 / tan 13° = 3.0 radians. Nearer than `start` the logarithm
        // is 0, so the winding begins at the end of the bar or inside the bulge.
        const float turn = std::log(std::max(away, start) / start) / std::tan(disc_.pitch * kPi / 180);
        const float torn = 0.55f * Clouds(at * 9, 3);
        // The factor 2 makes two arms, opposite each other. `before` moves the crest to a larger
        // angle, and as arms wind outwards with the angle, this is nearer to the middle in a given
        // direction: 0.42 puts the dust of Sb at exp(-0.42 * tan 13°) = 0.91 of the arm's
        // distance.
        const float wave = std::cos(2 * (std::atan2(at.z, at.x) - turn - before) + torn);
        const float strength = Step(0.2f, 1, 0.5f + 0.5f * wave);
        return strength * Step(start * 0.7f, start * 1.2f, away) * (0.75f + 0.7f * Clouds(at * 21, 3));
    }

    // Clouds whose light adds up to a given one: evenly spread, and closer and smaller towards the middle.
    template <class Brightness, class Tint>
    void AddField(int count, float width, const Brightness& brightness, const Tint& tint) {
        constexpr float kReach = kEdge * 1.1f;
        constexpr float kPower = 0.75f;
        for (int i = 0; i < count; ++i) {
            // Multiples of these two fractions fill the disc without the clumps and gaps that
            // random numbers leave. Only the small shifts by Bell are random.
            const float part = Fraction(static_cast<double>(i) * 0.7548776662466927 + 0.5);
            const float angle = Fraction(static_cast<double>(i) * 0.5698402909980532) * 2 * kPi + 0.05f * cloud_.Bell();
            const float away = kReach * std::pow(part, kPower) + 0.006f * cloud_.Bell();
            // Clouds per area, from the derivative of `away`. A power of 0.5 would make it the
            // same everywhere; with 0.75 the first sixteenth of the clouds lies within an eighth
            // of the reach, a sixty-fourth of the area.
            const float density =
                static_cast<float>(count) / (2 * kPi * kPower * kReach * kReach * std::pow(part, 2 * kPower - 1));
            const Vector3 flat{away * std::cos(angle), 0, away * std::sin(angle)};
            const float wide = width * (0.6f + 1.6f * away);
            // Divided by how many clouds overlap here, so that another count or width changes the
            // grain rather than the total light.
            const float light = std::max(brightness(flat), 0.0f) / (density * 0.196f * wide * wide);
            if (light > 0.002f) cloud_.AddGas(flat + Vector3{0, 0.008f * cloud_.Bell(), 0}, tint(flat), wide, light);
        }
    }

    // Some of it lies behind the dust, and some before it.
    void AddBulge(float part) {
        // The parts that Make passes, 0.7 and 0.3, have to add up to 1 to keep the light of the
        // whole bulge.
        cloud_.AddBall(disc_.bulge, 0.3f, 5 * part);
        if (disc_.bar == 0) return;
        constexpr int kPieces = 24;
        for (int i = 0; i < kPieces; ++i) {
            const float along = disc_.bar * (2 * (static_cast<float>(i) + 0.5f) / kPieces - 1);
            cloud_.AddGas({along, 0, 0}, kOldStars, 0.8f * disc_.bulge, 0.22f * part, 0.5f);
        }
    }

    // At the inner edge of each arm.
    void AddDust(int count) {
        for (int i = 0; i < count; ++i) {
            const float away = cloud_.Between(disc_.bulge * 0.8f, kEdge * 0.9f);
            const float angle = cloud_.Between(0, 2 * kPi);
            const Vector3 at{away * std::cos(angle), 0.004f * cloud_.Bell(), away * std::sin(angle)};
            const float cover = 0.85f * Arm(at, 0.42f) * Step(kEdge, 0.2f, away);
            if (cover > 0.08f) cloud_.AddDust(at, cloud_.Between(0.022f, 0.042f), std::min(cover, 0.45f));
        }
    }

    // The brightest ones stand out from near by.
    void AddStars(int count) {
        for (int i = 0; i < count; ++i) {
            // The square root spreads the stars evenly over the area; without it they would crowd
            // in the middle.
            const float away = kEdge * std::sqrt(cloud_.Random());
            const float angle = cloud_.Between(0, 2 * kPi);
            const Vector3 at{away * std::cos(angle), 0.01f * cloud_.Bell(), away * std::sin(angle)};
            const float arm = disc_.pitch > 0 ? Arm(at, 0) : 0.3f;
            // Few stars are bright: a random 0 gives 0.03^-0.8 = 16.5 and a 1 gives 0.98. The 0.03
            // keeps the power finite.
            const float light = 0.0009f * std::pow(cloud_.Random() + 0.03f, -0.8f) * (0.15f + arm);
            cloud_.AddStar(at, Mix(kDiscStars, kYoungStars, Step(0.05f, 0.25f, away)), light * std::exp(-2 * away));
        }
    }

    // Young stars, and the gas that they light up.
    void AddClusters(int count) {
        for (int i = 0; i < count; ++i) {
            const float away = cloud_.Between(disc_.bulge, kEdge);
            const float angle = cloud_.Between(0, 2 * kPi);
            const Vector3 at{away * std::cos(angle), 0.005f * cloud_.Bell(), away * std::sin(angle)};
            const float strength = Arm(at, -0.1f) * disc_.arms;
            // `count` is thus a number of tries. How many pass depends on the type: Sa, with arms
            // of 0.5, needs an Arm of 0.9, and SBc, with 1, only 0.45.
            if (strength < 0.45f) continue;
            const float light = 0.22f * strength * Step(0.55f, 0.2f, away);
            cloud_.AddGas(at, i % 3 == 0 ? kHydrogen : kYoungStars, cloud_.Between(0.004f, 0.011f), light, 0);
        }
    }

    const Disc& disc_;
    Cloud cloud_;
};

// --- Others

std::shared_ptr<Engine::Mesh> MakeElliptical(float flatness) {
    Cloud cloud(0);
    cloud.AddBall(0.13f, flatness / 0.8f, 9);  // the shader flattens them by four fifths at most
    return cloud.Finish();
}

std::shared_ptr<Engine::Mesh> MakeIrregular() {
    Cloud cloud(77);
    // One try in three adds broad, pale light; the others add blue light only where the noise is
    // high. Hydrogen comes on top of either, in at most 71 of the 2600 tries.
    for (int i = 0; i < 2600; ++i) {
        const Vector3 at{0.3f * cloud.Bell(), 0.04f * cloud.Bell(), 0.17f * cloud.Bell()};
        const float patch = std::max(0.35f + Clouds(at * 7 + Vector3{3, 1, 8}, 4), 0.0f);
        const float fall = std::exp(-Length(at) * 5);
        const bool isBroad = i % 3 == 0;
        if (isBroad) cloud.AddGas(at, kDiscStars, 0.1f, 0.11f * fall);
        if (!isBroad && patch > 0.3f) cloud.AddGas(at, kYoungStars, 0.026f, 0.6f * patch * fall);
        if (i % 37 == 0 && patch > 0.4f) cloud.AddGas(at, kHydrogen, cloud.Between(0.01f, 0.025f), 0.9f * patch, 0);
    }
    return cloud.Finish();
}

}  // namespace

std::shared_ptr<Engine::Mesh> MakeGalaxy(const std::string& type) {
    if (type == "Irr") return MakeIrregular();
    // The digit is the flatness in tenths: "E7" gives 0.7, which MakeElliptical passes on as
    // 0.875.
    if (type.starts_with("E")) return MakeElliptical(static_cast<float>(type[1] - '0') / 10);
    // Any type that gets here must be a name in kDiscs.
    return Spiral(*std::ranges::find(kDiscs, type, &Disc::type)).Make();
}

// After Ivan King: the wider the whole is for its core, the denser it looks.
std::shared_ptr<Engine::Mesh> MakeGlobular(int concentration) {
    Cloud cloud(static_cast<std::uint32_t>(concentration));
    constexpr float kTide = 0.5f;
    // From 0.0089 for class 1 to 0.087 for class 12, while the outer radius stays the same.
    const float core = kTide * std::pow(10.0f, -1.75f + 0.09f * static_cast<float>(concentration - 1));
    // The stars within a radius, in space.
    const auto within = [&](float r) { return std::asinh(r / core) - r / std::hypot(r, core); };
    // Inverts `within`, which grows with the radius, by halving the interval: 24 steps narrow 0.5
    // down to 3e-8. A part of 0.5 gives the radius that holds half of the stars.
    const auto radius = [&](float part) {
        float inner = 0;
        float outer = kTide;
        for (int i = 0; i < 24; ++i) {
            const float middle = (inner + outer) / 2;
            (within(middle) < part * within(kTide) ? inner : outer) = middle;
        }
        return inner;
    };
    constexpr int kHaze = 220;
    for (int i = 0; i < kHaze; ++i) {
        const float away = radius(cloud.Random() * 0.9f);
        const float width = core + 1.1f * away;
        cloud.AddGas(cloud.Direction() * away, {1, 0.86f, 0.7f}, width, 0.00035f / (width * width) * 0.2f, 0);
    }
    constexpr int kStars = 2800;
    for (int i = 0; i < kStars; ++i) {
        const float away = radius(cloud.Random()) * cloud.Between(0.97f, 1.03f);
        // A few giants, and many that are hardly seen.
        const float rank = cloud.Random();
        // Low ranks are the bright ones: 0.004^-0.75 = 63 for rank 0, against about 1 for rank 1.
        const float light = 0.0002f * std::pow(rank + 0.004f, -0.75f);
        const bool isHot = rank > 0.12f && rank < 0.2f;
        const Color color = isHot ? kYoungStars : Mix(kOldStars, {1, 0.95f, 0.88f}, Step(0, 0.35f, rank));
        cloud.AddStar(cloud.Direction() * away, color, light);
    }
    return cloud.Finish();
}

std::shared_ptr<Engine::Mesh> MakeOpenCluster(int stars) {
    Cloud cloud(static_cast<std::uint32_t>(stars));
    for (int i = 0; i < stars; ++i) {
        // Half of the stars lie within 0.5 * 0.5^0.8 = 0.29, closer to the middle than an even
        // spread in space would put them.
        const float away = 0.5f * std::pow(cloud.Random(), 0.8f);
        const float rank = cloud.Random();
        const Color color = i % 14 == 0 ? kOldStars : Mix(kYoungStars, {1, 0.97f, 0.92f}, rank);
        cloud.AddStar(cloud.Direction() * away, color, 0.0005f * std::pow(rank + 0.02f, -0.6f));
    }
    return cloud.Finish();
}

}  // namespace DeepSky
