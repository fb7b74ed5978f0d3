#pragma once

#include "common/interface/fields/CoordinateControl.h"
#include "common/screens/alerts/Alert.h"

namespace Tovu::Quenvar::UI {

// Asks for the coordinates of a place, beginning with those of the present one. "ButtonOk" can be pressed while they
// make sense.
class AlertLocationSetCoordinates : public Interface::Alerts::Alert {
public:
    static constexpr const char* Path = "Templates/Interface/Alert/AlertSetCoordinates";

    // What its template sets.
    Engine::Ref<Interface::CoordinateControl> coordinateControl;
    Engine::Ref<Interface::Control> buttonOkNonactiveCover;

    // What was entered: a place without a name. Whoever changes nothing keeps the place that was chosen.
    LocationService::Location Location() const;
    // Whether in degrees, minutes and seconds.
    bool IsCurrentModeDMS() const { return !coordinateControl->IsModeDDD(); }

    std::string ClassName() const override { return "AlertLocationSetCoordinates"; }

protected:
    void UpdateLayout() override {}  // it keeps the layout of its template
    void SetAlertBoxSizes(Engine::Vector2 most, Engine::Vector2 borders) override;
    void WillOpen() override;
    void DidOpen() override;
    void WillClose() override;

private:
    // In columns of this width; 0 for a single one.
    void Arrange(float column);
    void SetIsValid(bool valid);

    bool isInitialised_ = false;
    LocationService::Location present_;
    LocationService::Location written_;  // the same as the fields say it
};

void BuildAlertSetCoordinates(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
