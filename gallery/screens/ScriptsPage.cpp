/*
 * Shows how text in Arabic and Hebrew is made ready for the screen, one line for each step, and
 * which shapes some Arabic letters take. Each entry of kSteps joins a name with a function;
 * AddSteps draws its line for the sample and again whenever the field changes. AddShapes builds a
 * fixed table that does not depend on the field.
 */
#include "common/foundation/scripts/Arabic.h"
#include "common/foundation/scripts/BidiConvert.h"
#include "common/interface/fields/EditText.h"
#include "common/interface/templates/Fields.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Utf8.h"
#include "gallery/interface/Column.h"
#include "gallery/interface/Gallery.h"
#include "gallery/interface/Pages.h"

namespace Tovu::Interface {
namespace {

using Engine::SceneObject;

constexpr const char* kSample = "القمر 61 % מעל תל אביב";

// Takes from a text its right to be read from the right.
std::string FromTheLeft(const std::string& text) {
    // U+202D forces the direction from left to right and U+202C ends that. Without them the
    // screen's text would put the characters in order itself and hide what the step did.
    return Engine::ToUtf8(U"\u202D") + text + Engine::ToUtf8(U"\u202C");
}

std::string Apart(const std::string& text) {
    // Works on code points, because a letter takes several bytes in UTF-8.
    std::u32string letters = Engine::ToCodePoints(text);
    for (char32_t& letter : letters) letter = Arabic::LinkChar(letter, Arabic::Join::Isolated);
    return Engine::ToUtf8(letters);
}

// `show` is a plain function pointer, so the lambdas in the table must not capture anything.
struct Step {
    const char* name;
    std::string (*show)(const std::string& text);
};
// Letters are joined before the order is changed, because their shapes depend on their neighbours
// in the stored order. The last entry passes the text on untouched, to compare.
constexpr Step kSteps[] = {
    {"Each character as it is stored", [](const std::string& text) { return FromTheLeft(Apart(text)); }},
    {"Letters joined", [](const std::string& text) { return FromTheLeft(Arabic::LinkText(text)); }},
    {"Put in the order of reading",
     [](const std::string& text) { return FromTheLeft(BidiConvert::Instance().Convert(Arabic::LinkText(text))); }},
    {"The same by the screen's own texts", [](const std::string& text) { return text; }},
};

void AddSteps(SceneObject& column, EditText& field) {
    for (const Step& step : kSteps) {
        column.Instantiate(MakeParagraph({.text = step.name, .colorTag = "TextQuiet", .sizeTag = "SizeSmall"}), "Step");
        auto& line = *column.Instantiate(MakeParagraph({.text = step.show(kSample), .sizeTag = "SizeTitle"}), step.name)
                          .Get<SpriteText>();
        // `step` refers to an entry of the static table and so stays valid after this function
        // returns.
        field.OnTextChanged.Add([&line, &step](EditText&, const std::string& text) { line.SetText(step.show(text)); });
    }
}

// Where a letter stands among others: one that joins only backwards has no shape for a beginning.
void AddShapes(SceneObject& column) {
    constexpr const char* kPlaces[] = {"Alone", "Last", "First", "Between"};
    SceneObject& table = column.AddChild("Shapes");
    auto& area = table.Add<Control>();
    area.anchor[0] = Anchor::BothSides;
    constexpr float kWidth = 72;
    // The number of the column is cast to Arabic::Join, so kPlaces must keep the order of that
    // enum.
    for (int place = 0; place < 4; ++place) {
        const float x = kWidth * static_cast<float>(place);
        AddCaption(table, kPlaces[place], {x, 12});
        float y = 44;
        for (const char32_t letter : U"هعكر") {
            // A loop over a literal also meets its closing zero, which is no letter and must not
            // take a row.
            if (letter == 0) continue;
            const auto join = static_cast<Arabic::Join>(place);
            // The first two shapes exist for each letter; the other two need one that joins to the
            // next. For ر the cells "First" and "Between" therefore stay empty.
            const bool hasShape = join <= Arabic::Join::Final || Arabic::IsLinkableAfter(letter);
            if (hasShape)
                AddCaption(table, Engine::ToUtf8(std::u32string{Arabic::LinkChar(letter, join)}), {x, y}, "SizeTitle",
                           "Text");
            // Moves on even after an empty cell, so a letter keeps its row in all columns. Four
            // letters end at 44 + 4 * 36 = 188, the height of the table.
            y += 36;
        }
        area.designSize.y = y;
    }
}

}  // namespace

void BuildScriptsPage(SceneObject& page) {
    SceneObject& column = page.AddChild("Column");
    column.Add<Column>();
    auto& field =
        *column.Instantiate(MakeField({.placeholder = "Arabic, Hebrew or both"}), "Text").Find("Edit")->Get<EditText>();
    field.SetText(kSample);
    AddSteps(column, field);
    AddShapes(column);
}

}  // namespace Tovu::Interface
