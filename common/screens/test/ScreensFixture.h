#pragma once

#include "common/interface/test/InterfaceFixture.h"
#include "engine/files/Folders.h"

namespace Tovu::Interface {

// A phone of 360 x 780 points, with the texts, styles and pictures that ship.
class ScreensTest : public InterfaceTest {
protected:
    void SetUp() override {
        InterfaceTest::SetUp();
        Engine::Global<Engine::Folders>().SetBuiltInResources(Engine::Folders::Shipped());
        Engine::Global<Engine::Folders>().SetReadOnlyData(Engine::Folders::Shipped());
        Engine::Global<Engine::Screen>().Set(360, 780, 160, {});
    }
};

}  // namespace Tovu::Interface
