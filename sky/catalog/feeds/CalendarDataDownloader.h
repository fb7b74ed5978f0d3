#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "common/foundation/basics/Json.h"
#include "common/services/server/ServiceStates.h"
#include "sky/catalog/feeds/ChangesPage.h"
#include "sky/catalog/feeds/SharedDownload.h"
#include "sky/catalog/records/CalendarEvent.h"

namespace Tovu::Sky {

class CalendarEventsDB;

// Keeps the events of the sky in step with their server:
//
//   if (auto* downloader = CalendarDataDownloader::Instance()) {
//       downloader->DownloadAndSaveEventsChangesFeed([](bool saved, bool notModified) { ... });
//   }
class CalendarDataDownloader : public std::enable_shared_from_this<CalendarDataDownloader> {
public:
    using CalendarEvent = SkyCalculator::CalendarEvent;
    using EventsChanges = std::map<std::string, std::optional<CalendarEvent>>;
    using Page = ChangesPage<EventsChanges>;

    // Null until start-up has told who asks.
    static CalendarDataDownloader* Instance();

    // Both outlive it.
    CalendarDataDownloader(const Service::Core::IBaseServiceStates& states, CalendarEventsDB& database)
        : states_(states), database_(database) {}

    void DownloadAndSaveEventsChangesFeed(DownloadAndSaveCallback completion);
    // One page after a cursor, without saving.
    void DownloadEventsChangesFeed(const std::string& feedCursor, std::function<void(std::optional<Page>)> done);

    // Nothing for what is no event, or has no date in a known zone.
    static std::optional<CalendarEvent> ParseEvent(const Json& node);

private:
    const Service::Core::IBaseServiceStates& states_;
    CalendarEventsDB& database_;
    std::shared_ptr<SharedDownload> changes_ = std::make_shared<SharedDownload>();
};

}  // namespace Tovu::Sky
