#pragma once

#include <string>
#include <string_view>

#include "sky/render/atlas/FeatureData.h"

// Lists of named places: as a text that people write, and as the two binary files that ship for each body. All of it
// throws a std::exception for what it cannot read or write.
//
// The first line of the text is the size in kilometres from which on places count; each other line is a place, in the
// form of the published nomenclature: its name, size, latitude, longitude, kind, the code of that kind, whether the
// name is approved, and two fields that nobody reads.
//
//   20
//   "Tycho",85.3,-43.3,-11.2,"Crater, craters",AA,"Approved","","",
//
// The binary files hold a count and that many records of `lat`, `lon`, `loc`, `name`, `realSize`, `kind`, or of `name`
// and `code`; see Engine::ByteReader for their numbers and texts.
namespace Tovu::Sky::Atlas::LocationConverter {

// From "<basePath>.csv" to "<basePath>_features.bin" and "<basePath>_categories.bin".
void ConvertDataTextToBinary(const std::string& basePath);

// Sorted, and without what is small, not approved or only a letter behind its neighbour's name ("Tycho B"). Beside the
// text it leaves the names of all categories, "moon_cat.txt".
AtlasData LoadDataText(const std::string& path);
void WriteFeaturesBinary(const std::string& path, const std::vector<FeatureData>& features);
void WriteCategoriesBinary(const std::string& path, const std::vector<Category>& categories);

// That of a body, "moon", out of the folder "Atlas" of all that ships.
AtlasData LoadDataBinary(const std::string& planetName);
std::vector<FeatureData> ReadFeatures(std::string_view bytes);
std::vector<Category> ReadCategories(std::string_view bytes);

// Each takes one field off the front of a line. What does not begin with a quote is no quoted field: it reads as empty,
// and stays.
std::string GetQuotedString(std::string_view& line);
std::string GetUnquotedString(std::string_view& line);
float GetFloat(std::string_view& line);

}  // namespace Tovu::Sky::Atlas::LocationConverter
