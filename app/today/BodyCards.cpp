/*
 * Builds the cards of the Sun, the Moon and the Milky Way and fills them from the sky data.
 * OnCreate lays a card out and keeps references to its texts, so it has to run before Arrange,
 * ShowDay or ShowMoment. ShowDay writes what holds for a whole day, such as rise and set, and
 * ShowMoment what changes with the clock. The common base draws the title with altitude and
 * azimuth and asks each card for its calculator. The builders at the end are the way in from
 * outside, as the classes are local.
 */
#include <algorithm>
#include <cmath>
#include <optional>

#include "app/core/calculators/PeriodLoop.h"
#include "app/today/CardParts.h"
#include "app/today/DayCards.h"
#include "app/today/DayTexts.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "engine/base/NumberText.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar {
namespace {

using namespace CardParts;
using namespace Interface;
using Engine::SceneObject;
using Localization::Localize;
using Alignment = SpriteText::HorizontalAlignment;
using Light = BasicSunDataCalculator::Light;

constexpr float kGap = 12;  // below each card
constexpr float kFigureHeight = 52;

// Its name, and where it stands now.
class BodyCard : public DayCard {
public:
    // Narrow screens have no room for both the symbol and the name.
    void Arrange(float width) override {
        // At 349 the symbol goes and the name moves to the edge; at 350 the name starts at 32, to
        // the right of the symbol.
        const bool isNarrow = width < 350;
        symbol_->Object().SetActive(!isNarrow);
        name_->borderMin.x = isNarrow ? 0 : 32;
    }
    void ShowMoment(const SkyDataProvider& sky) override {
        const Sky::PositionData position = Calculator(sky).PositionData(sky.CurrentParam());
        altitude_->SetText(Engine::FormatNumber(position.CorrectedAltitude, "0.0") + "°");
        // Rounded down, so that 359.7 reads 359° and not 360°. The direction is taken from the
        // full value.
        azimuth_->SetText(Engine::FormatNumber(std::floor(position.Azimuth), "0") + "° " +
                          Sky::FormatUtils::FormatDirection(position.Azimuth));
    }

protected:
    virtual const BasicPositionDataCalculator& Calculator(const SkyDataProvider& sky) const = 0;

    // What to say on a day without a rise and a set; nothing on others.
    std::string Stay(const SkyDataProvider& sky, const RiseSetData& data) const {
        // Zero stands for an event that does not happen. One of the two is enough for an empty
        // answer, as with a Moon that rises but does not set on this day.
        if (data.Rise != 0 || data.Set != 0) return {};
        // Without a rise or a set the body does not cross the horizon, so its altitude at one
        // moment decides for the whole day. Exactly 0 counts as down.
        const bool isUp = Calculator(sky).RiseSetCorrectedAltitude(sky.CurrentDayParam()) > 0;
        return Localize(isUp ? "TODAY_STAYS_UP" : "TODAY_STAYS_DOWN");
    }

    // The height is that of the visible panel. The card itself is taller by the gap, and the box
    // leaves that strip free at the bottom. OnCreate must call this before anything uses the
    // references below.
    void AddTitle(const char* icon, const std::string& colorTag, const char* name, float height) {
        designSize.y = height + kGap;
        SceneObject& box = Object().Instantiate(MakeBox({.radius = 16, .colorTag = "PanelBackground"}), "Box");
        box.Get<Control>()->borderMin.y = kGap;
        Control& row = AddRow(*this, 11, 34);
        symbol_ = row.Object().Instantiate(MakeIcon({.picture = icon, .colorTag = colorTag}), "Icon").Get<Control>();
        symbol_->anchor[0] = Anchor::MinSide;
        // The name ends 74 + 92 + 4 = 170 points before the right edge, clear of the two figures,
        // and breaks into lines if it needs more room.
        name_ = &AddText(
            row, {.text = Localize(name, "name"), .colorTag = colorTag, .right = kAltitudeWidth + kAzimuthWidth + 4});
        name_->multiline = true;
        altitude_ = &AddPosition(row, "altitude", kAltitudeWidth, kAzimuthWidth);
        azimuth_ = &AddPosition(row, "azimuth", kAzimuthWidth, 0);
    }

private:
    static constexpr float kAltitudeWidth = 74;
    static constexpr float kAzimuthWidth = 92;

