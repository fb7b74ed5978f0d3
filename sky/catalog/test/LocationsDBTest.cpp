/*
 * Runs the place database on the list that ships with the application, in a temporary folder of
 * its own for each test. LocationsDB reads either the shipped file or a copy of it in that folder,
 * and the copy is what updates change. A file ending in ".version" beside the copy tells whether
 * it still belongs to what ships. Tests play a new start of the application with Restart, which
 * drops the globals and keeps the files, and then look at results, files and log lines to see when
 * a copy was made, kept or replaced.
 */
#include "sky/catalog/places/LocationsDB.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <thread>

#include "common/foundation/startup/Versions.h"
#include "common/foundation/test/LogCapture.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/catalog/places/LocationSearch.h"
#include "sky/catalog/sqlite/ShippedDatabase.h"
#include "sky/catalog/sqlite/TableQuery.h"

namespace Tovu::Sky {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using LocationService::Location;

// A device on which the application has just been installed.
class Shipped : public testing::Test {
protected:
    Shipped() { Restart("1.0"); }
    // This body runs before the members are destroyed, so the globals are gone while their folder
    // still exists.
    ~Shipped() override { Engine::ResetGlobals(); }

    // Folders and version are lost with the other globals and have to be set again before a
    // database is opened. The text must be one that Version::Parse accepts, as its result is used
    // at once.
    void Restart(std::string_view version) {
        Engine::ResetGlobals();
        Global<Engine::Folders>().KeepAllIn(folder.Path());
        Global<Versions>().version = *Version::Parse(version);
    }

