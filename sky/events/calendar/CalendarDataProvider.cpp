/*
 * Keeps one sorted list of events and hands it out by shared pointer. The first question builds it
 * from the database and moves meteor showers to the zone's time; a new zone or a download with
 * news drops it, and the next question builds it again. Lists that callers already hold stay as
 * they are. The mutex guards both the zone and the list.
 */
#include "sky/events/calendar/CalendarDataProvider.h"

#include <algorithm>

#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/updates/UpdateManager.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "sky/catalog/events/CalendarEventsDB.h"
#include "sky/catalog/feeds/CalendarDataDownloader.h"

namespace Tovu::Sky::Calendar {

void CalendarDataProvider::SetTimeZone(const AstronomyTimeZoneInfo& zone) {
    const std::lock_guard lock(mutex_);
    if (zone == zone_) return;
    zone_ = zone;
    events_ = nullptr;
}

CalendarDataProvider::Events CalendarDataProvider::Shifted(std::vector<CalendarEvent> events,
                                                           const AstronomyTimeZoneInfo& zone) {
    using enum SkyCalculator::CalendarEventType;
    for (CalendarEvent& event : events) {
        if (event.Type != MeteorShower && event.Type != MeteorShowerPeak) continue;
        for (double* date : {&event.StartDate, &event.EndDate}) {
            // A value of 3 hours moves the date back by 0.125 days. A date of 0 stands for none
            // and must stay 0.
            if (*date > 0) *date -= TimeUtils::LocalZoneHour(*date, zone) / 24;
        }
    }
    // The search by Window needs this order, which the shift may have disturbed.
    std::ranges::stable_sort(events, {}, &CalendarEvent::StartDate);
    return std::make_shared<const std::vector<CalendarEvent>>(std::move(events));
}

CalendarDataProvider::Events CalendarDataProvider::GetEvents() {
    const std::lock_guard lock(mutex_);
    if (events_) return events_;
    try {
        events_ = Shifted(Engine::Global<CalendarEventsDB>().GetEvents(), zone_);
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("CalendarDataProvider.GetEvents: ") + error.what());
        return std::make_shared<const std::vector<CalendarEvent>>();  // the next question tries again
    }
    return events_;
}

std::optional<CalendarDataProvider::CalendarEvent> CalendarDataProvider::GetEvent(const std::string& id) {
    const Events events = GetEvents();
    const auto found = id.empty() ? events->end() : std::ranges::find(*events, id, &CalendarEvent::Id);
    return found == events->end() ? std::nullopt : std::optional(*found);
}

std::vector<CalendarDataProvider::CalendarEvent> CalendarDataProvider::GetEvents(const Window& window) {
    const Events events = GetEvents();
    std::vector<CalendarEvent> found;
    // The list is sorted by beginning, so the search starts early to catch what is still going on.
    // With jd 1000 and a period of 7 it looks at beginnings from 910 up to, but not including,
    // 1007. This relies on no event lasting longer than LongestEvent.
    auto event = std::ranges::lower_bound(*events, window.jd - LongestEvent, {}, &CalendarEvent::StartDate);
    for (; event != events->end() && event->StartDate < window.jd + window.period; ++event) {
        if ((window.startDuringPeriod ? event->StartDate : event->EndDate) < window.jd) continue;
        if (!window.object || std::ranges::count(event->Objects, *window.object) > 0) found.push_back(*event);
    }
    return found;
}

void CalendarDataProvider::Update() {
    auto* updates = Initializer::ServiceInitializer::Instance<Service::UpdateManager>();
    // Update is also the daily handler, so the check keeps each day from adding another
    // subscription.
    if (updates && !daily_) daily_ = updates->Subscribe(Service::UpdateManager::DayPassed, [this] { Update(); });
    const auto downloader = CalendarDataDownloader::Instance();
    if (!downloader) return CalendarDataUpdated(false, false);
    // The answer may come after the provider has gone, hence the weak pointer. It locks only if a
    // shared_ptr owns the provider; otherwise the answer is dropped.
    downloader->DownloadAndSaveEventsChangesFeed([self = weak_from_this()](bool saved, bool notModified) {
        const auto provider = self.lock();
        if (!provider) return;
        if (saved && !notModified) {
            // The lock ends with this block, before the listeners are told: one that calls
            // GetEvents at once would otherwise wait for a mutex its own thread holds.
            const std::lock_guard lock(provider->mutex_);
            provider->events_ = nullptr;
        }
        provider->CalendarDataUpdated(saved, notModified);
    });
}

}  // namespace Tovu::Sky::Calendar
