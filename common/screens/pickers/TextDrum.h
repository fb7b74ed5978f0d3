#pragma once

#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "common/interface/control/Control.h"
#include "common/interface/meshes/POIMeshBuilder.h"
#include "engine/Engine.h"
#include "engine/base/Event.h"

namespace Tovu::Interface::Alerts {

// A wheel of labels that turns under the finger, keeps turning after a flick and rests on a whole item. Items are
// numbers without end; the wheel only has room for some of them, and takes new labels at the back.
//
//   auto& year = object.Add<TextDrum>();
//   year.getString = [](int index) { return std::to_string(index); };
//   year.SetCurrentIndex(2026);
class TextDrum : public Colored {
public:
    const Engine::Font* font = nullptr;  // null for the application's
    int fontSize = 22;
    std::string fontSizeTag;
    float itemHeight = 0;  // on the surface; 0 for the size of the font
    float drumRadius = 0;  // 0 for half the height of the control
    int minIndex = std::numeric_limits<int>::min();
    int maxIndex = std::numeric_limits<int>::max();
    std::function<std::string(int)> getString;

    // It has come to rest, perhaps where it was before.
    Engine::Event<int, int> OnIndexChanged;  // index, previous index

    int CurrentIndex() const { return IndexAt(scrollPosition_); }
    // Where it will come to rest.
    int TargetIndex() const { return IndexAt(targetPosition_); }
    // Where it last was at rest, or would have been without the last tap.
    int RestIndex() const { return cachedIndex_; }
    // At once and without an event.
    void SetCurrentIndex(int index);
    void ScrollToIndex(int index);

    void Stop();
    // On the nearest item.
    void StopScrolling();
    bool IsScrolling() const { return scrollSpeed_ != 0; }
    // After a swipe, so that nobody knows yet where it will end.
    bool IsFlung() const { return isSwiped_ && IsScrolling(); }
    bool IsMoving() const { return isMoving_; }
    int ItemCount() const { return static_cast<int>(slots_.size()); }
    float ScrollPosition() const { return scrollPosition_; }
    // Asks for all labels anew.
    void Invalidate();

    void OnCreate() override;
    void OnDisabled() override;
    void OnUpdate() override;
    void OnLayout() override;

    bool IsScrollable() const override { return true; }
    bool HasVerticalRespond() const override { return true; }
    void OnBegin(Vector2 pos) override;
    void OnMove(Vector2 pos, Vector2 deltaPos) override;
    void OnSlide(Vector2 pos, Vector2 deltaPos, float deltaTime) override;
    void OnEnd() override;
    void OnClick(Vector2 pos) override;
    bool OnWheel(float notches) override;

private:
    // One place on the drum, and what stands there.
    struct Slot {
        std::optional<int> index;
        POIMeshBuilder::TextLabel label;
    };

    float Step() const { return 360 / static_cast<float>(slots_.size()); }
    float AngleOf(int index) const { return Step() * static_cast<float>(index); }
    int IndexAt(float angle) const;
    float TargetPos() const;
    float ClampPos(float angle) const;
    int ClampInd(int index) const;
    float TurnOf(float pixels) const;

    void Release(float target);
    void SaveReleaseState();
    bool Advance();
    void ShowLabels(int index);
    const POIMeshBuilder::TextLabel& Label(int index);

    std::vector<Slot> slots_;
    std::map<int, std::string> strings_;
    Engine::Ref<Engine::SceneObject> reel_;
    std::vector<Engine::MeshRenderer*> renderers_;  // one for each texture of glyphs
    std::shared_ptr<Engine::Material> material_;
    std::pair<int, float> labelLook_;  // font size and scale of the labels
    std::optional<int> shownIndex_;    // whose neighbourhood is on the meshes

    // In degrees.
    float scrollPosition_ = 0;
    float scrollSpeed_ = 0;
    float targetPosition_ = 0;
    float releasePosition_ = 0;
    std::optional<double> releaseTime_;  // while it turns by itself
    bool wasStill_ = true;               // when the touch began
    bool isSwiped_ = false;              // by the last finger
    std::optional<float> goesOnTo_;      // where it turned then, unless that was a flick's end
    double tapTime_ = 0;                 // of the last tap that chose an item
    float notches_ = 0;                  // of the mouse's wheel that do not make a whole item yet
    bool isMoving_ = false;
    int cachedIndex_ = 0;
};

}  // namespace Tovu::Interface::Alerts
