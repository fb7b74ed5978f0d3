/*
 * Bends the flat picture of a cube's side onto the unit ball, and builds the grid of places and
 * triangles that all sides share.
 */
#include "sky/render/tiles/CubeFace.h"

#include <cmath>
#include <map>

#include "engine/base/Global.h"
#include "sky/render/tiles/TileUtils.h"

namespace Tovu::Sky::HiRes {

using Engine::Vector3;

// Neighbours get the very same places along their common edge: no gap.
Vector3 CubeFace::Place(double u, double v) const {
    // The cube reaches 0.5 from its centre, and k stretches the point to length 1. The middle has
    // k = 2 and lands on `out`; a corner gets 0.577 along each axis.
    const double across = u - 0.5;
    const double upward = v - 0.5;
    const double k = 1 / std::sqrt(across * across + upward * upward + 0.25);
    return right * static_cast<float>(across * k) + up * static_cast<float>(upward * k) +
           out * static_cast<float>(0.5 * k);
}

CubeGrid::CubeGrid(int level) {
    const int cells = 1 << level;
    for (int row = 0; row <= cells; ++row) {
        for (int column = 0; column <= cells; ++column) {
            uv.push_back({static_cast<float>(column) / static_cast<float>(cells),
                          static_cast<float>(row) / static_cast<float>(cells)});
        }
    }
    for (int i = 0; i < cells * cells; ++i) {
        const auto [x, y] = TileUtils::IndexToXY(i);
        const auto corners = TileUtils::GetVerticesByXY(x, y, level);
        // Two triangles that share the edge from 1 to 2. For corners at (0, 0), (1, 0), (0, 1) and
        // (1, 1) both turn clockwise.
        for (const std::size_t corner : {0, 2, 1, 3, 1, 2}) {
            triangles.push_back(static_cast<std::uint32_t>(corners[corner]));
        }
    }
}

const CubeGrid& CubeGrid::Of(int level) {
    // A map does not move its entries, so references stay valid when other levels are added.
    return Engine::Global<std::map<int, CubeGrid>>().try_emplace(level, level).first->second;
}

}  // namespace Tovu::Sky::HiRes
