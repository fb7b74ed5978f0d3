#pragma once

#include <atomic>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <variant>

#include "engine/files/KeptFile.h"

namespace Engine {

// Small settings under text keys, kept in one file.
//
// One key has one entry: an int, a 32-bit float or a text. Asking for another kind gives the fallback, like a missing
// key. A bool is an int, except in private stores, which keep bools and save each change at once.
//
// Save hands the file to the FileWriter, so that no frame waits for the disk. What others have written since then
// stays, but for the keys that were changed here. Changes that nobody saved are saved when the store goes. A file that
// cannot be read just now is asked for again with the next Save, and never written over unread.
class PreferenceStore {
public:
    enum class Kind { Shared, Private };

    explicit PreferenceStore(std::string file, Kind kind = Kind::Shared);
    PreferenceStore(const PreferenceStore&) = delete;
    ~PreferenceStore();

    bool GetBool(std::string_view key, bool fallback = false) const;
    int GetInt(std::string_view key, int fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    std::string GetString(std::string_view key, std::string_view fallback = {}) const;

    void SetBool(std::string_view key, bool value);
    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetString(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

    bool HasKey(std::string_view key) const { return entries_.contains(key); }
    void DeleteKey(std::string_view key);
    void DeleteAll();

    void Save() { Save(false); }
    // For what a person has changed: they can be told when it is lost, see FileWriter::TakeLoss.
    void SaveForPerson() { Save(true); }

private:
    using Value = std::variant<bool, int, float, std::string>;

    template <class T>
    const T* Find(std::string_view key) const;
    void Set(std::string_view key, Value value);
    void Take(const std::string& text);
    void Save(bool isForPerson);
    void Change(std::string_view key);

    KeptFile file_;
    Kind kind_;
    std::map<std::string, Value, std::less<>> entries_;
    std::set<std::string, std::less<>> own_;  // the keys that were changed here
    bool changed_ = false;
    std::shared_ptr<std::atomic<bool>> hasFailed_ = std::make_shared<std::atomic<bool>>(false);
};

// The application's preferences, Global<Preferences>(), with named private stores beside them.
class Preferences : public PreferenceStore {
public:
    Preferences();

    // Each has a file of its own.
    PreferenceStore& Private(std::string_view name);

private:
    std::map<std::string, PreferenceStore, std::less<>> privateStores_;
};

}  // namespace Engine
