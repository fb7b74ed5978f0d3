/*
 * Collects the SpriteText components below the control's object and passes the same string to
 * SetText of each.
 */
#include "common/interface/display/ControlExtension.h"

#include "common/interface/display/SpriteText.h"

namespace Tovu::ControlExtension {

void SetAllCaptions(const Interface::Control& control, const std::string& text) {
    for (auto* caption : control.Object().GetAllBelow<Interface::SpriteText>()) caption->SetText(text);
}

}  // namespace Tovu::ControlExtension
