// Packs the maps and shapes of the 3D sky for its loader: mostly one archive for each level of detail. The highest one
// holds the picture itself.

#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <map>
#include <stdexcept>

#include "engine/assets/MeshFile.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/ResourceArchive.h"
#include "engine/render/Image.h"
#include "engine/render/Mesh.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"
#include "sky/render/surfaces/Shapes.h"
#include "tools/levels/Coronae.h"
#include "tools/levels/Craft.h"
#include "tools/levels/EvenLight.h"
#include "tools/levels/Ground.h"
#include "tools/levels/Interiors.h"
#include "tools/levels/Rings.h"
#include "tools/levels/Satellites.h"
#include "tools/levels/Sleigh.h"
#include "tools/levels/StarDetail.h"
#include "tools/levels/Unseen.h"
#include "tools/shared/Jpeg.h"
#include "tools/shared/Text.h"

namespace {

using namespace Tovu::Sky;
using Engine::Image;
using Helper = LodResourceLoaderHelper;
namespace Files = Engine::Files;

// The helper that names the loader's files gives the path here too, so writing and loading cannot
// drift apart. The keys of the map become the names of the entries in the archive.
void Write(const std::string& name, ResourceKind kind, const std::map<std::string, std::string>& files) {
    Tools::WriteFile(Helper::GetAssetBundleStreamingAssetsPath(name, kind), Engine::ResourceArchive::Pack(files));
}

// An archive with a single entry, called after the last item of the name with the extension added.
// Whoever changes the name of an archive therefore changes the name inside it as well.
void Write(const std::string& name, ResourceKind kind, const std::string& extension, const std::string& content) {
    Write(name, kind, {{Helper::LastItem(name) + extension, content}});
}

// Has the shape that PackCraft, PackGround, PackSatellites and PackSleigh take: they build their
// files and hand them back through it, so that they need to know nothing of archives or paths.
void PackModel(const std::string& name, const std::map<std::string, std::string>& files) {
    Write(name, ResourceKind::SceneObject, files);
}

// --- Maps

// By material and slot, and the file that it is made of.
constexpr std::pair<const char*, const char*> kMaps[] = {
    {"Asteroids/Main/Asteroid", "rock.jpg"},
    {"Comets/Main/Default", "rock.jpg"},
    {"Dwarfs/Main/Dwarf", "rock.jpg"},
    {"Moons/Bump/Moon", "moon-height.jpg"},
    {"Moons/Main/Moon", "moon.jpg"},
    {"PlanetMoons/Main/Ariel", "ariel.jpg"},
    {"PlanetMoons/Main/Callisto", "callisto.jpg"},
    {"PlanetMoons/Main/Charon", "charon.jpg"},
    {"PlanetMoons/Main/Deimos", "deimos.jpg"},
    {"PlanetMoons/Main/Dione", "dione.jpg"},
    {"PlanetMoons/Main/Enceladus", "enceladus.jpg"},
    {"PlanetMoons/Main/Europa", "europa.jpg"},
    {"PlanetMoons/Main/Ganymede", "ganymede.jpg"},
    {"PlanetMoons/Main/Hyperion", "small-moon.jpg"},
    {"PlanetMoons/Main/Iapetus", "iapetus.jpg"},
    {"PlanetMoons/Main/Io", "io.jpg"},
    {"PlanetMoons/Main/Larissa", "small-moon.jpg"},
    {"PlanetMoons/Main/Mimas", "mimas.jpg"},
    {"PlanetMoons/Main/Miranda", "miranda.jpg"},
    {"PlanetMoons/Main/Nereid", "small-moon.jpg"},
    {"PlanetMoons/Main/Oberon", "oberon.jpg"},
    {"PlanetMoons/Main/Phobos", "phobos.jpg"},
    {"PlanetMoons/Main/Proteus", "small-moon.jpg"},
    {"PlanetMoons/Main/Rhea", "rhea.jpg"},
    {"PlanetMoons/Main/Tethys", "tethys.jpg"},
    {"PlanetMoons/Main/Titan", "titan.jpg"},
    {"PlanetMoons/Main/Titania", "titania.jpg"},
    {"PlanetMoons/Main/Triton", "triton.jpg"},
    {"PlanetMoons/Main/Umbriel", "umbriel.jpg"},
    {"PlanetRings/Main/Saturn", "saturn-rings.png"},
    {"Planets/Bump/Mars", "mars-relief.jpg"},
    {"Planets/CloudsGlossLight/Earth", "earth-clouds.jpg"},
    {"Planets/Main/Earth", "earth.jpg"},
    {"Planets/Main/Jupiter", "jupiter.jpg"},
    {"Planets/Main/Mars", "mars.jpg"},
    {"Planets/Main/Mercury", "mercury.jpg"},
    {"Planets/Main/Neptune", "neptune.jpg"},
    {"Planets/Main/Pluto", "pluto.jpg"},
    {"Planets/Main/Saturn", "saturn.jpg"},
    {"Planets/Main/Uranus", "uranus.jpg"},
    {"Planets/Main/Venus", "venus.jpg"},
};

// Ships as a texture that devices read as it is. It has no soft shades, which such pixels cannot show.
constexpr std::string_view kRawMap = "Planets/Main/Mercury";

// No free map of it could be had, and the best known of it is drawn here.
constexpr std::string_view kDrawnMap = "PlanetMoons/Main/Miranda";

// Found by the full name in kMaps, so a name that changes there must change here too; otherwise
// PackMap finds nothing and packs the map as it is, without an error.
const std::map<std::string_view, Unseen> kUnseen = {
    {"PlanetMoons/Main/Callisto", {.known = 0.03f, .patch = 0.095f}},
    {"PlanetMoons/Main/Ganymede", {.known = 0.005f, .patch = 0.095f}},
    {"PlanetMoons/Main/Triton", {.known = 0.01f, .patch = 0.1f}},
};

// Each pixel is the mean of those that it covers.
Image Scaled(const Image& image, int width) {
    // Keeps the proportions, rounded down: 2048 x 1024 at a width of 256 gives a height of 128. A
    // very flat picture still gets one row.
    const int height = std::max(image.height * width / image.width, 1);
    const auto channels = static_cast<std::size_t>(image.channels);
    Image scaled{width, height, image.channels, {}};
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Neighbours share their borders, so that in shrinking no pixel is left out or counted
            // twice: from 5 pixels to 2, the first covers 0 and 1, the second 2 to 4.
            const int left = x * image.width / width;
            const int bottom = y * image.height / height;
            // In enlarging, both borders can fall on the same pixel. One more is then taken, which
            // also keeps the count by which the sum is divided from being zero.
            const int right = std::max((x + 1) * image.width / width, left + 1);
            const int top = std::max((y + 1) * image.height / height, bottom + 1);
            const int count = (right - left) * (top - bottom);
            for (std::size_t c = 0; c < channels; ++c) {
                // Starts at half the count so that the division rounds to the nearest instead of
                // down: the values 1 and 2 give (1 + 1 + 2) / 2 = 2.
                int sum = count / 2;
                for (int v = bottom; v < top; ++v) {
                    for (int u = left; u < right; ++u) sum += image.At(u, v)[c];
                }
                scaled.pixels.push_back(static_cast<std::uint8_t>(sum / count));
            }
        }
    }
    return scaled;
}

