#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "gallery/space/SkyWindow.h"
#include "gallery/space/SpaceFlight.h"
#include "gallery/space/SpaceGround.h"
#include "gallery/space/SpaceMissions.h"
#include "gallery/space/SpaceModes.h"
#include "gallery/space/SpaceMotion.h"
#include "gallery/space/SpaceSanta.h"
#include "gallery/space/Voyages.h"
#include "gallery/space/WayBack.h"
#include "mathlib/AnimatedEntity.h"
#include "sky/model/frames/SkyHost.h"
#include "sky/model/search/TimeManager.h"

namespace Tovu::Sky {

class NightGlow;
class SpriteSurface;
class StarsScript;

// The host of the 3D sky in the developer scene: moves the clock, the bodies and the camera before anything asks where
// they are, and does what is typed (see SpaceScene.h).
class Space : public Engine::Component {
public:
    static constexpr int kUpdateOrder = Engine::UpdateOrder::kTime;

    Space();
    ~Space() override;

    SpaceMissions missions;
    const std::vector<std::shared_ptr<SolarObject>> bodies;
    TimeManager time;
    SpaceViewer viewer;
    SpaceFlight flight{viewer};
    SpaceModes modes{*this};
    std::optional<SpaceGround> ground;
    // Set by the scene.
    Engine::Camera* camera = nullptr;
    Interface::Control* names = nullptr;
    Interface::Control* switches = nullptr;

    void OnCreate() override;
    void OnUpdate() override;

    // The key "back" returns.
    void FlyTo(const SolarObject& body);
    // Shows the way of a spacecraft from its launch on, as one sees it from above, and goes there when it has arrived.
    void Replay(const SolarObject& craft);
    // Turns the view, in parts of the screen's width.
    void Drag(Engine::Vector2 way);
    // A path that is touched there leads to the date at which its body comes by; the key "back" returns.
    void Touch(Engine::Vector2 pos);
    // The body, or another lens for who looks away.
    void Approach(double factor);

    // Towards the stars, or along with somebody.
    bool IsLookingAway() const { return gaze_ || santa_->IsJoined(); }
    // Whose way is shown, or null.
    const SolarObject* Voyager() const { return voyager_; }

    // Satellites are many: they need no places from afar, where all are too dim, nor while they only jump about. From
    // the ground none shows.
    bool IsInSight(const SolarObject& satellite) const;
    // From the ground an eye sees few of the planets, and none by day.
    bool IsTooFaint(const SolarObject& planet) const;
    // Seen from the viewer, who stands at the origin of the scene.
    bool IsBehindABody(const MathLib::Vector3D& star) const;
    SunSight SunInSight() const { return SunInSight(viewer.place, viewer.ground); }

    // What the key "back" does.
    void Return() { back_.Return(); }
    // What could be typed.
    void Do(const TypedCommands::Command& typed);

private:
    // A part of a name will do, "Halley", be it that of the catalogue or the one that shows; of two with one name the
    // place tells, "Juno at Jupiter".
    const SolarObject* Find(const std::string& text) const;
    std::vector<const SolarObject*> MoonsOf(const SolarObject& planet) const;
    // From a place on the ground of a body, or in its middle.
    SunSight SunInSight(const MathLib::Vector3D& from, const SkyObject* world) const;
    MoonSight MoonInSight() const;
    // On the Earth; that of the device at 0, 0.
    struct Place {
        double latitude = 0;
        double longitude = 0;
    };
    // By day one sees the Sun from there.
    void Stand(double latitude, double longitude);
    void StepDown(const Place& place);
    void MoveOn(float seconds);
    void GoToDate(double jd);
    void Rest();
    void LookAtBodies();
    void EndVoyage();
    // Whoever watches a voyage is still with the spacecraft.
    const SolarObject* Visited() const { return voyager_ ? voyager_ : flight.Target(); }
    bool HasPath(const SolarObject& body) const;
    void UpdateOrbits();
    void ShowStars();
    void ShowComets() const;

    TypedCommands commands_;
    WayBack back_;
    std::vector<std::pair<const SolarObject*, BaseSurface*>> craft_;  // with their points of light
    std::vector<std::pair<const SolarObject*, BaseBody*>> comets_;
    std::map<const SolarObject*, SpriteSurface*> planets_;
    SpaceMotion motion_;
    MathLib::AnimatedEntity<double> date_;  // on the way to another one
    bool endsNow_ = false;                  // with the device's clock
    StarsScript* stars_ = nullptr;
    NightGlow* glow_ = nullptr;
    SpaceSanta* santa_ = nullptr;
    const SolarObject* voyager_ = nullptr;
    Voyage voyage_{};
    Place stand_;  // where one stood last
    bool showsOrbits_ = false;
    std::map<const SolarObject*, std::shared_ptr<ITrajectoryObject>> orbits_;  // that are shown
    std::optional<MathLib::Vector3D> gaze_;                                    // towards the stars, away from the body
    SkyHost host_;
};

}  // namespace Tovu::Sky
