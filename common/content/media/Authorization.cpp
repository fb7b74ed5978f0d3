/*
 * Signs the address of a film with the current time and a key from the remote configuration.
 */
#include "common/content/media/Authorization.h"

#include "common/services/updates/RemoteConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "mathlib/Cryptography.h"

namespace Tovu::Service::Media {

std::string Authorization::AuthorizingAccessToVideos(const std::string& videoUrl) {
    auto* options = RemoteConfig::Instance();
    const std::string key = options ? options->GetValue<std::string>("galleryAuthKey") : "";
    if (key.empty()) return {};
    const auto now = std::chrono::floor<std::chrono::seconds>(Engine::Global<Engine::Clock>().Utc());
    const std::string timestamp = std::to_string(now.time_since_epoch().count()) + "000";  // in milliseconds
    // The same timestamp string stands in the address and, followed by the key, in the hash; the
    // two must not differ.
    return videoUrl + "?timestamp=" + timestamp + "&token=" + MathLib::Cryptography::MD5Hash(timestamp + key);
}

}  // namespace Tovu::Service::Media
