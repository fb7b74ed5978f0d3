#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "mathlib/Graph.h"
#include "sky/Sky.h"
#include "sky/catalog/records/Records.h"
#include "sky/model/fixed/Star.h"

namespace Tovu::Sky::Data {

// Null, with a line in the log, for a record whose orbit is missing or broken.
std::shared_ptr<Sky::Satellite> Convert(const Satellite& record, const std::shared_ptr<const SolarObject>& earth,
                                        double validPeriod);

// The stars of a figure and the lines between them, each star once.
MathLib::Graph<std::shared_ptr<Sky::Star>> Convert(const std::vector<std::pair<Star, Star>>& starPairs);

}  // namespace Tovu::Sky::Data
