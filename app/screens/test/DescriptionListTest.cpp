/*
 * Runs the list of descriptions and the provider of its pictures against a local server, through
 * several starts of the application within one test. The constructor's handler answers with
 * whatever archive holds at that moment, Offer fills it, and Start asks the provider for the set
 * and waits until the log tells of an unpacking. CountHigh then tells the server's pictures from
 * the shipped ones by their width. The temporary folder outlasts each Start, so a later one finds
 * what an earlier one left on disk.
 */
#include "app/screens/menu/DescriptionList.h"

#include <algorithm>

#include "app/screens/menu/DescriptionProvider.h"
#include "app/templates/Templates.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/Settings.h"
#include "common/foundation/test/LogCapture.h"
#include "common/foundation/texts/Localization.h"
#include "common/screens/test/ScreensFixture.h"
#include "common/services/test/Pack.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/net/test/LocalServer.h"
#include "engine/render/Texture.h"

namespace Tovu::Quenvar::UI {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Engine::LocalServer;

// Offer takes names from the front of this list, so the order decides what a smaller set would
// lack.
constexpr const char* kNames[] = {"tutorial_top", "tutorial_legend", "tutorial_controls", "tutorial_TM"};

// A picture twice as high as wide, so that it differs from those that ship.
std::string HighPicture() {
    // 10 x 20 pixels of 3 bytes each make the 600. CountHigh looks for the width of 10.
    return EncodePng(Engine::Image{.width = 10, .height = 20, .channels = 3, .pixels = std::vector<std::uint8_t>(600)});
}

class DescriptionListTest : public Interface::ScreensTest {
protected:
    DescriptionListTest()
        : server([this](const LocalServer::Request& request) {
              // The tag stays "1" whatever archive holds, so a request that names it gets no new
              // archive, even after a test has swapped the contents.
              if (request.Has("If-None-Match: \"1\"")) return std::string("HTTP/1.1 304 Not Modified\r\n\r\n");
              return LocalServer::Answer("200 OK", "ETag: \"1\"\r\n", archive);
          }) {}

    // The next start of the application, until the server's set is unpacked.
    void Start(const std::string& language) {
        ScreensTest::SetUp();
        Global<Engine::Folders>().KeepAllIn(data.Path());
        Localization::SetActiveLanguage(language);
        Dispatcher::Instance();
        // The temporary folder stands in for the read-only data just until Settings has been asked
        // for, so that the server's address is taken from this file. The shipped data must be back
        // before any picture is looked up.
        Files::Write(data / "settings.json", R"({"serverUrl": ")" + server.Address("/") + "\"}");
        Global<Engine::Folders>().SetReadOnlyData(data.Path());
        Global<Settings>();
        Global<Engine::Folders>().SetReadOnlyData(Engine::Folders::Shipped());
        const std::size_t before = server.Requests().size();
        DescriptionProvider::PrepareDescription("Quenvar/v1/");
        DescriptionProvider::PrepareDescription("Quenvar/v1/");
        // The log grows over all starts of a test, so the wait compares with the count at this
        // point and not with zero.
        EXPECT_TRUE(WaitFor([&, sets = CountUnpacked()] { return CountUnpacked() > sets; }));
        EXPECT_EQ(server.Requests().size(), before + 1) << "once in a run";
    }
    void Offer(std::size_t count) {
        std::vector<std::pair<std::string, std::string>> entries;
        for (std::size_t i = 0; i < count; ++i) entries.emplace_back(kNames[i] + std::string(".png"), HighPicture());
        Pack(data / "offer.zip", entries);
        archive = *Files::Read(data / "offer.zip");
    }
    // Sets, whole or not, since the test began.
    std::ptrdiff_t CountUnpacked() const {
        return std::ranges::count_if(log.Lines(),
                                     [](const std::string& line) { return line.starts_with("DescriptionExtracted"); });
    }
    // Of the pictures that show.
    static int CountHigh() {
        int count = 0;
        int answers = 0;
        // The callbacks write to two locals by reference, so the function may not return before
        // each has answered. A missing picture counts as an answer too, else the wait would run
        // out.
        for (int i = 0; i < DescriptionProvider::ItemCount; ++i) {
            DescriptionProvider::LoadTexture(i, [&](const std::shared_ptr<Engine::Texture>& picture) {
                count += picture && picture->Width() == 10;
                ++answers;
            });
        }
        EXPECT_TRUE(WaitFor([&] { return answers == DescriptionProvider::ItemCount; }));
        return count;
    }

    Engine::TemporaryFolder data;
    const LogCapture log;
    // Declared before the server, whose handler reads it: members go in reverse order, so the
    // server ends first.
    std::string archive;
    LocalServer server;
};

TEST_F(DescriptionListTest, AWholeSetReplacesWhatShips) {
    Offer(4);
    Start("zh");
    EXPECT_TRUE(server.Requests().front().line.starts_with("GET /description/Quenvar/v1/zh.zip"));
    EXPECT_EQ(CountHigh(), 4);

    const std::string lost = Files::Join(Global<Engine::Folders>().Persistent(), "description/zh/tutorial_TM.png");
    Files::Delete(lost);
    // Three of the four files are still there, yet the count is 0 and not 3, since a set with a
    // gap gives way as a whole.
    EXPECT_EQ(CountHigh(), 0) << "never some of each";
    Start("zh");
    EXPECT_EQ(CountHigh(), 4) << "unpacked again, although the server has nothing new";
}

TEST_F(DescriptionListTest, ADamagedSetIsFetchedAnew) {
    Offer(4);
    const std::string whole = archive;
    // The 8 steps over the four letters and four bytes of the chunk's data. An XOR with a value
    // other than zero surely changes the byte.
    archive[archive.find("IDAT") + 8] ^= 0x55;  // in a picture
    Start("en");
    EXPECT_EQ(CountHigh(), 0);
    // The sound archive comes under the same tag as the damaged one. A request with that tag would
    // get a 304, so the 4 below also shows that the tag of a bad set is not sent.
    archive = whole;
    Start("en");
    EXPECT_EQ(CountHigh(), 4);
}

TEST_F(DescriptionListTest, RowsAreAsHighAsTheyNeedToBe) {
    Offer(4);
    Start("en");
    RegisterTemplates();
    auto& list = root->Object().AddChild("List").Add<DescriptionList>();
    list.anchor = {Interface::Anchor::BothSides, Interface::Anchor::BothSides};
    list.Init();
    Frame(3);
    const auto& first = dynamic_cast<DescriptionListItem&>(*list.GetItem(0, 0));
    // The picture arrives some time after the row exists, and its height stays 0 until then.
    EXPECT_TRUE(WaitFor([&] { return first.sprite->designSize.y > 0; }));
    EXPECT_TRUE(first.label->Text().starts_with("<b>"));
    // The picture is 10 by 20, so a width of 328 gives 2 * 328 = 656.
    EXPECT_FLOAT_EQ(first.sprite->designSize.y, 656) << "twice the width of the screen without its margins";
    EXPECT_GT(first.designSize.y, 656 + first.label->designSize.y);
}

}  // namespace
}  // namespace Tovu::Quenvar::UI
