#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "common/content/promotion/AdCenter.h"
#include "common/content/promotion/InterstitialWaterfall.h"
#include "common/foundation/basics/Json.h"
#include "engine/scene/Component.h"

namespace Tovu::Service::Ads {

// Full-screen advertisements of outside networks: loads them, and shows them where and when the rules of the server
// allow it. Quenvar itself has no such network, so that nothing ever shows; whoever brings one fills in CreateAd.
//
//   InterstitialsController ads({.CreateAd = ...});
//   ads.CreateAdCenter();
//   if (ads.CanShowAd("after-search")) ads.TryToShowInterstitial("after-search");
class InterstitialsController : public Engine::Referable {
public:
    struct AdUnit {
        // A search engine's, a game engine's, a social network's, a phone maker's.
        enum class Types { Search, Engine, Social, Phone };

        Types Type = Types::Search;
        std::string ID;         // the network's name for the place
        std::string Name;       // for the statistics
        bool UsePanel = false;  // a panel asks first

        friend bool operator==(const AdUnit& a, const AdUnit& b) { return a.Type == b.Type && a.ID == b.ID; }
    };
    using AdPtr = InterstitialWaterfall::AdPtr;

    struct Settings {
        // Of a network that is there; null for others.
        std::function<AdPtr(AdUnit::Types type, const std::string& id)> CreateAd;
        std::function<void()> OnBeforeAdShow;
        std::function<void()> OnAfterAdShow;
        float TimeoutBeforeAd = 1;  // in seconds
        float TimeoutAfterAd = 0;
        // With it, these calls and pauses surround each advertisement.
        Engine::Ref<Engine::Component> Caller;
        std::function<void(InterstitialsController& controller, const std::string& adId, const std::string& adUnit)>
            OpenAdPanel;
    };
    InterstitialsController() = default;
    explicit InterstitialsController(Settings settings) : settings_(std::move(settings)) {}
    ~InterstitialsController();

    // Begins to load.
    void CreateAdCenter();

    bool AdSupported() const { return static_cast<bool>(settings_.CreateAd); }
    // Each call is an attempt, by which the rules count.
    bool CanShowAd(const std::string& adId);
    void TryToShowInterstitial(const std::string& adId);
    // Of one unit, or of any for an empty one. False when there is nothing to show.
    bool ShowInterstitialForced(const std::string& adId, const std::string& adUnit, bool immediately);
    // The unit that would show; empty for none.
    std::string LoadedAdUnit(const std::string& adId) const;

    Engine::Event<> OnAdOpening;
    Engine::Event<> OnAdClosed;
    bool AdInProgress() const { return adInProgress_; }
    // While one shows, the application must not end.
    bool CanBeDestroyed() const;

private:
    using AdInfo = std::vector<AdUnit>;
    using AdInfos = std::map<std::string, AdInfo>;

    void LoadInfos();
    static std::optional<AdUnit> ParseUnit(const std::string& adId, const Json& node);
    void RequestInterstitial(const std::string& adId);
    std::shared_ptr<InterstitialWaterfall> CreateWaterfall(const std::string& adId);
    AdPtr GetOrCreateAd(const AdUnit& unit);
    void ReportShown(const std::string& adId, const std::string& unitId) const;
    bool Show(const std::string& adId, const std::string& adUnit, bool immediately);
    static Engine::Routine ShowAdRoutine(std::shared_ptr<InterstitialWaterfall> waterfall, Settings settings);
    void SaveSessionLength() const;

    Settings settings_;
    std::unique_ptr<AdCenter> adCenter_;
    AdInfos adInfos_;
    std::map<std::string, std::shared_ptr<InterstitialWaterfall>> interstitials_;
    std::map<std::string, AdPtr> adUnitToAd_;
    bool adInProgress_ = false;
    bool hasNewRules_ = false;
    Engine::Subscription rulesUpdated_;
    Engine::Subscription quit_;
};

}  // namespace Tovu::Service::Ads
