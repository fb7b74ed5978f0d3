/*
 * Makes the meshes of two kinds of star cluster, both within about 0.5 of the origin. Places,
 * ranks and colours are drawn from a Cloud whose seed is the argument, so the same argument gives
 * the same cluster again.
 */
#include <cmath>

#include "tools/deepsky/Cloud.h"
#include "tools/deepsky/StarClouds.h"
#include "tools/shared/Clouds.h"

namespace DeepSky {

using Pictures::Step;

// After Ivan King: the wider the whole is for its core, the denser it looks.
std::shared_ptr<Engine::Mesh> MakeGlobular(int concentration) {
    Cloud cloud(static_cast<std::uint32_t>(concentration));
    constexpr float kTide = 0.5f;
    // The core grows with the argument: 1 gives about 0.009, 12 about 0.087.
    const float core = kTide * std::pow(10.0f, -1.75f + 0.09f * static_cast<float>(concentration - 1));
    // The stars within a radius, in space.
    const auto within = [&](float r) { return std::asinh(r / core) - r / std::hypot(r, core); };
    // Turns an even random part into a radius. There is no simple inverse of within, but it grows
    // with r, so halving the range 24 times finds it.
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
        // Dividing by the square of the width keeps wide pieces fainter.
        cloud.AddGas(cloud.Direction() * away, {1, 0.86f, 0.7f}, width, 0.00035f / (width * width) * 0.2f, 0);
    }
    constexpr int kStars = 2800;
    for (int i = 0; i < kStars; ++i) {
        const float away = radius(cloud.Random()) * cloud.Between(0.97f, 1.03f);
        // A few giants, and many that are hardly seen.
        const float rank = cloud.Random();
        // From about 0.0126 at rank 0 down to 0.0002 at rank 1.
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
        // An exponent of 1/3 would fill the ball evenly; 0.8 crowds the stars towards the middle.
        const float away = 0.5f * std::pow(cloud.Random(), 0.8f);
        const float rank = cloud.Random();
        const Color color = i % 14 == 0 ? kOldStars : Mix(kYoungStars, {1, 0.97f, 0.92f}, rank);
        cloud.AddStar(cloud.Direction() * away, color, 0.0005f * std::pow(rank + 0.02f, -0.6f));
    }
    return cloud.Finish();
}

}  // namespace DeepSky
