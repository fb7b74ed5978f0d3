/*
 * Keeps an aim, turn_ and lens_, and brings the viewer to it. LookAt, Drag, Zoom and TurnWithEarth
 * change the aim or the start of the way; the viewer itself moves only in Update, which therefore
 * has to run in each frame. While left_ falls from 1 to 0, the view lies between from_ and the
 * aim, and at 0 it is the aim.
 */
#include "gallery/stars/Gaze.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/base/Global.h"
#include "engine/base/Screen.h"
#include "mathlib/MathEx.h"
#include "sky/model/frames/SkyUtils.h"

namespace Tovu::Sky {
namespace {

constexpr float kTurnTime = 1;

}  // namespace

Gaze::Aim Gaze::Now() const {
    const auto [ra, dec] = SkyUtils::WorldToRaDec(turn_ * Vector3D::forward);
    return {ra, dec, lens_};
}

void Gaze::LookAt(const Aim& aim) {
    // Starts from what is seen now, not from the former aim, so a new aim in the middle of a turn
    // makes no jump.
    from_ = viewer_.turn;
    fromLens_ = viewer_.fieldOfView;
    left_ = 1;
    lens_ = std::clamp(aim.lens, kNarrowest, kWidest);
    const bool isStanding = zenith_.Magnitude() > 0;
    turn_ = QuaternionD::LookRotation(SkyUtils::RaDecToWorld(aim.ra, aim.dec),
                                      isStanding ? zenith_ : SkyUtils::RaDecToWorld(aim.ra, aim.dec + 90));
    LookAboveGround(1);
}

void Gaze::Drag(Engine::Vector2 way) {
    // A finger ends the turn where it is, so the lens, too, stays as it is at this moment.
    if (IsTurning()) lens_ = viewer_.fieldOfView;
    left_ = 0;
    const auto& screen = Engine::Global<Engine::Screen>();
    const double width = 2 * viewer_.Tan() * screen.Width() / screen.Height();
    turn_ = viewer_.turn * QuaternionD::YRotation(-way.x * width) * QuaternionD::XRotation(way.y * width);
}

void Gaze::Zoom(double factor) {
    lens_ = std::clamp(lens_ * factor, kNarrowest, kWidest);
}

void Gaze::TurnWithEarth(double degrees) {
    const Vector3D pole = SkyUtils::RaDecToWorld(0, 90);
    const QuaternionD turn = QuaternionD::AngleAxis(-degrees * MathLib::MathEx::Deg2Rad, pole);
    // Both ends turn alike, so a turn under way keeps its course among the stars.
    turn_ = turn * turn_;
    from_ = turn * from_;
}

void Gaze::FitToScreen() {
    const auto& screen = Engine::Global<Engine::Screen>();
    const double height = std::min(static_cast<double>(screen.Height()) / screen.Width(), 1.0);
    const double before = std::exchange(height_, height);
    if (before == 0 || before == height) return;
    for (double* lens : {&lens_, &fromLens_}) {
        // At 60 degrees upright, a screen turned to half as high as wide gets tan(30) * 0.5 =
        // 0.289, a lens of about 32 degrees. The first call only notes the height.
        const double tan = std::tan(*lens / 2 * MathLib::MathEx::Deg2Rad) * height / before;
        *lens = std::clamp(2 * std::atan(tan) * MathLib::MathEx::Rad2Deg, kNarrowest, kWidest);
    }
}

void Gaze::Update(float seconds) {
    FitToScreen();
    if (left_ == 0) StandUpright(seconds);
    LookAboveGround(std::min(5.0 * seconds, 1.0));
    left_ = std::max(left_ - seconds / kTurnTime, 0.0f);
    // Starts and ends gently. The lens goes by ratios: halfway from 60 to 15 degrees it is 30.
    const double rest = left_ * left_ * (3 - 2 * left_);
    viewer_.turn = QuaternionD::Slerp(turn_, from_, rest);
    viewer_.fieldOfView = static_cast<float>(lens_ * std::pow(fromLens_ / lens_, rest));
}

void Gaze::LookAboveGround(double part) {
    if (!isOnGround_) return;
    const double lowest = -0.25 * lens_ * MathLib::MathEx::Deg2Rad;  // leaves the sky a part of the screen
    const Vector3D forward = turn_ * Vector3D::forward;
    // With a lens of 60 degrees the middle may sink 15 below the horizon; at 20 below, 5 are to be
    // made up.
    const double below = Vector3D::Angle(forward, zenith_) - std::numbers::pi / 2 + lowest;
    if (below > 0) turn_ = QuaternionD::AngleAxis(part * below, Vector3D::Cross(forward, zenith_)) * turn_;
}

// Slowly, and not where nothing says what is up.
void Gaze::StandUpright(float seconds) {
    const Vector3D up = zenith_.Magnitude() > 0 ? zenith_ : SkyUtils::RaDecToWorld(0, 90);
    const Vector3D forward = turn_ * Vector3D::forward;
    const double away = Vector3D::Cross(forward, up).Magnitude();
    // Within about 11.5 degrees of straight up or down a small move would swing the picture
    // around, so nothing is set upright there. Beyond that the pull grows from 0.
    if (away < 0.2) return;
    const double part = std::min((away - 0.2) * 8 * seconds, 1.0);
    turn_ = QuaternionD::Slerp(turn_, QuaternionD::LookRotation(forward, up), part);
}

}  // namespace Tovu::Sky
