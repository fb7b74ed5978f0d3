#pragma once

#include <string>
#include <typeinfo>

namespace Tovu {

// A class by its full name, "Tovu.Metrics.Analytics", for log lines and names of objects. The compiler makes it: never
// store it and compare no data with it.
std::string ClassName(const std::type_info& type);

}  // namespace Tovu
