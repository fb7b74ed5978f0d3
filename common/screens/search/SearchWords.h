#pragma once

#include <string>
#include <string_view>
#include <vector>

// Texts as searches compare them.
namespace Tovu::Interface::Search {

// The small letter of a single one, whatever stands around it and in every language. An apostrophe becomes the one that
// keyboards have.
char32_t ToSmall(char32_t letter);
std::string ToSmall(std::string_view text);

// Without the blanks around it, as keyboards add them behind a word.
std::string Trim(std::string_view text);

// In small letters, with one blank in place of brackets, points, hyphens and the like. A soft preparation also parts
// words at a slash. Nothing is trimmed.
std::string PrepareString(std::string_view text, bool soft);

// At each blank.
std::vector<std::string> SplitWords(std::string_view text);

// Each 0 for a text that is none: four digits; two digits; two digits of a day that exists.
int IsYear(std::string_view text);
int IsMonth(std::string_view text);
int IsDay(std::string_view text, int year, int month);

// Joins the parts of the first date in a list of words: "eclipse", "2024", "04", "08" become "eclipse", "2024 04 08".
// It may be written from either end, and without a day.
void GlueDate(std::vector<std::string>& words);

}  // namespace Tovu::Interface::Search