    // Members are made in this order: the path of the copy is built from the folder, and the log
    // already listens when the constructor calls Restart.
    Engine::TemporaryFolder folder;
    const std::string copy = folder / "locations.sqlite";
    LogCapture log;
};

TEST_F(Shipped, PlacesHaveNamesAndAnOrderInEveryLanguage) {
    struct Case {
        const char* language;
        std::vector<std::string> inThisOrder;
    };
    // Accents and capitals do not come last, kanji and hanzi have the order of each country's dictionaries.
    const Case cases[] = {
        {"en", {"Aachen", "Ābādān", "Kyiv", "Zurich"}},
        {"de_AT", {"Koblenz", "Köln", "Kopenhagen", "München", "Münster", "Peking"}},
        {"es", {"Ámsterdam", "Berlín", "Londres", "Múnich"}},
        {"fr", {"Édimbourg", "Genève", "Londres", "Zurich"}},
        {"it", {"Berlino", "Londra", "Monaco di Baviera"}},
        {"nl", {"Berlijn", "Londen", "Parijs"}},
        {"pt_BR", {"Berlim", "Londres", "Munique"}},
        {"ru", {"Берлин", "Лондон", "Москва", "Zitong"}},
        {"ja", {"カイロ", "シンガポール", "ベルリン", "ロンドン"}},
        {"ko", {"런던", "베를린", "카이로"}},
        {"zh_CN", {"北京", "伦敦", "上海"}},  // běijīng, lúndūn, shànghǎi
        {"zh_HK", {"上海", "北京", "倫敦"}},  // 3, 5 and 10 strokes
    };
    LocationsDB places;
    for (const Case& c : cases) {
        const std::vector<Location> list = places.GetLocations(c.language);
        // The number is the same in each language, so a place without a translation is not left
        // out. Zitong in the Russian list is one that appears in Latin letters, behind the
        // Cyrillic names.
        EXPECT_EQ(list.size(), 123991u);
        EXPECT_TRUE(std::ranges::none_of(list, &std::string::empty, &Location::Name)) << c.language;
        auto at = list.begin();
        for (const std::string& name : c.inThisOrder) {
            // Each search goes on from the last hit, so the names need the right order but may
            // have others between them. After a name that is not found, the rest of that language
            // fails too, since the search then starts at the end.
            at = std::find_if(at, list.end(), [&](const Location& place) { return place.Name == name; });
            EXPECT_NE(at, list.end()) << c.language << ": " << name;
        }
    }
    const std::vector<Location> list = places.GetLocations();
    EXPECT_EQ(std::ranges::find(list, "London", &Location::Name)->Country, "GB") << "the largest one comes first";
    EXPECT_TRUE(log.Errors().empty());
}

TEST_F(Shipped, WhoeverLooksForACityFindsItFirst) {
    // The names come in German while the typed texts are in many languages, so most rows need more
    // than the displayed name to succeed.
    const std::vector<Location> places = LocationsDB().GetLocations("de");
    const LocationSearch search(places);
    for (const auto& [text, name, country] : std::initializer_list<std::array<const char*, 3>>{
             {"Rome", "Rom", "IT"},
             {"San Francisco", "San Francisco", "US"},
             {"Victoria", "Victoria", "HK"},
             {"münchen", "München", "DE"},
             {"lond", "London", "GB"},
             {"funabashi", "Funabashi", "JP"},  // nobody counted its people
             {"平遥", "Pingyao", "CN"},         // by its county, not by the town "古陶"
             {"臺北", "Taipeh", "TW"},          // which the list writes "台北"
             {"札幌市", "Sapporo", "JP"},
             {"용인시", "Yongin", "KR"},
             {"都江堰", "Dujiangyan", "CN"},
             {"镇远县", "Zhenyuan", "CN"},
             {"乾县", "Qianxian", "CN"},
             {"盘锦", "Panjin", "CN"},
             {"軽井沢町", "Karuizawa", "JP"},
             {"屋久島", "Yakushima", "JP"},
             {"白川郷", "Shirakawa-gō", "JP"},
             {"新北", "New Taipei", "TW"},
             {"金門", "Kinmen", "TW"},
             {"墾丁", "Kenting", "TW"},
             {"綠島鄉", "Green Island", "TW"},
             {"三郷", "Misato", "JP"},  // the city near Tokyo, not a small town
             {"俱知安", "Kutchan", "JP"},
             {"bad ", "Bad Salzuflen", "DE"},  // not Badalona
             {"Venezia", "Venedig", "IT"},
             {"København", "Kopenhagen", "DK"},  // as people there call it
             {"Praha", "Prag", "CZ"},
             {"Galway", "Galway", "IE"},
         }) {
        // An empty answer makes at() throw and fails the test, where an index would read past the
        // end.
        const Location& found = places.at(search.Find(text).at(0));
        EXPECT_EQ(found.Name + found.Country, std::string(name) + country) << text;
    }
    // Without a text there is nothing to rank by: the positions rise, which is the order of the
    // list itself, and their number is the constant LocationSearch::Unasked.
    const std::vector<std::size_t> all = search.Find("");
    EXPECT_EQ(all.size(), LocationSearch::Unasked);
    EXPECT_TRUE(std::ranges::is_sorted(all));
    EXPECT_TRUE(std::ranges::any_of(all, [&](std::size_t i) { return places[i].Name == "Funchal"; }));
}

TEST_F(Shipped, FindsAPlaceByItsId) {
    constexpr int munich = 2867714;
    LocationsDB places;
    const std::optional<Location> place = places.GetLocation(munich, "de");
    ASSERT_TRUE(place);
    EXPECT_EQ(place->Name, "München");
    EXPECT_EQ(place->TimeZone, "Europe/Berlin");
    EXPECT_EQ(place->Country, "DE");
    EXPECT_EQ(place->type, Location::Type::User);
    EXPECT_NEAR(place->Latitude, 48.137, 0.01);
    EXPECT_NEAR(place->Longitude, 11.575, 0.01);
    EXPECT_NEAR(place->Altitude, 520, 10);
    // Whatever the language, it is the same place.
    EXPECT_EQ(places.GetLocation(munich), place);
    // The two places compared equal above although one is called "München" and the other "Munich",
    // so equality does not look at the name.
    EXPECT_EQ(places.GetLocation(munich)->Name, "Munich");
    EXPECT_EQ(places.GetLocation(-1), std::nullopt);
    EXPECT_EQ(places.GetLocation(-1, "ja"), std::nullopt);
}

TEST_F(Shipped, KnowsNoOtherLanguages) {
    LocationsDB places;
    // "id" is Indonesian, and a column of the tables.
    for (const char* language : {"id", "xx", "", "; "}) {
        EXPECT_TRUE(places.GetLocations(language).empty());
        EXPECT_EQ(places.GetLocation(2867714, language), std::nullopt);
    }
    // Eight calls were refused, two for each of the four texts, but they leave only four errors.
    EXPECT_EQ(log.Errors().size(), 4u);

    LocationTranslations names;
    names.Set("pt", "Munique");
    // Setting an English name has no effect here, and reading it gives an empty text. The name
    // used without a language is a field of the Location itself.
    names.Set("en", "Munich");
    EXPECT_EQ(names.Get("pt"), "Munique");
    EXPECT_EQ(names.Get("en"), "");
}

TEST_F(Shipped, ChangedPlacesLastUntilTheNextVersion) {
    Location island(7, "New Island", "new island", "Etc/GMT+2", "XX", 1.5, -30, 12);
    LocationTranslations names{7};
    names.Set("de", "Neue Insel");
    LocationTranslationsSortIds positions{7};
    // A position below those of the shipped places puts the island at the head of the German list,
    // where at(0) expects it.
    positions.Set("de", -1);
    {
        // This database ends with the block, before Restart takes away the globals. The place is
        // written first, then its name and then its position: until the German name exists, a
        // question in German finds nothing.
        LocationsDB places;
        EXPECT_TRUE(places.UpdateLocation(island));
        EXPECT_EQ(places.GetLocation(7), island);
        EXPECT_EQ(places.GetLocation(7, "de"), std::nullopt);  // it has no name there yet
        EXPECT_TRUE(places.UpdateLocationTranslations(names));
        EXPECT_TRUE(places.UpdateLocationTranslationsSortIds(positions));
        EXPECT_EQ(places.GetLocations("de").at(0).Name, "Neue Insel");
    }
    Restart("1.0");
    // The version is unchanged, so the copy with the island in it is kept.
    EXPECT_TRUE(LocationsDB().GetLocation(7));

    // The place list may open long after the new version's first run.
    Restart("1.1");
    EXPECT_TRUE(Global<Versions>().IsNewVersionLaunch());
    // No place list was opened in the first run of 1.1, so the copy made by 1.0 is still there in
    // this second run, where IsNewVersionLaunch is already false. The island has to vanish all the
    // same, which means that this flag cannot decide whether a copy is outdated.
    Restart("1.1");
    EXPECT_FALSE(Global<Versions>().IsNewVersionLaunch());
    EXPECT_FALSE(LocationsDB().GetLocation(7));
}

TEST_F(Shipped, WhatShipsMayChangeBeforeTheVersionDoes) {
    ASSERT_TRUE(Files::MakeFolder(folder / "resources/catalogs"));
    const std::string shipped = folder / "resources/catalogs/table.sqlite";
    Global<Engine::Folders>().SetBuiltInResources(folder / "resources");
    for (const int day : {1, 2}) {
        // Both passes add a table to the same shipped file, which then has one table on day 1 and
        // two on day 2. The connection is closed at the end of the statement, before the file is
        // copied.
        SQLite::SQLiteConnection(shipped).Execute("CREATE TABLE day" + std::to_string(day) + " (id)");
        // The two passes may follow each other faster than file times can show, so the times are
        // set a day apart.
        ASSERT_TRUE(Files::SetLastWriteTime(shipped, Engine::Clock::TimePoint(std::chrono::days(day))));
        ShippedDatabase copied("Test", "table");
        // The version is 1.0 in both passes. An old copy kept in the second would still count one
        // table instead of two.
        EXPECT_EQ(copied.Get().ExecuteScalar<int>("SELECT count(*) FROM sqlite_master"), day);
    }
}

TEST_F(Shipped, OnePlaceIsFoundWithoutWaitingForACopy) {
    constexpr int munich = 2867714;
    LocationsDB places;
    EXPECT_EQ(places.GetLocation(munich, "de")->Name, "München");
    // A single place was read straight from what ships. Only the update below needs a file that
    // can be changed, and makes the copy.
    EXPECT_FALSE(Files::Exists(copy));
    EXPECT_TRUE(places.UpdateLocation(Location(munich, "Minga", "minga", "", "DE", 48, 11.5, 520)));
    EXPECT_EQ(places.GetLocation(munich)->Name, "Minga") << "there is a copy now";

    // Whether it is whole, as after the return of a backup, is found out when all of it is needed.
    Restart("1.0");
    // A different write time casts doubt on the copy. Looking up one place still uses it and
    // leaves the mark as it is, while reading the whole list checks the copy and writes a new
    // mark.
    ASSERT_TRUE(Files::SetLastWriteTime(copy, Engine::Clock::TimePoint(std::chrono::days(1))));
    const auto mark = Files::Read(copy + ".version");
    EXPECT_EQ(LocationsDB().GetLocation(munich)->Name, "Minga");
    EXPECT_EQ(Files::Read(copy + ".version"), mark);
    LocationsDB().GetLocations();
    EXPECT_NE(Files::Read(copy + ".version"), mark);

    Restart("1.1");
    const auto time = Files::LastWriteTime(copy);
    // For one place an outdated copy is passed over and the shipped file is read. The unchanged
    // write time shows that nothing was copied for it.
    EXPECT_EQ(LocationsDB().GetLocation(munich)->Name, "Munich") << "as the new version has it";
    EXPECT_EQ(Files::LastWriteTime(copy), time);
}

TEST_F(Shipped, ADamagedCopyIsReplaced) {
    EXPECT_EQ(LocationsDB().GetLocations().size(), 123991u);
    const std::string whole = *Files::Read(copy);
    std::string holed = whole;
    // As many bytes are put in as are taken out, so the size and the beginning of the file stay
    // right and only its contents can give the damage away.
    holed.replace(20000, 4000, std::string(4000, 'x'));
    for (const std::string& damaged : {whole.substr(0, 100000), std::string(), std::string("no database"), holed}) {
        // The time is read before the damage, so that it can be put back below. Each kind of
        // damage is met three times: with a new write time, with this earlier one, and by a search
        // for a single place.
        const auto time = Files::LastWriteTime(copy);
        ASSERT_TRUE(Files::Write(copy, damaged));
        EXPECT_EQ(LocationsDB().GetLocations().size(), 123991u) << damaged.size();
        // A disk that fails leaves the time as it was.
        ASSERT_TRUE(Files::Write(copy, damaged) && Files::SetLastWriteTime(copy, *time));
        EXPECT_EQ(LocationsDB().GetLocations().size(), 123991u) << damaged.size();
        ASSERT_TRUE(Files::Write(copy, damaged));
        EXPECT_TRUE(LocationsDB().GetLocation(2867714)) << damaged.size();
    }
}

TEST_F(Shipped, ACopyOfAnEarlyVersionIsReplaced) {
    SQLite::SQLiteConnection old(copy);
    old.Execute("PRAGMA synchronous = OFF");
    old.Execute("CREATE TABLE old (id)");
    old.BeginTransaction();
    old.Execute("INSERT INTO old VALUES (1)");
    // The journal is read while the transaction is open, because Rollback removes it. Put back
    // afterwards, it is what a crash would leave: SQLite could play it into whatever database lies
    // beside it, so a fresh copy must not inherit it.
    const std::string unfinished = Files::Read(copy + "-journal").value_or("");
    old.Rollback();
    ASSERT_TRUE(!unfinished.empty() && Files::Write(copy + "-journal", unfinished));
    EXPECT_EQ(LocationsDB().GetLocations().size(), 123991u);
    // This one line is the whole log, so the old file was replaced at the first attempt and
    // without an error.
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"SQLiteLocationsDB: DB is copied from bundle. "});
}

