/*
 * Shows a question above the application and holds the caller until it is answered. Ask runs a
 * small loop of its own that reads the window, follows its changes, advances the input and draws,
 * while the caller waits. DrawDialog returns the panel together with the rectangles of the choices
 * in panel coordinates, and Ask compares touches with these. A change of the screen replaces both,
 * so the loop reads them anew each time.
 */
#include "engine/host/SystemScreen.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/host/Panels.h"
#include "engine/host/Window.h"
#include "engine/input/Input.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextLayout.h"

namespace Engine {
namespace {

constexpr Color kShade{0, 0, 0, 0.6f};
constexpr Color kChoice{0.55f, 0.75f, 1, 1};
// Seconds that each round of the loop counts for the input, and the pause when nothing was drawn.
constexpr float kFrameTime = 1 / 60.0f;

}  // namespace

SystemScreen::SystemScreen(Window& window, std::function<void()> followWindow)
    : window_(window), followWindow_(std::move(followWindow)), banner_(window) {}

SystemScreen::Dialog SystemScreen::DrawDialog(const std::string& text, const std::vector<std::string>& choices) {
    SceneObject& panel = AddPanel("Dialog", 2000);
    const float margin = Pixels(24);
    const float line = Pixels(48);
    const float width = std::min(Global<Screen>().Size().x - 2 * margin, Pixels(320));
    const TextStyle style = SystemText(16, width - 2 * margin);
    // A margin above the text, one below it and half a one under the choices. At a density of 420,
    // two choices need 2.5 x 63 + 2 x 126 = 409.5 pixels.
    const float rest = 2.5f * margin + line * static_cast<float>(choices.size());
    // The choices stay on the screen.
    const std::string shown = Shorten(text, style, Global<Screen>().SafeArea().height - rest);
    const float height = TextLayout(shown, style).Size().y + rest;
    const Rect card{-width / 2, -std::round(height / 2), width, height};
    AddCard(panel,
            {-Global<Screen>().Size().x / 2, -Global<Screen>().Size().y / 2, Global<Screen>().Size().x,
             Global<Screen>().Size().y},
            0, kShade);
    AddCard(panel, card, Pixels(16), kCardColor);
    const Vector2 corner{card.x + margin, card.Top() - margin};
    AddText(panel, shown, style, corner, kCardText);
    Dialog dialog{&panel, {}};
    for (std::size_t i = 0; i < choices.size(); ++i) {
        // Counted from below, so the first choice stands on top: of two, index 0 has one line
        // beneath it and index 1 none.
        const float bottom = card.y + margin / 2 + line * static_cast<float>(choices.size() - 1 - i);
        dialog.choices.push_back({card.x, bottom, width, line});
        AddText(panel, choices[i], SystemText(16, 0, true), {corner.x, bottom + line - Pixels(14)}, kChoice);
    }
    return dialog;
}

int SystemScreen::Ask(const std::string& text, const std::vector<std::string>& choices) {
    Dialog dialog = DrawDialog(text, choices);
    // Declared behind the dialog, so it goes first and its handler does not outlive what it refers
    // to. The old panel is destroyed before the new one, as both have the same depth.
    const Subscription screenChanged = Global<Screen>().Changed.Subscribe([&] {
        dialog.panel->Destroy();
        dialog = DrawDialog(text, choices);
    });
    const auto choiceAt = [&](Vector2 position) {
        const auto isHit = [&](const Rect& place) { return place.Contains(ToPanel(position)); };
        const auto hit = std::ranges::find_if(dialog.choices, isHit);
        return hit == dialog.choices.end() ? -1 : static_cast<int>(hit - dialog.choices.begin());
    };
    Input& input = Global<Input>();
    const double seenFrom = Global<Clock>().RealTime() + kSecondsToSee;
    std::optional<Touch> finger;  // the last one that came down with the question in sight
    int chosen = -1;
    while (true) {
        window_.ReadEvents(input);
        followWindow_();
        Global<SimulatedDevice>().ShowDueNotifications();
        input.NextFrame(kFrameTime);
        for (const Touch& touch : input.Touches()) {
            // The second of two quick taps was meant for the button that the dialog covers now.
            if (touch.phase == TouchPhase::Began && Global<Clock>().RealTime() > seenFrom) finger = touch;
            // The lift counts for the finger that was remembered last; one that came down too
            // early was not remembered.
            if (touch.phase != TouchPhase::Ended || !finger || finger->id != touch.id) continue;
            // Who slides off a choice takes it back.
            const int lifted = choiceAt(touch.position);
            // Down and up outside of all choices gives -1 twice, and the question stays open.
            if (lifted == choiceAt(finger->position)) chosen = lifted;
        }
        // Escape and closing the window leave chosen at -1, the answer for none of them.
        if (chosen >= 0 || input.WasReleased(Key::Escape) || window_.WantsToClose()) break;
        if (Global<Graphics>().DrawFrame()) {
            window_.Present();
        } else {
            // Keeps the loop from spinning while there is no picture to present.
            std::this_thread::sleep_for(std::chrono::duration<float>(kFrameTime));
        }
    }
    // The touch or key that ended the question must not act on the application as well.
    input.TakeAll();
    Global<Clock>().ForgetStandstill();
    banner_.NoticePerson();
    dialog.panel->Destroy();
    return chosen;
}

}  // namespace Engine
