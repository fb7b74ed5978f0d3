#include "common/services/Startup.h"

#include "common/foundation/AppAnalytics.h"
#include "common/foundation/DeviceCamera.h"
#include "common/foundation/FirebaseInitializer.h"
#include "common/foundation/ServiceInitializer.h"
#include "common/foundation/test/Fixture.h"
#include "common/services/LocationManager.h"
#include "common/services/NotificationScript.h"

namespace Tovu {
namespace {

using StartupTest = ServicesTest;

TEST_F(StartupTest, TheShippedListStartsWithoutAnError) {
    using Initializer::ServiceInitializer;
    RegisterServiceTypes();
    StartServices();
    NotificationScript::Instance();
    LocationService::LocationManager::Instance()->RequestLocation(true);
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_EQ(log_.Errors(), Texts{});
    EXPECT_EQ(ServiceInitializer::Instance<Metrics::AppAnalytics>()->LaunchesAfterInstall(), 1);
    EXPECT_TRUE(ServiceInitializer::Instance<DeviceCamera>());
    EXPECT_TRUE(Initializer::FirebaseInitializer::Instance()->IsDependenciesResolved());
    EXPECT_TRUE(LocationService::LocationManager::Instance()->CurrentLocation());
}

TEST_F(StartupTest, AMissingListIsReported) {
    Engine::Global<Engine::Folders>().SetReadOnlyData(data_.Path());
    StartServices();
    EXPECT_EQ(log_.Errors().size(), 1u);
}

}  // namespace
}  // namespace Tovu
