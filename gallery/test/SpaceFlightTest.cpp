/*
 * Flies the viewer from body to body without a scene or a window and measures each frame. Look
 * puts the viewer beside a body and clears the records; FlyTo then steps the flight, and Step
 * keeps the worst turn, growth, distance and view so far. Since FlyTo does not clear them, a test
 * can chain flights and judge them as one, including the change between them.
 */
#include "gallery/space/SpaceFlight.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "gallery/guide/CatalogueMissions.h"
#include "gallery/space/SpaceBodies.h"
#include "mathlib/MathEx.h"

namespace Tovu::Sky {
namespace {

using MathLib::Vector3D;

// Julian dates, in days. The second is about a month after the comet's passage by the Sun.
constexpr double kToday = 2458000;
constexpr double kHalleyIsHere = 2446500;

// Whoever looks at the screen must be able to follow: from frame to frame nothing jumps, and nothing is flown through.
class SpaceFlightTest : public testing::Test {
protected:
    void SetUp() override { Engine::Global<Engine::Screen>().Set(1080, 2340, 480, {}); }

    // The name must be the full one in bodies_, as the result of the search is used unchecked.
    const SolarObject& Find(const char* name) const {
        return **std::ranges::find(bodies_, std::string(name), &SolarObject::name);
    }
    double Size(const SolarObject& body) const { return viewer_.PixelSize(body, jd_); }
    // From the middle of the view, in degrees.
    double Aside(const SolarObject& body) const {
        return Vector3D::Angle(body.GetPosition(jd_, viewer_.navigator) - viewer_.place, viewer_.Forward()) *
               MathLib::MathEx::Rad2Deg;
    }

    void Look(const char* from, double jd) {
        jd_ = jd;
        // The step of 0 seconds places the viewer before anything is measured. The records start
        // at neutral values: 1 for a ratio, and a huge distance from which the minimum can only
        // fall.
        flight_.Look(Find(from));
        flight_.Update(jd_, 0);
        passed_ = {&Find(from)};
        fastestTurn_ = aside_ = 0;
        fastestGrowth_ = 1;
        nearest_ = 1e9;
    }

    // Until it is there, or for a part of the way.
    void FlyTo(const char* to, double part = 1) {
        flight_.FlyTo(Find(to));
        // Bodies are added, not replaced, so that after a second flight the first two are still
        // watched.
        passed_.push_back(&Find(to));
        EXPECT_TRUE(flight_.IsFlying());
        int frames = 0;
        // Stops early once the given part is reached and leaves the flight under way, so that the
        // next FlyTo starts in the middle of it.
        for (; flight_.IsFlying() && flight_.Progress() < part; ++frames) Step();
        // Ten seconds at 60 frames a second.
        EXPECT_LT(frames, 60 * 10);
    }

    void Step() {
        const MathLib::QuaternionD turn = viewer_.turn;
        // What is left behind passes below the view, however near.
        const SolarObject& seen = *std::ranges::max(passed_, {}, [&](const SolarObject* body) {
            return Aside(*body) < viewer_.fieldOfView / 2 ? Size(*body) : 0;
        });
        const double before = Size(seen);
        flight_.Update(jd_, 1 / 60.0f);
        fastestTurn_ =
            std::max(fastestTurn_, MathLib::QuaternionD::Angle(turn, viewer_.turn) * MathLib::MathEx::Rad2Deg);
        // Taken both ways, so that shrinking counts like growing: from 100 to 125 pixels and from
        // 125 to 100 both give 1.25.
        fastestGrowth_ = std::max({fastestGrowth_, Size(seen) / before, before / Size(seen)});
        double fromView = 180;
        for (const SolarObject* body : passed_) {
            const Vector3D way = body->GetPosition(jd_, viewer_.navigator) - viewer_.place;
            // Measured from the centre of the body: 1 is its surface, and less would be a flight
            // through it.
            nearest_ = std::min(nearest_, way.Magnitude() / body->Radius());
            fromView = std::min(fromView, Aside(*body));
        }
        // In each frame the body nearest to the middle counts; over the flight, the worst of these
        // frames.
        aside_ = std::max(aside_, fromView);
    }

