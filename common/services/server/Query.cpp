/*
 * Sends a GraphQL operation and lets a kept answer stand in when the server says that nothing has
 * changed. Send starts Run, which calls Ask once or twice and reports the final Result. Ask first
 * fetches the kept answer and its tag on the cache queue, then sends the request and fills the
 * Result only on success. Fresh answers that allow it go back to the cache on the same queue.
 */
#include "common/services/server/Query.h"

#include <fmt/format.h>

#include <atomic>
#include <stdexcept>

#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/metrics/CrashlyticsHelper.h"
#include "common/foundation/startup/BackgroundWorkQueue.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/services/server/QueryCache.h"
#include "engine/base/Log.h"
#include "engine/net/Address.h"
#include "engine/net/HttpClient.h"

namespace Tovu::Service::Core::GraphQL {
namespace {

using Engine::Global;
using Engine::HttpAnswer;
using Query::Status;

// Reads and writes the cache beside the frames.
struct CacheWork {
    BackgroundWorkQueue queue;
};

struct Result {
    Status status = Status::Error;
    std::string data;
};

// The last answer, as the cache has it.
struct Kept {
    // The queue's thread fills both texts before it sets the flag, and the routine reads them only
    // after seeing it set. This order is what makes the sharing work without a lock.
    std::string data;
    std::string etag;
    std::atomic<bool> isRead = false;
};

// Storing needs an explicit header: "max-age=600" is kept, while "max-age=0" and an empty text are
// not.
bool NeedCache(const std::string& cacheControl) {
    if (cacheControl.empty()) return false;
    for (const char* refusal : {"max-age=0", "no-cache", "no-store"}) {
        if (cacheControl.find(refusal) != cacheControl.npos) return false;
    }
    return true;
}

bool IsUnknownToServer(const Result& result) {
    // The quick text search spares most answers the parsing. The full check below is still needed,
    // because the word could also appear inside ordinary data.
    if (result.status != Status::Complete || result.data.find("PersistedQueryNotFound") == std::string::npos)
        return false;
    const Json json = ParseJson(result.data);
    const auto errors = json.find("errors");
    if (errors == json.end() || !errors->is_array()) return false;
    return std::ranges::any_of(*errors, [](const Json& error) {
        // The null default lets an error without a message compare as unequal.
        return error.is_object() && error.value("message", Json()) == "PersistedQueryNotFound";
    });
}

// Result stays as it was unless a usable answer comes, so a failure leaves it at Error. The shared
// pointers keep the data alive while the routine is suspended.
Engine::Routine Ask(std::shared_ptr<const Query::Post> post, bool isWhole, std::shared_ptr<Result> result) {
    const std::string path = QueryCache::ResponsePath(post->request, post->variables);
    const auto kept = std::make_shared<Kept>();
    Global<CacheWork>().queue.EnqueueWork([path, kept] {
        const auto etag = QueryCache::LoadEtag(path);
        // Without its tag a kept answer could not be checked with the server, so it is not even
        // loaded.
        auto data = etag ? QueryCache::LoadResponse(path) : std::nullopt;
        if (data) {
            kept->data = *std::move(data);
            kept->etag = *etag;
        }
        kept->isRead = true;
    });
    co_await Engine::Until([&] { return kept->isRead.load(); });

    Engine::HttpRequest request{.address = isWhole ? post->url : Query::CreateCachedUrl(*post)};
    request.headers.Set("Content-Type", "application/json");
    // Asked only when there is data to fall back on, so that a 304 can be answered from the cache.
    if (!kept->data.empty()) Query::AddHeader(request.headers, "If-None-Match", kept->etag);
    for (const auto& [name, value] : post->headers) Query::AddHeader(request.headers, name, value);
    if (isWhole) {
        const Json body{{"operationName", post->request.queryName},
                        {"query", post->request.scheme},
                        {"variables", post->variables},
                        {"extensions", QueryCache::Extensions(post->request)}};
        request.method = "POST";
        request.body = JsonText(body);
    }
    // Taken now for the failure report, because the request is moved away in the next line.
    const std::string authority = Engine::Address::Authority(request.address);
    const Engine::HttpTransfer transfer = Global<Engine::HttpClient>().Send(std::move(request));
    co_await Engine::Until([&] { return transfer.IsDone(); });

    const HttpAnswer& answer = transfer.Answer();
    // A 304 without kept data leaves the result at Error.
    if (answer.status == 304) {
        if (!kept->data.empty()) *result = {Status::Complete, kept->data};
    } else if (answer.HasFailed()) {
        Engine::Log::Error("GraphQL.WaitForRequest: There was an error sending request: " + answer.Error());
        Metrics::Analytics::LogEvent("RequestError", authority, std::to_string(answer.status));
    } else if (answer.headers.Get("Content-Type").find("application/json") != std::string::npos) {
        *result = {Status::Complete, answer.Text()};
        const std::string* etag = answer.headers.Find("ETag");
        // Half an answer must not be stored under a tag, or a later 304 would confirm it as
        // complete.
        if (etag && answer.isWhole && NeedCache(answer.headers.Get("Cache-Control"))) {
            Global<CacheWork>().queue.EnqueueWork(
                [path, data = result->data, tag = *etag] { QueryCache::SaveResponse(path, data, tag); });
        }
    }
}

Engine::Routine Run(std::shared_ptr<const Query::Post> post, Query::QueryCompletion completion) {
    auto result = std::make_shared<Result>();
    // Without a server there is nobody to ask, and nothing wrong.
    if (!post->url.empty()) {
        const bool asksWhole = post->skipCachedRequest || post->request.IsMutation();
        if (!asksWhole) co_await Ask(post, false, result);
        // The refusal itself arrived as Complete, so the result is cleared first; otherwise a
        // failed second attempt would pass the refusal on as the answer.
        if (asksWhole || IsUnknownToServer(*result)) {
            *result = {};
            co_await Ask(post, true, result);
        }
    }
    // With an empty address neither attempt ran, and the caller gets Error with empty data.
    if (completion) completion(result->status, result->data);
}

}  // namespace

void Query::Send(Post post, QueryCompletion completion) {
    // Both attempts share this one unchanging copy of the post.
    Dispatcher::Add(Run(std::make_shared<const Post>(std::move(post)), std::move(completion)));
}

std::string Query::CreateCachedUrl(const Post& post) {
    using Engine::Address::EscapeValue;
    // The values are escaped because the extensions and variables are JSON, whose quotes and
    // braces cannot stand bare in an address.
    std::string url = post.url + "/?operationName=" + EscapeValue(post.request.queryName) +
                      "&extensions=" + EscapeValue(JsonText(QueryCache::Extensions(post.request)));
    if (!post.variables.is_null()) {
        url += "&variables=" + EscapeValue(JsonText(post.variables));
    }
    return url;
}

void Query::AddHeader(Engine::HttpHeaders& headers, const std::string& name, const std::string& value) {
    try {
        headers.Set(name, value);
    } catch (const std::invalid_argument& error) {
        // The log gets the name of the header and the length of its value, but not the value.
        const std::string text =
            fmt::format("Query.AddHeader: bad header: key:{} value of {} bytes| {}", name, value.size(), error.what());
        Engine::Log::Error(text);
        Metrics::CrashlyticsHelper::LogException(text);
    }
}

}  // namespace Tovu::Service::Core::GraphQL
