#pragma once

#include <functional>
#include <optional>

#include "common/services/server/ServiceStates.h"

namespace Tovu::Service::AdCore {

// What questions for advertisements say besides what all say.
class IStatesProvider : public Core::IServiceStates {
public:
    // The places of this application where one may appear.
    virtual std::vector<std::string> AdUnitIds() const = 0;
};

// As the device has it. Values stay as they were when first asked for, until Update finds others.
class StatesProvider : public Core::BaseServiceStates, public IStatesProvider {
public:
    std::function<std::vector<std::string>()> GetAdUnitIds;

    std::vector<std::string> AdUnitIds() const override { return GetAdUnitIds ? GetAdUnitIds() : Apps(); }
    int TimeZoneOffset() const override;
    std::vector<std::string> InstalledApps() const override;
    void Update() override;

private:
    using Apps = std::vector<std::string>;

    mutable std::optional<int> timeZoneOffset_;
    mutable std::optional<Apps> installedApps_;
};

}  // namespace Tovu::Service::AdCore
