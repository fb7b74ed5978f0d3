#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Tovu {

// Values that a person would find on all of their phones: CloudManager::Instance(). Android has no such store, so
// nothing leaves this phone: both copies of a value are its entry in the preferences, and the next save of those keeps
// it.
class CloudManager {
public:
    CloudManager();
    static CloudManager& Instance();

    // The key whose value came from elsewhere.
    Engine::Event<const std::string&> OnValueChanged;
    void UpdateValueForKey(const std::string& key);

    double ReadLocalKeyDoubleValue(const std::string& key, double defaultValue) const;
    double ReadCloudKeyDoubleValue(const std::string& key, double defaultValue) const;
    void WriteDoubleValue(const std::string& key, double value);

    int ReadLocalKeyIntegerValue(const std::string& key, int defaultValue) const;
    // Always the default: whole numbers have no copy in the cloud.
    int ReadCloudKeyIntegerValue(const std::string& key, int defaultValue) const;
    void WriteIntegerValue(const std::string& key, int value);

    std::string ReadLocalKeyStringValue(const std::string& key, const std::string& defaultValue) const;
    std::string ReadCloudKeyStringValue(const std::string& key, const std::string& defaultValue) const;
    void WriteStringValue(const std::string& key, const std::string& value);
};

// Where the system's side reports a change.
class CloudHandler : public Engine::Component {
public:
    Engine::Event<const std::string&> OnUpdatedValue;
    void UpdateValueForKey(const std::string& key) { OnUpdatedValue(key); }
};

}  // namespace Tovu
