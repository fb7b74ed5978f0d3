/*
 * Turns the server's rules into one waterfall per place and decides whether a place may show now.
 * CreateAdCenter starts it: LoadInfos reads the rules into adInfos_, RequestInterstitial builds
 * and loads a waterfall for each id there, and closing an advertisement loads the next. CanShowAd
 * asks the rules while Show does not, so a caller asks the first before the second. adInProgress_
 * and hasNewRules_ put off new rules until the open advertisement has closed. Ads are kept by unit
 * ID in adUnitToAd_ and outlive the waterfalls that use them.
 */
#include "common/content/promotion/InterstitialsController.h"

#include <algorithm>
#include <array>
#include <stdexcept>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/basics/JsonFields.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/startup/ApplicationQuit.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/files/Preferences.h"

namespace Tovu::Service::Ads {
namespace {

using Engine::Global;
using JsonFields::Member;
using Metrics::Analytics;

constexpr const char* kMediumSession = "MediumSession";  // in seconds
constexpr std::array kTypes{"SEARCH", "ENGINE", "SOCIAL", "PHONE"};

float MediumSession() {
    return Global<Engine::Preferences>().GetFloat(kMediumSession, 60);
}

// One network crashes on later systems.
bool IsBarred(const std::string& name) {
    return Global<Engine::DeviceServices>().facts.apiLevel > 25 && InCapitals(name).find("CHARTBOOST") != name.npos;
}

}  // namespace

InterstitialsController::~InterstitialsController() {
    if (!adCenter_) return;
    SaveSessionLength();
    Engine::Log::Info("Ads: Destroy controller");
}

void InterstitialsController::CreateAdCenter() {
    adCenter_ = std::make_unique<AdCenter>(MediumSession());
    rulesUpdated_ = adCenter_->OnRulesUpdated.Subscribe([this] { LoadInfos(); });
    // The answer is only ever lowered, so a refusal from another listener stands.
    quit_ = Global<ApplicationQuit>().CanQuit.Subscribe([this](bool& canQuit) { canQuit &= CanBeDestroyed(); });
    LoadInfos();
}

// The last sessions count more than older ones.
void InterstitialsController::SaveSessionLength() const {
    const double session = Global<Engine::Clock>().RealTime();
    // With 60 s stored and a session of 120 s this gives (5 * 60 + 120) / 6 = 70 s.
    Global<Engine::Preferences>().SetFloat(kMediumSession, static_cast<float>((5 * MediumSession() + session) / 6));
}

std::optional<InterstitialsController::AdUnit> InterstitialsController::ParseUnit(const std::string& adId,
                                                                                  const Json& node) {
    const std::string type = JsonFields::Text(node, "type");
    const auto known = std::ranges::find(kTypes, InCapitals(type));
    AdUnit unit{.ID = JsonFields::Text(node, "value"),
                .Name = JsonFields::Text(node, "unitID"),
                .UsePanel = Member(node, "usePanel") == Json(true)};
    if (type.empty()) {
        Engine::Log::Error(adId + ": ad unit has no type");
    } else if (known == kTypes.end()) {
        Engine::Log::Error("Unknown ad type: " + type);
    } else if (unit.ID.empty()) {
        Engine::Log::Error(adId + ": ad unit has no id");
    } else if (IsBarred(unit.Name)) {
        Engine::Log::Warning("ADS: Skipping chartboost adUnit");
    } else {
        // The place in kTypes is the enum's value, so both lists must keep the same order: "phone"
        // is found at 3, which is Types::Phone.
        unit.Type = static_cast<AdUnit::Types>(known - kTypes.begin());
        return unit;
    }
    return std::nullopt;
}

// New rules wait while an advertisement shows: somebody has to hear that it closes.
void InterstitialsController::LoadInfos() {
    hasNewRules_ = adInProgress_;
    if (hasNewRules_ || !adCenter_->Rules().is_array()) return;
    AdInfos infos;
    std::string error;
    for (const auto& rule : adCenter_->Rules()) {
        const std::string id = JsonFields::Text(rule, "adID");
        const auto& units = Member(rule, "adUnits");
        if (id.empty()) {
            error = "No Ad ID";
            Engine::Log::Error("No Ad ID set");
        } else if (!units.is_array()) {
            Engine::Log::Error("Ad " + id + " has no adUnits tag");
        } else if (infos.contains(id)) {
            error = "Exception: adID comes twice: " + id;
            Engine::Log::Error(error);
            break;
        } else {
            // The id is entered even when none of its units can be used; its waterfall is then
            // empty and never counts as loaded.
            AdInfo& info = infos[id];
            for (const auto& node : units) {
                if (auto unit = ParseUnit(id, node)) info.push_back(*std::move(unit));
            }
        }
    }
    if (!error.empty() || infos.empty()) Analytics::LogEvent("Ad", "Error", error.empty() ? "No infos" : error);
    // News is an id not known before, or a unit list that differs in type, ID or order. Without
    // news the waterfalls and what they have loaded stay untouched.
    const bool hasNews = std::ranges::any_of(infos, [&](const auto& info) {
        const auto known = adInfos_.find(info.first);
        return known == adInfos_.end() || known->second != info.second;
    });
    if (!hasNews) return Engine::Log::Info("Ads: Interstital controller [Same AdInfos were found]");
    // The new infos must be in place first, because CreateWaterfall reads the units from adInfos_.
    // Ads of unchanged IDs come back from adUnitToAd_, with what they have loaded.
    adInfos_ = std::move(infos);
    interstitials_.clear();
    for (const auto& [id, info] : adInfos_) RequestInterstitial(id);
}

void InterstitialsController::RequestInterstitial(const std::string& adId) {
    auto& waterfall = interstitials_[adId];
    if (!waterfall) waterfall = CreateWaterfall(adId);
    // A copy of the pointer keeps the waterfall alive if a handler called during the loading
    // replaces or clears the map entry.
    const auto held = waterfall;
    held->Refresh();
    held->LoadAd();
}

std::shared_ptr<InterstitialWaterfall> InterstitialsController::CreateWaterfall(const std::string& adId) {
    std::vector<AdPtr> ads;
    for (const AdUnit& unit : adInfos_[adId]) {
        if (AdPtr ad = GetOrCreateAd(unit)) ads.push_back(std::move(ad));
    }
    auto waterfall = std::make_shared<InterstitialWaterfall>(ads);
    // A listener may destroy the controller, so self is tested anew after each call out. Listeners
    // still see AdInProgress as false here.
    waterfall->OnAdOpening.Add([self = Engine::Ref(this)] {
        if (self) self->OnAdOpening();
        if (self) self->adInProgress_ = true;
    });
    waterfall->OnAdClosed.Add([self = Engine::Ref(this), adId] {
        if (self) self->OnAdClosed();
        if (!self) return;
        // Cleared before LoadInfos, which would otherwise put the rules off again. The spent ad is
        // asked for anew first; if rules have been waiting, LoadInfos may then rebuild the
        // waterfalls.
        self->adInProgress_ = false;
        self->RequestInterstitial(adId);
        if (self && self->hasNewRules_) self->LoadInfos();
    });
    waterfall->OnShowAd.Add([self = Engine::Ref(this), adId](const std::string& unitId) {
        if (self) self->ReportShown(adId, unitId);
    });
    waterfall->OnAdFailedToLoad.Add([](const std::string&) { Analytics::LogEvent("Ad", "FailedToLoad"); });
    return waterfall;
}

InterstitialsController::AdPtr InterstitialsController::GetOrCreateAd(const AdUnit& unit) {
    // The key is the unit ID alone, so places that name the same unit share one ad. A null stays
    // in the map and is tried again on the next call.
    AdPtr& ad = adUnitToAd_[unit.ID];
    if (!ad && settings_.CreateAd) ad = settings_.CreateAd(unit.Type, unit.ID);
    if (!ad) {
        const std::string type = kTypes[static_cast<std::size_t>(unit.Type)];
        Engine::Log::Warning("InterstitialsController.GetOrCreateAd: there is no network " + type);
        Analytics::LogEvent("AdsWaterfall", "Error", "Unsupported ad type: " + type);
    }
    return ad;
}

void InterstitialsController::ReportShown(const std::string& adId, const std::string& unitId) const {
    const auto info = adInfos_.find(adId);
    if (info == adInfos_.end()) return;
    const auto unit = std::ranges::find(info->second, unitId, &AdUnit::ID);
    if (unit == info->second.end()) return;
    // The place within the rule's list is sent as the value: 0 for the first choice, 2 when the
    // third had to step in.
    const auto index = unit - info->second.begin();
    Engine::Log::Info("AdsWaterfall " + unit->Name + " " + std::to_string(index));
    Analytics::LogEventWithValue("AdsWaterfall", "Show", unit->Name, index);
}

bool InterstitialsController::CanShowAd(const std::string& adId) {
    if (!AdSupported() || !adInfos_.contains(adId)) return false;
    const auto refuse = [&](const char* reason) {
        Analytics::LogEvent("Ad", reason, adId);
        return false;
    };
    Analytics::LogEvent("Ad", "Try", adId);
    if (adCenter_->ShouldDelayAd(adId)) return refuse("Delay");
    if (adCenter_->ShouldIgnoreAd(adId)) return refuse("Ignore");
    if (interstitials_[adId]->IsLoaded()) return true;
    refuse("NotLoaded");
    // This attempt is lost, but loading begins so that a later one can succeed.
    RequestInterstitial(adId);
    return false;
}

void InterstitialsController::TryToShowInterstitial(const std::string& adId) {
    if (adInfos_.contains(adId)) Show(adId, "", false);
}

bool InterstitialsController::ShowInterstitialForced(const std::string& adId, const std::string& adUnit,
                                                     bool immediately) {
    return adInfos_.contains(adId) && Show(adId, adUnit, immediately);
}

bool InterstitialsController::Show(const std::string& adId, const std::string& adUnit, bool immediately) {
    Analytics::LogEvent("Ad", "Show", adId);
    const AdInfo& info = adInfos_[adId];
    // Held by a copy, since showing may lead through the close handler to LoadInfos, which clears
    // the map.
    const auto waterfall = interstitials_[adId];
    if (!adUnit.empty() && std::ranges::find(info, adUnit, &AdUnit::ID) == info.end()) {
        Engine::Log::Error("InterstitialsController: unknown ad info or ad unit passed!");
        return false;
    }
    if (!immediately && settings_.Caller) {
        settings_.Caller->StartRoutine(ShowAdRoutine(waterfall, settings_));
        return true;
    }
    // With nothing loaded this is empty; ParseUnit admits no empty ID, so no unit is found, no
    // panel opens and ShowUnit answers false.
    const std::string loaded = waterfall->AdUnit();
    const auto unit = std::ranges::find(info, loaded, &AdUnit::ID);
    if (!immediately && settings_.OpenAdPanel && unit != info.end() && unit->UsePanel) {
        settings_.OpenAdPanel(*this, adId, loaded);
        return true;
    }
    return waterfall->ShowUnit(adUnit);
}

// Both parameters are taken by value, because the routine goes on over many frames and must not
// depend on the controller or its map.
Engine::Routine InterstitialsController::ShowAdRoutine(std::shared_ptr<InterstitialWaterfall> waterfall,
                                                       Settings settings) {
    if (settings.OnBeforeAdShow) settings.OnBeforeAdShow();
    co_await Engine::Seconds{settings.TimeoutBeforeAd};
    bool isClosed = false;
    // Subscribed before the show, so that a close reported during ShowUnit is not missed. If
    // nothing shows there is no wait, and OnAfterAdShow still follows OnBeforeAdShow.
    const auto closed = waterfall->OnAdClosed.Subscribe([&] { isClosed = true; });
    if (waterfall->ShowUnit("")) co_await Engine::Until([&] { return isClosed; });
    if (settings.OnAfterAdShow) settings.OnAfterAdShow();
    co_await Engine::Seconds{settings.TimeoutAfterAd};
}

std::string InterstitialsController::LoadedAdUnit(const std::string& adId) const {
    const auto found = interstitials_.find(adId);
    return found == interstitials_.end() ? "" : found->second->AdUnit();
}

bool InterstitialsController::CanBeDestroyed() const {
    return std::ranges::none_of(interstitials_, [](const auto& entry) { return entry.second->IsPerforming(); });
}

}  // namespace Tovu::Service::Ads
