#pragma once

#include <map>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Labels and buttons for screens that only developers see: Global<Overlay>(). Each lasts one frame and is asked
// for anew in every OnUpdate:
//
//   if (Global<Overlay>().Button({10, 10, 300, 80}, "Next place", 32)) ShowNextPlace();
//
// Places are pixels from the upper left corner of the screen, y down.
class Overlay {
public:
    Overlay();

    void Label(const Rect& place, const std::string& text, int pixelSize);
    // True in the frame in which a finger that came down on it leaves it there.
    bool Button(const Rect& place, const std::string& text, int pixelSize);

private:
    SceneObject& Panel();

    Ref<SceneObject> panel_;
    std::map<int, Rect> pressed_;  // the button on which each finger came down
    Subscription frameBegins_;
};

}  // namespace Engine
