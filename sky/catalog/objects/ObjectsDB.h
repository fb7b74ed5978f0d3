#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "mathlib/Graph.h"
#include "sky/catalog/objects/ObjectRows.h"
#include "sky/catalog/places/LocationsDB.h"
#include "sky/catalog/sqlite/ShippedDatabase.h"
#include "sky/catalog/sqlite/TableQuery.h"

namespace Tovu::Sky {

// The older catalogue, with what the newer one lacks: interiors of bodies, missions and models of deep-sky objects.
// Engine::Global<ObjectsDB>().
//
//   for (const Objects::LandingMissionObject& lander : objects.GetMissions<Objects::LandingMissionObject>(moon)) ...
//
// Rows are those of "ObjectRows.h". Everything throws when the database fails, except where it says so.
class ObjectsDB {
public:
    // The database that ships with the application.
    ObjectsDB() : ObjectsDB(std::string()) {}
    explicit ObjectsDB(const std::string& dbPath)
        : database_("SQLiteObjectsDB", "objects", dbPath),
          places_(ShippedDatabase("SQLiteObjectsDB", "objects", dbPath)) {}

    // In the order of the table; showers by the day on which they start.
    template <class Row>
    std::vector<Row> GetAll() {
        SQLite::TableQuery<Row> rows = database_.Get().Table<Row>();
        if constexpr (std::is_same_v<Row, Objects::Meteor>) rows = rows.OrderBy("startDay");
        return rows.ToVector();
    }
    // By the id of the object, or the catalogue number of a satellite. Never throws.
    template <class Row>
    std::optional<Row> Get(int id) {
        std::optional<Row> row(std::in_place);
        if (!Read(SQLite::TableOf<Row>(), id, &*row)) row.reset();
        return row;
    }
    // Adds the row, or replaces the one with its id.
    template <class Row>
    void Update(const Row& row) {
        database_.Get().InsertOrReplace(row);
    }

    std::vector<Objects::Star> GetNamedStars();
    // Those for which one of the columns begins with the text.
    std::vector<Objects::Star> GetStars(const std::vector<std::string>& columns, std::string_view star, int limit,
                                        int skip);
    // The figure of a constellation; empty when the database fails. A star that is missing is a null end of a line.
    using Figure = MathLib::Graph<std::shared_ptr<const Objects::Star>>;
    Figure GetStarsPairs(int constellation);

    // Of a body of the solar system: its layers from the inside, and who went there.
    std::vector<Objects::InteriorObject> GetInteriorObjects(int body);
    template <class Mission>
    std::vector<Mission> GetMissions(int body) {
        return database_.Get().Table<Mission>().Where("parent", body).ToVector();
    }
    // The ids of all missions: who landed, passed, and orbits.
    std::vector<std::string> GetMissionsTags(int body);

    // Puts a server's small bodies in the place of those that it sent before. What came with the application stays.
    struct Merged {
        std::vector<Objects::EllipticalObject> Inserted;
        std::vector<Objects::EllipticalObject> Updated;
        std::vector<Objects::EllipticalObject> Removed;
    };
    Merged UpdateEllipticalsFromServer(const std::vector<Objects::EllipticalObject>& ellipticals);

    LocationsDB& Places() { return places_; }

private:
    bool Read(const SQLite::Table& table, int id, void* row);

    ShippedDatabase database_;
    LocationsDB places_;
};

}  // namespace Tovu::Sky
