/*
 * Recasts reports in three parts as events whose parameters have names that fit their category.
 * Each filter looks at the category first and returns nothing when it is not its own, so the
 * report stays free for another filter or for the general form. The filters keep no state and
 * their categories do not overlap, so their order among each other makes no difference.
 */
#include "common/foundation/metrics/AnalyticsFilters.h"

#include "common/foundation/basics/Extensions.h"
#include "engine/base/Log.h"

namespace Tovu::Metrics {
namespace {

// "a:b:c" in "a" and "b:c".
std::optional<std::pair<std::string, std::string>> Split(const std::string& text) {
    // Only a missing colon fails: ":b" gives an empty first part and "a:" an empty second one.
    const std::size_t colon = text.find(':');
    if (colon == text.npos) {
        Engine::Log::Error("Error in AnalyticsFilter: no \":\" in \"" + text + "\"");
        return std::nullopt;
    }
    return std::pair(text.substr(0, colon), text.substr(colon + 1));
}

AnalyticsEvent KeyAndValue(const std::string& name, const std::string& key, const std::string& value) {
    AnalyticsEvent event{name, {{"Key", key}}};
    // An empty value is left out rather than sent as empty text.
    if (!value.empty()) event.parameters.emplace_back("Value", value);
    return event;
}

}  // namespace

std::optional<AnalyticsEvent> NetworkFilter(const std::string& category, const std::string& action,
                                            const std::string& label) {
    if (category == "RequestError") return AnalyticsEvent{category, {{"Domain", action}, {"ErrorCode", label}}};
    if (category == "RequestParseError") return AnalyticsEvent{category, {{"QueryName", action}, {"Error", label}}};
    return std::nullopt;
}

std::optional<AnalyticsEvent> RemoteConfigFilter(const std::string& category, const std::string& action,
                                                 const std::string& label) {
    if (category != "RemoteConfig") return std::nullopt;
    return KeyAndValue(category, action, label);
}

std::optional<AnalyticsEvent> TextExperimentFilter(const std::string& category, const std::string& action,
                                                   const std::string& label) {
    if (category != "TextExperiment") return std::nullopt;
    return KeyAndValue(category, action, label);
}

std::optional<AnalyticsEvent> NewsFeedFilter(const std::string& category, const std::string& action,
                                             const std::string& label) {
    if (category != "NewsFeed") return std::nullopt;
    // What follows the word names the source: "OpenMarketPopup" becomes "NewsFeed - OpenMarket"
    // with Source "Popup". None of the words begins another, so at most one matches.
    for (const std::string word : {"OpenExternalURL", "OpenInternalURL", "OpenMarket"}) {
        if (!action.starts_with(word)) continue;
        AnalyticsEvent event{category + " - " + word, {}};
        if (const std::string source = Replace(action, word, ""); !source.empty()) {
            event.parameters.emplace_back("Source", source);
        }
        if (!label.empty()) event.parameters.emplace_back("URL", label);
        return event;
    }
    // The category alone is not enough; an action with another beginning stays unclaimed.
    if (!action.starts_with("OpenNews")) return std::nullopt;
    AnalyticsEvent event{category, {}};
    // The label is an ID for exactly "OpenNews" and a URL for a longer action such as
    // "OpenNewsLink".
    if (!label.empty()) event.parameters.emplace_back(action == "OpenNews" ? "ID" : "URL", label);
    return event;
}

std::optional<AnalyticsEvent> AdCoreFilter(const std::string& category, const std::string& action,
                                           const std::string& label) {
    const bool starts = category == "AdCoreStartImpression";
    if (!starts && category != "AdCoreFinishImpression") return std::nullopt;
    const auto ad = Split(action);
    if (!ad) return std::nullopt;
    AnalyticsEvent event{category, {{"Campaign", ad->first}, {"Ad", ad->second}}};
    if (starts) {
        event.parameters.emplace_back("UnitId", label);
        return event;
    }
    // A start has the bare unit as its label, a finish has unit and action: "u1:click" gives
    // UnitId "u1" and Action "click". If the split fails, the half-built event is dropped and the
    // report stays unclaimed.
    const auto unit = Split(label);
    if (!unit) return std::nullopt;
    event.parameters.emplace_back("UnitId", unit->first);
    event.parameters.emplace_back("Action", unit->second);
    return event;
}

}  // namespace Tovu::Metrics
