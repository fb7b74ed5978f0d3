#pragma once

#include "common/content/promotion/AdLoader.h"

namespace Tovu::Service::AdCore {

// Shows the maker's own advertisements where and when the server allows it:
//
//   AdCoreCenter ads(states, interfaceProvider);
//   ads.TryToShowAd("after-search");
//
// States and interface must outlive it. Its owner tells it when the application pauses and comes back.
class AdCoreCenter : public Engine::Referable {
public:
    AdCoreCenter(IStatesProvider& states, IInterfaceProvider& interfaceProvider);

    // Whether one shows now.
    bool TryToShowAd(const std::string& adUnitId);
    // Null for none.
    AdPtr Ad(const std::string& adUnitId) const;
    bool HasExpiredAds() const;
    void ApplicationPaused(bool paused);

private:
    void OnAdUnitsUpdated(const std::optional<AdUnits>& adUnits);
    bool NeedToDelay(const std::string& adUnitId, const BaseAd& ad);
    void StartAd(const std::string& adUnitId, const BaseAd& ad);
    void FinishAd(const std::string& adUnitId, const BaseAd& ad, const AdAction* action);

    IInterfaceProvider& interfaceProvider_;
    AdLoader loader_;
    AdUnits adUnits_;
    std::optional<Engine::Clock::TimePoint> pauseTime_;
    std::map<std::string, int> refusals_;  // by the rule of attempts, for each unit
    Engine::Subscription adUnitsUpdated_;
};

}  // namespace Tovu::Service::AdCore
