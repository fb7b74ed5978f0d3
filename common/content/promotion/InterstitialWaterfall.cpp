/*
 * Makes one advertisement out of a list of them: loading goes to the members that need it, and a
 * show goes to the first loaded one that fits. Events of the members pass through as the
 * waterfall's own. A member that was shown or has failed is marked spent, and LoadAd leaves it out
 * until Refresh has cleared the mark, so a reload needs Refresh first and LoadAd after it.
 */
#include "common/content/promotion/InterstitialWaterfall.h"

#include <algorithm>

#include "common/foundation/basics/ClassName.h"
#include "engine/base/Log.h"

namespace Tovu::Service::Ads {

InterstitialWaterfall::InterstitialWaterfall(const std::vector<AdPtr>& ads) {
    for (const AdPtr& ad : ads) ads_.push_back({ad});
    // The list must be complete before this loop: the failure handler keeps a reference to its
    // entry, which a later push_back could leave dangling.
    for (Entry& entry : ads_) {
        IInterstitialAd& ad = *entry.ad;
        subscriptions_.push_back(ad.OnAdLoaded.Subscribe([this] { OnAdLoaded(); }));
        subscriptions_.push_back(ad.OnAdOpening.Subscribe([this] { OnAdOpening(); }));
        subscriptions_.push_back(ad.OnAdClosed.Subscribe([this] { OnAdClosed(); }));
        subscriptions_.push_back(ad.OnAdLeavingApplication.Subscribe([this] { OnAdLeavingApplication(); }));
        subscriptions_.push_back(ad.OnAdFailedToLoad.Subscribe([this, &entry](const std::string& message) {
            entry.isSpent = true;
            OnAdFailedToLoad(message);
        }));
    }
}

void InterstitialWaterfall::Refresh() {
    for (Entry& entry : ads_) {
        if (std::exchange(entry.isSpent, false)) entry.ad->Refresh();
    }
}

void InterstitialWaterfall::LoadAd() {
    std::vector<AdPtr> missing;
    for (const Entry& entry : ads_) {
        if (!entry.isSpent && !entry.ad->IsLoaded() && !entry.ad->IsRequested()) missing.push_back(entry.ad);
    }
    Engine::Log::Info("ADS: loading " + std::to_string(missing.size()) + " ads");
    for (const AdPtr& ad : missing) ad->LoadAd();
}

bool InterstitialWaterfall::IsLoaded() const {
    return std::ranges::any_of(ads_, [](const Entry& entry) { return entry.ad->IsLoaded(); });
}

bool InterstitialWaterfall::IsPerforming() const {
    return std::ranges::any_of(ads_, [](const Entry& entry) { return entry.ad->IsPerforming(); });
}

std::string InterstitialWaterfall::AdUnit() const {
    const auto loaded = std::ranges::find_if(ads_, [](const Entry& entry) { return entry.ad->IsLoaded(); });
    return loaded == ads_.end() ? "" : loaded->ad->AdUnit();
}

bool InterstitialWaterfall::ShowUnit(const std::string& adUnit) {
    const auto chosen = std::ranges::find_if(ads_, [&](const Entry& entry) {
        return entry.ad->IsLoaded() && (adUnit.empty() || entry.ad->AdUnit() == adUnit);
    });
    if (chosen == ads_.end()) return false;
    const AdPtr ad = chosen->ad;
    const std::string unit = ad->AdUnit();
    Engine::Log::Info("ADS: Ad " + ClassName(typeid(*ad)) + " " + unit + " showing.");
    // Marked before Show, so that a close handler that runs inside Show already finds the entry
    // spent and its Refresh renews it.
    chosen->isSpent = true;
    ad->Show();
    OnShowAd(unit);
    return true;
}

}  // namespace Tovu::Service::Ads
