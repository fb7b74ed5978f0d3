#pragma once

#include "common/content/promotion/Ads.h"
#include "common/content/promotion/StatesProvider.h"

namespace Tovu::Service::AdCore {

// Asks the maker's server what to show where, and tells it what was shown. Asks again when the states change.
class AdLoader : public Engine::Referable {
public:
    // The states must outlive it.
    AdLoader(IStatesProvider& states, std::vector<AdType> supportedTypes);

    // After each answer; nothing when it held no list.
    Engine::Event<const std::optional<AdUnits>&> AdUnitsUpdated;
    void FillAdUnits();

    // What is to be shown next is asked for then, too.
    void StartAdImpression(const BaseAd& ad);
    // Without an action for the back key.
    void FinishAdImpression(const BaseAd& ad, const AdAction* action);

private:
    IStatesProvider& states_;
    std::vector<AdType> supportedTypes_;
    std::vector<std::string> adUnitIds_;
    Engine::Subscription statesUpdated_;
};

}  // namespace Tovu::Service::AdCore
