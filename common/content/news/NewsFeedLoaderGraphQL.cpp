/*
 * Asks the server for news, turns the answers into articles and keeps files for the time without a
 * server. Load posts a query and hands its answer to ParseData, or the saved page if the query
 * failed; ParseData raises NoMoreNews before the completion gets the articles. The ids of read and
 * seen articles are plain text files with one id per line, whereas pages and articles are stored
 * as JSON. The completions run when the query is answered, so they may come after the caller or
 * the loader is gone.
 */
#include "common/content/news/NewsFeedLoaderGraphQL.h"

#include <cerrno>
#include <cstring>
#include <nlohmann/json.hpp>

#include "common/content/media/CachePath.h"
#include "common/content/news/NewsFeedQueryDetails.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/basics/JsonFields.h"
#include "common/services/server/QueryPool.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace Tovu::Service::NewsFeed {
namespace {

using Core::GraphQL::QueryRequest;
using JsonFields::Member;
using JsonFields::Text;
using Status = QueryRequest::Status;
namespace Files = Engine::Files;
namespace Log = Engine::Log;

constexpr const char* kLog = "NewsFeedLoaderGraphQL.";
constexpr const char* kReadItemIDsFileName = "NewsFeedReadItems";
constexpr const char* kSeenItemIDsFileName = "NewsFeedSeenItems";

// What the log says of a file: "LoadNewsFeedFile: can't load news feed".
void Write(const std::string& path, const std::string& content, const char* failure) {
    if (Files::Write(path, content, Files::Flush::Start)) return;
    Log::Error(std::string(kLog) + failure + ": " + std::strerror(errno));
}

// Empty for nothing.
std::string Read(const std::string& path, const char* failure) {
    if (auto content = Files::Read(path)) return *std::move(content);
    Log::Info(std::string(kLog) + failure + ": " + std::strerror(errno));
    return {};
}

// Files hold the JSON text as one JSON string, in nothing but ASCII.
void WriteNode(const std::string& path, const std::string& text, const char* failure) {
    // The text {"a":1} is stored as "{\"a\":1}"; for a page, ReadFeed takes this outer layer off
    // again.
    Write(path, Json(text).dump(-1, ' ', true), failure);
}

std::string ReadFeed(const std::string& path) {
    const Json text = ParseJson(Read(path, "LoadNewsFeedFile: can't load news feed"));
    // Anything but a JSON string gives an empty text, which Load takes for no saved page.
    return text.is_string() ? text.get<std::string>() : "";
}

INewsFeedLoader::Ids ReadLines(const char* name, const char* failure) {
    std::string text = Replace(Read(CachePath("", name), failure), "\r\n", "\n");
    if (text.empty()) return {};
    // WriteLines ends each id with a newline, so the last one goes before the split: "a\nb\n"
    // becomes "a\nb", two ids. An id must not contain a line break itself.
    if (text.ends_with('\n')) text.pop_back();
    return Split(text, '\n');
}

void WriteLines(const char* name, const INewsFeedLoader::Ids& lines, const char* failure) {
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    Write(CachePath("", name), text, failure);
}

// Exceptions end here, so that one broken article does not cost the rest of its page.
std::optional<NewsFeedItem> ParseItem(const Json& edge) {
    try {
        return NewsFeedItem::Parse(edge);
    } catch (const std::exception& error) {
        Log::Error(std::string(kLog) + "ParseItemData: " + error.what());
        return std::nullopt;
    }
}

}  // namespace

INewsFeedLoader::Ids NewsFeedLoaderGraphQL::LoadReadItemIDs() {
    return ReadLines(kReadItemIDsFileName, "LoadReadItemIDs: can't load ReadItemIDs");
}

INewsFeedLoader::Ids NewsFeedLoaderGraphQL::LoadSeenItemIDs() {
    return ReadLines(kSeenItemIDsFileName, "LoadSeenItemIDs: can't load SeenItemIDs");
}

void NewsFeedLoaderGraphQL::SaveReadItemIDs(const Ids& ids) {
    WriteLines(kReadItemIDsFileName, ids, "SaveReadItemIDs: can't save ReadItemIDs");
}

void NewsFeedLoaderGraphQL::SaveSeenItemIDs(const Ids& ids) {
    WriteLines(kSeenItemIDsFileName, ids, "SaveSeenItemIDs: can't save SeenItemIDs");
}

std::string NewsFeedLoaderGraphQL::FilePath(const std::string& language) {
    return CachePath("", "NewsFeed_" + language + ".json");
}

