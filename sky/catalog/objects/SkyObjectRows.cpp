#include "sky/catalog/objects/SkyObjectRows.h"

#include <nlohmann/json.hpp>

#include "sky/catalog/records/EnumNames.h"

namespace Tovu::SQLite {

using namespace Sky::Data;
using Elements = Sky::OrbitalElements;

namespace {

// A value that is no source reads as none.
template <auto Member>
struct SourceField {
    std::string_view name;

    template <class Row>
    operator Column<Row>() const {
        Column<Row> column = Field<Member>{name};
        column.set = [](Row& row, const Cell& cell) {
            row.*Member = cell.IsNull() ? std::nullopt : Sky::EnumByValue<Sky::SourceType>(cell.Integer());
        };
        return column;
    }
};

const Column<DeepSpace> catalogs{
    "deepSpaceCatalogs", [](const DeepSpace& row) { return Value(row.Catalogs.ToJson().dump()); },
    [](DeepSpace& row, const Cell& cell) {
        row.Catalogs = Sky::DeepSpaceCatalogCollection::ParseJson(cell.Text()).value_or(row.Catalogs);
    }};

// Of asteroids, dwarf planets and comets.
template <class Body>
std::vector<Column<Body>> BodyColumns() {
    return {Key<&Body::Id>{"id"},
            Field<&Body::Name>{"name"},
            Field<&Body::Radius>{"radius"},
            Field<&Body::Albedo>{"albedo"},
            SourceField<&Body::ModelType>{"modelType"},
            SourceField<&Body::TextureType>{"textureType"},
            Field<&Body::L10nTag>{"l10nTag"}};
}

}  // namespace

template <>
const Table<Star>& TableOf<Star>() {
    static const Table<Star> table{
        "star",
        {Key<&Star::Id>{"id"}, Field<&Star::Name>{"name"}, Field<&Star::Ra>{"ra"}, Field<&Star::Dec>{"dec"},
         Field<&Star::Magnitude>{"magnitude"}, Field<&Star::Bv>{"bv"}, Field<&Star::Distance>{"distance"},
         Field<&Star::SpectralType>{"spectralType"}, Field<&Star::Hr>{"hr"}, Field<&Star::Hd>{"hd"},
         Field<&Star::Hip>{"hip"}, Field<&Star::Tycho2>{"tycho2"}, Field<&Star::Gaia>{"gaia"},
         Field<&Star::L10nTag>{"l10nTag"}}};
    return table;
}

template <>
const Table<Constellation>& TableOf<Constellation>() {
    static const Table<Constellation> table{
        "constellation",
        {Key<&Constellation::Id>{"id"}, Field<&Constellation::Name>{"name"}, Field<&Constellation::Ra>{"ra"},
         Field<&Constellation::Dec>{"dec"}, Field<&Constellation::Magnitude>{"magnitude"},
         Field<&Constellation::LatinName>{"latinName"}, Field<&Constellation::NumberOfStars>{"numberOfStars"},
         Field<&Constellation::ConstellationType>{"constellationType"}, Field<&Constellation::ImageScale>{"imageScale"},
         Field<&Constellation::ImageRa>{"imageRa"}, Field<&Constellation::ImageDec>{"imageDec"},
         Field<&Constellation::ImageAngle>{"imageAngle"}, Field<&Constellation::Model>{"model"},
         Field<&Constellation::L10nTag>{"l10nTag"}}};
    return table;
}

template <>
const Table<MeteorShower>& TableOf<MeteorShower>() {
    static const Table<MeteorShower> table{
        "meteor",
        {Key<&MeteorShower::Id>{"id"}, Field<&MeteorShower::Name>{"name"}, Field<&MeteorShower::Ra>{"ra"},
         Field<&MeteorShower::Dec>{"dec"}, Field<&MeteorShower::Magnitude>{"magnitude"},
         Field<&MeteorShower::ConstellationId>{"constellationId"}, Field<&MeteorShower::Speed>{"speed"},
         Field<&MeteorShower::Rating>{"rating"}, Field<&MeteorShower::SolarLongitude>{"solarLongitude"},
         Field<&MeteorShower::Zhr>{"zhr"}, Field<&MeteorShower::StartDay>{"startDay"},
         Field<&MeteorShower::FinishDay>{"finishDay"}, Field<&MeteorShower::PeakDay>{"peakDay"},
         Field<&MeteorShower::L10nTag>{"l10nTag"}}};
    return table;
}

template <>
const Table<Satellite>& TableOf<Satellite>() {
    static const Table<Satellite> table{
        "satellite",
        {Key<&Satellite::Id>{"id"}, Field<&Satellite::Name>{"name"}, Field<&Satellite::NoradId>{"noradId"},
         Field<&Satellite::CosparId>{"cosparId"}, Field<&Satellite::IntrinsicMagnitude>{"intrinsicMagnitude"},
         Field<&Satellite::MaximumMagnitude>{"maximumMagnitude"}, Field<&Satellite::Model>{"model"},
         Field<&Satellite::L10nTag>{"l10nTag"}}};
    return table;
}

template <>
const Table<Planet>& TableOf<Planet>() {
    static const Table<Planet> table{
        "planet",
        {Key<&Planet::Id>{"id"}, Field<&Planet::Name>{"name"}, Field<&Planet::ParentId>{"parentId"},
         Field<&Planet::Radius>{"radius"}, Field<&Planet::Albedo>{"albedo"}, Field<&Planet::Selectable>{"selectable"},
         Field<&Planet::HasMissions>{"hasMissions"}, Field<&Planet::HasModel>{"hasModel"},
         Field<&Planet::L10nTag>{"l10nTag"}}};
    return table;
}

template <>
const Table<Dwarf>& TableOf<Dwarf>() {
    static const Table<Dwarf> table{"dwarf", BodyColumns<Dwarf>()};
    return table;
}

template <>
const Table<Asteroid>& TableOf<Asteroid>() {
    static const Table<Asteroid> table{"asteroid", BodyColumns<Asteroid>()};
    return table;
}

template <>
const Table<Comet>& TableOf<Comet>() {
    static const Table<Comet> table = [] {
        std::vector<Column<Comet>> columns = BodyColumns<Comet>();
        columns.insert(
            columns.end(),
            {Field<&Comet::ObservationJd>{"observationJd"}, Field<&Comet::AbsoluteMagnitude>{"absoluteMagnitude"},
             Field<&Comet::Slope>{"slope"}, Field<&Comet::AngularComaDiameter>{"angularComaDiameter"},
             Field<&Comet::ComaMagnitude>{"comaMagnitude"}});
        return Table<Comet>{"comet", std::move(columns)};
    }();
    return table;
}

template <>
const Table<DeepSpace>& TableOf<DeepSpace>() {
    static const Table<DeepSpace> table{
        "deepSpace",
        {Key<&DeepSpace::Id>{"id"}, Field<&DeepSpace::Name>{"name"}, Field<&DeepSpace::Ra>{"ra"},
         Field<&DeepSpace::Dec>{"dec"}, Field<&DeepSpace::Magnitude>{"magnitude"},
         Field<&DeepSpace::Distance>{"distance"}, Field<&DeepSpace::ConstellationId>{"constellationId"},
         Field<&DeepSpace::DeepSpaceType>{"deepSpaceType"}, Field<&DeepSpace::MajorSize>{"majorSize"},
         Field<&DeepSpace::MinorSize>{"minorSize"}, Field<&DeepSpace::OrientationAngle>{"orientationAngle"}, catalogs,
         Field<&DeepSpace::L10nTag>{"l10nTag"}}};
    return table;
}

template <>
const Table<Sky::Rows::StarInConstellation>& TableOf<Sky::Rows::StarInConstellation>() {
    using Row = Sky::Rows::StarInConstellation;
    static const Table<Row> table{"stars_in_constellation",
                                  {Field<&Row::starId>{"starId"}, Field<&Row::constellationId>{"constellationId"}}};
    return table;
}

template <>
const Table<Sky::Rows::StarPair>& TableOf<Sky::Rows::StarPair>() {
    using Row = Sky::Rows::StarPair;
    static const Table<Row> table{"star_pair",
                                  {Field<&Row::constellationId>{"constellationId"}, Field<&Row::star1Id>{"star1Id"},
                                   Field<&Row::star2Id>{"star2Id"}}};
    return table;
}

template <>
const Table<Sky::Rows::Tle>& TableOf<Sky::Rows::Tle>() {
    using Row = Sky::Rows::Tle;
    static const Table<Row> table{
        "tle", {Key<&Row::satelliteId>{"satelliteId"}, Field<&Row::Line1>{"line1"}, Field<&Row::Line2>{"line2"}}};
    return table;
}

template <>
const Table<Sky::Rows::Orbit>& TableOf<Sky::Rows::Orbit>() {
    using Row = Sky::Rows::Orbit;
    static const Table<Row> table{
        "quenvar",
        {Field<&Row::objectType>{"objectType"}, Field<&Row::objectId>{"objectId"}, Field<&Elements::epoch>{"JD"},
         Field<&Elements::eccentricity>{"EC"}, Field<&Elements::periapsisDistance>{"QR"},
         Field<&Elements::inclination>{"INC"}, Field<&Elements::ascendingNode>{"OM"},
         Field<&Elements::argumentOfPeriapsis>{"W"}, Field<&Elements::periapsisTime>{"Tp"},
         Field<&Elements::meanMotion>{"N"}, Field<&Elements::meanAnomaly>{"MA"}, Field<&Elements::trueAnomaly>{"TA"},
         Field<&Elements::semiMajorAxis>{"A"}, Field<&Elements::apoapsisDistance>{"AD"},
         Field<&Elements::period>{"PR"}}};
    return table;
}

}  // namespace Tovu::SQLite
