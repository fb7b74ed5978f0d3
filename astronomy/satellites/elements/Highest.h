#pragma once

namespace Tovu::Astronomy::Satellites {

struct HighestPoint {
    double at;
    double value;
};

// Where a function with one summit between two dates is highest (by golden sections). It ends as soon as
// `isEnough(best, width)` says so, where the summit lies within the width, or when no date is left between.
template <class Function, class IsEnough>
HighestPoint FindHighest(const Function& function, double from, double to, IsEnough isEnough) {
    constexpr double golden = 0.3819660112501051;
    const auto at = [&](double t) { return HighestPoint{t, function(t)}; };
    HighestPoint a = at(from + golden * (to - from)), b = at(to - golden * (to - from));
    while (true) {
        const bool isFirst = a.value > b.value;
        const HighestPoint& best = isFirst ? a : b;
        if (isEnough(best, to - from) || a.at == b.at) return best;
        if (isFirst) {
            to = b.at;
            b = a;
            a = at(from + golden * (to - from));
        } else {
            from = a.at;
            a = b;
            b = at(to - golden * (to - from));
        }
    }
}

}  // namespace Tovu::Astronomy::Satellites
