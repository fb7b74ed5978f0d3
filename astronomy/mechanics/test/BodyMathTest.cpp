#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "astronomy/mechanics/StationaryBodyMath.h"
#include "astronomy/mechanics/SuperpositionBodyMath.h"

namespace Tovu::Astronomy {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;

class MovingBody : public BaseBodyMath {
public:
    MovingBody(double from, double to, double period = 1) {
        minValidDate_ = from;
        maxValidDate_ = to;
        orbitPeriod_ = period;
    }
    Vector3D GetPosition(double jd) const override { return {jd, 0, 0}; }
};

TEST(BodyMath, WithoutOrbitAndRotationNothingIsLimited) {
    const MovingBody body(10, 100, 5);
    EXPECT_FALSE(body.HasRotation());
    EXPECT_EQ(body.RotationPeriod(), std::numeric_limits<double>::infinity());
    EXPECT_EQ(QuaternionD::Angle(body.GetSpin(20) * body.GetEquatorOrientation(20), {}), 0);
    EXPECT_TRUE(body.Validate(100));
    EXPECT_FALSE(body.Validate(100.1));
}

TEST(BodyMath, ASumHoldsWhileBothPartsDo) {
    const SuperpositionBodyMath sum(std::make_shared<MovingBody>(10, 100, 7), std::make_shared<MovingBody>(50, 200, 9));
    EXPECT_EQ(sum.MinValidDate(), 50);
    EXPECT_EQ(sum.MaxValidDate(), 100);
    EXPECT_EQ(sum.GetPosition(60).x, 120);
    EXPECT_EQ(sum.OrbitPeriod(60), 9);
}

}  // namespace
}  // namespace Tovu::Astronomy
