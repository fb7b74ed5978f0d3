/*
 * Tests the album of films against a local server that can fail or hang on demand, and a simulated
 * device that records calls. Each test prepares the answers first, then opens the scene and runs
 * it until a text shows up or the time is over. They cover the address that is handed to the
 * player, a touch that lasts while the page changes, and loading again after errors.
 */
#include "gallery/app/AlbumScene.h"

#include <thread>

#include "common/foundation/metrics/AppAnalytics.h"
#include "common/foundation/startup/Settings.h"
#include "common/interface/buttons/Button.h"
#include "common/services/server/InternetChecker.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Files.h"
#include "engine/render/Image.h"
#include "gallery/guide/GuideCard.h"
#include "gallery/test/GuideSceneFixture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;

class AlbumSceneTest : public GuideSceneTest {
protected:
    // Serves one film for each name, which is its id, title and stream at once. The tests can
    // therefore look for the name on the page. The picture lies at sourceUrl plus fileName, the
    // path that the tests pass to SetTrouble to hold back a single film.
    void ServeFilms(const std::vector<std::string>& names) {
        Global<Settings>().UseServer(server_.Address(""));
        Json films = Json::array();
        for (const std::string& name : names) {
            const std::string picture = name + ".png";
            server_.SetFile("/films/" + picture, Engine::EncodePng({1, 1, 3, {90, 90, 90}}), "image/png");
            const Json thumbnail{{"fileName", picture}, {"width", 1}, {"height", 1}};
            const Json content{{"langCode", "en"},
                               {"name", name},
                               {"description", ""},
                               {"sourceUrl", "/films/"},
                               {"copyrights", Json::array()},
                               {"httpStreamPlaylist", name},
                               {"videos", Json::array()},
                               {"thumbnails", {thumbnail}}};
            films.push_back({{"node", {{"id", name}, {"content", content}}}});
        }
        server_.SetAnswer("mediaCategory",
                          Json{{"mediaCategory", {{"id", "how-to"}, {"mediaItems", {{"edges", films}}}}}});
    }
};

TEST_F(AlbumSceneTest, FilmsPlayWithTheSignatureOfTheirServer) {
    auto& analytics = Global<Engine::Scene>().Add("Analytics").Add<Metrics::AppAnalytics>();
    Initializer::ServiceInitializer::RegisterInstance<Metrics::AppAnalytics>(Initializer::ServiceRef(&analytics));
    // Written before the scene opens, so that the key is there when the film is played.
    Engine::Files::Write(data_ / "remote_config.json",
                         R"({"galleryAuthKey": {"variants": [{"variant_value": "secret"}]}})");
    Global<Settings>().UseServer(server_.Address(""));
    server_.SetFile("/films/moonrise.png", Engine::EncodePng({1, 1, 3, {90, 90, 90}}), "image/png");
    server_.SetAnswer("mediaCategory", ParseJson(R"({"mediaCategory": {"id": "how-to", "mediaItems": {"edges": [
        {"node": {"id": "moonrise", "content": {
            "langCode": "en", "name": "Moonrise", "description": "", "sourceUrl": "/films/", "copyrights": [],
            "httpStreamPlaylist": "https://example.org/moonrise.m3u8", "videos": [],
            "thumbnails": [{"fileName": "moonrise.png", "width": 1, "height": 1}]}}}]}}})"));
    Open(BuildAlbumScene);
    ASSERT_TRUE(WaitFor([&] { return Shows("Moonrise"); }));

    auto* film = scene_->GetBelow<GuideCard>()->Object().GetBelow<Interface::Button>();
    film->OnButtonClick(*film);
    // Needs at least one recorded call, and no frame runs after the click: the button has to start
    // the film at once.
    const auto& call = Global<Engine::SimulatedDevice>().Calls().back();
    EXPECT_EQ(call.name, "SystemActions.PlayVideo");
    // Only the beginning is compared, up to the timestamp, whose value is left open.
    EXPECT_TRUE(call.arguments[0].starts_with("https://example.org/moonrise.m3u8?timestamp=")) << call.arguments[0];
}

// Each picture that comes arranges the page anew.
TEST_F(AlbumSceneTest, AFilmPlaysAlsoWhileOthersAreOnTheirWay) {
    ServeFilms({"moonrise", "moonset"});
    server_.SetTrouble(Engine::StandInServer::Trouble::Hanging, "/films/moonset.png");
    Open(BuildAlbumScene);
    ASSERT_TRUE(WaitFor([&] { return Shows("moonrise"); }));
    // Makes sure that the second film is still to come when the finger goes down; otherwise the
    // page would not change under it.
    ASSERT_FALSE(Shows("moonset"));

    // The finger stays down while the other picture arrives and is lifted only after the loop, so
    // the press has to outlast the new arrangement.
    Press(scene_->GetBelow<GuideCard>()->Object().GetBelow<Interface::Button>()->Position());
    server_.SetTrouble(Engine::StandInServer::Trouble::None, "/films/moonset.png");
    // Ends as soon as the film shows, or after 200 frames, so that a missing picture cannot hang
    // the test.
    for (int i = 0; i < 200 && !Shows("moonset"); ++i) {
        Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    Lift();
    const auto& calls = Global<Engine::SimulatedDevice>().Calls();
    // Any number of calls above zero will do, and others may stand around it.
    EXPECT_TRUE(std::ranges::count(calls, "SystemActions.PlayVideo", &Engine::SimulatedDevice::Call::name));
    EXPECT_TRUE(WaitFor([&] { return Shows("moonset"); }));
}

TEST_F(AlbumSceneTest, BringsWhatIsMissingOnceTheNetworkIsBack) {
    using Trouble = Engine::StandInServer::Trouble;
    // The films are there from the start, but the errors set next keep them from the page.
    ServeFilms({"moonrise", "moonset"});
    server_.SetTrouble(Trouble::Errors);
    Open(BuildAlbumScene);
    WaitFor(Engine::Frames(500));
    EXPECT_TRUE(Shows("Waiting for the server"));

    auto& clock = Global<Engine::Clock>();
    const auto comeBack = [&] {
        // Moves the clock on by ten minutes without waiting for them, then reports the network.
        clock.SetUtc(clock.Utc() + std::chrono::minutes(10));
        InternetChecker::Instance()->InternetAvailable();
    };
    server_.SetTrouble(Trouble::None);
    // Now only this picture fails, so the first return brings one film and the second has to fetch
    // the other.
    server_.SetTrouble(Trouble::Errors, "/films/moonset.png");
    comeBack();
    EXPECT_TRUE(WaitFor([&] { return Shows("moonrise"); }));
    server_.SetTrouble(Trouble::None, "/films/moonset.png");
    comeBack();
    EXPECT_TRUE(WaitFor([&] { return Shows("moonset"); }));
    // What came first must still be there after the second load.
    EXPECT_TRUE(Shows("moonrise"));
}

}  // namespace
}  // namespace Tovu::Quenvar
