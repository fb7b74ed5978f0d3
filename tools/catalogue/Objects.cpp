/*
 * Fills the database of objects from the tables already read, going back to the published files
 * for what those tables don't carry. WriteObjects creates the schema and has a Writer insert
 * stars, deep sky, showers, the solar system and missions, each group as a vector of rows. The
 * Writer first makes two maps, from body names to ids and from constellation ids to names, which
 * the later steps share. An unknown name or id mostly ends the run with an exception from at()
 * instead of leaving a row with a broken reference. Last, the great cities are copied over from
 * the attached database of locations.
 */
#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "engine/files/Files.h"
#include "sky/catalog/objects/ObjectRows.h"
#include "sky/catalog/sqlite/SQLiteConnection.h"
#include "tools/catalogue/Databases.h"
#include "tools/shared/Published.h"

namespace Catalogue {
namespace {

using Engine::Files::Join;
using Tovu::SQLite::SQLiteConnection;

// NamedStar picks stars by priorityString, which WriteStars fills in for stars with a tag. The
// tables with an INTEGER PRIMARY KEY refuse a second row with the same id, so ids have to be
// unique within a table, also where several lists go into one.
constexpr std::string_view kSchema = R"(
CREATE TABLE Star (id INTEGER PRIMARY KEY, name TEXT, magnitude REAL, constellation TEXT, ra REAL, dec REAL,
    distance REAL, bv REAL, spectralType TEXT, HR INTEGER, HIP INTEGER, HD INTEGER, Tycho2 TEXT, Gaia TEXT,
    priorityString TEXT);
CREATE VIEW NamedStar AS SELECT * FROM Star WHERE priorityString IS NOT NULL;
CREATE TABLE StarsPair (constellationID INTEGER, star1 INTEGER, star2 INTEGER);
CREATE TABLE Constellation (id INTEGER PRIMARY KEY, name TEXT, magnitude REAL, constellation TEXT, ra REAL, dec REAL,
    distance REAL, latinName TEXT, numberOfStars INTEGER, scale REAL, imageRa REAL, imageDec REAL, angle REAL,
    model TEXT, constellationType INTEGER, brightness REAL);
CREATE TABLE DeepSpaceObject (id INTEGER PRIMARY KEY, name TEXT, magnitude REAL, constellation TEXT, ra REAL, dec REAL,
    distance REAL, objectType INTEGER, MajorSize REAL, MinorSize REAL, OrientationAngle REAL, DeepSpaceType INTEGER,
    ConstellationId INTEGER);
CREATE TABLE DSONebulaInfo (id INTEGER PRIMARY KEY, fade REAL, scale REAL, angle REAL, axisX REAL, axisY REAL,
    axisZ REAL);
CREATE TABLE DSOGlobularInfo (id INTEGER PRIMARY KEY, concentration REAL, concentrationIndex INTEGER);
CREATE TABLE DSOGalaxyInfo (id INTEGER PRIMARY KEY, type TEXT);
CREATE TABLE Meteor (id INTEGER PRIMARY KEY, name TEXT, magnitude REAL, constellation TEXT, ra REAL, dec REAL,
    distance REAL, speed REAL, rating INTEGER, startDay INTEGER, finishDay INTEGER, peakDay INTEGER, zhr INTEGER,
    solarLongitude REAL, ConstellationId INTEGER, populationIndex REAL);
CREATE TABLE EllipticalObject (id INTEGER PRIMARY KEY, type INTEGER, name TEXT, epoch REAL, period REAL,
    semiMajorAxis REAL, eccentricity REAL, inclination REAL, ascendingNode REAL, argOfPericenter REAL, meanAnomaly REAL,
    pericenterDistance REAL, timeOfPericenter REAL, meanMotion REAL, trueAnomaly REAL, apocenterDistance REAL,
    hasModel INTEGER, hasTexture INTEGER, radius REAL, fakeRadiusScale REAL, albedo REAL, descriptionURL TEXT,
    info TEXT, fromServer INTEGER, cometObservationJD REAL, cometLinearComaDiameter REAL, cometAngularComaDiameter REAL,
    cometMagnitude REAL, config TEXT);
CREATE TABLE PlanetObject (id INTEGER PRIMARY KEY, name TEXT, parentID INTEGER, radius REAL, fakeRadiusScale REAL,
    selectable INTEGER, hasModel INTEGER, hasMissions INTEGER, albedo REAL);
CREATE TABLE InteriorObject (name TEXT, parentID INTEGER, layer INTEGER, radius REAL, angle REAL);
CREATE TABLE OrbitMissionObject (id INTEGER PRIMARY KEY, parent INTEGER, name TEXT, modelTag TEXT, epoch REAL,
    period REAL, semiMajorAxis REAL, eccentricity REAL, inclination REAL, ascendingNode REAL, argOfPericenter REAL,
    meanAnomaly REAL);
CREATE TABLE LandingMissionObject (id INTEGER PRIMARY KEY, parent INTEGER, name TEXT, modelTag TEXT, latitude REAL,
    longitude REAL);
CREATE TABLE PassingMissionObject (id INTEGER PRIMARY KEY, parent INTEGER, name TEXT, modelTag TEXT, latitude REAL,
    longitude REAL, orbit REAL);
CREATE TABLE SatelliteObject (noradID INTEGER PRIMARY KEY, modelTag TEXT, baseRotationX REAL, baseRotationY REAL,
    baseRotationZ REAL, baseRotationAngle REAL);)";

// How dense Messier's globular clusters are, by the classes of Shapley and Sawyer (1927).
constexpr std::pair<int, int> kConcentrations[] = {
    {2, 2},  {3, 6},  {4, 9},   {5, 5},  {9, 8},  {10, 7}, {12, 9},  {13, 5},  {14, 8},  {15, 4},
    {19, 8}, {22, 7}, {28, 4},  {30, 5}, {53, 5}, {54, 3}, {55, 11}, {56, 10}, {62, 4},  {68, 10},
    {69, 5}, {70, 5}, {71, 11}, {72, 9}, {75, 1}, {79, 5}, {80, 2},  {92, 4},  {107, 10}};

// The same of Caldwell's, by their numbers in the New General Catalogue.
constexpr std::pair<int, int> kMoreConcentrations[] = {
    {104, 3},  {362, 3},  {1261, 2},  {1851, 2},  {2419, 2}, {3201, 10}, {4372, 12}, {4833, 8}, {5139, 8},
    {5286, 5}, {5694, 7}, {6101, 10}, {6352, 11}, {6397, 9}, {6541, 3},  {6752, 6},  {6934, 8}, {7006, 1}};

// Nebulae with a model of their gas in space, which is made as they are seen from here.
constexpr const char* kNebulae[] = {"NGC 1952", "NGC 6523", "NGC 6611", "NGC 6618", "NGC 6514", "NGC 6853",
                                    "NGC 1976", "NGC 6720", "NGC 650",  "NGC 3587", "NGC 2238", "NGC 7293"};

// The cities of which any sky application should know the place: of each name the largest.
constexpr const char* kCities =
    "SELECT id FROM (SELECT id, MAX(Population) FROM places.Location WHERE Name IN ('Beijing', 'Berlin', 'Buenos "
    "Aires', 'Cairo', 'Cape Town', 'Chicago', 'Delhi', 'Istanbul', 'Jakarta', 'Lagos', 'London', 'Los Angeles', "
    "'Madrid', 'Mexico City', 'Moscow', 'Mumbai', 'Nairobi', 'New York', 'Paris', 'Rio de Janeiro', 'Rome', "
    "'Santiago', 'Seoul', 'Shanghai', 'Singapore', 'Sydney', 'Tokyo', 'Toronto') GROUP BY Name)";

// Keeps references to the database and the catalogue, so both have to outlive it; the path of the
// published files is its own copy.
class Writer {
public:
    Writer(SQLiteConnection& database, const Tables& catalogue, std::string published)
        : database_(database), catalogue_(catalogue), published_(std::move(published)) {}

