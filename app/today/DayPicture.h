#pragma once

#include <array>

#include "app/core/providers/SkyDataProvider.h"
#include "app/today/DaySky.h"
#include "common/interface/display/SpriteBase.h"

namespace Tovu::Quenvar {

// A local day at a glance, from midnight to midnight: its light, and over it how high the Sun, the Moon and the core of
// the Milky Way stand. A line marks the shown moment; the hours stand below.
class DayPicture : public Interface::Control {
public:
    DayPicture() { anchor = {Interface::Anchor::BothSides, Interface::Anchor::BothSides}; }

    void ShowDay(const SkyDataProvider& sky);
    void ShowMoment(const SkyDataProvider& sky);

    void OnCreate() override;
    void OnLayout() override;

private:
    using Control = Interface::Control;

    void Paint();

    DaySky::Curves curves_;
    double length_ = 1;  // in days: when the clocks are changed, it is an hour more or less
    float now_ = 0;      // as a part of the day, like the places of the hours
    std::array<float, 3> hours_{};

    Engine::Ref<Interface::SpriteBase> sky_;
    Engine::Ref<Control> nowLine_;
    std::array<Engine::Ref<Control>, 3> marks_;
    std::array<Engine::Ref<Control>, 3> hourLabels_;
    Engine::Vector2 paintedSize_;
};

}  // namespace Tovu::Quenvar
