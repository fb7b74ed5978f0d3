#pragma once

#include <string>

// Names and keys of this product and the addresses of its maker's servers, from the settings.
namespace Tovu {

// The channel under which servers know the application: "quenvar-google".
std::string ApplicationIdentifier();

std::string ProductName();
// As texts show it; usually the same.
std::string ProductNameInApp();
// Puts the name in place of each "%{RT_APP_NAME}", so that no line breaks within it.
std::string ReplaceAppName(std::string text);

// For the outside services that count events and send push notifications.
std::string FlurryId();
std::string OneSignalAppId();

namespace Paths {
std::string ServerURL();                 // static files
std::string CouchServerURL();            // document database
std::string SatellitesCouchServerURL();  // the one with the satellites
std::string MediaGalleryURL();           // films
std::string GalleryURL();                // pictures
}  // namespace Paths

}  // namespace Tovu
