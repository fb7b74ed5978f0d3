/*
 * Keeps one table of what lies inside ten bodies and looks bodies up in it by name. The table is
 * built on the first call and stays in place to the end of the program, so the span and the
 * pointers handed out remain valid and belong to no caller. InteriorOf goes through AllInteriors,
 * so both give the same entries.
 */
#include "sky/render/surfaces/Interiors.h"

#include <algorithm>

namespace Tovu::Sky {
namespace {

// Takes 0xRRGGBB and gives parts from 0 to 1. The shift binds tighter than the mask: for 0xFFB347
// the green part is 0xB3, which is 179 / 255, or about 0.70.
constexpr Engine::Color Rgb(unsigned color) {
    const auto part = [color](unsigned shift) { return static_cast<float>(color >> shift & 255) / 255; };
    return {part(16), part(8), part(0)};
}

}  // namespace

std::span<const Interior> AllInteriors() {
    // Layers must run from the middle outward with rising radii, and no list may be empty:
    // Radius() takes the last one as the size of the body and CoreRadius() divides the first one
    // by it. For the Earth that is 1221.5 / 6371, about 0.19; for Jupiter and Saturn, which have
    // no ball, it is 0.
    static const Interior kAll[] = {
        {"Sun",
         0,
         true,
         {{"CORE", 174000, Rgb(0xFFFFFF), Rgb(0xFFF6D2)},
          {"RADIATIVE_ZONE", 496000, Rgb(0xFFE9A6), Rgb(0xFFB347)},
          {"CONVECTIVE_ZONE", 695700, Rgb(0xF79433), Rgb(0xD9560F)}}},
        {"Mercury",
         0,
         true,
         {{"SOLID_CORE", 1000, Rgb(0xFFE0A8), Rgb(0xF6C074)},
          {"LIQUID_CORE", 2020, Rgb(0xE99A45), Rgb(0xC96324)},
          {"MANTLE", 2405, Rgb(0x8C4A2E), Rgb(0x6B4436)},
          {"CRUST", 2439.4f, Rgb(0x8C8278), Rgb(0x9A9088)}}},
        {"Venus",
         0,
         true,
         {{"CORE", 3200, Rgb(0xFFE2A2), Rgb(0xF3A552)},
          {"MANTLE", 6022, Rgb(0xC2571F), Rgb(0x7A3420)},
          {"CRUST", 6051.8f, Rgb(0x8A6A4C), Rgb(0x9C7C58)}}},
        {"Earth",
         -90,
         true,
         {{"INNER_CORE", 1221.5f, Rgb(0xFFF4D0), Rgb(0xFFE7A4)},
          {"OUTER_CORE", 3480, Rgb(0xFFC25E), Rgb(0xE6893C)},
          {"LOWER_MANTLE", 5701, Rgb(0xB45A34), Rgb(0x8E4730)},
          {"UPPER_MANTLE", 6346.6f, Rgb(0x7C4232), Rgb(0x5C372C)},
          {"CRUST", 6371, Rgb(0x6E5C4A), Rgb(0x7A6A58)}}},
        {"Moon",
         90,
         true,
         {{"INNER_CORE", 240, Rgb(0xFFDFA0), Rgb(0xF2B366)},
          {"OUTER_CORE", 330, Rgb(0xDE8A3C), Rgb(0xC46C2C)},
          {"PARTLY_MOLTEN_LAYER", 480, Rgb(0x9A5230), Rgb(0x824A34)},
          {"MANTLE", 1697, Rgb(0x74604F), Rgb(0x8A7C6E)},
          {"CRUST", 1737.4f, Rgb(0xB4AEA4), Rgb(0xC2BCB2)}}},
        {"Mars",
         45,
         true,
         {{"LIQUID_CORE", 1675, Rgb(0xFFD68E), Rgb(0xEE9840)},
          {"MOLTEN_LAYER", 1825, Rgb(0xD06A28), Rgb(0xBC5522)},
          {"MANTLE", 3340, Rgb(0x93452A), Rgb(0x6E3A2A)},
          {"CRUST", 3389.5f, Rgb(0x9A6242), Rgb(0xA86C48)}}},
        {"Jupiter",
         0,
         false,
         {{"DIFFUSE_CORE", 31500, Rgb(0xC89A62), Rgb(0x7E726E)},
          {"METALLIC_HYDROGEN", 56000, Rgb(0x5C6880), Rgb(0x7688A6)},
          {"MOLECULAR_HYDROGEN", 69911, Rgb(0x8A765E), Rgb(0xC0A880)}}},
        {"Saturn",
         0,
         false,
         {{"DIFFUSE_CORE", 34900, Rgb(0xC89C62), Rgb(0x78767C)},
          {"HYDROGEN_AND_HELIUM", 58232, Rgb(0x747C8A), Rgb(0xC4AE80)}}},
        {"Uranus",
         0,
         true,
         {{"ROCKY_CORE", 5100, Rgb(0xE8A868), Rgb(0xB87A4C)},
          {"ICY_MANTLE", 20300, Rgb(0x34617F), Rgb(0x5C96AA)},
          {"HYDROGEN_AND_HELIUM", 25362, Rgb(0x78B0B8), Rgb(0x9AC6C8)}}},
        {"Neptune",
         0,
         true,
         {{"ROCKY_CORE", 4900, Rgb(0xE8A868), Rgb(0xB87A4C)},
          {"ICY_MANTLE", 20900, Rgb(0x28518E), Rgb(0x4C86C2)},
          {"HYDROGEN_AND_HELIUM", 24622, Rgb(0x5F95CE), Rgb(0x7FB0E0)}}},
    };
    return kAll;
}

const Interior* InteriorOf(std::string_view body) {
    const auto all = AllInteriors();
    // Compares the text and not the pointers, with upper and lower case distinct, so the name must
    // match the table exactly.
    const auto found = std::ranges::find(all, body, &Interior::body);
    return found == all.end() ? nullptr : &*found;
}

}  // namespace Tovu::Sky
