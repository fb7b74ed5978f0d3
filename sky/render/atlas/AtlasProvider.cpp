/*
 * Holds the atlas of one body and presents it as a list of sections and items. LoadAtlasForPlanet
 * replaces the atlas, and UpdateSearchResults switches between categories and a single section of
 * matches; the counts and getters follow searchMode_. The counts are 0 without an atlas, but the
 * getters for items and sections need one to be loaded.
 */
#include "sky/render/atlas/AtlasProvider.h"

#include <fmt/format.h>

#include "common/foundation/basics/Extensions.h"
#include "engine/base/Log.h"

namespace Tovu::Sky::Atlas {

void AtlasProvider::LoadAtlasForPlanet(std::string_view planetName, float planetRadius) {
    std::string file(planetName);
    // Changes ASCII letters alone, independent of the locale: "Moon" becomes "moon".
    for (char& c : file) c = c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c;
    // Destroys the previous atlas, so pointers from CurrentAtlas end here.
    currentAtlas_ = std::make_unique<PlanetAtlas>();
    currentAtlas_->LoadAtlas(file, planetRadius);
    // Old results are indexes into the previous atlas and must not outlive it. This also clears
    // the selected category.
    UpdateSearchResults({});
}

int AtlasProvider::GetSectionsCount() const {
    if (!currentAtlas_) return 0;
    return searchMode_ ? 1 : currentAtlas_->CategoriesCount();
}

int AtlasProvider::GetItemsCount(int section) const {
    if (!currentAtlas_) return 0;
    return searchMode_ ? static_cast<int>(atlasResults_.size()) : currentAtlas_->GetItemsCountInCategory(section);
}

const FeatureData& AtlasProvider::GetFeatureData(int section, int index) const {
    // A search has one section, so the section is ignored here and the index counts in the
    // results.
    return searchMode_ ? currentAtlas_->GetFeatureDataByIndex(atlasResults_.at(static_cast<std::size_t>(index)))
                       : currentAtlas_->GetFeatureDataByIndexInCategory(index, section);
}

AtlasItem AtlasProvider::GetAtlasItem(int section, int index) const {
    return {.title = GetFeatureData(section, index).name};
}

AtlasItem AtlasProvider::GetAtlasSection(int index) const {
    return {.title = currentAtlas_->GetCategoryByIndex(index).name, .isGroup = true};
}

void AtlasProvider::SelectItem(int section, int index) const {
    Engine::Log::Info(
        fmt::format("AtlasProvider.SelectItem {}-{}, {}", section, index, GetFeatureData(section, index).name));
}

void AtlasProvider::UpdateSearchResults(std::string_view text) {
    searchMode_ = !text.empty();
    currentGroup_ = -1;
    atlasResults_.clear();
    for (int i = 0; searchMode_ && currentAtlas_ && i < currentAtlas_->FeatureDataCount(); ++i) {
        if (SearchFunction(currentAtlas_->GetFeatureDataByIndex(i).name, text)) atlasResults_.push_back(i);
    }
}

}  // namespace Tovu::Sky::Atlas
