/*
 * Runs queries, downloads, simple requests and the internet check against small HTTP servers
 * inside the test. A server's handler plays the remote side and keeps the requests it got, so a
 * test can check both the answer and what was sent for it. The fixture's helpers start a request,
 * run frames until its callback has come and return the result, which lets the tests read as plain
 * sequences. Many handlers capture local variables by reference, and the tests change these
 * between requests to change the server's behaviour.
 */
#include <fcntl.h>
#include <sys/stat.h>

#include <atomic>
#include <filesystem>
#include <thread>

#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/services/server/BaseConnectionPool.h"
#include "common/services/server/DownloadFile.h"
#include "common/services/server/InternetChecker.h"
#include "common/services/server/QueryCache.h"
#include "common/services/server/QueryPool.h"
#include "common/services/test/ServerFixture.h"
#include "engine/files/Files.h"
#include "engine/files/test/Kill.h"

namespace Tovu {
namespace {

namespace Files = Engine::Files;
namespace GraphQL = Service::Core::GraphQL;
using Engine::LocalServer;
using Network::DownloadFile::DownloadStatus;

// Returns the 64 characters of the hash from the address of a GET, or an empty text if there is
// none. The marker is 19 characters long: ten for the name and nine for the encoded quote, colon
// and quote.
std::string Hash(const LocalServer::Request& request) {
    const std::size_t place = request.line.find("sha256Hash%22%3A%22");
    return place == std::string::npos ? "" : request.line.substr(place + 19, 64);
}

class NetworkTest : public ServerTest {
protected:
    // "tag status json", one for each call.
    Texts Post(const LocalServer* server, GraphQL::QueryRequest request, Json variables = nullptr, bool skips = false) {
        States states;
        // Without a server the address stays at its default, which is how a test asks with no
        // server at all.
        if (server) states.url = server->Address("");
        Texts answers;
        const std::size_t expected = request.tags.size();
        bool isOver = false;
        // Captures locals by reference, which holds because Post() waits for the end before it
        // returns. The end is reached when there are as many answers as tags, or when an answer
        // carries the name of the query itself: two tags need two answers, while a query "a" is
        // over with the answer "a".
        request.completion = [&](const std::string& tag, GraphQL::QueryRequest::Status status, const Json& json) {
            answers.push_back(tag + " " + GraphQL::QueryRequest::Name(status) + " " + JsonText(json));
            isOver = answers.size() == expected || tag == request.queryName;
        };
        GraphQL::QueryPool::Post(request, std::move(variables), states, skips);
        // The completion must not run inside the call; callers can count on it coming later.
        EXPECT_TRUE(answers.empty());
        WaitFor([&] { return isOver; });
        // One more frame, so that a second answer to the same request would be seen.
        Frame();
        return answers;
    }
    DownloadStatus Download(const std::string& url, const std::string& path, Network::DownloadFile::Params parameters) {
        std::optional<DownloadStatus> answer;
        Network::DownloadFile::Load(url, path, std::move(parameters), [&](DownloadStatus status) { answer = status; });
        // As with queries, the callback must not run before Load() has returned.
        EXPECT_FALSE(answer);
        WaitFor([&] { return answer.has_value(); });
        // Without an answer at the end of the wait, the result is WriteError, so the tests that
        // expect another status fail.
        return answer.value_or(DownloadStatus::WriteError);
    }
    static std::string Answer(const std::string& body, const std::string& headers = "") {
        return LocalServer::Answer("200 OK", "Content-Type: application/json\r\n" + headers, body);
    }
};

TEST_F(NetworkTest, TheInstallationKeepsItsId) {
    const std::string id = Service::Core::ViewerState::Id();
    EXPECT_EQ(id.size(), 36u);
    Reset();
    // The id has to come from storage, because Reset() lies between the two calls.
    EXPECT_EQ(Service::Core::ViewerState::Id(), id);
}

TEST_F(NetworkTest, AQueryIsSentWholeOnlyWhenTheServerDoesNotKnowIt) {
    std::map<std::string, std::string> known;  // hash and text
    // Plays a server that knows queries by their hash. A GET with an unknown hash is refused, the
    // client then sends the whole text by POST, and from then on the hash alone is enough. The two
    // ways give different answers, so a test can tell which one was taken.
    const LocalServer server([&](const LocalServer::Request& request) {
        if (request.line.starts_with("POST")) {
            const Json body = RequireJson(request.body);
            known[body["extensions"]["persistedQuery"]["sha256Hash"]] = body["query"];
            return Answer(R"({"data":{"found":)" + JsonText(body["variables"]["text"]) + "}}");
        }
        if (!known.contains(Hash(request))) return Answer(R"({"errors":[{"message":"PersistedQueryNotFound"}]})");
        return Answer(R"({"data":{"found":"again"}})");
    });
    GraphQL::QueryRequest request("Search", "query Search { found }");
    request.tags = {"found", "missing"};
    const Json variables{{"text", "Луна & \"more\"=+#"}};
    // The answer has no field "missing", so that tag fails by itself while the other one
    // completes.
    EXPECT_EQ(Post(&server, request, variables),
              (Texts{"found Complete " + JsonText(variables["text"]), "missing DataError null"}));
    EXPECT_EQ(known.begin()->first, "0d78d102e34aadf66d73ef406fb26fb15e44fbc7b334d0476ab79bd40667b693");
    EXPECT_EQ(Post(&server, request, variables)[0], "found Complete \"again\"");
    // A lone FF byte is not valid UTF-8, and the JSON library by default throws when it writes
    // such text. The request still has to go out and be answered.
    EXPECT_EQ(Post(&server, request, {{"text", "\xFF"}})[0], "found Complete \"again\"");
    // The first call needs a GET and a POST, the two later ones a GET each: 2 + 1 + 1 = 4.
    ASSERT_EQ(server.Requests().size(), 4u);
    const LocalServer::Request sent = server.Requests()[0];
    // %D0%9B is the first letter of the text in UTF-8; quotes, braces and colons have to be
    // encoded as well.
    EXPECT_NE(sent.line.find("&variables=%7B%22text%22%3A%22%D0%9B"), std::string::npos) << sent.line;
    EXPECT_TRUE(sent.Has("X-Tovu-App-Id: quenvar-google") && sent.Has("X-Tovu-App-Ver: 0.1.0"));
    EXPECT_TRUE(sent.Has("X-UDTag: " + Service::Core::ViewerState::Id()));

    GraphQL::QueryRequest change("Change", "mutation Change { found }");
    change.header = {{"X-UDTag", "somebody else"}};
    Post(&server, change, variables);
    EXPECT_TRUE(server.Requests().back().Has("X-UDTag: somebody else"));
    // A mutation goes out as a POST at once, without trying the hash first, so it adds one request
    // and not two.
    EXPECT_EQ(server.Requests().size(), 5u);
    EXPECT_TRUE(server.Requests().back().line.starts_with("POST"));
}

TEST_F(NetworkTest, FailuresReachTheCallerOnce) {
    struct Case {
        std::string answer;
        std::string expected;
    };
    // A bad status or content type is a ConnectionError, a body that is no JSON a ParseDataError,
    // and JSON without a usable value a DataError. 100000 open brackets must end as a parse error
    // and not exhaust the stack. In the last case the error whose path names "a" outweighs the
    // value 1 that the data has for it.
    const Case cases[] = {
        {LocalServer::Answer("500 Broken", "", ""), "a ConnectionError null"},
        {LocalServer::Answer("200 OK", "Content-Type: text/html\r\n", "<p>"), "a ConnectionError null"},
        {Answer(""), "a ParseDataError null"},
        {Answer("{\"data\":"), "a ParseDataError null"},
        {Answer(std::string(100000, '[')), "a ParseDataError null"},
        {Answer("[1]"), "a DataError null"},
        {Answer(R"({"data":null})"), "a DataError null"},
        {Answer(R"({"data":{"a":null}})"), "a Complete null"},  // the server has none
        {Answer(R"({"errors":[{"message":"no"}]})"), "a DataError null"},
        {Answer(R"({"errors":[{"path":[1,"a"]},{"path":["b"]}],"data":{"a":1}})"), R"(a DataError {"path":[1,"a"]})"},
    };
    for (const Case& c : cases) {
        const LocalServer server([&](const LocalServer::Request&) { return c.answer; });
        // The last argument makes the query go out whole by POST, without asking by hash first.
        EXPECT_EQ(Post(&server, {"a", "query a { a }"}, nullptr, true), Texts{c.expected}) << c.answer.substr(0, 200);
    }
    const std::size_t errors = log_.Errors().size();
    EXPECT_EQ(Post(nullptr, {"a", "query a { a }"}), Texts{"a ConnectionError null"});
    EXPECT_EQ(log_.Errors().size(), errors);  // no server is no error
}

TEST_F(NetworkTest, TheMakerHearsWhatAServerFindsWrong) {
    Metrics::Analytics::Instance();
    const LocalServer server([](const LocalServer::Request&) {
        return Answer(R"({"errors":[{"extensions":{"code":"BAD"},"message":"no such star"},{"message":"later"}]})");
    });
    Post(&server, {"a", "query a { a }"}, nullptr, true);
    // Each error in the answer becomes an event of its own. Code and message are written as JSON,
    // so a missing code appears as null and texts keep their quotes.
    EXPECT_EQ(Asked("ServiceKits.LogEvent"), (Texts{R"(RequestParseError|QueryName=a|Error="BAD":"no such star")",
                                                    R"(RequestParseError|QueryName=a|Error=null:"later")"}));
    EXPECT_TRUE(server.Requests().front().line.starts_with("POST")) << "no cache was to know";
}

TEST_F(NetworkTest, AnAnswerIsUsedAgainWhenTheServerSaysSo) {
    std::string control = "max-age=60";
    const LocalServer server([&](const LocalServer::Request& request) {
        // Answers 304 without a body, so the client can only complete if it kept the earlier
        // answer.
        if (request.Has("If-None-Match: \"7\"")) return std::string("HTTP/1.1 304 Not Modified\r\n\r\n");
        return Answer(R"({"data":{"a":1}})", "ETag: \"7\"\r\nCache-Control: " + control + "\r\n");
    });
    const GraphQL::QueryRequest request("a", "query a { a }");
    const std::string tag = GraphQL::QueryCache::ResponseEtagPath(request, nullptr);
    // Each of these forbids keeping the answer or makes it stale at once, so no tag may be stored.
    for (const char* refusal : {"no-cache", "private, no-store", "max-age=0"}) {
        control = refusal;
        Post(&server, request);
        EXPECT_FALSE(Files::Exists(tag)) << refusal;
    }
    control = "max-age=60";
    Post(&server, request);
    // The callback can come before the answer is on disk, so the next request has to wait for the
    // file with the tag.
    WaitFor([&] { return Files::Exists(tag); });
    EXPECT_EQ(Post(&server, request), Texts{"a Complete 1"});
    EXPECT_TRUE(server.Requests().back().Has("If-None-Match: \"7\""));
    // Other variables make another entry, so the tag of the first one must not be sent with them.
    Post(&server, request, {{"other", 1}});
    EXPECT_FALSE(server.Requests().back().Has("If-None-Match: \"7\""));
    // The tag decides whether an entry is used: without it the query is asked as if nothing had
    // been stored.
    Files::Delete(tag);
    Post(&server, request);
    EXPECT_FALSE(server.Requests().back().Has("If-None-Match: \"7\""));
}

TEST_F(NetworkTest, WhatIsNotWholeIsAskedForAnew) {
    const std::string whole = R"({"data":{"a":1}})";
    bool isCutOff = true;
    const LocalServer server([&](const LocalServer::Request& request) {
        const std::string headers = "ETag: \"7\"\r\nCache-Control: max-age=60\r\n";
        // This tag must arrive only once the client holds a whole answer. Had it kept the tag of
        // the cut one, it would get a 304 and use half a body for good.
        if (request.Has("If-None-Match: \"7\"")) return std::string("HTTP/1.1 304 Not Modified\r\n\r\n");
        if (!isCutOff) return Answer(whole, headers);
        // Without a length, nobody can tell.
        request.Send("HTTP/1.1 200 OK\r\nContent-Type: application/json\r\n" + headers + "\r\n" + whole.substr(0, 9));
        // Ending the connection is what marks the end of a body without a length, so the client
        // takes the nine characters for the whole answer.
        shutdown(request.connection, SHUT_RDWR);
        return std::string();
    });
    const GraphQL::QueryRequest request("a", "query a { a }");
    const std::string file = data_ / "file";
    EXPECT_EQ(Post(&server, request), Texts{"a ParseDataError null"});
    // The download cannot notice the cut and reports success, but it must not keep the tag. The
    // second download therefore completes instead of reporting NotModified.
    EXPECT_EQ(Download(server.Address(), file, {.etagCheck = true}), DownloadStatus::Complete);
    isCutOff = false;
    EXPECT_EQ(Post(&server, request), Texts{"a Complete 1"});
    EXPECT_EQ(Download(server.Address(), file, {.etagCheck = true}), DownloadStatus::Complete);
    EXPECT_EQ(Files::Read(file), whole);

    WaitFor([&] { return Files::Exists(GraphQL::QueryCache::ResponseEtagPath(request, nullptr)); });
    // The tag stays while the stored body is damaged, so the server would still say 304. The first
    // text is no JSON; "null" is JSON but holds no answer. Either way the query has to be asked
    // anew instead of failing.
    for (const std::string& damaged : {whole.substr(0, 9), std::string("null")}) {
        ASSERT_TRUE(Files::Write(GraphQL::QueryCache::ResponsePath(request, nullptr), damaged));
        EXPECT_EQ(Post(&server, request), Texts{"a Complete 1"}) << damaged;
    }
}

TEST_F(NetworkTest, TheOldestAnswersMakeRoom) {
    const std::string old = GraphQL::QueryCache::ResponsePath({"a", "query a { a }"}, nullptr);
    const std::string recent = GraphQL::QueryCache::ResponsePath({"b", "query b { b }"}, nullptr);
    GraphQL::QueryCache::SaveResponse(old, "1", "1");
    // Grows the file to 104857600 bytes without storing a real answer of that size, so that the
    // next save has to make room.
    std::filesystem::resize_file(old, 100 << 20);
    // The default time point makes this entry the older of the two.
    Files::SetLastWriteTime(old, {});
    GraphQL::QueryCache::SaveResponse(recent, R"({"data":2})", "2");
    EXPECT_FALSE(Files::Exists(old));
    EXPECT_EQ(GraphQL::QueryCache::LoadResponse(recent), R"({"data":2})");
}

TEST_F(NetworkTest, AKilledProcessLeavesNoAnswerWithAnotherTag) {
    const std::string path = GraphQL::QueryCache::ResponsePath({"a", "query a { a }"}, nullptr);
    int whole = 0;
    // The body holds the same number as its tag. If a kill came between the two writes and left
    // the tag of one save beside the body of another, the numbers would differ.
    Engine::KillBeforeEachChange(
        [&](int number) {
            const std::string tag = std::to_string(number);
            GraphQL::QueryCache::SaveResponse(path, std::string(5000, ' ') + R"({"data":)" + tag + "}", tag);
            usleep(1000);
        },
        [&](int) {
            const auto tag = GraphQL::QueryCache::LoadEtag(path);
            // An entry without a tag is allowed after a kill, since it is not used; only a tag
            // with the wrong body is not.
            if (!tag) return;
            ++whole;
            EXPECT_EQ(GraphQL::QueryCache::LoadResponse(path), std::string(5000, ' ') + R"({"data":)" + *tag + "}");
        });
    // Without this the test would also pass if no entry ever survived.
    EXPECT_GT(whole, 0);
}

TEST_F(NetworkTest, DownloadsReplaceOnlyWhatIsOld) {
    std::string headers = "ETag: \"1\"\r\nContent-Type: image/png\r\n";
    const LocalServer server([&](const LocalServer::Request& request) {
        if (request.Has("If-None-Match: \"1\"")) return std::string("HTTP/1.1 304 Not Modified\r\n\r\n");
        if (request.line.find("/missing") != std::string::npos) return LocalServer::Answer("404 Not Found", "", "no");
        return LocalServer::Answer("200 OK", headers, "new");
    });
    const std::string path = data_ / "a/b/file";
    // Nothing here creates the folders a/b beforehand; the download has to.
    EXPECT_EQ(Download(server.Address("/"), path, {.contentType = "image/*"}), DownloadStatus::Complete);
    EXPECT_EQ(Files::Read(path), "new");
    EXPECT_EQ(Network::DownloadFile::LoadEtagFromFile(path), "\"1\"");
    // An existing file is enough for this check, so the server is not asked and still has one
    // request.
    EXPECT_EQ(Download(server.Address("/"), path, {.existCheck = true}), DownloadStatus::NotModified);
    EXPECT_EQ(server.Requests().size(), 1u);

    // Replaces the contents but not the stored tag. The server then answers 304, and "old" shows
    // at the end whether one of the failures below touched the file.
    ASSERT_TRUE(Files::Write(path, "old"));
    EXPECT_EQ(Download(server.Address("/"), path, {.etagCheck = true}), DownloadStatus::NotModified);
    EXPECT_EQ(Download(server.Address("/missing"), path, {}), DownloadStatus::LoadingError);
    EXPECT_EQ(Download(server.Address("/"), path, {.contentType = "text/*"}), DownloadStatus::LoadingError);
    EXPECT_EQ(Download("", path, {}), DownloadStatus::LoadingError);
    EXPECT_EQ(Download("file://" + path, path, {}), DownloadStatus::LoadingError);
    // The body "new" has three bytes, one more than allowed.
    EXPECT_EQ(Download(server.Address("/"), path, {.mostBytes = 2}), DownloadStatus::LoadingError);
    // Here a file stands where a folder is needed, so the loading works but the writing cannot.
    EXPECT_EQ(Download(server.Address("/"), path + "/below", {}), DownloadStatus::WriteError);
    EXPECT_EQ(Files::Read(path), "old");

    // A weak tag is read as it stands, while one without quotes counts as none.
    for (const auto& [tag, read] : {std::pair("W/\"5\"", "W/\"5\""), {"5", ""}}) {
        ASSERT_TRUE(Files::Write(path + ".etag", tag));
        EXPECT_EQ(Network::DownloadFile::LoadEtagFromFile(path), read);
    }

    headers = "";
    // The time of the file is what the request sends as If-Modified-Since; the fixed time makes
    // the header predictable, with its leading zeros.
    Files::SetLastWriteTime(path, Engine::Clock::TimePoint(std::chrono::seconds(1796454489)));
    EXPECT_EQ(Download(server.Address("/"), path, {.dateCheck = true}), DownloadStatus::Complete);
    EXPECT_TRUE(server.Requests().back().Has("If-Modified-Since: Sat, 05 Dec 2026 07:08:09 GMT"))
        << server.Requests().back().head;
    // The new answer has no tag, so the old tag file has to go. Otherwise the next request would
    // pair the tag of former contents with the new ones.
    EXPECT_EQ(Network::DownloadFile::LoadEtagFromFile(path), "");
    EXPECT_EQ(Files::List(data_ / "a/b").size(), 1u);
}

TEST_F(NetworkTest, ADownloadThatWaitsCanBeCancelled) {
    const LocalServer server([](const LocalServer::Request&) { return LocalServer::Answer("200 OK", "", "new"); });
    // The first one waits for somebody who writes the tag.
    const std::string first = data_ / "first";
    const std::string tag = first + ".etag";
    ASSERT_TRUE(Files::Write(first, "old"));
    // Opening a FIFO for reading blocks until somebody opens it for writing. The first download
    // reads its tag from here and so stays busy, while the second one still waits in the queue.
    ASSERT_EQ(mkfifo(tag.c_str(), 0600), 0);
    std::atomic<bool> isCancelled = false;
    std::thread writer([&] {
        // Gives up after 2000 rounds of a millisecond, so a failure cannot block the test for
        // ever.
        for (int i = 0; i < 2000 && !isCancelled; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // Opening lets the reader go on, and closing at once gives it the end of the file, so it
        // reads an empty tag.
        close(open(tag.c_str(), O_WRONLY));
    });
    int answers = 0;
    const auto count = [&](DownloadStatus) { ++answers; };
    Network::DownloadFile::EnqueueLoad(server.Address("/"), first, {.etagCheck = true}, count);
    Network::DownloadFile::EnqueueLoad(server.Address("/"), data_ / "second", {}, count)->Cancel();
    // Set only after Cancel(), so the first download cannot finish before the second one is
    // cancelled.
    isCancelled = true;
    WaitFor([&] { return answers > 0; });
    // Further frames, in which the callback of the cancelled download would show itself if it
    // still came.
    for (int i = 0; i < 10; ++i) Frame();
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(Files::Read(first), "new");
    EXPECT_FALSE(Files::Exists(data_ / "second"));
    // The thread uses isCancelled and tag by reference, and a std::thread that is destroyed
    // without being joined ends the program.
    writer.join();
}

TEST_F(NetworkTest, ASimpleRequestReportsItsWay) {
    const LocalServer server([&](const LocalServer::Request& request) {
        if (request.line.find("/user") != std::string::npos) return LocalServer::Answer("401 No", "", "");
        return LocalServer::Answer("200 OK", "", request.body + "!");
    });
    using namespace Network::BaseConnectionPool;
    Texts seen;
    const auto send = [&](const std::string& path, const std::string& message) {
        seen.clear();
        const auto report = [&](RequestStatus status, const std::string& error) {
            // Number and error text go into one string, so "1401 Unauthorized" is status 1 with
            // the error "401 Unauthorized". The server wrote "401 No", so the words do not come
            // from its answer.
            seen.push_back(std::to_string(static_cast<int>(status)) + error);
        };
        Dispatcher::Add(SendRequest(server.Address(path), message, report,
                                    [&](const std::string& text, const Complete&) { seen.push_back(text); }));
        // Two entries are the least that a request leaves: a failure has its start and its error,
        // a success also has the text.
        WaitFor([&] { return seen.size() > 1; });
        return seen;
    };
    EXPECT_EQ(send("/", ""), (Texts{"0", "2", "!"}));
    EXPECT_EQ(send("/", "Größe"), (Texts{"0", "2", "Größe!"}));
    // The length counts bytes: ö and ß take two each in UTF-8, so five letters make seven.
    EXPECT_TRUE(server.Requests().back().Has("Content-Length: 7"));
    EXPECT_EQ(send("/user", ""), (Texts{"0", "1401 Unauthorized"}));
}

TEST_F(NetworkTest, WithoutAnAddressForPingsTheServerIsAsked) {
    ASSERT_TRUE(
        Files::Write(data_ / "settings.json", JsonText(Json{{"pingAddress", ""}, {"apiUrl", server_.Address("")}})));
    // The settings have to be in place before InternetChecker::Instance() is called below.
    Engine::Global<Engine::Folders>().SetReadOnlyData(data_.Path());
    bool isHeard = false;
    InternetChecker::Instance()->InternetAvailable.Add([&] { isHeard = true; });
    WaitFor([&] { return isHeard; });
    EXPECT_TRUE(isHeard);
}

TEST_F(NetworkTest, APingThatTakesTooLongIsLost) {
    // The handler reads these flags while the test changes them, hence atomic. They are declared
    // before the server and so outlive it.
    std::atomic<bool> isOver = false;
    std::atomic<bool> answers = true;
    std::atomic<bool> isBroken = false;
    const LocalServer server([&](const LocalServer::Request&) {
        while (!answers && !isOver) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return isBroken ? "no HTTP" : LocalServer::Answer("200 OK", "", "");
    });
    ASSERT_TRUE(Files::Write(data_ / "settings.json", "{\"pingAddress\": \"" + server.Address("/") + "\"}"));
    Engine::Global<Engine::Folders>().SetReadOnlyData(data_.Path());
    int heard = 0;
    auto& checker = *InternetChecker::Instance();
    checker.InternetAvailable.Add([&] { ++heard; });
    Phone().answers.network = Engine::Reachability::None;
    WaitFor(Engine::Frames(100));
    // Without a network the phone's own report is enough, and no ping is sent.
    EXPECT_TRUE(server.Requests().empty());
    Phone().answers.network = Engine::Reachability::LocalNetwork;
    WaitFor([&] { return heard > 0; });
    EXPECT_EQ(heard, 1);
    Engine::Global<Engine::Scene>().Pause(true);
    Engine::Global<Engine::Scene>().Pause(false);
    WaitFor([&] { return heard > 1; });  // whoever comes back does not wait a minute
    EXPECT_EQ(heard, 2);
    // From here on no ping may count as success: first the reply is no HTTP, then none comes at
    // all. The count of two has to last to the end.
    isBroken = true;
    // The comma asks for a check on every round and then looks at the number of requests.
    WaitFor([&] { return checker.ForceCheck(), server.Requests().size() >= 4; });
    answers = false;
    for (const std::size_t pings : {5u, 6u}) {  // the next one begins when the first is given up
        WaitFor([&] { return checker.ForceCheck(), server.Requests().size() == pings; });
        EXPECT_EQ(server.Requests().size(), pings);
    }
    EXPECT_EQ(heard, 2);
    // Releases the handlers that still hold a ping, so that the server can shut down when it is
    // destroyed.
    isOver = true;
}

}  // namespace
}  // namespace Tovu
