/*
 * Builds the sky that does not move from published tables: stars, constellations with their lines
 * and pictures, and asterisms, while adding their names to the caller's Names. Reader does it in a
 * fixed order, because later steps look up what earlier ones stored: stars by catalogue number or
 * id, the members of each area, and the names of stars. Constellations get their ids from their
 * rank in brightness, and asterisms are numbered after them. The Place functions work out where a
 * picture lies and how large it is, from the lines or from a drawing.
 */
#include "tools/catalogue/FixedSky.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numeric>
#include <stdexcept>

#include "engine/files/Files.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/SkyUtils.h"
#include "tools/shared/FigureText.h"
#include "tools/shared/Published.h"
#include "tools/shared/Text.h"

namespace Catalogue {
namespace {

using namespace Tovu::Sky;
using Data::Constellation;
using Data::Star;
using Tovu::MathLib::Vector3D;
using Tovu::MathLib::MathEx::Deg2Rad;
using Tovu::MathLib::MathEx::Rad2Deg;

// Those that the application asks for by their place in a list, the brightest first.
constexpr std::array kConstellationIds = {37, 75, 42, 46, 76, 59, 4,  82, 6,  31, 86, 45, 87, 0,  7,  8,  28, 9,
                                          36, 12, 23, 22, 80, 43, 29, 74, 85, 2,  51, 20, 35, 10, 63, 1,  78, 79,
                                          30, 17, 62, 61, 47, 52, 73, 18, 26, 41, 66, 84, 3,  53, 19, 70, 65, 27,
                                          83, 5,  50, 15, 81, 68, 67, 21, 77, 11, 44, 14, 49, 32, 48, 56, 33, 72,
                                          58, 55, 25, 64, 34, 57, 13, 24, 39, 38, 60, 16, 54, 71, 88, 40, 69};

// Of these the published table has the spectrum of a companion, or of another star.
const std::map<std::string, std::string> kSpectra = {
    {"Almach", "K3II"}, {"Capella", "G8III+G0III"}, {"Dabih", "K0II"},     {"Dubhe", "K0III"},
    {"Izar", "K0II"},   {"Mebsuta", "G8Ib"},        {"Sadalbari", "G8III"}};

// Limits only the count in NumberOfStars; fainter members still add to a constellation's
// magnitude.
constexpr double kNakedEye = 6.5;

// A measured distance means little beyond this; parsecs.
constexpr double kFarthest = 1000;

// Unit vector towards a star, with z to the north pole. Ra is in hours, hence the 15 degrees for
// each: Ra 6 and Dec 0 give (0, 1, 0).
Vector3D Direction(const Star& star) {
    const double ra = star.Ra * 15 * Deg2Rad, dec = star.Dec * Deg2Rad;
    return {std::cos(ra) * std::cos(dec), std::sin(ra) * std::cos(dec), std::sin(dec)};
}

// "α1" as people write it: "α¹".
std::string WithSuperscript(const std::string& letter) {
    // These are strings and not characters, because a superscript takes more than one byte in
    // UTF-8.
    constexpr std::array digits = {"⁰", "¹", "²", "³", "⁴", "⁵", "⁶", "⁷", "⁸", "⁹"};
    std::string text;
    for (const char c : letter) {
        if (c >= '0' && c <= '9') {
            text += digits[static_cast<std::size_t>(c - '0')];
        } else {
            // The bytes of a Greek letter in UTF-8 are never ASCII digits, so they pass through
            // unchanged.
            text += c;
        }
    }
    return text;
}

// Magnitudes are logarithms and cannot be added, so they are turned into light, summed and turned
// back. Two stars of magnitude 0 make 2 units of light, or about -0.75. An empty list has no light
// and gives positive infinity, the faintest value there is.
double TotalMagnitude(const std::vector<const Star*>& stars) {
    const double light = std::accumulate(stars.begin(), stars.end(), 0.0, [](double sum, const Star* star) {
        return sum + std::pow(10, -0.4 * star->Magnitude);
    });
    return -2.5 * std::log10(light);
}

// Puts the picture of a figure where its lines are, so that it fills the screen when somebody looks at it.
void Place(Constellation& constellation, const std::map<int, const Star*>& byId) {
    // A star counts once for each line that ends at it, so the centre leans towards the places
    // where lines meet.
    Vector3D sum;
    for (const auto& [from, to] : constellation.StarPairs) sum += Direction(*byId.at(from)) + Direction(*byId.at(to));
    const Vector3D centre = sum.Normalized();
    double radius = 0;
    for (const auto& [from, to] : constellation.StarPairs) {
        for (const int star : {from, to}) radius = std::max(radius, Vector3D::Angle(centre, Direction(*byId.at(star))));
    }
    // atan2 gives -12 to 12 hours, while Ra runs from 0 to 24: -6 becomes 18.
    const double ra = std::atan2(centre.y, centre.x) * Rad2Deg / 15;
    constellation.Ra = ra < 0 ? ra + 24 : ra;
    constellation.Dec = std::asin(centre.z) * Rad2Deg;
    constellation.ImageRa = constellation.Ra;
    constellation.ImageDec = constellation.Dec;
    constellation.ImageAngle = 0;
    // The radius is an angle, and its tangent is the half-width on a plane that touches the sphere
    // at the centre. The figure must therefore reach less than 90 degrees from there; at 45
    // degrees the scale is 4.
    constellation.ImageScale = 4 * std::tan(radius);
}

// The same for a drawing, which may reach far beyond the lines: the smallest circle around it.
void Place(Constellation& constellation, const DeepSky::FigureText& drawing) {
    std::vector<Vector3D> points;
    for (const auto& stroke : drawing.strokes) points.insert(points.end(), stroke.points.begin(), stroke.points.end());
    // The drawing must have at least one point.
    Vector3D centre = points.front();
    Vector3D farthest;
    for (int i = 1; i < 1000; ++i) {
        // For unit vectors the smallest dot product means the greatest angle.
        farthest =
            *std::ranges::min_element(points, {}, [&](const Vector3D& point) { return Vector3D::Dot(centre, point); });
        // The first step goes half of the way, the second a third, the last a thousandth.
        // Shrinking steps let the centre settle instead of swinging between opposite points;
        // normalizing brings it back to the sphere.
        centre = (centre + (farthest - centre) * (1.0 / (i + 1))).Normalized();
    }
    const SkyUtils::RaDec place = SkyUtils::WorldToRaDec(centre);
    constellation.ImageRa = place.ra;
    constellation.ImageDec = place.dec;
    // The farthest point was chosen before the last move, which was so short that the angle is
    // still right for a picture.
    constellation.ImageScale = 4 * std::tan(Vector3D::Angle(centre, farthest));
}

// Serves for one Read, which moves the result out. It keeps references to the boundaries and
// names, so both must outlive it.
class Reader {
public:
    Reader(const std::string& published, const Boundaries& boundaries, Names& names)
        : published_(published), boundaries_(boundaries), names_(names) {}

