/*
 * Checks that the accessors of ServiceProvider turn empty once the root object of the services is
 * destroyed, and that the parameters of SkyDataProvider follow the place and time set through
 * Place() and Time().
 */
#include "app/core/test/CoreFixture.h"
#include "common/foundation/startup/Dispatcher.h"

namespace Tovu::Quenvar {
namespace {

TEST_F(CoreTest, TheServicesLiveAsLongAsTheirRoot) {
    EXPECT_TRUE(Dispatcher::HasInstance());
    EXPECT_TRUE(ServiceProvider::AnalyticsHelper());
    Engine::Global<Engine::Scene>().FindByName("Services")->Destroy();
    EXPECT_FALSE(ServiceProvider::LocationProvider());
    EXPECT_FALSE(ServiceProvider::TimeProvider());
    EXPECT_FALSE(ServiceProvider::SkyDataProvider());
    EXPECT_FALSE(ServiceProvider::AnalyticsHelper());
}

TEST_F(CoreTest, QuestionsAreAboutTheShownMomentAndPlace) {
    const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
    const LocationService::Location rio(-22.9, -43.2, 5);
    Place().SetCurrentLocation(rio);
    // Julian days begin at noon, so 15 hours later it is 3:00 UTC, midnight in Rio.
    constexpr double kMidnight = 2461200 + 15.0 / 24;  // 3:00 UTC
    // About 86 seconds after one midnight and before the next: both moments must lead back to the
    // same start of day.
    for (const double jd : {kMidnight + 0.001, kMidnight + 0.999}) {
        Time().SetJd(jd);
        EXPECT_EQ(sky.CurrentParam(), SkyParams(jd, rio, {}));
        EXPECT_EQ(sky.CurrentParam().TimeZone.ToString(), "America/Sao_Paulo");
        EXPECT_NEAR(sky.CurrentDayParam().Jd, kMidnight, 1e-8);
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
