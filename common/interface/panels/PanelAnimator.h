#pragma once

#include <algorithm>

#include "common/interface/panels/NavigationAnimator.h"
#include "common/interface/panels/NavigationContainer.h"
#include "common/interface/panels/Panel.h"

namespace Tovu::Interface {

// Opens and closes a full page in stages: its background rises, then its content fades in and its title bar comes down.
// It stands on a child of the panel, whose UpdateAppearanceProgress calls UpdateAppearance.
class PanelAnimator : public Engine::Component {
public:
    // When a part moves, in frames: only their ratios count, because all stages together last as long as the panel
    // takes.
    struct Stage {
        float frames;
        float delay;
        MathLib::Curve curve = MathLib::Curve::Linear;
    };
    struct Stages {
        Stage background;
        Stage content;
        Stage navigation;

        float Total() const {
            const auto end = [](const Stage& stage) { return stage.delay + stage.frames; };
            return std::max({end(background), end(content), end(navigation)});
        }
    };
    Stages show{{16, 0, MathLib::Curve::InOutQuad}, {12, 16, MathLib::Curve::OutCubic}, {12, 16}};
    Stages hide{{12, 10, MathLib::Curve::InQuad}, {12, 10, MathLib::Curve::InQuad}, {12, 0}};

    Engine::Ref<Control> background;
    Engine::Ref<Control> content;
    Engine::Ref<NavigationBar> navigation;
    Engine::Ref<NavigationAnimator> navigationAnimator;

    // How visible the content is.
    Engine::Event<float> OnContentStateChange;

    // The panel's progress, and whether it opens.
    void UpdateAppearance(float value, bool isOpening);

    void OnCreate() override;
    void OnDestroy() override;

private:
    void ShowBackground(float part) const;
    void HoldNavigation();
    void ReturnNavigation();

    Engine::Ref<NavigationContainer> container_;
    Engine::Subscription willOpen_;
    Engine::Subscription didClose_;
};

}  // namespace Tovu::Interface
