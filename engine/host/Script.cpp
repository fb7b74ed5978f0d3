/*
 * Reads a script of one step a line and plays it as a routine against the running application.
 * FromText checks the names of the steps and their number of words, so such mistakes show before
 * anything runs; numbers, places and object names are looked at when their step is reached, since
 * the scene may change until then. RunSteps feeds Input, the clock, the host and the simulated
 * device, and lets frames pass between steps. Each failure goes through ScriptError, with the line
 * number where a step is at fault.
 */
#include "engine/host/Script.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <map>
#include <optional>
#include <sstream>
#include <thread>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/host/Host.h"
#include "engine/host/Options.h"
#include "engine/host/WebPage.h"
#include "engine/input/Input.h"
#include "engine/math/Rounding.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextMesh.h"

namespace Engine {
namespace {

// The two ids must differ, as a pinch has both fingers down at the same time.
constexpr int kFirstFinger = 101;
constexpr int kSecondFinger = 102;
constexpr double kDragSeconds = 0.3;
constexpr double kPatience = 20;  // seconds

// How many words each step takes behind its name; text takes any.
struct Shape {
    std::size_t least;
    std::size_t most;
};
// The optional last word of drag and pinch is the seconds. A name that is added here needs a
// branch in RunSteps too; without one the step would be accepted and merely let a frame pass.
const std::map<std::string, Shape, std::less<>> kShapes = {
    {"wait", {1, 1}},       {"tap", {1, 1}},    {"drag", {2, 3}},    {"pinch", {4, 5}},   {"wheel", {2, 2}},
    {"key", {1, 1}},        {"text", {1, 99}},  {"turn", {0, 0}},    {"hold", {1, 1}},    {"clock", {1, 1}},
    {"screenshot", {1, 1}}, {"follow", {1, 1}}, {"compass", {1, 1}}, {"expect", {1, 99}}, {"open", {1, 1}},
};

const std::map<std::string, Key, std::less<>> kKeys = {
    {"Escape", Key::Escape},       {"Menu", Key::Menu},     {"Return", Key::Return},
    {"Backspace", Key::Backspace}, {"Delete", Key::Delete}, {"Tab", Key::Tab},
    {"Left", Key::Left},           {"Right", Key::Right},   {"Up", Key::Up},
    {"Down", Key::Down},           {"Home", Key::Home},     {"End", Key::End},
    {"SelectAll", Key::SelectAll}, {"Copy", Key::Copy},     {"Cut", Key::Cut},
    {"Paste", Key::Paste},
};

[[noreturn]] void Fail(int line, const std::string& what) {
    throw ScriptError("Line " + std::to_string(line) + " of the script: " + what);
}

std::optional<float> Number(std::string_view text) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole word has to be a number: "12px" leaves a rest and is refused. from_chars also
    // reads "inf" and "nan", which isfinite turns away.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) return std::nullopt;
    return value;
}

// A missing word gives the default, while one that is there but is no number ends the script.
float NumberOr(int line, const std::vector<std::string>& words, std::size_t index, double otherwise) {
    if (index >= words.size()) return static_cast<float>(otherwise);
    const auto number = Number(words[index]);
    if (!number) Fail(line, "\"" + words[index] + "\" is no number.");
    return *number;
}

// Where an object of the interface is on the screen: its scene has the origin in the middle.
Vector2 PlaceOf(int line, const std::string& name) {
    // "panel/button" looks for "panel" in the scene and for "button" below it. Without a slash,
    // substr takes the whole name.
    const std::size_t slash = name.find('/');
    SceneObject* object = Global<Scene>().FindByName(name.substr(0, slash));
    if (object && slash != name.npos) object = object->Find(name.substr(slash + 1));
    if (!object || !object->IsActiveInHierarchy()) Fail(line, "there is no active object \"" + name + "\".");
    // An object at 0,0 is at 540,1170 on a screen of 1080 x 2340.
    return object->Position().XY() + Global<Screen>().Size() / 2;
}

std::optional<Vector2> Pair(std::string_view text) {
    const std::size_t comma = text.find(',');
    if (comma == text.npos) return std::nullopt;
    const auto x = Number(text.substr(0, comma));
    const auto y = Number(text.substr(comma + 1));
    return x && y ? std::optional(Vector2{*x, *y}) : std::nullopt;
}

// Whatever does not read as two numbers is taken for the name of an object. "+0,700" with a start
// of 540,200 gives 540,900; a step without a start counts from the lower left corner.
Vector2 Place(int line, const std::string& word, Vector2 start = {}) {
    const bool isRelative = word.starts_with('+');
    const auto pair = Pair(std::string_view(word).substr(isRelative ? 1 : 0));
    if (!pair) return PlaceOf(line, word);
    return isRelative ? start + *pair : *pair;
}

// All that can be read on the screen.
std::string ShownTexts() {
    std::string texts;
    for (const TextMesh* text : Global<Scene>().Root().GetAllBelow<TextMesh>()) {
        // The line break in front keeps two texts apart: what a step expects is a single line, so
        // it cannot match across the end of one text and the beginning of the next.
        if (text->IsActiveAndEnabled() && text->GetColor().a > 0) texts += "\n" + text->Text();
    }
    return texts;
}

// From and to, for each finger.
using Strokes = std::vector<std::pair<Vector2, Vector2>>;

// The strokes are taken by value, because the routine goes on over many frames and must own them.
Routine Drag(Strokes fingers, double seconds) {
    Input& input = Global<Input>();
    const auto id = [](std::size_t i) { return i == 0 ? kFirstFinger : kSecondFinger; };
    for (std::size_t i = 0; i < fingers.size(); ++i) input.PressTouch(id(i), fingers[i].first);
    const double start = Global<Clock>().RunningTime();
    for (float done = 0; done < 1;) {
        co_await NextFrame{};
        // Follows the time that has passed, not the number of frames: after 0.15 of 0.3 seconds, a
        // stroke from y 200 to 900 is at about 550. The small addend keeps a rounding error from
        // costing one more frame. With 0 seconds the quotient is infinite or not a number, and min
        // with 1.0 as its first argument gives 1 for both, so the loop ends after one frame.
        done = static_cast<float>(std::min(1.0, (Global<Clock>().RunningTime() - start) / seconds + 1e-6));
        for (std::size_t i = 0; i < fingers.size(); ++i) {
            input.MoveTouch(id(i), fingers[i].first + (fingers[i].second - fingers[i].first) * done);
        }
    }
    // The last move and the lift fall into different frames.
    co_await NextFrame{};
    for (std::size_t i = 0; i < fingers.size(); ++i) input.ReleaseTouch(id(i));
}

}  // namespace

