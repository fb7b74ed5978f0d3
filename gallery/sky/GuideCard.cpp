/*
 * Builds a scrolling page out of rows that exist before the list asks for them. An Add method
 * makes a row's object at once, keeps it inactive in rows_ and gives it a function that tells its
 * height for a width. When the list lays out, GetItemSpace calls that function and CreateItem
 * wakes the row. Adding does not refresh the list, so a fill starts with Clear and ends with
 * ShowFromTop or ResetContent.
 */
#include "gallery/sky/GuideCard.h"

#include <algorithm>
#include <string_view>

#include "app/legend/GeneralLegendDataProvider.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/Sprite9.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"

namespace Tovu::Quenvar {

using namespace Interface;
using Engine::SceneObject;

namespace {

constexpr float kMargin = 16;
constexpr float kWidestColumn = 520;
constexpr float kPicture = 168;
constexpr float kNight = 112;

}  // namespace

GuideCard::GuideCard() {
    anchor = {Anchor::BothSides, Anchor::BothSides};
    discreteMagnet = false;
    SetMouseControl(true);
}

void GuideCard::Clear() {
    // The objects are destroyed first, as dropping the references in rows_ would lose track of
    // them.
    for (const auto& row : rows_) row->Object().Destroy();
    rows_.clear();
    ResetContent();  // what comes next may fail half way
}

void GuideCard::ShowFromTop() {
    ScrollToPos(0, false, false);
    ResetContent();
}

void GuideCard::StayBelow(const Control& bar) {
    const float height = bar.Size(true).y;
    // This runs in each frame, so it stops while the bar keeps its height; a new height scrolls
    // the page back to its top.
    if (height == borderMax.y) return;
    borderMax.y = height;
    ShowFromTop();
}

void GuideCard::OnLayout() {
    maxInset = CoveredSize() + kMargin;
    ListControl::OnLayout();
}

// The row gets its side margins and its own height on the way. A width of 800 leaves (800 - 520) /
// 2 = 140 on each side and a column of 520; a width of 390 would give -65, so kMargin holds and
// the column is 358. The row's fit must be set by then, as calling an empty function throws.
float GuideCard::GetItemSpace(int, int index) const {
    Row& row = At(index);
    const float width = Size(true).x;
    row.borderMin.x = row.borderMax.x = std::max(kMargin, (width - kWidestColumn) / 2);
    return row.designSize.y = row.fit(width - 2 * row.borderMin.x);
}

Control* GuideCard::CreateItem(int, int index) {
    // Add has already made the row, so it is only switched on here; Clear is what destroys it.
    At(index).SetActive(true);
    return &At(index);
}

// The Row is added before build runs, so build can hang children below it. The returned reference
// stays valid while rows_ grows, since the vector holds references and not the rows. Callers whose
// height depends on their children pass an empty fit and set it right after.
GuideCard::Row& GuideCard::Add(const Engine::Template& build, std::function<float(float)> fit) {
    SceneObject& object = Object().Instantiate(
        [&](SceneObject& made) {
            made.Add<Row>().anchor[0] = Anchor::BothSides;
            build(made);
        },
        "Row");
    UIUtils::ChangeStyleRecursively(object);
    Row& row = *object.Get<Row>();
    row.fit = std::move(fit);
    row.SetActive(false);
    rows_.emplace_back(&row);
    return row;
}

void GuideCard::AddPicture(const std::shared_ptr<Engine::Texture>& picture) {
    const auto build = [&](SceneObject& row) {
        if (picture) {
            auto& sprite = row.AddChild("Picture").Add<Sprite9>();
            sprite.designSize = {kPicture, kPicture};
            sprite.color = {1, 1, 1, 1};
            sprite.SetTexture(picture);
        } else {
            row.Instantiate(MakeMoonPhase(kPicture * 0.9f), "Moon");
        }
    };
    const Row& row = Add(build, [](float) { return kPicture + 24; });
    if (auto* moon = GetChild<MoonPhaseControl>(row, "Moon")) {
        const auto phase = UI::Legend::GeneralLegendDataProvider::Shared().GetMoonPhaseParameters();
        moon->UpdateState(static_cast<float>(phase.phaseAngle), static_cast<float>(phase.moonAngle));
    }
}

void GuideCard::AddText(const std::string& text, const char* colorTag, const char* sizeTag, float gap) {
    if (text.empty()) return;
    // Comparing the bare pointers would compare addresses, not letters.
    const bool isTitle = std::string_view(sizeTag) == "SizeHeadline";
    const Row& row = Add(
        [&](SceneObject& object) {
            object.Instantiate(MakeParagraph({.text = text, .colorTag = colorTag, .sizeTag = sizeTag, .bold = isTitle}),
                               "Text");
        },
        {});
    auto* paragraph = GetChild<SpriteText>(row, "Text");
    // The paragraph takes the new width first, and only then is its height read.
    rows_.back()->fit = [paragraph, gap](float width) {
        paragraph->SetExpectedWidth(width);
        return paragraph->designSize.y + gap;
    };
}

void GuideCard::AddHeading(const std::string& text) {
    const Row& row = Add(
        [&](SceneObject& object) {
            object.Instantiate(
                MakeText({.text = text, .colorTag = "TextQuiet", .sizeTag = "SizeSection", .bold = true}), "Text");
        },
        [](float) { return 36; });
    GetChild<SpriteText>(row, "Text")->inCapitals = true;
}

void GuideCard::AddNight(std::shared_ptr<Engine::Texture> night) {
    std::vector<SpriteText*> hours;
    Add(
        [&](SceneObject& object) {
            auto& picture = object.AddChild("Night").Add<MaskedSprite>();
            picture.anchor = {Anchor::BothSides, Anchor::MaxSide};
            picture.designSize.y = kNight;
            picture.color = {1, 1, 1, 1};
            SetRoundMask(picture, 12);
            picture.SetTexture(std::move(night));
            for (int i = 0; i <= 4; ++i) {
                using enum SpriteText::HorizontalAlignment;
                // Gives 12, 18, 0, 6 and 12.
                SceneObject& hour = object.Instantiate(MakeText({.text = std::to_string((12 + 6 * i) % 24),
                                                                 .colorTag = "TextFaint",
                                                                 .sizeTag = "SizeCaption",
                                                                 .alignment = i == 0   ? Left
                                                                              : i == 4 ? Right
                                                                                       : Center}),
                                                       "Hour");
                auto& text = *hour.Get<SpriteText>();
                text.borderMax.y = kNight + 4;
                hours.push_back(&text);
            }
        },
        {});
    rows_.back()->fit = [hours](float width) {
        for (std::size_t i = 1; i < 4; ++i) {
            // A border on one side moves the middle of a label by half of it, hence the factor
            // two. For a width of 400 and i = 1, away is -100, the right border 200 and the
            // label's middle at 100. The first and last labels stay at the edges.
            const float away = width * (static_cast<float>(i) - 2) / 4;
            hours[i]->borderMin.x = std::max(0.0f, 2 * away);
            hours[i]->borderMax.x = std::max(0.0f, -2 * away);
        }
        return kNight + 40;
    };
}

void GuideCard::AddValues(const std::vector<Value>& values) {
    for (const auto& [name, text] : values) {
        const Row& row = Add(
            [&](SceneObject& object) {
                using enum SpriteText::HorizontalAlignment;
                object.Instantiate(MakeText({.text = name, .colorTag = "TextQuiet", .sizeTag = "SizeSmall"}), "Name");
                object.Instantiate(MakeText({.text = text, .sizeTag = "SizeSmall", .alignment = Right}), "Value");
            },
            {});
        rows_.back()->fit = [name = GetChild<SpriteText>(row, "Name"),
                             value = GetChild<SpriteText>(row, "Value")](float width) {
            constexpr float gap = 16, oneLine = 34, twoLines = 54, shift = 20;
            // For a width of 358, texts of 120 and 200 need 336 with the gap and share a line; 120
            // and 240 need 376, so the name moves up and the value down in a row of 54.
            const bool fits = name->GetTextWidth(name->Text()) + value->GetTextWidth(value->Text()) + gap <= width;
            name->borderMin.y = value->borderMax.y = fits ? 0 : shift;
            return fits ? oneLine : twoLines;
        };
    }
}

}  // namespace Tovu::Quenvar
