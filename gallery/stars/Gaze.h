#pragma once

#include "gallery/space/SpaceViewer.h"

namespace Tovu::Sky {

// Where somebody looks in the sky, and through which lens. It turns the viewer.
class Gaze {
public:
    using Vector3D = MathLib::Vector3D;
    using QuaternionD = MathLib::QuaternionD;

    static constexpr double kWidest = 100;
    static constexpr double kNarrowest = 0.03;

    struct Aim {
        double ra;    // hours
        double dec;   // degrees
        double lens;  // degrees from bottom to top
    };

    explicit Gaze(SpaceViewer& viewer) : viewer_(viewer) {}

    double Lens() const { return lens_; }
    Aim Now() const;
    // What is above; without it, the north is.
    void SetZenith(const Vector3D& zenith) { zenith_ = zenith; }
    // Below the ground there is nothing to be seen.
    void SetOnGround(bool isOnGround) { isOnGround_ = isOnGround; }

    // Within a second.
    void LookAt(const Aim& aim);
    // What is under a finger goes with it, so many parts of the screen's width; a turn ends there.
    void Drag(Engine::Vector2 way);
    // A turn goes on, to that lens.
    void Zoom(double factor);
    // Somebody who stands on the Earth turns with it, by so many degrees.
    void TurnWithEarth(double degrees);

    void Update(float seconds);
    // On the way to an aim.
    bool IsTurning() const { return left_ > 0; }

private:
    // The sky stays as large as it was when the screen is turned.
    void FitToScreen();
    void StandUpright(float seconds);
    // Whoever looks for what has set sees the place where it did; a part of the way there.
    void LookAboveGround(double part);

    SpaceViewer& viewer_;
    Vector3D zenith_;
    bool isOnGround_ = false;
    double lens_ = 60;
    double height_ = 0;  // of the screen, against its longer side
    QuaternionD turn_;
    // On the way to another aim.
    QuaternionD from_;
    double fromLens_ = 60;
    float left_ = 0;  // from 1 to 0
};

}  // namespace Tovu::Sky
