/*
 * Drives the location manager frame by frame against a simulated phone and checks which events
 * come out, and in which order. The fixture turns start, stop, error and position events into
 * strings in one list, so a test can compare the whole sequence at once. A test sets the phone's
 * answers first, then calls RequestLocation(), then runs frames, because the permission dialog and
 * the sensor answer only in later frames.
 */
#include "common/services/place/LocationManager.h"

#include <algorithm>
#include <limits>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"

namespace Tovu::LocationService {
namespace {

using Engine::Global;

class LocationManagerTest : public ServicesTest {
protected:
    LocationManagerTest() {
        Dispatcher::Instance();
        LocationManager& manager = Manager();
        tokens_.push_back(manager.OnStarted.Subscribe([this] { events_.push_back("started"); }));
        tokens_.push_back(manager.OnStopped.Subscribe([this] { events_.push_back("stopped"); }));
        tokens_.push_back(manager.OnError.Subscribe([this](const std::string& text) { events_.push_back(text); }));
        // The latitude is cut to a whole number, so 48.1 is listed as "48".
        tokens_.push_back(manager.OnLocationUpdated.Subscribe(
            [this](const Location& location) { events_.push_back(std::to_string(int(location.Latitude))); }));
        Phone().answers.place = {48.1, 11.5, 520};
        // With half a second for each frame, time follows from the number of frames: 120 frames
        // are 60 seconds.
        Global<Engine::Clock>().SetFixedStep(0.5);
    }

    static LocationManager& Manager() { return *LocationManager::Instance(); }
    static void Frames(int count) {
        for (int i = 0; i < count; ++i) Frame();
    }

    Texts events_;
    // Declared after events_ and so destroyed before it, while the list that the handlers write to
    // still exists.
    std::vector<Engine::Subscription> tokens_;
};

TEST_F(LocationManagerTest, AFixTakesTheUserADialogAndTheSensorTwoFrames) {
    // With false the request leads to no event and no permission, even after three frames.
    Manager().RequestLocation(false);
    Frames(3);
    EXPECT_TRUE(events_.empty());
    EXPECT_FALSE(Manager().IsLocationServiceAllowed());

    Manager().RequestLocation(true);
    Frames(5);
    EXPECT_EQ(events_, (Texts{"started", "48", "stopped"}));
    ASSERT_TRUE(Manager().CurrentLocation());
    EXPECT_EQ(Manager().CurrentLocation()->type, Location::Type::GPS);
    EXPECT_EQ(Manager().CurrentLocation()->Altitude, 520);
    EXPECT_FALSE(Manager().IsUpdating());
}

TEST_F(LocationManagerTest, ADeviceMayNotKnowItsHeight) {
    // A height that is not a number has to arrive as 0, because NaN would spread through later
    // sums and equal nothing, not even itself.
    Phone().answers.place.altitude = std::numeric_limits<double>::quiet_NaN();
    Manager().RequestLocation(true);
    Frames(5);
    ASSERT_TRUE(Manager().CurrentLocation());
    EXPECT_EQ(Manager().CurrentLocation()->Altitude, 0);
}

TEST_F(LocationManagerTest, ARefusalIsReportedAndKept) {
    // A cancelled dialog leaves no error and does not count as asked; only the denial further down
    // does both.
    Phone().answers.permission = Engine::PermissionAnswer::Cancelled;
    Manager().RequestLocation(true);
    Frames(3);
    EXPECT_TRUE(events_.empty());
    EXPECT_FALSE(Manager().PermissionWasRequested());
    Phone().answers.permission = Engine::PermissionAnswer::Denied;
    Manager().RequestLocation(true);
    Frames(3);
    EXPECT_EQ(events_, Texts{"User not allowed location service"});
    EXPECT_TRUE(Manager().PermissionWasRequested());
}

TEST_F(LocationManagerTest, OldSystemsHaveNoDialog) {
    Phone().facts.apiLevel = 22;
    Manager().RequestLocation(true);
    // No frame runs before this check, so the error has to come within RequestLocation() itself.
    EXPECT_EQ(events_, Texts{"User not allowed location service"});
    EXPECT_FALSE(Manager().PermissionWasRequested());
}

TEST_F(LocationManagerTest, StartsAgainWhileThePlaceDoesNotSettle) {
    Manager().RequestLocation(true);
    // Runs until "started" and the first position are listed, so that the count below begins with
    // the first fix.
    for (int i = 0; i < 5 && events_.size() < 2; ++i) Frame();
    int frames = 0;
    const auto isTimeOut = [](const std::string& text) { return text == "Can't initialize location: time out"; };
    // The limit of 200 ends the loop if the time out never comes; the check of the count then
    // fails.
    for (; frames < 200 && std::ranges::none_of(events_, isTimeOut); ++frames) {
        Phone().answers.place.latitude += 0.02;  // two kilometres
        Frame();
    }
    EXPECT_NEAR(frames, 120, 2);  // 60 seconds
    // The loop stops in the frame that reports the time out, so the new start has to follow in
    // that same frame.
    EXPECT_EQ(events_.back(), "started");
}

}  // namespace
}  // namespace Tovu::LocationService
