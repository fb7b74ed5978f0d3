#include "tools/catalogue/DeepSky.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <set>
#include <tuple>

#include "engine/files/Files.h"
#include "tools/shared/Published.h"
#include "tools/shared/Text.h"

namespace Catalogue {
namespace {

using namespace Tovu::Sky;
using Data::DeepSpace;

constexpr double kFaintest = 13;
constexpr int kMessierObjects = 110;

// The application asks for the brightest objects by their ids. Messier's have his numbers; these are the others that
// have a name, the brightest first.
constexpr int kIdsByBrightness[] = {162, 125, 186, 168, 115, 218, 151, 199, 203, 176, 213, 130, 128, 202, 206};

// What is not here is a star, or was an error.
constexpr std::pair<std::string_view, DeepSpaceType> kTypes[] = {
    {"G", DeepSpaceType::Galaxy},
    {"GPair", DeepSpaceType::InteractingGalaxy},
    {"GTrpl", DeepSpaceType::InteractingGalaxy},
    {"GGroup", DeepSpaceType::ClusterOfGalaxies},
    {"OCl", DeepSpaceType::OpenStarCluster},
    {"GCl", DeepSpaceType::GlobularStarCluster},
    {"Cl+N", DeepSpaceType::ClusterAssociatedWithNebulosity},
    {"*Ass", DeepSpaceType::StellarAssociation},
    {"PN", DeepSpaceType::PlanetaryNebula},
    {"HII", DeepSpaceType::HIIRegion},
    {"EmN", DeepSpaceType::EmissionNebula},
    {"RfN", DeepSpaceType::ReflectionNebula},
    {"Neb", DeepSpaceType::Nebula},
    {"DrkN", DeepSpaceType::DarkNebula},
    {"SNR", DeepSpaceType::SupernovaRemnant},
};

// The numbers of "NGC 224", "Mel 22" and the like.
constexpr std::pair<std::string_view, DeepSpaceCatalogCollection::Number DeepSpaceCatalogCollection::*> kCatalogs[] = {
    {"NGC", &DeepSpaceCatalogCollection::NGC}, {"IC", &DeepSpaceCatalogCollection::IC},
    {"B", &DeepSpaceCatalogCollection::B},     {"Mel", &DeepSpaceCatalogCollection::Mel},
    {"Cl", &DeepSpaceCatalogCollection::Cr},   {"PGC", &DeepSpaceCatalogCollection::PGC},
    {"UGC", &DeepSpaceCatalogCollection::UGC},
};
constexpr std::pair<std::string_view, std::string DeepSpaceCatalogCollection::*> kTextCatalogs[] = {
    {"ESO", &DeepSpaceCatalogCollection::ESO}, {"HCG", &DeepSpaceCatalogCollection::HCG}};

void AddNumber(DeepSpaceCatalogCollection& collection, std::string_view name) {
    const std::size_t blank = std::min(name.find(' '), name.size());
    const std::string_view catalog = name.substr(0, blank);
    const std::string_view number = name.substr(std::min(blank + 1, name.size()));
    for (const auto& [prefix, field] : kTextCatalogs) {
        if (prefix == catalog) collection.*field = number;
    }
    int value = 0;
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), value);
    if (error != std::errc() || end != number.data() + number.size()) return;  // a part of an object: "NGC 7771N"
    for (const auto& [prefix, field] : kCatalogs) {
        if (prefix == catalog && !(collection.*field)) collection.*field = value;
    }
}

// Of several names the first; with a capital letter: "the Witch Head Nebula".
std::string FirstName(const std::string& names) {
    std::string name = names.substr(0, names.find(','));
    if (name.starts_with("the ")) name.erase(0, 4);
    return name;
}

// The published table gives the name of the Flame Nebula to its neighbour.
const std::map<std::string, std::string> kRightNames = {{"IC 434", ""}, {"NGC 2024", "Flame Nebula"}};

// Large clusters whose light the published table leaves out. Ids follow these, too.
const std::map<std::string, double> kMagnitudes = {
    {"C 14", 4.3}, {"C 41", 0.5}, {"IC 2602", 1.9}, {"Mel 111", 1.8}, {"NGC 4755", 4.2}};

// Bright ones that would be left out, because the published table has no magnitude or much too faint a one. They came
// later than all others: a new one belongs at the end, where it changes no id.
constexpr std::string_view kLatecomers[] = {"IC 1396",  "NGC 6723", "NGC 281", "NGC 6624", "NGC 6366",
                                            "NGC 6540", "NGC 6539", "IC 1276", "NGC 157",  "NGC 4656",
                                            "NGC 6426", "NGC 6256", "NGC 6380"};
constexpr double kAfterAll = 100;  // magnitudes

// Of what the published table has only a strip or the middle: both sides in arcminutes.
const std::map<std::string, std::pair<double, double>> kSizes = {
    {"NGC 2239", {24, 24}}, {"NGC 2287", {38, 38}},   {"NGC 3532", {50, 50}},  {"NGC 3556", {8.7, 2.2}},
    {"NGC 6124", {29, 29}}, {"NGC 6475", {80, 80}},   {"NGC 6531", {13, 13}},  {"NGC 6611", {35, 28}},
    {"NGC 6656", {32, 32}}, {"NGC 7000", {120, 100}}, {"IC 1396", {170, 140}}, {"IC 2391", {50, 50}},
    {"IC 2944", {75, 50}},  {"IC 4725", {30, 30}}};

