/*
 * Builds the rows of lists, the headers between them and the details at a row's right end. Both
 * kinds of row are filled by FillRow, which makes their texts, lines and pressed look; the
 * templates then add what stands on the left. Each template keeps copies of its arguments, since
 * it runs after the function that made it has returned.
 */
#include "common/interface/templates/Lists.h"

#include "common/interface/display/Sprite9.h"
#include "common/interface/lists/ImageListItem.h"
#include "common/interface/lists/ListItemDetails.h"
#include "common/interface/templates/Buttons.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

// Leaves (36 - 22) / 2 = 7 around the icon.
constexpr float kDisc = 36;
constexpr float kHeader = 40;

// MakeBox fills its parent, and here just the vertical anchor changes, so the line stays as wide
// as the row while it is 1 high at the given edge. It starts switched off, and nothing in these
// templates turns it on.
Control& AddLine(SceneObject& row, const char* name, Anchor side) {
    auto& line = *row.Instantiate(MakeBox({.radius = 0, .colorTag = "Separator"}), name).Get<Control>();
    line.anchor[1] = side;
    line.designSize.y = 1;
    line.Object().SetActive(false);
    return line;
}

// Takes a ListItem that is already on its object, so that an ImageListItem can be filled too.
// Children come in drawing order, with the pressed veil first and thus behind the cell.
void FillRow(ListItem& row, const ListItemOptions& options) {
    SceneObject& object = row.Object();
    row.anchor[0] = Anchor::BothSides;
    row.designSize.y = ListItem::Height;
    row.SetMouseControl(true);
    object.Instantiate(MakeBox({.radius = 0, .colorTag = "PressedVeil"}), "pressed");

    row.cell = &AddFilling(object, "Cell");
    SceneObject& cell = row.cell->Object();
    row.text = cell.Instantiate(MakeText({}), "Text").Get<SpriteText>();
    const TextOptions quiet{.colorTag = "TextQuiet", .sizeTag = "SizeSmall"};
    row.comment = cell.Instantiate(MakeText(quiet), "Comment").Get<SpriteText>();
    // An inset from the top: the comment has the cell's area less its upper 22, and so stands
    // lower than the text, which has all of it.
    row.comment->borderMax.y = 22;

    auto& below = object.AddChild("Below").Add<Control>();
    below.anchor = {Anchor::BothSides, Anchor::MaxSide};
    below.Object().SetActive(false);
    row.descriptionContainer = &below;
    row.description = below.Object().Instantiate(MakeParagraph(quiet), "Description").Get<SpriteText>();
    row.description->borderMin.y = 16;

    row.separator = &AddLine(object, "Separator", Anchor::MinSide);
    row.topSeparator = &AddLine(object, "Top separator", Anchor::MaxSide);
    // The texts are set last, when the row has pointers to all its parts.
    row.SetText(options.text);
    row.SetComment(options.comment);
}

}  // namespace

Engine::Template MakeListItem(const ListItemOptions& options) {
    return [options](SceneObject& object) {
        auto& row = object.Add<ListItem>();
        FillRow(row, options);
        // Without an icon SetLeft isn't called, and the row is complete as FillRow left it.
        if (options.icon.empty()) return;
        const IconOptions look{.picture = "circle", .colorTag = options.discColorTag, .size = kDisc};
        SceneObject& disc = object.Instantiate(MakeIcon(look), "Left");
        disc.Instantiate(MakeIcon({.picture = options.icon, .colorTag = options.colorTag, .size = 22}), "Icon");
        row.SetLeft(disc.Get<Control>());
    };
}

// All rows made from one template share the texture, which the template keeps alive through its
// own pointer.
Engine::Template MakeImageListItem(const ListItemOptions& options, std::shared_ptr<Engine::Texture> picture) {
    return [options, picture = std::move(picture)](SceneObject& object) {
        constexpr float kWidth = 72;
        auto& row = object.Add<ImageListItem>();
        FillRow(row, options);
        auto& image = object.AddChild("Left").Add<MaskedSprite>();
        image.designSize.x = kWidth;
        image.optionalTexture = picture;
        SetRoundMask(image, 4);
        // The text begins after the picture and a gap of 12: with an offset of 16 that would be 16
        // + 72 + 12 = 100.
        row.leftBorderFull = row.offset + kWidth + 12;
        row.needLayout = true;
        row.SetLeft(&image);
    };
}

Engine::Template MakeListHeader(const std::string& text) {
    return [text](SceneObject& object) {
        auto& header = object.Add<Control>();
        header.anchor[0] = Anchor::BothSides;
        header.designSize.y = kHeader;
        header.SetMouseControl(true);  // otherwise a tap would reach the row below
        object.Instantiate(MakeBox({.radius = 0, .colorTag = "PanelBackground"}), "Background");
        const TextOptions look{.text = text, .colorTag = "TextQuiet", .sizeTag = "SizeSection", .left = 16};
        object.Instantiate(MakeText(look), "title");
    };
}

// Makes both looks at once, the group of value and mark and the button with its line, and
// registers them as alternatives. It starts with the group; whoever wants the button changes the
// type afterwards.
Engine::Template MakeListItemDetails(const std::string& value) {
    return [value](SceneObject& object) {
        constexpr float kMark = 20;
        constexpr float kInner = 6;  // from the picture's edge to the mark's
        auto& details = object.Add<ListItemDetails>();
        auto& group = object.AddChild("Group").Add<Control>();
        group.designSize = {kMark, kMark};
        SceneObject& mark = group.Object().Instantiate(
            MakeIcon({.picture = "chevronRight", .colorTag = "TextFaint", .size = kMark}), "Mark");
        mark.Get<Control>()->anchor[0] = Anchor::MaxSide;
        // A negative inset moves the picture out by its empty margin, so that the visible mark
        // ends where the group ends.
        mark.Get<Control>()->borderMax.x = -kInner;
        if (!value.empty()) {
            auto& text = *group.Object()
                              .Instantiate(MakeLabel({.text = value, .colorTag = "TextQuiet"}), "Value")
                              .Get<SpriteText>();
            text.anchor[0] = Anchor::MinSide;
            // The group grows by the text and a gap. A value 50 wide gives 20 + 50 + 4 = 74, with
            // the text at the left end and the mark at the right.
            group.designSize.x += text.GetTextSizeSimple(value).x + 4;
        }
        SceneObject& button = object.Instantiate(MakeIconButton({.picture = "chevronRight"}), "Selectable group");
        // Its mark stands below those of other rows, its touch area reaches the edge of the list.
        button.Get<Control>()->anchor[0] = Anchor::MaxSide;
        button.Get<Control>()->borderMax.x = -18;
        auto& line = *button.Instantiate(MakeBox({.radius = 0, .colorTag = "Border"}), "Line").Get<Control>();
        line.anchor = {Anchor::MinSide, Anchor::Center};
        line.designSize = {1, 24};
        // The first place stays empty. The table has to be filled before SetCurrentType chooses
        // from it.
        details.detailsControls = {nullptr, &group, button.Get<Control>()};
        details.SetCurrentType(ItemDetailsType::Group);
    };
}

}  // namespace Tovu::Interface
