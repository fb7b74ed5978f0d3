/*
 * Finds when a satellite rises above the horizon, culminates and sets, and splits a pass into
 * visible and hidden stretches. Search samples the elevation in steps that suit its height,
 * narrows down the horizon crossings between samples and builds passes from them. Long spans can
 * be cut into tiles that several threads search, and Join then puts the pieces together in order
 * of time. The search works with elevations alone; azimuths are filled in afterwards. A satellite
 * that decays ends the list with a record that holds just the decay date.
 */
#include "astronomy/satellites/passes/PassData.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <limits>
#include <mutex>
#include <string>
#include <thread>
#include <utility>

#include "astronomy/satellites/elements/Highest.h"
#include "engine/base/Log.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

namespace {

constexpr double kMinute = 1.0 / 1440, kSecond = kMinute / 60;

struct Sample {
    double jd;
    double elevation;
};

// How long nothing can come up that stands so low, or go down that stands so high.
double DeltaTime(double elevation) {
    // Kept in ascending order, as the first limit that is not exceeded decides. At -50 degrees the
    // step is 15 minutes, within 5 degrees of the horizon it is 15 seconds.
    static constexpr struct {
        double upTo;  // degrees
        double minutes;
    } steps[] = {{-75, 30}, {-60, 20}, {-45, 15}, {-30, 10}, {-20, 5}, {-10, 2.5}, {-5, 1},
                 {5, 0.25}, {10, 0.5}, {15, 1},   {30, 1.5}, {45, 2},  {60, 2.5},  {75, 3}};
    const double degrees = elevation * MathLib::MathEx::Rad2Deg;
    for (const auto& step : steps) {
        if (degrees <= step.upTo) return step.minutes * kMinute;
    }
    return 3.5 * kMinute;
}

// Walks through the time of a search and notes where the satellite comes up and goes down.
class Search {
public:
    // Keeps a reference to the elevation function, which has to outlive the search.
    Search(const VisualAltitudeDelegate& elevation, double fromJd, double toJd)
        : elevation_(elevation), from_(fromJd), to_(toJd) {}

    // To be called once per object, since the result is moved out at the end.
    std::vector<PassData> Passes(bool includeMax, bool single) {
        try {
            Walk(single);
        } catch (const DecayException&) {
            // Everything after this works with the shortened span, so the search for the maximum
            // does not ask beyond the decay.
            decay_ = DecayTime();
            to_ = *decay_;
        }
        // Even the first date could not be computed, so there is nothing to report but the decay.
        if (decay_ && samples_.empty()) return {Decayed()};
        if (includeMax) {
            // Without a crossing the satellite was either up or down the whole time. An empty pass
            // stands for the span: it survives with a maximum if the satellite was up and is
            // removed below if not. Without includeMax both cases give no pass.
            if (passes_.empty()) passes_.emplace_back();
            for (PassData& pass : passes_) pass.Max = Highest(pass);
            if (!passes_[0].Aos && !passes_[0].Los && !passes_[0].Max) passes_.clear();
        }
        if (decay_) passes_.push_back(Decayed());
        return std::move(passes_);
    }

private:
    Sample At(double jd) const { return {jd, elevation_(jd)}; }

    void Walk(bool single) {
        // A second from either end shows which way it goes there.
        Add(At(from_));
        double next = std::min(from_ + kSecond, to_);
        while (samples_.back().jd < to_) {
            Add(At(next));
            // A pass already under way at the start has no Aos, so it does not end the search; the
            // next full one does.
            if (single && !passes_.empty() && passes_.back().Aos && passes_.back().Los) return;
            const double jd = samples_.back().jd, before = to_ - kSecond;
            next = std::min(jd + DeltaTime(samples_.back().elevation), to_);
            // Stops once a second before the end, so that the last two samples show the direction
            // there. From 10 seconds before the end, the samples come at 1 second before and at
            // the end.
            if (jd < before && next > before) next = before;
        }
    }

