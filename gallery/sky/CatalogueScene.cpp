#include "gallery/sky/CatalogueScene.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/GeneralLegendDataProvider.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/search/SearchIndex.h"
#include "common/screens/search/SearchTemplates.h"
#include "common/screens/search/SearchView.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "gallery/sky/DevicePlace.h"
#include "gallery/sky/SkyPictures.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/info/SkyObjectIconLoader.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/registry/BaseObjects.h"
#include "sky/model/registry/CreateObject.h"
#include "sky/model/satellites/Satellite.h"
#include "sky/model/search/PositionData.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface::Search;
using namespace Sky;
using Engine::Global;
using Engine::SceneObject;
using Initializer::ServiceInitializer;
using Initializer::ServiceRef;
using Interface::Control;
using Interface::SpriteText;

constexpr const char* valuesTemplate = "Templates/Gallery/CatalogueValues";

// --- Names

// Empty when the language has none.
std::string Name(const std::string& tag, const char* kind = "name_") {
    const std::string key = kind + tag;
    std::string text = tag.empty() ? key : Localization::Localize(key, "name");
    return text == key ? std::string() : text;
}

std::string Replace(std::string text, std::string_view what, const std::string& by) {
    if (const std::size_t at = text.find(what); at != text.npos) text.replace(at, what.size(), by);
    return text;
}

// "M42", "NGC 7000"; empty for what has another number.
std::string Designation(const Data::DeepSpace& object) {
    const auto& numbers = object.Catalogs;
    if (numbers.M) return "M" + std::to_string(*numbers.M);
    if (numbers.NGC) return "NGC " + std::to_string(*numbers.NGC);
    return numbers.IC ? "IC " + std::to_string(*numbers.IC) : std::string();
}

// --- What can be found

struct SkyItem : SearchItem {
    SkyObjectKey key;
    std::string icon;
};
using ItemList = std::vector<SearchItemPtr>;

// Makes rows of the records, on any thread.
class Catalogue {
public:
    Catalogue(SkyObjectsDataProvider& records, const AstroDateFormatter::AstroDate& today)
        : records_(records), today_(today) {}

    std::vector<ItemList> Tabs() { return {SolarSystem(), Stars(), Figures(), DeepSky(), Satellites()}; }

private:
    ItemList SolarSystem() {
        constexpr int sun = 0, earth = 3, moon = 31, plutoSystem = 9, pluto = 91;
        ItemList items;
        auto planets = records_.GetAll<Data::Planet>();
        std::ranges::stable_partition(planets, [](const auto& body) { return body->Id == sun || body->Id == moon; });
        for (const auto& body : planets) {
            if (body->Id == earth || body->Id == plutoSystem) continue;
            const bool isMoon = body->ParentId.value_or(sun) != sun && body->Id != pluto;
            const auto planet = isMoon && body->Id != moon ? records_.Get<Data::Planet>(*body->ParentId) : nullptr;
            const char* const icon = body->Id == sun ? "sun" : isMoon ? "moon" : "wholeSphere";
            Add(items, *body, icon, planet ? Name(planet->L10nTag) : "");
        }
        for (const auto& dwarf : records_.GetAll<Data::Dwarf>()) Add(items, *dwarf, "wholeSphere");
        for (const auto& asteroid : records_.GetAll<Data::Asteroid>()) Add(items, *asteroid, "wholeSphere");
        for (const auto& comet : records_.GetAll<Data::Comet>()) Add(items, *comet, "starFilled");
        return items;
    }

    ItemList Stars() {
        ItemList items;
        auto stars = records_.GetAll<Data::Star>();
        std::ranges::sort(stars, {}, &Data::Star::Magnitude);
        for (const auto& star : stars) {
            const auto home = star->ConstellationIds.empty()
                                  ? nullptr
                                  : records_.Get<Data::Constellation>(star->ConstellationIds.front());
            std::string designation;
            if (home && !star->Name.empty()) {
                const bool isNumber = star->Name.front() >= '0' && star->Name.front() <= '9';
                designation = Localization::Localize(
                    isNumber ? "STAR_BAYER_NAME_NUMBER_TEMPLATE" : "STAR_BAYER_NAME_LATTER_TEMPLATE", "name");
                designation = Replace(designation, "%{RT_GENITIVE}", Name(home->Name + "_star"));
                designation = Replace(designation, isNumber ? "%{RT_NUMBER}" : "%{RT_GREEK}", star->Name);
            }
            SearchItem& item = Add(items, *star, "star", designation);
            if (home) item.AddSearchString(Name(home->L10nTag), RelatedObject, true);
        }
        return items;
    }

