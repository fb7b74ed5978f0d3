#pragma once

#include <string>

// Makes other patterns out of those of a culture.
namespace Tovu::Formatters {

// From the phone's letters to ours, and with the whole year. Quoted text stays.
std::string ReplaceAll(const std::string& pattern);

std::string RemoveDayOfWeek(std::string pattern);
// With the short name of the month, and without prepositions: "17 jul 2026" in Spanish.
std::string MediumMonth(std::string pattern);
// Mends a pattern that lost a field: "/yyyy" and "dd..yyyy" become "yyyy" and "dd.yyyy".
std::string ClearPattern(std::string pattern);

// 9:30 for both halves of the day.
std::string WithoutHalves(std::string pattern);
// With the hours that the device's clock shows.
std::string ForClock(std::string pattern, bool is12Hours);

}  // namespace Tovu::Formatters
