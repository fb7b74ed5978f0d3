#pragma once

#include <span>
#include <vector>

#include "engine/math/Color32.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Component.h"

namespace Tovu::Quenvar {

// Lines of constant width on the sky's sphere, each through its points.
//
//   auto& line = object.Add<ColorizedLineMesh>();
//   line.GenerateMesh(points, colors, false);
//   line.Renderer().OwnMaterial()->SetFloat("_LineWidth", 4);  // pixels
//
// The mesh has four vertices for each point. They know the points before (normal) and after (tangent), and whether the
// line begins (tangent.w = 1), ends (-1) or goes on there (0).
class ColorizedLineMesh : public Engine::Component {
public:
    // Adds a line; `cycle` closes it. Points beyond the colours take the last one; without colours the line takes the
    // material's.
    void AddVertices(std::span<const Engine::Vector3> points, std::span<const Engine::Color> colors, bool cycle);
    // Shows all lines added so far.
    void GenerateMesh();
    void GenerateMesh(std::span<const Engine::Vector3> points, std::span<const Engine::Color> colors, bool cycle);

    void SetAlpha(float value) { Renderer().OwnMaterial()->SetFloat("_Alpha", value); }

    // Made when it is missing.
    Engine::MeshRenderer& Renderer();

    void OnCreate() override { Renderer(); }

protected:
    // The width of a template counts points of the design.
    void ScaleLineWidth();

private:
    Engine::MeshRenderer* renderer_ = nullptr;
    std::vector<Engine::Vector3> vertices_;
    std::vector<Engine::Vector3> normals_;
    std::vector<Engine::Vector4> tangents_;
    std::vector<Engine::Color32> colors_;
};

}  // namespace Tovu::Quenvar
