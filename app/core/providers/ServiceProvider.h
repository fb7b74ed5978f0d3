#pragma once

#include <optional>

#include "app/core/providers/AnalyticsHelper.h"
#include "app/core/providers/LocationProvider.h"
#include "app/core/providers/SkyDataProvider.h"
#include "app/core/providers/TimeProvider.h"

namespace Tovu::Quenvar {

// The services that every screen asks. A scene makes them by adding this component before its screens:
//
//   root.Add<ServiceProvider>();
//   ServiceProvider::TimeProvider()->SetNow(true);
//
// Without one in the scene they are null.
class ServiceProvider : public Engine::Component {
public:
    static Quenvar::LocationProvider* LocationProvider();
    static Quenvar::TimeProvider* TimeProvider();
    static Quenvar::SkyDataProvider* SkyDataProvider();
    static Services::AnalyticsHelper* AnalyticsHelper();

    void OnCreate() override;

private:
    Engine::Ref<Quenvar::LocationProvider> locationProvider_;
    Engine::Ref<Quenvar::TimeProvider> timeProvider_;
    std::optional<Quenvar::SkyDataProvider> skyDataProvider_;
    std::optional<Services::AnalyticsHelper> analyticsHelper_;
};

}  // namespace Tovu::Quenvar
