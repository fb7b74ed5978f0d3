#include "tools/pictures/Contours.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace Pictures {
namespace {

constexpr int kCellsPerPoint = 10;
constexpr float kTolerance = 0.01f;

// The distances at the corners of a fine grid, with a margin outside the square.
class Grid {
public:
    Grid(const Shape& shape, float side) : count_(static_cast<int>(side) * kCellsPerPoint + 3) {
        for (int y = 0; y < count_; ++y) {
            for (int x = 0; x < count_; ++x) {
                // A corner exactly on the edge would belong to no side.
                const float distance = shape(Place(x, y));
                distances_.push_back(distance == 0 ? 1e-6f : distance);
            }
        }
    }

    int Count() const { return count_; }
    bool IsInside(int x, int y) const { return At(x, y) < 0; }
    int Id(int x, int y) const { return y * count_ + x; }

    // Where the edge crosses the line between two neighbours.
    Vector2 Crossing(int a, int b) const {
        const float da = distances_[static_cast<std::size_t>(a)];
        const float db = distances_[static_cast<std::size_t>(b)];
        const Vector2 from = Place(a % count_, a / count_);
        const Vector2 to = Place(b % count_, b / count_);
        return from + (to - from) * (da / (da - db));
    }

private:
    static Vector2 Place(int x, int y) {
        return Vector2{static_cast<float>(x - 1), static_cast<float>(y - 1)} / static_cast<float>(kCellsPerPoint);
    }
    float At(int x, int y) const { return distances_[static_cast<std::size_t>(Id(x, y))]; }

    int count_;
    std::vector<float> distances_;
};

// A crossing is known by the corner inside and the corner outside.
using Crossing = std::pair<int, int>;

std::map<Crossing, Crossing> FindSegments(const Grid& grid) {
    std::map<Crossing, Crossing> next;
    for (int y = 0; y + 1 < grid.Count(); ++y) {
        for (int x = 0; x + 1 < grid.Count(); ++x) {
            const std::pair<int, int> corners[] = {{x, y}, {x + 1, y}, {x + 1, y + 1}, {x, y + 1}};
            // Around the cell, the edge enters where the inside begins and leaves where it ends.
            Crossing entries[2];
            Crossing exits[2];
            int entryCount = 0;
            int exitCount = 0;
            for (std::size_t i = 0; i < 4; ++i) {
                const auto [ax, ay] = corners[i];
                const auto [bx, by] = corners[(i + 1) % 4];
                const int a = grid.Id(ax, ay);
                const int b = grid.Id(bx, by);
                if (grid.IsInside(ax, ay) == grid.IsInside(bx, by)) continue;
                if (grid.IsInside(bx, by)) {
                    entries[entryCount++] = {b, a};
                } else {
                    exits[exitCount++] = {a, b};
                }
            }
            // Two corners across from each other: each becomes a piece of its own.
            const bool isCrossed = entryCount == 2 && entries[0].first != exits[0].first;
            for (int i = 0; i < entryCount; ++i) next[exits[isCrossed ? 1 - i : i]] = entries[i];
        }
    }
    return next;
}

float DistanceToLine(Vector2 p, Vector2 a, Vector2 b) {
    const Vector2 along = b - a;
    const float length = Length(along);
    return length > 0 ? std::abs(along.x * (p.y - a.y) - along.y * (p.x - a.x)) / length : Length(p - a);
}

// Appends the points that a line between two others needs, without the last one.
void Simplify(const Contour& line, std::size_t first, std::size_t last, Contour& result) {
    std::size_t farthest = first;
    float most = kTolerance;
    for (std::size_t i = first + 1; i < last; ++i) {
        const float distance = DistanceToLine(line[i], line[first], line[last]);
        if (distance > most) {
            most = distance;
            farthest = i;
        }
    }
    if (farthest == first) {
        result.push_back(line[first]);
    } else {
        Simplify(line, first, farthest, result);
        Simplify(line, farthest, last, result);
    }
}

}  // namespace

std::vector<Contour> Trace(const Shape& shape, float side) {
    const Grid grid(shape, side);
    std::map<Crossing, Crossing> next = FindSegments(grid);
    std::vector<Contour> contours;
    while (!next.empty()) {
        Contour line;
        const Crossing start = next.begin()->first;
        Crossing at = start;
        do {
            line.push_back(grid.Crossing(at.first, at.second));
            const auto segment = next.find(at);
            at = segment->second;
            next.erase(segment);
        } while (at != start);
        line.push_back(line.front());
        Contour contour;
        const std::size_t half = line.size() / 2;
        Simplify(line, 0, half, contour);
        Simplify(line, half, line.size() - 1, contour);
        if (contour.size() > 2) contours.push_back(std::move(contour));
    }
    return contours;
}

}  // namespace Pictures
