/*
 * Shows satellites in a search screen, with the next pass of those that are looked at closely.
 * SatelliteGuide opens the search, whose first tab lists the coming passes, the categories and the
 * whole catalogue; each category opens a tab of its own, and a server can add what a typed text
 * finds. Finding passes is slow, so MakePassItems spreads it over frames and hands the finished
 * items to a callback. Until that callback comes the old rows stay, both at first loading and when
 * Renew is called.
 */
#include "gallery/sky/SatellitesScene.h"

#include <algorithm>
#include <optional>
#include <set>

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/Localization.h"
#include "engine/assets/Assets.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "gallery/guide/GuideScene.h"
#include "gallery/sky/ServerSearch.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using namespace Interface::Search;
using Engine::Global;
using Sky::SkyObjectType;
using CategoryPtr = Sky::ISatellitesLoader::CategoryPtr;
using SatellitePtr = Sky::ISatellitesLoader::SatellitePtr;

// A satellite with its next pass, if it has one within a day.
struct PassItem : SkyItem {
    // Empty where MakePassItem found none; the row then gets the usual icon and height.
    std::optional<GuideSky::Pass> pass;
    bool isNext = false;  // shown larger

    Engine::Vector2 Size() const {
        // The screen's pixels are brought to the units of the layout first. On a screen 360 units
        // wide the next pass is 328 wide and the others 115.2.
        const float screen = static_cast<float>(Global<Engine::Screen>().Width()) / PixelScale(1);
        const float width = isNext ? std::min(328.0f, screen - 32) : std::min(140.0f, screen * 0.32f);
        return {width, width * kPassHeight};
    }
};

using PassItemPtr = std::shared_ptr<PassItem>;

// Makes the item without looking for passes, which is cheap enough for the whole catalogue at
// once. The search strings are set here, so the time that MakePassItem puts before the name does
// not enter them.
PassItemPtr MakeItem(const Sky::Satellite& satellite, const GuideSky& sky) {
    auto item = std::make_shared<PassItem>();
    item->key = {SkyObjectType::Satellite, satellite.id};
    item->icon = "crosshair";
    item->displayName = sky.ShortTitle(satellite);
    item->comment = satellite.CosparId();
    item->isAccessible = item->isSelectable = item->isSearchable = true;
    item->AddSearchString(sky.Title(satellite), NameOfObject, true);
    item->AddSearchString(satellite.name, AlternativeNameOfObject, true);
    return item;
}

// Looks for its next pass, which takes a moment.
PassItemPtr MakePassItem(const Sky::Satellite& satellite, const GuideSky& sky) {
    auto item = MakeItem(satellite, sky);
    if (const std::vector<GuideSky::Pass> passes = sky.Passes(satellite); !passes.empty()) {
        item->pass = passes.front();
        item->displayName = sky.Time(item->pass->rise) + " · " + item->displayName;
        item->comment = PassText(item->pass->way);
    } else {
        // Tells two reasons apart: no pass was found although the orbit holds for the date of the
        // sky, or the orbit does not reach that date.
        item->comment = Localization::Localize(satellite.IsKnownAt(sky.Jd()) ? "NO_PASS" : "OLD_ORBIT", "guide");
    }
    return item;
}

// As each looks for its passes, a frame has time for one of them. Tells when all are ready.
Engine::Routine MakePassItems(const GuideScene* scene, std::vector<SatellitePtr> satellites,
                              std::function<void(const std::vector<PassItemPtr>&)> ready) {
    // The list and the callback come by value because the routine lives on after the call that
    // started it. Eight satellites take eight frames; an empty list waits for none, and the
    // callback still gets its empty result.
    std::vector<PassItemPtr> items;
    for (const SatellitePtr& satellite : satellites) {
        items.push_back(MakePassItem(*satellite, scene->Sky()));
        co_await Engine::NextFrame{};
    }
    ready(items);
}

// The satellites of a category, page after page.
struct CategoryTab : SearchTab, std::enable_shared_from_this<CategoryTab> {
    CategoryTab(GuideScene& scene, CategoryPtr category)
        : SearchTab(category->Name, false), scene(scene), category(std::move(category)) {}

