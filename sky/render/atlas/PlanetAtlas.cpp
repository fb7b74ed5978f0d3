/*
 * Keeps the places of one body and finds them by name. Loading hands what the binary files held to
 * SetData, which enters each place in its category and then derives the label sizes, in radii of
 * the body, from sizes in kilometres.
 */
#include "sky/render/atlas/PlanetAtlas.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"
#include "sky/render/atlas/LocationConverter.h"

namespace Tovu::Sky::Atlas {
namespace {

constexpr float kEarthRadius = 6371;  // kilometres
constexpr float kSmallestLabel = 0.005f;

}  // namespace

void PlanetAtlas::LoadAtlas(const std::string& planetName, float planetRadius) {
    try {
        SetData(LocationConverter::LoadDataBinary(planetName), planetRadius);
    } catch (const std::exception& error) {
        Engine::Log::Error(std::string("ERROR: LoadAtlas FileNotLoaded with exception") + error.what());
    }
}

void PlanetAtlas::SetData(AtlasData data, float planetRadius) {
    for (std::size_t i = 0; i < data.features.size(); ++i) {
        const int kind = data.features[i].kind;
        // Checked before data_ is touched, so a throw leaves the earlier atlas as it was.
        if (kind < 0 || Place(kind) >= data.categories.size()) throw std::runtime_error("a place is of no category");
        data.categories[Place(kind)].fdIndexes.push_back(static_cast<int>(i));
    }
    data_ = std::move(data);
    UpdateLabelSize(planetRadius * kEarthRadius);
}

void PlanetAtlas::UpdateLabelSize(float planetRadiusKM) {
    for (FeatureData& feature : data_.features) {
        // With a radius of 0.2727 Earths, 1737 km, a place of 85.3 km gets 0.049; what is below
        // 8.7 km gets the smallest size.
        feature.drawSize = std::max(kSmallestLabel, feature.realSize / planetRadiusKM);
    }
}

const FeatureData* PlanetAtlas::GetFeatureDataByName(std::string_view name) const {
    // The first of several equal names is taken. The pointer holds only until SetData replaces the
    // list.
    const auto found = std::ranges::find(data_.features, name, &FeatureData::name);
    return found == data_.features.end() ? nullptr : &*found;
}

Engine::Vector3 PlanetAtlas::GetLocationCoordinates(std::string_view place) const {
    const FeatureData* feature = GetFeatureDataByName(place);
    return feature ? feature->loc : Engine::Vector3{};
}

}  // namespace Tovu::Sky::Atlas
