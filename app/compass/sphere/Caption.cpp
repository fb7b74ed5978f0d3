#include "app/compass/sphere/Caption.h"

#include <cmath>

#include "engine/scene/SceneObject.h"
#include "engine/text/TextLayout.h"
#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Quenvar {

Engine::TextMesh& UsualText::Text() {
    if (!text_) text_ = &Object().GetOrAdd<Engine::TextMesh>();
    return *text_;
}

void UsualText::OnCreate() {
    if (textMaterial) Text().Renderer().SetMaterial(std::make_shared<Engine::Material>(*textMaterial));
}

void Caption::SetText(const std::string& text) {
    Text().SetText(text);
    size_ = Engine::TextLayout(text, Text().Style()).Size();
    OwnMaterial().SetFloat("_TextWidth", size_.x);
    SetBringCloser(bringCloser);
}

void Caption::SetBringCloser(float value) {
    bringCloser = value;
    OwnMaterial().SetFloat("_BringCloser", value);
}

Engine::Rect Caption::FrameBeside(Engine::Vector2 point) const {
    return {point.x, point.y - size_.y / 2, size_.x + size_.y, size_.y};
}

void Caption::Set(Engine::Camera& camera) {
    mainCamera_ = &camera;
    Face();
}

void Caption::Face() {
    if (!mainCamera_) return;
    const Engine::Quaternion rotation = mainCamera_->Object().Rotation();
    Object().SetRotation(rotation);
    const double roll = MathLib::QuaternionD(rotation).EulerAngles().z;
    SetAngle(static_cast<float>(roll * MathLib::MathEx::Deg2Rad));
}

void Caption::SetAngle(float radians) {
    OwnMaterial().SetVector("_Angle", {std::cos(radians), std::sin(radians), 0, 0});
}

}  // namespace Tovu::Quenvar
