/*
 * Lays out a tree of rectangles from the root down, registers controls for touch and maps touch
 * points into the layout. Layout reads the parent's size, centre, opacity and scale type, computes
 * its own, calls OnLayout and then descends, so a parent must be done before its children. Sizes
 * and positions are kept in pixels from the middle of the screen; designSize and the borders are
 * in points, which PixelScale converts.
 */
#include "common/interface/control/Control.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "common/foundation/device/PixelScale.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::SceneObject;

// Vectors shorter than this count as none.
constexpr float kNone = 1e-10f;

Vector2 ScreenSize() {
    const Engine::Screen& screen = Global<Engine::Screen>();
    return {static_cast<float>(screen.Width()), static_cast<float>(screen.Height())};
}

constexpr float At(Vector2 v, int axis) {
    return axis == 0 ? v.x : v.y;
}

}  // namespace

void Control::OnEnable() {
    // Remembers the first design size as the base for Ratio and the proportions, so later changes
    // of designSize do not shift it.
    if (Dot(initialSize, initialSize) < kNone) initialSize = designSize;
    if (mouseControl_) Register();
    OnEnabled();
}

void Control::OnDisable() {
    Unregister();
    OnDisabled();
}

void Control::Register() {
    Global<MouseManager>().Register(*this);
}

void Control::Unregister() {
    Global<MouseManager>().Unregister(*this);
}

void Control::SetMouseControl(bool on) {
    if (mouseControl_ == on) return;
    mouseControl_ = on;
    if (!IsActiveAndEnabled()) return;  // it registers when it becomes active
    on ? Register() : Unregister();
}

void Control::SetActive(bool active) {
    if (Object().IsActive() == active) return;
    Object().SetActive(active);
    // Gives it a place at once instead of leaving the old one until the next pass.
    if (active) Layout(Parent());
}

Control* Control::Parent() const {
    const SceneObject* above = Object().Parent();
    return above ? GetComponent(*above) : nullptr;
}

const std::vector<Control::Child>& Control::Children() const {
    const SceneObject& object = Object();
    // The list is rebuilt only when the object's children have changed, as Layout asks for it in
    // every pass.
    if (childrenVersion_ != object.ChildrenVersion()) {
        childrenVersion_ = object.ChildrenVersion();
        children_.clear();
        for (int i = 0; i < object.ChildCount(); ++i) {
            SceneObject* child = object.Child(i);
            // A child without a control is left out, and the layout does not reach what lies below
            // it.
            if (Control* control = GetComponent(*child)) children_.push_back({child, control});
        }
    }
    return children_;
}

// --- Layout

int Control::ScaleType() const {
    if (relativeScale == RelativeScale::AsParent) return finalScaleType_;
    // Needs no parent: anything below zero ends at 0 and anything above at 1, whichever type the
    // parent has.
    return std::clamp(static_cast<int>(relativeScale) + 1, 0, 1);
}

float Control::PixelScale() const {
    return forcedScale != 0 ? forcedScale : Tovu::PixelScale(ScaleType());
}

// Reaches only the children present now; 0 gives the scale back to ScaleType.
void Control::SetForcedScaleRecursive(float scale) {
    forcedScale = scale;
    for (const Child& child : Children()) child.control->SetForcedScaleRecursive(scale);
}

Vector2 Control::Ratio() const {
    const Vector2 points = size_ / PixelScale();
    // A size of 600 pixels at scale 2 is 300 points; with an initial 200 the ratio is 1.5. An axis
    // without an initial size counts as unchanged.
    return {initialSize.x != 0 ? points.x / initialSize.x : 1, initialSize.y != 0 ? points.y / initialSize.y : 1};
}

Vector2 Control::ExpectedSize(const Control* parent, bool inPoints) const {
    return parent ? ExpectedSize(parent->size_, parent->Ratio(), inPoints) : Size(inPoints);
}

