/*
 * Follows an archive of texts from a local server through the download and unpacking to the text
 * that Localize() returns. Offer() builds what the server gives out, and Start() plays a new start
 * of the application over the same data folder, so each test can choose what is left from the run
 * before. The later tests look at what can go wrong in between: an end between download and
 * unpacking, several threads asking at once, and a process killed at any change to the disk.
 */
#include "common/services/updates/LocalizationModifier.h"

#include <atomic>
#include <thread>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/test/Pack.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/files/test/Kill.h"
#include "engine/net/test/LocalServer.h"

namespace Tovu {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Engine::LocalServer;

class LocalizationModifierTest : public ServicesTest {
protected:
    LocalizationModifierTest()
        : server_([this](const LocalServer::Request& request) {
              // The tag is the archive's size, so a new archive is noticed only if its length
              // differs. The texts offered one after another in a test are of different lengths
              // for this reason.
              const std::string tag = "\"" + std::to_string(archive_.size()) + "\"";
              if (request.Has("If-None-Match: " + tag)) return std::string("HTTP/1.1 304 Not Modified\r\n\r\n");
              return LocalServer::Answer("200 OK", "ETag: " + tag + "\r\n", archive_);
          }) {}

    // The next start of the application.
    void Start() {
        // Must come first, as it ends the previous run. The modifier is registered before it
        // starts, so that texts are asked of it from the beginning.
        Reset();
        Dispatcher::Instance();
        const auto modifier = std::make_shared<LocalizationModifier>(server_.Address("/texts.zip"));
        Localization::SetLocalizationModifier(modifier);
        modifier->Start();
    }
    // "en_common.strings" holds the English texts of the table "common", the one that Text() asks.
    void Offer(const std::string& table, const std::string& experiments) {
        Pack(data_ / "new.zip", {{"en_common.strings", table}, {"experiments.json", experiments}});
        archive_ = *Files::Read(data_ / "new.zip");
    }
    static std::string Text(const std::string& tag) { return Localization::Localize(tag, "common"); }

