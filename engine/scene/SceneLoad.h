#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Engine {

// Opens a scene beside those that are there, over several frames and not before it is allowed:
//
//   SceneLoad load("main");
//   while (!load.IsDone()) {
//       if (load.Progress() >= SceneLoad::kHeld) load.AllowActivation();
//       co_await NextFrame{};
//   }
//
// It moves on at the beginning of each frame, and is given up when it dies before its end.
class SceneLoad : public Referable {
public:
    // The progress at which it waits for AllowActivation.
    static constexpr float kHeld = 0.9f;

    explicit SceneLoad(std::string name);

    // From 0 to 1.
    float Progress() const { return progress_; }
    bool IsDone() const { return progress_ == 1; }
    void AllowActivation() { isAllowed_ = true; }

private:
    void MoveOn();

    std::string name_;
    float progress_ = 0;
    bool isAllowed_ = false;
    Subscription frameBegins_;
};

}  // namespace Engine
