/*
 * Builds paths inside the temporary cache and makes the folder on the way, so that a file can be
 * written there next.
 */
#include "common/content/media/CachePath.h"

#include <fmt/format.h>

#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Service {

std::string CacheFolder(std::string_view folder) {
    std::string path = Engine::Files::Join(Engine::Global<Engine::Folders>().TemporaryCache(), folder);
    Engine::Files::MakeFolder(path);
    return path;
}

std::string CachePath(std::string_view folder, std::string_view name) {
    std::string safe;
    for (const char c : name) {
        const bool isSpecial = c == '/' || c == '\\' || static_cast<unsigned char>(c) < ' ' || c == 127;
        // A dot is replaced only at the start: "../a" becomes "%2E.%2Fa", while "a.png" stays.
        if (isSpecial || (c == '.' && safe.empty())) {
            safe += fmt::format("%{:02X}", static_cast<unsigned char>(c));
        } else {
            safe += c;
        }
    }
    return Engine::Files::Join(CacheFolder(folder), safe);
}

}  // namespace Tovu::Service
