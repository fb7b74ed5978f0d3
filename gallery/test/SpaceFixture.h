/*
 * Adds the space scene to the sky fixture and keeps a pointer to its Space, through which the
 * tests reach the viewer, the flight, the time and the names.
 */
#pragma once

#include "gallery/space/Space.h"
#include "gallery/space/SpaceScene.h"
#include "gallery/test/SkySceneFixture.h"

namespace Tovu::Sky {

// The scene "gallery/space".
class SpaceTest : public SkySceneTest {
protected:
    void SetUp() override {
        SkySceneTest::SetUp();
        auto& scene = Engine::Global<Engine::Scene>().Root().Instantiate(BuildSpaceScene, "Space");
        space = scene.Find("Sky")->Get<Space>();
        Frame(2);
    }

    // Belongs to the scene; null until SetUp has run.
    Space* space = nullptr;
};

}  // namespace Tovu::Sky
