/*
 * Builds a body together with its chain of parents, from the outermost inwards. Four planets get
 * their rotation here; any other id goes to SolarSystem, but with the parent made here, so that a
 * body around planet 5 is attached to the simpler version of it.
 */
#include "astronomy/mechanics/bodies/AlternativeBodies.h"

#include <memory>

#include "astronomy/mechanics/bodies/BodyMath.h"
#include "astronomy/mechanics/orbits/VSOP87Orbits.h"
#include "astronomy/mechanics/rotation/EarthRotation.h"
#include "astronomy/mechanics/rotation/PlanetRotation.h"

namespace Tovu::Astronomy {

using namespace Planets::Theory;
using std::make_shared;

BodyPtr AlternativeBodies::Create(int id) {
    const int parentId = SolarSystem::ParentOf(id);
    const BodyPtr parent = parentId == SolarSystem::NoParent ? nullptr : Create(parentId);
    const auto planet = [&parent](const char* theory, BodyMath::RotationPtr rotation) {
        return make_shared<BodyMath>(VSOP87Orbits::CreateVSOP87Orbit(theory), rotation, BodyMath::EclipticFrame(),
                                     parent);
    };
    switch (id) {
        case 1:
            return planet("vsop87-mercury", make_shared<SimpleRotationModel>(281.01f, 61.45f, 58.646f));
        case 2:
            // The negative period makes the planet spin the other way: one day after J2000 the
            // fraction of a turn is 0.996, not 0.004.
            return planet("vsop87-venus", make_shared<SimpleRotationModel>(272.76f, 67.16f, -243.0185f));
        case 3:
            return planet("vsop87-earth", make_shared<EarthRotationModel>());
        case 5:
            return planet("vsop87-jupiter",
                          make_shared<UniformRotationModel>(0.41366470833333335, 334, 2451545, 2.22f, 337.8f));
        default:
            return SolarSystem::Create(id, parent);
    }
}

}  // namespace Tovu::Astronomy
