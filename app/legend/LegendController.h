#pragma once

#include "app/compass/layers/CompassManager.h"
#include "app/legend/LegendProvider.h"
#include "common/interface/display/SpriteBase.h"

namespace Tovu::Quenvar::UI {

// The legend at the right edge of the sky: a tab for each layer, which the person pulls out to read its values.
//
//   auto& legend = *screen.Instantiate(BuildLegend, "Legend").Get<LegendController>();
//   legend.topBar = &topBar;
//   legend.bottomBar = &timeMachine;
//   legend.TableOpened.Add([&](TableKind kind) { tables.ShowTable(kind); });
//   legend.TableMoved.Add([&](float progress) { tables.SetShowProgress(progress); });
//   tables.CloseRequested.Add([&] { legend.CloseTable(); });
//
// It is as large as its parent, which holds the two bars, and shows and switches the layers of the scene's
// CompassManager. While cards or a table come or go, the interface takes no touches.
class LegendController : public Interface::Control {
public:
    Engine::Ref<Interface::DynamicList> legend;
    Engine::Ref<Interface::Colored> background;  // darkens the sky behind the open cards
    Engine::Ref<Control> topBar;
    Engine::Ref<Control> bottomBar;

    // The table of a layer shall show, and how far it has come in, from 0 to 1. The legend makes way for it.
    Engine::Event<TableKind> TableOpened;
    Engine::Event<float> TableMoved;

    bool IsAnimating() const { return vAnimation_.Processing() || hAnimation_.Processing(); }
    bool IsShown() const { return vAnimation_.Current() > 0 || hAnimation_.Current() > 0; }

    // The cards come out or go one after the other, this one first. Nothing happens while they move.
    void MoveToLeft(int startRow);
    void MoveToRight(int startRow);
    void OpenTable(TableKind kind);
    void CloseTable();
    // Leaves the whole sky free, also of a table.
    void Hide();
    // Whether the key was meant for the legend.
    bool OnBackButtonPressed();

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override { LockInput(false); }
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnLayout() override;

private:
    // What the cards were measured for, in points. They come out of the edge of the screen, also where the parent keeps
    // away from it.
    struct Room {
        float width = 0;  // of the screen
        float height = 0;
        float top = 0;
        float bottom = 0;
        float left = 0;  // from the edge of the screen to what is safe
        float right = 0;
        float edge = 0;  // from the parent to the edge

        friend bool operator==(const Room&, const Room&) = default;
    };
    Room CurrentRoom() const;
    void Measure();

    void StartMove(bool toLeft, int startRow);
    void Expand(int fixedRow);
    void Collapse();
    void MoveTable(float target);
    void AnimateView();
    void Outdate();
    void RefreshValues();
    void LockWhileMoving();
    void LockInput(bool locked);

    Legend::LegendProvider provider_;
    Engine::Ref<CompassManager> compass_;
    Room room_;
    MathLib::AnimatedFloat vAnimation_;      // from low cards, 0, to high ones, 1
    MathLib::AnimatedFloat hAnimation_;      // from tucked away, 0, to open, 1
    MathLib::AnimatedFloat tableAnimation_;  // from no table, 0, to a table, 1
    bool hasLockedInput_ = false;
    bool isMomentOutdated_ = false;
    std::vector<Engine::Ref<Legend::LegendDataString>> linesOfDay_;
    std::size_t nextLine_ = 0;       // of the day, whose turn it is
    std::size_t outdatedLines_ = 0;  // from there on
    std::vector<Engine::Subscription> subscriptions_;
};

}  // namespace Tovu::Quenvar::UI
