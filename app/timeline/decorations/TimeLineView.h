#pragma once

#include <array>
#include <optional>
#include <string_view>
#include <vector>

#include "app/core/calculators/EventData.h"
#include "astronomy/mechanics/time/AstroDate.h"
#include "common/interface/control/Control.h"
#include "engine/base/Ref.h"
#include "sky/model/search/SkyParams.h"

namespace Tovu::Quenvar::UI {

using Sky::SkyParams;

// How much time the time line shows at once. The names are parts of keys.
enum class TimeLineType { Day, Hour, Year };
inline constexpr std::array<std::string_view, 3> kTimeLineTypeNames = {"Day", "Hour", "Year"};

// What is drawn along a time line: it covers three periods, of which the middle one has the shown moment. Periods are
// in days; `singlePeriod` is as long as the line is wide.
class BaseTimeView : public Interface::Control {
public:
    // The three periods are others now, or look different: `param` is where they begin.
    virtual void UpdatePeriod(const SkyParams& /*param*/, double /*period*/, double /*singlePeriod*/) {}
    // In each frame; `param` is the shown moment.
    virtual void UpdateCenter(const SkyParams& /*param*/, double /*centerOfCurrentPeriod*/, double /*singlePeriod*/) {}

protected:
    // Where a moment stands, from the left end in design points.
    float PlaceOf(double jd, double centerOfCurrentPeriod, double singlePeriod) const {
        const float width = Size(true).x;
        return width / 2 + static_cast<float>((jd - centerOfCurrentPeriod) / singlePeriod) * width / 3;
    }
};

// One scale of the time line, with all that is drawn on it.
class TimeLineView : public BaseTimeView {
public:
    std::vector<Engine::Ref<BaseTimeView>> timeViews;

    virtual double SinglePeriod() const = 0;
    // A step of the step buttons.
    virtual double SinglePart() const = 0;
    virtual double StartOfCurrentPeriod(const SkyParams& param) const = 0;
    virtual double CenterOfCurrentPeriod(const SkyParams& param) const;
    virtual double StartOfPrevPeriod(const SkyParams& param) const;
    virtual double FinishOfNextPeriod(const SkyParams& param) const;
    // How far the clock moves when a finger asks for so much.
    virtual double RoundDeltaTime(double deltaJd) const { return deltaJd; }

    // When the next thing happens that this scale shows, more than a minute away.
    std::optional<double> NextEvent(const SkyParams& param) const;
    std::optional<double> PrevEvent(const SkyParams& param) const;

    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;
    void UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) override;

private:
    // In the order of time, over the three periods at least. For a day and an hour it is the Sun that counts.
    virtual std::vector<EventData> AllEvents(const SkyParams& param) const;
};

class DayLineView : public TimeLineView {
public:
    double SinglePeriod() const override { return 1; }
    double SinglePart() const override { return SinglePeriod() / 24; }
    double StartOfCurrentPeriod(const SkyParams& param) const override;
};

class HourLineView : public TimeLineView {
public:
    double SinglePeriod() const override { return 1.0 / 24; }
    double SinglePart() const override { return SinglePeriod() / 60; }
    double StartOfCurrentPeriod(const SkyParams& param) const override;
};

// Moves by whole days.
class YearLineView : public TimeLineView {
public:
    double SinglePeriod() const override { return 365.2425; }
    double SinglePart() const override { return 1; }
    double StartOfCurrentPeriod(const SkyParams& param) const override;
    double CenterOfCurrentPeriod(const SkyParams& param) const override;
    double StartOfPrevPeriod(const SkyParams& param) const override;
    double FinishOfNextPeriod(const SkyParams& param) const override;
    double RoundDeltaTime(double deltaJd) const override;

private:
    std::vector<EventData> AllEvents(const SkyParams& param) const override;
};

// What the Sun and the Moon do in some years, in the order of time. Only the dates of their places are known.
std::vector<EventData> LongEventsOfAll(const SkyParams& param, double period);

}  // namespace Tovu::Quenvar::UI
