#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "app/core/calculators/EventData.h"
#include "app/core/providers/TableKind.h"

namespace Tovu::Quenvar {
class SkyDataProvider;
}

namespace Tovu::Quenvar::UI::Tables {

// The rows of one table, worked out when somebody asks for them:
//
//   const auto rows = MakeSkyDataProvider(TableKind::Sun_DayInfo);
//   rows->Recalculate();
//   const double sunset = rows->GetData(3)[2];  // three days from the shown one
//
// A row is a list of values: one for each cell, beginning with the moment at which the row begins, and as the last one
// the moment at which it ends. Moments are Julian dates in UTC, 0 for what does not happen; lengths are in days, -1
// where one of the ends is missing.
class ISkyDataProvider {
public:
    virtual ~ISkyDataProvider() = default;

    virtual int Count() const = 0;
    virtual std::vector<double> GetData(int index) const = 0;
    // What happens at the beginning of the row; none for all others.
    virtual std::optional<SkyEventType> GetEventType(int /*index*/) const { return std::nullopt; }

    // While the shown day begins between these two, the rows can stay as they are.
    virtual double JD1() const = 0;
    virtual double JD2() const = 0;
    // For the shown place. Begins anew at the shown day, unless that is among the rows. Before the first call there are
    // none.
    virtual void Recalculate() = 0;
    // The one to open the table at.
    virtual int NearestRow() const = 0;
};

// What rows are worked out with.
const SkyDataProvider& Figures();
// Where the clock stands among the beginnings of rows. Clocks round to milliseconds, perhaps to just before one.
double ClockAmongRows();

std::unique_ptr<ISkyDataProvider> MakeSkyDataProvider(TableKind kind);

}  // namespace Tovu::Quenvar::UI::Tables
