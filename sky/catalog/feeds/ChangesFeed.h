#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/server/ServiceStates.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "sky/catalog/feeds/ChangesPage.h"
#include "sky/catalog/feeds/SharedDownload.h"

namespace Tovu::Sky {

inline constexpr int changesInPage = 500;

// Where the changes of a server come from and where they go.
template <class Changes>
struct ChangesFeed {
    using Page = ChangesPage<Changes>;

    // The page after a cursor; nothing when that failed.
    std::function<void(const std::string& cursor, std::function<void(std::optional<Page>)>)> download;
    // These run beside the frames. A page is written whole, together with its cursor, or not at all.
    std::function<std::string()> readCursor;
    std::function<void(const Changes& changes, const std::string& cursor)> apply;
};

// The one downloader of the process for a database; null until start-up has told who asks.
template <class Downloader, class Database>
Downloader* DownloaderFor() {
    struct Holder {
        std::shared_ptr<Downloader> downloader;
    };
    auto& downloader = Engine::Global<Holder>().downloader;
    const auto* states = Initializer::ServiceInitializer::Instance<Service::Core::IBaseServiceStates>();
    if (!downloader && states) downloader = std::make_shared<Downloader>(*states, Engine::Global<Database>());
    return downloader.get();
}

constexpr std::size_t longestRun = 200;  // pages

// Page after page, each written before the next is asked for: whenever this ends, the next time goes on behind the last
// page that was written. So it does when there is no end to them.
template <class Changes>
Engine::Routine Follow(ChangesFeed<Changes> feed, std::shared_ptr<SharedDownload> download) {
    using Page = ChangesPage<Changes>;
    bool saved = false;
    bool hasWritten = false;
    try {
        const auto cursor = std::make_shared<std::string>();
        Engine::Routine reading = StorageWork([=] { *cursor = feed.readCursor(); });
        co_await reading;
        std::set<std::string> seen{*cursor};
        for (std::size_t pages = 0; !saved && pages < longestRun; ++pages) {
            const auto answer = std::make_shared<std::optional<std::optional<Page>>>();
            feed.download(*cursor, [answer](std::optional<Page> page) { answer->emplace(std::move(page)); });
            co_await Engine::Until([&] { return answer->has_value(); });
            const std::optional<Page>& page = **answer;
            if (!page) break;
            if (!page->FeedCursor.empty()) {
                if (!seen.insert(page->FeedCursor).second) {
                    Engine::Log::Error("ChangesFeed.Follow: the server goes round in circles");
                    break;
                }
                Engine::Routine writing = StorageWork([=] { feed.apply((**answer)->Content, (**answer)->FeedCursor); });
                co_await writing;
                hasWritten = true;
                *cursor = page->FeedCursor;
            }
            saved = page->FeedCursor.empty() || !page->HasMoreBehind();
        }
    } catch (...) {
        Engine::Log::CurrentException("ChangesFeed.Follow");
    }
    download->End(saved, saved && !hasWritten);
}

}  // namespace Tovu::Sky
