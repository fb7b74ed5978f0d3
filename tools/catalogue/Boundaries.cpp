/*
 * Finds the constellation around a place by counting borders on the way to the north pole. The
 * constructor joins the published corners of each area to a closed outline and keeps the sides of
 * constant declination. Find turns the place into the axes of 1875, in which the corners are
 * given, tests one area after the other and throws when none holds it.
 */
#include "tools/catalogue/Boundaries.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "astronomy/mechanics/rotation/Precession.h"
#include "mathlib/MathEx.h"
#include "tools/shared/Published.h"

namespace Catalogue {
namespace {

using Tovu::MathLib::MathEx::Deg2Rad;
using Tovu::MathLib::MathEx::Rad2Deg;

// Turns x towards y.
void Turn(double angle, double& x, double& y) {
    const double c = std::cos(angle), s = std::sin(angle);
    const double turned = c * x + s * y;
    y = c * y - s * x;
    x = turned;
}

// From the equator of J2000 to that of 1875.
void Precess(double& ra, double& dec) {
    constexpr double b1875 = 2405889.25855;
    constexpr double j2000 = 2451545;
    static const auto from = Tovu::Astronomy::VondrakPrecessionAngles::Calculate(j2000);
    static const auto to = Tovu::Astronomy::VondrakPrecessionAngles::Calculate(b1875);
    double x = std::cos(ra * Deg2Rad) * std::cos(dec * Deg2Rad);
    double y = std::sin(ra * Deg2Rad) * std::cos(dec * Deg2Rad);
    double z = std::sin(dec * Deg2Rad);
    // First into the ecliptic of J2000, then by the precession angles to the equator of 1875;
    // turns do not commute, so the order matters.
    Turn(from.epsilon, y, z);
    Turn(-to.psi, x, y);
    Turn(-to.omega, y, z);
    Turn(to.chi, x, y);
    ra = std::atan2(y, x) * Rad2Deg;
    dec = std::asin(z) * Rad2Deg;
}

}  // namespace

Boundaries::Boundaries(const std::string& published) {
    struct Corner {
        double ra, dec;
    };
    std::vector<std::vector<Corner>> corners;
    for (const Published::Row& row : Published(published)) {
        std::string name = row.Text("constellation");
        if (name == "Ser") name += row.Text("part");
        // The rows of one area have to follow each other, since a change of name begins a new one.
        if (areas_.empty() || areas_.back().name != name) {
            areas_.push_back({name, {}});
            corners.emplace_back();
        }
        corners.back().push_back({row.Number("ra_1875") * 15, row.Number("dec_1875")});
    }
    for (std::size_t i = 0; i < areas_.size(); ++i) {
        for (std::size_t k = 0; k < corners[i].size(); ++k) {
            const Corner a = corners[i][k], b = corners[i][(k + 1) % corners[i].size()];
            if (a.dec != b.dec) continue;
            // The shorter way round: from 350 to 10 it is 20, kept as 350 to 370, and from 10 to
            // 350 it gives the same side.
            const double way = std::remainder(b.ra - a.ra, 360);
            areas_[i].sides.push_back({way > 0 ? a.ra : b.ra, (way > 0 ? a.ra : b.ra) + std::abs(way), a.dec});
        }
    }
}

const std::string& Boundaries::Find(double ra, double dec) const {
    Precess(ra, dec);
    const auto isBeyond = [&](const Side& side) {
        // For ra 5 and a side from 350 to 370 the way is -345, which wraps to 15 and so lies
        // within the 20.
        const double way = ra - side.from;
        return side.dec > dec && way - 360 * std::floor(way / 360) < side.to - side.from;
    };
    const auto contains = [&](const Area& area) {
        // This one contains the north pole itself, so a place inside it has an even number of
        // sides above it.
        const bool hasPole = area.name == "UMi";
        return (std::ranges::count_if(area.sides, isBeyond) % 2 == 1) != hasPole;
    };
    const auto found = std::ranges::find_if(areas_, contains);
    if (found == areas_.end()) throw std::runtime_error("a place without constellation");
    return found->name;
}

}  // namespace Catalogue
