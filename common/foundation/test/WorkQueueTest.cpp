/*
 * Takes two kinds of work queue through ordering, cancellation, failure and shutdown. In the first
 * group a work ends when its completion is called, and the next one starts in a later Frame(). The
 * fixture notes names in started_ as works start and keeps the newest completion in complete_, so
 * a test decides when a work ends. In the second group works run on another thread, and promises
 * hold them at known points, so that the outcome does not depend on timing.
 */
#include <future>

#include "common/foundation/startup/AsyncWorkQueue.h"
#include "common/foundation/startup/BackgroundWorkQueue.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"

namespace Tovu {
namespace {

class AsyncWorkQueueTest : public ServicesTest {
protected:
    AsyncWorkQueueTest() { Dispatcher::Instance(); }

    std::shared_ptr<ICancelable> Enqueue(const std::string& name) {
        return queue_.EnqueueWork([this, name](AsyncWorkQueue::Completion completion) {
            started_ += name;
            complete_ = std::move(completion);
        });
    }

    AsyncWorkQueue queue_;
    std::string started_;
    AsyncWorkQueue::Completion complete_;
};

TEST_F(AsyncWorkQueueTest, StartsTheNextWorkWhenTheDispatcherBringsTheCompletion) {
    Enqueue("a");
    Enqueue("b");
    Enqueue("c");
    EXPECT_EQ(started_, "a");
    // The copy is needed because the start of "b" overwrites complete_. Called twice before the
    // frame and once after it, it may move the queue on by one work only.
    const auto completeA = complete_;
    completeA();
    completeA();
    EXPECT_EQ(started_, "a");
    Frame();
    EXPECT_EQ(started_, "ab");
    completeA();
    Frame();
    EXPECT_EQ(started_, "ab");
    // A completion may come from another thread; join() ensures that it has come before the frame.
    std::jthread(complete_).join();
    Frame();
    EXPECT_EQ(started_, "abc");
    EXPECT_TRUE(queue_.IsProcessing());
    complete_();
    Frame();
    EXPECT_FALSE(queue_.IsProcessing());
}

TEST_F(AsyncWorkQueueTest, SkipsWhatWasCalledOffAndWhatCannotStart) {
    Enqueue("a");
    const auto b = Enqueue("b");
    queue_.EnqueueWork([](const AsyncWorkQueue::Completion&) { throw std::runtime_error("no disk"); });
    Enqueue("d");
    b->Cancel();
    complete_();
    Frame();
    EXPECT_EQ(started_, "ad");
    EXPECT_EQ(log_.Errors(), std::vector<std::string>{"AsyncWorkQueue.ProcessNextWork: action crash: no disk"});
}

TEST_F(AsyncWorkQueueTest, AWorkThatEnqueuesDuringItsStartStaysAlone) {
    AsyncWorkQueue::Completion completeOuter;
    queue_.EnqueueWork([&](AsyncWorkQueue::Completion completion) {
        completeOuter = std::move(completion);
        Enqueue("inner");
    });
    // "inner" was queued while the outer work was still inside its start function, so it has to
    // wait for completeOuter.
    EXPECT_EQ(started_, "");
    completeOuter();
    Frame();
    EXPECT_EQ(started_, "inner");
}

TEST_F(AsyncWorkQueueTest, ALateCompletionFindsNoQueue) {
    AsyncWorkQueue::Completion late;
    {
        AsyncWorkQueue queue;
        queue.EnqueueWork([&](AsyncWorkQueue::Completion completion) { late = std::move(completion); });
    }
    late();
    Frame();
    EXPECT_TRUE(log_.Errors().empty());
}

class BackgroundWorkQueueTest : public ServicesTest {};

TEST_F(BackgroundWorkQueueTest, RunsOneAfterAnotherOffTheMainThread) {
    BackgroundWorkQueue queue;
    std::promise<void> gate;
    std::string order;  // only safe because no two works run together
    std::thread::id thread;
    queue.EnqueueWork([&] {
        // Holds the first work until "b" has been called off; otherwise "b" could already have
        // run.
        gate.get_future().wait();
        thread = std::this_thread::get_id();
        order += "a";
        throw std::runtime_error("broken");
    });
    const auto canceled = queue.EnqueueWork([&] { order += "b"; });
    std::promise<void> last;
    queue.EnqueueWork([&] {
        order += "c";
        last.set_value();
    });
    EXPECT_TRUE(queue.IsProcessing());
    canceled->Cancel();
    gate.set_value();
    // The last work follows the others, so once it has ended, order and thread can be read here
    // without a race.
    last.get_future().wait();
    EXPECT_EQ(order, "ac");
    EXPECT_NE(thread, std::this_thread::get_id());
    EXPECT_EQ(log_.Errors(), std::vector<std::string>{"BackgroundWorkQueue: Exception in work: broken"});
}

TEST_F(BackgroundWorkQueueTest, ClearLetsTheRunningWorkEnd) {
    BackgroundWorkQueue queue;
    std::promise<void> started;
    std::promise<void> gate;
    std::promise<void> last;
    std::string order;
    queue.EnqueueWork([&] {
        started.set_value();
        gate.get_future().wait();
        order += "a";
    });
    queue.EnqueueWork([&] { order += "b"; });
    // Clear() must meet "a" running and "b" still waiting, so the test first waits for "a" to
    // start.
    started.get_future().wait();
    queue.Clear();
    queue.EnqueueWork([&] {
        order += "c";
        last.set_value();
    });
    gate.set_value();
    last.get_future().wait();
    EXPECT_EQ(order, "ac");
}

}  // namespace
}  // namespace Tovu
