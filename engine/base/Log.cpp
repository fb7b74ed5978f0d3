/*
 * Hands each logged line to the standard error stream and to the registered listeners, on the
 * thread that logs. The public functions build a Line and pass it to Write, which works on a
 * snapshot of the subscribers taken under the shared mutex. Each subscriber has a mutex of its
 * own, and with it RemoveListener waits for a call that is still running.
 */
#include "engine/base/Log.h"

#include <cstdio>
#include <exception>
#include <map>
#include <memory>
#include <mutex>

namespace Engine::Log {
namespace {

struct Subscriber {
    Listener listener;
    std::recursive_mutex calling;  // a listener may remove itself
    bool isGone = false;
};
using Subscribers = std::map<int, std::shared_ptr<Subscriber>>;

struct State {
    std::mutex mutex;
    Subscribers subscribers;
    int next = 1;
    bool echo = true;
};

State& Shared() {
    static State* state = new State;  // outlives every static object that may still log at exit
    return *state;
}

// Null for lines that only listeners get.
const char* Prefix(Kind kind) {
    switch (kind) {
        case Kind::Error:
        case Kind::Assert:
            return "error: ";
        case Kind::Warning:
            return "warning: ";
        case Kind::Exception:
            return "exception: ";
        case Kind::Info:
            break;
    }
    return nullptr;
}

void Write(const Line& line) {
    State& state = Shared();
    Subscribers subscribers;
    {
        const std::lock_guard lock(state.mutex);
        // The copy shares the subscribers but not the map, so listeners run without the state's
        // mutex and may add or remove listeners. One that is added meanwhile hears the next line
        // first.
        subscribers = state.subscribers;
        if (const char* prefix = Prefix(line.kind); prefix && state.echo) {
            // A string_view need not end with a null, so the length goes along.
            std::fprintf(stderr, "%s%.*s\n", prefix, static_cast<int>(line.message.size()), line.message.data());
        }
    }
    thread_local bool inListener = false;
    // A line logged by a listener has been echoed by now but goes to no listener, which keeps a
    // logging listener from calling itself without end.
    if (inListener) return;
    inListener = true;
    for (const auto& [id, subscriber] : subscribers) {
        const std::lock_guard lock(subscriber->calling);
        // RemoveListener may have come between the snapshot and this lock; the snapshot still
        // holds the subscriber then.
        if (subscriber->isGone) continue;
        try {
            subscriber->listener(line);
        } catch (...) {
            // A listener's failure has no better place to go than the log that it listens to.
        }
    }
    inListener = false;
}

}  // namespace

void Info(std::string_view message) {
    Write({Kind::Info, message, {}});
}
void Warning(std::string_view message) {
    Write({Kind::Warning, message, {}});
}
void Error(std::string_view message) {
    Write({Kind::Error, message, {}});
}
void Exception(std::string_view message, std::string_view stack) {
    Write({Kind::Exception, message, stack});
}

int AddListener(Listener listener) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    // Ids rise from 1 and the map is sorted by them, so listeners are called in the order in which
    // they were added.
    state.subscribers[state.next] = std::make_shared<Subscriber>(std::move(listener));
    return state.next++;
}

void RemoveListener(int id) {
    State& state = Shared();
    std::shared_ptr<Subscriber> subscriber;
    {
        const std::lock_guard lock(state.mutex);
        const auto found = state.subscribers.find(id);
        if (found == state.subscribers.end()) return;
        subscriber = std::move(found->second);
        state.subscribers.erase(found);
    }
    // Taken after the state's mutex is released: a listener that is running may need that one to
    // finish.
    const std::lock_guard lock(subscriber->calling);
    subscriber->isGone = true;
}

void SetEcho(bool on) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    state.echo = on;
}

void CurrentException(std::string_view place) {
    std::string text(place);
    try {
        // Rethrows what the caller is catching, to find its type. Without an exception in flight
        // this would end the process.
        throw;
    } catch (const std::exception& e) {
        text += std::string(": ") + e.what();
    } catch (...) {
        text += ": unknown exception";
    }
    Exception(text);
}

bool Guard(std::string_view place, const std::function<void()>& callback) {
    try {
        callback();
        return true;
    } catch (...) {
        CurrentException(place);
        return false;
    }
}

}  // namespace Engine::Log
