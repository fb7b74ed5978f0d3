#pragma once

#include <string>

#include "sky/model/search/SkyParams.h"

// Times of a day as texts, on the clocks of the place that the parameters name. A Julian date of 0 shows as a dash.
namespace Tovu::Quenvar::DayTexts {

// To the nearest minute of its day.
std::string Time(double jd, const Sky::SkyParams& place);
// Without the half of the day. An end that does not come stays open.
std::string Period(double begin, double end, const Sky::SkyParams& place);
// Hours and minutes.
std::string Duration(double days);

}  // namespace Tovu::Quenvar::DayTexts
