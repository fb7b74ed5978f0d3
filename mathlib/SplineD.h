#pragma once

#include <cstddef>
#include <functional>
#include <unordered_map>

#include "mathlib/Vector3D.h"

namespace Tovu::MathLib {

// Answers for a function that is too slow to be asked each time: cubic curves through as few of its values as will do.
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
    // How far a curve may miss, relative to the value.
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
    enum class Quality { Unknown, Good, Bad };
    struct Node {
        Vector3D value;
        Vector3D slope;
        bool hasSlope = false;
        Quality quality = Quality::Unknown;  // of the curve from here to the next node
    };
    // The curve between two neighbouring samples.
    struct Segment {
        double index = 0;
        double spacing = 0;
        Node start;
        Node end;
        Vector3D At(double fraction) const;
    };

    Node Sample(double index, int level, double spacing);
    void Update(const Key& key, const Node& node);
    Segment Load(double t, int level, double spacing);
    bool IsGood(Segment& segment, int level);

    Function function_;
    double step_ = 0;
    double epsilon_ = 0.001;
    bool regular_ = false;
    std::size_t limit_ = 3000;
    std::unordered_map<Key, Node, KeyHash> nodes_;
    Segment current_;
    bool hasCurrent_ = false;
};

}  // namespace Tovu::MathLib
