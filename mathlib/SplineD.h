#pragma once

#include <array>
#include <cstddef>
#include <functional>
#include <limits>
#include <unordered_map>

#include "mathlib/Vector3D.h"

namespace Tovu::MathLib {

// Answers for a function that is too slow to be asked each time: curves through few of its values.
//
//   SplineD spline([&](double jd) { return theory.Position(jd); });
//   spline.SetStep(4);
//   spline.GetValue(2460000.1);  // asks the theory a few times
//   spline.GetValue(2460000.2);  // does not
//
// The function is sampled every `step`. Where a curve misses the function in its middle, the step is halved there,
// again and again down to a hundredth. The samples serve later questions too, so an object belongs to one thread.
class SplineD {
public:
    using Function = std::function<Vector3D(double)>;

    explicit SplineD(Function function) : function_(std::move(function)) {}

    // Each of the setters below forgets all samples. A step of 0 stands for a function that never changes.
    void SetStep(double step);
    double Step() const { return step_; }
    // How far a curve may miss, as a part of the value's length.
    void SetEpsilon(double epsilon);
    // A regular function is smooth enough for the first step everywhere.
    void SetRegular(bool regular);
    bool Regular() const { return regular_; }
    // With more samples than this, all are dropped before the next one; 0 keeps the present limit.
    void SetHashLimit(std::size_t limit);

    Vector3D GetValue(double t);
    void Clear();

private:
    struct Key {
        double index;  // a whole number: the sample stands at index * spacing
        int level;
        friend bool operator==(const Key&, const Key&) = default;
    };
    struct KeyHash {
        std::size_t operator()(const Key& key) const;
    };
    // The curve between two neighbouring samples: the polynomial through them and three more on either side.
    struct Segment {
        double index = std::numeric_limits<double>::quiet_NaN();
        double spacing = 0;
        std::array<Vector3D, 8> samples;
        Vector3D At(double fraction) const;
    };

    Segment Find(double t);
    Vector3D Sample(double index, int level, double spacing);
    Segment Load(double t, int level, double spacing);
    bool IsGood(const Segment& segment, int level);

    Function function_;
    double step_ = 0;
    double epsilon_ = 0.001;
    bool regular_ = false;
    std::size_t limit_ = 3000;
    std::unordered_map<Key, Vector3D, KeyHash> samples_;
    std::unordered_map<Key, bool, KeyHash> good_;  // of the curves that begin at these samples
    Segment current_;
};

}  // namespace Tovu::MathLib
