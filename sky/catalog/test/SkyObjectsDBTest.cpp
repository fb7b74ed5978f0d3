/*
 * Checks the sky catalogue on the database that ships with the program, both its contents and the
 * way it changes. Reads are answered from the shipped file until something needs a copy that can
 * be written, which is then made in the device's folder. Changes from the server go into that copy
 * together with a cursor that tells how far they have come. Each test gets a temporary folder for
 * the copy, and some open it with a connection of their own to look at it or to harm it.
 */
#include "sky/catalog/objects/SkyObjectsDB.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "common/foundation/test/LogCapture.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/catalog/sqlite/TableQuery.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;

// A device with the catalogue that ships.
class Catalogue : public testing::Test {
protected:
    // The catalogue is built before this body runs. It still uses the temporary folder because it
    // looks the folder up later, at first use.
    Catalogue() { Global<Engine::Folders>().KeepAllIn(folder.Path()); }
    // The folders are global, so they are reset for the next test.
    ~Catalogue() override { Engine::ResetGlobals(); }

    // The copy as others see it.
    int Count(const char* sql) {
        catalogue.GetSkyObjectsFeedCursor();  // makes it
        // The copy has to exist by now: SQLite would create an empty file in its place, and the
        // query would fail for want of tables.
        return *SQLite::SQLiteConnection(folder / "sky_objects.sqlite").ExecuteScalar<int>(sql);
    }

    Engine::TemporaryFolder folder;
    LogCapture log;
    SkyObjectsDB catalogue;
};

// The pointer leads into the vector passed in. With a temporary vector the record must be copied
// within the same statement, as some tests do with the star in front of the call.
template <class T>
const T* Find(const std::vector<T>& records, std::string_view name) {
    const auto found = std::ranges::find(records, name, &T::Name);
    return found == records.end() ? nullptr : &*found;
}

TEST_F(Catalogue, KnowsTheStars) {
    const auto sirius = catalogue.Get<Data::Star>(32262);
    ASSERT_TRUE(sirius);
    EXPECT_EQ(sirius->L10nTag, "Sirius");
    EXPECT_EQ(sirius->Name, "α");
    EXPECT_EQ(sirius->Hip, "32349");
    EXPECT_NEAR(sirius->Ra, 6.7525, 0.0001);
    EXPECT_NEAR(sirius->Dec, -16.7161, 0.0001);
    EXPECT_NEAR(*sirius->Distance, 2.64, 0.01);
    ASSERT_EQ(sirius->ConstellationIds.size(), 3u);  // also those of two asterisms
    // The real constellation comes first, before the asterisms.
    EXPECT_EQ(catalogue.Get<Data::Constellation>(sirius->ConstellationIds.front())->Name, "Canis Major");

    const auto named = catalogue.GetNamedStars();
    EXPECT_EQ(named.size(), 410u);
    // The list and the single lookup must build the same record.
    EXPECT_EQ(*std::ranges::find(named, "Sirius", &Data::Star::L10nTag), sirius);
    EXPECT_FALSE(catalogue.Get<Data::Star>(-1));
}

TEST_F(Catalogue, CopiesNothingBeforeSomethingIsWritten) {
    catalogue.GetAll<Data::Comet>();
    catalogue.GetNamedStars();
    EXPECT_FALSE(std::filesystem::exists(folder / "sky_objects.sqlite"));
    // Even an empty update counts as writing and makes the copy.
    catalogue.UpdateTle({});
    EXPECT_TRUE(std::filesystem::exists(folder / "sky_objects.sqlite"));
}

TEST_F(Catalogue, DrawsTheFigures) {
    const auto figures = catalogue.GetAll<Data::Constellation>();
    for (const Data::Constellation& figure : figures) {
        const SkyObjectsDB::StarsPairs lines = catalogue.GetStarsPairs(figure);
        // The lines are compared by index below, so a different length has to stop the test here.
        ASSERT_EQ(lines.size(), figure.StarPairs.size()) << figure.Name;
        EXPECT_FALSE(lines.empty()) << figure.Name;
        for (std::size_t i = 0; i < lines.size(); ++i) {
            // The stars of each line must come in the order the figure gives them.
            EXPECT_EQ(Data::Constellation::Line(lines[i].first.Id, lines[i].second.Id), figure.StarPairs[i]);
        }
    }
    Data::Constellation belt = *Find(figures, "Orion's Belt");
    EXPECT_EQ(belt.ConstellationType, ConstellationType::Asterism);
    EXPECT_EQ(belt, catalogue.Get<Data::Constellation>(belt.Id));
    belt.StarPairs.insert(belt.StarPairs.begin(), {1, 2});  // the file has no such lines
    // This false line begins at a real star of the belt. Both added lines are left out, and the
    // belt's own two remain.
    belt.StarPairs.emplace_back(belt.StarPairs.back().first, 2);
    EXPECT_EQ(catalogue.GetStarsPairs(belt).size(), 2u);
}

TEST_F(Catalogue, HasTheRestOfTheSky) {
    const auto planets = catalogue.GetAll<Data::Planet>();
    EXPECT_EQ(planets.size(), 36u);
    EXPECT_EQ(planets.front().Name, "Sun");
    EXPECT_EQ(Find(planets, "Titan")->ParentId, 6);

    const auto orion = catalogue.Get<Data::DeepSpace>(42);
    ASSERT_TRUE(orion);
    EXPECT_EQ(orion->L10nTag, "M42");
    EXPECT_EQ(orion->Catalogs.NGC, 1976);
    EXPECT_EQ(catalogue.Get<Data::Constellation>(*orion->ConstellationId)->Name, "Orion");

    const auto geminids = catalogue.Get<Data::MeteorShower>(4);
    ASSERT_TRUE(geminids);
    // Days count from 0 at 1 January of a common year: 334 days before December, then 13 more.
    EXPECT_EQ(geminids->PeakDay, 347);  // 14 December
    EXPECT_EQ(catalogue.Get<Data::Constellation>(*geminids->ConstellationId)->Name, "Gemini");

    EXPECT_EQ(catalogue.Get<Data::Satellite>(25544)->CosparId, "1998-067A");
    const auto halley = catalogue.Get<Data::Comet>(1000036);
    ASSERT_TRUE(halley);
    // The period is in days, so dividing by 365.25 gives years.
    EXPECT_NEAR(halley->Orbit->period / 365.25, 75, 2);
    EXPECT_NEAR(halley->Orbit->apoapsisDistance, 35, 1);
    EXPECT_EQ(catalogue.GetAll<Data::Dwarf>().size(), 7u);
    EXPECT_GT(catalogue.GetAll<Data::Asteroid>().size(), 60u);
    EXPECT_TRUE(log.Errors().empty());
}

TEST_F(Catalogue, HasTheBrightestGalaxiesAndGlobularClustersInTheirOrder) {
    auto objects = catalogue.GetAll<Data::DeepSpace>();
    // A smaller magnitude is brighter, so rising order puts the brightest first. Being stable, the
    // sort leaves equal ones in the order of the catalogue.
    std::ranges::stable_sort(objects, {}, &Data::DeepSpace::Magnitude);
    const auto brightest = [&](DeepSpaceType type, std::size_t count) {
        std::vector<std::string> tags;
        for (const Data::DeepSpace& object : objects) {
            if (object.DeepSpaceType == type && tags.size() < count) tags.push_back(object.L10nTag);
        }
        return tags;
    };
    using Tags = std::vector<std::string>;
    EXPECT_EQ(brightest(DeepSpaceType::Galaxy, 6), (Tags{"ESO056-115", "NGC292", "M31", "M33", "M81", "NGC253"}));
    EXPECT_EQ(brightest(DeepSpaceType::GlobularStarCluster, 2), (Tags{"NGC5139", "NGC104"}));
}

