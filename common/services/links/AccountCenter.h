#pragma once

#include <optional>
#include <string>

#include "engine/base/Ref.h"

namespace Tovu::Service::Account {

struct User {
    std::string name;
    std::string username;
};

struct Token {
    std::string currentToken;
    std::string refreshToken;
    double expireJD = 0;  // 0 for one that nobody can renew

    bool IsExpired() const;
};

// Signs a person in to the maker's server through a web page that the application shows:
//
//   page.urlLoading = [&](const std::string& url) { return account.IsURLAccepted(url); };
//   page.Load(localPages + account.AuthorizeURL());
//
// The token never stands in the clear among the stored data, nor in the log.
class AccountCenter : public Engine::Referable {
public:
    AccountCenter(std::string applicationIdentifier, std::string serverUrl, std::string scheme);

    // The page to show: the sign-in, or the profile of who is signed in.
    std::string AuthorizeURL();
    // Asked for each address that the page wants to open; false when it was meant for us.
    bool IsURLAccepted(const std::string& url);

    const std::optional<User>& CurrentUser() const { return user_; }
    const std::optional<Token>& CurrentToken() const { return token_; }
    void ResetUserAndToken();
    // Who belongs to the token, from the server; a token that it refuses signs out.
    void RequestUser();

private:
    std::string LogoutUri() const { return serverUrl_ + "/logout"; }
    static std::string Uuid();
    void SetUser(std::optional<User> user);
    void SetToken(std::optional<Token> token);
    void Load();
    void TakeUser(const std::string& text);

    std::string applicationIdentifier_;
    std::string serverUrl_;
    std::string scheme_;
    std::string redirectErrorUrl_;  // to show next
    std::optional<std::string> currentState_;
    bool loggingOut_ = false;
    std::optional<User> user_;
    std::optional<Token> token_;
};

}  // namespace Tovu::Service::Account
