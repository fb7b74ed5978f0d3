#pragma once

#include <array>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "sky/catalog/records/DeepSpaceCatalogCollection.h"
#include "sky/catalog/records/OrbitalElements.h"
#include "sky/catalog/records/SkyObjectType.h"

// What the catalogue says about each object of the sky: plain records, read from a database or from answers of a
// server. Right ascensions are hours, declinations degrees (J2000), distances of stars and deep-sky objects parsecs,
// lengths in the solar system kilometres.
namespace Tovu::Sky {

// Where the 3D model or the texture of a small body comes from.
enum class SourceType {
    Local = 0,
    Server = 1,
};

namespace Data {

struct SkyObject {
    int Id = 0;
    std::string Name;
    std::string L10nTag;  // the key of the name in the languages of the interface

    friend bool operator==(const SkyObject&, const SkyObject&) = default;
};

struct Star : SkyObject {
    static constexpr SkyObjectType Type = SkyObjectType::Star;
    static constexpr std::array<std::string_view, 5> CatalogShortNames = {"HR", "HD", "HIP", "Tyc", "Gaia"};

    double Ra = 0;
    double Dec = 0;
    double Magnitude = 0;
    double Bv = 0;  // colour index
    std::optional<double> Distance;
    std::string SpectralType;
    std::string Hr;
    std::string Hd;
    std::string Hip;
    std::string Tycho2;
    std::string Gaia;
    std::vector<int> ConstellationIds;

    friend bool operator==(const Star&, const Star&) = default;
};

// Also an asterism.
struct Constellation : SkyObject {
    static constexpr SkyObjectType Type = SkyObjectType::Constellation;
    using Line = std::pair<int, int>;  // stars

    double Ra = 0;
    double Dec = 0;
    double Magnitude = 0;
    std::string LatinName;
    int NumberOfStars = 0;
    Sky::ConstellationType ConstellationType = ConstellationType::Regular;
    std::optional<double> ImageScale;
    std::optional<double> ImageRa;
    std::optional<double> ImageDec;
    std::optional<double> ImageAngle;
    std::string Model;
    std::vector<int> StarIds;
    std::vector<Line> StarPairs;  // the lines of the figure, in drawing order

    friend bool operator==(const Constellation&, const Constellation&) = default;
};

struct DeepSpace : SkyObject {
    static constexpr SkyObjectType Type = SkyObjectType::DeepSpace;
    static constexpr std::array<std::string_view, 29> CatalogShortNames = {
        "M",   "NGC", "IC", "C",  "B",   "Sh2", "VdB", "RCW", "LDN",  "LBN", "Cr", "Mel", "PGC", "UGC",  "Ced",
        "Arp", "VV",  "PK", "PN", "SNR", "ACO", "HCG", "ESO", "VdBH", "DWB", "Tr", "St",  "Ru",  "VdBHa"};
    static constexpr double UnknownMagnitude = 99;

    double Ra = 0;
    double Dec = 0;
    double Magnitude = 0;
    std::optional<double> Distance;
    Sky::DeepSpaceType DeepSpaceType = DeepSpaceType::Galaxy;
    std::optional<int> ConstellationId;
    std::optional<double> MajorSize;  // arcminutes
    std::optional<double> MinorSize;
    std::optional<double> OrientationAngle;  // of the major axis, from north to east
    DeepSpaceCatalogCollection Catalogs;

    friend bool operator==(const DeepSpace&, const DeepSpace&) = default;
};

// Days are those of AstroDate::EachYear; a shower over New Year ends on an earlier day than it starts.
struct MeteorShower : SkyObject {
    static constexpr SkyObjectType Type = SkyObjectType::MeteorShower;

    double Ra = 0;  // of the radiant
    double Dec = 0;
    double Magnitude = 0;
    std::optional<int> ConstellationId;
    double Speed = 0;  // km/s
    int Rating = 0;
    double SolarLongitude = 0;  // of the peak
    int Zhr = 0;                // meteors an hour at the peak, with the radiant overhead
    int StartDay = 0;
    int FinishDay = 0;
    int PeakDay = 0;

    friend bool operator==(const MeteorShower&, const MeteorShower&) = default;
};

// The two lines in which the orbits of satellites are published.
struct Tle {
    std::string Line1;
    std::string Line2;

    friend bool operator==(const Tle&, const Tle&) = default;
};

struct Satellite : SkyObject {
    static constexpr SkyObjectType Type = SkyObjectType::Satellite;

    std::string NoradId;
    std::string CosparId;
    std::optional<double> IntrinsicMagnitude;
    std::optional<double> MaximumMagnitude;
    std::string Model;
    std::optional<Data::Tle> Tle;

    friend bool operator==(const Satellite&, const Satellite&) = default;
};

// The Sun, a planet or a moon.
struct Planet : SkyObject {
    static constexpr SkyObjectType Type = SkyObjectType::Planet;

    std::optional<int> ParentId;
    double Radius = 0;
    double Albedo = 0;
    bool Selectable = false;
    bool HasMissions = false;
    std::optional<bool> HasModel;

    friend bool operator==(const Planet&, const Planet&) = default;
};

struct EllipticalObject : SkyObject, HasOrbitalElements {
    std::optional<double> Radius;
    std::optional<double> Albedo;
    std::optional<SourceType> ModelType;
    std::optional<SourceType> TextureType;

    friend bool operator==(const EllipticalObject&, const EllipticalObject&) = default;
};

struct Asteroid : EllipticalObject {
    static constexpr SkyObjectType Type = SkyObjectType::Asteroid;

    friend bool operator==(const Asteroid&, const Asteroid&) = default;
};

struct Dwarf : EllipticalObject {
    static constexpr SkyObjectType Type = SkyObjectType::Dwarf;

    friend bool operator==(const Dwarf&, const Dwarf&) = default;
};

struct Comet : EllipticalObject {
    static constexpr SkyObjectType Type = SkyObjectType::Comet;

    std::optional<double> ObservationJd;  // when the coma was as the last two say
    std::optional<double> AbsoluteMagnitude;
    std::optional<double> Slope;
    std::optional<double> AngularComaDiameter;
    std::optional<double> ComaMagnitude;

    friend bool operator==(const Comet&, const Comet&) = default;
};

// A record of any kind: std::visit([](const auto& record) { use(record.Type, record.Id); }, any);
using AnyObject = std::variant<Star, Planet, Constellation, DeepSpace, MeteorShower, Satellite, Asteroid, Dwarf, Comet>;

}  // namespace Data

// Names one object of the sky.
using SkyObjectKey = std::pair<SkyObjectType, int>;

inline SkyObjectKey KeyOf(const Data::AnyObject& object) {
    return std::visit([](const auto& record) { return SkyObjectKey(record.Type, record.Id); }, object);
}

// What a server changed: the new record of an object, or nothing for one that it removed.
using SkyObjectsChanges = std::map<SkyObjectKey, std::optional<Data::AnyObject>>;

}  // namespace Tovu::Sky
