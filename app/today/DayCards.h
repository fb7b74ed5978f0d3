#pragma once

#include "app/core/providers/SkyDataProvider.h"
#include "common/interface/control/Control.h"

namespace Tovu::Quenvar {

// A part of the page about the shown day. Its design height is the room that it needs.
class DayCard : public Interface::Control {
public:
    DayCard() {
        anchor[0] = Interface::Anchor::BothSides;
        borderMin.x = borderMax.x = 16;
    }

    // Before anything shows, and when the screen was turned; may change the design height.
    virtual void Arrange(float /*width*/) {}
    // For a new day or place; for a new second.
    virtual void ShowDay(const SkyDataProvider& /*sky*/) {}
    virtual void ShowMoment(const SkyDataProvider& /*sky*/) {}
};

// Where and when, with a picture of the whole day.
void BuildHeadCard(Engine::SceneObject& object);
void BuildSunCard(Engine::SceneObject& object);
void BuildMoonCard(Engine::SceneObject& object);
void BuildMilkyWayCard(Engine::SceneObject& object);
// How long the calculators need.
void BuildTimingsCard(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar
