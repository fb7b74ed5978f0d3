/*
 * Runs a scene around the sky catalogue: it registers the services, waits for the catalogue, then
 * opens the list of the derived scene and keeps it and the object page up to date. OnStart leads
 * to Begin once the catalogue is there, and Begin sets up what later calls rely on. Timer, place,
 * satellites and network each trigger a renewal or a request to the server. The search at the end
 * turns a tapped row into an object through Find and hands it to OpenPage.
 */
#include "gallery/guide/GuideScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/services/links/Sharing.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "gallery/guide/DevicePlace.h"
#include "gallery/interface/OnlyPanel.h"
#include "sky/catalog/feeds/SatelliteLoader.h"
#include "sky/model/registry/CreateObject.h"

namespace Tovu::Quenvar {

using namespace Interface::Search;
using Engine::Global;
using Initializer::ServiceInitializer;
using Initializer::ServiceRef;
using Interface::Control;

namespace {

// The sky turns by a degree.
constexpr std::chrono::seconds kWhile = std::chrono::minutes(5);

}  // namespace

// Build calls this before it adds the scene, so that the scene finds the place, camera and
// interface when it starts.
void GuideScene::AddServices(Engine::SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<DevicePlace>();
    root.Add<Engine::Camera>().SetBackground(Global<Interface::Styles>().ColorByKey("PanelBackground"));
    root.Add<Interface::BaseInterface>();
}

void GuideScene::OnStart() {
    using Service::Core::BaseServiceStates, Service::Core::IBaseServiceStates;
    // States that are registered already stay; new ones are made only where there are none.
    if (!ServiceInitializer::Instance<IBaseServiceStates>())
        ServiceInitializer::RegisterInstance<BaseServiceStates>(ServiceRef(std::make_shared<BaseServiceStates>()));
    states_ = ServiceInitializer::Instance<IBaseServiceStates>();
    ServiceInitializer::RegisterInstance<Sky::SkyObjectsDataProvider>(ServiceRef(records_));
    objects_ = std::make_shared<Sky::BaseObjects>();
    ServiceInitializer::RegisterInstance<Sky::BaseObjects>(ServiceRef(objects_));
    // The loader is in place before the catalogue is initialised below.
    objects_->SetSatellitesLoader(std::make_shared<Sky::Satellites::SatelliteLoader>(*states_));
    // Where time goes by frames, the catalogue is there in the same frame of every run.
    if (Global<Engine::Clock>().HasFixedStep()) objects_->Initialize();
    // The scene may be gone when the catalogue is ready, so the callback holds a reference that it
    // can test.
    objects_->InitializeAsync([self = Engine::Ref(this)] {
        if (self) self->Begin();
    });
}

void GuideScene::Begin() {
    // Before Open, since a derived scene may call Sky there, which needs a value in it.
    sky_.emplace(objects_);
    Open();
    subscriptions_.push_back(
        ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe([this](const auto&) { CatchUp(); }));
    subscriptions_.push_back(objects_->ObjectsUpdated.Subscribe([this](Sky::SkyObjectType type, const auto& built) {
        // Satellites are the last kind to be built anew; a single object was only added.
        if (type != Sky::SkyObjectType::Satellite || built.size() <= 1) return;
        // An update of one satellite has returned above, while one of 200 gets here. The list is
        // renewed in any case, the page only if it shows a satellite.
        Renew();
        if (shown_.first == type) RenewPage();
    }));
    // CompletePage uses pictures_ whenever there is a server, so it must be filled under the same
    // condition.
    if (HasServer()) pictures_.emplace(*states_);
    // After the subscription to ObjectsUpdated, so that no answer comes before someone listens.
    AskServer();
    if (auto* updates = ServiceInitializer::Instance<Service::UpdateManager>()) {
        subscriptions_.push_back(updates->SubscribeToReturn(kWhile, [this] { CatchUp(); }));
        subscriptions_.push_back(updates->Subscribe(Service::UpdateManager::NetworkAvailable, [this] { AskServer(); }));
    }
    StartRoutine(KeepUp());
}

void GuideScene::AskServer() {
    if (!HasServer()) return;
    objects_->RequestUpdate();
    if (!Paths::CouchServerURL().empty()) smallBodies_->RequestUpdate();
}

Engine::Routine GuideScene::KeepUp() {
    while (true) {
        // Waits first, as Begin has just opened everything. Five minutes are 300 seconds, in which
        // the sky turns by about 1.25 degrees.
        co_await Engine::Seconds{static_cast<double>(kWhile.count())};
        CatchUp();
    }
}

void GuideScene::CatchUp() {
    Renew();
    RenewPage();
}

// Brings the one shared sky to this place and moment at each call, so a reference from an earlier
// call changes with it. Not to be called before Begin.
const GuideSky& GuideScene::Sky() const {
    sky_->BeHere();
    return *sky_;
}

// Stars, deep space objects, constellations and meteor showers are made anew from their records at
// each call; other kinds come from the registry. The result can be null, so callers have to check
// it.
std::shared_ptr<Sky::SkyObject> GuideScene::Find(const Sky::SkyObjectKey& key) const {
    using enum Sky::SkyObjectType;
    const auto& [type, id] = key;
    const auto make = [&]<class Record>(std::shared_ptr<const Record> record) {
        return record ? Sky::CreateObject(*record, Sky::HomeOf(*objects_)) : nullptr;
    };
    // Of what keeps its place, the registry has no dim stars, and nothing that a feed brought since.
    if (type == Star) return make(records_->Get<Sky::Data::Star>(id));
    if (type == DeepSpace) return make(records_->Get<Sky::Data::DeepSpace>(id));
    if (type == Constellation) return make(records_->Get<Sky::Data::Constellation>(id));
    if (type == MeteorShower) return make(records_->Get<Sky::Data::MeteorShower>(id));
    return objects_->SkyObject(type, id);
}

// --- Back leads from a page to the list, and from the list to its beginning.

void GuideScene::OpenPage(const Sky::SkyObject& object) {
    // The page is made once and used again for later objects, so its handlers are added only once.
    if (!page_) {
        page_ = Object()
                    .Instantiate(MakeGuidePage({.title = " ", .right = "share", .isTopmost = true}), "Page")
                    .Get<GuidePage>();
        page_->bar->leftControl->Object().Get<Interface::Button>()->OnButtonClick.Add(
            [page = page_](Interface::Button&) { page->Close(); });
        // Reads passList at the moment of the tap, so it shares the passes of the object then
        // shown.
        page_->bar->rightControl->Object().Get<Interface::Button>()->OnButtonClick.Add(
            [page = page_](Interface::Button&) { Sharing::Instance()->ShareActivity({.message = page->passList}); });
        subscriptions_.push_back(page_->OnDidClose.Subscribe([this](Interface::Panel&) { ShowField(); }));
    }
    // Open comes before ShowField, which asks whether the page is closed. CompletePage comes last,
    // as it needs shown_ and the passList that Show has filled.
    page_->Open();
    ShowField();
    shown_ = KeyOf(object);
    page_->Show(Sky(), object);
    CompletePage();
}

// It would lie over the page, also when the list has come back below that.
void GuideScene::ShowField() {
    // Needs the list from OpenSearch, so a scene has to call that before it opens a page.
    Interface::Search::SearchTabView& list = *search_->currentPage;
    list.SetIsEditable(list.Tab()->isSearchable && (!page_ || page_->IsClosed()));
}

void GuideScene::CompletePage() {
    // Without passes there is nothing to share, and the button goes away.
    page_->bar->rightControl->Object().SetActive(!page_->passList.empty());
    if (HasServer()) pictures_->AddTo(*page_, shown_);
}

void GuideScene::RenewPage() {
    // A closed page can wait, since OpenPage fills it anew.
    if (!page_ || page_->IsClosed()) return;
    const auto object = Find(shown_);
    // An object that can't be found any more leaves the page as it was.
    if (!object) return;
    page_->Fill(Sky(), *object);
    CompletePage();
    // Fill has emptied the card, so its place is taken up again only when the rows are back.
    page_->card->ShowInPlace();
}

void GuideScene::OpenSearch(std::shared_ptr<SearchProvider> provider, std::vector<std::string> tabPictures) {
    search_ = Object().Instantiate(MakeSearchView(std::move(tabPictures)), "Search").Get<SearchView>();
    search_->SetSearchProvider(std::move(provider));
    Interface::OpenOnlyPanel(*search_);
    // The list can open again while a page is there, so its field is checked each time.
    subscriptions_.push_back(search_->OnDidOpen.Subscribe([this](Interface::Panel&) { ShowField(); }));
    // Back closes an open page first; only without one does it go to the list.
    subscriptions_.push_back(Global<Interface::HardwareInputManager>().BackPressed.Subscribe(
        [this] { page_ && !page_->IsClosed() ? page_->Close() : search_->currentPage->HandleBackButton(); }));
}

// --- Searching

GuideSearch::GuideSearch(GuideScene& scene) : scene_(scene) {
    SearchResultsTab& results = *SearchResults();
    const auto row = [](const char* icon, const char* key, bool isAccessible) {
        auto item = std::make_shared<SkyItem>();
        item->icon = icon;
        item->displayName = Localization::Localize(key, "guide");
        item->isAccessible = item->isSelectable = isAccessible;
        return item;
    };
    // HasServer reads the states that OnStart sets, so a search can only be made after that.
    if (scene.HasServer()) results.findMoreItem = row("search", "SEARCH_SERVER", true);
    // One row serves both cases. It can't be selected, as it only tells something.
    results.noMoreItem = results.nothingFoundItem = row("info", "SEARCH_NO_MORE", false);
}

void GuideSearch::SelectItem(const SearchItemPtr& item) {
    // Compared as a pointer and before Find, because this row has no key of an object.
    if (item == SearchResults()->findMoreItem) return SearchResults()->FindMore();
    // Rows must be SkyItems for this cast. If the object isn't found, the tap does nothing.
    if (const auto object = scene_.Find(static_cast<const SkyItem&>(*item).key)) scene_.OpenPage(*object);
}

Control* GuideSearch::GetCustomIcon(const SearchItem& item, Engine::SceneObject& row) const {
    // The icon of the base class goes first; the item's own icon fills a frame of 40 by 40 only
    // when that gives none.
    if (Control* wheel = SearchProvider::GetCustomIcon(item, row)) return wheel;
    auto& frame = row.AddChild("Icon").Add<Control>();
    frame.designSize = {40, 40};
    frame.Object().Instantiate(
        Interface::MakeIcon({.picture = static_cast<const SkyItem&>(item).icon, .colorTag = "TextFaint"}), "Icon");
    return &frame;
}

}  // namespace Tovu::Quenvar
