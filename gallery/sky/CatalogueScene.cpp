#include "gallery/sky/CatalogueScene.h"

#include <fmt/format.h>

#include <cmath>
#include <nlohmann/json.hpp>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "common/screens/search/SearchIndex.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/screens/search/SearchView.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/registry/BaseObjects.h"
#include "sky/model/registry/CreateObject.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using namespace Interface::Search;
using namespace Sky;
using Engine::Global;
using Initializer::ServiceInitializer;
using Initializer::ServiceRef;

SkyObjectsDataProvider& Records() {
    return *ServiceInitializer::Instance<SkyObjectsDataProvider>();
}

std::string Localized(const std::string& tag) {
    const std::string key = "name_" + tag, text = Localization::Localize(key, "name");
    return text == key ? std::string() : text;
}

// What an object is called beside its name in the language of the interface.
std::vector<std::string> OtherNames(const Data::SkyObject& record) {
    return {record.Name};
}
std::vector<std::string> OtherNames(const Data::Constellation& record) {
    return {record.LatinName};
}
std::vector<std::string> OtherNames(const Data::Star& record) {
    std::vector<std::string> names;
    for (const int id : record.ConstellationIds) {
        const auto figure = Records().Get<Data::Constellation>(id);
        const std::string genitive = figure ? Localized(figure->L10nTag + "_star") : "";
        if (!genitive.empty() && !record.Name.empty()) names.push_back(record.Name + ' ' + genitive);
    }
    return names;
}
std::vector<std::string> OtherNames(const Data::DeepSpace& record) {
    std::vector<std::string> names{record.Name};
    if (record.Catalogs.M) names.push_back(fmt::format("M {}", *record.Catalogs.M));
    const auto numbers = record.Catalogs.ToJson();
    for (const auto& [catalog, number] : numbers.items()) {
        names.push_back(catalog + ' ' + (number.is_string() ? number.get<std::string>() : number.dump()));
    }
    return names;
}

template <class Record>
std::string TitleOf(const Record& record) {
    std::string title = record.L10nTag.empty() ? "" : Localized(record.L10nTag);
    for (const std::string& name : OtherNames(record)) {
        if (title.empty()) title = name;
    }
    return title;
}

// The figures that an object belongs to.
std::vector<int> FiguresOf(const Data::SkyObject&) {
    return {};
}
std::vector<int> FiguresOf(const Data::Star& record) {
    return record.ConstellationIds;
}
std::vector<int> FiguresOf(const Data::DeepSpace& record) {
    return record.ConstellationId ? std::vector{*record.ConstellationId} : std::vector<int>();
}

struct SkyItem : SearchItem {
    std::shared_ptr<SkyObject> object;
};

template <class Record>
struct RecordItem : SkyItem {
    std::shared_ptr<const Record> record;

    // Thousands of objects: their search texts are made bit by bit, as the index takes them in.
    void Initialize() override {
        AddSearchString(displayName, NameOfObject, true);
        for (const std::string& text : OtherNames(*record)) AddSearchString(text, AlternativeNameOfObject, true);
        for (const int id : FiguresOf(*record)) {
            const auto figure = Records().Get<Data::Constellation>(id);
            if (!figure) continue;
            AddSearchString(Localized(figure->L10nTag), RelatedObject, true);
            AddSearchString(figure->LatinName, RelatedObject, true);
        }
    }
};

template <class Record>
struct KindTab : SearchTab {
    KindTab(const IObjects& objects, std::string title) : SearchTab(std::move(title), true), objects(objects) {}

    bool LoadImpl() override {
        SearchSection& section = AddSection();
        for (const auto& record : Records().GetAll<Record>()) {
            auto item = std::make_shared<RecordItem<Record>>();
            item->record = record;
            item->object = objects.SkyObject(Record::Type, record->Id);
            // The registry has no satellites without their loader.
            if (!item->object) item->object = CreateObject(*record, HomeOf(objects));
            if (!item->object || item->object == objects.Earth()) continue;
            item->displayName = TitleOf(*record);
            item->isAccessible = item->isSelectable = item->isSearchable = true;
            section.items.push_back(std::move(item));
        }
        return true;
    }

    const IObjects& objects;
};

