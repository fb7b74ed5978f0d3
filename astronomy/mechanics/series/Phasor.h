#pragma once

#include <bit>
#include <cstdint>
#include <numbers>

namespace Tovu::Astronomy::Planets::Theory {

// The cosine and the sine of an angle, side by side in one register of the processor: sums of many waves are made of
// these. Products and sums of two phasors go by components.
using Phasor = double __attribute__((vector_size(16)));

// The phasor of the sum of two angles.
inline Phasor Turn(Phasor a, Phasor b) {
    return Phasor{a[0], a[0]} * b + Phasor{-a[1], a[1]} * Phasor{b[1], b[0]};
}

// The same twice, with half the digits: small terms need no more, and the processor counts four numbers at once.
using Wave = float __attribute__((vector_size(16)));

inline Wave ToWave(Phasor p) {
    const auto cosine = static_cast<float>(p[0]), sine = static_cast<float>(p[1]);
    return Wave{cosine, sine, cosine, sine};
}

inline Wave Turn(Wave a, Wave b) {
    const Wave cosines = __builtin_shufflevector(a, a, 0, 0, 0, 0), sines = __builtin_shufflevector(a, a, 1, 1, 1, 1);
    return cosines * b + sines * Wave{-1, 1, -1, 1} * __builtin_shufflevector(b, b, 1, 0, 3, 2);
}

// For angles up to a few million radians. Free of branches and calls, so that a loop works on several angles at once.
inline Phasor ToPhasor(double angle) {
    // The nearest multiple of a right angle. The first part of pi/2 has so few digits that its multiples are exact.
    constexpr double toInteger = 0x1.8p52, rightAngle = 0x1.921fb544p0, rest = 0x1.0b4611a626331p-34;
    const double turns = angle * (2 / std::numbers::pi) + toInteger;
    const double quarters = turns - toInteger;
    const double x = (angle - quarters * rightAngle) - quarters * rest;

    // cos x and (sin x)/x as power series in x², as far as half a right angle needs them.
    constexpr Phasor factors[] = {{1, 1},
                                  {-1.0 / 2, -1.0 / 6},
                                  {1.0 / 24, 1.0 / 120},
                                  {-1.0 / 720, -1.0 / 5040},
                                  {1.0 / 40320, 1.0 / 362880},
                                  {-1.0 / 3628800, -1.0 / 39916800},
                                  {1.0 / 479001600, 1.0 / 6227020800},
                                  {-1.0 / 87178291200, -1.0 / 1307674368000},
                                  {1.0 / 20922789888000, 1.0 / 355687428096000}};
    const Phasor x2{x * x, x * x};
    Phasor series = factors[8];
#pragma GCC unroll 8
    for (int i = 7; i >= 0; --i) series = factors[i] + series * x2;
    constexpr Phasor axes[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
    // The last bits of `turns` count the right angles.
    return Turn(axes[std::bit_cast<std::uint64_t>(turns) & 3], series * Phasor{1, x});
}

}  // namespace Tovu::Astronomy::Planets::Theory
