#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Engine.h"
#include "sky/render/atlas/PlanetAtlas.h"

namespace Tovu::Sky::Atlas {

// One line of the list of places.
struct AtlasItem {
    std::string title;
    std::string comment;
    bool isGroup = false;
    bool isSelectable = true;
    std::shared_ptr<Engine::Texture> icon;
};

// The named places of the body that somebody looks at: Global<AtlasProvider>(). As a list, it has a section for each
// category, or one with what a search has found.
//
//   provider.LoadAtlasForPlanet("Moon", 0.2727f);
//   provider.UpdateSearchResults("mare");
//   provider.GetAtlasItem(0, 0).title;  // "Mare Anguis"
class AtlasProvider {
public:
    // The radius counts in Earth radii. Surfaces that show an atlas take the one that is current when they begin.
    void LoadAtlasForPlanet(std::string_view planetName, float planetRadius);
    // Null before the first one.
    const PlanetAtlas* CurrentAtlas() const { return currentAtlas_.get(); }

    int GetSectionsCount() const;
    int GetItemsCount(int section) const;
    const FeatureData& GetFeatureData(int section, int index) const;
    AtlasItem GetAtlasItem(int section, int index) const;
    AtlasItem GetAtlasSection(int index) const;
    void SelectItem(int section, int index) const;

    // The selected category, or -1.
    int CurrentGroup() const { return currentGroup_; }
    void SetCurrentGroup(int group) { currentGroup_ = group; }
    std::string GroupTitle() const { return currentGroup_ < 0 ? "" : GetAtlasSection(currentGroup_).title; }
    // Whether a touch opens a category, and not a place.
    bool ShouldOpenGroup() const { return currentGroup_ == -1 && !searchMode_; }

    // Places with a word that begins with the text. Without a text the categories are back.
    void UpdateSearchResults(std::string_view text);
    bool SearchMode() const { return searchMode_; }

private:
    std::unique_ptr<PlanetAtlas> currentAtlas_;
    std::vector<int> atlasResults_;
    bool searchMode_ = false;
    int currentGroup_ = -1;
};

}  // namespace Tovu::Sky::Atlas
