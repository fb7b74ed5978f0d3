/*
 * Shows how texts wrap, align and get cut to a width, in four scripts. BuildTextsPage adds
 * paragraphs and boxed lines to one object without giving them places: their order here is what
 * Column has to work with. AddParagraph and AddLine do the building, and the last paragraph shows
 * text with tags.
 */
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "gallery/interface/Column.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr const char* kLatin = "The core of the Milky Way clears the ridge at 23:48 and stands due south at 2:10.";
constexpr const char* kCyrillic = "Луна заходит в 22:15, и до рассвета небо остаётся тёмным.";
constexpr const char* kArmenian = "Արեւը մայր է մտնում 21:29-ին, լույսը մեղմ է մինչեւ 21:58։";
constexpr const char* kJapanese = "天の川の中心は午前二時ごろに真南に昇り、撮影に最適です。";

void AddParagraph(SceneObject& column, const char* text, const char* sizeTag = "SizeBody",
                  SpriteText::HorizontalAlignment alignment = SpriteText::HorizontalAlignment::Left) {
    column.Instantiate(MakeParagraph({.text = text, .sizeTag = sizeTag, .alignment = alignment}), "Paragraph");
}

// A box with one line in it, in a width that may be too small.
void AddLine(SceneObject& column, const char* text, float width) {
    SceneObject& row = column.AddChild("Line");
    auto& control = row.Add<Control>();
    // Fixed to one side across, so that designSize.x counts as the width of the box.
    control.anchor[0] = Anchor::MinSide;
    control.designSize = {width, 40};
    row.Instantiate(MakeBox({.radius = 8, .colorTag = "FieldBackground"}), "Box");
    // The margins take 24 points, so boxes of 220, 176 and 120 leave 196, 152 and 96 for the same
    // text.
    row.Instantiate(MakeText({.text = text, .left = 12, .right = 12}), "Text");
}

}  // namespace

void BuildTextsPage(SceneObject& page) {
    SceneObject& column = page.AddChild("Column");
    column.Add<Column>();
    AddParagraph(column, kLatin);
    AddParagraph(column, kCyrillic);
    AddParagraph(column, kArmenian);
    AddParagraph(column, kJapanese);
    // Mixes both kinds of line ends: wrapping at the width, and the break written in the text.
    AddParagraph(column, "Centred lines that wrap\nand a line of its own", "SizeLabel",
                 SpriteText::HorizontalAlignment::Center);
    AddParagraph(column, "On the right side", "SizeSmall", SpriteText::HorizontalAlignment::Right);
    for (const float width : {220.0f, 176.0f, 120.0f}) AddLine(column, "Golden hour at 21:04", width);

    SceneObject& tags = column.Instantiate(
        MakeParagraph({.text = "<color=#FFB554>Sun</color> 12.4°, <color=#A8C8F6>Moon</color> 38.1°, <b>core</b> "
                               "<i>below</i> the horizon"}),
        "Tags");
    // Has the tags read as colours and styles instead of letters. It is set on this one paragraph,
    // so tags in the others would not be covered by it.
    tags.Get<SpriteText>()->richText = true;
}

}  // namespace Tovu::Interface
