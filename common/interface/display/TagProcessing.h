#pragma once

#include <string>
#include <vector>

#include "engine/math/Rect.h"

// Prepares a text with tags for the text engine, which knows <b>, <i>, <size=20>, <color=#ff8000> and so on, but no
// links. All positions count characters, not bytes.
namespace Tovu::Interface::TagProcessing {

// A link, `<a href="moon">the Moon</a>`, and what happens to it.
struct HrefInfo {
    std::string href;
    int startInTextWithNoTags = 0;
    int startInTextWithSceneTags = 0;  // of the colour tag around the link's text
    int length = 0;                    // of the link's text without tags; 0 for a link that never ends

    std::vector<Engine::Rect> frames;  // one for each line, in pixels from the text's upper left corner, y down
    bool isPressed = false;
    bool isSelected = false;
    bool ignoreClick = false;
    double time = 0;  // when the touch went down
};

struct TagProcessingResult {
    // Each link's tags have given way to a colour tag with a placeholder as long as any colour.
    std::u32string stringWithoutNonSceneTags;
    std::vector<bool> isTagMapWithoutNonSceneTags;  // for each character of that text
    std::vector<HrefInfo> hrefs;
};

// Where a link's colour stands behind the beginning of its colour tag.
constexpr int kColorOffset = 7;

// Tags that open and never close, or close what is not open, are ordinary text.
TagProcessingResult Process(const std::u32string& text);

}  // namespace Tovu::Interface::TagProcessing
