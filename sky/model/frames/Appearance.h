#pragma once

namespace Tovu::Sky {

// From a rise to the set that follows, with the highest point between. Julian dates in UTC, 0 for none.
struct Appearance {
    double rise = 0;
    double set = 0;
    double max = 0;

    // To the millisecond.
    friend bool operator==(const Appearance& a, const Appearance& b);
};

// What a day brings: the set may come before the rise. Julian dates in UTC, 0 for none.
struct RiseSetData {
    double Rise = 0;
    double Set = 0;
    double MaxAltitude = 0;  // when, not how high
};

}  // namespace Tovu::Sky
