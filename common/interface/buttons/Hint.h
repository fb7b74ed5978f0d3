#pragma once

#include <string>
#include <vector>

#include "common/interface/display/SpriteText.h"
#include "common/interface/look/Animation.h"

namespace Tovu::Interface {

// Makes controls more or less transparent.
class HintAnimator : public Animator {
public:
    std::vector<Engine::Ref<Control>> content;

    void UpdateAppearance(float value) override;
};

// A short text in a box that fades in, stays for a while and fades out. The box is as large as its text, which must
// not be arranged (SpriteText::isSimple).
class Hint : public Control {
public:
    Engine::Ref<SpriteText> text;
    std::string defaultColorTag;  // of the text, when none is given
    Engine::Ref<Animation> animation;

    // A hint that shows already takes the new text and goes when it would have gone; one that is fading out comes back.
    // The time is in seconds, from the moment in which it shows fully.
    void Show(const std::string& value, float timeLive, const std::string& colorTag = {});

    void OnCreate() override;
    void OnUpdate() override;

private:
    void SetContent(const std::string& value, const std::string& colorTag);

    double hideTime_ = 0;  // when it starts to fade out, by the running time; 0 while it fades
};

}  // namespace Tovu::Interface
