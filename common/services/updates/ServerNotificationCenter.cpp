/*
 * Fetches a list of message identifiers from a server, then the messages that are not known yet,
 * and offers one when its place has been visited often enough. The stored lists are read before
 * anything is requested, because the answers are compared with them. A message waits in
 * notifications_ until it is answered, while its identifier enters alreadySeen_ as soon as it is
 * offered. Both lists go back to the cache folder when they change, so visits add up over several
 * runs. Downloads hold a Ref to the center and do nothing when it is gone.
 */
#include "common/services/updates/ServerNotificationCenter.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "common/foundation/basics/Json.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/startup/Identity.h"
#include "common/foundation/texts/Localization.h"
#include "common/services/links/AppIds.h"
#include "common/services/links/Market.h"
#include "common/services/links/OpenURLManager.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Folders.h"

namespace Tovu::Service {
namespace {

namespace Files = Engine::Files;
using Engine::Global;
using Engine::Log::Info;

constexpr const char* kSeen = "notifications_already_seen.json";
constexpr const char* kNotifications = "notifications.json";
constexpr std::size_t kMostMessages = 20;  // that are fetched at once
// In bytes; the limit for the download of one message.
constexpr std::int64_t kLongestMessage = 100000;

// The stored lists and the downloaded files share this folder; the prefixes "active-message-" and
// "action-" tell the latter apart.
std::string InCache(const std::string& name) {
    return Files::Join(Global<Engine::Folders>().TemporaryCache(), name);
}

// Identifiers come from a server and become file names.
bool IsFileName(const std::string& identifier) {
    // A slash or ".." could lead out of the cache folder, and a zero byte would end the path early
    // for the system. "a..b" is refused too.
    return !identifier.empty() && identifier.find('/') == identifier.npos && identifier.find("..") == identifier.npos &&
           identifier.find('\0') == identifier.npos;
}

// "launch_3": the place and how many visits it takes.
std::pair<std::string, int> Place(const std::string& text) {
    // Splits at the last underscore, so "main_menu_3" gives "main_menu" and 3. When no whole
    // number follows, as in "main_menu" or "launch_3x", the full text is the place and the count
    // is 0, which the first visit already reaches.
    const std::size_t split = text.rfind('_');
    if (split == text.npos) return {text, 0};
    int count = 0;
    const char* end = text.data() + text.size();
    const auto [last, error] = std::from_chars(text.data() + split + 1, end, count);
    if (error != std::errc() || last != end) return {text, 0};
    return {text.substr(0, split), count};
}

// A missing key throws, which ends the Parse that asked; a null or any other type gives an empty
// text.
std::string TextOf(const Json& json, const char* key) {
    const Json& value = json.at(key);
    return value.is_string() ? value.get<std::string>() : "";
}

// More lenient than TextOf: a missing key counts as 0, and so do 3.5 and "3".
int NumberOf(const Json& json, const char* key) {
    const auto value = json.find(key);
    return value != json.end() && value->is_number_integer() ? value->get<int>() : 0;
}

void Save(const char* name, const Json& json) {
    Files::Write(InCache(name), JsonText(json), Files::Flush::Start);
}

}  // namespace

ServerNotificationCenter::ServerNotificationCenter(std::string applicationIdentifier, std::string serverUrl)
    : applicationIdentifier_(std::move(applicationIdentifier)), serverUrl_(std::move(serverUrl)) {
    // A file that can't be read counts as an empty list, so a first run logs nothing here.
    const Json seen = ParseJson(Files::ReadText(InCache(kSeen)).value_or("[]"));
    if (!seen.is_array()) Info("ServerNotificationCenter: can't parse already seen notifications");
    for (const Json& identifier : seen) {
        if (identifier.is_string()) alreadySeen_.push_back(identifier.get<std::string>());
    }
    // Needs alreadySeen_ filled, since Parse drops stored messages by it.
    LoadNotifications();
    if (!serverUrl_.empty()) Request();
}

// Covers messages already offered and those still waiting. Asked before a download, to spare it,
// and again when the message has arrived.
bool ServerNotificationCenter::IsKnown(const std::string& identifier) const {
    return std::ranges::count(alreadySeen_, identifier) > 0 ||
           std::ranges::count(notifications_, identifier, &Notification::identifier) > 0;
}

// --- Messages as JSON

std::optional<ServerNotificationCenter::Notification> ServerNotificationCenter::Parse(const Json& json) const {
    Notification message;
    message.identifier = TextOf(json, "_id");
    // A message that was offered but never answered is still in the stored file; it is dropped
    // here at the next start.
    if (std::ranges::count(alreadySeen_, message.identifier) > 0) return std::nullopt;
    const auto places = json.find("appear_after");
    // A text such as "launch_3" starts with no visits. An object, the form that SaveNotifications
    // writes, brings the visits counted so far. "appear_after" wins when both lists are there.
    for (const Json& action : places != json.end() ? *places : json.at("actions")) {
        if (action.is_string()) {
            const auto [name, count] = Place(action.get<std::string>());
            message.actions.push_back({name, 0, count});
        } else if (action.is_object()) {
            message.actions.push_back(
                {TextOf(action, "name"), NumberOf(action, "currentLaunchCount"), NumberOf(action, "launchCount")});
        }
    }
    message.okTitle = TextOf(json.at("ok_button"), "title");
    message.okAction = TextOf(json.at("ok_button"), "action");
    message.cancelTitle = TextOf(json.at("cancel_button"), "title");
    message.title = TextOf(json, "title");
    message.text = TextOf(json, "text");
    // Without a place no visit could ever count. The titles are looked up in the JSON again
    // because TextOf has already turned null into an empty text; a title that is an empty string
    // passes.
    if (message.actions.empty() || json.at("ok_button").at("title").is_null() ||
        json.at("cancel_button").at("title").is_null()) {
        return std::nullopt;
    }
    // A message that promotes an installed application is dropped. Otherwise the title is kept, by
    // which Answer finds the application again.
    const Apps::AppIds::Analysis link = Global<Apps::AppIds>().AnalyzeURL(message.okAction);
    if (link.app && link.isMarketURL) {
        if (link.app->IsInstalled()) return std::nullopt;
        message.appTitle = link.app->title;
    }
    message.okAction = link.link;
    return message;
}

void ServerNotificationCenter::LoadNotifications() {
    const auto text = Files::ReadText(InCache(kNotifications));
    if (!text) return;
    Engine::Log::Guard("ServerNotificationCenter: can't parse notification", [&] {
        const Json json = ParseJson(*text);
        if (!json.is_object()) return Info("ServerNotificationCenter: can't parse notifications json");
        for (const Json& stored : json.at("notifications")) {
            if (auto message = Parse(stored)) notifications_.push_back(*std::move(message));
        }
    });
}

// Writes the whole list with the keys that Parse reads. One visit of three becomes
// "currentLaunchCount" 1 and "launchCount" 3. appTitle is left out: Parse derives it from the link
// at the next start, and checks then whether the application has been installed meanwhile.
void ServerNotificationCenter::SaveNotifications() const {
    Json list = Json::array();
    for (const Notification& message : notifications_) {
        Json actions = Json::array();
        for (const ClientAction& action : message.actions) {
            actions.push_back({{"name", action.name},
                               {"launchCount", action.attemptCount},
                               {"currentLaunchCount", action.currentAttemptCount}});
        }
        list.push_back({{"_id", message.identifier},
                        {"title", message.title},
                        {"text", message.text},
                        {"actions", std::move(actions)},
                        {"ok_button", {{"title", message.okTitle}, {"action", message.okAction}}},
                        {"cancel_button", {{"title", message.cancelTitle}}}});
    }
    Save(kNotifications, {{"notifications", std::move(list)}});
}

// --- From the server

void ServerNotificationCenter::Request() {
    const std::string name = "active-message-" + applicationIdentifier_;
    const std::string path = InCache(name);
    Network::DownloadFile::Load(serverUrl_ + "/" + name, path, {.etagCheck = true},
                                [self = Engine::Ref(this), path](DownloadStatus status) {
                                    if (!self) return;
                                    // An unchanged list is worth reading too: it may name messages
                                    // that did not arrive last time or were beyond the limit.
                                    if (status == DownloadStatus::Complete || status == DownloadStatus::NotModified) {
                                        self->TakeList(path);
                                    } else {
                                        Info("ServerNotificationCenter: can't load active notification identifier");
                                    }
                                });
}

void ServerNotificationCenter::TakeList(const std::string& path) {
    const Json json = ParseJson(Files::ReadText(path).value_or(""));
    const auto ids = json.find("current_ids");
    if (ids == json.end() || !ids->is_array()) {
        Files::Delete(path);  // so that the next start asks again
        return Info("ServerNotificationCenter: wrong active notification identifier");
    }
    std::size_t room = kMostMessages;
    for (const Json& id : *ids) {
        const std::string identifier = id.is_string() ? id.get<std::string>() : "";
        if (!IsFileName(identifier) || IsKnown(identifier)) continue;
        // Only unknown identifiers use up room. Of 25 new ones the first 20 are requested, and the
        // 21st finds 0 and ends the loop.
        if (room-- == 0) break;
        const std::string message = InCache("action-" + identifier);
        Network::DownloadFile::Load(serverUrl_ + "/" + identifier, message,
                                    {.etagCheck = true, .mostBytes = kLongestMessage},
                                    [self = Engine::Ref(this), message](DownloadStatus status) {
                                        // Unlike with the list, a file that has not changed adds
                                        // no message.
                                        if (self && status == DownloadStatus::Complete) self->TakeMessage(message);
                                    });
    }
}

void ServerNotificationCenter::TakeMessage(const std::string& path) {
    Engine::Log::Guard("ServerNotificationCenter: can't parse notification", [&] {
        const Json json = ParseJson(Files::ReadText(path).value_or(""));
        if (!json.is_object()) return Info("ServerNotificationCenter: can't parse notifications json");
        // The identifier inside the message counts from here on, not the one in the list, so it is
        // compared once more; two files with the same "_id" give one message.
        if (auto message = Parse(json); message && !IsKnown(message->identifier)) {
            notifications_.push_back(*std::move(message));
            SaveNotifications();
        }
    });
}

// --- To the person

bool ServerNotificationCenter::TryShowAlert(const std::string& place,
                                            const std::function<void(const Alert&)>& handler) {
    // Set by Answer, so after an answer visits are no longer counted in this run either.
    if (alreadyShown_) return false;
    const Notification* chosen = nullptr;
    bool hasCounted = false;
    // Goes on after a message is chosen, because the visit counts for each message that names the
    // place. The first one due in the list wins; the others stay due for a later visit.
    for (Notification& message : notifications_) {
        const auto action = std::ranges::find(message.actions, place, &ClientAction::name);
        if (action == message.actions.end()) continue;
        hasCounted = true;
        // Counts before it compares: with an attemptCount of 3, the visits give 1, 2 and 3, and
        // the third one shows the message.
        if (++action->currentAttemptCount >= action->attemptCount && !chosen) chosen = &message;
    }
    // Also when nothing is due, or the visit would be forgotten at the end of the run.
    if (hasCounted) SaveNotifications();
    if (!chosen) return false;
    // A copy, since the handler may answer at once, and Answer erases the message that chosen
    // points to.
    const std::string identifier = chosen->identifier;
    const Alert alert{place,
                      Localization::Localize(chosen->title),
                      Localization::Localize(chosen->text),
                      chosen->okTitle,
                      chosen->cancelTitle,
                      [self = Engine::Ref(this), identifier](const std::string& button) {
                          if (self) self->Answer(identifier, button);
                      }};
    // Noted before the handler runs, so a message left without an answer does not return in the
    // next run. Until it is answered it can be chosen again in this one, hence the check for a
    // duplicate.
    if (!std::ranges::count(alreadySeen_, identifier)) alreadySeen_.push_back(identifier);
    Save(kSeen, alreadySeen_);
    handler(alert);
    return true;
}

void ServerNotificationCenter::Answer(const std::string& identifier, const std::string& button) {
    const auto found = std::ranges::find(notifications_, identifier, &Notification::identifier);
    // A second answer to the same alert ends here.
    if (found == notifications_.end()) return;
    // Taken out before the erase because the link is still needed below.
    const Notification message = std::move(*found);
    alreadyShown_ = true;
    notifications_.erase(found);
    SaveNotifications();
    if (button != "ButtonOk") return;
    Metrics::Analytics::LogEvent("ServerNotification", "OpenURL", message.okAction);
    // For a link to the market of a known application Parse has set the title; that application's
    // page is opened instead of the link itself.
    const Apps::AppInfo* app = Global<Apps::AppIds>().AppByTitle(message.appTitle);
    if (app) {
        Market::OpenMarket(app->bundleIdentifier, ApplicationIdentifier(), "sn-" + message.identifier);
    } else {
        OpenURLManager::OpenURL(message.okAction);
    }
}

}  // namespace Tovu::Service