    // Constellations need the stars' maps, drawings need the stars' names and the constellations,
    // and asterisms must come after the constellations have been ranked, or they would take part
    // in the ranking.
    FixedSky Read(const std::string& asterisms, const std::string& figures) {
        ReadStars();
        for (const Star& star : sky_.stars) {
            byHip_[star.Hip] = star.Id;
            // These pointers lead into the vector of stars, which must neither grow nor be sorted
            // from here on.
            byId_[star.Id] = &star;
        }
        ReadConstellations();
        NameStars();
        PlaceDrawings(figures);
        ReadAsterisms(asterisms);
        // Sorting first means that each star below gets its constellation ids in ascending order.
        std::ranges::sort(sky_.constellations, {}, &Constellation::Id);
        for (const Constellation& constellation : sky_.constellations) {
            for (const int star : constellation.StarIds) {
                sky_.stars[static_cast<std::size_t>(star)].ConstellationIds.push_back(constellation.Id);
            }
        }
        // A member is not moved by a plain return, which would copy the whole sky.
        return std::move(sky_);
    }

private:
    std::string Path(const char* file) const { return Engine::Files::Join(published_, file); }

    void ReadStars() {
        for (const Published::Row& row : Published(Path("stars/stars.tsv.gz"))) {
            Star& star = sky_.stars.emplace_back();
            star.Id = row.Integer("id");
            // Ids must run from 0 without gaps, because later code uses them as positions in the
            // vector.
            if (star.Id != static_cast<int>(sky_.stars.size()) - 1) throw std::runtime_error("stars are missing");
            star.Hip = row.Text("hip");
            star.Ra = row.Number("ra") / 15;
            star.Dec = row.Number("dec");
            star.Magnitude = row.Number("v");
            star.Bv = row.OptionalNumber("b_v").value_or(0);
            const double parallax = row.OptionalNumber("parallax").value_or(0);
            // Parallaxes are in milliarcseconds: 10 means 100 parsecs. The limit is 1, so 0.5,
            // which would mean 2000, leaves the distance unset, as do zero, negative and absent
            // values.
            if (parallax >= 1000 / kFarthest) star.Distance = 1000 / parallax;
            // The boundaries are asked in degrees, so this takes the value of the row and not
            // star.Ra, which is in hours.
            members_[boundaries_.Find(row.Number("ra"), row.Number("dec"))].push_back(star.Id);
        }
    }

