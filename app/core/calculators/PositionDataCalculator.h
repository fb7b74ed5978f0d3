#pragma once

#include <memory>
#include <vector>

#include "app/core/calculators/EventData.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/frames/Appearance.h"
#include "sky/model/frames/SkyObject.h"
#include "sky/model/search/SkyParams.h"

namespace Tovu::Quenvar {

using Sky::RiseSetData;
using Sky::SkyParams;

// Where an object of the sky stands for an observer on the Earth, and what it does from day to day.
//
//   const auto moon = factory.MoonDataCalculator();
//   const double azimuth = moon->PositionData(now).Azimuth;
//   const double rise = moon->RiseSet(midnight).Rise;  // 0 when it does not rise on that day
//
// A day begins at the date of the parameters. Periods and steps are in days. Each calculator belongs to one thread, and
// is fastest when it is asked about the same place again.
class BasicPositionDataCalculator {
public:
    explicit BasicPositionDataCalculator(std::shared_ptr<const Sky::SkyObject> object);
    BasicPositionDataCalculator(const BasicPositionDataCalculator&) = delete;
    BasicPositionDataCalculator& operator=(const BasicPositionDataCalculator&) = delete;
    virtual ~BasicPositionDataCalculator() = default;

    const Sky::SkyObject& SkyObject() const { return *object_; }
    // Stands at the place of the parameters until the next question.
    const Sky::PlanetNavigator& Navigator(const SkyParams& param) const;

    // From the centre of the Earth, in Earth radii.
    MathLib::Vector3D Position(const SkyParams& param) const;
    Sky::PositionData PositionData(const SkyParams& param) const;
    // From the date of the parameters on, both ends included.
    std::vector<MathLib::Vector3D> Position(const SkyParams& param, double period, double step) const;
    std::vector<Sky::PositionData> PositionData(const SkyParams& param, double period, double step) const;
    // The altitude that decides about rise and set, degrees.
    double RiseSetCorrectedAltitude(const SkyParams& param) const;

    // The first rise and the first set of a day, in either order; the highest point is known for the Sun only.
    virtual RiseSetData RiseSet(const SkyParams& day) const;
    virtual std::vector<RiseSetData> RiseSet(const SkyParams& param, double period) const;
    // Without a set that comes before the rise.
    virtual RiseSetData RiseSetOrdered(const SkyParams& day) const;
    std::vector<RiseSetData> RiseSetOrdered(const SkyParams& param, double period) const;

    // Rises, sets and transits: only what happens, in the order of time.
    std::vector<EventData> ShortEventsData(const SkyParams& day) const { return ShortEventsData(day, 1); }
    virtual std::vector<EventData> ShortEventsData(const SkyParams& param, double period) const;
    // What happens a few times a year.
    std::vector<EventData> LongEventsData(const SkyParams& param, double period) const;
    // Only when: where the body stands takes forty times as long.
    virtual std::vector<EventMoment> LongEvents(double begin, double period) const;

protected:
    const Sky::SolarObject& Earth() const { return navigator_.Observer().GetHomeSolarObject(); }
    // When it passes the meridian on that day; 0 for never.
    double Transit(const SkyParams& day) const;
    EventData Event(SkyEventType type, const SkyParams& param, double jd) const;

private:
    std::shared_ptr<const Sky::SkyObject> object_;
    Sky::PlanetNavigator navigator_;
};

}  // namespace Tovu::Quenvar
