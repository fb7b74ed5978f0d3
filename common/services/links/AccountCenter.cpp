/*
 * Keeps one signed-in person and the token for the server, in memory and in the preferences alike.
 * AuthorizeURL builds the page to show and, when nobody is signed in, notes a fresh state. The
 * page's addresses then pass through IsURLAccepted, which compares that state, takes the token out
 * of the answer and asks the server whose it is. The reply is taken only while the same token is
 * still held. Changes go through SetUser and SetToken, which write to the store at once, so
 * loading also writes back what it has read.
 */
#include "common/services/links/AccountCenter.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/Json.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/services/links/OpenURLManager.h"
#include "common/services/server/BaseConnectionPool.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/SecretStore.h"
#include "engine/files/Preferences.h"
#include "engine/net/Address.h"

namespace Tovu::Service::Account {
namespace {

using Engine::Global;
using Engine::Preferences;
using Engine::SecretStore;
using Engine::Address::EscapeValue;
using Network::BaseConnectionPool::RequestStatus;

constexpr const char* kUser = "Account.User";
constexpr const char* kToken = "Account.Token";
constexpr const char* kUuid = "Account.UUID";

std::optional<User> ReadUser(const std::string& text) {
    const Json json = ParseJson(text);
    // Both keys must be there before they are read, because operator[] on a const json must not
    // meet a missing key. A value that is no string reads as empty.
    if (!json.is_object() || !json.contains("name") || !json.contains("username")) return std::nullopt;
    const auto read = [&](const char* key) { return json[key].is_string() ? json[key].get<std::string>() : ""; };
    return User{read("name"), read("username")};
}

std::optional<Token> ReadToken(const std::string& text) {
    const Json json = ParseJson(text);
    if (!json.is_object() || !json.contains("expire_jd") || !json["expire_jd"].is_number()) return std::nullopt;
    const auto read = [&](const char* key) {
        return json.contains(key) && json[key].is_string() ? json[key].get<std::string>() : "";
    };
    Token token{read("token"), read("refresh_token"), json["expire_jd"].get<double>()};
    // A record without a token text counts as signed out, whatever else it holds.
    return token.currentToken.empty() ? std::nullopt : std::optional(std::move(token));
}

// An empty text removes the entry, which is how SetUser and SetToken record that nobody is signed
// in.
void Store(const char* key, const std::string& text) {
    auto& preferences = Global<Preferences>();
    if (text.empty()) {
        preferences.DeleteKey(key);
    } else {
        preferences.SetString(key, text);
    }
    preferences.Save();
}

}  // namespace

bool Token::IsExpired() const {
    // Julian dates count days. A token that lacks an expiry or a refresh token does not count as
    // expired.
    return expireJD != 0 && !refreshToken.empty() && Global<Engine::Clock>().JulianDate() > expireJD;
}

AccountCenter::AccountCenter(std::string applicationIdentifier, std::string serverUrl, std::string scheme)
    : applicationIdentifier_(std::move(applicationIdentifier)),
      serverUrl_(std::move(serverUrl)),
      scheme_(std::move(scheme)) {
    Dispatcher::Instance();
    Load();
    if (token_) RequestUser();
}

// --- What is stored

void AccountCenter::Load() {
    const auto& preferences = Global<Preferences>();
    SetUser(ReadUser(preferences.GetString(kUser)));
    // Early versions kept the token in the clear; it is protected from now on.
    const std::string stored = preferences.GetString(kToken);
    const auto secret = Global<SecretStore>().Reveal(stored);
    // When Reveal gives nothing, the stored text itself is read. SetToken writes the result back
    // protected, or deletes the entry when it cannot be read as a token.
    SetToken(ReadToken(secret ? *secret : stored));
}

void AccountCenter::SetUser(std::optional<User> user) {
    user_ = std::move(user);
    Store(kUser, user_ ? JsonText(Json{{"name", user_->name}, {"username", user_->username}}) : "");
}

void AccountCenter::SetToken(std::optional<Token> token) {
    token_ = std::move(token);
    if (!token_) return Store(kToken, "");
    const Json json{
        {"token", token_->currentToken}, {"refresh_token", token_->refreshToken}, {"expire_jd", token_->expireJD}};
    Store(kToken, Global<SecretStore>().Protect(JsonText(json)));
}

void AccountCenter::ResetUserAndToken() {
    SetToken(std::nullopt);
    SetUser(std::nullopt);
}

// Made at the first demand and stored, so later sign-in pages carry the same device_id.
std::string AccountCenter::Uuid() {
    std::string id = Global<Preferences>().GetString(kUuid);
    if (id.empty()) {
        id = NewGuid();
        Store(kUuid, id);
    }
    return id;
}

// --- The web page

std::string AccountCenter::AuthorizeURL() {
    constexpr const char* kPage = "Redirect.html?";
    if (!redirectErrorUrl_.empty()) {
        // Going to the logout page also signs out locally. The exchange that follows clears the
        // address, so it is shown just once.
        if (redirectErrorUrl_ == LogoutUri()) ResetUserAndToken();
        return kPage + std::exchange(redirectErrorUrl_, "");
    }
    // Escaped twice: the token as a value inside the server's address, then that whole address as
    // the query of the local page.
    if (token_) return kPage + EscapeValue(serverUrl_ + "/me?access_token=" + EscapeValue(token_->currentToken));
    // A new state replaces the earlier one, so the answer to a page built before no longer
    // matches.
    currentState_ = NewGuid();
    const Engine::DeviceFacts& facts = Global<Engine::DeviceServices>().facts;
    return kPage + EscapeValue(serverUrl_ + "/dialog/authorize?response_type=token&client_id=" +
                               applicationIdentifier_ + "&state=" + *currentState_ + "&device_id=" + Uuid() +
                               "&device_os=" + facts.platform + "&device_model=" + EscapeValue(facts.model));
}

bool AccountCenter::IsURLAccepted(const std::string& url) {
    if (url.empty() || url.starts_with("mailto")) return false;
    // After a logout address was let through, the next one is refused, and the exchange ends that
    // at once. Empty and mailto addresses return earlier and leave the flag set.
    if (std::exchange(loggingOut_, false)) return false;
    if (url.starts_with(LogoutUri())) {
        ResetUserAndToken();
        loggingOut_ = true;
        return true;
    }
    const std::string prefix = scheme_ + "://authorize#";
    if (!url.starts_with(prefix)) return true;

    const auto pairs = ParseQueryString(url.substr(prefix.size()));
    const auto get = [&](const char* name) {
        // The first pair of a name counts, and a missing name reads as empty.
        const auto pair = std::ranges::find(pairs, name, &std::pair<std::string, std::string>::first);
        return pair == pairs.end() ? std::string() : pair->second;
    };
    // An answer to a question that we did not ask changes nothing.
    const bool isOurs = currentState_ && get("state") == *currentState_;
    if (!get("error").empty()) {
        redirectErrorUrl_ = isOurs && !get("error_uri").empty() ? get("error_uri") : LogoutUri();
    } else if (isOurs && !get("access_token").empty()) {
        // The state is used up here, so the same answer arriving again no longer matches.
        currentState_.reset();
        Token token{get("access_token"), "", 0};
        const std::string expires = get("expires_in");
        // An expiry counts only together with a refresh token; otherwise expireJD stays 0 and
        // IsExpired answers false.
        if (!expires.empty() && !get("refresh_token").empty()) {
            int seconds = 0;
            if (std::from_chars(expires.data(), expires.data() + expires.size(), seconds).ec != std::errc()) {
                Engine::Log::Error("Account.ParseAuthorizeToken: can't parse url: expires_in is no number");
                return true;
            }
            token.refreshToken = get("refresh_token");
            // 3600 seconds become 3600 / 86400, about 0.0417 of a day.
            token.expireJD = Global<Engine::Clock>().JulianDate() + seconds / 86400.0;
        }
        // The token must be in place first, because RequestUser builds its header from it.
        SetToken(std::move(token));
        RequestUser();
    }
    return false;
}

// --- The user

void AccountCenter::RequestUser() {
    if (!token_) return SetUser(std::nullopt);
    Engine::HttpHeaders headers;
    headers.Set("Authorization", "Bearer " + token_->currentToken);
    // Whoever has signed out or in meanwhile has nothing to do with the answer.
    const auto isSignedIn = [self = Engine::Ref(this), token = token_->currentToken] {
        // The object may be gone when the answer comes, so self is tested first. Comparing the
        // token's text rejects an answer for an earlier sign-in.
        return self && self->token_ && self->token_->currentToken == token;
    };
    const auto report = [self = Engine::Ref(this), isSignedIn](RequestStatus status, const std::string& error) {
        // Only a 401 signs out; after another failure the stored user and token stay.
        if (isSignedIn() && status == RequestStatus::Failed && error.starts_with("401")) self->ResetUserAndToken();
    };
    const auto parse = [self = Engine::Ref(this), isSignedIn](const std::string& text, const auto&) {
        if (isSignedIn()) self->TakeUser(text);
    };
    Dispatcher::Add(Network::BaseConnectionPool::SendRequest(serverUrl_ + "/api/user", headers, "", report, parse));
}

// An unreadable answer is logged and leaves the known user as it was.
void AccountCenter::TakeUser(const std::string& text) {
    if (auto user = ReadUser(text)) {
        SetUser(std::move(user));
    } else {
        Engine::Log::Error("Account.RequestUser.error: can't parse json");
    }
}

}  // namespace Tovu::Service::Account
