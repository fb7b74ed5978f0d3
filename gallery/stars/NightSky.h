#pragma once

#include <string>

#include "gallery/space/SkyWindow.h"
#include "gallery/space/SpaceViewer.h"
#include "sky/model/search/TimeManager.h"

namespace Tovu::Sky {

class StarsScript;

// The host of the naked-eye sky in the developer scene: somebody who stands in the dark and looks up. Only directions
// count here, the viewer stays at the origin. It does what is typed (see StarsScene.h).
class NightSky : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime;

    // Where one looks; north is up.
    struct Gaze {
        double ra = 5.6;   // hours
        double dec = 0;    // degrees
        double lens = 60;  // degrees from bottom to top

        MathLib::QuaternionD Turn() const;
    };

    SpaceViewer viewer;
    TimeManager time;
    // Set by the scene.
    Engine::Camera* camera = nullptr;
    Interface::Control* names = nullptr;

    void OnCreate() override;
    void OnUpdate() override;
    ~NightSky() override;

    // Within a second.
    void LookAt(const Gaze& gaze);
    // In degrees of the picture, to the east and to the north.
    void Turn(double east, double north);
    void Zoom(double factor);

private:
    bool Find(const std::string& name);
    void MoveOn(float seconds);
    void ShowStars();
    void Do(const TypedCommands::Command& typed);

    TypedCommands commands_;
    StarsScript* stars_ = nullptr;
    Gaze gaze_;
    Gaze before_;
    float left_ = 0;  // of the way from there, from 1 to 0
};

}  // namespace Tovu::Sky
