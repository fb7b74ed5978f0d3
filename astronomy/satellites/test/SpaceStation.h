/*
 * Gives the tests one shared low orbit, built on the first call and kept from then on, so
 * references and pointers to it stay valid.
 */
#pragma once

#include "astronomy/satellites/elements/Orbit.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

// The station in September 2008.
inline const Orbit& SpaceStation() {
    static const Orbit orbit({"ISS (ZARYA)", "1 25544U 98067A   08264.51782528 -.00002182  00000-0 -11606-4 0  2927",
                              "2 25544  51.6416 247.4627 0006703 130.5360 325.0288 15.72125391563537"});
    return orbit;
}

}  // namespace Tovu::Astronomy::Satellites