    void ReadConstellations() {
        struct Area {
            std::string abbreviation;
            std::string name;
            std::string genitive;
        };
        std::vector<Area> areas;
        for (const Published::Row& row : Published(Path("constellations/constellations.tsv"))) {
            const Area area{row.Text("abbreviation"), row.Text("name"), row.Text("genitive")};
            // Serpens lies in two separate parts of the sky. Each becomes a constellation of its
            // own, under the keys that the boundaries use for its members.
            if (area.abbreviation == "Ser") {
                areas.push_back({"Ser1", "Serpens Caput", area.genitive});
                areas.push_back({"Ser2", "Serpens Cauda", area.genitive});
            } else {
                areas.push_back(area);
            }
        }
        std::map<std::string, std::vector<Constellation::Line>> lines;
        for (const Published::Row& row : Published(Path("constellations/figures.tsv"))) {
            const Constellation::Line line(byHip_.at(row.Text("hip_1")), byHip_.at(row.Text("hip_2")));
            std::string name = row.Text("constellation");
            // The published lines know only one Serpens; the first star of a line decides to which
            // half it belongs.
            if (name == "Ser") name += std::ranges::count(members_["Ser1"], line.first) > 0 ? "1" : "2";
            lines[name].push_back(line);
        }
        for (const Area& area : areas) {
            Constellation& constellation = sky_.constellations.emplace_back();
            constellation.Name = constellation.LatinName = constellation.L10nTag = constellation.Model = area.name;
            // Both lookups throw if an area has no stars or no lines, so an incomplete table stops
            // the run.
            constellation.StarIds = members_.at(area.abbreviation);
            constellation.StarPairs = lines.at(area.abbreviation);
            Complete(constellation);
            names_.Add(area.name, area.name);
            names_.AddPublished(area.name, "constellation", area.abbreviation);
            names_.AddGenitive(area.name, area.genitive);
            // Cut to three letters, so that both halves of Serpens answer to "Ser".
            names_.AddSynonym(area.name, area.abbreviation.substr(0, 3));
        }
        // The smallest magnitude is the brightest: the first constellation gets id 37, the second
        // 75. Anything that changes a total magnitude, such as other stars or boundaries, can
        // therefore shift ids.
        std::ranges::sort(sky_.constellations, {}, &Constellation::Magnitude);
        for (std::size_t i = 0; i < kConstellationIds.size(); ++i) sky_.constellations.at(i).Id = kConstellationIds[i];
        // The sort has lost the order of the areas, so each is found again by name. Deep-sky
        // objects use this map to get from a place in the sky to an id.
        for (const Area& area : areas) {
            sky_.constellationIds[area.abbreviation] =
                std::ranges::find(sky_.constellations, area.name, &Constellation::Name)->Id;
        }
    }

    void ReadAsterisms(const std::string& table) {
        // The table above uses 0 to 88 once each, so asterisms start at 89 and follow the order of
        // their own table; a new one belongs at its end if the others are to keep their ids.
        int id = static_cast<int>(kConstellationIds.size());
        for (const Published::Row& row : Published(table)) {
            Constellation& asterism = sky_.constellations.emplace_back();
            asterism.Id = id++;
            asterism.Name = asterism.L10nTag = row.Text("name");
            asterism.ConstellationType = ConstellationType::Asterism;
            // The string needs a name because the views from Split point into it throughout the
            // loop.
            const std::string lines = row.Text("lines");
            for (const std::string_view line : Tools::Split(lines, ' ')) {
                const std::vector<std::string_view> ends = Tools::Split(line, '-');
                asterism.StarPairs.emplace_back(byHip_.at(std::string(ends.at(0))), byHip_.at(std::string(ends.at(1))));
                for (const int star : {asterism.StarPairs.back().first, asterism.StarPairs.back().second}) {
                    // Neighbouring lines share stars: "1-2 2-3" makes two pairs but three stars. A
                    // repeated one would count twice in the magnitude and break the primary key
                    // when the database is written.
                    if (std::ranges::count(asterism.StarIds, star) == 0) asterism.StarIds.push_back(star);
                }
            }
            Complete(asterism);
            names_.Add(asterism.Name, asterism.Name);
        }
    }

