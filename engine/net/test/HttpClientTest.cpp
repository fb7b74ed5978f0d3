#include "engine/net/HttpClient.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>
#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <stdexcept>
#include <thread>

#include "engine/base/Global.h"
#include "engine/files/Files.h"
#include "engine/files/test/TemporaryFolder.h"
#include "engine/net/test/LocalServer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/test/Frames.h"

namespace {

// Nobody answers for the name "far.invalid" while this is so.
std::atomic<bool> isFarSilent = false;
std::atomic<int> farQuestions = 0;  // that wait for an answer

}  // namespace

// The client's library asks for names with this.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
    if (name && std::string_view(name) == "far.invalid") {
        ++farQuestions;
        for (int i = 0; i < 10000 && isFarSilent; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        --farQuestions;
        return EAI_AGAIN;
    }
    static const auto ask = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    return ask(name, service, hints, found);
}

namespace Engine {
namespace {

using namespace std::string_literals;

std::string Refusal(std::string_view name, std::string_view value) {
    HttpHeaders headers;
    try {
        headers.Set(name, value);
        return "accepted";
    } catch (const std::invalid_argument& e) {
        return e.what();
    }
}

TEST(HttpHeaders, RefuseWhatCouldEndALine) {
    EXPECT_EQ(Refusal("X-A", "b\tc é"), "accepted");
    EXPECT_EQ(Refusal("X-A", "b\r\nHost: c"), "The header \"X-A\" may not hold the character CR");
    EXPECT_EQ(Refusal("X-A", "b\n"), "The header \"X-A\" may not hold the character LF");
    EXPECT_EQ(Refusal("X-A", "b\0c"s), "The header \"X-A\" may not hold the character NUL");
    for (const auto& [name, shown] : std::vector<std::pair<std::string, std::string>>{
             {"", ""}, {"A B", "A%20B"}, {"A:", "A%3A"}, {"\xC3\x84", "%C3%84"}, {"A\0"s, "A%00"}, {"A\n", "A%0A"}}) {
        EXPECT_EQ(Refusal(name, "b"), "\"" + shown + "\" is no name of a header");
    }
}

class HttpClientTest : public ::testing::Test {
protected:
    ~HttpClientTest() override { ResetGlobals(); }

    static void WaitFor(const HttpTransfer& transfer) {
        ASSERT_TRUE(Engine::WaitFor([&] { return transfer.IsDone(); }));
    }
    static HttpAnswer Ask(HttpRequest request) {
        const HttpTransfer transfer = Global<HttpClient>().Send(std::move(request));
        WaitFor(transfer);
        return transfer.Answer();
    }

