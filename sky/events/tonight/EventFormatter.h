#pragma once

#include <optional>
#include <string>
#include <vector>

#include "astronomy/mechanics/time/AstronomyTimeZoneInfo.h"
#include "common/foundation/basics/Range.h"
#include "sky/catalog/records/CalendarEvent.h"
#include "sky/model/registry/ISkyObjectsInfoProvider.h"

namespace Tovu::Sky::SkyCalculator {

// Describes an event in a sentence, in the person's language:
//
//   EventFormatter(*names).Format(event, night)  // "Mars is up all night."
//
class EventFormatter {
public:
    // Times are those of the device's clock, or of a place's.
    explicit EventFormatter(ISkyObjectsInfoProvider& names,
                            const AstronomyTimeZoneInfo& zone = AstronomyTimeZoneInfo::Local())
        : names_(names), zone_(zone) {}

    // Empty when there is nothing to say. What is up is described by how it fits into the night from sunset to sunrise.
    std::string Format(const CalendarEvent& event, const std::optional<DoubleRange>& night = {}) const;
    // The key of that sentence.
    static std::string FormatVariant(const CalendarEvent& event, const std::optional<DoubleRange>& night = {});

    // Whom an event is about: of an occultation only what the Moon hides.
    std::vector<std::string> ObjectNames(const CalendarEvent& event) const;

private:
    std::string Name(const CalendarEventObject& object) const { return names_.GetTitle({object.Type, object.Number}); }

    ISkyObjectsInfoProvider& names_;
    AstronomyTimeZoneInfo zone_;
};

}  // namespace Tovu::Sky::SkyCalculator
