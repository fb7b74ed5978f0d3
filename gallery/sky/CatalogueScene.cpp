/*
 * Fills the search screen of the sky objects and keeps it up to date. A scene starts a job that
 * turns database records into five lists of rows, and the finished lists come back through the
 * Dispatcher to a search provider, which puts them into its tabs and the global search index.
 * Typed text is looked up in that index, then among the star numbers in the database, while a
 * server, if there is one, is asked for further objects. Late answers are checked against the
 * scene and the current text. A row's position and times are worked out when the row is filled.
 */
#include "gallery/sky/CatalogueScene.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <set>
#include <utility>

#include "app/core/providers/ServiceProvider.h"
#include "app/legend/GeneralLegendDataProvider.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/GreekLetters.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/search/SearchEngine.h"
#include "common/screens/search/SearchIndex.h"
#include "common/screens/search/SearchWords.h"
#include "engine/assets/Assets.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "gallery/guide/GuideCard.h"
#include "gallery/guide/GuideScene.h"
#include "gallery/sky/ServerSearch.h"
#include "sky/catalog/records/EnumNames.h"
#include "sky/events/calendar/Calculator.h"
#include "sky/model/fixed/Constellation.h"
#include "sky/model/frames/SkyObjectCalculator.h"
#include "sky/model/registry/IObjectsExtensions.h"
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
using Interface::Control;
using Interface::SpriteText;

// BuildCatalogueScene() registers the template under this path and ItemDetailsTemplatePath() asks
// for it, so both have to use the same constant.
constexpr const char* kValuesTemplate = "Templates/Gallery/CatalogueValues";

// --- Names

// Empty when the language has none.
std::string Name(const std::string& tag, const char* kind = "name_") {
    // A text that equals its key counts as missing. An empty tag takes the same way out: the key
    // is returned unasked, equals itself and gives an empty name.
    const std::string key = kind + tag;
    std::string text = tag.empty() ? key : Localization::Localize(key, "name");
    return text == key ? std::string() : text;
}

// Replaces the first occurrence alone; a text without it comes back unchanged.
std::string Replace(std::string text, std::string_view what, const std::string& by) {
    if (const std::size_t at = text.find(what); at != text.npos) text.replace(at, what.size(), by);
    return text;
}

// "M42", "NGC 7000"; empty for what has another number.
std::string Designation(const Data::DeepSpace& object) {
    // The first number present wins, in the order M, NGC, IC: the Andromeda galaxy, both M31 and
    // NGC 224, is called "M31".
    const auto& numbers = object.Catalogs;
    if (numbers.M) return "M" + std::to_string(*numbers.M);
    if (numbers.NGC) return "NGC " + std::to_string(*numbers.NGC);
    return numbers.IC ? "IC " + std::to_string(*numbers.IC) : std::string();
}

// --- What can be found

using ItemList = std::vector<SearchItemPtr>;

// Makes rows of the records, on any thread.
class Catalogue {
public:
    Catalogue(SkyObjectsDataProvider& records, const AstroDateFormatter::AstroDate& today)
        : records_(records), today_(today) {}

    // What a feed brought is in the database.
    void ReadAnew() {
        // Has to run before Tabs(), which builds its rows from what the provider holds.
        records_.Fetch<Data::Planet>();
        records_.Fetch<Data::Star>();
        records_.Fetch<Data::Constellation>();
        records_.Fetch<Data::MeteorShower>();
        records_.Fetch<Data::DeepSpace>();
    }

    // Any star with a number that begins with these digits, in one of the catalogues "hip", "hd" and "hr".
    ItemList StarsByNumber(const std::vector<std::string>& catalogues, const std::string& digits) {
        // Limits the answer, since a short beginning such as "10" fits a great many stars.
        constexpr int most = 20;
        ItemList items;
        for (const Data::Star& star : records_.GetStars(catalogues, digits, most, 0)) AddStar(items, star);
        return items;
    }

