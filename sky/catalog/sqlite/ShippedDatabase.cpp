#include "sky/catalog/sqlite/ShippedDatabase.h"

#include <sqlite3.h>

#include <cerrno>
#include <filesystem>
#include <mutex>
#include <optional>
#include <system_error>

#include "common/foundation/startup/Versions.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Resources.h"

namespace Tovu::Sky {
namespace {

namespace Files = Engine::Files;
using Engine::Global;

// Beside each copy lies the version that it came with, and of what time the file was when it was last found whole: to
// read all of it takes a while. Copies of early versions have neither, and other tables.
std::string MarkOf(const std::string& path) {
    return path + ".version";
}

std::string ResourceOf(std::string_view name) {
    return Files::Join("catalogs", name);
}

std::string TimeOf(const std::string& path) {
    const auto time = Files::LastWriteTime(path);
    return std::to_string(time ? time->time_since_epoch().count() : 0);
}

// Of the application, of the tables that its databases have, and of the file that ships: it may be another one before
// the application's number is.
std::string Version(const std::string& path) {
    const std::string name = std::filesystem::path(path).stem();
    const std::string* shipped = Global<Engine::Resources>().Find(ResourceOf(name), "sqlite");
    return Global<Versions>().version.ToString() + "-3-" + (shipped ? TimeOf(*shipped) : "");
}

std::string Mark(const std::string& path) {
    return Version(path) + ' ' + TimeOf(path);
}

bool IsUpToDate(const std::string& path) {
    const std::string mark = Files::Read(MarkOf(path)).value_or("");
    return Files::Exists(path) && mark.substr(0, mark.find(' ')) == Version(path);
}

bool IsKnownToBeWhole(const std::string& path) {
    return Files::Read(MarkOf(path)) == Mark(path);
}

// Also finds the end of a file missing that is known to be whole.
bool IsDamaged(const std::string& path, bool isKnownToBeWhole) {
    try {
        const SQLite::SQLiteConnection copy(path);
        // An empty file is a sound database, but not one of ours.
        return SQLite::IsFoundDamaged(path) || copy.ExecuteScalar<int>("SELECT count(*) FROM sqlite_master") == 0 ||
               (!isKnownToBeWhole && copy.ExecuteScalar<std::string>("PRAGMA quick_check(1)") != "ok");
    } catch (const SQLite::SQLiteError& error) {
        return error.Code() != SQLITE_BUSY;  // another process writes
    }
}

// Nobody waits for the disk: what a power cut damages is made anew like everything that is damaged.
void Write(const std::string& path, std::string_view content) {
    if (!Files::Write(path, content, Files::Flush::Start))
        throw std::system_error(errno, std::generic_category(), path);
}

void Replace(const std::string& path, std::string_view content) {
    // Whatever interrupts this, the next start finds a mark of no version and begins again.
    Write(MarkOf(path), "");
    // SQLite would apply what is left of the old file's last transaction to the new one.
    for (const char* leftover : {"-journal", "-wal", "-shm"}) Files::Delete(path + leftover);
    Write(path, content);
    Write(MarkOf(path), Mark(path));
}

std::unique_ptr<SQLite::SQLiteConnection> OpenToRead(const std::string& path) {
    auto connection = std::make_unique<SQLite::SQLiteConnection>(path);
    connection->Execute("PRAGMA query_only = ON");
    return connection;
}

}  // namespace

SQLite::SQLiteConnection* ShippedDatabase::Find() {
    const std::lock_guard lock(*opening_);
    if (connections_.empty() || IsCopyDamaged()) {
        connections_.push_back(path_.empty() ? Open() : std::make_unique<SQLite::SQLiteConnection>(path_));
    }
    return connections_.back().get();
}

SQLite::SQLiteConnection* ShippedDatabase::FindToRead() {
    {
        const std::lock_guard lock(*opening_);
        const bool isOpen = !path_.empty() || !connections_.empty();
        const std::string* shipped = isOpen ? nullptr : Global<Engine::Resources>().Find(Resource(), "sqlite");
        const std::string copy = CopyPath();
        // What is found damaged is made anew.
        if (shipped && !IsKnownToBeWhole(copy) && !SQLite::IsFoundDamaged(copy)) {
            if (!early_) early_ = OpenToRead(IsUpToDate(copy) && !IsDamaged(copy, true) ? copy : *shipped);
            return early_.get();
        }
    }
    return Find();
}

void ShippedDatabase::Read(const std::function<void()>& work) {
    try {
        work();
    } catch (const SQLite::SQLiteError& error) {
        if (!path_.empty() || !error.IsDamage()) throw;
        work();
    }
}

bool ShippedDatabase::IsCopyDamaged() const {
    const SQLite::SQLiteConnection* const connection = connections_.back().get();
    return path_.empty() && connection && connection->DatabasePath() == CopyPath() &&
           SQLite::IsFoundDamaged(CopyPath());
}

SQLite::SQLiteConnection& ShippedDatabase::Existing(SQLite::SQLiteConnection* connection) const {
    return connection ? *connection : throw SQLite::SQLiteError(SQLITE_CANTOPEN, owner_ + ": no database");
}

std::string ShippedDatabase::Resource() const {
    return ResourceOf(name_);
}

std::string ShippedDatabase::CopyPath() const {
    return Files::Join(Global<Engine::Folders>().Persistent(), name_ + ".sqlite");
}

std::unique_ptr<SQLite::SQLiteConnection> ShippedDatabase::Open() const {
    const std::string resource = Resource();
    const std::string path = CopyPath();

    static std::mutex copying;
    const std::lock_guard lock(copying);
    const bool isUpToDate = IsUpToDate(path);
    const bool isKnownToBeWhole = isUpToDate && IsKnownToBeWhole(path);
    if (!isUpToDate || IsDamaged(path, isKnownToBeWhole)) {
        const std::optional<std::string> content = Global<Engine::Resources>().Read(resource, "sqlite");
        if (!content) {
            Engine::Log::Error(owner_ + ": No DB file to copy: " + resource + ".sqlite. ");
            return nullptr;
        }
        try {
            Replace(path, *content);
        } catch (const std::system_error& error) {
            // Without room for a copy, what ships can still be read.
            Engine::Log::Error(owner_ + ": " + error.what());
            return OpenToRead(*Global<Engine::Resources>().Find(resource, "sqlite"));
        }
        Engine::Log::Info(owner_ + ": DB is copied from bundle. ");
    } else if (!isKnownToBeWhole) {
        Files::Write(MarkOf(path), Mark(path), Files::Flush::Start);
    }
    return std::make_unique<SQLite::SQLiteConnection>(path);
}

}  // namespace Tovu::Sky
