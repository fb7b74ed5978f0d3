#pragma once

#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"

namespace Tovu::Quenvar::UI::Controls {

// Which body the person looks for where the device is aimed.
enum class ARButtonType { Sun, Moon };

// The ring in the middle of the camera view: says where the device is aimed, and offers to search when the Sun or the
// Moon will stand there.
class ARTarget : public Interface::Control {
public:
    Engine::Ref<Interface::SpriteText> altitudeText;
    Engine::Ref<Interface::SpriteText> azimuthText;
    Engine::Ref<Interface::Button> sunButton;
    Engine::Ref<Interface::Button> moonButton;
    Engine::Ref<Interface::Control> bar;  // with all of these

    // Where the middle of the bar stands, from that of the ring; at first below it.
    void PlaceBar(Engine::Vector2 place) { bar->borderMin = place * 2; }

    // Degrees.
    void SetAltitude(float value);
    void SetAzimuth(float value);
    // In pixels.
    float Radius() const { return designSize.x / 2 * PixelScale(); }
    void Switch(bool isActive) { SetActive(isActive); }
};

// The open ring, and below it one bar: search for the Sun, where the device is aimed, search for the Moon.
void BuildARTarget(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI::Controls
