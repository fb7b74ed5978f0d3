#include "common/services/Startup.h"

#include "common/foundation/test/Fixture.h"

namespace Tovu {
namespace {

using StartupTest = ServicesTest;

TEST_F(StartupTest, AMissingListIsReported) {
    Engine::Global<Engine::Folders>().SetReadOnlyData(data_.Path());
    StartServices();
    EXPECT_EQ(log_.Errors().size(), 1u);
}

}  // namespace
}  // namespace Tovu
