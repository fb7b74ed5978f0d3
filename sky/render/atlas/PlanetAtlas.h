#pragma once

#include <string>
#include <string_view>

#include "sky/render/atlas/FeatureData.h"

namespace Tovu::Sky::Atlas {

// The named places of one body, by their places in the list and by category.
class PlanetAtlas {
public:
    // "moon", and its radius in Earth radii. Without its files the atlas is empty, which is logged.
    void LoadAtlas(const std::string& planetName, float planetRadius);
    // Throws for places that are of no category.
    void SetData(AtlasData data, float planetRadius);

    int FeatureDataCount() const { return static_cast<int>(data_.features.size()); }
    int CategoriesCount() const { return static_cast<int>(data_.categories.size()); }
    // All indices must be those of something.
    const FeatureData& GetFeatureDataByIndex(int index) const { return data_.features.at(Place(index)); }
    const Category& GetCategoryByIndex(int index) const { return data_.categories.at(Place(index)); }

    int GetItemsCountInCategory(int index) const {
        return static_cast<int>(GetCategoryByIndex(index).fdIndexes.size());
    }
    int GetItemIndexByIndexInCategory(int index, int category) const {
        return GetCategoryByIndex(category).fdIndexes.at(Place(index));
    }
    const FeatureData& GetFeatureDataByIndexInCategory(int index, int category) const {
        return GetFeatureDataByIndex(GetItemIndexByIndexInCategory(index, category));
    }

    // Null for a name that nothing here has.
    const FeatureData* GetFeatureDataByName(std::string_view name) const;
    // Its `loc`, or zero.
    Engine::Vector3 GetLocationCoordinates(std::string_view place) const;

private:
    static std::size_t Place(int index) { return static_cast<std::size_t>(index); }
    void UpdateLabelSize(float planetRadiusKM);

    AtlasData data_;
};

}  // namespace Tovu::Sky::Atlas
