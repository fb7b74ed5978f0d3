/*
 * Shows a time picker with tabs for its mode and a caption that repeats the chosen time. The
 * picker's TimeChanged rewrites the caption, and the tabs' OnElementSelected sets the mode of the
 * view.
 */
#include <fmt/format.h>

#include "common/interface/buttons/TabControl.h"
#include "common/interface/templates/Switches.h"
#include "common/screens/pickers/TimePickView.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {

void BuildPickersPage(Engine::SceneObject& page) {
    using Alerts::TimePickView;
    auto& caption = *AddCaption(page, "31 January 2023", {0, 16}).Object().Get<SpriteText>();
    Control& tabs = AddSample(page, MakeTabs({.texts = {"Date & time", "Date", "Time"}}), {0, 40});
    Control& sample = AddSample(page, Alerts::MakeTimePickView(), {0, 116});
    auto& view = dynamic_cast<TimePickView&>(sample);
    // Set before the handler is added, so the caption keeps its first wording until a later
    // change.
    view.timePicker->SetTime({2023, 1, 31, 9, 50});
    view.timePicker->TimeChanged.Add([&] {
        const Alerts::PickedTime time = view.timePicker->Time();
        caption.SetText(
            fmt::format("{}-{:02}-{:02} {:02}:{:02}", time.year, time.month, time.day, time.hour, time.minute));
    });
    tabs.Object().Get<TabControl>()->OnElementSelected.Add([&view](TabControl&, CheckBox& tab) {
        // A tab's name must begin with the digit of its mode: '1' - '0' gives 1, which is cast to
        // DrumMode.
        view.SetMode(static_cast<TimePickView::DrumMode>(tab.Name().front() - '0'));
    });
}

}  // namespace Tovu::Interface
