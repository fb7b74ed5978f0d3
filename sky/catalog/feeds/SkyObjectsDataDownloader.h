#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/services/server/ServiceStates.h"
#include "sky/catalog/feeds/ServerObjectReader.h"
#include "sky/catalog/feeds/SharedDownload.h"

namespace Tovu::Sky {

class SkyObjectsDB;
struct ServerQuestion;

// Keeps the catalogue in step with its server, and asks the server for what the catalogue has not:
//
//   if (auto* downloader = SkyObjectsDataDownloader::Instance()) {
//       downloader->DownloadAndSaveAll([](bool saved, bool notModified) { ... });
//       downloader->SearchSkyObjects("ori", "", [](const auto& page) { ... });
//   }
//
// Answers come on the main thread in a later frame, or at once where there is nothing to ask. Failures are logged, and
// nothing is tried twice: whoever wants news asks again.
class SkyObjectsDataDownloader : public std::enable_shared_from_this<SkyObjectsDataDownloader> {
public:
    using Page = ChangesPage<SkyObjectsChanges>;
    using Found = std::vector<std::optional<Data::AnyObject>>;
    using FoundCompletion = std::function<void(std::optional<Found>)>;

    // Null until start-up has told who asks.
    static SkyObjectsDataDownloader* Instance();

    // Both outlive it.
    SkyObjectsDataDownloader(const Service::Core::IBaseServiceStates& states, SkyObjectsDB& database);

    // What has changed in the catalogue, then the orbits.
    void DownloadAndSaveAll(DownloadAndSaveCallback completion);
    void DownloadAndSaveSkyObjectsChangesFeed(DownloadAndSaveCallback completion);
    void DownloadAndSaveOrbits(DownloadAndSaveCallback completion);

    // The same without saving: one page after a cursor, and all orbits.
    void DownloadSkyObjectsChangesFeed(const std::string& feedCursor, std::function<void(std::optional<Page>)> done);
    void DownloadOrbits(std::function<void(std::optional<ServerObjectReader::OrbitsUpdate>)> done);

    // 25 objects a page; the next one starts at the bookmark that came with this.
    void SearchSkyObjects(const std::string& key, const std::string& bookmark,
                          std::function<void(std::optional<ServerObjectReader::SearchResult>)> done);
    void GetSkyObject(SkyObjectKey key, std::function<void(std::optional<Data::AnyObject>)> done);
    // Position by position. Nothing when the server could not be asked; of a long list, what came before the failure.
    void GetSkyObjects(const std::vector<SkyObjectKey>& keys, FoundCompletion done);

    // Whether each answer is noted in the log.
    bool DebugLog = false;

private:
    std::function<void(const std::string& what)> Notes(const ServerQuestion& question) const;

    const Service::Core::IBaseServiceStates& states_;
    SkyObjectsDB& database_;
    std::shared_ptr<SharedDownload> changes_ = std::make_shared<SharedDownload>();
    std::shared_ptr<SharedDownload> orbits_ = std::make_shared<SharedDownload>();
};

}  // namespace Tovu::Sky
