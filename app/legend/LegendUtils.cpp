#include "app/legend/LegendUtils.h"

#include <algorithm>
#include <array>
#include <vector>

namespace Tovu::Quenvar::UI::LegendUtils {
namespace {

using enum ColumnKind;

constexpr const char* kUnknown = "?";

namespace Icon {
constexpr const char* Age = "\u0520";
constexpr const char* Altitude = "\u0521";
constexpr const char* Azimuth = "\u0522";
constexpr const char* Twilight = "\u0523";
constexpr const char* Dawn = "\u0524";
constexpr const char* DayLength = "\u0525";
constexpr const char* Duration = "\u0526";
constexpr const char* Dusk = "\u0527";
constexpr const char* End = "\u0531";
constexpr const char* Hour = "\u0532";
constexpr const char* Illumination = "\u0533";
constexpr const char* CoreDay = "\u0534";
constexpr const char* CoreRise = "\u0535";
constexpr const char* CoreSet = "\u0536";
constexpr const char* Core = "\u0537";
constexpr const char* Moon = "\u0538";
constexpr const char* MoonDay = "\u0539";
constexpr const char* MoonRise = "\u053A";
constexpr const char* MoonSet = "\u053B";
constexpr const char* Noon = "\u053C";
constexpr const char* Phase = "\u053D";
constexpr const char* Shadow = "\u053E";
constexpr const char* Size = "\u053F";
constexpr const char* Begin = "\u0540";
constexpr const char* Sun = "\u0541";
constexpr const char* SunDay = "\u0542";
constexpr const char* SunRise = "\u0543";
constexpr const char* SunSet = "\u0544";
constexpr const char* Visibility = "\u0545";
}  // namespace Icon

struct DataItem {
    ColumnKind kind;
    const char* symbol;
};

struct Layer {
    const char* symbol;
    std::vector<DataItem> items;
};

const Layer* Find(TableKind kind) {
    static const std::array<Layer, TableKinds.size()> layers = {{
        {Icon::Sun, {{SunAltitude, Icon::Altitude}, {SunAzimuth, Icon::Azimuth}, {ShadowRatio, Icon::Shadow}}},
        {Icon::SunDay,
         {{ColumnKind::SunRise, Icon::SunRise},
          {ColumnKind::Noon, Icon::Noon},
          {ColumnKind::SunSet, Icon::SunSet},
          {SunDayLength, Icon::DayLength},
          {SunSize, Icon::Size}}},
        {Icon::Hour,
         {{GoldenHourMorning, Icon::Hour},
          {GoldenHourMorningDuration, Icon::Duration},
          {GoldenHourEvening, Icon::Hour},
          {GoldenHourEveningDuration, Icon::Duration}}},
        {Icon::Hour,
         {{BlueHourMorning, Icon::Hour},
          {BlueHourMorningDuration, Icon::Duration},
          {BlueHourEvening, Icon::Hour},
          {BlueHourEveningDuration, Icon::Duration}}},
        {Icon::Twilight, {{CTwDawn, Icon::Dawn}, {CTwDusk, Icon::Dusk}}},
        {Icon::Twilight, {{NTwDawn, Icon::Dawn}, {NTwDusk, Icon::Dusk}}},
        {Icon::Twilight, {{ATwDawn, Icon::Dawn}, {ATwDusk, Icon::Dusk}}},
        {Icon::Moon,
         {{MoonAltitude, Icon::Altitude},
          {MoonAzimuth, Icon::Azimuth},
          {MoonIllumination, Icon::Illumination},
          {MoonAge, Icon::Age}}},
        {Icon::MoonDay,
         {{ColumnKind::MoonRise, Icon::MoonRise},
          {ColumnKind::MoonSet, Icon::MoonSet},
          {MoonPhase, Icon::Phase},
          {MoonSize, Icon::Size}}},
        {Icon::Core, {{MWAltitude, Icon::Altitude}, {MWAzimuth, Icon::Azimuth}, {MWVisibility, Icon::Visibility}}},
        {Icon::CoreDay, {{MWRise, Icon::CoreRise}, {MWSet, Icon::CoreSet}}},
        {Icon::Visibility, {{MWVisibilityInterval, Icon::Visibility}, {MWVisibilityDuration, Icon::Duration}}},
    }};
    const auto index = static_cast<std::size_t>(kind);
    return index < layers.size() ? &layers[index] : nullptr;
}

DataItem Item(TableKind kind, int dataIndex) {
    if (dataIndex < 0 || dataIndex >= DataItemCount(kind)) return {Error, kUnknown};
    return Find(kind)->items[static_cast<std::size_t>(dataIndex)];
}

}  // namespace

const char* IconForColumn(ColumnKind kind) {
    switch (kind) {
        case SunAltitude:
        case MoonAltitude:
        case MWAltitude:
            return Icon::Altitude;
        case SunAzimuth:
        case MoonAzimuth:
        case MWAzimuth:
            return Icon::Azimuth;
        case ShadowRatio:
            return Icon::Shadow;
        case ColumnKind::SunRise:
            return Icon::SunRise;
        case ColumnKind::SunSet:
            return Icon::SunSet;
        case SunDayLength:
            return Icon::DayLength;
        case SunDayDifference:
            return "+/-";
        case GoldenHourBegin:
        case BlueHourBegin:
        case MWVisibilityBegin:
            return Icon::Begin;
        case GoldenHourEnd:
        case BlueHourEnd:
        case MWVisibilityEnd:
            return Icon::End;
        case GoldenHourLength:
        case BlueHourLength:
        case MWVisibilityDuration:
            return Icon::Duration;
        case ATwDawn:
        case NTwDawn:
        case CTwDawn:
            return Icon::Dawn;
        case ATwDusk:
        case NTwDusk:
        case CTwDusk:
            return Icon::Dusk;
        case MoonIllumination:
            return Icon::Illumination;
        case ColumnKind::MoonRise:
            return Icon::MoonRise;
        case ColumnKind::MoonSet:
            return Icon::MoonSet;
        case MWVisibility:
            return Icon::Visibility;
        case MWRise:
            return Icon::CoreRise;
        case MWSet:
            return Icon::CoreSet;
        default:
            return nullptr;
    }
}

bool IsTimeKind(ColumnKind kind) {
    switch (kind) {
        case Time:
        case Date:
        case ColumnKind::SunRise:
        case ColumnKind::SunSet:
        case GoldenHourBegin:
        case GoldenHourEnd:
        case BlueHourBegin:
        case BlueHourEnd:
        case ATwDawn:
        case ATwDusk:
        case NTwDawn:
        case NTwDusk:
        case CTwDawn:
        case CTwDusk:
        case ColumnKind::MoonRise:
        case ColumnKind::MoonSet:
        case MWRise:
        case MWSet:
        case MWVisibilityBegin:
        case MWVisibilityEnd:
            return true;
        default:
            return false;
    }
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

float FrameRecalc(float progress, int startFrame, int endFrame, int totalFrames) {
    const float start = static_cast<float>(startFrame) / static_cast<float>(totalFrames);
    const float end = static_cast<float>(endFrame) / static_cast<float>(totalFrames);
    return (std::clamp(progress, start, end) - start) / (end - start);
}

}  // namespace Tovu::Quenvar::UI::LegendUtils
