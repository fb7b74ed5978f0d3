#pragma once

#include <functional>
#include <memory>
#include <utility>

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

// What events of all kinds have in common: who is called, in which order, and who is gone.
class EventBase {
public:
    EventBase() = default;
    EventBase(const EventBase&) = delete;
    EventBase& operator=(const EventBase&) = delete;
    ~EventBase();

    void Clear();
    bool Empty() const;

protected:
    std::shared_ptr<bool> Append(std::shared_ptr<const void> handler);
    // Gives each handler to the call, together with the arguments.
    void Raise(void (*call)(const void* handler, const void* arguments), const void* arguments) const;

private:
    struct List;
    std::shared_ptr<List> list_;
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
class Event : public EventBase {
public:
    using Handler = std::function<void(Args...)>;

    [[nodiscard]] Subscription Subscribe(Handler handler) { return Subscription(Keep(std::move(handler))); }

    // For a callback that lives as long as the event.
    void Add(Handler handler) { Keep(std::move(handler)); }

    // Replaces all callbacks by this one; an empty one leaves none.
    void Assign(Handler handler) {
        Clear();
        if (handler) Keep(std::move(handler));
    }

    template <class... Given>
    void operator()(Given&&... args) const {
        const auto call = [&](const void* handler) { (*static_cast<const Handler*>(handler))(args...); };
        Raise([](const void* handler, const void* arguments) { (*static_cast<decltype(&call)>(arguments))(handler); },
              &call);
    }

private:
    std::shared_ptr<bool> Keep(Handler handler) { return Append(std::make_shared<const Handler>(std::move(handler))); }
};

}  // namespace Engine
