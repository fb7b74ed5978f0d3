/*
 * Builds the catalogue scene on real services and a temporary data folder, then searches the
 * global index for part of a name. The index fills while frames go by, so Find asks it again after
 * each frame until it holds enough.
 */
#include "gallery/sky/CatalogueScene.h"

#include <thread>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/test/LogCapture.h"
#include "common/interface/test/InterfaceFixture.h"
#include "common/screens/menus/MenuTemplates.h"
#include "common/screens/search/SearchIndex.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;

class CatalogueSceneTest : public Interface::InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        root->Object().Destroy();
        // Comes before the services and the scene, so that whatever they store lands in the
        // temporary folder.
        Global<Engine::Folders>().KeepAllIn(data_.Path());
        Dispatcher::Instance();
        Interface::Menu::RegisterMenuTemplates();
        Interface::Search::RegisterSearchTemplates();
        auto& updates = Global<Engine::Scene>().Add("Updates").Add<Service::UpdateManager>();
        // The scene has the manager as a component; the registration only makes that same one
        // known as a service.
        Initializer::ServiceInitializer::RegisterInstance<Service::UpdateManager>(Initializer::ServiceRef(&updates));
        Global<Engine::Scene>().Root().Instantiate(BuildCatalogueScene, "Catalogue");
    }

    Engine::TemporaryFolder data_;
    const LogCapture log_;

    // Turns frames until there are enough, or for ten seconds.
    static std::vector<std::string> Find(const std::string& text, std::size_t enough) {
        std::vector<std::string> names;
        for (int i = 0; i < 50000 && names.size() < enough; ++i) {
            Frame();
            // 50000 rounds of 200 µs are ten seconds of sleep, which leaves real time to other
            // threads.
            std::this_thread::sleep_for(std::chrono::microseconds(200));
            // Each search returns everything again, and without this the names would pile up to
            // "enough".
            names.clear();
            for (const auto& item : Global<Interface::Search::SearchIndex>().FindExactSubstring(text)) {
                names.push_back(item->displayName);
            }
        }
        return names;
    }
};

TEST_F(CatalogueSceneTest, FindsOrionWithItsStarsAndItsNebula) {
    const auto found = Find("ori", 50);
    // Stops the test here, as front() needs at least one name.
    ASSERT_GE(found.size(), 50u);
    EXPECT_EQ(found.front(), "Orion");
    for (const char* name : {"Orion Nebula", "Betelgeuse", "Rigel"}) {
        EXPECT_TRUE(std::ranges::count(found, name)) << name;
    }
    EXPECT_EQ(log_.Errors(), std::vector<std::string>{});
}

}  // namespace
}  // namespace Tovu::Quenvar
