#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/screens/menus/MenuContracts.h"

// Menus are written down in files: each member of the root is a list, a list has sections, a section has rows.
//
//   {"MENU": [{"name": "SETTINGS_UNITS", "items": [
//       {"type": "switcher", "text": "SETTINGS_METRES", "name": "UseMetres"}
//   ]}]}
namespace Tovu::Interface::Menu {

using MenuItemPtr = std::unique_ptr<IMenuItem>;

struct SectionDescription {
    std::string name;  // a key; empty for a section without a header
    std::vector<MenuItemPtr> items;
};

// What is wrong with a description.
struct MenuError : std::runtime_error {
    using runtime_error::runtime_error;
};

// The root of a file; null for one that cannot be read or holds no object.
Json ReadMenuDescription(const std::string& path);

namespace MenuUtils {

// Asked first for each row: the application's own types. Null leaves the row to the built-in ones.
using Creator = std::function<MenuItemPtr(const std::string& type, const Json& row)>;
void SetCustomCreator(Creator creator);

// Null for a row that is left out. Throws MenuError for a wrong one.
MenuItemPtr CreateItem(const Json& row);
// All sections of a list; the error names the row.
std::vector<SectionDescription> CreateSections(const std::string& listName, const Json& sections);

// Empty where there is no text; numbers are none.
std::string GetString(const Json& row, const char* key);
bool GetBool(const Json& row, const char* key);
std::vector<std::string> GetStringArray(const Json& row, const char* key);
// Indices are written as texts. Nothing for one that is no whole number.
std::optional<int> ParseIndex(const std::string& text);

std::string Localize(const std::string& key);

}  // namespace MenuUtils
}  // namespace Tovu::Interface::Menu
