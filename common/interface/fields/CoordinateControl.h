#pragma once

#include <string>
#include <vector>

#include "common/interface/Interface.h"
#include "common/interface/control/Control.h"
#include "common/services/place/Location.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Where one types a place: latitude, longitude and elevation, in decimal degrees or in degrees, minutes and seconds.
//
//   control.TextChanged.Add([&](bool valid) { confirm.SetEnabled(valid); });
//   control.SetState(place, 1, "m");
//   ... control.SetVisibilityFields(true);  // when the panel stands still
//   ... control.GetLocation();
class CoordinateControl : public Control {
public:
    struct Line {
        Engine::Ref<SpriteText> title;
        Engine::Ref<CoordinateSection> ddd;
        Engine::Ref<CoordinateSection> dms;
    };
    Engine::Ref<AnimatedTabControl> tabControl;  // the way of writing: "0" for decimal degrees, "1" for the other
    Line latitude;
    Line longitude;
    Line elevation;
    std::string fieldTextSize = "SizeBody";

    // After each change: whether all that must be there is there and makes sense. The elevation may be empty.
    Engine::Event<bool> TextChanged;
    // The person chose the other way of writing; the name of its tab.
    Engine::Event<const std::string&> ModeChanged;

    bool IsModeDDD() const;
    // The height unit is how many of them make a metre; an empty mode is the decimal one.
    void SetState(const LocationService::Location& location, double heightUnit, const std::string& heightUnitTag,
                  const std::string& mode = "");
    LocationService::Location GetLocation() const;
    void SetVisibilityFields(bool onAll);

    void OnBegin(Vector2 pos) override;
    void OnLayout() override;

private:
    std::vector<CoordinateSection*> Sections(bool modeDDD) const;
    std::vector<EditText*> Fields(bool modeDDD) const;
    void Init();
    void SetPlaceholders(const std::string& heightUnitTag);
    void SetCoordinates(const LocationService::Location& location);
    LocationService::Location GetLocation(bool modeDDD) const;
    void ShowMode();
    void OnTextChanged();
    void OnChangeMode();
    void FocusNextField();

    bool isInitialised_ = false;
    double heightUnit_ = 1;
    LocationService::Location location_;  // with the elevation in display units
    Engine::Ref<EditText> lastField_;
    bool movesFocus_ = false;
};

}  // namespace Tovu::Interface
