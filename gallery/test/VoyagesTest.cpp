/*
 * Checks the replay of spacecraft voyages and the paths that it rests on. The first tests compare
 * orbits and positions straight from the catalogue. The others drive the space view as a user
 * does, with typed commands, taps and the back key, and let frames pass in between so that flights
 * and time can follow. Their result is read from three places: space->Voyager(), which is null
 * when no voyage runs, flight.Target() for the body looked at, and time.NowMode() for the clock.
 * SetJd puts the time at or near an arrival where a test needs the end of a voyage.
 */
#include "gallery/space/Voyages.h"

#include <algorithm>

#include "astronomy/mechanics/time/AstroConstants.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/SpriteText.h"
#include "gallery/guide/CatalogueMissions.h"
#include "gallery/space/SpaceBodies.h"
#include "gallery/space/SpaceStand.h"
#include "gallery/test/SpaceFixture.h"
#include "sky/catalog/objects/SkyObjectsDB.h"

namespace Tovu::Sky {
namespace {

using MathLib::Vector3D;

class VoyagesTest : public SpaceTest {
protected:
    // The name has to exist, as the result of the search is dereferenced as it is. The reference
    // points into space->bodies.
    const SolarObject& Find(std::string_view name) const {
        // Juno is an asteroid, too; spacecraft come last.
        return **std::ranges::find(space->bodies.rbegin(), space->bodies.rend(), name, &SolarObject::name);
    }
    // Both places are taken for the same moment and from the Sun, so that the Sun drops out of the
    // difference. Positions are in Earth radii, hence the factor.
    static double Kilometers(const SolarObject& a, const SolarObject& b, double tdb) {
        return Vector3D::Distance(a.HeliocentricEclipticPosition(tdb), b.HeliocentricEclipticPosition(tdb)) *
               Astronomy::AstroConstants::EarthRadiusKM;
    }
};

TEST_F(VoyagesTest, EachLegBeginsWhereTheOneBeforeEnds) {
    int count = 0;
    for (const auto& craft : space->bodies) {
        // Bodies without a voyage, such as the planets, have no legs to check.
        if (!VoyageOf(*craft)) continue;
        ++count;
        const std::string& center = VoyageOf(*craft)->center->name;
        EXPECT_TRUE(center == "Earth" || center == "Sun") << craft->name << " goes around " << center;
        const std::vector<SolarOrbit>& legs = craft->Orbits();
        // Written with i + 1, since size() - 1 would wrap around to a huge number for a craft
        // without legs.
        for (std::size_t i = 0; i + 1 < legs.size(); ++i) {
            const double border = legs[i].finishJD, moment = 1e-6;
            // Exactly equal, not nearly: a gap or an overlap between two legs would leave a moment
            // with no orbit or with two.
            EXPECT_EQ(border, legs[i + 1].startJD);
            // Each side of the border is computed from its own leg, 2e-6 days or about 0.17 s
            // apart. The limit of 0.02 is in Earth radii, about 127 km.
            const Vector3D before = craft->HeliocentricEclipticPosition(border - moment);
            // The Earth goes 35 km in such a time.
            EXPECT_LT(Vector3D::Distance(before, craft->HeliocentricEclipticPosition(border + moment)), 0.02)
                << craft->name << ", leg " << i;
        }
    }
    // Also keeps the loop from passing when it finds no voyage at all. A spacecraft with a voyage
    // that is added to the catalogue changes this number.
    EXPECT_EQ(count, 29);
}

TEST_F(VoyagesTest, AWorldThatAServerRemovesTakesItsVisitorsAlong) {
    SkyObjectsChanges changes;
    for (const auto& body : space->bodies) {
        // An entry without a value removes the body. The missions stay, so that whatever is absent
        // below went because of its world.
        if (body->type() != SkyObjectType::Mission) changes[{body->type(), body->id}] = std::nullopt;
    }
    Engine::Global<SkyObjectsDB>().ApplySkyObjectsChangesFeed(changes, "cursor");
    // Built anew, for the list has to come from the database after the change.
    const auto bodies = MakeSpaceBodies(CatalogueMissions());
    const auto count = [&](std::string_view name) { return std::ranges::count(bodies, name, &SolarObject::name); };
    EXPECT_EQ(count("Apollo 11"), 1);
    // Counts are never negative, so a sum of 0 means that each of the three is gone.
    EXPECT_EQ(count("Curiosity") + count("Dawn") + count("New Horizons"), 0);
}

TEST_F(VoyagesTest, SpacecraftAreWhereTheyWereKnownToBe) {
    constexpr double au = 149'597'871;
    // Distances are between centres: 6371 km from the Earth is its surface, and 6371 to 6500
    // leaves room for a craft on the ground or up to 129 km above it.
    const struct {
        const char *craft, *date, *world;
        double least, most;  // km
    } cases[] = {{"Apollo 11", "1969-07-16", "Earth", 6371, 6500},
                 {"Apollo 11", "1969-07-20T12:00Z", "Moon", 1840, 1855},
                 {"Apollo 11", "1969-07-20T20:20Z", "Moon", 1737, 1780},
                 {"Luna 17", "1970-11-12", "Earth", 50'000, 400'000},
                 {"Viking 1", "1976-07-01", "Mars", 20'000, 21'000},
                 {"Mars Express", "2003-09-01", "Sun", 1.0 * au, 1.5 * au},
                 {"Perseverance", "2020-07-30", "Earth", 6371, 6500},
                 {"Perseverance", "2020-11-15", "Sun", 1.1 * au, 1.5 * au},
                 {"Perseverance", "2021-02-19", "Mars", 3380, 3480},
                 {"Mars Reconnaissance Orbiter", "2006-03-11T15:09Z", "Mars", 45'000, 48'200},
                 {"Mars Reconnaissance Orbiter", "2010-01-01", "Mars", 3640, 3715},
                 {"Juno", "2016-07-31T18:00Z", "Jupiter", 8.0e6, 8.3e6},
                 {"Juno", "2021-06-08", "Jupiter", 74'000, 76'000},
                 {"Juno", "2025-01-01", "Jupiter", 74'000, 6.0e6},
                 {"James Webb", "2022-07-12", "Earth", 1.4e6, 1.7e6},
                 {"ACE", "2005-01-01", "Earth", 1.4e6, 1.6e6},
                 {"Dawn", "2009-02-18T00:28Z", "Mars", 3900, 4000},
                 {"Dawn", "2012-01-01", "Vesta", 940, 960},
                 {"Dawn", "2026-01-01", "Ceres", 850, 860},
                 {"New Horizons", "2007-02-28T05:43Z", "Jupiter", 2.2e6, 2.4e6},
                 {"New Horizons", "2015-07-14T11:50Z", "Pluto", 13'000, 14'500},
                 {"New Horizons", "2024-10-01", "Sun", 59 * au, 61 * au}};
    for (const auto& c : cases) {
        // The orbits are asked in TDB while the table is in UTC. Each date in the table must be
        // one that Parse accepts, as its result is dereferenced unchecked.
        const double tdb = Astronomy::AstroDate::UTCtoTDB(*UtcText::Parse(c.date));
        const double distance = Kilometers(Find(c.craft), Find(c.world), tdb);
        EXPECT_TRUE(c.least <= distance && distance <= c.most)
            << c.craft << " is " << distance << " km from " << c.world << " on " << c.date;
    }
}

TEST_F(VoyagesTest, TheKeyReturnsToTheSpacecraft) {
    auto& keys = Engine::Global<Interface::HardwareInputManager>();
    // One press of the key. It must leave no voyage running, and the answer is the name of the
    // body looked at afterwards.
    const auto goBack = [&] {
        keys.BackPressed();
        Frame(2);
        EXPECT_EQ(space->Voyager(), nullptr);
        return space->flight.Target()->name;
    };
    Type("look Mars");
    // A voyage left halfway takes two presses, to Dawn and then to Mars. One that has arrived is
    // over by itself, so a single press leads to Mars. Both passes end at Mars, where the next one
    // begins.
    for (const bool hasArrived : {false, true}) {
        Type("Dawn", 8 * 60);
        Type("voyage");
        ASSERT_TRUE(space->Voyager());
        if (hasArrived) space->time.SetJd(VoyageOf(Find("Dawn"))->arrival);
        Frame(8 * 60);
        // After an arrival the left side is true and goBack is not called, so no press is spent
        // here.
        EXPECT_TRUE(hasArrived || goBack() == "Dawn");
        EXPECT_EQ(goBack(), "Mars");
        EXPECT_TRUE(keys.BackPressed.Empty()) << "the next one leaves the application";
    }
}

TEST_F(VoyagesTest, EndInFrontOfTheSpacecraftAsItStandsToday) {
    const SolarObject& lander = Find("Apollo 11");
    // The part of the viewing direction that points along the local up of the lander: 0 for a
    // level look, negative for a look down. Both are taken anew at each call, as the stand depends
    // on the date.
    const auto slope = [&] { return Vector3D::Dot(space->viewer.Forward(), SpaceStand(lander, space->time.Jd()).up); };
    Type("look Apollo 11", 2);
    // The look without a voyage is the measure for both ways of ending one.
    const double usual = slope();
    for (const bool hasArrived : {false, true}) {
        Type("voyage", 60);
        if (hasArrived) {
            space->time.SetJd(VoyageOf(lander)->arrival);
        } else {
            Engine::Global<Interface::HardwareInputManager>().BackPressed();
        }
        Frame(8 * 60);
        EXPECT_NEAR(slope(), usual, 0.01) << hasArrived;
    }
}

TEST_F(VoyagesTest, TheKeyReturnsFromADateToTheClockOfTheDevice) {
    Type("look Dawn");
    for (int tap = 0; tap < 2; ++tap) {  // one may be as good as the other
        space->Touch(Engine::Global<Engine::Screen>().Size() / 2);
        Frame(10);
    }
    Frame(120);
    // The taps on the craft in the middle of the screen have led to a date on its path.
    EXPECT_FALSE(space->time.NowMode());
    Engine::Global<Interface::HardwareInputManager>().BackPressed();
    Frame(120);
    EXPECT_TRUE(space->time.NowMode());
}

TEST_F(VoyagesTest, BeginAtTheLaunchWhileTheTimeIsOnItsWay) {
    Type("look Dawn");
    space->Touch(Engine::Global<Engine::Screen>().Size() / 2);
    EXPECT_FALSE(space->time.NowMode()) << "its path is there";
    // Short on purpose: the voyage has to begin before the time has reached the date that was
    // tapped.
    Frame(10);
    Type("voyage", 60);
    EXPECT_TRUE(space->Voyager());
    const auto [launch, arrival, center] = *VoyageOf(Find("Dawn"));
    // Some frames have passed since the launch, so the first tenth of the way is allowed: 100 days
    // for a voyage of 1000.
    EXPECT_LT(space->time.Jd() - launch, 0.1 * (arrival - launch));
}

// Whoever chooses a date on the way does not come back to it when the voyage is over, be it that the ship has arrived
// or that one has left it.
TEST_F(VoyagesTest, TheKeyReturnsToNoDateOfAVoyageThatIsOver) {
    auto& keys = Engine::Global<Interface::HardwareInputManager>();
    const SolarObject& dawn = Find("Dawn");
    Type("look Dawn");
    for (const bool hasArrived : {true, false}) {
        Type("voyage", 300);
        const Vector3D ship =
            space->viewer.WorldToScreenCenteredPoint(dawn.GetPosition(space->time.Jd(), space->viewer.navigator));
        // The projected point counts from the middle of the screen and a touch from its corner,
        // hence half the size on top.
        space->Touch(Engine::Global<Engine::Screen>().Size() / 2 +
                     Engine::Vector2{static_cast<float>(ship.x), static_cast<float>(ship.y)});
        Frame(120);
        if (hasArrived) {
            space->time.SetJd(VoyageOf(dawn)->arrival);
            Frame(8 * 60);
        } else {
            Type("Mars", 8 * 60);
            keys.BackPressed();
            EXPECT_EQ(space->flight.Target(), &dawn) << "and not to the Sun, which the ship went around";
        }
        // There must be something left to go back from, or the loop below would prove nothing. It
        // then presses until no handler remains.
        ASSERT_FALSE(keys.BackPressed.Empty());
        while (!keys.BackPressed.Empty()) keys.BackPressed();
        Frame(120);
        EXPECT_TRUE(space->time.NowMode()) << hasArrived;
    }
}

// Whose name stands in the middle, like that of a body where one is.
TEST_F(VoyagesTest, TheBodyThatASpacecraftGoesAroundIsATapAway) {
    Type("look Apollo 11");
    Type("voyage", 60);
    const auto& name = *space->names->Object().Find("Earth")->Get<Interface::Control>();
    // The name must be fully visible, or the tap would not be what a user can do.
    ASSERT_EQ(name.alpha, 1);
    Tap(name.Position());
    EXPECT_EQ(space->Voyager(), nullptr);
    EXPECT_EQ(space->flight.Target()->name, "Earth");
    Frame(8 * 60);
    // Only after the flight: the target changes before the camera has come near.
    EXPECT_GT(space->viewer.PixelSize(*space->flight.Target(), space->time.Jd()), 400);
    Engine::Global<Interface::HardwareInputManager>().BackPressed();
    EXPECT_EQ(space->flight.Target()->name, "Apollo 11");
}

// From above, to the end, and then one is with it, today.
TEST_F(VoyagesTest, AreReplayedUntilTheSpacecraftArrives) {
    const SolarObject& dawn = Find("Dawn");
    Type("look Dawn");
    // The name is found by its text, and only where it is shown in full. The loop ends with the
    // first one, so that there is one tap.
    for (const auto* text : space->names->Object().GetAllBelow<Interface::SpriteText>()) {
        if (text->Text() == "Dawn" && text->FinalAlpha() == 1) {
            Tap(text->Position());
            break;
        }
    }
    EXPECT_EQ(space->Voyager(), &dawn);
    EXPECT_TRUE(space->flight.Target()->IsSun());
    EXPECT_LT(space->time.Jd(), VoyageOf(dawn)->arrival);
    const auto& screen = Engine::Global<Engine::Screen>();
    const auto [launch, arrival, center] = *VoyageOf(dawn);
    // The view stays as it is while the whole path is projected in steps of 100 days: all of it
    // has to fit, and half the screen is the limit because points count from the middle.
    for (double jd = launch; jd < arrival; jd += 100) {
        const Vector3D seen = space->viewer.WorldToScreenCenteredPoint(dawn.GetPosition(jd, space->viewer.navigator));
        EXPECT_LT(std::abs(seen.x), screen.Width() / 2.0) << jd - launch;
        EXPECT_LT(std::abs(seen.y), screen.Height() / 2.0) << jd - launch;
    }
    // A day before the end, so that the replay itself passes the arrival.
    space->time.SetJd(arrival - 1);
    Frame(8 * 60);
    EXPECT_EQ(space->Voyager(), nullptr);
    EXPECT_EQ(space->flight.Target(), &dawn);
    EXPECT_TRUE(space->time.NowMode());
}

}  // namespace
}  // namespace Tovu::Sky
