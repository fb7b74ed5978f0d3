#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "sky/model/fixed/Constellation.h"
#include "sky/model/fixed/Star.h"

namespace Tovu::Sky {

// A constellation as it stands in space, told star by star from its middle outwards.
//
//   const StarFigure figure(orion, pairs);  // the stars that lines join
//   figure.stars[0].place;                  // of the star in the middle
//
// Nobody sees parsecs: each star stands in its own direction, but at a distance between that of flat figures and a few
// radii behind it, by its place among the distances of the others.
class StarFigure {
public:
    using Vector3D = MathLib::Vector3D;
    using StarPtr = std::shared_ptr<const Star>;
    using Pairs = std::vector<std::pair<StarPtr, StarPtr>>;

    struct Vertex {
        StarPtr star;
        Engine::Vector3 place;
        int step = 0;  // when its turn comes
    };
    struct Line {
        std::size_t from;  // the one whose turn comes first
        std::size_t to;
    };

    StarFigure() = default;
    StarFigure(const Constellation& constellation, const Pairs& pairs);

    std::vector<Vertex> stars;  // by their steps
    std::vector<Line> lines;
    int lastStep = 0;
    double radius = 0;
    Vector3D center;
    Vector3D rotationCenter;  // what a viewer goes around
    // Of magnitudes with their sign turned: the greater, the brighter.
    float faintest = 0;
    float brightest = 0;

    bool IsEmpty() const { return stars.empty(); }
    double FakeDistance(double parsecs) const;

private:
    void CollectStars(const Pairs& pairs);
    void MeasureDistances(const Constellation& constellation);
    void FindSteps(std::size_t middle);

    double nearest_ = 0;
    double median_ = 0;
    double slopeBefore_ = 0;
    double slopeBehind_ = 0;
    double base_ = 0;
};

}  // namespace Tovu::Sky
