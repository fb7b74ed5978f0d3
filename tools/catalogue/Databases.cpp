/*
 * Writes the catalogue's records into new SQLite files, each built from a schema held here as
 * text. WriteDatabase does the common work: it replaces the file, runs the schema, lets a callback
 * insert rows through the open connection and compacts the result. Sky objects are inserted by
 * such a callback, the media tables stay empty, and calendar events are added through
 * CalendarEventsDB once the file has its tables. Links between records, such as the stars of a
 * figure or the orbit of a body, become rows of their own that refer to ids.
 */
#include "tools/catalogue/Databases.h"

#include "engine/files/Files.h"
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/catalog/objects/SkyObjectRows.h"
#include "sky/catalog/sqlite/SQLiteConnection.h"
#include "tools/shared/Text.h"

namespace Catalogue {
namespace {

using Tovu::SQLite::SQLiteConnection;

// Text is declared as TEXT and numbers as what they are, so that SQLite keeps them apart; a whole number takes fewer
// bytes than one with a fraction all the same. Rows come in the order of an INTEGER PRIMARY KEY.
constexpr std::string_view kSkyObjectsSchema = R"(
CREATE TABLE star (id INTEGER PRIMARY KEY, name TEXT, ra REAL, dec REAL, magnitude REAL, bv REAL, distance REAL,
    spectralType TEXT, hr TEXT, hd TEXT, hip TEXT, tycho2 TEXT, gaia TEXT, l10nTag TEXT);
CREATE INDEX named ON star (id) WHERE l10nTag IS NOT NULL;
CREATE VIEW named_star AS SELECT * FROM star WHERE l10nTag IS NOT NULL;
CREATE TABLE constellation (id INTEGER PRIMARY KEY, name TEXT, ra REAL, dec REAL, magnitude REAL, latinName TEXT,
    numberOfStars INTEGER, constellationType INTEGER, imageScale REAL, imageRa REAL, imageDec REAL, imageAngle REAL,
    model TEXT, l10nTag TEXT);
CREATE TABLE stars_in_constellation (starId INTEGER, constellationId INTEGER, PRIMARY KEY (starId, constellationId))
    WITHOUT ROWID;
CREATE INDEX stars_of_constellation ON stars_in_constellation (constellationId);
CREATE TABLE star_pair (constellationId INTEGER, star1Id INTEGER, star2Id INTEGER);
CREATE INDEX pairs_of_constellation ON star_pair (constellationId);
CREATE TABLE meteor (id INTEGER PRIMARY KEY, name TEXT, ra REAL, dec REAL, magnitude REAL, constellationId INTEGER,
    speed REAL, rating INTEGER, solarLongitude REAL, zhr INTEGER, startDay INTEGER, finishDay INTEGER, peakDay INTEGER,
    l10nTag TEXT);
CREATE TABLE satellite (id INTEGER PRIMARY KEY, name TEXT, noradId TEXT, cosparId TEXT, intrinsicMagnitude REAL,
    maximumMagnitude REAL, model TEXT, l10nTag TEXT);
CREATE TABLE tle (satelliteId INTEGER PRIMARY KEY, line1 TEXT, line2 TEXT);
CREATE TABLE planet (id INTEGER PRIMARY KEY, name TEXT, parentId INTEGER, radius REAL, albedo REAL, selectable INTEGER,
    hasMissions INTEGER, hasModel INTEGER, l10nTag TEXT);
CREATE TABLE dwarf (id INTEGER PRIMARY KEY, name TEXT, radius REAL, albedo REAL, modelType INTEGER, textureType INTEGER,
    l10nTag TEXT);
CREATE TABLE asteroid (id INTEGER PRIMARY KEY, name TEXT, radius REAL, albedo REAL, modelType INTEGER,
    textureType INTEGER, l10nTag TEXT);
CREATE TABLE comet (id INTEGER PRIMARY KEY, name TEXT, radius REAL, albedo REAL, modelType INTEGER, textureType INTEGER,
    observationJd REAL, absoluteMagnitude REAL, slope REAL, angularComaDiameter REAL, comaMagnitude REAL, l10nTag TEXT);
CREATE TABLE quenvar (objectType INTEGER, objectId INTEGER, JD REAL, EC REAL, QR REAL, INC REAL, OM REAL, W REAL,
    Tp REAL, N REAL, MA REAL, TA REAL, A REAL, AD REAL, PR REAL, UNIQUE (objectType, objectId));
CREATE TABLE deepSpace (id INTEGER PRIMARY KEY, name TEXT, ra REAL, dec REAL, magnitude REAL, distance REAL,
    constellationId INTEGER, deepSpaceType INTEGER, majorSize REAL, minorSize REAL, orientationAngle REAL,
    deepSpaceCatalogs TEXT, l10nTag TEXT);
CREATE TABLE feed_cursors (name TEXT PRIMARY KEY, cursor TEXT);
INSERT INTO feed_cursors (name) VALUES ('sky_objects');)";

// The key (id, langCode) lets an image have one row for each language. The keys of the other two
// tables keep the same medium from being attached twice to one object or event.
constexpr std::string_view kMediaSchema = R"(
CREATE TABLE image (id TEXT, langCode TEXT, name TEXT, description TEXT, sourceUrl TEXT, downloadUrl TEXT,
    copyrights TEXT, thumbnails TEXT, UNIQUE (id, langCode));
CREATE TABLE object_media (objectType INTEGER, objectId INTEGER, mediaType INTEGER, mediaId TEXT,
    UNIQUE (objectType, objectId, mediaType, mediaId));
CREATE TABLE event_media (eventId TEXT, mediaType INTEGER, mediaId TEXT, UNIQUE (eventId, mediaType, mediaId));)";

