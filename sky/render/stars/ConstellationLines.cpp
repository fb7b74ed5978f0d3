/*
 * Draws constellation figures as a single mesh and fades the emphasis from one to another. OnStart
 * turns star pairs into directions and those into vertices, once; after that only material values
 * change, so a choice does not rebuild the mesh. Choose records the old and the new figure and
 * starts the change, and OnUpdate advances it and passes both to the shader. The stars must be set
 * before OnStart.
 */
#include "sky/render/stars/ConstellationLines.h"

#include <vector>

#include "common/foundation/device/PixelScale.h"
#include "common/foundation/startup/ServiceInitializer.h"
#include "engine/base/Clock.h"
#include "engine/base/Global.h"
#include "engine/scene/SceneObject.h"
#include "sky/catalog/objects/SkyObjectsDataProvider.h"
#include "sky/model/frames/VisualState.h"
#include "sky/render/bodies/Darkroom.h"
#include "sky/render/stars/StarsScript.h"

namespace Tovu::Sky {

using Engine::Global;
using Engine::Vector2;
using Engine::Vector3;

namespace {

constexpr float kChangeTime = 0.4f;

}  // namespace

void ConstellationLines::OnStart() {
    auto& renderer = Object().GetOrAdd<Engine::MeshRenderer>();
    renderer.SetMaterial(material_);
    material_->SetQueue(1001);  // over the stars, behind everything else
    // Zero time with equal ends: the change starts out finished, so nothing fades in at first.
    change_.StartAnimation(1, 1, MathLib::Curve::NonLinear, 0);
    ReadFigures();
    BuildMesh();
}

void ConstellationLines::ReadFigures() {
    auto* records = Initializer::ServiceInitializer::Instance<SkyObjectsDataProvider>();
    if (!records) return;
    for (const auto& record : records->GetAll<Data::Constellation>()) {
        Figure figure{record->Id, record->ConstellationType != ConstellationType::Regular, {}};
        for (const auto& [first, second] : record->StarPairs) {
            const auto begin = stars->DirectionTo(first);
            const auto end = stars->DirectionTo(second);
            // A line with an end that is not found is left out; the rest of its figure stays.
            if (begin && end) figure.lines.emplace_back(*begin, *end);
        }
        figures_.push_back(std::move(figure));
    }
}

void ConstellationLines::BuildMesh() {
    std::vector<Vector3> from;
    std::vector<Vector3> to;
    std::vector<Vector2> whose;
    std::vector<std::uint32_t> triangles;
    for (const Figure& figure : figures_) {
        for (const auto& [begin, end] : figure.lines) {
            const auto v = static_cast<std::uint32_t>(from.size());
            // All four corners of a line carry the same data, so only their index can tell them
            // apart. The first line takes 0 to 3 with triangles 0 1 2 and 2 1 3, the second 4 to
            // 7.
            triangles.insert(triangles.end(), {v, v + 1, v + 2, v + 2, v + 1, v + 3});
            from.insert(from.end(), 4, begin);
            to.insert(to.end(), 4, end);
            whose.insert(whose.end(), 4, {static_cast<float>(figure.id), figure.isAsterism ? 1.0f : 0.0f});
        }
    }
    Engine::Mesh& mesh = Object().Get<Engine::MeshRenderer>()->GetMesh();
    mesh.SetPositions(from);
    mesh.SetNormals(to);
    mesh.SetUv(whose);
    mesh.SetTriangles(triangles);
}

std::vector<ConstellationLines::Line> ConstellationLines::Lines() const {
    std::vector<Line> shown;
    for (const Figure& figure : figures_) {
        if (figure.isAsterism && figure.id != chosen_) continue;
        shown.insert(shown.end(), figure.lines.begin(), figure.lines.end());
    }
    return shown;
}

// Turning back halfway does not jump: if B replaced A and the change is at 0.3, A still shows at
// 0.7, so choosing A again starts from 0.7. Another figure starts from 0.
void ConstellationLines::Choose(std::optional<int> constellation) {
    if (constellation == chosen_) return;
    // One that still fades goes on from there.
    const float shown = constellation == before_ ? 1 - change_.Current() : 0;
    before_ = chosen_;
    chosen_ = constellation;
    change_.StartAnimation(1, shown, MathLib::Curve::NonLinear, kChangeTime);
}

void ConstellationLines::OnUpdate() {
    if (change_.Processing()) change_.Update(Global<Engine::Clock>().FrameTime());
    // No figure becomes -1, so -1 must not be in use as an id.
    const auto id = [](std::optional<int> figure) { return static_cast<float>(figure.value_or(-1)); };
    material_->SetVector("_Chosen", {id(chosen_), id(before_), change_.Current(), 0});
    const Engine::Color color = Global<VisualState>().GetColorByKey("objectConstellationLines", "");
    const auto light = [&](float strength) {
        strength *= alpha;
        return Darkroom::LightFor({color.r * strength, color.g * strength, color.b * strength, 1});
    };
    material_->SetColor("_ChosenColor", light(kChosen));
    material_->SetColor("_Color", light(kOthers));
    material_->SetFloat("_Point", PixelScale(1));
}

}  // namespace Tovu::Sky
