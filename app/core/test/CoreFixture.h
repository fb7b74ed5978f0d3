#pragma once

#include "app/core/providers/ServiceProvider.h"
#include "common/foundation/test/Fixture.h"

namespace Tovu::Quenvar {

// The services of the application on a phone without permissions. The first place is 55 N, 83 E: seven hours ahead of
// UTC.
class CoreTest : public ServicesTest {
protected:
    CoreTest() { Start(); }

    static void Start() {
        using namespace std::chrono;
        Engine::Global<Engine::Clock>().SetFixedStep(0.5);
        Engine::Global<Engine::Clock>().SetUtc(sys_days(2026y / June / 21) + 12h);
        Engine::Global<Engine::Scene>().Add("Services").Add<ServiceProvider>();
    }
    void Restart() {
        Reset();
        Start();
    }

    static LocationProvider& Place() { return *ServiceProvider::LocationProvider(); }
    static TimeProvider& Time() { return *ServiceProvider::TimeProvider(); }
};

}  // namespace Tovu::Quenvar
