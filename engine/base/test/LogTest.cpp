/*
 * Checks the two promises of RemoveListener: it waits for a call on another thread, and it does
 * not block when the listener itself calls it.
 */
#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <atomic>
#include <future>
#include <thread>

namespace Engine {
namespace {

TEST(Log, ARemovedListenerIsInNoCallAnyMore) {
    std::promise<void> began;
    std::atomic<bool> isInside = false;
    const int listener = Log::AddListener([&](const Log::Line&) {
        isInside = true;
        began.set_value();
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        isInside = false;
    });
    // Declared after the promise and the flag, so it is joined before they go away.
    const std::jthread other([] { Log::Info("slow"); });
    // The listener is inside its call now, and its sleep keeps it there while the removal begins.
    began.get_future().wait();
    Log::RemoveListener(listener);
    EXPECT_FALSE(isInside);
    Log::Info("nobody hears this");
}

TEST(Log, AListenerMayRemoveItself) {
    int calls = 0;
    int listener = 0;
    listener = Log::AddListener([&](const Log::Line&) {
        ++calls;
        Log::RemoveListener(listener);
    });
    Log::Info("first");
    Log::Info("second");
    EXPECT_EQ(calls, 1);
}

}  // namespace
}  // namespace Engine
