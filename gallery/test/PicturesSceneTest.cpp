/*
 * Opens the pictures scene against a test server whose news feed is empty, and expects the load to
 * finish all the same.
 */
#include "common/content/news/NewsFeedProvider.h"
#include "common/foundation/startup/Settings.h"
#include "gallery/content/NewsScene.h"
#include "gallery/test/GuideSceneFixture.h"

namespace Tovu::Quenvar {
namespace {

class PicturesSceneTest : public GuideSceneTest {};

TEST_F(PicturesSceneTest, NeedsNoArticle) {
    Engine::Global<Settings>().UseServer(server_.Address(""));
    server_.SetAnswer("newsFeed", ParseJson(R"({"newsFeed": {"edges": [], "totalCount": 0}})"));
    Open(BuildPicturesScene);
    auto& news = *Service::NewsFeed::NewsFeedProvider::Instance();
    // An empty list proves nothing before this, as it may be empty while loading too.
    EXPECT_TRUE(WaitFor([&] { return news.IsLoadFinished(); }));
    EXPECT_TRUE(news.Items().empty());
}

}  // namespace
}  // namespace Tovu::Quenvar
