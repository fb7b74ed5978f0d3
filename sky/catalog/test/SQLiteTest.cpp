/*
 * Runs the SQLite wrapper against a real database file in a temporary folder: typed rows, chained
 * queries, nested transactions, threads, waiting for locks, tracing and the opening of files.
 * Describe ties a Body to its table, and the fixture creates that table and fills it, so a test
 * starts from the ids 1, 3 and 31. Where it matters what has reached the file, or who holds its
 * lock, a second connection is opened on the same path.
 */
#include <gtest/gtest.h>

#include <thread>

#include "common/foundation/test/LogCapture.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/test/TemporaryFolder.h"
#include "sky/catalog/sqlite/TableQuery.h"

namespace Tovu::SQLite {

enum class Kind { Planet = 2, Comet = 9 };

struct Body {
    int id = 0;
    std::string name;
    std::optional<double> albedo;
    std::optional<bool> hasModel;
    Kind kind = Kind::Planet;

    friend bool operator==(const Body&, const Body&) = default;
};

// Gives the wrapper the table's name, its key and a column for each member. These names have to
// match the CREATE TABLE in the fixture, while their order may differ from it, as name and id
// show.
template <>
Table Describe(const Body& row) {
    return {"body",
            {{"name", row.name},
             Key("id", row.id),
             {"albedo", row.albedo},
             {"hasModel", row.hasModel},
             {"kind", row.kind}}};
}

namespace {

// Members are built before the constructor's body, so the rows and the connection are ready there.
// They go in reverse order, the connection before the folder that holds its file.
class SQLite : public testing::Test {
protected:
    SQLite() {
        // SQLite then does not wait for the disk, which is fine for a file that lasts as long as
        // one test.
        connection.Execute("PRAGMA synchronous = OFF");
        // An INTEGER PRIMARY KEY is the row's own number in SQLite, hence rows come back by id and
        // not as inserted.
        connection.Execute("CREATE TABLE body (id INTEGER PRIMARY KEY, name TEXT, albedo REAL, hasModel, kind)");
        connection.InsertAll(std::vector<Body>{earth, moon, halley});
    }

    int Count() const { return connection.Table<Body>().Count(); }

    const Body earth{3, "Earth", 0.43, true, Kind::Planet};
    // Quotes of both kinds would break the statement if names were pasted into it instead of
    // bound.
    const Body moon{31, "O'Moon\"; DROP TABLE body; --", 0.12, false, Kind::Planet};
    const Body halley{1, "", {}, {}, Kind::Comet};

