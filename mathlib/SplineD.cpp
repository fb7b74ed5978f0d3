#include "mathlib/SplineD.h"

#include <algorithm>
#include <cmath>

namespace Tovu::MathLib {

namespace {

// Halving goes on to this level in any case, and further while the spacing is not yet fine.
constexpr int SureLevels = 5;
constexpr double FineSpacing = 0.01;

}  // namespace

std::size_t SplineD::KeyHash::operator()(const Key& key) const {
    return std::hash<double>()(key.index) * 31 + static_cast<std::size_t>(key.level);
}

void SplineD::SetStep(double step) {
    step_ = step;
    Clear();
}

void SplineD::SetEpsilon(double epsilon) {
    epsilon_ = epsilon;
    Clear();
}

void SplineD::SetRegular(bool regular) {
    regular_ = regular;
    Clear();
}

void SplineD::SetHashLimit(std::size_t limit) {
    if (limit != 0) limit_ = limit;
    Clear();
}

void SplineD::Clear() {
    nodes_.clear();
    hasCurrent_ = false;
}

Vector3D SplineD::GetValue(double t) {
    if (step_ == 0) return Sample(0, 1, 0).value;
    if (!hasCurrent_ || std::floor(t / current_.spacing) != current_.index) {
        double spacing = step_;
        for (int level = 1;; ++level, spacing /= 2) {
            current_ = Load(t, level, spacing);
            if (regular_ || IsGood(current_, level)) break;
            const bool finer = spacing / 2 >= FineSpacing && std::isfinite(spacing);
            if (level >= SureLevels && !finer) break;
        }
        hasCurrent_ = true;
    }
    return current_.At(t / current_.spacing - current_.index);
}

SplineD::Node SplineD::Sample(double index, int level, double spacing) {
    const Key key{index, level};
    if (const auto found = nodes_.find(key); found != nodes_.end()) return found->second;
    if (nodes_.size() > limit_) nodes_.clear();
    const Node node{.value = function_(index * spacing)};
    nodes_.insert_or_assign(key, node);
    return node;
}

void SplineD::Update(const Key& key, const Node& node) {
    if (const auto found = nodes_.find(key); found != nodes_.end()) found->second = node;
}

SplineD::Segment SplineD::Load(double t, int level, double spacing) {
    const double index = std::floor(t / spacing);
    Segment segment{index, spacing, Sample(index, level, spacing), Sample(index + 1, level, spacing)};
    // By two neighbours on either side: with 16 samples on a circle the curve then misses it by a hundredth of a
    // degree, with the nearest neighbours alone by ten times as much.
    const auto setSlope = [&](Node& node, double at) {
        const auto across = [&](int steps) {
            return Sample(at + steps, level, spacing).value - Sample(at - steps, level, spacing).value;
        };
        node.slope = (across(1) * 8 - across(2)) * (1 / (12 * spacing));
        node.hasSlope = true;
        Update({at, level}, node);
    };
    if (!segment.start.hasSlope) setSlope(segment.start, index);
    if (!segment.end.hasSlope) setSlope(segment.end, index + 1);
    return segment;
}

bool SplineD::IsGood(Segment& segment, int level) {
    if (segment.start.quality == Quality::Unknown) {
        const Vector3D curve = segment.At(0.5);
        const Vector3D truth = function_((segment.index + 0.5) * segment.spacing);
        const auto isNear = [&](double a, double b) {
            return std::abs(b - a) / (std::abs(b) + epsilon_ * 0.001) < epsilon_;
        };
        const bool good = isNear(curve.x, truth.x) && isNear(curve.y, truth.y) && isNear(curve.z, truth.z);
        segment.start.quality = good ? Quality::Good : Quality::Bad;
        Update({segment.index, level}, segment.start);
    }
    return segment.start.quality == Quality::Good;
}

Vector3D SplineD::Segment::At(double fraction) const {
    const double t2 = fraction * fraction;
    const double t3 = t2 * fraction;
    const double toEnd = 3 * t2 - 2 * t3;
    return start.value * (1 - toEnd) + end.value * toEnd + start.slope * ((t3 - 2 * t2 + fraction) * spacing) +
           end.slope * ((t3 - t2) * spacing);
}

}  // namespace Tovu::MathLib
