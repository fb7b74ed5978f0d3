/*
 * Keeps the advertisements that the loader last received, by unit, and decides whether one may be
 * shown now. An attempt passes the check for expiry, the rules of delay and the check for
 * readiness before the interface gets the advertisement. A successful show is reported to the
 * server and to analytics, and so is its end, which may also open a link. Units are asked for
 * again when one has expired or after a long pause.
 */
#include "common/content/promotion/AdCoreCenter.h"

#include <algorithm>

#include "common/foundation/metrics/AnalyticsFilters.h"
#include "common/foundation/metrics/AppAnalytics.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "common/services/links/AppIds.h"
#include "common/services/links/OpenURLManager.h"

namespace Tovu::Service::AdCore {
namespace {

using Engine::Global;
using Metrics::Analytics;

constexpr std::chrono::minutes kLongPause{10};

}  // namespace

AdCoreCenter::AdCoreCenter(IStatesProvider& states, IInterfaceProvider& interfaceProvider)
    : interfaceProvider_(interfaceProvider), loader_(states, interfaceProvider.SupportedAdTypes()) {
    // Subscribed before the first request below, so that its answer can't be missed. The
    // subscription is the last member and therefore goes first, while the loader still exists.
    adUnitsUpdated_ = loader_.AdUnitsUpdated.Subscribe([this](const auto& adUnits) { OnAdUnitsUpdated(adUnits); });
    if (auto* analytics = Analytics::Instance()) analytics->AddFilter(&Metrics::AdCoreFilter);
    loader_.FillAdUnits();
}

void AdCoreCenter::OnAdUnitsUpdated(const std::optional<AdUnits>& adUnits) {
    // An answer without a list empties the units. Refusals counted so far are kept, as they belong
    // to the unit and not to the advertisement.
    adUnits_ = adUnits.value_or(AdUnits());
    for (const auto& [id, ad] : adUnits_) {
        if (ad) ad->Prepare(interfaceProvider_);
    }
}

AdPtr AdCoreCenter::Ad(const std::string& adUnitId) const {
    const auto found = adUnits_.find(adUnitId);
    return found == adUnits_.end() ? nullptr : found->second;
}

bool AdCoreCenter::HasExpiredAds() const {
    return std::ranges::any_of(adUnits_, [](const auto& unit) { return unit.second && unit.second->IsExpired(); });
}

bool AdCoreCenter::TryToShowAd(const std::string& adUnitId) {
    if (HasExpiredAds()) {
        // One expired advertisement in any unit is enough to ask for all of them anew; this
        // attempt shows nothing.
        loader_.FillAdUnits();
        return false;
    }
    // This copy of the pointer keeps the advertisement alive for StartAd, even if the units are
    // replaced meanwhile.
    const AdPtr ad = Ad(adUnitId);
    // The rules come first: they count attempts with an advertisement that is not ready yet.
    if (!ad || NeedToDelay(adUnitId, *ad) || !ad->IsReady()) return false;
    // The advertisement may close after this object has gone, hence the check of the reference.
    const auto finish = [self = Engine::Ref(this), adUnitId](const AdPtr& shown, const AdAction* action) {
        if (self) self->FinishAd(adUnitId, *shown, action);
    };
    if (!interfaceProvider_.ShowAd(ad, finish)) return false;
    StartAd(adUnitId, *ad);
    return true;
}

bool AdCoreCenter::NeedToDelay(const std::string& adUnitId, const BaseAd& ad) {
    auto* analytics = Initializer::ServiceInitializer::Instance<Metrics::AppAnalytics>();
    // Without analytics neither time nor launches are known, so nothing is shown. Attempts refused
    // here or by the launches don't count as refusals.
    if (!analytics || analytics->TimeSinceStartup() < static_cast<float>(ad.SessionStartDelay)) return true;
    if (analytics->LaunchesAfterInstall() < ad.InitialSessionsCountDelay) return true;
    // With a delay of 2, the first two attempts are refused and the third passes. The count then
    // stays at 2, so later attempts pass as well.
    int& refusals = refusals_[adUnitId];
    if (refusals >= ad.TriggerCountDelay) return false;
    ++refusals;
    return true;
}

void AdCoreCenter::StartAd(const std::string& adUnitId, const BaseAd& ad) {
    loader_.StartAdImpression(ad);
    Analytics::LogEvent("AdCoreStartImpression", ad.CampaignId + ":" + ad.AdId, adUnitId);
}

void AdCoreCenter::FinishAd(const std::string& adUnitId, const BaseAd& ad, const AdAction* action) {
    loader_.FinishAdImpression(ad, action);
    Analytics::LogEvent("AdCoreFinishImpression", ad.CampaignId + ":" + ad.AdId,
                        adUnitId + ":" + (action ? action->Id : "back"));
    // The back key and buttons without a target end here.
    if (action && !action->TargetURL.empty()) {
        OpenURLManager::OpenURL(Global<Apps::AppIds>().ReplaceSelfScheme(action->TargetURL));
    }
}

// Only a return after a noted pause of more than ten minutes asks for the units again; exactly ten
// is not enough.
void AdCoreCenter::ApplicationPaused(bool paused) {
    const auto now = Global<Engine::Clock>().Utc();
    if (paused) {
        pauseTime_ = now;
    } else if (pauseTime_ && now - *pauseTime_ > kLongPause) {
        loader_.FillAdUnits();
    }
}

}  // namespace Tovu::Service::AdCore
