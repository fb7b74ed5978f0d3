/*
 * Builds what is said about a meteor shower and answers for its values. The constructor settles
 * the texts that stay, such as title, date range, spelling and types, from the record.
 * GetValueForKey writes dates, speed and rating on request, and passes keys it does not know to
 * the base class, which answers for time and coordinates.
 */
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/GreekLetters.h"
#include "sky/info/InfoStaticObject.h"
#include "sky/info/LocalizationExtensions.h"
#include "sky/model/texts/AstroDateFormatter.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Sky {

using AstroDateFormatter::FormatDayMonthFromStartOfYear;

InfoMeteor::InfoMeteor(const Data::MeteorShower& record, SkyObjectsDataProvider& records)
    : InfoStaticObject(record.Type, record, RecordTags(record)),
      record_(record),
      constellation_(ConstellationName(record_.ConstellationId, records)) {
    // The title must be settled before AddSpelling below, which gets a spelling derived from it
    // and compares the two.
    SetFallbackTitle(record_, record_.Type);
    const Astronomy::AstroDate today(TimeUtils::GetNowJD(), AstronomyTimeZoneInfo::Local());
    // Written once, against the day of construction, while METEOR_BEGIN and METEOR_END use the
    // date of the moment asked about.
    comment_ = FormatDayMonthFromStartOfYear(today, record_.StartDay) + " - " +
               FormatDayMonthFromStartOfYear(today, record_.FinishDay);
    AddSpelling(LocalizeGreek(Title));
    AddTypes({"OBJECT_METEORSHOWER_PLURAL", "OBJECT_METEORSHOWER"});
    FiguresKind = "meteor";
    FactsIdentifiers.push_back("Meteors");
}

std::string InfoMeteor::GetValueForKey(const std::string& key, const Moment& moment) const {
    if (key == "CONSTELLATION") return constellation_;
    if (key == "METEOR_BEGIN") return FormatDayMonthFromStartOfYear(moment.date, record_.StartDay);
    if (key == "METEOR_END") return FormatDayMonthFromStartOfYear(moment.date, record_.FinishDay);
    if (key == "METEOR_PEAK") return FormatDayMonthFromStartOfYear(moment.date, record_.PeakDay);
    if (key == "METEOR_SPEED") return FormatUtils::FormatSpeed(record_.Speed, false);
    if (key == "METEOR_SPEED_IMP") return FormatUtils::FormatSpeed(record_.Speed, true);
    if (key == "METEOR_RATING") {
        // The rating completes the key: 3 looks up METEOR_RATING_3.
        return LocalizationExtensions::Localize("METEOR_RATING_", {std::to_string(record_.Rating)}, "astroterms");
    }
    if (key == "METEOR_ZHR") return std::to_string(record_.Zhr);
    return InfoStaticObject::GetValueForKey(key, moment);
}

}  // namespace Tovu::Sky
