#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "common/foundation/basics/Json.h"
#include "sky/events/calendar/CalendarDataProvider.h"

namespace Tovu::Sky::SkyCalculator {

// Fetches what a summary of today needs from servers: the calendar's changes, the space station's elements, and files.
//
//   auto data = std::make_shared<DataProvider>(DataProvider::Request{{DataProvider::ServerEventsRequest, ""}}, zone);
//   data->LoadServerData([](bool anything) { ... });
//
// Main thread only, but for ServerEvents.
class DataProvider {
public:
    // The address of each file by the name that it gets here. The first two names need none.
    using Request = std::map<std::string, std::string>;
    static constexpr const char* ServerEventsRequest = "serverEvents";
    static constexpr const char* IssRequest = "ISS";
    static constexpr const char* IssCrewRequest = "ISSCrew";

    DataProvider(Request request, const AstronomyTimeZoneInfo& zone);
    // Of whoever asks; the calendar's days begin at its midnights.
    void SetTimeZone(const AstronomyTimeZoneInfo& zone) { calendar_->SetTimeZone(zone); }

    const Request& ServerDataRequest() const { return request_; }
    // Calls back once, when all have ended, with whether any of them came, or none was wanted.
    void LoadServerData(std::function<void(bool)> completion);

    Calendar::CalendarDataProvider::Events ServerEvents() const { return calendar_->GetEvents(); }
    // The missions to the station, each with its crew; null until the file has come.
    Json IssCrews() const;

    // Whether the registry of the sky knows the station.
    static bool HasIss();
    static std::string FilePath(const std::string& request);

private:
    Request request_;
    std::shared_ptr<Calendar::CalendarDataProvider> calendar_ = std::make_shared<Calendar::CalendarDataProvider>();
};

}  // namespace Tovu::Sky::SkyCalculator