// Three in one, a colour for each: clouds, water, and the lights of cities.
constexpr std::string_view kMixedMap = "Planets/CloudsGlossLight/Earth";

// Brings the three pictures to one width and puts them together pixel by pixel. The result is an
// encoded JPEG, so PackMap can treat it like the content of a file.
std::string MixedMap(const std::string& maps) {
    constexpr int kWidth = 2048;
    const auto read = [&](const std::string& map) {
        const auto image = Engine::DecodeImage(Tools::ReadFile(Files::Join(maps, map)));
        return image ? Scaled(*image, kWidth) : throw std::runtime_error(map + " is no picture");
    };
    const Image clouds = read("earth-clouds.jpg");
    const Image water = read("earth-water.jpg");
    const Image lights = read("earth-night.jpg");
    // Takes its height from the clouds, and the same x and y are read from the other two. These
    // must therefore have the same proportions, or they would be read past their last row.
    Image mixed{kWidth, clouds.height, 3, {}};
    for (int y = 0; y < mixed.height; ++y) {
        for (int x = 0; x < kWidth; ++x) {
            // The first channel of each is enough, as the three are shades rather than colours.
            // Their order is that of the channels: clouds in red, water in green, lights in blue.
            mixed.pixels.insert(mixed.pixels.end(), {*clouds.At(x, y), *water.At(x, y), *lights.At(x, y)});
        }
    }
    return EncodeJpeg(mixed, 95, JpegColors::Full);
}

