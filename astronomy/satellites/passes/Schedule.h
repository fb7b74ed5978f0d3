#pragma once

#include <algorithm>
#include <chrono>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Tovu::Astronomy::Satellites {

// A span of time with something to tell about it. Both seconds belong to it.
template <class T>
struct PeriodInfo {
    std::chrono::sys_seconds start;
    std::chrono::sys_seconds stop;
    std::vector<T> content;
    int overlapCount = 1;  // how many spans lie one over the other here

    friend bool operator==(const PeriodInfo&, const PeriodInfo&) = default;
};

// A time line of spans that may overlap, cut into pieces that do not: each knows what it holds.
//
//   Schedule<std::string> day;
//   day.AddPeriod({nine, noon, {"Anna"}});
//   day.AddPeriod({eleven, two, {"Ben"}});
//   day.OverlapMax();  // from eleven to noon: Anna and Ben
template <class T>
class Schedule {
public:
    using Period = PeriodInfo<T>;
    using Pieces = std::vector<Period>;

    Schedule() = default;
    explicit Schedule(const Pieces& periods) {
        for (const Period& period : periods) AddPeriod(period);
    }

    // Throws std::invalid_argument for a period that ends before it begins.
    void AddPeriod(const Period& added) {
        if (added.stop < added.start) throw std::invalid_argument("Start time must not exceed stop time");
        constexpr std::chrono::seconds second(1);
        Pieces pieces;
        const auto add = [&](const Period& from, auto start, auto stop) {
            if (start <= stop) pieces.push_back({start, stop, from.content, from.overlapCount});
        };
        auto rest = added.start;
        for (const Period& old : periods_) {
            if (old.stop < added.start || old.start > added.stop) {
                pieces.push_back(old);
                continue;
            }
            Period common{std::max(old.start, added.start), std::min(old.stop, added.stop), old.content,
                          old.overlapCount + added.overlapCount};
            common.content.insert(common.content.end(), added.content.begin(), added.content.end());
            add(added, rest, common.start - second);
            add(old, old.start, common.start - second);
            add(old, common.stop + second, old.stop);
            rest = common.stop + second;
            pieces.push_back(std::move(common));
        }
        add(added, rest, added.stop);
        std::ranges::sort(pieces, {}, &Period::start);
        periods_ = std::move(pieces);
    }

    // In the order of time.
    const Pieces& Periods() const& { return periods_; }
    Pieces Periods() && { return std::move(periods_); }
    Pieces Periods(int minOverlap, int maxOverlap) const {
        Pieces found;
        for (const Period& period : periods_) {
            if (minOverlap <= period.overlapCount && period.overlapCount <= maxOverlap) found.push_back(period);
        }
        return found;
    }
    Pieces OverlapMax() const { return WithCountOf(std::ranges::max_element(periods_, {}, &Period::overlapCount)); }
    Pieces OverlapMin() const { return WithCountOf(std::ranges::min_element(periods_, {}, &Period::overlapCount)); }
    // The fewest first; or the most.
    Pieces AllSortOverlapCount() const { return Sorted(std::ranges::less()); }
    Pieces AllSortOverlapCountDesc() const { return Sorted(std::ranges::greater()); }

private:
    Pieces WithCountOf(typename Pieces::const_iterator piece) const {
        return piece == periods_.end() ? Pieces() : Periods(piece->overlapCount, piece->overlapCount);
    }
    template <class Compare>
    Pieces Sorted(Compare compare) const {
        Pieces sorted = periods_;
        std::ranges::stable_sort(sorted, compare, &Period::overlapCount);
        return sorted;
    }

    Pieces periods_;
};

}  // namespace Tovu::Astronomy::Satellites
