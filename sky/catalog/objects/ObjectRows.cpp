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

using namespace Sky::Objects;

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
const Table<Star>& TableOf<Star>() {
    static const Table<Star> table{
        "Star", Join(PlaceColumns<Star>(),
                     {Field<&Star::ConstellationName>{"constellation"}, Field<&Star::Distance>{"distance"},
                      Field<&Star::Bv>{"bv"}, Field<&Star::SpectralType>{"spectralType"}, Field<&Star::Hr>{"HR"},
                      Field<&Star::Hip>{"HIP"}, Field<&Star::Hd>{"HD"}, Field<&Star::Tycho2>{"Tycho2"},
                      Field<&Star::Gaia>{"Gaia"}, Field<&Star::PriorityString>{"priorityString"}})};
    return table;
}

template <>
const Table<StarsPair>& TableOf<StarsPair>() {
    static const Table<StarsPair> table{"StarsPair",
                                        {Field<&StarsPair::ConstellationId>{"constellationID"},
                                         Field<&StarsPair::Star1>{"star1"}, Field<&StarsPair::Star2>{"star2"}}};
    return table;
}

template <>
const Table<Constellation>& TableOf<Constellation>() {
    static const Table<Constellation> table{
        "Constellation",
        Join(PlaceColumns<Constellation>(),
             {Field<&Constellation::LatinName>{"latinName"}, Field<&Constellation::NumberOfStars>{"numberOfStars"},
              Field<&Constellation::ImageScale>{"scale"}, Field<&Constellation::ImageRa>{"imageRa"},
              Field<&Constellation::ImageDec>{"imageDec"}, Field<&Constellation::ImageAngle>{"angle"},
              Field<&Constellation::Model>{"model"}, Field<&Constellation::ConstellationType>{"constellationType"},
              Field<&Constellation::Brightness>{"brightness"}})};
    return table;
}

template <>
const Table<DeepSpaceObject>& TableOf<DeepSpaceObject>() {
    using Row = DeepSpaceObject;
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
const Table<Meteor>& TableOf<Meteor>() {
    static const Table<Meteor> table{
        "Meteor",
        Join(PlaceColumns<Meteor>(),
             {Field<&Meteor::ConstellationName>{"constellation"}, Field<&Meteor::Speed>{"speed"},
              Field<&Meteor::Rating>{"rating"}, Field<&Meteor::StartDay>{"startDay"},
              Field<&Meteor::FinishDay>{"finishDay"}, Field<&Meteor::PeakDay>{"peakDay"}, Field<&Meteor::Zhr>{"zhr"},
              Field<&Meteor::SolarLongitude>{"solarLongitude"}, Field<&Meteor::ConstellationId>{"ConstellationId"},
              Field<&Meteor::PopulationIndex>{"populationIndex"}})};
    return table;
}

template <>
const Table<PlanetObject>& TableOf<PlanetObject>() {
    using Row = PlanetObject;
    static const Table<Row> table{"PlanetObject",
                                  {Key<&Row::Id>{"id"}, Field<&Row::Name>{"name"}, Field<&Row::ParentId>{"parentID"},
                                   Field<&Row::Radius>{"radius"}, Field<&Row::FakeRadiusScale>{"fakeRadiusScale"},
                                   Field<&Row::Selectable>{"selectable"}, Field<&Row::HasModel>{"hasModel"},
                                   Field<&Row::HasMissions>{"hasMissions"}, Field<&Row::Albedo>{"albedo"}}};
    return table;
}

template <>
const Table<EllipticalObject>& TableOf<EllipticalObject>() {
    using Row = EllipticalObject;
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
const Table<InteriorObject>& TableOf<InteriorObject>() {
    using Row = InteriorObject;
    static const Table<Row> table{
        "InteriorObject",
        {Field<&Row::Name>{"name"}, Field<&Row::ParentId>{"parentID"}, Field<&Row::Layer>{"layer"},
         Field<&Row::Radius>{"radius"}, Field<&Row::Angle>{"angle"}}};
    return table;
}

template <>
const Table<OrbitMissionObject>& TableOf<OrbitMissionObject>() {
    using Row = OrbitMissionObject;
    static const Table<Row> table{"OrbitMissionObject", Join(MissionColumns<Row>(), OrbitColumns<Row>())};
    return table;
}

template <>
const Table<LandingMissionObject>& TableOf<LandingMissionObject>() {
    static const Table<LandingMissionObject> table{"LandingMissionObject", LandingColumns<LandingMissionObject>()};
    return table;
}

template <>
const Table<PassingMissionObject>& TableOf<PassingMissionObject>() {
    using Row = PassingMissionObject;
    static const Table<Row> table{"PassingMissionObject", Join(LandingColumns<Row>(), {Field<&Row::Orbit>{"orbit"}})};
    return table;
}

template <>
const Table<SatelliteObject>& TableOf<SatelliteObject>() {
    using Row = SatelliteObject;
    static const Table<Row> table{
        "SatelliteObject",
        {Key<&Row::NoradId>{"noradID"}, Field<&Row::ModelTag>{"modelTag"}, Field<&Row::BaseRotationX>{"baseRotationX"},
         Field<&Row::BaseRotationY>{"baseRotationY"}, Field<&Row::BaseRotationZ>{"baseRotationZ"},
         Field<&Row::BaseRotationAngle>{"baseRotationAngle"}}};
    return table;
}

template <>
const Table<DSONebulaInfo>& TableOf<DSONebulaInfo>() {
    using Row = DSONebulaInfo;
    static const Table<Row> table{
        "DSONebulaInfo",
        {Key<&Row::Id>{"id"}, Field<&Row::Fade>{"fade"}, Field<&Row::Scale>{"scale"}, Field<&Row::Angle>{"angle"},
         Field<&Row::AxisX>{"axisX"}, Field<&Row::AxisY>{"axisY"}, Field<&Row::AxisZ>{"axisZ"}}};
    return table;
}

template <>
const Table<DSOGlobularInfo>& TableOf<DSOGlobularInfo>() {
    using Row = DSOGlobularInfo;
    static const Table<Row> table{"DSOGlobularInfo",
                                  {Key<&Row::Id>{"id"}, Field<&Row::Concentration>{"concentration"},
                                   Field<&Row::ConcentrationIndex>{"concentrationIndex"}}};
    return table;
}

template <>
const Table<DSOGalaxyInfo>& TableOf<DSOGalaxyInfo>() {
    using Row = DSOGalaxyInfo;
    static const Table<Row> table{"DSOGalaxyInfo", {Key<&Row::Id>{"id"}, Field<&Row::TypeName>{"type"}}};
    return table;
}

}  // namespace Tovu::SQLite
