#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "sky/catalog/records/Records.h"
#include "sky/model/frames/IObjects.h"

// What the server knows and the registry does not: answers go into the registry and into the records. They come on the
// main thread, in a later frame or at once.
namespace Tovu::Sky::IObjectsExtensions {

using ObjectPtr = std::shared_ptr<SkyObject>;

struct SearchResult {
    std::string Bookmark;  // where the next page starts
    struct Found {
        ObjectPtr object;
        bool isNew;  // to the registry
    };
    std::vector<Found> SkyObjects;
    int ServerAnswerSkyObjectsCount = 0;  // also those of which no object could be made
};

// Nothing when the server could not be asked.
void SearchServerSkyObjects(IObjects& objects, const std::string& key, const std::string& bookmark,
                            std::function<void(std::optional<SearchResult>)> completion);
void GetServerSkyObject(IObjects& objects, const SkyObjectKey& key, std::function<void(ObjectPtr)> completion);
// Position by position, null for what the server does not have.
void GetServerSkyObjects(IObjects& objects, const std::vector<SkyObjectKey>& keys,
                         std::function<void(std::optional<std::vector<ObjectPtr>>)> completion);

}  // namespace Tovu::Sky::IObjectsExtensions
