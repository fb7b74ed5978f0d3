#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/Json.h"
#include "engine/net/test/LocalServer.h"

namespace Engine {

// Stands in for all of the maker's servers, in tests and for trying things out: GraphQL, and files with entity tags
// (views, documents, attachments, pictures).
//
//   StandInServer server;
//   server.SetAnswer("GetSkyObject", {{"skyObject", {{"__typename", "Star"}, {"id", 7}}}});        // the "data"
//   server.SetAnswer("singleNews", [](const Json& variables) { return Json{{"news", Find(variables["id"])}}; });
//   server.SetFile("/tovu-horizons/_design/objects/_view/by_name", R"({"rows": []})");
//   states.url = server.Address("");
//
// Lists are cut into pages here; give them whole:
//   {"edges": [{"node": ...}]}             gets "cursor", "totalCount" and "offset", by the variables "first" and
//                                          "after" (or any whose name ends with After)
//   {"bookmark": null, "nodes": [...]}     a search: keeps the entries whose "name" has the variable "key" (or any
//                                          whose name ends with Key) in it
// The contents of pictures may name the folder of their files by its path:
//   {"sourceUrl": "/news/", "thumbnails": [{"fileName": "a.jpg"}]}    gets a whole address, and "etag", "length" and
//                                                                     "contentType" of each file
//
// What no test has set is looked for in a folder, afresh each time: "graphql/GetSkyObject.json", and
// "files/..." by path, where "files/-/folders/index.json" answers "/-/folders".
//
//   server.SetTrouble(Trouble::CutOff, "GetSkyObjects");            // an operation or a path; "" for everything
//   server.SetTrouble(Trouble::Errors, "GetEventsChangesFeed", 1);  // after one good answer
class StandInServer {
public:
    using Answer = std::function<Json(const Json& variables)>;
    enum class Trouble {
        None,
        Slow,     // the answer trickles
        Hanging,  // none comes, until the trouble ends
        CutOff,   // the connection ends in the middle
        Lying,    // what comes is no answer to the question: each time another of `Lies()`
        Errors,   // GraphQL errors with their "path"; 500 for a file
    };

    explicit StandInServer(std::string folder = {}, int port = 0);
    ~StandInServer() { Stop(); }
    // For answers that need what ends before the server does. It cannot start again.
    void Stop();

    std::string Address(const std::string& path = "/") const { return server_.Address(path); }

    void SetAnswer(const std::string& operation, Json data);
    void SetAnswer(const std::string& operation, Answer answer);
    void SetFile(const std::string& path, std::string content, std::string type = "application/json");
    void SetTrouble(Trouble trouble, const std::string& where = {}, int goodAnswers = 0);
    // For lists whose question names no size.
    void SetPageSize(std::size_t size) { pageSize_ = size; }

    // The variables of each time that an operation was answered or was to be, without the misses that precede it.
    std::vector<Json> Asked(const std::string& operation) const;
    std::vector<LocalServer::Request> Requests() const { return server_.Requests(); }

    // The entity tag that a file with this content gets, with its quotes.
    static std::string Tag(std::string_view content);
    static std::size_t Lies();

private:
    struct File {
        std::string content;
        std::string type;
    };
    struct Expected {
        Trouble trouble;
        int goodAnswers;
    };

    std::string Serve(const LocalServer::Request& request);
    std::string ServeOperation(const LocalServer::Request& request, const Json& question);
    std::string ServeFile(const LocalServer::Request& request, const std::string& path);
    std::string Deliver(const LocalServer::Request& request, Trouble trouble, const File& file);
    Json Find(const std::string& operation, const Json& variables);
    std::optional<File> FindFile(const std::string& path) const;
    void DescribeFiles(Json& node) const;
    Trouble NextTrouble(const std::string& where);

    const std::string folder_;
    std::atomic<std::size_t> pageSize_ = 20;
    mutable std::mutex mutex_;
    std::condition_variable troubleEnds_;
    bool isOver_ = false;
    std::map<std::string, Answer> answers_;
    std::map<std::string, File> files_;
    std::map<std::string, Expected> troubles_;
    std::set<std::string> known_;  // hashes of persisted queries
    std::vector<std::pair<std::string, Json>> asked_;
    std::size_t lies_ = 0;
    LocalServer server_;  // last: its threads use the others
};

}  // namespace Engine
