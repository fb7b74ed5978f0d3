/*
 * Computes five deep-sky objects from formulas instead of loading them. The functions at the end
 * return lambdas that capture nothing, so a picture keeps no state between points and works out
 * its light anew for the point it is given. Each sums coloured layers shaped by distance from a
 * centre and torn by Clouds, and four of the five also add scattered stars from Foreground. Cover
 * is left at 0 throughout, so these pictures only add light to the ground behind them.
 */
#include <cmath>

#include "tools/objects/Paint.h"
#include "tools/shared/Angles.h"

namespace Objects {
namespace {

// Is 1 at x = 0, about 0.37 at x = width and about 0.02 at twice the width. The sign of x does not
// matter; width must not be 0.
float Bell(float x, float width) {
    return std::exp(-x * x / (width * width));
}

// Faint ones that stand before everything else.
Vector3 Foreground(Vector2 p, int count, int seed) {
    // Star i uses the numbers seed + 3i to seed + 3i + 2, so seeds of different pictures need 3 *
    // count numbers between them to give different stars. The callers take 100 to 177, 300 to 353,
    // 500 to 619 and 700 to 741.
    Vector3 light;
    for (int i = 0; i < count; ++i) {
        const Vector2 star{2 * Random(seed + 3 * i) - 1, 2 * Random(seed + 3 * i + 1) - 1};
        // The fourth power keeps big stars rare: a random 0.5 gives a radius of 0.00675, near the
        // smallest 0.006, while the largest is just under 0.018.
        light += Glow(p - star, 0.006f + 0.012f * std::pow(Random(seed + 3 * i + 2), 4.0f), {0.75f, 0.82f, 1}) * 0.7f;
    }
    // Fades the stars out between 0.8 and 1 from the middle, so that none is cut off by the
    // border.
    return light * Step(1, 0.8f, Length(p));
}

}  // namespace

Picture SpiralGalaxy() {
    return [](Vector2 p) {
        constexpr float tilt = 0.62f, flatness = 0.3f;
        // Turns the point, then stretches one axis by 1 / 0.3. A circle in q is therefore a
        // slanted ellipse in the picture, and the rest can treat the disc as if seen from above.
        const Vector2 q{p.x * std::cos(tilt) - p.y * std::sin(tilt),
                        (p.x * std::sin(tilt) + p.y * std::cos(tilt)) / flatness};
        const float r = Length(q);
        const float angle = std::atan2(q.y, q.x);
        // The factor 2 gives two arms and also hides the jump of atan2 from pi to -pi, since the
        // cosine then moves by two full turns. Adding 0.12 keeps the logarithm finite at the
        // centre.
        const float arms = 0.5f + 0.5f * std::cos(2 * (angle - 3.4f * std::log(r + 0.12f)));
        const float torn = Clouds({q.x * 5, q.y * 5, 1}, 5);
        const float disc = std::exp(-r * 2.3f) * Step(1.1f, 0.5f, r) * (0.55f + 0.7f * arms + 0.3f * torn);
        // Dust lies where arms is low, so between the arms, and not in the innermost part. It
        // takes away up to 55% of the disc.
        const float dust = Step(0.15f, 0.55f, r) * Step(0.62f, 0.1f, arms + 0.4f * torn);
        const Vector3 color = Vector3{0.62f, 0.72f, 1} * (1.5f * disc * (1 - 0.55f * dust));
        // Measured in p, not q, so the core stays round while the bulge below is flattened with
        // the disc.
        const float core = std::exp(-std::sqrt(p.x * p.x + p.y * p.y) * 9);
        const float bulge = std::exp(-r * 5.5f);
        return Light{color + Vector3{1, 0.85f, 0.62f} * (1.1f * bulge + core) + Foreground(p, 26, 100)};
    };
}

Picture Nebula() {
    return [](Vector2 p) {
        const Vector3 current{Clouds({p.x * 1.6f, p.y * 1.6f, 3}, 4), Clouds({p.x * 1.6f, p.y * 1.6f, 8}, 4), 0};
        // Shifts the point by noise before the shapes are measured, which bends all of them
        // together. The four stars further down use p and keep their places.
        const Vector3 at = Vector3{p.x, p.y, 0} + current * 0.35f;
        const float r = Length(at.XY() - Vector2{0.02f, 0.05f});
        const float wings = Step(1.0f, 0.1f, r) * (0.75f + 0.75f * Clouds(at * 2.8f, 6));
        // A dark bay reaches in beside the brightest part.
        const float bay = Bell(at.x + 0.28f, 0.2f) * Bell(at.y - 0.28f, 0.2f);
        // The noise can pull wings below zero, and negative light would darken the other layers.
        // The bay removes at most 85%, so some glow remains in it.
        const float cover = std::max(0.0f, wings) * (1 - 0.85f * bay);
        const float heart = std::exp(-r * 5.2f);
        Vector3 light = Vector3{0.95f, 0.35f, 0.48f} * (0.85f * cover) +
                        Vector3{0.35f, 0.55f, 0.95f} * (0.55f * cover * Step(0.25f, 0.8f, r)) +
                        Vector3{0.85f, 1, 0.9f} * (0.95f * heart);
        constexpr Vector2 trapezium[] = {{0, 0.03f}, {0.045f, 0.06f}, {0.03f, 0.1f}, {-0.02f, 0.08f}};
        for (const Vector2 star : trapezium) light += Glow(p - star, 0.014f, {0.8f, 0.88f, 1});
        return Light{(light + Foreground(p, 18, 300)) * Step(1, 0.82f, Length(p))};
    };
}

Picture OpenCluster() {
    return [](Vector2 p) {
        // The sisters with their parents, and who stands around them.
        constexpr struct {
            Vector2 at;
            float radius;
        } stars[] = {{{-0.06f, 0.0f}, 0.062f},  {{-0.56f, -0.08f}, 0.05f}, {{0.48f, 0.05f}, 0.052f},
                     {{0.27f, 0.33f}, 0.052f},  {{0.3f, -0.24f}, 0.05f},   {{0.54f, 0.42f}, 0.042f},
                     {{-0.57f, 0.04f}, 0.036f}, {{0.43f, 0.58f}, 0.026f},  {{0.58f, 0.2f}, 0.026f}};
        Vector3 light;
        float mist = 0;
        for (const auto& [at, radius] : stars) {
            light += Glow(p - at, radius, {0.6f, 0.75f, 1});
            // Mist adds up over the stars, so it is thickest where they stand close together.
            mist += std::exp(-Length(p - at) * 5.5f);
        }
        // The second coordinate changes about twice as fast as the first (lengths 10.3 and 5),
        // which draws the noise out into slanted streaks.
        const float wisps = 0.6f + 0.8f * Clouds({p.x * 3 + p.y * 4, p.y * 9 - p.x * 5, 6}, 5);
        light += Vector3{0.3f, 0.45f, 0.9f} * std::max(0.0f, 0.35f * mist * wisps);
        return Light{(light + Foreground(p, 40, 500)) * Step(1, 0.8f, Length(p))};
    };
}

Picture GlobularCluster() {
    return [](Vector2 p) {
        Vector3 light = Vector3{1, 0.9f, 0.74f} * (0.8f * std::exp(-Length(p) * 6.5f));
        for (int i = 0; i < 900; ++i) {
            // The power crowds stars towards the middle: half of the random range lands within
            // about 0.23, although the radius can reach 0.92.
            const float r = 0.9f * std::pow(Random(7 * i), 2.1f) + 0.02f;
            const float angle = 2 * kPi * Random(7 * i + 1);
            const Vector2 away = p - Vector2{r * std::cos(angle), r * std::sin(angle)};
            // Skips stars too far away to matter before the costlier Glow. The largest radius is
            // just under 0.014 and a halo ends at six radii, about 0.084, so a bigger star needs a
            // wider limit here.
            if (std::abs(away.x) > 0.08f || std::abs(away.y) > 0.08f) continue;
            const float warmth = Random(7 * i + 2);
            light +=
                Glow(away, 0.006f + 0.008f * Random(7 * i + 3), {0.75f + 0.25f * warmth, 0.85f, 1 - 0.35f * warmth}) *
                0.75f;
        }
        return Light{light * Step(1, 0.85f, Length(p))};
    };
}

Picture RingNebula() {
    return [](Vector2 p) {
        // Makes the ring lower than it is wide and leans it a little: a radius of 0.66 in q
        // reaches only about 0.54 upwards.
        const Vector2 q{p.x * 1.0f + p.y * 0.12f, p.y * 1.22f};
        const float r = Length(q) + 0.035f * Clouds({q.x * 5, q.y * 5, 2}, 4);
        const auto shell = [&](float radius, float width) { return Bell(r - radius, width); };
        Vector3 light = Vector3{0.95f, 0.32f, 0.25f} * (0.9f * shell(0.66f, 0.09f)) +
                        Vector3{0.95f, 0.8f, 0.4f} * (0.75f * shell(0.55f, 0.09f)) +
                        Vector3{0.3f, 0.8f, 0.78f} * (0.8f * shell(0.42f, 0.13f)) +
                        Vector3{0.2f, 0.35f, 0.7f} * (0.45f * Step(0.5f, 0.1f, r));
        // The clouds mottle the shells but not the central star, which is added after them. The
        // outer shell has practically vanished at the border, so no fade is needed here.
        light = light * (0.9f + 0.35f * Clouds({q.x * 9, q.y * 9, 5}, 4)) + Glow(p, 0.014f, {0.8f, 0.9f, 1});
        return Light{light + Foreground(p, 14, 700)};
    };
}

}  // namespace Objects
