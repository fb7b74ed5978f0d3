#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>

#include "app/compass/orientation/RealityPlane.h"
#include "app/compass/sphere/AimArrow.h"
#include "app/compass/sphere/AimSight.h"
#include "app/compass/sphere/CompassColors.h"
#include "app/compass/sphere/DynamicLine.h"
#include "app/compass/sphere/DynamicPoint.h"
#include "app/compass/sphere/Grid.h"
#include "app/compass/sphere/Horizon.h"
#include "app/compass/sphere/MilkyWay.h"
#include "app/compass/sphere/NamedItems.h"
#include "app/compass/sphere/ObjectViewer.h"
#include "app/compass/sphere/SkyDirection.h"

namespace Tovu::Quenvar {

// The sphere of the sky around the observer, with the camera that looks at it: from outside, or from the middle over
// the picture of the device's camera. Others decide what is on it:
//
//   sphere.AddTrajectory("SunDay", sun, today, 1, 4, colors);
//   sphere.SetMode(true, true, 0.5f);  // inside, turned by the device
//
// Widths are points of the design, angles degrees.
class CompassController : public Engine::Component {
public:
    // What a scene sets; see BuildCompass.
    Engine::SceneObject* targetObject = nullptr;  // the middle of the sphere
    Engine::SceneObject* pointsFolder = nullptr;
    Engine::SceneObject* linesFolder = nullptr;
    Engine::SceneObject* arrowsFolder = nullptr;
    Engine::Camera* mainCamera = nullptr;
    Engine::SceneObject* gradient = nullptr;
    std::array<Engine::SceneObject*, 2> poles{};  // above and below
    Quenvar::MilkyWay* milkyWay = nullptr;
    Quenvar::Horizon* horizon = nullptr;
    Quenvar::Grid* grid = nullptr;
    Quenvar::AimSight* aimSight = nullptr;
    Tovu::RealityPlane* realityPlane = nullptr;
    float textMargin = 0;  // pixels at the right edge of the screen where no name may run

    Engine::Event<float, float> OnClickEvent;  // azimuth and altitude of a tap
    Engine::Event<bool> CalibrationStatusEvent;
    Engine::Event<bool> ModeChanged;  // whether the view is inside now

    // --- The view

    bool InsideMode() const { return insideMode_; }
    void SetInsideMode(bool value);
    // Whether the device turns the view, and not the finger.
    bool GyroCompassOn() const { return gyroCompassOn_; }
    void SetGyroCompassOn(bool value);
    // Fades into the other view, or turns over to who leads the camera. False when nothing changes, and while a fade
    // still runs.
    bool SetMode(bool inside, bool gyro, float seconds, std::function<void()> completion = {});

    bool UpperHalfOnly() const;
    void SetUpperHalfOnly(bool value);
    float Alpha() const { return horizon->Alpha(); }
    void SetAlpha(float value);

    // For a place on the other hemisphere: there the ways of the Sun and the Moon lean to the other side, and whoever
    // looks from outside changes sides with them, to see them as open as before.
    void MirrorView();
    // Where the camera looks.
    Quenvar::AzimuthAltitude AzimuthAltitude() const;
    ObjectViewer& Viewer() { return viewer_; }
    // Where the sphere stands, seen from outside: the shorter side of the screen is longer by this factor, and the
    // middle lies to the right of and above that of the screen by these parts of its sides.
    void SetPlace(double margin, Engine::Vector2 shift);

    static double CameraFovByUniversal(double universalFov, double heightToWidth);
    static double CameraFovByUniversal(double universalFov);
    static double UniversalFovByCamera(double cameraFov, double heightToWidth);
    static double UniversalFovByCamera(double cameraFov);

    // --- The heading, set by two fingers

    float CalibrationDelta() const;
    void ResetCalibration();

    // --- What is there once

    bool GridOn() const { return grid->Object().IsActive(); }
    void SetGridOn(bool value) { grid->Object().SetActive(value); }
    bool IsGridEquatorial() const { return grid->equatorial; }
    void SetGrid(bool equatorial, const SkyParams& skyParams);

    bool MilkyWayOn() const { return milkyWay->Object().IsActive(); }
    void SetMilkyWayOn(bool value) { milkyWay->Object().SetActive(value); }
    bool MilkyWayOnlyCenter() const { return milkyWay->OnlyCenter(); }
    void SetMilkyWayOnlyCenter(bool value) { milkyWay->SetOnlyCenter(value); }
    bool MilkyWayGalaxy() const { return milkyWay->Galaxy(); }
    void SetMilkyWayGalaxy(bool value) { milkyWay->SetGalaxy(value); }
    void SetMilkyWay(const SkyParams& skyParams);
    // Keeps the one that is there.
    void SetMilkyWayLabel(const std::string& label, const Engine::Color& color);

    bool AimSightOn() const { return aimSight->Object().IsActive(); }
    void SetAimSightOn(bool value) { aimSight->Object().SetActive(value); }

    // --- Items. Lines to the ground and static points may share a name.

    using Calculator = BasicPositionDataCalculator;

    void AddTrajectory(const std::string& name, const Calculator& calculator, const SkyParams& skyParams,
                       double duration, float width, const ColorDelegate& coloring);
    void RemoveTrajectory(const std::string& name) { trajectories_.Remove(name); }
    bool ContainsTrajectory(const std::string& name) const { return trajectories_.Contains(name); }

