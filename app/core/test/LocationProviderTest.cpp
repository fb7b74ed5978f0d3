/*
 * Sets places through Place(), restarts the services and compares what comes back, so that
 * storing, restoring, finding a time zone and following the device are checked from end to end.
 * Coordinates pass through the preferences as floats, while the name of a known city comes from
 * the cities database when the services start. The fixture subscribes once, in its constructor,
 * and changes_ gathers the latitude of each place announced. The tests that read changes_ do not
 * restart the services.
 */
#include "app/core/test/CoreFixture.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/place/LocationManager.h"
#include "engine/files/Preferences.h"
#include "sky/catalog/places/LocationsDB.h"

namespace Tovu::Quenvar {
namespace {

using Engine::Global;
using LocationService::Location;
using LocationService::LocationManager;

constexpr int kMunich = 2867714;

class LocationProviderTest : public CoreTest {
protected:
    LocationProviderTest() { Listen(); }

    void Listen() {
        token_ = Place().CurrentLocationChanged.Subscribe(
            [this](const Location& location) { changes_.push_back(location.Latitude); });
    }

    std::vector<double> changes_;
    Engine::Subscription token_;
};

TEST_F(LocationProviderTest, ACityComesBackInTheLanguageOfTheDay) {
    Place().SetCurrentLocation(Global<Sky::LocationsDB>().GetLocation(kMunich).value());
    Restart();
    EXPECT_EQ(Place().CurrentLocation().Name, "Munich");
    // The place is not set again after this, so the new name can only come from a fresh look into
    // the database during the restart, not from a stored text.
    Localization::SetActiveLanguage("it");
    Restart();
    EXPECT_EQ(Place().CurrentLocation().Name, "Monaco di Baviera");
    EXPECT_EQ(Place().TimeZone().ToString(), "Europe/Berlin");
}

TEST_F(LocationProviderTest, APlaceByHandComesBackAsItWasStored) {
    EXPECT_EQ(Place().CurrentLocation(), Location(55, 83, 150, Location::Type::Default));
    Restart();
    EXPECT_EQ(Place().CurrentLocation().type, Location::Type::Default);

    Place().SetCurrentLocation({-22.9027777778, -43.2075, 5});
    Restart();
    const Location& rio = Place().CurrentLocation();
    EXPECT_EQ(rio.type, Location::Type::User);
    // Compared as floats, since the stored coordinate has lost the digits that only a double
    // holds.
    EXPECT_FLOAT_EQ(rio.Latitude, -22.9027777778f);
    EXPECT_EQ(Place().TimeZone().ToString(), "America/Sao_Paulo");

    const Location lordHowe(-31.55, 159.08, 10);
    Place().SetCurrentLocation(lordHowe);
    Restart();
    EXPECT_EQ(Place().CurrentLocation(), lordHowe);

    // 13 minutes are 0.2167 degrees. A float near 151 has steps of about 0.05 seconds of arc, so
    // the text has to round: cutting could show 12' 59''.
    Place().SetCurrentLocation({-33.85, Location::DegToDec(151, 13, 0), 10});
    Restart();
    EXPECT_EQ(Place().CurrentLocation().ToString(true), "33° 51' 00''S 151° 13' 00''E");

    Global<Engine::Preferences>().SetFloat("Location.Altitude", std::nanf(""));
    Restart();
    EXPECT_EQ(Place().CurrentLocation().Altitude, 0);

    auto& preferences = Global<Engine::Preferences>();
    // No latitude lies beyond 90, and one bad number discards the whole stored place: the
    // longitude that is still valid is not kept either.
    preferences.SetFloat("Location.Latitude", 100.5f);
    Restart();
    EXPECT_EQ(Place().CurrentLocation(), Location());
}

TEST_F(LocationProviderTest, AChosenCityOutlivesAStartWithoutTheListOfCities) {
    Place().SetCurrentLocation(Global<Sky::LocationsDB>().GetLocation(kMunich).value());
    Reset();
    // Has to stand between Reset and Start, because the city is looked up during the start. That
    // start must leave the stored choice as it is, or the name could not return below.
    Global<Sky::LocationsDB>() = Sky::LocationsDB(data_.Path());  // a folder is no database
    Start();
    EXPECT_EQ(Place().CurrentLocation().Name, "");
    EXPECT_NEAR(Place().CurrentLocation().Latitude, 48.1, 0.1);
    Restart();
    EXPECT_EQ(Place().CurrentLocation().Name, "Munich");
}

TEST_F(LocationProviderTest, TheSamePlaceAgainChangesNothing) {
    const Location rio(-22.9, -43.2, 5);
    Place().SetCurrentLocation(rio);
    // A mark in the store: if setting the same place wrote again, the 1 would be replaced by
    // -22.9.
    Global<Engine::Preferences>().SetFloat("Location.Latitude", 1);
    Place().SetCurrentLocation(rio);
    EXPECT_EQ(changes_, std::vector{-22.9});
    EXPECT_EQ(Global<Engine::Preferences>().GetFloat("Location.Latitude"), 1);
}

TEST_F(LocationProviderTest, FindsATimeZoneOrTakesUtc) {
    const auto zoneAt = [](const Location& location) {
        Place().SetCurrentLocation(location);
        return Place().TimeZone().ToString();
    };
    // A city on the border keeps the zone of its people; one that names an unknown zone takes that of the map.
    EXPECT_EQ(zoneAt({1, "", "", "Europe/Rome", "", 48.1, 11.6, 0}), "Europe/Rome");
    EXPECT_EQ(zoneAt({2, "", "", "Europe/Atlantis", "", 48.1, 11.6, 0}), "Europe/Berlin");
    // For a place of the user the given zone is ignored and the coordinates decide.
    EXPECT_EQ(zoneAt({48.1, 11.6, 0, "Europe/Rome", Location::Type::User}), "Europe/Berlin");
    EXPECT_EQ(zoneAt({std::nan(""), 11.6, 0}), "UTC");
}

TEST_F(LocationProviderTest, FollowsTheDeviceWhileThePersonWantsIt) {
    Phone().answers.place = {48.1, 11.5, 520};
    LocationManager::Instance()->RequestLocation(true);
    const auto move = [](double latitude) {
        Phone().answers.place.latitude = latitude;
        LocationManager::Instance()->RequestLocation(false);
        for (int i = 0; i < 3; ++i) Frame();
    };
    move(48.2);
    // The current place is still the default one, so a fix from the device does not replace it.
    EXPECT_EQ(changes_, std::vector<double>{});

    Place().SetCurrentLocation(*LocationManager::Instance()->CurrentLocation());
    move(48.3);
    EXPECT_EQ(changes_, (std::vector{48.2, 48.3}));
    // Distance counts from the last announced place, not from the last fix. 48.3008 is 89 metres
    // from 48.3 and stays silent, 48.3012 is 133 metres away and is announced.
    for (const double latitude : {48.3004, 48.3008, 48.3012}) move(latitude);  // 44 metres each
    EXPECT_EQ(changes_, (std::vector{48.2, 48.3, 48.3012}));
    move(48.3014);
    EXPECT_EQ(changes_.size(), 3u);
    // A step of 22 metres raises no event, yet the current place is already the new one.
    EXPECT_EQ(Place().CurrentLocation().Latitude, 48.3014);

    Place().SetCurrentLocation({-22.9, -43.2, 5});
    move(48.4);
    EXPECT_EQ(changes_.back(), -22.9);

    // A fix that came while nobody listened counts too.
    Place().SetCurrentLocation({Location::Type::GPS, {0, 0, 0}});
    // The first round announces the waiting 48.4; the second must not announce it again.
    for (int i = 0; i < 2; ++i) {
        Place().Object().SetActive(false);
        Place().Object().SetActive(true);
    }
    EXPECT_EQ(changes_, (std::vector{48.2, 48.3, 48.3012, -22.9, 0.0, 48.4}));
}

}  // namespace
}  // namespace Tovu::Quenvar
