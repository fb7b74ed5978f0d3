/*
 * Shows where Sun, Moon and Milky Way stand as a table of texts in steady columns.
 * MakeResultItemTable creates the texts, writes the names and stores references to them in the
 * table; SetData and OnLayout rely on these. SetData formats one ResultItemData into the three
 * columns after the name. OnLayout finds the column widths and a common character size from sample
 * texts instead of the figures shown, so new data leaves the columns where they are.
 */
#include "app/screens/search/ResultItemTable.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "common/foundation/texts/Localization.h"
#include "common/interface/look/ColorHexExtension.h"
#include "common/interface/look/Signs.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar::UI::Calculator {
namespace {

namespace Signs = Interface::Signs;
using Interface::Anchor;
using Localization::Localize;

constexpr float kLine = 24;
constexpr const char* kSizeTag = "SizeSmall";
constexpr float kSmallest = 11;
constexpr float kGaps = ResultItemTable::kColumns - 1;
constexpr float kLeastGap = 6;
constexpr float kMostGap = 40;

// The colour tag needs a text with richText, which the template sets for the columns with figures.
std::string With(const char* sign, const std::string& text) {
    const Engine::Color quiet = Engine::Global<Interface::Styles>().ColorByKey("TextFaint");
    return "<color=#" + Interface::Hex(quiet) + ">" + sign + "</color>  " + text;
}

std::string Angle(const char* sign, float value) {
    return With(sign, Localization::Number(value, "0") + "°");
}

std::string Azimuth(float value) {
    return With(Signs::Azimuth, Sky::FormatUtils::FormatAzimuth(value));
}

// Samples without the colour tag, because OnLayout measures them with the first name's text, which
// has richText off. The two spaces match those of With, so that the widths agree.
std::vector<std::string> WidestTexts(std::size_t column) {
    const auto with = [](const char* sign, const std::string& text) { return std::string(sign) + "  " + text; };
    switch (column) {
        case 0:
            return {Localize("EVENTDATA_SUN"), Localize("EVENTDATA_MOON"), Localize("EVENTDATA_MILKYWAY")};
        case 1:
            return {with(Signs::Altitude, "-88°")};
        case 2:
            return {with(Signs::Azimuth, "288°")};
        default:
            return {with(Signs::Shadow, "1:" + Localization::Number(88.8, "0.0")),
                    with(Signs::Visibility, Localize("VISIBILITY_YES")),
                    with(Signs::Visibility, Localize("VISIBILITY_NO"))};
    }
}

// A shadow of 100 times the height or more is none.
std::string ShadowText(float ratio) {
    // Written as a negated test so that a value that is not a number gets the dash as well.
    if (!(ratio > 0 && ratio < 100)) return With(Signs::Shadow, "–");
    // A needless decimal is left out: 2.04 and 2 both format as 2.0, which gives 1:2, while 2.5
    // stays 1:2.5. Comparing formatted texts works with whatever decimal sign the language has.
    const float whole = std::floor(ratio);
    const std::string text = Localization::Number(ratio, "0.0");
    return With(Signs::Shadow,
                "1:" + (text == Localization::Number(whole, "0.0") ? Localization::Number(whole, "0") : text));
}

}  // namespace

void ResultItemTable::SetData(const ResultItemData& data) {
    data_ = data;
    const std::string lines[kRows][kColumns - 1] = {
        {Angle(Signs::Altitude, data.sunAlt), Azimuth(data.sunAz), ShadowText(data.sunShadowRatio)},
        {Angle(Signs::Altitude, data.moonAlt), Azimuth(data.moonAz),
         With(Signs::Illumination, Localization::Percent(data.moonIllumination, "0"))},
        {Angle(Signs::Altitude, data.milkyWayAlt), Azimuth(data.milkyWayAz),
         With(Signs::Visibility, Localize(data.milkyWayVisibility ? "VISIBILITY_YES" : "VISIBILITY_NO"))}};
    for (std::size_t row = 0; row < kRows; ++row) {
        // The name in column 0 stays untouched, so lines has one column less and is read at column
        // - 1.
        for (std::size_t column = 1; column < kColumns; ++column) texts[row][column]->SetText(lines[row][column - 1]);
    }
}

// Columns stand alike in all tables of a width, whatever their figures are. Where there is no room for all, all texts
// shrink together.
void ResultItemTable::OnLayout() {
    const float width = Size(true).x;
    // The size is compared too, so that the columns are worked out again if something else has
    // changed the character size.
    if (width == width_ && texts[0][0]->BaseCharacterSize() == size_) return;
    width_ = width;
    const auto whole = static_cast<float>(Engine::Global<Interface::Styles>().FontSizeByKey(kSizeTag));
    std::array<float, kColumns> widths{};
    float sum = 0;
    for (std::size_t column = 0; column < kColumns; ++column) {
        for (const std::string& text : WidestTexts(column)) {
            widths[column] =
                std::max(widths[column], std::ceil(texts[0][0]->GetTextWidthForCharacterSize(text, whole)) + 1);
        }
        sum += widths[column];
    }
    // Room for three gaps of 6 is kept first. With a width of 300, a sum of 320 and a font size of
    // 14, part is 282 / 320 = 0.88 and the gap is 6. With 400 and 240, part stays 1 and the gap,
    // 160 / 3, is capped at 40. The lower bound, here 11 / 14, keeps the characters from going
    // under 11; std::clamp needs it to be at most 1, so the font size must be 11 or more.
    const float part = std::clamp((width - kGaps * kLeastGap) / sum, kSmallest / whole, 1.0f);
    const float gap = std::min(kMostGap, (width - sum * part) / kGaps);
    size_ = whole * part;
    float x = 0;
    for (std::size_t column = 0; column < kColumns; ++column) {
        for (auto& row : texts) {
            row[column]->SetBaseCharacterSize(size_);
            row[column]->borderMin.x = x;
            row[column]->designSize.x = widths[column] * part;
        }
        x += widths[column] * part + gap;
    }
}

Engine::Template MakeResultItemTable() {
    return [](Engine::SceneObject& object) {
        struct Row {
            const char* key;
            const char* colorTag;
        };
        constexpr Row kBodies[] = {
            {"EVENTDATA_SUN", "SunColor"}, {"EVENTDATA_MOON", "MoonColor"}, {"EVENTDATA_MILKYWAY", "MilkyWayColor"}};
        auto& table = object.Add<ResultItemTable>();
        table.anchor = {Anchor::BothSides, Anchor::MinSide};
        table.designSize.y = kLine * ResultItemTable::kRows;
        for (std::size_t row = 0; row < ResultItemTable::kRows; ++row) {
            for (std::size_t column = 0; column < ResultItemTable::kColumns; ++column) {
                const bool isName = column == 0;
                auto& text = *object
                                  .Instantiate(Interface::MakeText({.text = isName ? Localize(kBodies[row].key) : "",
                                                                    .colorTag = isName ? kBodies[row].colorTag : "Text",
                                                                    .sizeTag = kSizeTag}),
                                               "Text")
                                  .Get<Interface::SpriteText>();
                text.anchor = {Anchor::MinSide, Anchor::MaxSide};
                text.designSize.y = kLine;
                text.minCharacterSize = kSmallest;
                text.richText = !isName;
                // Rows are one line apart: 0, 24 and 48.
                text.borderMax.y = kLine * static_cast<float>(row);
                table.texts[row][column] = &text;
            }
        }
    };
}

}  // namespace Tovu::Quenvar::UI::Calculator
