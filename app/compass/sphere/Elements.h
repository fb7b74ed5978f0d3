#pragma once

#include "engine/scene/SceneObject.h"

// The parts that the sky's sphere is drawn with, each a builder for a new object.
namespace Tovu::Quenvar::Elements {

void BuildLine(Engine::SceneObject& object);         // a way through the sky
void BuildGroundLine(Engine::SceneObject& object);   // from the observer to the horizon
void BuildDynamicLine(Engine::SceneObject& object);  // the same for a DynamicLine
void BuildPoint(Engine::SceneObject& object);
void BuildVolumePoint(Engine::SceneObject& object);   // a body that gives light
void BuildRegularLabel(Engine::SceneObject& object);  // for hours and times
void BuildBoldLabel(Engine::SceneObject& object);     // for names
void BuildArrow(Engine::SceneObject& object);

// Of one of them alone.
Engine::Material& MaterialOf(const Engine::SceneObject& object);

// What the sphere has once.
void BuildHorizon(Engine::SceneObject& object);
void BuildGrid(Engine::SceneObject& object);
void BuildMilkyWay(Engine::SceneObject& object);
void BuildAimSight(Engine::SceneObject& object);
void BuildGradient(Engine::SceneObject& object);  // darkens the ground under the inside view
void BuildZenith(Engine::SceneObject& object);
void BuildNadir(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::Elements
