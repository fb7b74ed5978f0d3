/*
 * Checks the names, tags, comments and kinds that the info provider gives for objects of the real
 * catalogue and for records made up by the tests. The made-up ones use the id 900001 and go in
 * through the fixture, and putting in the same id again replaces the earlier description. Other
 * tests cover unknown keys, the list rule of AddStringToArray and questions from several threads
 * while records change.
 */
#include <atomic>
#include <thread>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "sky/info/InfoStaticObject.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/info/test/InfoFixture.h"

namespace Tovu::Sky {
namespace {

using enum SkyObjectType;
using Keys = std::vector<SkyObjectKey>;

class ObjectNames : public InfoTest {};

TEST_F(ObjectNames, AreTheOnesThatPeopleUse) {
    const struct {
        SkyObjectKey key;
        const char* english;
        const char* german;
        const char* russian;
        const char* japanese;
    } objects[] = {
        {{Star, 32262}, "Sirius", "Sirius", "Сириус", "シリウス"},
        {{Planet, 31}, "Moon", "Mond", "Луна", "月"},
        {{DeepSpace, 42}, "Orion Nebula", "Orionnebel", "Туманность Ориона", "オリオン大星雲"},
        {{Satellite, 25544}, "ISS", "ISS", "МКС", "ISS"},
        {{Comet, 1000036}, "Halley’s Comet", "Halleyscher Komet", "Комета Галлея", "ハレー彗星"},
    };
    for (const auto& [key, english, german, russian, japanese] : objects) {
        const std::pair<const char*, const char*> titles[] = {
            {"en", english}, {"de", german}, {"ru", russian}, {"ja", japanese}};
        for (const auto& [language, title] : titles) {
            // Each language gets a fresh catalogue and provider, so no title from the language
            // before can be left over.
            Start(language);
            EXPECT_EQ(info->GetTitle(key), title);
        }
    }
    // The loop ended in Japanese, so this shows that the English title does not follow the
    // language.
    EXPECT_EQ(info->GetEnglishTitle({Planet, 31}), "Moon");
}

TEST_F(ObjectNames, OfStarsWithoutOneComeFromTheirConstellation) {
    Data::Star star;
    star.Id = 900001;
    star.Name = "π³";
    star.Hip = "22449";
    // The asterism stands first on purpose: it has to be passed over for "Orionis" to come from
    // the second entry.
    star.ConstellationIds = {IdOf("Orion's Belt"), IdOf("Orion")};  // an asterism gives no names
    EXPECT_EQ(TitleOf(star), "π³ Orionis");
    // The title keeps the Greek letter and the raised digit, and the spelling in plain letters
    // becomes an alternative name.
    EXPECT_EQ(info->GetAlternativeNames({Star, star.Id}), (Texts{"Pi3 Orionis"}));
    EXPECT_EQ(info->GetName({Star, star.Id}), "π³");
    star.Name = "11";
    EXPECT_EQ(TitleOf(star), "11 Orionis");
    // With no constellation to be found under this id, "11" alone says too little and the HIP
    // number takes over.
    star.ConstellationIds = {12345};
    EXPECT_EQ(TitleOf(star), "HIP 22449");
    EXPECT_EQ(info->GetName({Star, star.Id}), "HIP 22449");
    // Without a HIP number the bare name is the last resort.
    star.Hip = "";
    EXPECT_EQ(TitleOf(star), "11");
}

TEST_F(ObjectNames, InCataloguesFollowTheirCustoms) {
    Data::Star star;
    star.Id = 900001;
    // This number makes a tag but no catalogue name, while HR 2491 of Sirius does appear in the
    // test of comments below.
    star.Hr = "10000";
    star.Hd = "48915";
    star.Hip = "32349";
    star.Gaia = "2947050466531873024";
    Put(star);
    const SkyObjectKey key{Star, star.Id};
    // Tags put HR before HIP and HD, and the Gaia number makes none. The catalogue names go HIP,
    // HD, and then Gaia under the label GCNS.
    EXPECT_EQ(info->GetTags(key), (Texts{"hr10000", "hip32349", "hd48915"}));
    EXPECT_EQ(info->GetCatalogNames(key), (Texts{"HIP 32349", "HD 48915", "GCNS 2947050466531873024"}));
    EXPECT_EQ(info->GetSpecialNames(key), (Texts{"HIP32349", "HD48915", "GCNS2947050466531873024"}));
    EXPECT_EQ(info->GetComment(key), "HIP 32349, HD 48915, GCNS 2947050466531873024");

    const SkyObjectKey andromeda{DeepSpace, 31};
    // The repeated M31 is expected: tags are not freed of duplicates.
    EXPECT_EQ(info->GetTags(andromeda), (Texts{"M31", "M31", "NGC224", "Andromeda Galaxy"}));
    EXPECT_EQ(info->GetCatalogName(andromeda), "M31");
    // "M31, NGC 224" is 12 characters long; whatever follows it is left open.
    EXPECT_EQ(info->GetOtherCatalog(andromeda).substr(0, 12), "M31, NGC 224");
    EXPECT_EQ(info->GetGlobalDeepSpaceObjectType(31), DeepSpaceObject::GlobalType::Galaxy);

    Data::DeepSpace unknown;
    unknown.Id = 900001;
    // The slash becomes an underscore in the tag but stays in the special name.
    unknown.Name = "Quenvar/1";
    Put(unknown);
    EXPECT_EQ(info->GetTags({DeepSpace, unknown.Id}), (Texts{"Quenvar_1"}));
    EXPECT_EQ(info->GetSpecialNames({DeepSpace, unknown.Id}), (Texts{"Quenvar/1"}));
}

TEST_F(ObjectNames, OfStarsHaveACommentOfTheWantedKind) {
    using enum InfoStar::Comments::CommentType;
    // Has nothing but an id, so it shows what a comment says when the data are missing.
    Data::Star far;
    far.Id = 900001;
    Put(far);
    const struct {
        InfoStar::Comments::CommentType type;
        const char* sirius;
        const char* far;
    } comments[] = {{Default, "HIP 32349, HR 2491, HD 48915", ""},
                    {Distance, "Distance: 2.64 pc", "Distance: -"},
                    {Radius, "Radius: 1.59 x Sun", nullptr},
                    {Brightness, "Magnitude: -1.44", "Magnitude: 0"}};
    for (const auto& [type, sirius, unknown] : comments) {
        // The descriptions stay in the provider through the loop, as no record changes. The
        // comment must therefore be worked out at each call, or the first kind would stick.
        Engine::Global<InfoStar::Comments>().CurrentCommentType = type;
        EXPECT_EQ(info->GetComment({Star, 32262}), sirius);
        if (unknown) {
            EXPECT_EQ(info->GetComment({Star, far.Id}), unknown);
        }
    }
}

TEST_F(ObjectNames, OfSatellitesAreShortAndTheirLaunchIsInTheirElements) {
    EXPECT_EQ(info->GetFullName({Satellite, 25544}), "International Space Station");
    EXPECT_EQ(info->GetComment({Satellite, 25544}), "NORAD 25544");
    EXPECT_EQ(info->GetGalleryTag({Satellite, 25544}), "sat25544");
    EXPECT_EQ(info->GetFullName({Planet, 4}), "");
    // The two digits turn at 40: 39 means 2039 and 40 means 1940. "x" is no number and gives an
    // empty value and an error in the log.
    const std::pair<const char*, const char*> launches[] = {{"98", "1998"}, {"39", "2039"}, {"40", "1940"}, {"x", ""}};
    for (const auto& [digits, year] : launches) {
        Data::Satellite satellite;
        satellite.Id = 900001;
        satellite.Name = "Probe";
        // The digits start at the tenth character, so "98" makes "1 25544U 98067A". The record
        // goes by its own id, not by the number in this line.
        satellite.Tle = {"1 25544U " + std::string(digits) + "067A", ""};
        EXPECT_EQ(TitleOf(satellite), "Probe");
        EXPECT_EQ(Value({Satellite, satellite.Id}, "MISSION_LAUNCH_DATE"), year);
    }
    // ASSERT stops the test here, as front() must not be called on an empty list.
    ASSERT_FALSE(log_.Errors().empty());
    EXPECT_TRUE(log_.Errors().front().starts_with("ParseLaunchDate: Exception: ")) << log_.Errors().front();
}

TEST_F(ObjectNames, TellMoonsFromPlanets) {
    const struct {
        int id;
        bool isMoon;
        const char* kind;
        const char* figures;
    } bodies[] = {{0, false, "Stars", "sun"},
                  {4, false, "Planets", "planet"},
                  {31, true, "Moons", "moon"},
                  {52, true, "Moons", "planet_moons"},
                  {91, false, "Dwarf planets", "planet"}};
    for (const auto& [id, isMoon, kind, figures] : bodies) {
        EXPECT_EQ(info->GetIsMoon({Planet, id}), isMoon);
        EXPECT_EQ(info->GetLocalizedTypes({Planet, id}), (Texts{kind}));
        EXPECT_EQ(info->GetFiguresKind({Planet, id}), figures);
    }
    // Not one of the known bodies, so its kind of figures is expected to be its tag in small
    // letters, "Ninth" giving "ninth".
    Data::Planet ninth;
    ninth.Id = 900001;
    ninth.L10nTag = "Ninth";
    ninth.ParentId = 3;
    Put(ninth);
    EXPECT_EQ(info->GetFiguresKind({Planet, ninth.Id}), "ninth");
}

TEST_F(ObjectNames, OfNothingAreEmpty) {
    // Missions and None have no case in CreateInfoObject, while the star has one but no record.
    // Both ways end in the empty description.
    for (const SkyObjectKey& key : Keys{{Mission, 1}, {None, 0}, {Star, -1}}) {
        EXPECT_EQ(info->GetTitle(key), "");
        EXPECT_TRUE(info->GetTags(key).empty());
        EXPECT_FALSE(info->GetIsMoon(key));
    }
    EXPECT_FALSE(info->GetGlobalDeepSpaceObjectType(-1));
    Data::MeteorShower shower;
    shower.Id = 900001;
    // A title without a text shows its own key, here made of the type and the id.
    EXPECT_EQ(TitleOf(shower), "MeteorShower_900001_TITLE");
    // The part behind the bar is empty, as the record has no name.
    EXPECT_EQ(info->GetAnalyticsTag({MeteorShower, 900001}), "MeteorShower|");
}

TEST_F(ObjectNames, ToSearchForHoldNoBeginnings) {
    Texts names{"Orion", "Leo"};
    // "Ori" begins "Orion" and is dropped, as is the empty text. "Leo Minor" removes "Leo" and
    // goes to the end, and "Lyra" is simply added.
    for (const char* name : {"Ori", "", "Leo Minor", "Lyra"}) LocalizationExtensions::AddStringToArray(name, names);
    EXPECT_EQ(names, (Texts{"Orion", "Leo Minor", "Lyra"}));
}

TEST_F(ObjectNames, FollowTheRecordsWhileOthersAsk) {
    std::atomic<bool> isOver = false;
    std::atomic<int> wrong = 0;
    std::vector<std::jthread> readers;
    for (int i = 0; i < 2; ++i) {
        // The readers take the lock of the provider and then that of the records, while the main
        // thread merges. Were the locks taken in opposite orders, the test could hang here.
        readers.emplace_back([&] {
            while (!isOver) wrong += info->GetTitle({Comet, 1000036}).empty() || info->GetTitle({Star, 32262}).empty();
        });
    }
    Data::Comet comet;
    comet.Id = 1000036;
    for (int i = 0; i < 100; ++i) {
        comet.Name = "Comet " + std::to_string(i);
        records->Merge({comet});
        // A frame after every tenth merge, at 0, 10 and so on up to 90, lets several changes pile
        // up between updates.
        if (i % 10 == 0) Frame();
    }
    // Must come before clear(), which joins the threads: they would otherwise not stop.
    isOver = true;
    readers.clear();
    EXPECT_EQ(wrong, 0);
    // The last frame in the loop came after "Comet 90", so the remaining nine changes need this
    // one.
    Frame();
    EXPECT_EQ(info->GetTitle({Comet, 1000036}), "Comet 99");
}

}  // namespace
}  // namespace Tovu::Sky
