/*
 * Checks how the shown time follows the device clock or stands at a set date, and when changes are
 * announced. The fixture writes time and day events into one list in the order they arrive, and
 * tests compare it after setting dates or places and running frames. Setting a date is expected to
 * raise its time event at once, while day events and the limits wait for the next frame.
 */
#include "app/core/test/CoreFixture.h"

namespace Tovu::Quenvar {
namespace {

constexpr double kNoon = 2461213;               // 2026-06-21 12:00 UTC
constexpr double kMidnight = kNoon + 5.0 / 24;  // the one after it, at the first place
constexpr double kFrame = 0.5 / 86400;

class TimeProviderTest : public CoreTest {
protected:
    struct Raised {
        char event;
        double jd;
    };

    TimeProviderTest() {
        time_ = Time().TimeChanged.Subscribe([this](double jd) { raised_.push_back({'t', jd}); });
        day_ = Time().DayChanged.Subscribe([this](double jd) { raised_.push_back({'d', jd}); });
    }

    // And forgets what was raised.
    void ExpectRaised(const std::vector<Raised>& expected) {
        // A wrong count leaves this function before the list is cleared, but the test goes on, so
        // its later checks would still see these events.
        ASSERT_EQ(raised_.size(), expected.size());
        for (std::size_t i = 0; i < expected.size(); ++i) {
            EXPECT_EQ(raised_[i].event, expected[i].event);
            // 1e-8 of a day is less than a millisecond. Doubles near 2461213 lie about 5e-10
            // apart, so sums of frames cannot be expected to match exactly.
            EXPECT_NEAR(raised_[i].jd, expected[i].jd, 1e-8);
        }
        raised_.clear();
    }

    std::vector<Raised> raised_;
    Engine::Subscription time_;
    Engine::Subscription day_;
};

TEST_F(TimeProviderTest, FollowsTheDeviceUntilADateIsSet) {
    Frame();
    Frame();
    ExpectRaised({{'t', kNoon + kFrame}, {'t', kNoon + 2 * kFrame}});

    Time().SetJd(kNoon + kFrame);  // less than a second away
    Frame();
    ExpectRaised({});
    EXPECT_FALSE(Time().Now());
    EXPECT_EQ(Time().Jd(), kNoon + kFrame);
    EXPECT_NEAR(Time().NowJd(), kNoon + 3 * kFrame, 1e-8);

    Time().SetNow(true);
    Time().SetNow(true);
    ExpectRaised({{'t', kNoon + 3 * kFrame}});
    Time().SetNow(false);
    Frame();
    EXPECT_NEAR(Time().Jd(), kNoon + 3 * kFrame, 1e-8) << "it stands still";
}

TEST_F(TimeProviderTest, ANewDayComesWithTheNextFrame) {
    Time().SetJd(kMidnight + 0.1);
    raised_.clear();
    Frame();
    ExpectRaised({{'d', kMidnight}});

    Time().SetJd(kMidnight - 0.1);
    ExpectRaised({{'t', kMidnight - 0.1}});
    Frame();
    ExpectRaised({{'d', kMidnight - 1}});

    // The days of another time zone begin at other moments.
    Place().SetCurrentLocation({-22.9, -43.2, 5});
    ExpectRaised({});
    Frame();
    // The shown moment is still kMidnight - 0.1, which is 14:36 UTC. Three hours behind UTC its
    // day began at 03:00 UTC, nine hours before noon.
    ExpectRaised({{'d', kNoon - 9.0 / 24}});
}

TEST_F(TimeProviderTest, AnotherDayOrPlaceShowsOnceAFrame) {
    int shown = 0;
    const auto token = Time().ShownDayChanged.Subscribe([&] { ++shown; });
    // Runs two frames, so that an announcement repeated in the second one is counted too.
    const auto shownInNextFrames = [&] {
        Frame();
        Frame();
        return std::exchange(shown, 0);
    };
    const auto first = Place().CurrentLocation();
    EXPECT_EQ(shownInNextFrames(), 0);
    Time().SetJd(kMidnight + 0.1);
    EXPECT_EQ(shownInNextFrames(), 1);
    for (const double latitude : {10, 20, 30})
        Place().SetCurrentLocation({latitude, -43.2, 5});  // and another midnight
    EXPECT_EQ(shownInNextFrames(), 1);
    Place().SetCurrentLocation({31, -43.2, 5});  // the same midnight
    EXPECT_EQ(shownInNextFrames(), 1);
    Place().SetCurrentLocation(first);
    Place().SetCurrentLocation({31, -43.2, 5});
    // The place leaves and returns between two frames. What counts is the difference from one
    // frame to the next, not the number of changes.
    EXPECT_EQ(shownInNextFrames(), 0);
}

TEST_F(TimeProviderTest, AListenerMaySetAnotherDate) {
    const auto token = Time().TimeChanged.Subscribe([](double) { Time().SetJd(kNoon + 2); });
    Time().SetJd(kNoon + 1);
    EXPECT_EQ(Time().Jd(), kNoon + 2);
}

TEST_F(TimeProviderTest, LimitsTakeHoldInTheNextFrame) {
    Time().SetNow(false);
    raised_.clear();
    Time().SetJd(4e6);
    ExpectRaised({{'t', 4e6}});
    Frame();
    ASSERT_EQ(raised_.size(), 2u);
    // The date beyond the limit was announced as it came; the frame then pulls it back to exactly
    // ToJd.
    EXPECT_EQ(raised_[0].jd, Sky::TimeManager::ToJd);
}

}  // namespace
}  // namespace Tovu::Quenvar
