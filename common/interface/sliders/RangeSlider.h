#pragma once

#include <optional>

#include "common/foundation/basics/Range.h"
#include "common/interface/control/Control.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Tovu::Interface {

// Picks an interval within 0 to 1 with two thumbs; the nearer one follows the finger. When the finger passes the other
// thumb, that one goes on with it.
//
// Its children: "normalLow", "normalHigh", "pressedLow" and "pressedHigh" are the looks of the thumbs, "track" is the
// part of the track between them.
class RangeSlider : public Control {
public:
    enum class Bounds { Low, High };

    // The interval, and whether the finger still moves.
    Engine::Event<RangeSlider&, const FloatRange&, bool> OnChanged;
    Engine::Event<RangeSlider&> OnSlideEnd;

    FloatRange Progress{0.25f, 0.5f};
    bool horizontal = true;

    void OnCreate() override;
    void OnDisabled() override { ShowDragged({}); }
    void OnLayout() override;
    bool HitTest(Vector2 pos) const override;
    void OnBegin(Vector2 pos) override;
    void OnMove(Vector2 pos, Vector2 deltaPos) override;
    void OnEnd() override;
    bool IsScrollable() const override { return true; }
    bool HasVerticalRespond() const override { return !horizontal; }
    bool HasHorizontalRespond() const override { return horizontal; }

private:
    struct Thumb {
        Engine::Ref<Control> normal;
        Engine::Ref<Control> pressed;
        void Show(bool isPressed) const;
    };

    // Nothing for a slider without a length.
    std::optional<float> NormalizedCoord(Vector2 pos) const;
    Bounds Nearest(float coordinate) const;
    void SetBound(Bounds bound, float value);
    void ShowDragged(std::optional<Bounds> bound);

    Thumb low_;
    Thumb high_;
    Engine::Ref<Control> track_;
    std::optional<Bounds> dragged_;
    FloatRange begun_;  // the interval before the touch
    int finger_ = 0;    // that it follows
};

}  // namespace Tovu::Interface
