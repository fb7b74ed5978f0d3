#pragma once

#include <algorithm>
#include <utility>
#include <vector>

namespace Tovu::MathLib {

// Vertices and the arcs between them, such as the stars and lines of a constellation.
template <class T>
struct Graph {
    using Arc = std::pair<T, T>;

    std::vector<T> vertices;
    std::vector<Arc> arcs;

    Graph() = default;
    explicit Graph(std::vector<T> vertices, std::vector<Arc> arcs = {})
        : vertices(std::move(vertices)), arcs(std::move(arcs)) {}
    // The vertices are the ends of the arcs, in the order in which they first appear.
    explicit Graph(std::vector<Arc> given) : arcs(std::move(given)) {
        const auto add = [this](const T& vertex) {
            if (std::find(vertices.begin(), vertices.end(), vertex) == vertices.end()) vertices.push_back(vertex);
        };
        for (const auto& [from, to] : arcs) {
            add(from);
            add(to);
        }
    }

    // The other ends of the arcs that leave a vertex (directionTo above 0), reach it (below 0), or both.
    std::vector<T> Neighbour(const T& vertex, int directionTo) const {
        std::vector<T> found;
        for (const auto& [from, to] : arcs) {
            if (directionTo >= 0 && from == vertex) found.push_back(to);
            if (directionTo <= 0 && to == vertex) found.push_back(from);
        }
        return found;
    }
};

}  // namespace Tovu::MathLib
