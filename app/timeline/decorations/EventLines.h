#pragma once

#include "app/timeline/decorations/EventColors.h"
#include "app/timeline/decorations/PeriodGrids.h"

namespace Tovu::Quenvar::UI {

// A line in its colour for each event.
class EventLines : public TimePeriodGrid {
public:
    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;

protected:
    // The place is where the event happens.
    virtual void Show(Control& item, const JdColor& event, float place) const;

    EventColorsHelper events_{EventColorSettings::Names()};

private:
    virtual void UpdateEvents(const SkyParams& param, double period) = 0;
};

class HourEventLines : public EventLines {
    void UpdateEvents(const SkyParams& param, double period) override;
};

// The seasons stand out from the phases of the Moon.
class YearEventLines : public EventLines {
    void UpdateEvents(const SkyParams& param, double period) override;
    void Show(Control& item, const JdColor& event, float place) const override;
};

// Names instead of lines: each item is a SpriteText.
class EventTitles : public HourEventLines {
    void Show(Control& item, const JdColor& event, float place) const override;
};

}  // namespace Tovu::Quenvar::UI
