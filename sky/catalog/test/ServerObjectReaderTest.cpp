/*
 * Feeds JSON as the server sends it to the reader and compares the typed records that come out.
 * ParseSkyObject accepts an object with gaps, ParseWholeObject also demands a complete orbit where
 * the kind needs one, and the list, search, orbit and change readers handle many objects at once.
 * Throughout, a bad part is dropped alone where the rest still makes sense, and the whole is
 * refused where it does not.
 */
#include "common/foundation/basics/Json.h"
#include "sky/catalog/feeds/ServerObjectReader.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

namespace Tovu::Sky {
namespace {

using ServerObjectReader::ParseSkyObject;

// MA is text on purpose: numbers may come in quotes and are read all the same.
constexpr const char* orbit = R"({"JD": 2461000.5, "EC": 0.5, "QR": 1, "IN": 3, "OM": 4, "W": 5, "Tp": 6, "N": 0.7,
                                  "MA": "8", "TA": 9, "A": 2, "AD": 3, "PR": 1033.1})";

Json Node(std::string text) {
    // Puts the id directly behind the first brace. The comma after it means that the text needs at
    // least one member of its own.
    return RequireJson(text.replace(text.find('{') + 1, 0, "\"id\": 7, "));
}

// Demands a record of exactly type T. On failure it reports the text and returns an empty record,
// so the caller's comparison still runs and the test goes on.
template <class T>
T Parsed(const std::string& text) {
    const auto object = ParseSkyObject(Node(text));
    const T* record = object ? std::get_if<T>(&*object) : nullptr;
    EXPECT_TRUE(record) << text;
    return record ? *record : T();
}

