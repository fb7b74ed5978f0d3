#pragma once

#include <string>

namespace Tovu::Service::Media::Authorization {

// The link of a film with the signature that the film server asks for; empty while the server has given no key.
std::string AuthorizingAccessToVideos(const std::string& videoUrl);

}  // namespace Tovu::Service::Media::Authorization
