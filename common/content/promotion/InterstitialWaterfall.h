#pragma once

#include <memory>
#include <vector>

#include "common/content/promotion/IInterstitialAd.h"

namespace Tovu::Service::Ads {

// Advertisements for one place, the most welcome first: the first one that is loaded shows.
class InterstitialWaterfall : public IInterstitialAd {
public:
    using AdPtr = std::shared_ptr<IInterstitialAd>;
    explicit InterstitialWaterfall(const std::vector<AdPtr>& ads);

    // The unit of the one that shows.
    Engine::Event<const std::string&> OnShowAd;

    // Only those that were shown or have failed.
    void Refresh() override;
    void LoadAd() override;
    bool IsLoaded() const override;
    bool IsRequested() const override { return true; }
    bool IsPerforming() const override;
    std::string AdUnit() const override;
    void Show() override { ShowUnit(""); }
    // The one of a unit, or any for an empty name; false when it is not loaded.
    bool ShowUnit(const std::string& adUnit);

private:
    struct Entry {
        AdPtr ad;
        bool isSpent = false;
    };
    std::vector<Entry> ads_;
    std::vector<Engine::Subscription> subscriptions_;
};

}  // namespace Tovu::Service::Ads
