#pragma once

#include <functional>
#include <vector>

#include "common/interface/control/Control.h"
#include "mathlib/AnimatedEntity.h"

namespace Tovu::Quenvar::UI {

// Shows one of its slides; the next one fades in where the last has faded out. The first is about the place, the second
// about notifications.
class FadeSlideView : public Interface::Control {
public:
    std::vector<Engine::Ref<Interface::Control>> slides;
    int currentSlide = 0;

    std::function<void()> OnSlideOpen;  // a slide has fully appeared

    // Back to the first slide, at once.
    void Init();
    void Next();
    // Fades the slide out and says when it is gone.
    void HideSlide(std::function<void()> complete);
    void RemoveNotificationSlide();

    bool IsAnimating() const { return fadeAnimation_.Processing(); }
    int ItemCount() const { return static_cast<int>(slides.size()); }
    bool NotificationsSlideExists() const { return ItemCount() > 1; }
    bool IsLocationSlide() const { return currentSlide == 0; }
    bool IsNotificationsSlide() const { return NotificationsSlideExists() && currentSlide == 1; }
    bool IsLastSlide() const { return currentSlide == ItemCount() - 1; }

    void OnCreate() override;
    void OnUpdate() override;

private:
    Interface::Control& Current() const { return *slides[static_cast<std::size_t>(currentSlide)]; }
    void Fade(float target, std::function<void()> finish);

    MathLib::AnimatedFloat fadeAnimation_;
};

}  // namespace Tovu::Quenvar::UI
