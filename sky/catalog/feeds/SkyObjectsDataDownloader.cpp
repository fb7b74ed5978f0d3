#include "sky/catalog/feeds/SkyObjectsDataDownloader.h"

#include <fmt/chrono.h>

#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "sky/catalog/feeds/ChangesFeed.h"
#include "sky/catalog/feeds/ServerQuestion.h"
#include "sky/catalog/feeds/SkyObjectsQueries.h"
#include "sky/catalog/objects/SkyObjectsDB.h"
#include "sky/catalog/records/EnumNames.h"

namespace Tovu::Sky {
namespace {

using Engine::Global;
using ServerObjectReader::OrbitsUpdate;
using ServerObjectReader::SearchResult;
using Service::Core::IBaseServiceStates;

constexpr int kFoundInPage = 25;
constexpr std::size_t kKeysInQuestion = 100;

std::string_view NameOf(SkyObjectType type) {
    return EnumNames<SkyObjectType>.at(static_cast<std::size_t>(type));
}

template <class T>
int CountOf(const std::optional<T>& list) {
    return list ? static_cast<int>(list->size()) : -1;
}

using Found = SkyObjectsDataDownloader::Found;
using FoundCompletion = SkyObjectsDataDownloader::FoundCompletion;

Engine::Routine GetInPortions(std::shared_ptr<SkyObjectsDataDownloader> downloader, std::vector<SkyObjectKey> keys,
                              FoundCompletion done) {
    Found all(keys.size());
    for (std::size_t from = 0; from < keys.size(); from += kKeysInQuestion) {
        const std::size_t count = std::min(kKeysInQuestion, keys.size() - from);
        const auto answer = std::make_shared<std::optional<std::optional<Found>>>();
        downloader->GetSkyObjects({keys.begin() + from, keys.begin() + from + count},
                                  [answer](std::optional<Found> found) { answer->emplace(std::move(found)); });
        co_await Engine::Until([&] { return answer->has_value(); });
        std::optional<Found>& found = **answer;
        if (!found) break;
        std::move(found->begin(), found->begin() + std::min(count, found->size()), all.begin() + from);
    }
    done(std::move(all));
}

Engine::Routine SaveOrbits(SkyObjectsDB& database, OrbitsUpdate update, std::shared_ptr<SharedDownload> download) {
    bool saved = false;
    try {
        Engine::Routine writing = StorageWork([&database, update = std::move(update)] {
            if (update.Satellites) database.UpdateTle(*update.Satellites);
            if (update.SmallBodies) database.UpdateOrbits(*update.SmallBodies);
        });
        co_await writing;
        saved = true;
    } catch (...) {
        Engine::Log::CurrentException("SkyObjectsDataDownloader.SaveOrbits");
    }
    download->End(saved, false);
}

}  // namespace

SkyObjectsDataDownloader* SkyObjectsDataDownloader::Instance() {
    return DownloaderFor<SkyObjectsDataDownloader, SkyObjectsDB>();
}

SkyObjectsDataDownloader::SkyObjectsDataDownloader(const IBaseServiceStates& states, SkyObjectsDB& database)
    : states_(states), database_(database) {}

void SkyObjectsDataDownloader::DownloadAndSaveAll(DownloadAndSaveCallback completion) {
    // Its own waiting list must not keep it.
    DownloadAndSaveSkyObjectsChangesFeed([weak = weak_from_this(), completion](bool feedSaved, bool feedNotModified) {
        const auto self = weak.lock();
        if (!self) return;
        self->DownloadAndSaveOrbits([=](bool saved, bool notModified) {
            if (completion) completion(feedSaved && saved, feedNotModified && notModified);
        });
    });
}

void SkyObjectsDataDownloader::DownloadAndSaveSkyObjectsChangesFeed(DownloadAndSaveCallback completion) {
    if (!changes_->Join(std::move(completion))) return;
    ChangesFeed<SkyObjectsChanges> feed;
    feed.download = [self = shared_from_this()](const std::string& cursor, auto done) {
        self->DownloadSkyObjectsChangesFeed(cursor, std::move(done));
    };
    feed.readCursor = [&database = database_] { return database.GetSkyObjectsFeedCursor(); };
    feed.apply = [&database = database_](const SkyObjectsChanges& changes, const std::string& cursor) {
        database.ApplySkyObjectsChangesFeed(changes, cursor);
    };
    Dispatcher::Add(Follow(std::move(feed), changes_));
}

void SkyObjectsDataDownloader::DownloadAndSaveOrbits(DownloadAndSaveCallback completion) {
    if (!orbits_->Join(std::move(completion))) return;
    DownloadOrbits([&database = database_, download = orbits_](std::optional<OrbitsUpdate> update) {
        if (!update) return download->End(false, false);
        Dispatcher::Add(SaveOrbits(database, *std::move(update), download));
    });
}

void SkyObjectsDataDownloader::DownloadSkyObjectsChangesFeed(const std::string& feedCursor,
                                                             std::function<void(std::optional<Page>)> done) {
    const ServerQuestion question{"SkyObjectsDataDownloader.DownloadSkyObjectsChangesFeed",
                                  "GetSkyObjectsChangesFeed",
                                  SkyObjectsQueries::ChangesFeed(),
                                  {"skyObjectsChangesFeed"},
                                  {{"first", changesInPage}, {"after", ServerQuestion::TextOrNull(feedCursor)}}};
    question.Ask(states_, [=, note = Notes(question)](const Json* answer) {
        std::optional<Page> page = answer ? ServerObjectReader::ParseChangesFeed(*answer) : std::nullopt;
        if (answer) {
            const std::string& cursor = page && !page->FeedCursor.empty() ? page->FeedCursor : feedCursor;
            note(fmt::format("portion download complete: {} cursor: {}", page ? std::ssize(page->Content) : -1,
                             cursor.empty() ? "NULL" : cursor));
        }
        done(std::move(page));
    });
}

void SkyObjectsDataDownloader::DownloadOrbits(std::function<void(std::optional<OrbitsUpdate>)> done) {
    const ServerQuestion question{"SkyObjectsDataDownloader.DownloadOrbits",
                                  "GetTleAndQuenvar",
                                  SkyObjectsQueries::Orbits(),
                                  {"satellites", "dwarfs", "asteroids", "comets"},
                                  nullptr};
    question.Ask(states_, [=, note = Notes(question)](const Json* answer) {
        std::optional<OrbitsUpdate> update = answer ? ServerObjectReader::ParseOrbits(*answer) : std::nullopt;
        if (update) {
            note(fmt::format("complete: satellites: {} small bodies: {}", CountOf(update->Satellites),
                             CountOf(update->SmallBodies)));
        }
        done(std::move(update));
    });
}

void SkyObjectsDataDownloader::SearchSkyObjects(const std::string& key, const std::string& bookmark,
                                                std::function<void(std::optional<SearchResult>)> done) {
    if (key.empty()) return done(std::nullopt);
    const ServerQuestion question{"SkyObjectsDataDownloader.SearchSkyObjects",
                                  "SearchSkyObjects",
                                  SkyObjectsQueries::Search(),
                                  {"searchSkyObjects"},
                                  {{"key", key},
                                   {"first", kFoundInPage},
                                   {"after", ServerQuestion::TextOrNull(bookmark)},
                                   {"langCode", ServerQuestion::TextOrNull(states_.Language())}}};
    question.Ask(states_, [=, note = Notes(question)](const Json* answer) {
        std::optional<SearchResult> result = answer ? ServerObjectReader::ParseSearchResult(*answer) : std::nullopt;
        if (answer) {
            note(fmt::format("key: {} complete: {} bookmark: {}", key, result ? std::ssize(result->SkyObjects) : -1,
                             result && !result->Bookmark.empty() ? result->Bookmark : "NULL"));
        }
        done(std::move(result));
    });
}

void SkyObjectsDataDownloader::GetSkyObject(SkyObjectKey key,
                                            std::function<void(std::optional<Data::AnyObject>)> done) {
    const ServerQuestion question{"SkyObjectsDataDownloader.GetSkyObject",
                                  "GetSkyObject",
                                  SkyObjectsQueries::GetOne(),
                                  {"skyObject"},
                                  {{"type", NameOf(key.first)}, {"id", key.second}}};
    question.Ask(states_, [=, note = Notes(question)](const Json* answer) {
        std::optional<Data::AnyObject> object = answer ? ServerObjectReader::ParseWholeObject(*answer) : std::nullopt;
        if (answer) {
            note(fmt::format("type: {} id: {} complete: {}", NameOf(key.first), key.second, object.has_value()));
        }
        done(std::move(object));
    });
}

void SkyObjectsDataDownloader::GetSkyObjects(const std::vector<SkyObjectKey>& keys, FoundCompletion done) {
    if (keys.empty()) return done(Found());
    if (keys.size() > kKeysInQuestion) return Dispatcher::Add(GetInPortions(shared_from_this(), keys, std::move(done)));
    Json connections = Json::array();
    for (const auto& [type, id] : keys) connections.push_back({{"typename", NameOf(type)}, {"id", id}});
    const ServerQuestion question{"SkyObjectsDataDownloader.GetSkyObjects",
                                  "GetSkyObjects",
                                  SkyObjectsQueries::GetMany(),
                                  {"skyObjects"},
                                  {{"connections", connections}}};
    question.Ask(states_, [=, note = Notes(question)](const Json* answer) {
        std::optional<Found> found = answer ? ServerObjectReader::ParseWholeObjects(*answer) : std::nullopt;
        if (answer) note(fmt::format("skyObjects: {} complete: {}", JsonText(connections), found.has_value()));
        done(std::move(found));
    });
}

std::function<void(const std::string&)> SkyObjectsDataDownloader::Notes(const ServerQuestion& question) const {
    if (!DebugLog) return [](const std::string&) {};
    return [place = question.place](const std::string& what) {
        const auto& clock = Global<Engine::Clock>();
        const auto now = clock.Utc() + clock.UtcOffset();
        Engine::Log::Info(fmt::format("{:%F %T} {}: {}", fmt::gmtime(now), place, what));
    };
}

}  // namespace Tovu::Sky
