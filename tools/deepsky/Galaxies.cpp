/*
 * Models a galaxy as a mesh of soft gas clouds, dust and stars, chosen by the name of its type.
 * MakeGalaxy sends irregular and elliptical types to functions of their own and looks the others
 * up in kDiscs for Spiral. There Light gives the smooth fall of the disc and Arm the pattern of
 * the arms; the gas, dust, clusters and stars of the arms take their strength from the same Arm
 * and so stay together. Everything goes into one Cloud, and the order of adding decides what the
 * dust can cover.
 */
#include <algorithm>
#include <cmath>
#include <iterator>

#include "tools/deepsky/Cloud.h"
#include "tools/deepsky/StarClouds.h"
#include "tools/shared/Angles.h"
#include "tools/shared/Clouds.h"

namespace DeepSky {
namespace {

using ::Pictures::Clouds;
using ::Pictures::Step;

// Works in double, so that large multiples keep their digits until the cast. A negative value
// counts up from the next lower whole number: -0.25 gives 0.75.
float Fraction(double value) {
    return static_cast<float>(value - std::floor(value));
}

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
    explicit Spiral(const Disc& disc) : disc_(disc), cloud_(static_cast<std::uint32_t>(100 * disc.bulge + disc.arms)) {}

    std::shared_ptr<Engine::Mesh> Make() {
        // Seven tenths of the bulge go behind the dust and the last three tenths before it, so
        // both calls together have to make 1.
        AddBulge(0.7f);
        // Broad light first, then what lies in the arms, and last what stands before all dust.
        AddDisc();
        // Arm divides by the tangent of the pitch, so nothing may call it for a disc with a pitch
        // of 0.
        if (disc_.pitch > 0) {
            AddField(
                6500, 0.052f, [&](const Vector3& at) { return 1.25f * Light(at) * disc_.arms * Arm(at, 0); },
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
        // A logarithmic spiral. At a pitch of 13 degrees, going from `start` to twice as far turns
        // it by 0.69 / 0.23, about 3 radians. Nearer than `start` the logarithm is 0, so the arms
        // set out along x, where the bar has its ends.
        const float turn = std::log(std::max(away, start) / start) / std::tan(disc_.pitch * kPi / 180);
        const float torn = 0.55f * Clouds(at * 9, 3);
        // The factor 2 makes two arms, half a turn apart, and the noise frays them.
        const float wave = std::cos(2 * (std::atan2(at.z, at.x) - turn - before) + torn);
        const float strength = Step(0.2f, 1, 0.5f + 0.5f * wave);
        return strength * Step(start * 0.7f, start * 1.2f, away) * (0.75f + 0.7f * Clouds(at * 21, 3));
    }

    // The light between the arms: flat clouds about the middle, as strong as they have to be to add up to it.
    void AddDisc() {
        constexpr float kWidths[] = {0.06f, 0.11f, 0.19f, 0.32f, 0.5f, 0.75f, 1.05f};
        float lights[std::size(kWidths)];
        // Fitted by repeated correction: each cloud's light is multiplied by the mean of wanted
        // over present light, weighted by the cloud's own shape. Where the sum is half of what
        // Light asks for, the factor is 2; once both agree it is 1. Starting above 0 and only
        // multiplying keeps the lights from turning negative.
        std::ranges::fill(lights, 0.1f);
        const auto light = [](float width, float away) { return Cloud::Shape(2 * away / width); };
        for (int round = 0; round < 300; ++round) {
            for (std::size_t i = 0; i < std::size(kWidths); ++i) {
                float wanted = 0;
                float whole = 0;
                for (float away = 0.005f; away < kEdge * 1.1f; away += 0.01f) {
                    float sum = 1e-6f;
                    for (std::size_t k = 0; k < std::size(kWidths); ++k) sum += lights[k] * light(kWidths[k], away);
                    wanted += light(kWidths[i], away) * Light({away, 0, 0}) / sum;
                    whole += light(kWidths[i], away);
                }
                lights[i] *= wanted / whole;
            }
        }
        for (std::size_t i = 0; i < std::size(kWidths); ++i) {
            // Strong arms leave less for the smooth disc: 0.85 * 0.43, about 0.37, at `arms` 0.95,
            // against 0.85 for S0.
            cloud_.AddGas({}, Mix(kDiscStars, kYoungStars, Step(0.5f, 1.6f, kWidths[i])), kWidths[i],
                          0.85f * (1 - 0.6f * disc_.arms) * lights[i]);
        }
    }

    // Clouds whose light adds up to a given one: evenly spread, and closer and smaller towards the middle.
    template <class Brightness, class Tint>
    void AddField(int count, float width, const Brightness& brightness, const Tint& tint) {
        constexpr float kReach = kEdge * 1.1f;
        constexpr float kPower = 0.75f;
        for (int i = 0; i < count; ++i) {
            // Fractions of steady steps fill the disc without the clumps and gaps of random draws;
            // i = 1 gives 0.755 + 0.5, so 0.255.
            const float part = Fraction(static_cast<double>(i) * 0.7548776662466927 + 0.5);
            const float angle = Fraction(static_cast<double>(i) * 0.5698402909980532) * 2 * kPi + 0.05f * cloud_.Bell();
            const float away = kReach * std::pow(part, kPower) + 0.006f * cloud_.Bell();
            // Clouds per area at this distance, which follows from the power law in `away`; a
            // change there needs one here. At a `part` of 0.25 they lie twice as dense as at 1,
            // since the root of 0.25 is 0.5. Dividing by this and by a cloud's area makes the
            // overlapping clouds sum up to `brightness`.
            const float density =
                static_cast<float>(count) / (2 * kPi * kPower * kReach * kReach * std::pow(part, 2 * kPower - 1));
            const Vector3 flat{away * std::cos(angle), 0, away * std::sin(angle)};
            const float wide = width * (0.6f + 1.6f * away);
            const float light = std::max(brightness(flat), 0.0f) / (density * Cloud::kArea * wide * wide);
            if (light > 0.002f) cloud_.AddGas(flat + Vector3{0, 0.008f * cloud_.Bell(), 0}, tint(flat), wide, light);
        }
    }

    // Some of it lies behind the dust, and some before it.
    void AddBulge(float part) {
        cloud_.AddBall(disc_.bulge, 0.3f, 5 * part);
        if (disc_.bar == 0) return;
        constexpr int kPieces = 24;
        for (int i = 0; i < kPieces; ++i) {
            // The middles of 24 equal pieces: for a half length of 0.15 they run from -0.144 to
            // 0.144.
            const float along = disc_.bar * (2 * (static_cast<float>(i) + 0.5f) / kPieces - 1);
            cloud_.AddGas({along, 0, 0}, kOldStars, 1.4f * disc_.bulge, 0.09f * part, 0.5f);
        }
    }

    // At the inner edge of each arm.
    void AddDust(int count) {
        for (int i = 0; i < count; ++i) {
            const float away = cloud_.Between(disc_.bulge * 0.8f, kEdge * 0.9f);
            const float angle = cloud_.Between(0, 2 * kPi);
            const Vector3 at{away * std::cos(angle), 0.004f * cloud_.Bell(), away * std::sin(angle)};
            // Looking 0.42 radians ahead puts the dust inside the arm, because the arm reaches
            // that angle only farther out.
            const float cover = 0.85f * Arm(at, 0.42f) * Step(kEdge, 0.2f, away);
            if (cover > 0.08f) cloud_.AddDust(at, cloud_.Between(0.022f, 0.042f), std::min(cover, 0.45f));
        }
    }

    // The brightest ones stand out from near by.
    void AddStars(int count) {
        for (int i = 0; i < count; ++i) {
            // The root spreads the stars evenly over the area; without it they would crowd in the
            // middle.
            const float away = kEdge * std::sqrt(cloud_.Random());
            const float angle = cloud_.Between(0, 2 * kPi);
            const Vector3 at{away * std::cos(angle), 0.01f * cloud_.Bell(), away * std::sin(angle)};
            const float arm = disc_.pitch > 0 ? Arm(at, 0) : 0.3f;
            // Many faint stars and a few bright ones: a draw of 0 makes the power 16.5, a draw of
            // 1 about 0.98. The 0.03 keeps it finite.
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
            // `count` is a number of tries, as places outside the arms are dropped. With `arms` at
            // 0.5, Arm has to reach 0.9 here.
            const float strength = Arm(at, -0.1f) * disc_.arms;
            if (strength < 0.45f) continue;
            const float light = 0.22f * strength * Step(0.55f, 0.2f, away);
            cloud_.AddGas(at, i % 3 == 0 ? kRedGas : kYoungStars, cloud_.Between(0.004f, 0.011f), light, 0);
        }
    }

    // Refers to an entry of kDiscs, which outlives every Spiral made from it.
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
    for (int i = 0; i < 2600; ++i) {
        const Vector3 at{0.3f * cloud.Bell(), 0.04f * cloud.Bell(), 0.17f * cloud.Bell()};
        const float patch = std::max(0.35f + Clouds(at * 7 + Vector3{3, 1, 8}, 4), 0.0f);
        const float fall = std::exp(-Length(at) * 5);
        // Every third cloud is broad and makes the smooth body; the others stay only where the
        // noise forms a patch, which leaves the outline ragged.
        const bool isBroad = i % 3 == 0;
        if (isBroad) cloud.AddGas(at, kDiscStars, 0.1f, 0.11f * fall);
        if (!isBroad && patch > 0.3f) cloud.AddGas(at, kYoungStars, 0.026f, 0.6f * patch * fall);
        if (i % 37 == 0 && patch > 0.4f) cloud.AddGas(at, kRedGas, cloud.Between(0.01f, 0.025f), 0.9f * patch, 0);
    }
    return cloud.Finish();
}

}  // namespace

// An E has to be followed by its digit: E4 gives 0.4, which MakeElliptical passes on as 0.5. Any
// name but these and Irr has to be in kDiscs, since the entry found is used at once.
std::shared_ptr<Engine::Mesh> MakeGalaxy(const std::string& type) {
    if (type == "Irr") return MakeIrregular();
    if (type.starts_with("E")) return MakeElliptical(static_cast<float>(type[1] - '0') / 10);
    return Spiral(*std::ranges::find(kDiscs, type, &Disc::type)).Make();
}

}  // namespace DeepSky