TEST(ServerObjectReader, ReadsEveryKind) {
    // Starts with a comma and ends with the closing brace, so the texts it is added to leave their
    // object open.
    const std::string elements = ", \"quenvarElements\": " + std::string(orbit) + "}";
    const OrbitalElements expected{2461000.5, 0.5, 1, 3, 4, 5, 6, 0.7, 8, 9, 2, 3, 1033.1};

    Data::Star sirius{{7, "Sirius", "sirius"}, 6.75, -16.7, -1.46, 0.01, 2.64, "A1V", "2491", "48915", "32349"};
    sirius.Tycho2 = "5949-2777-1";
    // Constellations may be bare ids or objects with an id. "abc" and {} are passed over, which
    // leaves 3, 5 and 8.
    sirius.ConstellationIds = {3, 5, 8};
    EXPECT_EQ(Parsed<Data::Star>(R"({"__typename": "Star", "name": "Sirius", "l10nTag": "sirius", "ra": 6.75,
        "dec": "-16.7", "magnitude": -1.46, "bv": 0.01, "distance": 2.64, "spectralType": "A1V",
        "starCatalogs": {"HIP": "32349", "HR": "2491", "HD": "48915", "Tycho2": "5949-2777-1"},
        "constellations": [3, "abc", {"id": 5}, {}, {"id": "8"}]})"),
              sirius);

    Data::Constellation figure{{7}, 5.5, 3, 1, "Orion", 81, ConstellationType::Asterism, 0.4, 5.6, 4, 12};
    figure.Model = "hunter";
    // The star without an id is dropped, and so is the pair with an empty end, since a line needs
    // both its stars.
    figure.StarIds = {1, 2};
    figure.StarPairs = {{1, 2}};
    EXPECT_EQ(Parsed<Data::Constellation>(R"({"__typename": "Constellation", "constellationType": "Asterism",
        "ra": 5.5, "dec": 3, "magnitude": 1, "latinName": "Orion", "numberOfStars": 81, "imageScale": 0.4,
        "imageRa": 5.6, "imageDec": 4, "imageAngle": 12,
        "modelId": "hunter", "stars": [{"id": 1}, {"name": "x"}, {"id": 2}],
        "starPairs": [{"fromStar": {"id": 1}, "toStar": {}}, {"fromStar": {"id": 1}, "toStar": {"id": 2}}]})"),
              figure);

    EXPECT_EQ(Parsed<Data::MeteorShower>(R"({"__typename": "MeteorShower", "ra": 3.2, "dec": 58, "magnitude": 2,
        "constellation": {"id": 23}, "speed": 59, "rating": 5, "solarLongitude": 140, "zhr": 100,
        "startDay": 197, "finishDay": 235, "peakDay": 223})"),
              (Data::MeteorShower{{7}, 3.2, 58, 2, 23, 59, 5, 140, 100, 197, 235, 223}));

    EXPECT_EQ(Parsed<Data::Satellite>(R"({"__typename": "Satellite", "noradId": "25544", "cosparId": "1998-067A",
        "intrinsicMagnitude": -1.8, "modelId": "iss", "elements": {"tle1": "1 25544U", "tle2": "2 25544"}})"),
              (Data::Satellite{{7}, "25544", "1998-067A", -1.8, {}, "iss", Data::Tle{"1 25544U", "2 25544"}}));

    // Truth values are stricter than numbers: "selectable" comes as the text "true" and is not
    // taken, hence the first false.
    EXPECT_EQ(Parsed<Data::Planet>(R"({"__typename": "Planet", "parent": {"id": 5}, "radius": 69911, "albedo": 0.5,
        "selectable": "true", "hasMissions": true, "hasModel": false})"),
              (Data::Planet{{7}, 5, 69911, 0.5, false, true, false}));
    // A planet needs no more than its type and id. The other members keep their defaults.
    EXPECT_EQ(Parsed<Data::Planet>(R"({"__typename": "Planet"})"), Data::Planet{{7}});

    EXPECT_EQ(Parsed<Data::Dwarf>(R"({"__typename": "Dwarf", "radius": 470, "modelType": "Server")" + elements),
              (Data::Dwarf{{{7}, {expected}, 470, {}, SourceType::Server}}));
    EXPECT_EQ(Parsed<Data::Asteroid>(R"({"__typename": "Asteroid", "textureType": "Local")" + elements),
              (Data::Asteroid{{{7}, {expected}, {}, {}, {}, SourceType::Local}}));
    EXPECT_EQ(Parsed<Data::Comet>(R"({"__typename": "Comet", "observationJd": 2461000, "absoluteMagnitude": 5.5,
        "slopeParameter": 4, "angularComaDiameter": 0.1, "comaMagnitude": 8)" +
                                  elements),
              (Data::Comet{{{7}, {expected}}, 2461000, 5.5, 4, 0.1, 8}));

    Data::DeepSpace andromeda{{7}, 0.7, 41.3, 3.4, 778000, DeepSpaceType::Galaxy, 1, 190, 60, 35};
    // NGC is read from text, while "abc" for IC is no number and leaves that catalogue unset.
    andromeda.Catalogs.M = 31;
    andromeda.Catalogs.NGC = 224;
    EXPECT_EQ(Parsed<Data::DeepSpace>(R"({"__typename": "DeepSpace", "deepSpaceType": "Galaxy", "ra": 0.7,
        "dec": 41.3, "magnitude": 3.4, "distance": 778000, "constellation": {"id": 1}, "majorSize": 190,
        "minorSize": 60, "orientationAngle": 35, "deepSpaceCatalogs": {"M": 31, "NGC": "224", "IC": "abc"}})"),
              andromeda);
    // A magnitude of 1e300 counts as missing, so both texts give the same bare star.
    for (const char* text : {R"({"__typename": "Star"})", R"({"__typename": "Star", "magnitude": 1e300})"}) {
        EXPECT_EQ(Parsed<Data::Star>(text), Data::Star{{7}});
    }
}

TEST(ServerObjectReader, RefusesWhatIsNoObject) {
    // Type names must match in case too. A constellation or deep-space object also needs a known
    // kind of its own, unlike the bare star and planet above.
    for (const char* text :
         {R"({"__typename": "star"})", R"({"__typename": "Mission"})", R"({"__typename": 1})", R"({"name": "x"})",
          R"({"__typename": "Constellation"})", R"({"__typename": "Constellation", "constellationType": "Round"})",
          R"({"__typename": "DeepSpace"})"}) {
        EXPECT_FALSE(ParseSkyObject(Node(text))) << text;
    }
    // These skip Node, which would add a valid id. The last id is too large for a 32-bit int and
    // must be refused, not cut down to some other number.
    for (const char* text : {"[]", "null", R"({"__typename": "Star"})", R"({"__typename": "Star", "id": true})",
                             R"({"__typename": "Star", "id": 99999999999})"}) {
        EXPECT_FALSE(ParseSkyObject(RequireJson(text))) << text;
    }
}