    // Takes the samples in order of time. A change of side between two neighbours is a crossing;
    // three on one side may still hide a short pass or a short dip.
    void Add(const Sample& sample) {
        const std::size_t count = samples_.size();
        samples_.push_back(sample);
        if (count == 0) return;
        const Sample last = samples_[count - 1];
        if ((last.elevation > 0) != (sample.elevation > 0)) return Cross(last, sample);
        if (count == 1) return;
        // All three on one side of the horizon, but the one in the middle nearest to it.
        const Sample first = samples_[count - 2];
        // Multiplied by this, a greater value is nearer to the horizon, or past it, from either
        // side.
        const double side = sample.elevation > 0 ? -1 : 1;
        // The crossing between these two was dealt with when the middle one was added.
        if ((first.elevation > 0) != (last.elevation > 0)) return;
        // Elevations of -4, -2 and -3 degrees go on from here, as the curve may reach above 0
        // between them; -4, -3 and -2 do not, as the next sample will tell more.
        if (side * last.elevation < side * first.elevation || side * last.elevation < side * sample.elevation) return;
        const Sample peak = Peak(first, sample, side, true);
        if ((peak.elevation > 0) == (last.elevation > 0)) return;
        // The peak lies on the other side, so there is one crossing before it and one after. Each
        // is searched between the peak and the nearest sample on that side.
        Cross(peak.jd < last.jd ? first : last, peak);
        Cross(peak, peak.jd < last.jd ? last : sample);
    }

    // Expects `a` before `b` on opposite sides of the horizon, where exactly 0 counts as below.
    // Ends within a hundredth of a second or at an elevation of almost 0.
    void Cross(Sample a, Sample b) {
        const bool isRise = b.elevation > 0;
        // Along the line between the two, with a pull toward the end that stays.
        double wa = a.elevation, wb = b.elevation;
        for (int i = 0; i < 60 && b.jd - a.jd > kSecond / 100; ++i) {
            // Weights of -1 and 3 put the guess a quarter of the way along. Each fourth step
            // halves the interval instead, so that it shrinks even where the line is a poor guess.
            const Sample s = At(i % 4 == 3 ? (a.jd + b.jd) / 2 : a.jd + (b.jd - a.jd) * wa / (wa - wb));
            if ((s.elevation > 0) == isRise) {
                b = s;
                wb = s.elevation;
                // Halving the weight of the end that stayed draws the next guess toward it;
                // otherwise one end could stand still for many steps.
                wa /= 2;
            } else {
                a = s;
                wa = s.elevation;
                wb /= 2;
            }
            if (std::abs(s.elevation) < 1e-7) {
                a = b = s;
                break;
            }
        }
        // The azimuth stays 0 here, because the search knows elevations only.
        const AzElTime event{(a.jd + b.jd) / 2, 0, 0};
        if (isRise) {
            passes_.emplace_back().Aos = event;
        } else {
            // A setting with no pass before it belongs to a satellite that was up from the start,
            // so the pass has no Aos.
            if (passes_.empty()) passes_.emplace_back();
            passes_.back().Los = event;
        }
    }

    // The highest point between two dates, or the lowest for a side of -1. A search for whether it crosses the horizon
    // at all ends as soon as that is known.
    Sample Peak(Sample a, Sample b, double side, bool untilKnown) const {
        constexpr double fastest = 0.3 * 1440;  // radians a day, for the lowest satellite at the horizon
        const auto isEnough = [&](const HighestPoint& best, double width) {
            // The second test gives up when even the fastest climb could not reach the horizon: a
            // width of one minute allows 0.3 radians, so a best value of -0.35 is hopeless.
            return width < kSecond / 8 || (untilKnown && (best.value > 0 || best.value + fastest * width < 0));
        };
        const HighestPoint peak = FindHighest([&](double jd) { return side * elevation_(jd); }, a.jd, b.jd, isEnough);
        return {peak.at, side * peak.value};
    }

