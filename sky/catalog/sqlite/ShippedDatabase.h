#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "sky/catalog/sqlite/SQLiteConnection.h"

namespace Tovu::Sky {

// A database that ships with the application, "catalogs/<name>.sqlite", opened when it is first asked for.
//
// What is opened is a working copy in the persistent folder, which can be written to. It is made when there is none,
// and anew for each version of the application or of the file that ships, and when it is damaged. Without room for it,
// what ships is read where it is. Any thread may ask.
class ShippedDatabase {
public:
    // The owner's name stands in the log. A file with a path is opened where it is.
    ShippedDatabase(std::string_view owner, std::string_view name, std::string path = {})
        : owner_(owner), name_(name), path_(std::move(path)) {}

    // Null when no such database ships, which is logged once. Throws when it cannot be opened; the next call tries
    // again.
    SQLite::SQLiteConnection* Find();
    // The same for a question on the main thread, which does not wait until a copy is made or found whole: before that,
    // it reads what is there.
    SQLite::SQLiteConnection* FindToRead();
    // Both throw also when no such database ships.
    SQLite::SQLiteConnection& Get() { return Existing(Find()); }
    SQLite::SQLiteConnection& GetToRead() { return Existing(FindToRead()); }

    // Does the work, and does it again when the copy turns out to be damaged. Whoever asks next gets a new one.
    void Read(const std::function<void()>& work);

private:
    SQLite::SQLiteConnection& Existing(SQLite::SQLiteConnection* connection) const;
    std::string Resource() const;
    std::string CopyPath() const;
    std::unique_ptr<SQLite::SQLiteConnection> Open() const;
    bool IsCopyDamaged() const;

    std::string owner_;
    std::string name_;
    std::string path_;
    std::unique_ptr<std::mutex> opening_ = std::make_unique<std::mutex>();
    // Somebody may still use those before the last one.
    std::vector<std::unique_ptr<SQLite::SQLiteConnection>> connections_;
    std::unique_ptr<SQLite::SQLiteConnection> early_;  // until one of them is there
};

}  // namespace Tovu::Sky
