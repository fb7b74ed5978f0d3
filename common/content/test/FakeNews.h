/*
 * Answers the news feed's loader calls from lists that a test fills, without a server. Load and
 * LoadSingle note in asked what was wanted and can answer inside the call; a kept function lets
 * the test deliver a late answer when it likes.
 */
#pragma once

#include "common/content/news/INewsFeedLoader.h"

namespace Tovu::Interface::NewsFeed {

using Service::NewsFeed::INewsFeedLoader;
using Service::NewsFeed::NewsFeedItemPtr;
using Service::NewsFeed::NewsFeedItems;

inline NewsFeedItemPtr Article(const std::string& id, const std::string& text, const std::string& cursor = "1") {
    auto item = std::make_shared<Service::NewsFeed::NewsFeedItem>();
    item->Cursor = cursor;
    item->ID = "news_en_" + id;
    item->Name = id;
    item->Description = text;
    return item;
}

// A server that answers at once.
struct FakeNews : INewsFeedLoader {
    NewsFeedItems first;
    NewsFeedItems others;  // known by their ids alone
    std::vector<std::string> asked;
    bool isReachable = true;
    std::function<void()> originals;
    bool isSlow = false;           // with single articles:
    std::function<void()> single;  // it comes with this call

    // At least one article must be in first, or at(0) throws; that one counts as read.
    Ids LoadReadItemIDs() override { return {first.at(0)->ID}; }
    Ids LoadSeenItemIDs() override { return {}; }
    void SaveReadItemIDs(const Ids&) override {}
    void SaveSeenItemIDs(const Ids&) override {}
    void Load(LoadCompletion completion, const std::string& cursor, bool) override {
        asked.push_back("after " + cursor);
        if (!isReachable) return completion(std::nullopt, false);
        // A request with a cursor gets no answer while the server is reachable, so a further page
        // stays pending.
        if (cursor.empty()) completion(first, false);
    }
    void LoadSingle(LoadCompletion completion, const std::string& id) override {
        asked.push_back(id);
        // An id that no article of others has is noted but gets no answer.
        for (const auto& item : others) {
            if (item->ShortID() != id) continue;
            // Item and completion are held by value, so the call can come after LoadSingle has
            // returned.
            single = [item, completion] { completion(NewsFeedItems{item}, true); };
            if (!isSlow) single();
        }
    }
    void LoadOriginalTranslate(const NewsFeedItemPtr& item, std::function<void()> completion) override {
        originals = [item, completion] {
            item->Names["en"] = "Original";
            item->Descriptions["en"] = "In English";
            completion();
        };
    }
};

}  // namespace Tovu::Interface::NewsFeed
