#include "gallery/app/AlbumScene.h"

#include "common/foundation/metrics/AppAnalytics.h"
#include "common/foundation/startup/Settings.h"
#include "common/interface/buttons/Button.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Files.h"
#include "engine/render/Image.h"
#include "gallery/guide/GuideCard.h"
#include "gallery/test/GuideSceneFixture.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;

class AlbumSceneTest : public GuideSceneTest {};

TEST_F(AlbumSceneTest, FilmsPlayWithTheSignatureOfTheirServer) {
    auto& analytics = Global<Engine::Scene>().Add("Analytics").Add<Metrics::AppAnalytics>();
    Initializer::ServiceInitializer::RegisterInstance<Metrics::AppAnalytics>(Initializer::ServiceRef(&analytics));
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
    const auto& call = Global<Engine::SimulatedDevice>().Calls().back();
    EXPECT_EQ(call.name, "SystemActions.PlayVideo");
    EXPECT_TRUE(call.arguments[0].starts_with("https://example.org/moonrise.m3u8?timestamp=")) << call.arguments[0];
}

}  // namespace
}  // namespace Tovu::Quenvar