Vector2 Control::ExpectedSize(Vector2 parentSize, Vector2 parentRatio, bool inPoints) const {
    const float scale = PixelScale();
    const auto length = [&](int i) {
        const auto axis = static_cast<std::size_t>(i);
        if (anchor[axis] == Anchor::BothSides) {
            // In a parent of 1000 pixels, borders of 10 and 20 points at scale 2 leave 940.
            return At(parentSize, i) - (At(borderMin, i) + At(borderMax, i)) * scale;
        }
        return At(designSize, i) * scale * (anchor[axis] == Anchor::Ratio ? At(parentRatio, i) : 1);
    };
    Vector2 result{length(0), length(1)};
    if (keepProportions && Dot(initialSize, initialSize) >= kNone) {
        // Fits the initial shape into the result: 200 by 100 in 300 by 120 gives factors 1.5 and
        // 1.2, and the smaller one makes it 240 by 120. An axis without an initial size borrows
        // the factor of the other.
        const float kx = initialSize.x > 0 ? result.x / initialSize.x : result.y / initialSize.y;
        const float ky = initialSize.y > 0 ? result.y / initialSize.y : kx;
        result = initialSize * std::min(kx, ky);
    }
    return inPoints ? result / scale : result;
}

// Gives the distance from the parent's centre to this one's. It reads size_, so Layout must set
// the size first.
Vector2 Control::Offset(Vector2 parentSize, Vector2 parentRatio) const {
    const float scale = PixelScale();
    const auto offset = [&](int i) {
        const float parent = At(parentSize, i);
        const float own = At(size_, i);
        const float min = At(borderMin, i);
        const float max = At(borderMax, i);
        switch (anchor[static_cast<std::size_t>(i)]) {
            case Anchor::MinSide:
                // With a parent of 1000, an own size of 200 and a border of 10 at scale 2 this is
                // 100 - 500 + 20 = -380.
                return own / 2 - parent / 2 + min * scale;
            case Anchor::MaxSide:
                return parent / 2 - own / 2 - max * scale;
            case Anchor::Ratio:
                // Takes the centre from the designed size, not the actual one, and stretches it
                // with the parent.
                return (At(designSize, i) / 2 + min) * scale * At(parentRatio, i) - parent / 2;
            case Anchor::BothSides:
            case Anchor::Center:
                break;
        }
        // Unequal borders move the centre by half their difference: 10 and 30 at scale 2 give -20.
        return (min / 2 - max / 2) * scale;
    };
    return {offset(0), offset(1)};
}

void Control::Layout(const Control* parent) {
    const float opacity = parent ? parent->finalAlpha_ * alpha : alpha;
    // What became transparent is laid out once more, then it costs nothing until it shows again.
    if (opacity == 0 && finalAlpha_ == 0) return;
    finalAlpha_ = opacity;

    const bool needsRatio = anchor[0] == Anchor::Ratio || anchor[1] == Anchor::Ratio;
    const Vector2 parentSize = parent ? parent->size_ : ScreenSize();
    const Vector2 parentRatio = parent && needsRatio ? parent->Ratio() : Vector2{1, 1};
    const Vector2 origin = parent ? parent->position_ : Vector2{};
    // Must come before the size, because PixelScale depends on it.
    finalScaleType_ = std::clamp((parent ? parent->ScaleType() : 1) + static_cast<int>(relativeScale), 0, 1);

    size_ = ExpectedSize(parentSize, parentRatio);
    position_ = origin + Offset(parentSize, parentRatio);
    if (roundPixel) {
        const Vector2 half = ScreenSize() / 2;
        // Rounds as counted from the screen's edge, since the middle of an odd width lies on half
        // a pixel: at 1001, 10.2 becomes 511 - 500.5 = 10.5.
        position_ = {Engine::RoundHalfUp(position_.x + half.x) - half.x,
                     Engine::RoundHalfUp(position_.y + half.y) - half.y};
    }
    // Against the place that the layout gave the parent: its object may be scaled or drawn elsewhere.
    const Vector2 local = position_ - origin;
    SceneObject& object = Object();
    object.SetLocalPosition({local.x, local.y, object.LocalPosition().z});

    OnLayout();

    const std::size_t count = Children().size();
    // Goes by index and checks the size each time, because a child's layout may cause the list to
    // be rebuilt.
    for (std::size_t i = 0; i < count && i < children_.size(); ++i) {
        if (children_[i].object->IsActive()) children_[i].control->Layout(this);
    }
}

