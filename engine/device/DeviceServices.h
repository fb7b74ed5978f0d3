#pragma once

#include "engine/Engine.h"

namespace Engine {

// What the phone does for the application, each service with a small interface of its own:
//
//   Global<DeviceServices>().permissions.Has({"android.permission.CAMERA"})
//
// Here a SimulatedDevice stands behind all of them. Ask on the main thread.
struct DeviceServices {
    DeviceServices();
    explicit DeviceServices(SimulatedDevice& device);

    const DeviceFacts& facts;  // read them when they are needed: the person may change the settings
    Permissions& permissions;
    LocationSensor& location;
    OrientationSensors& orientation;
    Cameras& cameras;
    Network& network;
    NotificationCenter& notifications;
    ShareSheet& sharing;
    SystemActions& system;
    SpeechRecognizer& hearing;
    SpeechSynthesizer& speaking;
    ServiceKits& kits;
};

}  // namespace Engine
