#pragma once

#include <string>

#include "common/interface/display/SpriteText.h"

namespace Tovu::Interface {

// A text that fills its parent, in one line that shrinks a little before it is cut.
//
//   button.Instantiate(MakeText({.text = "Tonight", .alignment = SpriteText::HorizontalAlignment::Center}), "Text");
struct TextOptions {
    std::string text;
    std::string colorTag = "Text";
    std::string sizeTag = "SizeBody";
    SpriteText::HorizontalAlignment alignment = SpriteText::HorizontalAlignment::Left;
    bool bold = false;
    float left = 0;  // insets, where the text fills its parent
    float right = 0;
};
Engine::Template MakeText(const TextOptions& options);

// Lines that wrap in their parent's width, and are as high as they need to be. They begin at the top.
Engine::Template MakeParagraph(const TextOptions& options);

// A line as wide as its text, centred in its parent.
Engine::Template MakeLabel(const TextOptions& options);

// A line that fills its parent and runs through it while it is too wide.
Engine::Template MakeScrollingText(const TextOptions& options);

// A CrossedText, as wide as its text and centred in its parent.
Engine::Template MakeCrossedText(const TextOptions& options);

}  // namespace Tovu::Interface