    ItemList Figures() {
        ItemList items;
        auto figures = records_.GetAll<Data::Constellation>();
        std::ranges::sort(figures, {}, &Data::Constellation::Magnitude);
        for (const auto& figure : figures) {
            Add(items, *figure, "sky", Name(figure->L10nTag, "syn_"));
        }
        for (const auto& shower : records_.GetAll<Data::MeteorShower>()) {
            Add(items, *shower, "starFilled",
                AstroDateFormatter::FormatDayMonthFromStartOfYear(today_, shower->PeakDay));
        }
        return items;
    }

    ItemList DeepSky() {
        ItemList items;
        auto objects = records_.GetAll<Data::DeepSpace>();
        std::ranges::stable_sort(objects, {}, &Data::DeepSpace::Magnitude);
        for (const auto& object : objects) {
            const std::string designation = Designation(*object);
            const std::string kind = Name(
                "dso_type_" + std::string(EnumNames<DeepSpaceType>[static_cast<std::size_t>(object->DeepSpaceType)]));
            const bool hasName = !Name(object->L10nTag).empty();
            SearchItem& item =
                Add(items, *object, "milkyWay", hasName && !designation.empty() ? designation + " · " + kind : kind);
            if (!hasName) item.displayName = designation.empty() ? object->Name : designation;
            if (!designation.empty()) item.AddSearchString(designation, AlternativeNameOfObject, false);
        }
        return items;
    }

    ItemList Satellites() {
        ItemList items;
        auto satellites = records_.GetAll<Data::Satellite>();
        std::ranges::stable_sort(satellites, {}, [](const auto& satellite) {
            return satellite->IntrinsicMagnitude.value_or(Satellite::DefaultStdMagnitude);
        });
        for (const auto& satellite : satellites) {
            Add(items, *satellite, "crosshair", satellite->CosparId);
        }
        return items;
    }

    template <class Record>
    SearchItem& Add(ItemList& items, const Record& record, const char* icon, const std::string& comment = {}) {
        auto item = std::make_shared<SkyItem>();
        item->key = {Record::Type, record.Id};
        item->icon = icon;
        item->original = record.Name;
        item->displayName = Name(record.L10nTag);
        if (item->displayName.empty()) item->displayName = record.Name;
        item->comment = comment;
        constexpr int first = 100;  // planets
        item->priority = Record::Type == SkyObjectType::Planet ? first : 0;
        if constexpr (requires { record.Magnitude; }) {
            item->priority = -static_cast<int>(std::clamp(10 * record.Magnitude, -1000.0, 1000.0));
        }
        item->isAccessible = item->isSelectable = item->isSearchable = true;
        item->AddSearchString(item->displayName, NameOfObject, true);
        if (!record.L10nTag.empty()) item->AddSearchString(record.L10nTag, AlternativeNameOfObject, true);
        if (!comment.empty()) item->AddSearchString(comment, AlternativeNameOfObject, true);
        items.push_back(item);
        return *item;
    }

    SkyObjectsDataProvider& records_;
    const AstroDateFormatter::AstroDate today_;
};

struct Tab : SearchTab {
    Tab(ItemList items) : SearchTab("Catalogue", true), all(std::move(items)) {}

    bool LoadImpl() override {
        AddSection().items = all;
        return true;
    }

    ItemList all;
};

// --- Rows: on their right where the object stands, and when it rises on this day

void BuildValues(SceneObject& object) {
    auto& values = object.Add<Control>();
    values.designSize = {80, Interface::ListItem::Height};
    const auto add = [&](const char* name, const char* colorTag, float y) {
        auto& text = *object
                          .Instantiate(Interface::MakeText({.colorTag = colorTag,
                                                            .sizeTag = "SizeSmall",
                                                            .alignment = SpriteText::HorizontalAlignment::Right}),
                                       name)
                          .Get<SpriteText>();
        text.borderMax.y = y;
        text.borderMin.y = -y;
    };
    add("Place", "Text", -10);
    add("Rise", "TextQuiet", 11);
}

