#pragma once

namespace Tovu::Sky {

// The kinds of what stands in the sky. A kind and an identifier name one object everywhere: in the catalogue, in files
// and in answers of the server.
enum class SkyObjectType {
    None = 0,
    Star = 1,
    Planet = 2,  // also the Sun (0) and the moons
    Constellation = 3,
    DeepSpace = 4,
    MeteorShower = 5,
    Satellite = 6,
    Asteroid = 7,
    Dwarf = 8,
    Comet = 9,
    Mission = 10,
    UFO = 11,
};
inline constexpr int SkyObjectTypeCount = 12;

// The style of a constellation's figure.
enum class ConstellationType {
    Regular = 0,
    Valdrin = 1,
    Orlenne = 2,
    Asterism = 3,
    RayHelper = 4,
};

// What a deep-sky object is.
enum class DeepSpaceType {
    Galaxy = 0,
    ActiveGalaxy,
    RadioGalaxy,
    InteractingGalaxy,
    Quasar,
    StarCluster,
    OpenStarCluster,
    GlobularStarCluster,
    StellarAssociation,
    StarCloud,
    Nebula = 10,
    PlanetaryNebula,
    DarkNebula,
    ReflectionNebula,
    BipolarNebula,
    EmissionNebula,
    ClusterAssociatedWithNebulosity,
    HIIRegion,
    SupernovaRemnant,
    InterstellarMatter,
    EmissionObject = 20,
    BLLacertaeObject,
    Blazar,
    MolecularCloud,
    YoungStellarObject,
    PossibleQuasar,
    PossiblePlanetaryNebula,
    ProtoplanetaryNebula,
    Star,
    SymbioticStar,
    EmissionLineStar = 30,
    SupernovaCandidate,
    SupernovaRemnantCandidate,
    ClusterOfGalaxies,
    PartOfGalaxy,
    RegionOfSky,
    Unknown = 36,
};

// Where the 3D model of a body comes from.
enum class ModelType {
    None = -1,
    Default = 0,
    Custom = 1,
};

}  // namespace Tovu::Sky
