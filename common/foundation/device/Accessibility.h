#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Tovu {

// How large the person wants texts, by the settings of the phone: 1 is the usual size.
class Accessibility : public Engine::Component {
public:
    float PreferredContentSizeMultiplier() const { return multiplier_; }
    // Another one was chosen while the application was in the background.
    Engine::Event<> PreferredContentSizeChanged;

    void OnCreate() override;
    void OnPause(bool paused) override;

private:
    float multiplier_ = 1;
};

// A short vibration that answers a touch.
void Feedback();

}  // namespace Tovu