    // The two maps come first because the steps below look names and ids up in them. emplace
    // leaves an existing entry alone, which is how the first of two bodies with one name stays.
    void Write() {
        for (const Data::Planet& planet : catalogue_.planets) bodies_.emplace(planet.Name, planet.Id);
        for (const Data::Constellation& constellation : catalogue_.sky.constellations) {
            constellations_[constellation.Id] = constellation.Name;
        }
        WriteStars();
        WriteDeepSky();
        WriteShowers();
        WriteSolarSystem();
        WriteMissions();
    }

private:
    // Stars get a row if they have a tag or end a line of a regular constellation, so the faint
    // corners of a figure are there to be joined. The constellations are gone through first
    // because they tell which stars those are.
    void WriteStars() {
        std::set<int> wanted;
        std::vector<Objects::StarsPair> pairs;
        std::vector<Objects::Constellation> constellations;
        for (const Data::Constellation& constellation : catalogue_.sky.constellations) {
            // Asterisms get no row and no lines here, and a star without a tag that only they use
            // is left out as well. Their names are still in constellations_.
            if (constellation.ConstellationType != ConstellationType::Regular) continue;
            constellations.push_back({constellation});
            for (const auto& [from, to] : constellation.StarPairs) {
                // A star where several lines meet is in the set once, while each line keeps its
                // own pair.
                wanted.insert({from, to});
                pairs.push_back({constellation.Id, from, to});
            }
        }
        std::vector<Objects::Star> stars;
        for (const Data::Star& star : catalogue_.sky.stars) {
            if (star.L10nTag.empty() && !wanted.contains(star.Id)) continue;
            Objects::Star& row = stars.emplace_back(Objects::Star{star});
            if (!star.L10nTag.empty()) row.Name = row.PriorityString = star.L10nTag;
            // The first constellation of the star's list gives the name, so the list can't be
            // empty and its first id has to be a known one.
            row.ConstellationName = constellations_.at(star.ConstellationIds.front());
        }
        database_.InsertAll(stars);
        database_.InsertAll(pairs);
        database_.InsertAll(constellations);
    }

