/*
 * Builds the usual alert with OK and cancel first, then turns on rich text in it and adds the
 * analyzer that its links need.
 */
#include "app/screens/main/AlertPolicy.h"

#include "common/interface/display/HrefAnalyzer.h"
#include "common/screens/alerts/Alert.h"
#include "common/screens/alerts/AlertTemplates.h"

namespace Tovu::Quenvar::UI {

void BuildAlertPolicy(Engine::SceneObject& object) {
    using namespace Interface;
    Alerts::MakeOkCancelAlert()(object);
    SpriteText& text = *object.Get<Alerts::Alert>()->alertText;
    text.richText = true;
    text.Object().Add<HrefAnalyzer>();
}

}  // namespace Tovu::Quenvar::UI
