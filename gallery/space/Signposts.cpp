/*
 * Puts names at the edge of the screen for things that lie beyond it, and fades them in and out.
 * In each frame Update lets the owner refresh the signs and the areas to keep free; then the signs
 * are placed one after another, and what one takes goes into taken_, so that later ones avoid it.
 * Tags are kept and reused by their index, so the order of signs decides who finds room first and
 * which tag carries which name.
 */
#include "gallery/space/Signposts.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/interface/templates/Texts.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "gallery/space/SkyWindow.h"

namespace Tovu::Sky {

using Engine::Rect;
using Engine::Vector2;
using Interface::Anchor;

namespace {

Rect Around(Vector2 middle, Vector2 size) {
    return Rect{middle.x, middle.y, 0, 0}.Grown(size / 2);
}

}  // namespace

struct Signposts::Tag : SkyTag {
    Interface::SpriteText* text = nullptr;
    std::string name;
    std::function<void()> Follow;
    bool isWanted = false;

    void OnClick(Vector2) override { Follow(); }
};

Signposts::Signposts() {
    anchor = {Anchor::BothSides, Anchor::BothSides};
}

bool Signposts::IsFree(const Rect& room) const {
    const auto overlaps = [&](const Rect& other) { return Overlap(room, other); };
    return IsBesideGlobe(room, radius) && std::ranges::none_of(kept, overlaps) &&
           std::ranges::none_of(taken_, overlaps);
}

// As near to its own side as there is room.
std::optional<Vector2> Signposts::PlaceFor(Vector2 way, Vector2 size) const {
    constexpr float kMargin = 6;
    constexpr int kSteps = 60;  // around the screen
    const auto& screen = Engine::Global<Engine::Screen>();
    const Rect safe = screen.SafeArea();
    // The safe area need not lie in the middle of the screen, so its offset is kept. The reach
    // below is cut by half the tag and the margin, which keeps the whole box inside and not just
    // its middle.
    const Vector2 middle = (safe.Center() - screen.Size() / 2) / PixelScale();
    const Vector2 reach = Vector2{safe.width, safe.height} / 2 / PixelScale() - size / 2 - Vector2{kMargin, kMargin};
    for (int i = 0; i < kSteps; ++i) {
        // Starts on the wanted side and then swings to both sides by 6 degrees at a time: i = 1
        // gives -1, 2 gives 1, 3 gives -2, down to -30 at 59, which is the opposite side.
        const auto steps = static_cast<float>(i % 2 == 0 ? i / 2 : -(i + 1) / 2);
        const float angle = std::atan2(way.y, way.x) + steps * 2 * std::numbers::pi_v<float> / kSteps;
        const Vector2 side{std::cos(angle), std::sin(angle)};
        // Stretches the side until it meets the nearer border: with a reach of 100 by 200 and a
        // side of (0.6, 0.8), the smaller of 167 and 250 leads to (100, 133).
        const Vector2 place = middle + side * std::min(reach.x / std::abs(side.x), reach.y / std::abs(side.y));
        if (IsFree(Around(place, size))) return place;
    }
    return std::nullopt;
}

void Signposts::Show(Tag& tag, const Sign& sign) {
    // A tag takes a new name only when it is invisible. Until then it stays unwanted, fades, and
    // takes up no room.
    if (tag.alpha == 0) tag.name = sign.name;
    if (tag.name != sign.name) return;
    tag.Follow = sign.Follow;
    // The point stands outside.
    tag.text->SetText(sign.way.x > 0 ? sign.name + "  •" : "•  " + sign.name);
    const Vector2 size = tag.text->Size(true) + Vector2{16, 20};  // for a finger
    const auto place = PlaceFor(sign.way, size);
    if (!place) return;
    taken_.push_back(Around(*place, size));
    const Rect letters = Around(*place, tag.text->Size(true));
    // Only the letters count here, and the room is already taken, so a name that fades under
    // something passing still holds its place.
    tag.isWanted = std::ranges::none_of(passing, [&](const Rect& other) { return Overlap(letters, other); });
    tag.designSize = size;
    tag.borderMin = *place * 2;
}

void Signposts::OnUpdate() {
    constexpr float kFadeTime = 0.25f;
    Update(*this);
    taken_.clear();
    while (tags_.size() < signs.size()) {
        tags_.push_back(&Object().AddChild("Sign").Add<Tag>());
        const Interface::TextOptions quiet{.colorTag = "TextQuiet", .sizeTag = "SizeCaption"};
        tags_.back()->text =
            tags_.back()->Object().Instantiate(Interface::MakeLabel(quiet), "Text").Get<Interface::SpriteText>();
        AddEdge(*tags_.back()->text);
    }
    const float step = Engine::Global<Engine::Clock>().FrameTime() / kFadeTime;
    for (std::size_t i = 0; i < tags_.size(); ++i) {
        Tag& tag = *tags_[i];
        // Stays false for a spare tag, a sign with a zero way or one without room, so all of these
        // fade out, within a quarter of a second.
        tag.isWanted = false;
        if (i < signs.size() && signs[i].way != Vector2{}) Show(tag, signs[i]);
        tag.alpha = std::clamp(tag.alpha + (tag.isWanted ? step : -step), 0.0f, 1.0f);
    }
}

}  // namespace Tovu::Sky