class Provider : public SearchProvider {
public:
    Provider(std::shared_ptr<const IObjects> objects, std::vector<ItemList> lists) : objects_(std::move(objects)) {
        for (ItemList& items : lists) tabs.push_back(std::make_shared<Tab>(std::move(items)));
    }

    ItemList FilterItems(const std::string& text) override {
        return Global<SearchIndex>().FindExactSubstring(text, true);
    }
    void SetPlaceHolder(Interface::EditText& field) override {
        field.Placeholder()->SetText(Name("Orion") + ", " + Name("Jupiter") + ", M31");
    }
    std::string ItemDetailsTemplatePath(const SearchItem&, const SearchTab&) const override { return valuesTemplate; }
    float GetItemSpace(const SearchItem&, const SearchTab&) const override { return Interface::ListItem::Height; }
    Control* GetCustomIcon(const SearchItem& item, SceneObject& row) const override {
        const SkyObjectKey& key = static_cast<const SkyItem&>(item).key;
        const SkyObjectKey sun{SkyObjectType::Planet, 0}, moon{SkyObjectType::Planet, 31};
        if (key == moon) {
            auto& disc = *row.Instantiate(Interface::MakeMoonPhase(36), "Moon").Get<Interface::MoonPhaseControl>();
            const auto phase = UI::Legend::GeneralLegendDataProvider::Shared().GetMoonPhaseParameters();
            disc.UpdateState(static_cast<float>(phase.phaseAngle), static_cast<float>(phase.moonAngle));
            return &disc;
        }
        const auto object = Find(key, ServiceProvider::TimeProvider()->Jd());
        const auto picture = key == sun
                                 ? Global<Engine::Assets>().FindTexture("Textures/Interface/Search/Stars/Star_G@2x")
                             : object ? PictureOf(*object)
                                      : nullptr;
        if (!picture) {
            auto& frame = row.AddChild("Icon").Add<Control>();
            frame.designSize = {40, 40};
            frame.Object().Instantiate(
                Interface::MakeIcon({.picture = static_cast<const SkyItem&>(item).icon, .colorTag = "TextFaint"}),
                "Icon");
            return &frame;
        }
        auto& sprite = row.AddChild("Picture").Add<Interface::Sprite9>();
        sprite.designSize = {40, 40.0f * static_cast<float>(picture->Height()) / static_cast<float>(picture->Width())};
        sprite.color = {1, 1, 1, 1};
        sprite.SetTexture(picture);
        return &sprite;
    }

    using SearchProvider::SetSearchInfo;
    void SetSearchInfo(Interface::ListItem& row, const SearchItem& item) override {
        SpriteText& placeText = *Interface::GetChild<SpriteText>(*row.Right(), "Place");
        SpriteText& riseText = *Interface::GetChild<SpriteText>(*row.Right(), "Rise");
        row.leftBorderFull = 72;
        row.UpdateBorders();
        placeText.SetText("");
        riseText.SetText("");
        const double jd = ServiceProvider::TimeProvider()->Jd();
        const auto object = Find(static_cast<const SkyItem&>(item).key, jd);
        if (!object) return;
        const PlanetNavigator navigator = Navigator();
        const double magnitude = object->GetMagnitude(*objects_->Sun(), jd, navigator);
        if (std::isfinite(magnitude) && magnitude < Data::DeepSpace::UnknownMagnitude) {
            const std::string text = FormatUtils::FormatMagnitude(magnitude) + " mag";
            row.SetComment(item.comment.empty() ? text : text + " · " + item.comment);
        }
        const PositionData place = PositionData::GetPositionData(*object, jd, navigator);
        // What is up sets next, and what is down rises next.
        const bool isUp = place.CorrectedAltitude > 0;
        const Appearance next = SkyObjectCalculator::GetNextAppearance(*object, navigator, jd, jd + 1);
        const double turn = isUp ? next.set : next.rise;
        if (isUp) {
            placeText.SetText(fmt::format("{}° {}", std::lround(place.CorrectedAltitude),
                                          FormatUtils::FormatDirection(place.Azimuth)));
        }
        if (turn > jd && turn < jd + 1) riseText.SetText((isUp ? "↓ " : "↑ ") + Time(turn));
        riseText.borderMax.y = isUp ? 11 : 0;
        riseText.borderMin.y = -riseText.borderMax.y;
    }

private:
    PlanetNavigator Navigator() const {
        return {objects_->Earth(), ServiceProvider::LocationProvider()->CurrentLocation()};
    }

