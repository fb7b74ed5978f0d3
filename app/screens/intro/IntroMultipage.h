#pragma once

#include "app/screens/intro/FadeSlideView.h"
#include "app/screens/intro/Intro.h"

namespace Tovu::Quenvar::UI {

// The intro as slides. It goes on by itself a moment after a slide's question has its answer.
class IntroMultipage : public Intro {
public:
    static constexpr const char* Path = "Intro/IntroMultipage";  // for a PanelManager

    // What its template sets; see BuildIntroMultipage.
    Engine::Ref<FadeSlideView> slideView;
    Engine::Ref<Interface::ButtonDisabled> nextButton;
    Engine::Ref<Interface::Control> backgroundPicture;
    Engine::Ref<Interface::Control> waitWheel;  // while the device looks for its position
    float waitTime = 3;                         // seconds

    void SkipNotification() override;

    void OnCreate() override;
    void OnStart() override;
    void OnLayout() override;

protected:
    void WillOpen() override;
    // It is there at once, and fades when it goes.
    void UpdateAppearanceProgress(float progress) override { alpha = IsClosing() ? progress : 1; }
    void InitializeTexts() override;
    void UpdateButtons() override;
    void OnButtonPressed(Interface::Button& button) override;

private:
    Engine::Routine GoOn();
    void Finish();

    bool isWaiting_ = false;
};

void BuildIntroMultipage(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
