#pragma once

#include <string>

#include "common/interface/display/SpriteText.h"
#include "common/services/place/Location.h"

namespace Tovu::Quenvar::UI {

// In what the person reads elevations.
struct HeightUnit {
    double perMetre;
    std::string name;

    static HeightUnit Chosen();
};

// A name and its value, which takes what room the name leaves.
class LocationInfoLine : public Interface::Control {
public:
    Engine::Ref<Interface::SpriteText> left;
    Engine::Ref<Interface::SpriteText> right;

    void SetLeft(const std::string& text);
    void SetRight(const std::string& text);

    void OnLayout() override;

private:
    float leftWidth_ = 0;
    float leastRightWidth_ = 0;  // in the smallest letters
};

// What there is to say about a place.
class LocationInfo : public Interface::Control {
public:
    static constexpr float Height = 148;

    Engine::Ref<Interface::SpriteText> title;
    Engine::Ref<LocationInfoLine> timezone;
    Engine::Ref<LocationInfoLine> latitude;
    Engine::Ref<LocationInfoLine> longitude;
    Engine::Ref<LocationInfoLine> elevation;

    void SetInfo(const LocationService::Location& location);
};

// A card as wide as its parent.
void BuildLocationInfo(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