TEST(ServerObjectReader, AnOrbitIsWholeOrNone) {
    Json elements = RequireJson(orbit);
    // One missing element makes the whole orbit void, and an empty second line does the same for
    // the satellite.
    elements.erase("PR");
    const Json comet{{"__typename", "Comet"}, {"id", 12}, {"quenvarElements", elements}};
    const Json satellite{{"__typename", "Satellite"}, {"id", 5}, {"elements", {{"tle1", "1"}, {"tle2", ""}}}};
    for (const Json& node : {comet, satellite}) {
        EXPECT_TRUE(ParseSkyObject(node));
        EXPECT_FALSE(ServerObjectReader::ParseWholeObject(node));
    }
    const Json star{{"__typename", "Star"}, {"id", 1}};
    const auto found = ServerObjectReader::ParseWholeObjects({star, nullptr, comet, star});
    ASSERT_TRUE(found && found->size() == 4);
    // Results keep the places of their nodes, with gaps for null and the comet, so a caller can
    // match them by index. A search result below drops the comet instead.
    EXPECT_TRUE((*found)[0] && !(*found)[1] && !(*found)[2] && (*found)[3]);
    EXPECT_EQ(ServerObjectReader::ParseSearchResult({{"bookmark", "b"}, {"nodes", {comet, star}}})->SkyObjects.size(),
              1u);

    // Has no type name; the list it stands in tells its kind.
    const Json good{{"id", 12}, {"quenvarElements", RequireJson(orbit)}};
    const auto update = ServerObjectReader::ParseOrbits(
        {{"satellites", nullptr}, {"dwarfs", {good}}, {"asteroids", 5}, {"comets", {good, comet, 1}}});
    EXPECT_FALSE(update->Satellites);
    // The dwarf and the good comet share the id 12 and both stay, because the key holds the type
    // as well. The broken entries and the 5 in place of a list cost nothing else.
    ASSERT_EQ(update->SmallBodies->size(), 2u);
    EXPECT_TRUE(update->SmallBodies->contains({SkyObjectType::Comet, 12}));
}

TEST(ServerObjectReader, ReadsPagesOfChanges) {
    const auto edge = [](const char* type, int id, bool removed) {
        return Json{{"cursor", std::to_string(id)}, {"removed", removed}, {"node", {{"__typename", type}, {"id", id}}}};
    };
    Json page{
        {"totalCount", 1200},
        {"offset", "500"},
        {"edges", {edge("Star", 1, false), edge("Comet", 12, true), edge("UFO", 3, true), edge("Star", 4, false)}}};
    // The unknown type is skipped, which leaves three changes. A removed object stays in the map
    // with an empty value, so that it can be told from one not mentioned.
    const auto read = ServerObjectReader::ParseChangesFeed(page);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->FeedCursor, "4");
    // An offset of 500 and four edges are still short of 1200.
    EXPECT_TRUE(read->HasMoreBehind());
    EXPECT_EQ(read->Content.size(), 3u);
    EXPECT_FALSE(read->Content.at({SkyObjectType::Comet, 12}));
    EXPECT_TRUE(read->Content.at({SkyObjectType::Star, 4}));

    page["edges"].back().erase("cursor");
    // The cursor comes from the last edge alone. Without one it is empty and does not fall back to
    // the edge before.
    EXPECT_EQ(ServerObjectReader::ParseChangesFeed(page)->FeedCursor, "");
    page.erase("offset");
    // Without an offset nobody could tell whether more follows, so the whole page is refused.
    EXPECT_FALSE(ServerObjectReader::ParseChangesFeed(page));
}

}  // namespace
}  // namespace Tovu::Sky
