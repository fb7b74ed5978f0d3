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
    double albedo;
} kBodies[] = {
    {0, "Sun", kNone, 695700, 0},      {1, "Mercury", 0, 2440.53, 0.142}, {2, "Venus", 0, 6051.8, 0.689},
    {3, "Earth", 0, 6378.14, 0.434},   {31, "Moon", 3, 1737.4, 0.12},     {4, "Mars", 0, 3396.19, 0.17},
    {41, "Phobos", 4, 13, 0.071},      {42, "Deimos", 4, 7.8, 0.068},     {5, "Jupiter", 0, 71492, 0.538},
    {51, "Callisto", 5, 2410.3, 0.17}, {52, "Ganymede", 5, 2631.2, 0.43}, {53, "Europa", 5, 1562.6, 0.67},
    {54, "Io", 5, 1829.4, 0.63},       {6, "Saturn", 0, 60268, 0.499},    {61, "Hyperion", 6, 180.1, 0.3},
    {62, "Iapetus", 6, 745.7, 0.5},    {63, "Titan", 6, 2575.15, 0.22},   {64, "Rhea", 6, 765, 0.949},
    {65, "Dione", 6, 563.4, 0.998},    {66, "Tethys", 6, 538.4, 1.229},   {67, "Enceladus", 6, 256.6, 1.375},
    {68, "Mimas", 6, 207.8, 0.962},    {7, "Uranus", 0, 25559, 0.488},    {71, "Oberon", 7, 761.4, 0.31},
    {72, "Titania", 7, 788.9, 0.35},   {73, "Umbriel", 7, 584.7, 0.26},   {74, "Ariel", 7, 581.1, 0.53},
    {75, "Miranda", 7, 240.4, 0.46},   {8, "Neptune", 0, 24764, 0.442},   {81, "Triton", 8, 1352.6, 0.72},
    {82, "Larissa", 8, 96, 0.09},      {83, "Proteus", 8, 218, 0.1},      {84, "Nereid", 8, 170, 0.16},
    {9, "Pluto", 0, 1188.3, 0.52},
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
        record.Albedo = body.albedo;
        record.Selectable = true;
        record.HasModel = false;  // but a globe
    }
    return SolarConstructor::CreatePlanetObjects(records);
}

}  // namespace Tovu::Sky
