#pragma once

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <functional>
#include <string>

#include "engine/base/Global.h"
#include "engine/files/Folders.h"

namespace Tovu {

// Runs a part of a test in a process of its own, from a fresh start to a clean end, with its data in this folder.
inline void RunProcess(const std::string& dataFolder, const std::function<void()>& run) {
    const pid_t process = fork();
    ASSERT_GE(process, 0);
    if (process == 0) {
        Engine::ResetGlobals();
        Engine::Global<Engine::Folders>().KeepAllIn(dataFolder);
        run();
        Engine::ResetGlobals();
        _exit(testing::Test::HasFailure() ? 1 : 0);
    }
    int status = 0;
    waitpid(process, &status, 0);
    EXPECT_EQ(status, 0);
}

}  // namespace Tovu
