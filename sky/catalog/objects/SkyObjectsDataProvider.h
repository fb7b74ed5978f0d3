#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string_view>
#include <vector>

#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Event.h"
#include "sky/catalog/objects/SkyObjectsDB.h"

namespace Tovu::Sky {

// The records of the catalogue in memory. Everybody who wants a record asks here:
//
//   auto* records = ServiceInitializer::Instance<SkyObjectsDataProvider>();
//   if (const auto halley = records->Get<Data::Comet>(1000036)) halley->Slope;
//   for (const auto& planet : records->GetAll<Data::Planet>()) planet->Radius;
//
// A kind is read from the database when it is first asked for as a whole, a single record when it is missing. Nothing
// is ever forgotten, and a record that was handed out never changes: a newer one takes its place. Any thread may ask,
// and what the database throws goes on to whoever asked; the next one tries again.
class SkyObjectsDataProvider : public Initializer::Service,
                               public std::enable_shared_from_this<SkyObjectsDataProvider> {
public:
    template <class T>
    using Ptr = std::shared_ptr<const T>;
    template <class T>
    using List = std::vector<Ptr<T>>;

    // None when the database has none either.
    template <class T>
    Ptr<T> Get(int id) {
        return std::static_pointer_cast<const T>(Get({T::Type, id}));
    }
    // By their ids. Of stars there are those that have a name, and those that somebody asked for.
    template <class T>
    List<T> GetAll() {
        return Typed<T>(GetAll(T::Type));
    }
    // Reads the kind from the database, though it may have been read before.
    template <class T>
    List<T> Fetch() {
        return Typed<T>(Fetch(T::Type));
    }

    // Takes in what a server sent.
    void Merge(const std::vector<Data::AnyObject>& objects);

    // The lines of a constellation's figure.
    SkyObjectsDB::StarsPairs GetStarsPairs(int constellationId);
    // Any stars, not only those that are held here: see SkyObjectsDB.
    std::vector<Data::Star> GetStars(const std::vector<std::string>& columns, std::string_view searchText, int limit,
                                     int skip);

    // These records are new, or newer: told on the main thread, in the next frame. The first time that a whole kind is
    // read is no news.
    using Keys = std::vector<SkyObjectKey>;
    Engine::Event<const Keys&> ObjectsUpdated;

    // Held by every question. Whoever holds it asks several without a change in between.
    std::recursive_mutex SyncRoot;

private:
    // Each of the type of its kind.
    using Record = Ptr<Data::SkyObject>;
    struct Kind {
        std::map<int, Record> records;
        bool isFilled = false;
    };

    template <class T>
    static List<T> Typed(const std::vector<Record>& records) {
        List<T> typed;
        for (const Record& record : records) typed.push_back(std::static_pointer_cast<const T>(record));
        return typed;
    }
    Record Get(SkyObjectKey key);
    std::vector<Record> GetAll(SkyObjectType type);
    std::vector<Record> Fetch(SkyObjectType type);
    void Tell(Keys updated);

    std::map<SkyObjectType, Kind> kinds_;
};

}  // namespace Tovu::Sky