// Changes the map first where it needs it, and only then scales, so that the smaller levels show
// the same ground as the highest. Changed maps are encoded as JPEG whatever the extension says, so
// the entries for kDrawnMap and kUnseen in kMaps must be JPEG files.
void PackMap(const std::string& name, const std::string& extension, std::string content) {
    auto image = Engine::DecodeImage(content);
    if (!image) throw std::runtime_error("the map of " + name + " is no picture");
    if (name == kDrawnMap) {
        image = WithCoronae(std::move(*image));
        content = EncodeJpeg(*image);
    }
    if (const auto unseen = kUnseen.find(name); unseen != kUnseen.end()) {
        image = WithUnseenGround(std::move(*image), unseen->second);
        content = EncodeJpeg(*image);
    }
    int lod = 0;
    // Stops at the first level that is at least as wide as the picture, and the picture is never
    // enlarged. If the levels were 256, 512 and 1024 wide, a map of 1024 would be scaled for
    // levels 0 and 1 and become level 2 itself.
    for (; Helper::LODToDesiredSize(lod) < image->width; ++lod) {
        const Image scaled = Scaled(*image, Helper::LODToDesiredSize(lod));
        Write(Helper::CombineNameWithLOD(name, lod), ResourceKind::Texture, extension,
              extension == ".png" ? Engine::EncodePng(scaled) : EncodeJpeg(scaled));
    }
    // The bytes as they came, unless the map was changed above: a picture that is not encoded a
    // second time loses nothing.
    Write(Helper::CombineNameWithLOD(name, lod), ResourceKind::Texture, extension, content);
}

// --- Raw textures, which the device reads as they are: one file for all levels

using Rgb = std::array<int, 3>;

// The square of the distance, without the root, as it serves only to find the nearest.
int Distance(const Rgb& a, const Rgb& b) {
    int sum = 0;
    for (std::size_t c = 0; c < 3; ++c) sum += (a[c] - b[c]) * (a[c] - b[c]);
    return sum;
}

// Adding 127 before the division rounds to the nearest step: 128 gives (3968 + 127) / 255 = 16 of
// 31. The division comes before the shift and the shift before the "or", which is why no more
// brackets are needed.
std::uint16_t ToRgb565(const Rgb& c) {
    return static_cast<std::uint16_t>((c[0] * 31 + 127) / 255 << 11 | (c[1] * 63 + 127) / 255 << 5 |
                                      (c[2] * 31 + 127) / 255);
}

// Stretches the steps to 0 to 255 again, so that 31 gives 255 and 16 gives 131. AppendBlock
// compares with these colours, not with those before rounding, because they are what can be
// stored.
Rgb FromRgb565(std::uint16_t c) {
    return {(c >> 11) * 255 / 31, (c >> 5 & 63) * 255 / 63, (c & 31) * 255 / 31};
}

