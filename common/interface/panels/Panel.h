#pragma once

#include <string>

#include "common/interface/control/Control.h"
#include "engine/base/Event.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Interface {

// What opens over the main view and closes again. Anchored to the left or the right edge of the screen, it slides in
// from there; with both, it fades in; any other moves in its own way (UpdateAppearanceProgress). It is inactive while
// it is closed.
class Panel : public Control {
public:
    enum class PanelState { Closed, Opened, Closing, Opening };
    enum class PanelAnchorType { Left, Right, Full, Custom };

    MathLib::Curve animationCurve = MathLib::Curve::NonLinear;
    float openingTime = 0.25f;  // in seconds; closing takes as long
    float maxPanelWidth = 1;    // of a side panel, as a part of the screen
    std::string panelTag;       // what others know it by, once it has closed

    Engine::Event<Panel&> OnWillOpen;
    Engine::Event<Panel&> OnDidOpen;
    Engine::Event<Panel&> OnWillClose;
    Engine::Event<Panel&> OnDidClose;

    // The name of its class, which the statistics know it by.
    virtual std::string ClassName() const = 0;

    void Open();
    virtual void Close();
    virtual void OnBackButtonPressed() { Close(); }

    PanelState State() const { return state_; }
    bool IsOpened() const { return state_ == PanelState::Opened; }
    bool IsClosed() const { return state_ == PanelState::Closed; }
    bool IsOpening() const { return state_ == PanelState::Opening; }
    bool IsClosing() const { return state_ == PanelState::Closing; }
    bool IsAnimating() const { return IsOpening() || IsClosing(); }

    virtual PanelAnchorType PanelAnchorX() const;
    // Whether the view below it is out of reach.
    virtual bool ShouldSkipTouch() const { return PanelAnchorX() == PanelAnchorType::Full; }

    // Of a side panel, in design points; the second one with the device's inset at its edge.
    float PanelWidth() const;
    float PanelWidthSafeZones() const;
    virtual void InitSize();

    void OnUpdate() override;
    bool HitTest(Vector2 pos) const override;

protected:
    // The four steps. Whoever extends one calls the base's.
    virtual void WillOpen();
    virtual void DidOpen();
    virtual void WillClose();
    virtual void DidClose();

    // Shows it on its way from closed, 0, to open, 1.
    virtual void UpdateAppearanceProgress(float progress);
    virtual void InitAppearance() { UpdateAppearanceProgress(animation_.Current()); }

    MathLib::AnimatedFloat animation_;

private:
    void Animate(float target, void (Panel::*finish)());

    PanelState state_ = PanelState::Closed;
};

}  // namespace Tovu::Interface
