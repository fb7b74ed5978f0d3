#pragma once

#include <optional>
#include <string>

#include "engine/math/Quaternion.h"
#include "sky/catalog/records/Records.h"
#include "sky/catalog/sqlite/SQLiteTable.h"

// The tables of "objects.sqlite". Where the newer catalogue has such a record too, a row is one; it has no tags for
// names in other languages and knows no other objects.
namespace Tovu::Sky::Objects {

// Also the rows of "NamedStar".
struct Star : Data::Star {
    std::string ConstellationName;
    std::string PriorityString;  // to sort by
};

struct StarsPair {
    int ConstellationId = 0;
    int Star1 = 0;
    int Star2 = 0;
};

struct Constellation : Data::Constellation {
    float Brightness = 0;
};

struct DeepSpaceObject : Data::DeepSpace {
    std::string ConstellationName;
    int ObjectType = 0;
};

struct Meteor : Data::MeteorShower {
    std::string ConstellationName;
    float PopulationIndex = 0;
};

struct PlanetObject : Data::Planet {
    float FakeRadiusScale = 0;
};

// An asteroid, dwarf planet or comet.
struct EllipticalObject : OrbitalElements {
    int Id = 0;
    SkyObjectType Type = SkyObjectType::None;
    std::string Name;
    int HasModel = 0;
    bool HasTexture = false;
    float Radius = 0;
    float FakeRadiusScale = 0;
    float Albedo = 0;
    std::string DescriptionURL;
    std::string Info;
    bool FromServer = false;  // and not with the application
    double CometObservationJD = 0;
    float CometLinearComaDiameter = 0;
    float CometAngularComaDiameter = 0;
    float CometMagnitude = 0;
    std::string Config;  // JSON
};

// One layer of what a body is made of, counted from the inside.
struct InteriorObject {
    std::string Name;
    int ParentId = 0;
    int Layer = 0;
    float Radius = 0;  // where it ends, kilometres
    float Angle = 0;
};

struct MissionObject {
    int Id = 0;
    int Parent = 0;  // the body that it went to
    std::string Name;
    std::string ModelTag;
};

struct OrbitMissionObject : MissionObject, OrbitalElements {};

struct LandingMissionObject : MissionObject {
    double Latitude = 0;
    double Longitude = 0;
};

// Above a place of the body, at this many of its radii.
struct PassingMissionObject : LandingMissionObject {
    double Orbit = 0;
};

// The 3D model of a satellite.
struct SatelliteObject {
    int NoradId = 0;
    std::string ModelTag;
    float BaseRotationX = 0;
    float BaseRotationY = 0;
    float BaseRotationZ = 0;
    float BaseRotationAngle = 0;

    Engine::Quaternion BaseRotation() const;
};

// How deep-sky objects are modelled: nebulae as volumes, clusters and galaxies as clouds of points.
struct DSOMainInfo {
    enum class InfoType { NoModel = 0, Tomography = 1, Globular = 2, Galaxy = 3 };

    int Id = 0;
    InfoType Type = InfoType::NoModel;
    Engine::Vector3 Axis;
    float Angle = 0;
};

struct DSONebulaInfo {
    int Id = 0;
    float Fade = 0;
    float Scale = 0;
    float Angle = 0;
    float AxisX = 0;
    float AxisY = 0;
    float AxisZ = 0;

    Engine::Quaternion BaseRotation() const;
};

struct DSOGlobularInfo {
    int Id = 0;
    float Concentration = 0;     // by Shapley and Sawyer: 1 for the densest, 12 for the loosest
    int ConcentrationIndex = 0;  // which model shows it
};

enum class GalaxyType { S0, Sa, Sb, Sc, SBa, SBb, SBc, E0, E1, E2, E3, E4, E5, E6, E7, Irr };

struct DSOGalaxyInfo {
    int Id = 0;
    std::string TypeName;  // "SBb"

    // None for another text.
    std::optional<GalaxyType> Type() const;
};

}  // namespace Tovu::Sky::Objects

namespace Tovu::SQLite {

template <>
Table Describe(const Sky::Objects::Star& row);
template <>
Table Describe(const Sky::Objects::StarsPair& row);
template <>
Table Describe(const Sky::Objects::Constellation& row);
template <>
Table Describe(const Sky::Objects::DeepSpaceObject& row);
template <>
Table Describe(const Sky::Objects::Meteor& row);
template <>
Table Describe(const Sky::Objects::PlanetObject& row);
template <>
Table Describe(const Sky::Objects::EllipticalObject& row);
template <>
Table Describe(const Sky::Objects::InteriorObject& row);
template <>
Table Describe(const Sky::Objects::OrbitMissionObject& row);
template <>
Table Describe(const Sky::Objects::LandingMissionObject& row);
template <>
Table Describe(const Sky::Objects::PassingMissionObject& row);
template <>
Table Describe(const Sky::Objects::SatelliteObject& row);
template <>
Table Describe(const Sky::Objects::DSONebulaInfo& row);
template <>
Table Describe(const Sky::Objects::DSOGlobularInfo& row);
template <>
Table Describe(const Sky::Objects::DSOGalaxyInfo& row);

}  // namespace Tovu::SQLite
