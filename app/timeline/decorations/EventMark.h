#pragma once

#include "app/timeline/decorations/EventColors.h"
#include "app/timeline/decorations/Marks.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Quenvar::UI {

// Says what happens at the shown moment, or which light there is. Where nobody knows, its mark shows instead.
class EventMark : public CenterMark {
public:
    Engine::Ref<Interface::SpriteText> title;
    float animationTime = 1;  // seconds, from one title to the next

    void OnCreate() override;
    void OnDisabled() override { wasAway_ = true; }
    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;
    void UpdateCenter(const SkyParams& param, double centerOfCurrentPeriod, double singlePeriod) override;
    void OnLayout() override;

protected:
    EventColorsHelper events_{EventColorSettings::Names()};

private:
    virtual bool IsNow(const JdColor& event, const SkyParams& param) const { return param.EqualsJdMinute(event.Jd); }
    std::optional<JdColor> FindCurrentEvent(const SkyParams& param) const;
    void Change(const std::optional<JdColor>& event);
    void ShowTitle();

    std::optional<JdColor> currentEvent_;
    MathLib::AnimatedFloat fade_;
    bool wasAway_ = false;  // since the last frame
};

// On the day of an equinox, a solstice, a new or a full Moon.
class YearEventMark : public EventMark {
public:
    void UpdatePeriod(const SkyParams& param, double period, double singlePeriod) override;

private:
    bool IsNow(const JdColor& event, const SkyParams& param) const override { return param.EqualsJdDay(event.Jd); }
};

}  // namespace Tovu::Quenvar::UI
