/*
 * Finds the text for a tag in a table of a language, and gives back the tag itself when there is
 * none. Localize asks the modifier first and then the table from GetTranslations, which loads
 * tables on first use and keeps them in State. The active language is settled when first asked
 * for, from the saved choice or else the device's language, and is reduced to one that Cultures
 * lists. Changing it empties the kept tables. Numbers go another way, through the culture that
 * RegionCultureInfo picks for the active language.
 */
#include "common/foundation/texts/Localization.h"

#include <algorithm>
#include <atomic>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/Culture.h"
#include "common/foundation/texts/ILocalizationModifier.h"
#include "common/foundation/texts/StringList.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/Resources.h"

namespace Tovu::Localization {
namespace {

using Engine::Global;
using Table = std::shared_ptr<const StringList>;

constexpr const char* kUserSelectedLanguage = "UserSelectedLanguage";

struct State {
    std::atomic<const Culture*> region = nullptr;
    bool useTags = false;
    std::shared_ptr<ILocalizationModifier> modifier;

    std::mutex mutex;  // of the rest: work in the background may ask for texts too
    std::string activeLanguage;
    std::map<std::string, Table> tables;

    std::string Language() {
        // The text is copied under the lock, as a reference could be overwritten by SetLanguage in
        // another thread.
        const std::lock_guard lock(mutex);
        return activeLanguage;
    }
    void SetLanguage(std::string language) {
        const std::lock_guard lock(mutex);
        activeLanguage = std::move(language);
        // Tables that callers still hold stay alive through their shared pointers.
        tables.clear();
    }
};

// The language of ours with which a code begins; empty for none. "kok_IN" is Konkani, not Korean.
std::string Supported(const std::string& code) {
    for (const Culture& culture : Global<Cultures>().All()) {
        // The underscore on both sides makes whole parts match: "pt_BR_" begins with "pt_", and so
        // does "pt_" itself, but "kok_IN_" does not begin with "ko_".
        if ((code + "_").starts_with(culture.language + "_")) return culture.language;
    }
    return {};
}

bool IsSupported(const std::string& language) {
    const auto& all = Global<Cultures>().All();
    return std::any_of(all.begin(), all.end(), [&](const Culture& culture) { return culture.language == language; });
}

// Empty when there is no such table, or when it cannot be read.
Table Parse(const std::string& name, const std::optional<std::string>& text) {
    Table table;
    if (text) {
        Engine::Log::Guard("Localization.GetTranslations: " + name,
                           [&] { table = std::make_shared<const StringList>(StringList::Read(*text)); });
    }
    return table;
}

Table ParseFile(const std::string& folder, const std::string& name) {
    return Parse(name, Engine::Files::ReadText(Engine::Files::Join(folder, "Localization/" + name + ".strings")));
}

// English stands in for what a language lacks.
Table Load(const std::string& id, const std::string& language) {
    const std::string ending = id.empty() ? "" : "_" + id;
    // The language's own table is tried first. The default stands in for a whole table, not for
    // single tags absent from one that was found.
    const std::string names[] = {LanguagePath(language) + ending, DefaultLanguage + ending};
    for (const std::string& name : names) {
        // Both names are tried in the resources before any folder, so a default table there wins
        // over a file of the wanted language.
        if (Table table = Parse(name, Global<Engine::Resources>().ReadText("Localization/" + name, "strings"))) {
            return table;
        }
    }
    auto& folders = Global<Engine::Folders>();
    for (const std::string& folder : {folders.ReadOnlyData(), folders.Persistent()}) {
        for (const std::string& name : names) {
            if (Table table = ParseFile(folder, name)) return table;
        }
    }
    return nullptr;
}

}  // namespace

std::string Localize(const std::string& tag, const std::string& wantedTable, const std::string& wantedLanguage) {
    const State& state = Global<State>();
    if (state.useTags) return tag;
    const std::string table = wantedTable.empty() ? "main" : wantedTable;
    const std::string language = wantedLanguage.empty() ? ActiveLanguage() : wantedLanguage;
    // For a language that is not ours, neither the modifier nor the files are asked.
    if (!IsSupported(language)) return tag;

    std::optional<std::string> mapped;
    if (state.modifier) {
        mapped = state.modifier->MapTag(tag, table);
        // The modifier's own text wins over the tables, and it is asked for the mapped tag if
        // there is one.
        if (auto text = state.modifier->Localize(mapped.value_or(tag), table, language)) return *text;
    }
    // Held for the rest of the function: Find returns a pointer, and the table must outlive it
    // even if another thread changes the language meanwhile.
    const Table texts = GetTranslations(table, language);
    if (mapped) {
        if (const std::string* text = texts ? texts->Find(*mapped) : nullptr) return *text;
        // Not the end: the original tag is still tried below.
        Engine::Log::Error("Localization.Localize: Mapped tag is found nowhere: " + *mapped + " original tag: " + tag);
    }
    const std::string* text = texts ? texts->Find(tag) : nullptr;
    return text ? *text : tag;
}

std::string Common(const std::string& tag) {
    return Localize(tag, "common");
}

Table GetTranslations(const std::string& table, const std::string& wantedLanguage) {
    // Must come before the lock. ActiveLanguage locks the same mutex, which is not recursive, so
    // the call would block for good under it.
    const std::string language = wantedLanguage.empty() ? ActiveLanguage() : wantedLanguage;
    State& state = Global<State>();
    // Held during the loading too, so two threads that want the same table do not load it twice.
    // What Load calls must therefore not lock it: LanguagePath would ask for the active language
    // if it were given an empty one.
    const std::lock_guard lock(state.mutex);
    const std::string key = table + "_" + language;
    const auto found = state.tables.find(key);
    if (found != state.tables.end()) return found->second;
    const auto mainThread = Dispatcher::CurrentThreadId();
    // Loading in the background is only noted in the log; it goes on all the same.
    if (mainThread && *mainThread != std::this_thread::get_id()) {
        Metrics::CrashlyticsHelper::Log("GetTranslation.InBackgroundThread: " + table + " " + language);
    }
    Table loaded = Load(table, language);
    // A failed load is not kept, so the next call looks for the table again.
    if (loaded) state.tables.emplace(key, loaded);
    return loaded;
}

std::string ActiveLanguage() {
    State& state = Global<State>();
    std::string language = state.Language();
    if (!language.empty()) return language;
    const auto& preferences = Global<Engine::Preferences>();
    // FixLanguage goes first, so that "zh_HK" becomes "zh_TW" before it is compared with our
    // languages.
    language = Supported(FixLanguage(preferences.GetString(kUserSelectedLanguage, SystemLanguage())));
    if (language.empty()) {
        SetDefaultLanguage();
    } else {
        state.SetLanguage(language);
    }
    return state.Language();
}

void SetActiveLanguage(const std::string& language) {
    State& state = Global<State>();
    // Spares saving the preferences and loading the tables again when nothing changes.
    if (language == state.Language()) return;
    auto& preferences = Global<Engine::Preferences>();
    preferences.SetString(kUserSelectedLanguage, language);
    preferences.Save();
    // For a language that is not ours this sets an empty one. The next ActiveLanguage then reads
    // the saved code again, finds no match either, and turns to the default, which also deletes
    // the saved choice.
    state.SetLanguage(Supported(FixLanguage(language)));
}

void SetDefaultLanguage() {
    // Without the key, a later choice in ActiveLanguage starts from the device's language again,
    // while the default holds for now.
    Global<Engine::Preferences>().DeleteKey(kUserSelectedLanguage);
    Global<State>().SetLanguage(DefaultLanguage);
}

std::string SystemLanguage() {
    const Engine::DeviceFacts& facts = Global<Engine::DeviceServices>().facts;
    return FixLanguage(facts.language + "_" + facts.country);
}

std::vector<std::string> SupportedLanguages() {
    std::vector<std::string> languages;
    for (const Culture& culture : Global<Cultures>().All()) languages.push_back(culture.language);
    return languages;
}

std::string FixLanguage(const std::string& language) {
    // Plain "zh" counts as "zh_TW"; other regions, such as "zh_SG", become "zh_CN".
    if (language == "zh" || language == "zh_HK" || language == "zh_MO" || language == "zh_TW") return "zh_TW";
    return language.starts_with("zh_") ? "zh_CN" : language;
}

std::string LanguagePath(const std::string& language) {
    // The tables for "zh_TW" are named with "zh" alone. An empty language means the active one.
    return Replace(language.empty() ? ActiveLanguage() : language, "zh_TW", "zh");
}

std::string FormatLanguage(std::string language) {
    std::replace(language.begin(), language.end(), '_', '-');
    return language;
}

const Culture& RegionCultureInfo() {
    State& state = Global<State>();
    if (!state.region) {
        // Stands in when no culture is found. It is static because its address is kept and a
        // reference to it is returned.
        static const Culture none;
        const Culture* found = Global<Cultures>().Find(ActiveLanguage());
        state.region = found ? found : &none;
    }
    return *state.region;
}

std::string Number(double value, std::string_view pattern) {
    return RegionCultureInfo().Format(Engine::FormatNumber(value, pattern));
}

std::string Percent(double value, std::string_view pattern) {
    // Adds the culture's sign only; the value is not multiplied here.
    return Number(value, pattern) + RegionCultureInfo().percent;
}

bool UseTags() {
    return Global<State>().useTags;
}

void SetUseTags(bool on) {
    Global<State>().useTags = on;
}

void SetLocalizationModifier(std::shared_ptr<ILocalizationModifier> modifier) {
    // A null pointer switches the modifier off, since Localize checks for it.
    Global<State>().modifier = std::move(modifier);
}

}  // namespace Tovu::Localization
