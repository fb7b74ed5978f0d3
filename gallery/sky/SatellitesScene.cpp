#include "gallery/sky/SatellitesScene.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/search/SearchEngine.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/screens/search/SearchView.h"
#include "common/services/server/ServiceStates.h"
#include "engine/base/Global.h"
#include "engine/render/Camera.h"
#include "sky/catalog/feeds/SatelliteLoader.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/registry/SimpleObjects.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using namespace Interface::Search;
using Engine::Global;
using LoaderPtr = std::shared_ptr<Sky::ISatellitesLoader>;
using SatellitePtr = Sky::ISatellitesLoader::SatellitePtr;

// When it passes within a day, if its elements are fresh enough to tell.
std::string NextPass(const Sky::Satellite& satellite, const std::shared_ptr<const Sky::SolarObject>& earth) {
    const auto* places = ServiceProvider::LocationProvider();
    const double jd = ServiceProvider::TimeProvider()->Jd();
    const Sky::PlanetNavigator navigator(earth, places->CurrentLocation());
    constexpr double lowest = 10;
    const auto passes = satellite.FindAppearances(navigator, 1, jd, jd + 1, lowest, 0);
    if (!passes || passes->empty()) return "no pass within a day";
    const Sky::Appearance& pass = passes->front();
    const auto time = [&](double when) {
        return Sky::AstroDateFormatter::FormatTime(Astronomy::AstroDate(when, places->TimeZone()),
                                                   Formatters::DateTimeFormatterStyle::Short);
    };
    return fmt::format("{} to {}, up to {:.0f}°", time(pass.rise), time(pass.set),
                       satellite.GetAltitude(pass.max, navigator));
}

SearchItemPtr MakeItem(const LoaderPtr& loader, const SatellitePtr& satellite) {
    auto item = std::make_shared<SearchItem>();
    item->name = "star";
    item->displayName = satellite->name;
    item->comment = NextPass(*satellite, loader->ParentObject());
    item->isAccessible = item->isSelectable = item->isSearchable = true;
    item->AddSearchString(satellite->name, NameOfObject, true);
    return item;
}

// The satellites of a category, page after page.
struct CategoryTab : SearchTab, std::enable_shared_from_this<CategoryTab> {
    CategoryTab(LoaderPtr loader, Sky::ISatellitesLoader::CategoryPtr category)
        : SearchTab(category->Name, false), loader(std::move(loader)), category(std::move(category)) {}

    bool LoadImpl() override {
        loader->LoadCategory(category, [weak = weak_from_this()](const auto&) {
            if (const auto self = weak.lock()) self->Show();
        });
        return false;
    }
    void Show() {
        Clear();
        SearchSection& section = AddSection();
        for (const auto& [id, satellite] : category->Satellites()) {
            section.items.push_back(MakeItem(loader, satellite));
        }
        SetHasLoaded(true);
        if (category->Count() > shown && !category->IsLoaded()) LoadImpl();
        shown = category->Count();
    }

    LoaderPtr loader;
    Sky::ISatellitesLoader::CategoryPtr category;
    int shown = 0;
};

struct CategoriesTab : SearchTab {
    explicit CategoriesTab(LoaderPtr loader) : SearchTab("Satellites", true), loader(std::move(loader)) {
        updated = this->loader->CategoriesUpdated.Subscribe([this](const auto& categories) { Show(categories); });
    }

    bool LoadImpl() override {
        loader->LoadCategories();
        return !Sections().empty();
    }
    void Show(const std::vector<Sky::ISatellitesLoader::CategoryPtr>& categories) {
        Clear();
        for (const auto& master : categories) {
            SearchSection& section = AddSection(master->Name);
            for (const auto& category : master->SubCategories) {
                auto item = std::make_shared<SearchItem>();
                item->name = "sky";
                item->displayName = category->Name;
                item->comment = std::to_string(category->TotalCount) + " satellites";
                item->isAccessible = true;
                item->children = std::make_shared<CategoryTab>(loader, category);
                section.items.push_back(std::move(item));
            }
        }
        SetHasLoaded(true);
    }

    LoaderPtr loader;
    Engine::Subscription updated;
};

struct ServerSearch : IExternalSearchSource {
    explicit ServerSearch(LoaderPtr loader) : loader(std::move(loader)) {}

    bool IsSearchEnded() const override { return loader->IsSearchEnded(); }
    bool IsSearching() const override { return isSearching; }
    std::vector<std::string> SearchWords() const override { return words; }
    void StartSearching(const std::string& text) override {
        isSearching = true;
        words = Global<SearchEngine>().PrepareSearchWordArray(text);
        loader->Search(text, [this](const auto&, const auto&, const std::vector<SatellitePtr>& satellites) {
            isSearching = false;
            std::vector<SearchItemPtr> items;
            for (const SatellitePtr& satellite : satellites) items.push_back(MakeItem(loader, satellite));
            Found(*this, items);
        });
    }
    void StopSearching() override {
        isSearching = false;
        loader->CancelSearch();
    }

    LoaderPtr loader;
    std::vector<std::string> words;
    bool isSearching = false;
};

struct Provider : SearchProvider {
    explicit Provider(const LoaderPtr& loader) {
        tabs = {std::make_shared<CategoriesTab>(loader)};
        SearchResultsTab& results = *SearchResults();
        const auto row = [](const char* icon, const char* text, bool isAccessible) {
            auto item = std::make_shared<SearchItem>();
            item->name = icon;
            item->displayName = text;
            item->isAccessible = item->isSelectable = isAccessible;
            return item;
        };
        results.findMoreItem = row("search", "Search on the server", true);
        results.noMoreItem = row("info", "Nothing more was found", false);
        results.SetExternalSearchSource(std::make_shared<ServerSearch>(loader));
    }

    void SelectItem(const SearchItemPtr& item) override {
        if (item == SearchResults()->findMoreItem) SearchResults()->FindMore();
    }
    ItemDetailsType GetItemDetailType(const SearchItem& item, const SearchTab&) const override {
        return item.children ? ItemDetailsType::Group : ItemDetailsType::None;
    }
    Control* GetCustomIcon(const SearchItem& item, Engine::SceneObject& row) const override {
        if (Control* wheel = SearchProvider::GetCustomIcon(item, row)) return wheel;
        return row.Instantiate(MakeIcon({.picture = item.name}), "Icon").Get<Control>();
    }
    float GetSectionSpace(const SearchSection& section, const SearchTab&) const override {
        return section.title.empty() ? 0 : 36;
    }
    float GetItemSpace(const SearchItem&, const SearchTab&) const override { return ListItem::Height; }
};

struct Launcher : Engine::Component {
    Service::Core::BaseServiceStates states;
    std::shared_ptr<Sky::SimpleObjects> objects = std::make_shared<Sky::SimpleObjects>();
    Engine::Subscription back;

    void OnStart() override {
        Dispatcher::Instance();
        objects->Initialize();
        const auto loader = std::make_shared<Sky::Satellites::SatelliteLoader>(states);
        loader->SetParentObject(objects->Earth());
        loader->SetSatellites(std::make_shared<Sky::SkyObjectMap>());
        auto& view = *Object().Instantiate(MakeSearchView({"star"}), "Search").Get<SearchView>();
        view.SetSearchProvider(std::make_shared<Provider>(loader));
        view.Open();
        back = Global<HardwareInputManager>().BackPressed.Subscribe([&view] { view.OnBackButtonPressed(); });
    }
};

}  // namespace

void BuildSatellitesScene(Engine::SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
