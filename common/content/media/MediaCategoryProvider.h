#pragma once

#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/services/media/MediaItem.h"
#include "common/services/server/ServiceStates.h"
#include "engine/base/Ref.h"

namespace Tovu::Service::Media {

// Videos on one subject, as far as they have been read.
struct MediaCategory {
    std::string Id;
    int TotalCount = 0;  // on the server
    Json Cursor;         // of the last one read, where the next page begins; null after an empty page
    std::vector<MediaItem<VideoContent>> MediaItemsList;

    // Throws for an answer without an id.
    static MediaCategory Parse(const Json& node);
    // Appends another page.
    void Combine(const Json& node);
};

// Reads a category page by page:
//
//   MediaCategoryProvider videos(states, "how-to");
//   token_ = videos.MediaCategoryUpdated.Subscribe([this](const MediaCategory& category) { Show(category); });
//   videos.FillAllMediaCategory();
//
// When the states change, the first page comes again. The states must outlive it.
class MediaCategoryProvider : public Engine::Referable {
public:
    static constexpr int kRequestCapacity = 20;

    MediaCategoryProvider(Core::IServiceStates& states, std::string mediaCategoryId);

    void FillMediaCategory(int requestCapacity);  // the first page
    void FillAllMediaCategory();                  // all pages

    // Once for each request that was answered.
    Engine::Event<const MediaCategory&> MediaCategoryUpdated;

private:
    void RequestMediaCategory(int requestCapacity, bool isFullRequest, std::shared_ptr<MediaCategory> category);
    void AddPage(const Json& node, int requestCapacity, bool isFullRequest, std::shared_ptr<MediaCategory> category);

    Core::IServiceStates& states_;
    std::string mediaCategoryId_;
    Engine::Subscription statesUpdated_;
};

}  // namespace Tovu::Service::Media
