#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "common/services/server/DownloadFile.h"
#include "engine/base/Ref.h"

namespace Tovu::Service {

// Messages that the maker publishes as files on its server. Each waits until the person has come to a certain place so
// many times, shows once, and never again:
//
//   center.TryShowAlert("launch", [this](const ServerNotificationCenter::Alert& alert) { Show(alert); });
class ServerNotificationCenter : public Engine::Referable {
public:
    // Without an address only the messages of earlier runs count.
    ServerNotificationCenter(std::string applicationIdentifier, std::string serverUrl);

    struct Alert {
        std::string identifier;  // of the place
        std::string title;
        std::string text;
        std::string okTitle;
        std::string cancelTitle;
        std::function<void(const std::string& button)> answer;  // "ButtonOk", or any other
    };
    // Counts a visit of the place. At most one message is shown, and after an answer none in this run.
    bool TryShowAlert(const std::string& place, const std::function<void(const Alert&)>& handler);

private:
    struct ClientAction {
        std::string name;
        int currentAttemptCount = 0;
        int attemptCount = 0;
    };
    struct Notification {
        std::string identifier;
        std::string okTitle;
        std::string okAction;
        std::string cancelTitle;
        std::string appTitle;  // of the application that the link promotes
        std::string title;
        std::string text;
        std::vector<ClientAction> actions;
    };
    using DownloadStatus = Network::DownloadFile::DownloadStatus;

    void Request();
    void TakeList(const std::string& path);
    void TakeMessage(const std::string& path);
    // Reads a server's file and one of the stored ones; nothing for a message that is not to be shown.
    std::optional<Notification> Parse(const Json& json) const;
    void LoadNotifications();
    void SaveNotifications() const;
    void Answer(const std::string& identifier, const std::string& button);
    bool IsKnown(const std::string& identifier) const;

    std::string applicationIdentifier_;
    std::string serverUrl_;
    std::vector<std::string> alreadySeen_;
    std::vector<Notification> notifications_;
    bool alreadyShown_ = false;
};

}  // namespace Tovu::Service
