/*
 * Draws a compass into a texture and shows it with the heading and the accuracy that the device
 * reports. OnStart builds a stage with a layer and a camera of its own, OnLayout finds the size of
 * the square, and DrawCompass gives the camera a picture of that size, which the interface shows
 * as a sprite. OnUpdate then turns the compass and renews the texts. BuildCalibrationView makes
 * the controls and sets the references that the panel uses without checking them.
 */
#include "app/compass/controls/CalibrationView.h"

#include <algorithm>

#include "app/compass/orientation/SceneCore.h"
#include "app/compass/sphere/Elements.h"
#include "common/foundation/basics/Extensions.h"
#include "common/foundation/texts/Localization.h"
#include "common/interface/buttons/Button.h"
#include "common/interface/control/BaseInterface.h"
#include "common/interface/display/UIUtils.h"
#include "common/interface/look/Signs.h"
#include "common/interface/look/Styles.h"
#include "common/interface/panels/NavigationBar.h"
#include "common/interface/templates/FullPage.h"
#include "common/interface/templates/Texts.h"
#include "engine/base/Global.h"
#include "engine/math/Rounding.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/Scene.h"
#include "sky/model/texts/FormatUtils.h"

namespace Tovu::Quenvar {
namespace {

using Engine::SceneObject;
using Engine::Vector2;
using Interface::Anchor;
using Interface::Control;
using Interface::SpriteText;

// Indexed by the value of AccuracyType, so the order must follow that enum. The names also become
// part of text keys and colour tags.
constexpr const char* kAccuracies[] = {"Uncalibrated", "Low", "Medium", "High"};
constexpr float kLookDown = 55;  // degrees, as on something in the hand
constexpr float kDistance = 5;   // in radii of the compass
constexpr float kFieldOfView = 28;
constexpr float kMargin = 20;

// Texts above the compass, or beside it where the screen is wider than high.
struct Halves : Control {
    Engine::Ref<Control> texts;
    Engine::Ref<Control> drawing;