    // The order counts: Show() matches lists to tabs by position, and CatalogueGuide gives the tab
    // icons in this same order. A new list needs its icon at the same place.
    std::vector<ItemList> Tabs() { return {SolarSystem(), Stars(), Figures(), DeepSky(), Satellites()}; }

private:
    ItemList SolarSystem() {
        constexpr int sun = 0, earth = 3, moon = 31, plutoSystem = 9, pluto = 91;
        ItemList items;
        auto planets = records_.GetAll<Data::Planet>();
        // Sun and Moon go to the top. The partition is stable, so the other bodies keep the order
        // in which the records came.
        std::ranges::stable_partition(planets, [](const auto& body) { return body->Id == sun || body->Id == moon; });
        for (const auto& body : planets) {
            if (body->Id == earth || body->Id == plutoSystem) continue;
            // A body without a parent counts as one of the Sun's. Pluto's parent is its system and
            // not the Sun, so it would pass for a moon without the exception.
            const bool isMoon = body->ParentId.value_or(sun) != sun && body->Id != pluto;
            // The planet's name becomes the comment of its moons, so that typing the planet finds
            // them too. Our own Moon gets none.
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
        std::erase_if(stars, [](const auto& star) { return star->L10nTag.empty(); });  // read for a figure
        // Smaller magnitudes are brighter, so the brightest star comes first.
        std::ranges::sort(stars, {}, &Data::Star::Magnitude);
        for (const auto& star : stars) AddStar(items, *star);
        return items;
    }

    void AddStar(ItemList& items, const Data::Star& star) {
        // A star may belong to several constellations; the first one gives it its designation and
        // its related search word.
        const auto home =
            star.ConstellationIds.empty() ? nullptr : records_.Get<Data::Constellation>(star.ConstellationIds.front());
        std::string designation;
        if (home && !star.Name.empty()) {
            // A first character that is a digit selects the number template, as for "61"; anything
            // else is put in as a Greek letter. Both templates take the genitive of the
            // constellation, kept under its Name with "_star" behind it.
            const bool isNumber = star.Name.front() >= '0' && star.Name.front() <= '9';
            designation = Localization::Localize(
                isNumber ? "STAR_BAYER_NAME_NUMBER_TEMPLATE" : "STAR_BAYER_NAME_LATTER_TEMPLATE", "name");
            designation = Replace(designation, "%{RT_GENITIVE}", Name(home->Name + "_star"));
            designation = Replace(designation, isNumber ? "%{RT_NUMBER}" : "%{RT_GREEK}", star.Name);
        }
        // The last resort for a star without a constellation or a letter: with Hip "27989" it
        // becomes "HIP 27989".
        if (designation.empty() && !star.Hip.empty()) designation = "HIP " + star.Hip;
        SearchItem& item = Add(items, star, "star", designation);
        item.AddSearchString(LocalizeGreekAndSuperscript(designation), AlternativeNameOfObject, true);
        // Without a name in this language, Add() has fallen back to the bare record name, perhaps
        // a lone letter. The full designation takes its place, and the comment is emptied so that
        // it does not say the same again. The search strings set before remain.
        if (Name(star.L10nTag).empty() && !designation.empty()) {
            item.displayName = designation;
            item.comment.clear();
        }
        // Typing a constellation also brings up its stars, marked as related and not as bearing
        // that name.
        if (home) item.AddSearchString(Name(home->L10nTag), RelatedObject, true);
    }

    ItemList Figures() {
        ItemList items;
        auto figures = records_.GetAll<Data::Constellation>();
        std::ranges::sort(figures, {}, &Data::Constellation::Magnitude);
        for (const auto& figure : figures) {
            Add(items, *figure, "sky", Name(figure->L10nTag, "syn_"));
        }
        // One calendar serves all the showers in the loop. The best night it yields is the row's
        // comment, and so becomes searchable as well.
        Calendar::CalendarDataProvider calendar;
        for (const auto& shower : records_.GetAll<Data::MeteorShower>())
            Add(items, *shower, "starFilled", BestNight(calendar, shower->Id, shower->PeakDay, today_));
        return items;
    }

    ItemList DeepSky() {
        ItemList items;
        auto objects = records_.GetAll<Data::DeepSpace>();
        std::ranges::stable_sort(objects, {}, &Data::DeepSpace::Magnitude);
        for (const auto& object : objects) {
            const std::string designation = Designation(*object);
            // The number of the enum value picks its name from EnumNames, which has to follow the
            // order of DeepSpaceType. The text is then looked up under "name_dso_type_" and that
            // name.
            const std::string kind = Name(
                "dso_type_" + std::string(EnumNames<DeepSpaceType>[static_cast<std::size_t>(object->DeepSpaceType)]));
            const bool hasName = !Name(object->L10nTag).empty();
            // A named object shows designation and kind, as in "M42 · " and the kind. An unnamed
            // one has its designation as title below, so its comment is the kind alone.
            SearchItem& item =
                Add(items, *object, "milkyWay", hasName && !designation.empty() ? designation + " · " + kind : kind);
            if (!hasName) item.displayName = designation.empty() ? object->Name : designation;
            // Every catalogue number is searchable, not just the one Designation() chose. They are
            // written with a space, as key and number.
            const Json numbers = object->Catalogs.ToJson();
            for (const auto& [catalogue, number] : numbers.items())
                item.AddSearchString(catalogue + " " + JsonText(number), AlternativeNameOfObject, false);
        }
        return items;
    }

    ItemList Satellites() {
        ItemList items;
        auto satellites = records_.GetAll<Data::Satellite>();
        // A satellite of unknown brightness is sorted as if it had the default one; equal ones
        // keep their order.
        std::ranges::stable_sort(satellites, {}, [](const auto& satellite) {
            return satellite->IntrinsicMagnitude.value_or(Satellite::DefaultStdMagnitude);
        });
        for (const auto& satellite : satellites) {
            Add(items, *satellite, "crosshair", satellite->CosparId)
                .AddSearchString(satellite->Name, AlternativeNameOfObject, true);
        }
        return items;
    }

    // Common to all kinds of records, which need Type, Id, Name and L10nTag. The returned
    // reference stays valid while the list grows, because the list holds shared pointers and the
    // item itself does not move.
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
        // Records with a Magnitude replace the value above by their brightness in tenths, sign
        // reversed: -1.46 gives 14 and 6.5 gives -65. The clamp keeps extreme values within 1000
        // either way, so the conversion to int cannot overflow.
        if constexpr (requires { record.Magnitude; }) {
            item->priority = -static_cast<int>(std::clamp(10 * record.Magnitude, -1000.0, 1000.0));
        }
        item->isAccessible = item->isSelectable = item->isSearchable = true;
        item->AddSearchString(item->displayName, NameOfObject, true);
        // The tag is searchable as well, so an object can be found by it whatever the language.
        if (!record.L10nTag.empty()) item->AddSearchString(record.L10nTag, AlternativeNameOfObject, true);
        if (!comment.empty()) item->AddSearchString(comment, AlternativeNameOfObject, true);
        items.push_back(item);
        return *item;
    }

