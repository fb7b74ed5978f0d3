#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Log.h"

namespace Engine {

// Unsubscribes when it dies. Keep it as a member of whoever is called: then no call reaches an owner that is gone.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::shared_ptr<bool> alive) : alive_(std::move(alive)) {}
    Subscription(Subscription&& other) noexcept = default;
    Subscription& operator=(Subscription&& other) noexcept {
        if (this != &other) {
            Cancel();
            alive_ = std::move(other.alive_);
        }
        return *this;
    }
    ~Subscription() { Cancel(); }

    void Cancel() {
        if (alive_) *alive_ = false;
        alive_.reset();
    }
    explicit operator bool() const { return alive_ && *alive_; }

private:
    std::shared_ptr<bool> alive_;
};

// A list of callbacks, called in the order in which they came.
//
//   Event<int> Changed;
//   Subscription token = Changed.Subscribe([](int value) { ... });
//   Changed(5);
//
// Callbacks may subscribe, unsubscribe, raise the event again and destroy the event itself. One that is added while
// the event is raised waits for the next time; one that is removed is not called any more. What a callback throws is
// logged and the next one still runs. An event belongs to one thread.
template <class... Args>
class Event {
public:
    using Handler = std::function<void(Args...)>;

    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;
    ~Event() {
        if (list_) {
            for (auto& entry : list_->entries) *entry.alive = false;
        }
    }

    [[nodiscard]] Subscription Subscribe(Handler handler) { return Subscription(Append(std::move(handler))); }

    // For a callback that lives as long as the event.
    void Add(Handler handler) { Append(std::move(handler)); }

    // Replaces all callbacks by this one; an empty one leaves none.
    void Assign(Handler handler) {
        Clear();
        if (handler) Append(std::move(handler));
    }

    void Clear() {
        if (!list_) return;
        for (auto& entry : list_->entries) *entry.alive = false;
        list_->Sweep();
    }

    bool Empty() const {
        if (!list_) return true;
        for (const auto& entry : list_->entries) {
            if (*entry.alive) return false;
        }
        return true;
    }

    template <class... Given>
    void operator()(Given&&... args) const {
        if (!list_) return;
        const std::shared_ptr<List> list = list_;
        ++list->depth;
        const std::size_t count = list->entries.size();
        for (std::size_t i = 0; i < count; ++i) {
            const Entry& entry = list->entries[i];
            if (!*entry.alive) continue;
            try {
                (*entry.handler)(args...);
            } catch (...) {
                Log::CurrentException("Event");
            }
        }
        --list->depth;
        list->Sweep();
    }

private:
    struct Entry {
        std::shared_ptr<bool> alive;
        std::unique_ptr<Handler> handler;  // its address stays while the list grows under a running callback
    };
    struct List {
        std::vector<Entry> entries;
        int depth = 0;

        void Sweep() {
            if (depth == 0) std::erase_if(entries, [](const Entry& entry) { return !*entry.alive; });
        }
    };

    std::shared_ptr<bool> Append(Handler handler) {
        if (!list_) list_ = std::make_shared<List>();
        list_->Sweep();
        auto alive = std::make_shared<bool>(true);
        list_->entries.push_back({alive, std::make_unique<Handler>(std::move(handler))});
        return alive;
    }

    std::shared_ptr<List> list_;
};

}  // namespace Engine