    void OnLayout() override {
        const Vector2 half = Size(true) / 2;
        // At 800 by 400 the halves are 400 wide and stand side by side; at 400 by 800 they are 400
        // high, one above the other. The borders of the arrangement not in use are set to 0, or
        // they would stay after the screen is turned.
        const bool isWide = half.x > half.y;
        texts->borderMax.x = isWide ? half.x : 0;
        texts->borderMin.y = isWide ? 0 : half.y;
        drawing->borderMin.x = isWide ? half.x : 0;
        drawing->borderMax.y = isWide ? 0 : half.y;
    }
};

}  // namespace

void CalibrationView::OnCreate() {
    // Hides the accuracy line until OnUpdate brings a first value.
    UpdateText({});
    animator->OnContentStateChange.Add([this](float value) {
        // There is no compass before OnStart, but the animator may already report a change.
        if (compass_) compass_->SetAlpha(value);
    });
}

// The sphere's parts must stand around the origin, so they have a layer and a camera of their own.
void CalibrationView::OnStart() {
    const int layer = Engine::LayerByName("Calibration");
    if (auto* interface = Object().GetUpward<Interface::BaseInterface>()) {
        auto& eye = *interface->Object().Get<Engine::Camera>();
        // Takes the layer away from the interface's own camera, which would otherwise draw the
        // stage a second time, straight onto the screen.
        eye.SetLayers(eye.Layers() & ~Engine::LayerMask(layer));
    }
    stage_ = &Object().AddChild("Stage");
    stage_->SetLayer(layer);
    compass_ = stage_->Instantiate(compassTemplate, "Compass").GetBelow<Horizon>();

    SceneObject& eye = stage_->AddChild("Camera");
    const auto view = Engine::Quaternion::Euler(kLookDown, 0, 0);
    eye.SetLocalRotation(view);
    // The offset is turned by the same rotation as the camera, so the eye looks straight at the
    // origin from 5 away: about 4.1 above it and 2.9 to the side.
    eye.SetLocalPosition(view * Engine::Vector3{0, 0, -kDistance});
    camera_ = &eye.Add<Engine::Camera>();
    camera_->SetLayers(Engine::LayerMask(layer));
    camera_->SetPerspective(kFieldOfView);
    // With a radius of 1 the compass lies between 4 and 6 from the eye, well inside this range.
    camera_->SetRange(1, 10);
    camera_->SetDepth(-10);  // before the interface shows its picture
    camera_->SetBackground(Engine::Global<Interface::Styles>().ColorByKey("PanelBackground"));
    // A layout that came before the camera existed has skipped this, so the first picture is made
    // here.
    DrawCompass();
}

void CalibrationView::OnLayout() {
    const Vector2 room = compassRoot->Parent()->Size(true);
    // The largest square that fits into the parent above the lower border: a room of 300 by 500
    // with a border of 40 gives 300, one of 500 by 300 gives 260.
    const float side = std::min(room.x, room.y - compassRoot->borderMin.y);
    compassRoot->designSize = {side, side};
    if (camera_) DrawCompass();
}

void CalibrationView::DrawCompass() {
    // The stage hangs below the panel, so its place in the world is put back to the origin, where
    // the parts have to be.
    stage_->SetPosition({});
    const float side = compassRoot->designSize.x;
    const int pixels = Engine::Truncate<int>(side * compassRoot->PixelScale());
    // Without an area there is nothing to draw into. A picture of the right width is kept, so a
    // layout that changes nothing makes no new texture; the width is enough to compare, as the
    // picture is square. A side of 150 at a scale of 2 needs 300 pixels.
    if (pixels <= 0 || (camera_->Target() && camera_->Target()->Width() == pixels)) return;
    const auto picture =
        std::make_shared<Engine::RenderTexture>(pixels, pixels, Engine::RenderTexture::DepthBuffer::Bits24);
    camera_->SetTarget(picture);
    compassRoot->SetTexture(picture);
}

void CalibrationView::OnUpdate() {
    Panel::OnUpdate();
    const GyroCompassRotation& device = SceneCore::GyroCompass();
    const float heading = device.Heading();
    // The axis points down, so the compass turns against the heading.
    if (compass_) compass_->Object().SetLocalRotation(Engine::Quaternion::AngleAxis(heading, {0, -1, 0}));
    angle->SetText(std::string(Interface::Signs::Azimuth) + " " + Sky::FormatUtils::FormatAzimuth(heading));
    UpdateText(device.Accuracy());
}

void CalibrationView::UpdateText(std::optional<GyroCompassRotation::AccuracyType> accuracy) {
    // OnUpdate calls this each time, so an unchanged accuracy ends here, before texts and styles
    // are made anew. A missing value goes on even when the last one was missing too, because the
    // first call has to hide the line.
    if (accuracy && accuracy == lastAccuracy_) return;
    lastAccuracy_ = accuracy;
    sensorLabel->SetActive(accuracy.has_value());
    sensorValue->SetActive(accuracy.has_value());
    if (!accuracy) return;
    const std::string name = kAccuracies[static_cast<std::size_t>(*accuracy)];
    sensorValue->SetText(Localization::Localize("CALIBRATION_ACCURACY_" + InCapitals(name)));
    // An accuracy of Low gives the text key CALIBRATION_ACCURACY_LOW and the tag AccuracyLowColor.
    // The tag has to be set before the style is applied in the next step.
    sensorValue->colorTag = "Accuracy" + name + "Color";
    Interface::UIUtils::ChangeStyleRecursively(sensorValue->Object());
    // Both are centred, each beside the other.
    sensorLabel->borderMax.x = sensorValue->RealTextWidth();
    // A label 60 wide and a value 40 wide get borders of 40 and 60, which centres the pair as a
    // whole. The widths must be read after the new text is set.
    sensorValue->borderMin.x = sensorLabel->RealTextWidth();
}

void CalibrationView::UpdateAppearanceProgress(float progress) {
    animator->UpdateAppearance(progress, IsOpening());
}

void BuildCalibrationView(SceneObject& object) {
    using Interface::MakeLabel;
    auto& panel = object.Add<CalibrationView>();
    const std::string title = Localization::Localize("CALIBRATION_MAIN_TITLE");
    const Interface::FullPage page = MakeFullPage(panel, {.title = title, .left = "", .right = "close"});
    panel.openingTime = 0.4f;
    panel.animator = &page.animator;
    page.bar.rightControl->Object().Get<Interface::Button>()->OnButtonClick.Add(
        [&panel](Interface::Button&) { panel.Close(); });

    auto& halves = page.content.Object().AddChild("Halves").Add<Halves>();
    halves.anchor = {Anchor::BothSides, Anchor::BothSides};
    const auto addHalf = [&](const char* name) {
        auto& half = halves.Object().AddChild(name).Add<Control>();
        half.anchor = {Anchor::BothSides, Anchor::BothSides};
        return &half;
    };
    halves.texts = addHalf("Texts");
    halves.drawing = addHalf("Drawing");

    SceneObject& texts = halves.texts->Object();
    texts
        .Instantiate(Interface::MakeParagraph({.text = Localization::Localize("CALIBRATION_DESCRIPTION"),
                                               .colorTag = "TextQuiet",
                                               .alignment = SpriteText::HorizontalAlignment::Center,
                                               .left = kMargin,
                                               .right = kMargin}),
                     "Description")
        .Get<Control>()
        ->borderMax.y = kMargin;
    // Centres a line at a height above the lower edge of the texts' half. Label and value share
    // one height, and UpdateText moves them apart.
    const auto addLine = [&](const char* name, const std::string& text, const char* size, float height) {
        auto& line = *texts.Instantiate(MakeLabel({.text = text, .sizeTag = size}), name).Get<SpriteText>();
        line.anchor = {Anchor::Center, Anchor::MinSide};
        line.borderMin.y = height;
        return &line;
    };
    panel.sensorLabel = addLine("Label", Localization::Localize("CALIBRATION_LABEL") + " ", "SizeBody", 56);
    panel.sensorValue = addLine("Value", "", "SizeBody", 56);
    panel.angle = addLine("Angle", "", "SizeHeadline", 8);

    SceneObject& root = halves.drawing->Object().AddChild("Compass root");
    panel.compassRoot = &root.Add<Interface::Sprite>();
    panel.compassRoot->color = {1, 1, 1, 1};
    panel.compassTemplate = Elements::BuildHorizon;
}

}  // namespace Tovu::Quenvar