    TemporaryFolder folder_;
};

TEST_F(HttpClientTest, SendsWhatTheCallerSays) {
    const LocalServer server([](const auto&) { return LocalServer::Answer("200 OK", "eTAG: \"7\"\r\n", "fine"); });
    HttpRequest request{server.Address("/a b?q=é")};
    request.headers.Set("X-First", "1");
    request.headers.Set("X-Empty", "");
    request.headers.Set("x-first", "2");
    const HttpAnswer answer = Ask(request);
    EXPECT_EQ(answer.status, 200);
    EXPECT_EQ(answer.body, "fine");
    EXPECT_EQ(answer.headers.Get("ETag"), "\"7\"");
    EXPECT_EQ(answer.Error(), "");

    request = {server.Address("/post"), "POST"};
    request.body = "Größe\0"s;
    request.headers.Set("Content-Length", "1");
    Ask(request);

    const std::vector<LocalServer::Request> seen = server.Requests();
    ASSERT_EQ(seen.size(), 2u);
    EXPECT_EQ(seen[0].line, "GET /a%20b?q=%C3%A9 HTTP/1.1");
    EXPECT_NE(seen[0].head.find("X-First: 2\r\nX-Empty:"), std::string::npos) << seen[0].head;
    EXPECT_EQ(seen[1].line, "POST /post HTTP/1.1");
    EXPECT_EQ(seen[1].body, "Größe\0"s);
    EXPECT_TRUE(seen[1].Has("Content-Length: 8")) << seen[1].head;
}

TEST_F(HttpClientTest, NobodyWaitsForANameThatIsNotWantedAnyMore) {
    isFarSilent = true;
    HttpTransfer aborted = Global<HttpClient>().Send({"http://far.invalid/"});
    const HttpTransfer lasting = Global<HttpClient>().Send({"http://far.invalid/"});
    while (farQuestions < 2) std::this_thread::yield();
    aborted.Abort();
    ASSERT_TRUE(Files::Write(folder_ / "near", "here"));
    EXPECT_EQ(Ask({"file://" + (folder_ / "near")}).body, "here");
    EXPECT_EQ(farQuestions, 2) << "the others go on";
    ResetGlobals();
    EXPECT_EQ(farQuestions, 2) << "and the application can end";
    isFarSilent = false;
    while (farQuestions > 0) std::this_thread::yield();
}

TEST_F(HttpClientTest, ErrorsOfServerAndNetworkAreApart) {
    auto server = std::make_unique<LocalServer>([](const LocalServer::Request& request) {
        if (request.line.find("cut") != std::string::npos) return "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"s;
        return LocalServer::Answer(request.line.find("odd") == std::string::npos ? "401 Go away" : "499 Odd", "", "no");
    });
    HttpAnswer answer = Ask({server->Address("/")});
    EXPECT_EQ(answer.networkError, "");
    EXPECT_EQ(answer.status, 401);
    EXPECT_EQ(answer.Error(), "401 Unauthorized");
    EXPECT_EQ(answer.body, "no");
    EXPECT_EQ(Ask({server->Address("/odd")}).Error(), "499");

    HttpTransfer cut = Global<HttpClient>().Send({.address = server->Address("/cut"), .file = folder_ / "cut"});
    const std::string address = server->Address("/");
    while (cut.ReceivedBytes() < 4) std::this_thread::yield();
    server.reset();
    WaitFor(cut);
    EXPECT_TRUE(cut.Answer().HasFailed());
    EXPECT_NE(cut.Answer().networkError, "");
    EXPECT_FALSE(Files::Exists(folder_ / "cut"));

    answer = Ask({address});
    EXPECT_EQ(answer.status, 0);
    EXPECT_NE(answer.Error(), "");
}

TEST_F(HttpClientTest, UnpacksAndDecodes) {
    const std::string packed =
        "\x1f\x8b\x08\0\0\0\0\0\0\x03\x4b\xce\xcf\x2d\x28\x4a\x2d\x2e\x4e\x4d\x51\x28\x49\xad\x28\x01\0\xc2\x18\xd8\xd8"
        "\x0f\0\0\0"s;
    const LocalServer server([&](const LocalServer::Request& request) {
        if (request.line.find("gzip") != std::string::npos) {
            return LocalServer::Answer("200 OK", "Content-Encoding: gzip\r\n", packed);
        }
        return LocalServer::Answer("200 OK", "Content-Type: text/plain; Charset=\"ISO-8859-1\"\r\n", "Gr\xF6\xDF\x65");
    });
    EXPECT_EQ(Ask({server.Address("/latin")}).Text(), "Größe");
    EXPECT_EQ(Ask({server.Address("/gzip")}).Text(), "compressed text");
    HttpRequest request{server.Address("/gzip")};
    request.headers.Set("Accept-Encoding", "gzip, identity");
    EXPECT_EQ(Ask(request).Text(), "compressed text");
    EXPECT_TRUE(server.Requests().back().Has("Accept-Encoding: gzip, identity"));
}

TEST_F(HttpClientTest, FollowsRedirectsButNotToFiles) {
    ASSERT_TRUE(Files::Write(folder_ / "a secret", "secret"));
    const LocalServer server([&](const LocalServer::Request& request) {
        if (request.line.find("/old") != std::string::npos) {
            return LocalServer::Answer("302 Found", "Location: /new\r\nX-Old: 1\r\n", "moved");
        }
        if (request.line.find("/trap") != std::string::npos) {
            return LocalServer::Answer("302 Found", "Location: file://" + folder_.Path() + "/a%20secret\r\n", "");
        }
        return LocalServer::Answer("200 OK", "", "new");
    });
    const HttpAnswer answer = Ask({server.Address("/old")});
    EXPECT_EQ(answer.body, "new");
    EXPECT_EQ(answer.headers.Find("X-Old"), nullptr);
    const HttpAnswer trapped = Ask({server.Address("/trap")});
    EXPECT_TRUE(trapped.HasFailed());
    EXPECT_EQ(trapped.body, "");

    const HttpAnswer file = Ask({"file://" + folder_ / "a secret"});
    EXPECT_EQ(file.status, 200);
    EXPECT_EQ(file.body, "secret");
    const HttpAnswer missing = Ask({"file://" + folder_ / "missing"});
    EXPECT_TRUE(missing.HasFailed());
    EXPECT_EQ(missing.status, 0);
    ASSERT_EQ(mkfifo((folder_ / "a pipe").c_str(), 0600), 0);
    EXPECT_TRUE(Ask({"file://" + folder_ / "a pipe"}).HasFailed()) << "nobody writes into it";
}

TEST_F(HttpClientTest, RefusesACertificateThatNobodyVouchesFor) {
    const std::string key = folder_ / "key.pem";
    const std::string certificate = folder_ / "certificate.pem";
    const std::string make = "openssl req -x509 -newkey rsa:2048 -nodes -subj /CN=127.0.0.1 -keyout '" + key +
                             "' -out '" + certificate + "' 2>/dev/null";
    ASSERT_EQ(std::system(make.c_str()), 0);
    std::string port;
    {
        const LocalServer free([](const auto&) { return ""s; });
        const std::string address = free.Address("");
        port = address.substr(address.rfind(':') + 1);
    }
    const pid_t server = fork();
    ASSERT_GE(server, 0);
    if (server == 0) {
        execlp("openssl", "openssl", "s_server", "-quiet", "-www", "-accept", port.c_str(), "-key", key.c_str(),
               "-cert", certificate.c_str(), nullptr);
        _exit(1);
    }
    std::string error;
    for (int i = 0; i < 200 && error.find("certificate") == error.npos; ++i) {  // until it listens
        error = Ask({"https://127.0.0.1:" + port + "/"}).Error();
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
    EXPECT_NE(error.find("certificate"), error.npos) << error;
    kill(server, SIGKILL);
    waitpid(server, nullptr, 0);
}

TEST_F(HttpClientTest, LargeFilesComeInParts) {
    const LocalServer server([](const LocalServer::Request& request) {
        if (request.line.starts_with("HEAD")) return "HTTP/1.1 200 OK\r\nContent-Length: 5000000000\r\n\r\n"s;
        return LocalServer::Answer("206 Partial Content", "", "rest");
    });
    const HttpAnswer head = Ask({server.Address("/"), "HEAD"});
    EXPECT_EQ(head.headers.Get("content-length"), "5000000000");

    std::string received;
    std::thread::id thread;
    HttpRequest request{server.Address("/")};
    request.headers.Set("Range", "bytes=1000-1003");
    request.receive = [&](const HttpAnswer& part, std::string_view piece) {
        thread = std::this_thread::get_id();
        received += std::to_string(part.status) + std::string(piece);
        return true;
    };
    EXPECT_EQ(Ask(request).body, "");
    EXPECT_EQ(received, "206rest");
    EXPECT_NE(thread, std::this_thread::get_id());
    EXPECT_TRUE(server.Requests().back().Has("Range: bytes=1000-1003"));
    EXPECT_EQ(server.Requests().back().head.find("Accept-Encoding"), std::string::npos);
}

TEST_F(HttpClientTest, AbortedTransfersLeaveNothing) {
    const LocalServer server([](const LocalServer::Request& request) {
        const bool ends = request.line.find("/whole") != std::string::npos;
        return (ends ? "HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\nhalf"s
                     : "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"s);
    });
    const std::string file = folder_ / "download";
    bool called = false;
    const auto held = std::make_shared<int>();
    {
        const HttpTransfer transfer = Global<HttpClient>().Send({.address = server.Address("/"), .file = file},
                                                                [&, held](const HttpAnswer&) { called = true; });
        while (transfer.ReceivedBytes() < 4) std::this_thread::yield();
    }
    EXPECT_EQ(held.use_count(), 1);  // given back on this thread, not whenever the client's own has time
    EXPECT_TRUE(Files::List(folder_.Path()).empty());

    // The same file again, while the client may still be busy with the first end of it.
    HttpTransfer whole = Global<HttpClient>().Send({.address = server.Address("/whole"), .file = file});
    WaitFor(whole);
    whole = {};
    EXPECT_EQ(Files::Read(file), "half");
    EXPECT_FALSE(called);

    EXPECT_THROW((void)Global<HttpClient>().Send({.address = server.Address("/"), .file = folder_ / "no/folder"}),
                 std::runtime_error);
}

TEST_F(HttpClientTest, AFileStaysUntilTheNewOneIsWhole) {
    const LocalServer server([](const LocalServer::Request& request) {
        const auto asks = [&](const char* path) { return request.line.find(path) != std::string::npos; };
        if (asks("/missing")) return LocalServer::Answer("404 Not Found", "", "no such page");
        if (asks("/same")) return "HTTP/1.1 304 Not Modified\r\n\r\n"s;
        if (asks("/endless")) {
            while (request.Send(std::string(1000, 'x'))) continue;
        }
        if (asks("/slow")) {
            request.Send("HTTP/1.1 200 OK\r\nContent-Length: 1000\r\n\r\n");
            while (request.Send("x")) std::this_thread::sleep_for(std::chrono::milliseconds(100));
        }
        return LocalServer::Answer("200 OK", "", asks("/long") ? std::string(1001, 'x') : "new");
    });
    const std::string file = folder_ / "file";
    const auto load = [&](const char* path) {
        HttpRequest request{.address = server.Address(path), .file = file};
        request.mostBytes = 1000;
        request.patience = std::chrono::seconds(1);
        return Ask(std::move(request)).Error();
    };
    ASSERT_TRUE(Files::Write(file, "old"));
    EXPECT_EQ(load("/missing"), "404 Not Found");
    EXPECT_EQ(load("/same"), "");
    EXPECT_NE(load("/long"), "");
    EXPECT_NE(load("/endless"), "");
    EXPECT_NE(load("/slow"), "");
    EXPECT_EQ(Files::Read(file), "old");
    EXPECT_EQ(load("/"), "");
    EXPECT_EQ(Files::Read(file), "new");
    EXPECT_EQ(Files::List(folder_.Path()).size(), 1u);
}

TEST_F(HttpClientTest, SeveralMayWriteTheSameFile) {
    const LocalServer server([](const LocalServer::Request& request) {
        return LocalServer::Answer("200 OK", "", request.line.find("/long") != request.line.npos ? "longer" : "new");
    });
    const std::string file = folder_ / "file";
    ASSERT_TRUE(Files::Write(file + ".part", "left by a run that was cut off"));
    const HttpTransfer one = Global<HttpClient>().Send({.address = server.Address("/long"), .file = file});
    const HttpTransfer other = Global<HttpClient>().Send({.address = server.Address("/"), .file = file});
    for (const HttpTransfer* transfer : {&one, &other}) {
        WaitFor(*transfer);
        EXPECT_EQ(transfer->Answer().Error(), "");
    }
    const std::string text = Files::Read(file).value_or("");
    EXPECT_TRUE(text == "longer" || text == "new") << text;
    EXPECT_EQ(Files::List(folder_.Path()).size(), 1u);
}

TEST_F(HttpClientTest, AnAbortWaitsForWhoeverTakesAPiece) {
    const LocalServer server([](const LocalServer::Request& request) {
        request.Send("HTTP/1.1 200 OK\r\nContent-Length: 100000000\r\n\r\n");
        while (request.Send(std::string(10000, 'x'))) continue;
        return ""s;
    });
    for (int i = 0; i < 20; ++i) {
        std::atomic<bool> isOver = false;
        std::atomic<bool> isUsedAfterwards = false;
        std::atomic<int> pieces = 0;
        HttpRequest request{server.Address("/")};
        request.receive = [&](const HttpAnswer&, std::string_view) {
            ++pieces;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            if (isOver) isUsedAfterwards = true;
            return true;
        };
        HttpTransfer transfer = Global<HttpClient>().Send(std::move(request));
        while (pieces < 3) std::this_thread::yield();
        transfer.Abort();
        isOver = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(3));
        EXPECT_FALSE(isUsedAfterwards);
    }
}

TEST_F(HttpClientTest, ManyAnswersArriveInFrames) {
    const LocalServer server([](const LocalServer::Request& request) {
        return LocalServer::Answer("200 OK", "", request.line.substr(5, request.line.find(' ', 5) - 5));
    });
    std::vector<HttpTransfer> transfers(50);
    int sum = 0;
    for (int i = 0; i < 50; ++i) {
        transfers[static_cast<std::size_t>(i)] =
            Global<HttpClient>().Send({server.Address("/" + std::to_string(i))}, [&, i](const HttpAnswer& answer) {
                EXPECT_EQ(answer.body, std::to_string(i));
                sum += i;
                if (i == 20) transfers[21] = {};  // one answer may end another transfer
            });
    }
    for (const HttpTransfer& transfer : transfers) {
        if (&transfer != &transfers[21]) WaitFor(transfer);
    }
    EXPECT_TRUE(sum == 1225 || sum == 1204);
}

}  // namespace
}  // namespace Engine
