/*
 * Fills a page with one button for each kind of alert and shows the answer in a caption on top.
 * The buttons come from a table of names and closures; each closure asks the manager found by
 * PageAlerts to open its alert and hands over a callback that ends in `show`, which writes the
 * answer into the caption. Caption and manager are held by reference, so both must outlive the
 * buttons.
 */
#include "common/interface/display/SpriteText.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Landscape.h"
#include "gallery/interface/Pages.h"
#include "gallery/screens/PageAlerts.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr const char* kLongText =
    "The compass of this device is disturbed by something magnetic nearby. Take it out of its case, keep away from "
    "cars, railings and loudspeakers, and turn it slowly around all three axes until the accuracy is high.\n\nUntil "
    "then the sky may stand some degrees beside its true place. Times of rise and set do not depend on the compass: "
    "they are right in any case. You can also turn the sky by hand until the Sun on the screen covers the real one; "
    "the correction holds until the application ends.";

}  // namespace

void BuildAlertsPage(SceneObject& page) {
    Alerts::AlertManager& alerts = PageAlerts(page);
    auto& caption = *AddCaption(page, "No answer yet", {0, 16}).Object().Get<SpriteText>();
    const auto show = [&caption](const std::string& answer) { caption.SetText(answer); };

    const Alerts::AlertManager::Question picture{.type = "Picture",
                                                 .title = "Milky Way",
                                                 .text = "Its core stands in the south shortly after midnight.",
                                                 .okTitle = "Show",
                                                 .cancelTitle = "Later"};
    // The closures copy `show` and, where it is needed, `picture`, because these locals end with
    // this function while the buttons stay. Only the manager goes in by reference.
    const std::pair<const char*, std::function<void()>> kAlerts[] = {
        {"Message", [=, &alerts] { alerts.ShowAlertOk("Saved", "Reminder saved", "It rings at 21:40.", show); }},
        {"Question",
         [=, &alerts] {
             alerts.ShowAlertOkCancel("Reset", "Reset the compass?", "All layers show again as at first.", show);
         }},
        {"Untitled", [=, &alerts] { alerts.ShowAlertOkCancel("Delete", "", "Delete this reminder?", show); }},
        {"Long",
         [=, &alerts] {
             alerts.ShowAlert({.type = "Accuracy",
                               .title = "The compass needs your help before it can show the true sky",
                               .text = kLongText,
                               .okTitle = "Calibrate the compass now",
                               .cancelTitle = "Not now",
                               .backReport = true},
                              show);
         }},
        {"Settings",
         [=, &alerts] {
             alerts.ShowSettingsAlert(
                 {.type = "CameraUnavailable", .title = "No camera", .text = "Allow the camera in the settings."},
                 show);
         }},
        {"Stars",
         [=, &alerts] {
             // The rating comes back as a number and not as a text like the other answers, so it
             // is turned into one first: 4 becomes "4 stars".
             alerts.ShowRate("Do you like Quenvar?", "Tap a star.", "Send", "Later",
                             [=](int stars) { show(std::to_string(stars) + " stars"); });
         }},
        {"Picture", [=, &alerts] { alerts.ShowImageAlert(picture, MakeLandscape(720, 720), show); }},
    };
    // The first button stands at 36, below the caption, and each further one 60 lower, so the
    // seventh stands at 396. A new entry in the table finds its place by itself.
    float y = 36;
    for (const auto& [name, action] : kAlerts) {
        AddButton(page, {.text = name, .width = 240}, {0, y}, action);
        y += 60;
    }
}

}  // namespace Tovu::Interface