TEST_F(Catalogue, FindsStarsByABeginning) {
    const auto find = [&](std::vector<std::string> columns, const char* text) {
        return catalogue.GetStars(columns, text, 300, 0).size();
    };
    // Case does not matter, and the text has to stand at the beginning.
    EXPECT_EQ(find({"l10nTag"}, "sIr"), 1u);
    EXPECT_EQ(find({"l10nTag", "hip"}, "32349"), 1u);
    // Matches 323 itself, 3230 to 3239 and 32300 to 32399, which makes 111 possible numbers; 110
    // of them are in the catalogue.
    EXPECT_EQ(find({"hip"}, "323"), 110u);
    // The limit comes before the offset: 110 matches less the 60 skipped leave 50, below the limit
    // of 100.
    EXPECT_EQ(catalogue.GetStars({"hip"}, "323", 100, 60).size(), 50u);
    // The percent sign and the underscore are wildcards in SQL patterns. Here they must stand for
    // themselves.
    EXPECT_EQ(find({"l10nTag"}, "%"), 0u);
    EXPECT_EQ(find({"l10nTag"}, "_irius"), 0u);
    EXPECT_EQ(find({"l10nTag"}, "' OR 1 --"), 0u);
    EXPECT_EQ(find({}, "Sir"), 0u);
    // The text equals the column's name, so if SQLite took the unknown name for a string, every
    // star would match. An error is required instead.
    EXPECT_THROW(find({"no column"}, "no column"), SQLite::SQLiteError);
}

// Has an id but no orbit, as a new satellite in a page of changes does.
Data::Satellite MakeSatellite(int id) {
    Data::Satellite satellite;
    satellite.Id = id;
    return satellite;
}

TEST_F(Catalogue, TakesAPageOfChanges) {
    Data::Constellation orion = *Find(catalogue.GetAll<Data::Constellation>(), "Orion");
    // The lines of all other figures. Once Orion is removed at the end, exactly these must be
    // left.
    const int otherLines = Count("SELECT count(*) FROM star_pair") - static_cast<int>(orion.StarPairs.size());
    orion.StarPairs.resize(3);
    orion.StarIds = {1, 2};
    Data::Star star = *catalogue.Get<Data::Star>(100);
    star.Magnitude = 1;
    star.ConstellationIds = {5};
    const SkyObjectsChanges changes = {{KeyOf(orion), orion},
                                       {KeyOf(star), star},
                                       {{SkyObjectType::Satellite, 1}, MakeSatellite(1)},
                                       {{SkyObjectType::Satellite, 25544}, std::nullopt},
                                       {{SkyObjectType::Mission, 3}, std::nullopt}};
    // The same page may arrive twice, and the second time must change nothing more.
    for (int times = 0; times < 2; ++times) catalogue.ApplySkyObjectsChangesFeed(changes, "page 1");
    EXPECT_EQ(catalogue.GetSkyObjectsFeedCursor(), "page 1");
    EXPECT_EQ(catalogue.Get<Data::Constellation>(orion.Id), orion);
    EXPECT_EQ(catalogue.Get<Data::Star>(100)->Magnitude, 1);
    // The magnitude is taken from the star's record, but its constellations are not.
    EXPECT_NE(catalogue.Get<Data::Star>(100)->ConstellationIds, star.ConstellationIds);

    // A new satellite has to wait for its orbit; that of a removed one is still there when it comes back.
    EXPECT_FALSE(catalogue.Get<Data::Satellite>(1));
    EXPECT_TRUE(catalogue.Get<Data::Satellite>(1, SkyObjectsDB::Orbit::Optional));
    EXPECT_FALSE(catalogue.Get<Data::Satellite>(25544, SkyObjectsDB::Orbit::Optional));
    catalogue.ApplySkyObjectsChangesFeed({{{SkyObjectType::Satellite, 25544}, MakeSatellite(25544)}}, "page 2");
    EXPECT_TRUE(catalogue.Get<Data::Satellite>(25544)->Tle);

    catalogue.ApplySkyObjectsChangesFeed({{KeyOf(orion), std::nullopt}}, "page 3");
    // Removing a figure takes its own lines along and leaves those of the others.
    EXPECT_EQ(Count("SELECT count(*) FROM star_pair"), otherLines);
    EXPECT_TRUE(log.Errors().empty());
}

TEST_F(Catalogue, KeepsWhatServersDoNotKnow) {
    Data::Star star = *catalogue.Get<Data::Star>(100);
    star.Gaia = "4321";
    catalogue.ApplySkyObjectsChangesFeed({{KeyOf(star), star}}, "1");
    // An empty field in a change means that the server does not know the value, not that it should
    // be erased. The magnitude beside it is still updated.
    star.Gaia.clear();
    star.Magnitude = 2;
    catalogue.ApplySkyObjectsChangesFeed({{KeyOf(star), star}}, "2");
    EXPECT_EQ(catalogue.Get<Data::Star>(100)->Gaia, "4321");
    EXPECT_EQ(catalogue.Get<Data::Star>(100)->Magnitude, 2);
}

