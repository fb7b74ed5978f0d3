#pragma once

namespace Tovu::Quenvar {

// The sky at a moment that a search found or that a reminder is about. Angles are degrees.
struct ResultItemData {
    double jd = 0;  // UTC
    float sunAlt = 0;
    float sunAz = 0;
    float sunShadowRatio = 0;  // length of a shadow for each unit of height, 0 for none
    float moonAlt = 0;
    float moonAz = 0;
    float moonIllumination = 0;  // percent
    float milkyWayAlt = 0;
    float milkyWayAz = 0;
    bool milkyWayVisibility = false;

    friend bool operator==(const ResultItemData&, const ResultItemData&) = default;
};

}  // namespace Tovu::Quenvar
