/*
 * Implements a cached preference value for five types. Value() fills the cache from the store at
 * the first question, and SetValue() compares with the cache, then writes, saves and raises the
 * event. The overloads of Read() and Write() choose the stored form by the type of the value, so a
 * further type needs one of each and an instantiation at the end.
 */
#include "common/foundation/startup/States.h"

#include <charconv>
#include <cmath>

#include "common/foundation/basics/Ticks.h"
#include "engine/base/Global.h"
#include "engine/files/Preferences.h"

namespace Tovu::States {
namespace {

using Engine::PreferenceStore;
using TimePoint = Engine::Clock::TimePoint;

int Read(const PreferenceStore& store, const std::string& key, int fallback) {
    return store.GetInt(key, fallback);
}
float Read(const PreferenceStore& store, const std::string& key, float fallback) {
    return store.GetFloat(key, fallback);
}
bool Read(const PreferenceStore& store, const std::string& key, bool fallback) {
    return store.GetBool(key, fallback);
}
std::string Read(const PreferenceStore& store, const std::string& key, const std::string& fallback) {
    return store.GetString(key, fallback);
}
// Times are stored as decimal ticks in a text. The whole text must be a number that FromTicks()
// accepts: "12x" stops before its end and gives the fallback, as does a missing entry.
TimePoint Read(const PreferenceStore& store, const std::string& key, TimePoint fallback) {
    const std::string text = store.GetString(key);
    std::int64_t ticks = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), ticks);
    return error == std::errc() && end == text.data() + text.size() ? FromTicks(ticks).value_or(fallback) : fallback;
}

void Write(PreferenceStore& store, const std::string& key, int value) {
    store.SetInt(key, value);
}
void Write(PreferenceStore& store, const std::string& key, float value) {
    store.SetFloat(key, value);
}
void Write(PreferenceStore& store, const std::string& key, bool value) {
    store.SetBool(key, value);
}
void Write(PreferenceStore& store, const std::string& key, const std::string& value) {
    store.SetString(key, value);
}
void Write(PreferenceStore& store, const std::string& key, TimePoint value) {
    store.SetString(key, std::to_string(ToTicks(value)));
}

template <class T>
bool Differ(const T& a, const T& b) {
    // Floats get a tolerance, so 0.5 and 0.500001 count as equal and cause no write to the store.
    if constexpr (std::is_same_v<T, float>) return std::abs(a - b) > 1e-5f;
    return a != b;
}

}  // namespace

template <class T>
const T& State<T>::Value() {
    if (!value_) value_ = Read(Engine::Global<Engine::Preferences>(), key_, default_);
    return *value_;
}

template <class T>
void State<T>::SetValue(T value) {
    const bool changed = !value_ || Differ(*value_, value);
    // The cache takes the new value even if the difference is too small to save, so the next call
    // compares with this one.
    value_ = std::move(value);
    if (!changed) return;
    auto& store = Engine::Global<Engine::Preferences>();
    Write(store, key_, *value_);
    store.Save();
    ValueChanged();
}

// The member templates are defined in this source file, so users of the header can link just the
// types instantiated here.
template class State<int>;
template class State<float>;
template class State<bool>;
template class State<std::string>;
template class State<TimePoint>;

}  // namespace Tovu::States
