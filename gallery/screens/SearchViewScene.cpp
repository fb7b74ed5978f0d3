/*
 * Sets up a scene with the search view over sample objects of the sky, places and satellites.
 * Launcher has the places read, on the thread pool unless the clock has a fixed step, and then
 * opens the view with a Provider through the Dispatcher. ReadPlaces puts the places into
 * SearchIndex, Provider puts the sky into SearchEngine, and FilterItems asks both. Satellites come
 * from SlowSource, which Launcher drives at each update.
 */
#include "gallery/screens/SearchViewScene.h"

#include <algorithm>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/search/SearchEngine.h"
#include "common/screens/search/SearchIndex.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/screens/search/SearchView.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/render/Camera.h"
#include "gallery/interface/Landscape.h"
#include "gallery/interface/OnlyPanel.h"
#include "sky/catalog/places/LocationsDB.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using namespace Search;

// `name` holds the icon of its row.
SearchItemPtr MakeItem(const std::string& title, const std::string& comment, const std::string& icon = "star") {
    auto item = std::make_shared<SearchItem>();
    item->name = icon;
    item->displayName = title;
    item->comment = comment;
    // All three are on at first; callers switch off what does not fit, as for "Planets", which
    // cannot be selected.
    item->isAccessible = item->isSelectable = item->isSearchable = true;
    item->AddSearchString(title, NameOfObject, true);
    return item;
}

struct SkyTab : SearchTab {
    SkyTab() : SearchTab("Sky", true) {}

    bool LoadImpl() override {
        SearchSection& system = AddSection("Solar system");
        system.items = {MakeItem("Sun", "", "sun"), MakeItem("Moon", "", "moon")};
        auto planets = std::make_shared<SearchTab>("Planets", false);
        for (const char* name : {"Mercury", "Venus", "Mars", "Jupiter", "Saturn", "Uranus", "Neptune"}) {
            // Each planet gets a section of its own, so its item is always the first in there.
            planets->AddSection().items = {MakeItem(name, "Planet", "wholeSphere")};
        }
        auto moons = std::make_shared<SearchTab>("Moons of Jupiter", false);
        SearchSection& galilean = moons->AddSection();
        for (const char* name : {"Io", "Europa", "Ganymede", "Callisto"}) {
            galilean.items.push_back(MakeItem(name, "Moon of Jupiter", "moon"));
        }
        // One that only leads on, and one that can be chosen as well.
        system.items.push_back(MakeItem("Planets", "", "sky"));
        system.items.back()->isSelectable = false;
        system.items.back()->children = planets;
        // Index 3 is Jupiter, the fourth name in the list above; a change of that order would hang
        // the moons on another planet.
        planets->Sections()[3].items[0]->children = moons;

        SearchSection& stars = AddSection("Stars");
        // The first entry names std::pair so that the type of the list can be deduced; the others
        // can then do with braces.
        for (const auto& [name, place] : {std::pair("Sirius", "Canis Major"),
                                          {"Canopus", "Carina"},
                                          {"Arcturus", "Boötes"},
                                          {"Vega", "Lyra"},
                                          {"Capella", "Auriga"},
                                          {"Rigel", "Orion"},
                                          {"Procyon", "Canis Minor"},
                                          {"Betelgeuse", "Orion"},
                                          {"Altair", "Aquila"},
                                          {"Aldebaran", "Taurus"},
                                          {"Antares", "Scorpius"},
                                          {"Spica", "Virgo"},
                                          {"Pollux", "Gemini"},
                                          {"Deneb", "Cygnus"}}) {
            stars.items.push_back(MakeItem(name, place));
        }
        SearchSection& deep = AddSection("Deep sky");
        for (const auto& [name, number] : {std::pair("Andromeda Galaxy", "M31"),
                                           {"Orion Nebula", "M42"},
                                           {"Pleiades", "M45"},
                                           {"Great Cluster in Hercules", "M13"}}) {
            deep.items.push_back(MakeItem(name, number));
            // An item with an image gets no icon: GetCustomIcon returns null for it.
            deep.items.back()->itemImage = MakeLandscape(96, 96);
            // Makes the number searchable beside the name, so that "M31" can lead to the Andromeda
            // Galaxy.
            deep.items.back()->AddSearchString(number, AlternativeNameOfObject, false);
        }
        return true;
    }
};

