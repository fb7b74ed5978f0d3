// Draws what the 3D sky shows of deep space, from what is known of it:
//
//   draw_deep_sky <project>
//   draw_deep_sky <project> M42 M57     of the nebulae, which take minutes, only these

#include <cstdio>
#include <filesystem>
#include <set>

#include "engine/assets/MeshFile.h"
#include "engine/base/Global.h"
#include "engine/files/Folders.h"
#include "engine/files/ResourceArchive.h"
#include "sky/render/resources/LodResourceLoaderHelper.h"
#include "tools/deepsky/Figures.h"
#include "tools/deepsky/Nebulae.h"
#include "tools/deepsky/StarClouds.h"
#include "tools/shared/Jpeg.h"
#include "tools/shared/Text.h"

namespace {

using namespace DeepSky;
using Tovu::Sky::ResourceKind;
using Helper = Tovu::Sky::LodResourceLoaderHelper;

// Packs one file into an archive of its own. The file inside is named after the last part of the
// archive's path and not after `name`, so that both follow the naming of Helper.
void Write(const std::string& name, ResourceKind kind, const std::string& extension, const std::string& content) {
    const std::string path = Helper::GetAssetBundleStreamingAssetsPath(name, kind);
    Tools::WriteFile(path, Engine::ResourceArchive::Pack({{Helper::LastItem(path) + extension, content}}));
}

void WriteMesh(const std::string& name, const Engine::Mesh& mesh) {
    Write(name, ResourceKind::Mesh, ".mesh", Engine::EncodeMesh(mesh));
}

void WriteNebulae(std::span<const KnownNebula> nebulae, const std::set<std::string>& wanted) {
    constexpr int kWidth = 768;
    for (const KnownNebula& nebula : nebulae) {
        const std::string tag = nebula.tag;
        // An empty set stands for every nebula. As main passes the same set for both lists, a tag
        // found in neither draws nothing and is not reported.
        if (!wanted.empty() && !wanted.contains(tag)) continue;
        const auto write = [&](const std::string& folder, const Engine::Image& image) {
            Write(folder + tag, ResourceKind::Texture, ".jpg", EncodeJpeg(image));
        };
        // Light and cover are stored under the same tag in two folders. A large nebula is drawn
        // with 768, any other with 384.
        const auto [light, cover] = DrawNebula(nebula.gas, nebula.isLarge ? kWidth : kWidth / 2);
        write("DSO/Main/", light);
        write("DSO/Alpha/", cover);
        if (nebula.hasVolume) write("DSOTomography/Main/", DrawLayers(nebula.gas, kWidth));
    }
}

void WriteSlices() {
    // Half as many slices are enough for a slow device.
    WriteMesh("DSOTomography/Mesh/Grid", *MakeSlices(32));
    WriteMesh("DSOTomography/Mesh/GridFull", *MakeSlices(64));
}

void WriteStarClouds() {
    // The type also ends the name of the file: "SBb" becomes Galaxy_SBb. A new row in kDiscs is
    // written only once it is listed here too.
    for (const char* type :
         {"S0", "Sa", "Sb", "Sc", "SBa", "SBb", "SBc", "E0", "E1", "E2", "E3", "E4", "E5", "E6", "E7", "Irr"}) {
        WriteMesh(std::string("DSO/Mesh/Galaxy_") + type, *MakeGalaxy(type));
    }
    constexpr int kLoosest = 12;
    for (int i = 1; i <= kLoosest; ++i) WriteMesh("DSO/Mesh/Globular_" + std::to_string(i), *MakeGlobular(i));
    // Open clusters take the numbers after the globular classes. If kLoosest grew, these two would
    // overwrite classes 13 and 14.
    WriteMesh("DSO/Mesh/Globular_13", *MakeOpenCluster(110));
    WriteMesh("DSO/Mesh/Globular_14", *MakeOpenCluster(600));
}

// They ship as they are, in the level that is asked for.
void WriteFigures(const std::string& project) {
    DrawFigures(Tools::ReadFile(project + "/tools/deepsky/figures.txt"), [&](const std::string& name,
                                                                             const auto& mesh) {
        // Written bare, without the archive that Write makes, under the name for level 0.
        const std::string path = project + "/resources/Constellations/" + Helper::CombineNameWithLOD(name, 0) + ".mesh";
        Tools::WriteFile(path, Engine::EncodeMesh(mesh));
    });
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) {
        std::fputs("usage: draw_deep_sky <project> [nebulae]\n", stderr);
        return 2;
    }
    try {
        const std::string project = arguments[1];
        // The catalogue is copied before it is read: anew each time, for it may have changed.
        const std::string copies = std::filesystem::temp_directory_path() / "draw_deep_sky";
        // A missing folder is no error for remove_all, so a first run passes as well.
        std::filesystem::remove_all(copies);
        Engine::Global<Engine::Folders>().KeepAllIn(copies);
        Engine::Global<Engine::Folders>().SetReadOnlyData(project + "/resources");
        // The figures, star clouds and slices are made in each run; tags narrow only the nebulae.
        WriteFigures(project);
        WriteStarClouds();
        WriteSlices();
        // With only the project given, both ends are the same and the set is empty. The test of
        // `count` above matters here too: with a count of 1 the range would start after its end.
        const std::set<std::string> wanted(arguments + 2, arguments + count);
        WriteNebulae(DeepNebulae(), wanted);
        WriteNebulae(FlatNebulae(), wanted);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
