#include "gallery/space/SpaceBodies.h"

#include "sky/model/bodies/SolarConstructor.h"

namespace Tovu::Sky {
namespace {

constexpr int kNone = -1;

constexpr struct {
    int id;
    const char* name;
    int parent;
    double radius;  // of the equator, in kilometres
} kBodies[] = {
    {0, "Sun", kNone, 695700},   {1, "Mercury", 0, 2440.53},  {2, "Venus", 0, 6051.8},     {3, "Earth", 0, 6378.14},
    {31, "Moon", 3, 1737.4},     {4, "Mars", 0, 3396.19},     {41, "Phobos", 4, 13},       {42, "Deimos", 4, 7.8},
    {5, "Jupiter", 0, 71492},    {51, "Callisto", 5, 2410.3}, {52, "Ganymede", 5, 2631.2}, {53, "Europa", 5, 1562.6},
    {54, "Io", 5, 1829.4},       {6, "Saturn", 0, 60268},     {61, "Hyperion", 6, 180.1},  {62, "Iapetus", 6, 745.7},
    {63, "Titan", 6, 2575.15},   {64, "Rhea", 6, 765},        {65, "Dione", 6, 563.4},     {66, "Tethys", 6, 538.4},
    {67, "Enceladus", 6, 256.6}, {68, "Mimas", 6, 207.8},     {7, "Uranus", 0, 25559},     {71, "Oberon", 7, 761.4},
    {72, "Titania", 7, 788.9},   {73, "Umbriel", 7, 584.7},   {74, "Ariel", 7, 581.1},     {75, "Miranda", 7, 240.4},
    {8, "Neptune", 0, 24764},    {81, "Triton", 8, 1352.6},   {82, "Larissa", 8, 96},      {83, "Proteus", 8, 218},
    {84, "Nereid", 8, 170},      {9, "Pluto", 0, 1188.3},
};

}  // namespace

std::vector<std::shared_ptr<PlanetSolarObject>> MakeSpaceBodies() {
    std::vector<Data::Planet> records;
    for (const auto& body : kBodies) {
        Data::Planet& record = records.emplace_back();
        record.Id = body.id;
        record.Name = body.name;
        if (body.parent != kNone) record.ParentId = body.parent;
        record.Radius = body.radius;
        record.Selectable = true;
    }
    return SolarConstructor::CreatePlanetObjects(records);
}

}  // namespace Tovu::Sky