TEST_F(Catalogue, APageThatFailsLeavesNothing) {
    // Makes the copy first, so that the trigger below finds its table.
    catalogue.ApplySkyObjectsChangesFeed({}, "before");
    SQLite::SQLiteConnection(folder / "sky_objects.sqlite")
        .Execute("CREATE TRIGGER full BEFORE INSERT ON satellite BEGIN SELECT RAISE(ABORT, 'full'); END");
    // One change can be carried out and the other fails in the trigger. Whichever comes first, the
    // planet must still be there afterwards.
    const SkyObjectsChanges changes = {{{SkyObjectType::Planet, 31}, std::nullopt},
                                       {{SkyObjectType::Satellite, 1}, MakeSatellite(1)}};
    EXPECT_THROW(catalogue.ApplySkyObjectsChangesFeed(changes, "after"), SQLite::SQLiteError);
    EXPECT_TRUE(catalogue.Get<Data::Planet>(31));
    // The cursor belongs to the same transaction. If it moved on alone, the failed page would not
    // be asked for again and its changes would be lost.
    EXPECT_EQ(catalogue.GetSkyObjectsFeedCursor(), "before");
}

TEST_F(Catalogue, TakesNewOrbits) {
    OrbitalElements orbit;
    orbit.eccentricity = 0.5;
    const SkyObjectKey halley(SkyObjectType::Comet, 1000036);
    const int before = Count("SELECT count(*) FROM quenvar");
    catalogue.UpdateOrbits({{halley, orbit}});
    EXPECT_EQ(catalogue.Get<Data::Comet>(1000036)->Orbit, orbit);
    // The new orbit takes the place of the old one and adds no second row.
    EXPECT_EQ(Count("SELECT count(*) FROM quenvar"), before);

    const Data::Tle tle{"1", "2"};
    // An orbit may come before its satellite, so an unknown id is no error.
    catalogue.UpdateTle({{25544, tle}, {7, tle}});  // one that is not there yet
    EXPECT_EQ(catalogue.Get<Data::Satellite>(25544)->Tle, tle);
}

TEST_F(Catalogue, IsCopiedAnewWhenItIsDamagedInUse) {
    const auto damage = [&] {
        catalogue.GetSkyObjectsFeedCursor();
        // Opened for reading as well, because writing alone would empty the file first.
        std::fstream file(folder / "sky_objects.sqlite", std::ios::in | std::ios::out | std::ios::binary);
        // The start of the file stays whole and 10 MiB after it are overwritten, so the damage
        // shows in use and not in a missing file.
        file.seekp(100000);
        file << std::string(10 << 20, 'x');
    };
    damage();
    // The lookup that meets the damage answers nothing, and the next one works on a new copy.
    EXPECT_FALSE(catalogue.Get<Data::Star>(32262));
    EXPECT_TRUE(catalogue.Get<Data::Star>(32262));
    damage();
    // Reading the list recovers within the same call and returns all its stars.
    EXPECT_EQ(catalogue.GetNamedStars().size(), 410u);
}

TEST_F(Catalogue, AnswersNothingWithoutADatabase) {
    // Has to happen before the first use, since a copy made earlier would still answer.
    Global<Engine::Folders>().SetBuiltInResources(folder / "nothing");
    EXPECT_FALSE(catalogue.Get<Data::Star>(1));
    EXPECT_EQ(catalogue.GetSkyObjectsFeedCursor(), "");
    EXPECT_TRUE(catalogue.GetStarsPairs({}).empty());
    // One missing object can be told by an empty answer, but an empty list would pass for an empty
    // catalogue, so this throws. A change that cannot be stored throws too.
    EXPECT_THROW(catalogue.GetAll<Data::Star>(), SQLite::SQLiteError);
    EXPECT_THROW(catalogue.ApplySkyObjectsChangesFeed({}, ""), SQLite::SQLiteError);
    EXPECT_EQ(log.Errors().front(), "SQLiteSkyObjectsDB: No DB file to copy: catalogs/sky_objects.sqlite. ");
}

}  // namespace
}  // namespace Tovu::Sky
