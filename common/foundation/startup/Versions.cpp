/*
 * Loads the description of the build from a JSON file and finds out whether the version changed
 * since the last run. Fields missing from the file keep the defaults of the header, and so does a
 * version that cannot be parsed. The comparison needs the version loaded by the constructor.
 */
#include "common/foundation/startup/Versions.h"

#include <nlohmann/json.hpp>

#include "common/foundation/basics/Json.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"

namespace Tovu {

using Engine::Global;

Versions::Versions() {
    const std::string path = Engine::Files::Join(Global<Engine::Folders>().ReadOnlyData(), "versions.json");
    const auto text = Engine::Files::ReadText(path);
    if (!text) return;
    Engine::Log::Guard("Versions.Init", [&] {
        const auto json = RequireJson(*text);
        version = Version::Parse(json.value("version", "")).value_or(version);
        gitHash = json.value("gitHash", gitHash);
        bundleId = json.value("bundleId", bundleId);
    });
}

bool Versions::IsNewVersionLaunch() {
    if (!isNewVersionLaunch_) {
        auto& preferences = Global<Engine::Preferences>();
        // An empty optional differs from every version, so a first run counts as new. The answer
        // is kept because the next lines overwrite the stored version, after which the same
        // comparison would say false.
        isNewVersionLaunch_ = Version::Parse(preferences.GetString("Version")) != version;
        preferences.SetString("Version", version.ToString());
        preferences.Save();
    }
    return *isNewVersionLaunch_;
}

}  // namespace Tovu
