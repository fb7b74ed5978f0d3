#pragma once

#include <functional>
#include <string>

#include "common/services/media/MediaItem.h"
#include "common/services/server/ServiceStates.h"

// One picture of the media service by its id. It stays on this device, in the language in which it came first.
namespace Tovu::Service::Media::MediaItemDownload {

using MediaLoadedCompletionHandler = std::function<void(const std::string& id, const MediaItem<ImageContent>& item)>;

// Answers at once for a picture that is here already, and never for one that the server does not give.
void LoadMediaItem(const std::string& id, const Core::IBaseServiceStates& states,
                   MediaLoadedCompletionHandler completion);

}  // namespace Tovu::Service::Media::MediaItemDownload
