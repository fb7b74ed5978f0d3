/*
 * Shows a row of items along a curve and moves it by drag, glide or tap. All of this works on
 * scrollPosition_, which Progress turns into a place on the curve for an index. A drag changes the
 * position and notes a speed; the first OnUpdate after the finger is gone turns that speed into a
 * glide through ScrollToItem, and later updates play it until it ends on a whole item. OnLayout
 * then creates, places and drops items to match the position, so scrolling code never touches
 * controls itself.
 */
#include "common/interface/sliders/CurveRoll.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "common/interface/control/MouseManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"
#include "engine/math/Rounding.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;
using Engine::Length;

constexpr float kFriction = 5;          // per second
constexpr float kLongestStep = 0.025f;  // of a glide in one frame
constexpr float kSlowest = 0.5f;        // points per second
constexpr double kHesitation = 0.1;     // seconds without a move after which a finger counts as resting

}  // namespace

Control* CurveRoll::GetItem(int index) const {
    const auto found = items_.find(index);
    return found != items_.end() ? found->second.control.Get() : nullptr;
}

// Leaves the map alone; the callers take the entry out. When WillItemDestroy says false, the
// object lives on and the row merely forgets it.
void CurveRoll::Drop(int index, const Item& item) {
    if (item.control && WillItemDestroy(*item.control, index)) item.control->Object().Destroy();
}

void CurveRoll::ResetContent() {
    // The map is emptied before the first Drop, so WillItemDestroy already sees a row without
    // items. The next OnLayout fills it again.
    for (const auto& [index, item] : std::exchange(items_, {})) Drop(index, item);
}

// --- The curve

float CurveRoll::Progress(int index) const {
    // The half puts an item in the middle of its place: with 5 visible and position 2, item 2 is
    // at 0.1, item 4 at 0.5 and item 6 at 0.9.
    return (static_cast<float>(index) + 0.5f - scrollPosition_) / static_cast<float>(visibleCount);
}

bool CurveRoll::IsOnCurve(int index) const {
    // Half a place more at both ends, so an item goes only when its centre is that far out. With 5
    // visible, position 2.5 shows items 2 to 7.
    const float margin = 0.5f / static_cast<float>(visibleCount);
    const float progress = Progress(index);
    return progress > -margin && progress < 1 + margin;
}

Vector2 CurveRoll::PointAt(float progress) const {
    // In pixels and in the same frame as FromMiddle, so the two can be subtracted.
    return CurveOffset(progress) * PixelScale() + Position() - Size() / 2;
}

float CurveRoll::NearestProgress(Vector2 pos) const {
    const Vector2 touch = FromMiddle(pos);
    float best = 0.5f;
    float bestDistance = std::numeric_limits<float>::infinity();
    float reach = 1;
    // Ever finer, until a step is less than a pixel.
    for (int pass = 0; pass < 5; ++pass) {
        // The search may leave the curve by half its length at both ends, so a finger dragging
        // past an end still moves the row.
        const float low = std::max(best - reach, -0.5f);
        const float high = std::min(best + reach, 1.5f);
        const float step = reach / 10;
        const int count = static_cast<int>(std::lround((high - low) / step));
        for (int i = 0; i <= count; ++i) {
            const float progress = low + static_cast<float>(i) * step;
            const Vector2 way = PointAt(progress) - touch;
            if (Dot(way, way) >= bestDistance) continue;
            bestDistance = Dot(way, way);
            best = progress;
        }
        reach = step;
        // For a diagonal of 800 pixels the steps are 80, 8 and 0.8 pixels, so the third pass is
        // the last.
        if (Length(Size()) * step < 1) break;
    }
    return best;
}

float CurveRoll::DistanceToCurve(Vector2 pos) const {
    const float progress = NearestProgress(pos);
    // Half the diagonal of an item counts as its edge, so the result is negative close to the
    // curve.
    return Length(PointAt(progress) - FromMiddle(pos)) - Length(CurveSize(progress)) * PixelScale() / 2;
}

bool CurveRoll::HitTest(Vector2 pos) const {
    const float margin = colliderMargin * PixelScale();
    // The rectangle is tested first and spares the search along the curve for touches far away.
    return InRect(Position(), Size() + Vector2{margin, margin}, ToLayout(pos)) && DistanceToCurve(pos) < margin;
}

// --- Scrolling

int CurveRoll::TargetPos() const {
    // A speed that decays with kFriction still covers speed / kFriction: at 3.2 with 10 items per
    // second that is 2 more, so 5.2 and item 5.
    return Engine::Truncate<int>(Engine::RoundHalfUp(scrollPosition_ + scrollSpeed_ / kFriction));
}

void CurveRoll::ScrollToItem(int index, bool animated) {
    const auto target = static_cast<float>(index);
    if (!animated) scrollPosition_ = target;
    // Just the speed whose decay ends on the target, so TargetPos keeps naming this item during
    // the glide. Without animation it is 0, and the next OnUpdate ends the glide at once.
    scrollSpeed_ = (target - scrollPosition_) * kFriction;
    releasePosition_ = scrollPosition_;
    restPosition_ = target;
    scrollTime_ = 0;
    isDragged_ = false;
}

