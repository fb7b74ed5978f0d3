#pragma once

#include <array>
#include <string>

namespace Tovu::Astronomy::Satellites {

// The orbit of an Earth satellite as it is published: a line with its name and two lines of numbers in fixed columns.
//
//   const Tle iss("ISS (ZARYA)", line1, line2);
//   iss.GetField(Tle::Field::Inclination, Tle::Unit::Radians);
class Tle {
public:
    enum class Field {
        NoradNum,
        IntlDesc,
        SetNumber,
        EpochYear,  // of two digits
        EpochDay,
        RevAtEpoch,
        Inclination,
        Raan,  // of the ascending node
        Eccentricity,
        ArgPerigee,
        MeanAnomaly,
        MeanMotion,  // turns a day
        MeanMotionDt,
        MeanMotionDt2,
        BStarDrag,
        Count,
    };
    enum class Unit { Radians, Degrees };
    enum class Line { Zero, One, Two };

    // Throws std::invalid_argument for lines that are too short or have no number in one of the fields with an
    // exponent.
    Tle(std::string name, std::string line1, std::string line2);

    const std::string& Name() const { return name_; }
    const std::string& Line1() const { return line1_; }
    const std::string& Line2() const { return line2_; }
    std::string NoradNumber() const { return GetField(Field::NoradNum, false); }
    // A Julian date in UTC.
    double EpochJulian() const;
    // "08264.51782528"
    std::string Epoch() const;

    // "51.6416", or with its unit "51.6416 degrees".
    std::string GetField(Field field, bool appendUnits) const;
    // Throws std::invalid_argument for what is no number.
    double GetField(Field field, Unit unit = Unit::Degrees) const;

    // The lines are taken as they are; these are for whoever wants to know more.
    static bool IsValidFormat(std::string_view text, Line line);
    // What the last digit should be.
    static int CheckSum(std::string_view line);

private:
    std::string name_;
    std::string line1_;
    std::string line2_;
    std::array<std::string, static_cast<std::size_t>(Field::Count)> fields_;
};

}  // namespace Tovu::Astronomy::Satellites
