/*
 * Keeps the callbacks of an event in the order in which they came, each with a flag that its
 * Subscription shares. Cancelling only clears the flag; Sweep removes such entries later, when no
 * Raise is running.
 */
#include "engine/base/Event.h"

#include <cstddef>
#include <vector>

#include "engine/base/Log.h"

namespace Engine {

struct EventBase::List {
    struct Entry {
        std::shared_ptr<bool> alive;
        std::shared_ptr<const void> handler;  // its address stays while the list grows under a running callback
    };

    std::vector<Entry> entries;
    int depth = 0;

    void Sweep() {
        // During a Raise the entries must keep their places, as it goes through them by index.
        if (depth == 0) std::erase_if(entries, [](const Entry& entry) { return !*entry.alive; });
    }

    void Leave() {
        for (const Entry& entry : entries) *entry.alive = false;
    }
};

EventBase::~EventBase() {
    if (list_) list_->Leave();
}

void EventBase::Clear() {
    if (!list_) return;
    list_->Leave();
    list_->Sweep();
}

bool EventBase::Empty() const {
    if (!list_) return true;
    for (const auto& entry : list_->entries) {
        if (*entry.alive) return false;
    }
    return true;
}

std::shared_ptr<bool> EventBase::Append(std::shared_ptr<const void> handler) {
    if (!list_) list_ = std::make_shared<List>();
    list_->Sweep();
    auto alive = std::make_shared<bool>(true);
    list_->entries.push_back({alive, std::move(handler)});
    return alive;
}

void EventBase::Raise(void (*call)(const void* handler, const void* arguments), const void* arguments) const {
    if (!list_) return;
    // Holds the list in case a callback destroys the event, so that the loop can finish.
    const std::shared_ptr<List> list = list_;
    ++list->depth;
    // Counted beforehand: what callbacks add now waits for the next Raise.
    const std::size_t count = list->entries.size();
    for (std::size_t i = 0; i < count; ++i) {
        if (!*list->entries[i].alive) continue;
        const void* handler = list->entries[i].handler.get();
        try {
            call(handler, arguments);
        } catch (...) {
            Log::CurrentException("Event");
        }
    }
    --list->depth;
    list->Sweep();
}

}  // namespace Engine
