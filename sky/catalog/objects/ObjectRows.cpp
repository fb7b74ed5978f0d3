/*
 * Ties the catalogue's row structs to their SQLite tables. Each Describe names a table and pairs
 * its columns with the fields of a row, and the connection code works from that description.
 * Columns that several tables share come from small helpers, which Join extends with a table's
 * own. The column names are those of the database and often differ from the field names, so a
 * field can be renamed freely but a column only together with the database. A few methods at the
 * top turn stored columns into a rotation or an enum value.
 */
#include "sky/catalog/objects/ObjectRows.h"

#include "sky/catalog/records/EnumNames.h"

namespace Tovu::Sky::Objects {

// Worked out from the four stored numbers at each call, so a change to any of them shows in the
// next result.
Engine::Quaternion SatelliteObject::BaseRotation() const {
    return Engine::Quaternion::AngleAxis(BaseRotationAngle, {BaseRotationX, BaseRotationY, BaseRotationZ});
}

Engine::Quaternion DSONebulaInfo::BaseRotation() const {
    return Engine::Quaternion::AngleAxis(Angle, {AxisX, AxisY, AxisZ});
}

// The table keeps the type as text. The result can be empty, so callers have to check it before
// use.
std::optional<GalaxyType> DSOGalaxyInfo::Type() const {
    return EnumByName<GalaxyType>(TypeName);
}

}  // namespace Tovu::Sky::Objects

