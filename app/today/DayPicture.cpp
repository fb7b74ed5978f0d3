/*
 * Shows a local day as a painted sky with a line at the moment, marks on the curves and hours
 * below. ShowDay samples the curves and finds the places of the hours, ShowMoment that of the
 * moment, and OnLayout turns these parts of the day into positions. The sky is painted anew in
 * OnLayout when the size differs from the one last painted, which ShowDay clears. For a new day
 * ShowDay has to come before ShowMoment, which divides by the day's length.
 */
#include "app/today/DayPicture.h"

#include <algorithm>

#include "app/core/calculators/PeriodLoop.h"
#include "app/today/CardParts.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/DateTimeFormatter.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"
#include "engine/render/Texture.h"

namespace Tovu::Quenvar {
namespace {

using namespace Interface;
using Engine::SceneObject;

constexpr float kHoursHeight = 20;
constexpr float kHourWidth = 60;
constexpr float kLineWidth = 1.75f;
constexpr int kHourStep = 6;
constexpr std::array kColors = {"SunColor", "MoonColor", "MilkyWayColor"};

void BuildSky(SceneObject& object) {
    auto& picture = object.Add<MaskedSprite>();
    picture.anchor = {Anchor::BothSides, Anchor::BothSides};
    picture.borderMin.y = kHoursHeight;
    SetRoundMask(picture, 16);
}

}  // namespace

void DayPicture::OnCreate() {
    sky_ = Object().Instantiate(BuildSky, "Sky").Get<SpriteBase>();
    nowLine_ = sky_->Object().Instantiate(MakeBox({.radius = 0, .colorTag = "TextQuiet"}), "Now").Get<Control>();
    nowLine_->anchor[0] = Anchor::MinSide;
    nowLine_->designSize.x = 1;
    // One index stands for the same body in kColors, curves_, marks_ and the bodies of ShowDay.
    // The Sun must stay first, as DaySky::Paint takes the light from the first curve.
    for (std::size_t i = 0; i < curves_.size(); ++i) {
        curves_[i].color = Engine::Global<Styles>().ColorByKey(kColors[i]);
        const IconOptions mark{.picture = "circle", .colorTag = kColors[i], .size = 10};
        marks_[i] = sky_->Object().Instantiate(MakeIcon(mark), "Mark").Get<Control>();
        marks_[i]->anchor = {Anchor::MinSide, Anchor::MinSide};
    }
    for (std::size_t i = 0; i < hours_.size(); ++i) {
        hourLabels_[i] = &Object().AddChild("Hour").Add<Control>();
        hourLabels_[i]->anchor = {Anchor::MinSide, Anchor::MinSide};
        hourLabels_[i]->designSize = {kHourWidth, kHoursHeight - 4};
        CalendarTime time;
        time.hour = kHourStep * static_cast<int>(i + 1);
        CardParts::AddText(*hourLabels_[i], {.text = Formatters::DateTimeFormatter::FormatHour(time),
                                             .colorTag = "TextFaint",
                                             .sizeTag = "SizeCaption",
                                             .alignment = SpriteText::HorizontalAlignment::Center});
    }
}

void DayPicture::ShowDay(const SkyDataProvider& sky) {
    const SkyParams day = sky.CurrentDayParam();
    // From this midnight to the next: 25 / 24 when the clocks are put back by an hour.
    length_ = PositionDataCalculatorUtils::NextDay(day) - day.Jd;
    const BasicPositionDataCalculator* const bodies[] = {&sky.SunDataCalculator(), &sky.MoonDataCalculator(),
                                                         &sky.MilkyWayDataCalculator()};
    for (std::size_t i = 0; i < curves_.size(); ++i) curves_[i].Follow(*bodies[i], day, length_);

    const double zone = TimeUtils::LocalZoneHour(day.Jd, day.TimeZone);
    for (std::size_t i = 0; i < hours_.size(); ++i) {
        const double hour = kHourStep * static_cast<double>(i + 1);
        const double change = TimeUtils::LocalZoneHour(day.Jd + hour / 24, day.TimeZone) - zone;
        // The hour on the clock less the change since midnight is the time that has really passed.
        // If the clocks went from 2 to 3, hour 6 comes after 5 of 23 hours, at 5 / 23 = 0.217 of
        // the width and not at a quarter.
        hours_[i] = static_cast<float>((hour - change) / 24 / length_);
    }
    // Makes the next OnLayout paint the new curves even if the size has stayed the same.
    paintedSize_ = {};
}

void DayPicture::ShowMoment(const SkyDataProvider& sky) {
    now_ = static_cast<float>((sky.CurrentParam().Jd - sky.CurrentDayParam().Jd) / length_);
}

void DayPicture::OnLayout() {
    // Before the first ShowDay there are no altitudes, and Curve::At would read outside the empty
    // list.
    if (curves_[0].altitudes.empty()) return;
    if (paintedSize_ != Size()) Paint();
    const Vector2 room = Size(true) - Vector2{0, kHoursHeight};
    nowLine_->borderMin.x = now_ * room.x - nowLine_->designSize.x / 2;
    for (std::size_t i = 0; i < curves_.size(); ++i) {
        const float altitude = curves_[i].At(now_);
        marks_[i]->borderMin = Vector2{now_ * room.x, DaySky::HeightOf(altitude) * room.y} - marks_[i]->designSize / 2;
        // At or below the horizon a body has no mark, though its curve goes on there, fainter.
        marks_[i]->alpha = altitude > 0 ? 1 : 0;
    }
    for (std::size_t i = 0; i < hours_.size(); ++i) hourLabels_[i]->borderMin.x = hours_[i] * room.x - kHourWidth / 2;
}

void DayPicture::Paint() {
    paintedSize_ = Size();
    // Keeps the image at least one pixel wide and high when there is hardly any room.
    const auto pixels = [](float length) { return std::max(Engine::Truncate<int>(length), 1); };
    // Size() counts in pixels, unlike Size(true) in OnLayout, so the strip of the hours is scaled
    // before it is taken off.
    const float hours = kHoursHeight * PixelScale();
    sky_->SetTexture(std::make_shared<Engine::Texture>(
                         DaySky::Paint(curves_, pixels(Size().x), pixels(Size().y - hours), kLineWidth * PixelScale())),
                     true);
}

}  // namespace Tovu::Quenvar