    // Not owned: the provider has to outlive the Catalogue. Both jobs that create one keep what
    // Records() gave them until they end.
    SkyObjectsDataProvider& records_;
    // Needed for the best nights of meteor showers alone, which is why the search by number can
    // pass an empty date.
    const AstroDateFormatter::AstroDate today_;
};

// A tab with a single section that holds the whole list. CatalogueSearch::Show() sets the list
// first and calls Reset() after it.
struct Tab : SearchTab {
    Tab() : SearchTab("Catalogue", true) {}

    bool LoadImpl() override {
        AddSection().items = all;
        return true;
    }

    // Also the record of what is on show: the next Show() compares the new rows with these.
    ItemList all;
};

// Whoever types "M1" means that one, and not M10.
void PutWholeNamesFirst(ItemList& found, const std::string& text) {
    // An item goes to the front if one of its search texts is the typed one, or begins with it and
    // a space. The space keeps "M10" out when "M1" is typed. Within both groups the index's order
    // remains.
    const std::string typed = PrepareString(text, true);
    std::ranges::stable_partition(found, [&](const SearchItemPtr& item) {
        return std::ranges::any_of(item->SearchTexts(), [&](const auto& known) {
            return known.text == typed || known.text.starts_with(typed + " ");
        });
    });
}

// --- Rows: on their right where the object stands, and when it rises on this day

