#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sky/catalog/records/Records.h"
#include "sky/catalog/sqlite/ShippedDatabase.h"

namespace Tovu::Sky {

// The catalogue of the sky, which servers bring up to date: Engine::Global<SkyObjectsDB>().
//
//   const std::optional<Data::Comet> halley = catalogue.Get<Data::Comet>(1000036);
//   for (const Data::Planet& planet : catalogue.GetAll<Data::Planet>()) ...
//
// Records come whole: stars know their constellations, constellations their stars and lines, satellites and small
// bodies their orbits. Lists are in the order of the ids. Any thread may ask. Everything throws when the database
// fails, except where it says so.
class SkyObjectsDB {
public:
    // A satellite or a small body without an orbit has no place in the sky.
    enum class Orbit { Required, Optional };

    // The database that ships with the application.
    SkyObjectsDB() : SkyObjectsDB(std::string()) {}
    explicit SkyObjectsDB(std::string dbPath) : database_("SQLiteSkyObjectsDB", "sky_objects", std::move(dbPath)) {}

    template <class T>
    std::vector<T> GetAll(Orbit orbit = Orbit::Required) {
        return ValuesOf<T>(GetAll(T::Type, orbit));
    }
    // Nothing also when the database fails: never throws.
    template <class T>
    std::optional<T> Get(int id, Orbit orbit = Orbit::Required) {
        const Record record = Get({T::Type, id}, orbit);
        return record ? std::optional(std::move(static_cast<T&>(*record))) : std::nullopt;
    }
    // The same of a kind that is known only at run time. Each record is of the type of its kind.
    using Record = std::shared_ptr<Data::SkyObject>;
    std::vector<Record> GetAll(SkyObjectType type, Orbit orbit = Orbit::Required);
    Record Get(SkyObjectKey object, Orbit orbit = Orbit::Required);

    // The stars that people know by a name.
    std::vector<Data::Star> GetNamedStars();
    // Those for which one of the columns begins with the text.
    std::vector<Data::Star> GetStars(const std::vector<std::string>& columns, std::string_view searchText, int limit,
                                     int skip);

    // The lines of a constellation's figure, without those to stars that are not in the catalogue. Never throws.
    using StarsPairs = std::vector<std::pair<Data::Star, Data::Star>>;
    StarsPairs GetStarsPairs(const Data::Constellation& constellation);

    // Where the last applied page of the server's changes ended; empty at first. Never throws.
    std::string GetSkyObjectsFeedCursor();

    // These write everything or nothing. Orbits come on their own: a changed record does not touch them.
    void ApplySkyObjectsChangesFeed(const SkyObjectsChanges& changes, const std::string& feedCursor);
    void UpdateTle(const std::map<int, Data::Tle>& satellites);
    void UpdateOrbits(const std::map<SkyObjectKey, OrbitalElements>& bodies);

private:
    template <class T>
    static std::vector<T> ValuesOf(const std::vector<Record>& records) {
        std::vector<T> values;
        values.reserve(records.size());
        for (const Record& record : records) values.push_back(std::move(static_cast<T&>(*record)));
        return values;
    }

    ShippedDatabase database_;
};

}  // namespace Tovu::Sky
