/*
 * Queries the older catalogue and merges a server's small bodies into it. Calls take a connection
 * from database_, run one or more queries on it and return their rows by value. Read and
 * GetStarsPairs work under a log guard, while the others let a failure through to the caller.
 */
#include "sky/catalog/objects/ObjectsDB.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"

namespace Tovu::Sky {

using namespace Objects;
using SQLite::SQLiteConnection;

// The part of Get that does not depend on the row type. Only an address comes here, so the row
// must be an object of the type that the table describes.
bool ObjectsDB::Read(const SQLite::Table& table, int id, void* row) {
    bool isThere = false;
    Engine::Log::Guard("ObjectsDB.Get", [&] {
        const SQLiteConnection* connection = database_.Find();
        isThere = connection && connection->Read(table, id, row);
    });
    return isThere;
}

std::vector<Star> ObjectsDB::GetNamedStars() {
    return database_.Get().Query<Star>("SELECT * FROM NamedStar");
}

std::vector<Star> ObjectsDB::GetStars(const std::vector<std::string>& columns, std::string_view star, int limit,
                                      int skip) {
    return database_.Get().Table<Star>().WhereAnyBeginsWith(columns, star).Skip(skip).Take(limit).ToVector();
}

ObjectsDB::Figure ObjectsDB::GetStarsPairs(int constellation) {
    Figure figure;
    Engine::Log::Guard("ObjectsDB.GetStarsPairs", [&] {
        const SQLiteConnection& connection = database_.Get();
        std::map<int, std::shared_ptr<const Star>> byId;
        for (Star& star : connection.Query<Star>(
                 "SELECT * FROM Star WHERE id IN (SELECT star1 FROM StarsPair WHERE constellationID = ?1 "
                 "UNION SELECT star2 FROM StarsPair WHERE constellationID = ?1)",
                 {constellation})) {
            const auto vertex = std::make_shared<const Star>(std::move(star));
            // Lines that meet at a star share this one pointer, so they meet at the same vertex.
            figure.vertices.push_back(byId[vertex->Id] = vertex);
        }
        for (const StarsPair& pair : connection.Table<StarsPair>().Where("constellationID", constellation).ToVector()) {
            // For a star that the query did not return, [] makes a null entry, and the line is
            // kept with that end null.
            figure.arcs.emplace_back(byId[pair.Star1], byId[pair.Star2]);
        }
    });
    return figure;
}

std::vector<InteriorObject> ObjectsDB::GetInteriorObjects(int body) {
    return database_.Get().Table<InteriorObject>().Where("parentID", body).OrderBy("layer").ToVector();
}

std::vector<std::string> ObjectsDB::GetMissionsTags(int body) {
    std::vector<std::string> tags;
    const auto add = [&](const auto& missions) {
        // An id that stands in two of the tables comes twice.
        for (const MissionObject& mission : missions) tags.push_back(std::to_string(mission.Id));
    };
    add(GetMissions<LandingMissionObject>(body));
    add(GetMissions<PassingMissionObject>(body));
    add(GetMissions<OrbitMissionObject>(body));
    return tags;
}

ObjectsDB::Merged ObjectsDB::UpdateEllipticalsFromServer(const std::vector<EllipticalObject>& ellipticals) {
    Merged merged;
    SQLiteConnection& connection = database_.Get();
    connection.RunInTransaction([&] {
        // Each body sent is taken out of here, so what is left is what the server no longer has.
        // With 1, 2 and 3 stored, 2 of them shipped, and 1 and 4 sent, 1 is updated, 4 inserted, 3
        // removed and 2 kept.
        std::map<int, EllipticalObject> stored;
        for (EllipticalObject& body : connection.Table<EllipticalObject>().ToVector()) {
            stored.emplace(body.Id, std::move(body));
        }
        for (const EllipticalObject& body : ellipticals) {
            connection.InsertOrReplace(body);
            (stored.erase(body.Id) > 0 ? merged.Updated : merged.Inserted).push_back(body);
        }
        for (const auto& [id, body] : stored) {
            if (!body.FromServer) continue;
            connection.Delete<EllipticalObject>(id);
            merged.Removed.push_back(body);
        }
    });
    return merged;
}

}  // namespace Tovu::Sky