    // The icon serves as the name of the child and as the picture. Right is the distance from the
    // right edge: the altitude keeps 92 free for the azimuth beside it.
    static SpriteText& AddPosition(Control& row, const char* icon, float width, float right) {
        auto& place = row.Object().AddChild(icon).Add<Control>();
        place.anchor = {Anchor::MaxSide, Anchor::BothSides};
        place.designSize.x = width;
        place.borderMax.x = right;
        return AddValue(place, icon, "TextFaint");
    }

    Engine::Ref<Control> symbol_;
    Engine::Ref<SpriteText> name_;
    Engine::Ref<SpriteText> altitude_;
    Engine::Ref<SpriteText> azimuth_;
};

class SunCard : public BodyCard {
public:
    void OnCreate() override {
        constexpr float kLightHeight = 26;
        constexpr float kLights = 122;
        // The figures end at 54 + 52 = 106, and the rows of light begin 16 below, at 122. With
        // five rows of 26 and 12 at the bottom the panel is 264 high.
        AddTitle("sun", "SunColor", "name_Sun", kLights + 5 * kLightHeight + 12);
        Control& row = AddRow(*this, 54, kFigureHeight);
        riseColumn_ = &AddColumn(row, 3, 0);
        transitColumn_ = &AddColumn(row, 3, 1);
        setColumn_ = &AddColumn(row, 3, 2);
        rise_ = &AddFigure(*riseColumn_, "sunrise", "SunColor");
        transit_ = &AddFigure(*transitColumn_, "noon", "SunColor");
        set_ = &AddFigure(*setColumn_, "sunset", "SunColor");
        // Shares the row with the figures and covers the second and third column. Its text is
        // empty unless the rise and the set are hidden, so they do not overlap.
        Control& beside = AddColumn(row, 3, 1);
        beside.designSize.x = 2;
        stay_ = &AddText(beside, {.colorTag = "TextQuiet", .sizeTag = "SizeSmall"});
        float top = kLights;
        for (LightRow& light : lights_) {
            AddLight(light, AddRow(*this, top, kLightHeight, 0));
            top += kLightHeight;
        }
    }

    void ShowDay(const SkyDataProvider& sky) override {
        const SkyParams day = sky.CurrentDayParam();
        const RiseSetData sun = sky.SunDataCalculator().RiseSet(day);
        rise_->SetText(DayTexts::Time(sun.Rise, day));
        transit_->SetText(DayTexts::Time(sun.MaxAltitude, day));
        set_->SetText(DayTexts::Time(sun.Set, day));
        const std::string stay = Stay(sky, sun);
        stay_->SetText(stay);
        riseColumn_->Object().SetActive(stay.empty());
        setColumn_->Object().SetActive(stay.empty());
        // Columns are counted in widths of their own: 1 is the middle one, 0 the left. The transit
        // exists without a rise too and moves aside for the sentence to its right.
        transitColumn_->borderMin.x = stay.empty() ? 1 : 0;
        for (const LightRow& light : lights_) {
            const MorningEveningPeriodData data = sky.SunDataCalculator().LightPhase(light.light, day);
            light.morning->SetText(DayTexts::Period(data.MorningStart.Jd, data.MorningFinish.Jd, day));
            light.evening->SetText(DayTexts::Period(data.EveningStart.Jd, data.EveningFinish.Jd, day));
        }
    }

private:
    // The name is part of two keys, such as Sun_GoldenHour_Color for the colour and TM_GoldenHour
    // for the text, so it has to match both. The references stay empty until AddLight fills them.
    struct LightRow {
        Light light;
        const char* name;
        Engine::Ref<SpriteText> morning;
        Engine::Ref<SpriteText> evening;
    };

    // The morning on the left, the evening on the right, and at both ends the colour of the light.
    static void AddLight(LightRow& light, Control& row) {
        // The times start 12 from the edge, clear of the bars of 3. The name in the middle leaves
        // 102 free on each side for them.
        constexpr float kSide = 12;
        constexpr float kTimes = kSide + 90;
        for (const Anchor side : {Anchor::MinSide, Anchor::MaxSide}) {
            const BoxOptions box{.radius = 0, .colorTag = "Sun_" + std::string(light.name) + "_Color"};
            auto& bar = *row.Object().Instantiate(MakeBox(box), "Light").Get<Control>();
            bar.anchor[0] = side;
            bar.designSize.x = 3;
        }
        light.morning = &AddText(row, {.sizeTag = "SizeSmall", .left = kSide});
        light.evening = &AddText(row, {.sizeTag = "SizeSmall", .alignment = Alignment::Right, .right = kSide});
        AddText(row, {.text = Localize(std::string("TM_") + light.name),
                      .colorTag = "TextQuiet",
                      .sizeTag = "SizeCaption",
                      .alignment = Alignment::Center,
                      .left = kTimes,
                      .right = kTimes})
            .multiline = true;
    }

