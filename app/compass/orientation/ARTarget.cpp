#include "app/compass/orientation/ARTarget.h"

#include "engine/base/NumberText.h"

namespace Tovu::Quenvar::UI::Controls {
namespace {

// Signs of the interface's font.
constexpr const char* kAltitude = "\u0521";
constexpr const char* kAzimuth = "\u0522";

void Show(const Engine::Ref<Interface::SpriteText>& text, const char* sign, float degrees) {
    if (text) text->SetText(std::string(sign) + " " + Engine::FormatNumber(degrees, "0") + "°");
}

}  // namespace

void ARTarget::SetAltitude(float value) {
    Show(altitudeText, kAltitude, value);
}

void ARTarget::SetAzimuth(float value) {
    Show(azimuthText, kAzimuth, value);
}

}  // namespace Tovu::Quenvar::UI::Controls
