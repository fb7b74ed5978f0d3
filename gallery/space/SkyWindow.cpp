/*
 * Turns fingers and the wheel into the callbacks of a window, and holds what the views of the sky
 * share: tags, a camera on the sky's own layer, tests for room on the screen, edged text and typed
 * lines. The window does not know what it moves: it reports a drag in parts of its width and an
 * approach as a factor, below 1 for nearer.
 */
#include "gallery/space/SkyWindow.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <utility>

#include "common/foundation/device/Device.h"
#include "common/foundation/device/PixelScale.h"
#include "common/interface/control/BaseInterface.h"
#include "engine/base/Global.h"
#include "engine/input/Input.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextMesh.h"
#include "sky/render/bodies/Darkroom.h"

namespace Tovu::Sky {

using Engine::Vector2;
using Interface::Anchor;

SkyWindow::SkyWindow() {
    SetMouseControl(true);
    anchor = {Anchor::BothSides, Anchor::BothSides};
}

void SkyWindow::OnMove(Vector2, Vector2 delta) {
    Drag(delta / Size().x);
}

void SkyWindow::OnMove2(const std::array<Vector2, 2>& now, const std::array<Vector2, 2>& delta) {
    // Taking the deltas away gives where the fingers were. Spreading them from 100 to 200 gives a
    // factor of 0.5; the floor of 1 avoids a division by zero when they meet.
    const float before = Length(now[0] - delta[0] - now[1] + delta[1]);
    Approach(before / std::max(Length(now[0] - now[1]), 1.0f));
}

bool SkyWindow::OnWheel(float notches) {
    // A notch gives 0.85 and one back 1 / 0.85, so that they cancel out.
    Approach(std::pow(0.85, notches));
    return true;
}

SkyTag::SkyTag() {
    SetMouseControl(true);
    alpha = 0;
}

void SkyTag::OnStart() {
    // The nearest window above is taken, unless a destination was set before.
    for (Control* above = Parent(); above && !destination; above = above->Parent()) {
        destination = dynamic_cast<SkyWindow*>(above);
    }
}

Engine::Camera& AddSky(Engine::SceneObject& root) {
    Engine::SceneObject& sky = root.AddChild("Sky");
    sky.SetLayer(Engine::LayerByName(Interface::BaseInterface::WorldLayer));
    sky.AddChild("Trajectories");
    Engine::SceneObject& eye = sky.AddChild("ObserverCamera");
    auto& camera = eye.Add<Engine::Camera>();
    camera.SetDepth(-1);
    camera.SetLayers(Engine::LayerMask(sky.Layer()));
    eye.Add<Darkroom>();
    sky.Add<DeviceFPSQuality>();
    return camera;
}

Engine::Rect RoomOf(const Interface::Control& control) {
    const Vector2 middle = control.Position() / control.PixelScale();
    return Engine::Rect{middle.x, middle.y, 0, 0}.Grown(control.Size(true) / 2);
}

bool Overlap(const Engine::Rect& a, const Engine::Rect& b) {
    const Engine::Rect common = a.Intersection(b);
    // Rooms that merely touch have a common width or height of 0 and do not overlap.
    return common.width > 0 && common.height > 0;
}

bool IsBesideGlobe(const Engine::Rect& room, float radius) {
    // Clamping 0 into the room finds its point nearest to the middle: a room from 30 to 50 across
    // and -10 to 10 in height gives (30, 0), and is beside a globe of up to 30.
    return Length(Vector2{std::clamp(0.0f, room.x, room.Right()), std::clamp(0.0f, room.y, room.Top())}) >= radius;
}

void AddEdge(Interface::SpriteText& text) {
    const float width = 1.5f * PixelScale(1);
    auto material = std::make_shared<Engine::Material>("EdgedText");
    material->SetFloat("_Edge", width);
    text.TextMesh().SetMargin(std::ceil(width) + 1);
    text.TextMesh().Renderer().SetMaterial(std::move(material));
}

TypedCommands::Command::Command(std::string text) : line(std::move(text)) {
    std::istringstream words(line);
    // Numbers are read with a decimal point, whatever the locale of the device.
    words.imbue(std::locale::classic());
    // A number that is missing or unreadable is left at 0, and so is what follows it.
    words >> word >> first >> second;
}

std::optional<TypedCommands::Command> TypedCommands::Next() {
    const auto& input = Engine::Global<Engine::Input>();
    // Added before Return is looked for, so that letters typed in the same frame still belong to
    // the line.
    line_ += input.Typed();
    if (input.PressCount(Engine::Key::Return) == 0) return {};
    return Command(std::exchange(line_, {}));
}

}  // namespace Tovu::Sky
