#pragma once

#include <optional>
#include <string>

#include "engine/base/Clock.h"
#include "engine/base/Event.h"

namespace Tovu::States {

// One value that lasts, under a key of the preferences:
//
//   IntState launches{0, "LaunchesAfterInstall"};
//   launches.SetValue(launches.Value() + 1);
//
// It is read once and written with each change. Two states with the same key do not see each other's changes.
template <class T>
class State {
public:
    State(T defaultValue, std::string key, std::string prefix = {})
        : key_(std::move(prefix) + std::move(key)), default_(std::move(defaultValue)) {}

    const T& Value();
    // The first value that is set without having read one before always counts as a change.
    void SetValue(T value);

    // Raised after the new value was saved.
    Engine::Event<> ValueChanged;

private:
    std::string key_;
    T default_;
    std::optional<T> value_;
};

using IntState = State<int>;
using FloatState = State<float>;  // changes up to 1e-5 are not saved
using BoolState = State<bool>;
using StringState = State<std::string>;
using DateTimeState = State<Engine::Clock::TimePoint>;

}  // namespace Tovu::States
