#include "gallery/sky/SatellitesScene.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/search/SearchEngine.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/screens/search/SearchView.h"
#include "common/services/server/ServiceStates.h"
#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/render/Camera.h"
#include "gallery/sky/DevicePlace.h"
#include "gallery/sky/SkyPictures.h"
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
struct Loader : Sky::Satellites::SatelliteLoader {
    using SatelliteLoader::SatelliteLoader;
    std::shared_ptr<const Sky::SkyObject> sun;
};
using LoaderPtr = std::shared_ptr<Loader>;
using SatellitePtr = Sky::ISatellitesLoader::SatellitePtr;

std::string Time(double jd) {
    return Sky::AstroDateFormatter::FormatTime(
        Astronomy::AstroDate(jd, ServiceProvider::LocationProvider()->TimeZone()),
        Formatters::DateTimeFormatterStyle::Short);
}

// A pass within a day: the next one that shines in a dark sky, or just the next.
struct PassItem : SearchItem {
    double rise = 0;
    Picture picture;
    bool isNext = false;  // shown larger

    Engine::Vector2 Size() const {
        if (!isNext) return {140, 72};
        const float width = std::min(328.0f, static_cast<float>(Global<Engine::Screen>().Width()) / PixelScale(1) - 32);
        return {width, width * 0.5125f};
    }
};