    // Declared before the server, which reads it from its handler: the server is destroyed first.
    std::string archive_;
    LocalServer server_;
};

TEST_F(LocalizationModifierTest, AnArchiveChangesTexts) {
    // The experiment shows the text of "OTHER" under "COMMON_OK". The 7 at the end is no
    // experiment and must not spoil the one before it.
    const std::string experiment =
        R"([{"experiment": "e", "variants": [{"tables": [{"table": "common", "tags": {"COMMON_OK": "OTHER"}}]}]}, 7])";
    Offer("\"OTHER\" = \"Fine\";\n", "[]");
    Start();
    EXPECT_TRUE(WaitFor([] { return Text("OTHER") == "Fine"; }));
    EXPECT_NE(Text("COMMON_OK"), "Fine");
    Offer("\"OTHER\" = \"Very fine\";\n", experiment);
    // The key ends in the name of the experiment, "e". There is just one variant now, so the
    // stored 1 is out of range and has to be replaced by 0.
    Global<Engine::Preferences>().SetInt("TextExperimente", 1);  // there were more variants once
    Start();
    EXPECT_TRUE(WaitFor([] { return Text("COMMON_OK") == "Very fine"; }));
    EXPECT_EQ(Global<Engine::Preferences>().GetInt("TextExperimente", -1), 0);

    // The archive is still there, so it need not come again.
    ASSERT_TRUE(Files::DeleteFolder(data_ / "LocalizationModifier"));
    // The size is unchanged and the server answers 304, so the texts have to be unpacked from the
    // archive on the disk.
    Start();
    EXPECT_TRUE(WaitFor([] { return Text("COMMON_OK") == "Very fine"; }));

    // A damaged one changes nothing, and is fetched again.
    archive_ = archive_.substr(0, archive_.size() / 2);
    Start();
    EXPECT_TRUE(WaitFor([&] { return !Files::Exists(data_ / "LocalizationModifier.zip"); }));
    EXPECT_EQ(Text("COMMON_OK"), "Very fine");
    EXPECT_EQ(log_.Errors().size(), 1u);
}

TEST_F(LocalizationModifierTest, AnArchiveThatCameJustBeforeTheEndIsNotForgotten) {
    Offer("\"A\" = \"Text\";\n", "[]");
    Start();
    ASSERT_TRUE(WaitFor([] { return Text("A") == "Text"; }));
    Offer("\"A\" = \"Another text\";\n", "[]");
    Start();
    while (Files::Read(data_ / "LocalizationModifier.zip") != archive_) Frame();
    // The wait above ends as soon as the whole archive is on the disk, before the new text is in
    // use. Now the server says 304, so this start has to notice by itself that the archive was not
    // unpacked.
    Start();
    EXPECT_TRUE(WaitFor([] { return Text("A") == "Another text"; }));
}

TEST_F(LocalizationModifierTest, AnswersAllThreads) {
    Offer("\"A\" = \"Text\";\n", "[]");
    Start();
    ASSERT_TRUE(WaitFor([] { return Text("A") == "Text"; }));
    const auto modifier = std::make_shared<LocalizationModifier>("");
    std::atomic<int> found = 0;
    {
        // In a block of its own, as jthreads join when they are destroyed: all the counting is
        // over before the sum is read.
        std::vector<std::jthread> threads;
        for (int t = 0; t < 4; ++t) {
            threads.emplace_back([&] {
                // Each table is looked for once, by whoever asks first.
                for (int i = 0; i < 2000; ++i) {
                    // All four threads run through the same 2000 unknown tables, so they often
                    // look for the same one at the same moment.
                    modifier->Localize("A", std::to_string(i), "en");
                    // The known table must answer correctly throughout: 4 threads with 2000 rounds
                    // each make 8000.
                    found += modifier->Localize("A", "common", "en") == "Text";
                }
            });
        }
    }
    EXPECT_EQ(found, 8000);
}

// Two tables of one archive say the same, whatever interrupts its way here.
TEST_F(LocalizationModifierTest, AKilledProcessLeavesOneWholeArchive) {
    std::atomic<int> offered = 0;
    const LocalServer server([&](const LocalServer::Request&) {
        // Each request gets an archive with the next number, so the text tells which archive it
        // came from.
        const std::string number = std::to_string(++offered);
        const std::string padding(20000, ' ');
        const std::string file = data_ / (number + ".zip");  // the next client may ask while this one is served
        // The padding puts the number at the start of one table and at the end of the other, so a
        // table cut short or mixed from two archives shows as two unequal halves.
        Pack(file, {{"en_a.strings", "\"N\" = \"" + number + "\";" + padding},
                    {"en_b.strings", padding + "\"N\" = \"" + number + "\";"}});
        return LocalServer::Answer("200 OK", "ETag: \"" + number + "\"\r\n", *Files::Read(file));
    });
    // A sound state reads like "3=3".
    const auto texts = [] { return Localization::Localize("N", "a") + "=" + Localization::Localize("N", "b"); };
    const auto start = [&](const std::string& address) {
        const auto modifier = std::make_shared<LocalizationModifier>(address);
        Localization::SetLocalizationModifier(modifier);
        modifier->Start();
    };
    bool hasBegun = false;
    int last = 0;
    int changes = 0;
    Engine::KillBeforeEachChange(
        [&](int) {
            if (!std::exchange(hasBegun, true)) Reset();
            Dispatcher::Instance();
            start(server.Address("/texts.zip"));
            const std::string before = texts();
            // Runs until the new archive shows in the texts, so that all the steps on the way
            // there can be interrupted. The limit ends a run in which nothing new comes.
            for (int i = 0; i < 5000 && texts() == before; ++i) {
                Frame();
                usleep(100);
            }
        },
        [&](int) {
            Reset();
            start("");
            // atoi() stops at the "=", so "3=3" gives 3, and a text that is no number gives 0. The
            // maximum with the last number makes a fall back to older texts, or their loss, fail
            // the comparison below; 0 means that no archive has arrived so far.
            const int number = std::max(last, std::atoi(texts().c_str()));
            if (number == 0) return;
            EXPECT_EQ(texts(), std::to_string(number) + "=" + std::to_string(number));
            changes += number > last;
            last = number;
        });
    // Without a single new number the comparisons above would have proved nothing.
    EXPECT_GT(changes, 0);
}

}  // namespace
}  // namespace Tovu
