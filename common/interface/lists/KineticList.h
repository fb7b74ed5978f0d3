#pragma once

#include <map>
#include <optional>
#include <utility>

#include "common/interface/control/ClippingPanel.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Rows that a finger drags, flings and taps: what all lists have in common.
//
// A list has sections of items, each with a header or without. Only those in view exist, as children of the list. Their
// places are lengths in design points from the beginning of the content, in doubles: a float would let the end of a
// long list tremble. A list can be touched when SetMouseControl(true) was called.
class KineticList : public Control {
public:
    using ItemIndex = std::pair<int, int>;  // section, item
    using Children = std::map<ItemIndex, Engine::Ref<Control>>;

    Engine::Ref<ClippingPanel> clippingPanel;  // cuts the rows; the first layout makes one when there is none
    int dimension = 1;                         // 0 scrolls sideways, 1 up and down
    bool floatingHeader = true;                // a section's header stays in view as long as the section does
    bool useWholePixelDisplacement = false;
    bool discreteMagnet = true;  // comes to rest with a whole item at its beginning
    float scrollFriction = 2;    // a speed v comes to rest after v / friction
    float minInset = 0;          // empty room before the first row and after the last one
    float maxInset = 0;

    static constexpr double kDecay = 4;  // of the speed of a glide, per second

    // The rows that exist; an entry is empty where a section or an item has no control.
    const Children& VisibleItems() const { return items_; }
    Control* GetItem(int section, int index) const;
    template <class F>
    void UpdateVisibleItems(const F& action) const {
        for (const auto& [index, control] : items_) {
            if (control) action(*control, index);
        }
    }
    ItemIndex FirstVisibleItem() const { return items_.empty() ? ItemIndex{} : items_.begin()->first; }
    bool IsLastItemInSection(int section, int index) const { return ItemCount(section) == index + 1; }

    virtual double TotalSpace() const = 0;
    // The length in which rows show.
    float InsetedSize() const;
    // How much of its lower end the system's bars cover, for a list that reaches down there.
    float CoveredSize() const;
    bool CanScrollContent() const { return TotalSpace() > InsetedSize(); }
    double ScrollPosition() const { return position_; }
    double ClampPos(double pos) const;

    // A discrete one ends with a whole item at the beginning.
    void ScrollToPos(double newPos, bool animated, bool discrete);
    void ScrollBySpace(double space, bool discrete) { ScrollToPos(position_ + space, true, discrete); }
    // Puts an item right behind its header; one that does not exist leads to the beginning.
    void ScrollToItem(int section, int index, bool animated);
    void StopScrolling();

    // Makes the rows from this one on anew.
    virtual void ResetContent(int fromSection, int fromItem);
    void ResetContent() { ResetContent(0, 0); }

    void OnDisabled() override { StopScrolling(); }
    void OnUpdate() override;
    void OnLayout() override;
    void OnBegin(Vector2 pos) override;
    void OnEnd() override;
    void OnClick(Vector2 pos) override;
    void OnMove(Vector2 pos, Vector2 deltaPos) override;
    void OnSlide(Vector2 pos, Vector2 deltaPos, float deltaTime) override;
    bool OnWheel(float wheel) override;
    // A drag is no tap, however short. Where nothing can scroll, a finger that trembles still means what it touches.
    float ClickLimit() const override { return Control::ClickLimit() / (CanScrollContent() ? 4 : 1); }
    bool IsScrollable() const override { return CanScrollContent(); }
    bool HasVerticalRespond() const override { return dimension == 1 && CanScrollContent(); }
    bool HasHorizontalRespond() const override { return dimension == 0 && CanScrollContent(); }
    // While it glides fast it takes touches before its rows.
    bool ScrollMousePriority() const override;

protected:
    static constexpr int kHeader = -1;  // the index of a section's header
    struct Extent {
        double offset = 0;
        float space = 0;
        double End() const { return offset + space; }
    };

    virtual int SectionCount() const { return 1; }
    virtual int ItemCount(int /*section*/) const { return 0; }

    // --- The content as it is laid out, which a change reaches later

    virtual int Sections() const { return SectionCount(); }
    virtual int Items(int section) const { return ItemCount(section); }
    virtual Extent ExtentOf(int section, int index) const = 0;
    virtual double NearestStop(double pos) const = 0;
    // Comes before a jump; the content may have changed.
    virtual void Measure() {}

    int FirstItemInView(int section) const;

    // --- Its rows: new controls, or null for an empty place

    virtual Control* CreateHeader(int /*section*/) { return nullptr; }
    virtual Control* CreateItem(int /*section*/, int /*index*/) { return nullptr; }
    // False keeps a row that has left the view: it is only inactive.
    virtual bool WillHeaderDestroy(Control& /*control*/, int /*section*/) { return true; }
    virtual bool WillItemDestroy(Control& /*control*/, int /*section*/, int /*index*/) { return true; }
    virtual void Place(Control& row, double pos, float space);

    // --- Taps, where no row took them itself

    virtual void OnHeaderClick(int /*section*/) {}
    virtual void OnItemClick(int /*section*/, int /*index*/) {}
    virtual void OnBesideClick() {}

    // --- The motion

    // Where it may come to rest that is nearest to this place.
    double TargetPos(double pos, bool discrete) const;
    // Where it would at the present speed.
    double TargetPos(bool discrete) const { return TargetPos(position_ + speed_ / scrollFriction, discrete); }
    // Moves the content and a glide that runs, for rows that have changed their places.
    void Shift(double distance);
    // Begins at so many ways a second.
    void StartGlide(double target, double pace = kDecay);
    // What the tap means may set it in motion again.
    void StopByTap();
    bool IsGliding() const { return releaseTime_ != 0 && target_ != releasePosition_; }

    double position_ = 0;
    double target_ = 0;

private:
    float Along(Vector2 v) const { return dimension == 1 ? v.y : v.x; }
    double LastPos() const;
    void Glide();

    // Where a row is in the content; headers may float.
    Extent Shown(int section, int index) const;
    double ViewBegin() const;
    double ViewEnd() const;
    bool IsInView(int section, int index) const;
    bool ShowSection(int section);
    Control* Make(int section, int index);
    bool Show(Children& children, int section, int index);
    void Remove(int section, int index, const Engine::Ref<Control>& row);
    template <class F>
    void RemoveIf(Children& children, const F& shouldGo);
    void ShareTextSizes() const;
    std::optional<ItemIndex> Hit(const Children& children, Vector2 pos) const;

    Children headers_;
    Children items_;
    double speed_ = 0;            // of the finger, or at the beginning of a glide; in points per second
    double pace_ = kDecay;        // of the glide at its beginning
    double releasePosition_ = 0;  // where it began
    double releaseTime_ = 0;      // and when; 0 without one
    bool isCaught_ = false;       // the present touch began on it while it was fast
    bool isStopped_ = false;      // the present touch was a tap
    double wheelWish_ = 0;        // where the wheel has led
    double wheelTarget_ = 0;      // and the place to rest for it
};

}  // namespace Tovu::Interface
