#pragma once

#include <limits>
#include <optional>

#include "sky/catalog/records/Records.h"
#include "sky/model/fixed/StaticObject.h"

namespace Tovu::Sky {

// A shower of meteors, which seem to come from one point of the sky. Days are those of the record.
class Meteor : public StaticObject {
public:
    Meteor() = default;
    explicit Meteor(const Data::MeteorShower& record)
        : StaticObject(record, 1),
          Speed(static_cast<float>(record.Speed)),
          Rating(record.Rating),
          StartDay(record.StartDay),
          FinishDay(record.FinishDay),
          PeakDay(record.PeakDay),
          Zhr(record.Zhr),
          SolarLongitude(static_cast<float>(record.SolarLongitude)),
          ConstellationId(record.ConstellationId) {}

    float Speed = 0;  // km/s
    int Rating = 0;
    int StartDay = 0;
    int FinishDay = 0;
    int PeakDay = 0;
    int Zhr = 0;               // meteors an hour at the peak, with the radiant overhead
    float SolarLongitude = 0;  // of the peak, degrees
    std::optional<int> ConstellationId;

    SkyObjectType type() const override { return SkyObjectType::MeteorShower; }
    // There is nothing to see at the point itself.
    float Magnitude() const override { return std::numeric_limits<float>::infinity(); }
    using StaticObject::TargetFov;
    double TargetFov() const override { return 45; }
};

}  // namespace Tovu::Sky
