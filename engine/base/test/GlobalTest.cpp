/*
 * Checks that globals can be made on two threads at once.
 */
#include "engine/base/Global.h"

#include <gtest/gtest.h>

#include <future>

namespace Engine {
namespace {

struct Answer {
    int value = 42;
};

struct Question {
    // Making a Question waits for another thread to make an Answer, so one lock held during both
    // would hang here.
    int answer = std::async(std::launch::async, [] { return Global<Answer>().value; }).get();
};

TEST(GlobalTest, WhileOneIsMadeAnotherThreadMayMakeAnother) {
    EXPECT_EQ(Global<Question>().answer, 42);
    ResetGlobals();
}

}  // namespace
}  // namespace Engine
