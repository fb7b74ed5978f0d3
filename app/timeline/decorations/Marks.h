#pragma once

#include <string>

#include "app/timeline/decorations/TimeLineView.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Quenvar::UI {

// Something that stands at the shown moment.
class CenterMark : public BaseTimeView {
public:
    Engine::Ref<Control> mark;  // optional

    void UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) override;
};

// The two borders between the three periods, with the names of the periods beside them.
class PeriodMark : public BaseTimeView {
public:
    struct Border {
        Engine::Ref<Control> plate;  // behind the names, so that curves pass below them
        Engine::Ref<Control> line;
        Engine::Ref<Interface::SpriteText> leftText;
        Engine::Ref<Interface::SpriteText> rightText;
    };
    Border currentLine;  // where the current period begins
    Border nextLine;
    float textBorder = 4;

    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;
    // Whether a plate lies between these two places.
    bool Covers(float from, float to) const;
    // A name that would lie below this mark stands beyond it.
    void MakeWayFor(const Control& mark) const;

protected:
    // Only where the names differ.
    bool showsChangesOnly = false;

private:
    virtual std::string Format(const Astronomy::AstroDate& date) const = 0;
    // Where the next period begins.
    virtual double NextBorder(const SkyParams& param, double singlePeriod) const { return param.Jd + 2 * singlePeriod; }
    void Place(const Border& border, float x, const std::string& left, const std::string& right) const;
    // The left one ends there, the right one begins there.
    void PlaceNames(const Border& border, float leftEnd, float rightStart) const;
};

// Where the clocks are changed, midnight comes an hour earlier or later.
class DayMark : public PeriodMark {
    std::string Format(const Astronomy::AstroDate& date) const override;
    double NextBorder(const SkyParams& param, double singlePeriod) const override;
};

// Between hours there are no dates to tell apart but at midnight.
class HourMark : public PeriodMark {
public:
    HourMark() { showsChangesOnly = true; }

private:
    std::string Format(const Astronomy::AstroDate& date) const override;
};

class YearMark : public PeriodMark {
    std::string Format(const Astronomy::AstroDate& date) const override;
};

}  // namespace Tovu::Quenvar::UI
