#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "astronomy/mechanics/time/AstroDate.h"
#include "gallery/sky/GuideCard.h"
#include "sky/info/SkyObjectIconLoader.h"
#include "sky/info/SkyObjectsInfoProvider.h"
#include "sky/model/bodies/PlanetNavigator.h"
#include "sky/model/registry/BaseObjects.h"

namespace Tovu::Quenvar {

// What a field guide tells about an object, at a place and a moment.
class GuideSky {
public:
    using Object = std::shared_ptr<const Sky::SkyObject>;

    explicit GuideSky(std::shared_ptr<Sky::BaseObjects> objects);

    // One of each kind.
    const std::vector<Object>& Objects() const { return shown_; }

    // Null for the Moon, which looks different every day.
    std::shared_ptr<Engine::Texture> Icon(const Sky::SkyObject& object) const { return icons_->Icon(object); }
    std::string Chapter(const Sky::SkyObject& object) const;
    std::string Title(const Sky::SkyObject& object) const;
    // What it is, where, and with what one sees it.
    std::string Subtitle(const Sky::SkyObject& object) const;
    std::string Description(const Sky::SkyObject& object) const;
    // Empty when nobody knows.
    std::string Tonight(const Sky::SkyObject& object) const;
    // Of a satellite, those of the next day that can be seen.
    std::vector<GuideCard::Cell> Passes(const Sky::SkyObject& object) const;
    // Null for what moves faster than the sky.
    std::shared_ptr<Engine::Texture> NightPicture(const Sky::SkyObject& object) const;

    using Value = GuideCard::Value;
    // Where it stands, and all else.
    std::vector<Value> Place(const Sky::SkyObject& object) const;
    std::vector<Value> Figures(const Sky::SkyObject& object) const;

private:
    std::string ValueOf(const Sky::SkyObject& object, const std::string& key) const;
    bool HasPlace(const Sky::SkyObject& object) const;
    std::string Time(double jd) const;
    double Noon() const;
    double Magnitude(const Sky::SkyObject& object) const {
        return object.GetMagnitude(*objects_->Sun(), now_.JulianDate(), navigator_);
    }
    double SunAltitude(double jd) const { return objects_->Sun()->GetAltitude(jd, navigator_); }

    std::shared_ptr<Sky::BaseObjects> objects_;
    std::shared_ptr<Sky::SkyObjectsInfoProvider> info_;
    std::optional<Sky::SkyObjectIconLoader> icons_;
    std::vector<Object> shown_;
    Sky::PlanetNavigator navigator_;
    Astronomy::AstroDate now_;
};

}  // namespace Tovu::Quenvar