    const BasicPositionDataCalculator& Calculator(const SkyDataProvider& sky) const override {
        return sky.SunDataCalculator();
    }

    Engine::Ref<Control> riseColumn_;
    Engine::Ref<Control> transitColumn_;
    Engine::Ref<Control> setColumn_;
    Engine::Ref<SpriteText> rise_;
    Engine::Ref<SpriteText> transit_;
    Engine::Ref<SpriteText> set_;
    Engine::Ref<SpriteText> stay_;
    // The order here is the order of the rows from top to bottom. Another entry needs the array
    // size and the factor 5 in OnCreate changed together.
    std::array<LightRow, 5> lights_{{
        {Light::GoldenHour, "GoldenHour", {}, {}},
        {Light::CivilTwilight, "CivilTwilight", {}, {}},
        {Light::BlueHour, "BlueHour", {}, {}},
        {Light::NauticalTwilight, "NauticalTwilight", {}, {}},
        {Light::AstronomicalTwilight, "AstronomicalTwilight", {}, {}},
    }};
};

class MoonCard : public BodyCard {
public:
    void OnCreate() override {
        constexpr float kDisc = 60;
        // The disc reaches from 54 to 114, and 16 below it make 130. Beside it stand two rows of
        // 28, at 54 and 86, so the lower one ends level with the disc.
        AddTitle("moon", "MoonColor", "name_Moon", 130);
        disc_ = AddRow(*this, 54, kDisc).Object().Instantiate(MakeMoonPhase(kDisc), "Disc").Get<MoonPhaseControl>();
        disc_->anchor[0] = Anchor::MinSide;
        Control& phase = AddRow(*this, 54, 28);
        phase.borderMin.x += kDisc + 16;
        phase_ = &AddText(phase, {.right = 56});
        illumination_ = &AddText(phase, {.alignment = Alignment::Right});
        Control& times = AddRow(*this, 86, 28);
        times.borderMin.x = phase.borderMin.x;
        riseColumn_ = &AddColumn(times, 2, 0);
        setColumn_ = &AddColumn(times, 2, 1);
        rise_ = &AddValue(*riseColumn_, "moonrise", "MoonColor");
        set_ = &AddValue(*setColumn_, "moonset", "MoonColor");
        stay_ = &AddText(times, {.colorTag = "TextQuiet", .sizeTag = "SizeSmall"});
    }

    void ShowDay(const SkyDataProvider& sky) override {
        const SkyParams day = sky.CurrentDayParam();
        const RiseSetData moon = sky.MoonDataCalculator().RiseSet(day);
        rise_->SetText(DayTexts::Time(moon.Rise, day));
        set_->SetText(DayTexts::Time(moon.Set, day));
        const std::string stay = Stay(sky, moon);
        stay_->SetText(stay);
        riseColumn_->Object().SetActive(stay.empty());
        setColumn_->Object().SetActive(stay.empty());
        // What comes first stands first.
        const bool setsFirst = moon.Set != 0 && moon.Set < moon.Rise;
        // With a set at 3:00 and a rise at 14:00 the set goes to the left. A set of 0 does not
        // happen and must not count as the earliest, hence the test for it; a rise of 0 leaves the
        // usual order.
        riseColumn_->borderMin.x = setsFirst ? 1 : 0;
        setColumn_->borderMin.x = setsFirst ? 0 : 1;
    }

    void ShowMoment(const SkyDataProvider& sky) override {
        // The override replaces the method of the base, so altitude and azimuth would stay empty
        // without this call.
        BodyCard::ShowMoment(sky);
        const BasicMoonDataCalculator& moon = sky.MoonDataCalculator();
        const SkyParams now = sky.CurrentParam();
        disc_->UpdateState(static_cast<float>(moon.IlluminationAngle(now)), static_cast<float>(moon.Angle(now)));
        phase_->SetText(
            Localize(std::string("phase_") + kPhases.at(static_cast<std::size_t>(moon.Phase(now))) + "Moon"));
        illumination_->SetText(Engine::FormatNumber(moon.IlluminationPercent(now), "0") + " %");
    }

private:
    // The number of the phase is the index, so the order must follow the values of that
    // enumeration. Each entry becomes a key such as phase_FullMoon; at() throws for a number
    // beyond the end.
    static constexpr std::array kPhases = {"Full",           "WaningGibbous", "LastQuarter",
                                           "WaningCrescent", "New",           "WaxingCrescent",
                                           "FirstQuarter",   "WaxingGibbous", "None"};

