#pragma once

#include <memory>

#include "astronomy/mechanics/bodies/IBodyMath.h"

// The bodies of the solar system, ready made: each with its theory of motion, its rotation and its frames.
//
//   const BodyPtr sun = PrimaryPlanets::CreateSun();
//   const BodyPtr jupiter = PrimaryPlanets::CreateJupiter(sun);
//   const BodyPtr io = JupiterMoons::CreateIo(jupiter);
//
// Every call makes a new body, for the thread that asks. A planet is placed from the Sun, a moon from its planet, Pluto
// and Charon of the PlutoSystem from their common centre of mass.
namespace Tovu::Astronomy {

using BodyPtr = std::shared_ptr<IBodyMath>;

namespace PrimaryPlanets {
BodyPtr CreateSun();
BodyPtr CreateMercury(const BodyPtr& sun);
BodyPtr CreateVenus(const BodyPtr& sun);
BodyPtr CreateEarth(const BodyPtr& sun);
BodyPtr CreateMars(const BodyPtr& sun);
BodyPtr CreateJupiter(const BodyPtr& sun);
BodyPtr CreateSaturn(const BodyPtr& sun);
BodyPtr CreateUranus(const BodyPtr& sun);
BodyPtr CreateNeptune(const BodyPtr& sun);
BodyPtr CreatePluto(const BodyPtr& sun);
BodyPtr CreateMoon();
}  // namespace PrimaryPlanets

namespace MarsMoons {
BodyPtr CreatePhobos(const BodyPtr& mars);
BodyPtr CreateDeimos(const BodyPtr& mars);
}  // namespace MarsMoons

namespace JupiterMoons {
BodyPtr CreateCallisto(const BodyPtr& jupiter);
BodyPtr CreateGanymede(const BodyPtr& jupiter);
BodyPtr CreateEuropa(const BodyPtr& jupiter);
BodyPtr CreateIo(const BodyPtr& jupiter);
}  // namespace JupiterMoons

namespace SaturnMoons {
BodyPtr CreateHyperion(const BodyPtr& saturn);
BodyPtr CreateIapetus(const BodyPtr& saturn);
BodyPtr CreateTitan(const BodyPtr& saturn);
BodyPtr CreateRhea(const BodyPtr& saturn);
BodyPtr CreateDione(const BodyPtr& saturn);
BodyPtr CreateTethys(const BodyPtr& saturn);
BodyPtr CreateEnceladus(const BodyPtr& saturn);
BodyPtr CreateMimas(const BodyPtr& saturn);
}  // namespace SaturnMoons

namespace UranusMoons {
BodyPtr CreateOberon(const BodyPtr& uranus);
BodyPtr CreateTitania(const BodyPtr& uranus);
BodyPtr CreateUmbriel(const BodyPtr& uranus);
BodyPtr CreateAriel(const BodyPtr& uranus);
BodyPtr CreateMiranda(const BodyPtr& uranus);
}  // namespace UranusMoons

namespace NeptuneMoons {
BodyPtr CreateTriton(const BodyPtr& neptune);
BodyPtr CreateLarissa(const BodyPtr& neptune);
BodyPtr CreateProteus(const BodyPtr& neptune);
BodyPtr CreateNereid(const BodyPtr& neptune);
}  // namespace NeptuneMoons

namespace PlutoSystem {
BodyPtr CreatePluto();
BodyPtr CreateCharon();
}  // namespace PlutoSystem

// The same bodies by the identifiers of the sky's database:
//    0 Sun, 1 to 8 Mercury to Neptune, 9 Pluto, 31 Moon
//   41 Phobos, 42 Deimos
//   51 Callisto, 52 Ganymede, 53 Europa, 54 Io
//   61 Hyperion, 62 Iapetus, 63 Titan, 64 Rhea, 65 Dione, 66 Tethys, 67 Enceladus, 68 Mimas
//   71 Oberon, 72 Titania, 73 Umbriel, 74 Ariel, 75 Miranda
//   81 Triton, 82 Larissa, 83 Proteus, 84 Nereid
//   91 Pluto and 92 Charon about their centre of mass
// No other identifier has a body: it gives none.
namespace SolarSystem {

BodyPtr Create(int id, const BodyPtr& parent);

// One set for the main thread, each body made when it is first asked for.
BodyPtr Shared(int id);

// The body from which another is placed; none for the Sun, the Moon, 91 and 92.
int ParentOf(int id);
inline constexpr int NoParent = -1;

}  // namespace SolarSystem

}  // namespace Tovu::Astronomy