// The columns must suit CalendarEventsDB, which fills this file in WriteCalendar. An eventId can
// stand only once in events, while event_objects has no such key and may hold several rows for one
// event.
constexpr std::string_view kCalendarSchema = R"(
CREATE TABLE events (eventId TEXT PRIMARY KEY, type INTEGER, startDate REAL, endDate REAL, typeTag TEXT, nameTag TEXT,
    descriptionTag TEXT, wikiUrlTag TEXT, hintTag TEXT, fullnameTag TEXT);
CREATE INDEX events_by_date ON events (startDate);
CREATE TABLE event_objects (eventId TEXT, type INTEGER, objectId INTEGER);
CREATE INDEX objects_of_event ON event_objects (eventId);
CREATE TABLE feed_cursors (name TEXT PRIMARY KEY, cursor TEXT);
INSERT INTO feed_cursors (name) VALUES ('events');)";

// Stores bodies of one kind and, as separate rows, their orbits. An id need not be unique across
// kinds, so an orbit row carries Body::Type beside it: a dwarf 1 and a comet 1 can both have an
// orbit.
template <class Body>
void InsertBodies(SQLiteConnection& database, const std::vector<Body>& bodies) {
    database.InsertAll(bodies);
    std::vector<Rows::Orbit> orbits;
    // A body must come with its orbit, since the optional part is dereferenced here.
    for (const Body& body : bodies) orbits.push_back({*body.Orbit, Body::Type, body.Id});
    database.InsertAll(orbits);
}

}  // namespace

void WriteDatabase(const std::string& path, std::string_view schema,
                   const std::function<void(SQLiteConnection&)>& fill) {
    // Tables left from an earlier run would make the CREATE statements fail.
    Engine::Files::Delete(path);
    SQLiteConnection database(path);
    // The text is cut at each semicolon, so no statement of a schema may contain one, not even
    // inside a quoted value.
    for (const std::string_view statement : Tools::Split(schema, ';')) database.Execute(statement);
    fill(database);
    // SQLite refuses VACUUM inside a transaction, so fill must have ended any that it began.
    database.Execute("VACUUM");
}

void WriteSkyObjects(const std::string& path, const Tables& catalogue) {
    WriteDatabase(path, kSkyObjectsSchema, [&](SQLiteConnection& database) {
        database.InsertAll(catalogue.sky.stars);
        database.InsertAll(catalogue.sky.constellations);
        // A figure's stars and lines are lists inside the record, so they are flattened into rows
        // first. Constellation 37 with the stars 5 and 9 and a line between them gives the rows
        // (5, 37) and (37, 5, 9), among others: the star comes first in one table, the
        // constellation in the other.
        std::vector<Rows::StarInConstellation> stars;
        std::vector<Rows::StarPair> lines;
        for (const Data::Constellation& constellation : catalogue.sky.constellations) {
            // The table's primary key is the pair of ids, so a star may occur only once in the
            // StarIds of a constellation.
            for (const int star : constellation.StarIds) stars.push_back({star, constellation.Id});
            for (const auto& [from, to] : constellation.StarPairs) lines.push_back({constellation.Id, from, to});
        }
        database.InsertAll(stars);
        database.InsertAll(lines);
        database.InsertAll(catalogue.deepSky);
        database.InsertAll(catalogue.showers);
        database.InsertAll(catalogue.planets);
        InsertBodies(database, catalogue.smallBodies.dwarfs);
        InsertBodies(database, catalogue.smallBodies.asteroids);
        InsertBodies(database, catalogue.smallBodies.comets);
        database.InsertAll(catalogue.satellites);
        std::vector<Rows::Tle> orbits;
        // As with orbits, a satellite must have its elements; they are stored under the
        // satellite's id.
        for (const Data::Satellite& satellite : catalogue.satellites) orbits.push_back({*satellite.Tle, satellite.Id});
        database.InsertAll(orbits);
    });
}

void WriteMedia(const std::string& path) {
    WriteDatabase(path, kMediaSchema, [](SQLiteConnection&) {});
}

void WriteCalendar(const std::string& path, const std::vector<SkyCalculator::CalendarEvent>& events) {
    // The connection in WriteDatabase is closed when it returns, so CalendarEventsDB below opens a
    // finished file that already has its tables.
    WriteDatabase(path, kCalendarSchema, [](SQLiteConnection&) {});
    CalendarEventsDB::Changes changes;
    // Changes are keyed by id: if two events share one, the later replaces the earlier.
    for (const SkyCalculator::CalendarEvent& event : events) changes[event.Id] = event;
    CalendarEventsDB(path).ApplyEventsChangesFeed(changes, "");
}

}  // namespace Catalogue
