#pragma once

#include <string>

namespace Tovu {

// An interval, kept as its lower bound and its length.
template <class T>
struct Range {
    T low = 0;
    T length = 0;

    static Range CreateFromBounds(T low, T high) { return {low, high - low}; }
    T High() const { return low + length; }
    // "(1.5 ; 3.5)"
    std::string ToString() const;

    friend bool operator==(const Range&, const Range&) = default;
};

using DoubleRange = Range<double>;
using FloatRange = Range<float>;

}  // namespace Tovu
