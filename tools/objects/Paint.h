#pragma once

#include <functional>
#include <string>

#include "engine/math/Vector.h"
#include "tools/shared/Clouds.h"

// Small pictures of what is in the sky. A picture reaches from -1 to 1, y up.
namespace Objects {

using Engine::Vector2;
using Engine::Vector3;
using Pictures::Clouds;
using Pictures::Step;

inline constexpr Vector3 kSunlight{-0.55f, 0.35f, 0.76f};

// What comes from a point: the light that adds to the ground, and how much of the ground is covered.
struct Light {
    Vector3 color;
    float cover = 0;

    Light& operator+=(const Light& other) {
        color += other.color;
        cover = cover + other.cover - cover * other.cover;
        return *this;
    }
};
using Picture = std::function<Light(Vector2)>;

// "<folder>/<name>.png" and the one for fine screens beside it.
void Write(const std::string& folder, const std::string& name, const Picture& picture);

// A star with its halo.
Vector3 Glow(Vector2 fromCenter, float radius, Vector3 color);
// The same numbers in each run, from 0 to 1.
float Random(int number);

Picture Star(Vector3 color);
// From a map of its surface.
Picture Planet(const std::string& mapPath, float tilt, bool hasRings);
Picture Rock(float roughness);
Picture Comet();
Picture Meteors();
Picture Satellite();
// From its model in the 3D sky.
Picture Craft(const std::string& archive);

Picture SpiralGalaxy();
Picture Nebula();
Picture OpenCluster();
Picture GlobularCluster();
Picture RingNebula();

}  // namespace Objects
