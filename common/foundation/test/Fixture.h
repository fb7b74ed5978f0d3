#pragma once

#include <gtest/gtest.h>

#include "common/foundation/test/LogCapture.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/files/Folders.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace Tovu {

// A process of its own for each test: an empty data folder, a phone, and frames to turn by hand.
class ServicesTest : public testing::Test {
protected:
    ServicesTest() { Reset(); }
    ~ServicesTest() override { Engine::ResetGlobals(); }

    // Starts anew with the data that is there.
    void Reset() {
        Engine::ResetGlobals();
        Engine::Global<Engine::Folders>().KeepAllIn(data_.Path());
    }

    static void Frame() { Engine::RunFrames(1); }
    template <class Condition>
    static bool WaitFor(Condition condition) {
        return Engine::WaitFor(condition);
    }

    static Engine::SimulatedDevice& Phone() { return Engine::Global<Engine::SimulatedDevice>(); }

    // What the application asked a part of the device to do: the arguments of each call, joined by "|".
    static std::vector<std::string> Asked(std::string_view call) {
        std::vector<std::string> found;
        for (const auto& [name, arguments] : Phone().Calls()) {
            if (name != call) continue;
            std::string text;
            for (const std::string& argument : arguments) text += (text.empty() ? "" : "|") + argument;
            found.push_back(text);
        }
        return found;
    }

    Engine::TemporaryFolder data_;
    LogCapture log_;
};

using Texts = std::vector<std::string>;

}  // namespace Tovu