Script Script::FromFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::stringstream text;
    if (!file || !(text << file.rdbuf())) throw ScriptError("The script " + path + " cannot be read.");
    return FromText(text.str());
}

Script Script::FromText(const std::string& text) {
    Script script;
    std::istringstream lines(text);
    std::string line;
    // Empty lines and comments are counted as well, so the number in a message is the one an
    // editor shows.
    for (int number = 1; std::getline(lines, line); ++number) {
        if (line.ends_with('\r')) line.pop_back();
        std::istringstream words(line);
        Step step{number, {}, {}};
        std::string name;
        if (!(words >> name) || name.starts_with('#')) continue;
        // Keeps the spaces between words as they were written, which "text" and "expect" need;
        // splitting into words would lose them.
        std::getline(words >> std::ws, step.rest);
        const auto shape = kShapes.find(name);
        if (shape == kShapes.end()) Fail(number, "there is no step \"" + name + "\".");
        std::istringstream rest(step.rest);
        step.words.push_back(name);
        for (std::string word; rest >> word;) step.words.push_back(word);
        // The name itself is words[0] and does not count. This check is what lets RunSteps use
        // words[1] without asking whether it exists.
        const std::size_t given = step.words.size() - 1;
        if (given < shape->second.least || given > shape->second.most) {
            Fail(number, "\"" + name + "\" does not take " + std::to_string(given) + " words.");
        }
        script.steps_.push_back(std::move(step));
    }
    return script;
}

// Hands over a copy of the steps, so the routine does not depend on this Script staying alive.
Routine Script::Run() const {
    return RunSteps(steps_);
}

