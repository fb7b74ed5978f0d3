#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/screens/search/SearchProvider.h"
#include "common/screens/search/SearchView.h"
#include "common/services/server/ServiceStates.h"
#include "gallery/guide/GuidePictures.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/registry/BaseObjects.h"
#include "sky/model/registry/EllipticalObjectsLoader.h"

namespace Tovu::Quenvar {

// What scenes about the objects of the sky have in common: the whole catalogue, with the satellites of a server, and a
// page about each object. The place is that of the device. With a server, its news come in while the scene runs.
class GuideScene : public Engine::Component {
public:
    // Adds a scene with all that it needs.
    template <class Scene>
    static void Build(Engine::SceneObject& root) {
        AddServices(root);
        root.Add<Scene>();
    }

    void OnStart() override;

    // None when the catalogue doesn't know it either.
    std::shared_ptr<Sky::SkyObject> Find(const Sky::SkyObjectKey& key) const;
    const std::shared_ptr<Sky::BaseObjects>& Objects() const { return objects_; }
    const std::shared_ptr<Sky::SkyObjectsDataProvider>& Records() const { return records_; }
    // Of this place and this moment.
    const GuideSky& Sky() const;

    bool HasServer() const { return !states_->ServerUrl().empty(); }

    void OpenPage(const Sky::SkyObject& object);

protected:
    // The catalogue is there.
    virtual void Open() = 0;
    // The place is another one, or the catalogue has changed.
    virtual void Renew() = 0;

    // A list to search, which opens again when it was closed.
    void OpenSearch(std::shared_ptr<Interface::Search::SearchProvider> provider, std::vector<std::string> tabPictures);

private:
    static void AddServices(Engine::SceneObject& root);
    void Begin();
    // For what is new in the catalogue.
    void AskServer();
    void CompletePage();
    void ShowField();
    void RenewPage();
    // Whoever stays sees what is up now, and so does whoever comes back.
    Engine::Routine KeepUp();
    void CatchUp();

    const Service::Core::IBaseServiceStates* states_ = nullptr;
    std::shared_ptr<Sky::SkyObjectsDataProvider> records_ = std::make_shared<Sky::SkyObjectsDataProvider>();
    std::shared_ptr<Sky::BaseObjects> objects_;
    std::shared_ptr<Sky::EllipticalObjectsLoader> smallBodies_ = std::make_shared<Sky::EllipticalObjectsLoader>();
    mutable std::optional<GuideSky> sky_;
    Engine::Ref<Interface::Search::SearchView> search_;
    Engine::Ref<GuidePage> page_;
    Sky::SkyObjectKey shown_;  // on the page
    std::optional<GuidePictures> pictures_;
    std::vector<Engine::Subscription> subscriptions_;
};

// A row for an object, or one that says or does something else.
struct SkyItem : Interface::Search::SearchItem {
    Sky::SkyObjectKey key;
    std::string icon;  // for what has no picture

    // For what has none to load: drawn when a row shows it, as it is at a moment.
    mutable std::optional<LatePicture> drawing;
    mutable double drawnJd = 0;
};

// Searches in such a scene, and on its server: a tap on an object opens its page.
class GuideSearch : public Interface::Search::SearchProvider {
public:
    explicit GuideSearch(GuideScene& scene);

    void SelectItem(const Interface::Search::SearchItemPtr& item) override;
    Interface::Control* GetCustomIcon(const Interface::Search::SearchItem& item,
                                      Engine::SceneObject& row) const override;

protected:
    GuideScene& scene_;
};

}  // namespace Tovu::Quenvar