void CurveRoll::StopScrolling() {
    ScrollToItem(Engine::Truncate<int>(Engine::RoundHalfUp(scrollPosition_)), false);
}

void CurveRoll::OnMove(Vector2 pos, Vector2 deltaPos) {
    scrollPosition_ += Drag(pos, deltaPos, Global<Engine::Clock>().FrameTime());
}

void CurveRoll::OnSlide(Vector2 pos, Vector2 deltaPos, float deltaTime) {
    // Only the speed is taken here; the position is moved by OnMove alone.
    if (isDragged_) Drag(pos, deltaPos, deltaTime);
}

float CurveRoll::Drag(Vector2 pos, Vector2 deltaPos, float time) {
    // Old place less new one: a finger going from 0.4 to 0.6 with 5 visible gives -1, and a lower
    // position moves the items forward along with it.
    const float items = (NearestProgress(pos - deltaPos) - NearestProgress(pos)) * static_cast<float>(visibleCount);
    const double now = Global<Engine::Clock>().RunningTime();
    if (items != 0 && time != 0) {
        scrollSpeed_ = items / time;
        lastDragTime_ = now;
    } else if (now - lastDragTime_ > kHesitation) {
        scrollSpeed_ = 0;
    }
    isDragged_ = true;
    return items;
}

void CurveRoll::OnUpdate() {
    if (Global<MouseManager>().IsHeld(*this)) return;
    // The flag outlives the touch until here, and ScrollToItem clears it, so a release starts one
    // glide.
    if (isDragged_) ScrollToItem(TargetPos(), true);
    if (scrollTime_ < 0) return;
    scrollTime_ += std::min(Global<Engine::Clock>().FrameTime(), kLongestStep);
    const float left = std::exp(-kFriction * scrollTime_);
    scrollSpeed_ = (restPosition_ - releasePosition_) * kFriction * left;
    const Vector2 points = Size(true);
    const float length = std::max(1.0f, points.x + points.y);
    // Width plus height stands in for the curve's length. With 600 points and 5 visible an item
    // takes 120, so the glide ends below about 0.004 items per second and lands exactly on the
    // item.
    if (std::abs(scrollSpeed_) * length / static_cast<float>(visibleCount) < kSlowest) {
        scrollSpeed_ = 0;
        scrollPosition_ = restPosition_;
        scrollTime_ = -1;
    } else {
        scrollPosition_ = std::lerp(restPosition_, releasePosition_, left);
    }
}

void CurveRoll::OnClick(Vector2 pos) {
    const double now = Global<Engine::Clock>().RunningTime();
    const bool isSecond = now < tapTime_ + Engine::Input::kDoubleTap && Length(pos - tapPos_) < ClickLimit();
    tapPos_ = pos;
    tapTime_ = now;
    // The second tap of two means the same item, which has moved on since.
    if (isSecond) return ScrollToItem(Engine::Truncate<int>(tapTarget_), true);
    // It settles, unless the item that is tapped wants it elsewhere.
    scrollSpeed_ = 0;
    ScrollToItem(TargetPos(), true);
    const Vector2 touch = FromMiddle(pos);
    const auto distance = [&](const auto& entry) {
        const Control* item = entry.second.control.Get();
        // Empty places count as infinitely far, but one can still win when there is nothing else,
        // hence the check of the control below.
        return item ? Length(item->Position() - touch) : std::numeric_limits<float>::infinity();
    };
    const auto nearest = std::ranges::min_element(items_, {}, distance);
    if (nearest != items_.end() && nearest->second.control) OnItemClick(nearest->first);
    // Read after OnItemClick, which may have called ScrollToItem with another target.
    tapTarget_ = restPosition_;
}

// --- Items

void CurveRoll::OnLayout() {
    const int first = Engine::Truncate<int>(std::floor(scrollPosition_));
    // One more than visibleCount, since between two rests a part of an item shows at both ends.
    for (int index = first; index <= first + visibleCount; ++index) {
        if (!IsOnCurve(index)) continue;
        auto entry = items_.find(index);
        if (entry == items_.end()) {
            Control* created = CreateItem(index);
            // An empty place is stored as well, so CreateItem is not asked again until the index
            // has left the curve and returned.
            entry = items_.emplace(index, Item{created, dynamic_cast<ICurveRollItem*>(created)}).first;
        }
        Control* item = entry->second.control.Get();
        if (!item) continue;
        const float progress = Progress(index);
        item->anchor = {Anchor::MinSide, Anchor::MinSide};
        item->designSize = CurveSize(progress);
        item->borderMin = CurveOffset(progress) - item->ExpectedSize(this, true) / 2;
        if (entry->second.listener) entry->second.listener->VisualProgressDidChanged(progress);
    }
    std::erase_if(items_, [this](const auto& entry) {
        if (IsOnCurve(entry.first)) return false;
        Drop(entry.first, entry.second);
        return true;
    });
}

}  // namespace Tovu::Interface
