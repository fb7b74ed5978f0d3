/*
 * Lays the balls of the Milky Way out on a flat ring in the object's own frame and turns the whole
 * object with the sky, so no ball has to be moved later. CheckPoints builds the ring once;
 * OnCreate and SetCaption both call it, whichever comes first. SetParams then sets the rotation
 * and the colour for a moment, while the other setters change what is active and how opaque it is.
 */
#include "app/compass/sphere/MilkyWay.h"

#include <algorithm>
#include <string>

#include "app/compass/sphere/Elements.h"
#include "app/compass/sphere/SkyDirection.h"
#include "common/interface/look/Styles.h"
#include "engine/base/Global.h"
#include "engine/base/Screen.h"

namespace Tovu::Quenvar {

using Elements::MaterialOf;
using Engine::Global;
using Engine::SceneObject;

namespace {

constexpr int kBallStep = 5;
constexpr float kCenterReach = 45;  // degrees on which the balls shrink

}  // namespace

void MilkyWay::CheckPoints() {
    if (!points_.empty()) return;
    const auto& styles = Global<Interface::Styles>();
    colorVisible_ = styles.ColorByKey("CompassMilkyWayVisible");
    colorInvisible_ = styles.ColorByKey("CompassMilkyWayInvisible");
    // The balls start with the opacity that the galaxy has by now, so an alpha set before they
    // exist is not lost.
    const float alpha = MaterialOf(*galaxy).GetFloat("_Alpha");
    for (int angle = 0; angle < 360; angle += kBallStep) {
        SceneObject& ball = Object().Instantiate(pointTemplate, std::to_string(angle));
        ball.SetLocalPosition(Engine::Vector3(AzimuthAltitudeToDecart(angle, 0)));
        const auto fromCenter = static_cast<float>(std::min(angle, 360 - angle));
        // With 0.05 and 0.015 the ball at 5 degrees gets 0.044 and the one at 30 degrees 0.017;
        // from 35 degrees on the smallest scale holds. 355 degrees counts as 5.
        const float scale = std::max(minPointScale, maxPointScale * (1 - fromCenter / kCenterReach));
        ball.SetLocalScale({scale, scale, scale});
        MaterialOf(ball).SetFloat("_Alpha", alpha);
        points_.push_back(&ball);
    }
    UpdateBalls(colorInvisible_);
}

void MilkyWay::UpdateBalls(const Engine::Color& color) {
    for (SceneObject* ball : points_) {
        MaterialOf(*ball).SetColor("_Color", color);
        // The first ball stands at angle 0, the centre, and stays on. CheckPoints ends with this
        // call, so a choice made before the balls exist still takes effect.
        ball->SetActive(ball == points_.front() || !onlyCenter_);
    }
}

void MilkyWay::SetParams(const SkyDataProvider& provider, const SkyParams& skyParams) {
    const BasicMilkyWayDataCalculator& calculator = provider.MilkyWayDataCalculator();
    Object().SetRotation(calculator.PlaneRotation(skyParams));
    UpdateBalls(calculator.Visible(skyParams) ? colorVisible_ : colorInvisible_);
}

void MilkyWay::SetOnlyCenter(bool value) {
    if (value == onlyCenter_) return;
    onlyCenter_ = value;
    for (std::size_t i = 1; i < points_.size(); ++i) points_[i]->SetActive(!value);
}

bool MilkyWay::Galaxy() const {
    return galaxy->IsActive();
}

void MilkyWay::SetGalaxy(bool value) {
    galaxy->SetActive(value);
}

void MilkyWay::SetCaption(Quenvar::Caption& caption) {
    caption_ = &caption;
    // The caption hangs on the first ball, so the ring must exist before front() is asked for.
    CheckPoints();
    caption.SetBringCloser(0.5f);
    caption.Object().SetParent(*points_.front());
    const Engine::Vector2 screen = Global<Engine::Screen>().Size();
    caption.Object().Get<Engine::MeshRenderer>()->OwnMaterial()->SetFloat("_Offset",
                                                                          maxPointScale * std::max(screen.x, screen.y));
}

void MilkyWay::SetAlpha(float value) {
    MaterialOf(*galaxy).SetFloat("_Alpha", value);
    for (const SceneObject* ball : points_) MaterialOf(*ball).SetFloat("_Alpha", value);
    if (caption_) caption_->SetAlpha(value);
}

}  // namespace Tovu::Quenvar
