#pragma once

#include <string>
#include <vector>

#include "engine/math/Vector.h"

namespace Tiles {

using Engine::Vector3;

// A map of a whole world, longitude 0 in its middle, that can be read at any place on the unit ball. Values are 0 to 1.
class GlobeMap {
public:
    // One of heights may have 16 bits.
    explicit GlobeMap(const std::string& file);

    int Width() const { return width_; }
    // Half as wide: each pixel is the mean of four.
    GlobeMap Halved() const;
    // Smooth between the pixels, and as sharp as they are.
    Vector3 At(const Vector3& place) const;

private:
    GlobeMap(int width, int height) : width_(width), height_(height) {}
    void CloseSeam();
    const Vector3& Pixel(int x, int y) const;

    int width_ = 0;
    int height_ = 0;
    std::vector<Vector3> pixels_;
};

}  // namespace Tiles
