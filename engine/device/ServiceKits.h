#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Event.h"

namespace Engine {

// The kits of outside services: usage statistics, crash reports, push messages, links, social network.
class ServiceKits {
public:
    using Parameters = std::vector<std::pair<std::string, std::string>>;

    // Most kits work only after this check. The answer comes from another thread: empty for success, otherwise the
    // name of what is wrong.
    virtual void CheckDependencies(std::function<void(const std::string& problem)> answer) = 0;

    // --- Usage statistics
    virtual void StartStatistics(const std::string& key, const std::string& version) = 0;
    virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;
    virtual void BeginTimedEvent(const std::string& name, const Parameters& parameters) = 0;
    virtual void EndTimedEvent(const std::string& name, const Parameters& parameters) = 0;
    virtual void SetDataCollection(bool on) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& value) = 0;

    // --- Crash reports
    virtual void LogForCrash(const std::string& line) = 0;
    virtual void RecordException(const std::string& message) = 0;
    virtual void SetCrashKey(const std::string& key, const std::string& value) = 0;

    // --- Push messages: a service with topics, and a second one that reports what the person opened
    struct Message {
        std::string id;
        Parameters data;
        std::string title;
        std::string body;
        std::string badge;
    };
    virtual void SubscribeTopic(const std::string& topic) = 0;
    virtual void UnsubscribeTopic(const std::string& topic) = 0;
    virtual void StartSecondPush(const std::string& applicationId) = 0;
    Event<const std::string&> PushTokenReceived;
    Event<const Message&> PushMessageReceived;
    // The id and the additional data as a JSON object, empty for none.
    Event<const std::string&, const std::string&> SecondPushOpened;

    // --- Links and the social network
    Event<const std::string&> LinkReceived;
    virtual void ActivateSocialNetwork() = 0;

protected:
    ~ServiceKits() = default;
};

}  // namespace Engine
