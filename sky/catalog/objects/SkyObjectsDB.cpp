#include "sky/catalog/objects/SkyObjectsDB.h"

#include <unordered_map>

#include "engine/base/Log.h"
#include "sky/catalog/objects/SkyObjectRows.h"
#include "sky/catalog/sqlite/FeedCursor.h"
#include "sky/catalog/sqlite/RelatedRows.h"
#include "sky/catalog/sqlite/TableQuery.h"

namespace Tovu::Sky {
namespace {

using SQLite::SQLiteConnection;

constexpr const char* feed = "sky_objects";

void Complete(const SQLiteConnection& connection, std::vector<Data::Star>& stars) {
    SQLite::ForRelatedRows(connection, stars, &Data::Star::Id, &Rows::StarInConstellation::starId, "starId",
                           [](Data::Star& star, const Rows::StarInConstellation& row) {
                               star.ConstellationIds.push_back(row.constellationId);
                           });
}

void Complete(const SQLiteConnection& connection, std::vector<Data::Constellation>& constellations) {
    using Data::Constellation;
    SQLite::ForRelatedRows(connection, constellations, &Constellation::Id, &Rows::StarInConstellation::constellationId,
                           "constellationId", [](Constellation& constellation, const Rows::StarInConstellation& row) {
                               constellation.StarIds.push_back(row.starId);
                           });
    SQLite::ForRelatedRows(
        connection, constellations, &Constellation::Id, &Rows::StarPair::constellationId, "constellationId",
        [](Constellation& constellation, const Rows::StarPair& row) {
            constellation.StarPairs.emplace_back(row.star1Id, row.star2Id);
        },
        " ORDER BY rowid");
}

void Complete(const SQLiteConnection& connection, std::vector<Data::Satellite>& satellites) {
    SQLite::ForRelatedRows(connection, satellites, &Data::Satellite::Id, &Rows::Tle::satelliteId, "satelliteId",
                           [](Data::Satellite& satellite, const Rows::Tle& row) { satellite.Tle = row; });
}

// Others have nothing beside their rows.
template <class T>
void Complete(const SQLiteConnection& connection, std::vector<T>& records) {
    if constexpr (std::is_base_of_v<HasOrbitalElements, T>) {
        SQLite::ForRelatedRows(
            connection, records, &T::Id, &Rows::Orbit::objectId, "objectId",
            [](T& body, const Rows::Orbit& row) { body.Orbit = row; },
            " AND objectType = " + std::to_string(static_cast<int>(T::Type)));
    }
}

template <class T>
bool HasPlace(const T& record) {
    if constexpr (std::is_same_v<T, Data::Satellite>) {
        return record.Tle.has_value();
    } else if constexpr (std::is_base_of_v<HasOrbitalElements, T>) {
        return record.Orbit.has_value();
    } else {
        return true;
    }
}

void DeleteRelations(SQLiteConnection& connection, int constellation) {
    connection.Execute("DELETE FROM stars_in_constellation WHERE constellationId = ?", {constellation});
    connection.Execute("DELETE FROM star_pair WHERE constellationId = ?", {constellation});
}

template <class T>
void Write(SQLiteConnection& connection, const T& record) {
    connection.InsertOrReplace(record);
}

// Servers know nothing of Gaia.
void Write(SQLiteConnection& connection, Data::Star star) {
    if (star.Gaia.empty()) {
        star.Gaia = connection.ExecuteScalar<std::string>("SELECT gaia FROM star WHERE id = ?", {star.Id}).value_or("");
    }
    connection.InsertOrReplace(star);
}

void Write(SQLiteConnection& connection, const Data::Constellation& constellation) {
    connection.InsertOrReplace(constellation);
    DeleteRelations(connection, constellation.Id);
    std::vector<Rows::StarInConstellation> stars;
    for (const int star : constellation.StarIds) stars.push_back({star, constellation.Id});
    connection.InsertAll(stars, SQLiteConnection::OnConflict::Replace);
    std::vector<Rows::StarPair> lines;
    for (const auto& [from, to] : constellation.StarPairs) lines.push_back({constellation.Id, from, to});
    connection.InsertAll(lines);
}

// Kinds that are not in the catalogue have nothing to delete.
void Delete(SQLiteConnection& connection, SkyObjectKey object) {
    const auto& [type, id] = object;
    const auto deleteIfSo = [&]<class T>(std::type_identity<T>) {
        if (type == T::Type) connection.Delete<T>(id);
    };
    if (type == SkyObjectType::Constellation) DeleteRelations(connection, id);
    [&]<class... T>(std::type_identity<std::variant<T...>>) {
        (deleteIfSo(std::type_identity<T>()), ...);
    }(std::type_identity<Data::AnyObject>());
}

template <class T>
std::vector<T> Load(const SQLiteConnection& connection, const SQLite::TableQuery<T>& query, SkyObjectsDB::Orbit orbit) {
    std::vector<T> records = query.ToVector();
    Complete(connection, records);
    if (orbit == SkyObjectsDB::Orbit::Required) {
        std::erase_if(records, [](const T& record) { return !HasPlace(record); });
    }
    return records;
}

}  // namespace

template <class T>
std::vector<T> SkyObjectsDB::GetAll(Orbit orbit) {
    std::vector<T> records;
    database_.Read([&] {
        const SQLiteConnection& connection = database_.Get();
        records = Load(connection, connection.Table<T>().OrderBy("id"), orbit);
    });
    return records;
}

template <class T>
std::optional<T> SkyObjectsDB::Get(int id, Orbit orbit) {
    std::vector<T> records;
    Engine::Log::Guard("SkyObjectsDB.Get", [&] {
        const SQLiteConnection* const connection = database_.Find();
        if (connection) records = Load(*connection, connection->Table<T>().Where("id", id), orbit);
    });
    return records.empty() ? std::nullopt : std::optional(std::move(records.front()));
}

std::vector<Data::Star> SkyObjectsDB::GetNamedStars() {
    const SQLiteConnection& connection = database_.Get();
    auto stars = connection.Query<Data::Star>("SELECT * FROM named_star;");
    Complete(connection, stars);
    return stars;
}

std::vector<Data::Star> SkyObjectsDB::GetStars(const std::vector<std::string>& columns, std::string_view searchText,
                                               int limit, int skip) {
    const SQLiteConnection& connection = database_.Get();
    const auto found = connection.Table<Data::Star>().WhereAnyBeginsWith(columns, searchText).Skip(skip).Take(limit);
    std::vector<Data::Star> stars = found.ToVector();
    Complete(connection, stars);
    return stars;
}

SkyObjectsDB::StarsPairs SkyObjectsDB::GetStarsPairs(const Data::Constellation& constellation) {
    StarsPairs pairs;
    Engine::Log::Guard("SkyObjectsDB.GetStarsPairs", [&] {
        const SQLiteConnection& connection = database_.Get();
        auto stars = connection.Query<Data::Star>(
            "SELECT * FROM star WHERE id IN (SELECT star1Id FROM star_pair WHERE constellationId = ?1 "
            "UNION SELECT star2Id FROM star_pair WHERE constellationId = ?1)",
            {constellation.Id});
        Complete(connection, stars);
        std::unordered_map<int, const Data::Star*> byId;
        for (const Data::Star& star : stars) byId[star.Id] = &star;
        for (const auto& [from, to] : constellation.StarPairs) {
            if (byId.contains(from) && byId.contains(to)) pairs.emplace_back(*byId[from], *byId[to]);
        }
    });
    return pairs;
}

std::string SkyObjectsDB::GetSkyObjectsFeedCursor() {
    return GetFeedCursor(database_, feed);
}

void SkyObjectsDB::ApplySkyObjectsChangesFeed(const SkyObjectsChanges& changes, const std::string& feedCursor) {
    SQLiteConnection& connection = database_.Get();
    connection.RunInTransaction([&] {
        for (const auto& [key, object] : changes) {
            if (object) {
                std::visit([&](const auto& record) { Write(connection, record); }, *object);
            } else {
                Delete(connection, key);
            }
        }
        SetFeedCursor(connection, feed, feedCursor);
    });
}

void SkyObjectsDB::UpdateTle(const std::map<int, Data::Tle>& satellites) {
    std::vector<Rows::Tle> rows;
    for (const auto& [id, tle] : satellites) rows.push_back({tle, id});
    database_.Get().InsertAll(rows, SQLiteConnection::OnConflict::Replace);
}

void SkyObjectsDB::UpdateOrbits(const std::map<SkyObjectKey, OrbitalElements>& bodies) {
    std::vector<Rows::Orbit> rows;
    for (const auto& [key, elements] : bodies) rows.push_back({elements, key.first, key.second});
    database_.Get().InsertAll(rows, SQLiteConnection::OnConflict::Replace);
}

#define INSTANTIATE(T)                                   \
    template std::vector<T> SkyObjectsDB::GetAll(Orbit); \
    template std::optional<T> SkyObjectsDB::Get(int, Orbit);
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
