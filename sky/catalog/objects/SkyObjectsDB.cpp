/*
 * Reads and writes records of the newer catalogue whose kind may be known only at run time. A kind
 * leads through FindKind to its table and a function that reads its rows; Load makes the records
 * and Complete then adds what other tables hold about them, so filters on an orbit or elements
 * must come after Load. Writing goes the other way: a feed of changes is applied by Write and
 * Delete in one transaction with its cursor, while elements and orbits arrive through calls of
 * their own.
 */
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

// The cursor is stored and looked up under this name, so both calls must use the same one.
constexpr const char* kFeed = "sky_objects";

using Record = SkyObjectsDB::Record;

// Of records whose kind is known only at run time.
struct Kind {
    // A function and not a reference, so the table is first asked for when it is needed.
    const SQLite::Table& (*table)();
    Record (*read)(SQLite::RowReader& rows);  // null after the last one
};

// Each call makes a new record and fills it from the next row. The one made after the last row is
// dropped, and null ends the loop in Load.
template <class T>
constexpr Kind kindOf{SQLite::TableOf<T>, [](SQLite::RowReader& rows) -> Record {
                          auto record = std::make_shared<T>();
                          return rows.Read(record.get()) ? record : nullptr;
                      }};

// Null for one that is not in the catalogue.
const Kind* FindKind(SkyObjectType type) {
    // Built once, from the alternatives of Data::AnyObject, so a type added to that variant is
    // found here without another list to keep. The map never changes afterwards, and pointers into
    // it stay valid.
    static const auto kinds = []<class... T>(std::type_identity<std::variant<T...>>) {
        return std::map<SkyObjectType, Kind>{{T::Type, kindOf<T>}...};
    }(std::type_identity<Data::AnyObject>());
    const auto found = kinds.find(type);
    return found == kinds.end() ? nullptr : &found->second;
}

// The cast is not checked: the caller must know from the kind that the record is a T. A const
// Record is a const pointer to a record that can still be changed, which is how Complete fills it.
template <class T>
T& As(const Record& record) {
    return static_cast<T&>(*record);
}

bool HasOrbit(SkyObjectType type) {
    return type == SkyObjectType::Asteroid || type == SkyObjectType::Dwarf || type == SkyObjectType::Comet;
}

// Whether the position can be worked out. Satellites need elements, and asteroids, dwarfs and
// comets need an orbit; other kinds pass without a test. Satellites are asked about first because
// HasOrbit is false for them, and the last line would let them through.
bool HasPlace(SkyObjectType type, const Record& record) {
    if (type == SkyObjectType::Satellite) return As<Data::Satellite>(record).Tle.has_value();
    return !HasOrbit(type) || As<Data::EllipticalObject>(record).Orbit.has_value();
}

// With what stands beside their rows.
void Complete(const SQLiteConnection& connection, SkyObjectType type, std::vector<Record>& records) {
    using InConstellation = Rows::StarInConstellation;
    constexpr auto id = &Data::SkyObject::Id;
    // Hands each related row, with the record whose id is in the given column, to take. The text
    // in rest goes straight after the condition in the SQL, so it must begin with a space.
    const auto add = [&](auto owner, const char* column, auto take, const std::string& rest = {}) {
        SQLite::ForRelatedRows(connection, records, id, owner, column, take, rest);
    };
    if (type == SkyObjectType::Star) {
        add(&InConstellation::starId, "starId", [](const Record& star, const InConstellation& row) {
            As<Data::Star>(star).ConstellationIds.push_back(row.constellationId);
        });
    } else if (type == SkyObjectType::Constellation) {
        add(&InConstellation::constellationId, "constellationId", [](const Record& figure, const InConstellation& row) {
            As<Data::Constellation>(figure).StarIds.push_back(row.starId);
        });
        // Sorted by rowid because the order of insertion is the drawing order.
        add(
            &Rows::StarPair::constellationId, "constellationId",
            [](const Record& figure, const Rows::StarPair& row) {
                As<Data::Constellation>(figure).StarPairs.emplace_back(row.star1Id, row.star2Id);
            },
            " ORDER BY rowid");
    } else if (type == SkyObjectType::Satellite) {
        add(&Rows::Tle::satelliteId, "satelliteId",
            [](const Record& satellite, const Rows::Tle& row) { As<Data::Satellite>(satellite).Tle = row; });
    } else if (HasOrbit(type)) {
        // Without the kind in the condition, asteroid 7 could be given the orbit of comet 7, since
        // objectId repeats between kinds.
        add(
            &Rows::Orbit::objectId, "objectId",
            [](const Record& body, const Rows::Orbit& row) { As<Data::EllipticalObject>(body).Orbit = row; },
            " AND objectType = " + std::to_string(static_cast<int>(type)));
    }
}

