/*
 * Builds the Sun, the planets and their moons, giving each an orbit model, a rotation model and
 * the parent or the frames it is placed against. The Create functions hold the numbers, and small
 * helpers assemble the groups that are put together alike. The Recipes table ties an identifier to
 * one of these functions and to the identifier of its parent. SolarSystem::Create and ParentOf
 * only look things up there, while Shared walks up the parents first and keeps what it makes in a
 * static map.
 */
#include "astronomy/mechanics/bodies/SolarSystem.h"

#include <map>
#include <utility>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/orbits/EllipticalOrbit.h"
#include "astronomy/mechanics/orbits/JupiterMoonsOrbit.h"
#include "astronomy/mechanics/orbits/LunarElp82Orbit.h"
#include "astronomy/mechanics/orbits/SaturnMoonsOrbit.h"
#include "astronomy/mechanics/orbits/UranusMoonsOrbit.h"
#include "astronomy/mechanics/orbits/VSOP87Orbits.h"
#include "astronomy/mechanics/rotation/EarthRotation.h"
#include "astronomy/mechanics/rotation/IAURotation.h"
#include "astronomy/mechanics/rotation/PlanetRotation.h"

namespace Tovu::Astronomy {
namespace {

using namespace Planets::Theory;
using std::make_shared;

// Noon on 1 January 2000 as a Julian date, the epoch given to the rotation models of the giant
// planets and Hyperion.
constexpr double kJ2000 = 2451545;

// The frame names the plane from which the rotation is given, so the two must be chosen together:
// IAUElements go with the equator here, the other models with the ecliptic. A wrong pair still
// compiles and only tilts the planet.
BodyPtr Planet(const char* theory, BodyMath::RotationPtr rotation, const BodyMath::FramePtr& bodyFrame,
               const BodyPtr& sun) {
    return make_shared<BodyMath>(VSOP87Orbits::CreateVSOP87Orbit(theory), std::move(rotation), bodyFrame, sun);
}

// Theory cannot be deduced from its nested type Moon, so callers must name it. Nothing ties the
// moon to its elements either: hand in those of another and the body moves as one moon and turns
// as the other.
template <class Theory>
BodyPtr Moon(typename Theory::Moon moon, const IAUElements& rotation, const BodyPtr& planet) {
    return make_shared<BodyMath>(make_shared<Theory>(moon), make_shared<IAURotationModel>(rotation),
                                 BodyMath::EquatorFrame(), planet);
}

// The ellipse comes as a braced temporary that dies with the call, so make_shared copies it into
// an object the body can keep.
BodyPtr MarsMoon(const EllipticalOrbit& orbit, const IAUElements& rotation, const BodyPtr& mars) {
    return make_shared<BodyMath>(make_shared<EllipticalOrbit>(orbit), make_shared<IAURotationModel>(rotation),
                                 BodyMath::EquatorFrame(), mars);
}

BodyPtr NeptuneMoon(const EllipticalOrbit& orbit, const UniformRotationModel& rotation, const BodyPtr& neptune) {
    return make_shared<BodyMath>(make_shared<EllipticalOrbit>(orbit), make_shared<UniformRotationModel>(rotation),
                                 BodyMath::EquatorFrame(), neptune);
}

// A frame comes last where other bodies have a parent. The rotation is given from the ecliptic and
// the ellipse from the equator, so the two frames must not change places.
BodyPtr AboutPlutosCentre(const EllipticalOrbit& orbit, const UniformRotationModel& rotation) {
    return make_shared<BodyMath>(make_shared<EllipticalOrbit>(orbit), make_shared<UniformRotationModel>(rotation),
                                 BodyMath::EclipticFrame(), BodyMath::EquatorFrame());
}

}  // namespace

BodyPtr PrimaryPlanets::CreateSun() {
    return make_shared<BodyMath>(make_shared<SunOrbit>(), make_shared<SimpleRotationModel>(0, 90, 25.05f, true),
                                 BodyMath::EclipticFrame(), BodyMath::EclipticFrame());
}
BodyPtr PrimaryPlanets::CreateMercury(const BodyPtr& sun) {
    return Planet("vsop87-mercury",
                  make_shared<IAURotationModel>(IAUElements{281.01, -0.033, 61.45, -0.005, 329.548, 6.1385025}),
                  BodyMath::EquatorFrame(), sun);
}
BodyPtr PrimaryPlanets::CreateVenus(const BodyPtr& sun) {
    // The last element is in degrees a day. It is negative because Venus turns backwards, once in
    // 360 / 1.4813688 = 243.02 days.
    return Planet("vsop87-venus", make_shared<IAURotationModel>(IAUElements{272.76, 0, 67.16, 0, 160.2, -1.4813688}),
                  BodyMath::EquatorFrame(), sun);
}
BodyPtr PrimaryPlanets::CreateEarth(const BodyPtr& sun) {
    return Planet("vsop87-earth", make_shared<SEarthRotationModel>(), BodyMath::EclipticFrame(), sun);
}
BodyPtr PrimaryPlanets::CreateMars(const BodyPtr& sun) {
    return Planet(
        "vsop87-mars",
        make_shared<IAURotationModel>(IAUElements{317.68143, -0.1061, 52.8865, -0.0609, 176.63, 350.89198226}),
        BodyMath::EquatorFrame(), sun);
}
BodyPtr PrimaryPlanets::CreateJupiter(const BodyPtr& sun) {
    // The first number is the length of a turn in days: 0.41354 * 24 = 9.925 hours. Saturn, Uranus
    // and Neptune below follow the same pattern with 10.656, 17.24 and 16.11 hours.
    return Planet("vsop87-jupiter",
                  make_shared<JupiterRotationModel>(0.4135380208333333, 305.38, kJ2000, 2.22f, 337.8f),
                  BodyMath::EclipticFrame(), sun);
}
BodyPtr PrimaryPlanets::CreateSaturn(const BodyPtr& sun) {
    return Planet("vsop87-saturn",
                  make_shared<UniformRotationModel>(0.44400925916666667, 358.93f, kJ2000, 28.052f, 169.528f),
                  BodyMath::EclipticFrame(), sun);
}
BodyPtr PrimaryPlanets::CreateUranus(const BodyPtr& sun) {
    return Planet("vsop87-uranus",
                  make_shared<UniformRotationModel>(0.7183333333333333, 331.13f, kJ2000, 97.722f, 167.647f),
                  BodyMath::EclipticFrame(), sun);
}
BodyPtr PrimaryPlanets::CreateNeptune(const BodyPtr& sun) {
    return Planet("vsop87-neptune", make_shared<UniformRotationModel>(0.67125, 228.66f, kJ2000, 28.03f, 49.24f),
                  BodyMath::EclipticFrame(), sun);
}
// VSOP87 does not cover Pluto, so this body goes past the Planet helper and follows a fixed
// ellipse. It fits best near its epoch, 2457218, which is noon on 14 July 2015, and drifts from
// the real Pluto with the years.
BodyPtr PrimaryPlanets::CreatePluto(const BodyPtr& sun) {
    // Of July 2015, when New Horizons found Pluto there. Never changes, so one serves all.
    static const auto ellipse =
        make_shared<EllipticalOrbit>(4428386066.315085, 0.2501753599414292, 17.16199718711267, 110.287812906307,
                                     113.3691987692342, 37.59868860482319, 90602.24500390254, 2457218);
    return make_shared<BodyMath>(ellipse, make_shared<SimpleRotationModel>(300, 42.95f, 6.387206f),
                                 BodyMath::EclipticFrame(), sun);
}
BodyPtr PrimaryPlanets::CreateMoon() {
    // The Moon is placed against the ecliptic frame and takes no Earth, which is why the table
    // below lists it without a parent.
    return make_shared<BodyMath>(make_shared<LunarElp82Orbit>(&SumLargeLunarTerms),
                                 make_shared<IAULunarRotationModel>(), BodyMath::EquatorFrame(),
                                 BodyMath::EclipticFrame());
}

// The ellipses of these moons, of Neptune's and of Pluto and Charon fit the masses that hold them by Kepler's third
// law, within half a hundredth. Those that turn one side to their neighbour do so in the time that JPL's constants
// give.
BodyPtr MarsMoons::CreatePhobos(const BodyPtr& mars) {
    // The first number is the distance at the pericentre, not half the long axis. That axis
    // follows from the eccentricity: 9235.60428 / (1 - 0.0151) = 9377.2 km. Only so do Phobos and
    // Deimos agree on the mass of Mars; the bare number would miss by over four hundredths.
    return MarsMoon({9235.60428, 0.0151, 1.082, 16.946, 157.116, 271.138, 0.31891023, 2455198}, IAUMoons::Phobos, mars);
}
BodyPtr MarsMoons::CreateDeimos(const BodyPtr& mars) {
    return MarsMoon({23455.457144, 0.00033, 1.791, 318.37, 358.233, 158.554, 1.2624407, 2455198}, IAUMoons::Deimos,
                    mars);
}

BodyPtr JupiterMoons::CreateCallisto(const BodyPtr& jupiter) {
    return Moon<JupiterMoonsOrbit>(JupiterMoonsOrbit::Callisto, IAUMoons::Callisto, jupiter);
}
BodyPtr JupiterMoons::CreateGanymede(const BodyPtr& jupiter) {
    return Moon<JupiterMoonsOrbit>(JupiterMoonsOrbit::Ganymede, IAUMoons::Ganymede, jupiter);
}
BodyPtr JupiterMoons::CreateEuropa(const BodyPtr& jupiter) {
    return Moon<JupiterMoonsOrbit>(JupiterMoonsOrbit::Europa, IAUMoons::Europa, jupiter);
}
BodyPtr JupiterMoons::CreateIo(const BodyPtr& jupiter) {
    return Moon<JupiterMoonsOrbit>(JupiterMoonsOrbit::Io, IAUMoons::Io, jupiter);
}

BodyPtr SaturnMoons::CreateHyperion(const BodyPtr& saturn) {
    // Does not use the Moon helper, since the rotation is a uniform one and no frame is passed.
    // The real Hyperion tumbles chaotically, so no fixed period can follow it for long.
    return make_shared<BodyMath>(make_shared<SaturnMoonsOrbit>(SaturnMoonsOrbit::Hyperion),
                                 make_shared<UniformRotationModel>(5, 0, kJ2000, 61, 145, 7.0128), saturn);
}
BodyPtr SaturnMoons::CreateIapetus(const BodyPtr& saturn) {
    return Moon<SaturnMoonsOrbit>(SaturnMoonsOrbit::Iapetus, IAUMoons::Iapetus, saturn);
}
BodyPtr SaturnMoons::CreateTitan(const BodyPtr& saturn) {
    return Moon<SaturnMoonsOrbit>(SaturnMoonsOrbit::Titan, IAUMoons::Titan, saturn);
}
BodyPtr SaturnMoons::CreateRhea(const BodyPtr& saturn) {
    return Moon<SaturnMoonsOrbit>(SaturnMoonsOrbit::Rhea, IAUMoons::Rhea, saturn);
}
BodyPtr SaturnMoons::CreateDione(const BodyPtr& saturn) {
    return Moon<SaturnMoonsOrbit>(SaturnMoonsOrbit::Dione, IAUMoons::Dione, saturn);
}
BodyPtr SaturnMoons::CreateTethys(const BodyPtr& saturn) {
    return Moon<SaturnMoonsOrbit>(SaturnMoonsOrbit::Tethys, IAUMoons::Tethys, saturn);
}
BodyPtr SaturnMoons::CreateEnceladus(const BodyPtr& saturn) {
    return Moon<SaturnMoonsOrbit>(SaturnMoonsOrbit::Enceladus, IAUMoons::Enceladus, saturn);
}
BodyPtr SaturnMoons::CreateMimas(const BodyPtr& saturn) {
    return Moon<SaturnMoonsOrbit>(SaturnMoonsOrbit::Mimas, IAUMoons::Mimas, saturn);
}

BodyPtr UranusMoons::CreateOberon(const BodyPtr& uranus) {
    return Moon<UranusMoonsOrbit>(UranusMoonsOrbit::Oberon, IAUMoons::Oberon, uranus);
}
BodyPtr UranusMoons::CreateTitania(const BodyPtr& uranus) {
    return Moon<UranusMoonsOrbit>(UranusMoonsOrbit::Titania, IAUMoons::Titania, uranus);
}
BodyPtr UranusMoons::CreateUmbriel(const BodyPtr& uranus) {
    return Moon<UranusMoonsOrbit>(UranusMoonsOrbit::Umbriel, IAUMoons::Umbriel, uranus);
}
BodyPtr UranusMoons::CreateAriel(const BodyPtr& uranus) {
    return Moon<UranusMoonsOrbit>(UranusMoonsOrbit::Ariel, IAUMoons::Ariel, uranus);
}
BodyPtr UranusMoons::CreateMiranda(const BodyPtr& uranus) {
    return Moon<UranusMoonsOrbit>(UranusMoonsOrbit::Miranda, IAUMoons::Miranda, uranus);
}

BodyPtr NeptuneMoons::CreateTriton(const BodyPtr& neptune) {
    // The period of the ellipse and that of the rotation are both 5.8768541 days, which keeps one
    // side towards Neptune. Change them together, here and for Larissa and Proteus, or that side
    // slowly drifts away.
    return NeptuneMoon({354757.17961, 2.285e-05, 156.82624, 147.899288, 293.0924, 315.726316, 5.8768541, 2447763.5},
                       {5.8768541, 77.41f, 2447763.5, 110.44f, 206.17f}, neptune);
}
BodyPtr NeptuneMoons::CreateLarissa(const BodyPtr& neptune) {
    return NeptuneMoon({73445.0328, 0.0014, 0.744, 324.857, 215.004, 157.543, 0.554654, 2451545},
                       {0.554654, 179.41f, 2450085.5, 46.59f, 29.36f}, neptune);
}
BodyPtr NeptuneMoons::CreateProteus(const BodyPtr& neptune) {
    return NeptuneMoon({117529.38241175, 0.0005, 1.09, 330.943, 267.246, 213.916, 1.122315, 2450085.5},
                       {1.122315, 93.38f, 2450085.5, 47.09f, 29.27f}, neptune);
}
BodyPtr NeptuneMoons::CreateNereid(const BodyPtr& neptune) {
    // Not locked to Neptune: it turns in 0.48 days but needs 360 for an orbit. With an
    // eccentricity of 0.7512 its distance swings from 1.37 to about 9.66 million km.
    return NeptuneMoon({1371733.392, 0.7512, 28.385, 190.678, 17.69, 36.056, 360.13619, 2447763.5},
                       {0.48, 0, 2447763.5, 0, 0}, neptune);
}

// Their arguments of the pericentre differ by half a turn, which keeps the two opposite each other.
BodyPtr PlutoSystem::CreatePluto() {
    // The sixth numbers here and for Charon, -483.0139 and -123.0139, lie exactly 360 degrees
    // apart and so mean the same angle. Period and epoch must also stay equal in both, or the pair
    // would leave its common line.
    return AboutPlutosCentre({2035.9818396, 0.003484, 96.168, 223.0539, 337.92, -483.0139, 6.387206, 2452600.5},
                             {6.387206, 52.25, 2452600.5, 115.6f, 228.34f});
}
BodyPtr PlutoSystem::CreateCharon() {
    // Differs from Pluto's ellipse in size and by the half turn. Charon runs 17466.33 / 2035.98 =
    // 8.58 times as far from the centre of mass.
    return AboutPlutosCentre({17466.3345384, 0.003484, 96.168, 223.0539, 157.92, -123.0139, 6.387206, 2452600.5},
                             {6.387206, 231.9, 2452600.5, 115.9f, 227.3f});
}

namespace {

// How to make one body: the identifier of its parent, or NoParent, and a plain function pointer,
// which can carry no state of its own.
struct Recipe {
    int parent;
    BodyPtr (*create)(const BodyPtr& parent);
};

// Gives a function without a parameter the signature that Recipe wants and drops the parent. The
// function is a template argument because a plain pointer could not capture it.
template <BodyPtr (*create)()>
BodyPtr Alone(const BodyPtr&) {
    return create();
}

// Built on the first call, so it does not depend on the order in which statics of other files
// start. A parent named here needs its own entry, and the chain must end at NoParent, or Shared
// would not come to an end.
const std::map<int, Recipe>& Recipes() {
    static const std::map<int, Recipe> recipes = {
        {0, {SolarSystem::NoParent, Alone<PrimaryPlanets::CreateSun>}},
        {1, {0, PrimaryPlanets::CreateMercury}},
        {2, {0, PrimaryPlanets::CreateVenus}},
        {3, {0, PrimaryPlanets::CreateEarth}},
        {4, {0, PrimaryPlanets::CreateMars}},
        {5, {0, PrimaryPlanets::CreateJupiter}},
        {6, {0, PrimaryPlanets::CreateSaturn}},
        {7, {0, PrimaryPlanets::CreateUranus}},
        {8, {0, PrimaryPlanets::CreateNeptune}},
        {9, {0, PrimaryPlanets::CreatePluto}},
        {31, {SolarSystem::NoParent, Alone<PrimaryPlanets::CreateMoon>}},
        {41, {4, MarsMoons::CreatePhobos}},
        {42, {4, MarsMoons::CreateDeimos}},
        {51, {5, JupiterMoons::CreateCallisto}},
        {52, {5, JupiterMoons::CreateGanymede}},
        {53, {5, JupiterMoons::CreateEuropa}},
        {54, {5, JupiterMoons::CreateIo}},
        {61, {6, SaturnMoons::CreateHyperion}},
        {62, {6, SaturnMoons::CreateIapetus}},
        {63, {6, SaturnMoons::CreateTitan}},
        {64, {6, SaturnMoons::CreateRhea}},
        {65, {6, SaturnMoons::CreateDione}},
        {66, {6, SaturnMoons::CreateTethys}},
        {67, {6, SaturnMoons::CreateEnceladus}},
        {68, {6, SaturnMoons::CreateMimas}},
        {71, {7, UranusMoons::CreateOberon}},
        {72, {7, UranusMoons::CreateTitania}},
        {73, {7, UranusMoons::CreateUmbriel}},
        {74, {7, UranusMoons::CreateAriel}},
        {75, {7, UranusMoons::CreateMiranda}},
        {81, {8, NeptuneMoons::CreateTriton}},
        {82, {8, NeptuneMoons::CreateLarissa}},
        {83, {8, NeptuneMoons::CreateProteus}},
        {84, {8, NeptuneMoons::CreateNereid}},
        {91, {SolarSystem::NoParent, Alone<PlutoSystem::CreatePluto>}},
        {92, {SolarSystem::NoParent, Alone<PlutoSystem::CreateCharon>}},
    };
    return recipes;
}

}  // namespace

// Does not check that the parent is the one ParentOf names: Io given the Sun would be placed from
// the Sun. For 0, 31, 91 and 92 the parent is ignored.
BodyPtr SolarSystem::Create(int id, const BodyPtr& parent) {
    const auto found = Recipes().find(id);
    return found == Recipes().end() ? nullptr : found->second.create(parent);
}

// NoParent also answers an unknown identifier, so it does not prove that the body exists.
int SolarSystem::ParentOf(int id) {
    const auto found = Recipes().find(id);
    return found == Recipes().end() ? NoParent : found->second.parent;
}

// Asked first for 54, it calls itself for 5 and then for 0, makes the Sun, Jupiter and Io in that
// order and keeps all three. The map has no lock, so calls must stay on one thread.
BodyPtr SolarSystem::Shared(int id) {
    static std::map<int, BodyPtr> bodies;
    const auto found = bodies.find(id);
    if (found != bodies.end()) return found->second;
    const int parent = ParentOf(id);
    const BodyPtr body = Create(id, parent == NoParent ? nullptr : Shared(parent));
    // An unknown identifier leaves no entry behind, and is looked up again next time.
    if (body) bodies.emplace(id, body);
    return body;
}

}  // namespace Tovu::Astronomy
