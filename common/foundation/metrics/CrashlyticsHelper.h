#pragma once

#include <string>

// Traces for the crash reporter, from any thread. What comes before the reporter is ready waits: the last 1000 of each
// kind.
namespace Tovu::Metrics::CrashlyticsHelper {

void Log(std::string message);
void LogException(std::string message);
void SetCustomKey(std::string key, std::string value);

}  // namespace Tovu::Metrics::CrashlyticsHelper
