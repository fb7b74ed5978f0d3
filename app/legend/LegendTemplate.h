#pragma once

#include "app/core/providers/TableKind.h"
#include "engine/scene/SceneObject.h"

namespace Tovu::Quenvar::UI {

// What its tabs take of the edge of the screen; the second is for fingers that miss them.
inline constexpr float kLegendTabs = 44;
inline constexpr float kBesideLegendTabs = 20;

// The whole legend (LegendController), as large as its parent, which holds the two bars.
void BuildLegend(Engine::SceneObject& object);

namespace Legend {

// A card for a layer (LegendListItem).
Engine::Template MakeLegendListItem(TableKind kind);

}  // namespace Legend
}  // namespace Tovu::Quenvar::UI
