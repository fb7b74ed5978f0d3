#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "sky/catalog/sqlite/SQLiteConnection.h"

namespace Tovu::Sky {

// Opens the working copy of a database that ships with the application, "catalogs/<name>.sqlite". The copy lies in the
// persistent folder and can be written to; it is made when there is none, and anew for each version of the application
// and when it is damaged.
//
// Null when no such database ships, which is logged in the owner's name. Throws when the copy cannot be made or opened.
std::unique_ptr<SQLite::SQLiteConnection> OpenShippedDatabase(std::string_view owner, std::string_view name);

}  // namespace Tovu::Sky
