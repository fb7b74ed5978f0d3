/*
 * Chooses the class that works out the rows of a table, and gives those classes their common
 * sources, the calculators and the clock. A new provider has no rows until Recalculate is called
 * on it.
 */
#include "app/tables/ISkyDataProvider.h"

#include "app/tables/CurrentInfoDataProviders.h"
#include "app/tables/DayInfoDataProviders.h"

namespace Tovu::Quenvar::UI::Tables {

const SkyDataProvider& Figures() {
    return *ServiceProvider::SkyDataProvider();
}

// A clock set to the beginning of a row may stand a fraction of a millisecond before it. The added
// millisecond carries it over, so that this row counts as the current one and not the row above.
double ClockAmongRows() {
    return ServiceProvider::TimeProvider()->Jd() + SkyParams::Second / 1000;
}

std::unique_ptr<ISkyDataProvider> MakeSkyDataProvider(TableKind kind) {
    switch (kind) {
        case TableKind::Sun_DayInfo:
            return std::make_unique<SunDayInfoDataProvider>();
        case TableKind::Sun_GoldenHour:
            return std::make_unique<SunGoldenHourDataProvider>();
        case TableKind::Sun_BlueHour:
            return std::make_unique<SunBlueHourDataProvider>();
        case TableKind::Sun_CivilTwilight:
            return std::make_unique<SunCivilTwilightDataProvider>();
        case TableKind::Sun_NauticalTwilight:
            return std::make_unique<SunNauticalTwilightDataProvider>();
        case TableKind::Sun_AstronomicalTwilight:
            return std::make_unique<SunAstronomicalTwilightDataProvider>();
        case TableKind::Moon_CurrentInfo:
            return std::make_unique<MoonCurrentInfoDataProvider>();
        case TableKind::Moon_DayInfo:
            return std::make_unique<MoonDayInfoDataProvider>();
        case TableKind::MilkyWay_CurrentInfo:
            return std::make_unique<MilkyWayCurrentInfoDataProvider>();
        case TableKind::MilkyWay_DayInfo:
            return std::make_unique<MilkyWayDayInfoDataProvider>();
        case TableKind::MilkyWay_Visibility:
            return std::make_unique<MilkyWayVisibilityDataProvider>();
        case TableKind::Sun_CurrentInfo:
        case TableKind::Count:
            break;
    }
    // Serves Sun_CurrentInfo, and Count as well, so the result is never null. As the switch has no
    // default label, compilers can warn when a new kind lacks its case.
    return std::make_unique<SunCurrentInfoDataProvider>();
}

}  // namespace Tovu::Quenvar::UI::Tables
