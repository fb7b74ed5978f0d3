#include "common/content/media/MediaItemDownload.h"

#include <nlohmann/json.hpp>

#include "common/content/media/CachePath.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/services/media/MediaQueryDetails.h"
#include "common/services/server/QueryPool.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Tovu::Service::Media {
namespace {

using Core::GraphQL::QueryRequest;

constexpr const char* kImageMediaDetails = R"(query imageItem($id: ImageID!, $langCode:LangCode)
            {
            image(id: $id)
            {
              MediaItemContentDetails
            }
         })";

std::optional<MediaItem<ImageContent>> Parse(const Json& node) {
    try {
        return MediaItem<ImageContent>::Parse(node);
    } catch (const std::exception& error) {
        Engine::Log::Error(error.what());
        return std::nullopt;
    }
}

std::optional<MediaItem<ImageContent>> LoadFile(const std::string& path) {
    const auto text = Engine::Files::Read(path);
    if (!text) return std::nullopt;
    auto item = Parse(ParseJson(*text));
    if (!item) Engine::Files::Delete(path);
    return item;
}

}  // namespace

void MediaItemDownload::LoadMediaItem(const std::string& id, const Core::IBaseServiceStates& states,
                                      MediaLoadedCompletionHandler completion) {
    const std::string path = CachePath("MediaItems", id);
    if (const auto item = LoadFile(path)) return completion(id, *item);

    const auto complete = [id, path, completion = std::move(completion)](
                              const std::string&, QueryRequest::Status status, const Json& node) {
        if (status != QueryRequest::Status::Complete) return;
        const auto item = Parse(node);
        if (!item) return;
        Engine::Files::Write(path, JsonText(node), Engine::Files::Flush::Start);
        completion(id, *item);
    };
    QueryRequest request("imageItem", Replace(kImageMediaDetails, "MediaItemContentDetails", kMediaItemContentDetails),
                         complete);
    request.tags = {"image"};
    Core::GraphQL::QueryPool::Post(std::move(request), {{"id", id}, {"langCode", states.Language()}}, states);
}

}  // namespace Tovu::Service::Media
