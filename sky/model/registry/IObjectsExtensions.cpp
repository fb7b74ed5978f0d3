/*
 * Brings objects from the server into the application: each answer goes as records into the
 * catalogue and as objects into the registry. The requests hold the registry weakly, and
 * completion receives nullopt if it is gone, if there is no downloader, or if the server gave no
 * answer. Without a downloader completion runs before the function returns.
 */
#include "sky/model/registry/IObjectsExtensions.h"

#include "common/foundation/startup/ServiceInitializer.h"
#include "sky/catalog/feeds/SkyObjectsDataDownloader.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/registry/CreateObject.h"

namespace Tovu::Sky::IObjectsExtensions {

namespace {

// Without a catalogue the records are not kept, but the registry still gets the objects.
void Keep(const std::vector<Data::AnyObject>& records) {
    if (auto* store = Initializer::ServiceInitializer::Instance<SkyObjectsDataProvider>()) store->Merge(records);
}

ObjectPtr Take(IObjects& objects, const Data::AnyObject& record) {
    // The parents come from the registry that takes the object. The result is what that registry
    // answers, which may be an object it already had.
    return objects.Merge(CreateObject(record, HomeOf(objects)));
}

}  // namespace

void SearchServerSkyObjects(IObjects& objects, const std::string& key, const std::string& bookmark,
                            std::function<void(std::optional<SearchResult>)> completion) {
    auto* server = SkyObjectsDataDownloader::Instance();
    if (!server) return completion(std::nullopt);
    server->SearchSkyObjects(key, bookmark, [registry = objects.weak_from_this(), completion](const auto& answer) {
        const auto objects = registry.lock();
        if (!objects || !answer) return completion(std::nullopt);
        // Counts the records of the answer, not the objects made: ten records of which one is a
        // planet give 10 here but nine objects.
        SearchResult result{answer->Bookmark, {}, static_cast<int>(answer->SkyObjects.size())};
        Keep(answer->SkyObjects);
        for (const Data::AnyObject& record : answer->SkyObjects) {
            const auto [type, id] = KeyOf(record);
            // Must be asked before Take, which puts the object into the registry and would make
            // everything look known.
            const bool isNew = !objects->SkyObject(type, id);
            if (ObjectPtr object = Take(*objects, record)) result.SkyObjects.push_back({std::move(object), isNew});
        }
        completion(std::move(result));
    });
}

void GetServerSkyObject(IObjects& objects, const SkyObjectKey& key, std::function<void(ObjectPtr)> completion) {
    GetServerSkyObjects(objects, {key}, [completion](const std::optional<std::vector<ObjectPtr>>& found) {
        // No answer, an empty one and a missing object all come out as null.
        completion(found && !found->empty() ? found->front() : nullptr);
    });
}

void GetServerSkyObjects(IObjects& objects, const std::vector<SkyObjectKey>& keys,
                         std::function<void(std::optional<std::vector<ObjectPtr>>)> completion) {
    auto* server = SkyObjectsDataDownloader::Instance();
    if (!server) return completion(std::nullopt);
    server->GetSkyObjects(keys, [registry = objects.weak_from_this(), completion](const auto& answer) {
        const auto objects = registry.lock();
        if (!objects || !answer) return completion(std::nullopt);
        std::vector<Data::AnyObject> records;
        std::vector<ObjectPtr> found;
        for (const std::optional<Data::AnyObject>& record : *answer) {
            if (record) records.push_back(*record);
            // A missing record leaves a null in its place, so the objects stay in step with the
            // server's answer; records, meant for the catalogue, has no gaps.
            found.push_back(record ? Take(*objects, *record) : nullptr);
        }
        Keep(records);
        completion(std::move(found));
    });
}

}  // namespace Tovu::Sky::IObjectsExtensions