    // Owns the bodies that passed_ points to.
    std::vector<std::shared_ptr<SolarObject>> bodies_ = MakeSpaceBodies(CatalogueMissions());
    SpaceViewer viewer_;
    // Moves viewer_, which must be declared before it to exist when it is handed over.
    SpaceFlight flight_{viewer_};
    double jd_ = 0;
    std::vector<const SolarObject*> passed_;
    double fastestTurn_ = 0;  // degrees a frame
    double fastestGrowth_ = 1;
    double nearest_ = 0;  // in radii
    double aside_ = 0;    // degrees from the middle of the view to the nearest of them
};

TEST_F(SpaceFlightTest, GoesSmoothlyFromAnyBodyToAnyOther) {
    constexpr struct {
        const char *from, *to;
        double jd = kToday;
        // In radii from the centre. The flight to the ISS gets less, as the station itself circles
        // at about 1.06 radii of the Earth.
        double nearest = 1.2;
    } kFlights[] = {{"Earth", "Saturn"},
                    {"Saturn", "Mimas"},
                    {"Saturn", "Titan"},
                    {"Io", "Jupiter"},
                    {"Moon", "Earth"},
                    {"Pluto", "Sun"},
                    {"Phobos", "Ceres"},
                    {"Earth", "Curiosity"},
                    {"Curiosity", "Mars Odyssey"},
                    {"Mars", "Voyager 2"},
                    {"Earth", "ISS (ZARYA)", kToday, 1.06},
                    {"ISS (ZARYA)", "HST"},
                    {"HST", "Mars"},
                    {"Earth", "1P/Halley", kHalleyIsHere},
                    {"1P/Halley", "Moon", kHalleyIsHere}};
    for (const auto& [from, to, jd, least] : kFlights) {
        SCOPED_TRACE(std::string(from) + " to " + to);
        Look(from, jd);
        FlyTo(to);
        EXPECT_LT(fastestTurn_, 4);
        EXPECT_LT(aside_, 7) << "one of them is always in view";
        EXPECT_LT(fastestGrowth_, 1.3);
        EXPECT_GT(nearest_, least);
        // A comet need only have some size; the others must fill more than 400 of the 1080 pixels
        // across.
        EXPECT_GT(Size(Find(to)), Find(to).type() == SkyObjectType::Comet ? 0 : 400);
    }
}

TEST_F(SpaceFlightTest, LeavesOneFlightForAnother) {
    constexpr struct {
        const char *from, *first, *second;
        double jd = kToday;
    } kFlights[] = {{"Earth", "Saturn", "Moon"},  {"Earth", "Saturn", "Earth"},
                    {"Saturn", "Titan", "Mimas"}, {"Mars", "Voyager 2", "Jupiter"},
                    {"Earth", "Moon", "Earth"},   {"Earth", "1P/Halley", "ISS (ZARYA)", kHalleyIsHere}};
    for (const auto& [from, first, second, jd] : kFlights) {
        // Turns away soon after the start, around the middle and shortly before the arrival.
        for (const double part : {0.05, 0.3, 0.5, 0.62, 0.8, 0.97}) {
            SCOPED_TRACE(std::string(from) + " to " + first + " to " + second + " at " + std::to_string(part));
            Look(from, jd);
            FlyTo(first, part);
            // The limits below hold for both flights and the frame in which one takes over from
            // the other.
            FlyTo(second);
            EXPECT_LT(fastestTurn_, 4);
            EXPECT_LT(fastestGrowth_, 1.3);
            // The lower limit suits the ISS and serves for all rows.
            EXPECT_GT(nearest_, 1.06);
            EXPECT_GT(Size(Find(second)), 400);
        }
    }
}

TEST_F(SpaceFlightTest, ReturnsToWhereABodyFitsTheScreen) {
    Look("Earth", kToday);
    const double whole = Size(Find("Earth"));
    // Leaves the usual distance, so that a flight to the same body has something to do.
    flight_.SetHeight(500);
    flight_.Update(jd_, 0);
    FlyTo("Earth");
    EXPECT_LT(fastestGrowth_, 1.1);
    EXPECT_NEAR(Size(Find("Earth")), whole, 1);
    Engine::Global<Engine::Screen>().Set(2340, 1080, 480, {});
    flight_.Update(jd_, 0);
    // The turned screen is 1080 high, so the Earth must measure about 0.74 * 1080 = 799 pixels,
    // after an update of no length.
    EXPECT_NEAR(Size(Find("Earth")), 0.74 * 1080, 5);
}

}  // namespace
}  // namespace Tovu::Sky
