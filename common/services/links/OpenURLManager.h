#pragma once

#include <deque>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "common/foundation/startup/Singleton.h"

namespace Tovu {

// Receives the links that open the application or reach it while it runs, and offers each to everyone who subscribed:
//
//   token_ = OpenURLManager::Instance()->OpenedByURL([this](const std::string& link) { return Follow(link); });
//
// Subscribers say whether they took it. One that nobody took waits for later subscribers.
class OpenURLManager : public Singleton<OpenURLManager> {
public:
    using Handler = std::function<bool(const std::string& link)>;
    [[nodiscard]] Engine::Subscription OpenedByURL(Handler handler);

    // Another way for a link to arrive, from any thread.
    static void OnOpenedByURL(const std::string& link);

    // Whether an installed application of the maker opens such links.
    static bool CanOpenURL(const std::string& link);
    static void OpenURL(const std::string& link);
    static void OpenSettings();

    // What a link asks for: "settings" and "units" of "quenvar://start/app/settings/units". Both empty for nothing.
    static std::pair<std::string, std::string> ParseURL(const std::string& link);
    // Takes "from=mail" out of a link: the shorter link and "mail".
    static std::pair<std::string, std::string> ExtractFromParameter(const std::string& link);

    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;

private:
    struct Subscriber {
        std::shared_ptr<bool> isAlive;
        Handler handler;
        bool isNew = true;
    };
    static bool Offer(const Subscriber& subscriber, const std::string& link);
    void CheckLaunchLink();

    std::vector<Subscriber> subscribers_;
    std::deque<std::string> arrived_;   // not offered yet
    std::vector<std::string> waiting_;  // nobody took them, each once
    std::vector<Engine::Subscription> subscriptions_;
};

// The pairs of a query, "a=1&b=", as they are written. What is no pair has an empty value.
std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string text);

}  // namespace Tovu