    // Rows of DeepSpaceObject are for Messier's objects alone, but the details of clusters,
    // nebulae and galaxies can belong to any object of the catalogue. Those tables are therefore
    // joined by id and may hold ids that DeepSpaceObject lacks.
    void WriteDeepSky() {
        std::vector<Objects::DeepSpaceObject> objects;
        for (const Data::DeepSpace& object : catalogue_.deepSky) {
            // The constellation is read without a test, so an object with a Messier number must
            // have one.
            if (object.Catalogs.M) objects.push_back({object, constellations_.at(*object.ConstellationId)});
        }
        database_.InsertAll(objects);

        std::vector<Objects::DSOGlobularInfo> clusters;
        for (const auto& [id, concentration] : kConcentrations) {
            // Messier's number goes in as the id itself, with no lookup, so this holds as long as
            // his objects have their numbers for ids. The class is stored twice, as a real number
            // and as an integer.
            clusters.push_back({id, static_cast<float>(concentration), concentration});
        }
        std::map<std::string, int> idsByName;
        for (const Data::DeepSpace& object : catalogue_.deepSky) {
            // An object with numbers in both catalogues can be found by either name. If two
            // objects share a number, the first in the catalogue keeps it.
            if (object.Catalogs.NGC) idsByName.emplace("NGC " + std::to_string(*object.Catalogs.NGC), object.Id);
            if (object.Catalogs.IC) idsByName.emplace("IC " + std::to_string(*object.Catalogs.IC), object.Id);
        }
        for (const auto& [number, concentration] : kMoreConcentrations) {
            clusters.push_back(
                {idsByName.at("NGC " + std::to_string(number)), static_cast<float>(concentration), concentration});
        }
        database_.InsertAll(clusters);

        std::vector<Objects::DSONebulaInfo> volumes;
        for (const char* name : kNebulae) {
            // The model's axis is the y axis here, as the other two components are not set. A name
            // in kNebulae has to be spelled as the keys above are, with one space and no leading
            // zeros.
            volumes.push_back({.Id = idsByName.at(name), .Fade = 2, .Scale = 1, .AxisY = 1});
        }
        database_.InsertAll(volumes);

        std::vector<Objects::DSOGalaxyInfo> galaxies;
        for (const Published::Row& row : Published(Join(published_, "deep-sky/objects.tsv.gz"))) {
            // Galaxies without a Hubble type are passed over, since there is nothing to choose a
            // model by.
            if (row.Text("type") != "G" || row.Text("hubble").empty()) continue;
            const auto found = idsByName.find(row.Text("name"));
            // Unlike the lists above, this table may name objects that the catalogue doesn't have,
            // so a missing one is skipped and not an error.
            if (found != idsByName.end()) galaxies.push_back({found->second, GalaxyType(row)});
        }
        database_.InsertAll(galaxies);
    }

