/*
 * Lists the help rows, each with words above a picture. Init makes the rows in advance and asks
 * DescriptionProvider for the pictures, which may come later. The list then borrows these rows:
 * GetItemSpace measures one, CreateItem shows it, and none is destroyed when it leaves the view.
 */
#include "app/screens/menu/DescriptionList.h"

#include <algorithm>

#include "app/screens/menu/DescriptionProvider.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "common/screens/menus/MenuContracts.h"
#include "engine/render/Texture.h"

namespace Tovu::Quenvar::UI {
namespace {

using Interface::Anchor;
using Interface::Control;

constexpr float kMargin = 16;
constexpr float kWidestPicture = 480;

// The label of a row with 40 points of text takes 12 + 40 + 20 = 72.
float HeightWithBorders(const Control& control) {
    return control.borderMin.y + control.designSize.y + control.borderMax.y;
}

}  // namespace

void DescriptionListItem::Fit(float width) {
    // The width has to be known before the height of the label is read below.
    label->SetExpectedWidth(width - label->borderMin.x - label->borderMax.x);
    // In a width of 600 the sides are 60 and the picture is 480 wide; in 360 they are 16 and it is
    // 328 wide.
    sprite->borderMin.x = sprite->borderMax.x = std::max(kMargin, (width - kWidestPicture) / 2);
    // Without a picture the sprite keeps the height it had.
    if (const auto picture = sprite->RealTex()) {
        const float ratio = static_cast<float>(picture->Height()) / static_cast<float>(picture->Width());
        sprite->designSize.y = ratio * (width - sprite->borderMin.x - sprite->borderMax.x);
    }
    // The sprite hangs from the upper edge, so this border pushes it below the words. With 72 for
    // them, a picture 360 high and 16 below it, the row is 448 high.
    sprite->borderMax.y = HeightWithBorders(*label);
    designSize.y = sprite->borderMax.y + sprite->designSize.y + sprite->borderMin.y;
}

DescriptionList::DescriptionList() {
    discreteMagnet = false;
    SetMouseControl(true);
}

// To be called once: each call appends a full set of rows.
void DescriptionList::Init() {
    for (int i = 0; i < DescriptionProvider::ItemCount; ++i) {
        auto& item = Interface::Menu::MenuBuilder::Create<DescriptionListItem>("Help/DescriptionItem", *this);
        item.Object().SetActive(false);
        item.label->SetText("<b>" + Localization::Localize("HELP_DESCRIPTION_ITEM_" + std::to_string(i)) + "</b>");
        items_.emplace_back(&item);
        // The answer may come after the list or the row is gone, so the callback holds references
        // that it can test.
        DescriptionProvider::LoadTexture(
            i, [list = Engine::Ref(this), item = items_.back()](std::shared_ptr<Engine::Texture> picture) {
                if (!list || !item || !picture) return;
                item->sprite->SetTexture(std::move(picture), true);
                list->SimpleResetContent();  // the row is higher now
            });
    }
}

void DescriptionList::OnLayout() {
    // Set before the base class lays out the rows, so that it works with the present value.
    maxInset = CoveredSize();
    ListControl::OnLayout();
}

// Measuring also arranges the row, although the method is const; a new width takes effect when the
// list asks again.
float DescriptionList::GetItemSpace(int /*section*/, int index) const {
    DescriptionListItem& item = *items_[static_cast<std::size_t>(index)];
    item.Fit(Size(true).x);
    return item.designSize.y;
}

// Hands out the row made in Init, which WillItemDestroy keeps for the next time.
Control* DescriptionList::CreateItem(int /*section*/, int index) {
    DescriptionListItem& item = *items_[static_cast<std::size_t>(index)];
    item.SetActive(true);
    return &item;
}

void BuildDescriptionItem(Engine::SceneObject& object) {
    auto& item = object.Add<DescriptionListItem>();
    item.anchor[0] = Anchor::BothSides;
    item.label = object.Instantiate(Interface::MakeParagraph({.left = kMargin, .right = kMargin}), "Label")
                     .Get<Interface::SpriteText>();
    // Init wraps the words in bold tags, which would otherwise show as plain letters.
    item.label->richText = true;
    item.label->borderMin.y = 12;
    item.label->borderMax.y = 20;
    auto& picture = object.AddChild("Picture").Add<Interface::MaskedSprite>();
    picture.anchor = {Anchor::BothSides, Anchor::MaxSide};
    picture.color = {1, 1, 1, 1};
    picture.borderMin.y = kMargin;
    Interface::SetRoundMask(picture, 12);
    item.sprite = &picture;
}

}  // namespace Tovu::Quenvar::UI
