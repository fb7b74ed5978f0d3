/*
 * Checks that work posted from any thread runs on the thread that turns the frames, in the next
 * frame. Each test creates the Dispatcher with Instance(), posts with Add and calls Frame to let
 * the work run. The last test posts without a Dispatcher.
 */
#include "common/foundation/startup/Dispatcher.h"

#include <algorithm>
#include <array>

#include "common/foundation/test/Fixture.h"

namespace Tovu {
namespace {

class DispatcherTest : public ServicesTest {};

TEST_F(DispatcherTest, RunsTheWorkOfAllThreadsInOneFrameAndEachThreadsInItsOrder) {
    constexpr int kThreads = 4;
    constexpr int kPosts = 1000;
    Dispatcher::Instance();
    std::array<std::vector<int>, kThreads> seen;
    {
        // The threads are joined at the end of this block, so all posts are in before the frame,
        // and the lists are then touched by one thread alone.
        std::vector<std::jthread> threads;
        for (int t = 0; t < kThreads; ++t) {
            threads.emplace_back([&list = seen[t]] {
                for (int i = 0; i < kPosts; ++i) Dispatcher::Add([&list, i] { list.push_back(i); });
            });
        }
    }
    for (const auto& list : seen) EXPECT_TRUE(list.empty());
    Frame();
    for (const auto& list : seen) {
        ASSERT_EQ(list.size(), static_cast<std::size_t>(kPosts));
        EXPECT_TRUE(std::ranges::is_sorted(list));
    }
}

TEST_F(DispatcherTest, WhatAnActionPostsWaitsForTheNextFrame) {
    Dispatcher::Instance();
    int runs = 0;
    Dispatcher::Add([&] { Dispatcher::Add([&] { ++runs; }); });
    Frame();
    EXPECT_EQ(runs, 0);
    Frame();
    EXPECT_EQ(runs, 1);
}

TEST_F(DispatcherTest, AFailingActionDoesNotTakeTheOthersWithIt) {
    Dispatcher::Instance();
    bool ran = false;
    Dispatcher::Add([] { throw std::runtime_error("broken"); });
    Dispatcher::Add([&] { ran = true; });
    Frame();
    EXPECT_TRUE(ran);
    EXPECT_EQ(log_.Errors(), std::vector<std::string>{"Dispatcher.Run: broken"});
}

Engine::Routine CountFrames(int* count) {
    while (true) {
        // Counts before it first waits, so the frame that starts the routine already gives 1. The
        // counter must outlive the routine.
        ++*count;
        co_await Engine::NextFrame{};
    }
}

TEST_F(DispatcherTest, StartsRoutinesOfOtherThreads) {
    Dispatcher::Instance();
    int count = 0;
    std::jthread([&] { Dispatcher::Add(CountFrames(&count)); }).join();
    EXPECT_EQ(count, 0);
    Frame();
    EXPECT_EQ(count, 1);
    Frame();
    Frame();
    EXPECT_EQ(count, 3);
}

TEST_F(DispatcherTest, WithoutADispatcherWorkIsLost) {
    bool ran = false;
    Dispatcher::Add([&] { ran = true; });
    EXPECT_EQ(log_.Errors().size(), 1u);
    Dispatcher::Instance();
    Frame();
    // A Dispatcher made later doesn't catch up on work posted before it.
    EXPECT_FALSE(ran);

    Dispatcher::Instance()->Object().Destroy();
    Dispatcher::Add([&] { ran = true; });
    Frame();
    EXPECT_FALSE(ran);
    // After the Dispatcher has been destroyed, posts are dropped without a further error.
    EXPECT_EQ(log_.Errors().size(), 1u);
}

}  // namespace
}  // namespace Tovu
