#pragma once

#include <memory>
#include <string>

#include "engine/render/Mesh.h"

// Galaxies and clusters as clouds of points, 1 wide about the origin, for the shader "Space/StarCloud". The pole is the
// y axis.
namespace DeepSky {

// By its type in Hubble's order: "SBb".
std::shared_ptr<Engine::Mesh> MakeGalaxy(const std::string& type);

// By its class from 1, the densest, to 12.
std::shared_ptr<Engine::Mesh> MakeGlobular(int concentration);

// Its faint stars; the bright ones are in every catalogue.
std::shared_ptr<Engine::Mesh> MakeOpenCluster(int stars);

}  // namespace DeepSky
