#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "engine/render/Mesh.h"

namespace Tovu::Sky {

// Where a star is in the meshes of the catalogue, the brightest first: square q of mesh m is at m * 16384 + q. The file
// "catalogs/Stars" holds them in this order, "catalogs/StarsIndex" the place of each star by its id.
struct StarPlace {
    static constexpr int kMeshSize = 16384;
    static constexpr int kMostMeshes = 9;

    int mesh = 0;
    int quad = 0;

    static constexpr StarPlace FromPacked(int packed) { return {packed / kMeshSize, packed % kMeshSize}; }
};

// A star in the file.
struct PackedStar {
    float ra;                // hours
    float dec;               // degrees
    std::int16_t magnitude;  // in thousandths, as is the colour index
    std::int16_t bv;
};
static_assert(sizeof(PackedStar) == 12);

// The colour of a star's light by its colour index B-V, the strongest part of it 1.
Engine::Color StarLight(float bv);

int CountStarMeshes(std::string_view file);
// Squares for the shader "Space/Stars": each has its direction from the viewer, its colour and, as Uv.x, its magnitude.
std::shared_ptr<Engine::Mesh> MakeStarMesh(std::string_view file, int index);

}  // namespace Tovu::Sky
