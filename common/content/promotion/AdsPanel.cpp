/*
 * Runs a panel that counts down and closes itself unless its button is pressed first. Opening
 * resets the state and takes the time from the remote configuration; each update lowers it and
 * rewrites the caption. A press stops the countdown and asks the controller for the advertisement,
 * and the panel then closes when that has closed or couldn't be shown. Both ways end in DidClose,
 * which tells the owner. The template at the end builds the shade, the box, the button and the
 * caption.
 */
#include "common/content/promotion/AdsPanel.h"

#include <algorithm>

#include "common/foundation/basics/Extensions.h"
#include "common/foundation/metrics/Analytics.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "common/services/updates/RemoteConfig.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Metrics::Analytics;

// Whatever the server said last holds for all panels.
struct ShowTime {
    // Holds until the server has given a number above zero.
    float seconds = 30;
};

float UpdateShowTime() {
    Engine::Log::Info("AdsPanel.UpdateParameters");
    auto* options = Service::RemoteConfig::Instance();
    const int seconds = options ? options->GetValue<int>("ads_panel_show_time") : 0;
    float& time = Global<ShowTime>().seconds;
    // Zero stands for no value and leaves the last one in force: after 15 and then 0, panels still
    // open for 15 seconds.
    if (seconds > 0) time = static_cast<float>(seconds);
    return time;
}

std::string Rounded(float seconds) {
    // Halves go to the even neighbour: 2.5 gives "2" and 3.5 gives "4".
    return std::to_string(static_cast<int>(Engine::RoundHalfToEven(seconds)));
}

}  // namespace

void AdsPanel::OnCreate() {
    Engine::Log::Info("AdsPanel.Start");
    Panel::OnCreate();
    if (showAdButton) showAdButton->OnButtonClick.Add([this](Button&) { OnShowAdButtonPressed(); });
}

void AdsPanel::WillOpen() {
    Engine::Log::Info("AdsPanel.WillOpen");
    Panel::WillOpen();
    // The same panel may open again, so the press, the time and the button hidden by that press
    // are all set back.
    isPressed_ = false;
    timeRemaining_ = UpdateShowTime();
    if (showAdButton) showAdButton->Object().SetActive(true);
}

void AdsPanel::OnUpdate() {
    Panel::OnUpdate();
    // After a press the advertisement decides when to close. A time of zero means that the
    // countdown has already closed the panel, so it doesn't close twice.
    if (isPressed_ || timeRemaining_ <= 0) return;
    // Stops at zero: with 0.01 seconds left and a frame of 0.016, the caption shows 0 and the
    // panel closes in this same update.
    timeRemaining_ = std::max(timeRemaining_ - Global<Engine::Clock>().FrameTime(), 0.0f);
    if (caption) {
        const std::string text = Localization::Common("COMMON_SHOW_AD_TIMEOUT");
        caption->SetText(Replace(text, "%S", Rounded(timeRemaining_)));
    }
    if (timeRemaining_ > 0) return;
    Close();
    Analytics::LogEvent("AdsPanel", "Close", "Auto");
}

void AdsPanel::OnShowAdButtonPressed() {
    if (!interstitialsController || isPressed_) return;
    // Set before anything else happens, so that a second press does nothing and OnUpdate no longer
    // overwrites the caption.
    isPressed_ = true;
    showAdButton->Object().SetActive(false);
    if (caption) caption->SetText(Localization::Common("COMMON_AD_OPENING"));
    Analytics::LogEvent("AdsPanel", "ShowAd", Rounded(timeRemaining_));
    Engine::Log::Info("AdsPanel: ad unit " + adUnit + " passed");
    // Subscribed before the advertisement is asked for, so that its closing can't be missed. The
    // handler cancels itself because one closing is enough.
    adClosed_ = interstitialsController->OnAdClosed.Subscribe([this] {
        adClosed_.Cancel();
        Close();
    });
    // Without an advertisement nobody would ever say that it has closed.
    if (!interstitialsController->ShowInterstitialForced(adId, adUnit, true)) Close();
}

void AdsPanel::DidClose() {
    // Needed when the advertisement couldn't be shown: a subscription left over would react to the
    // closing of a later one.
    adClosed_.Cancel();
    if (dontShowAds) dontShowAds();
    Panel::DidClose();
}

Engine::Template MakeAdsPanel() {
    return [](Engine::SceneObject& object) {
        constexpr Vector2 kBox{300, 140};
        constexpr float kMargin = 20;
        auto& panel = object.Add<AdsPanel>();
        panel.anchor = {Anchor::BothSides, Anchor::BothSides};
        panel.SetMouseControl(true);  // what lies below is out of reach
        object.Instantiate(MakeBox({.radius = 0, .colorTag = "Shade"}), "Shade");

        Engine::SceneObject& box = object.AddChild("Box");
        box.Add<Control>().designSize = kBox;
        box.Instantiate(MakeShadow(kAlertShadow), "Shadow");
        box.Instantiate(MakeBox({.radius = 20}), "Ground");

        Engine::SceneObject& button = box.Instantiate(MakeButton({.text = Localization::Common("COMMON_SHOW_AD"),
                                                                  .look = ButtonLook::Accent,
                                                                  .width = kBox.x - 2 * kMargin}),
                                                      "ShowAdButton");
        panel.showAdButton = button.Get<Button>();
        panel.showAdButton->anchor[1] = Anchor::MinSide;
        panel.showAdButton->borderMin.y = kMargin;

        Engine::SceneObject& text = box.AddChild("Caption");
        auto& area = text.Add<Control>();
        area.anchor = {Anchor::BothSides, Anchor::MaxSide};
        // The caption gets the height above the button, so the button must exist first. If that is
        // 40 high, 140 - 20 - 40 leaves 80.
        area.designSize.y = kBox.y - kMargin - panel.showAdButton->designSize.y;
        panel.caption =
            text.Instantiate(
                    MakeText({.alignment = SpriteText::HorizontalAlignment::Center, .left = kMargin, .right = kMargin}),
                    "Text")
                .Get<SpriteText>();
        // Translations may be too long for one line between the margins.
        panel.caption->multiline = true;
    };
}

}  // namespace Tovu::Interface
