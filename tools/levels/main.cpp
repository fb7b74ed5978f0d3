// Packs the maps and shapes of the 3D sky for its loader: one archive for each level of detail.
//
//   pack_levels <maps> resources
//
// Maps are named by material and slot, "Planets/Night/Earth.jpg". The highest level is the picture as it is.

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

// It needs the two before.
#include <jpeglib.h>

#include "engine/assets/MeshFile.h"
#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/ResourceArchive.h"
#include "engine/render/Image.h"
#include "engine/render/Mesh.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"
#include "sky/render/surfaces/Shapes.h"

namespace {

using namespace Tovu::Sky;
using Engine::Image;
using Helper = LodResourceLoaderHelper;
namespace Files = Engine::Files;

void Write(const std::string& name, ResourceKind kind, const std::string& extension, const std::string& content) {
    const std::string path = Helper::GetAssetBundleStreamingAssetsPath(name, kind);
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    const std::string archive = Engine::ResourceArchive::Pack({{Helper::LastItem(path) + extension, content}});
    if (!Files::Write(path, archive)) throw std::runtime_error("cannot write " + path);
}

// --- Maps

// Each pixel is the mean of those that it covers.
Image Scaled(const Image& image, int width) {
    const int height = std::max(image.height * width / image.width, 1);
    const auto channels = static_cast<std::size_t>(image.channels);
    Image scaled{width, height, image.channels, {}};
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const int left = x * image.width / width;
            const int bottom = y * image.height / height;
            const int right = std::max((x + 1) * image.width / width, left + 1);
            const int top = std::max((y + 1) * image.height / height, bottom + 1);
            const int count = (right - left) * (top - bottom);
            for (std::size_t c = 0; c < channels; ++c) {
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

std::string EncodeJpeg(const Image& image) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = static_cast<JDIMENSION>(image.width);
    jpeg.image_height = static_cast<JDIMENSION>(image.height);
    jpeg.input_components = image.channels;
    jpeg.in_color_space = image.channels == 1 ? JCS_GRAYSCALE : JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 90, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    for (int y = image.height - 1; y >= 0; --y) {
        JSAMPROW row = const_cast<JSAMPROW>(image.At(0, y));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    std::string content(reinterpret_cast<const char*>(bytes), size);
    jpeg_destroy_compress(&jpeg);
    std::free(bytes);
    return content;
}

void PackMap(const std::string& file, const std::string& name, const std::string& extension) {
    const std::string content = Files::Read(file).value_or("");
    const auto image = Engine::DecodeImage(content);
    if (!image) throw std::runtime_error(file + " is no picture");
    int lod = 0;
    for (; Helper::LODToDesiredSize(lod) < image->width; ++lod) {
        const Image scaled = Scaled(*image, Helper::LODToDesiredSize(lod));
        Write(Helper::CombineNameWithLOD(name, lod), ResourceKind::Texture, extension,
              extension == ".png" ? Engine::EncodePng(scaled) : EncodeJpeg(scaled));
    }
    Write(Helper::CombineNameWithLOD(name, lod), ResourceKind::Texture, extension, content);
}

// --- Shapes

void PackMesh(const std::string& name, const Engine::Mesh& mesh) {
    Write(name, ResourceKind::Mesh, ".mesh", Engine::EncodeMesh(mesh));
}

// So many rings that the outline is round to a third of a pixel at the size at which each level is shown.
constexpr int kRings[] = {12, 16, 24, 32, 48, 64};
constexpr std::uint32_t kRock = 7;

void PackShapes() {
    for (int lod = 0; lod < static_cast<int>(std::size(kRings)); ++lod) {
        const auto pack = [&](const std::string& name, const auto& mesh) {
            PackMesh(Helper::CombineNameWithLOD(name, lod), *mesh);
        };
        pack("Planets/Default", MakeGlobe(kRings[lod]));
        pack("Dwarfs/Dwarf", MakeGlobe(kRings[lod]));
        // Craters are smaller than the curve of a globe.
        pack("Asteroids/Asteroid", MakeRock(kRings[lod] * 3 / 2, kRock));
        pack("Comets/Default", MakeRock(kRings[lod] * 3 / 2, kRock));
    }
    PackMesh(Helper::CombineNameWithLOD("PlanetRings/SaturnRings", 0), *MakeRing(1.1f, 2.4f));
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("pack_levels <maps> resources\n", stderr);
        return 2;
    }
    try {
        const std::string maps = arguments[1];
        Engine::Global<Engine::Folders>().SetReadOnlyData(arguments[2]);
        for (const std::string& file : Files::List(maps, "*", Files::Depth::AllFolders)) {
            const std::filesystem::path path = std::filesystem::relative(file, maps);
            PackMap(file, path.parent_path() / path.stem(), path.extension());
        }
        PackShapes();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
