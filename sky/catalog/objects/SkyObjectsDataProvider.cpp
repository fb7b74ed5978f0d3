#include "sky/catalog/objects/SkyObjectsDataProvider.h"

#include <utility>

#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Global.h"

namespace Tovu::Sky {

namespace {

SkyObjectsDB& Database() {
    return Engine::Global<SkyObjectsDB>();
}

template <class T>
std::vector<T> ReadAll() {
    return Database().GetAll<T>();
}
template <>
std::vector<Data::Star> ReadAll<Data::Star>() {
    return Database().GetNamedStars();
}

}  // namespace

SkyObjectsDataProvider::Record SkyObjectsDataProvider::Get(SkyObjectKey key, Record (*read)(int id)) {
    const std::lock_guard lock(SyncRoot);
    auto& records = kinds_[key.first].records;
    if (const auto found = records.find(key.second); found != records.end()) return found->second;
    Record record = read(key.second);
    if (!record) return nullptr;
    Tell({key});
    return records[key.second] = std::move(record);
}

template <class T>
SkyObjectsDataProvider::Ptr<T> SkyObjectsDataProvider::Get(int id) {
    return std::static_pointer_cast<const T>(Get({T::Type, id}, [](int id) -> Record {
        auto read = Database().Get<T>(id);
        return read ? std::make_shared<const T>(std::move(*read)) : nullptr;
    }));
}

void SkyObjectsDataProvider::Fill(SkyObjectType type, const std::vector<Record>& records) {
    Kind& kind = kinds_[type];
    Keys updated;
    for (const Record& record : records) {
        updated.emplace_back(type, record->Id);
        kind.records[record->Id] = record;
    }
    if (std::exchange(kind.isFilled, true)) Tell(std::move(updated));
}

template <class T>
SkyObjectsDataProvider::List<T> SkyObjectsDataProvider::Fetch() {
    const std::lock_guard lock(SyncRoot);
    List<T> fetched;
    for (T& record : ReadAll<T>()) fetched.push_back(std::make_shared<const T>(std::move(record)));
    Fill(T::Type, {fetched.begin(), fetched.end()});
    return fetched;
}

template <class T>
SkyObjectsDataProvider::List<T> SkyObjectsDataProvider::GetAll() {
    const std::lock_guard lock(SyncRoot);
    const Kind& kind = kinds_[T::Type];
    if (!kind.isFilled) Fetch<T>();
    List<T> all;
    for (const auto& [id, record] : kind.records) all.push_back(std::static_pointer_cast<const T>(record));
    return all;
}

void SkyObjectsDataProvider::Merge(const std::vector<Data::AnyObject>& objects) {
    const std::lock_guard lock(SyncRoot);
    Keys updated;
    for (const Data::AnyObject& object : objects) {
        const auto& [type, id] = updated.emplace_back(KeyOf(object));
        kinds_[type].records[id] =
            std::visit([]<class T>(const T& record) -> Record { return std::make_shared<const T>(record); }, object);
    }
    Tell(std::move(updated));
}

void SkyObjectsDataProvider::Tell(Keys updated) {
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

#define INSTANTIATE(T)                                                            \
    template SkyObjectsDataProvider::Ptr<T> SkyObjectsDataProvider::Get<T>(int);  \
    template SkyObjectsDataProvider::List<T> SkyObjectsDataProvider::GetAll<T>(); \
    template SkyObjectsDataProvider::List<T> SkyObjectsDataProvider::Fetch<T>();
INSTANTIATE(Data::Star)
INSTANTIATE(Data::Planet)
INSTANTIATE(Data::Constellation)
INSTANTIATE(Data::DeepSpace)
INSTANTIATE(Data::MeteorShower)
INSTANTIATE(Data::Satellite)
INSTANTIATE(Data::Asteroid)
INSTANTIATE(Data::Dwarf)
INSTANTIATE(Data::Comet)
#undef INSTANTIATE

}  // namespace Tovu::Sky
