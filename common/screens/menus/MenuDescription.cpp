/*
 * Turns a menu described in JSON into sections of row objects. CreateSections goes through the
 * sections of a list, and CreateItem makes each row by its "type", asking the application's own
 * creator first and then a fixed table. Errors travel up as MenuError, and each level adds its
 * position, so the final message leads to the row at fault. Optional members that are missing or
 * of the wrong kind count as empty, while required ones throw.
 */
#include "common/screens/menus/MenuDescription.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <charconv>
#include <map>

#include "common/foundation/basics/Json.h"
#include "common/foundation/texts/Localization.h"
#include "common/screens/menus/ActionRows.h"
#include "common/screens/menus/TextRows.h"
#include "common/screens/menus/ValueRows.h"
#include "common/screens/menus/WebItem.h"
#include "common/services/links/AppIds.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Tovu::Interface::Menu {

// A file that cannot be read and a root that is not an object end alike: a line in the log and a
// null Json. Callers have to expect that null.
Json ReadMenuDescription(const std::string& path) {
    const auto text = Engine::Files::ReadText(path);
    Json root = text ? ParseJson(*text) : Json();
    if (root.is_object()) return root;
    Engine::Log::Error("ReadMenuDescription: there is no menu in " + path);
    return {};
}

namespace MenuUtils {
namespace {

// A type of its own, under which Engine::Global can keep the creator.
struct CustomCreator {
    Creator creator;
};

// A text that a row cannot do without.
std::string Required(const Json& row, const char* key) {
    const auto member = row.find(key);
    // A member of another kind, such as a number or null, counts as missing too.
    if (member == row.end() || !member->is_string()) throw MenuError(fmt::format("\"{}\" is missing", key));
    return member->get<std::string>();
}

// Keeps "not there" apart from "there but empty": a member set to "" gives an empty string, not
// nullopt.
std::optional<std::string> Optional(const Json& row, const char* key) {
    const auto member = row.find(key);
    return member != row.end() && member->is_string() ? std::optional(member->get<std::string>()) : std::nullopt;
}

ActionRowOptions ReadAction(const Json& row) {
    return {.text = Required(row, "text"),
            .textColorTag = GetString(row, "textColorTag"),
            .comment = GetString(row, "comment"),
            .description = Optional(row, "description"),
            .icon = GetString(row, "icon"),
            .button = GetString(row, "button"),
            .action = GetString(row, "action"),
            .parameter = GetString(row, "parameter")};
}

MenuItemPtr CreateApp(const Json& row) {
    // GetString reads only strings, so the index is written as text: "3" asks for the app at 2.
    // When no app is found the result is null, and CreateSection leaves the row out.
    const int index = ParseIndex(GetString(row, "index")).value_or(0);  // from 1 on
    const auto* app = Engine::Global<Service::Apps::OurApps>().GetAppInfo(index - 1);
    return app ? std::make_unique<AppMenuItem>(*app) : nullptr;
}

const std::map<std::string, std::function<MenuItemPtr(const Json&)>, std::less<>>& RowTypes() {
    using std::make_unique;
    // Built on the first call and kept from then on. A new row type needs an entry here or a
    // custom creator. Of these entries only "appItem" can give null; the others return a row or
    // throw.
    static const std::map<std::string, std::function<MenuItemPtr(const Json&)>, std::less<>> types = {
        {"item",
         [](const Json& row) {
             ActionRowOptions options = ReadAction(row);
             // SimpleMenuItem never shows a comment, so it is dropped here.
             options.comment.clear();
             return make_unique<SimpleMenuItem>(options);
         }},
        {"itemAlternateIcons",
         [](const Json& row) {
             ActionRowOptions options = ReadAction(row);
             // This row always takes the default height, which leaves no room for a description.
             options.description.reset();
             return make_unique<AlternateIconsMenuItem>(options);
         }},
        {"rateItem",
         [](const Json& row) {
             return make_unique<RateMenuItem>(Required(row, "text"), GetString(row, "textColorTag"));
         }},
        {"appItem", CreateApp},
        {"location", [](const Json&) { return make_unique<ChoiceMenuItem>(ChoiceMenuItem::Location()); }},
        {"language", [](const Json&) { return make_unique<ChoiceMenuItem>(ChoiceMenuItem::Language()); }},
        {"reminder",
         [](const Json& row) { return make_unique<ChoiceMenuItem>(ChoiceMenuItem::Reminder(GetString(row, "icon"))); }},
        {"switcher",
         [](const Json& row) {
             return make_unique<SwitcherMenuItem>(Required(row, "text"), GetString(row, "name"),
                                                  GetString(row, "comment"), Optional(row, "description"));
         }},
        {"slider", [](const Json& row) { return make_unique<SliderMenuItem>(GetString(row, "name")); }},
        {"rangeSlider",
         [](const Json& row) {
             return make_unique<RangeSliderMenuItem>(GetString(row, "name"), GetBool(row, "usePrefabHeight"));
         }},
        {"tabControl", [](const Json& row) { return make_unique<TabControlMenuItem>(GetString(row, "name")); }},
        {"nestedList",
         [](const Json& row) {
             return make_unique<NestedListMenuItem>(GetString(row, "name"), GetStringArray(row, "items"),
                                                    Optional(row, "description"));
         }},
        {"text", [](const Json& row) { return make_unique<TextItem>(GetString(row, "name"), Required(row, "text")); }},
        {"copyright", [](const Json& row) { return make_unique<CopyrightMenuItem>(Required(row, "text")); }},
        {"web",
         [](const Json& row) {
             return make_unique<WebItem>(WebItem::Options{.url = GetString(row, "url"),
                                                          .name = GetString(row, "name"),
                                                          .isLocal = GetBool(row, "local"),
                                                          .needRequest = GetBool(row, "request")});
         }},
        {"link",
         [](const Json& row) {
             return make_unique<LinkItem>(LinkItem::Parts{.name = GetString(row, "name"),
                                                          .beforeLink = GetString(row, "beforeLink"),
                                                          .link = Required(row, "link"),
                                                          .afterLink = GetString(row, "afterLink"),
                                                          .url = GetString(row, "url"),
                                                          .linkColorTag = GetString(row, "linkColorTag")});
         }},
    };
    return types;
}

SectionDescription CreateSection(const Json& section) {
    if (!section.is_object() || !section.contains("name") || !section.contains("items") ||
        !section["items"].is_array()) {
        throw MenuError("a section needs \"name\" and \"items\"");
    }
    SectionDescription result{GetString(section, "name"), {}};
    int index = 0;
    for (const Json& row : section["items"]) {
        try {
            // A null row is skipped without an error, but index still moves on, so that numbers in
            // messages match the positions in the JSON, counted from 0.
            if (MenuItemPtr item = CreateItem(row)) result.items.push_back(std::move(item));
        } catch (const std::exception& error) {
            // Wraps other exceptions as well, since CreateSections catches only MenuError and
            // would otherwise not add the list and the section.
            throw MenuError(fmt::format("row {}: {}", index, error.what()));
        }
        ++index;
    }
    return result;
}

}  // namespace

// Replaces the creator set before. With an empty one, only the table of known types is left.
void SetCustomCreator(Creator creator) {
    Engine::Global<CustomCreator>().creator = std::move(creator);
}

MenuItemPtr CreateItem(const Json& row) {
    if (!row.is_object()) throw MenuError("a row must be an object");
    const std::string type = GetString(row, "type");
    // Comes before the table, so the application can replace a built-in type as well as add new
    // ones. By returning null it passes the row on to the table.
    if (const Creator& custom = Engine::Global<CustomCreator>().creator) {
        if (MenuItemPtr item = custom(type, row)) return item;
    }
    const auto known = RowTypes().find(type);
    // A row without a "type" ends here too, as its type reads as an empty string that the table
    // does not have.
    if (known == RowTypes().end()) throw MenuError(fmt::format("Unknown item type '{}' in menu descriprion", type));
    return known->second(row);
}

// One bad row gives up the whole list, as nothing built so far is returned. The size of result is
// the index of the section being read: a missing text in the third row of the second section of
// "Main" gives: Main, section 1, row 2: "text" is missing.
std::vector<SectionDescription> CreateSections(const std::string& listName, const Json& sections) {
    if (!sections.is_array()) throw MenuError(listName + ": a list must be an array of sections");
    std::vector<SectionDescription> result;
    for (const Json& section : sections) {
        try {
            result.push_back(CreateSection(section));
        } catch (const MenuError& error) {
            throw MenuError(fmt::format("{}, section {}, {}", listName, result.size(), error.what()));
        }
    }
    return result;
}

std::string GetString(const Json& row, const char* key) {
    return Optional(row, key).value_or("");
}

// Takes true, any number but 0, and the word "true" in any case. Other strings, "1" among them,
// are false, as is a missing member.
bool GetBool(const Json& row, const char* key) {
    const auto member = row.find(key);
    if (member == row.end()) return false;
    if (member->is_boolean()) return member->get<bool>();
    if (member->is_number()) return member->get<double>() != 0;
    if (!member->is_string()) return false;
    std::string text = member->get<std::string>();
    // Lowers only the letters A to Z, 32 places apart in ASCII, whatever the locale: 'T' is 84 and
    // becomes 116, 't'.
    std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; });
    return text == "true";
}

std::vector<std::string> GetStringArray(const Json& row, const char* key) {
    const auto member = row.find(key);
    if (member == row.end() || !member->is_array()) throw MenuError(fmt::format("\"{}\" must be an array", key));
    std::vector<std::string> texts;
    // An entry that is not a string becomes an empty one instead of being dropped, so the others
    // keep their places: ["A", 5, "B"] gives "A", "" and "B".
    for (const Json& text : *member) texts.push_back(text.is_string() ? text.get<std::string>() : std::string());
    return texts;
}

// The whole text must be a number that fits an int. "12" gives 12, but for "12a" reading stops at
// the 'a', before last, and the result is none. Empty text, a leading space or plus sign, and a
// number too large give none as well; "-1" is accepted.
std::optional<int> ParseIndex(const std::string& text) {
    int index = 0;
    const char* const last = text.data() + text.size();
    const auto [end, error] = std::from_chars(text.data(), last, index);
    return error == std::errc() && end == last ? std::optional(index) : std::nullopt;
}

std::string Localize(const std::string& key) {
    return Localization::Localize(key);
}

}  // namespace MenuUtils
}  // namespace Tovu::Interface::Menu