    // Picks the highest sample within the pass and refines between its neighbours. A missing Aos
    // or Los is replaced by the end of the search.
    std::optional<AzElTime> Highest(const PassData& pass) const {
        const double begin = pass.Aos ? pass.Aos->jd : from_, end = pass.Los ? pass.Los->jd : to_;
        // A pass so short that no sample falls into it keeps these limits, and is searched from
        // end to end.
        Sample low{begin, 0}, high{end, 0}, best{(begin + end) / 2, -std::numeric_limits<double>::infinity()};
        for (std::size_t i = 0; i < samples_.size(); ++i) {
            const Sample& s = samples_[i];
            if (s.jd < begin || s.jd > end || s.elevation <= best.elevation) continue;
            best = s;
            low = {i > 0 ? std::max(samples_[i - 1].jd, begin) : begin, 0};
            high = {i + 1 < samples_.size() ? std::min(samples_[i + 1].jd, end) : end, 0};
        }
        const Sample peak = Peak(low, high, 1, false);
        if (peak.elevation > best.elevation) best = peak;
        if (!pass.Aos && !pass.Los && !(best.elevation > 0)) return std::nullopt;
        // In a very short pass the best value may come out slightly below the horizon, so it is
        // raised to 0.
        return AzElTime{best.jd, 0, std::max(best.elevation, 0.0)};
    }

    // The last date that can be asked about. Some samples may be farther ahead than that.
    double DecayTime() const {
        // Halves the time between the last sample that worked and the end of the search, down to
        // half a second. At is called just to see whether it throws.
        double good = samples_.empty() ? from_ : samples_.back().jd, bad = to_;
        if (samples_.empty()) return from_;
        while (bad - good > kSecond / 2) {
            const double middle = (good + bad) / 2;
            try {
                At(middle);
                good = middle;
            } catch (const DecayException&) {
                bad = middle;
            }
        }
        return good;
    }
    PassData Decayed() const {
        PassData record;
        record.DecayJd = decay_;
        return record;
    }

    const VisualAltitudeDelegate& elevation_;
    double from_;
    double to_;
    std::vector<Sample> samples_;
    std::vector<PassData> passes_;
    std::optional<double> decay_;
};

void LogBroken(const std::string& what) {
    Engine::Log::Error("Satellites.CalcPassData: " + what);
}

// How long a piece is that one processor searches at a time.
constexpr double kTile = 128 * kMinute;

// Adds what was found from `border` on. A pass that was under way there is one pass.
void Join(std::vector<PassData>& passes, const std::vector<PassData>& next, double border) {
    // Expects the pieces in order of time. An open last pass goes on with one that has no Aos,
    // taking over its Los and the higher maximum.
    for (const PassData& pass : next) {
        PassData* last = passes.empty() ? nullptr : &passes.back();
        // Tiles after the decay may have been searched by other threads; what they hold is left
        // out.
        if (last && last->DecayJd) return;
        if (!last || last->Los || pass.DecayJd) {
            passes.push_back(pass);
        } else if (pass.Aos) {  // it went down just at the border
            last->Los = AzElTime{border, 0, 0};
            passes.push_back(pass);
        } else {
            if (pass.Max && (!last->Max || pass.Max->elevation > last->Max->elevation)) last->Max = pass.Max;
            last->Los = pass.Los;
        }
    }
}

std::vector<PassData> SearchTiles(const VisualAltitudeDelegate& elevation, double fromJd, double toJd,
                                  bool includeMax) {
    // A day has 1440 minutes, so it makes 12 tiles, the last of them 32 minutes long. The border
    // after the last one is toJd itself, free of rounding.
    const int count = static_cast<int>(std::ceil((toJd - fromJd) / kTile));
    const auto begin = [&](int tile) { return tile < count ? fromJd + tile * kTile : toJd; };
    // One slot for each tile, made before the threads start. A slot is written by the one thread
    // that drew its number, so it needs no lock.
    std::vector<std::vector<PassData>> found(static_cast<std::size_t>(count));
    std::atomic<int> next = 0, end = count;
    std::mutex mutex;
    std::string broken;
    const auto work = [&] {
        // Tiles are drawn in ascending order. Setting end to 0 stops further draws, while those
        // already drawn are finished.
        for (int tile = next++; tile < end; tile = next++) {
            try {
                auto& passes = found[static_cast<std::size_t>(tile)];
                passes = Search(elevation, begin(tile), begin(tile + 1)).Passes(includeMax, false);
                if (!passes.empty() && passes.back().DecayJd) end = 0;  // the tiles before this one are under way
            } catch (const PropagationException& e) {
                const std::lock_guard lock(mutex);
                broken = e.what();
                end = 0;
            }
        }
    };
    {
        // The threads are joined at the end of this block, so what they wrote can be read below
        // without the lock. The calling thread works too, which also covers a hardware_concurrency
        // of 0.
        std::vector<std::jthread> others;
        for (unsigned i = 1; i < std::min(std::thread::hardware_concurrency(), static_cast<unsigned>(count)); ++i) {
            others.emplace_back(work);
        }
        work();
    }
    // One failed tile discards the whole result, as a gap would look like a time without passes.
    if (!broken.empty()) {
        LogBroken(broken);
        return {};
    }
    std::vector<PassData> passes;
    for (int tile = 0; tile < count; ++tile) Join(passes, found[static_cast<std::size_t>(tile)], begin(tile));
    return passes;
}

}  // namespace

