#pragma once

#include <functional>
#include <string>
#include <vector>

#include "common/interface/control/Control.h"
#include "common/interface/templates/Buttons.h"
#include "engine/math/Rect.h"

namespace Tovu::Interface {

inline constexpr float kSide = 16;  // of a page

// All controls in all their states, on pages that one swipes through. A page is a line in Gallery.cpp and a builder;
// its object already has a control that fills the page, inside the safe area and 16 points from its sides.
//
// The scene "gallery" opens the first page, "gallery/<name>" any other.
struct GalleryPage {
    std::string name;
    std::string title;
    Engine::Template build;
};

const std::vector<GalleryPage>& GalleryPages();
void BuildGallery(Engine::SceneObject& root);
// Makes the scenes known to the host.
void RegisterGallery();

// Puts a control somewhere on a page, in points from the page's upper left corner.
void PlaceOnPage(Control& control, const Engine::Rect& place);

// A line of text for a page: what it shows there. The place is the left end of the line's middle.
Control& AddCaption(Engine::SceneObject& page, const std::string& text, Vector2 place,
                    const std::string& sizeTag = "SizeSmall", const std::string& colorTag = "TextQuiet");

// A control for a page, by its upper left corner. One that fills its parent's width keeps doing so.
Control& AddSample(Engine::SceneObject& page, const Engine::Template& build, Vector2 place);

// A button for a page, named by its text.
void AddButton(Engine::SceneObject& page, const ButtonOptions& look, Vector2 place, std::function<void()> action);

}  // namespace Tovu::Interface
