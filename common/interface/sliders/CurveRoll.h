#pragma once

#include <map>

#include "common/interface/control/Control.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// An item that wants to know where on the curve it is, 0 to 1.
class ICurveRollItem {
public:
    virtual ~ICurveRollItem() = default;
    virtual void VisualProgressDidChanged(float visualProgress) = 0;
};

// An endless row of items along a curve, for subclasses to say which. One drags it along the curve; it comes to rest
// with an item in each of its places.
//
// Progress runs from 0 at the beginning of the curve to 1 at its end, positions count in items. Items exist while they
// are on the curve. A roll can be dragged when SetMouseControl(true) was called.
class CurveRoll : public Control {
public:
    int visibleCount = 5;
    float colliderMargin = 20;  // how far from the curve a touch still counts

    Control* GetItem(int index) const;
    // Makes all items anew.
    void ResetContent();
    void ScrollToItem(int index, bool animated);
    void StopScrolling();
    float ScrollPosition() const { return scrollPosition_; }
    // The index at which it would come to rest.
    int TargetPos() const;

    float NearestProgress(Vector2 pos) const;
    // From the edge of the items, in pixels.
    float DistanceToCurve(Vector2 pos) const;

    void OnDisabled() override { StopScrolling(); }
    void OnUpdate() override;
    void OnLayout() override;
    bool HitTest(Vector2 pos) const override;
    void OnClick(Vector2 pos) override;
    void OnMove(Vector2 pos, Vector2 deltaPos) override;
    void OnSlide(Vector2 pos, Vector2 deltaPos, float deltaTime) override;
    bool IsScrollable() const override { return true; }

protected:
    // A new item below this object, or null for an empty place.
    virtual Control* CreateItem(int /*index*/) { return nullptr; }
    // False keeps an item that has left the curve.
    virtual bool WillItemDestroy(Control& /*item*/, int /*index*/) { return true; }
    virtual void OnItemClick(int /*index*/) {}
    // In points: a place on the curve, from the lower left corner, and the size of an item there.
    virtual Vector2 CurveOffset(float progress) const = 0;
    virtual Vector2 CurveSize(float progress) const = 0;

private:
    struct Item {
        Engine::Ref<Control> control;
        ICurveRollItem* listener = nullptr;  // the same control
    };

    float Progress(int index) const;
    bool IsOnCurve(int index) const;
    Vector2 PointAt(float progress) const;
    // Takes the speed of a finger, and says by how many items it moved along the curve.
    float Drag(Vector2 pos, Vector2 deltaPos, float time);
    void Drop(int index, const Item& item);

    std::map<int, Item> items_;
    float scrollPosition_ = 0;
    float scrollSpeed_ = 0;  // items per second
    bool isDragged_ = false;
    double lastDragTime_ = 0;
    // A glide runs from where the finger left the row to where it rests.
    float releasePosition_ = 0;
    float restPosition_ = 0;
    float scrollTime_ = -1;  // since it began; negative without one
    // Of the last tap, and where it sent the row.
    Vector2 tapPos_;
    double tapTime_ = -1;
    float tapTarget_ = 0;
};

}  // namespace Tovu::Interface
