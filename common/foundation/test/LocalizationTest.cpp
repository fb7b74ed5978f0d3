/*
 * Checks which language is chosen, where a text is looked up and what is shown when it is missing.
 * A test sets the language and country of the simulated phone with Start(), then asks
 * Localization, which uses the shipped tables or those put into the persistent folder by Write().
 * A language chosen by a person is kept in the preferences and so outlasts Start(), while one
 * taken from the device is not stored. The last test goes through the shipped files themselves and
 * compares them with the English ones.
 */
#include "common/foundation/texts/Localization.h"

#include <map>
#include <regex>
#include <set>
#include <thread>

#include "common/foundation/device/Device.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/foundation/texts/ILocalizationModifier.h"
#include "common/foundation/texts/StringList.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"

namespace Tovu {
namespace {

using Engine::Global;
namespace Files = Engine::Files;

// The order counts, since the list is compared with SupportedLanguages() as a whole. Its size, 11,
// is also the number of files expected for one English table.
const Texts kLanguages{"en", "ru", "de", "fr", "es", "it", "pt", "zh_CN", "zh_TW", "ja", "ko"};

class LocalizationTest : public ServicesTest {
protected:
    // Preferences in the data folder live through the Reset(), so a test can call this twice to
    // act out a restart.
    void Start(const std::string& language, const std::string& country = {}) {
        Reset();
        Phone().facts.language = language;
        Phone().facts.country = country;
    }

