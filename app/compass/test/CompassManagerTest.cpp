/*
 * Checks which points, lines and arrows the layer manager puts on the sphere, and when it renews
 * them. A test changes the layers, the place, the clock or the view, lets a frame or two pass
 * where the manager has to follow, and looks for the items by name in the folders of the sphere.
 * Expected positions are computed from the same sky calculators that the app uses, so the tests
 * check the placing of the marks and not the astronomy.
 */
#include "app/compass/test/CompassFixture.h"
#include "app/core/test/Days.h"
#include "engine/files/Preferences.h"

namespace Tovu::Quenvar {
namespace {

using CompassManagerTest = CompassTest;
using MathLib::Vector3D;

TEST_F(CompassManagerTest, StartsWithTheDefaultLayersAndTellsEach) {
    // One more message than there are kinds, so a kind may be told twice; each message must still
    // carry the right state.
    ASSERT_EQ(loaded_.size(), TableKinds.size() + 1);
    for (const auto& [kind, isOn] : loaded_) {
        EXPECT_EQ(isOn, kind == TableKind::Sun_CurrentInfo || kind == TableKind::Sun_DayInfo) << Name(kind);
    }
    EXPECT_TRUE(sphere_->ContainsTrajectory("SunDay"));
    EXPECT_FALSE(sphere_->ContainsTrajectory("MoonDay"));
    // A layer that is on by default leaves no key behind; only a choice is stored.
    EXPECT_FALSE(Engine::Global<Engine::Preferences>().HasKey("Compass.TableKind.Sun_DayInfo"));
}

TEST_F(CompassManagerTest, TakesAwayAllThatALayerBrought) {
    for (const bool isInside : {false, true}) {
        sphere_->SetMode(isInside, false, 0);
        // Besides a common latitude these are the equator, a place of polar day in summer, the
        // southern half and the pole, where some marks of the day do not exist.
        for (const double latitude : {47.0, 0.0, 70.0, -35.0, 90.0}) {
            GoTo(latitude, 8);
            SetAll(true);
            Frames(2);
            // Without this lower bound the zero below would also hold if nothing had ever been
            // shown.
            EXPECT_GT(ActiveItems(), 50) << latitude;
            SetAll(false);
            Frames(2);
            EXPECT_EQ(ActiveItems(), 0) << latitude;
            EXPECT_FALSE(sphere_->MilkyWayOn());
        }
    }
}

TEST_F(CompassManagerTest, RemembersTheLayersOverARestart) {
    layers_->SetKind(TableKind::Sun_DayInfo, false);
    layers_->SetKind(TableKind::Moon_DayInfo, true);
    // Open appends to the list, so the messages of the first run have to go before the count at
    // the end. Sun_CurrentInfo was not touched and must come from the defaults.
    loaded_.clear();
    Restart();
    Open();
    EXPECT_FALSE(layers_->IsKindEnabled(TableKind::Sun_DayInfo));
    EXPECT_TRUE(layers_->IsKindEnabled(TableKind::Sun_CurrentInfo));
    EXPECT_TRUE(sphere_->ContainsTrajectory("MoonDay"));
    EXPECT_EQ(loaded_.size(), TableKinds.size() + 1);
}

TEST_F(CompassManagerTest, MarksTheRiseWhereTheSunRises) {
    SetAll(true);
    const SkyDataProvider& sky = *ServiceProvider::SkyDataProvider();
    const SkyParams day = sky.CurrentDayParam();
    const auto expectAt = [&](const char* point, double jd) {
        const double azimuth = sky.SunDataCalculator().PositionData(SkyParams(jd, day)).Azimuth;
        // The altitude is 0 on purpose: marks of the day lie on the horizon in the direction of
        // the Sun, even for civil twilight, when the Sun itself is below it.
        const Vector3D expected = AzimuthAltitudeToDecart(azimuth, 0);
        EXPECT_LT(Vector3D::Distance(PlaceOf(point), expected), 1e-5) << point;
    };
    expectAt("SunDayRise static", sky.SunDataCalculator().RiseSet(day).Rise);
    expectAt("SunDaySet static", sky.SunDataCalculator().RiseSet(day).Set);
    expectAt("SunGoldenHourMorning static", sky.SunDataCalculator().GoldenHour(day).MorningFinish.Jd);
    expectAt("SunBlueHourEvening static", sky.SunDataCalculator().BlueHour(day).EveningStart.Jd);
    expectAt("SunCivilTwilightMorning static", sky.SunDataCalculator().CivilTwilight(day).MorningStart.Jd);
    EXPECT_TRUE(sphere_->ContainsStaticLine("SunDayRise"));
    const Engine::Vector3 sun = PlaceOf("SunCurrent dynamic");
    const Engine::Vector3 below = PlaceOf("SunProjection dynamic");
    EXPECT_GT(sun.y, 0.1f);
    EXPECT_NEAR(below.y, 0, 1e-6);
    // The two products are equal when both points lie on one line through the centre, seen from
    // above; y is up.
    EXPECT_NEAR(below.x * sun.z, below.z * sun.x, 1e-5) << "on the ground below it";
}

TEST_F(CompassManagerTest, APolarDayHasANoonAndNoRise) {
    GoTo(70, 19);
    // In summer the Sun does not set at 70° north, so there is no moment to mark and the point and
    // line must be missing, not placed somewhere.
    EXPECT_FALSE(sphere_->ContainsStaticPoint("SunDayRise"));
    EXPECT_FALSE(sphere_->ContainsStaticLine("SunDaySet"));
    EXPECT_TRUE(sphere_->ContainsStaticPoint("SunDayNoon"));
}

TEST_F(CompassManagerTest, AnotherPlaceHasAnotherDay) {
    // Positions have z towards the north. A value near -1 or 1 also shows that the mark of noon
    // lies on the horizon, however high the Sun is.
    const Engine::Vector3 before = PlaceOf("SunDayNoon static");
    Time().SetJd(Time().Jd());  // nothing but the place changes
    GoTo(-35, 83);
    const Engine::Vector3 after = PlaceOf("SunDayNoon static");
    EXPECT_NEAR(before.z, -1, 0.01);  // in the south
    EXPECT_NEAR(after.z, 1, 0.01);    // in the north
}

TEST_F(CompassManagerTest, TheWayOfTheSunLiesAsOpenOnTheOtherHemisphere) {
    // Gives the cosine of the angle between the line of view and the axis of the sky, which points
    // to azimuth 0 at the altitude of the latitude. At 1 the daily circles are seen fully open, at
    // 0 edge on. The absolute value makes both ends of the axis count alike.
    const auto openness = [this](double latitude) {
        GoTo(latitude, 8);
        const AzimuthAltitude view = sphere_->AzimuthAltitude();
        return std::abs(
            Vector3D::Dot(AzimuthAltitudeToDecart(view.azimuth, view.altitude), AzimuthAltitudeToDecart(0, latitude)));
    };
    const double inTheNorth = openness(35);
    EXPECT_GT(inTheNorth, 0.5);
    EXPECT_NEAR(openness(-35), inTheNorth, 1e-5);
    EXPECT_NEAR(openness(-35.1), inTheNorth, 0.01);
    // Coming back to the first latitude must give the first value, so the view may not depend on
    // the places visited before.
    EXPECT_NEAR(openness(35), inTheNorth, 1e-5);
}

TEST_F(CompassManagerTest, FollowsTheClockWithoutCountingTheDayAnew) {
    // The address serves as a mark: the same object means the day was kept, another one that it
    // was built anew. It is only compared, never read, as the object may be gone by then.
    const Engine::SceneObject* hour = sphere_->pointsFolder->Find("12");
    const Engine::Vector3 before = PlaceOf("SunCurrent dynamic");
    // A tenth of a day is 2.4 hours, from noon to 14:24, so the Sun moves on within the same day.
    Time().SetJd(Time().Jd() + 0.1);
    Frames(1);
    EXPECT_GT(Vector3D::Distance(before, PlaceOf("SunCurrent dynamic")), 0.1);
    EXPECT_EQ(sphere_->pointsFolder->Find("12"), hour);
    Time().SetJd(Time().Jd() + 1);
    Frames(2);
    EXPECT_NE(sphere_->pointsFolder->Find("12"), hour);
}

TEST_F(CompassManagerTest, TheWayOfADayHasItsHoursWhenTheClocksAreChanged) {
    Place().SetCurrentLocation({52.5, 13.4, 0, "Europe/Berlin", LocationService::Location::Type::User});
    const auto count = [&](const std::string& hour) {
        int found = 0;
        for (int i = 0; i < sphere_->pointsFolder->ChildCount(); ++i)
            found += sphere_->pointsFolder->Child(i)->Name() == hour;
        return found;
    };
    // On 28 March the hour 2 comes once. On 29 March the clocks jump from 2 to 3 and it is
    // missing, and on 25 October they go back and it comes twice. Midnight is counted once, so the
    // end of the day adds no second 0.
    for (const auto& [noon, twos] :
         {std::pair(Utc(2026, 3, 28, 12), 1), {Utc(2026, 3, 29, 12), 0}, {Utc(2026, 10, 25, 12), 2}}) {
        Time().SetJd(noon);
        Frames(2);
        EXPECT_EQ(count("0"), 1) << twos;
        EXPECT_EQ(count("2"), twos);
        EXPECT_EQ(count("23"), 1) << twos;
    }
}

TEST_F(CompassManagerTest, AfterAPauseTheHoursFollowTheClocksOfThePhone) {
    EXPECT_TRUE(sphere_->pointsFolder->Find("13"));
    Engine::Global<Engine::Scene>().Pause(true);
    // Changed during the pause, since resuming is when the new setting is taken up. With a 12-hour
    // clock no point may be named 13.
    Phone().facts.uses24HourClock = false;
    Engine::Global<Engine::Scene>().Pause(false);
    Frames(1);
    EXPECT_FALSE(sphere_->pointsFolder->Find("13"));
}

TEST_F(CompassManagerTest, TheBandOfTheMilkyWayIsALayerOfItsOwn) {
    // The Milky Way is shown if either layer is on. It is cut down to its centre only when the
    // current layer is on alone; the band wins when both are.
    const struct {
        bool current, band, isOn, onlyCenter;
    } cases[] = {
        {false, false, false, false}, {true, false, true, true}, {false, true, true, false}, {true, true, true, false}};
    for (const auto& c : cases) {
        layers_->SetKind(TableKind::MilkyWay_CurrentInfo, c.current);
        layers_->SetKind(TableKind::MilkyWay_Visibility, c.band);
        EXPECT_EQ(sphere_->MilkyWayOn(), c.isOn) << c.current << c.band;
        EXPECT_EQ(sphere_->MilkyWayOnlyCenter(), c.onlyCenter) << c.current << c.band;
    }
}

TEST_F(CompassManagerTest, EachViewHasItsOwnHelpers) {
    SetAll(true);
    sphere_->SetMode(true, false, 0);
    // Inside, the line of the rise goes but its point stays, while the sliding point and the
    // arrows appear. Going outside turns this round.
    EXPECT_FALSE(sphere_->ContainsStaticLine("SunDayRise"));
    EXPECT_TRUE(sphere_->ContainsStaticPoint("SunDayRise"));
    EXPECT_TRUE(sphere_->ContainsSlidingPoint("SunDay"));
    EXPECT_TRUE(sphere_->ContainsArrow("MoonCurrent"));
    EXPECT_TRUE(sphere_->ContainsArrow("MilkyWayCurrent"));
    sphere_->SetMode(false, false, 0);
    EXPECT_TRUE(sphere_->ContainsStaticLine("SunDayRise"));
    EXPECT_FALSE(sphere_->ContainsSlidingPoint("SunDay"));
    EXPECT_FALSE(sphere_->ContainsArrow("MoonCurrent"));
    // One request for entering the inside view and one for leaving it, with no repeats.
    EXPECT_EQ(Asked("SystemActions.KeepScreenOn"), (Texts{"on", "off"}));
}

TEST_F(CompassManagerTest, ArrowsStayAtTheTargetWhenTheWindowGrows) {
    auto& screen = Engine::Global<Engine::Screen>();
    sphere_->SetMode(true, false, 0);
    // Distance from the middle of the screen to the near edge of the arrow's box. It is 0 when
    // there is no box, which the check of the first value rules out.
    const auto fromMiddle = [&] {
        const auto box = sphere_->arrowsFolder->Find("arrow SunCurrent")->Get<AimArrow>()->Box();
        return box ? Length(box->Center() - screen.Size() / 2.0f) - box->width / 2 : 0;
    };
    Frames(1);
    const float before = fromMiddle();
    EXPECT_GT(before, 0);
    // Only the width grows. The height stays, and with it the distance in pixels that belongs to
    // an angle of view.
    screen.Set(2 * screen.Height(), screen.Height(), screen.Density(), {});
    Frames(1);
    EXPECT_NEAR(fromMiddle(), before, 1);
}

TEST_F(CompassManagerTest, TellsWhereTheTargetIsAimed) {
    using UI::Controls::ARButtonType;
    using UI::Controls::ARTarget;
    auto& target = Engine::Global<Engine::Scene>().Root().Instantiate(
        [](Engine::SceneObject& object) {
            auto& made = object.Add<ARTarget>();
            made.moonButton = &object.AddChild("Moon").Add<Interface::Button>();
        },
        "Target");
    // The manager of the fixture was built without a target, so it is replaced by one that gets
    // the target while being built.
    layers_->Object().Destroy();
    Frames(1);
    const auto build = [&](Engine::SceneObject& object) {
        layers_ = &object.Add<CompassManager>();
        layers_->controller = sphere_;
        layers_->arTarget = target.Get<ARTarget>();
    };
    Engine::Global<Engine::Scene>().Root().Instantiate(build, "Layers");
    std::vector<float> asked;
    layers_->ARTargetButtonClick.Add([&](ARButtonType type, float altitude, float azimuth) {
        asked = {static_cast<float>(type), altitude, azimuth};
    });
    sphere_->SetMode(true, false, 0);
    EXPECT_TRUE(target.IsActive());
    // A negative turn about x looks up, so -35 has to be reported as an altitude of 35.
    sphere_->mainCamera->Object().SetLocalRotation(Engine::Quaternion::Euler(-35, 200, 0));
    Interface::Button& moon = *target.Get<ARTarget>()->moonButton;
    moon.OnButtonClick(moon);
    // Stops the test if the click was not passed on, as the lines below read three entries.
    ASSERT_EQ(asked.size(), 3u);
    EXPECT_EQ(asked[0], 1);
    EXPECT_NEAR(asked[1], 35, 1e-3);
    EXPECT_NEAR(asked[2], 200, 1e-3);
    sphere_->SetMode(false, false, 0);
    EXPECT_FALSE(target.IsActive());
}

}  // namespace
}  // namespace Tovu::Quenvar
