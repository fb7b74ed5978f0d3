/*
 * Parses blocks of text into figures whose strokes are directions in the sky. A block is a heading
 * with a constellation and a star, then one stroke a line up to an empty line or the end. The
 * star's place, asked from the caller, sets the frame in which ReadStroke turns the offsets of its
 * points into directions.
 */
#include "tools/shared/FigureText.h"

#include <algorithm>
#include <locale>
#include <sstream>
#include <stdexcept>

#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"
#include "sky/model/frames/SkyUtils.h"

namespace DeepSky {
namespace {

using Tovu::MathLib::QuaternionD;
using Tovu::MathLib::Vector3D;
namespace SkyUtils = Tovu::Sky::SkyUtils;

// "1.3  -4.2,0.5 1,2": a width, and points, so many degrees to the west and to the north of the star.
FigureText::Stroke ReadStroke(const std::string& line, const QuaternionD& star) {
    std::istringstream words(line);
    // The classic locale reads a point as the decimal mark and doesn't take the comma between two
    // coordinates for a separator of thousands.
    words.imbue(std::locale::classic());
    FigureText::Stroke stroke;
    words >> stroke.width;
    char comma = 0;
    for (double west = 0, north = 0; words >> west >> comma >> north;) {
        constexpr double kUnit = Tovu::MathLib::MathEx::Deg2Rad;
        // The offsets lie on a plane that touches the sky at the star, so they shrink a little
        // with distance: 10 degrees become about 9.9.
        stroke.points.push_back((star * Vector3D(west * kUnit, north * kUnit, 1)).Normalized());
    }
    if (!words.eof() || stroke.points.size() < 2) throw std::runtime_error("no stroke: " + line);
    return stroke;
}

}  // namespace

std::vector<FigureText> ReadFigures(const std::string& text,
                                    const std::function<Vector3D(const std::string& star)>& placeOf) {
    std::vector<FigureText> figures;
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        // Comments are skipped only between blocks; inside one, each line is read as a stroke.
        if (line.empty() || line.starts_with('#')) continue;
        const std::size_t comma = std::min(line.find(", "), line.size() - 2);
        FigureText& figure = figures.emplace_back();
        figure.constellation = line.substr(0, comma);
        // The pole as the upward direction makes the second coordinate of a point run north.
        const QuaternionD star =
            QuaternionD::LookRotation(placeOf(line.substr(comma + 2)), SkyUtils::RaDecToWorld(0, 90));
        while (std::getline(lines, line) && !line.empty()) figure.strokes.push_back(ReadStroke(line, star));
    }
    return figures;
}

}  // namespace DeepSky
