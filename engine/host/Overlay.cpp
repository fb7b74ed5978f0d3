/*
 * Draws labels and buttons that live for one frame and tells when a button was clicked. The first
 * Label or Button of a frame makes the panel, and the next FrameBegins destroys it. A button has
 * no object that lasts, so pressed_ carries the rectangle on which a finger came down from frame
 * to frame, and the lift is compared with it.
 */
#include "engine/host/Overlay.h"

#include <algorithm>
#include <vector>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/host/Panels.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

constexpr float kDepth = 1500;
constexpr float kMargin = 8;
constexpr Color kLabel{1, 1, 1, 1};
constexpr Color kButton{0.2f, 0.25f, 0.35f, 0.9f};

}  // namespace

Overlay::Overlay()
    : frameBegins_(Global<Scene>().FrameBegins.Subscribe([this] {
          if (panel_) panel_->Destroy();
          // Kept while a taken finger is still reported, as its lift has yet to find its button.
          if (Global<Input>().TakenTouches().empty()) pressed_.clear();
      })) {}

SceneObject& Overlay::Panel() {
    if (!panel_) panel_ = &AddPanel("Overlay", kDepth);
    return *panel_;
}

void Overlay::Label(const Rect& place, const std::string& text, int pixelSize) {
    const TextStyle style{
        .font = &Global<Fonts>().Default(), .pixelSize = pixelSize, .width = place.width, .wraps = true};
    const Vector2 middle = Global<Screen>().Size() / 2;
    // Turns y from down to up and moves the origin to the middle: on 1080 x 2340, the place 10,10
    // becomes -530,1160.
    AddText(Panel(), text, style, {place.x - middle.x, middle.y - place.y}, kLabel);
}

bool Overlay::Button(const Rect& place, const std::string& text, int pixelSize) {
    const Rect area = OnScreen(place);
    const Vector2 middle = Global<Screen>().Size() / 2;
    AddCard(Panel(), {area.x - middle.x, area.y - middle.y, area.width, area.height}, kMargin, kButton);
    Label({place.x + kMargin, place.y + kMargin, place.width - 2 * kMargin, place.height}, text, pixelSize);

    Input& input = Global<Input>();
    // A copy, as TakeAway is called within the loop.
    const std::vector<Touch> touches = input.Touches();
    for (const Touch& touch : touches) {
        if (touch.phase != TouchPhase::Began || !area.Contains(touch.position)) continue;
        input.TakeAway(touch.id);
        pressed_[touch.id] = place;
    }
    return std::ranges::any_of(input.TakenTouches(), [&](const Touch& touch) {
        const auto pressed = pressed_.find(touch.id);
        // A button that changes its place between press and lift reports no click.
        return touch.phase == TouchPhase::Ended && area.Contains(touch.position) && pressed != pressed_.end() &&
               pressed->second == place;
    });
}

}  // namespace Engine