    // Starts a round that feeds itself: the loader's answer leads to TakePage, that to Add, and
    // Add calls this again until the category is complete. The callbacks hold the tab weakly, as
    // it may be dropped in the meantime; so it has to be owned by a shared pointer.
    bool LoadImpl() override {
        isOpened = true;
        scene.Objects()->SatellitesLoader()->LoadCategory(category, [weak = weak_from_this()](const auto& category) {
            // Without its first page it goes on waiting: the next time that it is opened, it asks again.
            const bool hasPage = category->Count() > 0 || category->IsLoaded();
            if (const auto self = weak.lock(); self && hasPage) self->TakePage();
        });
        return category->IsLoaded();
    }
    void TakePage() {
        std::vector<SatellitePtr> page;
        for (const auto& [id, satellite] : category->Satellites()) {
            // The loader's list grows with the pages, so only what is not yet shown is worked out.
            if (!known.contains(id)) page.push_back(satellite);
        }
        // A page that is stopped halfway loses nothing: its ids enter `known` only in Add, so the
        // next call takes them again.
        making.Stop();
        making = scene.StartRoutine(MakePassItems(&scene, page, [weak = weak_from_this()](const auto& items) {
            if (const auto self = weak.lock()) self->Add(items);
        }));
    }
    // As they pass over another place, or later. What stands there stays until then.
    void Renew() {
        if (!isOpened || category->Satellites().empty()) return;  // its first page is yet to come
        // An empty `known` makes TakePage take the whole category again, and tells Add to replace
        // the old rows instead of adding to them.
        known.clear();
        TakePage();
    }
    void Add(const std::vector<PassItemPtr>& page) {
        if (Sections().empty()) AddSection();
        // Nothing is known on the first page and after Renew. The old rows go only now, when the
        // new ones are at hand.
        if (known.empty()) sections_.front().items.clear();
        for (const PassItemPtr& item : page) {
            known.insert(item->key.second);
            sections_.front().items.push_back(item);
        }
        HasLoaded() ? Loaded() : SetHasLoaded(true);
        // An empty page ends the round, or a category that never completes would be asked for
        // again and again.
        if (!page.empty() && !category->IsLoaded()) LoadImpl();
    }
    void Clear() override {
        SearchTab::Clear();
        // Has to go together with the rows, or TakePage would skip satellites that are no longer
        // listed.
        known.clear();
        making.Stop();
    }

    GuideScene& scene;
    CategoryPtr category;
    bool isOpened = false;
    // Ids of the satellites whose rows stand in the tab.
    std::set<int> known;
    Engine::RoutineHandle making;
};

// What passes next, then the categories of the server, then all that the catalogue has.
struct SatellitesTab : SearchTab {
    explicit SatellitesTab(GuideScene& scene)
        : SearchTab("Satellites", true), scene(scene), loader(*scene.Objects()->SatellitesLoader()) {
        // The categories arrive after LoadImpl has returned; each update builds the tab anew
        // through Show.
        updated = loader.CategoriesUpdated.Subscribe([this](const auto&) { Show(); });
    }

    bool LoadImpl() override {
        // Show follows at once, so that the catalogue is there without waiting for the server, or
        // without having one.
        if (scene.HasServer()) loader.LoadCategories();
        Show();
        return HasLoaded();
    }
    // What stands there stays until the passes are found.
    void Show() {
        std::vector<SatellitePtr> all;
        for (const auto& [id, satellite] : scene.Objects()->SkyObjects(SkyObjectType::Satellite))
            all.push_back(std::dynamic_pointer_cast<Sky::Satellite>(satellite));
        // A smaller magnitude is brighter, so the brightest come first. Equal ones keep the order
        // of the catalogue. ShowNextPasses relies on this order too.
        std::ranges::stable_sort(all, {}, &Sky::Satellite::StdMagnitude);
        constexpr std::size_t brightest = 8;
        // A second call before the first is done replaces it, so that an older list cannot fill
        // the tab after a newer one.
        making.Stop();
        making = scene.StartRoutine(
            MakePassItems(&scene, {all.begin(), all.begin() + std::min(brightest, all.size())},
                          [this, all](const std::vector<PassItemPtr>& passes) { Fill(all, passes); }));
    }
    void Renew() {
        LoadImpl();
        for (const auto& weak : categories) {
            if (const auto tab = weak.lock()) tab->Renew();
        }
    }
    void Fill(const std::vector<SatellitePtr>& all, const std::vector<PassItemPtr>& passes) {
        // Has to come before the expired tabs are erased: the old items hold their category tabs,
        // which can expire only once these items are gone.
        Clear();
        std::erase_if(categories, [](const auto& tab) { return tab.expired(); });  // but for the one that is open
        ShowNextPasses(passes);
        for (const auto& master : loader.Categories()) {
            SearchSection& section = AddSection(master->Name);
            for (const auto& category : master->SubCategories) {
                auto item = std::make_shared<SkyItem>();
                item->displayName = category->Name;
                item->comment = Localization::Localize("OBJECT_SATELLITE_PLURAL", "astroterms") +
                                Localization::RegionCultureInfo().colon + std::to_string(category->TotalCount);
                item->isAccessible = true;
                // The item keeps the tab alive, while `categories` only watches it so that Renew
                // can reach it. Owning it there would pile up a set of tabs with each Fill.
                const auto tab = std::make_shared<CategoryTab>(scene, category);
                item->children = tab;
                categories.push_back(tab);
                section.items.push_back(std::move(item));
            }
        }
        // This section must stay the last one, since SatelliteSearch::FilterItems takes the
        // catalogue from the back.
        SearchSection& section = AddSection(Localization::Localize("OBJECT_SATELLITE_PLURAL", "astroterms"));
        for (const SatellitePtr& satellite : all) section.items.push_back(MakeItem(*satellite, scene.Sky()));
        HasLoaded() ? Loaded() : SetHasLoaded(true);
    }
    // Where none of the brightest passes, the first one says why.
    void ShowNextPasses(std::vector<PassItemPtr> passes) {
        constexpr std::size_t most = 4;
        if (passes.empty()) return;
        // Kept before the list is thinned out and sorted by time; the first is the brightest, as
        // Show has sorted them.
        const auto brightest = passes.front();
        std::erase_if(passes, [](const auto& item) { return !item->pass; });
        std::ranges::sort(passes, {}, [](const auto& item) { return item->pass->rise; });
        if (passes.size() > most) passes.resize(most);
        // With three passes found among the eight, three rows appear and the earliest is the large
        // one. With none, the brightest stands alone with its reason in the comment.
        passes.empty() ? passes.push_back(brightest) : void(passes.front()->isNext = true);
        AddSection(Localization::Localize("HEADING_TONIGHT", "guide")).items.assign(passes.begin(), passes.end());
    }

