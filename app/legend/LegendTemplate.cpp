/*
 * Builds the objects of the legend: the controller with its shade and list, and the card of a
 * given layer. A card is put together in a fixed order, since later steps read what earlier ones
 * set: first kind and colours, then the content, then the title and lines inside it. Places that
 * change while a card moves are left to LegendListItem. What stays is set here, with the full
 * height added up from the lines.
 */
#include "app/legend/LegendTemplate.h"

#include "app/legend/LegendController.h"
#include "app/legend/LegendUtils.h"
#include "app/timeline/decorations/UpperCase.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/render/Material.h"

namespace Tovu::Quenvar::UI {
namespace {

using namespace Interface;
using Engine::SceneObject;
using Localization::Localize;

// LegendListItem centres the icon of an open card on half of this, written there as 29, so the two
// have to change together.
constexpr float kTextLeft = 58;
constexpr float kNameHeight = 24;
constexpr float kIcon = 21;
constexpr float kMoon = 34;
constexpr float kTop = 40;  // above the first line
constexpr float kGap = 6;   // between lines

Sprite9& AddBox(SceneObject& parent, const char* name, const std::string& colorTag) {
    return *parent.Instantiate(MakeBox({.colorTag = colorTag}), name).Get<Sprite9>();
}

// The first layer of each body carries its name.
const char* BodyOf(TableKind kind) {
    switch (kind) {
        case TableKind::Sun_CurrentInfo:
            return "Legend_Sun";
        case TableKind::Moon_CurrentInfo:
            return "Legend_Moon";
        case TableKind::MilkyWay_CurrentInfo:
            return "Legend_MilkyWay";
        default:
            return nullptr;
    }
}

void AddTitle(Legend::LegendListItem& row, const std::string& colorTag) {
    SceneObject& content = row.content->Object();
    row.label = &content.AddChild("Icon").Add<SpriteText>();
    row.label->anchor = {Anchor::MinSide, Anchor::MaxSide};
    row.label->designSize = {kIcon * 1.5f, kIcon * 1.5f};
    row.label->horizontalAlignment = SpriteText::HorizontalAlignment::Center;
    row.label->SetBaseCharacterSize(kIcon);
    row.label->colorTag = colorTag;
    row.label->SetText(LegendUtils::TableKindToSymbol(row.kind));

    const char* body = BodyOf(row.kind);
    // Made for layers without a body too, with empty text, because the card places and fades
    // objectName without asking whether it is there.
    row.objectName = content
                         .Instantiate(MakeLabel({.text = body ? Localize(body) : "",
                                                 .colorTag = "TextQuiet",
                                                 .sizeTag = "SizeCaption",
                                                 .bold = true}),
                                      "Body")
                         .Get<SpriteText>();
    row.objectName->anchor = {Anchor::MaxSide, Anchor::MaxSide};
    if (body) row.objectName->SetText(UpperCase(Localize(body)));

    const std::string title = Localize("LegendSectionTitle_" + std::string(Name(row.kind)));
    row.text =
        content
            .Instantiate(MakeText({.text = title, .colorTag = colorTag, .sizeTag = "SizeLabel", .left = kTextLeft}),
                         "Title")
            .Get<SpriteText>();
    // Hangs from the top, as SetSizeProgress moves it through borderMax.y.
    row.text->anchor[1] = Anchor::MaxSide;
    row.text->designSize.y = kNameHeight;
}

void AddLines(Legend::LegendListItem& row) {
    // The lines get a parent of their own, so that the card can fade them together through
    // fullContent.
    auto& lines = row.content->Object().AddChild("Lines").Add<Control>();
    lines.anchor = {Anchor::BothSides, Anchor::BothSides};
    row.fullContent = &lines;
    float sum = 0;
    for (int i = 0; i < LegendUtils::DataItemCount(row.kind); ++i) {
        const ColumnKind kind = LegendUtils::DataItemToKind(row.kind, i);
        const std::string name = "LegendTitle_" + std::string(Name(kind));
        // Noon takes two lines and is 22 + 16 = 38 high, the others 22.
        auto& line = *lines.Object()
                          .Instantiate(Legend::MakeLegendDataString(kind == ColumnKind::Noon), std::string(Name(kind)))
                          .Get<Legend::LegendDataString>();
        line.borderMin.x = kTextLeft;
        // Counted from the top: the first line stands at 40, and after a single line the next one
        // at 40 + 22 + 6 = 68.
        line.borderMax.y = kTop + sum;
        line.SetValueKind(kind);
        // The symbol has to come first, as SetValueTitle colours only the first code point. It
        // takes colorOn, which must be set by now.
        line.SetValueTitle(row.colorOn, LegendUtils::DataItemToSymbol(row.kind, i) + ("\u2002" + Localize(name)));
        row.dataStrings.emplace_back(&line);
        sum += line.designSize.y + kGap;
    }
    // The sum already ends with a gap, so 18 points stay free below the last line. Three single
    // lines give 3 * 28 + 40 + 12 = 136.
    row.fullSize = sum + kTop + 2 * kGap;
    if (row.kind != TableKind::Moon_CurrentInfo) return;
    row.objectIcon = lines.Object().Instantiate(MakeMoonPhase(kMoon), "Moon").Get<MoonPhaseControl>();
    row.objectIcon->anchor = {Anchor::MinSide, Anchor::MaxSide};
    // 29 - 17 = 12 puts the middle of the moon at 29, below the icon of the open card.
    row.objectIcon->borderMin.x = kTextLeft / 2 - kMoon / 2;
    row.objectIcon->borderMax.y = kTop + kGap;
}

}  // namespace

Engine::Template Legend::MakeLegendListItem(TableKind kind) {
    return [kind](SceneObject& object) {
        const std::string colorTag = std::string(Name(kind)) + "_Color";
        const auto& styles = Engine::Global<Styles>();
        auto& row = object.Add<LegendListItem>();
        // Set before AddTitle and AddLines, which choose texts, symbols and lines by it.
        row.kind = kind;
        row.colorOn = styles.ColorByKey(colorTag);
        row.colorOff = styles.ColorByKey("Legend_Off_Color");
        // Held at the right side, so that the negative borderMax.x of a tucked card pushes it
        // beyond the edge.
        row.anchor[0] = Anchor::MaxSide;
        row.SetMouseControl(true);
        SceneObject& content = object.AddChild("Content");
        row.content = &content.Add<Control>();
        row.content->anchor = {Anchor::BothSides, Anchor::BothSides};
        row.shortContent = &AddBox(content, "Glass", "GlassBackground");
        row.baseBackground = &AddBox(content, "Card", "PanelBackground");
        row.coloredBackground = &AddBox(content, "Light", colorTag);
        row.coloredBackground->material = std::make_shared<Engine::Material>("SoftLight");
        row.leftBorderLine = &AddBox(content, "Edge", colorTag);
        // Keeps the line at the left side of the card; SetCorners gives it its width along with
        // the radius.
        row.leftBorderLine->anchor[0] = Anchor::MinSide;
        AddTitle(row, colorTag);
        AddLines(row);
        row.blackout = &AddBox(content, "Touched", "PressedVeil");
        // Comes after the whole card is built, so that it reaches the children made above.
        UIUtils::ChangeStyleRecursively(object);
    };
}

// Sets the list and the shade of the controller. Its topBar and bottomBar are left to the caller.
void BuildLegend(SceneObject& object) {
    auto& legend = object.Add<LegendController>();
    legend.anchor = {Anchor::BothSides, Anchor::BothSides};
    legend.background = object.Instantiate(MakeBox({.radius = 0, .colorTag = "LegendShade"}), "Shade").Get<Colored>();
    // To the edges of the screen, behind the bars.
    legend.background->borderMin = legend.background->borderMax = {-100, -100};
    SceneObject& cards = object.AddChild("Cards");
    legend.legend = &cards.Add<DynamicList>();
    // At the right side and as high as the legend; no width is set here.
    legend.legend->anchor = {Anchor::MaxSide, Anchor::BothSides};
    legend.legend->discreteMagnet = false;
    // Keeps the first and the last card 6 points away from the ends of the list.
    legend.legend->minInset = legend.legend->maxInset = kGap;
    UIUtils::ChangeStyleRecursively(object);
}

}  // namespace Tovu::Quenvar::UI
