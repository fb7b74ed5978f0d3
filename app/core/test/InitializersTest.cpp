/*
 * Starts the application's real list of services on a pretended phone and checks that no error is
 * logged and that some of them came up.
 */
#include "app/core/providers/Initializers.h"

#include "common/foundation/device/DeviceCamera.h"
#include "common/foundation/device/PixelScale.h"
#include "common/foundation/metrics/AppAnalytics.h"
#include "common/foundation/metrics/FirebaseInitializer.h"
#include "common/foundation/test/Fixture.h"
#include "common/services/Startup.h"
#include "engine/base/Screen.h"

namespace Tovu::Quenvar {
namespace {

class InitializersTest : public ServicesTest {};

TEST_F(InitializersTest, TheShippedListStartsWithoutAnError) {
    // The phone and screen are set before the start, since services may read them while starting.
    Phone().facts.language = "de";
    Phone().facts.country = "AT";
    Engine::Global<Engine::Screen>().Set(1080, 2340, 370, {});  // a point has 2.65 pixels
    // The common types and the application's own are two lists; both are registered before the
    // start.
    Tovu::RegisterServiceTypes();
    RegisterServiceTypes();
    StartServices();
    // Errors logged in the first ten frames count too.
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_EQ(log_.Errors(), Texts{});

    using Tovu::Initializer::ServiceInitializer;
    EXPECT_EQ(ServiceInitializer::Instance<Metrics::AppAnalytics>()->LaunchesAfterInstall(), 1);
    EXPECT_TRUE(ServiceInitializer::Instance<DeviceCamera>());
    EXPECT_TRUE(Tovu::Initializer::FirebaseInitializer::Instance()->IsDependenciesResolved());
    EXPECT_EQ(Asked("ServiceKits.SetCrashKey"), Texts{"systemLanguage|de_AT"});
    // The scale is 2.5 where a point has 2.65 pixels, so it is not the plain ratio.
    EXPECT_EQ(PixelScale(1), 2.5f);
}

}  // namespace
}  // namespace Tovu::Quenvar
