/*
 * Checks the order in which surfaces are shown and hidden, the sizes of shadows cast by globes,
 * and the numbers handed to the ring shader. The queue tests go through Stage, which the queue
 * asks about the surfaces and tells to play actions; Stage writes down what was played, so the
 * order can be compared as one text. The shadow and ring tests call the geometry directly with
 * small numbers.
 */
#include <gtest/gtest.h>

#include <numbers>
#include <set>

#include "sky/render/bodies/SurfaceActionQueue.h"
#include "sky/render/surfaces/CastShadow.h"
#include "sky/render/surfaces/MoonSurface.h"
#include "sky/render/surfaces/RingSurface.h"

namespace Tovu::Sky {
namespace {

using Engine::Vector3;
using Engine::Vector4;

// Plays actions at once, or holds them back.
struct Stage : SurfaceActionQueue::Owner {
    bool isReady = true;
    bool holds = false;
    std::set<std::string> main{"Globe", "Ring"};
    // Changes when an action is finished, not when it is played, so an action held back leaves
    // SurfaceEnabled as it was.
    std::set<std::string> active{"Globe", "Ring"};
    std::string played;
    // There is room for one callback: a second Play while holding replaces the first.
    std::function<void()> held;

    bool IsReady() const override { return isReady; }
    bool IsMainSurface(const std::string& name) const override { return main.contains(name); }
    bool SurfaceEnabled(const std::string& name) const override { return active.contains(name); }
    void Play(const SurfaceAction& action, std::function<void()> ended) override {
        played += (action.open ? "+" : "-") + action.surfaceName + " ";
        if (holds) {
            held = std::move(ended);
        } else {
            // Runs inside Play, so the queue learns of the end before its own call to Play has
            // returned.
            ended();
        }
    }
    void SurfaceActionFinished(const SurfaceAction& action) override {
        if (action.open) {
            active.insert(action.surfaceName);
        } else {
            active.erase(action.surfaceName);
        }
    }
};

TEST(SurfaceActionQueue, OthersHideBeforeMainSurfacesAndShowAfterThem) {
    Stage stage;
    stage.active = {"Ring", "Atlas"};
    SurfaceActionQueue queue(stage);
    queue.UpdatePriority();
    for (const SurfaceAction& action :
         {SurfaceAction{"HD", true}, {"Globe", true}, {"Ring", false}, {"Atlas", false}, {"HD", true}}) {
        queue.Enqueue(action);
    }
    // Sorts what is queued so far. Labels comes after this call and therefore stays last, although
    // it is a hiding action.
    queue.UpdatePriority();
    queue.Enqueue({"Labels", false});
    stage.isReady = false;
    queue.Launch();
    EXPECT_EQ(stage.played, "");
    stage.isReady = true;
    // One call plays the whole queue, because each action ends at once. HD was queued twice but is
    // played once.
    queue.Launch();
    EXPECT_EQ(stage.played, "-Atlas -Ring +Globe +HD -Labels ");
}

TEST(SurfaceActionQueue, WhatWouldBeUndoneIsLeftOut) {
    Stage stage;
    SurfaceActionQueue queue(stage);
    for (const char* name : {"Ring", "Atlas"}) {
        queue.Enqueue({name, false});
        queue.UpdatePriority();
        queue.Enqueue({name, true});
    }
    EXPECT_EQ(queue.Description(), "/ Ring False // Atlas False // Ring True // Atlas True /");
    // Each hiding is undone by a later showing, so both hidings go. Showing Ring goes too, as it
    // is still active; Atlas is not active, so its showing stays.
    queue.Optimize();
    EXPECT_EQ(queue.Description(), "/ Atlas True /") << "the ring shows already";
}

TEST(SurfaceActionQueue, AnActionThatIsNotWantedAnyMoreHoldsNothingUp) {
    Stage stage;
    stage.holds = true;
    SurfaceActionQueue queue(stage);
    queue.Enqueue({"Ring", false});
    queue.Launch();
    queue.Enqueue({"Ring", false});
    EXPECT_EQ(queue.Count(), 0) << "it plays already";
    queue.Enqueue({"Ring", true});
    // The hiding has not ended, as its callback is still held, yet the opposite action is played
    // by now.
    queue.Optimize();
    EXPECT_EQ(stage.played, "-Ring +Ring ");
}

TEST(Shadows, OfTheEarthHaveTheirSizeAtTheMoon) {
    const EarthShadow shadow(109.2, 1, 0.2727, 23481, 60.27);
    EXPECT_NEAR(shadow.umbra, 0.7235, 1e-4);
    // The half shadow widens behind the globe: 1 + 60.27 * (109.2 + 1) / 23481 = 1.2829. The full
    // shadow narrows, so it is below 1.
    EXPECT_NEAR(shadow.penumbra, 1.2829, 1e-4);
}

TEST(Shadows, FallOnlyOnWhatStandsBehind) {
    const CastShadow::Globe sun{{0, 0, 0}, 109.2};
    const CastShadow::Globe io{{122000, 0, 0}, 0.286};
    const CastShadow::Globe jupiter{{122066, 0, 0}, 11.2};
    const CastShadow shadow(io, sun, jupiter);
    EXPECT_TRUE(shadow.Reaches(jupiter));
    EXPECT_NEAR(shadow.umbra, 0.236, 0.01);
    EXPECT_NEAR(shadow.size, 0.286 + 66 * 109.5 / 122000, 0.001);
    // The shadow is about 0.345 wide here, and 11.2 + 0.345 is less than the 12 it is off by.
    EXPECT_FALSE(shadow.Reaches({{122066, 12, 0}, 11.2})) << "passes by";
    // Jupiter is farther from the Sun than Io, so nothing of its shadow can fall on Io.
    EXPECT_FALSE(CastShadow(jupiter, sun, io).Falls());
    EXPECT_DOUBLE_EQ(CastShadow({{10, 0, 0}, 1}, {{0, 0, 0}, 1}, {{20, 0, 0}, 1}).umbra, 1) << "as wide as the light";
}

TEST(Rings, TellTheShaderWhereTheirShadowBeginsAndEnds) {
    EXPECT_EQ(SolidRingSurface::ShadowValues(20, 40), Vector4(0.5f, 2, 41, 0));
    // The first value is the quotient of the arguments, 20 / 40 = 0.5 above. Equal arguments leave
    // no width, and the second value is then 0.
    EXPECT_EQ(SolidRingSurface::ShadowValues(40, 40), Vector4(1, 0, 41, 0));
    // The Sun stands 30 degrees above the ring: what it shades lies in line with it.
    const float height = std::numbers::pi_v<float> / 6;
    const Vector3 sun{0, std::sin(height) * 1000, std::cos(height) * 1000};
    const auto matrix = SolidRingSurface::CalculateCircleShadowMatrix(2, {}, {0, 1, 0}, sun, {}, 1);
    for (const Vector3& edge : {Vector3{2, 0, 0}, Vector3{0, 0, 2}, Vector3{-1.2f, 0, -1.6f}}) {
        // The Sun is 1000 away, so this moves a point of the edge by one unit along the light. The
        // matrix must bring it to the unit circle, whichever point of the edge it came from.
        const Vector3 shaded = matrix.Point(edge - sun * 0.001f);
        EXPECT_NEAR(Length(shaded.XY()), 1, 1e-5);
    }
    // The light lies in the plane of the ring, whose shadow shrinks to a line; the matrix must
    // still give finite numbers.
    const auto edgeOn = SolidRingSurface::CalculateCircleShadowMatrix(2, {}, {0, 1, 0}, {0, 0, 1000}, {}, 1);
    EXPECT_TRUE(std::isfinite(Length(edgeOn.Point({1, 1, 1}))));
}

}  // namespace
}  // namespace Tovu::Sky
