/*
 * Joins the moment of the time provider, or the midnight before it, with the current place and
 * zone; both providers must exist when it is asked.
 */
#include "app/core/providers/SkyDataProvider.h"

#include "app/core/providers/ServiceProvider.h"

namespace Tovu::Quenvar {
namespace {

SkyParams ParamAt(double jd) {
    const LocationProvider& place = *ServiceProvider::LocationProvider();
    return {jd, place.CurrentLocation(), place.TimeZone()};
}

}  // namespace

SkyParams SkyDataProvider::CurrentParam() const {
    return ParamAt(ServiceProvider::TimeProvider()->Jd());
}

SkyParams SkyDataProvider::CurrentDayParam() const {
    return ParamAt(ServiceProvider::TimeProvider()->StartOfDay());
}

}  // namespace Tovu::Quenvar
