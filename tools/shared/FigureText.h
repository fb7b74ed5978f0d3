#pragma once

#include <functional>
#include <string>
#include <vector>

#include "mathlib/Vector3D.h"

namespace DeepSky {

// What "figures.txt" says of one constellation.
struct FigureText {
    struct Stroke {
        float width = 0;                              // points
        std::vector<Tovu::MathLib::Vector3D> points;  // directions in the sky
    };
    std::string constellation;
    std::vector<Stroke> strokes;
};

std::vector<FigureText> ReadFigures(const std::string& text,
                                    const std::function<Tovu::MathLib::Vector3D(const std::string& star)>& placeOf);

}  // namespace DeepSky
