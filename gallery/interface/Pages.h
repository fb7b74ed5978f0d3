/*
 * Gives the builders one common signature, so that a caller can keep them in a table and run
 * whichever page is wanted. A builder gets its page by reference and returns nothing: what it
 * makes has to hang on that object or elsewhere in the scene to outlast the call.
 */
#pragma once

#include "engine/Engine.h"

// The builders of the gallery's pages, each in a file of its name.
namespace Tovu::Interface {

void BuildBoxesPage(Engine::SceneObject& page);
void BuildCoordinatesPage(Engine::SceneObject& page);
void BuildFadesPage(Engine::SceneObject& page);
void BuildFieldsPage(Engine::SceneObject& page);
void BuildLinksPage(Engine::SceneObject& page);
void BuildListsPage(Engine::SceneObject& page);
void BuildLegendPage(Engine::SceneObject& page);
void BuildLongWordsPage(Engine::SceneObject& page);
void BuildMasksPage(Engine::SceneObject& page);
void BuildPicturesPage(Engine::SceneObject& page);
void BuildTextsPage(Engine::SceneObject& page);
void BuildTypePage(Engine::SceneObject& page);
void BuildButtonsPage(Engine::SceneObject& page);
void BuildSwitchesPage(Engine::SceneObject& page);
void BuildMotionPage(Engine::SceneObject& page);
// The page must already hang below a BaseInterface when this is called, since the builder looks
// upward for one and adds its panels there.
void BuildPanelsPage(Engine::SceneObject& page);
void BuildHintsPage(Engine::SceneObject& page);
void BuildPortionsPage(Engine::SceneObject& page);
void BuildAlertsPage(Engine::SceneObject& page);
void BuildPickersPage(Engine::SceneObject& page);
void BuildMenuPage(Engine::SceneObject& page);
void BuildAirPage(Engine::SceneObject& page);
void BuildPhonePage(Engine::SceneObject& page);
void BuildSpeechPage(Engine::SceneObject& page);
void BuildScriptsPage(Engine::SceneObject& page);
void BuildSharingPage(Engine::SceneObject& page);
void BuildServerPage(Engine::SceneObject& page);
void BuildLogPage(Engine::SceneObject& page);

}  // namespace Tovu::Interface