Vector2 Control::SufficientSize(bool withSelf, bool inPoints) const {
    const float scale = PixelScale();
    Vector2 result = withSelf ? designSize * scale : Vector2{};
    for (const Child& child : Children()) {
        if (!child.object->IsActive()) continue;
        const Control& control = *child.control;
        // The children overlap rather than add up: the largest need on each axis wins. A child 120
        // wide with borders of 8 and 8 at scale 1 needs 136.
        const Vector2 needed = control.SufficientSize(true) + (control.borderMin + control.borderMax) * scale;
        result = {std::max(result.x, needed.x), std::max(result.y, needed.y)};
    }
    return inPoints ? result / scale : result;
}

float Control::WholePixel(double x) const {
    const double scale = PixelScale();
    const auto pixels = static_cast<float>(scale * x);
    // A value already on a whole pixel is returned untouched. Otherwise, at scale 3, 10.4 points
    // are 31.2 pixels, which become 31 and so about 10.33 points.
    if (pixels == std::trunc(pixels)) return static_cast<float>(x);
    return static_cast<float>(Engine::RoundHalfUp(scale * x) / scale);
}

// --- Touch

float Control::ClickLimit() const {
    const float density = Global<Engine::Screen>().Density();
    // A density of 300 triples the sensitivity; a screen that reports none uses the pixel scale
    // instead.
    return moveSensitivity_ * (density != 0 ? density / 100 : Tovu::PixelScale(1));
}

bool Control::InRect(Vector2 position, Vector2 size, Vector2 screenPos) {
    const Vector2 p = screenPos - ScreenSize() / 2 - position + size / 2;
    // The far edges are excluded, so a point on the border of two adjoining controls belongs to
    // one of them.
    return p.x >= 0 && p.x < size.x && p.y >= 0 && p.y < size.y;
}

Vector2 Control::ToLayout(Vector2 pos) const {
    const Control* above = Parent();
    if (!above) return pos;
    // The recursion undoes the outermost scale first. With a centre at 500 and a scale of 2, a
    // touch at 600 becomes 550. The control's own content scale is not applied.
    pos = above->ToLayout(pos);
    const Vector2 scale = above->ContentScale();
    if (scale == Vector2{1, 1} || scale.x == 0 || scale.y == 0) return pos;
    const Vector2 centre = above->position_ + ScreenSize() / 2;
    return {centre.x + (pos.x - centre.x) / scale.x, centre.y + (pos.y - centre.y) / scale.y};
}

Vector2 Control::FromMiddle(Vector2 pos) const {
    return ToLayout(pos) - ScreenSize() / 2;
}

// --- Colour and search

void Colored::ColorizeByTag(const std::function<Engine::Color(const std::string&)>& colorByKey) {
    // Without a tag the colour set on the object stays.
    if (!colorTag.empty()) color = colorByKey(colorTag);
}

void Colored::OnCreate() {
    ColorizeByTag([](const std::string& tag) { return Global<Styles>().ColorByKey(tag); });
}

// Returns the match nearest to the top, and the first among siblings on a level; the starting
// object itself is not compared.
SceneObject* FindBreadthFirst(const SceneObject& object, std::string_view name) {
    std::deque<const SceneObject*> open{&object};
    while (!open.empty()) {
        const SceneObject* next = open.front();
        open.pop_front();
        for (int i = 0; i < next->ChildCount(); ++i) {
            if (next->Child(i)->Name() == name) return next->Child(i);
            open.push_back(next->Child(i));
        }
    }
    return nullptr;
}

}  // namespace Tovu::Interface
