/*
 * Paints the light behind the time line as a strip of coloured edges that blend into each other.
 * The day, hour and year views turn a period into keys, each a colour and a place in fractions of
 * the width, and hand them to GradientMesh, which stores them and builds the mesh. Days and hours
 * take their keys from the Sun's events in events_, which must be updated before they are read.
 * Where events alone say too little, LightAt works out the colour from the Sun's altitude. Years
 * only alternate two style colours.
 */
#include "app/timeline/decorations/Backgrounds.h"

#include <algorithm>

#include "app/core/providers/ServiceProvider.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/render/Material.h"
#include "engine/render/MeshRenderer.h"

namespace Tovu::Quenvar::UI {
namespace {

// Between two of them the colours flow into each other, as they do between the events at these altitudes.
constexpr struct {
    // Must fall from row to row: LightAt takes the first row at or below the Sun and mixes it with
    // the row before.
    double altitude;
    EventColorType light;
} kLights[] = {{6, EventColorType::GoldenHours},
               {-0.833, EventColorType::RiseSet},
               {-6, EventColorType::Civil},
               {-12, EventColorType::Nautical},
               {-18, EventColorType::Astronomical}};

// With the Sun at -3°, the first row not above it is Civil at -6 and the one before is RiseSet at
// -0.833. The share is 3 / 5.167, about 0.58, where 0 is the lower row and 1 the upper.
Engine::Color LightAt(const SkyParams& param) {
    const double altitude = ServiceProvider::SkyDataProvider()->SunDataCalculator().PositionData(param).Altitude;
    const auto color = [](const auto& light) { return EventColorSettings::Grounds().ColorByKey(light.light); };
    const auto* below = std::ranges::find_if(kLights, [&](const auto& light) { return light.altitude <= altitude; });
    // From 6° up there is no row before this one to mix with.
    if (below == std::begin(kLights)) return color(*below);
    const auto* above = below - 1;
    // Under -18° below points past the array and must not be read.
    if (below == std::end(kLights)) return color(*above);
    const double share = (altitude - below->altitude) / (above->altitude - below->altitude);
    return Mix(color(*below), color(*above), static_cast<float>(share));
}

}  // namespace

GradientMesh::GradientMesh() {
    uv_size = {1, 1};
    material = std::make_shared<Engine::Material>("Gradient");
}

void GradientMesh::GenerateMesh(std::vector<Key> keys) {
    keys_ = std::move(keys);
    UpdateMesh();
}

void GradientMesh::UpdateMesh() {
    if (keys_.size() < 2) return;
    std::vector<float> edges;
    std::vector<Engine::Color32> colors;
    for (const Key& key : keys_) {
        // The mesh is centred on its object: with a width of 200, time 0.25 lies at -50.
        edges.push_back((key.time - 0.5f) * size_.x);
        colors.insert(colors.end(), 2, Engine::Color32(key.color));
    }
    Fill(edges, colors);
}

// Needs two colours for each edge, and edges in order from left to right.
void GradientMesh::Fill(const std::vector<float>& edges, const std::vector<Engine::Color32>& colors) {
    std::vector<Engine::Vector3> positions;
    std::vector<std::uint32_t> triangles;
    for (const float x : edges) {
        const auto v = static_cast<std::uint32_t>(positions.size());
        // Each edge after the first closes a quad with the edge before. For the second, v is 2 and
        // the triangles are 0, 1, 2 and 2, 1, 3, which wind the same way.
        if (v > 0) triangles.insert(triangles.end(), {v - 2, v - 1, v, v, v - 1, v + 1});
        positions.insert(positions.end(), {{x, -size_.y / 2, 0}, {x, size_.y / 2, 0}});
    }
    Engine::Mesh& mesh = Renderer().GetMesh();
    mesh.SetPositions(positions);
    mesh.SetColors(colors);
    mesh.SetTriangles(triangles);
}

void DaySprite::UpdateMesh() {
    constexpr Engine::Color32 kRed{255, 0, 0, 255};
    constexpr Engine::Color32 kGreen{0, 255, 0, 255};
    constexpr Engine::Color32 kBlue{0, 0, 255, 255};
    const float half = size_.x / 2;
    // The colours repeat over the vertices and not over the edges, so each triangle has one red,
    // one green and one blue corner. A width of 100 puts the edges at -75, -50, 50 and 75.
    Fill({-1.5f * half, -half, half, 1.5f * half}, {kRed, kGreen, kBlue, kRed, kGreen, kBlue, kRed, kGreen});
}

// The blue hour lies between its neighbours' colours, and noon changes nothing.
bool DayBackground::IsStop(const JdColor& event) {
    // Transit has the colour of sunrise and would show it at noon. Grounds() has no colour for
    // blue hours, so those two events would come out magenta.
    return event.Type != "Transit" && event.Type != "BlueHourEveningBegin" && event.Type != "BlueHourMorningEnd";
}

void DayBackground::UpdatePeriod(const SkyParams& param, double period, double) {
    events_.UpdateShortEvents(param, period);
    Show(events_.FilterEvents(param, period, IsStop), param, period);
}

void DayBackground::Show(const std::vector<JdColor>& stops, const SkyParams& param, double period) {
    std::vector<GradientMesh::Key> keys;
    const auto add = [&](double jd, const Engine::Color& color) {
        keys.push_back({color, static_cast<float>((jd - param.Jd) / period)});
    };
    const JdColor* before = nullptr;
    for (const JdColor& stop : stops) {
        // The Sun turned back before the next light: in the middle it was closest to that.
        if (before && before->Color == stop.Color) {
            // If civil twilight ends and begins again with no nautical event between, the Sun
            // turned somewhere from -6° to -12°. Without this key the whole night would have the
            // flat Civil colour.
            const double turn = (before->Jd + stop.Jd) / 2;
            add(turn, LightAt({turn, param}));
        }
        add(stop.Jd, stop.Color);
        before = &stop;
    }
    // No stop means one light throughout, so the middle of the period stands for all of it. The
    // key has time 0, and the one added at 1 makes up the two that GenerateMesh needs.
    if (keys.empty()) add(param.Jd, LightAt({param.Jd + period / 2, param}));
    if (keys.front().time > 0) keys.insert(keys.begin(), {keys.front().color, 0});
    if (keys.back().time < 1) keys.push_back({keys.back().color, 1});
    gradient->GenerateMesh(std::move(keys));
}

void HourBackground::UpdatePeriod(const SkyParams& param, double period, double) {
    events_.UpdateShortEvents(DayBefore(param), kThreeDays);
    std::vector<JdColor> stops = events_.Colors();
    // This comes before the search, so that the neighbours taken below are stops and not, say, a
    // noon.
    std::erase_if(stops, [](const JdColor& event) { return !IsStop(event); });
    // From the last one before the hours to the first one after them.
    auto first = std::ranges::lower_bound(stops, param.Jd, {}, &JdColor::Jd);
    // Both searches need the stops in order of time. For 13:00 to 16:00 with stops at 7:30 and
    // 17:00, both find 17:00; the steps outwards then take in both stops, at times -1.83 and 1.33.
    auto last = std::ranges::upper_bound(stops, param.Jd + period, {}, &JdColor::Jd);
    if (first != stops.begin()) --first;
    if (last != stops.end()) ++last;
    Show({first, last}, param, period);
}

void YearBackground::UpdatePeriod(const SkyParams&, double period, double singlePeriod) {
    const auto& styles = Engine::Global<Interface::Styles>();
    const Engine::Color colors[] = {styles.ColorByKey("TimeMachineYearWinter"),
                                    styles.ColorByKey("TimeMachineYearSummer")};
    std::vector<GradientMesh::Key> keys;
    // Half a year apart: when period is three times singlePeriod, the keys lie at 0, 1/6 and so on
    // to 1. Even ones are winters, so the period has to begin at the turn of a year.
    for (int i = 0; i < 7; ++i) keys.push_back({colors[i % 2], static_cast<float>(singlePeriod / 2 / period * i)});
    gradient->GenerateMesh(std::move(keys));
}

}  // namespace Tovu::Quenvar::UI