    std::shared_ptr<Engine::Texture> PictureOf(const SkyObject& object) const {
        const auto* figure = dynamic_cast<const Constellation*>(&object);
        if (!figure) return icons_.Icon(object);
        // The registry has only the bright ones.
        const auto starOf = [&](int id) {
            return CreateObject(*ServiceInitializer::Instance<SkyObjectsDataProvider>()->Get<Data::Star>(id),
                                HomeOf(*objects_));
        };
        return DrawFigure(*figure, starOf, *objects_->Sun(), Navigator(), ServiceProvider::TimeProvider()->Jd(), 2.5f);
    }

    // The registry has no satellites without their loader. Their elements hold for some days.
    std::shared_ptr<SkyObject> Find(const SkyObjectKey& key, double jd) const {
        const auto& [type, id] = key;
        if (type != SkyObjectType::Satellite) return objects_->SkyObject(type, id);
        const auto record = ServiceInitializer::Instance<SkyObjectsDataProvider>()->Get<Data::Satellite>(id);
        auto satellite = std::dynamic_pointer_cast<SolarObject>(CreateObject(*record, HomeOf(*objects_)));
        return satellite && satellite->Orbits().front().bodyMath->Validate(jd) ? satellite : nullptr;
    }

    static std::string Time(double jd) {
        return AstroDateFormatter::FormatTime(
            AstroDateFormatter::AstroDate(jd, ServiceProvider::LocationProvider()->TimeZone()),
            AstroDateFormatter::Style::Short);
    }

    std::shared_ptr<const IObjects> objects_;
    SkyObjectIconLoader icons_;
};

// --- The scene

struct Launcher : Engine::Component {
    Engine::Subscription back;
    Engine::Subscription moved;

    void OnStart() override {
        ServiceInitializer::RegisterInstance<SkyObjectsDataProvider>(ServiceRef(records_));
        names_ = std::make_shared<SkyObjectsInfoProvider>();
        ServiceInitializer::RegisterInstance<SkyObjectsInfoProvider>(ServiceRef(names_));
        objects_ = std::make_shared<BaseObjects>();
        const auto list = [self = Engine::Ref(this), records = records_,
                           today = AstroDateFormatter::AstroDate(ServiceProvider::TimeProvider()->Jd(),
                                                                 ServiceProvider::LocationProvider()->TimeZone())] {
            const auto lists = std::make_shared<std::vector<ItemList>>(Catalogue(*records, today).Tabs());
            for (const ItemList& items : *lists) {
                for (const SearchItemPtr& item : items) Global<SearchIndex>().AddItem(item);
            }
            Dispatcher::Add([self, lists] {
                if (self) self->Open(std::move(*lists));
            });
        };
        // Where time goes by frames, the catalogue is there in the same frame of every run.
        const bool isAtOnce = Global<Engine::Clock>().HasFixedStep();
        if (isAtOnce) objects_->Initialize();
        objects_->InitializeAsync([=] { isAtOnce ? list() : Global<Engine::ThreadPool>().Run(list); });
    }

private:
    void Open(std::vector<ItemList> lists) {
        auto& view =
            *Object()
                 .Instantiate(MakeSearchView({"wholeSphere", "star", "sky", "milkyWay", "crosshair"}), "Search")
                 .Get<SearchView>();
        view.SetSearchProvider(std::make_shared<Provider>(objects_, std::move(lists)));
        view.Open();
        back = Global<Interface::HardwareInputManager>().BackPressed.Subscribe([&view] { view.OnBackButtonPressed(); });
        moved = ServiceProvider::LocationProvider()->CurrentLocationChanged.Subscribe(
            [&view](const auto&) { view.ResetContent(); });
    }

    std::shared_ptr<SkyObjectsDataProvider> records_ = std::make_shared<SkyObjectsDataProvider>();
    std::shared_ptr<SkyObjectsInfoProvider> names_;
    std::shared_ptr<BaseObjects> objects_;
};

}  // namespace

void BuildCatalogueScene(SceneObject& root) {
    Global<Engine::Templates>().Register(valuesTemplate, BuildValues);
    root.Add<ServiceProvider>();
    root.Add<DevicePlace>();
    root.Add<Engine::Camera>().SetBackground(Global<Interface::Styles>().ColorByKey("PanelBackground"));
    root.Add<Interface::BaseInterface>();
    root.Add<Launcher>();
}

}  // namespace Tovu::Quenvar
