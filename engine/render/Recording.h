#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix.h"
#include "engine/render/Area.h"
#include "engine/render/Batch.h"
#include "engine/render/Program.h"

namespace Engine::Detail {

// What is to be drawn, with all that its look depends on. It reads no scene and no material any more: so it can be
// compared with the frame before, and drawn later or again. What is covered in the end is left out.
class Recording {
public:
    // What one camera does first.
    struct Stage {
        std::shared_ptr<RenderTexture> target;  // null is the screen
        Area viewport;
        std::optional<Color> background;
        bool clearsDepth = false;
        bool testsDepth = false;
        std::optional<Matrix4x4> toPixels;  // from the batch's places, when the camera draws an interface

        friend bool operator==(const Stage&, const Stage&) = default;
    };
    struct Shape {
        std::shared_ptr<Mesh> mesh;  // null for a part of the batch
        std::uint32_t first = 0;
        std::uint32_t count = 0;

        friend bool operator==(const Shape&, const Shape&) = default;
    };
    struct Look {
        const Program* program;
        const Shader* shader;
        Area cut;
        bool isSolid = false;  // nothing shines through its rectangles

        friend bool operator==(const Look&, const Look&) = default;
    };

    void Clear();
    void Begin(Stage stage);
    // Small meshes for all calls.
    Batch& Vertices() { return vertices_; }
    // Each input of the program takes its value from the first of the sources that has it.
    void Add(const Look& look, std::span<const Properties* const> sources, Shape shape);

    void Draw();

    friend bool operator==(const Recording&, const Recording&) = default;

private:
    struct Call {
        Look look;
        Shape shape;
        std::uint64_t meshState;
        Values::Place values;

        friend bool operator==(const Call&, const Call&) = default;
    };
    struct Begun {
        Stage stage;
        std::uint64_t targetState;
        std::size_t firstCall;

        friend bool operator==(const Begun&, const Begun&) = default;
    };
    struct Plan;

    void MakePlan(Plan& plan) const;
    void DrawCall(const Call& call) const;

    std::vector<Begun> stages_;
    std::vector<Call> calls_;
    Values values_;
    Batch vertices_;
};

}  // namespace Engine::Detail
