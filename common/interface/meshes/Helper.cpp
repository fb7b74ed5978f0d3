/*
 * Collects stateless helpers that edit the material lists of renderers, write scattering values to
 * materials, convert colours and directions, and search or mark object trees. Changes to a
 * material list build a new list through Without and hand it over whole, which also drops empty
 * places. The geometry functions share Divide, so that a zero length or radius gives 0 instead of
 * a NaN that would spread.
 */
#include "common/interface/meshes/Helper.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/math/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

namespace Tovu {

using Engine::Color;
using Engine::Material;
using Engine::Matrix4x4;
using Engine::MeshRenderer;
using Engine::SceneObject;
using Engine::Texture;
using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// Without the materials that the test names, and without empty places.
template <class Test>
Helper::Materials Without(const MeshRenderer& renderer, Test test) {
    // Works on a copy; the renderer changes only when the caller passes the result to
    // SetMaterials.
    Helper::Materials materials = renderer.SharedMaterials();
    // The null test comes first, so the given test may dereference its material.
    std::erase_if(materials, [&](const auto& material) { return !material || test(*material); });
    return materials;
}

bool Has(const MeshRenderer& renderer, const std::shared_ptr<Material>& material) {
    // Compares pointers: an equal copy of a material counts as a different one.
    return std::ranges::count(renderer.SharedMaterials(), material) > 0;
}

}  // namespace

// --- Materials

void Helper::AddMaterial(MeshRenderer* renderer, const std::shared_ptr<Material>& material) {
    if (!renderer || !material || Has(*renderer, material)) return;
    // The test rejects nothing, so only empty places go.
    Materials materials = Without(*renderer, [](const Material&) { return false; });
    materials.push_back(material);
    renderer->SetMaterials(std::move(materials));
}

void Helper::ReplaceMaterial(MeshRenderer* renderer, const std::shared_ptr<Material>& material) {
    // A renderer that already has this very material is left alone, including others with the same
    // shader.
    if (!renderer || !material || Has(*renderer, material)) return;
    Materials materials =
        Without(*renderer, [&](const Material& other) { return other.GetShader() == material->GetShader(); });
    materials.push_back(material);
    renderer->SetMaterials(std::move(materials));
}

void Helper::RemoveMaterial(MeshRenderer* renderer, const std::shared_ptr<Material>& material) {
    // Matches by address. A null material matches nothing, but empty places are still dropped.
    if (renderer) renderer->SetMaterials(Without(*renderer, [&](const Material& m) { return &m == material.get(); }));
}

void Helper::SetKeywords(Material* material, const std::vector<std::string>& on, const std::vector<std::string>& off) {
    if (!material) return;
    for (const std::string& keyword : on) material->EnableKeyword(keyword);
    // Runs after the enabling, so a keyword that is in both lists ends up off.
    for (const std::string& keyword : off) material->DisableKeyword(keyword);
}

void Helper::UpdateMaterialRecursively(SceneObject& object, const std::function<void(Material&)>& action) {
    for (MeshRenderer* renderer : object.GetAllBelow<MeshRenderer>()) {
        for (const auto& material : renderer->OwnMaterials()) action(*material);
    }
}

void Helper::UpdateSharedMaterialRecursively(SceneObject& object, const std::function<void(Material&)>& action) {
    for (MeshRenderer* renderer : object.GetAllBelow<MeshRenderer>()) {
        for (const auto& material : renderer->SharedMaterials()) action(*material);
    }
}

void Helper::WriteMie(float sharpness, float strength, const Materials& materials) {
    // Each step of 1 in sharpness brings g ten times closer to 1, the limit of purely forward
    // scattering: 0 gives g = 0, 1 gives 0.9, 2 gives 0.99.
    const float power = std::pow(10.0f, sharpness);
    const float g = 1 - 1 / power;
    for (const auto& material : materials) {
        if (material) {
            // The first three are the g terms of the Henyey-Greenstein phase function. Sharpness 1
            // and strength 1 give -1.8, 0.19, 1.81 and (1 + 1) * 0.75 = 1.5.
            material->SetVector("_Mie", {-2 * g, 1 - g * g, 1 + g * g, (std::log10(power) + 1) * 0.75f * strength});
        }
    }
}

void Helper::WriteRayleigh(float strength, const Materials& materials) {
    for (const auto& material : materials) {
        if (material) material->SetFloat("_Rayleigh", strength);
    }
}

std::shared_ptr<Material> Helper::CreateTempMaterial(const std::string& shaderName) {
    auto shader = Engine::Shader::Find(shaderName);
    return shader ? std::make_shared<Material>(std::move(shader)) : nullptr;
}

std::shared_ptr<Texture> Helper::CreateTempTexture2D(int width, int height, Engine::PixelFormat format,
                                                     bool hasMipLevels) {
    return std::make_shared<Texture>(width, height, format, hasMipLevels);
}