SearchItemPtr MakeItem(const LoaderPtr& loader, const SatellitePtr& satellite) {
    auto item = std::make_shared<PassItem>();
    item->displayName = satellite->name;
    item->comment = Localization::Localize("NO_PASS", "guide");
    item->isAccessible = item->isSelectable = item->isSearchable = true;
    item->AddSearchString(satellite->name, NameOfObject, true);

    const double jd = ServiceProvider::TimeProvider()->Jd();
    const Sky::PlanetNavigator navigator(loader->ParentObject(),
                                         ServiceProvider::LocationProvider()->CurrentLocation());
    constexpr double lowest = 10;
    constexpr int most = 20;
    // Nothing if its elements are not fresh enough to tell.
    for (const Sky::Appearance& pass :
         satellite->FindAppearances(navigator, most, jd, jd + 1, lowest, 0).value_or(std::vector<Sky::Appearance>())) {
        const auto way = WayOf(*satellite, *loader->sun, navigator, pass.rise, pass.set);
        if (item->picture && !IsSeen(way)) continue;
        item->rise = pass.rise;
        item->picture = DrawPass(way, loader->sun->GetAltitude(pass.max, navigator));
        item->displayName = satellite->name + " · " + Time(pass.rise);
        item->comment = PassText(way);
        if (IsSeen(way)) break;
    }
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
        return category->IsLoaded();
    }
    void Show() {
        Clear();
        SearchSection& section = AddSection();
        for (const auto& [id, satellite] : category->Satellites()) {
            section.items.push_back(MakeItem(loader, satellite));
        }
        HasLoaded() ? Loaded() : SetHasLoaded(true);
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
        if (!categories.empty() && !categories.front()->SubCategories.empty())
            ShowNextPasses(categories.front()->SubCategories.front());
        for (const auto& master : categories) {
            SearchSection& section = AddSection(master->Name);
            for (const auto& category : master->SubCategories) {
                auto item = std::make_shared<SearchItem>();
                item->displayName = category->Name;
                item->comment = fmt::format("{}: {}", Localization::Localize("OBJECT_SATELLITE_PLURAL", "astroterms"),
                                            category->TotalCount);
                item->isAccessible = true;
                item->children = std::make_shared<CategoryTab>(loader, category);
                section.items.push_back(std::move(item));
            }
        }
        HasLoaded() ? Loaded() : SetHasLoaded(true);
    }
    // Of the first kind, which the server thinks most of.
    void ShowNextPasses(const Sky::ISatellitesLoader::CategoryPtr& category) {
        if (category->Count() == 0 && !category->IsLoaded()) {
            loader->LoadCategory(category, [this](const auto&) { Show(loader->Categories()); });
            return;
        }
        SearchSection& section = AddSection(Localization::Localize("HEADING_TONIGHT", "guide"));
        for (const auto& [id, satellite] : category->Satellites()) section.items.push_back(MakeItem(loader, satellite));
        std::ranges::stable_sort(section.items, {}, [](const auto& item) {
            const double rise = static_cast<const PassItem&>(*item).rise;
            return std::pair(rise == 0, rise);
        });
        constexpr std::size_t most = 4;
        if (section.items.size() > most) section.items.resize(most);
        if (!section.items.empty()) static_cast<PassItem&>(*section.items.front()).isNext = true;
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
        const auto row = [](const char* icon, const char* key, bool isAccessible) {
            auto item = std::make_shared<SearchItem>();
            item->name = icon;
            item->displayName = Localization::Localize(key, "guide");
            item->isAccessible = item->isSelectable = isAccessible;
            return item;
        };
        results.findMoreItem = row("search", "SEARCH_SERVER", true);
        results.noMoreItem = row("info", "SEARCH_NO_MORE", false);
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
        if (!item.name.empty()) return row.Instantiate(MakeIcon({.picture = item.name}), "Icon").Get<Control>();
        const auto* pass = dynamic_cast<const PassItem*>(&item);
        auto& sprite = row.AddChild("Picture").Add<Sprite9>();
        sprite.designSize = pass ? pass->Size() : Engine::Vector2{40, 40};
        sprite.color = {1, 1, 1, pass && !pass->picture ? 0.0f : 1.0f};
        sprite.SetTexture(
            pass ? pass->picture
                 : Global<Engine::Assets>().FindTexture("Textures/Interface/Search/Satellites/Default@2x"));
        return &sprite;
    }
    using SearchProvider::SetSearchInfo;
    void SetSearchInfo(ListItem& row, const SearchItem& item) override {
        const auto* pass = dynamic_cast<const PassItem*>(&item);
        const bool isNext = pass && pass->isNext && pass->picture;
        const float above = isNext ? pass->Size().y + 4 : 0;
        if (isNext) {
            row.Left()->anchor[1] = Anchor::MaxSide;
            row.Left()->borderMax.y = 4;
        }
        row.leftBorderFull = isNext || !row.Left() ? 16 : 28 + row.Left()->designSize.x;
        row.text->borderMax.y = above;
        row.comment->borderMax.y = above + 22;
        row.UpdateBorders();
    }
    void SetPlaceHolder(EditText& field) override { field.Placeholder()->SetText("ISS, Hubble"); }
    float GetSectionSpace(const SearchSection& section, const SearchTab&) const override {
        return section.title.empty() ? 0 : 36;
    }
    float GetItemSpace(const SearchItem& item, const SearchTab&) const override {
        const auto* pass = dynamic_cast<const PassItem*>(&item);
        return !pass ? ListItem::Height : pass->isNext && pass->picture ? pass->Size().y + 64 : 92;
    }
};

struct Launcher : Engine::Component {
    Service::Core::BaseServiceStates states;
    std::shared_ptr<Sky::SimpleObjects> objects = std::make_shared<Sky::SimpleObjects>();
    Engine::Subscription back;
    Engine::Subscription moved;

    void OnStart() override {
        Dispatcher::Instance();
        objects->Initialize();
        const auto loader = std::make_shared<Loader>(states);
        loader->sun = objects->Sun();
        loader->SetParentObject(objects->Earth());
        loader->SetSatellites(std::make_shared<Sky::SkyObjectMap>());
        auto& view = *Object().Instantiate(MakeSearchView({"star"}), "Search").Get<SearchView>();
        const auto provider = std::make_shared<Provider>(loader);
        view.SetSearchProvider(provider);
        view.Open();
        back = Global<HardwareInputManager>().BackPressed.Subscribe([&view] { view.OnBackButtonPressed(); });
        moved = ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe(
            [provider](const auto&) { provider->tabs.front()->Reset(); });
    }
};

}  // namespace

void BuildSatellitesScene(Engine::SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<DevicePlace>();
    root.Add<Engine::Camera>().SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
