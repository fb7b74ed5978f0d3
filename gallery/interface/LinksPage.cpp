/*
 * Puts samples of special texts into one column: links that answer to touch, links that are only
 * coloured, lines in a scrolling text, a crossed-out price and a waiting wheel. The link handlers
 * write what they heard into a line below the texts, so that line is made before they are
 * attached. The samples set no vertical place of their own and leave that to the Column.
 */
#include <fmt/format.h>

#include "common/interface/display/CrossedText.h"
#include "common/interface/display/HrefAnalyzer.h"
#include "common/interface/display/ScrollingText.h"
#include "common/interface/display/SimpleWaitWheel.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "gallery/interface/Column.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

void AddLinks(SceneObject& column) {
    // The text mixes directions on purpose: its second line runs from right to left, with a link
    // that holds a number, a percent sign and brackets.
    SceneObject& object = column.Instantiate(
        MakeParagraph({.text = "Read how to <a href=\"core\">photograph the core of the Milky Way</a>, or see <a "
                               "href=\"eclipse\">the next eclipse</a>. Hold a link to mark it.\n"
                               "ראו גם את <a href=\"moon\">הירח (61 %)</a> הלילה.",
                       .sizeTag = "SizeLabel"}),
        "Links");
    auto& text = *object.Get<SpriteText>();
    // Tags are markup only in rich text, and the analyzer goes on the same object as the text
    // whose links it serves.
    text.richText = true;
    object.Add<HrefAnalyzer>();

    const std::string quiet = "The same <a href=\"core\">core</a> where nobody can touch it.";
    // Looks up a style colour for each tag that ColorizeHrefs asks about. The result is put into
    // the string while the page is built.
    const auto colorByKey = [](const std::string& tag) { return Engine::Global<Styles>().ColorByKey(tag); };
    // This paragraph gets no HrefAnalyzer and no handlers, so its links differ from plain text by
    // colour alone. It still needs rich text.
    column.Instantiate(MakeParagraph({.text = UIUtils::ColorizeHrefs(quiet, colorByKey)}), "Only coloured")
        .Get<SpriteText>()
        ->richText = true;

    auto& heard = *column.Instantiate(MakeParagraph({.text = "Nothing opened yet", .colorTag = "TextQuiet"}), "Heard")
                       .Get<SpriteText>();
    // Makes one handler for each event. The handler keeps a reference to the text component and a
    // copy of the literal's pointer, so nothing in it points to this function's locals. Holding
    // the second link writes: Held "eclipse".
    const auto tell = [&](const char* what) {
        return [&heard, what](SpriteText&, const OpenHrefEventsArg& link) {
            heard.SetText(fmt::format("{} \"{}\"", what, link.href));
        };
    };
    text.OpenHref.Add(tell("Opened"));
    text.PressHref.Add(tell("Held"));
}

// The box has the same fixed width of 240 for each line, so a long and a short one can be
// compared.
void AddScrolling(SceneObject& column, const char* line) {
    SceneObject& row = column.AddChild("Scrolling");
    auto& control = row.Add<Control>();
    control.anchor[0] = Anchor::MinSide;
    control.designSize = {240, 48};
    row.Instantiate(MakeBox({.radius = 8, .colorTag = "FieldBackground"}), "Box");
    row.Instantiate(MakeScrollingText({.text = line, .alignment = SpriteText::HorizontalAlignment::Center}), "Text");
}

void AddCrossed(SceneObject& column) {
    SceneObject& row = column.AddChild("Prices");
    // The width of 0 doesn't matter, as the row is stretched between both sides on the next line.
    // Only the height of 32 counts.
    row.Add<Control>().designSize = {0, 32};
    row.Get<Control>()->anchor[0] = Anchor::BothSides;
    auto& crossed =
        *row.Instantiate(MakeCrossedText({.text = "$29.90", .colorTag = "TextFaint", .sizeTag = "SizeTitle"}),
                         "Old price")
             .Get<Control>();
    crossed.anchor[0] = Anchor::MinSide;
    auto& now = *row.Instantiate(MakeLabel({.text = "$19.90", .colorTag = "Accent", .sizeTag = "SizeTitle"}), "Price")
                     .Get<Control>();
    now.anchor[0] = Anchor::MinSide;
    // Both prices hang on the left side, so the new one is moved past the old. The distance is
    // fixed, not measured: a longer old price or another text size needs another number.
    now.borderMin.x = 92;
}

}  // namespace

void BuildLinksPage(SceneObject& page) {
    SceneObject& column = page.AddChild("Column");
    column.Add<Column>().gap = 20;
    AddLinks(column);
    AddScrolling(column, "Aoraki Mackenzie International Dark Sky Reserve");
    AddScrolling(column, "Lake Tekapo");
    AddCrossed(column);

    auto& wheel = column.AddChild("Wheel").Add<SimpleWaitWheel>();
    // Holds the wheel at the left with its own width of 32, where BothSides would stretch it over
    // the column.
    wheel.anchor[0] = Anchor::MinSide;
    wheel.designSize = {32, 32};
    wheel.textureName = "wait";
    wheel.colorTag = "Accent";
}

}  // namespace Tovu::Interface
