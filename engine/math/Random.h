#pragma once

#include <cstdint>
#include <random>

namespace Engine {

// Random numbers. Without a seed every object gives another sequence; with one, always the same.
//
//   Random random;
//   const int die = random.Next(1, 7);
//   std::shuffle(songs.begin(), songs.end(), random);
class Random {
public:
    Random() : generator_(std::random_device{}()) {}
    explicit Random(std::uint32_t seed) : generator_(seed) {}

    // From 0 to count - 1; 0 for a count below 1.
    int Next(int count) { return Next(0, count); }
    // From `from` to `to` - 1; `from` when nothing lies between them.
    int Next(int from, int to) {
        return from < to ? std::uniform_int_distribution<int>(from, to - 1)(generator_) : from;
    }
    // From 0 to below 1.
    double NextDouble() { return static_cast<double>(generator_()) * 0x1p-32; }

    // What the standard library's shuffles and distributions ask for.
    using result_type = std::mt19937::result_type;
    static constexpr result_type min() { return std::mt19937::min(); }
    static constexpr result_type max() { return std::mt19937::max(); }
    result_type operator()() { return generator_(); }

private:
    std::mt19937 generator_;
};

}  // namespace Engine