    GuideScene& scene;
    Sky::ISatellitesLoader& loader;
    std::vector<std::weak_ptr<CategoryTab>> categories;
    Engine::Subscription updated;
    Engine::RoutineHandle making;
};

// Joins the catalogue of the first tab with what the server has told. Answers from the server
// gather in told_ and stay there, so that a later text can find them without a new answer.
class SatelliteSearch : public GuideSearch {
public:
    explicit SatelliteSearch(GuideScene& scene) : GuideSearch(scene) {
        tabs = {std::make_shared<SatellitesTab>(scene)};
        const auto ask = [this, scene = Engine::Ref(&scene)](const std::string& text,
                                                             const ServerSearch::Answer& answer) {
            const auto take = [=, this](const auto&, const auto&, const std::vector<SatellitePtr>& satellites) {
                // The answer may come after the scene has gone.
                if (!scene) return;
                const auto ready = [=, this](const std::vector<PassItemPtr>& items) {
                    told_.insert(told_.end(), items.begin(), items.end());
                    const bool isLast = scene->Objects()->SatellitesLoader()->IsSearchEnded();
                    // The answer is false when the question was stopped or replaced by a newer
                    // one. The items are in told_ all the same, so the results are filtered again
                    // to let them in.
                    if (!answer({items.begin(), items.end()}, isLast)) SearchResults()->UpdateResults();
                };
                scene->StartRoutine(MakePassItems(scene.Get(), satellites, ready));
            };
            scene->Objects()->SatellitesLoader()->Search(text, take);
        };
        if (scene.HasServer()) SearchResults()->SetExternalSearchSource(std::make_shared<ServerSearch>(ask));
    }

