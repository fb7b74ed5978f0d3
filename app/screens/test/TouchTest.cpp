/*
 * Plays random touches on the whole application until the time is up, and stops at the first
 * command that fails or logs an error. The touches are lines of script text, run by the fixture's
 * Do.
 */
#include <fmt/format.h>

#include <cstdlib>
#include <random>

#include "app/screens/test/ApplicationFixture.h"
#include "engine/render/test/RenderFixture.h"

// A child plays with the phone. QUENVAR_MINUTES says how long.
namespace Tovu::Quenvar {
namespace {

class TouchTest : public ApplicationTest {
protected:
    std::string AnyTouch() {
        // Of twelve equal chances, one each goes to the key, the text and the pinch, three to a
        // drag and six to a tap.
        switch (Any(12)) {
            case 0:
                return "key Escape\nwait 0.5";
            case 1:
                return fmt::format("text {}", Any(100));
            case 2:
                return fmt::format("pinch {} {} {} {} 0.2", Place(), Place(), Place(), Place());
            case 3:
            case 4:
            case 5:
                return fmt::format("drag {} {} {}", Place(), Place(), 0.1 * Any(6));
            default:
                return fmt::format("tap {}\nwait {}", Place(), 0.2 * Any(4));
        }
    }

private:
    int Any(int count) { return std::uniform_int_distribution(0, count - 1)(random_); }
    std::string Place() { return fmt::format("{},{}", Any(360), Any(780)); }

    // The fixed seed makes the touches come in the same order on a repeated run.
    std::mt19937 random_{3};
};

TEST_F(TouchTest, NothingBreaks) {
    const char* wish = std::getenv("QUENVAR_MINUTES");
    // One minute without the variable. Text that is no number gives 0, and then no touch is made.
    const int minutes = wish ? std::atoi(wish) : 1;
    Engine::RenderTest::TestWindow();
    GoToReykjavik();
    const double end = Global<Engine::Clock>().RunningTime() + 60 * minutes;
    while (Global<Engine::Clock>().RunningTime() < end) {
        const std::string touch = AnyTouch();
        ASSERT_EQ(Do(touch), "") << touch;
        // Checked after each touch, so that the message names the one that caused the error.
        ASSERT_EQ(log_.Errors(), Texts()) << touch;
    }
}

}  // namespace
}  // namespace Tovu::Quenvar
