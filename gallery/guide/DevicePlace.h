#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Tovu::Quenvar {

// Brings a scene to the place of the device, which it then follows; a place that somebody has chosen stays. It comes
// after the services:
//
//   root.Add<ServiceProvider>();
//   root.Add<DevicePlace>();
//
// The first position comes some frames later: LocationProvider::CurrentLocationChanged tells of it, and of every other.
class DevicePlace : public Engine::Component {
public:
    void OnCreate() override;

private:
    Engine::Subscription fixes_;
};

}  // namespace Tovu::Quenvar
