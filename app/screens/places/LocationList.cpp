/*
 * Reads the places once, mostly on a pool thread, and shows those that match the search field as
 * reusable rows. Read builds an immutable Places and passes it through the dispatcher to the list,
 * which then searches. A search yields positions in Places, kept in searchIndices_; a row index
 * leads through these to a name or an id. Whatever changes searchIndices_ has to be followed by
 * ResetContent, or the rows no longer fit their indices.
 */
#include "app/screens/places/LocationList.h"

#include <algorithm>
#include <set>
#include <tuple>

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/UIUtils.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/ThreadPool.h"
#include "sky/catalog/places/LocationSearch.h"
#include "sky/catalog/places/LocationsDB.h"

namespace Tovu::Quenvar::UI {
namespace {

using Interface::Control;
using Interface::ListItem;
using LocationService::Location;

constexpr float kRow = 52;
constexpr std::size_t kSpareRows = 5;

}  // namespace

// What the rows show. All that is known of so many places would take three times the memory.
struct LocationList::Places {
    struct Row {
        std::string name;
        // Points into countries. A set leaves its elements where they are as it grows, so the
        // pointers hold, and equal countries have equal pointers. A copy of Places would still
        // point into the set of the old one.
        const std::string* country;  // one of all
        double latitude;
        double longitude;
        bool isNamesake = false;  // of another one in its country: it says where the place lies
    };

    // ids and rows are filled in the order of places, which search was given too, so a position
    // that it finds serves for both.
    explicit Places(const std::vector<Location>& places) : search(places) {
        ids.reserve(places.size());
        rows.reserve(places.size());
        for (const Location& place : places) {
            ids.push_back(place.id);
            rows.push_back({place.Name, &*countries.insert(place.Country).first, place.Latitude, place.Longitude});
        }
        std::vector<Row*> byName(rows.size());
        std::ranges::transform(rows, byName.begin(), [](Row& row) { return &row; });
        const auto names = [](const Row* row) { return std::tie(row->name, row->country); };
        std::ranges::sort(byName, {}, names);
        // Sorting has put equal pairs side by side. Of three alike, the first step marks the first
        // two and the second step the last two.
        for (std::size_t i = 1; i < byName.size(); ++i) {
            if (names(byName[i - 1]) == names(byName[i])) byName[i - 1]->isNamesake = byName[i]->isNamesake = true;
        }
    }

