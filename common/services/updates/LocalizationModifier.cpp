/*
 * Lays tables and tag replacements from a downloaded archive over the application's texts. Start
 * loads what lies in folder_ and, given an address, asks for the archive; TakeArchive unpacks it
 * on the thread pool into a folder beside, and Swap, handed to the Dispatcher, exchanges the
 * folders and calls LoadExperiments again. MapTag and Localize answer under mutex_, and Table
 * fills its cache from disk at the first question for a table and language. The archive and the
 * two helper folders are named after folder_, with ".zip", "_tmp" and "_old" added.
 */
#include "common/services/updates/LocalizationModifier.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/server/Zip.h"
#include "engine/base/Log.h"
#include "engine/base/ThreadPool.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/math/Random.h"

namespace Tovu {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Network::DownloadFile::DownloadStatus;

// An absent key, a value that is no string and a json that is no object all come back as an empty
// string, so callers have one thing to test.
std::string Text(const Json& json, const char* key) {
    const auto value = json.is_object() ? json.find(key) : json.end();
    return value != json.end() && value->is_string() ? value->get<std::string>() : "";
}

std::vector<Json> Objects(const Json& json, const char* key) {
    std::vector<Json> objects;
    const auto list = json.is_object() ? json.find(key) : json.end();
    if (list == json.end() || !list->is_array()) return objects;
    for (const Json& item : *list) {
        if (item.is_object()) objects.push_back(item);
    }
    return objects;
}

// The same one at every start, as long as there are enough of them.
const Json& ChooseVariant(const std::string& experiment, const std::vector<Json>& variants) {
    // The list must not be empty, because the last step indexes into it; LoadExperiments skips
    // experiments without variants.
    auto& preferences = Global<Engine::Preferences>();
    const std::string key = "TextExperiment" + experiment;
    const int count = static_cast<int>(variants.size());
    int index = preferences.GetInt(key, -1);
    // A stored 2 is kept while there are three variants; with two left, 2 >= 2 holds and a new
    // index is drawn and stored. The -1 for a missing entry goes the same way.
    if (index < 0 || index >= count) {
        index = Engine::Random().Next(count);
        preferences.SetInt(key, index);
        preferences.Save();
    }
    const Json& variant = variants[static_cast<std::size_t>(index)];
    const std::string name = Text(variant, "identifier");
    Metrics::Analytics::LogEvent("TextExperiment", experiment, name.empty() ? std::to_string(index) : name);
    return variant;
}

}  // namespace

LocalizationModifier::LocalizationModifier(std::string url)
    : url_(std::move(url)), folder_(Files::Join(Global<Engine::Folders>().Persistent(), "LocalizationModifier")) {}

void LocalizationModifier::Start() {
    // The last run may have ended between the two moves of Swap.
    if (!Files::FolderExists(folder_)) Files::Move(folder_ + "_old", folder_);
    LoadExperiments();
    if (url_.empty()) return;
    // The callback holds the object through shared_from_this, so a shared_ptr must own it before
    // Start is called.
    Network::DownloadFile::Load(url_, folder_ + ".zip", {.etagCheck = true, .isTakenLater = true},
                                [self = shared_from_this()](DownloadStatus status) { self->TakeArchive(status); });
}

void LocalizationModifier::TakeArchive(DownloadStatus status) {
    const std::string archive = folder_ + ".zip";
    // Once a folder is in place, only a completed download is unpacked. Without one, an archive
    // that already lies there will do, whatever the status.
    if (!Files::Exists(archive) || (status != DownloadStatus::Complete && Files::FolderExists(folder_))) return;
    Global<Engine::ThreadPool>().Run([self = shared_from_this(), archive] {
        const std::string beside = self->folder_ + "_tmp";
        // Clears what an interrupted unpacking may have left, so that its files do not mix with
        // the new ones.
        Files::DeleteFolder(beside);
        try {
            Zip::ExtractFiles(archive, beside);
            Dispatcher::Add([self] { self->Swap(); });
        } catch (const std::exception& error) {
            Engine::Log::Error("LocalizationModifier.Extract: error: " + archive + " " + error.what());
            // The next start fetches it anew.
            Files::Delete(archive);
        }
    });
}