struct Place {
    SearchItemPtr item;
    double latitude = 0;
};
using Places = std::vector<Place>;

// Takes them into the search index as well, as long as nobody searches yet: all at once would hold up a frame.
Places ReadPlaces(const std::string& language) {
    Places places;
    for (const auto& place : Sky::LocationsDB().GetLocations(language)) {
        places.push_back({MakeItem(place.Name, place.Country, "place"), place.Latitude});
        // Index and tab share the same item, so a place found by search is the very object listed
        // under "Places".
        Global<SearchIndex>().AddItem(places.back().item);
    }
    // Called once after the loop, not for each place.
    Global<SearchIndex>().UpdateIndex();
    return places;
}

struct PlacesTab : SearchTab {
    explicit PlacesTab(Places places) : SearchTab("Places", true), places(std::move(places)) {}

    std::vector<std::string> SortingTypes() const override { return {"By name", "From north to south"}; }
    bool LoadImpl() override {
        // Sorts and empties a copy, so `places` keeps its order and its items for the next load in
        // another mode.
        Places sorted = places;
        // The greatest latitude comes first, so 64 stands before -34, and equal ones keep their
        // order. Mode 0 leaves the places as they were read.
        if (currentSortingMode == 1) std::ranges::stable_sort(sorted, std::greater(), &Place::latitude);
        SearchSection& section = AddSection();
        for (Place& place : sorted) section.items.push_back(std::move(place.item));
        return true;
    }

    const Places places;
};

// Answers a second later, once.
struct SlowSource : IExternalSearchSource {
    explicit SlowSource(std::vector<std::string> names) : names(std::move(names)) {}

    bool IsSearchEnded() const override { return true; }
    bool IsSearching() const override { return due > 0; }
    std::vector<std::string> SearchWords() const override { return {}; }
    // `due` is both the time of the answer and the state: started at 12.5 it becomes 13.5, and 0
    // means that no search is running.
    void StartSearching(const std::string&) override { due = Global<Engine::Clock>().RunningTime() + 1; }
    void StopSearching() override { due = 0; }
    void Update() {
        if (due == 0 || Global<Engine::Clock>().RunningTime() < due) return;
        // Cleared before Found is called, so that the search already counts as over there and a
        // new one started from it would not be wiped out.
        due = 0;
        std::vector<SearchItemPtr> items;
        for (const std::string& name : names) items.push_back(MakeItem(name, "Satellite", "crosshair"));
        Found(*this, items);
    }

    std::vector<std::string> names;
    double due = 0;
};

struct Provider : SearchProvider {
    // Few names with numbers of catalogues, and very many without.
    explicit Provider(Places places) {
        const auto sky = std::make_shared<SkyTab>();
        tabs = {sky, std::make_shared<PlacesTab>(std::move(places))};
        Global<SearchEngine>().AddSpecialWord("M", {"Messier"});
        // Loaded here, because the next line needs the items. The places need no such step:
        // ReadPlaces has already put them into their index.
        sky->Load();
        for (const auto& item : sky->Items()) Global<SearchEngine>().AddItem(item);
        SearchResultsTab& results = *SearchResults();
        results.findMoreItem = MakeItem("Search for satellites", "", "search");
        results.noMoreItem = MakeItem("Nothing more was found", "", "info");
        results.noMoreItem->isAccessible = false;
        // `sources` has its initializer at the member and is therefore filled before this body
        // runs. The proxy gets a copy of the pointers, not of the sources, so Launcher updates the
        // same objects that the proxy starts.
        results.SetExternalSearchSource(std::make_shared<ProxySearchSource>(
            std::vector<std::shared_ptr<IExternalSearchSource>>{sources.begin(), sources.end()}));
    }

