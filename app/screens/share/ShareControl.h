#pragma once

#include <memory>

#include "app/legend/ColumnKind.h"
#include "common/interface/control/Control.h"
#include "common/interface/display/MoonPhaseControl.h"
#include "common/interface/display/SpriteText.h"
#include "engine/render/Camera.h"

namespace Tovu::Quenvar::UI {

// Marks a text of the card: it says what the legend says for this kind.
struct AttachedValueKind : Engine::Component {
    ColumnKind columnKind = ColumnKind::Error;
};

// The picture that people send: the shown moment on a card of 1024 x 1024 pixels. It stands beside the interface, where
// no other camera looks.
//
//   scene.Instantiate(BuildShareCard, "ShareCard").Get<ShareControl>()->Save();
class ShareControl : public Interface::Control {
public:
    static constexpr int kPixels = 1024;
    static constexpr float kMoonScale = 4;  // the Moon's pixels in a point; everything else has one

    Engine::Ref<Engine::Camera> shareCamera;
    Engine::Ref<Interface::SpriteBase> ground;
    Engine::Ref<Interface::MoonPhaseControl> moon;
    Engine::Ref<Interface::SpriteText> viewParametersText;
    Engine::Ref<Interface::SpriteText> appText;
    bool doSave = false;  // the next frame clears it and shares the card

    // Fills the card, takes the picture in one of the next frames, and opens the system's share sheet with it. Until
    // then a second call changes nothing.
    void Save();

    void OnStart() override;
    void OnUpdate() override;

private:
    Engine::Routine Send(float phaseAngle, float moonAngle);

    std::shared_ptr<Engine::RenderTexture> rt_;
    Engine::RoutineHandle sending_;
};

void BuildShareCard(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar::UI
