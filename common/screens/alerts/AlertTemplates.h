#pragma once

#include "common/interface/control/Control.h"

namespace Tovu::Interface::Alerts {

class Alert;

// What all alerts share: the shade over everything else, the box with title and message, and the buttons.
//
//   struct DateAlert : Alert { ... };
//   auto& alert = object.Add<DateAlert>();
//   FillAlert(alert, {.size = {400, 368}});
//   alert.messageControl->Object().Instantiate(...);
struct AlertLook {
    bool hasCancel = true;
    bool removes = false;    // its main button warns
    Vector2 size{400, 640};  // the box grows no larger than this
};
void FillAlert(Alert& alert, const AlertLook& look);

Engine::Template MakeOkAlert();
Engine::Template MakeOkCancelAlert();
Engine::Template MakeRateAlert();
Engine::Template MakeImageAlert();
Engine::Template MakeSpeechRecognitionAlert();

}  // namespace Tovu::Interface::Alerts
