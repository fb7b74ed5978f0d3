#pragma once

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <functional>
#include <memory>
#include <thread>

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

// Ends a process that does this work over and over, 200 times and each time at another moment between one beginning and
// the next, and looks at what it has left. The works of all processes are numbered.
inline void KillAtAnyMoment(const std::function<void(int number)>& work, const std::function<void()>& check) {
    using Clock = std::chrono::steady_clock;
    constexpr int kRounds = 200;
    const auto shared = std::unique_ptr<void, void (*)(void*)>(
        mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0),
        [](void* memory) { munmap(memory, sizeof(std::atomic<int>)); });
    auto& number = *new (shared.get()) std::atomic<int>(0);
    const auto waitFor = [&](int count) {
        while (number < count) usleep(100);
        return Clock::now();
    };
    Clock::duration cycle{};
    for (int round = 0; round < kRounds; ++round) {
        Engine::ResetGlobals();  // a child process has no threads
        const int before = number;
        const pid_t process = fork();
        ASSERT_GE(process, 0);
        if (process == 0) {
            while (true) work(++number);
        }
        const auto begin = waitFor(before + 2);  // the first one has more to prepare
        if (round == 0) cycle = waitFor(before + 3) - begin;
        std::this_thread::sleep_until(begin + cycle * round / kRounds);
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        check();
        if (testing::Test::HasFailure()) return;
    }
}

}  // namespace Tovu
