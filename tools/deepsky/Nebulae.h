#pragma once

#include <span>
#include <string_view>

#include "tools/deepsky/Gas.h"

namespace DeepSky {

// A nebula for which there is a picture. It reaches from -1 to 1 in one and a half of its mean diameters.
struct KnownNebula {
    const char* tag;  // "M42"
    Nebula gas;
    bool hasVolume = false;  // for tomography
    bool isLarge = false;    // in the sky, and so its picture
};
// Gas that fills space, and what is drawn as a picture, for it is thin or known from one side only.
std::span<const KnownNebula> DeepNebulae();
std::span<const KnownNebula> FlatNebulae();

}  // namespace DeepSky
