/*
 * Shows the news feed as a scene of its own. The builder sets up the content services, camera and
 * interface, and a launcher component then registers the feed's panel, opens it and supplies the
 * texts for credits and sources. While the scene runs, the launcher passes internal links and the
 * back button on to the panels, and opens the feed again whenever it is found closed.
 */
#include "gallery/content/NewsScene.h"

#include <fmt/format.h>

#include "common/content/pages/LinkVisibilityInfo.h"
#include "common/content/pages/NewsFeedView.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/PanelManager.h"
#include "common/services/links/OpenURLManager.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "gallery/content/ContentServices.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using Interface::NewsFeed::NewsFeedView;

// Everybody to whom something is owed, with their pages.
std::string CreditOf(const Service::NewsFeed::NewsFeedItem& item) {
    // Links without a title are left out, and the separator is added only once something stands
    // before it, so there is none at either end. A link with an address becomes an anchor, one
    // without stays plain text: A with a page and B without give a linked A, the dot, then B.
    std::string credit;
    for (const auto& link : item.Links) {
        if (link.Title.empty()) continue;
        if (!credit.empty()) credit += " · ";
        credit += link.Url.empty() ? link.Title : fmt::format("<a href=\"{}\">{}</a>", link.Url, link.Title);
    }
    return credit;
}

// What an article without buttons was written by.
std::vector<Service::NewsFeed::NewsFeedAction> SourceOf(const Service::NewsFeed::NewsFeedItem& item) {
    const Interface::NewsFeed::LinkVisibilityInfo source(item.Links.back());
    // The last link counts as the source. Without an address there is nothing to open, so no
    // button is made.
    if (item.Links.back().Url.empty()) return {};
    return {{.Title = source.Title(), .IconName = source.iconName, .Url = item.Links.back().Url}};
}

// Closed, it opens again.
struct Launcher : Engine::Component {
    // Held here because the handlers refer to the panels and the view that belong to this
    // component's scene.
    Engine::Subscription back;
    Engine::Subscription links;  // from one article to another

    void OnStart() override {
        auto& panels = Object().Add<Interface::PanelManager>();
        panels.panelsParent = &Object();
        // The order matters: the panel type is registered before it is opened, and the view is
        // fetched after that to be customized.
        panels.RegisterPanel<NewsFeedView>("NewsFeed/NewsFeedView");
        panels.Open<NewsFeedView>();
        auto& view = *panels.GetPanel<NewsFeedView>(true);
        view.detail->infoControl->customizer = {CreditOf, SourceOf};
        links = Service::NewsFeed::NewsFeedProvider::Instance()->OnRedirectInternalURL.Subscribe(
            [&view](const std::string& link) {
                const auto [what, id] = OpenURLManager::ParseURL(link);
                // Other kinds of internal link are ignored; only one whose first part is news
                // names an article to open.
                if (what == "news") view.SetItemIdToOpen(id);
            });
        back = Global<Interface::HardwareInputManager>().BackPressed.Subscribe(
            [&panels] { panels.OnBackButtonPressed(); });
    }
    void OnUpdate() override {
        auto& panels = *Object().Get<Interface::PanelManager>();
        // Asked in every frame, so it does not matter whether the back button or the view itself
        // did the closing.
        if (panels.GetPanel<NewsFeedView>(true)->IsClosed()) panels.Open<NewsFeedView>();
    }
};

}  // namespace

void BuildNewsScene(Engine::SceneObject& root) {
    // The templates are registered only if they cannot be found, so the scene can be built again,
    // or after others that registered them.
    if (!Global<Engine::Templates>().Find("Templates/Interface/NewsFeed/NewsFeedView")) {
        Interface::NewsFeed::RegisterNewsFeedTemplates();
    }
    // The launcher's start uses the feed provider, which this component initializes.
    root.Add<ContentServices>();
    root.Add<Engine::Camera>().SetBackground(Global<Interface::Styles>().ColorByKey("ScreenBackground"));
    root.Add<Interface::BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
