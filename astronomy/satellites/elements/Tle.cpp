/*
 * Cuts the two lines of an element set into fields by their columns and gives them out as text or
 * as numbers. The constructor writes the shortened notations out in full, so that an eccentricity
 * of 0006703 is kept as 0.0006703 and Number can read it. Most fields are stored unread, so a bad
 * digit in them throws only when GetField is asked for a number. The constructor checks nothing
 * but the length; IsValidFormat and CheckSum are for the caller.
 */
#include "astronomy/satellites/elements/Tle.h"

#include <fmt/format.h>

#include <charconv>
#include <cmath>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "astronomy/satellites/elements/SatelliteDate.h"
#include "mathlib/MathEx.h"

namespace Tovu::Astronomy::Satellites {

namespace {

// The last column read ends at 64 + 4 or 63 + 5, both 68, so a line without its check digit will
// do.
constexpr std::size_t kShortestLine = 68;

std::string_view Trimmed(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(' ');
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(' ') - begin + 1);
}

double Number(std::string_view text) {
    text = Trimmed(text);
    // from_chars takes no leading plus. It also stops at the first character it cannot use, so the
    // end is compared below to refuse trailing text.
    if (text.starts_with('+')) text.remove_prefix(1);
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) {
        throw std::invalid_argument("Tle: no number: \"" + std::string(text) + "\"");
    }
    return value;
}

// " 12345-3" is 0.12345e-3, with all its digits: "0.00012345".
std::string ExpToDecimal(std::string_view text) {
    // The sign stands at 0, five digits at 1 to 5 and the exponent with its sign from 6 on.
    const std::string_view exponent = Trimmed(text.substr(6));
    const std::string sign = text[0] == '-' ? "-" : "";
    const double value = Number(sign + "0." + std::string(text.substr(1, 5)) + "e" + std::string(exponent));
    return fmt::format("{:.{}f}", value, 5 + static_cast<int>(std::abs(Number(exponent))));
}

bool IsAngle(Tle::Field field) {
    using enum Tle::Field;
    return field == Inclination || field == Raan || field == ArgPerigee || field == MeanAnomaly;
}

}  // namespace

Tle::Tle(std::string name, std::string line1, std::string line2)
    : name_(std::move(name)), line1_(std::move(line1)), line2_(std::move(line2)) {
    if (line1_.size() < kShortestLine || line2_.size() < kShortestLine) {
        throw std::invalid_argument("Tle: a line is too short");
    }
    const auto set = [this](Field field, std::string text) {
        fields_[static_cast<std::size_t>(field)] = std::move(text);
    };
    // Columns are counted from 0.
    static constexpr struct {
        Field field;
        int line;
        std::size_t start;
        std::size_t length;
    } plain[] = {
        {Field::NoradNum, 1, 2, 5},     {Field::IntlDesc, 1, 9, 8},    {Field::EpochYear, 1, 18, 2},
        {Field::EpochDay, 1, 20, 12},   {Field::SetNumber, 1, 64, 4},  {Field::Inclination, 2, 8, 8},
        {Field::Raan, 2, 17, 8},        {Field::ArgPerigee, 2, 34, 8}, {Field::MeanAnomaly, 2, 43, 8},
        {Field::MeanMotion, 2, 52, 11}, {Field::RevAtEpoch, 2, 63, 5},
    };
    for (const auto& [field, line, start, length] : plain) {
        set(field, std::string(Trimmed((line == 1 ? line1_ : line2_).substr(start, length))));
    }
    // These two may be blank, and Number throws for an empty text.
    for (const Field field : {Field::SetNumber, Field::RevAtEpoch}) {
        if (GetField(field, false).empty()) set(field, "0");
    }
    set(Field::Eccentricity, "0." + line2_.substr(26, 7));
    set(Field::MeanMotionDt, (line1_[33] == '-' ? "-0" : "0") + std::string(Trimmed(line1_.substr(34, 10))));
    set(Field::MeanMotionDt2, ExpToDecimal(line1_.substr(44, 8)));
    set(Field::BStarDrag, ExpToDecimal(line1_.substr(53, 8)));
}

std::string Tle::GetField(Field field, bool appendUnits) const {
    const std::string& text = fields_[static_cast<std::size_t>(field)];
    if (!appendUnits) return text;
    return text + (IsAngle(field) ? " degrees" : field == Field::MeanMotion ? " revs / day" : "");
}

double Tle::GetField(Field field, Unit unit) const {
    const double value = Number(GetField(field, false));
    // The unit matters for angles only; other fields come as they are written.
    return IsAngle(field) && unit == Unit::Radians ? value * MathLib::MathEx::Deg2Rad : value;
}

double Tle::EpochJulian() const {
    const int year = static_cast<int>(GetField(Field::EpochYear));
    // Two digits stand for 1957 to 2056: 57 is 1957 and 56 is 2056.
    return JulianDate(year < 57 ? 2000 + year : 1900 + year, GetField(Field::EpochDay));
}

std::string Tle::Epoch() const {
    // Zeros fill both parts to a fixed width: year 8 and day 5.5 give "08005.50000000".
    return fmt::format("{:02.0f}{:012.8f}", GetField(Field::EpochYear), GetField(Field::EpochDay));
}

bool Tle::IsValidFormat(std::string_view text, Line line) {
    text = Trimmed(text);
    if (line == Line::Zero) return text.size() < 25;
    // Stricter than the constructor: the check digit, the 69th character, must be there.
    return text.size() == 69 && text[0] == (line == Line::One ? '1' : '2') && text[1] == ' ';
}

int Tle::CheckSum(std::string_view line) {
    int sum = 0;
    // The last character is the check digit itself and is left out. A minus counts as 1 and other
    // signs and letters as nothing, so "1 25-7" gives 1 + 2 + 5 + 1 = 9.
    for (const char c : line.substr(0, line.empty() ? 0 : line.size() - 1)) {
        if (c >= '0' && c <= '9') sum += c - '0';
        if (c == '-') ++sum;
    }
    return sum % 10;
}

}  // namespace Tovu::Astronomy::Satellites
