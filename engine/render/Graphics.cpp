#include "engine/render/Graphics.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <vector>

#include "engine/base/Global.h"
#include "engine/base/Log.h"
#include "engine/base/Screen.h"
#include "engine/math/Rounding.h"
#include "engine/render/ActiveCameras.h"
#include "engine/render/Batch.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Program.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// Larger meshes keep buffers of their own and are drawn alone.
constexpr int kMostBatchedVertices = 4096;
// Distances that differ by less than this part of a pixel count as equal, so that rounding errors change no order.
constexpr float kDepthSteps = 64;

struct CompiledPass {
    std::shared_ptr<const Shader> shader;
    int pass;
    std::vector<std::string> keywords;
    Detail::Program program;
};

struct Item {
    int queue;
    float depth;  // lower ones are drawn first
    unsigned order;
    const Detail::DrawList::Entry* entry;
    const Material* material;

    bool operator<(const Item& other) const {
        return std::tie(queue, depth, order) < std::tie(other.queue, other.depth, other.order);
    }
};

struct Command {
    const Material* material;
    MeshRenderer* alone;  // null for a part of the batch
    std::uint32_t first;
    std::uint32_t count;
    int clip;
};

// What drawing one camera needs. It is kept, so that a steady frame allocates nothing.
struct CameraPass {
    Detail::DrawList list;
    std::vector<Item> items;
    std::vector<Command> commands;
    Detail::Batch batch;
};

bool HoldsFloats(TargetFormat format) {
    return format != TargetFormat::R8 && format != TargetFormat::Rgba8;
}

}  // namespace

struct Graphics::State {
    std::shared_ptr<RenderTexture> target;
    Rect viewport;
    Matrix4x4 pixelMatrix;
    std::vector<CompiledPass> programs;
    Properties frame;  // what the graphics side itself tells each shader
    std::vector<std::unique_ptr<CameraPass>> passes;
    std::size_t nesting = 0;  // a camera may be drawn by what another one raises
    Detail::Batch immediate;
    std::vector<Ref<Camera>> cameras;

    Vector2 TargetSize() const {
        if (target) return {static_cast<float>(target->Width()), static_cast<float>(target->Height())};
        return Global<Screen>().Size();
    }
    static void Cut(const Rect& area) {
        const auto edge = [](float place) { return Truncate<int>(RoundHalfUp(place)); };
        const int left = edge(area.x);
        const int bottom = edge(area.y);
        glScissor(left, bottom, std::max(edge(area.Right()) - left, 0), std::max(edge(area.Top()) - bottom, 0));
    }
    void Clear(const Color* color) {
        glDepthMask(GL_TRUE);
        Cut(viewport);
        if (color) glClearColor(color->r, color->g, color->b, color->a);
        glClear(GL_DEPTH_BUFFER_BIT | (color ? GL_COLOR_BUFFER_BIT : 0));
    }

    const Detail::Program& Compiled(const Material& material, int pass);
    // False when there is nothing sound to draw with.
    bool Use(const Material& material, int pass);
    void SetClip(const Detail::Clip* clip);
    void Sort(CameraPass& pass, const Camera& camera);
    static void Record(CameraPass& pass);
    void Draw(CameraPass& pass, const Camera& camera);
};

Graphics::Graphics() : state_(std::make_unique<State>()) {}
Graphics::~Graphics() = default;

// --- Materials

const Detail::Program& Graphics::State::Compiled(const Material& material, int pass) {
    const auto& shader = material.GetShader();
    for (const CompiledPass& known : programs) {
        if (known.shader == shader && known.pass == pass && known.keywords == material.Keywords()) return known.program;
    }
    programs.push_back({shader, pass, material.Keywords(), Detail::Program(*shader, pass, material.Keywords())});
    return programs.back().program;
}

