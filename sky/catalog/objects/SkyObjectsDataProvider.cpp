/*
 * Keeps the catalogue's records in memory by kind and id, and goes to the database for what is
 * missing. Whatever reads or changes the maps holds SyncRoot, which must be recursive because
 * GetAll calls Fetch under it. Changes are announced by their keys through the dispatcher, after
 * the caller has gone on.
 */
#include "sky/catalog/objects/SkyObjectsDataProvider.h"

#include <utility>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Global.h"

namespace Tovu::Sky {

namespace {

SkyObjectsDB& Database() {
    return Engine::Global<SkyObjectsDB>();
}

}  // namespace

SkyObjectsDataProvider::Record SkyObjectsDataProvider::Get(SkyObjectKey key) {
    const std::lock_guard lock(SyncRoot);
    auto& records = kinds_[key.first].records;
    if (const auto found = records.find(key.second); found != records.end()) return found->second;
    Record record = Database().Get(key);
    // A miss is not remembered: the next question for this id goes to the database again.
    if (!record) return nullptr;
    Tell({key});
    return records[key.second] = std::move(record);
}

std::vector<SkyObjectsDataProvider::Record> SkyObjectsDataProvider::Fetch(SkyObjectType type) {
    const std::lock_guard lock(SyncRoot);
    std::vector<Record> fetched;
    if (type == SkyObjectType::Star) {
        for (Data::Star& star : Database().GetNamedStars()) {
            fetched.push_back(std::make_shared<const Data::Star>(std::move(star)));
        }
    } else {
        for (auto& record : Database().GetAll(type)) fetched.push_back(std::move(record));
    }
    // The maps are touched only after the database has answered. When it throws, the kind stays
    // unfilled and the next GetAll reads again.
    Kind& kind = kinds_[type];
    Keys updated;
    for (const Record& record : fetched) {
        updated.emplace_back(type, record->Id);
        kind.records[record->Id] = record;
    }
    if (std::exchange(kind.isFilled, true)) Tell(std::move(updated));
    return fetched;
}

std::vector<SkyObjectsDataProvider::Record> SkyObjectsDataProvider::GetAll(SkyObjectType type) {
    const std::lock_guard lock(SyncRoot);
    // The reference stays good while Fetch fills the same entry, since a std::map does not move
    // its elements.
    const Kind& kind = kinds_[type];
    if (!kind.isFilled) Fetch(type);
    std::vector<Record> all;
    for (const auto& [id, record] : kind.records) all.push_back(record);
    return all;
}

void SkyObjectsDataProvider::Merge(const std::vector<Data::AnyObject>& objects) {
    const std::lock_guard lock(SyncRoot);
    Keys updated;
    for (const Data::AnyObject& object : objects) {
        // When an id comes twice, the later record stays and its key is told twice.
        const auto& [type, id] = updated.emplace_back(KeyOf(object));
        kinds_[type].records[id] =
            std::visit([]<class T>(const T& record) -> Record { return std::make_shared<const T>(record); }, object);
    }
    Tell(std::move(updated));
}

void SkyObjectsDataProvider::Tell(Keys updated) {
    // The queue holds no ownership: if the store is gone when its turn comes, nothing is told.
    Dispatcher::Add([self = weak_from_this(), updated = std::move(updated)] {
        if (const auto store = self.lock()) store->ObjectsUpdated(updated);
    });
}

SkyObjectsDB::StarsPairs SkyObjectsDataProvider::GetStarsPairs(int constellationId) {
    const auto constellation = Get<Data::Constellation>(constellationId);
    return constellation ? Database().GetStarsPairs(*constellation) : SkyObjectsDB::StarsPairs();
}

std::vector<Data::Star> SkyObjectsDataProvider::GetStars(const std::vector<std::string>& columns,
                                                         std::string_view searchText, int limit, int skip) {
    return Database().GetStars(columns, searchText, limit, skip);
}

}  // namespace Tovu::Sky
