#pragma once

#include <numbers>

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kRadians = kPi / 180;  // in a degree
