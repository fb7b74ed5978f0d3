#include "app/screens/places/LocationList.h"

#include <algorithm>
#include <unordered_map>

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

std::string RowText(const Location& place) {
    return place.Name + " (" + Localization::Localize("iso3166_" + place.Country, "iso") + ")";
}

// Places of one country that share their name.
std::vector<bool> FindNamesakes(const std::vector<Location>& places) {
    std::unordered_map<std::string, std::size_t> first;
    std::vector<bool> isNamesake(places.size());
    for (std::size_t i = 0; i < places.size(); ++i) {
        const auto [entry, isNew] = first.emplace(places[i].Country + places[i].Name, i);
        if (!isNew) isNamesake[i] = isNamesake[entry->second] = true;
    }
    return isNamesake;
}

}  // namespace

struct LocationList::Places {
    explicit Places(const std::string& language) : all(Sky::LocationsDB().GetLocations(language)) {}

    const std::vector<Location> all;
    const std::vector<bool> isNamesake = FindNamesakes(all);  // their rows say where they lie
    const Sky::LocationSearch search{all};
};

void LocationList::OnCreate() {
    searchEdit->OnTextChanged.Add([this](const auto&, const std::string& text) { Search(text); });
    const auto load = [self = Engine::Ref(this), language = Localization::ActiveLanguage()] {
        Dispatcher::Add([self, places = std::make_shared<const Places>(language)] {
            if (!self) return;
            self->places_ = places;
            self->Search(self->searchEdit->GetText());
        });
    };
    // Where time goes by frames, the places are there in the same frame of every run.
    Engine::Global<Engine::Clock>().HasFixedStep() ? load() : Engine::Global<Engine::ThreadPool>().Run(load);
}

const Location& LocationList::LocationAt(int index) const {
    return places_->all[searchIndices_[static_cast<std::size_t>(index)]];
}

void LocationList::Search(const std::string& text) {
    if (!places_) return;
    searchIndices_ = places_->search.Find(text);
    if (text.empty()) AddCurrent();
    ResetContent();
    text.empty() ? ScrollToCurrent() : ScrollToItem(0, 0, false);
}

// The present place is in the list of all, however small it is.
void LocationList::AddCurrent() {
    const int current = ServiceProvider::LocationProvider()->CurrentLocation().id;
    const auto place = std::ranges::find(places_->all, current, &Location::id);
    if (place == places_->all.end()) return;
    const auto index = static_cast<std::size_t>(place - places_->all.begin());
    const auto row = std::ranges::lower_bound(searchIndices_, index);
    if (row == searchIndices_.end() || *row != index) searchIndices_.insert(row, index);
}

void LocationList::ShowCurrent() {
    searchEdit->GetText().empty() ? Search("") : ResetContent();
}

void LocationList::ScrollToCurrent() {
    const int current = ServiceProvider::LocationProvider()->CurrentLocation().id;
    const auto row = std::ranges::find_if(searchIndices_, [&](std::size_t i) { return places_->all[i].id == current; });
    ScrollToItem(0, row == searchIndices_.end() ? 0 : static_cast<int>(row - searchIndices_.begin()), false);
}

// --- Rows

float LocationList::GetItemSpace(int /*section*/, int /*index*/) const {
    return kRow;
}

Control* LocationList::CreateItem(int section, int index) {
    ListItem* row = nullptr;
    while (!row && !itemCache_.empty()) {
        row = itemCache_.back().Get();
        itemCache_.pop_back();
    }
    if (!row) row = Object().Instantiate(itemTemplate, "City").Get<ListItem>();
    const Location& place = LocationAt(index);
    const bool isNamesake = places_->isNamesake[searchIndices_[static_cast<std::size_t>(index)]];
    const bool isCurrent = place.id == ServiceProvider::LocationProvider()->CurrentLocation().id;
    row->SetText(RowText(place));
    row->SetComment(isNamesake ? place.ToString() : "");
    row->text->colorTag = isCurrent ? "ListItemOnColor" : "ListItemOffColor";
    row->SetBottomSeparatorState(IsLastItemInSection(section, index) ? Interface::SeparatorState::None
                                                                     : Interface::SeparatorState::Bordered);
    row->OnButtonClick.Assign([this, section, index](Interface::Button&) { OnItemClick(section, index); });
    Interface::UIUtils::ChangeStyleRecursively(row->Object());
    return row;
}

bool LocationList::WillItemDestroy(Control& control, int /*section*/, int /*index*/) {
    if (itemCache_.size() >= kSpareRows) return true;
    itemCache_.emplace_back(control.Object().Get<ListItem>());
    return false;
}

void LocationList::OnItemClick(int /*section*/, int index) {
    const Location chosen = LocationAt(index);  // the handler may change the list
    LocationChanged(chosen);
    ResetContent();
}

}  // namespace Tovu::Quenvar::UI
