#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/math/Color.h"

namespace Tovu::Quenvar {

// The colour of a way through the sky at an altitude in degrees.
using ColorDelegate = std::function<Engine::Color(double altitude)>;

// What colour everything on the sky's sphere has.
class ICompassColors {
public:
    virtual ~ICompassColors() = default;

    virtual Engine::Color SunColor() const = 0;
    virtual Engine::Color SunLineColor() const = 0;
    virtual Engine::Color SunShadowColor() const = 0;
    virtual Engine::Color SunVolumeColor() const = 0;
    virtual Engine::Color SunArrowColor() const = 0;
    virtual Engine::Color SunColor(double altitude) const = 0;
    virtual Engine::Color MoonColor() const = 0;
    virtual Engine::Color MoonVolumeColor() const = 0;
    virtual Engine::Color MoonArrowColor() const = 0;
    virtual Engine::Color MoonColor(double altitude) const = 0;
    virtual Engine::Color MilkyWayColor() const = 0;
    virtual Engine::Color MilkyWayLabelColor() const = 0;
    virtual Engine::Color MilkyWayArrowColor() const = 0;
    // Of a point or line by its name, "SunDayRise".
    virtual Engine::Color Color(std::string_view key) const = 0;
};

// The colours of the style table. Those by name are looked up once, until UpdateColors.
class CompassColors : public ICompassColors {
public:
    CompassColors() { UpdateColors(); }
    void UpdateColors();

    Engine::Color SunColor() const override;
    Engine::Color SunLineColor() const override;
    Engine::Color SunShadowColor() const override;
    Engine::Color SunVolumeColor() const override;
    Engine::Color SunArrowColor() const override;
    // From gold over the colours of rise and set through the three twilights.
    Engine::Color SunColor(double altitude) const override;
    Engine::Color MoonColor() const override;
    Engine::Color MoonVolumeColor() const override;
    Engine::Color MoonArrowColor() const override;
    Engine::Color MoonColor(double altitude) const override;
    Engine::Color MilkyWayColor() const override;
    Engine::Color MilkyWayLabelColor() const override;
    Engine::Color MilkyWayArrowColor() const override;
    // Magenta for a name that nobody knows.
    Engine::Color Color(std::string_view key) const override;

private:
    std::map<std::string, Engine::Color, std::less<>> colors_;
};

}  // namespace Tovu::Quenvar