// The visible share of the time in percent: 6 of 8 minutes give 75. Without segments, or with none
// that lasts, it is 0.
double PassData::Availability() const {
    double visible = 0, all = 0;
    for (const PassSegment& segment : Segments) {
        all += segment.DurationMin();
        if (segment.isVisible) visible += segment.DurationMin();
    }
    return all > 0 ? 100 * visible / all : 0;
}

std::vector<PassData> CalcPassData(const VisualAltitudeDelegate& elevation, double fromJd, double toJd, bool includeMax,
                                   bool single) {
    // The negated test also rejects NaN. It stands outside the try block, so the caller gets this
    // exception, while a failed propagation is logged and gives an empty list.
    if (!(fromJd < toJd)) throw std::invalid_argument("Start time must be prior to Stop time");
    try {
        return Search(elevation, fromJd, toJd).Passes(includeMax, single);
    } catch (const PropagationException& e) {
        LogBroken(e.what());
        return {};
    }
}

std::vector<PassData> CalcPassData(const Site& site, const Orbit& orbit, double fromJd, double toJd, bool includeMax,
                                   bool useParallel) {
    const auto elevation = [&](double jd) {
        return site.GetLookAngleElevation(orbit.PositionAt(jd, true).position, jd);
    };
    // A span of less than one tile, and also a reversed one, takes the plain way, where the order
    // of the dates is checked.
    std::vector<PassData> passes = useParallel && toJd - fromJd >= kTile
                                       ? SearchTiles(elevation, fromJd, toJd, includeMax)
                                       : CalcPassData(elevation, fromJd, toJd, includeMax, false);
    for (PassData& pass : passes) {
        // An event that is missing, as in a decay record, is skipped.
        for (auto* event : {&pass.Aos, &pass.Max, &pass.Los}) {
            if (*event) (*event)->azimuth = site.GetLookAngle(orbit.PositionAt((*event)->jd)).azimuth;
        }
    }
    return passes;
}

std::vector<PassSegment> CalcPassSegments(const Station& station, const Orbit& orbit, const PassData& pass,
                                          double fromJd, double toJd) {
    const double start = pass.Aos ? pass.Aos->jd : fromJd, stop = pass.Los ? pass.Los->jd : toJd;
    std::vector<PassSegment> segments;
    // Whole seconds are counted as integers, so no rounding error adds up over a long pass. The
    // last second itself is left out.
    const long long first = std::llround(start / kSecond), last = std::llround(stop / kSecond);
    for (long long second = first; second < last; ++second) {
        const double jd = static_cast<double>(second) * kSecond;
        const Topo look = station.GetLookAngle(orbit.PositionAt(jd, true));
        const AzElTime now{jd, look.azimuth, look.elevation};
        const bool isVisible = station.IsVisible(look.azimuth, look.elevation);
        // A segment stops at its last second of one kind and the next begins a second later. Three
        // visible seconds and two hidden ones give lengths of 2 and 1 seconds.
        if (segments.empty() || segments.back().isVisible != isVisible) segments.push_back({now, now, isVisible});
        segments.back().stop = now;
    }
    return segments;
}

}  // namespace Tovu::Astronomy::Satellites