// Where only the blue magnitude of a galaxy is known, that of the usual colour.
double ListedMagnitude(const Published::Row& row) {
    constexpr double usualColour = 0.8;
    if (const auto found = kMagnitudes.find(row.Text("name")); found != kMagnitudes.end()) return found->second;
    const auto magnitude = row.OptionalNumber("magnitude");
    if (!magnitude) return DeepSpace::UnknownMagnitude;
    return row.Text("band") == "B" && row.Text("type") == "G" ? *magnitude - usualColour : *magnitude;
}

// Servers refer to ids. They follow the listed magnitudes, so that a better one changes none.
std::vector<DeepSpace> GiveIds(const std::multimap<double, DeepSpace>& listed) {
    std::vector<DeepSpace> objects;
    std::set<int> used(std::begin(kIdsByBrightness), std::end(kIdsByBrightness));
    auto bright = std::begin(kIdsByBrightness);
    int next = kMessierObjects + 1;
    for (const auto& entry : listed) {
        DeepSpace& object = objects.emplace_back(entry.second);
        if (object.Catalogs.M) {
            object.Id = *object.Catalogs.M;
        } else if (bright != std::end(kIdsByBrightness) && !object.L10nTag.empty()) {
            object.Id = *bright++;
        } else {
            while (used.contains(next)) ++next;
            object.Id = next++;
        }
    }
    std::ranges::sort(objects, {}, &DeepSpace::Id);
    return objects;
}

}  // namespace

std::vector<DeepSpace> ReadDeepSky(const std::string& published, const Boundaries& boundaries, const FixedSky& sky,
                                   const std::string& ownTables, Names& names) {
    using Engine::Files::Join;
    std::map<std::string, double> magnitudes;
    for (const Published::Row& row : Published(Join(ownTables, "magnitudes.tsv"))) {
        magnitudes[row.Text("name")] = row.OptionalNumber("magnitude").value_or(DeepSpace::UnknownMagnitude);
    }
    std::map<std::string, double> distances;  // parsecs
    for (const std::string& table : {Join(published, "deep-sky/distances.tsv"), Join(ownTables, "distances.tsv")}) {
        for (const Published::Row& row : Published(table)) distances[row.Text("name")] = row.Number("distance");
    }
    std::multimap<double, DeepSpace> objects;  // in the order of their ids
    for (const Published::Row& row : Published(Join(published, "deep-sky/objects.tsv.gz"))) {
        const std::string messier = row.Text("messier"), caldwell = row.Text("caldwell"), type = row.Text("type");
        const auto right = kRightNames.find(row.Text("name"));
        const std::string name = right != kRightNames.end() ? right->second : FirstName(row.Text("names"));
        const auto kind = std::ranges::find(kTypes, type, [](const auto& entry) { return entry.first; });
        const bool isKnown = kind != std::end(kTypes);
        const double listed = ListedMagnitude(row);
        const auto late = std::ranges::find(kLatecomers, row.Text("name"));
        const bool isLate = late != std::end(kLatecomers);
        const bool isWorthIt =
            !messier.empty() || isLate || (isKnown && (listed <= kFaintest || !caldwell.empty() || !name.empty()));
        if (!isWorthIt) continue;

        const double order = isLate ? kAfterAll + static_cast<double>(late - std::begin(kLatecomers)) : listed;
        DeepSpace& object = objects.emplace(order, DeepSpace())->second;
        object.Name = name;
        object.Ra = row.Number("ra") / 15;
        object.Dec = row.Number("dec");
        const auto better = magnitudes.find(row.Text("name"));
        object.Magnitude = better != magnitudes.end() ? better->second : listed;
        object.DeepSpaceType = isKnown ? kind->second : DeepSpaceType::Unknown;
        object.ConstellationId = sky.constellationIds.at(boundaries.Find(row.Number("ra"), row.Number("dec")));
        object.MajorSize = row.OptionalNumber("major");
        object.MinorSize = row.OptionalNumber("minor");
        if (const auto size = kSizes.find(row.Text("name")); size != kSizes.end()) {
            std::tie(object.MajorSize, object.MinorSize) = size->second;
        }
        object.OrientationAngle = row.OptionalNumber("angle");
        AddNumber(object.Catalogs, row.Text("name"));
        const std::string others = row.Text("other_numbers");
        for (const std::string_view other : Tools::Split(others, ',')) {
            AddNumber(object.Catalogs, other.substr(std::min(other.find_first_not_of(' '), other.size())));
        }
        if (const auto found = distances.find(row.Text("name")); found != distances.end())
            object.Distance = found->second;
        if (!messier.empty()) object.Catalogs.M = row.Integer("messier");
        if (!caldwell.empty()) object.Catalogs.C = row.Integer("caldwell");

        std::string tag = messier.empty() ? row.Text("name") : "M" + messier;
        std::erase(tag, ' ');
        if (!name.empty()) names.Add(tag, name);
        if (names.Has(tag)) object.L10nTag = tag;
    }
    return GiveIds(objects);
}

}  // namespace Catalogue