void BuildValues(SceneObject& object) {
    // SetSearchInfo() finds the two texts below by their names "Place" and "Rise", so a change of
    // name has to be made in both places.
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

// Combines three sources: the rows given to Show(), stars found by number, and what the server
// adds. Slow work runs elsewhere and writes its results into the fields below only after a check
// that they still belong to the current text.
class CatalogueSearch : public GuideSearch {
public:
    explicit CatalogueSearch(GuideScene& scene) : GuideSearch(scene) {
        if (!scene.HasServer()) return;
        SearchResults()->SetExternalSearchSource(std::make_shared<ServerSearch>(
            [this](const std::string& text, const ServerSearch::Answer& answer) { Ask(text, answer); }));
    }

    // Takes the place of what was there. An item that says the same stays: the search index knows it already.
    void Show(std::vector<ItemList> lists) {
        // Holds the old items by key. Those taken over are replaced by null further down, so what
        // is left at the end has vanished or been superseded.
        std::map<SkyObjectKey, SearchItemPtr> before;
        for (const auto& tab : tabs) {
            for (const SearchItemPtr& item : static_cast<Tab&>(*tab).all) before[KeyOf(*item)] = item;
        }
        while (tabs.size() < lists.size()) tabs.push_back(std::make_shared<Tab>());
        for (std::size_t i = 0; i < lists.size(); ++i) {
            for (SearchItemPtr& item : lists[i]) {
                // The brackets create a null entry for a key that was not there, and the item then
                // counts as new. A key that comes twice finds null the second time and is added
                // too.
                SearchItemPtr& old = before[KeyOf(*item)];
                if (old && old->displayName == item->displayName && old->comment == item->comment) {
                    item = std::exchange(old, nullptr);
                    static_cast<SkyItem&>(*item).drawing.reset();  // the place may be another one
                } else {
                    Global<SearchIndex>().AddItem(item);
                }
            }
            static_cast<Tab&>(*tabs[i]).all = std::move(lists[i]);
            tabs[i]->Reset();
        }
        // Old items are not taken out of the index here, merely marked. FilterItems() drops those
        // that are not searchable.
        for (const auto& [key, item] : before) {
            if (item) item->isSearchable = false;
        }
        SearchResults()->UpdateResults();
    }

    // Goes from strict to lenient: the text as typed together with star numbers, then its words,
    // then the nearest match. The later steps run only if the ones before found nothing.
    ItemList FilterItems(const std::string& text) override {
        auto& index = Global<SearchIndex>();
        // What the server told of may be in the lists by now: each object stands there once.
        const auto still = [](ItemList found) {
            std::set<SkyObjectKey> known;
            std::erase_if(found, [&](const SearchItemPtr& item) {
                return !item->isSearchable || !known.insert(KeyOf(*item)).second;
            });
            return found;
        };
        ItemList found = still(index.FindExactSubstring(text, true));
        // The database is asked only when the text has changed. The refresh after its answer comes
        // with the same text, so it shows numbered_ and starts no further search. filter_ has to
        // be set first, as the answer is compared with it.
        if (std::exchange(filter_, text) != text) FindNumber(text);
        // Stars found by number go behind, without those that the index has already given. The
        // copy of the list keeps the comparison apart from the list being extended.
        std::ranges::copy_if(numbered_, std::back_inserter(found), [named = found](const SearchItemPtr& star) {
            return std::ranges::none_of(named, [&](const auto& item) { return KeyOf(*item) == KeyOf(*star); });
        });
        PutWholeNamesFirst(found, text);
        if (!found.empty()) return found;
        // Perhaps in another order, or mistyped.
        const auto words = Global<SearchEngine>().PrepareSearchWordArray(text);
        if (ItemList found = still(index.FindExactSubstring(words, true)); !found.empty()) return found;
        // The limit grows with the text: for four letters, a distance above 8 means no result. Of
        // the nearest items still valid, just the first is offered.
        const auto [nearest, distance] = index.FindMinDiff(text);
        // Half of the letters may be missing, or a few wrong.
        if (distance > 2 * static_cast<float>(SearchIndex::PrepareString(text).size())) return {};
        found = still(nearest);
        if (!found.empty()) found.resize(1);
        return found;
    }
    void SetPlaceHolder(Interface::EditText& field) override {
        field.Placeholder()->SetText(Name("Orion") + ", " + Name("Jupiter") + ", M31");
    }
    std::string ItemDetailsTemplatePath(const SearchItem&, const SearchTab&) const override { return kValuesTemplate; }
    float GetItemSpace(const SearchItem&, const SearchTab&) const override { return Interface::ListItem::Height; }
    Control* GetCustomIcon(const SearchItem& item, SceneObject& row) const override {
        const SkyObjectKey& key = KeyOf(item);
        // The Moon's picture shows its present phase, taken from the legend's data.
        if (key == SkyObjectKey(SkyObjectType::Planet, 31)) {  // the Moon

            auto& disc = *row.Instantiate(Interface::MakeMoonPhase(36), "Moon").Get<Interface::MoonPhaseControl>();
            const auto phase = UI::Legend::GeneralLegendDataProvider::Shared().GetMoonPhaseParameters();
            disc.UpdateState(static_cast<float>(phase.phaseAngle), static_cast<float>(phase.moonAngle));
            return &disc;
        }
        if (key.first == SkyObjectType::Constellation) {
            constexpr float width = 40;
            constexpr double quarterHour = 1 / 96.0;
            const auto& figure = static_cast<const SkyItem&>(item);
            const double jd = scene_.Sky().Jd();
            // Julian dates count days, so 1/96 is a quarter of an hour. The drawing is kept in the
            // item and made again once the sky's time has moved further than that, forwards or
            // backwards.
            if (!figure.drawing || std::abs(jd - figure.drawnJd) > quarterHour) {
                figure.drawing = FigureOf(key.second, width, jd);
                figure.drawnJd = jd;
            }
            return &AddPicture(row, *figure.drawing, {width, width * 2 / 3});
        }
        const auto object = scene_.Find(key);
        // An object that the scene cannot find, or that has no picture, gets the ordinary icon.
        const LatePicture picture = object ? scene_.Sky().Icon(*object) : LatePicture();
        return IsNone(picture) ? GuideSearch::GetCustomIcon(item, row) : &AddPicture(row, picture, {40, 40});
    }

    using SearchProvider::SetSearchInfo;
    void SetSearchInfo(Interface::ListItem& row, const SearchItem& item) override {
        SpriteText& placeText = *Interface::GetChild<SpriteText>(*row.Right(), "Place");
        SpriteText& riseText = *Interface::GetChild<SpriteText>(*row.Right(), "Rise");
        // Emptied first, because Tell() may return without setting either; the row would otherwise
        // keep what it said before.
        placeText.SetText("");
        riseText.SetText("");
        Tell(row, item, placeText, riseText);
        row.leftBorderFull = 72;
        // All that they leave is for the name.
        constexpr float rounding = 2;
        const auto width = [](const SpriteText& text) {
            return text.GetTextWidthForCharacterSize(text.Text(), text.BaseCharacterSize()) + rounding;
        };
        // Comes after Tell(), since it measures the final texts. The wider one decides, and
        // UpdateBorders() follows so that the row uses the new width.
        row.Right()->designSize.x = std::max(width(placeText), width(riseText));
        row.UpdateBorders();
    }

private:
    // The cast relies on every item that gets here being a SkyItem, as those made by Add() and
    // Ask() are. Items of another class must not be put into these lists or this index.
    static const SkyObjectKey& KeyOf(const SearchItem& item) { return static_cast<const SkyItem&>(item).key; }

    void Tell(Interface::ListItem& row, const SearchItem& item, SpriteText& placeText, SpriteText& riseText) const {
        const auto object = scene_.Find(KeyOf(item));
        if (!object) return;
        const GuideSky& sky = scene_.Sky();
        const double jd = sky.Jd();
        const auto* satellite = dynamic_cast<const Satellite*>(object.get());
        // No brightness or position is shown for a satellite at a moment for which it is not
        // known.
        if (satellite && !satellite->IsKnownAt(jd)) return;
        const double magnitude = object->GetMagnitude(*scene_.Objects()->Sun(), jd, sky.Navigator());
        // Values from UnknownMagnitude upwards mean that there is none. The text is put into the
        // row and not into item.comment, which Show() compares and which would otherwise grow with
        // each filling.
        if (std::isfinite(magnitude) && magnitude < Data::DeepSpace::UnknownMagnitude) {
            const std::string text = GuideText("MAGNITUDE", {{"VALUE", FormatUtils::FormatMagnitude(magnitude)}});
            row.SetComment(item.comment.empty() ? text : text + " · " + item.comment);
        }
        const PositionData place = PositionData::GetPositionData(*object, jd, sky.Navigator());
        // What is up sets next, and what is down rises next.
        const bool isUp = place.CorrectedAltitude > 0;
        const Appearance next = SkyObjectCalculator::GetNextAppearance(*object, sky.Navigator(), jd, jd + 1);
        const double turn = isUp ? next.set : next.rise;
        if (isUp) {
            // Rounded to whole degrees: 34.6 is shown as "35°". An object just above the horizon
            // can therefore read "0°".
            placeText.SetText(fmt::format("{}° {}", std::lround(place.CorrectedAltitude),
                                          FormatUtils::FormatDirection(place.Azimuth)));
        }
        // Only a turn within the coming day is shown. What stays up or stays down all that time
        // gets no arrow.
        if (turn > jd && turn < jd + 1) riseText.SetText((isUp ? "↓ " : "↑ ") + sky.Time(turn));
        // Below the horizon there is no place text, so the time moves to the middle of the row.
        riseText.borderMax.y = isUp ? 11 : 0;
        riseText.borderMin.y = -riseText.borderMax.y;
    }

    // Most of its stars are only in the database.
    LatePicture FigureOf(int constellation, float width, double jd) const {
        // All that the drawing needs is captured by value and it builds its own calculator with
        // its own cache, so it does not depend on the scene while it runs. Time and location are
        // those of the request. A width of 40 at a pixel scale of 2 is drawn 80 pixels wide; an
        // unknown constellation gives null.
        return Global<Engine::Assets>().Draw(
            [records = scene_.Records(), place = ServiceProvider::LocationProvider()->CurrentLocation(), jd,
             constellation, pixels = static_cast<int>(std::ceil(width * PixelScale(1)))] {
                SkyCalculator::Calculator here(std::make_shared<SkyCalculator::SkyObjectCache>(records), place, {});
                const auto figure = std::dynamic_pointer_cast<Constellation>(
                    here.GetSkyObject({SkyObjectType::Constellation, constellation}));
                const auto starOf = [&](int id) { return here.GetSkyObject({SkyObjectType::Star, id}); };
                return figure ? DrawFigure(*figure, starOf, here, jd, pixels, 2.5f) : nullptr;
            });
    }

    // Few stars have a name. All others stay in the database until somebody types "HD 39801", or "39801".
    void FindNumber(const std::string& text) {
        // "HD 39801" is split into "hd" and "39801", which leaves one catalogue; "39801" alone is
        // sought in all three. "M31" leaves no catalogue, "HD 3" has too few digits and "12 Ori"
        // has more than digits behind it, so these end without a search.
        constexpr const char* digits = "0123456789";
        numbered_.clear();
        // Without a digit the position is npos; the minimum turns it into the length, so that both
        // substr calls are valid and the number is empty.
        const std::size_t at = std::min(text.find_first_of(digits), text.size());
        std::string catalogue = text.substr(0, at);
        std::erase(catalogue, ' ');
        std::ranges::transform(catalogue, catalogue.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
        std::vector<std::string> catalogues{"hip", "hd", "hr"};
        if (!catalogue.empty()) std::erase_if(catalogues, [&](const auto& name) { return name != catalogue; });
        const std::string number = text.substr(at);
        if (catalogues.empty() || number.size() < 2 || number.find_first_not_of(digits) != number.npos) return;

        const auto find = [this, scene = Engine::Ref(&scene_), records = scene_.Records(), text, catalogues, number] {
            auto stars = Catalogue(*records, {}).StarsByNumber(catalogues, number);
            Dispatcher::Add([this, scene, text, stars = std::move(stars)] {
                // The scene may have closed or the text changed meanwhile. The scene is tested
                // first, before any member of this object is read.
                if (!scene || filter_ != text) return;
                numbered_ = stars;
                SearchResults()->UpdateResults();
            });
        };
        // With a fixed step the search runs at once on this thread, so that the result does not
        // depend on how fast a pool thread is.
        Global<Engine::Clock>().HasFixedStep() ? find() : Global<Engine::ThreadPool>().Run(find);
    }

    // Page after page of what the server knows besides.
    void Ask(const std::string& text, const ServerSearch::Answer& answer) {
        // A new text starts at the first page; the same text again continues behind the bookmark.
        if (std::exchange(asked_, text) != text) bookmark_.clear();
        const auto take = [this, scene = Engine::Ref(&scene_), text,
                           answer](const std::optional<IObjectsExtensions::SearchResult>& page) {
            // Without a scene or a page the search is reported as finished, so that nobody waits
            // for more.
            if (!scene || !page) return void(answer({}, true));
            // A late page for an earlier text must not move the bookmark of the present one.
            if (asked_ == text) bookmark_ = page->Bookmark;
            ItemList items;
            for (const auto& [object, isNew] : page->SkyObjects) {
                if (!isNew) continue;
                auto item = std::make_shared<SkyItem>();
                item->key = Sky::KeyOf(*object);
                item->icon = "star";
                item->displayName = scene->Sky().Title(*object);
                item->isAccessible = item->isSelectable = item->isSearchable = true;
                item->AddSearchString(item->displayName, NameOfObject, true);
                item->AddSearchString(object->name, AlternativeNameOfObject, true);
                // From here on FilterItems() finds the object too, without another question to the
                // server.
                Global<SearchIndex>().AddItem(item);
                items.push_back(std::move(item));
            }
            // The end is judged by what the server sent and not by the new items: a page of
            // objects already known gives no rows, yet more may follow. If the answer is not
            // taken, the results are refreshed, as the index has grown.
            if (!answer(items, page->ServerAnswerSkyObjectsCount == 0)) SearchResults()->UpdateResults();
        };
        IObjectsExtensions::SearchServerSkyObjects(*scene_.Objects(), text, bookmark_, take);
    }

    // The text last filtered. It is kept apart from asked_, the text last sent to the server,
    // because the two searches run independently.
    std::string filter_;
    ItemList numbered_;
    std::string asked_;
    std::string bookmark_;
};

// --- The scene

class CatalogueGuide : public GuideScene {
    void Open() override { List(false); }
    void Renew() override { List(true); }

    void List(bool isNews) {
        // Time and location are read here, before the job starts, and not on the pool's thread.
        const auto list = [self = Engine::Ref(this), records = Records(), isNews,
                           today = AstroDateFormatter::AstroDate(ServiceProvider::TimeProvider()->Jd(),
                                                                 ServiceProvider::LocationProvider()->TimeZone())] {
            Catalogue catalogue(*records, today);
            if (isNews) catalogue.ReadAnew();
            // Mutable, so that the lists can be moved out instead of copied. They are dropped if
            // the scene has gone.
            Dispatcher::Add([self, lists = catalogue.Tabs()]() mutable {
                if (self) self->Show(std::move(lists));
            });
        };
        Global<Engine::Clock>().HasFixedStep() ? list() : Global<Engine::ThreadPool>().Run(list);
    }

    // Whichever list arrives first, from Open() or Renew(), creates the provider, fills it and
    // then opens the search. Later ones only replace the rows.
    void Show(std::vector<ItemList> lists) {
        const bool isFirst = !provider_;
        if (isFirst) provider_ = std::make_shared<CatalogueSearch>(*this);
        provider_->Show(std::move(lists));
        if (isFirst) OpenSearch(provider_, {"wholeSphere", "star", "sky", "milkyWay", "crosshair"});
    }

    std::shared_ptr<CatalogueSearch> provider_;
};

}  // namespace

// The template is registered before the scene is built, so that it is there when the first row
// asks for it.
void BuildCatalogueScene(SceneObject& root) {
    Global<Engine::Templates>().Register(kValuesTemplate, BuildValues);
    GuideScene::Build<CatalogueGuide>(root);
}

}  // namespace Tovu::Quenvar