void LocalizationModifier::Swap() {
    // Whatever interrupts this, the next start finds the old folder or the new one.
    const std::string old = folder_ + "_old";
    Files::DeleteFolder(old);
    if (Files::FolderExists(folder_)) Files::Move(folder_, old);
    // A failure leaves before the archive is reported as taken and before the cache is cleared;
    // the former tables then lie in the old folder, where Start looks for them.
    if (!Files::Move(folder_ + "_tmp", folder_)) return Engine::Log::Error("LocalizationModifier.Swap: " + folder_);
    Files::DeleteFolder(old);
    Network::DownloadFile::Taken(folder_ + ".zip");
    {
        const std::lock_guard lock(mutex_);
        // The cache also holds empty lists for files that the former folder lacked. Left in place,
        // it would hide the new tables.
        translations_.clear();
    }
    LoadExperiments();
}

void LocalizationModifier::LoadExperiments() {
    const auto text = Files::ReadText(Files::Join(folder_, "experiments.json"));
    if (!text) return;
    const Json json = ParseJson(*text);
    if (!json.is_array()) return Engine::Log::Error("LocalizationModifier: error parsing json file");
    // Built aside without the lock and then moved in as a whole, so drawing variants does not hold
    // up readers, and MapTag sees the old mapping or the new one but no mixture.
    Mapping mapping;
    for (const Json& experiment : json) {
        const std::string name = Text(experiment, "experiment");
        const std::vector<Json> variants = Objects(experiment, "variants");
        if (name.empty() || variants.empty()) continue;
        for (const Json& table : Objects(ChooseVariant(name, variants), "tables")) {
            const auto tags = table.find("tags");
            if (Text(table, "table").empty() || tags == table.end() || !tags->is_object()) continue;
            for (const auto& [tag, other] : tags->items()) {
                const std::string mapped = Text(*tags, tag.c_str());
                // When two experiments name the same tag of a table, the later one in the file
                // wins.
                if (!tag.empty() && !mapped.empty()) mapping[Text(table, "table")][tag] = mapped;
            }
        }
    }
    {
        const std::lock_guard lock(mutex_);
        tagReplaceMapping_ = std::move(mapping);
    }
    // Called with the lock released: std::mutex is not recursive, so a listener that asks MapTag
    // for a tag could not get it otherwise.
    OnMappingUpdated();
}

std::optional<std::string> LocalizationModifier::MapTag(const std::string& tag, const std::string& table) {
    const std::lock_guard lock(mutex_);
    const auto tags = tagReplaceMapping_.find(table);
    if (tags == tagReplaceMapping_.end()) return std::nullopt;
    const auto mapped = tags->second.find(tag);
    return mapped == tags->second.end() ? std::nullopt : std::optional(mapped->second);
}

std::optional<std::string> LocalizationModifier::Localize(const std::string& tag, const std::string& table,
                                                          const std::string& language) {
    if (tag.empty() || table.empty() || language.empty()) return std::nullopt;
    const std::lock_guard lock(mutex_);
    // The pointer leads into translations_, which Swap may clear once the lock is gone, so the
    // text is copied before returning.
    const std::string* text = Table(table, language).Find(tag);
    return text ? std::optional(*text) : std::nullopt;
}

// A missing file is looked for once.
const StringList& LocalizationModifier::Table(const std::string& table, const std::string& language) {
    // The caller holds mutex_. The entry is made before the file is read, so a missing file leaves
    // an empty list behind. The key puts the table first, "common_de", while the file name puts it
    // last.
    const auto [known, isNew] = translations_.try_emplace(table + "_" + language);
    if (isNew) {
        const std::string name = Localization::LanguagePath(language) + "_" + table + ".strings";
        const auto text = Files::ReadText(Files::Join(folder_, name));
        if (text) Engine::Log::Guard("LocalizationModifier." + name, [&] { known->second = StringList::Read(*text); });
    }
    return known->second;
}

Initializer::LocalizationModifierInitializer::LocalizationModifierInitializer() {
    const std::string server = Paths::ServerURL();
    const auto modifier = std::make_shared<LocalizationModifier>(
        server.empty() ? "" : server + "/localizations/" + ApplicationIdentifier() + ".zip");
    Localization::SetLocalizationModifier(modifier);
    modifier->Start();
}

}  // namespace Tovu
