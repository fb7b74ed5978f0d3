/*
 * Compares the texts shown for sky objects with known figures, and checks how gaps, names and
 * debug output are handled. Most tests go through Value, which takes an object key, a figure key
 * and a date and returns the finished text. Tests that need another place or a hand-made object
 * call GetValueForKey themselves with a navigator. Own records are put in before the first Value,
 * and Value is called before objects or info are touched directly, even where its result is
 * dropped.
 */
#include <map>
#include <regex>

#include "astronomy/mechanics/bodies/StationaryBodyMath.h"
#include "common/foundation/texts/Localization.h"
#include "sky/info/DebugISkyObjectsInfoProvider.h"
#include "sky/info/FiguresKeys.h"
#include "sky/info/InfoSolarObject.h"
#include "sky/info/test/InfoFixture.h"
#include "sky/model/bodies/MissionSolarObject.h"
#include "sky/model/satellites/Convert.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky {
namespace {

using enum SkyObjectType;
using Astronomy::AstroDate;

class ObjectValues : public InfoTest {
protected:
    // Of keys that end up in front of people.
    static bool IsRawKey(const std::string& text) {
        // Matches the whole text, in three forms: starting with "name_", ending in "_TITLE", or
        // starting with capitals joined by underscores. "PHASE_NAME" is caught, "M42" and "Full
        // moon" are not, and neither is a key in the middle of a sentence.
        static const std::regex key("name_.*|.*_TITLE|[A-Z]+(_[A-Z0-9]+)+.*");
        return std::regex_match(text, key);
    }
};

// By almanacs and catalogues.
TEST_F(ObjectValues, AreThePublishedOnes) {
    // The last date is the second Sunday of March, when the clocks in Denver go forward, so that
    // day has only 23 hours.
    const AstroDate jupiterOpposition(2026, 1, 10, 9, 0, 0, {}), saturnOpposition(2025, 9, 21, 6, 0, 0, {}),
        marsNearest(2025, 1, 12, 14, 0, 0, {}), venusElongation(2025, 1, 10, 5, 0, 0, {}),
        fullMoon(2026, 1, 3, 10, 0, 0, {}),
        shortDay(2034, 3, 12, *AstronomyTimeZoneInfo::FindSystemTimeZoneById("America/Denver"));
    // Texts are compared exactly, so rounding, separators and units count too: 2.64 pc times 3.26
    // has to appear as 8.6 ly. The Moon is still called full twelve hours after the given date, so
    // the name covers more than the instant. Rows with an empty date hold figures that need no
    // particular day.
    const struct {
        SkyObjectKey object;
        const char* key;
        AstroDate date;
        const char* text;
    } values[] = {
        {{Planet, 5}, "DISTANCE_FROM_EARTH", jupiterOpposition, "4.23 AU"},
        {{Planet, 5}, "VISUAL_MAGNITUDE", jupiterOpposition, "-2.7"},
        {{Planet, 6}, "DISTANCE_FROM_EARTH", saturnOpposition, "8.55 AU"},
        {{Planet, 6}, "VISUAL_MAGNITUDE", saturnOpposition, "0.6"},
        {{Planet, 4}, "DISTANCE_FROM_EARTH", marsNearest, "0.64 AU"},
        {{Planet, 4}, "VISUAL_MAGNITUDE", marsNearest, "-1.4"},
        {{Planet, 2}, "ILLUMINATION", venusElongation, "51%"},
        {{Planet, 31}, "ILLUMINATION", fullMoon, "100%"},
        {{Planet, 31}, "PHASE_NAME", fullMoon, "Full moon"},
        {{Planet, 31}, "PHASE_NAME", fullMoon.AddHours(12), "Full moon"},
        {{Planet, 31}, "PHASE_NAME", shortDay, "Waning gibbous"},
        {{Star, 32262}, "RA", {}, "6h 45m 08.92s"},
        {{Star, 32262}, "DISTANCE_FROM_SUN", {}, "2.64 pc / 8.6 ly"},
        {{DeepSpace, 31}, "DISTANCE_FROM_SUN", {}, "779 kpc / 2,540,000 ly"},
        {{DeepSpace, 1}, "DSO_TYPE", {}, "Supernova remnant"},
        {{Comet, 1000036}, "PERIOD", {}, "75.51 years"},
        {{Asteroid, 2000004}, "PERIOD", {}, "3.63 years"},
        {{Dwarf, 2000001}, "RADIUS", {}, "470 km"},
        {{MeteorShower, 4}, "METEOR_PEAK", fullMoon, "Dec 14"},
        {{MeteorShower, 4}, "METEOR_END", fullMoon, "Dec 20"},
        {{MeteorShower, 4}, "METEOR_ZHR", {}, "120"},
        {{Planet, 0}, "APPARENT_DIAMETER", fullMoon, "0° 32' 31.0\""},
        {{Planet, 2}, "ELONGATION", venusElongation, "+47° 09' 56.2\""},
        {{Planet, 6}, "APPARENT_DIAMETER_WITH_RINGS", saturnOpposition, "0° 00' 45.3\""},
        {{Constellation, 46}, "CONSTELLATION_LATIN_NAME", {}, "Orion"},
    };
    for (const auto& [object, key, date, text] : values) EXPECT_EQ(Value(object, key, date), text) << key;
}

// A spectrum tells the temperature, and so does the colour: whoever mixes up two stars gets one of each.
TEST_F(ObjectValues, HaveSpectraOfTheColourOfTheirStar) {
    // From blue to red, with what dust and the size of a giant add.
    const std::map<char, std::pair<double, double>> colours = {
        {'O', {-0.4, 0.5}}, {'B', {-0.4, 0.4}}, {'A', {-0.2, 0.6}}, {'F', {0.1, 0.9}},
        {'G', {0.4, 1.4}},  {'K', {0.6, 1.9}},  {'M', {1.1, 3}}};
    for (const auto& star : records->GetAll<Data::Star>()) {
        // A star without a spectral type yields a zero character here, which isn't in the map, so
        // it is skipped.
        const auto colour = colours.find(star->SpectralType.substr(0, 1)[0]);
        // Larger magnitudes are fainter: only stars of magnitude 4 or brighter are checked, and
        // only those whose class has a range above.
        if (star->Magnitude > 4 || colour == colours.end()) continue;
        // The ranges overlap, so only gross mix-ups show: a white star of colour 0.0 listed as
        // class M falls below 1.1 and fails.
        EXPECT_GE(star->Bv, colour->second.first) << star->L10nTag << " " << star->SpectralType;
        EXPECT_LE(star->Bv, colour->second.second) << star->L10nTag << " " << star->SpectralType;
    }
}

TEST_F(ObjectValues, OfTheMoonStayWithinItsPath) {
    // 29 days are longer than one orbit of about 27.3 days, so both the nearest and the farthest
    // point are passed.
    for (int day = 1; day < 30; ++day) {
        std::string km = Value({Planet, 31}, "DISTANCE_FROM_EARTH", AstroDate(2026, 3, day, {}));
        EXPECT_TRUE(km.ends_with(" km"));
        // std::stod stops at a comma and would read "384,400 km" as 384. The unit at the end does
        // no harm.
        std::erase(km, ',');
        EXPECT_GT(std::stod(km), 350000);  // from the ground, up to an Earth's radius nearer than from its centre
        // The Moon's centre gets about 406,700 km from the Earth's; with an Earth's radius of
        // 6,378 km added, that is some 413,100.
        EXPECT_LT(std::stod(km), 413500);
    }
    EXPECT_TRUE(Value({Planet, 31}, "DISTANCE_FROM_EARTH_IMP").ends_with(" mi"));
}

// From the new moon of 19 March 2026, 1:23 UTC.
TEST_F(ObjectValues, OfTheMoonsPhaseAreTheAlmanacs) {
    const struct {
        AstroDate date;
        double age, phaseAngle;
    } cases[] = {{{2026, 3, 29, 10, 0, 0, {}}, 10.36, 43}, {{2026, 4, 2, 2, 12, 0, {}}, 14.03, 0}};
    // From the new moon to 29 March, 10:00, it is 10 days, 8 hours and 37 minutes, or 10.36 days;
    // to 2 April, 2:12, it is 14.03. The tolerance of 0.06 days is close to an hour and a half.
    // The phase angle is near 0 at full moon, but seldom exactly, as the Moon passes above or
    // below the Earth's shadow.
    for (const auto& [date, age, phaseAngle] : cases) {
        EXPECT_NEAR(std::stod(Value({Planet, 31}, "MOON_AGE", date)), age, 0.06);
        EXPECT_NEAR(std::stod(Value({Planet, 31}, "PHASE_ANGLE", date)), phaseAngle, 5);
    }
}

TEST_F(ObjectValues, TellTheUnknownFromWhatDoesNotApply) {
    Data::Star star;
    // The same id serves all three records, because a key also holds the type. What isn't set here
    // keeps its default, and the rows below expect that to read as unknown or empty.
    star.Id = 900001;
    Put(star);
    Data::DeepSpace nebula;
    nebula.Id = 900001;
    nebula.Magnitude = Data::DeepSpace::UnknownMagnitude;
    Put(nebula);
    Data::Asteroid asteroid;
    asteroid.Id = 900001;
    Put(asteroid);
    // A dash and an empty text are different answers. Venus has "0" satellites, a known number,
    // while planet 52 has "-". Jupiter gets an empty text for a diameter with rings, where Saturn
    // has a figure. A key that doesn't exist also gives an empty text and no exception.
    const struct {
        SkyObjectKey object;
        const char* key;
        const char* text;
    } values[] = {{{Star, star.Id}, "DISTANCE_FROM_SUN", "-"},
                  {{Star, star.Id}, "ABSOLUTE_MAGNITUDE", "-"},
                  {{Star, star.Id}, "CONSTELLATION", ""},
                  {{DeepSpace, nebula.Id}, "DISTANCE_FROM_SUN", ""},
                  {{DeepSpace, nebula.Id}, "VISUAL_MAGNITUDE", "-"},
                  {{Planet, 0}, "DISTANCE_FROM_SUN", "-"},
                  {{Planet, 2}, "SATELLITES", "0"},
                  {{Planet, 52}, "SATELLITES", "-"},
                  {{Planet, 5}, "APPARENT_DIAMETER_WITH_RINGS", ""},
                  {{Asteroid, asteroid.Id}, "ALBEDO", "-"},
                  {{Comet, 1000036}, "RADIUS", "-"},
                  {{MeteorShower, 4}, "VISUAL_MAGNITUDE", ""},
                  {{Planet, 4}, "NOTHING", ""}};
    for (const auto& [object, key, text] : values) EXPECT_EQ(Value(object, key), text) << key;
    // The wrong object at hand is a mistake of the caller.
    const PlanetNavigator greenwich(objects->Earth(), LocationService::Location(51.4779, 0, 0));
    const auto& orion = *objects->SkyObject(Constellation, 46);
    // The key names Mars but the object is Orion, so the cast by reference throws instead of
    // producing a text for the wrong object.
    EXPECT_THROW(info->GetValueForKey({Planet, 4}, "RISE", {}, orion, *objects->Sun(), greenwich), std::bad_cast);
}

// By the almanac at 8:06 and 16:02; far north the Sun stays down.
TEST_F(ObjectValues, RisesAndSetsBelongToTheDay) {
    // The last digit is left open: "8:0" accepts 8:00 to 8:09.
    EXPECT_TRUE(Value({Planet, 0}, "RISE", AstroDate(2026, 1, 1, {})).starts_with("8:0"));
    EXPECT_TRUE(Value({Planet, 0}, "SET", AstroDate(2026, 1, 1, {})).starts_with("16:0"));
    const PlanetNavigator pole(objects->Earth(), LocationService::Location(85, 0, 0));
    const auto& sun = *objects->Sun();
    // The Sun is passed twice, once as the object asked about and once as the Sun of the
    // calculation. Without a sunrise on that day the text is a dash.
    EXPECT_EQ(info->GetValueForKey({Planet, 0}, "RISE", AstroDate(2026, 1, 1, {}), sun, sun, pole), "-");
}

// Whatever there is in the catalogue, in English.
TEST_F(ObjectValues, AndNamesAreNeverKeys) {
    Value({Planet, 0}, "RA");
    // The only object that may come without a localized type, see the check below.
    const SkyObjectKey pluto{Planet, 9};  // with its moon
    const auto check = [&](const std::string& text) { EXPECT_FALSE(IsRawKey(text)) << text; };
    const auto checkAll = [&]<class Record>(const std::vector<std::shared_ptr<const Record>>& all) {
        // An empty catalogue would pass every check in the loop, so it counts as a failure.
        EXPECT_FALSE(all.empty());
        for (const auto& record : all) {
            const SkyObjectKey key{Record::Type, record->Id};
            // Some clusters are in none of the catalogues that we name.
            const bool isKnown = Record::Type != DeepSpace || !info->GetSpecialNames(key).empty();
            // Works in both directions: a known object must have a title, and a cluster without
            // special names must have none.
            EXPECT_EQ(!info->GetTitle(key).empty(), isKnown) << record->Id;
            for (const auto& text : {info->GetTitle(key), info->GetShortTitle(key), info->GetComment(key)}) check(text);
            EXPECT_FALSE(info->GetLocalizedTypes(key).empty() && key != pluto) << record->Name;
            for (const auto& text : info->GetLocalizedTypes(key)) check(text);
            for (const auto& text : info->GetAlternativeNames(key)) check(text);
        }
        const SkyObjectKey first{Record::Type, all.front()->Id};
        // The keys depend on the kind of object, so the first record stands for its whole
        // catalogue.
        const auto keys = FiguresKeys(info->GetFiguresKind(first));
        EXPECT_FALSE(keys.empty());
        for (const std::string_view key : keys) {
            const std::string tag = std::string(key) + "_TAG_NAME";
            // Getting the tag itself back counts as a missing translation.
            EXPECT_NE(Localization::Localize(tag, "infotags"), tag);
            // For satellites only the names and the tags are checked, not the values.
            if (Record::Type != Satellite) check(Value(first, std::string(key)));
        }
    };
    checkAll(records->GetAll<Data::Star>());
    checkAll(records->GetAll<Data::Planet>());
    checkAll(records->GetAll<Data::Constellation>());
    checkAll(records->GetAll<Data::DeepSpace>());
    checkAll(records->GetAll<Data::MeteorShower>());
    checkAll(records->GetAll<Data::Satellite>());
    checkAll(records->GetAll<Data::Asteroid>());
    checkAll(records->GetAll<Data::Dwarf>());
    checkAll(records->GetAll<Data::Comet>());
}

TEST_F(ObjectValues, SpacecraftTellWhatTheyStandOver) {
    Value({Planet, 0}, "RA");
    const PlanetNavigator greenwich(objects->Earth(), LocationService::Location(51.4779, 0, 0));
    const auto& sun = *objects->Sun();
    const auto mars = std::dynamic_pointer_cast<SolarObject>(objects->SkyObject(Planet, 4));
    // South is negative here, and 1.01 radii puts the rover 1% of the planet's radius above the
    // ground. So -4.59 reads 4° 35' 24"S (0.59 of a degree is 35.4 minutes), 137.44 reads 137° 26'
    // 24"E, and the height is a hundredth of 3,389 km.
    const auto place = std::make_shared<Astronomy::StationaryBodyMath>(mars->Orbits().front().bodyMath, -4.59, 137.44,
                                                                       1.01 * mars->Radius());
    const MissionSolarObject rover(
        1, "Rover", SolarOrbit("Rover", mars, place, false, 1, SolarOrbit::OrbitType::Stationary), 10, false);
    const AstroDate date(2026, 5, 8, {});
    // The rover isn't in the catalogue, so the figures are asked of InfoMission directly and not
    // through info.
    const InfoMission mission(Mission, {});
    const auto ofRover = [&](const char* key) { return mission.GetValueForKey(key, {date, rover, sun, greenwich}); };
    EXPECT_EQ(ofRover("LAT"), "4° 35' 24\"S");
    EXPECT_EQ(ofRover("LON"), "137° 26' 24\"E");
    EXPECT_EQ(ofRover("ELEV"), "33.89 km");

    // The space station never leaves its latitudes. Nobody knows where it is years later.
    const SkyObjectKey key{SkyObjectType::Satellite, 25544};
    const auto iss = Data::Convert(*records->Get<Data::Satellite>(key.second), objects->Earth(), 10);
    const auto latitude = [&](const AstroDate& at) {
        return info->GetValueForKey(key, "LAT", at, *iss, sun, greenwich);
    };
    int north = 0;
    for (int hour = 0; hour < 24; ++hour) {
        const std::string text = latitude(AstroDate(2026, 5, 8, hour, 0, 0, {}));
        // The orbit is tilted by about 51.6 degrees. Only the leading whole degrees are read, and
        // as the hemisphere is a letter and not a sign, one bound serves north and south.
        EXPECT_LT(std::stod(text), 52);
        north += text.ends_with("N");
    }
    // The station spends about half its time north of the equator; 8 to 16 of the 24 samples are
    // accepted, since hourly steps don't hit the orbit evenly.
    EXPECT_NEAR(north, 12, 4);
    EXPECT_EQ(latitude(AstroDate(2029, 5, 8, {})), "-");
}

TEST_F(ObjectValues, CanBePrinted) {
    Value({Planet, 0}, "RA");
    Initializer::ServiceInitializer::RegisterInstance<BaseObjects>(Initializer::ServiceRef(objects));
    const PlanetNavigator greenwich(objects->Earth(), LocationService::Location(51.4779, 0, 0));
    // Counted after the setup, so that lines logged by the setup don't matter.
    const std::size_t before = log_.Lines().size();
    // Without a navigator nothing may be printed, and nothing may fail.
    DebugISkyObjectsInfoProvider::PrintDebugLogs(info.get(), {}, nullptr);
    EXPECT_EQ(log_.Lines().size(), before);
    DebugISkyObjectsInfoProvider::PrintDebugLogs(info.get(), {}, &greenwich);
    const auto lines = log_.Lines();
    // Whole lines are compared, prefix included, and each has to occur at least once; the rest of
    // the output is left open.
    for (const char* line : {"title: Sirius", "globalDeepSpaceObjectType: Other", "isMoon: True", "tags: NULL",
                             "GetValueForKey: SPECTRAL_CLASS: A0m"}) {
        EXPECT_TRUE(std::ranges::count(lines, std::string("SkyObjectsInfoProvider.PrintObject: ") + line)) << line;
    }
}

}  // namespace
}  // namespace Tovu::Sky
