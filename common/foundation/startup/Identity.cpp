/*
 * Looks up names, keys and addresses in the global settings at each call and keeps no copy. Names
 * and keys have a fallback here; the addresses have an empty one.
 */
#include "common/foundation/startup/Identity.h"

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/startup/Settings.h"
#include "engine/base/Global.h"

namespace Tovu {
namespace {

std::string Setting(std::string_view key, std::string_view fallback = {}) {
    return Engine::Global<Settings>().Text(key, fallback);
}

}  // namespace

// The suffix follows the fallback too: "quenvar" gives "quenvar-google", and a missing appId gives
// "defaultAppID-google".
std::string ApplicationIdentifier() {
    return Setting("appId", "defaultAppID") + "-google";
}

std::string ProductName() {
    return Setting("productName", "Quenvar");
}

// Falls back in two steps: productNameInApp, then productName, then "Quenvar".
std::string ProductNameInApp() {
    return Setting("productNameInApp", ProductName());
}

std::string ReplaceAppName(std::string text) {
    // The inner Replace works on the name alone: its spaces become no-break spaces, while those of
    // the surrounding text stay as they are.
    return Replace(std::move(text), "%{RT_APP_NAME}", Replace(ProductNameInApp(), " ", "\u00A0"));
}

std::string FlurryId() {
    return Setting("flurryId", "defaultFlurryID");
}

std::string OneSignalAppId() {
    return Setting("oneSignalAppId", "defaultOneSignalAppId");
}

std::string Paths::ServerURL() {
    return Setting("serverUrl");
}

std::string Paths::CouchServerURL() {
    return Setting("couchServerUrl");
}

std::string Paths::SatellitesCouchServerURL() {
    return Setting("satellitesCouchServerUrl");
}

std::string Paths::MediaGalleryURL() {
    return Setting("mediaGalleryUrl");
}

std::string Paths::GalleryURL() {
    return Setting("galleryUrl");
}

}  // namespace Tovu
