#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/core/calculators/PositionDataCalculator.h"
#include "engine/math/Color.h"

namespace Tovu::Quenvar::UI {

enum class EventColorType {
    RiseSet,
    GoldenHours,
    BlueHours,
    Astronomical,
    Nautical,
    Civil,
    Night,
    Day,
    Solstice,
    Equinox,
    FullMoon,
    NewMoon
};

// Which style each colour is.
struct EventColorSettings {
    std::map<EventColorType, std::string> colors;

    // Magenta for what it does not know.
    Engine::Color ColorByKey(EventColorType type) const;

    // Of lines and names, and of the light behind them.
    static const EventColorSettings& Names();
    static const EventColorSettings& Grounds();
};

// A moment in the colour of what happens there: an event ("Rise"), or the light that it begins ("GoldenHour").
struct JdColor {
    std::string_view Type;
    double Jd;
    Engine::Color Color;
    bool BeginsLight = true;
};

// What the Sun and the Moon do, in colours.
class EventColorsHelper {
public:
    explicit EventColorsHelper(const EventColorSettings& settings) : settings_(settings) {}

    const std::vector<JdColor>& Colors() const { return colors_; }

    // The Sun's day, and the seasons and phases of the Moon.
    void UpdateShortEvents(const SkyParams& param, double period);
    void UpdateLongEvents(const SkyParams& param, double period);

    using Filter = std::function<bool(const JdColor&)>;
    std::vector<JdColor> FilterEvents(const SkyParams& param, double period, const Filter& filter = {}) const;

    // The light that the last event before a moment began; none for events that begin no light.
    std::optional<JdColor> PhaseAt(double jd) const;

private:
    void Take(const std::vector<EventData>& events, bool isLong);

    const EventColorSettings& settings_;
    std::vector<JdColor> colors_;
};

// Three days around a moment, for lines that are shorter: what began on the day before may still go on.
SkyParams DayBefore(const SkyParams& param);
inline constexpr double kThreeDays = 3;

}  // namespace Tovu::Quenvar::UI
