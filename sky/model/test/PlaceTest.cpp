/*
 * Checks where bodies stand for an observer, and how orbits, rotations, light time, refraction and
 * the galactic plane enter into it. Part of the tests use the real sky and compare with published
 * places; the others use a simple ball on a circular orbit whose positions can be worked out by
 * hand. Lengths are in Earth radii and dates are UTC, which bodies convert to their own time
 * scale. A position can be asked from the Sun, with a zero vector, or from the centre of an
 * observer's planet, with a navigator. The screen is global state, reset around the test that sets
 * it.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "astronomy/mechanics/bodies/BaseBodyMath.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "sky/model/bodies/SmallSolarObject.h"
#include "sky/model/bodies/SolarObjectExtensions.h"
#include "sky/model/frames/SkyUtils.h"
#include "sky/model/search/PositionData.h"
#include "sky/model/test/PlannerSky.h"
#include "sky/model/test/StillViewer.h"

namespace Tovu::Sky {
namespace {

using MathLib::QuaternionD;
using MathLib::Vector3D;

// The tolerance is an absolute length. Positions from the Sun are some 23000 Earth radii long,
// where doubles are spaced about 4e-12 apart, so sums of them need more than the default.
void ExpectNear(const Vector3D& a, const Vector3D& b, double tolerance = 1e-12) {
    EXPECT_LT(Vector3D::Distance(a, b), tolerance) << a.ToString(9) << " " << b.ToString(9);
}

// Against a widely used ephemeris library, without refraction. It moves the planets by the time of their light.
TEST(Place, BodiesStandWhereAnEphemerisHasThem) {
    struct Place {
        double altitude, azimuth;
    };
    const struct {
        double jd, latitude, longitude, height;
        Place moon, sun, saturn;
    } cases[] = {
        {PlannerSky::Utc(2024, 3, 25, 7),
         48.85,
         2.35,
         35,
         {-11.8909, 281.0461},
         {11.9272, 100.7555},
         {15.8008, 123.4411}},
        {PlannerSky::Utc(2019, 7, 16, 21, 30),
         -33.87,
         151.21,
         58,
         {-5.6537, 239.5931},
         {5.1444, 60.0261},
         {-10.1401, 234.5385}},
        {PlannerSky::Utc(2025, 1, 5, 18),
         64.15,
         -21.94,
         30,
         {24.4951, 173.5204},
         {-10.6680, 239.6589},
         {17.9036, 187.0637}},
        {PlannerSky::Utc(2030, 6, 1, 12), 0, 100, 0, {-8.1119, 292.8695}, {-9.7510, 292.4376}, {-20.5817, 289.6650}},
        {PlannerSky::Utc(2000, 1, 1, 12), 29, -81, 0, {43.6851, 147.5621}, {-4.3139, 114.0055}, {-44.3963, 333.1536}},
        {PlannerSky::Utc(2024, 9, 18, 2, 44),
         40.71,
         -74.01,
         10,
         {36.9622, 137.9274},
         {-38.7788, 317.8919},
         {37.1187, 151.2332}},
    };
    const PlannerSky sky;
    const auto saturn = PlannerSky::Create(6);
    for (const auto& c : cases) {
        const PlanetNavigator navigator = sky.At(c.latitude, c.longitude, c.height);
        const auto expect = [&](const PlanetSolarObject& body, const Place& place, double tolerance) {
            EXPECT_NEAR(body.GetAltitude(c.jd, navigator), place.altitude, tolerance) << body.name << " " << c.latitude;
            EXPECT_NEAR(body.GetAzimuth(c.jd, navigator), place.azimuth, tolerance) << body.name << " " << c.latitude;
        };
        expect(*sky.moon, c.moon, 0.007);
        expect(*sky.sun, c.sun, 0.01);
        // The widest tolerance, because this navigator does not delay Saturn by its light, which
        // takes over an hour, and the reference does.
        expect(*saturn, c.saturn, 0.015);
    }
}

// A ball that keeps its axes and goes round in 100 days, if it turns at all.
class Ball : public Astronomy::BaseBodyMath {
public:
    // The period has to match the 100 in GetPosition, which puts the ball at {10, 0, 0} on day 0
    // and at {0, 0, 10} on day 25.
    explicit Ball(bool turns) : turns_(turns) { orbitPeriod_ = 100; }
    Vector3D GetPosition(double jd) const override {
        return {10 * std::cos(jd * 2 * M_PI / 100), 0, 10 * std::sin(jd * 2 * M_PI / 100)};
    }
    bool HasRotation() const override { return turns_; }
    QuaternionD GetSpin(double) const override { return {}; }
    QuaternionD GetEquatorOrientation(double) const override { return {}; }

private:
    bool turns_;
};

// Each ball has the same id and name, so the tests tell them apart by address. The radius of 6371
// km makes the surface lie at length 1.
std::shared_ptr<SolarObject> MakeBall(bool turns, std::shared_ptr<const SolarObject> parent = nullptr) {
    return std::make_shared<SolarObject>(7, SkyObjectType::Mission, "Ball",
                                         SolarOrbit("Ball", std::move(parent), std::make_shared<Ball>(turns), false, 0),
                                         6371, false);
}

// What stays at the centre of the Earth is where the Earth is, on whatever time scale it moves.
TEST(Place, AMoonOnAnotherTimeScaleKeepsToItsPlanet) {
    class Center : public Ball {
    public:
        Center() : Ball(true) {}
        Vector3D GetPosition(double) const override { return {}; }
        // This leaves the date as it is, while the Earth converts it to its own scale. Handing the
        // moon's converted date on to its parent would put the Earth in a slightly different
        // place.
        bool TakesUtc() const override { return true; }
    };
    const PlannerSky sky;
    const SolarObject center(1, SkyObjectType::Satellite, "Center",
                             SolarOrbit("Center", sky.earth, std::make_shared<Center>(), false, 0), 0, false);
    const double jd = PlannerSky::Utc(2024, 3, 25, 7);
    EXPECT_EQ(center.CalculationTime(jd), jd);
    EXPECT_EQ(center.ParentName(jd), "Earth");
    ExpectNear(center.LocalPosition(jd), {});
    ExpectNear(center.GetPosition(jd, Vector3D::zero), sky.earth->GetPosition(jd, Vector3D::zero));
}

TEST(Place, AnObserverHasHisOwnFrame) {
    const auto observer = std::make_shared<LocationObserver>(MakeBall(true), LocationService::Location(0, 0, 0));
    // The companion is a copy, but both hold the same observer, so a later move has to reach both.
    const PlanetNavigator navigator(observer), companion(navigator);
    // At latitude and longitude 0 up is x, north is y and east is z. The ball's place on its orbit
    // does not enter, as positions are counted from the planet's centre.
    ExpectNear(navigator.Up(5), {1, 0, 0});
    ExpectNear(navigator.Forward(5), {0, 1, 0});
    ExpectNear(navigator.LookRotation(5) * Vector3D::right, {0, 0, 1});
    ExpectNear(navigator.Position(5), {1, 0, 0});
    ExpectNear(navigator.NorthPolePosition(5), {0, 1, 0});

    const QuaternionD look = navigator.LookRotation(5);
    // Lengths other than 1 are used on purpose: angles must depend on the direction alone.
    EXPECT_NEAR(SkyUtils::Altitude({2, 0, 0}, navigator.Up(5)), 90, 1e-9);
    EXPECT_NEAR(SkyUtils::Azimuth({0, 1, 0}, look), 0, 1e-9);
    EXPECT_NEAR(SkyUtils::Azimuth({0, 0, 3}, look), 90, 1e-9);
    EXPECT_NEAR(SkyUtils::Latitude({3, 3, 0}, navigator.PlanetLocalRotation(5)), 45, 1e-9);
    ExpectNear(SkyUtils::Polar(M_PI / 2, 0), {-1, 0, 0});

    // Both follow, also for a date that they were asked before.
    observer->SetCurrentLocation({0, 90, 1000});
    for (const PlanetNavigator* each : {&navigator, &companion}) {
        // Longitude 90 turns the place from x to z. The height is in metres and the radius in km,
        // so 1000 m add 1 / 6371. Asking for day 5 again shows that an answer kept from before the
        // move is not reused.
        ExpectNear(each->Position(5), {0, 0, 1 + 1 / 6371.0});
    }
}

TEST(Place, RightAscensionAndDeclinationComeBack) {
    for (const auto& [ra, dec] : {std::pair{12.0, 45.0}, {23.5, -89.0}, {6.0, 0.0}, {0.001, 10.0}}) {
        // The factor 3 must drop out, since right ascension and declination belong to a direction.
        const auto back = SkyUtils::WorldToRaDec(SkyUtils::RaDecToWorld(ra, dec) * 3);
        EXPECT_NEAR(back.ra, ra, 1e-5);
        EXPECT_NEAR(back.dec, dec, 1e-5);
    }
    // Right ascension comes back above 0 and up to 24, so 0 itself returns as 24.
    EXPECT_EQ(SkyUtils::WorldToRaDec(SkyUtils::RaDecToWorld(0, 20)).ra, 24);
    // At the pole each right ascension means the same point, so just the declination is compared.
    EXPECT_NEAR(SkyUtils::WorldToRaDec(SkyUtils::RaDecToWorld(5, -90)).dec, -90, 1e-5);
}

TEST(Place, AMoonStandsAtItsPlanetAndTheObserverAtHome) {
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(10, 20);
    const double jd = PlannerSky::Utc(2024, 5, 1), tdb = sky.moon->CalculationTime(jd);
    // The Moon's own theory gives its place from the Earth and wants the converted date; the
    // Earth's GetPosition takes UTC and converts by itself.
    ExpectNear(sky.moon->GetPosition(jd, Vector3D::zero),
               sky.moon->EclipticPosition(tdb) + sky.earth->GetPosition(jd, Vector3D::zero), 1e-9);
    ExpectNear(sky.earth->GetPosition(jd, navigator), Vector3D::zero);
    EXPECT_EQ(sky.moon->GlobalPeriod(jd), sky.earth->Period(jd));
    EXPECT_TRUE(sky.moon->IsMoon());
    // A view of a moon has room for its planet.
    const double tan = std::tan(sky.moon->TargetFov(Vector3D::zero, jd, navigator) * M_PI / 360);
    EXPECT_NEAR(tan * sky.moon->GetPosition(jd, navigator).Magnitude(), sky.earth->Radius() * SkyUtils::FramingRatio(),
                1e-9);
}

TEST(Place, AFrameRemembersWhereItsViewerStood) {
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(10, 20);
    const double jd = PlannerSky::Utc(2024, 5, 1);
    StillViewer viewer, other;
    other.place = {0, 30, 0};
    // Must come before the directions are asked: it stores the Moon's place for this viewer. A
    // viewer that was not passed here still has to get a direction from its own place.
    sky.moon->UpdatePositions(jd, navigator, &viewer);
    const Vector3D moon = sky.moon->GetPosition(jd, navigator);
    ExpectNear(sky.moon->GetDirection(viewer, jd, navigator), moon.Normalized());
    ExpectNear(sky.moon->GetDirection(other, jd, navigator), (moon - other.place).Normalized());
}

TEST(Place, ADiscShowsWhileItReachesIntoTheScreen) {
    Engine::ResetGlobals();
    Engine::Global<Engine::Screen>().Set(1000, 2000, 400, {});
    // The upper edge is at 45 degrees.
    const auto isVisible = [](const Vector3D& direction) { return SkyUtils::IsVisible(direction, {}, 1, 20); };
    EXPECT_TRUE(isVisible({0, 0, 1}));
    EXPECT_FALSE(isVisible({0, 0, -1}));
    // The screen is 1000 by 2000 pixels, so z = 1 is 1000 pixels off. The disc of 20 pixels
    // reaches 10 past its centre: 1009 is within 1000 + 10 and 1011 is not. At the sides the same
    // holds for 509 and 511 against 500 + 10.
    EXPECT_TRUE(isVisible({0, 1.009, 1}));
    EXPECT_FALSE(isVisible({0, 1.011, 1}));
    EXPECT_TRUE(isVisible({0.509, 0, 1}));
    EXPECT_FALSE(isVisible({0.511, 0, 1}));
    Engine::ResetGlobals();
}

TEST(Place, ABodyWithoutATurnOfItsOwnFollowsItsOrbit) {
    const QuaternionD rotation = MakeBall(false)->LocalRotation(2451545);
    const Vector3D up = rotation * Vector3D::up, forward = rotation * Vector3D::forward;
    // Dividing by the orbit's radius of 10 gives the unit vector outwards. The date is converted
    // first, because LocalRotation does so too.
    const Vector3D out = Ball(false).GetPosition(MakeBall(false)->CalculationTime(2451545)) / 10;
    ExpectNear(up, out, 1e-9);
    // The derivative of {cos, 0, sin} is {-sin, 0, cos}, so forward is the direction of travel.
    ExpectNear(forward, {-out.z, 0, out.x}, 1e-9);
}

TEST(Place, SegmentsFollowEachOther) {
    const auto sun = MakeBall(true), planet = MakeBall(true), body = MakeBall(true, sun);
    // Both segments are copies of the ball's orbit under a new name, so a parent or date set on
    // one does not touch the other.
    SolarOrbit first("first", body->Orbits().front()), second("second", first);
    second.parent = planet;
    first.finishJD = second.startJD = 100;
    second.finishJD = 200;
    body->SetOrbits({first, second});
    EXPECT_EQ(body->OrbitByJd(99.9)->name, "first");
    // A segment owns its start but not its finish, so the shared date belongs to the later one.
    // The last segment still answers for its own finish.
    EXPECT_EQ(body->OrbitByJd(100)->name, "second");
    EXPECT_EQ(body->OrbitByJd(200)->name, "second");
    // Parents come in the order of the segments. Both have id 7, so comparing by id would lose
    // one.
    EXPECT_EQ(body->AllParents(), (std::vector<const SolarObject*>{sun.get(), planet.get()}));
}

TEST(Place, AProbeStandsOnItsBodyForATime) {
    const auto planet = MakeBall(true), probe = MakeBall(true, planet);
    // Copied before the dates are set, so each part keeps its own open end.
    SolarOrbit way = probe->Orbits().front(), landed = way;
    way.finishJD = landed.startJD = 100;
    landed.orbitType = SolarOrbit::OrbitType::Stationary;
    probe->SetOrbits({way, landed});
    EXPECT_FALSE(planet->HasLandingMission(probe.get(), 99));
    EXPECT_TRUE(planet->HasLandingMission(probe.get(), 101));
    // The probe is not its own parent. As planet and probe share an id, the id alone cannot decide
    // this.
    EXPECT_FALSE(probe->HasLandingMission(probe.get(), 101));
    EXPECT_FALSE(planet->HasLandingMission(nullptr, 101));
    // The probe's least size is 2 / 2.5 = 0.8 of the Moon's.
    EXPECT_EQ(SolarObjectExtensions::MinAllowablePixelSize(*probe) * 2.5f,
              SolarObjectExtensions::MinAllowablePixelSize(*PlannerSky::Create(31)) * 2);
}

TEST(Place, LightTakesItsTimeWhereTheSkyIsDrawnWithIt) {
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(0, 0);
    // An unnamed type is enough for one object; the inherited constructors let it be built in the
    // same declaration.
    struct : PlanetNavigator {
        using PlanetNavigator::PlanetNavigator;
        bool SimulatesLightSpeed() const override { return true; }
    } slowLight(sky.earth, LocationService::Location(0, 0, 0));
    const double jd = PlannerSky::Utc(2024, 5, 1);
    const Vector3D now = sky.sun->GetPosition(jd, navigator);
    EXPECT_EQ(sky.sun->LightSpeedTimeCorrection(jd, navigator), 0);
    const double minutes = sky.sun->LightSpeedTimeCorrection(jd, slowLight) * 1440;
    const Vector3D seen = sky.sun->GetPosition(jd, slowLight);
    EXPECT_NEAR(minutes, 8.38, 0.01);
    // The Sun is the origin and does not move, so the delay shows as the Earth's place 8.38
    // minutes earlier, seen the other way round.
    ExpectNear(seen, -navigator.Center(jd - minutes / 1440), 1e-6);
    // 206265 turns radians into arcseconds. The Earth goes about 0.986 degrees a day, in 8.38
    // minutes about 20.6 arcseconds.
    EXPECT_NEAR(Vector3D::Angle(now, seen) * 206265, 20, 1);
}

TEST(Place, OneRecordHoldsAPlace) {
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(48.85, 2.35);
    const double noon = PlannerSky::Utc(2024, 12, 20, 12), dusk = PlannerSky::Utc(2024, 12, 20, 17, 20);
    const PositionData low = PositionData::GetPositionData(*sky.sun, noon, navigator);
    // Refraction lifts the low winter Sun by 3.02 arcminutes, about 0.05 degrees.
    EXPECT_NEAR(low.CorrectedAltitude - low.Altitude, 3.02 / 60, 0.001);
    EXPECT_NEAR(sky.sun->GetRefractionCorrection(noon, navigator), 3.02 / 60, 0.001);
    const PositionData dark = PositionData::GetPositionData(*sky.sun, dusk, navigator);
    EXPECT_LT(dark.Altitude, -10);
    // So far below the horizon no refraction is added, and the two altitudes are exactly equal.
    EXPECT_EQ(dark.CorrectedAltitude, dark.Altitude);
    EXPECT_EQ(dark.Jd, dusk);
    ExpectNear(dark.Position, sky.sun->GetPosition(dusk, navigator));
    const PositionData far = PositionData::GetPositionData(MilkyWayObject(), noon, navigator);
    EXPECT_EQ(far.CorrectedAltitude, far.Altitude);
}

TEST(Place, TheMilkyWayLiesAlongItsPlane) {
    const MilkyWayObject center;
    const QuaternionD plane = center.PlaneRotationInEclipticSystem();
    // Galactic coordinates: the north pole at 12h 51.4m, +27.13 degrees.
    EXPECT_LT(Vector3D::Angle(plane * Vector3D::up, SkyUtils::RaDecToWorld(12.857, 27.13)) * 57.3, 0.1);
    ExpectNear(plane * Vector3D::forward, center.Direction(), 1e-9);

    // From Chile in July the centre passes overhead: the place agrees with the hour angle by sidereal time.
    const PlannerSky sky;
    const PlanetNavigator navigator = sky.At(-24.63, -70.4);
    const double jd = PlannerSky::Utc(2024, 7, 1, 4, 0);
    // Sidereal time at Greenwich in degrees, plus the longitude, which is negative to the west.
    // Whole turns need not be taken off, as the angle goes into a cosine; without them this is
    // about 269.3 degrees.
    const double sidereal = 280.46061837 + 360.98564736629 * (jd - 2451545) - 70.4;
    const double hourAngle = (sidereal - (center.Ra + 0.0265) * 15) * M_PI / 180;  // precession since 2000
    const double lat = -24.63 * M_PI / 180, dec = -29.01 * M_PI / 180;
    const double sine = std::sin(lat) * std::sin(dec) + std::cos(lat) * std::cos(dec) * std::cos(hourAngle);
    EXPECT_NEAR(center.GetAltitude(jd, navigator), std::asin(sine) * 180 / M_PI, 0.05);
    // PlaneRotation is relative to the observer's view, so LookRotation must bring it back before
    // it can be compared with a direction in the world.
    ExpectNear(navigator.LookRotation(jd) * (center.PlaneRotation(jd, navigator) * Vector3D::forward),
               center.Direction(), 1e-9);
}

TEST(Place, SmallBodiesComeFromTheirRecords) {
    Data::Asteroid asteroid;
    asteroid.ModelType = SourceType::Server;
    Data::Dwarf dwarf;
    dwarf.Albedo = 0;
    dwarf.ModelType = SourceType::Local;
    const SolarOrbit orbit = MakeBall(true)->Orbits().front();
    const AsteroidSolarObject a(asteroid, orbit);
    const DwarfSolarObject d(dwarf, orbit);
    // The asteroid's record has no albedo and gets 0.25, while the dwarf's albedo of 0 is a value
    // and must be kept.
    EXPECT_EQ(a.Albedo, 0.25);
    EXPECT_EQ(a.ObjectModelType, ModelType::Default);
    EXPECT_TRUE(a.IsElliptical());
    EXPECT_EQ(d.Albedo, 0);
    EXPECT_EQ(d.ObjectModelType, ModelType::Custom);
    EXPECT_EQ(d.SurfaceRadiusAtMaximalZoom(), 1);
    // Neither record sets an id, so the kind of object has to tell them apart.
    EXPECT_FALSE(SkyObject::AreObjectsEqual(&a, &d));
}

TEST(Place, BodiesAreMadeWithTheirParents) {
    // The Moon's record comes first, one has no theory, and two are each other's parents.
    std::vector<Data::Planet> records(6);
    const std::pair<int, std::optional<int>> ids[] = {{31, 3}, {0, {}}, {3, 0}, {1234, 0}, {1, 2}, {2, 1}};
    for (std::size_t i = 0; i < records.size(); ++i) std::tie(records[i].Id, records[i].ParentId) = ids[i];
    const auto objects = SolarConstructor::CreatePlanetObjects(records);
    // Of six records three are left, in their order: 31, 0 and 3. The one without a theory and the
    // two that wait for each other are left out, and the circle must not keep the construction
    // from ending.
    ASSERT_EQ(objects.size(), 3u);
    EXPECT_TRUE(objects[0]->IsMoon());
    EXPECT_EQ(objects[0]->Parent(2451545)->id, 3);
    EXPECT_EQ(objects[0]->Parent(2451545)->Parent(2451545)->id, 0);
    // The Moon's parent is an Earth of its own, equal in id but not the object in the list.
    EXPECT_NE(objects[0]->Parent(2451545), objects[2].get());
    EXPECT_FALSE(objects[2]->IsMoon());
    EXPECT_TRUE(dynamic_cast<const SunSolarObject*>(objects[1].get()));
    for (const int id : {0, 8}) EXPECT_TRUE(SolarObjectExtensions::IsClassicSolarObject(*PlannerSky::Create(id)));
    EXPECT_FALSE(SolarObjectExtensions::IsClassicSolarObject(*objects[0]));
}

}  // namespace
}  // namespace Tovu::Sky
