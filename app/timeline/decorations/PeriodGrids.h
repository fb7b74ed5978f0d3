#pragma once

#include <string>
#include <vector>

#include "app/timeline/decorations/TimeLineView.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar::UI {

// The same thing many times over, evenly spaced from where the three periods begin.
class TimePeriodGrid : public BaseTimeView {
public:
    Engine::Template itemTemplate;
    int objectCount = 72;

    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;

protected:
    const std::vector<Engine::Ref<Control>>& Objects() const { return objects_; }
    // Makes what is missing and removes what is too much, the oldest first.
    void SetCount(int count);
    // From one to the next, in design points.
    double Step(double period, double singlePeriod) const;

private:
    std::vector<Engine::Ref<Control>> objects_;
};

// Labels: each item is a SpriteText. Where they have no room beside each other, only every second one shows, or every
// third, and so on.
class TextPeriodGrid : public TimePeriodGrid {
public:
    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;

private:
    virtual double NextPeriod(double jd, const SkyParams& param, double singlePeriod) const = 0;
    virtual std::string Text(const Astronomy::AstroDate& date) const = 0;
};

// Every three hours.
class DayPeriodGrid : public TextPeriodGrid {
    double NextPeriod(double jd, const SkyParams&, double singlePeriod) const override { return jd + singlePeriod / 8; }
    std::string Text(const Astronomy::AstroDate& date) const override;
};

// Every ten minutes.
class HourPeriodGrid : public TextPeriodGrid {
    double NextPeriod(double jd, const SkyParams&, double singlePeriod) const override { return jd + singlePeriod / 6; }
    std::string Text(const Astronomy::AstroDate& date) const override;
};

// Every month.
class YearPeriodGrid : public TextPeriodGrid {
    double NextPeriod(double jd, const SkyParams& param, double singlePeriod) const override;
    std::string Text(const Astronomy::AstroDate& date) const override;
};

}  // namespace Tovu::Quenvar::UI