    std::vector<int> ids;
    std::vector<Row> rows;
    std::set<std::string> countries;
    Sky::LocationSearch search;
};

// On any thread. The rows come with the next frame.
void LocationList::Read(const Engine::Ref<LocationList>& list, const std::string& language) {
    // The reading is done in the capture, on the calling thread; the dispatched part merely hands
    // the result over. By then the list may be gone, or its field may hold a text typed meanwhile,
    // which is searched for now.
    Dispatcher::Add([list, places = std::make_shared<const Places>(Sky::LocationsDB().GetLocations(language))] {
        if (!list) return;
        list->places_ = places;
        list->Search(list->searchEdit->GetText());
    });
}

void LocationList::OnCreate() {
    searchEdit->OnTextChanged.Add([this](const auto&, const std::string& text) { Search(text); });
    if (Engine::Global<Engine::Clock>().HasFixedStep()) return;
    // The task holds a reference instead of a bare this, since the list can be destroyed while the
    // places are being read.
    Engine::Global<Engine::ThreadPool>().Run(
        [self = Engine::Ref(this), language = Localization::ActiveLanguage()] { Read(self, language); });
}

// Where time goes by frames, the places are there in the same frame of every run: when they are to be seen.
void LocationList::OnStart() {
    if (Engine::Global<Engine::Clock>().HasFixedStep()) Read(Engine::Ref(this), Localization::ActiveLanguage());
}

void LocationList::Search(const std::string& text) {
    if (!places_) return;
    searchIndices_ = places_->search.Find(text);
    // AddCurrent may insert a row, so it has to come before ResetContent, and the scrolling after
    // it.
    const int row = text.empty() ? AddCurrent() : 0;
    ResetContent();
    ScrollToItem(0, row, false);
}

// The present place is in the list of all, however small it is. Returns its row, or the first one without it.
int LocationList::AddCurrent() {
    const auto id = std::ranges::find(places_->ids, ServiceProvider::LocationProvider()->CurrentLocation().id);
    if (id == places_->ids.end()) return 0;
    const auto place = static_cast<std::size_t>(id - places_->ids.begin());
    // This relies on ascending indices, and the insertion keeps them so. With 0, 2, 5 and the
    // present place at 3, it goes between 2 and 5 and becomes row 2.
    auto row = std::ranges::lower_bound(searchIndices_, place);
    if (row == searchIndices_.end() || *row != place) row = searchIndices_.insert(row, place);
    return static_cast<int>(row - searchIndices_.begin());
}

void LocationList::ShowCurrent() {
    // Without a text the search runs again, which also drops a row that AddCurrent put in for an
    // earlier place, unless the search finds it anyway.
    searchEdit->GetText().empty() ? Search("") : MarkCurrent();
}

void LocationList::MarkCurrent() {
    UpdateVisibleItems(
        [this](const Control& row, ItemIndex place) { Mark(*row.Object().Get<ListItem>(), place.second); });
}

void LocationList::Mark(ListItem& row, int index) const {
    const bool isCurrent = IdAt(index) == ServiceProvider::LocationProvider()->CurrentLocation().id;
    row.text->colorTag = isCurrent ? "ListItemOnColor" : "ListItemOffColor";
    Interface::UIUtils::ChangeStyleRecursively(row.Object());
}

// --- Rows

int LocationList::IdAt(int index) const {
    return places_->ids[searchIndices_[static_cast<std::size_t>(index)]];
}

float LocationList::GetItemSpace(int /*section*/, int /*index*/) const {
    return kRow;
}

Control* LocationList::CreateItem(int section, int index) {
    ListItem* row = nullptr;
    // A spare row may have been destroyed since it was put aside; its reference is then null and
    // the next one is tried.
    while (!row && !itemCache_.empty()) {
        row = itemCache_.back().Get();
        itemCache_.pop_back();
    }
    if (!row) row = Object().Instantiate(itemTemplate, "City").Get<ListItem>();
    const Places::Row& place = places_->rows[searchIndices_[static_cast<std::size_t>(index)]];
    row->SetText(place.name + " (" + Localization::Localize("iso3166_" + *place.country, "iso") + ")");
    row->SetComment(place.isNamesake ? Location(place.latitude, place.longitude, 0).ToString() : "");
    row->SetBottomSeparatorState(IsLastItemInSection(section, index) ? Interface::SeparatorState::None
                                                                     : Interface::SeparatorState::Bordered);
    // Assign replaces the handler of a reused row, which would still report its former index. The
    // texts, the separator and the mark are likewise set for each use, even where the comment is
    // empty.
    row->OnButtonClick.Assign([this, section, index](Interface::Button&) { OnItemClick(section, index); });
    Mark(*row, index);
    return row;
}

bool LocationList::WillItemDestroy(Control& control, int /*section*/, int /*index*/) {
    if (itemCache_.size() >= kSpareRows) return true;
    itemCache_.emplace_back(control.Object().Get<ListItem>());
    return false;
}

void LocationList::OnItemClick(int /*section*/, int index) {
    // The rows hold too little for a whole Location, so it is fetched by its id. If none is found,
    // nobody is told and the mark stays with the present place.
    const auto chosen = Engine::Global<Sky::LocationsDB>().GetLocation(IdAt(index), Localization::ActiveLanguage());
    if (chosen) LocationChanged(*chosen);
    MarkCurrent();
}

}  // namespace Tovu::Quenvar::UI