void NewsFeedLoaderGraphQL::Load(LoadCompletion completion, const std::string& cursor, bool save) {
    // Fixed before the request, so that the answer is saved under the language it was asked for,
    // even if the language changes meanwhile.
    const std::string path = FilePath(states_.Language());
    const auto complete = [self = Engine::Ref(this), completion = std::move(completion), path, save](
                              const std::string&, Status status, const Json& answer) {
        if (!self) return;
        if (status != Status::Complete || answer.is_null()) {
            Log::Error(std::string(kLog) + "Request: request status: " + QueryRequest::Name(status));
            // The saved page stands in even when a later page was asked for. The false flag lets
            // the caller of a load without save tell it from an answer, which comes with true.
            return completion(self->ParseData(ParseJson(ReadFeed(path))), false);
        }
        // Has to be read before the new page is written: an empty text means that none was saved
        // for this language, and the flag below depends on that.
        const std::string cached = ReadFeed(path);
        if (const std::string text = JsonText(answer); save && text != cached) {
            WriteNode(path, text, "SaveNewsFeedFile: can't save news feed");
        }
        // True for the first page saved in a language and for a page loaded without saving. When
        // an older page was there, the flag is false, so that new articles on the fresh one can
        // count as unread.
        completion(self->ParseData(answer), cached.empty() || !save);
    };
    Core::GraphQL::QueryPool::Post(
        {"newsFeed", NewsFeedQueryDetails::NewsFeedDetails(), complete},
        {{"after", cursor}, {"langCode", states_.Language()}, {"appTags", states_.InstalledApps()}}, states_);
}

std::optional<NewsFeedItems> NewsFeedLoaderGraphQL::ParseData(const Json& answer) {
    const Json& edges = Member(answer, "edges");
    if (!edges.is_array()) {
        Log::Error(std::string(kLog) + "ParseData: " + (answer.is_object() ? "edges" : "json") + ": null");
        return std::nullopt;
    }
    const auto count = [&](const char* key) -> std::int64_t { return JsonFields::Number(answer, key).value_or(0); };
    // An offset of 20 with 10 edges and a totalCount of 30 raises the event, a totalCount of 31
    // does not. Broken articles count too, as edges are counted before parsing. Missing numbers
    // are 0, so an answer without totalCount also ends the feed.
    if (count("offset") + static_cast<std::int64_t>(edges.size()) >= count("totalCount")) NoMoreNews();

    NewsFeedItems items;
    for (const Json& edge : edges) {
        auto item = ParseItem(edge);
        if (!item) continue;
        // Keeps the edge as it came in a file named by the article's ID. This happens for articles
        // from the saved page as well.
        WriteNode(CachePath("Gallery", item->ID), JsonText(edge), "SaveNewsFeedItemFile: can't save news feed item");
        items.push_back(std::make_shared<NewsFeedItem>(*std::move(item)));
    }
    return items;
}

void NewsFeedLoaderGraphQL::LoadSingle(LoadCompletion completion, const std::string& id) {
    // The handler holds nothing of the loader, so completion can be called after the loader is
    // gone and has to guard itself.
    QueryRequest request("singleNews", NewsFeedQueryDetails::SingleNewsDetails(),
                         [completion = std::move(completion)](const std::string&, Status status, const Json& node) {
                             if (status != Status::Complete) return;
                             // The answer is a bare node and is wrapped to look like an edge.
                             // There is no cursor in it, and by the empty Cursor NewsFeedProvider
                             // tells the article from those of the feed.
                             if (auto item = ParseItem({{"node", node}})) {
                                 completion(NewsFeedItems{std::make_shared<NewsFeedItem>(*std::move(item))}, true);
                             }
                         });
    request.tags = {"news"};
    Core::GraphQL::QueryPool::Post(std::move(request),
                                   {{"id", id}, {"langCode", states_.Language()}, {"appTags", states_.InstalledApps()}},
                                   states_);
}

void NewsFeedLoaderGraphQL::LoadOriginalTranslate(const NewsFeedItemPtr& item, std::function<void()> completion) {
    // Holding the shared pointer keeps the article alive until the answer comes. The texts go into
    // that same object, so its other holders see them; after a failure completion is not called.
    const auto complete = [item, completion = std::move(completion)](const std::string&, Status status,
                                                                     const Json& node) {
        if (status != Status::Complete || node.is_null()) {
            Log::Error(std::string(kLog) + "RequestAutoTranslate(): request status: " + QueryRequest::Name(status));
            return;
        }
        const Json& content = Member(node, "content");
        // Only the maps change; Name and Description stay in the language in which the article was
        // read.
        item->Names["en"] = Text(content, "title");
        item->Descriptions["en"] = Text(content, "text");
        if (completion) completion();
    };
    Core::GraphQL::QueryPool::Post({"news", NewsFeedQueryDetails::NewsDetails(), complete}, {{"id", item->ID}},
                                   states_);
}

}  // namespace Tovu::Service::NewsFeed
