/*
 * Checks that a cache placed before a body answers position queries closely while asking the body
 * itself seldom. Two bodies made for the purpose count calls of GetPosition, and the tests read
 * that count after sweeping the cache over many dates. Exact positions come from a separate
 * object, so that the comparison does not raise the count under test. Further tests cover what a
 * cache drops when it is reset or handed another body, and how it adds a parent and a rotation.
 */
#include "astronomy/mechanics/bodies/OrbitCache.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/bodies/BaseBodyMath.h"
#include "astronomy/mechanics/bodies/SolarSystem.h"
#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy {
namespace {

using MathLib::Vector3D;

// Circles in the xz plane, standing at (radius, 0, 0) at date 0. The radius is public so that a
// test can move the body without its cache knowing, and the counter is mutable because GetPosition
// is const.
class Circling : public BaseBodyMath {
public:
    explicit Circling(double period, double radius = 10) : radius(radius) { orbitPeriod_ = period; }
    Vector3D GetPosition(double jd) const override {
        ++questions;
        const double angle = jd * 2 * M_PI / orbitPeriod_;
        return {radius * std::cos(angle), 0, radius * std::sin(angle)};
    }
    double radius;
    mutable int questions = 0;
};

TEST(OrbitCache, AsksTheBodySeldomAndStaysNearIt) {
    struct Case {
        bool regular;
        double accuracy, error;
        int questions;
    };
    // A tenth of the accuracy value brings a tenth of the error, 5e-5 to 5e-6, for about three
    // times the questions, 14 to 41. The sweep of some thousand dates covers a tenth of the
    // period.
    for (const Case& c : {Case{true, 0.1, 1e-10, 34}, Case{false, 1, 5e-5, 14}, Case{false, 0.1, 5e-6, 41}}) {
        const auto body = std::make_shared<Circling>(1000);
        const auto cache = OrbitCache::Create(body, {}, c.regular, c.accuracy);
        const Circling truth(1000);
        for (double jd = 2451545; jd < 2451645; jd += 0.1) {
            ASSERT_LT(Vector3D::Distance(cache->GetPositionFromCache(jd), truth.GetPosition(jd)), c.error) << jd;
        }
        EXPECT_LE(body->questions, c.questions) << c.accuracy;
    }
}

class Counting : public BaseBodyMath {
public:
    explicit Counting(BodyPtr body) : body_(std::move(body)) { orbitPeriod_ = body_->OrbitPeriod(0); }
    Vector3D GetPosition(double jd) const override {
        ++questions;
        return body_->GetPosition(jd);
    }
    mutable int questions = 0;

private:
    BodyPtr body_;
};

TEST(OrbitCache, StaysWithinAnArcsecondForAYear) {
    const struct {
        const char* name;
        BodyPtr (*create)();
        int questions;
    } cases[] = {
        {"Earth", [] { return PrimaryPlanets::CreateEarth(PrimaryPlanets::CreateSun()); }, 300},
        {"Moon", PrimaryPlanets::CreateMoon, 900},
        {"Mercury", [] { return PrimaryPlanets::CreateMercury(PrimaryPlanets::CreateSun()); }, 400},
        {"Mars", [] { return PrimaryPlanets::CreateMars(PrimaryPlanets::CreateSun()); }, 100},
    };
    for (const auto& c : cases) {
        const auto body = std::make_shared<Counting>(c.create());
        const BodyPtr truth = c.create();
        const auto cache = OrbitCache::Create(body, {}, false, 1);
        double worst = 0;
        for (double jd = 2451545; jd < 2451910; jd += 0.2) {
            worst = std::max(worst, Vector3D::Angle(cache->GetPositionFromCache(jd), truth->GetPosition(jd)));
        }
        // Angle gives radians, and 206265 arcseconds make one radian.
        EXPECT_LT(worst * 206265, 1) << c.name;
        EXPECT_LT(body->questions, c.questions) << c.name;
    }
}

TEST(OrbitCache, AccuracyZeroAsksTheBodyForEachNewDate) {
    const auto body = std::make_shared<Circling>(1000);
    const auto cache = OrbitCache::Create(body, {}, false, 0);
    for (double jd : {1.0, 1.0, 2.0, 2.0}) cache->GetPositionFromCache(jd);
    // The repeats of 1 and 2 cost nothing, so four queries make two questions; after the reset,
    // date 2 has to be asked for again.
    EXPECT_EQ(body->questions, 2);
    cache->ResetCache();
    cache->GetPositionFromCache(2);
    EXPECT_EQ(body->questions, 3);
}

TEST(OrbitCache, AnotherBodyAnswersAtOnce) {
    const auto first = std::make_shared<Circling>(1000), second = std::make_shared<Circling>(1000, 20);
    const auto cache = OrbitCache::Create(first, {}, false, 1);
    EXPECT_NEAR(cache->GetPositionFromCache(50).Magnitude(), 10, 1e-2);
    cache->SetBodyMath(second);
    EXPECT_NEAR(cache->GetPositionFromCache(50).Magnitude(), 20, 1e-2);
    // Handing over also cuts the link from the first body and ties the second to the cache.
    EXPECT_EQ(first->Cache(), nullptr);
    EXPECT_EQ(second->Cache(), cache);

    // Moved, the body itself stands elsewhere on all dates.
    second->radius = 30;
    // Date 51 is answered from what the cache gathered around 50, so it still shows the radius 20
    // until ResetCache drops that.
    EXPECT_NEAR(cache->GetPositionFromCache(51).Magnitude(), 20, 1e-2);
    cache->ResetCache();
    EXPECT_NEAR(cache->GetPositionFromCache(51).Magnitude(), 30, 1e-2);
}

TEST(OrbitCache, TurnsTheBodyInTheAxesOfTheScene) {
    const BodyPtr earth = PrimaryPlanets::CreateEarth(PrimaryPlanets::CreateSun());
    const auto cache = OrbitCache::Create(earth, {}, false, 1);
    // Takes latitude before longitude, while LonLatDegToDecart takes longitude first.
    const StationaryBodyMath place(earth, 20, 70, 1);
    const Vector3D onEarth = MathLib::MathEx::LonLatDegToDecart(70, 20);
    EXPECT_LT(Vector3D::Distance(cache->GetLocalRotation(2460000.3) * onEarth, place.GetPosition(2460000.3)), 1e-12);
}

TEST(OrbitCache, AddsTheParent) {
    const auto parent = [](double jd) { return Vector3D(jd, 0, 0); };
    const auto cache = OrbitCache::Create(std::make_shared<Circling>(1000), parent, true, 1);
    // After one full period the circle is back at x = 10, and the parent adds 1000.
    EXPECT_NEAR(cache->GetRealPositionFromCache(1000).x, 1010, 1e-4);
}

// The Sun has no period and does not move.
TEST(OrbitCache, ABodyWithoutPeriodStaysWhereItIs) {
    const auto body = std::make_shared<Circling>(0);
    const auto cache = OrbitCache::Create(body, {}, true, 1);
    for (int jd = 1; jd < 10; ++jd) cache->GetPositionFromCache(jd);
    EXPECT_EQ(body->questions, 1);
}

}  // namespace
}  // namespace Tovu::Astronomy
