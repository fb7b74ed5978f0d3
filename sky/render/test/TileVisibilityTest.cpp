/*
 * Checks which tiles of a globe are chosen for a given view. Polygon is tested alone first, for
 * its area and for whether it touches the screen. The fixture then sets up a ball of radius 1 with
 * six faces, and See runs one face through FaceVisibility and hands back the view with its lists
 * of tiles. The last test works out by itself where rays from the viewer meet the ground and
 * compares the tiles found there with the size of a pixel. Screen and Scene are globals, so each
 * test sets its own screen and the fixture resets them.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/render/test/GlobeViewer.h"
#include "sky/render/tiles/FaceVisibility.h"
#include "sky/render/tiles/Polygon.h"

namespace Tovu::Sky::HiRes {
namespace {

using Engine::Global;
using MathLib::QuaternionD;
using MathLib::Vector3D;

TEST(Polygon, TouchesTheScreenOrNot) {
    const struct {
        const char* what;
        // The corners go row by row, not around the edge: the first two are one side and the last
        // two the opposite side in the same direction. The screen is the square from 0 to 1.
        Polygon::Corners corners;
        bool isOnScreen;
        float square;
    } cases[] = {
        {"inside", {{{0.2f, 0.2f}, {0.4f, 0.2f}, {0.2f, 0.6f}, {0.4f, 0.6f}}}, true, 0.08f},
        {"around it", {{{-1, -1}, {2, -1}, {-1, 2}, {2, 2}}}, true, 9},
        {"at its edge", {{{1, 0}, {2, 0}, {1, 1}, {2, 1}}}, true, 1},
        {"beside it", {{{1.1f, 0}, {2, 0}, {1.1f, 1}, {2, 1}}}, false, 0.9f},
        {"across its corner", {{{0.9f, 2}, {2, 0.9f}, {1.9f, 3}, {3, 1.9f}}}, false, 2.2f},
        {"turned by a half", {{{0.4f, 0.6f}, {0.2f, 0.6f}, {0.4f, 0.2f}, {0.2f, 0.2f}}}, true, 0.08f},
    };
    for (const auto& c : cases) {
        const Polygon polygon(c.corners);
        // The case across the corner overlaps the screen in x and in y, each starting at 0.9, but
        // its near side runs along x + y = 2.9 and misses the corner at (1, 1). Comparing the
        // ranges of x and y alone would call it visible.
        EXPECT_EQ(polygon.EQuadCollision(), c.isOnScreen) << c.what;
        EXPECT_NEAR(polygon.Square(), c.square, 1e-5) << c.what;
    }
}

class TileVisibilityTest : public testing::Test {
protected:
    // One level above the finest that the faces are set up for, which is 5.
    static constexpr int kDeepest = 4;

    TileVisibilityTest() {
        // Must come before the faces are added, or things left in the global scene by an earlier
        // test would remain beside them.
        Engine::ResetGlobals();
        host.GetViewer = [this] { return &viewer; };
        for (std::size_t i = 0; i < faces.size(); ++i) {
            faces[i] = &Global<Engine::Scene>().Add("").Add<TiledFace>();
            faces[i]->Init(layer, kCubeFaces[i], 5, 1);
        }
    }
    // Runs before the members are destroyed, so the scene with its faces goes while viewer, host
    // and layer still exist.
    ~TileVisibilityTest() override { Engine::ResetGlobals(); }

    TileView See(std::size_t face, int level) const {
        // The viewer's place is given relative to the middle of the globe. Only the difference
        // matters for what is seen, while the middle itself is passed along as the third value.
        TileView view{viewer.place - middle, viewer.turn * Vector3D::forward, middle};
        FaceVisibility visibility(*faces[face]);
        // The vertices are prepared for this view before the lists are made from them. The
        // FaceVisibility is new at each call, so nothing carries over from the view before.
        visibility.PrepareVertex(view);
        visibility.PrepareVisibilityLists(view, static_cast<int>(face), level);
        return view;
    }

    const Vector3D middle{23'000, 5, -7};  // of the globe, as far from the Sun as the Earth
    GlobeViewer viewer;
    SkyHost host;
    TileLayer layer;
    // The scene owns the faces; these pointers are good until the globals are reset.
    std::array<TiledFace*, 6> faces{};
};

TEST_F(TileVisibilityTest, AFaceInViewIsDividedOnce) {
    Global<Engine::Screen>().Set(1000, 1000, 160, {});
    viewer.tan = 0.5;
    viewer.place = middle + Vector3D{0, 0, -4};
    const TileView coarse = See(0, 0);
    EXPECT_EQ(coarse.totalVisibleTiles, (std::vector<SimpleTile>{{0, 0, 0, 0}}));
    // Level 2 is allowed, but from this distance one division is enough. The list holds the
    // undivided face as well as its four parts.
    const TileView fine = See(0, 2);
    EXPECT_EQ(fine.totalVisibleTiles,
              (std::vector<SimpleTile>{{0, 0, 0, 0}, {0, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}, {0, 1, 1, 1}}));
    EXPECT_TRUE(fine.partlyVisibleTiles.empty());
    EXPECT_TRUE(See(2, 2).totalVisibleTiles.empty() && See(2, 2).partlyVisibleTiles.empty()) << "the far side";

    viewer.place = middle + Vector3D{0, 0, -8.74};  // a fiftieth of the screen
    const TileView small = See(0, 2);
    EXPECT_TRUE(small.totalVisibleTiles.empty() && small.partlyVisibleTiles.empty());
}

// Wherever one looks from near the ground, down or along it, what is seen has tiles that are fine enough.
TEST_F(TileVisibilityTest, NoGroundInSightStaysCoarse) {
    Global<Engine::Screen>().Set(1080, 2340, 480, {});
    viewer.tan = std::tan(30 * MathLib::MathEx::Deg2Rad);
    // A fixed seed, so a failure comes back with the same views.
    Engine::Random random(5);
    const auto some = [&] { return 2 * random.NextDouble() - 1; };
    for (int i = 0; i < 200; ++i) {
        // Even rounds stand at 1.05 with tilts of 0, 20, 40 and 60 degrees, odd rounds at 1.288
        // with 10, 30, 50 and 70.
        const double distance = i % 2 == 0 ? 1.05 : 1.288;
        const double tilt = i % 8 * 10;
        const Vector3D up = Vector3D{some(), some(), some()}.Normalized();
        const Vector3D aside = Vector3D::Cross(up, {some(), some(), some()}).Normalized();
        viewer.place = middle + up * distance;
        // Looks straight down with a random heading, then tilts up from there towards the horizon.
        viewer.turn = QuaternionD::LookRotation(-up, aside) * QuaternionD::XRotation(-tilt * MathLib::MathEx::Deg2Rad);

        std::vector<SimpleTile> tiles;
        for (std::size_t face = 0; face < faces.size(); ++face) {
            const TileView view = See(face, kDeepest);
            // The search for the finest tile below goes down level by level and needs level 0 to
            // stop at, even on a face where nothing was chosen.
            tiles.push_back({static_cast<int>(face), 0, 0, 0});
            tiles.insert(tiles.end(), view.totalVisibleTiles.begin(), view.totalVisibleTiles.end());
            tiles.insert(tiles.end(), view.partlyVisibleTiles.begin(), view.partlyVisibleTiles.end());
        }
        // Fineness must not be bought by dividing everything: a single face has 256 tiles at level
        // 4.
        EXPECT_LT(tiles.size(), 80u);
        for (int pixel = 0; pixel < 100; ++pixel) {
            // The ray is 1 long in the direction of view, not 1 long in all, so a multiple of it
            // is a depth, just as pixelSize is the size at depth 1.
            const Vector3D ray = (viewer.turn * Vector3D{some() * viewer.tan * 1080 / 2340, some() * viewer.tan, 1});
            const double pixelSize = viewer.tan * 2 / 2340;
            // Where it meets the ground.
            const Vector3D from = viewer.place - middle;
            const double a = ray.SqrMagnitude();
            const double b = Vector3D::Dot(ray, from);
            const double d = b * b - a * (from.SqrMagnitude() - 1);
            // Solves a * t * t + 2 * b * t + c = 0 for the ball of radius 1. A negative d misses
            // it, and a positive b looks away from it.
            if (d < 0 || b > 0) continue;
            // The smaller root is the near side of the ball, the one that can be seen.
            const double depth = (-b - std::sqrt(d)) / a;
            const Engine::Vector3 ground(from + ray * depth);

            const auto outward = [&](const CubeFace& face) { return Dot(face.out, ground); };
            const auto face = std::ranges::max_element(kCubeFaces, {}, outward);
            // Dividing by the outward part puts the point on the cube, from -1 to 1, and the rest
            // makes that 0 to 1. With 0.3 to the right and 0.6 outward, u is 0.75, which is column
            // 3 of 4 at level 2.
            const float u = Dot(face->right, ground) / outward(*face) / 2 + 0.5f;
            const float v = Dot(face->up, ground) / outward(*face) / 2 + 0.5f;
            int finest = kDeepest;
            const auto isThere = [&](int level) {
                const auto side = static_cast<float>(1 << level);
                const SimpleTile tile{static_cast<int>(face - kCubeFaces.begin()), static_cast<int>(u * side),
                                      static_cast<int>(v * side), level};
                return std::ranges::find(tiles, tile) != tiles.end();
            };
            while (!isThere(finest)) --finest;
            const double texel = 1.57 / 256 / (1 << finest);
            // Level 4 seen from straight above at depth 0.05 gives 0.000383 / 0.05 / 0.000493,
            // about 15.5 pixels. A level coarser would give 31 and fail.
            const double size = texel / depth / pixelSize;
            EXPECT_LT(size, 18) << "level " << finest << " from " << distance << " with " << tilt << " degrees";
        }
    }
}

}  // namespace
}  // namespace Tovu::Sky::HiRes
