#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "common/foundation/basics/Json.h"
#include "sky/catalog/feeds/ChangesPage.h"
#include "sky/catalog/records/Records.h"

// Turns answers of the catalogue's server into records. A record needs its kind and its id; whatever else is missing
// or of another type stays empty. Nothing for what cannot be read.
namespace Tovu::Sky::ServerObjectReader {

std::optional<Data::AnyObject> ParseSkyObject(const Json& node);
std::optional<Data::Tle> ParseTle(const Json& node);
std::optional<OrbitalElements> ParseOrbit(const Json& node);

// The rest read what stands under the name of the question's field.

std::optional<ChangesPage<SkyObjectsChanges>> ParseChangesFeed(const Json& node);

// Lists that the server left out stay missing.
struct OrbitsUpdate {
    std::optional<std::map<int, Data::Tle>> Satellites;
    std::optional<std::map<SkyObjectKey, OrbitalElements>> SmallBodies;
};
// An object with the four lists.
std::optional<OrbitsUpdate> ParseOrbits(const Json& node);

// Found or fetched objects are only good with an orbit, if they need one.
struct SearchResult {
    std::string Bookmark;  // where the next page starts
    std::vector<Data::AnyObject> SkyObjects;
};
std::optional<SearchResult> ParseSearchResult(const Json& node);
std::optional<Data::AnyObject> ParseWholeObject(const Json& node);
// Position by position.
std::optional<std::vector<std::optional<Data::AnyObject>>> ParseWholeObjects(const Json& node);

}  // namespace Tovu::Sky::ServerObjectReader