// The kind must be one that FindKind knows, as the pointer is not tested here, and the statement
// must select rows of that kind. Records come back in the order of the statement.
std::vector<Record> Load(const SQLiteConnection& connection, SkyObjectType type, SQLite::Statement statement) {
    const Kind& kind = *FindKind(type);
    SQLite::RowReader rows(std::move(statement), kind.table());
    std::vector<Record> records;
    while (Record record = kind.read(rows)) records.push_back(std::move(record));
    Complete(connection, type, records);
    return records;
}

std::vector<Record> Load(const SQLiteConnection& connection, SkyObjectType type, const SQLite::Selection& selection) {
    return Load(connection, type, connection.Prepare(selection.Sql(), selection.Args()));
}

// The row of the constellation itself is left alone, so this serves both rewriting and deleting.
void DeleteRelations(SQLiteConnection& connection, int constellation) {
    connection.Execute("DELETE FROM stars_in_constellation WHERE constellationId = ?", {constellation});
    connection.Execute("DELETE FROM star_pair WHERE constellationId = ?", {constellation});
}

// For kinds that are one plain row. For stars and constellations the overloads below are chosen,
// as a function that is no template wins over an equally good template.
template <class T>
void Write(SQLiteConnection& connection, const T& record) {
    connection.InsertOrReplace(record);
}

// Servers know nothing of Gaia.
void Write(SQLiteConnection& connection, Data::Star star) {
    // Must come before the insert, which replaces the whole row and would lose the stored value. A
    // star that is new has none, and the text stays empty. The star is taken by value so that it
    // can be filled in here.
    if (star.Gaia.empty()) {
        star.Gaia = connection.ExecuteScalar<std::string>("SELECT gaia FROM star WHERE id = ?", {star.Id}).value_or("");
    }
    connection.InsertOrReplace(star);
}

void Write(SQLiteConnection& connection, const Data::Constellation& constellation) {
    connection.InsertOrReplace(constellation);
    // The old links go first; otherwise a star or line dropped from the figure would stay, and
    // lines sent again would be doubled.
    DeleteRelations(connection, constellation.Id);
    std::vector<Rows::StarInConstellation> stars;
    for (const int star : constellation.StarIds) stars.push_back({star, constellation.Id});
    connection.InsertAll(stars, SQLiteConnection::OnConflict::Replace);
    std::vector<Rows::StarPair> lines;
    // Kept in the order of the list, since the rowids given here decide the order in which
    // Complete reads the lines.
    for (const auto& [from, to] : constellation.StarPairs) lines.push_back({constellation.Id, from, to});
    connection.InsertAll(lines);
}

// Kinds that are not in the catalogue have nothing to delete.
void Delete(SQLiteConnection& connection, SkyObjectKey object) {
    const auto& [type, id] = object;
    if (type == SkyObjectType::Constellation) DeleteRelations(connection, id);
    if (const Kind* kind = FindKind(type)) connection.Delete(kind->table(), id);
}

}  // namespace

std::vector<Record> SkyObjectsDB::GetAll(SkyObjectType type, Orbit orbit) {
    std::vector<Record> records;
    const Kind* const kind = FindKind(type);
    if (!kind) return records;
    database_.Read([&] {
        records = Load(database_.GetToRead(), type, SQLite::Selection(kind->table().name).OrderBy("id", "ASC"));
    });
    // Done on the records and not in the query, because orbits and elements are in other tables
    // and are known only after Load.
    if (orbit == Orbit::Required) {
        std::erase_if(records, [type](const Record& record) { return !HasPlace(type, record); });
    }
    return records;
}

