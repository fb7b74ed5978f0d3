#pragma once

#include "sky/catalog/records/CalendarEvent.h"

namespace Tovu::Sky::SkyCalculator {

// Which texts a kind of event has in the string tables.
struct EventTags {
    CalendarEventType type;
    const char* name;              // in "event"
    const char* alert = "";        // of its reminder, in "event"; empty for a general one
    const char* description = "";  // in "eventDescriptions"; empty for none
};

const EventTags& TagsOf(CalendarEventType type);

}  // namespace Tovu::Sky::SkyCalculator
