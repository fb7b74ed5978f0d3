/*
 * Plays the sign-in against a local server that knows a single token. A test asks AuthorizeURL()
 * for the page, cuts the state out of it and hands IsURLAccepted() the link a browser would come
 * back with. The token is there at once, but the user arrives only after the server has answered,
 * hence the waiting. Tokens are kept in the preferences, which the tests read and fill directly.
 */
#include "common/services/links/AccountCenter.h"

#include "common/foundation/test/Fixture.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/net/test/LocalServer.h"

namespace Tovu::Service::Account {
namespace {

using Engine::Global;
using Engine::LocalServer;

class AccountCenterTest : public ServicesTest {
protected:
    AccountCenterTest()
        : server_([](const LocalServer::Request& request) {
              // Any token but "secret-1" gets a 401, which is how the tests bring about a refusal.
              if (!request.Has("Authorization: Bearer secret-1")) return LocalServer::Answer("401 No", "", "");
              return LocalServer::Answer("200 OK", "", R"({"name": "Ada", "username": "ada"})");
          }) {}

    AccountCenter Open() { return {"quenvar", server_.Address(""), "quenvar"}; }
    // The state that the sign-in page was opened with.
    static std::string StateOf(const std::string& url) { return url.substr(url.find("state%3D") + 8, 36); }

    LocalServer server_;
};

TEST_F(AccountCenterTest, OnlyTheAnswerToOurQuestionSignsIn) {
    AccountCenter account = Open();
    // AuthorizeURL() must come first, as the answer has to carry the state from it. StateOf looks
    // for "state%3D", where the "=" is percent-encoded, skips these 8 characters and takes the
    // next 36.
    const std::string state = StateOf(account.AuthorizeURL());
    EXPECT_TRUE(account.IsURLAccepted("https://example.org"));
    EXPECT_FALSE(account.IsURLAccepted("mailto:support@example.org"));
    EXPECT_FALSE(account.IsURLAccepted("quenvar://authorize#access_token=secret-1"));
    EXPECT_FALSE(account.IsURLAccepted("quenvar://authorize#access_token=secret-1&state=other"));
    EXPECT_FALSE(account.CurrentToken());
    // The result is false here as well, although the sign-in succeeds: it says whether to open the
    // link, so success has to be read from the token.
    EXPECT_FALSE(account.IsURLAccepted("quenvar://authorize#access_token=secret-1&state=" + state));
    ASSERT_TRUE(WaitFor([&] { return account.CurrentUser().has_value(); }));
    EXPECT_EQ(account.CurrentUser()->name, "Ada");
    // The link named no "expires_in", and such a token does not count as expired.
    EXPECT_FALSE(account.CurrentToken()->IsExpired());

    // Nobody reads the token in what is stored or logged.
    const std::string stored = Global<Engine::Preferences>().GetString("Account.Token");
    EXPECT_FALSE(stored.empty());
    EXPECT_EQ(stored.find("secret"), stored.npos);
    for (const std::string& line : log_.Lines()) EXPECT_EQ(line.find("secret"), line.npos) << line;
    // Stands for the next start: the new object has to get the token from the preferences.
    Reset();
    AccountCenter again = Open();
    ASSERT_TRUE(again.CurrentToken());
    EXPECT_EQ(again.CurrentToken()->currentToken, "secret-1");

    EXPECT_TRUE(again.IsURLAccepted(server_.Address("/logout")));
    EXPECT_FALSE(again.CurrentToken());
    // After a logout the next address is refused once, and the same one is accepted right after.
    EXPECT_FALSE(again.IsURLAccepted("https://example.org"));
    EXPECT_TRUE(again.IsURLAccepted("https://example.org"));
}

TEST_F(AccountCenterTest, ATokenOfAnEarlyVersionIsProtectedAndARefusedOneGoes) {
    // Plain JSON, as against the unreadable form checked above. Opening the account must read it
    // and store it anew without the readable secret.
    Global<Engine::Preferences>().SetString("Account.Token",
                                            R"({"token": "secret-2", "refresh_token": "", "expire_jd": 0})");
    AccountCenter account = Open();
    ASSERT_TRUE(account.CurrentToken());
    EXPECT_EQ(Global<Engine::Preferences>().GetString("Account.Token").find("secret"), std::string::npos);
    // The server answers "secret-2" with 401, after which both the token in memory and the stored
    // one must go.
    EXPECT_TRUE(WaitFor([&] { return !account.CurrentToken(); }));
    EXPECT_FALSE(Global<Engine::Preferences>().HasKey("Account.Token"));
}

TEST_F(AccountCenterTest, ATokenThatCanBeRenewedEnds) {
    AccountCenter account = Open();
    const std::string state = StateOf(account.AuthorizeURL());
    account.IsURLAccepted("quenvar://authorize#access_token=1&expires_in=60&refresh_token=2&state=" + state);
    ASSERT_TRUE(account.CurrentToken());
    auto& clock = Global<Engine::Clock>();
    const auto now = clock.Utc();
    // Five seconds on either side of the 60 from "expires_in", as the clock is read shortly after
    // the sign-in. The expired token is still held, so that it can be renewed.
    for (const auto& [seconds, isExpired] : {std::pair(55, false), std::pair(65, true)}) {
        clock.SetUtc(now + std::chrono::seconds(seconds));
        EXPECT_EQ(account.CurrentToken()->IsExpired(), isExpired) << seconds;
    }
}

TEST_F(AccountCenterTest, OnlyOurServerLeadsToAPageOfErrors) {
    AccountCenter account = Open();
    const std::string error = "quenvar://authorize#error=no&error_uri=https://example.org&state=";
    // With the right state, the error page named in the link is what AuthorizeURL() gives next.
    EXPECT_FALSE(account.IsURLAccepted(error + StateOf(account.AuthorizeURL())));
    EXPECT_EQ(account.AuthorizeURL(), "Redirect.html?https://example.org");
    // With a foreign state the link's address must not be used; the server's own logout page takes
    // its place.
    EXPECT_FALSE(account.IsURLAccepted(error + "other"));
    EXPECT_EQ(account.AuthorizeURL(), "Redirect.html?" + server_.Address("/logout"));
}

TEST_F(AccountCenterTest, AnAnswerForSomebodyWhoHasLeftIsNotHeard) {
    AccountCenter account = Open();
    const auto signIn = [&](const std::string& token) {
        const std::string state = StateOf(account.AuthorizeURL());
        account.IsURLAccepted("quenvar://authorize#access_token=" + token + "&state=" + state);
    };
    signIn("secret-1");
    account.ResetUserAndToken();
    // Time for the answer to the dropped sign-in to arrive. It must not bring the user back.
    WaitFor(Engine::Frames(500));
    EXPECT_FALSE(account.CurrentUser());

    signIn("secret-2");  // the server refuses this one
    account.ResetUserAndToken();
    signIn("secret-1");
    // The late 401 for "secret-2" must have had its chance before the check: it may not take away
    // "secret-1", which was signed in after it.
    WaitFor(Engine::Frames(500));
    EXPECT_TRUE(WaitFor([&] { return account.CurrentToken() && account.CurrentUser(); }));
}

}  // namespace
}  // namespace Tovu::Service::Account