    // Works out what follows from StarIds and StarPairs, so both must be filled before the call.
    // For a constellation the stars are those of its whole area, for an asterism the ends of its
    // lines.
    void Complete(Constellation& constellation) const {
        std::vector<const Star*> stars;
        for (const int star : constellation.StarIds) stars.push_back(byId_.at(star));
        constellation.Magnitude = TotalMagnitude(stars);
        constellation.NumberOfStars = static_cast<int>(
            std::ranges::count_if(stars, [](const Star* star) { return star->Magnitude <= kNakedEye; }));
        Place(constellation, byId_);
    }

    // A star's own name is its letter or its number in the constellation.
    void NameStars() {
        for (const Published::Row& row : Published(Path("stars/bright-stars.tsv"))) {
            Star& star = sky_.stars.at(static_cast<std::size_t>(row.Integer("id")));
            star.Hd = row.Text("hd");
            star.Hr = row.Text("hr");
            star.SpectralType = row.Text("spectral_type");
            const std::string constellation = row.Text("designation_constellation");
            // Three letters are compared, since the boundaries tell the halves of Serpens apart
            // and the designation does not. A star outside the constellation of its designation
            // gets no letter or number, which would mislead under its new one.
            const bool isAtHome =
                boundaries_.Find(star.Ra * 15, star.Dec).substr(0, 3) == constellation;  // some were moved out
            if (isAtHome) {
                star.Name = WithSuperscript(row.Text("bayer"));
                // The number serves only where there is no letter.
                if (star.Name.empty()) star.Name = row.Text("flamsteed");
            }
            star.L10nTag = row.Text("name");
            if (star.L10nTag.empty()) continue;
            // The corrections are keyed by proper name, so they can apply only to stars that have
            // one.
            if (const auto right = kSpectra.find(star.L10nTag); right != kSpectra.end())
                star.SpectralType = right->second;
            names_.Add(star.L10nTag, star.L10nTag);
            names_.AddPublished(star.L10nTag, "star", star.Hip);
        }
    }

    void PlaceDrawings(const std::string& figures) {
        // Finds a star by its proper name, which NameStars must have set. An unknown name throws,
        // so a misspelt figure stops the run.
        const auto placeOf = [&](const std::string& name) {
            const auto star = std::ranges::find(sky_.stars, name, &Star::L10nTag);
            if (star == sky_.stars.end()) throw std::runtime_error("nobody knows " + name);
            return SkyUtils::RaDecToWorld(star->Ra, star->Dec);
        };
        for (const DeepSky::FigureText& drawing : DeepSky::ReadFigures(Tools::ReadFile(figures), placeOf)) {
            const auto known = std::ranges::find(sky_.constellations, drawing.constellation, &Constellation::Name);
            if (known == sky_.constellations.end()) throw std::runtime_error("nobody knows " + drawing.constellation);
            // Replaces the image placement that Complete took from the lines; a constellation
            // without a drawing keeps that one.
            Place(*known, drawing);
        }
    }

    std::string published_;
    const Boundaries& boundaries_;
    Names& names_;
    FixedSky sky_;
    std::map<std::string, std::vector<int>> members_;  // by abbreviation
    std::map<std::string, int> byHip_;
    std::map<int, const Star*> byId_;
};

}  // namespace

// Beside the returned sky, names is filled with what the constellations, stars and asterisms are
// called.
FixedSky ReadFixedSky(const std::string& published, const Boundaries& boundaries, const std::string& asterisms,
                      const std::string& figures, Names& names) {
    return Reader(published, boundaries, names).Read(asterisms, figures);
}

}  // namespace Catalogue
