#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/Engine.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"
#include "engine/render/Batch.h"
#include "engine/render/Program.h"

namespace Engine::Detail {

// What is to be drawn, with all that its look depends on. It reads no scene and no material any more: so it can be
// compared with the frame before, and drawn later or again.
class Recording {
public:
    // In whole pixels of the target.
    struct Area {
        int left = 0;
        int bottom = 0;
        int width = 0;
        int height = 0;

        static Area Of(const Rect& rect);
        friend bool operator==(const Area&, const Area&) = default;
    };
    // What one camera does first.
    struct Stage {
        std::shared_ptr<RenderTexture> target;  // null is the screen
        Area viewport;
        std::optional<Color> background;
        bool clearsDepth = false;
        bool testsDepth = false;

        friend bool operator==(const Stage&, const Stage&) = default;
    };
    // A mesh, or a part of the batch.
    struct Shape {
        std::shared_ptr<Mesh> mesh;
        std::uint32_t first = 0;
        std::uint32_t count = 0;

        friend bool operator==(const Shape&, const Shape&) = default;
    };

    void Clear();
    void Begin(Stage stage);
    // Small meshes for all calls.
    Batch& Vertices() { return vertices_; }
    // Each input of the program takes its value from the first of the sources that has it.
    void Add(const Program& program, const Shader& shader, std::span<const Properties* const> sources, const Area& cut,
             Shape shape);

    void Draw();

    friend bool operator==(const Recording&, const Recording&) = default;

private:
    struct Call {
        const Program* program;
        const Shader* shader;
        Area cut;
        Shape shape;
        std::uint64_t meshState;

        friend bool operator==(const Call&, const Call&) = default;
    };
    struct Begun {
        Stage stage;
        std::uint64_t targetState;
        std::size_t firstCall;

        friend bool operator==(const Begun&, const Begun&) = default;
    };

    void DrawCall(const Call& call, Values::Reader& reader);

    std::vector<Begun> stages_;
    std::vector<Call> calls_;
    Values values_;  // of all calls, one after the other
    Batch vertices_;
};

}  // namespace Engine::Detail
