/*
 * Lays out a page of rounded boxes: filled ones and frames at five radii, three cards with an icon
 * and two captions, and a filled and an outlined shape with a caption each. AddPlace makes an
 * empty child with a control at a given rectangle, and what is to be seen there is then
 * instantiated into it. Places count from the upper left corner of the page or, inside a card or
 * shape, of that object.
 */
#include "common/interface/templates/Pictures.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

Engine::SceneObject& AddPlace(Engine::SceneObject& page, const Engine::Rect& place) {
    Engine::SceneObject& object = page.AddChild("Place");
    PlaceOnPage(object.Add<Control>(), place);
    return object;
}

void AddCard(Engine::SceneObject& page, float y, const char* icon, const char* color, const char* title,
             const char* value) {
    Engine::SceneObject& card = AddPlace(page, {0, y, 0, 72});
    // PlaceOnPage has anchored the card to the left alone. Held at both sides it spans the page,
    // so the width of 0 in its place doesn't matter.
    card.Get<Control>()->anchor[0] = Anchor::BothSides;
    card.Instantiate(MakeShadow(), "Shadow");
    card.Instantiate(MakeBox({.radius = 12}), "Background");
    PlaceOnPage(*card.Instantiate(MakeIcon({.picture = icon, .colorTag = color}), "Icon").Get<Control>(),
                {16, 24, 24, 24});
    AddCaption(card, title, {56, 24}, "SizeSmall", "TextQuiet");
    AddCaption(card, value, {56, 48}, "SizeLabel", "Text");
}

}  // namespace

void BuildBoxesPage(Engine::SceneObject& page) {
    float x = 0;
    for (const int radius : {8, 12, 16, 20, 24}) {
        AddCaption(page, std::to_string(radius), {x, 16}, "SizeCaption");
        AddPlace(page, {x, 32, 48, 48}).Instantiate(MakeBox({.radius = radius, .colorTag = "ButtonPressed"}), "Box");
        if (radius > 0) {
            AddPlace(page, {x, 96, 48, 48})
                .Instantiate(MakeBox({.radius = radius, .isFrame = true, .colorTag = "Border"}), "Frame");
        }
        // 48 for the box and 12 between: the fifth starts at 240 and ends at 288.
        x += 60;
    }
    // The cards follow each other every 88: 72 of card, 16 of gap.
    AddCard(page, 176, "sunset", "SunColor", "Sunset", "21:29 at 312°");
    AddCard(page, 264, "moonrise", "MoonColor", "Moonrise", "23:48 at 124°");
    AddCard(page, 352, "milkyWay", "MilkyWayColor", "Milky Way core", "0:10 to 3:25");

    Engine::SceneObject& pill = AddPlace(page, {0, 456, 136, 48});
    pill.Instantiate(MakeBox({.radius = 12, .colorTag = "MainButton"}), "Box");
    AddCaption(pill, "Plan tonight", {17, 24}, "SizeLabel", "TextOnAccent");
    Engine::SceneObject& outlined = AddPlace(page, {152, 456, 136, 48});
    outlined.Instantiate(MakeBox({.radius = 12, .isFrame = true, .colorTag = "Accent"}), "Frame");
    AddCaption(outlined, "Not tonight", {20, 24}, "SizeLabel", "Accent");
}

}  // namespace Tovu::Interface
