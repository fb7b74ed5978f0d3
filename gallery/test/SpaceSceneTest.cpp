/*
 * Plays whole visits in the space scene: flying by typed names and by taps, standing on the ground
 * under a chosen sky, and going back by the key. Most steps are typed lines followed by enough
 * frames for their effect; results are read from the viewer, the names or the pixels of the
 * camera. Tests of a certain moment stop the clock with a speed of 0 before they set the date, or
 * it would run on while the frames pass. Images count their rows from the bottom.
 */
#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "astronomy/mechanics/time/AstroDate.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/CheckBox.h"
#include "common/interface/control/HardwareInputManager.h"
#include "common/interface/display/SpriteText.h"
#include "gallery/test/SpaceFixture.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/render/bodies/SolarSceneObject.h"

namespace Tovu::Sky {
namespace {

class SpaceSceneTest : public SpaceTest {
protected:
    // Turns the direction from the viewer to the body into right ascension and declination and
    // types them, so that the body comes to the middle of the screen, at (360, 640). It uses the
    // date and the viewer of the last frame, so a new date needs a frame first.
    void LookUpTo(const char* name) const {
        const SolarObject& body = **std::ranges::find(space->bodies, name, &SolarObject::name);
        const auto [ra, dec] =
            SkyUtils::WorldToRaDec(body.GetPosition(space->time.Jd(), space->viewer.navigator) - space->viewer.place);
        Type(fmt::format("stars {} {}", ra, dec).c_str());
    }
};

TEST_F(SpaceSceneTest, StandsBesideWhateverOneNames) {
    for (const char* name : {"ISS", "HST", "Saturn", "Mimas", "Halley", "Ceres", "Curiosity", "Sun", "Earth"}) {
        // Two frames in all: the viewer must stand there at once, not after a flight.
        Type((std::string("look ") + name).c_str(), 1);
        const SolarObject& target = *space->flight.Target();
        EXPECT_NE(target.name.find(name), std::string::npos);
        EXPECT_TRUE(space->viewer.IsVisible(target, space->time.Jd())) << name;
    }
}

TEST_F(SpaceSceneTest, FindsBodiesByTheNamesThatShow) {
    // The catalogue has other names than those people know, and both must lead to the same body.
    for (const auto& [typed, name] : {std::pair{"Hubble", "HST"}, {"Tiangong", "CSS (TIANHE)"}}) {
        Type((std::string("look ") + typed).c_str(), 1);
        EXPECT_EQ(space->flight.Target()->name, name);
    }
}

// What moves by less than one could see needs no new picture; a clock that runs fast shows every frame.
TEST_F(SpaceSceneTest, StandsStillUntilSomethingHasMoved) {
    const auto steps = [&] {
        int count = 0;
        for (int frame = 0; frame < 120; ++frame) {
            const double before = space->time.Jd();
            Frame(1);
            // Counts the frames that moved the date of the picture.
            if (space->time.Jd() != before) ++count;
            // The picture may lag behind the present by ten seconds at most. A date that runs
            // ahead gives a negative difference and passes.
            EXPECT_LT(space->time.NowJd() - space->time.Jd(), 10.1 / 86400);
        }
        return count;
    };
    space->flight.Look(*space->bodies.front());
    Frame(5);
    // Beside a body at the usual speed, fewer than 10 of 120 frames may move the date; at the
    // faster one, each of them must.
    EXPECT_LT(steps(), 10);
    space->time.SetJdSpeed(0.01);
    EXPECT_EQ(steps(), 120);
}

// Without a word typed: from world to world by the names at the edge, to the farthest one, and back.
TEST_F(SpaceSceneTest, NeighboursLeadToAllWorlds) {
    const auto tap = [&](const std::string& name) {
        for (const auto* text : space->names->Object().Find("Neighbours")->GetAllBelow<Interface::SpriteText>()) {
            // The dot stands on the side of the screen's edge, so a name has it before or behind.
            const bool isIts = text->Text() == "•  " + name || text->Text() == name + "  •";
            // Only a fully shown name is tapped; one that still fades may belong to the last
            // place.
            if (isIts && text->FinalAlpha() == 1) return Tap(text->Position());
        }
        ADD_FAILURE() << name << " is not beside " << space->flight.Target()->name;
    };
    const std::vector<std::string> way = {"Moon",  "Earth",  "Mars",   "Jupiter", "Saturn",
                                          "Titan", "Saturn", "Uranus", "Neptune"};
    for (const std::string& name : way) {
        Frame(30);
        tap(name);
        EXPECT_EQ(space->flight.Target()->name, name);
        // Seven seconds for the flight, so that the neighbours of the new world are there for the
        // next tap.
        Frame(7 * 60 + 1);
    }
    auto& back = Engine::Global<Interface::HardwareInputManager>();
    // Walks the list backwards. The first press, with i = 8, leaves Neptune for way[7], Uranus;
    // the last, with i = 0, leads to the Earth, where the scene began. Worlds visited twice need
    // two steps.
    for (std::size_t i = way.size(); i-- > 0;) {
        back.ExternalClick(Interface::HardwareInputManager::HardwareButton::Back);
        EXPECT_EQ(space->flight.Target()->name, i == 0 ? "Earth" : way[i - 1]);
    }
    EXPECT_TRUE(back.BackPressed.Empty()) << "the next one leaves the application";
}

TEST_F(SpaceSceneTest, AFaintCometShowsOnlyToWhoeverFliesThere) {
    const auto bodies = space->Object().GetAllBelow<SolarSceneObject>();
    // Searched by the name of the sky object, since the scene objects are what is listed here.
    const auto* comet = *std::ranges::find(bodies, "10P/Tempel", [](auto* body) { return body->GetSkyObject()->name; });
    const BaseSurface& tail = *comet->PointObject()->GetSurface("CometPointTail");
    // Venus only serves as a place far from the comet.
    Type("look Venus", 100);
    EXPECT_LT(tail.opacity, 0.25) << "of magnitude 7";
    Type("look 10P/Tempel");
    EXPECT_EQ(tail.opacity, 1);
}

// On the name of the visited body, which stands where a thumb is.
TEST_F(SpaceSceneTest, FingersMoveTheSkyWhereverTheyBegin) {
    Frame(30);
    const auto& name = *space->names->Object().Find("Earth")->Get<Interface::Control>();
    const Engine::Vector2 place = name.Position();
    const MathLib::Vector3D before = space->viewer.Forward();
    Press(place);
    MoveTo(place + Engine::Vector2{200, 0});
    Lift();
    // In radians, so the view must have turned by more than 6 degrees or so.
    EXPECT_GT(MathLib::Vector3D::Angle(space->viewer.Forward(), before), 0.1);

    const Engine::Vector2 aside{100, 0};
    const float size = space->viewer.PixelSize(*space->flight.Target(), space->time.Jd());
    Press(name.Position(), 1);
    Press(name.Position() + aside, 2);
    // The second finger goes from 100 to 200 beside the name while the first stays, so the fingers
    // move apart and the body must grow.
    MoveTo(place + aside * 2, 2);
    Lift(1);
    Lift(2);
    Frame();
    EXPECT_GT(space->viewer.PixelSize(*space->flight.Target(), space->time.Jd()), 1.2 * size);
    // Two fingers that began on a name are no tap on it.
    EXPECT_EQ(space->flight.Target()->name, "Earth");
}

// Also while its name fades.
TEST_F(SpaceSceneTest, ASmallWorldKeepsItsNameUntilThatIsGone) {
    Type("look Ceres");
    Type("Mars", 1);
    // Looks at each frame of the fade, since a wrong name might show for a few of them only.
    for (int frame = 0; frame < 20; ++frame) {
        for (const auto* text : space->names->Object().GetAllBelow<Interface::SpriteText>()) {
            const bool isShown = text->Object().IsActiveInHierarchy() && text->FinalAlpha() > 0.1f;
            EXPECT_FALSE(isShown && text->Text() == "Sun") << frame;
        }
        Frame();
    }
}

TEST_F(SpaceSceneTest, TrojanMoonsShareTheWaysOfLargerOnes) {
    const double jd = space->time.Jd();
    const auto fromSaturn = [&](const char* name) {
        return (*std::ranges::find(space->bodies, name, &SolarObject::name))->LocalPosition(jd);
    };
    for (const auto& [small, large] : {std::pair("Helene", "Dione"), {"Telesto", "Tethys"}, {"Calypso", "Tethys"}}) {
        const MathLib::Vector3D a = fromSaturn(small);
        const MathLib::Vector3D b = fromSaturn(large);
        EXPECT_NEAR(a.Magnitude() / b.Magnitude(), 1, 0.02) << small;
        // Such moons run about 60 degrees before or behind the larger one and swing around that
        // point, hence the wide margin. The angle has no sign, so both sides pass.
        EXPECT_NEAR(MathLib::Vector3D::Angle(a, b) * MathLib::MathEx::Rad2Deg, 60, 20) << small;
    }
}

TEST_F(SpaceSceneTest, TheFerryGoesFromTheEarthToTheGroundOfTheMoon) {
    const auto find = [&](const char* name) { return *std::ranges::find(space->bodies, name, &SolarObject::name); };
    const auto ferry = find("Moon Ferry");
    // With zero for the viewer's place, positions of different bodies can be subtracted from each
    // other.
    const auto at = [](const SolarObject& body, double jd) { return body.GetPosition(jd, MathLib::Vector3D::zero); };
    const auto away = [&](const char* world, double jd) {
        return MathLib::Vector3D::Distance(at(*ferry, jd), at(*find(world), jd));
    };
    const auto legs = ferry->Orbits();
    EXPECT_NEAR(away("Earth", legs.front().finishJD), 1.03, 0.05);
    for (std::size_t i = 0; i + 1 < legs.size(); ++i) {
        const double jd = legs[i].finishJD;
        // The legs must join without a gap in time, and without a jump in place: a millionth of a
        // day, under 0.1 second, on either side of the joint may hardly move the ferry.
        EXPECT_EQ(jd, legs[i + 1].startJD);
        EXPECT_LT(MathLib::Vector3D::Distance(at(*ferry, jd - 1e-6), at(*ferry, jd + 1e-6)), 0.01) << i;
    }
    // Ten days into the last leg, it still rests at the same distance from the Moon's centre.
    EXPECT_NEAR(away("Moon", legs.back().startJD + 10), 0.278, 0.001);
}

// In Valencia the total eclipse of 12 August 2026 lasts from 18:32:31 to 18:33:31.
TEST_F(SpaceSceneTest, StandsInTheShadowOfTheMoon) {
    Type("stand 39.47 -0.38");
    space->time.SetJdSpeed(0);
    const auto daylight = [&](int hour, int minute, int second) {
        space->time.SetJd(Astronomy::AstroDate(2026, 8, 12, hour, minute, second, {}).JulianDate());
        Frame();
        return space->ground->Daylight();
    };
    // Each edge of totality is tried seven seconds before and after. Inside, the value stays at
    // exactly 0.5; a thin rest of the Sun already gives more.
    EXPECT_GT(daylight(18, 32, 24), 0.5);
    EXPECT_EQ(daylight(18, 32, 38), 0.5);
    EXPECT_EQ(daylight(18, 33, 24), 0.5);
    EXPECT_GT(daylight(18, 33, 38), 0.5);
    // Full day and full night are the ends of the range.
    EXPECT_EQ(daylight(12, 0, 0), 1);
    EXPECT_EQ(daylight(23, 0, 0), 0);
    Type("look Saturn");
    // A planet looked at from the ground is seen through a longer lens, as the viewer doesn't fly
    // there.
    EXPECT_EQ(space->viewer.fieldOfView, 12);
    EXPECT_TRUE(space->viewer.IsVisible(*space->flight.Target(), space->time.Jd()));
}

TEST_F(SpaceSceneTest, StepsDownToTheGroundAndComesBack) {
    Type("look Saturn");
    auto& box = *space->switches->Object().Find("hills")->Get<Interface::CheckBox>();
    // Each tap turns the switch over: to the ground, back to Saturn, and to the ground again.
    Tap(box.Position());
    EXPECT_TRUE(space->ground->IsStanding());
    Tap(box.Position());
    EXPECT_FALSE(space->ground->IsStanding());
    EXPECT_EQ(space->flight.Target()->name, "Saturn");
    Tap(box.Position());
    Engine::Global<Interface::HardwareInputManager>().BackPressed();
    Frame(2);
    // The key leaves the ground without touching the switch, which must follow by itself.
    EXPECT_FALSE(box.GetOn());
}

// A date that somebody has chosen there goes with it.
TEST_F(SpaceSceneTest, TheSwitchLeavesTheGroundAtOnce) {
    Type("orbits", 300);
    auto& box = *space->switches->Object().Find("hills")->Get<Interface::CheckBox>();
    Tap(box.Position());
    Frame(30);
    // Feels its way up the middle column in steps of 20 pixels, until a touch meets a path and the
    // scene leaves the present for that path's date.
    for (float y = 0; y < 1280 && space->time.NowMode(); y += 20) space->Touch({360, y});
    Frame(120);
    // Stops here if no touch has met a path, since the rest would prove nothing.
    ASSERT_FALSE(space->time.NowMode()) << "no path is there";
    Tap(box.Position());
    Frame(120);
    EXPECT_FALSE(space->ground->IsStanding());
    EXPECT_TRUE(space->time.NowMode());
}

// Sunset in Valencia is at 18:58; the Sun has gone down in the west.
TEST_F(SpaceSceneTest, DuskGlowsWhereTheSunWentDown) {
    space->time.SetJdSpeed(0);
    const auto redness = [&](int height) {
        const Engine::Image light = Light(*space->camera);
        const auto* pixel = light.At(20, height);
        // Red less blue: positive for a glow, negative for a blue sky.
        return pixel[0] - pixel[2];
    };
    const auto look = [&](int hour, int minute) {
        space->time.SetJd(Astronomy::AstroDate(2026, 8, 15, hour, minute, 0, {}).JulianDate());
        Type("stand 39.47 -0.38");
        // Row 550 of 1280 lies low in the sky; row 1200, used below, is near the upper edge.
        return redness(550);
    };
    EXPECT_LT(look(16, 0), 0);
    EXPECT_GT(look(18, 25), 0) << "in the golden hour";
    EXPECT_GT(look(19, 20), 0);
    EXPECT_LT(redness(1200), 0) << "blue above";
    // The width of the view at distance 1. Ten drags of 0.314159 divided by it turn the view by
    // about 3.14159, half a circle, from the sunset to the east.
    const double around = 2 * space->viewer.Tan() * 720 / 1280;
    for (int i = 0; i < 10; ++i) {
        space->Drag({static_cast<float>(0.314159 / around), 0});
        Frame();
    }
    EXPECT_LT(redness(550), 0) << "in the east";
    const Engine::Image light = Light(*space->camera);
    int holes = 0;
    for (int y = 700; y < 1280; ++y) {
        // From row 700 upwards there is only sky, and a pixel without any blue would be a gap in
        // it.
        for (int x = 0; x < 720; ++x) holes += light.At(x, y)[2] == 0;
    }
    EXPECT_EQ(holes, 0);
}

// The eclipse of 20 December 2029 is total at 22:42, and begins after 19:40.
TEST_F(SpaceSceneTest, TheFullMoonShinesOutsideTheEarthsShadow) {
    Type("stand 39.47 -0.38");
    space->time.SetJdSpeed(0);
    const auto besideIt = [&](int hour, int minute) {
        space->time.SetJd(Astronomy::AstroDate(2029, 12, 20, hour, minute, 0, {}).JulianDate());
        Frame();
        LookUpTo("Moon");
        // The Moon is in the middle, at 360, so column 400 shows the sky beside it and not its
        // disc.
        return Light(*space->camera).At(400, 640)[1];
    };
    // Outside the shadow, the glow around the Moon must be more than three times that of totality.
    EXPECT_GT(besideIt(19, 30), 3 * besideIt(22, 42));
}

// Narrower than a pixel, it was a row of dots.
TEST_F(SpaceSceneTest, TheCrescentOfAThinMoonHasNoGaps) {
    Type("stand 39.47 -0.38");
    space->time.SetJdSpeed(0);
    space->time.SetJd(Astronomy::AstroDate(2027, 1, 9, 17, 25, 0, {}).JulianDate());
    Frame();
    LookUpTo("Moon");
    const Engine::Image light = Light(*space->camera);
    std::vector<int> edge;
    for (int degrees = -100; degrees <= 0; degrees += 10) {  // from the right
        // Follows the edge of the disc, 10.5 pixels from the middle. At 0 degrees, x is 360 +
        // 10.5, rounded to 371; at -90, the point lies straight below.
        constexpr double radius = 10.5;
        const int x = std::lround(360 + radius * std::cos(degrees * MathLib::MathEx::Deg2Rad));
        const int y = std::lround(640 + radius * std::sin(degrees * MathLib::MathEx::Deg2Rad));
        int& brightest = edge.emplace_back();
        // Takes the brightest of the 3 x 3 pixels around the point: i = 0 is the lower left one, i
        // = 8 the upper right. So a rounding by one pixel doesn't look like a gap.
        for (int i = 0; i < 9; ++i) brightest = std::max<int>(brightest, light.At(x + i % 3 - 1, y + i / 3 - 1)[1]);
    }
    const auto [darkest, brightest] = std::ranges::minmax(edge);
    // Brightness may fade along the crescent, but no point may drop below 0.3 of the best.
    EXPECT_GT(darkest, 0.3 * brightest);
}

TEST_F(SpaceSceneTest, NamesWhatAnEyeSeesFromTheGround) {
    Type("stand 39.47 -0.38");
    space->time.SetJdSpeed(0);
    const auto isNamed = [&](const char* planet, int hour) {
        space->time.SetJd(Astronomy::AstroDate(2026, 9, 25, hour, 0, 0, {}).JulianDate());
        Frame();
        // The planet is in the middle of the view, so a missing name is due to its light and not
        // to where one looks.
        LookUpTo(planet);
        return space->names->Object().Find(planet)->Get<Interface::Control>()->alpha == 1;
    };
    EXPECT_TRUE(isNamed("Saturn", 23));
    // Neptune is too faint for the naked eye even at night.
    EXPECT_FALSE(isNamed("Neptune", 23));
    EXPECT_FALSE(isNamed("Venus", 13)) << "by day";
    EXPECT_TRUE(isNamed("Moon", 23));
}

TEST_F(SpaceSceneTest, NamesNothingBeforeTheHills) {
    Type("stand 39.47 -0.38");
    space->time.SetJdSpeed(0);
    const auto look = [&](int hour, int minute) {
        space->time.SetJd(Astronomy::AstroDate(2026, 8, 15, hour, minute, 0, {}).JulianDate());
        Frame();
        LookUpTo("Venus");
        return space->names->Object().Find("Venus")->Get<Interface::Control>()->alpha;
    };
    EXPECT_EQ(look(19, 45), 1);
    // So low, the hills are in the way, and a name would stand before them.
    EXPECT_EQ(look(20, 40), 0) << "2 degrees over the horizon";
}

// With nothing but stars over the hills, however deep the Sun stands below them.
TEST_F(SpaceSceneTest, LooksAlongTheGroundAtNight) {
    Frame(30);
    // Taken while the Earth is visited, when its name is fully shown; the same name must be gone
    // on the ground.
    const auto& name = *space->names->Object().Find("Earth")->Child(0)->Get<Interface::Control>();
    EXPECT_EQ(name.FinalAlpha(), 1);
    Type("look Moon");
    Frame(30);
    space->time.SetJdSpeed(0);
    // The hours belong to one calendar day, so 0 is its first hour and not the night after 21.
    for (const int hour : {19, 21, 0}) {
        space->time.SetJd(Astronomy::AstroDate(2026, 1, 15, hour, 0, 0, {}).JulianDate());
        // Stands anew for each hour, so that the view starts from its own choice and not from the
        // last one.
        Type("stand 40 0");
        Frame(2);
        // The angle from the zenith, turned into a height over the horizon: 82.6 degrees from the
        // zenith are 7.4 up.
        const double up =
            90 - MathLib::Vector3D::Angle(space->viewer.Forward(), space->ground->Zenith()) * MathLib::MathEx::Rad2Deg;
        EXPECT_NEAR(up, 7.4, 0.1) << hour;
        EXPECT_EQ(name.FinalAlpha(), 0);
    }
    // Far more than the view can follow: it must stop at 97.6 degrees from the zenith, 7.6 below
    // the horizontal.
    for (int i = 0; i < 10; ++i) {
        space->Drag({0, 0.7f});
        Frame();
    }
    const double down = MathLib::Vector3D::Angle(space->viewer.Forward(), space->ground->Zenith());
    EXPECT_NEAR(down * MathLib::MathEx::Rad2Deg, 97.6, 0.1) << "some sky stays in view";
}

TEST_F(SpaceSceneTest, NamesOnlyMoonsThatOneSees) {
    Type("look Saturn", 40);
    const auto shown = [&](const char* name) {
        return space->names->Object().Find(name)->Get<Interface::Control>()->alpha;
    };
    // From the same place, Mimas is large enough for a name, and the three small moons are not.
    EXPECT_EQ(shown("Mimas"), 1);
    for (const char* speck : {"Helene", "Telesto", "Calypso"}) EXPECT_EQ(shown(speck), 0) << speck;
}

// Whatever one visits, and however the screen is turned.
TEST_F(SpaceSceneTest, WritesNoNameOverAnother) {
    // Another language gives other lengths of words, and the missions add more names to place.
    Localization::SetActiveLanguage("de");
    Type("missions");
    // Three screens, eight bodies and three sides make 72 views.
    for (const auto& [width, height] : {std::pair(720, 1560), {1560, 720}, {640, 1136}}) {
        Engine::Global<Engine::Screen>().Set(width, height, 320, {});
        for (const char* body :
             {"Earth", "Moon", "Saturn", "Io", "ISS (ZARYA)", "HST", "Mars Reconnaissance Orbiter", "1P/Halley"}) {
            Type(fmt::format("look {}", body).c_str(), 40);
            for (const double side : {-40, 0, 40}) {
                Type(fmt::format("side {} 5", side).c_str(), 40);
                std::vector<const Interface::SpriteText*> shown;
                for (const auto* text : space->names->Object().GetAllBelow<Interface::SpriteText>()) {
                    if (text->Object().IsActiveInHierarchy() && text->FinalAlpha() > 0.5f) shown.push_back(text);
                }
                // Makes sure that there is something to compare.
                EXPECT_GT(shown.size(), 2u) << body;
                for (const auto* a : shown) {
                    for (const auto* b : shown) {
                        const Engine::Vector2 apart = a->Position() - b->Position();
                        const Engine::Vector2 sizes = (a->Size() + b->Size()) / 2;
                        // Two texts are clear of each other if their middles are far enough apart
                        // in one direction. The boxes may overlap by up to 4 across and 8 upwards:
                        // with widths of 100 and 60, more than 76 is enough. A text isn't compared
                        // with itself.
                        EXPECT_TRUE(a == b || std::abs(apart.x) > sizes.x - 4 || std::abs(apart.y) > sizes.y - 8)
                            << a->Text() << " and " << b->Text() << " at " << body << " " << side << " " << width;
                    }
                }
            }
        }
    }
}

TEST_F(SpaceSceneTest, MeetsTheSleighInOneNight) {
    // Kept over all dates, as the object stays and is only switched on and off.
    const Engine::SceneObject& sleigh = *space->Object().Find("Santa/Santa");
    const auto seen = [&](int day, int hour) {
        space->time.SetJdSpeed(0);
        space->time.SetJd(Astronomy::AstroDate(2026, 12, day, hour, 0, 0, {}).JulianDate());
        Frame();
        return sleigh.IsActive();
    };
    EXPECT_FALSE(seen(24, 11));
    EXPECT_TRUE(seen(24, 20));
    // Typed while the sleigh is under way, after the check at 20 hours; from then on the view
    // follows it.
    Type("santa");
    EXPECT_EQ(space->viewer.fieldOfView, 60);
    EXPECT_TRUE(seen(25, 4));
    EXPECT_FALSE(seen(25, 13));
    // When the sleigh is gone, the wide lens must not remain.
    EXPECT_LT(space->viewer.fieldOfView, 60) << "nobody follows him any longer";
}

// From a planet that stood over the hills.
TEST_F(SpaceSceneTest, TheKeyReturnsToTheGround) {
    const auto& back = Engine::Global<Interface::HardwareInputManager>().BackPressed;
    Type("look Saturn");
    Type("stand 39.47 -0.38");
    // Changes both the direction and the lens, so that the return has to restore what was chosen
    // and not the start.
    space->Drag({0.5f, 0});
    space->Approach(0.2);
    Frame();
    const MathLib::Vector3D view = space->viewer.Forward();
    const float lens = space->viewer.fieldOfView;
    Type("Venus", 8 * 60);
    EXPECT_FALSE(space->ground->IsStanding());
    // The first call undoes the flight to Venus and leads to the ground, the second leaves the
    // ground for the planet visited before.
    back();
    Frame(2);
    EXPECT_TRUE(space->ground->IsStanding());
    EXPECT_LT(MathLib::Vector3D::Angle(space->viewer.Forward(), view), 0.01);
    EXPECT_EQ(space->viewer.fieldOfView, lens);
    back();
    Frame(2);
    EXPECT_FALSE(space->ground->IsStanding());
    EXPECT_EQ(space->flight.Target()->name, "Saturn");
    // The typed flight to Saturn has left no step of its own.
    EXPECT_TRUE(back.Empty());
}

}  // namespace
}  // namespace Tovu::Sky
