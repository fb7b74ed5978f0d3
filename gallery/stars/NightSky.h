#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "gallery/space/Ground.h"
#include "gallery/space/SkyWindow.h"
#include "gallery/space/SpaceViewer.h"
#include "gallery/space/WayBack.h"
#include "gallery/stars/Gaze.h"
#include "gallery/stars/StarVisit.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/fixed/DeepSpaceObject.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/search/TimeManager.h"
#include "sky/render/stars/ConstellationLines.h"
#include "sky/render/stars/NightGlow.h"
#include "sky/render/stars/StarsScript.h"

namespace Tovu::Sky {

class DeepSky;

// The host of the naked-eye sky in the developer scene: somebody who stands in the dark and looks up. Only directions
// count here, the viewer stays at the origin. It does what is typed (see StarsScene.h).
//
// The stars stand still. While the clock runs at a speed of its own, the camera does, and the sky turns before it.
class NightSky : public Engine::Component, public ITimeData {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime;

    SpaceViewer viewer;
    TimeManager time;
    std::shared_ptr<SkyObjectsDataProvider> records;
    StarsScript* stars = nullptr;
    ConstellationLines* lines = nullptr;
    // Set by the scene.
    Engine::Camera* camera = nullptr;
    Interface::Control* names = nullptr;
    Interface::Control* switches = nullptr;

    void OnCreate() override;
    void OnUpdate() override;

    void LookAt(const Gaze::Aim& aim);
    void Drag(Engine::Vector2 way);
    void Zoom(double factor) { gaze_.Zoom(factor); }
    // Nothing is, below the hills.
    bool IsUp(const MathLib::Vector3D& direction) const;
    bool IsStanding() const { return ground_->IsStanding(); }
    // Where the device is, with the hills in view; or leaves them.
    void StandHere();

    // Whether the stars are arcs now.
    bool IsTrailing() const { return stars->trails->Share() > 0.5f; }
    bool IsExposed() const { return exposure_ > 0; }
    bool ShowsDrawings() const;
    // The figure that one looks at.
    int Figure() const { return figure_; }
    const Star* Selected() const { return selected_.get(); }
    // What has its name at a place of the screen, in pixels from the bottom left, or else the star there.
    void Select(Engine::Vector2 pos);
    std::function<std::optional<SkyObjectKey>(Engine::Vector2 pos)> NameAt;

    // Comes near to the selected one, or goes back.
    void Visit();
    const StarVisit& GetVisit() const { return visit_; }

    // What could be typed.
    void Do(const TypedCommands::Command& typed);

    // A picture that is exposed for some time takes in all that the sky moves within.
    double JdStep() const override { return exposure_ > 0 ? exposure_ / 24 : time.JdStep(); }
    double Jd() const override { return time.Jd(); }
    double NowJd() const override { return time.NowJd(); }
    bool NowMode() const override { return time.NowMode(); }

private:
    bool Find(const std::string& name);
    void LookAt(const Data::Constellation& figure);
    void LookAt(const DeepSpaceObject& object);
    // The key "back" returns to what one looks at now.
    void Remember();
    void Follow(const SkyObjectKey& name);
    void NameFigureOf(const Data::Star& star);
    void Expose(double hours);
    void MoveOn(float seconds);
    void FeelGround();
    int NearestFigure() const;

    TypedCommands commands_;
    WayBack back_;
    SkyObjectsDataProvider::List<Data::Constellation> figures_;
    NightGlow* glow_ = nullptr;
    StarVisit visit_;
    Ground* ground_ = nullptr;
    DeepSky* deepSky_ = nullptr;
    Gaze gaze_{viewer};
    int figure_ = 0;
    bool isFigureNamed_ = false;  // somebody asked for it
    double exposure_ = 0;         // hours
    std::shared_ptr<const Star> selected_;
    double followTime_ = -1;     // when its name was tapped
    Engine::Vector2 followPos_;  // and where
    SkyHost host_;
};

}  // namespace Tovu::Sky
