#pragma once

#include "common/foundation/metrics/Analytics.h"

// The events that have parameters with names of their own. Whoever sends such events adds the filter to the hub.
namespace Tovu::Metrics {

// "RequestError" and "RequestParseError"; the hub has it from the start.
std::optional<AnalyticsEvent> NetworkFilter(const std::string& category, const std::string& action,
                                            const std::string& label);
// "RemoteConfig"
std::optional<AnalyticsEvent> RemoteConfigFilter(const std::string& category, const std::string& action,
                                                 const std::string& label);
// "NewsFeed" with the actions "OpenNews" and "OpenExternalURL...", "OpenInternalURL..." and "OpenMarket..."
std::optional<AnalyticsEvent> NewsFeedFilter(const std::string& category, const std::string& action,
                                             const std::string& label);
// "AdCoreStartImpression" and "AdCoreFinishImpression"
std::optional<AnalyticsEvent> AdCoreFilter(const std::string& category, const std::string& action,
                                           const std::string& label);
// "TextExperiment"
std::optional<AnalyticsEvent> TextExperimentFilter(const std::string& category, const std::string& action,
                                                   const std::string& label);

}  // namespace Tovu::Metrics
