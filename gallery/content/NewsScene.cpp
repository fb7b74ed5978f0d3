#include "gallery/content/NewsScene.h"

#include "common/content/pages/NewsFeedView.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/PanelManager.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "gallery/content/ContentServices.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using Interface::NewsFeed::NewsFeedView;

// Closed, it opens again.
struct Launcher : Engine::Component {
    Engine::Subscription back;

    void OnStart() override {
        auto& panels = Object().Add<Interface::PanelManager>();
        panels.panelsParent = &Object();
        panels.RegisterPanel<NewsFeedView>("NewsFeed/NewsFeedView");
        panels.Open<NewsFeedView>();
        back = Global<Interface::HardwareInputManager>().BackPressed.Subscribe(
            [&panels] { panels.OnBackButtonPressed(); });
    }
    void OnUpdate() override {
        auto& panels = *Object().Get<Interface::PanelManager>();
        if (panels.GetPanel<NewsFeedView>(true)->IsClosed()) panels.Open<NewsFeedView>();
    }
};

}  // namespace

void BuildNewsScene(Engine::SceneObject& root) {
    if (!Global<Engine::Templates>().Find("Templates/Interface/NewsFeed/NewsFeedView")) {
        Interface::NewsFeed::RegisterNewsFeedTemplates();
    }
    root.Add<ContentServices>();
    root.Add<Engine::Camera>().SetBackground(Global<Interface::Styles>().ColorByKey("ScreenBackground"));
    root.Add<Interface::BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