Routine Script::RunSteps(std::vector<Step> steps) {
    Input& input = Global<Input>();
    for (const Step& step : steps) {
        const std::vector<std::string>& words = step.words;
        const std::string& name = words[0];
        const int line = step.line;
        if (name == "wait") {
            co_await Seconds{NumberOr(line, words, 1, 0)};
        } else if (name == "tap") {
            input.PressTouch(kFirstFinger, Place(line, words[1]));
            input.ReleaseTouch(kFirstFinger);
            // With the wait at the end of the loop, three frames pass before the next step.
            co_await NextFrame{};
            co_await NextFrame{};
        } else if (name == "drag" || name == "pinch") {
            Strokes strokes;
            // One pair of places for a drag, two for a pinch; a relative end counts from the start
            // of its own finger.
            for (std::size_t i = 1; i + 1 < words.size() && strokes.size() < (name == "drag" ? 1 : 2); i += 2) {
                const Vector2 from = Place(line, words[i]);
                strokes.emplace_back(from, Place(line, words[i + 1], from));
            }
            // The seconds stand behind the places: word 3 of a drag, word 5 of a pinch.
            const float seconds = NumberOr(line, words, 1 + 2 * strokes.size(), kDragSeconds);
            if (!(seconds >= 0)) Fail(line, "a finger cannot move for " + words.back() + " seconds.");
            co_await Drag(std::move(strokes), seconds);
        } else if (name == "wheel") {
            // The pointer goes there first, so that the wheel turns over the given place.
            input.MovePointer(Place(line, words[1]));
            input.TurnWheel(NumberOr(line, words, 2, 0));
        } else if (name == "key") {
            const auto key = kKeys.find(words[1]);
            if (key == kKeys.end()) Fail(line, "there is no key \"" + words[1] + "\".");
            input.PressKey(key->second);
            co_await NextFrame{};
            input.ReleaseKey(key->second);
        } else if (name == "text") {
            input.Type(step.rest);
        } else if (name == "follow") {
            WebPage* page = WebPage::Shown();
            if (!page) Fail(line, "no web page is shown.");
            page->FollowLink(words[1]);
        } else if (name == "open") {
            Global<SimulatedDevice>().OpenApplication(words[1]);
        } else if (name == "turn") {
            Global<Host>().TurnScreen();
        } else if (name == "hold") {
            // Uses Pair and not Place, since the name of an object makes no sense as a direction.
            const auto aim = Pair(words[1]);
            if (!aim) Fail(line, "\"" + words[1] + "\" is no azimuth,altitude.");
            Global<Host>().HoldDevice(aim->x, aim->y);
        } else if (name == "compass") {
            const float accuracy = NumberOr(line, words, 1, 0);
            // 2.9 counts as 2, and 7 as 4.
            Global<SimulatedDevice>().answers.magneticAccuracy = std::clamp(Truncate<int>(accuracy), 0, 4);
        } else if (name == "clock") {
            const auto moment = ParseUtc(words[1]);
            if (!moment) Fail(line, "\"" + words[1] + "\" is no moment such as 2026-06-21T19:30Z.");
            Global<Clock>().SetUtc(*moment);
        } else if (name == "expect") {
            // The text is looked for before any waiting, so one that already shows costs no time.
            // The limit counts running time; with a fixed step of 1/60 second, 20 seconds are 1200
            // frames, which the sleep below stretches to at least 6 real seconds.
            const double end = Global<Clock>().RunningTime() + kPatience;
            while (ShownTexts().find(step.rest) == step.rest.npos) {
                if (Global<Clock>().RunningTime() > end) {
                    Fail(line, "\"" + step.rest + "\" does not show, but this:" + ShownTexts());
                }
                // Other threads and servers need time, however fast the frames go.
                if (Global<Clock>().HasFixedStep()) std::this_thread::sleep_for(std::chrono::milliseconds(5));
                co_await NextFrame{};
            }
        } else if (name == "screenshot") {
            // The picture is taken when the frame is over, not in the middle of its updates.
            co_await EndOfFrame{};
            Global<Host>().SaveScreenshot(words[1]);
        }
        // Gives the application a frame to respond before the next step looks for objects or
        // touches them.
        co_await NextFrame{};
    }
}

}  // namespace Engine