    // One of the types that there is a model for: "SABbc" is drawn as "SBb", an ellipse by how flat it looks.
    static std::string GalaxyType(const Published::Row& row) {
        const std::string type = row.Text("hubble");
        if (type.starts_with("E")) {
            // An ellipse of 10 by 7 gives 10 * (1 - 0.7) = 3, so "E3". The result is kept within 0
            // and 7, the range of the classes. Both axes are needed for a type that starts with
            // "E".
            const double flatness = 10 * (1 - row.Number("minor") / row.Number("major"));
            return "E" + std::to_string(std::clamp(static_cast<int>(std::lround(flatness)), 0, 7));
        }
        // Tested before the letters of the arms, or "S0-a" would be taken for "Sa".
        if (type.starts_with("S0")) return "S0";
        // Only small letters count as arms, so the capitals of "SAB" are passed over and the first
        // small one decides: "SABbc" gives b.
        const std::size_t arms = type.find_first_of("abcd");
        if (arms == type.npos) return "Irr";
        // A capital B anywhere means a bar. The letters end at c, so "Sd" becomes "Sc" and "SBcd"
        // becomes "SBc".
        return (type.find('B') == type.npos ? "S" : "SB") + std::string(1, std::min(type[arms], 'c'));
    }

    // Goes through the showers of the catalogue and the rows of their file side by side, because
    // the population index is in the file alone. Nothing compares the two, so the showers must be
    // as many as the rows and in the same order, as ReadShowers leaves them. Sorting or filtering
    // in one place would give showers the index of another.
    void WriteShowers() {
        std::vector<Objects::Meteor> showers;
        auto shower = catalogue_.showers.begin();
        for (const Published::Row& row : Published(Join(published_, "meteor-showers/showers.tsv"))) {
            showers.push_back({*shower, constellations_.at(*shower->ConstellationId),
                               static_cast<float>(row.OptionalNumber("population_index").value_or(0))});
            ++shower;
        }
        database_.InsertAll(showers);
    }

    // Dwarf planets, asteroids and comets go into the one table EllipticalObject, so no id may
    // appear in two of the three lists.
    void WriteSolarSystem() {
        std::vector<Objects::PlanetObject> planets;
        for (const Data::Planet& planet : catalogue_.planets) planets.push_back({planet, 1});
        database_.InsertAll(planets);
        WriteSmallBodies(catalogue_.smallBodies.dwarfs);
        WriteSmallBodies(catalogue_.smallBodies.asteroids);
        WriteSmallBodies(catalogue_.smallBodies.comets);

        std::vector<Objects::InteriorObject> layers;
        for (const Published::Row& row : Published(Join(published_, "solar-system/interiors.tsv"))) {
            // The layer hangs on its body by id. The name must be one from the table of planets,
            // as small bodies are not in bodies_.
            layers.push_back({row.Text("name"), bodies_.at(row.Text("body")), row.Integer("layer"),
                              static_cast<float>(row.Number("radius"))});
        }
        database_.InsertAll(layers);
    }

