#include "app/legend/LocationTitle.h"

#include "common/foundation/texts/Localization.h"

namespace Tovu::Quenvar::UI {

std::string LocationTitle(const LocationService::Location& location) {
    using enum LocationService::Location::Type;
    switch (location.type) {
        case User:
            return location.Name.empty() ? Localization::Localize("LOCATION_TITLE_MANUAL") : location.Name;
        case GPS:
            return Localization::Localize("LOCATION_TITLE_CURRENT");
        default:
            return Localization::Localize("LOCATION_TITLE_NOT_SET");
    }
}

}  // namespace Tovu::Quenvar::UI
