/*
 * Passes a scene's start, updates and pauses on to the one compass rotation of the process, and
 * switches the device's compass on at the start. After a pause the rotation resumes before it is
 * reset.
 */
#include "app/compass/orientation/SceneCore.h"

#include "engine/base/Global.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/LocationSensor.h"

namespace Tovu {

GyroCompassRotation& SceneCore::GyroCompass() {
    return Engine::Global<GyroCompassRotation>();
}

void SceneCore::OnStart() {
    GyroCompass().Start();
    Engine::Global<Engine::DeviceServices>().location.SetCompassOn(true);
}

void SceneCore::OnUpdate() {
    GyroCompass().Update();
}

void SceneCore::OnPause(bool paused) {
    if (paused) {
        GyroCompass().Stop();
    } else {
        GyroCompass().Resume();
        GyroCompass().Reset();
    }
}

}  // namespace Tovu
