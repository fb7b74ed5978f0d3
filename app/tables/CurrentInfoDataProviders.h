#pragma once

#include "app/core/providers/ServiceProvider.h"
#include "app/tables/ISkyDataProvider.h"

// The shown day, from midnight to midnight on the clocks of the place: a row for every ten minutes, and one for each
// event.
namespace Tovu::Quenvar::UI::Tables {

class CurrentInfoDataProvider : public ISkyDataProvider {
public:
    int Count() const override { return static_cast<int>(rows_.size()); }
    std::vector<double> GetData(int index) const override;
    std::optional<SkyEventType> GetEventType(int index) const override { return At(index).event; }
    double JD1() const override { return day_.Jd; }
    double JD2() const override { return end_; }
    void Recalculate() override;
    int NearestRow() const override;

private:
    struct Row {
        double begin;
        std::optional<SkyEventType> event;
    };
    const Row& At(int index) const { return rows_.at(static_cast<std::size_t>(index)); }

    // All of the day, perhaps twice, and perhaps with some of its neighbours.
    virtual std::vector<EventData> Events(const SkyParams& /*day*/) const { return {}; }
    // What stands between the moments.
    virtual std::vector<double> Values(const SkyParams& at) const = 0;

    SkyParams day_;
    double end_ = 0;
    std::vector<Row> rows_;
};

class SunCurrentInfoDataProvider : public CurrentInfoDataProvider {
    std::vector<EventData> Events(const SkyParams& day) const override;
    std::vector<double> Values(const SkyParams& at) const override;
};

class MoonCurrentInfoDataProvider : public CurrentInfoDataProvider {
    std::vector<EventData> Events(const SkyParams& day) const override;
    std::vector<double> Values(const SkyParams& at) const override;
};

class MilkyWayCurrentInfoDataProvider : public CurrentInfoDataProvider {
    std::vector<double> Values(const SkyParams& at) const override;
};

}  // namespace Tovu::Quenvar::UI::Tables