    Engine::TemporaryFolder folder;
    SQLiteConnection connection{folder / "bodies.sqlite"};
};

TEST_F(SQLite, KeepsRowsAsTheyWere) {
    SQLiteConnection other(connection.DatabasePath());
    EXPECT_EQ(other.Table<Body>().ToVector(), (std::vector{halley, earth, moon}));
    // Columns are matched by name: extra has no member and is passed over, while members without a
    // column keep their defaults.
    EXPECT_EQ(other.Query<Body>("SELECT name, id, 5 AS extra FROM body WHERE name = ?", {moon.name}),
              (std::vector{Body{31, moon.name}}));
    EXPECT_EQ(other.ExecuteScalar<int>("SELECT count(*) FROM body WHERE name IS NULL"), 1);
}

TEST_F(SQLite, FindsUpdatesAndDeletesByKey) {
    EXPECT_EQ(connection.Get<Body>(3), earth);
    EXPECT_EQ(connection.Find<Body>(4), std::nullopt);
    EXPECT_THROW(connection.Get<Body>(4), SQLiteError);

    // Update writes the whole row, so the albedo of 0.43 becomes null. It returns the rows
    // changed, and a missing key gives 0, not an error.
    EXPECT_EQ(connection.Update(Body{3, "Terra"}), 1);
    EXPECT_EQ(connection.Get<Body>(3), (Body{3, "Terra"}));
    EXPECT_EQ(connection.Update(Body{4, "Mars"}), 0);

    EXPECT_THROW(connection.Insert(earth), SQLiteError);
    EXPECT_EQ(connection.InsertOrReplace(earth), 1);
    EXPECT_EQ(connection.Get<Body>(3), earth);

    EXPECT_EQ(connection.Delete(earth), 1);
    EXPECT_EQ(connection.Delete<Body>(3), 0);
    EXPECT_EQ(Count(), 2);
}

TEST_F(SQLite, NarrowsAndOrdersATable) {
    const TableQuery<Body> bodies = connection.Table<Body>();
    // Where returns a narrowed copy, so bodies and planets can both be used again below.
    const TableQuery<Body> planets = bodies.Where("kind", ToValue(Kind::Planet));
    EXPECT_EQ(planets.OrderByDescending("id").ToVector(), (std::vector{moon, earth}));
    EXPECT_EQ(planets.Where("hasModel", true).First(), earth);
    // In SQL nothing equals NULL, so a null value needs a test of its own.
    EXPECT_EQ(bodies.Where("albedo", nullptr).First(), halley);
    // The second order only breaks ties of the first: kind 2 before 9, then 0.12 before 0.43.
    // Either order alone would put the moon at 1.
    EXPECT_EQ(bodies.OrderBy("kind").OrderBy("albedo").ElementAt(1), earth);
    // Skip counts within what Take left: ids 1 and 3, less the first. A plain LIMIT 2 OFFSET 1
    // would also bring 31.
    EXPECT_EQ(bodies.Take(2).Skip(1).ToVector(), std::vector{earth});
    EXPECT_EQ(bodies.Skip(1).Take(5).Count(), 2);
    EXPECT_EQ(planets.Where("id", 1).FirstOrDefault(), std::nullopt);
    EXPECT_THROW(planets.Where("id", 1).First(), SQLiteError);
    // SQLite may read an unknown name in double quotes as text. The condition would then compare
    // equal texts and count every row, so an error is required.
    EXPECT_THROW(bodies.Where("no such column", "no such column").Count(), SQLiteError);
}

TEST_F(SQLite, UndoesATransactionThatFails) {
    // The third row has a taken id, and its failure must undo the two before it.
    EXPECT_THROW(connection.InsertAll(std::vector{Body{7}, Body{8}, earth}), SQLiteError);
    EXPECT_EQ(Count(), 3);

    const auto failInside = [&] {
        connection.Insert(Body{7});
        connection.RunInTransaction([&] {
            connection.Insert(Body{8});
            throw std::runtime_error("inside");
        });
    };
    // The exception passes through both levels, and the outer one also undoes row 7, inserted
    // before the inner one began.
    EXPECT_THROW(connection.RunInTransaction(failInside), std::runtime_error);
    EXPECT_EQ(Count(), 3);
    EXPECT_FALSE(connection.IsInTransaction());

    connection.RunInTransaction([&] {
        connection.Insert(Body{7});
        connection.RunInTransaction([&] { connection.Insert(Body{8}); });
        const std::string point = connection.SaveTransactionPoint();
        connection.Insert(Body{9});
        connection.RollbackTo(point);
    });
    // Three rows from the start plus 7 and 8; only 9 came after the point.
    EXPECT_EQ(Count(), 5);
}

TEST_F(SQLite, ServesTwoThreadsOnOneConnection) {
    const auto write = [&](int first) {
        for (int id = first; id < first + 200; ++id) {
            EXPECT_EQ(connection.Insert(Body{id, std::to_string(id)}), 1);
            EXPECT_EQ(connection.Get<Body>(id).name, std::to_string(id));
        }
    };
    std::thread other(write, 1000);
    write(2000);
    other.join();
    // Both threads insert 200 ids from ranges that do not meet: 3 + 200 + 200.
    EXPECT_EQ(Count(), 403);
}

TEST_F(SQLite, KeepsTransactionsOfTwoThreadsApart) {
    const auto write = [&](int first, bool fails) {
        for (int id = first; id < first + 200; id += 2) {
            std::vector<Body> bodies{{id}, {id + 1}};
            // The taken id comes last, so two good rows have to be undone each time.
            if (fails) bodies.push_back(earth);
            // An exception that left a std::thread would end the program, so Guard turns it into
            // false.
            EXPECT_EQ(Engine::Log::Guard("test", [&] { connection.InsertAll(bodies); }), !fails);
        }
    };
    const LogCapture log;
    std::thread other(write, 1000, true);
    write(2000, false);
    other.join();
    // If one thread's rollback took in rows of the other, fewer than 3 + 200 would be left.
    EXPECT_EQ(Count(), 203);
}

TEST_F(SQLite, WaitsForOthersAsLongAsItIsTold) {
    using namespace std::chrono_literals;
    SQLiteConnection other(connection.DatabasePath());
    // IMMEDIATE takes the write lock at once, not at the first write. With no timeout the Delete
    // below fails right away.
    other.Execute("BEGIN IMMEDIATE");
    EXPECT_EQ(connection.BusyTimeout(), 0ms);
    EXPECT_THROW(connection.Delete(earth), SQLiteError);
    connection.SetBusyTimeout(10s);
    EXPECT_EQ(connection.BusyTimeout(), 10s);
    std::thread end([&] {
        std::this_thread::sleep_for(20ms);
        other.Commit();
    });
    // Ten seconds is only the limit; the wait ends soon after the other thread commits.
    EXPECT_EQ(connection.Delete(earth), 1);
    end.join();
}

TEST_F(SQLite, LogsStatementsWhenAsked) {
    const LogCapture log;
    using enum SQLiteConnection::Trace;
    for (const auto trace : {Statements, Times, Nothing}) {
        connection.SetTrace(trace);
        connection.Execute("DELETE FROM body WHERE id = ?", {5});
    }
    // Nothing adds no line. The statement is logged with its placeholder, not with the bound 5.
    ASSERT_EQ(log.Lines().size(), 2u);
    EXPECT_EQ(log.Lines()[0], "SQLite: DELETE FROM body WHERE id = ?");
    EXPECT_TRUE(log.Lines()[1].ends_with(" µs: DELETE FROM body WHERE id = ?")) << log.Lines()[1];
}

TEST_F(SQLite, MakesAMissingFileButNoTables) {
    SQLiteConnection empty(folder / "new.sqlite");
    EXPECT_THROW(empty.Table<Body>().Count(), SQLiteError);
    EXPECT_TRUE(Engine::Files::Exists(empty.DatabasePath()));
    // Opening makes a missing file but not a missing folder.
    EXPECT_THROW(SQLiteConnection(folder / "missing/new.sqlite"), SQLiteError);

    connection.Close();
    EXPECT_THROW(Count(), SQLiteError);
}

}  // namespace
}  // namespace Tovu::SQLite
