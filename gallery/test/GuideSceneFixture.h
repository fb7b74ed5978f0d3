/*
 * Gives the tests of the guide scenes a whole environment: services, a temporary data folder, a
 * captured log and a server inside the process. A test may first call UseServer and set answers,
 * then calls Open with the function that builds its scene, and from there types, taps rows and
 * goes back. What it checks is mostly the text on the screen, read by Texts and Shows. The address
 * of the server lives in shared states, so a test can change it while the scene runs.
 */
#pragma once

#include <algorithm>

#include "common/foundation/basics/Json.h"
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
#include "gallery/guide/GuideScene.h"
#include "gallery/server/Catalogue.h"

namespace Tovu::Quenvar {

// A scene about the objects of the sky, with a server of its own or without one.
class GuideSceneTest : public Interface::InterfaceTest {
protected:
    // The folder and the services come first, because a scene built by Open may ask for them at
    // once.
    void SetUp() override {
        InterfaceTest::SetUp();
        root->Object().Destroy();
        Engine::Global<Engine::Folders>().KeepAllIn(data_.Path());
        Dispatcher::Instance();
        Interface::Menu::RegisterMenuTemplates();
        Interface::Search::RegisterSearchTemplates();
        auto& updates = Engine::Global<Engine::Scene>().Add("Updates").Add<Service::UpdateManager>();
        Initializer::ServiceInitializer::RegisterInstance<Service::UpdateManager>(Initializer::ServiceRef(&updates));
        Initializer::ServiceInitializer::RegisterInstance<States>(Initializer::ServiceRef(states_));
    }
    void TearDown() override {
        server_.Stop();  // its satellites ask for the time
        InterfaceTest::TearDown();
    }
    // Call it before Open, so that the scene finds the address from its first request. The feed
    // has no news here; a test that wants some sets another answer in its place.
    void UseServer() {
        states_->url = server_.Address("");
        Sky::ServeCatalogue(server_);
        server_.SetAnswer("GetSkyObjectsChangesFeed", {{"skyObjectsChangesFeed", {{"edges", Json::array()}}}});
    }
    void Open(void (*build)(Engine::SceneObject&)) {
        scene_ = &Engine::Global<Engine::Scene>().Root().Instantiate(build, "Scene");
        // Waits for the first visible text, since a scene may start out empty, then lets it
        // settle.
        WaitFor([&] { return !Texts().empty(); });
        Frame(60);
    }

    using Texts_ = std::vector<std::string>;

    // What is on the screen, or also what is beyond its edges.
    Texts_ Texts(bool isAll = false) const {
        Texts_ texts;
        for (const auto* text : scene_->GetAllBelow<Interface::SpriteText>()) {
            if (isAll || text->Object().IsActiveInHierarchy()) texts.push_back(text->Text());
        }
        // Empty texts tell nothing, and Open would take one for a sign that the scene is ready.
        std::erase(texts, "");
        return texts;
    }
    // Looks for a part of a text, so "5:12" is also found in "15:12".
    bool Shows(const std::string& part, bool isAll = false) const {
        return std::ranges::any_of(Texts(isAll), [&](const auto& text) { return text.find(part) != text.npos; });
    }
    static Texts_ Find(const std::string& text) {
        Texts_ names;
        for (const auto& item : Engine::Global<Interface::Search::SearchIndex>().FindExactSubstring(text))
            names.push_back(item->displayName);
        return names;
    }
    // Hands the text straight to the page, past the field and its keyboard. The three frames are
    // enough only for what is known locally; answers of a server need WaitFor.
    void Type(const std::string& text) const {
        scene_->GetBelow<Interface::Search::SearchView>()->currentPage->OnSearchTextChanged(text);
        Frame(3);
    }
    // The first row with this in its text.
    void TapRow(const std::string& text) const {
        for (auto* row : scene_->GetAllBelow<Interface::ListItem>()) {
            if (!row->Object().IsActiveInHierarchy() || row->text->Text().find(text) == text.npos) continue;
            // Calls the handler itself, so a row also opens where a touch could not reach it.
            row->OnButtonClick(*row);
            return Frame(60);
        }
        // The test goes on after this failure, with the scene unchanged.
        ADD_FAILURE() << "no row " << text;
    }
    // Of the open page.
    Interface::Button& ShareButton() const {
        return *scene_->GetBelow<GuidePage>()->bar->rightControl->Object().Get<Interface::Button>();
    }
    static void GoBack() {
        Engine::Global<Interface::HardwareInputManager>().BackPressed();
        Frame(60);
    }

    // At first there is no server.
    struct States : Service::Core::BaseServiceStates {
        std::string url;
        std::string ServerUrl() const override { return url; }
    };
    // The pointer is fixed but the states are not: the registered service sees a new url at once.
    const std::shared_ptr<States> states_ = std::make_shared<States>();
    Engine::TemporaryFolder data_;
    const LogCapture log_;
    Engine::StandInServer server_;
    Engine::Ref<Engine::SceneObject> scene_;
};

}  // namespace Tovu::Quenvar
