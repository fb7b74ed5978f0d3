/*
 * Checks how the provider reads, holds and announces records: one at a time through Get, a whole
 * kind through GetAll or Fetch, and pushed in through Merge. The fixture gathers the keys the
 * provider announces, and the tests compare them with what was asked for. The last two tests hold
 * the database locked during a read, and read from several threads while records change.
 */
#include "sky/catalog/objects/SkyObjectsDataProvider.h"

#include <atomic>
#include <thread>

#include "common/foundation/startup/Dispatcher.h"
#include "common/foundation/test/Fixture.h"
#include "sky/catalog/sqlite/SQLiteConnection.h"

namespace Tovu::Sky {
namespace {

class Records : public ServicesTest {
protected:
    Records() {
        Dispatcher::Instance();
        // The callback writes to news through this. As heard_ is declared last it is destroyed
        // first, while news and store still exist.
        heard_ = store->ObjectsUpdated.Subscribe(
            [this](const auto& keys) { news.insert(news.end(), keys.begin(), keys.end()); });
    }
    // Runs a frame before it looks, then empties the list, so a call tells only the keys that came
    // since the one before.
    SkyObjectsDataProvider::Keys News() {
        Frame();
        return std::exchange(news, {});
    }

    std::shared_ptr<SkyObjectsDataProvider> store = std::make_shared<SkyObjectsDataProvider>();
    SkyObjectsDataProvider::Keys news;
    Engine::Subscription heard_;
};

TEST_F(Records, AreReadWhenSomebodyAsks) {
    const auto comet = store->Get<Data::Comet>(1000036);
    ASSERT_TRUE(comet);
    EXPECT_EQ(store->Get<Data::Comet>(1000036), comet);
    EXPECT_EQ(News(), (SkyObjectsDataProvider::Keys{{SkyObjectType::Comet, 1000036}}));
    EXPECT_EQ(store->Get<Data::Comet>(5), nullptr);

    // A whole kind is no news at first. It takes the place of what was there, which stays as it is for others.
    EXPECT_GT(store->GetAll<Data::Comet>().size(), 50u);
    EXPECT_NE(store->Get<Data::Comet>(1000036), comet);
    EXPECT_EQ(*store->Get<Data::Comet>(1000036), *comet);
    EXPECT_TRUE(News().empty());
    const std::size_t count = store->Fetch<Data::Comet>().size();
    EXPECT_EQ(News().size(), count);
}

TEST_F(Records, OfStarsThoseWithANameAreHeld) {
    const std::size_t named = store->GetAll<Data::Star>().size();
    EXPECT_GT(named, 300u);
    EXPECT_TRUE(store->Get<Data::Star>(5));
    EXPECT_EQ(store->GetAll<Data::Star>().size(), named + 1);
    EXPECT_GT(store->GetStarsPairs(0).size(), 5u);
    EXPECT_TRUE(store->GetStarsPairs(-1).empty());
}

TEST_F(Records, OfAServerTakeTheirPlaces) {
    Data::Star star;
    star.Id = 7;
    Data::Planet planet;
    planet.Id = 3;
    planet.Radius = 1;
    store->Merge({star, planet});
    EXPECT_EQ(store->Get<Data::Planet>(3)->Radius, 1);
    EXPECT_EQ(News().size(), 2u);
    EXPECT_GT(store->GetAll<Data::Planet>().front()->Radius, 1);
    EXPECT_GT(store->Get<Data::Planet>(3)->Radius, 6000);
}

TEST_F(Records, AreReadAgainAfterAFailure) {
    // The second connection opens the file which this call puts into the data folder, so the call
    // has to come first.
    Engine::Global<SkyObjectsDB>().GetSkyObjectsFeedCursor();  // makes the copy
    SQLite::SQLiteConnection somebodyElse(data_ / "sky_objects.sqlite");
    somebodyElse.Execute("BEGIN EXCLUSIVE");
    EXPECT_ANY_THROW(store->GetAll<Data::Planet>());
    somebodyElse.Execute("ROLLBACK");
    // All 36 must come now: the failed read may not be remembered as an empty kind.
    EXPECT_EQ(store->GetAll<Data::Planet>().size(), 36u);
}

TEST_F(Records, ServeOtherThreadsWhileNewOnesArrive) {
    std::atomic<bool> isOver = false;
    std::atomic<int> wrong = 0;
    std::vector<std::jthread> readers;
    for (int i = 0; i < 3; ++i) {
        readers.emplace_back([&] {
            while (!isOver) {
                const auto moon = store->Get<Data::Planet>(31);
                // Whichever version a reader meets, moon 31 must be there with a radius above 0,
                // among 36 bodies. The writer therefore counts its radii from 1.
                wrong += !moon || moon->Radius <= 0 || store->GetAll<Data::Planet>().size() != 36;
            }
        });
    }
    for (int i = 1; i < 300; ++i) {
        Data::Planet moon;
        moon.Id = 31;
        moon.Radius = i;
        store->Merge({moon});
        if (i % 100 == 0) store->Fetch<Data::Planet>();
    }
    isOver = true;
    // Destroying a jthread joins it, so wrong has its final value when it is compared. The loops
    // end by isOver alone.
    readers.clear();
    EXPECT_EQ(wrong, 0);
}

}  // namespace
}  // namespace Tovu::Sky