// 4 x 4 pixels as the darkest and the brightest colour, and for each pixel the nearest of four steps between them.
void AppendBlock(const Image& image, int left, int bottom, std::string& file) {
    std::array<Rgb, 16> pixels;
    for (int i = 0; i < 16; ++i) {
        // Past the edge the last column or row is repeated, so sizes need not be multiples of
        // four. At a width of 6, the block that starts at 4 reads the columns 4, 5, 5 and 5.
        const std::uint8_t* p =
            image.At(std::min(left + i % 4, image.width - 1), std::min(bottom + i / 4, image.height - 1));
        pixels[static_cast<std::size_t>(i)] = {p[0], p[1], p[2]};
    }
    // Green counts most, as it does for the eye. The sum is not divided by 8, since only the order
    // matters.
    const auto brightness = [](const Rgb& c) { return 2 * c[0] + 5 * c[1] + c[2]; };
    const auto [darkest, brightest] = std::ranges::minmax_element(pixels, {}, brightness);
    std::uint16_t first = ToRgb565(*brightest);
    std::uint16_t second = ToRgb565(*darkest);
    if (first < second) std::swap(first, second);  // the other order means holes
    const Rgb a = FromRgb565(first);
    const Rgb b = FromRgb565(second);
    std::array<Rgb, 4> steps = {a, b};
    for (std::size_t c = 0; c < 3; ++c) {
        // The order is fixed by the format: 0 and 1 are the ends, 2 is nearer to the first and 3
        // nearer to the second. Between 255 and 0 they are 170 and 85.
        steps[2][c] = (2 * a[c] + b[c]) / 3;
        steps[3][c] = (a[c] + 2 * b[c]) / 3;
    }
    std::uint32_t choices = 0;
    // With equal ends the format reads the block in its other way, where choice 3 is a hole. All
    // choices then stay 0, which is the one colour of the block.
    for (std::size_t i = 0; first != second && i < 16; ++i) {
        const auto nearest = std::ranges::min_element(steps, {}, [&](const Rgb& s) { return Distance(s, pixels[i]); });
        // Two bits for each pixel, the first pixel in the lowest: pixel 5 has bits 10 and 11.
        choices |= static_cast<std::uint32_t>(nearest - steps.begin()) << (2 * i);
    }
    // Eight bytes for 16 pixels. The first colour is in the lower half of its word, so that it
    // comes first in the file where the lowest byte is stored first.
    const std::uint32_t words[] = {std::uint32_t{second} << 16 | first, choices};
    file.append(reinterpret_cast<const char*>(words), sizeof words);
}

// Takes the file before the name, the other way round than PackMap. AppendBlock reads three
// channels of each pixel, so a picture with another number of them is refused here.
void PackRawMap(const std::string& file, const std::string& name) {
    auto image = Engine::DecodeImage(Files::Read(file).value_or(""));
    if (!image || image->channels != 3) throw std::runtime_error(file + " is no picture in colour");
    image = WithEvenLight(std::move(*image));
    constexpr std::uint32_t kDxt1 = 32;
    // Thirteen words of four bytes are the 52 that stand in the first of them. Those not listed
    // are zero.
    const std::uint32_t head[13] = {52, static_cast<std::uint32_t>(image->height),
                                    static_cast<std::uint32_t>(image->width), 0, kDxt1};
    std::string content(reinterpret_cast<const char*>(head), sizeof head);
    // From the full width down by halves, one level after the other in the same file. Each is
    // scaled from the whole picture and not from the level before, so that rounding does not add
    // up.
    for (int width = image->width; width >= Helper::LODToDesiredSize(0) / 2; width /= 2) {
        const Image level = Scaled(*image, width);
        for (int y = 0; y < level.height; y += 4) {
            for (int x = 0; x < level.width; x += 4) AppendBlock(level, x, y, content);
        }
    }
    Tools::WriteFile(Helper().GetFileStreamingAssetsPath(name, "pvr"), content);
}

// --- Shapes

void PackMesh(const std::string& name, const Engine::Mesh& mesh) {
    Write(name, ResourceKind::Mesh, ".mesh", Engine::EncodeMesh(mesh));
}

// So many rings that the outline is round to a third of a pixel at the size at which each level is shown.
constexpr int kShapes[] = {12, 16, 24, 32, 48, 64};
constexpr std::uint32_t kRock = 7;

