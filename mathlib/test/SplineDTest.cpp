/*
 * Watches how SplineD replaces an expensive function by polynomials through stored samples. Most
 * tests count calls of the function, since saved calls are the purpose of the class, and compare
 * values with the true curve. The step is set before asking, because it decides where the samples
 * lie. The later tests cover forgetting samples, single precision, a step of zero and input that
 * is not finite.
 */
#include "mathlib/Spline.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace Tovu::MathLib {
namespace {

// A spline that counts how often it asks.
struct Sampled {
    // The stored function keeps a pointer to this object, so a Sampled must stay where it was
    // built: a copy would go on counting in the original.
    explicit Sampled(SplineD::Function function)
        : spline([this, function = std::move(function)](double t) {
              ++calls;
              return function(t);
          }) {}
    int CallsFor(double t) {
        // Resets the counter but not the stored samples, so a result of 0 means that the answer
        // came from memory.
        calls = 0;
        spline.GetValue(t);
        return calls;
    }

    int calls = 0;
    SplineD spline;
};

Vector3D Powers(double t) {
    return {t, t * t, t * t * t};
}

TEST(SplineD, RegularCurveIsMadeOfEightSamples) {
    Sampled sampled(Powers);
    sampled.spline.SetRegular(true);
    sampled.spline.SetStep(1);
    // The eight samples lie at -1 to 6, four on each side of 2.5. A polynomial through eight
    // points reproduces a cubic without error.
    EXPECT_EQ(sampled.spline.GetValue(2.5), Vector3D(2.5, 6.25, 15.625));
    EXPECT_EQ(sampled.calls, 8);
    EXPECT_EQ(sampled.CallsFor(2.9), 0);
    // The next interval shares seven samples with the last one and needs just the one at 7.
    EXPECT_EQ(sampled.CallsFor(3.1), 1);
    EXPECT_DOUBLE_EQ(sampled.spline.GetValue(2.25).z, 2.25 * 2.25 * 2.25);
}

TEST(SplineD, HalvesTheStepWhereTheCurveMisses) {
    const auto wave = [](double t) { return Vector3D(std::sin(t), std::cos(t), 2 + std::sin(t / 2)); };
    Sampled sampled(wave);
    // A step of 8 is longer than a whole period of the sine, so the limit can be kept only by
    // halving.
    sampled.spline.SetStep(8);
    sampled.spline.SetEpsilon(1e-4);
    for (double t = 0; t < 30; t += 0.01) {
        // The bound is four times the epsilon: that value steers the halving and is no strict
        // limit on the error.
        ASSERT_LT(Vector3D::Distance(sampled.spline.GetValue(t), wave(t)), 4e-4) << t;
    }
    // 3000 questions have to be answered with fewer than 300 calls.
    EXPECT_LT(sampled.calls, 300);
}

TEST(SplineD, StopsHalvingAtOneSixtyFourth) {
    // Between samples 1/64 apart this sine runs through more than two periods, so no permitted
    // step can follow it.
    const auto wild = [](double t) { return Vector3D(std::sin(950 * t), 0, 0); };
    SplineD spline(wild);
    spline.SetStep(1);
    // In the middle of eight samples their polynomial weighs them so.
    constexpr double h = 1.0 / 64, weights[] = {-5, 49, -245, 1225, 1225, -245, 49, -5};
    double middle = 0;
    // Samples 3 and 4 are the ends of the interval from 0 to h. The weights add up to 2048, hence
    // the division.
    for (int i = 0; i < 8; ++i) middle += wild((i - 3) * h).x * weights[i] / 2048;
    EXPECT_NEAR(spline.GetValue(h / 2).x, middle, 1e-12);
}

TEST(SplineD, ForgetsSamplesBeyondItsLimitAndOfAnotherStep) {
    Sampled sampled(Powers);
    sampled.spline.SetRegular(true);
    sampled.spline.SetStep(1);
    sampled.CallsFor(0.5);
    sampled.CallsFor(100.5);
    EXPECT_EQ(sampled.CallsFor(0.5), 0);

    sampled.spline.SetHashLimit(0);  // only forgets
    EXPECT_GT(sampled.CallsFor(0.5), 0);
    sampled.CallsFor(100.5);
    // A limit of 0 clears the store once but does not switch it off: later samples are kept again.
    EXPECT_EQ(sampled.CallsFor(0.5), 0);

    sampled.spline.SetHashLimit(2);
    sampled.CallsFor(0.5);
    sampled.CallsFor(100.5);
    // With a limit of 2 the visit at 100.5 pushes out what was stored around 0.5.
    EXPECT_GT(sampled.CallsFor(0.5), 0);

    sampled.spline.SetStep(2);
    // At step 2 the place 3 lies between two samples. Leftovers from step 1, read as if they were
    // 2 apart, would give a wrong value.
    EXPECT_EQ(sampled.spline.GetValue(3), Vector3D(3, 9, 27));
}

TEST(SplineD, ServesFunctionsInSinglePrecision) {
    Spline spline([](double t) { return Engine::Vector3{static_cast<float>(std::sin(t)), 2, 0}; });
    spline.SetStep(1);
    // No epsilon is set, so this tolerance rests on the default one.
    for (double t = 0; t < 9; t += 0.1) EXPECT_NEAR(spline.GetValue(t).x, std::sin(t), 0.02) << t;
}

TEST(SplineD, StepZeroMeansConstant) {
    SplineD spline([](double t) { return Vector3D(t + 7, 0, 0); });
    // No step has been set, and the answer is the function's value at 0, whatever time is asked
    // for.
    EXPECT_EQ(spline.GetValue(2451545).x, 7);
}

TEST(SplineD, EndsForEveryInput) {
    SplineD spline([](double) { return Vector3D(std::nan(""), 0, 0); });
    // Half of infinity is still infinity, and an error of NaN never passes a comparison, so
    // halving until the curve fits would not end.
    spline.SetStep(std::numeric_limits<double>::infinity());
    EXPECT_TRUE(std::isnan(spline.GetValue(1).x));
    spline.SetStep(1);
    EXPECT_TRUE(std::isnan(spline.GetValue(std::nan("")).x));
}

}  // namespace
}  // namespace Tovu::MathLib
