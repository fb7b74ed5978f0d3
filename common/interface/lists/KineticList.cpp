#include "common/interface/lists/KineticList.h"

#include <algorithm>
#include <cmath>
#include <ranges>

#include "common/foundation/device/SafeZones.h"
#include "common/interface/control/MouseManager.h"
#include "common/interface/lists/ListItem.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "engine/scene/Scene.h"

namespace Tovu::Interface {
namespace {

using Engine::Global;

constexpr double kEvenPoints = 10;  // the end of a glide, at an even speed
constexpr double kArrived = 1e-5;   // of its way
constexpr double kFast = 50;        // points per second; faster lists are stopped by a tap
constexpr double kNotch = 60;       // points for each notch of the wheel
constexpr double kTouching = 1e-3;  // rows that overlap the view by less are outside

// Brings headers before the rows that pass below them, for touches; drawing minds no less than 1/64.
constexpr float kHeaderDepth = -1 / 256.0f;

// The part of a way that is left. The speed, at first `pace` ways a second, falls exponentially until the last points,
// which go on at the speed reached there.
double Remaining(double way, double time, double pace) {
    constexpr double decay = KineticList::kDecay;
    const double delay = decay - pace;
    const auto left = [&](double at) { return (1 + delay * at) * std::exp(-decay * at); };
    double bend = 0;  // the time when only those are left
    for (int i = 0; i < 10; ++i) bend = std::max(0.0, std::log(way / kEvenPoints * (1 + delay * bend)) / decay);
    if (time <= bend) return left(time);
    return left(bend) - (pace + delay * decay * bend) * std::exp(-decay * bend) * (time - bend);
}

}  // namespace

Control* KineticList::GetItem(int section, int index) const {
    const auto found = items_.find({section, index});
    return found != items_.end() ? found->second.Get() : nullptr;
}

float KineticList::CoveredSize() const {
    const float screen = static_cast<float>(Engine::Global<Engine::Screen>().Height());
    const float below = Position().y - Size().y / 2 + screen / 2;
    return std::max(0.0f, GetInterfaceSafeZoneInsets().bottom - below) / PixelScale();
}

float KineticList::InsetedSize() const {
    return Along(Size(true)) - minInset - maxInset;
}

// --- Scrolling

double KineticList::LastPos() const {
    return std::max(0.0, TotalSpace() - InsetedSize());
}

double KineticList::ClampPos(double pos) const {
    return std::clamp(pos, 0.0, LastPos());
}

double KineticList::TargetPos(double pos, bool discrete) const {
    const double last = LastPos();
    if (pos <= 0 || pos >= last) return ClampPos(pos);
    return discrete ? std::min(NearestStop(pos), last) : pos;
}

void KineticList::StartGlide(double target, double pace) {
    target_ = target;
    speed_ = (target - position_) * scrollFriction;
    pace_ = pace;
    releasePosition_ = position_;
    releaseTime_ = Global<Engine::Clock>().RunningTime();
}

void KineticList::Shift(double distance) {
    position_ += distance;
    target_ += distance;
    releasePosition_ += distance;
}

void KineticList::ScrollToPos(double newPos, bool animated, bool discrete) {
    Measure();
    newPos = ClampPos(newPos);
    if (!animated) position_ = newPos;
    StartGlide(TargetPos(newPos, discrete));
}

void KineticList::ScrollToItem(int section, int index, bool animated) {
    Measure();
    const bool exists = section >= 0 && section < Sections() && index >= 0 && index < Items(section);
    ScrollToPos(exists ? ExtentOf(section, index).offset - ExtentOf(section, kHeader).space : 0, animated, false);
}

void KineticList::StopScrolling() {
    position_ = ClampPos(position_);
    StartGlide(position_);
}

void KineticList::StopByTap() {
    StopScrolling();
    speed_ = 0;
    StartGlide(TargetPos(discreteMagnet));
    isStopped_ = true;
}

void KineticList::OnUpdate() {
    if (!CanScrollContent()) {
        StartGlide(position_);
    } else if (!Global<MouseManager>().IsHeld(*this)) {
        Glide();
    } else if (IsGliding()) {
        StartGlide(target_, pace_);  // it goes on from here
    }
}

void KineticList::Glide() {
    if (releaseTime_ == 0) return;
    const double edge = ClampPos(position_);
    // What runs away from the content turns back.
    if ((edge - position_) * (speed_ < 0 ? -1 : 1) < 0) StartGlide(edge);
    target_ = ClampPos(target_);
    const double way = target_ - releasePosition_;
    const double time = Global<Engine::Clock>().RunningTime() - releaseTime_;
    const double left = way != 0 ? Remaining(std::abs(way), time, pace_) : 0;
    if (left > kArrived) {
        position_ = target_ - left * way;
    } else {
        position_ = target_;
        speed_ = 0;
        releaseTime_ = 0;
    }
}

// --- Touch

bool KineticList::ScrollMousePriority() const {
    return std::abs(position_ - target_) * kDecay > kFast;
}

void KineticList::OnBegin(Vector2) {
    isCaught_ = ScrollMousePriority();
    isStopped_ = false;
}

// Not every touch ends with a slide: another control or a second finger may take it.
void KineticList::OnEnd() {
    StartGlide(TargetPos(target_, discreteMagnet), pace_);
}

void KineticList::OnMove(Vector2, Vector2 deltaPos) {
    if (!CanScrollContent()) {
        position_ = target_ = 0;
        return;
    }
    const float time = Global<Engine::Clock>().FrameTime();
    double step = (dimension == 1 ? deltaPos.y : -deltaPos.x) / PixelScale();
    // Beyond the ends it follows ever more reluctantly.
    const double beyond = std::abs(position_ - ClampPos(position_));
    if (beyond > 0) step *= std::max(0.0, 0.5 - beyond / InsetedSize());
    position_ += step;
    StartGlide(position_);
    if (step != 0 && time != 0) speed_ = step / time;
}

void KineticList::OnSlide(Vector2, Vector2 deltaPos, float deltaTime) {
    if (!CanScrollContent() || isStopped_) return;
    const double step = (dimension == 1 ? deltaPos.y : -deltaPos.x) / PixelScale();
    if (deltaTime == 0) {
        speed_ = 0;
    } else if (step != 0) {
        speed_ = step / deltaTime;
    }
    // It leaves the finger at its speed, unless it has to stop earlier or later.
    const double target = TargetPos(discreteMagnet);
    const double pace = target != position_ ? speed_ / (target - position_) : kDecay;
    StartGlide(target, std::clamp<double>(pace, scrollFriction, kDecay));
}

// A touchpad sends many small parts of a notch, so each goes on from where the last one wished to be.
bool KineticList::OnWheel(float wheel) {
    if (!CanScrollContent()) return false;
    wheelWish_ = ClampPos((target_ == wheelTarget_ ? wheelWish_ : target_) - wheel * kNotch);
    ScrollToPos(wheelWish_, true, discreteMagnet);
    // Along a row that is longer than a notch it may rest anywhere.
    if (std::abs(target_ - wheelWish_) > kNotch / 2) ScrollToPos(wheelWish_, true, false);
    wheelTarget_ = target_;
    return true;
}

void KineticList::OnClick(Vector2 pos) {
    const bool isStretched = std::abs(position_ - ClampPos(position_)) > ClickLimit() / PixelScale();
    StopByTap();
    if (isStretched || isCaught_) return;
    if (const auto header = Hit(headers_, pos)) {
        OnHeaderClick(header->first);
    } else if (const auto item = Hit(items_, pos)) {
        OnItemClick(item->first, item->second);
    } else {
        OnBesideClick();
    }
}

std::optional<KineticList::ItemIndex> KineticList::Hit(const Children& children, Vector2 pos) const {
    const float place = Along(FromMiddle(pos));
    for (const auto& [index, row] : children) {
        if (row && std::abs(place - Along(row->Position())) < Along(row->Size()) / 2) return index;
    }
    return std::nullopt;
}

// --- Rows

KineticList::Extent KineticList::Shown(int section, int index) const {
    Extent extent = ExtentOf(section, index);
    if (index != kHeader || !floatingHeader) return extent;
    extent.offset = std::max(extent.offset, position_);
    // The next header pushes it away.
    if (section + 1 < Sections()) {
        extent.offset = std::min(extent.offset, ExtentOf(section + 1, kHeader).offset - extent.space);
    }
    return extent;
}

double KineticList::ViewBegin() const {
    return position_ - minInset + kTouching;
}

double KineticList::ViewEnd() const {
    return position_ + InsetedSize() + maxInset - kTouching;
}

bool KineticList::IsInView(int section, int index) const {
    if (section >= Sections() || index >= Items(section)) return false;
    const Extent extent = Shown(section, index);
    return extent.End() > ViewBegin() && extent.offset < ViewEnd();
}

int KineticList::FirstItemInView(int section) const {
    const auto items = std::views::iota(0, Items(section));
    const auto isBefore = [&](int index) { return ExtentOf(section, index).End() <= ViewBegin(); };
    return static_cast<int>(std::ranges::partition_point(items, isBefore) - items.begin());
}

void KineticList::Place(Control& row, double pos, float /*space*/) {
    if (useWholePixelDisplacement) pos = WholePixel(pos);
    const auto border = static_cast<float>(pos + minInset);
    if (dimension == 1) {
        row.anchor[1] = Anchor::MaxSide;
        row.borderMax.y = border;
    } else {
        row.anchor[0] = Anchor::MinSide;
        row.borderMin.x = border;
    }
}

Control* KineticList::Make(int section, int index) {
    Control* row = index == kHeader ? CreateHeader(section) : CreateItem(section, index);
    if (!row) return nullptr;
    row->Object().SetParent(Object());
    if (index == kHeader) row->Object().SetLocalPosition({0, 0, kHeaderDepth});
    row->Object().SetLayerOfSubtree(Object().Layer());
    row->Object().SetActive(true);
    return row;
}

// Says whether it made the row.
bool KineticList::Show(Children& children, int section, int index) {
    const auto [entry, isNew] = children.try_emplace({section, index});
    if (isNew) entry->second = Make(section, index);
    if (Control* row = entry->second.Get()) {
        const Extent extent = Shown(section, index);
        Place(*row, extent.offset - position_, extent.space);
    }
    return isNew;
}

bool KineticList::ShowSection(int section) {
    bool isChanged = IsInView(section, kHeader) && Show(headers_, section, kHeader);
    for (int index = FirstItemInView(section); IsInView(section, index); ++index) {
        isChanged = Show(items_, section, index) || isChanged;
    }
    return isChanged;
}

void KineticList::OnLayout() {
    if (!clippingPanel) {
        const auto build = [](Engine::SceneObject& object) {
            object.Add<ClippingPanel>().anchor = {Anchor::BothSides, Anchor::BothSides};
        };
        clippingPanel = Object().Instantiate(build, "ClippingPanel").Get<ClippingPanel>();
    }
    Object().SetLayer(clippingPanel->ContentLayer());
    // The room or the content may have changed under a list at rest.
    if (position_ == target_ && !Global<MouseManager>().IsHeld(*this)) position_ = target_ = ClampPos(position_);

    const auto hasLeft = [this](ItemIndex index) { return !IsInView(index.first, index.second); };
    RemoveIf(headers_, hasLeft);
    RemoveIf(items_, hasLeft);

    ShareTextSizes();
    bool isChanged = false;
    for (int section = 0; section < Sections() && ExtentOf(section, kHeader).offset < ViewEnd(); ++section) {
        isChanged = ShowSection(section) || isChanged;
    }
    if (!isChanged) return;
    // Headers lie above the items, and new rows make their first calls before they are shown.
    for (const auto& [index, header] : headers_) {
        if (header) header->Object().SetIndexInParent(Object().ChildCount() - 1);
    }
    Global<Engine::Scene>().RunStartHooks();
}

// Where the text of one row had to shrink, the others follow.
void KineticList::ShareTextSizes() const {
    for (const auto part : {&ListItem::text, &ListItem::comment}) {
        const auto forEach = [&](const auto& action) {
            UpdateVisibleItems([&](Control& row, ItemIndex) {
                const auto* item = dynamic_cast<const ListItem*>(&row);
                SpriteText* text = item ? (item->*part).Get() : nullptr;
                if (text && !text->Text().empty()) action(*text);
            });
        };
        float share = 1;
        forEach([&](const SpriteText& text) {
            share = std::min(share, text.RealCharacterSize() / text.BaseCharacterSize());
        });
        if (share == 1) continue;
        forEach([&](SpriteText& text) {
            const float size = share * text.BaseCharacterSize();
            if (text.RealCharacterSize() > size) text.SetRealCharacterSize(size);
        });
    }
}

void KineticList::ResetContent(int fromSection, int fromItem) {
    const ItemIndex from{fromSection, fromItem};
    RemoveIf(headers_, [&](ItemIndex index) { return ItemIndex{index.first, 0} >= from; });
    RemoveIf(items_, [&](ItemIndex index) { return index >= from; });
}

// A row that leaves may reach the list again, through whoever it tells.
template <class F>
void KineticList::RemoveIf(Children& children, const F& shouldGo) {
    for (auto next = children.begin(); next != children.end();) {
        const auto [index, row] = *next;
        if (shouldGo(index)) {
            children.erase(next);
            Remove(index.first, index.second, row);
        }
        next = children.upper_bound(index);
    }
}

void KineticList::Remove(int section, int index, const Engine::Ref<Control>& row) {
    if (!row) return;
    row->Object().SetActive(false);
    if (!row) return;
    const bool goes = index == kHeader ? WillHeaderDestroy(*row, section) : WillItemDestroy(*row, section, index);
    if (goes && row) row->Object().Destroy();
}

}  // namespace Tovu::Interface
