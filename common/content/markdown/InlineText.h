#pragma once

#include <string>
#include <string_view>

namespace Tovu::Markdown {

// [the Moon](https://moon 'A title') becomes <a href="https://moon" title="A title">the Moon</a>.
std::string ReplaceLinks(std::string_view text);
// **two words** or __two words__ become <b>two words</b>. A pair of stars or underscores in an address is part of it.
std::string ReplaceBold(std::string_view text);

}  // namespace Tovu::Markdown