    ServerSearch::Items FilterItems(const std::string& text) override {
        const auto words = Global<SearchEngine>().PrepareSearchWordArray(text);
        if (!tabs.front()->HasLoaded()) return {};
        // A copy, so that merging and filtering leave the tab as it is.
        ServerSearch::Items found = tabs.front()->Sections().back().items;
        for (const SearchItemPtr& told : told_) {
            const auto listed = std::ranges::find(found, KeyOf(told), KeyOf);
            // What was told has its pass, the plain item of the catalogue has not; so it takes
            // that item's place, and no satellite is listed twice.
            listed == found.end() ? found.push_back(told) : void(*listed = told);
        }
        // told_ holds answers to earlier texts as well, so these too have to match the present
        // words.
        std::erase_if(found, [&](const SearchItemPtr& item) { return !SearchEngine::IsRelevant(*item, words); });
        return found;
    }
    // As they pass over another place, or later.
    void Renew() {
        std::vector<SatellitePtr> satellites;
        for (const SearchItemPtr& told : told_) {
            if (auto satellite = std::dynamic_pointer_cast<Sky::Satellite>(scene_.Find(KeyOf(told))))
                satellites.push_back(std::move(satellite));
        }
        renewing_.Stop();
        renewing_ = scene_.StartRoutine(
            MakePassItems(&scene_, std::move(satellites), [this](const std::vector<PassItemPtr>& items) {
                // Each satellite was looked up by a key from told_, and told_ does not shrink, so
                // its place is still there.
                for (const PassItemPtr& item : items) *std::ranges::find(told_, item->key, KeyOf) = item;
                SearchResults()->UpdateResults();
            }));
    }
    ItemDetailsType GetItemDetailType(const SearchItem& item, const SearchTab&) const override {
        return item.children ? ItemDetailsType::Group : ItemDetailsType::None;
    }
    Control* GetCustomIcon(const SearchItem& item, Engine::SceneObject& row) const override {
        const auto* pass = dynamic_cast<const PassItem*>(&item);
        if (pass && pass->pass) {
            // Drawn when the row first needs it, then kept with the item. Renew makes new items,
            // and with them new pictures.
            if (!pass->drawing) pass->drawing = pass->pass->Picture(pass->Size().x);
            return &AddPicture(row, *pass->drawing, pass->Size());
        }
        if (!item.children) return GuideSearch::GetCustomIcon(item, row);
        constexpr const char* satellite = "Textures/Interface/Search/Satellites/Default@2x";
        return &AddPicture(row, Global<Engine::Assets>().Load<Engine::Texture>(satellite), {40, 40});
    }
    using SearchProvider::SetSearchInfo;
    void SetSearchInfo(ListItem& row, const SearchItem& item) override {
        const bool isNext = IsNext(item);
        // The picture of the next pass stands above its texts, so they move down by its height and
        // 4 more. The cast holds because IsNext has checked the type.
        const float above = isNext ? static_cast<const PassItem&>(item).Size().y + 4 : 0;
        if (isNext) {
            row.Left()->anchor[1] = Anchor::MaxSide;
            row.Left()->borderMax.y = 4;
        }
        // Beside a picture 140 wide the text starts at 168, beside an icon of 40 at 68.
        row.leftBorderFull = isNext || !row.Left() ? 16 : 28 + row.Left()->designSize.x;
        row.text->borderMax.y = above;
        row.comment->borderMax.y = above + 22;
        row.UpdateBorders();
    }
    void SetPlaceHolder(EditText& field) override {
        const auto name = [this](int id) {
            const auto satellite = scene_.Find({SkyObjectType::Satellite, id});
            return satellite ? scene_.Sky().ShortTitle(*satellite) : std::string();
        };
        constexpr int iss = 25544, hubble = 20580;
        field.Placeholder()->SetText(name(iss) + ", " + name(hubble));
    }
    float GetSectionSpace(const SearchSection& section, const SearchTab&) const override {
        return section.title.empty() ? 0 : 36;
    }
    float GetItemSpace(const SearchItem& item, const SearchTab&) const override {
        const auto* pass = dynamic_cast<const PassItem*>(&item);
        // Has to agree with SetSearchInfo: the large picture needs 64 more for the texts under it,
        // while the small one has them beside it.
        return pass && pass->pass ? pass->Size().y + (pass->isNext ? 64 : 20) : ListItem::Height;
    }

private:
    // For lists made of SkyItem alone, as the cast is not checked.
    static Sky::SkyObjectKey KeyOf(const SearchItemPtr& item) { return static_cast<const SkyItem&>(*item).key; }
    static bool IsNext(const SearchItem& item) {
        const auto* pass = dynamic_cast<const PassItem*>(&item);
        return pass && pass->isNext;
    }

    ServerSearch::Items told_;  // by the server, which tells of each only once
    Engine::RoutineHandle renewing_;
};

class SatelliteGuide : public GuideScene {
    void Open() override {
        provider_ = std::make_shared<SatelliteSearch>(*this);
        OpenSearch(provider_, {"star"});
    }
    void Renew() override {
        // The constructor of SatelliteSearch puts this tab first, which the cast depends on. Open
        // has to come before, as it makes the provider.
        static_cast<SatellitesTab&>(*provider_->tabs.front()).Renew();
        provider_->Renew();
    }

    std::shared_ptr<SatelliteSearch> provider_;
};

}  // namespace

void BuildSatellitesScene(Engine::SceneObject& root) {
    GuideScene::Build<SatelliteGuide>(root);
}

}  // namespace Tovu::Quenvar
