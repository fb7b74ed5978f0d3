#pragma once

#include <string>

#include "engine/base/Event.h"

namespace Tovu::Service::Ads {

// A full-screen advertisement of an outside network. Whoever brings a network derives from it.
class IInterstitialAd {
public:
    virtual ~IInterstitialAd() = default;

    Engine::Event<> OnAdLoaded;
    Engine::Event<const std::string&> OnAdFailedToLoad;  // the network's message, perhaps empty
    Engine::Event<> OnAdOpening;
    Engine::Event<> OnAdClosed;
    Engine::Event<> OnAdLeavingApplication;

    // Gets ready for another one.
    virtual void Refresh() = 0;
    virtual void LoadAd() = 0;
    virtual bool IsLoaded() const = 0;
    virtual bool IsRequested() const = 0;
    virtual bool IsPerforming() const = 0;
    // The network's name for the place; empty for none.
    virtual std::string AdUnit() const = 0;
    virtual void Show() = 0;
};

}  // namespace Tovu::Service::Ads
