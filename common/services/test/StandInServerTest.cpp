#include "engine/net/test/StandInServer.h"

#include "common/foundation/basics/Json.h"
#include "common/services/server/DownloadFile.h"
#include "common/services/server/QueryPool.h"
#include "common/services/test/ServerFixture.h"
#include "engine/files/Files.h"

namespace Tovu {
namespace {

namespace GraphQL = Service::Core::GraphQL;
using Engine::StandInServer;
using Network::DownloadFile::DownloadStatus;
using Trouble = StandInServer::Trouble;

// The stand-in server as the application's own client sees it.
class StandInServerTest : public ServerTest {
protected:
    // Gives back the block "list" on success and the status as a plain number otherwise, so one
    // return value carries both; callers tell them apart by is_object() or by comparing with a
    // number.
    Json Ask(const std::string& operation, Json variables = nullptr) {
        return Answer<Json>([&](auto done) {
            GraphQL::QueryRequest request(
                operation, "query " + operation, [done](const auto&, auto status, const Json& json) {
                    done(status == GraphQL::QueryRequest::Status::Complete ? json : Json(static_cast<int>(status)));
                });
            request.tags = {"list"};
            GraphQL::QueryPool::Post(std::move(request), std::move(variables), states_);
        });
    }
    // Each download goes to the same file, so a later call can find the content unchanged, and a
    // failed one can be checked for leaving the earlier content alone.
    DownloadStatus Download(const std::string& path) {
        return Answer<DownloadStatus>([&](auto done) {
            Network::DownloadFile::Load(server_.Address(path), data_ / "file", {.etagCheck = true}, done);
        });
    }
};

// Five edges in pages of two give "0:01", "2:23" and "4:4", each being the offset and then the
// nodes. The cursor of the last edge is sent as "after" for the next page. A fourth question gets
// an empty page and ends the loop; the limit of 50 characters ends it if the cursor never moves
// on.
TEST_F(StandInServerTest, CutsListsIntoPages) {
    Json edges = Json::array();
    for (int i = 0; i < 5; ++i) edges.push_back({{"node", i}});
    server_.SetAnswer("Feed", {{"list", {{"edges", edges}}}});
    std::string pages;
    Json after;
    for (Json page; !page.is_number() && pages.size() < 50;) {
        page = Ask("Feed", {{"first", 2}, {"after", after}});
        if (page["edges"].empty()) break;
        EXPECT_EQ(page["totalCount"], 5);
        pages += JsonText(page["offset"]) + ":";
        for (const Json& edge : page["edges"]) pages += JsonText(edge["node"]);
        after = page["edges"].back()["cursor"];
        pages += " ";
    }
    EXPECT_EQ(pages, "0:01 2:23 4:4 ");
    EXPECT_EQ(server_.Asked("Feed").size(), 4u);
    EXPECT_EQ(server_.Requests().size(), 5u);  // the first question was not known

    server_.SetAnswer("Search",
                      {{"list", {{"bookmark", nullptr}, {"nodes", {{{"name", "Moon"}}, {{"name", "Mars"}}}}}}});
    // The search ignores case, so "mar" finds Mars and not Moon. The server fills in the bookmark
    // that was null, and sending it back gives an empty page.
    EXPECT_EQ(JsonText(Ask("Search", {{"searchKey", "mar"}})), R"({"bookmark":"1","nodes":[{"name":"Mars"}]})");
    EXPECT_TRUE(Ask("Search", {{"searchKey", "mar"}, {"searchBookmark", "1"}})["nodes"].empty());
}

TEST_F(StandInServerTest, MakesTrouble) {
    // These are the numbers of the client's statuses, as Ask() returns them; they must follow the
    // order of that enum.
    constexpr int kConnectionError = 1, kParseDataError = 2, kDataError = 3;
    server_.SetAnswer("a", {{"list", {{"text", std::string(300, 'x')}}}});
    const Json truth = Ask("a");
    EXPECT_TRUE(truth.is_object());
    for (const auto& [trouble, expected] : {std::pair(Trouble::Slow, truth),
                                            {Trouble::CutOff, Json(kConnectionError)},
                                            {Trouble::Errors, Json(kDataError)},
                                            {Trouble::Lying, Json(kParseDataError)}}) {
        // The 1 lets one request through before the trouble begins: the first question still gets
        // the true answer and the second meets the trouble. A slow answer is late but otherwise
        // true.
        server_.SetTrouble(trouble, "a", 1);
        EXPECT_EQ(Ask("a"), truth);
        EXPECT_EQ(Ask("a"), expected) << static_cast<int>(trouble);
    }
    EXPECT_EQ(Ask("unknown"), kDataError);
}

// A query is answered from graphql/ by its operation name, and a path that is a folder from its
// index.json. The key in the address plays no part in finding the file, so the second download is
// NotModified until the content changes.
TEST_F(StandInServerTest, AnswersFromAFolder) {
    Engine::Files::MakeFolder(data_ / "server/graphql");
    Engine::Files::MakeFolder(data_ / "server/files/-/folders");
    Engine::Files::Write(data_ / "server/graphql/Question.json", R"({"list": [1]})");
    Engine::Files::Write(data_ / "server/files/-/folders/index.json", "{}");
    // The braces make an array with one element, [1], not the number 1.
    EXPECT_EQ(Ask("Question"), Json{1});
    EXPECT_EQ(Download("/-/folders"), DownloadStatus::Complete);
    EXPECT_EQ(Download("/-/folders?key=1"), DownloadStatus::NotModified);
    Engine::Files::Write(data_ / "server/files/-/folders/index.json", "[]");
    EXPECT_EQ(Download("/-/folders"), DownloadStatus::Complete);
    EXPECT_EQ(Network::DownloadFile::LoadEtagFromFile(data_ / "file"), StandInServer::Tag("[]"));
    server_.SetFile("/a/b", "new");
    // Either trouble must end in an error and leave the file from the last good download as it
    // was, still "[]".
    for (const Trouble trouble : {Trouble::CutOff, Trouble::Errors}) {
        server_.SetTrouble(trouble, "/a/b");
        EXPECT_EQ(Download("/a/b"), DownloadStatus::LoadingError);
        EXPECT_EQ(Engine::Files::Read(data_ / "file"), "[]");
    }
    EXPECT_EQ(Download("/a/../../secret"), DownloadStatus::LoadingError);
}

}  // namespace
}  // namespace Tovu
