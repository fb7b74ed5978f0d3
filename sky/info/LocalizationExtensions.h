#pragma once

#include <string>
#include <vector>

// Texts of objects that go by several tags: the first tag that has one counts.
//
//   LocalizationExtensions::Localize("name_", {"Sirius", "hr2491", "hip32349"}, "name")
namespace Tovu::Sky::LocalizationExtensions {

// Empty when no tag has a text of this prefix.
std::string Localize(const std::string& prefix, const std::vector<std::string>& tags, const std::string& table,
                     bool useDefault = false);

// Lists to search in hold no text that is only the beginning of another one.
void AddStringToArray(const std::string& text, std::vector<std::string>& list);

}  // namespace Tovu::Sky::LocalizationExtensions
