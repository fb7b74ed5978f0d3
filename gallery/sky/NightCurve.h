#pragma once

#include <functional>
#include <memory>

#include "engine/Engine.h"

namespace Tovu::Quenvar {

// How high something stands from noon to noon, drawn before the light of the sky. Altitudes in degrees for a part of
// that time, from 0 to 1; a needle stands at `now`.
std::shared_ptr<Engine::Texture> DrawNightCurve(const std::function<double(double)>& sunAltitude,
                                                const std::function<double(double)>& altitude, double now);

}  // namespace Tovu::Quenvar
