#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {

// The message names the line and says what is wrong.
struct ScriptError : std::runtime_error {
    using runtime_error::runtime_error;
};

// A person's hands, written down: one step a line, "#" begins a comment.
//
//   wait 0.5                     seconds
//   tap Settings                 an active object by its name, or "panel/button" below one
//   tap 540,200                  a place in pixels from the bottom left
//   drag 540,200 540,900 0.3     from, to, seconds; "+0,700" counts from the start
//   pinch 400,800 300,800 600,800 700,800 0.3     first finger from, to; second finger from, to
//   wheel 540,200 -3             notches
//   key Escape
//   text 46.54
//   follow https://example.org   a link in the web page that is shown
//   open quenvar://start         a link in another application, which opens this one
//   turn                         the screen, by a quarter
//   hold 180,20                  the device: where its rear camera looks, azimuth and altitude
//   compass 1                    how far its compass can be trusted, from 0, not at all, to 4
//   clock 2026-06-21T19:30Z
//   expect 3 reminders           waits for this text, and fails when it does not show within 20 seconds
//   screenshot menu.png
class Script {
public:
    // Throws ScriptError for a file that cannot be read and for an unknown step.
    static Script FromFile(const std::string& path);
    static Script FromText(const std::string& text);

    // The routine ends with the last step; a step that cannot be done throws ScriptError.
    Routine Run() const;

private:
    struct Step {
        int line = 0;
        std::vector<std::string> words;
        std::string rest;  // all behind the first word
    };

    static Routine RunSteps(std::vector<Step> steps);

    std::vector<Step> steps_;
};

}  // namespace Engine
