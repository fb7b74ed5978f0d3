#pragma once

#include <string>
#include <vector>

#include "common/foundation/startup/ServiceInitializer.h"
#include "common/foundation/startup/Version.h"
#include "engine/base/Event.h"

namespace Tovu::Service::Core {

// What every call to the maker's servers says about itself.
class IBaseServiceStates {
public:
    virtual ~IBaseServiceStates() = default;

    // The address of the API, without a slash at its end; empty when there is no server.
    virtual std::string ServerUrl() const = 0;
    virtual std::string ViewerId() const = 0;   // this installation
    virtual std::string ChannelId() const = 0;  // this build
    virtual Version AppVersion() const = 0;
    virtual std::string Language() const = 0;  // "zh-TW"
};

// What calls for news and advertisements say besides.
class IServiceStates : public virtual IBaseServiceStates {
public:
    virtual int TimeZoneOffset() const = 0;                      // in minutes, positive east of Greenwich
    virtual std::vector<std::string> InstalledApps() const = 0;  // the maker's, by their names on the server
    // Looks whether something has changed.
    virtual void Update() = 0;
    Engine::Event<> StatesUpdated;
};

// As the settings and the installation have it; a service of the locator.
class BaseServiceStates : public Initializer::Service, public virtual IBaseServiceStates {
public:
    std::string ServerUrl() const override;
    std::string ViewerId() const override;
    std::string ChannelId() const override;
    Version AppVersion() const override;
    std::string Language() const override;
};

// The random identifier of this installation, made with the first question and kept.
namespace ViewerState {
std::string Id();
}

}  // namespace Tovu::Service::Core
