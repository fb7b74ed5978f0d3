/*
 * Checks the plane that shows the device camera's picture behind the sky: how it asks for
 * permission, how it opens, which part of the screen it covers and when it reports that no camera
 * can be used. The fixture registers the camera service first and then builds a sky camera and the
 * plane that refers to it. Ask only obtains the permission; SetOpened shows the picture and
 * changes how the sky camera clears.
 */
#include "app/compass/orientation/RealityPlane.h"

#include "common/foundation/device/DeviceCamera.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "engine/base/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

namespace Tovu {
namespace {

using Engine::Global;

class RealityPlaneTest : public ServicesTest {
protected:
    RealityPlaneTest() {
        Dispatcher::Instance();
        Initializer::ServiceInitializer::RegisterInstance<DeviceCamera>(std::make_shared<DeviceCamera>());
        auto& scene = Global<Engine::Scene>();
        sky = &scene.Add("Sky").Add<Engine::Camera>();
        // The function passed in adds the component and gives it the sky camera, which must exist
        // by then.
        plane = &scene.Add("Reality").Instantiate(
            [this](Engine::SceneObject& object) { object.Add<RealityPlane>().mainCamera = sky; }, "Plane");
        reality().CameraUnavailable = [this](const auto&) { ++alerts; };
    }
    RealityPlane& reality() const { return *plane->Get<RealityPlane>(); }

    // The answer comes through a callback that writes to a local variable, so it has to arrive
    // within these three frames.
    std::string Ask() {
        std::string answer;
        reality().TryToOpen([&](bool success) { answer = success ? "allowed" : "refused"; });
        for (int i = 0; i < 3; ++i) Frame();
        return answer;
    }

    // The corners of what is drawn, as the screen shows them.
    Engine::Vector2 Covered() const {
        const auto* quad = plane->GetBelow<Engine::MeshRenderer>();
        // Extents are half sizes, hence the factor of 2. The bounds are those in the world, so a
        // quad turned by 90 degrees swaps width and height.
        const Engine::Vector3 size = quad->WorldBounds().extents * 2.0f;
        return {size.x, size.y};
    }

    Engine::Camera* sky = nullptr;
    Engine::SceneObject* plane = nullptr;
    int alerts = 0;
};

TEST_F(RealityPlaneTest, CoversTheScreenHoweverItIsHeld) {
    Global<Engine::Screen>().Set(1080, 1920, 420, {});
    ASSERT_EQ(Ask(), "allowed");
    EXPECT_FALSE(reality().Opened());
    reality().SetOpened(true);
    // The sky now clears depth only and leaves the picture behind it standing.
    EXPECT_EQ(sky->Clear(), Engine::ClearMode::DepthOnly);
    EXPECT_NEAR(Covered().x, 1080, 0.1);
    EXPECT_NEAR(Covered().y, 1920, 0.1);
    Global<Engine::Screen>().Turn();
    Frame();
    EXPECT_NEAR(Covered().x, 1920, 0.1);
    EXPECT_NEAR(Covered().y, 1080, 0.1);
    // The picture keeps its 16 to 9 shape and fills the width: 2000 * 9 / 16 = 1125, of which 225
    // lie beyond the screen's 900.
    Global<Engine::Screen>().Set(2000, 900, 420, {});
    Frame();
    EXPECT_NEAR(Covered().x, 2000, 0.1);
    EXPECT_NEAR(Covered().y, 1125, 0.1);  // the rest lies outside

    reality().SetOpened(false);
    EXPECT_EQ(sky->Clear(), Engine::ClearMode::Color);
    EXPECT_EQ(alerts, 0);
}

TEST_F(RealityPlaneTest, TellsThatNoCameraCanBeUsed) {
    Phone().answers.permission = Engine::PermissionAnswer::Denied;
    EXPECT_EQ(Ask(), "refused");
    EXPECT_EQ(alerts, 1);
    // An attempt to open without permission leaves the plane closed and reports once more.
    reality().SetOpened(true);
    EXPECT_FALSE(reality().Opened());
    EXPECT_EQ(alerts, 2);

    Phone().answers.permission = Engine::PermissionAnswer::Granted;
    // Permission alone is not enough: a phone with only a front camera counts as having none to
    // use.
    Phone().answers.cameras = {{"Front camera", true, 60}};
    reality().SetOpened(true);
    EXPECT_FALSE(reality().Opened());
    EXPECT_EQ(alerts, 3);
    EXPECT_EQ(sky->Clear(), Engine::ClearMode::Color);
}

}  // namespace
}  // namespace Tovu
