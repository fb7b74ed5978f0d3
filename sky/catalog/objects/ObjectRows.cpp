#include "sky/catalog/objects/ObjectRows.h"

#include "sky/catalog/records/EnumNames.h"

namespace Tovu::Sky::Objects {

Engine::Quaternion SatelliteObject::BaseRotation() const {
    return Engine::Quaternion::AngleAxis(BaseRotationAngle, {BaseRotationX, BaseRotationY, BaseRotationZ});
}

Engine::Quaternion DSONebulaInfo::BaseRotation() const {
    return Engine::Quaternion::AngleAxis(Angle, {AxisX, AxisY, AxisZ});
}

std::optional<GalaxyType> DSOGalaxyInfo::Type() const {
    return EnumByName<GalaxyType>(TypeName);
}

}  // namespace Tovu::Sky::Objects

namespace Tovu::SQLite {

namespace Objects = Sky::Objects;

namespace {

// These tables count years.
template <class Row>
const Column<Row> period{"period", [](const Row& row) { return Value(row.period / 365.25); },
                         [](Row& row, const Cell& cell) { row.period = cell.Real() * 365.25; }};

template <class Row>
std::vector<Column<Row>> Join(std::vector<Column<Row>> columns,
                              const std::type_identity_t<std::vector<Column<Row>>>& more) {
    columns.insert(columns.end(), more.begin(), more.end());
    return columns;
}

// What everything that keeps its place among the stars has.
template <class Row>
std::vector<Column<Row>> PlaceColumns() {
    return {Key<&Row::Id>{"id"}, Field<&Row::Name>{"name"}, Field<&Row::Magnitude>{"magnitude"}, Field<&Row::Ra>{"ra"},
            Field<&Row::Dec>{"dec"}};
}

template <class Row>
std::vector<Column<Row>> OrbitColumns() {
    return {Field<&Row::epoch>{"epoch"},
            period<Row>,
            Field<&Row::semiMajorAxis>{"semiMajorAxis"},
            Field<&Row::eccentricity>{"eccentricity"},
            Field<&Row::inclination>{"inclination"},
            Field<&Row::ascendingNode>{"ascendingNode"},
            Field<&Row::argumentOfPeriapsis>{"argOfPericenter"},
            Field<&Row::meanAnomaly>{"meanAnomaly"}};
}

template <class Row>
std::vector<Column<Row>> MissionColumns() {
    return {Key<&Row::Id>{"id"}, Field<&Row::Parent>{"parent"}, Field<&Row::Name>{"name"},
            Field<&Row::ModelTag>{"modelTag"}};
}

template <class Row>
std::vector<Column<Row>> LandingColumns() {
    return Join(MissionColumns<Row>(), {Field<&Row::Latitude>{"latitude"}, Field<&Row::Longitude>{"longitude"}});
}

}  // namespace

template <>
const Table<Objects::Star>& TableOf<Objects::Star>() {
    using Row = Objects::Star;
    static const Table<Row> table{
        "Star", Join(PlaceColumns<Row>(),
                     {Field<&Row::ConstellationName>{"constellation"}, Field<&Row::Distance>{"distance"},
                      Field<&Row::Bv>{"bv"}, Field<&Row::SpectralType>{"spectralType"}, Field<&Row::Hr>{"HR"},
                      Field<&Row::Hip>{"HIP"}, Field<&Row::Hd>{"HD"}, Field<&Row::Tycho2>{"Tycho2"},
                      Field<&Row::Gaia>{"Gaia"}, Field<&Row::PriorityString>{"priorityString"}})};
    return table;
}

template <>
const Table<Objects::StarsPair>& TableOf<Objects::StarsPair>() {
    using Row = Objects::StarsPair;
    static const Table<Row> table{
        "StarsPair",
        {Field<&Row::ConstellationId>{"constellationID"}, Field<&Row::Star1>{"star1"}, Field<&Row::Star2>{"star2"}}};
    return table;
}

template <>
const Table<Objects::Constellation>& TableOf<Objects::Constellation>() {
    using Row = Objects::Constellation;
    static const Table<Row> table{
        "Constellation",
        Join(PlaceColumns<Row>(),
             {Field<&Row::LatinName>{"latinName"}, Field<&Row::NumberOfStars>{"numberOfStars"},
              Field<&Row::ImageScale>{"scale"}, Field<&Row::ImageRa>{"imageRa"}, Field<&Row::ImageDec>{"imageDec"},
              Field<&Row::ImageAngle>{"angle"}, Field<&Row::Model>{"model"},
              Field<&Row::ConstellationType>{"constellationType"}, Field<&Row::Brightness>{"brightness"}})};
    return table;
}

template <>
const Table<Objects::DeepSpaceObject>& TableOf<Objects::DeepSpaceObject>() {
    using Row = Objects::DeepSpaceObject;
    static const Table<Row> table{
        "DeepSpaceObject",
        Join(PlaceColumns<Row>(),
             {Field<&Row::ConstellationName>{"constellation"}, Field<&Row::Distance>{"distance"},
              Field<&Row::ObjectType>{"objectType"}, Field<&Row::MajorSize>{"MajorSize"},
              Field<&Row::MinorSize>{"MinorSize"}, Field<&Row::OrientationAngle>{"OrientationAngle"},
              Field<&Row::DeepSpaceType>{"DeepSpaceType"}, Field<&Row::ConstellationId>{"ConstellationId"}})};
    return table;
}

template <>
const Table<Objects::Meteor>& TableOf<Objects::Meteor>() {
    using Row = Objects::Meteor;
    static const Table<Row> table{
        "Meteor",
        Join(PlaceColumns<Row>(),
             {Field<&Row::ConstellationName>{"constellation"}, Field<&Row::Speed>{"speed"},
              Field<&Row::Rating>{"rating"}, Field<&Row::StartDay>{"startDay"}, Field<&Row::FinishDay>{"finishDay"},
              Field<&Row::PeakDay>{"peakDay"}, Field<&Row::Zhr>{"zhr"}, Field<&Row::SolarLongitude>{"solarLongitude"},
              Field<&Row::ConstellationId>{"ConstellationId"}, Field<&Row::PopulationIndex>{"populationIndex"}})};
    return table;
}

template <>
const Table<Objects::PlanetObject>& TableOf<Objects::PlanetObject>() {
    using Row = Objects::PlanetObject;
    static const Table<Row> table{"PlanetObject",
                                  {Key<&Row::Id>{"id"}, Field<&Row::Name>{"name"}, Field<&Row::ParentId>{"parentID"},
                                   Field<&Row::Radius>{"radius"}, Field<&Row::FakeRadiusScale>{"fakeRadiusScale"},
                                   Field<&Row::Selectable>{"selectable"}, Field<&Row::HasModel>{"hasModel"},
                                   Field<&Row::HasMissions>{"hasMissions"}, Field<&Row::Albedo>{"albedo"}}};
    return table;
}

template <>
const Table<Objects::EllipticalObject>& TableOf<Objects::EllipticalObject>() {
    using Row = Objects::EllipticalObject;
    static const Table<Row> table{
        "EllipticalObject",
        Join(OrbitColumns<Row>(), {Key<&Row::Id>{"id"},
                                   Field<&Row::Type>{"type"},
                                   Field<&Row::Name>{"name"},
                                   Field<&Row::periapsisDistance>{"pericenterDistance"},
                                   Field<&Row::periapsisTime>{"timeOfPericenter"},
                                   Field<&Row::meanMotion>{"meanMotion"},
                                   Field<&Row::trueAnomaly>{"trueAnomaly"},
                                   Field<&Row::apoapsisDistance>{"apocenterDistance"},
                                   Field<&Row::HasModel>{"hasModel"},
                                   Field<&Row::HasTexture>{"hasTexture"},
                                   Field<&Row::Radius>{"radius"},
                                   Field<&Row::FakeRadiusScale>{"fakeRadiusScale"},
                                   Field<&Row::Albedo>{"albedo"},
                                   Field<&Row::DescriptionURL>{"descriptionURL"},
                                   Field<&Row::Info>{"info"},
                                   Field<&Row::FromServer>{"fromServer"},
                                   Field<&Row::CometObservationJD>{"cometObservationJD"},
                                   Field<&Row::CometLinearComaDiameter>{"cometLinearComaDiameter"},
                                   Field<&Row::CometAngularComaDiameter>{"cometAngularComaDiameter"},
                                   Field<&Row::CometMagnitude>{"cometMagnitude"},
                                   Field<&Row::Config>{"config"}})};
    return table;
}

template <>
const Table<Objects::InteriorObject>& TableOf<Objects::InteriorObject>() {
    using Row = Objects::InteriorObject;
    static const Table<Row> table{
        "InteriorObject",
        {Field<&Row::Name>{"name"}, Field<&Row::ParentId>{"parentID"}, Field<&Row::Layer>{"layer"},
         Field<&Row::Radius>{"radius"}, Field<&Row::Angle>{"angle"}}};
    return table;
}

template <>
const Table<Objects::OrbitMissionObject>& TableOf<Objects::OrbitMissionObject>() {
    using Row = Objects::OrbitMissionObject;
    static const Table<Row> table{"OrbitMissionObject", Join(MissionColumns<Row>(), OrbitColumns<Row>())};
    return table;
}

template <>
const Table<Objects::LandingMissionObject>& TableOf<Objects::LandingMissionObject>() {
    using Row = Objects::LandingMissionObject;
    static const Table<Row> table{"LandingMissionObject", LandingColumns<Row>()};
    return table;
}

template <>
const Table<Objects::PassingMissionObject>& TableOf<Objects::PassingMissionObject>() {
    using Row = Objects::PassingMissionObject;
    static const Table<Row> table{"PassingMissionObject", Join(LandingColumns<Row>(), {Field<&Row::Orbit>{"orbit"}})};
    return table;
}

template <>
const Table<Objects::SatelliteObject>& TableOf<Objects::SatelliteObject>() {
    using Row = Objects::SatelliteObject;
    static const Table<Row> table{
        "SatelliteObject",
        {Key<&Row::NoradId>{"noradID"}, Field<&Row::ModelTag>{"modelTag"}, Field<&Row::BaseRotationX>{"baseRotationX"},
         Field<&Row::BaseRotationY>{"baseRotationY"}, Field<&Row::BaseRotationZ>{"baseRotationZ"},
         Field<&Row::BaseRotationAngle>{"baseRotationAngle"}}};
    return table;
}

template <>
const Table<Objects::DSONebulaInfo>& TableOf<Objects::DSONebulaInfo>() {
    using Row = Objects::DSONebulaInfo;
    static const Table<Row> table{
        "DSONebulaInfo",
        {Key<&Row::Id>{"id"}, Field<&Row::Fade>{"fade"}, Field<&Row::Scale>{"scale"}, Field<&Row::Angle>{"angle"},
         Field<&Row::AxisX>{"axisX"}, Field<&Row::AxisY>{"axisY"}, Field<&Row::AxisZ>{"axisZ"}}};
    return table;
}

template <>
const Table<Objects::DSOGlobularInfo>& TableOf<Objects::DSOGlobularInfo>() {
    using Row = Objects::DSOGlobularInfo;
    static const Table<Row> table{"DSOGlobularInfo",
                                  {Key<&Row::Id>{"id"}, Field<&Row::Concentration>{"concentration"},
                                   Field<&Row::ConcentrationIndex>{"concentrationIndex"}}};
    return table;
}

template <>
const Table<Objects::DSOGalaxyInfo>& TableOf<Objects::DSOGalaxyInfo>() {
    using Row = Objects::DSOGalaxyInfo;
    static const Table<Row> table{"DSOGalaxyInfo", {Key<&Row::Id>{"id"}, Field<&Row::TypeName>{"type"}}};
    return table;
}

}  // namespace Tovu::SQLite
