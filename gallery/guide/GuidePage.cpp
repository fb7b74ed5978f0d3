/*
 * Fills one card with what there is to tell about a sky object, below a title bar. The template
 * builds the panel and sets its card and bar, on which the other methods rely. Show fills the card
 * and starts at its top; a caller that renews the page uses Fill and then shows the card itself.
 * Fill also leaves the text to share in passList.
 */
#include "gallery/guide/GuidePage.h"

#include "common/foundation/texts/Localization.h"
#include "common/interface/display/SpriteText.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/Pictures.h"

namespace Tovu::Quenvar {

using namespace Interface;

void GuidePage::Show(const GuideSky& sky, const Sky::SkyObject& object) {
    Fill(sky, object);
    card->ShowFromTop();
}

void GuidePage::Fill(const GuideSky& sky, const Sky::SkyObject& object) {
    const auto addHeading = [&](const char* key) { card->AddHeading(Localization::Localize(key, "guide")); };
    const auto addValues = [&](const char* heading, const std::vector<GuideCard::Value>& values) {
        // AddValues gets empty lists too, but a heading stands only above at least one value.
        if (!values.empty()) addHeading(heading);
        card->AddValues(values);
    };
    bar->centerControl->Object().Get<SpriteText>()->SetText(sky.Chapter(object));
    card->Clear();
    passList.clear();
    constexpr Sky::SkyObjectKey moon{Sky::SkyObjectType::Planet, 31};
    const LatePicture picture = sky.Icon(object);
    // AddPicture puts the Moon in place of a missing picture, so no other object may come here
    // without one.
    if (!IsNone(picture) || KeyOf(object) == moon) card->AddPicture(picture);
    const std::string subtitle = sky.Subtitle(object);
    // Without a subtitle the title takes that line's gap of 14; with one it gets 4.
    card->AddText(sky.Title(object), "Text", "SizeHeadline", subtitle.empty() ? 14 : 4);
    card->AddText(subtitle, "TextQuiet", "SizeSmall", 14);
    card->AddText(sky.Description(object), "Text", "SizeBody", 22);
    // Without a text for tonight the night and the passes are left out as well, and passList stays
    // empty.
    if (const std::string tonight = sky.Tonight(object); !tonight.empty()) {
        addHeading("HEADING_TONIGHT");
        card->AddText(tonight, "Text", "SizeBody", 12);
        if (const LatePicture night = sky.NightPicture(object); !IsNone(night)) card->AddNight(night);
        constexpr float narrowest = 96;
        std::vector<GuideCard::Cell> cells;
        const std::vector<GuideSky::Pass> passes = sky.Passes(object);
        if (!passes.empty()) passList = sky.PassList(object, passes);
        for (const GuideSky::Pass& pass : passes) {
            // Columns are at least 96 wide, and the picture is asked for at 192.
            cells.push_back({pass.Picture(2 * narrowest), sky.Time(pass.rise), PassText(pass.way)});
        }
        card->AddCells(cells, {.narrowest = narrowest, .picture = {1, kPassHeight}, .isBelow = true});
    }
    addValues("HEADING_PLACE", sky.Place(object));
    if (const LatePicture track = sky.TrackPicture(object); !IsNone(track)) card->AddNight(track, 164, {});
    addValues("HEADING_FIGURES", sky.Figures(object));
    addValues("HEADING_LAYERS", sky.Layers(object));
}

void GuidePage::OnUpdate() {
    Panel::OnUpdate();
    card->StayBelow(*bar);
}

Engine::Template MakeGuidePage(const TitleBarOptions& options) {
    return [options](Engine::SceneObject& object) {
        auto& page = object.Add<GuidePage>();
        page.anchor = {Anchor::MaxSide, Anchor::BothSides};
        page.SetMouseControl(true);  // what lies below is out of reach
        object.Instantiate(MakeShadow(kPageShadow), "Shadow");
        object.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Ground");
        page.card = &object.AddChild("Card").Add<GuideCard>();
        page.card->minInset = 16;
        page.bar = object.Instantiate(MakeTitleBar(options), "Bar").Get<NavigationBar>();
        // Last, when the shadow, ground, card and bar are all there below the object.
        UIUtils::ChangeStyleRecursively(object);
    };
}

}  // namespace Tovu::Quenvar
