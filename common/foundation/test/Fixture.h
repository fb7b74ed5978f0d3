#pragma once

#include <gtest/gtest.h>

#include "common/foundation/test/LogCapture.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/Scene.h"

namespace Tovu {

// A process of its own for each test, with a frame to turn by hand.
class ServicesTest : public testing::Test {
protected:
    ServicesTest() { Engine::ResetGlobals(); }
    ~ServicesTest() override { Engine::ResetGlobals(); }

    static void Frame() {
        Engine::Global<Engine::Clock>().NextFrame();
        auto& scene = Engine::Global<Engine::Scene>();
        scene.BeginFrame();
        scene.Update();
        scene.EndFrame();
    }

    LogCapture log_;
};

}  // namespace Tovu
