#pragma once

#include <string>

// Spacecraft, each with the body that it is at. Angles are degrees.
namespace Tovu::Sky::Data {

struct Mission {
    int Id = 0;
    int Parent = 0;
    std::string Name;
    std::string ModelTag;
};

struct OrbitMission : Mission {
    double Epoch = 0;          // Julian date
    double Period = 0;         // years
    double SemiMajorAxis = 0;  // astronomical units
    double Eccentricity = 0;
    double Inclination = 0;
    double AscendingNode = 0;
    double ArgOfPericenter = 0;
    double MeanAnomaly = 0;
};

struct LandingMission : Mission {
    double Latitude = 0;
    double Longitude = 0;
};

struct PassingMission : LandingMission {
    double Orbit = 0;  // radii of the body, from its centre
};

}  // namespace Tovu::Sky::Data
