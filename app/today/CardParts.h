#pragma once

#include <string>

#include "common/interface/templates/Texts.h"

// What the cards of a day are put together from.
namespace Tovu::Quenvar::CardParts {

using Interface::Control;
using Interface::SpriteText;

inline constexpr float Padding = 16;

// Across its parent, this far below its upper edge.
Control& AddRow(Control& parent, float top, float height, float padding = Padding);
// One of equally wide columns of a row.
Control& AddColumn(Control& row, int columns, int column);
SpriteText& AddText(Control& place, const Interface::TextOptions& options);
// A symbol with its value below it; a small one with its value beside it.
SpriteText& AddFigure(Control& place, const char* icon, const std::string& colorTag);
SpriteText& AddValue(Control& place, const char* icon, const std::string& colorTag);

}  // namespace Tovu::Quenvar::CardParts
