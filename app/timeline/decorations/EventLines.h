#pragma once

#include "app/timeline/decorations/EventColors.h"
#include "app/timeline/decorations/Marks.h"
#include "app/timeline/decorations/PeriodGrids.h"
#include "common/interface/display/SpriteText.h"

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

// Names instead of lines: each item is a SpriteText. Where lines are near to each other, names stand beside them.
class EventTitles : public HourEventLines {
public:
    // What the time line says of the shown moment. A name below it that says the same makes way.
    Engine::Ref<Interface::SpriteText> light;
    // The part of the needle between the names. It makes way for all others.
    Engine::Ref<Control> needle;
    // On a low screen they stand in the same row, before the names.
    Engine::Ref<PeriodMark> dates;

    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;
    void UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) override;

private:
    void Show(Control& item, const JdColor& event, float place) const override;
    void MoveApart() const;
    bool IsBelowDates(const Control& name) const;
};

}  // namespace Tovu::Quenvar::UI