namespace Tovu::SQLite {

namespace Objects = Sky::Objects;

namespace {

// These tables count years.
Column Period(const double& days) {
    // Taken by reference, so that Column is given the row's own field and not a copy that ends
    // with this call. The two functions set below then take the place of its plain conversion.
    Column column("period", days);
    // Writing: 730.5 days in the row become 2 in the table.
    column.get = [](const void* days) { return Value(*static_cast<const double*>(days) / 365.25); };
    // Reading is the exact opposite, so 2 becomes 730.5 days again. Both must use the same factor,
    // or a period would drift each time it is read and saved. Rounding may still alter the last
    // digits, so periods are better not compared for equality.
    column.set = [](void* days, const Cell& cell) { *static_cast<double*>(days) = cell.Real() * 365.25; };
    return column;
}

// Takes the first list by value, so the caller's temporary can be extended and handed back. The
// shared columns come first, then the table's own.
std::vector<Column> Join(std::vector<Column> columns, const std::vector<Column>& more) {
    columns.insert(columns.end(), more.begin(), more.end());
    return columns;
}

// What everything that keeps its place among the stars has.
template <class Row>
std::vector<Column> PlaceColumns(const Row& row) {
    // Works for any row with these five fields, without a common base class. Key marks the column
    // that identifies a row. A column added here is expected in all four tables that use this:
    // Star, Constellation, DeepSpaceObject and Meteor.
    return {Key("id", row.Id), {"name", row.Name}, {"magnitude", row.Magnitude}, {"ra", row.Ra}, {"dec", row.Dec}};
}

// Serves both EllipticalObject and OrbitMissionObject, so the two convert the period alike. The
// row must be the OrbitalElements part of the object itself, since the columns are tied to its
// fields. Elements that only one of the tables has are listed there and not here.
std::vector<Column> OrbitColumns(const Sky::OrbitalElements& row) {
    return {{"epoch", row.epoch},
            Period(row.period),
            {"semiMajorAxis", row.semiMajorAxis},
            {"eccentricity", row.eccentricity},
            {"inclination", row.inclination},
            {"ascendingNode", row.ascendingNode},
            {"argOfPericenter", row.argumentOfPeriapsis},
            {"meanAnomaly", row.meanAnomaly}};
}

// The base of all three mission tables: orbiting, landing and passing.
std::vector<Column> MissionColumns(const Objects::MissionObject& row) {
    return {Key("id", row.Id), {"parent", row.Parent}, {"name", row.Name}, {"modelTag", row.ModelTag}};
}

// Adds the place on the ground to the mission columns. PassingMissionObject builds on this list
// too, so a change here reaches both tables.
std::vector<Column> LandingColumns(const Objects::LandingMissionObject& row) {
    return Join(MissionColumns(row), {{"latitude", row.Latitude}, {"longitude", row.Longitude}});
}

}  // namespace

template <>
Table Describe(const Objects::Star& row) {
    // "constellation" holds a name here, and there is no column for an id, unlike in
    // DeepSpaceObject and Meteor. The catalogue numbers each have a column of their own.
    return {"Star", Join(PlaceColumns(row), {{"constellation", row.ConstellationName},
                                             {"distance", row.Distance},
                                             {"bv", row.Bv},
                                             {"spectralType", row.SpectralType},
                                             {"HR", row.Hr},
                                             {"HIP", row.Hip},
                                             {"HD", row.Hd},
                                             {"Tycho2", row.Tycho2},
                                             {"Gaia", row.Gaia},
                                             {"priorityString", row.PriorityString}})};
}

template <>
Table Describe(const Objects::StarsPair& row) {
    // No Key, because no single column identifies a row: a constellation drawn with five lines has
    // five rows with the same constellationID.
    return {"StarsPair", {{"constellationID", row.ConstellationId}, {"star1", row.Star1}, {"star2", row.Star2}}};
}

template <>
Table Describe(const Objects::Constellation& row) {
    // The columns "scale" and "angle" belong to the picture of the constellation, as do imageRa
    // and imageDec. The plain ra and dec from PlaceColumns are separate values.
    return {"Constellation", Join(PlaceColumns(row), {{"latinName", row.LatinName},
                                                      {"numberOfStars", row.NumberOfStars},
                                                      {"scale", row.ImageScale},
                                                      {"imageRa", row.ImageRa},
                                                      {"imageDec", row.ImageDec},
                                                      {"angle", row.ImageAngle},
                                                      {"model", row.Model},
                                                      {"constellationType", row.ConstellationType},
                                                      {"brightness", row.Brightness}})};
}

template <>
Table Describe(const Objects::DeepSpaceObject& row) {
    // Holds the constellation twice, as a name and as an id. They are separate columns, and
    // nothing here keeps them in step, so whoever changes one has to see to the other.
    return {"DeepSpaceObject", Join(PlaceColumns(row), {{"constellation", row.ConstellationName},
                                                        {"distance", row.Distance},
                                                        {"objectType", row.ObjectType},
                                                        {"MajorSize", row.MajorSize},
                                                        {"MinorSize", row.MinorSize},
                                                        {"OrientationAngle", row.OrientationAngle},
                                                        {"DeepSpaceType", row.DeepSpaceType},
                                                        {"ConstellationId", row.ConstellationId}})};
}

template <>
Table Describe(const Objects::Meteor& row) {
    // Like DeepSpaceObject, this has both a name and an id for the constellation.
    return {"Meteor", Join(PlaceColumns(row), {{"constellation", row.ConstellationName},
                                               {"speed", row.Speed},
                                               {"rating", row.Rating},
                                               {"startDay", row.StartDay},
                                               {"finishDay", row.FinishDay},
                                               {"peakDay", row.PeakDay},
                                               {"zhr", row.Zhr},
                                               {"solarLongitude", row.SolarLongitude},
                                               {"ConstellationId", row.ConstellationId},
                                               {"populationIndex", row.PopulationIndex}})};
}

template <>
Table Describe(const Objects::PlanetObject& row) {
    // Describes the body alone: unlike EllipticalObject, it has no orbital elements among its
    // columns.
    return {"PlanetObject",
            {Key("id", row.Id),
             {"name", row.Name},
             {"parentID", row.ParentId},
             {"radius", row.Radius},
             {"fakeRadiusScale", row.FakeRadiusScale},
             {"selectable", row.Selectable},
             {"hasModel", row.HasModel},
             {"hasMissions", row.HasMissions},
             {"albedo", row.Albedo}}};
}

template <>
Table Describe(const Objects::EllipticalObject& row) {
    // The eight columns of OrbitColumns come first, so the key is not at the front as in other
    // tables. The five further elements, from pericenterDistance to apocenterDistance, are listed
    // here because the missions lack them. Only the period changes its unit on the way; meanMotion
    // and timeOfPericenter pass as they are.
    return {"EllipticalObject", Join(OrbitColumns(row), {Key("id", row.Id),
                                                         {"type", row.Type},
                                                         {"name", row.Name},
                                                         {"pericenterDistance", row.periapsisDistance},
                                                         {"timeOfPericenter", row.periapsisTime},
                                                         {"meanMotion", row.meanMotion},
                                                         {"trueAnomaly", row.trueAnomaly},
                                                         {"apocenterDistance", row.apoapsisDistance},
                                                         {"hasModel", row.HasModel},
                                                         {"hasTexture", row.HasTexture},
                                                         {"radius", row.Radius},
                                                         {"fakeRadiusScale", row.FakeRadiusScale},
                                                         {"albedo", row.Albedo},
                                                         {"descriptionURL", row.DescriptionURL},
                                                         {"info", row.Info},
                                                         {"fromServer", row.FromServer},
                                                         {"cometObservationJD", row.CometObservationJD},
                                                         {"cometLinearComaDiameter", row.CometLinearComaDiameter},
                                                         {"cometAngularComaDiameter", row.CometAngularComaDiameter},
                                                         {"cometMagnitude", row.CometMagnitude},
                                                         {"config", row.Config}})};
}

template <>
Table Describe(const Objects::InteriorObject& row) {
    // No Key here either: a body with several layers has a row for each, all with the same
    // parentID.
    return {"InteriorObject",
            {{"name", row.Name},
             {"parentID", row.ParentId},
             {"layer", row.Layer},
             {"radius", row.Radius},
             {"angle", row.Angle}}};
}

template <>
Table Describe(const Objects::OrbitMissionObject& row) {
    // Twelve columns: four of the mission and eight of its orbit, with the period in years as for
    // EllipticalObject.
    return {"OrbitMissionObject", Join(MissionColumns(row), OrbitColumns(row))};
}

template <>
Table Describe(const Objects::LandingMissionObject& row) {
    return {"LandingMissionObject", LandingColumns(row)};
}

template <>
Table Describe(const Objects::PassingMissionObject& row) {
    // Seven columns: the six of a landing and "orbit". The latitude and longitude are thus read
    // for passing missions too.
    return {"PassingMissionObject", Join(LandingColumns(row), {{"orbit", row.Orbit}})};
}

template <>
Table Describe(const Objects::SatelliteObject& row) {
    // Identified by noradID and not by an "id" column. The axis and the angle are stored apart,
    // and BaseRotation puts them together.
    return {"SatelliteObject",
            {Key("noradID", row.NoradId),
             {"modelTag", row.ModelTag},
             {"baseRotationX", row.BaseRotationX},
             {"baseRotationY", row.BaseRotationY},
             {"baseRotationZ", row.BaseRotationZ},
             {"baseRotationAngle", row.BaseRotationAngle}}};
}

template <>
Table Describe(const Objects::DSONebulaInfo& row) {
    // The angle and the three axis columns are the input of BaseRotation; fade and scale take no
    // part in it.
    return {"DSONebulaInfo",
            {Key("id", row.Id),
             {"fade", row.Fade},
             {"scale", row.Scale},
             {"angle", row.Angle},
             {"axisX", row.AxisX},
             {"axisY", row.AxisY},
             {"axisZ", row.AxisZ}}};
}

template <>
Table Describe(const Objects::DSOGlobularInfo& row) {
    return {"DSOGlobularInfo",
            {Key("id", row.Id), {"concentration", row.Concentration}, {"concentrationIndex", row.ConcentrationIndex}}};
}

template <>
Table Describe(const Objects::DSOGalaxyInfo& row) {
    // "type" is read as plain text into TypeName, so an unfamiliar name does not stop the row from
    // loading; Type() looks it up only when asked.
    return {"DSOGalaxyInfo", {Key("id", row.Id), {"type", row.TypeName}}};
}

}  // namespace Tovu::SQLite
