#pragma once

#include "sky/catalog/records/Records.h"
#include "sky/model/bodies/SmallSolarObject.h"

namespace Tovu::Sky {

// A comet, with a coma and a tail that grow when it comes near the Sun. How large they are is estimated from its
// magnitude, and set right by the one time that somebody measured it.
class CometSolarObject : public SmallSolarObject {
public:
    CometSolarObject(Data::Comet comet, SolarOrbit orbit, const SolarObject& earth);

    std::string_view TypeIdentifier() const override { return "Comets"; }

    double ObservationJD() const { return observationJD_; }
    float ObservationMagnitude() const { return observationMagnitude_; }
    float AbsoluteMagnitude() const { return absoluteMagnitude_; }
    float Slope() const { return slope_; }
    // Whether somebody measured it.
    bool IsValid() const { return observationJD_ > 0 && observationMagnitude_ != 0; }

    float GetMagnitude(const SkyObject& sun, double jd, const INavigator& navigator) const override;

    // Earth radii.
    struct Coma {
        double diameter;
        double tailLength;
    };
    // So far from the Sun, by the magnitude alone.
    Coma EstimateComaParameters(double sunDistance) const;
    // What is drawn: a coma of no more than a degree, and one that leaves room for the tail in the view. `scale` says
    // how much smaller than it is that one was made.
    struct DrawnComa : Coma {
        double scale;
    };
    DrawnComa GetComaParameters(double jd, const INavigator& navigator, double sunDistance) const;
    bool MayTailBeVisible(double jd) const;
    // Of the whole comet; 0 without a tail.
    double EstimatedTailSize(double jd, const INavigator& navigator) const;

private:
    // By how much the estimate misses.
    double ComaSize(const SolarObject& earth) const;

    double observationJD_;
    float observationMagnitude_;
    float absoluteMagnitude_;
    float slope_;
    double comaSizeCoefficient_;
};

}  // namespace Tovu::Sky