    void AddStaticLine(const std::string& name, float azimuth, float width, const Engine::Color& color,
                       const std::string& suffix = {});
    void AddStaticLinesOfSun(const std::string& name, const SkyParams& skyParams, float width);
    void AddStaticLinesOfMoon(const std::string& name, const SkyParams& skyParams, float width);
    void RemoveStaticLine(const std::string& name) { staticLines_.Remove(name); }
    bool ContainsStaticLine(const std::string& name) const { return staticLines_.Contains(name); }

    void AddDynamicLine(const std::string& name, const Calculator& calculator, bool isShadow,
                        const SkyParams& skyParams, float width, const Engine::Color& color);
    void RemoveDynamicLine(const std::string& name) { dynamicLines_.Remove(name); }
    bool ContainsDynamicLine(const std::string& name) const { return dynamicLines_.Contains(name); }

    using Label = std::optional<std::string>;
    void AddDynamicPoint(const std::string& name, const Calculator& calculator, bool isProjection,
                         const SkyParams& skyParams, float width, const Engine::Color& color,
                         const std::optional<Engine::Color>& volumeColor = {}, const Label& label = {});
    void RemoveDynamicPoint(const std::string& name) { dynamicPoints_.Remove(name); }
    bool ContainsDynamicPoint(const std::string& name) const { return dynamicPoints_.Contains(name); }

    // Follows the view along the day's way of its object.
    void AddSlidingPoint(const std::string& name, const Calculator& calculator, float width, const Engine::Color& color,
                         const Label& label = {});
    void RemoveSlidingPoint(const std::string& name) { slidingPoints_.Remove(name); }
    bool ContainsSlidingPoint(const std::string& name) const { return slidingPoints_.Contains(name); }

    void AddStaticPoint(const std::string& name, float azimuth, float altitude, float width, const Engine::Color& color,
                        const Label& label = {});
    void AddPointsOfHours(const std::string& name, const Calculator& calculator, const SkyParams& skyParams, int count,
                          float width, const Engine::Color& color);
    void RemoveStaticPoint(const std::string& name) { staticPoints_.Remove(name); }
    bool ContainsStaticPoint(const std::string& name) const { return staticPoints_.Contains(name); }

    // Points out of the middle of the screen to what is out of sight; the shift is a part of the longer side.
    void AddArrow(const std::string& name, const Calculator& calculator, float shiftFromCenter,
                  const Engine::Color& color);
    void RemoveArrow(const std::string& name) { aimArrows_.Remove(name); }
    bool ContainsArrow(const std::string& name) const { return aimArrows_.Contains(name); }

    void RemoveAll();
    // Moves what follows the clock.
    void SetParams(const SkyParams& skyParams);

    // --- Touch

    void OnBegin(Engine::Vector2 pos) { viewer_.OnBegin(Centered(pos)); }
    void OnMove(Engine::Vector2 pos, Engine::Vector2 deltaPos) { viewer_.OnMove(Centered(pos), deltaPos); }
    void OnSlide(Engine::Vector2 pos, Engine::Vector2 deltaPos) { viewer_.OnSlide(Centered(pos), deltaPos); }
    void OnClick(Engine::Vector2 pos);
    void OnMove2(const std::array<Engine::Vector2, 2>& pos, const std::array<Engine::Vector2, 2>& deltaPos);
    void OnEnd();

    void OnCreate() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;

private:
    ColorizedLineMesh& MakeLine(const Engine::Template& look, const std::string& name, float width,
                                const Engine::Color& color);
    struct PointLook {
        float width;
        Engine::Color color;
        std::optional<Engine::Color> volumeColor;
        Label label;
        bool isBold = false;
    };
    DynamicPoint& MakePoint(const std::string& name, const PointLook& look);
    Caption& MakeCaption(Engine::SceneObject& parent, const std::string& text, bool isBold, float width,
                         const Engine::Color& color);
    void AddStaticLinesOf(const std::string& name, const Calculator& calculator, const SkyParams& skyParams,
                          float width, const std::function<std::string(SkyEventType)>& colorTag);

    void SwitchViewer();
    void CameraToViewer();
    void UpdateDistance();
    void ShiftPicture() const;
    // A touch as if the sphere stood in the middle of the screen.
    Engine::Vector2 Centered(Engine::Vector2 pos) const;
    // No two texts lie over each other: the names of the bodies stand, then sides of the world, then hours.
    void ArrangeTexts() const;
    class TextArranger;
    double AzimuthShift(const MathLib::Vector3D& mousePosition, const MathLib::Vector3D& mouseShift) const;

    bool insideMode_ = false;
    double margin_ = 1.25;
    Engine::Vector2 shift_;
    bool gyroCompassOn_ = false;
    ObjectViewer viewer_;
    std::array<Engine::Vector2, 2> ways_;  // of two fingers, since they touched
    float scaleFactor_ = 1;
    MathLib::AnimatedFloat alphaAnimation_;
    MathLib::AnimatedFloat gyroAnimation_;  // from the viewer (0) to the device (1)
    Engine::Subscription screenChanged_;

    NamedItems<ColorizedLineMesh> trajectories_;
    NamedItems<ColorizedLineMesh> staticLines_;
    NamedItems<DynamicLine> dynamicLines_;
    NamedItems<DynamicPoint> dynamicPoints_;
    NamedItems<DynamicPoint> slidingPoints_;
    NamedItems<DynamicPoint> staticPoints_;
    NamedItems<AimArrow> aimArrows_;
};

// The sphere with its camera, on the layer of the world behind the interface.
void BuildCompass(Engine::SceneObject& object);

}  // namespace Tovu::Quenvar
