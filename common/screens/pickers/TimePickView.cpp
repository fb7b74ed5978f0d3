/*
 * Shows up to six drums for date and time as one centred row and hands the chosen time to a
 * listener when the button is pressed. OnCreate stores the designed widths and the font size
 * before anything is shrunk. Each layout starts again from these: FitDrums sets widths, letters
 * and the places of the date, then SetTimeBorder chains the time behind the day and centres the
 * row. SetMode decides which drums are active, and so which of them count in the next fitting.
 * MakeTimePickView builds the objects that all this works on.
 */
#include "common/screens/pickers/TimePickView.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/device/DeviceFacts.h"
#include "engine/device/DeviceServices.h"
#include "engine/text/TextLayout.h"

namespace Tovu::Interface::Alerts {
namespace {

using Engine::SceneObject;

constexpr float kBetweenDateAndTime = 20;
constexpr float kInset = 4;  // from the frame's sides
// Added to a measured label in WidthFor; SetTimeBorder leaves no such gap between drums.
constexpr float kBetweenDrums = 8;
constexpr float kColon = 4;  // between hours and minutes, and before the half of the day

// The years that the clock knows as a whole.
constexpr int kFirstYear = -998;
constexpr int kLastYear = 3999;

constexpr float kItemHeight = 40;
constexpr float kRadius = 88;

// The order is shared with widths_: 0 is the year, the first three are the date and the last is
// the half of the day. FitDrums and OnStart rely on it.
std::array<TextDrum*, 6> Drums(const DrumTimePicker& picker) {
    return {picker.year.Get(), picker.month.Get(),  picker.day.Get(),
            picker.hour.Get(), picker.minute.Get(), picker.am.Get()};
}

// The right edge inside the row, which holds only for a control anchored at the row's left side.
float End(const Control& control) {
    return control.borderMin.x + control.designSize.x;
}

}  // namespace

void TimePickView::OnCreate() {
    Control::OnCreate();
    if (confirmButton) confirmButton->OnButtonClick.Assign([this](Button&) { Confirm(); });
    // Must run before the first FitDrums, which overwrites designSize and fontSize with shrunken
    // values.
    std::ranges::transform(Drums(*timePicker), widths_.begin(), [](TextDrum* drum) { return drum->designSize.x; });
    designedYear_ = widths_[0];
    fontSize_ = static_cast<float>(timePicker->year->fontSize);
    SetMode(mode_);
}

// Some languages write more than "PM": "p. m.".
void TimePickView::OnStart() {
    // Only ever widens the drum, and is measured at the full font size, so FitDrums can still
    // scale it like the others.
    widths_.back() = std::max(widths_.back(), WidthFor(timePicker->am->getString(1)));
}

void TimePickView::Confirm() {
    // Holds its own copy of settingTime, so a listener may call it later even if the view's member
    // has changed by then. The returned bool is dropped.
    const Completion complete = [settingTime = settingTime] {
        if (settingTime) settingTime();
    };
    if (TimeSelected.Empty()) {
        complete();
    } else {
        TimeSelected(timePicker->Time(), complete);
    }
}

const std::string& TimePickView::FormatText() {
    // Looked up on first use and then kept, so the reference returned stays the same text
    // afterwards.
    if (formatText_.empty()) formatText_ = Localization::Localize("TIME_LIMITED_FOR_OBJECT");
    return formatText_;
}

void TimePickView::SetMode(DrumMode mode) {
    mode_ = mode;
    const bool showDate = mode != DrumMode::Time;
    const bool showTime = mode != DrumMode::Date;
    DrumTimePicker& picker = *timePicker;
    for (const auto& drum : {picker.year, picker.month, picker.day}) drum->Object().SetActive(showDate);
    for (const auto& drum : {picker.hour, picker.minute}) drum->Object().SetActive(showTime);
    picker.colon->Object().SetActive(showTime);
    // The half of the day is governed by amPm, not by SetActive here. SetTimeBorder reads it to
    // find the last drum of the row.
    picker.amPm = showTime && !Engine::Global<Engine::DeviceServices>().facts.uses24HourClock;
    SetTimeBorder(showDate, showTime);
}

float TimePickView::WidthFor(const std::string& label) const {
    // Measured in pixels of the screen and divided by the same scale again, so the result is in
    // the units of designSize.
    const Engine::TextStyle style{.font = timePicker->year->font,
                                  .pixelSize = static_cast<int>(fontSize_ * PixelScale())};
    return Engine::TextLayout(label, style).NaturalWidth() / PixelScale() + kBetweenDrums;
}

// Early years are longer: "1000 BC" still shows above the first one.
float TimePickView::WidthOfYears() const {
    constexpr int kLastEarlyYear = 99;
    const TextDrum& years = *timePicker->year;
    // A quarter of the items lies between the middle and the upper edge of the drum. With 24
    // items, year 106 has 100 at the edge and keeps the designed width; year 105 has 99 there and
    // needs the wider one.
    if (years.CurrentIndex() - years.ItemCount() / 4 > kLastEarlyYear) return designedYear_;
    return std::max(designedYear_, WidthFor(years.getString(kFirstYear - 1)));
}

void TimePickView::FitDrums() {
    widths_[0] = WidthOfYears();
    const auto drums = Drums(*timePicker);
    float whole = 0;
    for (std::size_t i = 0; i < drums.size(); ++i) whole += drums[i]->Object().IsActive() ? widths_[i] : 0;
    // The gaps are taken off in full in each mode and are not scaled. With all six drums active at
    // 64, 60, 40, 44, 44 and 44, the sum is 296 and the gaps take 36, so shrinking begins below a
    // view width of 332.
    const float room = Size(true).x - kBetweenDateAndTime - 2 * kColon - 2 * kInset;
    // A view without room yet would give a negative factor, so it leaves the drums at full size.
    // At a width of 184, 148 / 296 halves them, and letters of 22 become 11.
    const float part = room > 0 && whole > room ? room / whole : 1;
    float place = 0;
    for (std::size_t i = 0; i < drums.size(); ++i) {
        // Always scaled from the stored width; scaling designSize itself would shrink the drums
        // further at each layout and never let them grow back.
        drums[i]->designSize.x = widths_[i] * part;
        drums[i]->fontSize = static_cast<int>(fontSize_ * part);
        if (i < 3) drums[i]->borderMin.x = place;  // of the date; the time follows behind a gap
        place += drums[i]->designSize.x;
    }
}

// Each place is derived from the right edge of the control before it, so the order of the lines
// matters and the drums must already have their widths.
void TimePickView::SetTimeBorder(bool showDate, bool showTime) {
    DrumTimePicker& picker = *timePicker;
    picker.hour->borderMin.x = showDate ? End(*picker.day) + kBetweenDateAndTime : 0;
    picker.colon->borderMin.x = End(*picker.hour) - 1;
    picker.minute->borderMin.x = End(*picker.hour) + kColon;
    picker.am->borderMin.x = End(*picker.minute) + kColon;
    const Control& last = !showTime ? *picker.day : picker.amPm ? *picker.am : *picker.minute;
    // With the designed widths and all drums shown, the row ends at 324, so in a view of 400 it
    // begins at 38. Hidden drums to the right are not counted.
    picker.borderMin.x = (Size(true).x - End(last)) / 2;
}

// The row stays in the middle when the room or the device's clock changes.
void TimePickView::OnLayout() {
    // First the widths, since SetTimeBorder reads the right edge of the day from them.
    FitDrums();
    SetTimeBorder(mode_ != DrumMode::Time, mode_ != DrumMode::Date);
    FitWarning();
}

void TimePickView::FitWarning() {
    if (!warningText || warningText->Text().empty()) return;
    const SpriteText& warning = *warningText;
    const float width = Size(true).x - warning.borderMin.x - warning.borderMax.x;
    // Guards the division below while the view has no width.
    if (width <= 0) return;
    const Vector2 line = warning.GetTextSizeSimple(warning.Text());
    // Estimates the lines by dividing the text's width by the room: a text of 600 by 20 in a room
    // of 250 takes 3 lines and gets a height of 90, with half a line's height to spare for each.
    warningText->designSize.y = std::trunc(line.y * 1.5f * std::ceil(line.x / width));
}

Engine::Template MakeTimePickView() {
    return [](SceneObject& object) {
        auto& view = object.Add<TimePickView>();
        view.anchor = {Anchor::BothSides, Anchor::Center};
        view.designSize.y = 2 * kRadius;
        SceneObject& frame = object.AddChild("Frame");
        auto& middle = frame.Add<Control>();
        middle.anchor[0] = Anchor::BothSides;
        middle.designSize.y = kItemHeight;
        frame.Instantiate(MakeBox({.radius = 12, .colorTag = "FieldBackground"}), "Box");
        frame.Instantiate(MakeBox({.radius = 12, .isFrame = true, .colorTag = "Accent"}), "Edge");

        SceneObject& row = object.AddChild("Drums");
        auto& picker = row.Add<DrumTimePicker>();
        picker.anchor = {Anchor::MinSide, Anchor::BothSides};
        // OnCreate uses the picker without a check, so it has to be linked here. The button and
        // the warning stay unset.
        view.timePicker = &picker;
        float place = 0;
        // Puts each drum behind the one before, so the calls below must follow the order of the
        // row. The width given here is the one that OnCreate stores as designed.
        const auto add = [&](const char* name, float width) {
            auto& drum = row.AddChild(name).Add<TextDrum>();
            drum.anchor = {Anchor::MinSide, Anchor::BothSides};
            drum.designSize = {width, 2 * kRadius};
            drum.borderMin.x = place;
            drum.drumRadius = kRadius;
            // As tall as the frame, so that the frame holds one item.
            drum.itemHeight = kItemHeight;
            drum.colorTag = "Text";
            drum.SetMouseControl(true);
            place += width;
            return &drum;
        };
        picker.year = add("Year", 64);
        picker.year->minIndex = kFirstYear;
        picker.year->maxIndex = kLastYear;
        picker.month = add("Month", 60);
        picker.day = add("Day", 40);
        picker.hour = add("Hour", 44);
        picker.minute = add("Minute", 44);
        picker.am = add("HalfOfDay", 44);
        picker.am->minIndex = 0;
        picker.am->maxIndex = 1;

        auto& colon = *row.Instantiate(MakeLabel({.text = ":", .sizeTag = "SizeTitle"}), "Colon").Get<SpriteText>();
        // Lets borderMin.x count from the row's left side as for the drums, which SetTimeBorder
        // expects.
        colon.anchor[0] = Anchor::MinSide;
        picker.colon = &colon;
    };
}

}  // namespace Tovu::Interface::Alerts
