/*
 * Checks how the program learns its version, product name and service ids from JSON files in the
 * read-only data folder. The version test starts one process after another on the same data_, so
 * that what one launch stores is there for the next. The settings tests stay in this process and
 * call Reset() before they turn to another set of files.
 */
#include "common/foundation/startup/Identity.h"

#include "common/foundation/startup/Settings.h"
#include "common/foundation/startup/Versions.h"
#include "common/foundation/test/Fixture.h"
#include "common/foundation/test/Process.h"

namespace Tovu {
namespace {

using Engine::Global;

TEST(VersionTest, HasTwoToFourNumbers) {
    for (const char* text : {"1.2", "1.2.0", "10.0.3.4"}) EXPECT_EQ(Version::Parse(text)->ToString(), text);
    for (const char* text : {"", "1", "1.", "1.-2", "1.2.3.4.5", "1.x", " 1.2", "99999999999.0"}) {
        EXPECT_FALSE(Version::Parse(text)) << text;
    }
    // A missing number is not a zero: "1.2" and "1.2.0" are two versions, the shorter one being
    // the lower.
    EXPECT_LT(Version::Parse("1.2"), Version::Parse("1.2.0"));
    // Compared as numbers, 9 is less than 10; compared as text, "1.10" would come first.
    EXPECT_LT(Version::Parse("1.9"), Version::Parse("1.10"));
}

class IdentityTest : public ServicesTest {
protected:
    void WriteShipped(const std::string& name, std::string_view content) {
        ASSERT_TRUE(Engine::Files::Write(data_ / name, content));
    }
    // Whether a new process takes itself for the first one of its version; asked twice.
    void ExpectNewVersion(bool expected) {
        // Both questions belong in one process: the first must not use up the answer for the
        // second.
        RunProcess(data_.Path(), [&] {
            Global<Engine::Folders>().SetReadOnlyData(data_.Path());
            EXPECT_EQ(Global<Versions>().IsNewVersionLaunch(), expected);
            EXPECT_EQ(Global<Versions>().IsNewVersionLaunch(), expected);
        });
    }
};

TEST_F(IdentityTest, TheFirstRunOfAVersionKnowsIt) {
    WriteShipped("versions.json", R"({"version": "1.2", "gitHash": "abc"})");
    ExpectNewVersion(true);
    ExpectNewVersion(false);
    WriteShipped("versions.json", R"({"version": "1.2.0"})");
    ExpectNewVersion(true);
    // Text that can't be parsed counts as a version too: it is new after 1.2.0 and known at the
    // next launch.
    WriteShipped("versions.json", "no JSON");
    ExpectNewVersion(true);
    ExpectNewVersion(false);
}

TEST_F(IdentityTest, ShippedSettingsNameTheProduct) {
    EXPECT_EQ(ApplicationIdentifier(), "quenvar-google");
    EXPECT_EQ(ReplaceAppName("%{RT_APP_NAME} and %{RT_APP_NAME}"), "Quenvar and Quenvar");
    EXPECT_EQ(FlurryId(), "defaultFlurryID");
    EXPECT_EQ(OneSignalAppId().size(), 36u);
}

TEST_F(IdentityTest, APrivateFileWinsAndMissingOnesGivePlaceholders) {
    Global<Engine::Folders>().SetReadOnlyData(data_.Path());
    // The data folder holds no settings yet, so the id is made of the placeholder and the store's
    // suffix.
    EXPECT_EQ(ApplicationIdentifier(), "defaultAppID-google");
    Reset();
    Global<Engine::Folders>().SetReadOnlyData(data_.Path());
    WriteShipped("settings.json", R"({"productNameInApp": "Night Sky", "flurryId": "",
        "satellitesCouchServerUrl": "https://satellites"})");
    WriteShipped("settings.private.json", R"({"appId": 7, "flurryId": "SECRET"})");
    // The space within the product name becomes a no-break space, while the one after "Open" stays
    // as it is.
    EXPECT_EQ(ReplaceAppName("Open %{RT_APP_NAME}"), "Open Night\u00A0Sky");
    // The empty id in settings.json counts as missing, and the private file has no effect until
    // ReadPrivate().
    EXPECT_EQ(FlurryId(), "defaultFlurryID");
    Global<Settings>().ReadPrivate();
    EXPECT_EQ(FlurryId(), "SECRET");
    EXPECT_EQ(Paths::SatellitesCouchServerURL(), "https://satellites");
    EXPECT_EQ(Paths::CouchServerURL(), "");
}

}  // namespace
}  // namespace Tovu
