/*
 * Checks how a schedule cuts overlapping periods into pieces, and how Acquire fills such
 * schedules. The schedule cases turn the pieces into one line of text, so an expected value shows
 * start, stop, names and overlap count together. The Acquire cases build orbits from two-line
 * elements: one satellite that stays over its place, one that decays within the span, and two half
 * a turn apart. Their hours in view are summed from the pieces and held against the span or the
 * decay date.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <string>

#include "astronomy/satellites/tracks/Acquire.h"

namespace Tovu::Astronomy::Satellites {
namespace {

using std::chrono::seconds;
using std::chrono::sys_seconds;

std::string Text(const Schedule<char>::Pieces& pieces) {
    std::string text;
    for (const auto& p : pieces) {
        text += std::to_string(p.start.time_since_epoch().count()) + "-" +
                std::to_string(p.stop.time_since_epoch().count()) + std::string(p.content.begin(), p.content.end()) +
                std::to_string(p.overlapCount) + " ";
    }
    return text;
}

Schedule<char> Of(std::initializer_list<std::pair<int, int>> periods) {
    Schedule<char> schedule;
    char name = 'a';
    for (const auto& [start, stop] : periods) {
        // Periods are named a, b, c in the order they are added, whatever their times.
        schedule.AddPeriod({sys_seconds(seconds(start)), sys_seconds(seconds(stop)), {name++}});
    }
    return schedule;
}

TEST(Schedule, CutsWhatOverlaps) {
    // Both ends belong to a period, so 0-10 and 10-20 share second 10, which becomes the piece
    // 10-10.
    EXPECT_EQ(Text(Of({{0, 10}, {10, 20}}).Periods()), "0-9a1 10-10ab2 11-20b1 ");
    EXPECT_EQ(Text(Of({{0, 100}, {10, 20}}).Periods()), "0-9a1 10-20ab2 21-100a1 ");
    EXPECT_EQ(Text(Of({{5, 9}, {5, 9}}).Periods()), "5-9ab2 ");
    EXPECT_EQ(Text(Of({{0, 9}, {1, 8}}).Periods()), "0-0a1 1-8ab2 9-9a1 ");
    const auto spanning = Of({{30, 40}, {10, 20}, {0, 50}});
    EXPECT_EQ(Text(spanning.Periods()), "0-9c1 10-20bc2 21-29c1 30-40ac2 41-50c1 ");
    EXPECT_EQ(Text(spanning.OverlapMax()), "10-20bc2 30-40ac2 ");
    EXPECT_EQ(Text(spanning.OverlapMin()), "0-9c1 21-29c1 41-50c1 ");
    EXPECT_EQ(Text(spanning.AllSortOverlapCountDesc()), "10-20bc2 30-40ac2 0-9c1 21-29c1 41-50c1 ");
    Schedule<char> onceMore(spanning.OverlapMax());
    onceMore.AddPeriod(spanning.Periods()[1]);
    // Adding 10-20bc2 to a piece that is already 10-20bc2 sums the counts, 2 + 2 = 4, and joins
    // the names without dropping repeats. 30-40ac2 then falls short of the maximum.
    EXPECT_EQ(Text(onceMore.OverlapMax()), "10-20bcbc4 ");
    EXPECT_TRUE(Schedule<char>().OverlapMax().empty());
    std::string names;  // of a schedule that nobody keeps
    // Before C++23 the temporary schedule is gone once the loop runs, so the pieces must not refer
    // to it.
    for (const auto& piece : Of({{0, 1}, {3, 4}}).Periods()) names += piece.content.front();
    EXPECT_EQ(names, "ab");
    EXPECT_THROW(Of({{5, 4}}), std::invalid_argument);
}

Orbit Make(const std::string& line1, const std::string& line2) {
    return Orbit({"Sample", line1, line2});
}

TEST(Acquire, KnowsWhatStaysAndWhatFalls) {
    const Orbit stationary = Make("1 28626U 05008A   06176.46683397 -.00000205  00000-0  10000-3 0  2190",
                                  "2 28626   0.0019 286.9433 0000335  13.7918  55.6504  1.00270176  4891");
    const Orbit falling = Make("1 00001U 00001A   06176.40000000  .00000000  00000-0  10000-2 0  9990",
                               "2 00001  72.8435 115.9689 0086731  52.6988 110.5714 16.30000000000010");
    const double from = stationary.Epoch(), to = from + 3;
    const Site below(ToGeo(stationary.PositionAt(from)));
    const auto hours = [](const Acquire::Targets& schedule) {
        double sum = 0;
        for (const auto& p : schedule.Periods()) sum += static_cast<double>((p.stop - p.start).count()) / 3600;
        return sum;
    };
    // The place found below the satellite still has the satellite's height, so altitude is set to
    // 0 here.
    const Site onGround({below.Place().latitude, below.Place().longitude, 0});
    EXPECT_NEAR(hours(Acquire(onGround, {stationary}, from, to).Any()), 72, 0.01);

    const Acquire both(onGround, {stationary, falling}, from, to);
    // The passes of the second satellite cut the long period, and a cut costs a second because
    // both ends count: 0-100 cut around 10-20 sums to 9 + 10 + 79 = 98.
    EXPECT_NEAR(hours(both.Any()), 72, 0.1);
    const auto together = both.All().Periods();
    ASSERT_FALSE(together.empty());
    const double decay = CalcPassData(onGround, falling, from, to).back().DecayJd.value();
    EXPECT_LT(decay, to - 0.5);
    EXPECT_LT(hours(both.All()), (decay - from) * 24 / 5);
    EXPECT_LT((together.back().stop - together.front().start).count(), (decay - from) * 86400 + 2);
    // The line from a satellite to itself has no length, so the margin is its own altitude and the
    // view lasts until the decay.
    EXPECT_NEAR(hours(Acquire(falling, {falling}, from, to, 0).Any()), (decay - from) * 24, 0.01);
}

TEST(Acquire, SatellitesSeeEachOtherPastTheEarth) {
    const Orbit iss = Make("1 25544U 98067A   08264.51782528 -.00002182  00000-0 -11606-4 0  2927",
                           "2 25544  51.6416 247.4627 0006703 130.5360 325.0288 15.72125391563537");
    // Only the mean anomaly differs, 145.0288 for 325.0288, which is half a turn. Both have the
    // same digit sum, so the check digit 7 still holds.
    const Orbit opposite = Make("1 25544U 98067A   08264.51782528 -.00002182  00000-0 -11606-4 0  2927",
                                "2 25544  51.6416 247.4627 0006703 130.5360 145.0288 15.72125391563537");
    const double from = iss.Epoch(), to = from + 0.1;
    const auto seen = Acquire(iss, {iss, opposite}, from, to, 100);
    ASSERT_EQ(seen.Any().Periods().size(), 1u);
    EXPECT_EQ(seen.Any().Periods()[0].content, std::vector<std::size_t>{0});
    EXPECT_EQ((seen.Any().Periods()[0].stop - seen.Any().Periods()[0].start).count(), 8640);
    EXPECT_TRUE(seen.All().Periods().empty());

    const auto eastward = Acquire::OriginPlaneCoord({7000, 0, 0}, {7000, 100, 0});
    EXPECT_NEAR(eastward.azimuth, M_PI / 2, 1e-12);
    const struct {
        double up, north, elevation;
    } cases[] = {{100, 100, 45}, {100, -100, -45}, {-100, 100, 45}, {-100, -100, -45}};
    for (const auto& [up, north, elevation] : cases) {
        const auto seenFrom = Acquire::OriginPlaneCoord({7000, 0, 0}, {7000 + up, 0, north});
        EXPECT_NEAR(seenFrom.elevation * 180 / M_PI, elevation, 1e-9) << up << ' ' << north;
    }
}

}  // namespace
}  // namespace Tovu::Astronomy::Satellites
