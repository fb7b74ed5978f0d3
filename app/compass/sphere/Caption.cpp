/*
 * Writes a text, its offsets and its turn into the material that draws it, and works out in pixels
 * which boxes the point and the letters take up on the screen. SetText measures the letters, and
 * the boxes rest on that size, so it has to come before them. In each update the caption takes
 * over the camera's rotation.
 */
#include "app/compass/sphere/Caption.h"

#include <cmath>

#include "engine/scene/SceneObject.h"
#include "engine/text/TextLayout.h"
#include "mathlib/MathEx.h"
#include "mathlib/QuaternionD.h"

namespace Tovu::Quenvar {

// Looked up or added at the first use and kept, so a text can be set before OnCreate has run.
Engine::TextMesh& UsualText::Text() {
    if (!text_) text_ = &Object().GetOrAdd<Engine::TextMesh>();
    return *text_;
}

// The text draws with a copy, so that its own offsets and alpha don't reach others with the same
// `textMaterial`.
void UsualText::OnCreate() {
    if (textMaterial) Text().Renderer().SetMaterial(std::make_shared<Engine::Material>(*textMaterial));
}

void Caption::SetText(const std::string& text) {
    Text().SetText(text);
    constexpr float kLetters = 0.62f;  // of the height of a line
    size_ = Engine::TextLayout(text, Text().Style()).Size();
    // Boxes should hold the letters and not the space between lines: a height of 50 pixels becomes
    // 31.
    size_.y *= kLetters;
    OwnMaterial().SetFloat("_TextWidth", size_.x);
    // `bringCloser` can be set directly as a field; this brings its value into the material.
    SetBringCloser(bringCloser);
}

void Caption::SetBringCloser(float value) {
    bringCloser = value;
    OwnMaterial().SetFloat("_BringCloser", value);
}

float Caption::PointWidth() const {
    return Object().Get<Engine::MeshRenderer>()->SharedMaterial()->GetFloat("_Offset");
}

float Caption::Distance() const {
    return PointWidth() / 2 + Object().Get<Engine::MeshRenderer>()->SharedMaterial()->GetFloat("_Gap");
}

void Caption::SetSide(bool isLeft, float down) {
    OwnMaterial().SetFloat("_IsLeft", isLeft ? 1 : 0);
    OwnMaterial().SetFloat("_OffsetY", -down);
}

void Caption::SetAside(float right) {
    OwnMaterial().SetFloat("_OffsetX", right);
}

Engine::Rect Caption::BoxOfPoint(Engine::Vector2 point) const {
    const float width = PointWidth();
    return {point.x - width / 2, point.y - width / 2, width, width};
}

Engine::Rect Caption::BoxBeside(Engine::Vector2 point, bool isLeft) const {
    // To the left the box ends at the distance from the point, so it begins a whole text width
    // farther out.
    const float x = isLeft ? point.x - Distance() - size_.x : point.x + Distance();
    return {x, point.y - size_.y / 2, size_.x, size_.y};
}

Engine::Rect Caption::BoxTowards(Engine::Vector2 point, Engine::Vector2 direction) const {
    // The distance leads to the middle of the letters, not to their edge, so a wide text reaches
    // back towards the point.
    const Engine::Vector2 corner = point + direction * Distance() - size_ / 2;
    return {corner.x, corner.y, size_.x, size_.y};
}

void Caption::Set(Engine::Camera& camera) {
    mainCamera_ = &camera;
    Face();
}

void Caption::Face() {
    if (!mainCamera_) return;
    const Engine::Quaternion rotation = mainCamera_->Object().Rotation();
    Object().SetRotation(rotation);
    // The material needs the camera's roll as well, as an angle of its own.
    const double roll = MathLib::QuaternionD(rotation).EulerAngles().z;
    SetAngle(static_cast<float>(roll * MathLib::MathEx::Deg2Rad));
}

void Caption::SetAngle(float radians) {
    OwnMaterial().SetVector("_Angle", {std::cos(radians), std::sin(radians), 0, 0});
}

}  // namespace Tovu::Quenvar
