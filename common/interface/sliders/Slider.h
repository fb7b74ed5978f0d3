#pragma once

#include "common/interface/control/Control.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Picks a value from 0 to 1 with a thumb on a track.
//
// Its children: "normal" and "pressed" are the looks of the thumb, "track" is the part of the track behind it. The
// thumb's centre travels between the borders that the track had at first.
class Slider : public Control {
public:
    // The value, and whether the finger still moves.
    Engine::Event<Slider&, double, bool> OnChanged;
    Engine::Event<Slider&> OnSlideEnd;

    double Progress = 0.5;
    bool horizontal = true;
    Vector2 TrackBorderMin;
    Vector2 TrackBorderMax;

    void OnCreate() override;
    void OnDisabled() override { ShowPressed(false); }
    void OnLayout() override;
    bool HitTest(Vector2 pos) const override;
    void OnBegin(Vector2 pos) override;
    void OnMove(Vector2 pos, Vector2 deltaPos) override;
    void OnEnd() override;
    bool IsScrollable() const override { return true; }
    bool HasVerticalRespond() const override { return !horizontal; }
    bool HasHorizontalRespond() const override { return horizontal; }

private:
    float Travel() const;  // in pixels
    void SetProgressByPos(Vector2 pos);
    void ShowPressed(bool pressed);

    double begun_ = 0;  // the value before the touch
    int finger_ = 0;    // that it follows
    Engine::Ref<Control> normal_;
    Engine::Ref<Control> pressed_;
    Engine::Ref<Control> track_;
};

}  // namespace Tovu::Interface
