#pragma once

#include <memory>

#include "sky/Sky.h"
#include "sky/catalog/records/Records.h"

namespace Tovu::Sky {

// Where new objects belong.
struct HomeSystem {
    std::shared_ptr<const SolarObject> sun;
    std::shared_ptr<const SolarObject> earth;
    double validPeriod;  // of the elements of satellites, days
};

HomeSystem HomeOf(const IObjects& objects);

// The object of a record. None for a planet, which is only made together with the others, and for what has no orbit.
std::shared_ptr<SkyObject> CreateObject(const Data::AnyObject& record, const HomeSystem& home);

}  // namespace Tovu::Sky