// Null stands for several cases alike: no database, a kind or id that is not in the catalogue, or
// a body without orbital data when an orbit is required.
Record SkyObjectsDB::Get(SkyObjectKey object, Orbit orbit) {
    std::vector<Record> records;
    const auto& [type, id] = object;
    Engine::Log::Guard("SkyObjectsDB.Get", [&, &type = type, &id = id] {
        const SQLiteConnection* const connection = database_.FindToRead();
        const Kind* const kind = FindKind(type);
        if (!connection || !kind) return;
        records = Load(*connection, type, SQLite::Selection(kind->table().name).Where("id", id));
    });
    const bool isFound = !records.empty() && (orbit == Orbit::Optional || HasPlace(type, records.front()));
    return isFound ? records.front() : nullptr;
}

std::vector<Data::Star> SkyObjectsDB::GetNamedStars() {
    std::vector<Record> stars;
    // Another source of rows than "star", but read as stars and completed with their
    // constellations in the same way.
    database_.Read([&] { stars = Load(database_.GetToRead(), SkyObjectType::Star, SQLite::Selection("named_star")); });
    return ValuesOf<Data::Star>(stars);
}

std::vector<Data::Star> SkyObjectsDB::GetStars(const std::vector<std::string>& columns, std::string_view searchText,
                                               int limit, int skip) {
    const auto found = SQLite::Selection("star").WhereAnyBeginsWith(columns, searchText).Skip(skip).Take(limit);
    return ValuesOf<Data::Star>(Load(database_.GetToRead(), SkyObjectType::Star, found));
}

SkyObjectsDB::StarsPairs SkyObjectsDB::GetStarsPairs(const Data::Constellation& constellation) {
    StarsPairs pairs;
    Engine::Log::Guard("SkyObjectsDB.GetStarsPairs", [&] {
        const SQLiteConnection& connection = database_.GetToRead();
        const auto stars = Load(connection, SkyObjectType::Star,
                                connection.Prepare("SELECT * FROM star WHERE id IN (SELECT star1Id FROM star_pair "
                                                   "WHERE constellationId = ?1 UNION SELECT star2Id FROM star_pair "
                                                   "WHERE constellationId = ?1)",
                                                   {constellation.Id}));
        // Points into the records of stars, so it must not outlive them.
        std::unordered_map<int, const Data::Star*> byId;
        for (const Record& star : stars) byId[star->Id] = &As<Data::Star>(star);
        for (const auto& [from, to] : constellation.StarPairs) {
            // Both ends are tested first, as [] would add a null for a missing star and the next
            // step would follow it.
            if (byId.contains(from) && byId.contains(to)) pairs.emplace_back(*byId[from], *byId[to]);
        }
    });
    return pairs;
}

std::string SkyObjectsDB::GetSkyObjectsFeedCursor() {
    return GetFeedCursor(database_, kFeed);
}

void SkyObjectsDB::ApplySkyObjectsChangesFeed(const SkyObjectsChanges& changes, const std::string& feedCursor) {
    SQLiteConnection& connection = database_.Get();
    // The changes and the cursor are stored together or not at all. Were the cursor saved apart, a
    // failure between the two could leave it ahead of the data, and those changes would be
    // skipped.
    connection.RunInTransaction([&] {
        for (const auto& [key, object] : changes) {
            // A key without an object means that the object was deleted.
            if (object) {
                std::visit([&](const auto& record) { Write(connection, record); }, *object);
            } else {
                Delete(connection, key);
            }
        }
        SetFeedCursor(connection, kFeed, feedCursor);
    });
}

void SkyObjectsDB::UpdateTle(const std::map<int, Data::Tle>& satellites) {
    std::vector<Rows::Tle> rows;
    // The base part comes first in the braces, then the satellite's id. Satellites that are not in
    // the map keep the elements they have.
    for (const auto& [id, tle] : satellites) rows.push_back({tle, id});
    database_.Get().InsertAll(rows, SQLiteConnection::OnConflict::Replace);
}

// Adds or replaces only the orbits given, and does not touch the rows of the bodies themselves.
// Both parts of the key are stored, as Complete needs the kind as well as the number to find an
// orbit.
void SkyObjectsDB::UpdateOrbits(const std::map<SkyObjectKey, OrbitalElements>& bodies) {
    std::vector<Rows::Orbit> rows;
    for (const auto& [key, elements] : bodies) rows.push_back({elements, key.first, key.second});
    database_.Get().InsertAll(rows, SQLiteConnection::OnConflict::Replace);
}

}  // namespace Tovu::Sky
