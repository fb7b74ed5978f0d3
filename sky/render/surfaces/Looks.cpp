/*
 * Holds the light settings of single bodies and rings, and writes them into a material. LookOf
 * picks an entry by tag, and Look::Apply then hands its values to the shader. Entries are
 * constants that live as long as the program, so the reference from LookOf may be kept.
 */
#include "sky/render/surfaces/Looks.h"

#include <algorithm>
#include <iterator>

namespace Tovu::Sky {
namespace {

// An entry names just what differs from the defaults in Look, so changing a default there changes
// each entry that leaves the field out. Fields must stand in the order of their declaration, or
// the list does not compile.
constexpr Look kLooks[] = {
    {.tag = "Moon", .relief = 0.05f},
    {.tag = "Mars",
     .exposure = 1.9f,
     .softness = 0.02f,
     .isDust = false,
     .sunPower = 0.9f,
     .eyePower = -0.05f,
     .relief = 0.012f,
     .air = {0.55f, 0.62f, 0.72f, 0.10f}},
    {.tag = "Venus",
     .exposure = 1.15f,
     .softness = 0.06f,
     .isDust = false,
     .eyePower = 0.1f,
     .contrast = 0.25f,
     .air = {1, 0.95f, 0.85f, 0.12f}},
    {.tag = "Jupiter",
     .exposure = 1.2f,
     .tint = {1.06f, 0.97f, 0.88f},
     .softness = 0.045f,
     .isDust = false,
     .sunPower = 0.95f,
     .eyePower = 0.3f},
    {.tag = "Saturn",
     .exposure = 1.7f,
     .tint = {1.05f, 0.99f, 0.99f},
     .softness = 0.03f,
     .isDust = false,
     .sunPower = 0.95f,
     .eyePower = 0.14f},
    {.tag = "SaturnRings", .exposure = 1.7f, .tint = {1.05f, 0.99f, 0.99f}},
    {.tag = "UranusRings", .exposure = 1.6f, .tint = {0.8f, 1, 1.4f}},
    {.tag = "Uranus", .exposure = 1.3f, .softness = 0.04f, .isDust = false, .sunPower = 0.95f, .eyePower = 0.25f},
    {.tag = "Neptune",
     .exposure = 1.5f,
     .tint = {1.6f, 1.3f, 1.25f},
     .softness = 0.04f,
     .isDust = false,
     .sunPower = 0.95f,
     .eyePower = 0.25f,
     .contrast = 0.1f},
    {.tag = "Io", .exposure = 0.85f, .tint = {1.1f, 0.93f, 0.95f}},
    {.tag = "Europa", .exposure = 1},
    {.tag = "Miranda", .exposure = 1},
    {.tag = "Phobos", .exposure = 0.9f, .tint = {1.08f, 1, 0.9f}},
    {.tag = "Deimos", .exposure = 1, .tint = {1.08f, 1, 0.9f}},
    {.tag = "Hyperion", .tint = {1.1f, 1, 0.85f}},
    {.tag = "Enceladus", .exposure = 0.9f},
    {.tag = "Titan",
     .exposure = 1.6f,
     .softness = 0.08f,
     .isDust = false,
     .eyePower = 0.2f,
     .contrast = 0.1f,
     .air = {0.75f, 0.6f, 0.85f, 0.12f}},
};
constexpr Look kRock;

}  // namespace

void Look::Apply(Engine::Material& material) const {
    // Tint and exposure reach the shader as one colour. Neptune gets 1.5 times {1.6, 1.3, 1.25},
    // which is {2.4, 1.95, 1.875}.
    const Engine::Color light{exposure * tint.r, exposure * tint.g, exposure * tint.b};
    material.SetColor("_Exposure", light);
    material.SetFloat("_Softness", softness);
    material.SetVector("_Law", {isDust ? 1.0f : 0.0f, sunPower, eyePower, 0});
    material.SetFloat("_Contrast", contrast);
    material.SetFloat("_Relief", relief);
    material.SetColor("_RimColor", air);
}

const Look& LookOf(std::string_view tag) {
    // Tags are compared whole, so "Saturn" and "SaturnRings" do not stand in for each other.
    const auto* found = std::ranges::find(kLooks, tag, &Look::tag);
    return found == std::end(kLooks) ? kRock : *found;
}

}  // namespace Tovu::Sky
