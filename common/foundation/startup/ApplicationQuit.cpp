/*
 * One flag goes by reference through the subscribers of CanQuit, and its value after the last of
 * them decides whether the application moves to the back.
 */
#include "common/foundation/startup/ApplicationQuit.h"

#include "engine/base/Global.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SystemActions.h"

namespace Tovu {

void ApplicationQuit::Quit() {
    bool canQuit = true;
    CanQuit(canQuit);
    if (!canQuit) return;
    CanQuit.Clear();
    Engine::Global<Engine::DeviceServices>().system.MoveToBack();
}

}  // namespace Tovu
