/*
 * Links from the launch, the service kits or a direct call all pass through OnOpenedByURL, which
 * queues them by way of the Dispatcher. OnUpdate then offers the queue to the subscribers and puts
 * aside what nobody took, for those who subscribe later. The remaining functions keep no state:
 * they open links and settings through the system, or take the text of a link apart.
 */
#include "common/services/links/OpenURLManager.h"

#include <algorithm>

#include "common/foundation/metrics/FirebaseInitializer.h"
#include "common/foundation/startup/Dispatcher.h"
#include "common/services/links/AppIds.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceServices.h"
#include "engine/device/ServiceKits.h"
#include "engine/device/SystemActions.h"

namespace Tovu {
namespace {

using Engine::Global;
using Initializer::FirebaseInitializer;

Engine::SystemActions& System() {
    return Global<Engine::DeviceServices>().system;
}

bool IsLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
bool IsWord(char c) {
    return IsLetter(c) || (c >= '0' && c <= '9') || c == '_';
}

template <class Test>
std::string TakeWhile(std::string_view text, Test test) {
    return std::string(text.begin(), std::ranges::find_if_not(text, test));
}

// Sign-ins come back as links, with keys that belong in no log.
std::string ForLog(const std::string& link) {
    // The cut drops the fragment. "token=" is looked for anywhere, so longer names that end in it
    // match too: "x?access_token=abc&b=1" becomes "x?access_token=...&b=1".
    std::string text = link.substr(0, link.find('#'));
    for (std::size_t at = text.find("token="); at != text.npos; at = text.find("token=", at + 6)) {
        const std::size_t value = at + 6;
        text.replace(value, std::min(text.find('&', value), text.size()) - value, "...");
    }
    return text;
}

// "settings/units" in "settings" and "units"; nothing when a word of letters is not followed by a slash or the end.
std::optional<std::pair<std::string, std::string>> Command(std::string_view text) {
    std::string command = TakeWhile(text, IsLetter);
    text.remove_prefix(command.size());
    // "settings?x=1" and "news5/a" give nothing, since neither '?' nor '5' is a slash. After the
    // slash the text is kept whole, with further slashes and a query.
    if (command.empty() || (!text.empty() && text.front() != '/')) return std::nullopt;
    return std::pair(std::move(command), std::string(text.empty() ? text : text.substr(1)));
}

}  // namespace

void OpenURLManager::OnCreate() {
    Dispatcher::Instance();
    CheckLaunchLink();
    const auto listen = [this] {
        subscriptions_.push_back(Global<Engine::DeviceServices>().kits.LinkReceived.Subscribe(
            [](const std::string& link) { OnOpenedByURL(link); }));
    };
    auto* kits = FirebaseInitializer::Instance();
    if (!kits) return;
    // Listening is put off until the dependencies are resolved. Without the initializer, links
    // come only from the launch and from direct calls.
    if (kits->IsDependenciesResolved()) return listen();
    subscriptions_.push_back(kits->DependenciesResolved.Subscribe(listen));
}

void OpenURLManager::OnPause(bool paused) {
    if (!paused) CheckLaunchLink();
}

// It is read once, however often the application comes back.
void OpenURLManager::CheckLaunchLink() {
    const std::string link = System().LaunchLink();
    if (link.empty()) return;
    // Cleared before it is passed on, so that the next return from a pause finds it empty and does
    // not bring the same link again.
    System().ClearLaunchLink();
    OnOpenedByURL(link);
}

void OpenURLManager::OnOpenedByURL(const std::string& link) {
    if (link.empty()) return;
    Engine::Log::Info("OnOpenedByURL: " + ForLog(link));
    // The list is changed in the dispatched call and not here, because the caller may be on
    // another thread. The manager is looked up when that call runs, as it may be gone by then.
    Dispatcher::Add([link] {
        if (auto* manager = Instance()) manager->arrived_.push_back(link);
    });
}

Engine::Subscription OpenURLManager::OpenedByURL(Handler handler) {
    // The flag is shared with the returned subscription, and OnUpdate drops the entry once it
    // reads false. Even when links are waiting, the handler is not called from here but in a later
    // update.
    const auto isAlive = std::make_shared<bool>(true);
    subscribers_.push_back({isAlive, std::move(handler)});
    return Engine::Subscription(isAlive);
}

bool OpenURLManager::Offer(const Subscriber& subscriber, const std::string& link) {
    bool isTaken = false;
    // The flag is read again for each link, since a handler called earlier in the same round may
    // have ended this subscription.
    if (*subscriber.isAlive) Engine::Log::Guard("OpenURLManager", [&] { isTaken = subscriber.handler(link); });
    return isTaken;
}

void OpenURLManager::OnUpdate() {
    std::erase_if(subscribers_, [](const Subscriber& subscriber) { return !*subscriber.isAlive; });
    if (subscribers_.empty()) return;
    // Whoever is called may subscribe and bring new links, so both lists are walked as they are now.
    std::vector<Subscriber> all = subscribers_;
    // Cleared in the member list and not in the copy: the copy still tells who is new in this
    // round, and whoever subscribes during it stays new for the next one.
    for (Subscriber& subscriber : subscribers_) subscriber.isNew = false;
    for (const Subscriber& subscriber : all) {
        if (subscriber.isNew) {
            // A waiting link is gone once one new subscriber takes it, whereas an arrived link is
            // offered to everybody, taken or not. Waiting links come first, so that one put aside
            // below is not offered twice to a new subscriber in the same round.
            std::erase_if(waiting_, [&](const std::string& link) { return Offer(subscriber, link); });
        }
    }
    for (const std::string& link : std::exchange(arrived_, {})) {
        bool isTaken = false;
        for (const Subscriber& subscriber : all) isTaken |= Offer(subscriber, link);
        if (!isTaken && !std::ranges::count(waiting_, link)) waiting_.push_back(link);
    }
}

// --- Going out

bool OpenURLManager::CanOpenURL(const std::string& link) {
    const std::size_t end = link.find("://");
    const auto* app = end == link.npos ? nullptr : Global<Service::Apps::AppIds>().AppByURLScheme(link.substr(0, end));
    return app && app->IsInstalled();
}

void OpenURLManager::OpenURL(const std::string& link) {
    System().OpenLink(link);
}

void OpenURLManager::OpenSettings() {
    System().OpenSettings();
}

// --- Reading links

std::pair<std::string, std::string> OpenURLManager::ParseURL(const std::string& link) {
    const std::size_t scheme = link.find("://");
    if (scheme == link.npos || scheme == 0) {
        Engine::Log::Error("ParseURL: can't parse url. URL : " + ForLog(link));
        return {};
    }
    const std::string rest = link.substr(scheme + 3);
    const std::string path = rest.substr(std::min(rest.find_first_of("/?"), rest.size()));
    for (std::size_t at = path.find("app/"); at != path.npos; at = path.find("app/", at + 1)) {
        if (auto command = Command(std::string_view(path).substr(at + 4))) return *command;
    }
    if (auto command = Command(rest)) return *command;
    if (const std::size_t news = link.find("/news/"); news != link.npos) {
        const std::string id =
            TakeWhile(std::string_view(link).substr(news + 6), [](char c) { return IsWord(c) || c == '-'; });
        if (!id.empty()) return {"news", id};
    }
    return {};
}

std::pair<std::string, std::string> OpenURLManager::ExtractFromParameter(const std::string& link) {
    constexpr std::string_view kName = "from=";
    for (std::size_t at = link.find(kName); at != link.npos; at = link.find(kName, at + 1)) {
        if (at == 0 || (link[at - 1] != '?' && link[at - 1] != '&')) continue;
        const std::size_t begin = at + kName.size();
        const std::size_t end = std::min(link.find('&', begin), link.size());
        if (end == begin) continue;
        // What stands before it stays for the parameter that follows.
        const bool isLast = end == link.size();
        // "x?from=mail&b=1" becomes "x?b=1", the '?' now serving b. In "x?a=1&from=mail" nothing
        // follows, so the '&' before it goes too and "x?a=1" is left.
        return {link.substr(0, isLast ? at - 1 : at) + (isLast ? "" : link.substr(end + 1)),
                link.substr(begin, end - begin)};
    }
    return {link, ""};
}

std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string text) {
    if (const std::size_t query = text.find('?'); query != text.npos) text.erase(0, query + 1);
    std::vector<std::pair<std::string, std::string>> pairs;
    while (true) {
        const std::size_t end = std::min(text.find('&'), text.size());
        const std::string piece = text.substr(0, end);
        const std::size_t equals = std::min(piece.find('='), piece.size());
        // Exactly one '=' makes a pair: "b=" gives "b" with an empty value, and "a=b=c" gives "a"
        // with an empty value as well. An empty text still yields one pair of empty strings.
        const bool isPair = equals < piece.size() && piece.rfind('=') == equals;
        pairs.emplace_back(piece.substr(0, equals), isPair ? piece.substr(equals + 1) : "");
        if (end == text.size()) return pairs;
        text.erase(0, end + 1);
    }
}

}  // namespace Tovu
