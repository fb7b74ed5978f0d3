/*
 * Builds a scrolling card out of rows and lays them out for the width at hand. An Add method makes
 * the controls of its row at once, hidden, and leaves a fit function that takes a width, places
 * the controls and returns the height. The list asks GetItemSpace for a row's height, which runs
 * that function, and CreateItem to show the row. New content takes Clear, then the Add calls, then
 * ShowFromTop or ShowInPlace. Pictures may come later than their row; till then their place stays
 * empty.
 */
#include "gallery/guide/GuideCard.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "app/legend/GeneralLegendDataProvider.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/templates/MoonPhase.h"
#include "common/interface/templates/Pictures.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/render/Texture.h"
#include "sky/model/texts/AstroDateFormatter.h"

namespace Tovu::Quenvar {

using namespace Interface;
using Engine::SceneObject;

namespace {

constexpr float kMargin = 16;
constexpr float kWidestColumn = 520;
constexpr float kPicture = 168;
constexpr float kGauge = 68;
constexpr float kGap = 16;
constexpr float kMark = 24;

// As many as fit, but no row that is nearly empty.
int ColumnsFor(int count, float width, float narrowest) {
    // n columns take n * narrowest and n - 1 gaps, hence the extra gap on both sides: 488 wide and
    // 140 at least give 504 / 156, so 3. Four items would then leave one alone in the second row;
    // spread over the 2 rows they make 4 / 2 = 2 columns. The count has to be above 0, or the last
    // division is by zero.
    const int most = std::max(1, static_cast<int>((width + kGap) / (narrowest + kGap)));
    const int rows = (count + most - 1) / most;
    return (count + rows - 1) / rows;
}

void ShowWhenThere(SpriteBase& sprite, const LatePicture& picture) {
    sprite.color = {1, 1, 1, 0};
    sprite.SetTexture(Engine::WhiteTexture());
    picture.Then(&sprite, [&sprite](const Picture& texture) {
        if (!texture) return;
        sprite.color.a = 1;
        sprite.SetTexture(texture);
    });
}

// The Moon of this moment in place of a missing one.
Control& AddPictureOrMoon(SceneObject& parent, const LatePicture& picture, Engine::Vector2 size,
                          std::optional<double> moonPhase = {}) {
    // Only a picture known to be missing is replaced. One that is still on its way gets the
    // sprite, which stays invisible if nothing comes.
    if (!IsNone(picture)) return AddPicture(parent, picture, size);
    auto& moon = *parent.Instantiate(MakeMoonPhase(size.y * 0.9f), "Moon").Get<MoonPhaseControl>();
    const auto phase = UI::Legend::GeneralLegendDataProvider::Shared().GetMoonPhaseParameters();
    moon.UpdateState(static_cast<float>(moonPhase.value_or(phase.phaseAngle)), static_cast<float>(phase.moonAngle));
    return moon;
}

// The first ones have their places, and the others show where these leave them room.
void PlaceHours(const std::vector<std::pair<SpriteText*, float>>& hours, float width) {
    constexpr float kEdge = 8, kBetween = 8;
    std::vector<const SpriteText*> shown;
    for (const auto& [text, part] : hours) {
        const float own = text->designSize.x;
        // Centred on its part of the width, but 8 from either edge: in 488, a text of 40 stands at
        // 102 for a part of 0.25, and at 8 for 0. The text may not be wider than the width less
        // 16, as clamp needs its bounds in order.
        const float left = text->borderMin.x = std::clamp(part * width - own / 2, kEdge, width - own - kEdge);
        text->SetActive(std::ranges::none_of(shown, [&](const SpriteText* other) {
            return left < other->borderMin.x + other->designSize.x + kBetween &&
                   other->borderMin.x < left + own + kBetween;
        }));
        // A hidden text isn't noted, so it takes no room from those after it.
        if (text->Object().IsActive()) shown.push_back(text);
    }
}

struct PlacedMark {
    Control* control;
    std::vector<Engine::Vector2> places;
};

// Each where it has room, first with its name and else without; those that find none don't show.
void PlaceMarks(const std::vector<PlacedMark>& marks, Engine::Vector2 picture) {
    struct Box {
        Engine::Vector2 at, size;
    };
    std::vector<Box> taken;
    const auto hasRoom = [&](const Box& box) {
        constexpr float kEdge = 8, kAcross = 6, kUp = 2;
        const Engine::Vector2 end = box.at + box.size;
        return box.at.x >= kEdge && end.x <= picture.x - kEdge && box.at.y > NightHeight(0) * picture.y &&
               end.y <= picture.y - kAcross && std::ranges::none_of(taken, [&](const Box& other) {
                   return box.at.x < other.at.x + other.size.x + kAcross && other.at.x < end.x + kAcross &&
                          box.at.y < other.at.y + other.size.y + kUp && other.at.y < end.y + kUp;
               });
    };
    for (const auto& [mark, places] : marks) {
        auto* name = GetChild<SpriteText>(*mark, "Name");
        // Off first, since this runs again for a new width, where a mark may lose its room.
        mark->SetActive(false);
        // The name needs its own width, 4 before it and 8 after. The places are all tried with the
        // name before the mark is tried alone.
        for (const float width : {kMark + 12 + name->designSize.x, kMark}) {
            const auto boxAt = [&](const Engine::Vector2& place) {
                // The mark's picture, and not the whole box, is centred on the place, and the name
                // runs to the right: (0.5, 0.5) in 488 x 112 puts the corner at (232, 44).
                return Box{{place.x * picture.x - kMark / 2, place.y * picture.y - kMark / 2}, {width, kMark}};
            };
            const auto place = std::ranges::find_if(places, hasRoom, boxAt);
            if (place == places.end()) continue;
            const Box box = taken.emplace_back(boxAt(*place));
            mark->borderMin = box.at;
            mark->designSize = box.size;
            mark->SetActive(true);
            name->SetActive(width > kMark);
            break;
        }
    }
}

}  // namespace

std::string GuideText(const std::string& key, std::initializer_list<std::pair<const char*, std::string>> values) {
    std::string text = Localization::Localize(key, "guide");
    // The place for a value called time is written %{time}. The values go in one after the other,
    // so a value that itself holds the place of a later one has it filled as well.
    for (const auto& [name, value] : values) text = Replace(std::move(text), "%{" + std::string(name) + "}", value);
    return text;
}

bool IsNone(const LatePicture& picture) {
    // A picture that is still loading isn't none; the answer has to be there and empty.
    return picture.IsDone() && !picture.Get();
}

Sprite9& AddPicture(SceneObject& parent, const LatePicture& picture, Engine::Vector2 size) {
    auto& sprite = parent.AddChild("Picture").Add<Sprite9>();
    sprite.designSize = size;
    ShowWhenThere(sprite, picture);
    return sprite;
}

GuideCard::GuideCard() {
    anchor = {Anchor::BothSides, Anchor::BothSides};
    discreteMagnet = false;
    SetMouseControl(true);
}

void GuideCard::Clear() {
    // The rows are reached through rows_, so they are destroyed before it is emptied. The fit
    // functions, with their bare pointers to a row's controls, belong to the rows and go with
    // them.
    for (const auto& row : rows_) row->Object().Destroy();
    rows_.clear();
    ResetContent();  // what comes next may fail half way
}

void GuideCard::ShowFromTop() {
    position_ = 0;
    StartGlide(0);
    ResetContent();
}

void GuideCard::ShowInPlace() {
    ResetContent();
    // position_ is read after the reset, so this relies on ResetContent to leave it alone.
    if (position_ > 0) ScrollToPos(position_, false, false);
}

void GuideCard::StayBelow(const Control& bar) {
    borderMax.y = bar.Size(true).y;
}

void GuideCard::OnLayout() {
    maxInset = CoveredSize() + kMargin;
    ListControl::OnLayout();
}

// Centres the column once the card is wider than 552: at 600 the borders are 40 and the row is
// 520, at 390 they are 16 and the row is 358. Measuring also places the row's controls, so this
// does more than answer.
float GuideCard::GetItemSpace(int, int index) const {
    Row& row = At(index);
    const float width = Size(true).x;
    row.borderMin.x = row.borderMax.x = std::max(kMargin, (width - kWidestColumn) / 2);
    return row.designSize.y = row.fit(width - 2 * row.borderMin.x);
}

Control* GuideCard::CreateItem(int, int index) {
    At(index).SetActive(true);
    return &At(index);
}

// The controls exist when this returns. Callers whose fit needs pointers to them pass an empty one
// and set it through rows_.back() right after, before another row is added.
GuideCard::Row& GuideCard::Add(const Engine::Template& build, std::function<float(float)> fit) {
    SceneObject& object = Object().Instantiate(
        [&](SceneObject& made) {
            made.Add<Row>().anchor[0] = Anchor::BothSides;
            build(made);
        },
        "Row");
    // After the template has run, so that it reaches the controls made there, and before fit
    // measures them.
    UIUtils::ChangeStyleRecursively(object);
    Row& row = *object.Get<Row>();
    row.fit = std::move(fit);
    row.SetActive(false);
    rows_.emplace_back(&row);
    return row;
}

void GuideCard::AddPicture(const LatePicture& picture) {
    // The row is 168 + 48 = 216 high at any width. The box and the picture get the same lower
    // border of 20.
    const Row& row = Add(
        [&](SceneObject& object) {
            object.Instantiate(MakeBox({.radius = 16, .colorTag = "ScreenBackground"}), "Sky");
            AddPictureOrMoon(object, picture, {kPicture, kPicture}).borderMin.y = 20;
        },
        [](float) { return kPicture + 48; });
    GetChild<Control>(row, "Sky")->borderMin.y = 20;
}

void GuideCard::AddAnswer(const std::string& text, const std::string& note, int value, const LatePicture& gauge) {
    const Row& row = Add(
        [&](SceneObject& object) {
            object.Instantiate(
                MakeParagraph({.text = text, .sizeTag = "SizeHeadline", .bold = true, .right = kGauge + kGap}), "Text");
            object.Instantiate(MakeParagraph({.text = note, .colorTag = "TextQuiet", .sizeTag = "SizeSmall"}), "Note");
            Control& ring = Quenvar::AddPicture(object, gauge, {kGauge, kGauge});
            ring.anchor = {Anchor::MaxSide, Anchor::MaxSide};
            ring.Object().Instantiate(MakeText({.text = std::to_string(value),
                                                .sizeTag = "SizeTitle",
                                                .alignment = SpriteText::HorizontalAlignment::Center,
                                                .bold = true}),
                                      "Value");
        },
        {});
    rows_.back()->fit = [text = GetChild<SpriteText>(row, "Text"),
                         note = GetChild<SpriteText>(row, "Note")](float width) {
        // Lines of about the same length.
        const float most = width - kGauge - kGap;
        const auto heightIn = [&](float column) { return text->GetTextSizeSimple(text->Text(), column).y; };
        // Narrows the column in steps of 8 as long as the text needs no further line, down to
        // about half: in a row of 358 it starts at 274 and, if the text would need another line at
        // 194, ends at 202.
        float column = most;
        while (column > most / 2 && heightIn(column - 8) == heightIn(most)) column -= 8;
        // The widths come first, because they settle the heights in designSize that are read
        // below. With a text of 52 and a note of 18 the row is 52 + 6 + 18 + 20 = 96 high; a short
        // one is held open by the gauge at 68 + 20.
        text->SetExpectedWidth(column);
        note->SetExpectedWidth(width - kGauge - kGap);
        note->borderMax.y = text->designSize.y + 6;
        return std::max(kGauge, note->borderMax.y + note->designSize.y) + 20;
    };
}

void GuideCard::AddText(const std::string& text, const char* colorTag, const char* sizeTag, float gap) {
    if (text.empty()) return;
    // Compares the characters and not the pointers, so the tag may come from anywhere. A headline
    // is bold.
    const bool isTitle = std::string_view(sizeTag) == "SizeHeadline";
    const Row& row = Add(
        [&](SceneObject& object) {
            object.Instantiate(MakeParagraph({.text = text, .colorTag = colorTag, .sizeTag = sizeTag, .bold = isTitle}),
                               "Text");
        },
        {});
    auto* paragraph = GetChild<SpriteText>(row, "Text");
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

void GuideCard::AddNight(const LatePicture& night) {
    std::vector<Hour> hours;
    for (const int hour : {18, 0, 6}) {
        const Astronomy::AstroDate date(2000, 1, 1, hour, 0, 0, {});
        // The picture runs from noon to noon with midnight in the middle: 18 h is at 0.25, 0 h at
        // 0.5 and 6 h at 0.75. The date serves just to write the hour.
        hours.push_back({((hour + 12) % 24) / 24.0, Sky::AstroDateFormatter::FormatHour(date)});
    }
    AddNight(night, 112, hours);
}

void GuideCard::AddNight(const LatePicture& night, float height, const std::vector<Hour>& hours,
                         const std::vector<Mark>& marks) {
    std::vector<PlacedMark> placed;
    std::vector<std::pair<SpriteText*, float>> hourTexts;
    Add(
        [&](SceneObject& object) {
            auto& picture = object.AddChild("Night").Add<MaskedSprite>();
            picture.anchor = {Anchor::BothSides, Anchor::MaxSide};
            picture.designSize.y = height;
            SetRoundMask(picture, 16);
            ShowWhenThere(picture, night);
            for (const Hour& hour : hours) {
                auto& text =
                    *picture.Object()
                         .Instantiate(
                             MakeLabel({.text = hour.text, .colorTag = hour.colorTag, .sizeTag = "SizeCaption"}),
                             "Hour")
                         .Get<SpriteText>();
                text.anchor = {Anchor::MinSide, Anchor::MinSide};
                text.borderMin.y = height * 0.075f - text.designSize.y / 2;
                hourTexts.emplace_back(&text, static_cast<float>(hour.part));
            }
            for (const Mark& mark : marks) {
                auto& control = picture.Object().AddChild("Mark").Add<Control>();
                control.anchor = {Anchor::MinSide, Anchor::MinSide};
                control.Object().Instantiate(MakeBox({.radius = 12, .colorTag = "GlassBackground"}), "Ground");
                AddPictureOrMoon(control.Object(), mark.picture, {kMark, kMark}).anchor[0] = Anchor::MinSide;
                auto& text = *control.Object()
                                  .Instantiate(MakeLabel({.text = mark.name, .sizeTag = "SizeCaption"}), "Name")
                                  .Get<SpriteText>();
                text.anchor[0] = Anchor::MinSide;
                text.borderMin.x = kMark + 4;
                placed.push_back({&control, mark.places});
            }
        },
        {});
    // Copies the two lists, which outlive this function that way. They are full by now, as Add has
    // run the template; a copy made in the call to Add could still be empty.
    rows_.back()->fit = [=](float width) {
        PlaceHours(hourTexts, width);
        PlaceMarks(placed, {width, height});
        return height + 16;
    };
}

void GuideCard::AddCells(const std::vector<Cell>& cells, const Grid& grid) {
    if (cells.empty()) return;
    struct Parts {
        Control* cell;
        Control* picture;
        SpriteText *name, *note, *value, *valueNote;
    };
    std::vector<Parts> parts;
    Add(
        [&](SceneObject& object) {
            using enum SpriteText::HorizontalAlignment;
            for (const Cell& cell : cells) {
                auto& control = object.AddChild("Cell").Add<Button>();
                control.anchor = {Anchor::MinSide, Anchor::MaxSide};
                if (cell.tapped) {
                    control.SetMouseControl(true);
                    // The handler holds its own copy of tapped, since cells belongs to the caller
                    // and may be gone by the click.
                    control.OnButtonClick.Add([tapped = cell.tapped](Button&) { tapped(); });
                }
                Control& picture =
                    cell.icon.empty()
                        ? AddPictureOrMoon(control.Object(), cell.picture, grid.picture, cell.moonPhase)
                        : *control.Object()
                               .Instantiate(MakeIcon({.picture = cell.icon, .colorTag = "TextQuiet"}), "Icon")
                               .Get<Control>();
                picture.anchor = {Anchor::MinSide, grid.isBelow ? Anchor::MaxSide : Anchor::Center};
                const auto add = [&](const std::string& text, const char* color, const char* size, float y,
                                     SpriteText::HorizontalAlignment alignment) {
                    auto* line =
                        control.Object()
                            .Instantiate(
                                MakeText({.text = text, .colorTag = color, .sizeTag = size, .alignment = alignment}),
                                "Line")
                            .Get<SpriteText>();
                    // Opposite borders shift the line by y without changing its height, and below
                    // zero is up: with a note the name goes 10 up and the note 11 down, without
                    // one the name isn't shifted.
                    line->borderMax.y = y;
                    line->borderMin.y = -y;
                    return line;
                };
                const float up = cell.note.empty() ? 0 : -10, valueUp = cell.valueNote.empty() ? 0 : -10;
                parts.push_back({&control, &picture,
                                 add(cell.name, "Text", grid.isBelow ? "SizeSmall" : "SizeBody", up, Left),
                                 add(cell.note, "TextQuiet", grid.isBelow ? "SizeCaption" : "SizeSection", 11, Left),
                                 add(cell.value, "Text", "SizeBody", valueUp, Right),
                                 add(cell.valueNote, "TextQuiet", "SizeSection", 11, Right)});
            }
        },
        {});
    rows_.back()->fit = [=](float width) {
        const int count = static_cast<int>(parts.size()), columns = ColumnsFor(count, width, grid.narrowest);
        const int rows = (count + columns - 1) / columns;
        float column = (width - kGap * static_cast<float>(columns - 1)) / static_cast<float>(columns);
        if (grid.isBelow) column = std::min(column, 2 * grid.narrowest);
        // Above its text the picture fills the column and keeps its proportions: 160 x 120 in a
        // column of 200 becomes 200 x 150, and the cell 206 high.
        const float pictureHeight = grid.picture.y * (grid.isBelow ? column / grid.picture.x : 1);
        const float height = grid.isBelow ? pictureHeight + 56 : std::max(56.0f, pictureHeight + 14);
        int index = 0;
        for (const auto& [cell, picture, name, note, value, valueNote] : parts) {
            cell->designSize = {column, height};
            cell->borderMin.x = static_cast<float>(index % columns) * (column + kGap);
            cell->borderMax.y = static_cast<float>(index / columns) * height;
            // Counted up before its use below, where index < count then means that another cell
            // follows. The border for that case is 4 - 16 = -12, which lets the name run 12 past
            // its cell.
            ++index;
            if (grid.isBelow) {
                picture->designSize = {column, pictureHeight};
                // Of the 56 below the picture the name takes 4 to 24, and the note 22 to 40.
                name->borderMax.y = pictureHeight + 4;
                name->borderMin.y = height - pictureHeight - 24;
                // A long name reaches almost to the next one, and the last as far as there is room.
                name->borderMax.x = index < count ? 4 - kGap : cell->borderMin.x + column - width;
                note->borderMax.y = pictureHeight + 22;
                note->borderMin.y = height - pictureHeight - 40;
                continue;
            }
            // The wider of the two texts on the right. The name and the note end 8 before it, or
            // use the full width when it is 0.
            const float right =
                std::max(value->GetTextWidth(value->Text()), valueNote->GetTextWidth(valueNote->Text()));
            name->borderMin.x = note->borderMin.x = grid.picture.x + 12;
            picture->borderMin.x = (grid.picture.x - picture->designSize.x) / 2;
            name->borderMax.x = note->borderMax.x = right > 0 ? right + 8 : 0;
        }
        return static_cast<float>(rows) * height + 8;
    };
}

void GuideCard::AddValues(const std::vector<Value>& values) {
    if (values.empty()) return;
    constexpr float height = 54, narrowest = 140;
    std::vector<std::pair<SpriteText*, SpriteText*>> texts;
    Add(
        [&](SceneObject& object) {
            const auto add = [&](const std::string& text, const char* color, const char* size) {
                auto* line = object.Instantiate(MakeText({.text = text, .colorTag = color, .sizeTag = size}), "Text")
                                 .Get<SpriteText>();
                line->anchor = {Anchor::MinSide, Anchor::MaxSide};
                return line;
            };
            for (const auto& [name, text] : values)
                texts.emplace_back(add(name, "TextQuiet", "SizeSection"), add(text, "Text", "SizeBody"));
        },
        {});
    // In columns; a long one takes the width that it needs.
    rows_.back()->fit = [texts](float width) {
        const int columns = ColumnsFor(static_cast<int>(texts.size()), width, narrowest);
        // The column includes its gap, so that place times column is the left edge. At 488 with
        // three columns it is 168; a text of 200 needs 216 with its gap and takes two, 2 * 168 -
        // 16 = 320 wide.
        const float column = (width + kGap) / static_cast<float>(columns);
        int place = 0;
        for (const auto& [name, value] : texts) {
            const float needed = std::max(name->GetTextWidth(name->Text()), value->GetTextWidth(value->Text())) + kGap;
            const int wide = std::clamp(static_cast<int>(std::ceil(needed / column)), 1, columns);
            // What doesn't fit into the rest of the row starts the next: at place 2 of 3 with two
            // columns needed, place goes on to 3. As wide is at most columns, a new row has room
            // for it.
            if (place % columns + wide > columns) place += columns - place % columns;
            const float left = static_cast<float>(place % columns) * column;
            const float top = static_cast<float>(place / columns) * height;
            name->designSize = {static_cast<float>(wide) * column - kGap, 18};
            value->designSize = {name->designSize.x, 22};
            name->borderMin.x = value->borderMin.x = left;
            name->borderMax.y = top;
            value->borderMax.y = top + 18;
            place += wide;
        }
        // place counts the skipped columns as well, so 5 places in 3 columns make 2 rows and 2 *
        // 54 + 12 = 120.
        return static_cast<float>((place + columns - 1) / columns) * height + 12;
    };
}

}  // namespace Tovu::Quenvar
