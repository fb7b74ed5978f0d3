#pragma once

#include <string>

namespace Tovu::Sky::Satellites {

// What makes a satellite: its numbers and the two lines in which its orbit is published.
struct RawData {
    int Id = 0;
    int NoradId = 0;
    std::string CosparId;
    std::string Tle1;
    std::string Tle2;

    friend bool operator==(const RawData&, const RawData&) = default;
};

}  // namespace Tovu::Sky::Satellites
