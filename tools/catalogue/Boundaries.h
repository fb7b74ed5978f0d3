#pragma once

#include <string>
#include <vector>

namespace Catalogue {

// Which constellation a place in the sky belongs to.
class Boundaries {
public:
    explicit Boundaries(const std::string& published);

    // Degrees, J2000. The abbreviation; of the two parts of Serpens, "Ser1" and "Ser2".
    const std::string& Find(double ra, double dec) const;

private:
    // They follow circles of the equator of 1875, so that only the sides along a parallel count: a place lies inside
    // when an odd number of them stands between it and the north pole.
    struct Side {
        double from;  // degrees
        double to;
        double dec;
    };
    struct Area {
        std::string name;
        std::vector<Side> sides;
    };
    std::vector<Area> areas_;
};

}  // namespace Catalogue