    template <class Body>
    void WriteSmallBodies(const std::vector<Body>& bodies) {
        std::vector<Objects::EllipticalObject> rows;
        for (const Body& body : bodies) {
            // The row begins as a copy of the orbit's elements, so the orbit must be set; what
            // follows adds the body itself. An unknown radius or albedo is stored as 0.
            Objects::EllipticalObject& row = rows.emplace_back(Objects::EllipticalObject{*body.Orbit});
            row.Id = body.Id;
            row.Type = Body::Type;
            row.Name = body.Name;
            row.Radius = static_cast<float>(body.Radius.value_or(0));
            row.FakeRadiusScale = 1;
            row.Albedo = static_cast<float>(body.Albedo.value_or(0));
            // The branch has to be decided at compile time, because the code inside is compiled
            // for comets alone and the other types need not have these members. Both values must
            // be set, which ReadSmallBodies does for its comets.
            if constexpr (std::is_same_v<Body, Data::Comet>) {
                row.CometObservationJD = *body.ObservationJd;
                row.CometMagnitude = static_cast<float>(*body.ComaMagnitude);
            }
        }
        database_.InsertAll(rows);
    }

    // Bodies are found by name in bodies_, so a mission to one that is not among the planets stops
    // the run.
    void WriteMissions() {
        std::vector<Objects::LandingMissionObject> landers;
        for (const Published::Row& row : Published(Join(published_, "missions/landings.tsv"))) {
            landers.push_back({{row.Integer("id"), bodies_.at(row.Text("body")), row.Text("name"), {}},
                               row.Number("latitude"),
                               row.Number("longitude")});
        }
        database_.InsertAll(landers);

        constexpr double astronomicalUnit = 149597870.7;  // km
        constexpr double j2000 = 2451545;
        std::vector<Objects::OrbitMissionObject> orbiters;
        for (const Published::Row& row : Published(Join(published_, "missions/orbiters.tsv"))) {
            Objects::OrbitMissionObject& orbiter = orbiters.emplace_back();
            orbiter.Id = row.Integer("id");
            orbiter.Parent = bodies_.at(row.Text("body"));
            orbiter.Name = row.Text("name");
            orbiter.epoch = j2000;
            orbiter.period = row.Number("period");
            // The file has kilometres and the database astronomical units: 149597870.7 km would
            // become 1.
            orbiter.semiMajorAxis = row.Number("semi_major_axis") / astronomicalUnit;
            orbiter.eccentricity = row.Number("eccentricity");
            // The node, the argument of the pericenter and the mean anomaly are not read, so they
            // keep the defaults of the row.
            orbiter.inclination = row.Number("inclination");
        }
        database_.InsertAll(orbiters);
    }

    SQLiteConnection& database_;
    const Tables& catalogue_;
    std::string published_;
    std::map<std::string, int> bodies_;  // of two with one name, the first
    std::map<int, std::string> constellations_;
};

}  // namespace

// The path in published is a folder, while locations is a database of its own that is attached for
// the copying and then let go.
void WriteObjects(const std::string& path, const Tables& catalogue, const std::string& published,
                  const std::string& locations) {
    WriteDatabase(path, kSchema, [&](SQLiteConnection& database) {
        Writer(database, catalogue, published).Write();
        database.Execute("ATTACH ? AS places", {locations});
        for (const std::string table : {"Location", "LocationTranslations", "LocationTranslationsSortIds"}) {
            // The table is created by the statement that made it in the source, so its columns
            // come in the same order, as SELECT * needs. The statement names no database and so
            // creates the table in the main one.
            const auto sql =
                database.ExecuteScalar<std::string>("SELECT sql FROM places.sqlite_master WHERE name = ?", {table});
            database.Execute(*sql);
            // The query in kCities reads places.Location, so the attached name has to stay
            // "places". With MAX, SQLite takes the id from the row that has the maximum, which
            // gives the largest city of a name. The three tables are filtered by that same id.
            database.Execute("INSERT INTO " + table + " SELECT * FROM places." + table + " WHERE id IN (" + kCities +
                             ")");
        }
        database.Execute("DETACH places");
    });
}

}  // namespace Catalogue
