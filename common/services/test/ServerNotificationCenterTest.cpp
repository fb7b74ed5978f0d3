/*
 * Follows server messages through several runs of the application: fetching them, waiting for
 * enough visits, showing one and remembering the answer. Launch plays a start with or without a
 * server, and Visit enters the place "first_launch" and returns the title that was shown. Messages
 * and visits are kept between runs, so each step of the test builds on those before it.
 */
#include "common/services/updates/ServerNotificationCenter.h"

#include "common/foundation/test/Fixture.h"
#include "common/services/Startup.h"
#include "engine/files/Files.h"
#include "engine/net/test/LocalServer.h"

namespace Tovu::Service {
namespace {

using Engine::LocalServer;
using Alert = ServerNotificationCenter::Alert;

class ServerNotificationCenterTest : public ServicesTest {
protected:
    // The next start of the application.
    std::unique_ptr<ServerNotificationCenter> Launch(const std::string& url) {
        Reset();
        RegisterServiceTypes();
        StartServices();
        return std::make_unique<ServerNotificationCenter>("quenvar", url);
    }
    // Looks into the saved messages, because a request seen by the server does not mean that its
    // answer has been stored.
    bool HasCome(const char* title) {
        const auto messages = Engine::Files::ReadText(data_ / "cache/notifications.json");
        return messages && messages->find(title) != messages->npos;
    }
    // Returns an empty string if nothing was shown. Without a button the alert stays unanswered.
    std::string Visit(ServerNotificationCenter& center, const std::string& button = {}) {
        std::string shown;
        center.TryShowAlert("first_launch", [&](const Alert& alert) {
            shown = alert.title;
            if (!button.empty()) alert.answer(button);
        });
        return shown;
    }
};

TEST_F(ServerNotificationCenterTest, AMessageShowsOnceAfterSoManyVisits) {
    const LocalServer server([](const LocalServer::Request& request) {
        const auto message = [](const std::string& id, const std::string& place, const std::string& link) {
            return R"({"_id": ")" + id + R"(", "appear_after": [")" + place + R"("], "title": "T)" + id +
                   R"(", "text": null, "ok_button": {"title": "OK", "action": ")" + link +
                   R"("}, "cancel_button": {"title": "No"}})";
        };
        // The space after the number ends the path in the request line, so "/1 " matches that
        // message alone.
        const auto asks = [&](const char* name) { return request.line.find(name) != std::string::npos; };
        // The fourth id is not a plain name and must not be asked for, which the count of four
        // requests below confirms.
        std::string answer = R"({"current_ids": ["1", "2", "3", "../4"]})";
        if (asks("/1 ")) answer = message("1", "first_launch_3", "https://example.org");
        if (asks("/2 ")) answer = message("2", "first_launch", "tovuorrery://new");
        if (asks("/3 ")) {
            answer =
                message("3", "first_launch", "https://play.google.com/store?id=com.tovuworks.quenvar");  // is installed
        }
        return LocalServer::Answer("200 OK", "", answer);
    });
    auto center = Launch(server.Address("/messages"));
    ASSERT_TRUE(WaitFor([&] { return server.Requests().size() >= 4 && HasCome("T1") && HasCome("T2"); }));
    EXPECT_EQ(server.Requests().size(), 4u);  // the list and three sound names
    // Message 1 waits for more visits because of the "_3" in its place, so the first visit shows
    // message 2.
    EXPECT_EQ(Visit(*center, "ButtonOk"), "T2");
    EXPECT_EQ(Asked("SystemActions.OpenLink").size(), 1u);
    EXPECT_EQ(Visit(*center), "");  // one answer is enough for a run

    // Without the server the visits count on.
    center = Launch("");
    EXPECT_EQ(Visit(*center), "");
    center = Launch("");
    // The saved message appears in the third run, without a server. Its cancel button has no
    // action, so no link is opened.
    EXPECT_EQ(Visit(*center, "ButtonCancel"), "T1");
    EXPECT_TRUE(Asked("SystemActions.OpenLink").empty());
    center = Launch(server.Address("/messages"));
    // Four requests from the first run, then the list and one message.
    WaitFor([&] { return server.Requests().size() >= 6; });
    // Further requests would arrive during these frames and spoil the count.
    WaitFor(Engine::Frames(100));
    EXPECT_EQ(server.Requests().size(), 6u) << "it has seen the first two";
    EXPECT_EQ(Visit(*center), "");
}

}  // namespace
}  // namespace Tovu::Service
