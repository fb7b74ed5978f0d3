/*
 * Reads planets, small bodies, satellites and meteor showers from the published tables into the
 * records of the catalogue. On the way it works out what the tables leave open, such as the
 * remaining elements of an orbit, the size of an unmeasured asteroid or the brightness of a comet.
 * Planets, small bodies and showers also put their names into the shared Names, while satellites
 * only ask it whether a name is there. ReadShowers needs the constellations of the fixed sky, so
 * that has to be read before.
 */
#include "tools/catalogue/SolarSystem.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <limits>
#include <set>

#include "astronomy/mechanics/orbits/CometOrbit.h"
#include "astronomy/mechanics/orbits/Kepler.h"
#include "astronomy/mechanics/orbits/VSOP87Orbits.h"
#include "engine/files/Files.h"
#include "mathlib/MathEx.h"
#include "tools/shared/Published.h"

namespace Catalogue {
namespace {

using namespace Tovu::Astronomy::Planets::Theory;
using Engine::Files::Join;
using Tovu::MathLib::MathEx::Deg2Rad;
using Tovu::MathLib::MathEx::Rad2Deg;

constexpr double kAstronomicalUnit = 149597870.7;  // km

// Dwarf planets whose size and brightness were measured since.
const std::map<std::string, std::pair<double, double>> kRadiusAndAlbedo = {
    {"Ceres", {469.7, 0.09}}, {"Quaoar", {545, 0.12}},   {"Orcus", {455, 0.23}},   {"Haumea", {780, 0.66}},
    {"Eris", {1163, 0.96}},   {"Makemake", {715, 0.82}}, {"Gonggong", {615, 0.14}}};

OrbitalElements ReadOrbit(const Published::Row& row) {
    constexpr double gaussianDegrees = 0.9856076686;  // what a body one astronomical unit away moves in a day
    OrbitalElements orbit;
    orbit.epoch = row.Number("epoch");
    orbit.eccentricity = row.Number("e");
    orbit.periapsisDistance = row.Number("q");
    orbit.inclination = row.Number("i");
    orbit.ascendingNode = row.Number("node");
    orbit.argumentOfPeriapsis = row.Number("argument");
    orbit.periapsisTime = row.Number("perihelion_date");
    const double e = orbit.eccentricity;
    orbit.semiMajorAxis = orbit.periapsisDistance / (1 - e);
    // On a hyperbola, where e is above 1, the semi-major axis is negative, and a negative number
    // to the power of 1.5 would be NaN.
    orbit.meanMotion = gaussianDegrees / std::pow(std::abs(orbit.semiMajorAxis), 1.5);
    const bool comesBack = e < 1;
    // Without a published value the anomaly is counted from the perihelion: 100 days after it, at
    // 0.3485 degrees a day, it is 34.85. Before the perihelion it is negative.
    orbit.meanAnomaly =
        row.OptionalNumber("mean_anomaly").value_or((orbit.epoch - orbit.periapsisTime) * orbit.meanMotion);
    const Kepler::PlanePoint place =
        Kepler::Position(orbit.periapsisDistance, e, Kepler::EccentricAnomaly(e, orbit.meanAnomaly * Deg2Rad));
    const double anomaly = std::atan2(place.y, place.x) * Rad2Deg;
    // atan2 gives -180 to 180 degrees, and the negative half is moved up, so -90 becomes 270.
    orbit.trueAnomaly = anomaly < 0 ? anomaly + 360 : anomaly;
    constexpr double never = 9.999999e99;
    orbit.apoapsisDistance = comesBack ? orbit.semiMajorAxis * (1 + e) : never;
    orbit.period = comesBack ? 360 / orbit.meanMotion : never;
    return orbit;
}

// Of an asteroid that nobody has measured: as large as one has to be that shines like this.
double RadiusByLight(Data::Asteroid& asteroid, double absoluteMagnitude) {
    constexpr double usualAlbedo = 0.15;
    // The albedo that was assumed is also kept in the asteroid, so its radius and albedo agree
    // with its magnitude.
    if (!asteroid.Albedo) asteroid.Albedo = usualAlbedo;
    // The formula gives the diameter in kilometres, hence the half. Magnitude 10 with an albedo of
    // 0.15 makes 34.3 km across and a radius of about 17.2.
    return 1329 / std::sqrt(*asteroid.Albedo) * std::pow(10, -absoluteMagnitude / 5) / 2;
}

// How bright the coma is from the Earth when the comet is nearest to the Sun.
double MagnitudeAtPerihelion(const Data::Comet& comet) {
    // The orbit, the absolute magnitude and the slope are read without a test, so the caller sets
    // them first.
    const OrbitalElements& orbit = *comet.Orbit;
    // Made at the first comet and kept for the others.
    static const auto earth = VSOP87Orbits::CreateVSOP87Orbit("vsop87-earth");
    CometOrbit path(orbit.periapsisDistance, orbit.eccentricity, orbit.inclination, orbit.ascendingNode,
                    orbit.argumentOfPeriapsis, orbit.periapsisTime, orbit.meanMotion);
    const double jd = orbit.periapsisTime;
    const double distance = (path.PositionAtTime(jd) - earth->PositionAtTime(jd)).Magnitude() / kAstronomicalUnit;
    // At perihelion the distance from the Sun is the perihelion distance itself. A comet of
    // magnitude 5 and slope 4, at 0.1 from the Sun and 1 from the Earth, comes to 5 + 0 - 10 = -5.
    return *comet.AbsoluteMagnitude + 5 * std::log10(distance) +
           2.5 * *comet.Slope * std::log10(orbit.periapsisDistance);
}

// Does what the three kinds of small bodies have in common. The result refers into the vector and
// is good only until the next body is added to it.
template <class Body>
Body& AddBody(std::vector<Body>& bodies, const Published::Row& row, Names& names) {
    Body& body = bodies.emplace_back();
    body.Id = row.Integer("id");
    body.Name = row.Text("name");
    body.Orbit = ReadOrbit(row);
    if (const auto diameter = row.OptionalNumber("diameter")) body.Radius = *diameter / 2;
    body.Albedo = row.OptionalNumber("albedo");
    std::string tag = body.Name;
    // The tag has no slash, so "C/1995 O1" becomes "C_1995 O1", while the name stays as it was.
    std::ranges::replace(tag, '/', '_');
    names.AddPublished(tag, "body", row.Text("id"));
    // Asked after the published names are added, so a name from either table counts. Without an
    // English one the body gets no tag.
    if (names.Has(tag)) body.L10nTag = tag;
    return body;
}

// Days since the first of January, in a year without a 29th of February.
int DayOfYear(const std::string& monthAndDay) {
    using namespace std::chrono;
    // The text is month and day with two digits for the month, as in "08-12", which gives 223;
    // "01-01" gives 0.
    const month_day day{month(static_cast<unsigned>(std::stoi(monthAndDay.substr(0, 2)))),
                        std::chrono::day(static_cast<unsigned>(std::stoi(monthAndDay.substr(3))))};
    // "02-29" is counted on into March and gives 59, the same as "03-01".
    constexpr year common(2023);
    return static_cast<int>((sys_days(common / day.month() / day.day()) - sys_days(common / January / 1)).count());
}

int Rating(int zhr) {
    return zhr >= 50 ? 3 : zhr >= 10 ? 2 : 1;
}

// The archive with its model in the 3D sky; all that have no name for one share another.
std::string ModelOf(const Data::Satellite& satellite) {
    static const std::map<int, std::string> kModels = {{20580, "Telescope"}, {25544, "Station"}, {48274, "ThreeHulls"}};
    if (satellite.Name.find("R/B") != std::string::npos) return "Stage";
    const auto found = kModels.find(satellite.Id);
    return found == kModels.end() ? "" : found->second;
}

}  // namespace

// The mission tables are read first, because whether a planet has missions is decided by finding
// its name among their bodies.
std::vector<Data::Planet> ReadPlanets(const std::string& published, Names& names) {
    std::set<std::string> visited;
    for (const char* table : {"missions/landings.tsv", "missions/orbiters.tsv"}) {
        for (const Published::Row& row : Published(Join(published, table))) visited.insert(row.Text("body"));
    }
    constexpr int earth = 3;
    std::vector<Data::Planet> planets;
    for (const Published::Row& row : Published(Join(published, "solar-system/bodies.tsv"))) {
        Data::Planet& planet = planets.emplace_back();
        planet.Id = row.Integer("id");
        planet.Name = planet.L10nTag = row.Text("name");
        if (const auto parent = row.OptionalNumber("parent")) planet.ParentId = static_cast<int>(*parent);
        planet.Radius = row.Number("radius");
        planet.Albedo = row.Number("albedo");
        planet.Selectable = planet.Id != earth;
        planet.HasMissions = visited.contains(planet.Name);
        planet.HasModel = false;
        names.AddPublished(planet.Name, "body", row.Text("id"));
    }
    return planets;
}

SmallBodies ReadSmallBodies(const std::string& published, Names& names) {
    SmallBodies bodies;
    for (const Published::Row& row : Published(Join(published, "small-bodies/elements.tsv"))) {
        const std::string kind = row.Text("kind");
        // Tested before AddBody, which would need the number.
        if (row.Text("id").empty()) continue;  // the application knows bodies by their numbers
        if (kind == "dwarf") {
            Data::Dwarf& dwarf = AddBody(bodies.dwarfs, row, names);
            // Replaces what AddBody read. A dwarf planet that is missing from kRadiusAndAlbedo
            // stops the run, so a new one needs an entry there.
            std::tie(dwarf.Radius, dwarf.Albedo) = kRadiusAndAlbedo.at(dwarf.Name);
        } else if (kind == "asteroid") {
            Data::Asteroid& asteroid = AddBody(bodies.asteroids, row, names);
            // The magnitude is only read when there is no diameter, so measured asteroids may lack
            // it.
            if (!asteroid.Radius) asteroid.Radius = RadiusByLight(asteroid, row.Number("magnitude_h"));
        } else {
            // Any other kind is taken for a comet.
            Data::Comet& comet = AddBody(bodies.comets, row, names);
            comet.AbsoluteMagnitude = row.Number("magnitude_h");
            comet.Slope = row.Number("slope");
            comet.ObservationJd = comet.Orbit->periapsisTime;
            // Comes last, as it needs the orbit, the magnitude and the slope. The result holds for
            // the day of perihelion, which is why that is the date of the observation above.
            comet.ComaMagnitude = MagnitudeAtPerihelion(comet);
        }
    }
    return bodies;
}

std::vector<Data::Satellite> ReadSatellites(const std::string& published, const Names& names) {
    std::map<std::string, double> magnitudes;  // by number, or by name for what flies many times
    for (const Published::Row& row : Published(Join(published, "satellites/magnitudes.tsv"))) {
        const std::string number = row.Text("number");
        magnitudes[number.empty() ? row.Text("name") : number] = row.Number("magnitude");
    }
    std::vector<Data::Satellite> satellites;
    for (const Published::Row& row : Published(Join(published, "satellites/elements.tsv"))) {
        Data::Satellite& satellite = satellites.emplace_back();
        satellite.Id = row.Integer("number");
        satellite.NoradId = row.Text("number");
        satellite.Name = row.Text("name");
        satellite.CosparId = row.Text("designation");
        satellite.Tle = {row.Text("line_1"), row.Text("line_2")};
        // The number is tried before the name, so a satellite's own magnitude wins over one for
        // its name. Numbers are compared as text and have to be written alike in both files.
        for (const std::string& key : {satellite.NoradId, satellite.Name}) {
            if (const auto found = magnitudes.find(key); found != magnitudes.end()) {
                satellite.IntrinsicMagnitude = found->second;
                break;
            }
        }
        satellite.Model = ModelOf(satellite);
        if (names.Has(satellite.NoradId)) satellite.L10nTag = satellite.NoradId;
    }
    return satellites;
}

std::vector<Data::MeteorShower> ReadShowers(const std::string& published, const Boundaries& boundaries,
                                            const FixedSky& sky, Names& names) {
    std::vector<Data::MeteorShower> showers;
    for (const Published::Row& row : Published(Join(published, "meteor-showers/showers.tsv"))) {
        Data::MeteorShower& shower = showers.emplace_back();
        shower.Id = row.Integer("number");
        shower.Name = shower.L10nTag = row.Text("name");
        // From degrees to hours: 48 becomes 3.2. The search in the boundaries below takes the
        // degrees as published.
        shower.Ra = row.Number("ra") / 15;
        shower.Dec = row.Number("dec");
        shower.ConstellationId = sky.constellationIds.at(boundaries.Find(row.Number("ra"), row.Number("dec")));
        shower.Speed = row.Number("speed");
        // A shower without a rate has 0 and so the lowest rating, 1.
        shower.Zhr = static_cast<int>(row.OptionalNumber("zhr").value_or(0));
        shower.Rating = Rating(shower.Zhr);
        shower.SolarLongitude = row.Number("solar_longitude");
        shower.StartDay = DayOfYear(row.Text("start"));
        // A shower over the new year ends on a smaller day than it starts: from "12-28" to "01-12"
        // is 361 to 11.
        shower.FinishDay = DayOfYear(row.Text("end"));
        shower.PeakDay = DayOfYear(row.Text("peak"));
        names.Add(shower.Name, shower.Name);
    }
    return showers;
}

}  // namespace Catalogue
