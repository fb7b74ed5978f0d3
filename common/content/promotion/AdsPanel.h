#pragma once

#include <functional>
#include <string>

#include "common/content/promotion/InterstitialsController.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/panels/Panel.h"

namespace Tovu::Interface {

// Offers a full-screen advertisement: a button shows it, and the panel closes by itself when some seconds have passed.
// Whoever opens it says which one:
//
//   panel.interstitialsController = &controller;
//   panel.adId = "after-search";
//   panel.Open();
class AdsPanel : public Panel {
public:
    std::string adId;
    std::string adUnit;  // of the network; empty for any
    Engine::Ref<Service::Ads::InterstitialsController> interstitialsController;
    std::function<void()> dontShowAds;  // each time that the panel has closed

    // --- Of the template

    Engine::Ref<SpriteText> caption;
    Engine::Ref<Button> showAdButton;

    std::string ClassName() const override { return "AdsPanel"; }
    void OnBackButtonPressed() override {}  // it closes soon enough
    void OnCreate() override;
    void OnUpdate() override;

protected:
    void WillOpen() override;
    void DidClose() override;

private:
    void OnShowAdButtonPressed();

    float timeRemaining_ = 0;
    bool isPressed_ = false;
    Engine::Subscription adClosed_;
};

Engine::Template MakeAdsPanel();

}  // namespace Tovu::Interface
