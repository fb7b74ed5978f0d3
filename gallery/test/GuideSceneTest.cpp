#include "gallery/sky/GuideScene.h"

#include <atomic>
#include <thread>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/test/LogCapture.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/test/InterfaceFixture.h"
#include "common/screens/menus/MenuTemplates.h"
#include "common/screens/search/SearchIndex.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/Image.h"
#include "gallery/server/Catalogue.h"
#include "gallery/sky/CatalogueScene.h"
#include "gallery/sky/SatellitesScene.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface::Search;
using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;
using Initializer::ServiceRef;

class GuideSceneTest : public Interface::InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        root->Object().Destroy();
        Global<Engine::Folders>().KeepAllIn(data_.Path());
        Dispatcher::Instance();
        Interface::Menu::RegisterMenuTemplates();
        RegisterSearchTemplates();
        auto& updates = Global<Engine::Scene>().Add("Updates").Add<Service::UpdateManager>();
        ServiceInitializer::RegisterInstance<Service::UpdateManager>(ServiceRef(&updates));
    }
    void UseServer() {
        struct States : Service::Core::BaseServiceStates {
            std::string url;
            std::string ServerUrl() const override { return url; }
        };
        const auto states = std::make_shared<States>();
        states->url = server_.Address("");
        ServiceInitializer::RegisterInstance<States>(ServiceRef(states));
        Sky::ServeCatalogue(server_);
        server_.SetAnswer("GetSkyObjectsChangesFeed", {{"skyObjectsChangesFeed", {{"edges", Json::array()}}}});
    }
    void Open(void (*build)(SceneObject&)) {
        scene_ = &Global<Engine::Scene>().Root().Instantiate(build, "Scene");
        WaitFor([&] { return !Texts().empty(); });
        Frame(60);
    }

    using Json = Engine::StandInServer::Json;
    using Texts_ = std::vector<std::string>;

    // What is on the screen, or also what is beyond its edges.
    Texts_ Texts(bool isAll = false) const {
        Texts_ texts;
        for (const auto* text : scene_->GetAllBelow<Interface::SpriteText>()) {
            if (isAll || text->Object().IsActiveInHierarchy()) texts.push_back(text->Text());
        }
        std::erase(texts, "");
        return texts;
    }
    bool Shows(const std::string& part, bool isAll = false) const {
        return std::ranges::any_of(Texts(isAll), [&](const auto& text) { return text.find(part) != text.npos; });
    }
    // Turns frames until it is so, or for ten seconds.
    template <class Condition>
    static bool WaitFor(Condition condition) {
        using Clock = std::chrono::steady_clock;
        for (const auto end = Clock::now() + std::chrono::seconds(10); !condition() && Clock::now() < end;) {
            Frame();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return condition();
    }
    static Texts_ Find(const std::string& text) {
        Texts_ names;
        for (const auto& item : Global<SearchIndex>().FindExactSubstring(text)) names.push_back(item->displayName);
        return names;
    }
    void Type(const std::string& text) const {
        scene_->GetBelow<SearchView>()->currentPage->OnSearchTextChanged(text);
        Frame(3);
    }
    // A row by its text, as far as it begins like that.
    void TapRow(const std::string& text) const {
        for (auto* row : scene_->GetAllBelow<Interface::ListItem>()) {
            if (!row->Object().IsActiveInHierarchy() || !row->text->Text().starts_with(text)) continue;
            row->OnButtonClick(*row);
            return Frame(60);
        }
        ADD_FAILURE() << "no row " << text;
    }
    static void GoBack() {
        Global<Interface::HardwareInputManager>().BackPressed();
        Frame(60);
    }

    Engine::TemporaryFolder data_;
    const LogCapture log_;
    Engine::StandInServer server_;
    Engine::Ref<SceneObject> scene_;
};

TEST_F(GuideSceneTest, FindsOrionWithItsStarsAndItsNebula) {
    Open(BuildCatalogueScene);
    const auto found = Find("ori");
    ASSERT_GE(found.size(), 50u);
    EXPECT_EQ(found.front(), "Orion");
    for (const char* name : {"Orion Nebula", "Betelgeuse", "Rigel"}) {
        EXPECT_TRUE(std::ranges::count(found, name)) << name;
    }
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, TakesInAFeedWhileOneSearches) {
    UseServer();
    std::atomic<bool> isReady = false;
    server_.SetAnswer("GetSkyObjectsChangesFeed", [&](const Json& variables) {
        while (!isReady) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        const Json nova{{"__typename", "Star"}, {"id", 78086}, {"name", "T"},     {"l10nTag", "T Coronae Borealis"},
                        {"ra", 15.99},          {"dec", 25.9}, {"magnitude", 2.5}};
        Json edges = Json::array();
        if (variables["after"].is_null()) edges.push_back({{"removed", false}, {"node", nova}});
        return Json{{"skyObjectsChangesFeed", {{"edges", edges}}}};
    });
    Open(BuildCatalogueScene);
    Type("coronae b");
    EXPECT_TRUE(Shows("Alphecca"));
    EXPECT_FALSE(Shows("T Coronae Borealis"));
    isReady = true;
    EXPECT_TRUE(WaitFor([&] { return Shows("T Coronae Borealis"); }));

    TapRow("T Coronae");
    EXPECT_TRUE(Shows("For the naked eye"));
    GoBack();
    EXPECT_TRUE(Shows("Alphecca"));
    EXPECT_FALSE(Shows("For the naked eye"));
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, HasThePicturesOfTheServerOnItsPages) {
    UseServer();
    server_.SetFile("/pictures/ring.png", Engine::EncodePng({2, 1, 4, std::vector<std::uint8_t>(8, 200)}), "image/png");
    server_.SetAnswer("getSkyObjectMediaItems", Json::parse(R"({"skyObject": {"id": "6", "galleryMediaItems": [
        {"id": "ring", "content": {"langCode": "en", "name": "Ring and shadow", "sourceUrl": "/pictures/",
         "downloadUrl": "ring.png", "copyrights": [], "thumbnails": [{"fileName": "ring.png", "width": 2,
         "height": 1}]}}]}})"));
    Open(BuildCatalogueScene);
    TapRow("Saturn");
    EXPECT_TRUE(WaitFor([&] { return Shows("Ring and shadow", true); }));
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, ShowsSatellitesWithTheOrbitsOfToday) {
    UseServer();
    Open(BuildSatellitesScene);
    EXPECT_TRUE(WaitFor([&] { return Shows("Stations and telescopes") && !Shows("out of date"); }));
    TapRow("Stations");
    EXPECT_TRUE(WaitFor([&] { return Shows("Tiangong"); }));
    TapRow("ISS");
    for (const char* text : {"International Space Station", "Crew", "Latitude"}) EXPECT_TRUE(Shows(text, true)) << text;
    GoBack();
    EXPECT_TRUE(Shows("Tiangong"));
    GoBack();
    EXPECT_TRUE(Shows("Rocket stages"));
    GoBack();  // nowhere to go from here
    EXPECT_TRUE(Shows("Rocket stages"));
    EXPECT_EQ(log_.Errors(), Texts_{});
}

TEST_F(GuideSceneTest, SaysWhichOrbitsAreTooOld) {
    Open(BuildSatellitesScene);
    EXPECT_TRUE(Shows("Its orbit data is out of date."));
    TapRow("ISS");
    EXPECT_TRUE(Shows("Crew", true));
    EXPECT_FALSE(Shows("Latitude", true));
    EXPECT_FALSE(Shows("Altitude", true));
}

}  // namespace
}  // namespace Tovu::Quenvar