Engine::Vector4 Helper::CalculateSpriteUV(const Texture* texture, const Engine::Rect& sprite) {
    if (!texture) return {0, 0, 0, 0};
    const auto width = static_cast<float>(texture->Width());
    const auto height = static_cast<float>(texture->Height());
    // On a texture of 256 by 128, a sprite at (64, 32) of size 64 by 32 gives 0.25, 0.25, 0.5,
    // 0.5.
    return {sprite.x / width, sprite.y / height, sprite.Right() / width, sprite.Top() / height};
}

// --- Colours, matrices, numbers

Color Helper::Brighten(const Color& color, float brightness) {
    return {color.r * brightness, color.g * brightness, color.b * brightness, color.a};
}

Color Helper::Premultiply(const Color& color) {
    // Alpha itself stays: (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5).
    return Brighten(color, color.a);
}

Matrix4x4 Helper::ShearingX(Vector2 yz) {
    return {{{1, yz.x, yz.y, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};
}

Matrix4x4 Helper::ShearingY(Vector2 xz) {
    return {{{1, 0, 0, 0}, {xz.x, 1, xz.y, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}}};
}

Matrix4x4 Helper::ShearingZ(Vector2 xy) {
    return {{{1, 0, 0, 0}, {0, 1, 0, 0}, {xy.x, xy.y, 1, 0}, {0, 0, 0, 1}}};
}

float Helper::Divide(float a, float b) {
    return b == 0 ? 0 : a / b;
}

float Helper::Reciprocal(float value) {
    return std::abs(value) < 8 * std::numeric_limits<float>::denorm_min() ? 0 : 1 / value;
}

Vector2 Helper::CartesianToPolar(const Vector3& v) {
    // The zero vector gives (0, 0), since Divide returns 0 for its length. The x axis has
    // longitude pi / 2.
    return {std::atan2(v.x, v.z), std::asin(Divide(v.y, Length(v)))};
}

Vector2 Helper::CartesianToPolarUV(const Vector3& v) {
    const Vector2 polar = CartesianToPolar(v);
    // Longitude 0 lies in the middle of the map and grows to the left: pi / 2 gives 0.25 and -pi /
    // 2 gives 0.75. Taking off the floor brings the 1 that -pi gives to 0, the same meridian.
    const float turn = polar.x / (-2 * kPi) + 0.5f;
    return {turn - std::floor(turn), polar.y / kPi + 0.5f};
}

void Helper::ExecuteInRandomSeed(std::uint32_t seed, const std::function<void(Engine::Random&)>& action) {
    // A generator of its own, so the sequence depends on the seed alone.
    Engine::Random random(seed);
    if (action) action(random);
}

float Helper::DistanceToHorizon(float radius, float distanceToCenter) {
    // The line of sight touches the ball at a right angle to its radius, so Pythagoras applies:
    // radius 3 and distance 5 give 4.
    return radius < distanceToCenter ? std::sqrt(distanceToCenter * distanceToCenter - radius * radius) : 0;
}

Helper::AtmosphereThickness Helper::CalculateAtmosphereThicknessAtHorizon(float groundRadius, float skyRadius,
                                                                          float distance) {
    const float ratio = Divide(groundRadius, skyRadius);
    // Times skyRadius this is half the chord that a line touching the ground cuts through the sky.
    // The lower limit keeps the root real if the ground radius is the larger one.
    const float sine = std::sqrt(std::max(1 - ratio * ratio, 0.0f));
    // The stretch from the eye to the horizon counts only as far as it lies in the air. With radii
    // 3 and 5 the half chord is 4: from distance 5 the result is 4 and 8, from distance 3 it is 2
    // and 4.
    const float most = std::min(DistanceToHorizon(groundRadius, distance), sine * skyRadius);
    return {std::max(most, skyRadius - groundRadius), sine * skyRadius + most};
}

// --- Objects

SceneObject* Helper::FindChildRecursively(const SceneObject& object, const std::string& name) {
    for (int i = 0; i < object.ChildCount(); ++i) {
        if (object.Child(i)->Name() == name) return object.Child(i);
        // Depth first: all below one child is searched before the next child, so a deep match can
        // win over a later direct child.
        if (SceneObject* found = FindChildRecursively(*object.Child(i), name)) return found;
    }
    return nullptr;
}

void Helper::SetLayerRecursively(SceneObject* object, int layer) {
    if (object) object->SetLayerOfSubtree(layer);
}

std::string Helper::GetSceneObjectPath(const SceneObject& object) {
    return (object.Parent() ? GetSceneObjectPath(*object.Parent()) : "") + "/" + object.Name();
}

}  // namespace Tovu
