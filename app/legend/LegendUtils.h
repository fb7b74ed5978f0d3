#pragma once

#include "app/core/providers/TableKind.h"
#include "app/legend/ColumnKind.h"

// Which values belong to a layer of the sky, and the icons of layers and values. Icons are signs of the interface's
// font. For a colour inside a text see Interface::Hex.
namespace Tovu::Quenvar::UI::LegendUtils {

// Null for a column without one.
const char* IconForColumn(ColumnKind kind);
// Whether the values of a column are moments that one can go to.
bool IsTimeKind(ColumnKind kind);
const char* TableKindToSymbol(TableKind kind);

// The lines of the legend, layer by layer. Past their end the kind is Error, with a question mark.
int DataItemCount(TableKind kind);
ColumnKind DataItemToKind(TableKind kind, int dataIndex);
const char* DataItemToSymbol(TableKind kind, int dataIndex);

// The part of an animation's progress that lies between two of its frames, from 0 to 1.
float FrameRecalc(float progress, int startFrame, int endFrame, int totalFrames);

}  // namespace Tovu::Quenvar::UI::LegendUtils
