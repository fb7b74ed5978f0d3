/*
 * Answers which values are listed under a layer and which signs stand for layers, lines and
 * columns. The questions about layers meet in Find, which looks into one fixed table; those about
 * a single line pass through Item, which checks the index first and answers a bad one with Error
 * and a question mark. Questions about a column go to its traits instead. FrameRecalc stands apart
 * and is plain arithmetic.
 */
#include "app/legend/LegendUtils.h"

#include <algorithm>
#include <array>
#include <vector>

#include "common/interface/look/Signs.h"

namespace Tovu::Quenvar::UI::LegendUtils {
namespace {

using enum ColumnKind;
namespace Signs = Interface::Signs;

constexpr const char* kUnknown = "?";

struct DataItem {
    ColumnKind kind;
    const char* symbol;
};

struct Layer {
    const char* symbol;
    std::vector<DataItem> items;
};

// The number of a kind is its place in the table, so the rows must keep the order of TableKind. A
// missing row would still compile and leave an empty layer at the end.
const Layer* Find(TableKind kind) {
    static const std::array<Layer, TableKinds.size()> layers = {{
        {Signs::Sun, {{SunAltitude, Signs::Altitude}, {SunAzimuth, Signs::Azimuth}, {ShadowRatio, Signs::Shadow}}},
        {Signs::SunDay,
         {{ColumnKind::SunRise, Signs::SunRise},
          {ColumnKind::Noon, Signs::Noon},
          {ColumnKind::SunSet, Signs::SunSet},
          {SunDayLength, Signs::DayLength},
          {SunSize, Signs::Size}}},
        {Signs::Hour,
         {{GoldenHourMorning, Signs::Hour},
          {GoldenHourMorningDuration, Signs::Duration},
          {GoldenHourEvening, Signs::Hour},
          {GoldenHourEveningDuration, Signs::Duration}}},
        {Signs::Hour,
         {{BlueHourMorning, Signs::Hour},
          {BlueHourMorningDuration, Signs::Duration},
          {BlueHourEvening, Signs::Hour},
          {BlueHourEveningDuration, Signs::Duration}}},
        {Signs::Twilight, {{CTwDawn, Signs::Dawn}, {CTwDusk, Signs::Dusk}}},
        {Signs::Twilight, {{NTwDawn, Signs::Dawn}, {NTwDusk, Signs::Dusk}}},
        {Signs::Twilight, {{ATwDawn, Signs::Dawn}, {ATwDusk, Signs::Dusk}}},
        {Signs::Moon,
         {{MoonAltitude, Signs::Altitude},
          {MoonAzimuth, Signs::Azimuth},
          {MoonIllumination, Signs::Illumination},
          {MoonAge, Signs::Age}}},
        {Signs::MoonDay,
         {{ColumnKind::MoonRise, Signs::MoonRise},
          {ColumnKind::MoonSet, Signs::MoonSet},
          {MoonPhase, Signs::Phase},
          {MoonSize, Signs::Size}}},
        {Signs::Core, {{MWAltitude, Signs::Altitude}, {MWAzimuth, Signs::Azimuth}, {MWVisibility, Signs::Visibility}}},
        {Signs::CoreDay, {{MWRise, Signs::CoreRise}, {MWSet, Signs::CoreSet}}},
        {Signs::Visibility, {{MWVisibilityInterval, Signs::Visibility}, {MWVisibilityDuration, Signs::Duration}}},
    }};
    const auto index = static_cast<std::size_t>(kind);
    // A negative kind would become a huge index, so one comparison guards both ends.
    return index < layers.size() ? &layers[index] : nullptr;
}

DataItem Item(TableKind kind, int dataIndex) {
    // An unknown layer counts 0 lines, so no index gets past this and Find cannot be null below.
    if (dataIndex < 0 || dataIndex >= DataItemCount(kind)) return {Error, kUnknown};
    return Find(kind)->items[static_cast<std::size_t>(dataIndex)];
}

}  // namespace

const char* IconForColumn(ColumnKind kind) {
    return TraitsOf(kind).icon;
}

bool IsTimeKind(ColumnKind kind) {
    const ColumnForm form = TraitsOf(kind).form;
    // MoonPhaseImage is also written as a time, so its form alone would let it through.
    return (form == ColumnForm::Time || form == ColumnForm::Date) && kind < Count && kind != MoonPhaseImage;
}

const char* TableKindToSymbol(TableKind kind) {
    const Layer* layer = Find(kind);
    return layer ? layer->symbol : kUnknown;
}

int DataItemCount(TableKind kind) {
    const Layer* layer = Find(kind);
    return layer ? static_cast<int>(layer->items.size()) : 0;
}

ColumnKind DataItemToKind(TableKind kind, int dataIndex) {
    return Item(kind, dataIndex).kind;
}

const char* DataItemToSymbol(TableKind kind, int dataIndex) {
    return Item(kind, dataIndex).symbol;
}

// Needs startFrame < endFrame, or it divides by zero. Frames 6 to 18 of 24 are 0.25 to 0.75, so a
// progress of 0.5 gives 0.5 and one of 0.9 gives 1.
float FrameRecalc(float progress, int startFrame, int endFrame, int totalFrames) {
    const float start = static_cast<float>(startFrame) / static_cast<float>(totalFrames);
    const float end = static_cast<float>(endFrame) / static_cast<float>(totalFrames);
    return (std::clamp(progress, start, end) - start) / (end - start);
}

}  // namespace Tovu::Quenvar::UI::LegendUtils
