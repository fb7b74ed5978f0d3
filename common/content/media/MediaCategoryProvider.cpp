#include "common/content/media/MediaCategoryProvider.h"

#include <stdexcept>

#include "common/foundation/basics/JsonFields.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/services/media/MediaQueryDetails.h"
#include "common/services/server/QueryPool.h"
#include "engine/base/Log.h"

namespace Tovu::Service::Media {
namespace {

using Core::GraphQL::QueryRequest;
using JsonFields::Member;

// The fragment for files follows.
constexpr std::string_view kRequestScheme = R"(
			query mediaCategory($langCode: LangCode, $id: MediaCategoryID!, $first: Int,  $after: MediaItemCursor) {
				mediaCategory(id: $id) {
					id
					mediaItems(first: $first, after: $after) {
						totalCount
						edges {
							cursor
							node {
								id
								... on Video {
									content(langCode: $langCode) {
										langCode
										name
										description
										copyrights{
											author
											url
										}
										httpStreamPlaylist
										sourceUrl
										httpStreamPlaylist
										thumbnails {
											...mediaFile
										}
										videos{
											...mediaFile
										}
									}
								}
							}
						}
					}
				}
			}
			)";

// What can be read of one page: all of it, or nothing.
std::vector<MediaItem<VideoContent>> ParseItems(const Json& edges) {
    std::vector<MediaItem<VideoContent>> items;
    try {
        for (const Json& edge : edges) items.push_back(MediaItem<VideoContent>::Parse(Member(edge, "node")));
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("Can't parse RequestMediaCategory: ") + error.what());
        return {};
    }
    return items;
}

}  // namespace

MediaCategory MediaCategory::Parse(const Json& node) {
    MediaCategory category;
    category.Id = JsonFields::RequiredText(node, "id", "Id");
    category.Combine(node);
    return category;
}

void MediaCategory::Combine(const Json& node) {
    const Json& page = Member(node, "mediaItems");
    const Json& edges = Member(page, "edges");
    TotalCount = JsonFields::Number(page, "totalCount").value_or(0);
    Cursor = edges.is_array() && !edges.empty() ? Member(edges.back(), "cursor") : Json();
    for (auto& item : ParseItems(edges)) MediaItemsList.push_back(std::move(item));
}

MediaCategoryProvider::MediaCategoryProvider(Core::IServiceStates& states, std::string mediaCategoryId)
    : states_(states), mediaCategoryId_(std::move(mediaCategoryId)) {
    statesUpdated_ = states.StatesUpdated.Subscribe([this] { FillMediaCategory(kRequestCapacity); });
}

void MediaCategoryProvider::FillMediaCategory(int requestCapacity) {
    RequestMediaCategory(requestCapacity, false, nullptr);
}

void MediaCategoryProvider::FillAllMediaCategory() {
    RequestMediaCategory(kRequestCapacity, true, nullptr);
}

void MediaCategoryProvider::RequestMediaCategory(int requestCapacity, bool isFullRequest,
                                                 std::shared_ptr<MediaCategory> category) {
    const Json variables{{"langCode", states_.Language()},
                         {"id", mediaCategoryId_},
                         {"first", requestCapacity},
                         {"after", category ? category->Cursor : Json()}};
    const auto complete = [self = Engine::Ref(this), requestCapacity, isFullRequest, category](
                              const std::string&, QueryRequest::Status status, const Json& node) {
        if (!self) return;
        if (status != QueryRequest::Status::Complete) {
            Engine::Log::Error(std::string("MediaCategoryProvider.RequestMediaCategory: ") +
                               QueryRequest::Name(status));
            return;
        }
        Engine::Log::Guard("MediaCategoryProvider.RequestMediaCategory",
                           [&] { self->AddPage(node, requestCapacity, isFullRequest, category); });
    };
    Core::GraphQL::QueryPool::Post({"mediaCategory", std::string(kRequestScheme).append(kMediaFileFragment), complete},
                                   variables, states_);
}

void MediaCategoryProvider::AddPage(const Json& node, int requestCapacity, bool isFullRequest,
                                    std::shared_ptr<MediaCategory> category) {
    const std::size_t before = category ? category->MediaItemsList.size() : 0;
    const Json cursor = category ? category->Cursor : Json();
    if (category) {
        category->Combine(node);
    } else {
        category = std::make_shared<MediaCategory>(MediaCategory::Parse(node));
    }
    const std::size_t count = category->MediaItemsList.size();
    // A page that brings nothing new would come for ever.
    const bool isMoving = count > before && category->Cursor != cursor;
    if (!isFullRequest || !isMoving || static_cast<int>(count) >= category->TotalCount) {
        return MediaCategoryUpdated(*category);
    }
    Dispatcher::Add([self = Engine::Ref(this), requestCapacity, category] {
        if (self) self->RequestMediaCategory(requestCapacity, true, category);
    });
}

}  // namespace Tovu::Service::Media
