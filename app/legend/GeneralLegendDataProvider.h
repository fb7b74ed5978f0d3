#pragma once

#include <string>

#include "app/legend/ColumnKind.h"
#include "common/services/place/Location.h"
#include "sky/model/search/SkyParams.h"

namespace Tovu::Quenvar::UI::Legend {

// What the legend says at this moment and place, as texts. Every question is worked out anew, on the main thread.
//
//   GeneralLegendDataProvider::Shared().GetDataString(ColumnKind::SunRise)  // "7:12 (64.0°)", with an icon
//
// The scene needs a ServiceProvider.
class GeneralLegendDataProvider {
public:
    static const GeneralLegendDataProvider& Shared();

    // Values of a moment are those of the shown one, the others belong to its day and to the night after it. "-" for
    // kinds that the legend has no line for.
    std::string GetDataString(ColumnKind kind) const;
    // Why nobody sees the core of the Milky Way in the night of a day.
    std::string MilkyWayObstacle(const Sky::SkyParams& day) const;

    // For a MoonPhaseControl; radians.
    struct MoonPhaseParameters {
        double phaseAngle;
        double moonAngle;
    };
    MoonPhaseParameters GetMoonPhaseParameters() const;

    // The day and the place in one line, for a picture that leaves the application.
    std::string ViewParameters() const;
    // How far the clocks of the place are ahead of UTC at the shown moment: "(GMT+5:30)".
    std::string LocationTimeZone() const;
    // Short coordinates.
    std::string LocationComment(const LocationService::Location& location) const { return location.ToString(false); }
};

}  // namespace Tovu::Quenvar::UI::Legend
