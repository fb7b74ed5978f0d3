#pragma once

#include "common/interface/meshes/POIMeshBuilder.h"
#include "sky/render/atlas/FeatureData.h"

// Names as meshes that lie around a globe of radius 1.
namespace Tovu::Sky::Atlas::POIMeshBuilderSky {

// The name of a feature at its place, for the shader "Space/Atlas": the normals point to the middle of the name, and
// the second texture coordinates are the height of its letters and its size, in radii.
POIMeshBuilder::TextLabel MakeMesh(const FeatureData& data, const Engine::Font& font, int fontSize);

// Bends a flat text: as wide as a quarter of the feature's `drawSize` on each side of it, along its circle of latitude.
void MakeSphericalMesh(const FeatureData& data, const std::shared_ptr<Engine::Mesh>& textMesh);

}  // namespace Tovu::Sky::Atlas::POIMeshBuilderSky
