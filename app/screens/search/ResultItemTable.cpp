#include "app/screens/search/ResultItemTable.h"

#include <cmath>

#include "common/foundation/texts/Localization.h"
#include "common/interface/look/ColorHexExtension.h"
#include "common/interface/look/Styles.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/base/NumberText.h"

namespace Tovu::Quenvar::UI::Calculator {
namespace {

using Interface::Anchor;

constexpr float kLine = 24;
constexpr float kNames = 0.28f;  // of the width

// Signs of the interface's font.
constexpr const char* kAltitude = "\u0521";
constexpr const char* kAzimuth = "\u0522";
constexpr const char* kShadow = "\u053E";
constexpr const char* kIllumination = "\u0533";
constexpr const char* kVisibility = "\u0545";

std::string With(const char* sign, const std::string& text) {
    const Engine::Color quiet = Engine::Global<Interface::Styles>().ColorByKey("TextFaint");
    return "<color=#" + Interface::Hex(quiet) + ">" + sign + "</color>  " + text;
}

std::string Whole(const char* sign, float value, const char* unit) {
    return With(sign, Engine::FormatNumber(value, "0") + unit);
}

// A shadow of 100 times the height or more is none.
std::string ShadowText(float ratio) {
    if (!(ratio > 0 && ratio < 100)) return With(kShadow, "–");
    std::string text = Engine::FormatNumber(ratio, "0.0");
    const std::string whole = Engine::FormatNumber(std::floor(ratio), "0");
    return With(kShadow, "1:" + (text == whole + ".0" ? whole : text));
}

}  // namespace

void ResultItemTable::SetData(const ResultItemData& data) {
    data_ = data;
    const std::string lines[kRows][kColumns - 1] = {
        {Whole(kAltitude, data.sunAlt, "°"), Whole(kAzimuth, data.sunAz, "°"), ShadowText(data.sunShadowRatio)},
        {Whole(kAltitude, data.moonAlt, "°"), Whole(kAzimuth, data.moonAz, "°"),
         Whole(kIllumination, data.moonIllumination, "%")},
        {Whole(kAltitude, data.milkyWayAlt, "°"), Whole(kAzimuth, data.milkyWayAz, "°"),
         With(kVisibility, Localization::Localize(data.milkyWayVisibility ? "VISIBILITY_YES" : "VISIBILITY_NO"))}};
    for (std::size_t row = 0; row < kRows; ++row) {
        for (std::size_t column = 1; column < kColumns; ++column) texts[row][column]->SetText(lines[row][column - 1]);
    }
}

void ResultItemTable::OnLayout() {
    const float width = Size(true).x;
    const float column = width * (1 - kNames) / (kColumns - 1);
    for (auto& row : texts) {
        for (std::size_t i = 0; i < kColumns; ++i) {
            row[i]->borderMin.x = i == 0 ? 0 : width * kNames + column * static_cast<float>(i - 1);
            row[i]->designSize.x = i == 0 ? width * kNames - 4 : column;
        }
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
                auto& text =
                    *object
                         .Instantiate(
                             Interface::MakeText({.text = isName ? Localization::Localize(kBodies[row].key) : "",
                                                  .colorTag = isName ? kBodies[row].colorTag : "Text",
                                                  .sizeTag = "SizeSmall"}),
                             "Text")
                         .Get<Interface::SpriteText>();
                text.anchor = {Anchor::MinSide, Anchor::MaxSide};
                text.designSize.y = kLine;
                text.richText = !isName;
                text.borderMax.y = kLine * static_cast<float>(row);
                table.texts[row][column] = &text;
            }
        }
    };
}

}  // namespace Tovu::Quenvar::UI::Calculator