struct Provider : SearchProvider {
    explicit Provider(const IObjects& objects)
        : sun(*objects.Sun()), navigator(objects.Earth(), ServiceProvider::LocationProvider()->CurrentLocation()) {
        tabs = {std::make_shared<KindTab<Data::Planet>>(objects, "Planets"),
                std::make_shared<KindTab<Data::Star>>(objects, "Stars"),
                std::make_shared<KindTab<Data::Constellation>>(objects, "Figures"),
                std::make_shared<KindTab<Data::DeepSpace>>(objects, "Deep sky"),
                std::make_shared<KindTab<Data::Comet>>(objects, "Comets"),
                std::make_shared<KindTab<Data::Satellite>>(objects, "Satellites")};
    }

    // One kind after the other, so that no frame waits for all of them.
    void LoadNext() {
        const auto next = std::ranges::find_if(tabs, [](const auto& tab) { return !tab->HasLoaded(); });
        if (next == tabs.end()) return;
        (*next)->Load();
        for (const auto& item : (*next)->Items()) Global<SearchIndex>().AddItem(item);
    }

    std::string Describe(const SkyObject& object) const {
        const double jd = ServiceProvider::TimeProvider()->Jd();
        const double altitude = object.GetCorrectedAltitude(jd, navigator);
        const auto next = SkyObjectCalculator::GetNextAppearance(object, navigator, jd, jd + 1);
        const bool isUp = altitude > 0;
        const double change = isUp ? next.set : next.rise;
        const auto& zone = ServiceProvider::LocationProvider()->TimeZone();
        const std::string time = change == 0
                                     ? isUp ? "does not set" : "does not rise"
                                     : (isUp ? "sets " : "rises ") +
                                           AstroDateFormatter::FormatTime(Astronomy::AstroDate(change, zone),
                                                                          Formatters::DateTimeFormatterStyle::Short);
        const float magnitude = object.GetMagnitude(sun, jd, navigator);
        return (std::isfinite(magnitude) ? FormatUtils::FormatMagnitude(magnitude) + " mag, " : "") +
               fmt::format("{:.0f}° {}, {}", object.GetAltitude(jd, navigator),
                           FormatUtils::FormatDirection(object.GetAzimuth(jd, navigator)), time);
    }

    std::vector<SearchItemPtr> FilterItems(const std::string& text) override {
        return Global<SearchIndex>().FindExactSubstring(text);
    }
    void SelectItem(const SearchItemPtr& item) override {
        if (const auto* found = dynamic_cast<const SkyItem*>(item.get())) {
            Engine::Log::Info(found->displayName + ": " + Describe(*found->object));
        }
    }
    using SearchProvider::SetSearchInfo;
    void SetSearchInfo(ListItem& row, const SearchItem& item) override {
        if (const auto* shown = dynamic_cast<const SkyItem*>(&item)) row.SetComment(Describe(*shown->object));
    }
    float GetItemSpace(const SearchItem&, const SearchTab&) const override { return ListItem::Height; }

    const SkyObject& sun;
    const PlanetNavigator navigator;
};

struct Launcher : Engine::Component {
    std::shared_ptr<BaseObjects> objects;
    std::shared_ptr<Provider> provider;
    Engine::Subscription back;

    void OnStart() override {
        if (!ServiceInitializer::Instance<SkyObjectsDataProvider>()) {
            ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(
                ServiceRef(std::make_shared<SkyObjectsDataProvider>()));
        }
        objects = std::make_shared<BaseObjects>();
        objects->InitializeAsync([self = Engine::Ref(this)] {
            if (self) self->Show();
        });
    }
    void Show() {
        provider = std::make_shared<Provider>(*objects);
        auto& view =
            *Object()
                 .Instantiate(MakeSearchView({"wholeSphere", "star", "sky", "crosshair", "moon", "place"}), "Search")
                 .Get<SearchView>();
        view.SetSearchProvider(provider);
        view.Open();
        back = Global<HardwareInputManager>().BackPressed.Subscribe([&view] { view.OnBackButtonPressed(); });
    }
    void OnUpdate() override {
        if (provider) provider->LoadNext();
        Global<SearchIndex>().UpdateIndex(100);
    }
};

}  // namespace

void BuildCatalogueScene(Engine::SceneObject& root) {
    root.Add<ServiceProvider>();
    root.Add<Engine::Camera>().SetBackground(Global<Styles>().ColorByKey("PanelBackground"));
    root.Add<BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
