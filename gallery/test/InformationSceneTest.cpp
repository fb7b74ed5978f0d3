/*
 * Builds the information scene under the global scene's root and goes through it with the button
 * named "Right", one title after the other. On each page the texts of the whole object tree are
 * gathered and checked for the title, for their number and for keys left untranslated. The log is
 * checked last, since it covers all the pages gone through.
 */
#include "gallery/sky/InformationScene.h"

#include <regex>

#include "common/foundation/metrics/FileLogger.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/test/LogCapture.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/test/InterfaceFixture.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using Engine::SceneObject;

class InformationSceneTest : public Interface::InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        root->Object().Destroy();
        // Set before the services below start, so that what they write goes to the temporary
        // folder.
        Global<Engine::Folders>().KeepAllIn(data_.Path());
        Dispatcher::Instance();
        auto& updates = Global<Engine::Scene>().Add("Updates").Add<Service::UpdateManager>();
        Initializer::ServiceInitializer::RegisterInstance<Service::UpdateManager>(Initializer::ServiceRef(&updates));
    }

    // Goes depth first through the object and all below it, adding to the caller's list, which has
    // to be empty at the start.
    static void Collect(const SceneObject& object, std::vector<std::string>& texts) {
        if (const auto* text = object.Get<Interface::SpriteText>()) texts.push_back(text->Text());
        for (int i = 0; i < object.ChildCount(); ++i) Collect(*object.Child(i), texts);
    }

    Engine::TemporaryFolder data_;
    const LogCapture log_;
};

TEST_F(InformationSceneTest, HasAPageForEachKindAndNoKeysOnThem) {
    SceneObject& scene = Global<Engine::Scene>().Root().Instantiate(BuildInformationScene, "Information");
    Frame(5);
    auto* next = Interface::GetChildRecursively<Interface::Button>(*scene.Get<Interface::Control>(), "Right");
    ASSERT_TRUE(next);
    // The whole text has to match: "SPECTRAL_CLASS" or "%{name}" counts as a key, "89%" does not.
    const std::regex key("%.*|.*%\\{.*|[A-Za-z]+_.*");
    std::vector<std::string> all;
    // Sirius stands at both ends: the tenth click has to lead round to the first page.
    for (const char* title : {"Sirius", "Saturn", "Moon", "Orion", "Orion Nebula", "Geminids", "Halley’s Comet",
                              "Vesta", "International Space Station", "Juno", "Sirius"}) {
        std::vector<std::string> texts;
        Collect(scene, texts);
        EXPECT_TRUE(std::ranges::count(texts, title)) << title;
        EXPECT_GT(texts.size(), 12u) << title;
        for (const std::string& text : texts) EXPECT_FALSE(std::regex_match(text, key)) << text;
        next->OnButtonClick(*next);
        Frame(2);
    }
    EXPECT_EQ(log_.Errors(), std::vector<std::string>{});
    // The file is read back next, so lines still held in memory have to be written first.
    FileLogger::Instance()->Flush();
    const auto kept = Engine::Files::ReadText(FileLogger::LogPath());
    EXPECT_TRUE(kept && kept->find("GetValueForKey: SPECTRAL_CLASS: A0m") != kept->npos);
}

}  // namespace
}  // namespace Tovu::Quenvar
