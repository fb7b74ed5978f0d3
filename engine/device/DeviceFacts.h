#pragma once

#include <string>
#include <vector>

namespace Engine {

// What the device says about itself and about the person's system settings.
struct DeviceFacts {
    std::string packageName = "com.tovuworks.quenvar";  // the application's own, to the system
    std::string platform = "Android";
    std::string model = "Simulated Phone";
    std::string systemName = "Android OS 13 / API-33";
    std::string systemVersion = "13";
    int apiLevel = 33;  // 0 where nobody knows

    std::string language = "en";
    std::string country = "US";  // may be empty
    bool uses24HourClock = true;
    bool rotatesAutomatically = true;
    float fontScale = 1;
    std::vector<std::string> installedPackages;

    int systemMemory = 8192;  // MB
    int graphicsMemory = 2048;
    int graphicsDeviceId = 0;
    int graphicsVendorId = 0;
    std::string graphicsVersion = "OpenGL ES 3.0";
    int shaderLevel = 35;
    bool hasComputeShaders = false;
    std::string processor = "ARM64 FP ASIMD AES";
    int processorCount = 8;
    bool hasAccelerometer = true;
    bool hasGyroscope = true;
    bool hasLocationService = true;
};

}  // namespace Engine
