/*
 * Packs the star table of an SQLite catalogue into two binary files: the stars sorted by
 * magnitude, and a table that leads from a star's id to its place among them. Both grow in the
 * same loop, so they must be written and replaced together. They are plain copies of memory, and a
 * change to PackedStar changes the format.
 */
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <exception>

#include "sky/catalog/objects/SkyObjectRows.h"
#include "sky/catalog/sqlite/SQLiteConnection.h"
#include "sky/render/stars/StarMeshes.h"
#include "tools/shared/Text.h"

namespace {

using Tovu::Sky::PackedStar;
using Tovu::Sky::StarPlace;
using Tovu::Sky::Data::Star;

// 16 bits reach to 32.767 either way; -1.46 becomes -1460.
std::int16_t Thousandths(double value) {
    return static_cast<std::int16_t>(std::lround(value * 1000));
}

void Write(const std::string& path, const auto& list) {
    Tools::WriteFile(path, {reinterpret_cast<const char*>(list.data()), list.size() * sizeof list[0]});
}

void PackStars(const std::string& catalogs) {
    const Tovu::SQLite::SQLiteConnection catalogue(catalogs + "/sky_objects.sqlite");
    // The id settles ties, so that equal magnitudes keep a fixed order.
    const auto stars = catalogue.Query<Star>("SELECT id, ra, dec, magnitude, bv FROM star ORDER BY magnitude, id");
    constexpr std::size_t kMost = StarPlace::kMostMeshes * StarPlace::kMeshSize;
    std::vector<PackedStar> packed;
    std::vector<std::int32_t> index;
    for (const Star& star : stars) {
        const auto id = static_cast<std::size_t>(star.Id);
        // Ids without a star keep -1.
        if (id >= index.size()) index.resize(id + 1, -1);
        // Goes on instead of stopping: the index must still grow to the highest id, with -1 for
        // the stars that found no room.
        if (packed.size() == kMost) continue;
        index[id] = static_cast<std::int32_t>(packed.size());
        packed.push_back({static_cast<float>(star.Ra), static_cast<float>(star.Dec), Thousandths(star.Magnitude),
                          Thousandths(star.Bv)});
    }
    Write(catalogs + "/Stars.bin", packed);
    Write(catalogs + "/StarsIndex.bin", index);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: pack_stars <project>\n", stderr);
        return 2;
    }
    try {
        PackStars(std::string(arguments[1]) + "/resources/catalogs");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