    std::vector<SearchItemPtr> FilterItems(const std::string& text) override {
        // The sky is searched by words and text, the places by the text alone. Hits from the sky
        // stand before the places, and the looser search runs only if both find nothing.
        const auto words = Global<SearchEngine>().PrepareSearchWordArray(text);
        auto found = Global<SearchEngine>().FindExactSubstring(words, text);
        const auto places = Global<SearchIndex>().FindExactSubstring(text);
        found.insert(found.end(), places.begin(), places.end());
        // "Hotel Reykjavik" still leads somewhere.
        return found.empty() ? Global<SearchIndex>().FindMaxSubstring(words).items : found;
    }
    void SelectItem(const SearchItemPtr& item) override {
        // Compared by pointer: the row for more results is this one item, whatever its title.
        // Selecting another item does nothing here.
        if (item == SearchResults()->findMoreItem) SearchResults()->FindMore();
    }
    ItemDetailsType GetItemDetailType(const SearchItem& item, const SearchTab&) const override {
        // "Sun" has no children and gives None, "Planets" only leads on and gives Group, and
        // "Jupiter" can also be chosen and gives SelectableGroup.
        if (!item.children) return ItemDetailsType::None;
        return item.isSelectable ? ItemDetailsType::SelectableGroup : ItemDetailsType::Group;
    }
    Control* GetCustomIcon(const SearchItem& item, Engine::SceneObject& row) const override {
        // What the base class supplies goes first, then the item's image, for which no icon is
        // made. Only after that is the name used as a picture.
        if (Control* wheel = SearchProvider::GetCustomIcon(item, row)) return wheel;
        if (item.itemImage) return nullptr;
        return row.Instantiate(MakeIcon({.picture = item.name}), "Icon").Get<Control>();
    }
    float GetSectionSpace(const SearchSection& section, const SearchTab&) const override {
        return section.title.empty() ? 0 : 36;
    }
    float GetItemSpace(const SearchItem&, const SearchTab&) const override { return ListItem::Height; }
    void SetPlaceHolder(EditText& field) override { field.Placeholder()->SetText("Stars, planets, places"); }

    std::vector<std::shared_ptr<SlowSource>> sources{
        std::make_shared<SlowSource>(std::vector<std::string>{"Hubble Space Telescope"}),
        std::make_shared<SlowSource>(std::vector<std::string>{"International Space Station", "Tiangong"})};
};

struct Launcher : Engine::Component {
    std::shared_ptr<Provider> provider;  // none until the places are read
    Engine::Subscription back;

    void OnStart() override {
        // Called only so that the instance exists on this thread before the pool may use it from
        // another.
        Dispatcher::Instance();
        // The language is read now, on this thread. `self` is a Ref because the launcher may be
        // gone when the places are ready.
        const auto load = [self = Engine::Ref(this), language = Localization::ActiveLanguage()] {
            // ReadPlaces stands in the capture and so runs at once, on the thread of `load`; only
            // the body waits for the Dispatcher.
            Dispatcher::Add([self, places = ReadPlaces(language)] {
                if (self) self->Open(places);
            });
        };
        // With a fixed step the places are read right here, so that the frame in which they arrive
        // does not depend on the speed of another thread.
        Global<Engine::Clock>().HasFixedStep() ? load() : Global<Engine::ThreadPool>().Run(load);
    }
    void Open(const Places& places) {
        provider = std::make_shared<Provider>(places);
        auto& view = *Object().Instantiate(MakeSearchView({"star", "place"}), "Search").Get<SearchView>();
        // The view gets its provider before it is opened.
        view.SetSearchProvider(provider);
        OpenOnlyPanel(view);
        back = Global<HardwareInputManager>().BackPressed.Subscribe([&view] { view.currentPage->HandleBackButton(); });
    }
    void OnUpdate() override {
        // Until Open has run there are no sources to drive.
        if (!provider) return;
        for (const auto& source : provider->sources) source->Update();
    }
};

}  // namespace

void BuildSearchViewScene(Engine::SceneObject& root) {
    root.Add<Engine::Camera>().SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    // Added last, since the search view it opens is placed below this object and should find
    // camera and interface there.
    root.Add<Launcher>();
}

}  // namespace Tovu::Interface
