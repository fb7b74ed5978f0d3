/*
 * Gives the simulated device a place in the south, builds the search scene, and expects the
 * location provider to report that latitude after 60 frames.
 */
#include "gallery/app/SearchScene.h"

#include "app/core/providers/ServiceProvider.h"
#include "engine/device/SimulatedDevice.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class SearchSceneTest : public Sky::SkySceneTest {};

TEST_F(SearchSceneTest, SearchesTheSkyWhereTheDeviceIs) {
    // Set before the scene is built, so that whatever asks during the frames gets this answer.
    Engine::Global<Engine::SimulatedDevice>().answers.place = {-44, 170.5, 0};
    Engine::Global<Engine::Scene>().Root().Instantiate(BuildSearchScene, "Search");
    Frame(60);
    EXPECT_EQ(ServiceProvider::LocationProvider()->CurrentLocation().Latitude, -44);
}

}  // namespace
}  // namespace Tovu::Quenvar
