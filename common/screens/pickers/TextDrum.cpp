/*
 * Turns a reel of text labels by touch, wheel or code and reports the item at which it comes to
 * rest. Positions are angles in degrees, one Step() per item, and run on past a full round.
 * Release sets a target and a start time; OnUpdate then has Advance move the drum there, raises
 * OnIndexChanged on arrival, rotates the reel and refreshes the labels. These lie in slots round
 * the drum, and a slot is refilled when another index comes round to it.
 */
#include "common/screens/pickers/TextDrum.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "common/interface/look/Styles.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"
#include "engine/math/Rounding.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Font.h"

namespace Tovu::Interface::Alerts {
namespace {

using Engine::Global;

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kDegrees = 180 / kPi;

// How a drum slows down: the rest of the way shrinks at this rate until 10 degrees are left, which pass steadily.
constexpr float kRate = 4;
constexpr float kSteadyWay = 10;
// A share of the way, not degrees.
constexpr float kArrived = 1e-5f;

// How far past an item a flick must reach to go on to the next one.
constexpr float kNextItem = 0.1f;
// How far the finger can pull a drum beyond its last item, and how much it follows at first.
constexpr float kPull = 30;
constexpr float kFollows = 0.5f;

double Now() {
    return Global<Engine::Clock>().RunningTime();
}

// Halves go up on both sides of zero, 2.5 to 3 and -2.5 to -2, so the items keep equal widths
// there.
float Nearest(float x) {
    return std::floor(x + 0.5f);
}

}  // namespace

void TextDrum::OnCreate() {
    Colored::OnCreate();
    if (!font) font = &Global<Engine::Fonts>().Default();
    if (!fontSizeTag.empty()) fontSize = Global<Styles>().FontSizeByKey(fontSizeTag);
    if (drumRadius == 0) drumRadius = designSize.y / 2;
    if (itemHeight == 0) itemHeight = static_cast<float>(fontSize);
    if (!getString) getString = [](int index) { return std::to_string(index); };
    // As many items as fit round the drum: radius 100 and height 30 give 628 / 30 = 20.9, so 21
    // slots.
    slots_.resize(static_cast<std::size_t>(std::max(1, static_cast<int>(2 * kPi * drumRadius / itemHeight + 0.5f))));
    material_ = std::make_shared<Engine::Material>("Drum");
    reel_ = &Object().AddChild("Reel");
    SetCurrentIndex(cachedIndex_);  // perhaps somebody has set it already
}

// Out of sight it does not turn. It arrives at once, and says so when it shows again.
void TextDrum::OnDisabled() {
    isMoving_ = false;
    if (!releaseTime_) return;
    SetCurrentIndex(IndexAt(targetPosition_));
    // SetCurrentIndex() has cleared the release time. With a new one the next Advance() finds a
    // way of 0 and reports the arrival.
    SaveReleaseState();
}

// --- Angles and indices

int TextDrum::IndexAt(float angle) const {
    return slots_.empty() ? cachedIndex_ : static_cast<int>(Nearest(angle / Step()));
}

int TextDrum::ClampInd(int index) const {
    return std::clamp(index, minIndex, maxIndex);
}

float TextDrum::ClampPos(float angle) const {
    return std::clamp(angle, AngleOf(minIndex), AngleOf(maxIndex));
}

// Where the present speed would carry the drum, moved to an item: 3.3 becomes 4 when turning to
// higher indices and 3 when turning back, while 3.05 is close enough to become 3 either way.
float TextDrum::TargetPos() const {
    const float p = (scrollPosition_ + scrollSpeed_ / 2) / Step();
    const float nearest = Nearest(p);
    if (scrollSpeed_ == 0 || std::abs(p - nearest) <= kNextItem) return Step() * nearest;
    return Step() * (scrollSpeed_ < 0 ? std::floor(p) : std::ceil(p));
}

float TextDrum::TurnOf(float pixels) const {
    return pixels / PixelScale() / drumRadius * kDegrees;
}

// Jumps without raising OnIndexChanged, since no release is left to arrive. Before OnCreate()
// there are no slots and so no angles; the index just waits in cachedIndex_.
void TextDrum::SetCurrentIndex(int index) {
    cachedIndex_ = ClampInd(index);
    if (slots_.empty()) return;
    Stop();
    scrollSpeed_ = 0;
    scrollPosition_ = targetPosition_ = releasePosition_ = AngleOf(cachedIndex_);
}

// --- Turning by itself

void TextDrum::ScrollToIndex(int index) {
    if (slots_.empty()) return SetCurrentIndex(index);  // it has never been shown
    isSwiped_ = false;
    Release(AngleOf(ClampInd(index)));
}

void TextDrum::Stop() {
    releaseTime_.reset();
    targetPosition_ = scrollPosition_;
}

void TextDrum::SaveReleaseState() {
    releasePosition_ = scrollPosition_;
    releaseTime_ = Now();
}

void TextDrum::Release(float target) {
    targetPosition_ = target;
    // The inverse of TargetPos(), which adds half the speed to the position and so finds the same
    // target again.
    scrollSpeed_ = 2 * (target - scrollPosition_);
    SaveReleaseState();
}

// Unlike Stop(), which can halt between two items, this settles on the nearest one in range.
void TextDrum::StopScrolling() {
    scrollSpeed_ = 0;
    Release(ClampPos(TargetPos()));
}

// Whether it has come to rest.
bool TextDrum::Advance() {
    if (!releaseTime_) return false;
    const float way = targetPosition_ - releasePosition_;
    float left = 0;
    if (way != 0) {
        const auto time = static_cast<float>(Now() - *releaseTime_);
        // For a way of 90 degrees the steady part starts after ln(9) / 4 = 0.55 seconds with 10
        // degrees left, and these take another 1 / 4 second.
        const float steady = std::log(std::abs(way) / kSteadyWay) / kRate;
        left = time <= steady ? std::exp(-kRate * time) : std::exp(-kRate * steady) * (1 - kRate * (time - steady));
    }
    scrollPosition_ = targetPosition_ - std::max(left, 0.0f) * way;
    if (left > kArrived && scrollPosition_ != targetPosition_) return false;
    scrollPosition_ = targetPosition_;
    scrollSpeed_ = 0;
    releaseTime_.reset();
    // A drum that the finger still holds has not come to rest.
    return !isMoving_;
}

void TextDrum::OnUpdate() {
    const bool hasSettled = Advance();
    const int index = CurrentIndex();
    if (hasSettled) OnIndexChanged(index, std::exchange(cachedIndex_, index));
    reel_->SetLocalRotation(Engine::Quaternion::AngleAxis(std::fmod(scrollPosition_, 360.0f), {1, 0, 0}));
    // A handler may have turned the drum, so the index is asked again.
    ShowLabels(CurrentIndex());
}

// --- Touch

void TextDrum::OnBegin(Vector2) {
    isMoving_ = true;
    wasStill_ = scrollSpeed_ == 0;
    // Read before StopScrolling() replaces speed and target, because a tap may count on from here.
    // After a swipe there is no such target, and a tap merely stops the drum.
    goesOnTo_ = isSwiped_ ? std::nullopt : std::optional(targetPosition_);
    isSwiped_ = false;
    StopScrolling();
}

void TextDrum::OnMove(Vector2, Vector2 deltaPos) {
    isMoving_ = isSwiped_ = true;
    float turn = TurnOf(deltaPos.y);
    const float beyond = std::abs(scrollPosition_ - ClampPos(scrollPosition_));
    // At 6 degrees past the end a turn counts 0.5 - 6 / 30 = 0.3 of itself.
    if (beyond > 0) turn *= std::max(0.0f, kFollows - beyond / kPull);
    scrollPosition_ += turn;
    // With target and position equal, the next Advance() has no way to go and clears any speed
    // left from before.
    targetPosition_ = scrollPosition_;
    SaveReleaseState();
}

void TextDrum::OnSlide(Vector2, Vector2 deltaPos, float deltaTime) {
    const float turn = TurnOf(deltaPos.y);
    // A time or turn of 0 keeps the former speed. From angle 0, 200 degrees a second reach 100;
    // with a step of 18 that is item 5.6, so the drum goes on to 6, at 108 degrees.
    if (deltaTime != 0 && turn != 0) scrollSpeed_ = turn / deltaTime;
    Release(ClampPos(TargetPos()));
}

void TextDrum::OnEnd() {
    isMoving_ = false;
    if (scrollSpeed_ == 0) Release(ClampPos(TargetPos()));
}

void TextDrum::OnClick(Vector2 pos) {
    isSwiped_ = false;
    if (!wasStill_ && !goesOnTo_) return;  // it has stopped a flick
    // The second tap of two means the same item.
    if (!wasStill_ && Now() < tapTime_ + Engine::Input::kDoubleTap) return Release(*goesOnTo_);
    // Whoever taps on counts from where the drum will rest.
    const float from = wasStill_ ? scrollPosition_ : *goesOnTo_;
    // OnIndexChanged will give this as the previous index.
    cachedIndex_ = IndexAt(from);
    const float height = FromMiddle(pos).y - Position().y;
    // A tap half the radius above the middle gives asin(0.5) = 30 degrees, so the item 30 degrees
    // back is chosen. The clamp keeps asin defined for taps beyond the drum.
    const float angle = std::asin(std::clamp(height / (drumRadius * PixelScale()), -1.0f, 1.0f)) * kDegrees;
    tapTime_ = Now();
    Release(ClampPos(Step() * Nearest((from - angle) / Step())));
}

bool TextDrum::OnWheel(float notches) {
    // Parts of a notch add up: 0.6 twice moves one item and keeps 0.2.
    notches_ += notches;
    const float items = std::trunc(notches_);
    notches_ -= items;
    if (items == 0) return true;
    // Counts from the target, so quick notches add up while the drum still turns.
    Release(ClampPos(Step() * (Nearest(targetPosition_ / Step()) - items)));
    return true;
}

// --- Labels

void TextDrum::Invalidate() {
    for (Slot& slot : slots_) slot.index.reset();
    strings_.clear();
    shownIndex_.reset();
}

void TextDrum::ShowLabels(int index) {
    const float scale = PixelScale();
    if (const std::pair look(fontSize, scale); look != labelLook_) {
        // The strings stay, as only the meshes depend on size and scale.
        for (Slot& slot : slots_) slot.index.reset();
        shownIndex_.reset();
        labelLook_ = look;
    }
    if (shownIndex_ == index) return;
    shownIndex_ = index;
    const int count = ItemCount();
    // A quarter round and one more on each side; the second bound keeps two labels from sharing a
    // slot. 21 items give 6, so 13 labels.
    const int side = std::min(count / 4 + 1, (count - 1) / 2);
    std::vector<POIMeshBuilder::TextLabel> labels;
    for (int i = index - side; i <= index + side; ++i) labels.push_back(Label(i));
    const auto joined = POIMeshBuilder::JoinLabels(labels);
    while (renderers_.size() < joined.size()) {
        renderers_.push_back(&reel_->AddChild("Labels").Add<Engine::MeshRenderer>());
        // A copy for each renderer, because each gets a texture of its own.
        renderers_.back()->SetMaterial(std::make_shared<Engine::Material>(*material_));
    }
    for (std::size_t i = 0; i < renderers_.size(); ++i) {
        const bool isUsed = i < joined.size();
        renderers_[i]->SetMesh(isUsed ? joined[i].mesh : nullptr);
        if (isUsed) renderers_[i]->SharedMaterial()->SetMainTexture(joined[i].texture);
    }
}

const POIMeshBuilder::TextLabel& TextDrum::Label(int index) {
    const int count = ItemCount();
    // Negative indices wrap as well: -1 of 21 lands on place 20.
    const int place = (index % count + count) % count;
    Slot& slot = slots_[static_cast<std::size_t>(place)];
    if (slot.index != index) {
        slot.index = index;
        const auto known = strings_.find(index);
        const std::string& text = known != strings_.end() ? known->second : strings_[index] = getString(index);
        const float scale = PixelScale();
        slot.label = POIMeshBuilder::BuildPlainTextMesh(text, *font, static_cast<int>(fontSize * scale));
        // Place and index differ by full rounds, so the angle on the drum is the same.
        POIMeshBuilder::MakeCylindricalMesh(-AngleOf(place), drumRadius * scale, *slot.label.mesh);
    }
    return slot.label;
}

void TextDrum::OnLayout() {
    finalColor_ = color.WithAlpha(color.a * FinalAlpha());
    // Kept current as well, since ShowLabels() copies it for new renderers.
    material_->SetColor("_Color", finalColor_);
    material_->SetFloat("_Central", itemHeight / 2 * PixelScale());
    for (Engine::MeshRenderer* renderer : renderers_) {
        renderer->SharedMaterial()->SetColor("_Color", finalColor_);
        renderer->SharedMaterial()->SetFloat("_Central", itemHeight / 2 * PixelScale());
    }
}

}  // namespace Tovu::Interface::Alerts
