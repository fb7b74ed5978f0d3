/*
 * Prepares a known window, screen, folder and time for tests that build a whole scene and steer it
 * by typed lines. Derived fixtures run this SetUp first and then put their own scene below the
 * scene's root.
 */
#pragma once

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/texts/UtcText.h"
#include "common/interface/test/InterfaceFixture.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/render/Camera.h"
#include "engine/render/Graphics.h"
#include "engine/render/test/RenderFixture.h"

namespace Tovu::Sky {

// A screen for a scene that reads typed lines.
class SkySceneTest : public Interface::InterfaceTest {
protected:
    void SetUp() override {
        Engine::RenderTest::TestWindow();
        InterfaceTest::SetUp();
        // The interface test brings a root of its own; the scenes under test build theirs.
        root->Object().Destroy();
        Engine::Global<Engine::Folders>().KeepAllIn(folder_.Path());
        Engine::Global<Engine::Screen>().Set(720, 1280, 320, {});
        // A fixed start, so that the places of the bodies don't depend on the day of the run.
        Engine::Global<Engine::Clock>().SetUtc(*UtcText::Parse("2026-08-20T12:00Z"));
        Dispatcher::Instance();
    }
    // And as many frames as its effect takes.
    static void Type(const char* line, int frames = 70) {
        // Return is held for one frame and then let go, so that the scene sees the key go down and
        // the next line can press it again. With frames = 1 a line takes two frames in all.
        auto& input = Engine::Global<Engine::Input>();
        input.Type(line);
        input.PressKey(Engine::Key::Return);
        Frame();
        input.ReleaseKey(Engine::Key::Return);
        Frame(frames);
    }
    // As it reaches the film.
    static Engine::Image Light(Engine::Camera& camera) {
        auto& graphics = Engine::Global<Engine::Graphics>();
        graphics.Draw(camera);
        // Pixels are read from the current target, so the camera's is set for the reading and
        // taken back afterwards.
        graphics.SetTarget(camera.Target());
        Engine::Image light = graphics.ReadPixels();
        graphics.SetTarget(nullptr);
        return light;
    }

private:
    // A member, so that the path given to Folders stays in place for the whole test.
    Engine::TemporaryFolder folder_;
};

}  // namespace Tovu::Sky