bool Graphics::State::Use(const Material& material, int pass) {
    const Shader& shader = *material.GetShader();
    const Detail::Program& program = Compiled(material, pass);
    if (!program) return false;
    const Properties* sources[] = {&frame, &material.Values(), &Global<GlobalProperties>(), &shader.Defaults()};
    program.Use(sources);

    if (shader.BlendMode() == Blend::None) {
        glDisable(GL_BLEND);
    } else {
        glEnable(GL_BLEND);
        const GLenum source = shader.BlendMode() == Blend::Premultiplied ? GL_ONE : GL_SRC_ALPHA;
        const GLenum target = shader.BlendMode() == Blend::Add ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA;
        glBlendFuncSeparate(source, target, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
    if (shader.CullMode() == Cull::None) {
        glDisable(GL_CULL_FACE);
    } else {
        glEnable(GL_CULL_FACE);
        glFrontFace(GL_CW);
        glCullFace(shader.CullMode() == Cull::Back ? GL_BACK : GL_FRONT);
    }
    glDepthMask(shader.WritesDepth() ? GL_TRUE : GL_FALSE);
    return true;
}

void Graphics::State::SetClip(const Detail::Clip* clip) {
    Cut(clip ? clip->visible.Intersection(viewport) : viewport);
    const Rect edges = clip ? clip->fadeEdges : Rect{};
    const FadeWidths fade = clip ? clip->fade : FadeWidths{};
    frame.SetVector("_ClipEdges", {edges.x, edges.y, edges.Right(), edges.Top()});
    frame.SetVector("_ClipFade", {fade.left, fade.bottom, fade.right, fade.top});
}

// --- Cameras

void Graphics::DrawFrame() {
    SetTarget(nullptr);
    // What a camera raises may destroy others, so the frame walks a list of its own.
    std::vector<Ref<Camera>>& cameras = state_->cameras;
    cameras.clear();
    for (Camera* camera : Global<ActiveCameras>().all) {
        const auto depth = [](const Ref<Camera>& other) { return other->Depth(); };
        cameras.insert(std::ranges::upper_bound(cameras, camera->Depth(), {}, depth), camera);
    }
    for (const Ref<Camera>& camera : cameras) {
        if (camera) Draw(*camera);
    }
}

void Graphics::Draw(Camera& camera) {
    State& state = *state_;
    const std::shared_ptr<RenderTexture> previous = state.target;
    SetTarget(camera.Target());
    SetViewport(camera.PixelViewport());
    camera.BeforeRender(camera);

    if (state.viewport.width > 0 && state.viewport.height > 0) {
        if (camera.Clear() != ClearMode::Nothing) {
            const Color background = camera.Background();
            state.Clear(camera.Clear() == ClearMode::Color ? &background : nullptr);
        }
        if (state.passes.size() == state.nesting) state.passes.push_back(std::make_unique<CameraPass>());
        CameraPass& pass = *state.passes[state.nesting++];
        pass.list.Collect(Global<Scene>().Root());
        // Before anything is recorded, because this may change materials and meshes.
        for (const auto& entry : pass.list.Entries()) {
            if ((camera.Layers() & LayerMask(entry.layer)) && !entry.renderer->BeforeDraw.Empty()) {
                entry.renderer->BeforeDraw(camera);
            }
        }
        state.Sort(pass, camera);
        State::Record(pass);
        state.Draw(pass, camera);
        --state.nesting;
    }

    camera.AfterRender(camera);
    SetTarget(previous);
}

void Graphics::State::Sort(CameraPass& pass, const Camera& camera) {
    pass.items.clear();
    const Vector3 forward = camera.Object().Rotation() * Vector3{0, 0, 1};
    const Vector3 eye = camera.Object().Position();
    unsigned order = 0;
    for (const auto& entry : pass.list.Entries()) {
        if (!(camera.Layers() & LayerMask(entry.layer)) || !entry.renderer->IsActiveAndEnabled() ||
            entry.renderer->GetMesh().IsEmpty()) {
            continue;
        }
        if (entry.clip >= 0) {
            const Rect& visible = pass.list.GetClip(entry.clip).visible;
            if (visible.width <= 0 || visible.height <= 0) continue;
        }
        float distance = Dot(entry.renderer->Object().Position() - eye, forward);
        if (!std::isfinite(distance)) continue;
        if (camera.IsOrthographic()) distance = RoundHalfUp(distance * kDepthSteps);
        for (const auto& material : entry.renderer->SharedMaterials()) {
            if (!material->GetShader()) continue;
            Item item{0, -distance, order++, &entry, material.get()};
            if (!camera.IsOrthographic()) {
                item.queue = material->Queue();
                if (!material->GetShader()->IsTransparent()) item.depth = distance;
            }
            pass.items.push_back(item);
        }
    }
    if (!std::is_sorted(pass.items.begin(), pass.items.end())) std::sort(pass.items.begin(), pass.items.end());
}

// Turns neighbours that look alike into one command.
void Graphics::State::Record(CameraPass& pass) {
    pass.commands.clear();
    pass.batch.Clear();
    for (const Item& item : pass.items) {
        MeshRenderer& renderer = *item.entry->renderer;
        const Mesh& mesh = renderer.GetMesh();
        const int clip = item.entry->clip;
        if (!item.material->GetShader()->AllowsBatches() || mesh.VertexCount() > kMostBatchedVertices) {
            pass.commands.push_back({item.material, &renderer, 0, 0, clip});
            continue;
        }
        const std::uint32_t first = pass.batch.Size();
        if (!pass.batch.Add(mesh, renderer.Object().LocalToWorld())) continue;
        const std::uint32_t count = pass.batch.Size() - first;
        Command* last = pass.commands.empty() ? nullptr : &pass.commands.back();
        if (last && !last->alone && last->clip == clip && last->material->LooksLike(*item.material)) {
            last->count += count;
        } else {
            pass.commands.push_back({item.material, nullptr, first, count, clip});
        }
    }
}

void Graphics::State::Draw(CameraPass& pass, const Camera& camera) {
    if (pass.commands.empty()) return;
    pass.batch.Upload();
    frame.SetMatrix("_ViewProjection", camera.ProjectionMatrix() * camera.ViewMatrix());
    const Vector3 eye = camera.Object().Position();
    frame.SetVector("_Eye", {eye.x, eye.y, eye.z, 1});
    if (camera.IsOrthographic()) {
        glDisable(GL_DEPTH_TEST);
    } else {
        glEnable(GL_DEPTH_TEST);
        glDepthFunc(GL_LEQUAL);
    }
    for (const Command& command : pass.commands) {
        SetClip(command.clip < 0 ? nullptr : &pass.list.GetClip(command.clip));
        frame.SetMatrix("_ObjectToWorld", command.alone ? command.alone->Object().LocalToWorld() : Matrix4x4{});
        for (int i = 0; i < command.material->GetShader()->PassCount(); ++i) {
            if (!Use(*command.material, i)) continue;
            if (command.alone) {
                Detail::GpuMesh::Draw(command.alone->GetMesh());
            } else {
                pass.batch.Draw(command.first, command.count);
            }
        }
    }
    glDisable(GL_DEPTH_TEST);
}

// --- Targets

const std::shared_ptr<RenderTexture>& Graphics::Target() const {
    return state_->target;
}

void Graphics::SetTarget(std::shared_ptr<RenderTexture> target) {
    if (state_->target) Detail::GpuTexture::Finish(*state_->target);
    if (!target) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
    } else if (!Detail::GpuTexture::BindAsTarget(*target)) {
        Log::Error("Graphics.SetTarget: this device cannot draw to the texture's format");
    }
    state_->target = std::move(target);
    glEnable(GL_SCISSOR_TEST);
    const Vector2 size = state_->TargetSize();
    SetViewport({0, 0, size.x, size.y});
    SetPixelMatrix(0, size.x, 0, size.y);
}

bool Graphics::Supports(TargetFormat format) {
    const std::shared_ptr<RenderTexture> previous = state_->target;
    const Rect viewport = state_->viewport;
    const Matrix4x4 pixelMatrix = state_->pixelMatrix;
    const auto probe = std::make_shared<RenderTexture>(2, 2, RenderTexture::DepthBuffer::None, format);
    const bool isDrawn = Detail::GpuTexture::BindAsTarget(*probe);
    if (isDrawn) {
        SetTarget(probe);
        Clear({1, 0, 0, 1});
    }
    const bool isSupported = isDrawn && ReadPixels().pixels[0] == 255;
    SetTarget(previous);
    SetViewport(viewport);
    state_->pixelMatrix = pixelMatrix;
    return isSupported;
}

void Graphics::Clear(const Color& color) {
    state_->Clear(&color);
}

Image Graphics::ReadPixels(int channels) {
    const Vector2 size = state_->TargetSize();
    Image all{static_cast<int>(size.x), static_cast<int>(size.y), 4, {}};
    const std::size_t count = static_cast<std::size_t>(all.width) * static_cast<std::size_t>(all.height);
    all.pixels.resize(count * 4);
    if (state_->target) Detail::GpuTexture::Finish(*state_->target);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    if (state_->target && HoldsFloats(state_->target->Target())) {
        std::vector<float> values(all.pixels.size());
        glReadPixels(0, 0, all.width, all.height, GL_RGBA, GL_FLOAT, values.data());
        std::ranges::transform(values, all.pixels.begin(), [](float value) {
            return Truncate<std::uint8_t>(RoundHalfUp(value > 0 ? std::min(value, 1.0f) * 255 : 0));
        });
    } else {
        glReadPixels(0, 0, all.width, all.height, GL_RGBA, GL_UNSIGNED_BYTE, all.pixels.data());
    }
    if (state_->target) Detail::GpuTexture::BindAsTarget(*state_->target);
    if (channels == 4) return all;
    for (std::size_t i = 0; i < count; ++i) {
        for (std::size_t c = 0; c < 3; ++c) all.pixels[i * 3 + c] = all.pixels[i * 4 + c];
    }
    all.channels = 3;
    all.pixels.resize(count * 3);
    return all;
}

// --- At once

void Graphics::Blit(const std::shared_ptr<Texture>& source, std::shared_ptr<RenderTexture> target) {
    Blit(source, std::move(target), Material("Copy"));
}

void Graphics::Blit(const std::shared_ptr<Texture>& source, std::shared_ptr<RenderTexture> target,
                    const Material& material, int pass) {
    const std::shared_ptr<RenderTexture> previous = state_->target;
    SetTarget(std::move(target));
    const Vector2 size = state_->TargetSize();
    Material withSource = material;
    withSource.SetMainTexture(source);
    DrawQuad({{0, 0, size.x, size.y}}, withSource, pass);
    SetTarget(previous);
}

void Graphics::SetViewport(const Rect& pixels) {
    state_->viewport = pixels;
    glViewport(Truncate<int>(pixels.x), Truncate<int>(pixels.y), Truncate<int>(pixels.width),
               Truncate<int>(pixels.height));
    state_->frame.SetVector("_TargetArea", {pixels.x, pixels.y, pixels.width, pixels.height});
}

void Graphics::SetPixelMatrix(float left, float right, float bottom, float top) {
    const float width = right - left;
    const float height = top - bottom;
    state_->pixelMatrix = {{{2 / width, 0, 0, -(left + right) / width},
                            {0, 2 / height, 0, -(bottom + top) / height},
                            {0, 0, 1, 0},
                            {0, 0, 0, 1}}};
}

void Graphics::DrawQuad(const Quad& quad, const Material& material, int pass) {
    State& state = *state_;
    if (!material.GetShader()) return;
    state.immediate.Clear();
    const auto corner = [&](bool right, bool top) {
        const auto at = [&](const Rect& r) { return Vector2{right ? r.Right() : r.x, top ? r.Top() : r.y}; };
        return Detail::Batch::Vertex{at(quad.place), quad.color, at(quad.uv), at(quad.uv2)};
    };
    state.immediate.AddQuad({corner(false, false), corner(false, true), corner(true, false), corner(true, true)});
    state.immediate.Upload();
    state.frame.SetMatrix("_ViewProjection", state.pixelMatrix);
    state.frame.SetMatrix("_ObjectToWorld", {});
    state.SetClip(nullptr);
    glDisable(GL_DEPTH_TEST);
    if (state.Use(material, pass)) state.immediate.Draw(0, state.immediate.Size());
}

}  // namespace Engine
