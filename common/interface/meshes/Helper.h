#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/math/Rect.h"
#include "engine/render/CompressedPixels.h"

// Small operations for what draws the sky.
namespace Tovu::Helper {

// --- Materials

// Adds a material once.
void AddMaterial(Engine::MeshRenderer* renderer, const std::shared_ptr<Engine::Material>& material);
// The same in place of those with its shader.
void ReplaceMaterial(Engine::MeshRenderer* renderer, const std::shared_ptr<Engine::Material>& material);
void RemoveMaterial(Engine::MeshRenderer* renderer, const std::shared_ptr<Engine::Material>& material);
void SetKeywords(Engine::Material* material, const std::vector<std::string>& on, const std::vector<std::string>& off);
// What each renderer of the subtree draws with: copies of its own, or what it shares with others.
void UpdateMaterialRecursively(Engine::SceneObject& object, const std::function<void(Engine::Material&)>& action);
void UpdateSharedMaterialRecursively(Engine::SceneObject& object, const std::function<void(Engine::Material&)>& action);

// How air scatters light: "_Mie" for the glow about the Sun, "_Rayleigh" for the blue.
using Materials = std::vector<std::shared_ptr<Engine::Material>>;
void WriteMie(float sharpness, float strength, const Materials& materials);
void WriteRayleigh(float strength, const Materials& materials);

// Null for a shader that is not there, which is logged.
std::shared_ptr<Engine::Material> CreateTempMaterial(const std::string& shaderName);
std::shared_ptr<Engine::Texture> CreateTempTexture2D(int width, int height, Engine::PixelFormat format,
                                                     bool hasMipLevels);
// Where a part of a texture, in pixels, lies on it: left, bottom, right, top. Zeros for none.
Engine::Vector4 CalculateSpriteUV(const Engine::Texture* texture, const Engine::Rect& sprite);

// --- Colours, matrices, numbers

Engine::Color Brighten(const Engine::Color& color, float brightness);
Engine::Color Premultiply(const Engine::Color& color);
// x' = x + yz.x * y + yz.y * z, and so on.
Engine::Matrix4x4 ShearingX(Engine::Vector2 yz);
Engine::Matrix4x4 ShearingY(Engine::Vector2 xz);
Engine::Matrix4x4 ShearingZ(Engine::Vector2 xy);
// 0 in place of what dividing by 0 gives.
float Divide(float a, float b);
float Reciprocal(float value);

// Longitude from the z axis and latitude, in radians; and where that lies on a map of the whole ball.
Engine::Vector2 CartesianToPolar(const Engine::Vector3& v);
Engine::Vector2 CartesianToPolarUV(const Engine::Vector3& v);

// The same random numbers each time.
void ExecuteInRandomSeed(std::uint32_t seed, const std::function<void(Engine::Random&)>& action);

// 0 for an eye on the ground or below it.
float DistanceToHorizon(float radius, float distanceToCenter);
struct AtmosphereThickness {
    float ground;
    float sky;
};
// How much air the line of sight to the horizon passes.
AtmosphereThickness CalculateAtmosphereThicknessAtHorizon(float groundRadius, float skyRadius, float distance);

// --- Objects

// In this subtree, by the name alone; null for none.
Engine::SceneObject* FindChildRecursively(const Engine::SceneObject& object, const std::string& name);
// The render layer of an object and of all below it.
void SetLayerRecursively(Engine::SceneObject* object, int layer);
// "/root/panel/button"
std::string GetSceneObjectPath(const Engine::SceneObject& object);

}  // namespace Tovu::Helper
