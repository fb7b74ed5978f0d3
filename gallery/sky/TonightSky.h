#pragma once

#include <optional>
#include <vector>

#include "gallery/guide/SkyPictures.h"
#include "sky/events/forecast/ForecastData.h"
#include "sky/events/tonight/TodayData.h"
#include "sky/model/frames/MoonPhase.h"
#include "sky/model/search/SunlightPhase.h"

namespace Tovu::Quenvar {

// What there is to see in the night that is under way or comes next.
struct TonightSky {
    using CalendarEvent = Sky::SkyCalculator::CalendarEvent;

    // When something stands best in a dark sky, and where.
    struct Sight {
        Sky::SkyCalculator::CalendarEventObject object;
        double jd = 0;
        double altitude = 8;  // lower it is lost in the haze
        double azimuth = 0;
        // Of a planet in this night, 0 for what doesn't come; and where its name may stand in the picture.
        double rise = 0;
        double set = 0;
        std::vector<Engine::Vector2> places = {};
        Picture figure = {};  // of a constellation, as it stands then
    };
    struct Pass {
        double jd;
        std::vector<SkyPoint> way;
        Picture picture;
    };
    // What the calendar has, and when to look where. Without a moment it is too low, or there is no need to look.
    struct Tip {
        CalendarEvent event;
        Sight sight;
    };
    struct Later {
        CalendarEvent event;
        double moonPhase;  // as an angle from full Moon
    };

    bool isPolar = false;                             // without a sunset and a sunrise
    bool hasStars = false;                            // it gets dark enough for them
    DoubleRange dark;                                 // between them; from noon to noon where there are none
    std::optional<Sky::TimePeriodInterval> moonless;  // the whole dark of it without the Moon
    std::vector<Tip> tips;
    struct {
        Sky::MoonPhase phase = Sky::MoonPhase::None;  // of this night
        int percent = 0;                              // of the disc, when it stands best
        double angle = 0;                             // from full Moon
    } moon;
    std::vector<Sight> sights;  // in the order of the night
    std::vector<Pass> passes;   // of the space station
    std::vector<Later> soon;

    // From a while before the night to a while after it.
    static constexpr float PictureHeight = 190;
    Picture picture;
    DoubleRange pictured;

    int score = 0;  // of 100
    Picture gauge;

    // On the date that the night belongs to, also where the Sun sets after midnight.
    double NoonBefore() const { return dark.low + dark.length / 2 - 0.5; }
};

// Works it out and draws it. That takes some tenths of a second; any thread may do it. Only a night with stars has the
// score.
TonightSky LookAtTonight(const Sky::SkyCalculator::TodaySummary& today, Sky::SkyCalculator::Calculator& calculator,
                         const std::optional<Sky::SkyCalculator::ForecastData>& forecast, int score);

}  // namespace Tovu::Quenvar