TEST_F(Shipped, AnInterruptedCopyBeginsAgain) {
    ASSERT_TRUE(Files::Write(copy, "old"));
    // A folder takes the name under which the new copy would be written. The old file must survive
    // the failure, and the list is then read from the shipped file, which cannot be updated.
    ASSERT_TRUE(Files::MakeFolder(copy + ".new"));  // nothing can be written there now
    LocationsDB places;
    EXPECT_EQ(places.GetLocations().size(), 123991u) << "what ships can be read";
    EXPECT_FALSE(places.UpdateLocation(Location(7, "New Island", "", "", "XX", 0, 0, 0))) << "and not be changed";
    EXPECT_EQ(Files::Read(copy), "old");
    EXPECT_EQ(log.Errors().size(), 2u);

    ASSERT_TRUE(Files::DeleteFolder(copy + ".new"));
    // A new LocationsDB tries the copy again, now that the folder is out of its way.
    EXPECT_TRUE(LocationsDB().UpdateLocation(Location(7, "New Island", "", "", "XX", 0, 0, 0)));
    EXPECT_NE(Files::Read(copy), "old");
}

TEST_F(Shipped, TwoThreadsMakeOneCopy) {
    // Each thread has its own ShippedDatabase for the same file. Both must find a database, but a
    // single line in the log means that only one of them copied it.
    const auto open = [] { EXPECT_TRUE(ShippedDatabase("SQLiteLocationsDB", "locations").Find()); };
    std::thread other(open);
    open();
    // The log is read after both threads have finished, or a second line could come too late to be
    // seen.
    other.join();
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"SQLiteLocationsDB: DB is copied from bundle. "});
}

TEST_F(Shipped, AMissingResourceIsLoggedOnce) {
    Global<Engine::Folders>().SetBuiltInResources(folder / "nothing");
    LocationsDB places;
    EXPECT_TRUE(places.GetLocations("de").empty());
    EXPECT_EQ(places.GetLocation(2867714), std::nullopt);
    EXPECT_FALSE(places.UpdateLocation(Location()));
    // Three calls failed, each with its own empty answer, and together they left one line.
    EXPECT_EQ(log.Lines(),
              std::vector<std::string>{"SQLiteLocationsDB: No DB file to copy: catalogs/locations.sqlite. "});
}

TEST_F(Shipped, AGivenFileIsOpenedWhereItIs) {
    // Nothing has been written at this path. A database with a path of its own does not fall back
    // on the shipped places, so the list is empty and no copy appears.
    LocationsDB places(folder / "mine.sqlite");
    EXPECT_TRUE(places.GetLocations().empty());
    EXPECT_FALSE(Files::Exists(copy));
}

}  // namespace
}  // namespace Tovu::Sky
