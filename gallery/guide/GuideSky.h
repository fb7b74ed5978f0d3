#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "astronomy/mechanics/time/AstroDate.h"
#include "gallery/guide/GuideCard.h"
#include "sky/events/calendar/CalendarDataProvider.h"
#include "sky/info/SkyObjectIconLoader.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/bodies/SolarObject.h"
#include "sky/model/frames/IObjects.h"

namespace Tovu::Quenvar {

// So high may the Sun stand for whoever looks for stars, in degrees.
inline constexpr double kSunForStars = -10;
// The same for an object: bright planets show in the twilight, what needs a telescope waits for the night.
double HighestSunFor(const Sky::SkyObject& object, double magnitude);

// The date on which a shower of meteors will be at its best: that of the calendar, or else that of its record.
std::string BestNight(Sky::Calendar::CalendarDataProvider& calendar, int shower, int peakDay,
                      const Astronomy::AstroDate& today);

// What a field guide tells about an object, at a place and a moment.
class GuideSky {
public:
    // The registry is filled.
    explicit GuideSky(std::shared_ptr<const Sky::IObjects> objects);

    // From now on it tells of this place and of this moment.
    void BeHere();
    const Sky::PlanetNavigator& Navigator() const { return navigator_; }
    double Jd() const { return now_.JulianDate(); }
    std::string Time(double jd) const;

    // None for the Moon, which looks different every day.
    LatePicture Icon(const Sky::SkyObject& object) const;
    std::string Chapter(const Sky::SkyObject& object) const;
    std::string Title(const Sky::SkyObject& object) const;
    std::string ShortTitle(const Sky::SkyObject& object) const { return info_->GetTitle(KeyOf(object)); }
    // What it is, where, and with what one sees it.
    std::string Subtitle(const Sky::SkyObject& object) const;
    std::string Description(const Sky::SkyObject& object) const;
    // Empty when nobody knows.
    std::string Tonight(const Sky::SkyObject& object) const;
    // None for what moves faster than the sky.
    LatePicture NightPicture(const Sky::SkyObject& object) const;

    // How a satellite crosses the sky, so that one can see it.
    struct Pass {
        double rise = 0;
        double max = 0;
        double set = 0;
        double sunAltitude = 0;
        std::vector<SkyPoint> way;

        LatePicture Picture(float width) const;
    };
    // Of the next day, in its order; none of other objects.
    std::vector<Pass> Passes(const Sky::SkyObject& object) const;
    // For others, who may live elsewhere: with the place, and in UTC.
    std::string PassList(const Sky::SkyObject& satellite, const std::vector<Pass>& passes) const;
    // None for what is no satellite, or nowhere.
    LatePicture TrackPicture(const Sky::SkyObject& object) const;

    using Value = GuideCard::Value;
    // Where it stands, and all else.
    std::vector<Value> Place(const Sky::SkyObject& object) const;
    std::vector<Value> Figures(const Sky::SkyObject& object) const;
    // How thick the layers of its inside are, from the middle outwards; none where nobody knows.
    std::vector<Value> Layers(const Sky::SkyObject& object) const;

    // All that is said about it, also what no page shows.
    void WriteToLog(const Sky::SkyObject& object) const;

private:
    std::string ValueOf(const Sky::SkyObject& object, const std::string& key) const;
    double Noon() const;
    double Magnitude(const Sky::SkyObject& object) const {
        return object.GetMagnitude(*objects_->Sun(), now_.JulianDate(), navigator_);
    }
    bool IsSun(const Sky::SkyObject& object) const { return &object == objects_->Sun().get(); }
    double SunAltitude(double jd) const { return objects_->Sun()->GetAltitude(jd, navigator_); }

    std::shared_ptr<const Sky::IObjects> objects_;
    std::shared_ptr<Sky::SkyObjectsInfoProvider> info_;
    std::optional<Sky::SkyObjectIconLoader> icons_;
    Sky::PlanetNavigator navigator_;
    Astronomy::AstroDate now_;
};

}  // namespace Tovu::Quenvar
