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

template <class T>
SkyObjectsDataProvider::Ptr<T> SkyObjectsDataProvider::Get(int id) {
    const std::lock_guard lock(SyncRoot);
    auto& records = std::get<Kind<T>>(kinds_).records;
    if (const auto found = records.find(id); found != records.end()) return found->second;
    auto read = Database().Get<T>(id);
    if (!read) return nullptr;
    Tell({{T::Type, id}});
    return records[id] = std::make_shared<const T>(std::move(*read));
}

template <class T>
SkyObjectsDataProvider::List<T> SkyObjectsDataProvider::Fetch() {
    const std::lock_guard lock(SyncRoot);
    auto& kind = std::get<Kind<T>>(kinds_);
    List<T> fetched;
    Keys updated;
    for (T& record : ReadAll<T>()) {
        updated.emplace_back(T::Type, record.Id);
        fetched.push_back(std::make_shared<const T>(std::move(record)));
        kind.records[fetched.back()->Id] = fetched.back();
    }
    if (std::exchange(kind.isFilled, true)) Tell(std::move(updated));
    return fetched;
}

template <class T>
SkyObjectsDataProvider::List<T> SkyObjectsDataProvider::GetAll() {
    const std::lock_guard lock(SyncRoot);
    const auto& kind = std::get<Kind<T>>(kinds_);
    if (!kind.isFilled) Fetch<T>();
    List<T> all;
    for (const auto& [id, record] : kind.records) all.push_back(record);
    return all;
}

void SkyObjectsDataProvider::Merge(const std::vector<Data::AnyObject>& objects) {
    const std::lock_guard lock(SyncRoot);
    Keys updated;
    for (const Data::AnyObject& object : objects) {
        updated.push_back(KeyOf(object));
        std::visit(
            [this]<class T>(const T& record) {
                std::get<Kind<T>>(kinds_).records[record.Id] = std::make_shared<const T>(record);
            },
            object);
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
