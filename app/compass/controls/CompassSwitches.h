#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Quenvar {

class CompassController;
class States;

// The three switches over the sky, with their CompassTabController: the view above, grid and horizon below it. It is as
// large as they are. The sphere and the states must outlive it.
Engine::Template MakeCompassSwitches(CompassController& sphere, States& states);

}  // namespace Tovu::Quenvar
