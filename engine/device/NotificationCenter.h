#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Event.h"

namespace Engine {

struct NotificationChannel {
    std::string id;
    std::string name;
    std::string description;
};

struct ScheduledNotification {
    int id = 0;
    std::string channel;
    std::string title;
    std::string text;
    Clock::TimePoint time;
    std::string data;  // comes back with the tap
};

// The system's notifications for the person. What is scheduled stays over restarts.
class NotificationCenter {
public:
    struct Tap {
        int id = 0;
        std::string data;
    };

    virtual bool AreEnabled() const = 0;
    virtual void Register(const NotificationChannel& channel) = 0;
    // Shows it at its time; one with the same id is replaced.
    virtual void Send(const ScheduledNotification& notification) = 0;
    // The ids of those that are still to come.
    virtual std::vector<int> Waiting() const = 0;
    // Whether it still waits or is shown already.
    virtual void Cancel(int id) = 0;
    // The last one that the person opened the application with.
    virtual std::optional<Tap> LastTap() const = 0;

    // One is shown while the application runs.
    Event<> Arrived;

protected:
    ~NotificationCenter() = default;
};

}  // namespace Engine
