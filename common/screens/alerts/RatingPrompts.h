#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "common/interface/panels/PanelManager.h"
#include "common/screens/alerts/AlertManager.h"
#include "common/services/links/Sharing.h"
#include "common/services/updates/RateNotificationCenter.h"

namespace Tovu::Interface::Alerts {

// Asks for a rating at the places and times that the rules allow: at the start, and whenever a panel has closed. Good
// ratings go to the store, others to the mail of the support.
//
// It stands beside an AlertManager. Others may use the same moments for messages of their own (AddListener).
class RatingPrompts : public Engine::Component {
public:
    // Shows something at a place and says whether it did.
    using TryToShow = std::function<bool(const std::string& place)>;

    Engine::Ref<PanelManager> panelManager;
    // True keeps a place free of all prompts.
    std::function<bool(const std::string& place)> ignoreAlert;
    // False keeps a message of the server from showing.
    std::function<bool(const std::string& place)> shouldShowServerAlert;

    // They are asked in the order in which they came; the first one that shows something ends the search.
    [[nodiscard]] Engine::Subscription AddListener(TryToShow listener);

    bool ShowServerAlert(const std::string& place);
    bool TryShowServerAlertHandler(const std::string& place, AlertManager::Question question,
                                   AlertManager::OnAlert onAlert);
    void ShowRate();
    // The store's own prompt.
    void ShowNativeRate(const std::string& place);

    // What follows from an answer: 0 for none, otherwise 1 to 5 stars. With filtering, few stars become a mail.
    void RateResultWithValue(int rating, bool filtering = true);
    void RateResult();

    Service::RateNotificationCenter& RateCenter() { return *rateCenter_; }

    void OnStart() override;

private:
    void SendFeedback(int rating);
    void OnSharingFinished(Sharing::SharingMode mode, Sharing::SharingResult result);

    struct Question {
        const std::string& place;
        bool isAnswered = false;
    };
    Engine::Event<Question&> listeners_;
    std::unique_ptr<Service::RateNotificationCenter> rateCenter_;
    std::vector<Engine::Subscription> subscriptions_;
    bool waitsForFeedback_ = false;
};

}  // namespace Tovu::Interface::Alerts
