/*
 * Collects stages and draw calls as plain data, then plans them and issues them to OpenGL. Calls
 * that Add appends belong to the stage begun last, and each remembers where its values start in
 * one shared list. Draw first lets MakePlan walk everything backwards to find what later drawing
 * covers, then goes forwards through stages and calls with that plan. It leaves the recording as
 * it is, so it can be drawn again until Clear empties it.
 */
#include "engine/render/Recording.h"

#include <algorithm>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/render/Covers.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderTexture.h"

namespace Engine::Detail {
namespace {

void SetBlend(Blend mode) {
    if (mode == Blend::None) return glDisable(GL_BLEND);
    glEnable(GL_BLEND);
    const GLenum source = mode == Blend::Premultiplied ? GL_ONE : GL_SRC_ALPHA;
    const GLenum target = mode == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
    // Alpha has factors of its own in every blending mode, so that the target's alpha adds up as
    // coverage: 0.5 drawn over 0.5 gives 0.5 + 0.5 * 0.5 = 0.75.
    glBlendFuncSeparate(source, target, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void SetCull(Cull mode) {
    if (mode == Cull::None) return glDisable(GL_CULL_FACE);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glCullFace(mode == Cull::Back ? GL_BACK : GL_FRONT);
}

void SetDepthTest(bool isOn) {
    if (!isOn) return glDisable(GL_DEPTH_TEST);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
}

void Erase(const std::optional<Color>& color, bool depth) {
    if (color) glClearColor(color->r, color->g, color->b, color->a);
    // glClear leaves the depth buffer alone while the depth mask is off, and a call of an earlier
    // stage may have turned it off.
    glDepthMask(GL_TRUE);
    glClear((color ? GL_COLOR_BUFFER_BIT : 0) | (depth ? GL_DEPTH_BUFFER_BIT : 0));
}

void SetDepthWriting(bool isOn) {
    glDepthMask(isOn ? GL_TRUE : GL_FALSE);
}

void CutTo(Area area) {
    glScissor(area.left, area.bottom, area.Width(), area.Height());
}

// The graphics side is told only what changes, because that takes time.
template <class T>
struct Setting {
    void (*tell)(T);
    std::optional<T> known = {};

    void Set(const T& value) {
        // An empty optional differs from every value, so the first Set is passed on whatever it
        // is.
        if (known != value) tell(*(known = value));
    }
};

}  // namespace

// How to draw what can be seen, and no more.
struct Recording::Plan {
    struct Part {
        Area visible;
        bool isOpaque = false;
    };
    struct Step {
        Area visible;
        bool clearsDepth = false;
        bool testsDepth = false;
    };
    std::vector<Part> calls;
    std::vector<Step> stages;
    // Solids need several samples a pixel for smooth edges: up to the last of them the screen is drawn beside itself.
    // What an interface shows stands upright or has soft edges of its own.
    std::size_t smoothStages = 0;
    Area screen;
    Covers covers;
};

// All of these go together, because stages hold indices into the calls, and calls hold indices
// into the values and the vertices.
void Recording::Clear() {
    stages_.clear();
    calls_.clear();
    values_.Clear();
    vertices_.Clear();
}

void Recording::Begin(Stage stage) {
    // Read before the stage is moved from. The number takes part in comparisons, so two recordings
    // can differ though they name the same target.
    const std::uint64_t state = stage.target ? GpuTexture::StateOf(*stage.target) : 0;
    stages_.push_back({std::move(stage), state, calls_.size()});
}

void Recording::Add(const Look& look, std::span<const Properties* const> sources, Shape shape) {
    // Taken before Note appends, so that it marks this call's first value.
    const Values::Place place = values_.End();
    look.program->Note(sources, values_);
    const std::uint64_t state = shape.mesh ? GpuMesh::StateOf(*shape.mesh) : 0;
    calls_.push_back({look, std::move(shape), state, place});
}

// From the end to the beginning, because the last picture covers all others.
void Recording::MakePlan(Plan& plan) const {
    plan.calls.assign(calls_.size(), {});
    plan.stages.assign(stages_.size(), {});
    plan.smoothStages = 0;
    plan.screen = {};
    Covers& covers = plan.covers;
    covers.Clear();
    bool isDepthNeeded = false;
    std::size_t end = calls_.size();
    for (std::size_t i = stages_.size(); i-- > 0;) {
        const Stage& stage = stages_[i].stage;
        // Covers hold for one target only: what is drawn to another hides nothing here.
        if (i + 1 < stages_.size() && stage.target != stages_[i + 1].stage.target) covers.Clear();
        bool writesDepth = false;
        for (std::size_t j = end; j-- > stages_[i].firstCall;) {
            const auto& [look, shape, meshState, values] = calls_[j];
            auto& [visible, isOpaque] = plan.calls[j];
            writesDepth |= look.shader->WritesDepth();
            visible = look.cut;
            if (stage.toPixels && !shape.mesh) {
                const FlatTriangles triangles{vertices_, shape.first, shape.count, *stage.toPixels};
                visible = covers.Visible(visible.Intersection(triangles.Bounds()));
                isOpaque = look.isSolid && triangles.AreOpaque();
                // Added after the call's own visible area is known, so that it hides earlier calls
                // but not itself.
                if (look.isSolid && !visible.IsEmpty()) triangles.AddSolidsTo(covers, look.cut);
            } else {
                visible = covers.Visible(visible);
            }
        }
        end = stages_[i].firstCall;
        // Where nothing writes depth, there is none to test.
        const bool testsDepth = stage.testsDepth && (writesDepth || !stage.clearsDepth);
        // Going backwards, this tells whether this stage or a later one tests depth before the
        // next clear. A clear whose result is not tested is left out.
        isDepthNeeded |= testsDepth;
        plan.stages[i] = {covers.Visible(stage.viewport), stage.clearsDepth && isDepthNeeded, testsDepth};
        // If stage 0 tests depth on the screen and stage 1 does not, this gives 1: only stage 0 is
        // drawn beside the screen.
        if (testsDepth && !stage.target) plan.smoothStages = std::max(plan.smoothStages, i + 1);
        if (stage.clearsDepth) isDepthNeeded = false;
        if (stage.background) covers.Add(stage.viewport);
        if (isDepthNeeded) covers.Clear();  // what is covered may still hide something
    }
    const auto first = std::ranges::find_if(stages_, [](const Begun& begun) { return !begun.stage.target; });
    if (first != stages_.end()) plan.screen = first->stage.viewport;
    // The texture beside the screen starts with undefined contents, so it serves only if the first
    // screen stage fills it with a background.
    if (first == stages_.end() || !first->stage.background) plan.smoothStages = 0;
}

void Recording::Draw() {
    Plan& plan = Global<Plan>();  // its memory serves every frame
    MakePlan(plan);
    std::shared_ptr<RenderTexture> smooth;
    if (plan.smoothStages > 0) {
        // Right and top instead of width and height, so that viewport coordinates mean the same
        // here as on the screen.
        smooth = RenderTexture::Temporary(plan.screen.right, plan.screen.top, RenderTexture::DepthBuffer::Bits24);
    }
    vertices_.Upload();
    for (std::size_t i = 0; i < stages_.size(); ++i) {
        const Stage& stage = stages_[i].stage;
        const auto& [visible, clearsDepth, testsDepth] = plan.stages[i];
        if (!GpuTexture::DrawTo(!stage.target && i < plan.smoothStages ? smooth : stage.target, testsDepth)) {
            Log::Error("Graphics: this device cannot draw to the texture's format");
        }
        glEnable(GL_SCISSOR_TEST);
        glViewport(stage.viewport.left, stage.viewport.bottom, stage.viewport.Width(), stage.viewport.Height());
        // glClear respects the scissor, so this has to come before Erase to keep the clearing to
        // the visible part.
        CutTo(visible);
        Erase(stage.background, clearsDepth);
        SetDepthTest(testsDepth);
        // Made anew for each stage, because CutTo and Erase have just changed the scissor and the
        // depth mask without them.
        Setting<Area> cut{CutTo};
        Setting<Blend> blend{SetBlend};
        Setting<Cull> cull{SetCull};
        Setting<bool> writesDepth{SetDepthWriting};
        // With first calls 0 and 3 and five calls in all, the stages own calls 0 to 2 and 3 to 4.
        const std::size_t end = i + 1 < stages_.size() ? stages_[i + 1].firstCall : calls_.size();
        for (std::size_t j = stages_[i].firstCall; j < end; ++j) {
            const Look& look = calls_[j].look;
            // A covered call with a new program is still drawn, into an empty area, so that a
            // device which compiles late does it now and not when the call is first seen.
            if (plan.calls[j].visible.IsEmpty() && !look.program->IsNew()) continue;
            cut.Set(plan.calls[j].visible);
            blend.Set(plan.calls[j].isOpaque ? Blend::None : look.shader->BlendMode());
            cull.Set(look.shader->CullMode());
            writesDepth.Set(look.shader->WritesDepth());
            DrawCall(calls_[j]);
        }
        // Has to happen before the next stage, which draws straight to the screen on top of this
        // picture.
        if (i + 1 == plan.smoothStages) GpuTexture::CopyToScreen(smooth, plan.screen);
    }
}

void Recording::DrawCall(const Call& call) const {
    call.look.program->Use(Values::Reader(values_, call.values));
    if (call.shape.mesh) {
        GpuMesh::Draw(*call.shape.mesh, call.shape.first, call.shape.count);
    } else {
        vertices_.Draw(call.shape.first, call.shape.count);
    }
}

}  // namespace Engine::Detail
