/*
 * Checks what an Event promises while its list of callbacks changes: subscriptions that end,
 * callbacks that add or cancel others during a call, one that throws, and one that destroys the
 * event. Each callback leaves a mark, so the final text or number shows who was called and in
 * which order.
 */
#include "engine/base/Event.h"
#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <optional>
#include <stdexcept>
#include <string>

namespace Engine {
namespace {

TEST(Event, CallsInOrderUntilTheSubscriptionDies) {
    Event<int> event;
    std::string calls;
    Subscription a = event.Subscribe([&](int v) { calls += "a" + std::to_string(v); });
    {
        const Subscription b = event.Subscribe([&](int) { calls += "b"; });
        event(1);
    }
    event(2);
    a = {};
    event(3);
    // "b" is there once because its subscription ended with the block, and nothing follows "a2"
    // because a was emptied before the third call.
    EXPECT_EQ(calls, "a1ba2");
    EXPECT_TRUE(event.Empty());
}

TEST(Event, CallbacksMayChangeTheListWhileItIsRaised) {
    Event<> event;
    std::string calls;
    Subscription late;
    Subscription second;
    const Subscription first = event.Subscribe([&] {
        calls += "1";
        second.Cancel();                                           // not called any more
        if (!late) late = event.Subscribe([&] { calls += "3"; });  // waits for the next time
    });
    second = event.Subscribe([&] { calls += "2"; });
    event();
    EXPECT_EQ(calls, "1");
    event();
    // The first call gave "1", the second adds "1" and "3". The check of late keeps the second
    // call from subscribing again.
    EXPECT_EQ(calls, "113");
}

TEST(Event, SurvivesItsOwnDestructionAndThrowingCallbacks) {
    // The echo belongs to the whole process, so it is switched on again below for the tests that
    // follow.
    Log::SetEcho(false);
    auto event = std::make_unique<Event<>>();
    std::string calls;
    event->Add([&] {
        calls += "1";
        throw std::runtime_error("broken");
    });
    event->Add([&] {
        calls += "2";
        // Destroys the event in the middle of its own call; the third callback must not run after
        // that.
        event.reset();
    });
    event->Add([&] { calls += "3"; });
    (*event)();
    Log::SetEcho(true);
    EXPECT_EQ(calls, "12");
}

TEST(Event, AssignReplacesAll) {
    Event<> event;
    int value = 0;
    event.Add([&] { value += 1; });
    event.Assign([&] { value += 10; });
    event();
    EXPECT_EQ(value, 10);
    event.Assign({});
    EXPECT_TRUE(event.Empty());
}

}  // namespace
}  // namespace Engine
