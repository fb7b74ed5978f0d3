/*
 * Keeps typed values by key in memory and stores them as one JSON object through a KeptFile.
 * Setters and DeleteKey change entries_ and note the key in own_. Save first merges the present
 * file into entries_, skipping those keys, and then writes the whole; so changes that another
 * process made to other keys survive. Preferences adds private stores, each with a file of its
 * own.
 */
#include "engine/files/Preferences.h"

#include <fmt/format.h>

#include <limits>
#include <nlohmann/json.hpp>

#include "engine/base/Global.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Engine {
namespace {

// Any name as a file name that stays in its folder.
std::string FileNameOf(std::string_view name) {
    std::string file;
    for (const char c : name) {
        const bool isPlain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' ||
                             c == '_' || (c == '.' && !file.empty());
        // "a/b" becomes "a%2Fb.json" and ".." becomes "%2E..json". As "%" itself turns into "%25",
        // two different names cannot get the same file.
        file += isPlain ? std::string(1, c) : fmt::format("%{:02X}", static_cast<unsigned char>(c));
    }
    return file + ".json";
}

bool IsObject(std::string_view text) {
    return ParseJson(text).is_object();
}

}  // namespace

PreferenceStore::PreferenceStore(std::string file, Kind kind) : file_(std::move(file), IsObject), kind_(kind) {
    Take(file_.Read().value_or("{}"));
}

PreferenceStore::~PreferenceStore() {
    Save();
    // The write only waits in the queue after Save, so this holds on until it is done.
    Global<FileWriter>().Finish();
}

// Used for loading and again before each write. A key in own_ is skipped even when it is no longer
// in entries_, or else a deleted key would come back from the file.
void PreferenceStore::Take(const std::string& text) {
    const Json json = ParseJson(text);
    if (!json.is_object()) return;
    for (const auto& [key, value] : json.items()) {
        if (own_.contains(key)) continue;
        if (value.is_boolean()) {
            entries_[key] = value.get<bool>();
        } else if (value.is_number_integer() && value >= std::numeric_limits<int>::min() &&
                   value <= std::numeric_limits<int>::max()) {
            entries_[key] = value.get<int>();
        } else if (value.is_number_float()) {
            entries_[key] = value.get<float>();
        } else if (value.is_null()) {  // JSON has no number for it
            entries_[key] = std::numeric_limits<float>::quiet_NaN();
        } else if (value.is_string()) {
            entries_[key] = value.get<std::string>();
        } else {
            Log::Warning("Preferences.Load: " + file_.Path() + " has no usable value for \"" + key + "\"");
        }
    }
}

void PreferenceStore::Save(bool isForPerson) {
    if (!changed_ && !hasFailed_->exchange(false)) return;
    // Only a new change can be reported as lost, not the mere retry of a failed write.
    isForPerson = isForPerson && changed_;
    Take((file_.IsKnown() ? Files::Read(file_.Path()) : file_.Read()).value_or(""));
    // Still unreadable: writing now would replace content that nobody has seen. A pending change
    // keeps changed_ set, so the next Save tries again.
    if (!file_.IsKnown()) return isForPerson ? Global<FileWriter>().ReportLoss() : void();
    Json json = Json::object();
    for (const auto& [key, value] : entries_) {
        std::visit([&, &key = key](const auto& plain) { json[key] = plain; }, value);
    }
    // Cleared before the outcome is known; a failure comes back through hasFailed_, which the
    // writer's thread sets.
    changed_ = false;
    // A text that is no UTF-8 must not cost all the others. The next Save tries again when this one fails.
    file_.Write(JsonText(json, 1), [hasFailed = hasFailed_, isForPerson] {
        *hasFailed = true;
        if (isForPerson) Global<FileWriter>().ReportLoss();
    });
}

template <class T>
const T* PreferenceStore::Find(std::string_view key) const {
    // Nothing also when the key holds a value of another type, so the getters then give their
    // fallback.
    const auto found = entries_.find(key);
    return found == entries_.end() ? nullptr : std::get_if<T>(&found->second);
}

void PreferenceStore::Set(std::string_view key, Value value) {
    const auto found = entries_.find(key);
    if (found == entries_.end()) {
        entries_.emplace(key, std::move(value));
    } else if (found->second != value) {
        found->second = std::move(value);
    } else {
        // An equal value does not make the key own, so a newer one in the file can still come in
        // with the next Save.
        return;
    }
    Change(key);
}

void PreferenceStore::Change(std::string_view key) {
    // Both marks must be there before Save: without changed_ it may return at once, and without
    // own_ it would take the old value back from the file. With 5 in the file and 7 just set, the
    // result would be 5.
    own_.emplace(key);
    changed_ = true;
    if (kind_ == Kind::Private) Save();
}

bool PreferenceStore::GetBool(std::string_view key, bool fallback) const {
    // Shared stores hold 1 and 0 for booleans, as SetBool writes them. Any other number reads as
    // false, and a fallback of true passes through as 1.
    if (kind_ == Kind::Shared) return GetInt(key, fallback) == 1;
    const bool* value = Find<bool>(key);
    return value ? *value : fallback;
}

int PreferenceStore::GetInt(std::string_view key, int fallback) const {
    const int* value = Find<int>(key);
    return value ? *value : fallback;
}

float PreferenceStore::GetFloat(std::string_view key, float fallback) const {
    const float* value = Find<float>(key);
    return value ? *value : fallback;
}

std::string PreferenceStore::GetString(std::string_view key, std::string_view fallback) const {
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(fallback);
}

void PreferenceStore::SetBool(std::string_view key, bool value) {
    if (kind_ == Kind::Shared) {
        SetInt(key, value);
    } else {
        Set(key, value);
    }
}

void PreferenceStore::DeleteKey(std::string_view key) {
    const auto found = entries_.find(key);
    if (found == entries_.end()) return;
    entries_.erase(found);
    Change(key);
}

// Each key is copied, because DeleteKey still needs it after erasing the entry that holds it.
void PreferenceStore::DeleteAll() {
    while (!entries_.empty()) DeleteKey(std::string(entries_.begin()->first));
}

// Persistent() also makes the folder, which Files::Write needs to find there.
Preferences::Preferences() : PreferenceStore(Files::Join(Global<Folders>().Persistent(), "preferences.json")) {}

PreferenceStore& Preferences::Private(std::string_view name) {
    // A name gets one store for its file, so that all changes to it share the same entries and own
    // keys.
    const auto found = privateStores_.find(name);
    if (found != privateStores_.end()) return found->second;
    const std::string folder = Files::Join(Global<Folders>().Persistent(), "preferences");
    Files::MakePrivateFolder(folder);
    return privateStores_
        .try_emplace(std::string(name), Files::Join(folder, FileNameOf(name)), PreferenceStore::Kind::Private)
        .first->second;
}

}  // namespace Engine
