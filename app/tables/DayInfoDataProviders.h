/*
 * Declares the tables by date: a base class that holds the span of rows, and subclasses that
 * differ in the figures they put into a row. A subclass overrides Values alone, and the base sets
 * the row's beginning and end around the result. Recalculate fixes the span, so it has to come
 * before GetData.
 */
#pragma once

#include "app/core/providers/ServiceProvider.h"
#include "app/tables/ISkyDataProvider.h"

// Half a year from the shown day on, a row for each date.
namespace Tovu::Quenvar::UI::Tables {

class DayInfoDataProvider : public ISkyDataProvider {
public:
    int Count() const override { return count_; }
    std::vector<double> GetData(int index) const override;
    double JD1() const override { return first_.Jd; }
    // The beginning of the last row, not its end. With 182 rows it is the start of row 181, so
    // showing that date already makes Recalculate begin anew.
    double JD2() const override { return StartOfRow(count_ - 1); }
    void Recalculate() override;
    int NearestRow() const override { return nearestRow_; }

protected:
    // What stands between the moments.
    virtual std::vector<double> Values(const SkyParams& day) const = 0;

private:
    double StartOfRow(int index) const;

    // Midnight of row 0, together with the place and time zone that the rows are worked out for.
    SkyParams first_;
    int count_ = 0;
    // Becomes 1 when the table has moved back by a day under a tapped cell, otherwise 0.
    int nearestRow_ = 0;
};

class SunDayInfoDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

class SunGoldenHourDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

class SunBlueHourDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

class SunCivilTwilightDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

class SunNauticalTwilightDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

class SunAstronomicalTwilightDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

class MoonDayInfoDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

class MilkyWayDayInfoDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

// Of the night that begins on the date.
class MilkyWayVisibilityDataProvider : public DayInfoDataProvider {
    std::vector<double> Values(const SkyParams& day) const override;
};

}  // namespace Tovu::Quenvar::UI::Tables
