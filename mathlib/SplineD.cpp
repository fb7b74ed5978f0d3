/*
 * Answers from a polynomial through eight evenly spaced samples instead of asking the function
 * each time. GetValue keeps using the current curve until t leaves its interval; then Find loads
 * curves from the coarsest spacing down and takes the first that IsGood accepts or that may not be
 * refined. Samples and verdicts are kept by index and level, so both lose their meaning when the
 * step changes, and each setter clears them.
 */
#include "mathlib/SplineD.h"

#include <algorithm>
#include <cmath>

namespace Tovu::MathLib {

namespace {

// Halving goes on to this level in any case, and further while the spacing is not yet fine.
constexpr int kSureLevels = 5;
constexpr double kFineSpacing = 0.01;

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
    samples_.clear();
    good_.clear();
    current_ = {};
}

Vector3D SplineD::GetValue(double t) {
    if (step_ == 0) return Sample(0, 1, 0);
    // A cleared curve has a NaN index, which differs from everything, so the first question leads
    // to Find.
    if (std::floor(t / current_.spacing) != current_.index) current_ = Find(t);
    return current_.At(t / current_.spacing - current_.index);
}

SplineD::Segment SplineD::Find(double t) {
    double spacing = step_;
    for (int level = 1;; ++level, spacing /= 2) {
        const Segment segment = Load(t, level, spacing);
        // A step of 4 can be halved down to level 9, at 0.015625. An infinite spacing would never
        // become fine, so it must not count as refinable.
        const bool finer = spacing / 2 >= kFineSpacing && std::isfinite(spacing);
        if (regular_ || IsGood(segment, level) || (level >= kSureLevels && !finer)) return segment;
    }
}

Vector3D SplineD::Sample(double index, int level, double spacing) {
    const Key key{index, level};
    if (const auto found = samples_.find(key); found != samples_.end()) return found->second;
    // Clearing in the middle of a Load does no harm, as the segment holds copies.
    if (samples_.size() > limit_) {
        samples_.clear();
        good_.clear();
    }
    return samples_.emplace(key, function_(index * spacing)).first->second;
}

SplineD::Segment SplineD::Load(double t, int level, double spacing) {
    // With t = 10 and a spacing of 4 the index is 2: samples stand at -4 to 24, and the curve
    // serves 8 to 12.
    Segment segment{std::floor(t / spacing), spacing, {}};
    double index = segment.index - 3;
    for (Vector3D& sample : segment.samples) sample = Sample(index++, level, spacing);
    return segment;
}

bool SplineD::IsGood(const Segment& segment, int level) {
    const Key key{segment.index, level};
    if (const auto found = good_.find(key); found != good_.end()) return found->second;
    const Vector3D truth = function_((segment.index + 0.5) * segment.spacing);
    // The comparison is strict, so a middle value of zero length is never good and the search goes
    // on to the finest level.
    return good_[key] = Vector3D::Distance(segment.At(0.5), truth) < epsilon_ * truth.Magnitude();
}

Vector3D SplineD::Segment::At(double fraction) const {
    // The nearer a sample, the more it weighs: the polynomial in its barycentric form.
    constexpr double factors[] = {-1, 7, -21, 35, -35, 21, -7, 1};
    // The factors are the binomials of 7 with alternating signs; their common scale cancels in the
    // final division. Halfway, the two middle samples weigh 70 each and their outer neighbours
    // -14.
    Vector3D sum;
    double weights = 0;
    for (int i = 0; i < 8; ++i) {
        const double distance = fraction + 3 - i;
        // On a sample the weight would be a division by zero.
        if (distance == 0) return samples[i];
        const double weight = factors[i] / distance;
        sum += samples[i] * weight;
        weights += weight;
    }
    return sum / weights;
}

}  // namespace Tovu::MathLib