    // A table that does not ship.
    void Write(const std::string& name, const std::string& text) {
        // Tables are found in the persistent folder as well as among the shipped ones. The name
        // has to include the language, as in "en_extra", because Localize() is given just "extra".
        const std::string folder = Files::Join(Global<Engine::Folders>().Persistent(), "Localization");
        Files::MakeFolder(folder);
        ASSERT_TRUE(Files::Write(Files::Join(folder, name + ".strings"), text));
    }
};

TEST_F(LocalizationTest, TakesTheNearestLanguageOfTheDevice) {
    EXPECT_EQ(Localization::SupportedLanguages(), kLanguages);
    const struct {
        const char* language;
        const char* country;
        const char* active;
    } cases[] = {{"pt", "BR", "pt"},    {"en", "GB", "en"},    {"de", "", "de"},      {"nl", "NL", "en"},
                 {"zh", "HK", "zh_TW"}, {"zh", "MO", "zh_TW"}, {"zh", "TW", "zh_TW"}, {"zh", "SG", "zh_CN"},
                 {"zh", "", "zh_CN"},   {"zh", "CN", "zh_CN"}, {"kok", "IN", "en"}};
    // For Chinese the country decides: HK, MO and TW give zh_TW, others and none give zh_CN. A
    // language without tables, such as nl, gives en. "kok" must not be taken for "ko", though it
    // begins with the same two letters.
    for (const auto& [language, country, active] : cases) {
        Start(language, country);
        EXPECT_EQ(Localization::ActiveLanguage(), active) << language << country;
        // Storing the language of the device would turn it into a choice, and a later change on
        // the device would have no effect.
        EXPECT_FALSE(Global<Engine::Preferences>().HasKey("UserSelectedLanguage"));
    }
}

TEST_F(LocalizationTest, KeepsTheLanguageThatThePersonChose) {
    Start("de");
    EXPECT_EQ(Localization::Localize("name_Sun", "name"), "Sonne");
    // "zh" is the name of the traditional Chinese tables and is taken for zh_TW here, although a
    // device that reports "zh" without a country gets zh_CN.
    Localization::SetActiveLanguage("zh");
    EXPECT_EQ(Localization::Localize("name_Sun", "name"), "太陽");
    // Preferences go to the disk through the FileWriter, so its work has to be finished before the
    // file is read.
    Global<Engine::FileWriter>().Finish();
    const std::string kept = Files::Read(data_ / "preferences.json").value_or("");
    EXPECT_NE(kept.find("zh"), kept.npos) << "a crash would forget it";
    Start("de");
    EXPECT_EQ(Localization::ActiveLanguage(), "zh_TW");
    // One language has three spellings: zh_TW as the active language, zh in the names of its
    // tables and zh-TW when formatted.
    EXPECT_EQ(Localization::LanguagePath(), "zh");
    EXPECT_EQ(Localization::FormatLanguage("zh_TW"), "zh-TW");
    // This drops the stored choice, so that the next start follows the device again.
    Localization::SetDefaultLanguage();
    Start("de");
    EXPECT_EQ(Localization::ActiveLanguage(), "de");
}

TEST_F(LocalizationTest, ShowsTheTagWhereThereIsNoText) {
    Start("fr");
    EXPECT_EQ(Localization::Localize("COMPASS_W"), "O");
    EXPECT_EQ(Localization::Localize("COMPASS_W", "main", "en"), "W");
    // A language asked for by name that has no tables gives the tag and not the English "W".
    EXPECT_EQ(Localization::Localize("COMPASS_W", "main", "nl"), "COMPASS_W");
    EXPECT_EQ(Localization::Localize("MISSING"), "MISSING");
    EXPECT_EQ(Localization::Localize("COMPASS_W", "missing"), "COMPASS_W");
    Localization::SetUseTags(true);
    EXPECT_TRUE(Localization::UseTags());
    EXPECT_EQ(Localization::Localize("COMPASS_W"), "COMPASS_W");
}

TEST_F(LocalizationTest, AMissingTableIsEnglishAndTheLanguageStays) {
    Start("fr");
    Localization::SetActiveLanguage("ja");
    // There is an English table and no Japanese one, so "A" comes from the English. The fallback
    // holds for this table alone: the active language and the stored choice must stay ja.
    Write("en_extra", R"("A" = "English";)");
    EXPECT_EQ(Localization::Localize("A", "extra"), "English");
    EXPECT_EQ(Localization::Localize("A", "missing"), "A");
    EXPECT_EQ(Localization::ActiveLanguage(), "ja");
    EXPECT_EQ(Global<Engine::Preferences>().GetString("UserSelectedLanguage"), "ja");
}

TEST_F(LocalizationTest, LoadsATableOnceForEachLanguage) {
    Start("ko");
    const auto table = Localization::GetTranslations("common");
    EXPECT_EQ(Localization::GetTranslations("common"), table);
    Localization::SetActiveLanguage("it");
    // The table kept for Korean must not be handed out once Italian is active.
    EXPECT_NE(Localization::GetTranslations("common"), table);
}

TEST_F(LocalizationTest, ABrokenTableIsEnglishToo) {
    Start("it");
    // The value is missing between "=" and ";". Line and column count from zero, which puts the
    // ";" at (0:6) in the message below.
    Write("it_broken", R"("A" = ;)");
    Write("en_broken", R"("A" = "English";)");
    EXPECT_EQ(Localization::Localize("A", "broken"), "English");
    EXPECT_EQ(log_.Errors(), Texts{"Localization.GetTranslations: it_broken: Incomplete definition at: (0:6)"});
}

TEST_F(LocalizationTest, AsksTheModifierFirst) {
    // MapTag() may swap a tag for another one, and Localize() may give a text outright. The maps
    // hold one tag for each way through the two steps.
    struct Modifier : ILocalizationModifier {
        std::map<std::string, std::string> tags{
            {"COMPASS_N", "COMPASS_S"}, {"COMPASS_E", "NOWHERE"}, {"COMPASS_W", "NEW"}};
        std::map<std::string, std::string> texts{
            {"NEW", "West!"}, {"COMPASS_NE", "Northeast!"}, {"COMPASS_E", "unused"}};

        static std::optional<std::string> Find(const std::map<std::string, std::string>& map, const std::string& key) {
            const auto found = map.find(key);
            // An empty optional means that the modifier has nothing to say and the normal lookup
            // goes on.
            return found == map.end() ? std::nullopt : std::optional(found->second);
        }
        std::optional<std::string> MapTag(const std::string& tag, const std::string&) override {
            return Find(tags, tag);
        }
        std::optional<std::string> Localize(const std::string& tag, const std::string&, const std::string&) override {
            return Find(texts, tag);
        }
    };
    Start("en");
    Localization::SetLocalizationModifier(std::make_shared<Modifier>());
    // COMPASS_W is mapped to NEW, and the modifier is then asked for the text of NEW, not of
    // COMPASS_W.
    EXPECT_EQ(Localization::Localize("COMPASS_W"), "West!");
    EXPECT_EQ(Localization::Localize("COMPASS_NE"), "Northeast!");
    // COMPASS_N is mapped to COMPASS_S, for which the modifier has no text, so the "S" comes from
    // the table.
    EXPECT_EQ(Localization::Localize("COMPASS_N"), "S");
    // NOWHERE has no text in the modifier or the table. The table's text for the original tag is
    // used then, with an error line; the modifier's "unused" shows that it is not asked about the
    // original tag.
    EXPECT_EQ(Localization::Localize("COMPASS_E"), "E");
    EXPECT_EQ(log_.Errors(),
              Texts{"Localization.Localize: Mapped tag is found nowhere: NOWHERE original tag: COMPASS_E"});
}

TEST_F(LocalizationTest, ReportsTablesThatAreReadInTheBackground) {
    Start("en");
    // The dispatcher is made on this thread before the other one starts to read.
    Dispatcher::Instance();
    Texts texts;
    // The temporary thread is joined at once, so texts is not touched by two threads at a time.
    std::jthread([&] {
        for (const char* tag : {"COMPASS_N", "COMPASS_E"}) texts.push_back(Localization::Localize(tag));
    }).join();
    EXPECT_EQ(texts, (Texts{"N", "E"}));
    for (int i = 0; i < 3; ++i) Frame();
    // Two texts were read but there is one report, because it is made for loading the table and
    // not for each lookup.
    EXPECT_EQ(Asked("ServiceKits.LogForCrash"), Texts{"GetTranslation.InBackgroundThread: main en"});
}

TEST_F(LocalizationTest, TheDeviceDescribesItsLanguages) {
    Start("de", "AT");
    EXPECT_TRUE(Global<Device>().GetDeviceDescription().ends_with("Active Language: de\nSystem Language: de_AT\n"));
}

// "%{NAME}" and "%NAME%"
std::multiset<std::string> Placeholders(const std::string& text) {
    // A percent sign alone is no placeholder: "50% of %{NAME}" gives just "%{NAME}", as a space
    // follows the first sign.
    static const std::regex placeholder("%(\\{[^}]*\\}|\\w+%)");
    // A multiset leaves a translation free to change the order of placeholders, but one that
    // occurs twice must still occur twice.
    std::multiset<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), placeholder), end; match != end; ++match) {
        found.insert(match->str());
    }
    return found;
}

