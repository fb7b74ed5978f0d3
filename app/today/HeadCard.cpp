/*
 * Heads the page with the place, the time, the date and the picture of the day. OnCreate builds
 * the rows, Arrange moves the picture to suit the width, ShowDay fills in what belongs to the
 * place, and ShowMoment what changes with the second. The last two also pass the call on to the
 * picture, which keeps its own state.
 */
#include "app/today/CardParts.h"
#include "app/today/DayCards.h"
#include "app/today/DayPicture.h"
#include "app/today/Places.h"
#include "astronomy/mechanics/time/TimeUtils.h"
#include "common/foundation/texts/DateTimeFormatter.h"
#include "common/foundation/texts/Localization.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar {
namespace {

using namespace CardParts;
namespace Dates = Formatters::DateTimeFormatter;

class HeadCard : public DayCard {
public:
    void OnCreate() override {
        place_ = &AddText(AddRow(*this, 0, 30, 0), {.sizeTag = "SizeTitle"});
        details_ = &AddText(AddRow(*this, 28, 20, 0), {.colorTag = "TextQuiet", .sizeTag = "SizeSmall"});
        time_ = &AddText(AddRow(*this, 54, 56, 0), {.sizeTag = "SizeDisplay"});
        date_ = &AddText(AddRow(*this, 108, 22, 0), {.colorTag = "TextQuiet"});
        // Arrange decides where this row begins; its height of 156 stays.
        pictureRow_ = &AddRow(*this, 0, 156, 0);
        picture_ = &pictureRow_->Object().AddChild("Day").Add<DayPicture>();
    }

    // The picture stands below the texts, or beside them where there is room.
    void Arrange(float width) override {
        constexpr float kTextWidth = 300;
        constexpr float kTextHeight = 144;
        // Above 600 the picture gets more width than the texts. At 700 it starts 300 from the left
        // at the very top, and the card needs 0 + 156 + 12 = 168; when narrow, it needs 144 + 156
        // + 12 = 312.
        const bool isWide = width > 2 * kTextWidth;
        pictureRow_->borderMin.x = isWide ? kTextWidth : 0;
        pictureRow_->borderMax.y = isWide ? 0 : kTextHeight;
        designSize.y = pictureRow_->borderMax.y + pictureRow_->designSize.y + 12;
    }

    void ShowDay(const SkyDataProvider& sky) override {
        const LocationService::Location& location = sky.CurrentParam().Location;
        // A listed place nearby lends its localized name, which goes before the location's own.
        const Place* place = PlaceNear(location);
        const std::string name = place ? Localization::Localize(place->name) : location.Name;
        const std::string coordinates = location.ToString();
        const std::string altitude = Sky::FormatUtils::FormatM(location.Altitude);
        // Without a name the coordinates move up into the title, and the details keep just the
        // altitude.
        place_->SetText(name.empty() ? coordinates : name);
        details_->SetText(name.empty() ? altitude : coordinates + "   " + altitude);
        picture_->ShowDay(sky);
    }

    void ShowMoment(const SkyDataProvider& sky) override {
        picture_->ShowMoment(sky);
        const SkyParams now = sky.CurrentParam();
        const auto local = TimeUtils::LocalDate(now.Jd, now.TimeZone);
        // Without a local date the former texts stay, while the picture has already taken the new
        // moment.
        if (!local) return;
        time_->SetText(Dates::FormatTime(CalendarTime(*local), Dates::Style::Medium));
        date_->SetText(Dates::FormatDate(CalendarTime(*local), Dates::Style::Long));
    }

private:
    Engine::Ref<SpriteText> place_;
    Engine::Ref<SpriteText> details_;
    Engine::Ref<SpriteText> time_;
    Engine::Ref<SpriteText> date_;
    Engine::Ref<Control> pictureRow_;
    Engine::Ref<DayPicture> picture_;
};

}  // namespace

void BuildHeadCard(Engine::SceneObject& object) {
    object.Add<HeadCard>();
}

}  // namespace Tovu::Quenvar
