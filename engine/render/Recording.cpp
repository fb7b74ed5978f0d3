#include "engine/render/Recording.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/math/Rounding.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"

namespace Engine::Detail {
namespace {

void SetBlend(Blend mode) {
    if (mode == Blend::None) return glDisable(GL_BLEND);
    glEnable(GL_BLEND);
    const GLenum source = mode == Blend::Premultiplied ? GL_ONE : GL_SRC_ALPHA;
    const GLenum target = mode == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
    glBlendFuncSeparate(source, target, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void SetCull(Cull mode) {
    if (mode == Cull::None) return glDisable(GL_CULL_FACE);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glCullFace(mode == Cull::Back ? GL_BACK : GL_FRONT);
}

void Enter(const Recording::Stage& stage) {
    if (!GpuTexture::DrawTo(stage.target)) Log::Error("Graphics: this device cannot draw to the texture's format");
    const Recording::Area& area = stage.viewport;
    glViewport(area.left, area.bottom, area.width, area.height);
    glEnable(GL_SCISSOR_TEST);
    glScissor(area.left, area.bottom, area.width, area.height);
    if (stage.background || stage.clearsDepth) {
        const Color color = stage.background.value_or(Color{});
        glDepthMask(GL_TRUE);
        glClearColor(color.r, color.g, color.b, color.a);
        glClear((stage.clearsDepth ? GL_DEPTH_BUFFER_BIT : 0) | (stage.background ? GL_COLOR_BUFFER_BIT : 0));
    }
    if (stage.testsDepth) {
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(GL_LEQUAL);
    } else {
        glDisable(GL_DEPTH_TEST);
    }
}

}  // namespace

Recording::Area Recording::Area::Of(const Rect& rect) {
    const auto edge = [](float place) { return Truncate<int>(RoundHalfUp(place)); };
    const int left = edge(rect.x);
    const int bottom = edge(rect.y);
    return {left, bottom, std::max(edge(rect.Right()) - left, 0), std::max(edge(rect.Top()) - bottom, 0)};
}

void Recording::Clear() {
    stages_.clear();
    calls_.clear();
    values_.Clear();
    vertices_.Clear();
}

void Recording::Begin(Stage stage) {
    const std::uint64_t state = stage.target ? GpuTexture::StateOf(*stage.target) : 0;
    stages_.push_back({std::move(stage), state, calls_.size()});
}

void Recording::Add(const Program& program, const Shader& shader, std::span<const Properties* const> sources,
                    const Area& cut, Shape shape) {
    program.Note(sources, values_);
    const std::uint64_t state = shape.mesh ? GpuMesh::StateOf(*shape.mesh) : 0;
    calls_.push_back({&program, &shader, cut, std::move(shape), state});
}

void Recording::Draw() {
    vertices_.Upload();
    Values::Reader reader(values_);
    for (std::size_t i = 0; i < stages_.size(); ++i) {
        Enter(stages_[i].stage);
        const std::size_t end = i + 1 < stages_.size() ? stages_[i + 1].firstCall : calls_.size();
        for (std::size_t call = stages_[i].firstCall; call < end; ++call) DrawCall(calls_[call], reader);
    }
}

void Recording::DrawCall(const Call& call, Values::Reader& reader) {
    const auto& [program, shader, cut, shape, state] = call;
    program->Use(reader);
    SetBlend(shader->BlendMode());
    SetCull(shader->CullMode());
    glDepthMask(shader->WritesDepth() ? GL_TRUE : GL_FALSE);
    glScissor(cut.left, cut.bottom, cut.width, cut.height);
    if (shape.mesh) {
        GpuMesh::Draw(*shape.mesh, shape.first, shape.count);
    } else {
        vertices_.Draw(shape.first, shape.count);
    }
}

}  // namespace Engine::Detail