void PackShapes() {
    for (int lod = 0; lod < static_cast<int>(std::size(kShapes)); ++lod) {
        const auto pack = [&](const std::string& name, const auto& mesh) {
            PackMesh(Helper::CombineNameWithLOD(name, lod), *mesh);
        };
        pack("Planets/Default", MakeGlobe(kShapes[lod]));
        pack("Dwarfs/Dwarf", MakeGlobe(kShapes[lod]));
        // Craters are smaller than the curve of a globe.
        pack("Asteroids/Asteroid", MakeRock(kShapes[lod] * 3 / 2, kRock));
        // Half as many again as for a globe: 12 becomes 18, and 64 becomes 96.
        pack("Comets/Default", MakeRock(kShapes[lod] * 3 / 2, kRock));
    }
    for (const char* name : {"PlanetRings/SaturnRings", "PlanetRings/UranusRings"}) {
        PackMesh(Helper::CombineNameWithLOD(name, 0), *MakeRing(1.1f, 2.4f));
    }
}

void PackRings(const std::string& maps, const std::string& resources) {
    // A planet needs them for their shadow, at once.
    const std::string folder = Files::Join(resources, "Textures/PlanetRings/Main");
    // The plain picture goes into the resources, beside the archives that PackMap makes of the
    // same file.
    Tools::WriteFile(Files::Join(folder, "Saturn.png"), Tools::ReadFile(Files::Join(maps, "saturn-rings.png")));
    constexpr int kFinest = 4;
    const std::string name = "PlanetRings/Main/Uranus";
    // Includes the finest, so there are five levels. That one is also written as a plain file,
    // from the same bytes, so both show the same rings.
    for (int lod = 0; lod <= kFinest; ++lod) {
        const std::string rings = Engine::EncodePng(DrawRingsOfUranus(Helper::LODToDesiredSize(lod)));
        Write(Helper::CombineNameWithLOD(name, lod), ResourceKind::Texture, ".png", rings);
        if (lod == kFinest) Tools::WriteFile(Files::Join(folder, "Uranus.png"), rings);
    }
}

// --- The Sun has no map: its surface is another one each day

void PackStarDetail() {
    for (int lod = 0; lod < 3; ++lod) {
        const int width = 2 * Helper::LODToDesiredSize(lod);
        // The seed goes with the name and not with the level, so the left and right pictures
        // differ while each level of one is drawn from the same seed.
        const auto pack = [&](const std::string& name, std::uint32_t seed) {
            Write(Helper::CombineNameWithLOD(name, lod), ResourceKind::Texture, ".jpg",
                  EncodeJpeg(DrawStarDetail(width, seed)));
        };
        pack("Stars/Detail/StarDetailL", 1);
        pack("Stars/Detail/StarDetailR", 2);
    }
}

// --- What bodies look like inside

void PackInteriors() {
    for (const Interior& interior : AllInteriors()) {
        const std::string name = interior.body;
        // The two halves of a body differ by the digit at the end of the name: 0 is made with
        // true, 1 with false. They share one texture, which has no digit.
        PackMesh("Interiors/" + name + "0", *MakeHalf(interior, true));
        PackMesh("Interiors/" + name + "1", *MakeHalf(interior, false));
        Write("Interiors/Textures/" + name, ResourceKind::Texture, ".jpg", EncodeJpeg(DrawInterior(interior)));
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 2) {
        std::fputs("usage: pack_levels <project>\n", stderr);
        return 2;
    }
    try {
        const std::string maps = Files::Join(arguments[1], "tools/published/maps");
        const std::string resources = Files::Join(arguments[1], "resources");
        // Comes before anything is packed: the calls of the helper pass a name and a kind but no
        // folder, so this is where the engine learns of the project.
        Engine::Global<Engine::Folders>().SetReadOnlyData(resources);
        for (const auto& [name, map] : kMaps) {
            const std::string file = Files::Join(maps, map);
            if (name == kRawMap) {
                PackRawMap(file, name);
            } else {
                // The mixed map reads its three pictures by itself, and the file listed for it in
                // kMaps then gives only the extension.
                PackMap(name, std::filesystem::path(map).extension(),
                        name == kMixedMap ? MixedMap(maps) : Tools::ReadFile(file));
            }
        }
        PackShapes();
        PackRings(maps, resources);
        PackStarDetail();
        PackCraft(PackModel);
        PackGround(PackModel);
        PackSatellites(PackModel);
        PackInteriors();
        PackSleigh(PackModel);
    } catch (const std::exception& error) {
        // The first failure ends the run with 1, and what was written before it stays on the disk.
        // Wrong arguments give 2.
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
