#pragma once

#include <vector>

#include "common/interface/display/TagProcessing.h"
#include "engine/text/TextStyle.h"

// How a text finds its place in a limited room. The style wraps at the room's width if its lines may break.
namespace Tovu::Interface {

// In pixels; 0 for no limit.
struct TextRoom {
    float width = 0;
    float height = 0;
};

// Whether a smaller size would help.
bool IsTooBig(const std::u32string& text, const Engine::TextStyle& style, TextRoom room);

// If the text does not fit, keeps the longest beginning that does so together with "...". The first line always fits in
// height.
void CutToFit(TagProcessing::TagProcessingResult& text, const Engine::TextStyle& style, TextRoom room);

// Writes a line feed wherever a line breaks. A space gives way to it, so that what follows keeps its place; returns
// where there was none and a character more came in, the last one first.
std::vector<int> BreakLines(TagProcessing::TagProcessingResult& text, const Engine::TextStyle& style);

}  // namespace Tovu::Interface
