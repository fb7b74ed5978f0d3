#pragma once

#include <string>
#include <typeinfo>

namespace Tovu {

// A class by its full name as data and log lines write it: "Tovu.Metrics.Analytics".
std::string ClassName(const std::type_info& type);

}  // namespace Tovu
