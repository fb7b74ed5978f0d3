/*
 * Hands keys, messages and exceptions to the crash reporter, and holds them back until
 * FirebaseInitializer has resolved its dependencies. Callers only queue a task with the
 * Dispatcher; the lists are touched in those tasks and in the event's handler, not on the caller's
 * thread. Each entry is stored first, and then everything stored is sent or goes on waiting.
 */
#include "common/foundation/metrics/CrashlyticsHelper.h"

#include <deque>
#include <utility>

#include "common/foundation/metrics/FirebaseInitializer.h"
#include "common/foundation/startup/Dispatcher.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ServiceKits.h"

namespace Tovu::Metrics {
namespace {

using Initializer::FirebaseInitializer;

constexpr std::size_t kMostWaiting = 1000;

// Belongs to the main thread.
struct Waiting {
    std::deque<std::pair<std::string, std::string>> keys;
    std::deque<std::string> messages;
    std::deque<std::string> exceptions;
    Engine::Subscription whenReady;

    template <class T>
    void Add(std::deque<T>& list, T entry) {
        list.push_back(std::move(entry));
        // The oldest entry goes: the 1001st pushes out the first.
        if (list.size() > kMostWaiting) list.pop_front();
        // After the initializer's end its instance is not asked for again, and the entry just
        // stays in the list.
        if (FirebaseInitializer::IsDestroyed()) return;
        FirebaseInitializer& initializer = *FirebaseInitializer::Instance();
        if (initializer.IsDependenciesResolved()) {
            Send();
        } else if (!whenReady) {
            // One subscription serves all three lists; without the check each waiting entry would
            // add another.
            whenReady = initializer.DependenciesResolved.Subscribe([this] { Send(); });
        }
    }

    void Send() {
        auto& kits = Engine::Global<Engine::DeviceServices>().kits;
        // A list is emptied before its entries go out, so none is sent twice. Exceptions come
        // last, when the keys and messages are already handed over.
        for (const auto& [key, value] : std::exchange(keys, {})) kits.SetCrashKey(key, value);
        for (const std::string& message : std::exchange(messages, {})) kits.LogForCrash(message);
        for (const std::string& exception : std::exchange(exceptions, {})) kits.RecordException(exception);
    }
};

Waiting& All() {
    return Engine::Global<Waiting>();
}

}  // namespace

void CrashlyticsHelper::Log(std::string message) {
    Dispatcher::Add([message = std::move(message)] { All().Add(All().messages, message); });
}

void CrashlyticsHelper::LogException(std::string message) {
    Dispatcher::Add([message = std::move(message)] { All().Add(All().exceptions, message); });
}

void CrashlyticsHelper::SetCustomKey(std::string key, std::string value) {
    Dispatcher::Add([key = std::move(key), value = std::move(value)] { All().Add(All().keys, {key, value}); });
}

}  // namespace Tovu::Metrics
