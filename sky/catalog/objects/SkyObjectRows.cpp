/*
 * Ties the records of the newer catalogue to their tables, pairing each column name with the field
 * that holds its value, and converts the field types that need a form of their own in a cell.
 * Lists and orbital data inside a record have no column in its own table: they stand in tables of
 * links, lines, elements and orbits, which SkyObjectsDB reads after the records and joins to them
 * by id.
 */
#include "sky/catalog/objects/SkyObjectRows.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/records/EnumNames.h"

namespace Tovu::SQLite {

using namespace Sky::Data;

// A value that is no source reads as none.
template <>
std::optional<Sky::SourceType> FromCell(const Cell& cell) {
    // Null is tested first, so that an empty cell is not looked up as a number.
    return cell.IsNull() ? std::nullopt : Sky::EnumByValue<Sky::SourceType>(cell.Integer());
}

// The whole collection goes into one cell as JSON text, the form that the FromCell below parses.
template <>
Value ToValue(const Sky::DeepSpaceCatalogCollection& catalogs) {
    return JsonText(catalogs.ToJson());
}
// Text that does not parse gives an empty collection, so one bad cell does not keep the rest of
// the row from being read.
template <>
Sky::DeepSpaceCatalogCollection FromCell(const Cell& cell) {
    return Sky::DeepSpaceCatalogCollection::ParseJson(cell.Text()).value_or(Sky::DeepSpaceCatalogCollection());
}

namespace {

// The columns that dwarfs, asteroids and comets have in common. A column added here must exist in
// all three tables. The orbit is not among them, as it is a row of "quenvar".
std::vector<Column> BodyColumns(const EllipticalObject& row) {
    return {Key("id", row.Id),       {"name", row.Name},           {"radius", row.Radius},
            {"albedo", row.Albedo},  {"modelType", row.ModelType}, {"textureType", row.TextureType},
            {"l10nTag", row.L10nTag}};
}

}  // namespace

// ConstellationIds has no column: it is gathered from "stars_in_constellation". A column that
// servers do not fill, such as "gaia", needs care on writing, because the row is replaced as a
// whole.
template <>
Table Describe(const Star& row) {
    return {"star",
            {Key("id", row.Id),
             {"name", row.Name},
             {"ra", row.Ra},
             {"dec", row.Dec},
             {"magnitude", row.Magnitude},
             {"bv", row.Bv},
             {"distance", row.Distance},
             {"spectralType", row.SpectralType},
             {"hr", row.Hr},
             {"hd", row.Hd},
             {"hip", row.Hip},
             {"tycho2", row.Tycho2},
             {"gaia", row.Gaia},
             {"l10nTag", row.L10nTag}}};
}

// StarIds and StarPairs are not here. They are rows of "stars_in_constellation" and "star_pair",
// which must be rewritten along with this row.
template <>
Table Describe(const Constellation& row) {
    return {"constellation",
            {Key("id", row.Id),
             {"name", row.Name},
             {"ra", row.Ra},
             {"dec", row.Dec},
             {"magnitude", row.Magnitude},
             {"latinName", row.LatinName},
             {"numberOfStars", row.NumberOfStars},
             {"constellationType", row.ConstellationType},
             {"imageScale", row.ImageScale},
             {"imageRa", row.ImageRa},
             {"imageDec", row.ImageDec},
             {"imageAngle", row.ImageAngle},
             {"model", row.Model},
             {"l10nTag", row.L10nTag}}};
}

template <>
Table Describe(const MeteorShower& row) {
    return {"meteor",
            {Key("id", row.Id),
             {"name", row.Name},
             {"ra", row.Ra},
             {"dec", row.Dec},
             {"magnitude", row.Magnitude},
             {"constellationId", row.ConstellationId},
             {"speed", row.Speed},
             {"rating", row.Rating},
             {"solarLongitude", row.SolarLongitude},
             {"zhr", row.Zhr},
             {"startDay", row.StartDay},
             {"finishDay", row.FinishDay},
             {"peakDay", row.PeakDay},
             {"l10nTag", row.L10nTag}}};
}

// The orbital elements are a row of "tle", found by this id and not by noradId.
template <>
Table Describe(const Satellite& row) {
    return {"satellite",
            {Key("id", row.Id),
             {"name", row.Name},
             {"noradId", row.NoradId},
             {"cosparId", row.CosparId},
             {"intrinsicMagnitude", row.IntrinsicMagnitude},
             {"maximumMagnitude", row.MaximumMagnitude},
             {"model", row.Model},
             {"l10nTag", row.L10nTag}}};
}

template <>
Table Describe(const Planet& row) {
    return {"planet",
            {Key("id", row.Id),
             {"name", row.Name},
             {"parentId", row.ParentId},
             {"radius", row.Radius},
             {"albedo", row.Albedo},
             {"selectable", row.Selectable},
             {"hasMissions", row.HasMissions},
             {"hasModel", row.HasModel},
             {"l10nTag", row.L10nTag}}};
}

template <>
Table Describe(const Dwarf& row) {
    return {"dwarf", BodyColumns(row)};
}

template <>
Table Describe(const Asteroid& row) {
    return {"asteroid", BodyColumns(row)};
}

template <>
Table Describe(const Comet& row) {
    // Starts from the shared columns, key included, and appends those that only comets have.
    std::vector<Column> columns = BodyColumns(row);
    columns.insert(columns.end(), {{"observationJd", row.ObservationJd},
                                   {"absoluteMagnitude", row.AbsoluteMagnitude},
                                   {"slope", row.Slope},
                                   {"angularComaDiameter", row.AngularComaDiameter},
                                   {"comaMagnitude", row.ComaMagnitude}});
    return {"comet", std::move(columns)};
}

// Catalogs is the one field here that passes through the JSON conversions above.
template <>
Table Describe(const DeepSpace& row) {
    return {"deepSpace",
            {Key("id", row.Id),
             {"name", row.Name},
             {"ra", row.Ra},
             {"dec", row.Dec},
             {"magnitude", row.Magnitude},
             {"distance", row.Distance},
             {"constellationId", row.ConstellationId},
             {"deepSpaceType", row.DeepSpaceType},
             {"majorSize", row.MajorSize},
             {"minorSize", row.MinorSize},
             {"orientationAngle", row.OrientationAngle},
             {"deepSpaceCatalogs", row.Catalogs},
             {"l10nTag", row.L10nTag}}};
}

// Read from both sides: by starId for the constellations of a star, and by constellationId for the
// stars of a constellation. It has no key of its own, so rows are deleted by constellation.
template <>
Table Describe(const Sky::Rows::StarInConstellation& row) {
    return {"stars_in_constellation", {{"starId", row.starId}, {"constellationId", row.constellationId}}};
}

// No column holds the place of a line in its figure. The order is that of the rowid, so lines must
// be inserted in drawing order and read back sorted by it.
template <>
Table Describe(const Sky::Rows::StarPair& row) {
    return {"star_pair",
            {{"constellationId", row.constellationId}, {"star1Id", row.star1Id}, {"star2Id", row.star2Id}}};
}

// The key is the satellite, so there is one set of elements for each.
template <>
Table Describe(const Sky::Rows::Tle& row) {
    return {"tle", {Key("satelliteId", row.satelliteId), {"line1", row.Line1}, {"line2", row.Line2}}};
}

// A body is known by objectType and objectId together: asteroid 7 and comet 7 are two rows. A
// query by objectId alone would mix them up. The column names are unlike the field names, so SQL
// written by hand must use those on the left.
template <>
Table Describe(const Sky::Rows::Orbit& row) {
    return {"quenvar",
            {{"objectType", row.objectType},
             {"objectId", row.objectId},
             {"JD", row.epoch},
             {"EC", row.eccentricity},
             {"QR", row.periapsisDistance},
             {"INC", row.inclination},
             {"OM", row.ascendingNode},
             {"W", row.argumentOfPeriapsis},
             {"Tp", row.periapsisTime},
             {"N", row.meanMotion},
             {"MA", row.meanAnomaly},
             {"TA", row.trueAnomaly},
             {"A", row.semiMajorAxis},
             {"AD", row.apoapsisDistance},
             {"PR", row.period}}};
}

}  // namespace Tovu::SQLite
