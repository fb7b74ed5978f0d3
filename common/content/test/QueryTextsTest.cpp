/*
 * Sends one request for each of eight operations through the classes that use them, then looks for
 * each operation's name and hash among the requests the server has received. Callbacks are empty
 * and answers do not matter, because only what is sent is compared.
 */
#include "common/content/media/MediaCategoryProvider.h"
#include "common/content/media/MediaItemDownload.h"
#include "common/content/news/NewsFeedLoaderGraphQL.h"
#include "common/content/promotion/AdLoader.h"
#include "common/content/test/ContentFixture.h"

namespace Tovu::Service {
namespace {

// Servers and the caches before them know queries by these hashes: another blank in a text, and they are strangers.
TEST_F(ContentTest, ServersKnowTheQueriesByTheirHashes) {
    Media::MediaCategoryProvider(content_, "1").FillMediaCategory(20);
    Media::MediaItemDownload::LoadMediaItem("1", content_, {});
    NewsFeed::NewsFeedLoaderGraphQL news(content_);
    news.Load([](const auto&, bool) {}, "", true);
    news.LoadSingle({}, "1");
    news.LoadOriginalTranslate(std::make_shared<NewsFeed::NewsFeedItem>(), {});
    AdCore::AdLoader ads(content_, {});
    ads.FillAdUnits();
    ads.StartAdImpression(AdCore::TextAd());
    ads.FinishAdImpression(AdCore::TextAd(), nullptr);

    const std::pair<const char*, const char*> cases[] = {
        {"mediaCategory", "56ae802b88b75628"},
        {"imageItem", "fa5c87ca4634989e"},
        {"newsFeed", "b7efa8e397a5a845"},
        {"singleNews", "d5bede9f901b30a1"},
        {"news", "2b43a00b4fae8cb9"},
        {"adUnits", "d039bf0573c6e6ab"},
        {"adImpressionStart", "ceb4b21a1f33e227"},
        {"adImpressionFinish", "8e38729b7862aa86"},
    };
    for (const auto& [operation, hash] : cases) {
        const auto isAsked = [&, operation = operation, hash = hash] {
            // Name and hash must be in the same request, in its line or its body. The name alone
            // would not do: "news" is also found in a request for "newsFeed".
            return std::ranges::any_of(server_.Requests(), [&](const auto& request) {
                const std::string text = request.line + request.body;
                return text.find(hash) != text.npos && text.find(operation) != text.npos;
            });
        };
        // The requests run side by side, so one may arrive long before its turn here. The
        // condition is asked again afterwards so that a failure names its operation.
        WaitFor(isAsked);
        EXPECT_TRUE(isAsked()) << operation;
    }
}

}  // namespace
}  // namespace Tovu::Service
