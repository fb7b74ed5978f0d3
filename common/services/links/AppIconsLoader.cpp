/*
 * Finds an icon by a file name made of the application's identifier and the size, and downloads it
 * only when that file is missing. GenerateURL picks which of the offered sizes to fetch. Both ways
 * end in the same load step, which reads the texture from the file.
 */
#include "common/services/links/AppIconsLoader.h"

#include <algorithm>
#include <charconv>
#include <optional>

#include "common/services/server/DownloadFile.h"
#include "common/services/server/TextureLoader.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Service::Apps {
namespace {

using Network::DownloadFile::DownloadStatus;

// The identifier comes from a server and must not lead out of the folder.
std::string IconPath(const AppInfo& info, float size) {
    std::string name = "icon_" + info.identifier + "_x" + Engine::FormatNumber(size);
    for (char& c : name) {
        if (c == '/' || c == '\\' || c == '\0') c = '_';
    }
    // Joined after the replacing, so the slash of "Icons/" remains. An identifier "a/b" at size
    // 128 gives "icon_a_b_x128".
    return Engine::Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), "Icons/" + name);
}

}  // namespace

std::string AppIconsLoader::GenerateURL(const AppInfo& info, float size) {
    if (info.icon.sourceUrl.empty()) return {};
    const std::string exact = "x" + Engine::FormatNumber(size);
    if (std::ranges::count(info.icon.sizes, exact) > 0) return info.icon.sourceUrl + exact;
    std::string best;
    float bestSize = 0;
    for (const std::string& text : info.icon.sizes) {
        float number = 0;
        const char* end = text.data() + text.size();
        // Skips the leading letter and needs a number up to the very end; one malformed entry
        // gives up the whole list.
        if (text.size() < 2 || std::from_chars(text.data() + 1, end, number).ptr != end) {
            Engine::Log::Info("AppIconsLoader.GenerateURL: can't parse icon size: " + text);
            return {};
        }
        // While the best is too small, a larger one wins; once it suffices, only a smaller one
        // that still suffices does. For 100 among x64, x256, x128 the choice goes 64, 256, 128.
        const bool isBetter = bestSize >= size ? number >= size && number < bestSize : number > bestSize;
        if (best.empty() || isBetter) {
            best = text;
            bestSize = number;
        }
    }
    return best.empty() ? best : info.icon.sourceUrl + best;
}

void AppIconsLoader::Load(const AppInfo& info, float size, Completion completion) {
    const std::string path = IconPath(info, size);
    // Holds copies, as the download may call it after Load has returned.
    const auto load = [info, path, completion = std::move(completion)] {
        TextureLoader::LoadTexture(path, [info, completion](std::shared_ptr<Engine::Texture> icon) {
            if (completion) completion(info, std::move(icon));
        });
    };
    if (Engine::Files::Exists(path)) return load();
    const std::string url = GenerateURL(info, size);
    if (url.empty()) return;
    Network::DownloadFile::Load(url, path, {.etagCheck = true}, [load](DownloadStatus status) {
        if (status == DownloadStatus::Complete || status == DownloadStatus::NotModified) load();
    });
}

}  // namespace Tovu::Service::Apps
