#pragma once

#include <optional>

namespace Engine {

struct LocationFix {
    double latitude = 0;   // degrees, north positive
    double longitude = 0;  // degrees, east positive
    double altitude = 0;   // metres

    friend bool operator==(const LocationFix&, const LocationFix&) = default;
};

// Where the device is. Without the person's permission there is never a fix.
class LocationSensor {
public:
    enum class Status { Stopped, Initializing, Running, Failed };

    virtual void Start(float accuracy) = 0;  // metres
    virtual void Stop() = 0;
    virtual Status GetStatus() const = 0;
    // None before the first one since Start.
    virtual std::optional<LocationFix> Fix() const = 0;

    // The switch of the magnetic compass.
    virtual bool IsCompassOn() const = 0;
    virtual void SetCompassOn(bool on) = 0;

protected:
    ~LocationSensor() = default;
};

}  // namespace Engine
