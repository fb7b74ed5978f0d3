#pragma once

#include <string>
#include <vector>

#include "engine/math/Vector.h"

namespace Tovu::Sky::Atlas {

// A named place on a body: a mountain, a sea, a crater.
struct FeatureData {
    Engine::Vector3 loc;  // from the middle of the body, of length 1: y to the north pole, x to longitude 0
    std::string name;
    float drawSize = -1;  // of its name, in radii of the body; -1 until an atlas knows the body
    float lat = 0;        // degrees
    float lon = 0;
    int kind = 0;        // the place of its category in the list
    float realSize = 0;  // kilometres

    friend bool operator==(const FeatureData& a, const FeatureData& b) { return a.kind == b.kind && a.name == b.name; }
};

struct Category {
    std::string name;
    std::string code;
    std::vector<int> fdIndexes;  // places of its features, ascending; an atlas fills them in
};

struct AtlasData {
    std::vector<FeatureData> features;
    std::vector<Category> categories;
};

}  // namespace Tovu::Sky::Atlas
