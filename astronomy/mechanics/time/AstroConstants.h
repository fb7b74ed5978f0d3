#pragma once

#include "engine/math/Quaternion.h"
#include "mathlib/QuaternionD.h"

// The measures and fixed rotations of the sky.
namespace Tovu::Astronomy::AstroConstants {

// Julian dates.
inline constexpr double J2000 = 2451545.0;
inline constexpr double J0001 = 1721423.77016;
inline constexpr double J2001 = 2451910.5;
// Of 1 January, 0:00 UTC.
double YearToJD(int year);

inline constexpr double G = 6.672e-11;  // m³/(kg s²)
inline constexpr double SolarMass = 1.989e30;
inline constexpr double EarthMass = 5.976e24;
inline constexpr double LunarMass = 7.354e22;

// Bodies are placed in radii of the Earth.
inline constexpr double EarthRadiusKM = 6371.0;
inline constexpr double EarthRadiusKMInverse = 1 / EarthRadiusKM;
inline constexpr double KmPerAu = 149597870.7;
inline constexpr double AU = KmPerAu / EarthRadiusKM;
inline constexpr double AuPerLy = 63241.077;
inline constexpr double AuPerParsec = 206264.806;
inline constexpr double SpeedOfLight = 299792.458;  // km/s
inline constexpr double SpeedOfLightPerDay = SpeedOfLight * 86400;
// The rounded unit in single precision with which some theories of moons were fitted.
constexpr float AUtoKilometers(float au) {
    return au * 149597870.0f;
}
// Kilometres from the focus of an orbit whose semi-major axis is given in astronomical units.
constexpr double Pericenter(double semiMajorAxis, double eccentricity) {
    return (1 - eccentricity) * semiMajorAxis * KmPerAu;
}

// Centuries from J2000 for which the long-period terms of precession hold.
inline constexpr double P03LpValidCenturies = 5000;
inline constexpr double EarthAxisConstantObliquity = 23.439281;
inline constexpr float J2000ObliquityDeg = 23.439291f;

// From the ecliptic of J2000 to the equator of J2000, and between the axes of J2000 and those of the planets' theory.
inline const MathLib::QuaternionD J2000EquatorFrameRotD =
    MathLib::QuaternionD::AngleAxis(0.4090928022894658, MathLib::Vector3D::right);
inline const Engine::Quaternion J2000EquatorFrameRot = Engine::Quaternion::AngleAxis(J2000ObliquityDeg, {1, 0, 0});
inline const MathLib::QuaternionD J2000ToVsop87Rot =
    MathLib::QuaternionD::XRotation(-0.409092615629807) * MathLib::QuaternionD::ZRotation(4.799655442984406e-7);
inline const MathLib::QuaternionD Vsop87ToJ2000Rot = MathLib::QuaternionD::Inverse(J2000ToVsop87Rot);

// The Milky Way and the belts, as the sky is drawn.
inline const Engine::Quaternion GalaxyRotation = Engine::Quaternion::AngleAxis(44.47f, {0, 1, 0}) *
                                                 Engine::Quaternion::AngleAxis(45.16f, {1, 0, 0}) *
                                                 Engine::Quaternion::AngleAxis(120.9f, {0, 0, 1});
inline const Engine::Quaternion GalaToScreen =
    GalaxyRotation * Engine::Quaternion::AngleAxis(180, {0, 1, 0}) * Engine::Quaternion::AngleAxis(-90, {1, 0, 0});
inline constexpr float StarDistance = 2.3455e8f;
inline constexpr float GalaStarToScreenCoef = StarDistance * 0.6f;
inline constexpr float GalaLabelToScreenCoef = GalaStarToScreenCoef;
inline constexpr float AsteroidBeltRadius = 70000;
inline constexpr float KuiperBeltRadius = 1000000;
inline constexpr float KuiperBeltRadiusForScale = 1400000;

}  // namespace Tovu::Astronomy::AstroConstants
