#pragma once

#include <optional>

#include "gallery/space/SpaceViewer.h"

namespace Tovu::Sky {

// Keeps the viewer beside a body, and takes it to another one.
//
//   flight.Look(moon, &earth);  // is there, and sees the Moon as the Earth does
//   flight.FlyTo(saturn);       // within some seconds
//   flight.Update(jd, frameTime);
//
// Angles are degrees and turn around the body: 0, 0 is the side towards the Sun. Beside a spacecraft up is away from
// the body that it is at; beside a comet up is where its tails lead, and 0, 0 looks down on its way.
class SpaceFlight {
public:
    explicit SpaceFlight(SpaceViewer& viewer) : viewer_(viewer) {}

    const SolarObject* Target() const { return stay_.body; }
    // Where the last flight began.
    const SolarObject* Start() const { return start_.body; }
    bool IsFlying() const { return left_ > 0; }
    // From 0 to 1.
    double Progress() const { return 1 - left_; }
    // 1 beside the body, 0 where it is lost from sight.
    double Nearness() const;
    // From 0 to 1 on a long way: between the worlds it is dark, and the view is wide and full of stars.
    float Width() const { return width_; }

    void Look(const SolarObject& body, const SolarObject* from = nullptr);
    // From wherever the viewer is, also on the way to another body.
    void FlyTo(const SolarObject& body);
    void SetSide(double azimuth, double altitude);
    void Turn(double azimuth, double altitude);
    // To this side of the body.
    void GoAbove(const MathLib::Vector3D& direction);
    // In radii of the body.
    void SetDistance(double radii);
    // Another field of view, from so far that the body stays as large as it is.
    void SetLens(double degrees);
    // The height above the ground changes by this factor; no nearer than its maps can show.
    void Approach(double factor);
    void SetHeight(double kilometers);
    // Upward from the middle of the body, towards the horizon.
    void SetTilt(double degrees) { stay_.tilt = degrees; }
    // How much of the ground the screen is wide, below the viewer.
    double DegreesAcross() const;

    void Update(double jd, float seconds);

    // How far a body reaches with its rings, in radii.
    static double Reach(const SolarObject& body);

private:
    using Vector3D = MathLib::Vector3D;

    struct Pose {
        Vector3D offset;  // from the body
        MathLib::QuaternionD turn;
    };
    struct Stay {
        const SolarObject* body = nullptr;
        const SolarObject* from = nullptr;  // seen from there, whatever the angles say
        double azimuth = -60;
        double altitude = 12;
        double radii = 10;
        double tilt = 0;
        std::optional<Pose> pose;  // where a flight was left, whatever the angles say
    };
    enum class Route { Travel, GlideThere, GlideBack };

    Stay Beside(const SolarObject& body) const;
    // Sees them open, and from the side that has light.
    double AltitudeOverRings(Stay stay) const;
    // At which a body is that large, in heights of the screen.
    double RadiiFor(double size) const;
    // So that the body fits the screen again after it was turned.
    void FitToScreen();
    Stay Here() const;
    Route RouteThere();
    Vector3D Center(const Stay& stay, double jd) const { return stay.body->GetPosition(jd, viewer_.navigator); }
    // From the body to the viewer.
    Vector3D Offset(const Stay& stay, double jd) const;
    // How the viewer's head is held, for one that looks straight at the body with the sky's north above.
    MathLib::QuaternionD Posture(const Stay& stay, double jd) const;
    void Fly(double jd, double done, double seconds);
    // The viewer's own lens at 0.
    void Widen(float width);
    // High enough over all that is near, but never higher than the flight begins and ends.
    void StayAbove();
    void GlideOver(const Vector3D& from, const Vector3D& to, const Vector3D& offset, const Vector3D& goal, double done);
    void Travel(const Vector3D& from, const Vector3D& to, const Vector3D& offset, const Vector3D& goal, double done);

    SpaceViewer& viewer_;
    Stay stay_;
    Stay start_;
    Route route_ = Route::Travel;
    double left_ = 0;  // of the flight, from 1 to 0
    // From 0 to 1: whether its ends are lost from sight between them, and how high it leads above the planets' paths.
    double dark_ = 0;
    double high_ = 0;
    float width_ = 0;
    float lens_ = 0;   // the viewer's own, while the view is wider
    double size_ = 0;  // of the body, in heights of the screen, for which it was last shown
    double jd_ = 0;
};

}  // namespace Tovu::Sky
