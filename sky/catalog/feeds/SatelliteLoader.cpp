/*
 * Holds the satellites and categories that the server has told and answers searches among them.
 * Each load sends a Request whose answer holds the loader only weakly, so an answer that comes
 * after its end is dropped. Satellites pass through MergeSatellite, which keeps one object per id
 * in the shared map. SetSatellites has to be called before anything is loaded or merged, for the
 * map is null until then.
 */
#include "sky/catalog/feeds/SatelliteLoader.h"

#include <cmath>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/startup/Dispatcher.h"
#include "sky/model/satellites/Satellite.h"

namespace Tovu::Sky::Satellites {
namespace {

// Depth first: a category is compared before its own subcategories, and these before its next
// sibling. Null when none matches.
ISatellitesLoader::CategoryPtr FindCategory(const std::vector<ISatellitesLoader::CategoryPtr>& categories,
                                            const std::string& identifier) {
    for (const auto& category : categories) {
        if (category->Identifier() == identifier) return category;
        if (auto found = FindCategory(category->SubCategories, identifier)) return found;
    }
    return nullptr;
}

}  // namespace

ISatellitesLoader::CategoryPtr SatelliteLoader::Category(const std::string& identifier) const {
    return FindCategory(categories_, identifier);
}

std::optional<RawData> SatelliteLoader::RawData(int id) const {
    // Returns a copy made under the lock, so the caller doesn't depend on the map, which
    // MergeSatellite may be changing.
    const std::lock_guard lock(rawDataMutex_);
    const auto found = rawData_.find(id);
    return found == rawData_.end() ? std::nullopt : std::optional(found->second);
}

void SatelliteLoader::LoadCategories() {
    const auto take = [self = weak_from_this()](std::vector<CategoryPtr> categories) {
        const auto loader = self.lock();
        if (!loader) return;
        loader->categories_ = std::move(categories);
        loader->CategoriesUpdated(loader->categories_);
    };
    // Local answers within this call, if there is a cached file, so its list is in place before
    // the server's replaces it.
    Ask().Categories(take).Local();
    Ask().Categories(take).Post(Request::Cache::Save);
}

void SatelliteLoader::LoadCategory(const CategoryPtr& category, CategoryUpdatedCompletionHandler completion) {
    if (category->IsLoaded()) return completion(category);
    const auto take = [=, cursor = category->Cursor, self = weak_from_this()](
                          const CategoryPtr& page, const Request::SatelliteList& satellites) {
        const auto loader = self.lock();
        if (!loader) return;
        const bool isKnown = category->Cursor != cursor;  // somebody else asked for the same page
        // The completion is called in both cases, so that the caller doesn't wait forever, but
        // CategoryUpdated is not announced because nothing has changed.
        if (!satellites || isKnown) return completion(category);
        category->Fill(*page);
        for (const SatellitePtr& satellite : *satellites) {
            // The category takes the object that the map holds, not the one just parsed, so both
            // show the same satellite and later updates reach both.
            const SatellitePtr held = loader->MergeSatellite(satellite);
            if (!category->Contains(held->id)) category->AddOrReplace(held);
        }
        completion(category);
        loader->CategoryUpdated(category);
    };
    Ask().CategorySatellites(category->Identifier(), category->Cursor, take).Post();
}

void SatelliteLoader::LoadSatellite(int id, SatelliteLoadedCompletionHandler completion) {
    if (const auto held = satellites_->find(id); held != satellites_->end()) {
        return completion(std::dynamic_pointer_cast<Satellite>(held->second));
    }
    const auto take = [=, self = weak_from_this()](const SatellitePtr& satellite) {
        // A failed request arrives as null, which MergeSatellite passes through, so the completion
        // learns of it.
        if (const auto loader = self.lock()) completion(loader->MergeSatellite(satellite));
    };
    Ask().Satellite(id, take).Post();
}

void SatelliteLoader::Search(const std::string& key, SearchEndedCompletionHandler completion) {
    // The same key again means the next page: the bookmark and the ids found so far stay. Another
    // key starts from the beginning.
    if (key != searchKey_) {
        searchKey_ = key;
        searchBookmark_.clear();
        searchFound_.clear();
    }
    isSearchEnded_ = false;
    // The answer carries the number of its question; a later Search or CancelSearch raises
    // question_, and this answer is then ignored without calling its completion.
    const auto take = [completion, question = ++question_, self = weak_from_this()](
                          const std::string& answerKey, const std::string& bookmark,
                          const Request::SatelliteList& satellites) {
        const auto loader = self.lock();
        if (loader && question == loader->question_) {
            loader->OnSearchEnded(answerKey, bookmark, satellites, completion);
        }
    };
    Ask().Search(searchKey_, searchBookmark_, take).Post();
}

void SatelliteLoader::OnSearchEnded(const std::string& key, const std::string& bookmark,
                                    const Request::SatelliteList& satellites,
                                    const SearchEndedCompletionHandler& completion) {
    std::vector<SatellitePtr> added;
    isSearchEnded_ = true;  // unless this page has something that none before it had
    for (const SatellitePtr& satellite : satellites.value_or(std::vector<SatellitePtr>())) {
        // Ids 5 and 7 arrive and 5 is already in the map: both are new to this search, so it goes
        // on, but only 7 is added. If the next page brings 5 and 7 again, the search has ended.
        if (searchFound_.insert(satellite->id).second) isSearchEnded_ = false;
        if (!satellites_->contains(satellite->id)) added.push_back(MergeSatellite(satellite));
    }
    // After a failure the old bookmark stays, so searching for the same key asks for the same page
    // again.
    if (satellites) searchBookmark_ = bookmark;
    // A page with nothing to show is not reported; the next one is asked for in its place, with
    // the bookmark just stored.
    if (!isSearchEnded_ && added.empty()) {
        // All of them are known already.
        return Dispatcher::Add([key, completion, question = question_, self = weak_from_this()] {
            const auto loader = self.lock();
            if (loader && question == loader->question_) loader->Search(key, completion);
        });
    }
    completion(key, bookmark, added);
}

void SatelliteLoader::CancelSearch() {
    // Makes the answer still under way, or the next page already queued, count as outdated.
    ++question_;
    searchKey_.clear();
    isSearchEnded_ = true;
}

ISatellitesLoader::SatellitePtr SatelliteLoader::MergeSatellite(const SatellitePtr& newSatellite) {
    if (!newSatellite) return nullptr;
    // An unknown id gets an empty entry here, which is filled below.
    auto held = std::dynamic_pointer_cast<Satellite>((*satellites_)[newSatellite->id]);
    // The catalogue, which is read again and again, may know an older orbit than the server has told since.
    const auto age = [now = TimeUtils::GetNowJD()](const Satellite& satellite) {
        return std::abs(now - satellite.OrbitAt(now).Epoch());
    };
    // Compares distances from now, before or after. Held 5 days from its epoch, an orbit 2 days
    // from its own is taken and one 9 days away is not; a tie goes to the new one.
    if (held && held != newSatellite && age(*newSatellite) <= age(*held)) {
        // Updated in place, so everyone who holds the pointer sees the new orbit.
        held->UpdateData(*newSatellite, ValidPeriod());
    }
    if (!held) (*satellites_)[newSatellite->id] = held = newSatellite;
    const std::lock_guard lock(rawDataMutex_);
    // Taken from the held satellite, so an older orbit that was turned down above doesn't get in
    // here either.
    rawData_[newSatellite->id] = {newSatellite->id, held->NoradId(), "", held->Tle1(), held->Tle2()};
    return held;
}

}  // namespace Tovu::Sky::Satellites