// Whatever tables there are: nobody has to add a new one here.
TEST_F(LocalizationTest, EveryLanguageHasEveryText) {
    Start("en");
    const std::string folder = Files::Join(Global<Engine::Folders>().ReadOnlyData(), "Localization");
    const Texts english = Files::List(folder, "en_*.strings");
    ASSERT_GE(english.size(), 5u);
    // The loops below start from the English tables and would not notice a table that exists in
    // another language alone; this count does.
    EXPECT_EQ(Files::List(folder, "*.strings").size(), english.size() * kLanguages.size());
    for (const std::string& path : english) {
        // A path ending in "en_main.strings" leaves "main.strings", to which the other languages
        // put their own prefix.
        const std::string name = path.substr(path.rfind("en_") + 3);
        const StringList source = StringList::Read(*Files::ReadText(path));
        for (const std::string& language : kLanguages) {
            // The prefix has to come from LanguagePath(), since the files of zh_TW begin with
            // "zh_".
            const std::string file = Localization::LanguagePath(language) + "_" + name;
            const auto text = Files::ReadText(Files::Join(folder, file));
            ASSERT_TRUE(text) << file;
            const StringList table = StringList::Read(*text);
            EXPECT_EQ(table.GetKeys(), source.GetKeys()) << file;
            for (const auto& [key, value] : table) {
                // This fails for an empty text as well as for one that is made of spaces.
                EXPECT_NE(value.find_first_not_of(' '), value.npos) << file << " " << key;
                const std::string* original = source.Find(key);
                // A key that English lacks has been reported by the comparison of keys; the empty
                // text here just avoids following a null pointer.
                EXPECT_EQ(Placeholders(value), Placeholders(original ? *original : "")) << file << " " << key;
            }
        }
    }
}

}  // namespace
}  // namespace Tovu