    const BasicPositionDataCalculator& Calculator(const SkyDataProvider& sky) const override {
        return sky.MoonDataCalculator();
    }

    Engine::Ref<MoonPhaseControl> disc_;
    Engine::Ref<SpriteText> phase_;
    Engine::Ref<SpriteText> illumination_;
    Engine::Ref<Control> riseColumn_;
    Engine::Ref<Control> setColumn_;
    Engine::Ref<SpriteText> rise_;
    Engine::Ref<SpriteText> set_;
    Engine::Ref<SpriteText> stay_;
};

class MilkyWayCard : public BodyCard {
public:
    void OnCreate() override {
        constexpr float kTimes = 28;
        AddTitle("milkyWay", "MilkyWayColor", "name_MilkyWay", 96);
        times_ = &AddRow(*this, 52, kTimes);
        begin_ = &AddValue(AddColumn(*times_, 3, 0), "milkyWayRise", "MilkyWayColor");
        end_ = &AddValue(AddColumn(*times_, 3, 1), "milkyWaySet", "MilkyWayColor");
        duration_ = &AddValue(AddColumn(*times_, 3, 2), "duration", "MilkyWayColor");
        // Lies in the same place as the times. ShowMoment switches on exactly one of the two rows.
        hidden_ = &AddRow(*this, 52, kTimes);
        AddText(*hidden_,
                {.text = Localize("TODAY_MILKY_WAY_HIDDEN"), .colorTag = "TextQuiet", .sizeTag = "SizeSmall"});
    }

    void ShowMoment(const SkyDataProvider& sky) override {
        BodyCard::ShowMoment(sky);
        const SkyParams now = sky.CurrentParam();
        // Depends on the moment and not just on the date, because a part that has ended gives way
        // to the next one. That is why it is looked up here and not in ShowDay.
        const auto next = Next(sky);
        times_->Object().SetActive(next.has_value());
        hidden_->Object().SetActive(!next);
        if (!next) return;
        begin_->SetText(DayTexts::Time(next->begin, now));
        end_->SetText(DayTexts::Time(next->end, now));
        // The length of the whole part, also when it has already begun, and not what is left of
        // it.
        duration_->SetText(DayTexts::Duration(next->end - next->begin));
    }

private:
    // The rest of this night counts, then the coming one. In spring the core rises after midnight only: that belongs to
    // tomorrow's date, but to tonight.
    static std::optional<BasicMilkyWayDataCalculator::VisibilityPart> Next(const SkyDataProvider& sky) {
        const SkyParams today = sky.CurrentDayParam();
        const SkyParams tomorrow(PositionDataCalculatorUtils::NextDay(today), today);
        // The first match wins, so today has to come before tomorrow.
        for (const SkyParams& day : {today, tomorrow}) {
            for (const auto& part : sky.MilkyWayDataCalculator().VisibilityParts(day)) {
                // At 2:00 a part from 1:00 to 4:00 still counts, as only its end must lie ahead;
                // at 5:00 it is skipped. Jd counts days, so the limit for the begin is twelve
                // hours after tomorrow's Jd. The part is returned as a copy, since the list it
                // comes from ends with the loop.
                if (part.end > sky.CurrentParam().Jd && part.begin < tomorrow.Jd + 0.5) return part;
            }
        }
        return {};
    }

    const BasicPositionDataCalculator& Calculator(const SkyDataProvider& sky) const override {
        return sky.MilkyWayDataCalculator();
    }

    Engine::Ref<Control> times_;
    Engine::Ref<SpriteText> begin_;
    Engine::Ref<SpriteText> end_;
    Engine::Ref<SpriteText> duration_;
    Engine::Ref<Control> hidden_;
};

}  // namespace

// Has the form that Instantiate takes, so a caller can create the card without knowing its class.
void BuildSunCard(SceneObject& object) {
    object.Add<SunCard>();
}
void BuildMoonCard(SceneObject& object) {
    object.Add<MoonCard>();
}
void BuildMilkyWayCard(SceneObject& object) {
    object.Add<MilkyWayCard>();
}

}  // namespace Tovu::Quenvar
