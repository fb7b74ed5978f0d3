#pragma once

#include <string>
#include <string_view>

#include "sky/info/InfoSkyObject.h"

namespace Tovu::Sky {

// What moves in the solar system. Facts that nobody computes are texts of the table "info", under the key of the value
// and a tag of the object; they come before what is computed.
class InfoSolarObject : public InfoSkyObject {
public:
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;

protected:
    // The name of its kind among the facts; a spacecraft has none.
    InfoSolarObject(SkyObjectType type, const Data::SkyObject& record, Texts tags, const char* typeIdentifier,
                    double albedo);

    std::string FixedValue(const std::string& key) const;

private:
    const double albedo_;  // 0 when nobody knows
};

class InfoPlanet : public InfoSolarObject {
public:
    explicit InfoPlanet(const Data::Planet& record);
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;

private:
    const int id_;
};

class InfoAsteroid : public InfoSolarObject {
public:
    explicit InfoAsteroid(const Data::Asteroid& record);
};

class InfoDwarf : public InfoSolarObject {
public:
    explicit InfoDwarf(const Data::Dwarf& record);
};

class InfoComet : public InfoSolarObject {
public:
    explicit InfoComet(const Data::Comet& record);
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;

private:
    const bool hasRadius_;
};

// A spacecraft. The catalogue has no records of them: a host that knows some makes these itself.
class InfoMission : public InfoSolarObject {
public:
    InfoMission(SkyObjectType type, const Data::SkyObject& record, const char* typeIdentifier = nullptr);
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;
};

class InfoSatellite : public InfoMission {
public:
    explicit InfoSatellite(const Data::Satellite& record);
    std::string GetValueForKey(const std::string& key, const Moment& moment) const override;

private:
    const int noradId_;
    const std::string cosparId_;
    const std::string launchDate_;  // a year
};

}  // namespace Tovu::Sky
