/*
 * Arranges the stars of a constellation in depth and in an order of steps outward from its middle.
 * The constructor collects the stars from the pairs, maps their real distances to a limited range,
 * and then sorts them by how many lines lead to each. The later parts rely on the earlier: lines
 * hold indices into stars, so FindSteps has to rewrite them when it reorders the stars. Without
 * stars the rest is skipped.
 */
#include "sky/render/stars/StarFigure.h"

#include <algorithm>
#include <numeric>

namespace Tovu::Sky {

using Engine::Vector3;
using MathLib::Vector3D;

namespace {

// With more stars than this, several have the same turn.
constexpr std::size_t kMostSingleSteps = 8;

constexpr int kNone = -1;

float BrightnessOf(const StarFigure::Vertex& vertex) {
    // A lower magnitude is a brighter star, so the sign is turned: magnitude 1 gives -1, which is
    // more than the -4 of magnitude 4.
    return -vertex.star->Magnitude();
}

// How many lines lead from the middle to each star. Where no line goes on, the next star begins a group of its own.
std::vector<int> LayersAround(std::size_t middle, std::size_t count, const std::vector<StarFigure::Line>& lines) {
    std::vector<int> layers(count, kNone);
    layers[middle] = 0;
    for (int layer = 1;; ++layer) {
        const auto next = std::ranges::find(layers, kNone);
        if (next == layers.end()) return layers;
        bool isAnyReached = false;
        const auto reach = [&](std::size_t from, std::size_t to) {
            // A star reached in this round does not lead on until the next, so the order of the
            // lines does not matter.
            if (layers[to] != kNone || layers[from] == kNone || layers[from] == layer) return;
            layers[to] = layer;
            isAnyReached = true;
        };
        for (const auto& [a, b] : lines) {
            reach(a, b);
            reach(b, a);
        }
        if (!isAnyReached) *next = layer;
    }
}

}  // namespace

StarFigure::StarFigure(const Constellation& constellation, const Pairs& pairs) {
    CollectStars(pairs);
    if (stars.empty()) return;
    MeasureDistances(constellation);

    const Vector3D direction = constellation.Direction();
    const auto aside = [&](const Vertex& vertex) {
        const Vector3 away = Vector3(vertex.star->Direction()) - Vector3(direction);
        return Dot(away, away);
    };
    const auto middle = std::ranges::min_element(stars, {}, aside);
    // FindSteps divides by the number of stars less one, so a single star must not get there.
    if (stars.size() > 1) FindSteps(static_cast<std::size_t>(middle - stars.begin()));
}

void StarFigure::CollectStars(const Pairs& pairs) {
    const auto place = [this](const StarPtr& star) {
        const auto found = std::ranges::find(stars, star->id, [](const Vertex& vertex) { return vertex.star->id; });
        const auto index = static_cast<std::size_t>(found - stars.begin());
        if (found == stars.end()) stars.push_back({star, {}});
        return index;
    };
    for (const auto& [a, b] : pairs) {
        const std::size_t from = place(a);
        lines.push_back({from, place(b)});
    }
    if (stars.size() == 1) lines.clear();  // it is joined with itself
}

void StarFigure::MeasureDistances(const Constellation& constellation) {
    std::vector<double> distances;
    for (const Vertex& vertex : stars) distances.push_back(vertex.star->Distance);
    std::ranges::sort(distances);
    nearest_ = distances.front();
    median_ = distances[distances.size() / 2];
    const double depth = 2 * constellation.RadiusInScene();
    // Nearest to median and median to farthest each fill the same depth, so one remote star does
    // not press the others together. With depth 2 and distances 10, 20 and 120, the slopes are 0.2
    // and 0.02, and the stars lie at 0, 2 and 4 beyond the base. Equal distances would divide by
    // zero and take the depth itself instead.
    const auto slope = [&](double from, double to) { return to > from ? depth / (to - from) : depth; };
    slopeBefore_ = slope(nearest_, median_);
    slopeBehind_ = slope(median_, distances.back());
    base_ = (constellation.Scale * 0.25 + 1) * Constellation::MagicDistance;

    const Vector3D direction = constellation.Direction();
    const double begin = FakeDistance(nearest_);
    const double end = FakeDistance(distances.back());
    center = direction * ((begin + end) / 2);
    radius = (end - begin) / 2;
    rotationCenter = (direction * Constellation::MagicDistance + center) / 2;
    for (Vertex& vertex : stars) vertex.place = Vector3(vertex.star->Direction() * FakeDistance(vertex.star->Distance));
    const auto [faint, bright] = std::ranges::minmax(stars, {}, BrightnessOf);
    faintest = BrightnessOf(faint);
    brightest = BrightnessOf(bright);
}

double StarFigure::FakeDistance(double parsecs) const {
    const double before = std::min(parsecs, median_);
    return (before - nearest_) * slopeBefore_ + (parsecs - before) * slopeBehind_ + base_;
}

void StarFigure::FindSteps(std::size_t middle) {
    const std::vector<int> layers = LayersAround(middle, stars.size(), lines);
    std::vector<std::size_t> order(stars.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, {}, [&](std::size_t i) { return layers[i]; });

    const std::size_t last = stars.size() - 1;
    std::vector<Vertex> sorted;
    std::vector<std::size_t> newPlaces(stars.size());
    int layer = 0;
    for (const std::size_t i : order) {
        // Up to nine stars, the share rises by one with each star, so each has its own step. With
        // 17 it rises with every second star, yet a new layer still starts a new step.
        const auto share = static_cast<int>(sorted.size() * std::min(kMostSingleSteps, last) / last);
        if (layers[i] > layer || share > lastStep) ++lastStep;
        layer = layers[i];
        newPlaces[i] = sorted.size();
        sorted.push_back(stars[i]);
        sorted.back().step = lastStep;
    }
    stars = std::move(sorted);
    for (Line& line : lines) {
        line = {newPlaces[line.from], newPlaces[line.to]};
        // Lines lead from the earlier step to the later; with equal steps they keep their
        // direction.
        if (stars[line.to].step < stars[line.from].step) std::swap(line.from, line.to);
    }
}

}  // namespace Tovu::Sky
