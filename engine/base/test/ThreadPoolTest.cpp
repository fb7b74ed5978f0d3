/*
 * Checks that works run side by side, that one that throws does no harm to the next, and that the
 * pool's end waits for running work. Promises fix the order of the steps between threads; the
 * short sleeps give a missing wait time to show.
 */
#include "engine/base/ThreadPool.h"

#include <gtest/gtest.h>

#include <atomic>
#include <future>

#include "engine/base/Global.h"
#include "engine/base/Log.h"

namespace Engine {
namespace {

TEST(ThreadPoolTest, WorksThatWaitForEachOtherRunAtTheSameTime) {
    ThreadPool pool;
    std::promise<int> first;
    std::promise<int> second;
    // Holds its thread until the second work has run, so this would hang with a single thread. The
    // pool allows at least two on every machine.
    pool.Run([&] { second.set_value(first.get_future().get() + 1); });
    pool.Run([&] { first.set_value(1); });
    EXPECT_EQ(second.get_future().get(), 2);
}

TEST(ThreadPoolTest, SurvivesAFailingWorkAndWaitsForTheRunningOne) {
    Log::SetEcho(false);
    std::atomic<bool> finished = false;
    {
        std::promise<void> started;
        std::promise<void> looked;
        // Declared after the promises, so its destructor joins the threads while these still
        // exist.
        ThreadPool pool;
        EXPECT_FALSE(pool.IsBusy());
        pool.Run([] { throw std::runtime_error("broken"); });
        pool.Run([&] {
            started.set_value();
            // Keeps the work running until IsBusy has been checked.
            looked.get_future().wait();
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            finished = true;
        });
        started.get_future().wait();
        EXPECT_TRUE(pool.IsBusy());
        looked.set_value();
    }
    Log::SetEcho(true);
    EXPECT_TRUE(finished);
}

std::atomic<bool> tableIsGone;
struct Table {
    ~Table() { tableIsGone = true; }
};

TEST(ThreadPoolTest, TheEndWaitsForWorksBeforeItTakesAwayWhatTheyUse) {
    std::promise<void> started;
    bool kept = false;
    tableIsGone = false;
    Global<ThreadPool>().Run([&] {
        // Makes the table from within the work, so it is younger than the pool that must
        // nevertheless finish first.
        Global<Table>();
        started.set_value();
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        kept = !tableIsGone;
    });
    started.get_future().wait();
    // The work is still asleep here; a table destroyed before it wakes would leave kept false.
    ResetGlobals();
    EXPECT_TRUE(kept);
    EXPECT_TRUE(tableIsGone);
}

}  // namespace
}  // namespace Engine
